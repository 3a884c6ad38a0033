// Processor time of a whole frame while a match is watched: twelve athletes in a rally before a full hall, from the
// step of the match to the last drawing call. What the graphics card would do is left out: the calls that start it are
// empty here.

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <memory>
#include <new>
#include <vector>

#include "engine/Application.h"
#include "engine/Graphics.h"
#include "engine/Scene.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/startup/BrimvaleBootstrap.h"
#include "presentation/startup/ExhibitionTour.h"

extern "C" {
void glClear(GLbitfield) {}
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}
void glDrawElementsInstanced(GLenum, GLsizei, GLenum, const void*, GLsizei) {}
void glBlitFramebuffer(GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLbitfield, GLenum) {}
}

namespace {
// Of this thread, as is the time: the driver's own threads do not count.
thread_local std::int64_t allocations = 0;
} // namespace

[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

using namespace presentation;

/// What this thread has used up so far.
struct Use {
    double Milliseconds;
    std::int64_t Allocations;

    static Use Now() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return {static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6, allocations};
    }
    Use operator-(const Use& earlier) const {
        return {Milliseconds - earlier.Milliseconds, Allocations - earlier.Allocations};
    }
};

/// Stands before the match in the scene, so that its tick is the moment before the match's.
struct BeforeMatch : engine::Component {
    Use Moment{};

protected:
    void OnTick() override { Moment = Use::Now(); }
};

double Quantile(std::vector<double>& values, double share) {
    const auto place = values.begin() + static_cast<std::ptrdiff_t>(share * static_cast<double>(values.size() - 1));
    std::nth_element(values.begin(), place, values.end());
    return *place;
}

void WatchedRallies(benchmark::State& state) {
    setenv("BRIMVALE_VENUE", "bowl", 0);
    engine::LaunchOptions options;
    options.Headless = true;
    options.Data = "build/test-data";
    engine::Application app(options);
    app.PushClock(1.0 / 60.0);

    const auto& before = engine::Node::Create("Before the match").Add<BeforeMatch>();
    auto& runner = engine::Node::Create("Match").Add<MatchRunner>();
    runner.Configure(std::make_unique<gameplay::MatchSimulation>(ExhibitionTour::Match("net_wall", 7)), false, "harbor",
                     "court", false);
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
        state.SetIterationTime(frame.Milliseconds * 1e-3);

        frames.push_back(frame.Milliseconds);
        steps.push_back(simulation.Milliseconds);
        draws.push_back(engine::Graphics::Calls());
        const std::int64_t drawn = frame.Allocations - simulation.Allocations;
        allocated += drawn;
        allocating += drawn > 0;
    }
    const auto count = static_cast<double>(frames.size());
    state.counters["median_ms"] = Quantile(frames, 0.5);
    state.counters["p99_ms"] = Quantile(frames, 0.99);
    state.counters["simulation_ms"] = Quantile(steps, 0.5);
    state.counters["draws"] = Quantile(draws, 0.5);
    state.counters["nodes"] = engine::Scene::NodeCount();
    // Those of the match itself are left out.
    state.counters["allocations"] = static_cast<double>(allocated) / count;
    state.counters["allocating_frames"] = static_cast<double>(allocating) / count;
}
BENCHMARK(WatchedRallies)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(2000);

} // namespace

BENCHMARK_MAIN();
