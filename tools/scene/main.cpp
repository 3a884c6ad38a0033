/*
 * Runs the harness driver on a scene with one TestScene and reports its press count as text.
 */
#include "engine/scene/Node.h"
#include "tools/harness/Driver.h"
#include "tools/scene/TestScene.h"

int main(int argc, char** argv) {
    return Driver().Run(argc, argv, [](Driver& driver) {
        auto& scene = engine::Node::Create("Scene").Add<TestScene>();
        driver.States["presses"] = [&scene] { return std::to_string(scene.Presses); };
    });
}
