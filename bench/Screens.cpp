// Processor time of the game's own menus, on a phone of 1170 x 2532 pixels: what a tap builds, and a frame in which
// nothing happens, with the team in its gym. The graphics card is left out. Also what memory a thousand screens and
// twenty matches leave behind.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <vector>

#include "bench/Use.h"
#include "tools/menus/hand/MenuProgram.h"

namespace {

using app::AppDestination;
using presentation::ApplicationShell;

constexpr std::array Places{AppDestination::Home, AppDestination::Career, AppDestination::Club, AppDestination::Store,
                            AppDestination::Settings};

void Rich(app::ProfileData& club) { club.Credits = club.Gems = 50'000; }

// At 3 pixels to a point, 1170 x 2532 pixels are 390 x 844 points.
MenuOptions Phone(ApplicationShell::Backdrop backdrop) { return {.PixelsPerPoint = 3, .Backdrop = backdrop}; }

// Runs `deed` and then one frame in each pass, and measures the two together. An empty deed leaves
// the frame alone.
template <typename Deed>
void MeasureFrames(benchmark::State& state, MenuProgram& game, Deed deed) {
    // These 180 frames and the ten after SetUnseen are not measured, so that the work of starting
    // up stays out of the numbers.
    game.Frames(180);
    game.Program.App.SetUnseen(false);
    game.Frames(10);
    std::vector<double> times;
    std::int64_t allocations = 0;
    for (auto _ : state) {
        const Use before = Use::Now();
        deed();
        game.Frames(1);
        const Use frame = Use::Now() - before;
        times.push_back(frame.Microseconds / 1000.0);
        allocations += frame.Allocations;
    }
    // An average over the frames, whereas the two times below are single frames picked by rank.
    state.counters["allocations"] = static_cast<double>(allocations) / static_cast<double>(times.size());
    state.counters["median_ms"] = Quantile(times, 0.5);
    state.counters["worst_ms"] = Quantile(times, 1.0);
}

// The screen is opened once, before the frames that are not measured; each pass then renders it
// anew. Without a backdrop the team adds nothing to the cost.
void BuildScreen(benchmark::State& state, AppDestination place) {
    MenuProgram game(Rich, Phone(ApplicationShell::Backdrop::None));
    game.Shell->GoTo(place);
    MeasureFrames(state, game, [&] { game.Shell->Render(); });
}

void StillFrameWithTheTeam(benchmark::State& state) {
    MenuProgram game(Rich, Phone(ApplicationShell::Backdrop::Gym));
    MeasureFrames(state, game, [] {});
}

// What malloc counts as in use at this moment, so only the difference between two readings says
// anything.
double HeldKiB() { return static_cast<double>(mallinfo2().uordblks) / 1024.0; }

void AThousandScreens(benchmark::State& state) {
    MenuProgram game(Rich, Phone(ApplicationShell::Backdrop::None));
    // Goes round the five places in order: visit 7 opens Places[2], the club. Two frames let each
    // screen come up before the next.
    const auto visit = [&](int screens) {
        for (int i = 0; i < screens; ++i) {
            game.Shell->GoTo(Places[static_cast<std::size_t>(i) % Places.size()]);
            game.Frames(2);
        }
        return HeldKiB();
    };
    for (auto _ : state) {
        // The first 200 visits fill what is kept for good. 200 and 1000 are both multiples of
        // five, so both readings are taken on the settings screen and can be compared.
        const double before = visit(200);
        state.counters["more_KiB"] = visit(1000) - before;
    }
}

void TwentyMatches(benchmark::State& state) {
    MenuProgram game(Rich, Phone(ApplicationShell::Backdrop::None));
    // Each match is left after 120 frames, not played to its end, and five more frames follow
    // before the next begins or memory is read.
    const auto play = [&](int matches) {
        for (int i = 0; i < matches; ++i) {
            game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
            game.Frames(120);
            game.Session().ExitMatch(false);
            game.Frames(5);
        }
        return HeldKiB();
    };
    for (auto _ : state) {
        // Three matches first, so that what the first ones load and keep is not counted as left
        // behind by the twenty.
        const double before = play(3);
        state.counters["more_KiB"] = play(20) - before;
    }
}

BENCHMARK_CAPTURE(BuildScreen, Home, AppDestination::Home)->Iterations(100);
BENCHMARK_CAPTURE(BuildScreen, Career, AppDestination::Career)->Iterations(100);
BENCHMARK_CAPTURE(BuildScreen, Club, AppDestination::Club)->Iterations(100);
BENCHMARK_CAPTURE(BuildScreen, Store, AppDestination::Store)->Iterations(100);
BENCHMARK_CAPTURE(BuildScreen, Settings, AppDestination::Settings)->Iterations(100);
BENCHMARK(StillFrameWithTheTeam)->Iterations(300);
// One pass holds the whole measurement; a further one would overwrite the counter.
BENCHMARK(AThousandScreens)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(TwentyMatches)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
