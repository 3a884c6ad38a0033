// Processor time of the match display's GUI passes and floor marks in each frame that has a prompt open, while a
// finger plays a quick match. The graphics card is left out.

#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "app/profile/ProfileData.h"
#include "bench/Use.h"
#include "bench/WithoutWindow.h"
#include "engine/gui/Gui.h"
#include "presentation/hud/HudFrame.h"
#include "tests/presentation/hud/FingerPlayer.h"
#include "tests/presentation/hud/QuickMatch.h"

namespace {

using namespace presentation;

/// Calls back in each GUI pass. Passes go through the components in the order of their creation.
struct PassProbe : engine::Component {
    std::function<void()> Passed;

protected:
    void OnGui() override { Passed(); }
};

/// It must not end while it is measured.
gameplay::MatchConfig EndlessMatch() {
    gameplay::MatchConfig config = QuickMatch();
    config.Scoring = {"Endless", 999, 1, 999};
    return config;
}

/// Changes with whatever brings other words onto the screen.
std::size_t HashOfWords(std::size_t hash, const engine::GuiPainting& piece) {
    return hash * 31 + std::hash<std::string_view>()(piece.Text);
}

void PromptedFrames(benchmark::State& state) {
    engine::Application app(WithoutWindow());
    app.PushClock(1.0 / 60.0);

    Use start{}, used{};
    const auto stop = [&] {
        const Use part = Use::Now() - start;
        used = {used.Microseconds + part.Microseconds, used.Allocations + part.Allocations};
    };
    engine::Node::Create("Before").Add<PassProbe>().Passed = [&] { start = Use::Now(); };
    auto& runner = engine::Node::Create("Match").Add<MatchRunner>();
    runner.Configure(std::make_unique<gameplay::MatchSimulation>(EndlessMatch()), false, "harbor", "court", false);
    engine::Node::Create("After").Add<PassProbe>().Passed = stop;
    std::size_t words = 0;
    engine::Gui::Inspector = [&](const engine::GuiPainting& piece) { words = HashOfWords(words, piece); };

    const FingerPlayer player({.Swipes = state.range(0) != 0, .Reaction = 0.3f});
    const HudState& hud = runner.Hud()->Controls().State;
    const SpikeControls& spike = runner.Hud()->Controls().Spike;
    const auto prompted = [&] { return hud.Receive || !hud.CurrentAimOpportunity().IsNone(); };
    std::vector<double> times;
    std::int64_t steady = 0, steadyAllocating = 0, allocating = 0, solving = 0;
    for (auto _ : state) {
        std::size_t wordsBefore = 0;
        const int solves = spike.SpikePreviewSolves();
        do {
            wordsBefore = std::exchange(words, 0);
            used = {};
            app.Frame();
        } while (!prompted());
        start = Use::Now();
        runner.Hud()->Frame().SyncMarkers();
        stop();

        state.SetIterationTime(used.Microseconds * 1e-6);
        times.push_back(used.Microseconds);
        allocating += used.Allocations > 0;
        const bool solved = spike.SpikePreviewSolves() != solves;
        const bool isSteady = words == wordsBefore && !solved;
        solving += solved;
        steady += isSteady;
        steadyAllocating += isSteady && used.Allocations > 0;
    }
    engine::Gui::Inspector = nullptr;
    state.counters["median_us"] = Quantile(times, 0.5);
    state.counters["p99_us"] = Quantile(times, 0.99);
    state.counters["max_us"] = Quantile(times, 1.0);
    state.counters["allocating"] = static_cast<double>(allocating);
    // Frames in which the match worked out how a spike would fly; and the others that kept the words of the one before.
    state.counters["solving"] = static_cast<double>(solving);
    state.counters["steady"] = static_cast<double>(steady);
    state.counters["steady_allocating"] = static_cast<double>(steadyAllocating);
}
BENCHMARK(PromptedFrames)
    ->ArgName("swipes")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->Iterations(6000);

} // namespace

BENCHMARK_MAIN();
