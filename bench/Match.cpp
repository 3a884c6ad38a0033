// Whole matches as the game plays them, the computer on both sides. A step must leave a frame to the picture, so what
// counts is the slowest step as much as the usual one.

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <ctime>
#include <new>
#include <vector>

#include <benchmark/benchmark.h>

#include "gameplay/core/TeamCatalog.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "tests/match/ClubMatch.h"

namespace {

std::atomic<std::int64_t> allocations = 0;

} // namespace

[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Inlined, one without the other, they would look mismatched to the compiler.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

using namespace gameplay;

struct Steps {
    std::vector<double> Microseconds;
    std::int64_t Allocations = 0;
    std::int64_t Allocating = 0;
    /// Of those that allocate, the ones in which nothing happened: no event was published.
    std::int64_t AllocatingInFlight = 0;

    double Quantile(double share) {
        if (Microseconds.empty()) return 0.0;
        const auto place = static_cast<std::ptrdiff_t>(share * static_cast<double>(Microseconds.size() - 1));
        std::nth_element(Microseconds.begin(), Microseconds.begin() + place, Microseconds.end());
        return Microseconds[static_cast<std::size_t>(place)];
    }
};

/// Processor time of this thread: other work on the machine does not count.
double Microseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e6 + static_cast<double>(time.tv_nsec) * 1e-3;
}

/// Steps of play in the rallies of a match; the pauses between them cost little and would flatter the figures.
void PlayMatch(std::uint64_t seed, Steps& rally, std::int64_t& ticks) {
    const auto clubs = TeamCatalog::Careers();
    MatchSimulation match(match::ClubMatch(clubs[seed % clubs.size()]->Id(), clubs[(seed * 7 + 1) % clubs.size()]->Id(),
                                           seed, match::Play::Phone));
    while (match.Phase() != MatchPhase::MatchOver) {
        const bool inPlay = match.Phase() == MatchPhase::InPlay;
        const std::int64_t before = allocations;
        const std::size_t events = match.Events().Events().size();
        const double start = Microseconds();
        match.Step();
        const double time = Microseconds() - start;
        if (!inPlay) continue;
        rally.Microseconds.push_back(time);
        rally.Allocations += allocations - before;
        if (allocations == before) continue;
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
    state.counters["median_us"] = rally.Quantile(0.5);
    state.counters["p99_us"] = rally.Quantile(0.99);
    state.counters["largest_us"] = rally.Quantile(1.0);
    state.counters["allocations_per_step"] = static_cast<double>(rally.Allocations) / steps;
    state.counters["allocating_steps"] = static_cast<double>(rally.Allocating) / steps;
    state.counters["allocating_in_flight"] = static_cast<double>(rally.AllocatingInFlight) / steps;
}
BENCHMARK(PlayedMatches)->Unit(benchmark::kMillisecond)->Iterations(40);

} // namespace

BENCHMARK_MAIN();
