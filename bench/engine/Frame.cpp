// Processor time of a whole frame: 14 skinned figures in motion, 1,500 nodes, 300 draws, a full GUI pass. The
// graphics card is left out.

#include <benchmark/benchmark.h>

#include <vector>

#include "bench/Use.h"
#include "engine/gui/Gui.h"
#include "engine/render/Graphics.h"
#include "engine/render/Light.h"
#include "engine/scene/Scene.h"
#include "tools/harness/Headless.h"
#include "tools/scene/Figure.h"

using namespace engine;

namespace {

// Makes a new material on each call, so no two objects share one. The factor spreads neighbouring
// numbers over the colours, and the mask keeps 24 bits: 0 gives black, 1 gives 0x2880E3.
std::shared_ptr<Material> Painted(int number) {
    auto material = std::make_shared<Material>(Shader::Find("Lit"));
    material->SetColor(Color::Hex(static_cast<std::uint32_t>(number) * 2654435u & 0xFFFFFF));
    return material;
}

/// As much as the match display ever shows at once.
class Display : public Component {
protected:
    void OnGui() override {
        static const char* const words[] = {"Tap to receive", "Quick", "High", "Back row", "21 : 18", "Match point"};
        // Four columns of twelve rows, sixteen controls of each kind. The last, i = 47, covers 285
        // to 375 across and 660 to 710 down, still inside the 390 x 844 of the program.
        for (int i = 0; i < 48; ++i) {
            const Rect place{static_cast<float>(i % 4) * 95.0f, static_cast<float>(i / 4) * 60.0f, 90.0f, 50.0f};
            const char* text = words[i % 6];
            if (i % 3 == 0)
                Gui::Button(place, text);
            else if (i % 3 == 1)
                Gui::Label(place, text);
            else
                Gui::Box(place, text);
        }
    }
};

void Build() {
    Node::Create("Display").Add<Display>();
    for (int i = 0; i < 14; ++i) {
        Node& node = Node::Create("Figure");
        // Two rows of seven: figure 0 stands at x = -3, z = 10 and figure 13 at x = 3, z = 11. The
        // division is meant to be one of whole numbers.
        node.SetPosition({static_cast<float>(i % 7) - 3.0f, -1.0f, 10.0f + static_cast<float>(i / 7)});
        node.Add<Figure>(Figure::Looks{Painted(i), Painted(i + 20), Painted(i + 40), Painted(i + 60)},
                         static_cast<float>(i) * 0.3f);
    }
    Node& hall = Node::Create("Hall");
    // A wall of 20 by 12 boxes behind the figures, x from -4 to 3.6 and y from -3 to 2.5, each
    // with its own material.
    for (int i = 0; i < 240; ++i) {
        Node& box = Node::Create("Box", &hall);
        box.SetPosition({static_cast<float>(i % 20) * 0.4f - 4.0f, static_cast<float>(i / 20) * 0.5f - 3.0f, 20.0f});
        box.SetLocalScale(0.3f);
        box.Add<MeshRenderer>(Mesh::Cube(), Painted(i));
    }
    // Fills up with empty nodes by the scene's own count, so the total stays the same however many
    // nodes a figure brings. The lamp comes on top.
    for (int i = 0; Scene::NodeCount() < 1500; ++i) Node::Create("Place", &hall);
    Node& lamp = Node::Create("Lamp");
    lamp.SetRotation(Quaternion::Euler(60, 15, 0));
    lamp.Add<Light>().Shadows = Light::Softness::Soft;
}

void Frame(benchmark::State& state) {
    Headless program(390, 844);
    program.App.SetUnseen(false);
    Build();
    // Frames that are not measured, so that what is set up on first use stays out of the numbers.
    for (int i = 0; i < 30; ++i) program.App.Frame();
    std::vector<double> frames;
    std::int64_t allocations = 0;
    for (auto _ : state) {
        const Use before = Use::Now();
        program.App.Frame();
        const Use frame = Use::Now() - before;
        frames.push_back(frame.Microseconds);
        allocations += frame.Allocations;
    }
    state.counters["allocations"] = static_cast<double>(allocations) / static_cast<double>(frames.size());
    state.counters["median_us"] = Quantile(frames, 0.5);
    state.counters["draws"] = Graphics::Calls();
    state.counters["nodes"] = Scene::NodeCount();
}
BENCHMARK(Frame)->Unit(benchmark::kMillisecond)->Iterations(1000);

/// Thousands of places are written and read in a frame; only what changed is worked out again.
void WriteAndReadPlaces(benchmark::State& state) {
    Node& root = Node::Create("Root");
    std::vector<Node*> chain{&root};
    // Each bone is the child of the one before, which makes a chain of 21 nodes with the root.
    for (int i = 0; i < 20; ++i) chain.push_back(&Node::Create("Bone", chain.back()));
    float angle = 0.0f;
    for (auto _ : state) {
        for (Node* bone : chain) bone->SetLocalRotation(Quaternion::Euler(angle += 0.1f, 0, 0));
        // The last bone's position depends on all twenty nodes above it, and all of them have just
        // been turned.
        benchmark::DoNotOptimize(chain.back()->Position());
    }
    // The library may call this function several times; without this the chains would pile up in
    // the scene.
    Scene::Clear();
}
BENCHMARK(WriteAndReadPlaces);

} // namespace

BENCHMARK_MAIN();
