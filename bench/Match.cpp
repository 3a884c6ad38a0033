// Whole matches as the game plays them, the computer on both sides. A step must leave a frame to the picture, so what
// counts is the slowest step as much as the usual one.

#include <cstdint>
#include <vector>

#include <benchmark/benchmark.h>

#include "bench/Use.h"
#include "gameplay/core/TeamCatalog.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "tests/match/ClubMatch.h"

namespace {

using namespace gameplay;

struct Steps {
    std::vector<double> Microseconds;
    std::int64_t Allocations = 0;
    std::int64_t Allocating = 0;
    /// Of those that allocate, the ones in which nothing happened: no event was published.
    std::int64_t AllocatingInFlight = 0;
};

/// Steps of play in the rallies of a match; the pauses between them cost little and would flatter the figures.
void PlayMatch(std::uint64_t seed, Steps& rally, std::int64_t& ticks) {
    const auto clubs = TeamCatalog::Careers();
    MatchSimulation match(match::ClubMatch(clubs[seed % clubs.size()]->Id(), clubs[(seed * 7 + 1) % clubs.size()]->Id(),
                                           seed, match::Play::Phone));
    while (match.Phase() != MatchPhase::MatchOver) {
        const bool inPlay = match.Phase() == MatchPhase::InPlay;
        const std::size_t events = match.Events().Events().size();
        const Use before = Use::Now();
        match.Step();
        const Use step = Use::Now() - before;
        if (!inPlay) continue;
        rally.Microseconds.push_back(step.Microseconds);
        rally.Allocations += step.Allocations;
        if (step.Allocations == 0) continue;
        ++rally.Allocating;
        rally.AllocatingInFlight += match.Events().Events().size() == events;
    }
    ticks += match.Clock().Tick();
}

void PlayedMatches(benchmark::State& state) {
    Steps rally;
    std::int64_t ticks = 0;
    std::uint64_t seed = 0;
    for (auto _ : state) PlayMatch(seed++, rally, ticks);

    const auto steps = static_cast<double>(rally.Microseconds.size());
    state.counters["match_seconds_per_second"] =
        benchmark::Counter(static_cast<double>(ticks) / 60.0, benchmark::Counter::kIsRate);
    state.counters["median_us"] = Quantile(rally.Microseconds, 0.5);
    state.counters["p99_us"] = Quantile(rally.Microseconds, 0.99);
    state.counters["largest_us"] = Quantile(rally.Microseconds, 1.0);
    state.counters["allocations_per_step"] = static_cast<double>(rally.Allocations) / steps;
    state.counters["allocating_steps"] = static_cast<double>(rally.Allocating) / steps;
    state.counters["allocating_in_flight"] = static_cast<double>(rally.AllocatingInFlight) / steps;
}
BENCHMARK(PlayedMatches)->Unit(benchmark::kMillisecond)->Iterations(40);

} // namespace

BENCHMARK_MAIN();
