// What replays cost the processor: recording a frame, showing one, and the two moments in which there is more to do,
// the end of a rally and the start of a replay. The rest of the frame is left out.

#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "bench/Use.h"
#include "bench/WithoutWindow.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/replays/HighlightDirector.h"
#include "presentation/match/MatchRunner.h"
#include "tools/watch/tour/ExhibitionTour.h"

namespace {

using namespace presentation;

/// Notes when the frame gets to it.
struct Mark : engine::Component {
    explicit Mark(int lateOrder = 0) : _order(lateOrder) {}

    Use Tick{}, LateTick{};

protected:
    void OnCreated() override { SetLateOrder(_order); }
    void OnTick() override { Tick = Use::Now(); }
    void OnLateTick() override { LateTick = Use::Now(); }

private:
    int _order;
};

struct Costs {
    std::vector<double> Microseconds;
    std::int64_t Allocations = 0;

    void Add(const Use& use) {
        Microseconds.push_back(use.Microseconds);
        Allocations += use.Allocations;
    }
    void Report(benchmark::State& state, const std::string& name) {
        state.counters[name + "_median_us"] = Quantile(Microseconds, 0.5);
        state.counters[name + "_largest_us"] = Quantile(Microseconds, 1.0);
        state.counters[name + "_allocations"] =
            static_cast<double>(Allocations) / static_cast<double>(Microseconds.size());
    }
};

void WatchedReplays(benchmark::State& state) {
    engine::Application app(WithoutWindow());
    app.PushClock(1.0 / 60.0);
    app.SetUnseen(true);

    const auto& beforeMatch = engine::Node::Create("Before the match").Add<Mark>();
    auto& runner = engine::Node::Create("Match").Add<MatchRunner>();
    runner.Configure(std::make_unique<gameplay::MatchSimulation>(ExhibitionTour::Match("net_wall", 7)), false, "harbor",
                     "court", false);
    const auto& before = engine::Node::Create("Before").Add<Mark>(HighlightDirector::LateOrder - 1);
    const auto& after = engine::Node::Create("After").Add<Mark>(HighlightDirector::LateOrder + 1);

    Use match{};
    runner.Advanced = [&] { match = Use::Now() - beforeMatch.Tick; };

    Costs recording, playing, beginning, rallyEnd;
    for (auto _ : state) {
        const bool wasPlaying = runner.ReplayPlaying();
        const auto phase = runner.Simulation()->Phase();
        app.Frame();
        const Use use = after.LateTick - before.LateTick;
        // The match's own step is in it too.
        if (phase == gameplay::MatchPhase::InPlay && runner.Simulation()->Phase() == gameplay::MatchPhase::DeadBall)
            rallyEnd.Add(match);
        Costs& costs = !runner.ReplayPlaying() ? recording : wasPlaying ? playing : beginning;
        // The first rally fills what is kept from then on.
        if (runner.Simulation()->Rules().RallyId() > 1) costs.Add(use);
    }
    recording.Report(state, "recording");
    playing.Report(state, "playing");
    beginning.Report(state, "beginning");
    rallyEnd.Report(state, "rally_end");
    state.counters["ring_bytes"] = static_cast<double>(runner.Highlights()->Recorder().Ring().Bytes());
}
BENCHMARK(WatchedReplays)->Unit(benchmark::kMillisecond)->Iterations(6000);

} // namespace

BENCHMARK_MAIN();
