// Processor time of a whole frame while a match is watched: twelve athletes in a rally before a full hall, from the
// step of the match to the last drawing call; and of the frames in which it is built. The graphics card is left out.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <memory>
#include <thread>
#include <vector>

#include "bench/Use.h"
#include "bench/WithoutWindow.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/startup/BrimvaleBootstrap.h"
#include "tools/watch/tour/ExhibitionTour.h"

namespace {

using namespace presentation;

/// Stands before the match in the scene, so that its tick is the moment before the match's.
struct BeforeMatch : engine::Component {
    Use Moment{};

protected:
    void OnTick() override { Moment = Use::Now(); }
};

MatchRunner::Match NewMatch() {
    return std::make_unique<gameplay::MatchSimulation>(ExhibitionTour::Match("net_wall", 7));
}

/// The first match of the program, built a step each frame: the wait for its files, the hall, and all the rest.
void FirstStaging(benchmark::State& state) {
    engine::Application app(WithoutWindow());
    app.PushClock(1.0 / 60.0);
    app.SetUnseen(true);
    auto& runner = engine::Node::Create("Match").Add<MatchRunner>();
    for (auto _ : state) {
        runner.ConfigureStaged(
            NewMatch(), false, "harbor", "court", false, [] {}, std::rethrow_exception);
        double all = 0.0;
        while (!runner.PresentationReady()) {
            const Use start = Use::Now();
            app.Frame();
            const double step = (Use::Now() - start).Microseconds / 1000.0;
            const std::string part = !runner.Owner().Child("Court") ? "files"
                                     : runner.Athletes().empty()    ? "hall"
                                                                    : "rest";
            state.counters[part + "_ms"] += step;
            benchmark::Counter& longest = state.counters[part + "_longest_ms"];
            longest = std::max<double>(longest, step);
            all += step;
            // Workers have the rest of the frame.
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        state.SetIterationTime(all / 1000.0);
    }
}
BENCHMARK(FirstStaging)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

void WatchedRallies(benchmark::State& state) {
    engine::Application app(WithoutWindow());
    app.PushClock(1.0 / 60.0);

    const auto& before = engine::Node::Create("Before the match").Add<BeforeMatch>();
    auto& runner = engine::Node::Create("Match").Add<MatchRunner>();
    runner.Configure(NewMatch(), false, "harbor", "court", false);
    BrimvaleBootstrap::EnsureRunner();
    Use simulation{};
    runner.Advanced = [&] { simulation = Use::Now() - before.Moment; };

    const auto& match = *runner.Simulation();
    const auto inPlay = [&] { return match.Phase() == gameplay::MatchPhase::InPlay; };
    // The first rally fills what is kept from then on.
    while (!inPlay()) app.Frame();
    while (inPlay()) app.Frame();

    std::vector<double> frames, steps, draws;
    std::int64_t allocated = 0, allocating = 0;
    for (auto _ : state) {
        while (!inPlay()) app.Frame();
        const Use start = Use::Now();
        app.Frame();
        const Use frame = Use::Now() - start;
        state.SetIterationTime(frame.Microseconds * 1e-6);

        frames.push_back(frame.Microseconds);
        steps.push_back(simulation.Microseconds);
        draws.push_back(engine::Graphics::Calls());
        const std::int64_t drawn = frame.Allocations - simulation.Allocations;
        allocated += drawn;
        allocating += drawn > 0;
    }
    const auto count = static_cast<double>(frames.size());
    state.counters["median_us"] = Quantile(frames, 0.5);
    state.counters["p99_us"] = Quantile(frames, 0.99);
    state.counters["simulation_us"] = Quantile(steps, 0.5);
    state.counters["draws"] = Quantile(draws, 0.5);
    state.counters["nodes"] = engine::Scene::NodeCount();
    // Those of the match itself are left out.
    state.counters["allocations"] = static_cast<double>(allocated) / count;
    state.counters["allocating_frames"] = static_cast<double>(allocating) / count;
}
BENCHMARK(WatchedRallies)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(2000);

} // namespace

BENCHMARK_MAIN();
