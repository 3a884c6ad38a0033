/*
 * Runs a test scene under the driver and offers its press count as text, read afresh per call.
 */
#include "engine/Node.h"
#include "tests/engine/driver/Driver.h"
#include "tests/engine/scene/TestScene.h"

int main(int argc, char** argv) {
    return Driver().Run(argc, argv, [](Driver& driver) {
        auto& scene = engine::Node::Create("Scene").Add<TestScene>();
        driver.States["presses"] = [&scene] { return std::to_string(scene.Presses); };
    });
}
