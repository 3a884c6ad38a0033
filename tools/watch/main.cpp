#include <cstdlib>
#include <string_view>
#include <vector>

#include "base/Format.h"
#include "engine/scene/Node.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/replays/HighlightDirector.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/startup/BrimvaleBootstrap.h"
#include "tools/harness/Driver.h"
#include "tools/watch/tour/ExhibitionTour.h"

namespace {

/// "03-net-top-0.25" for the third replay of a match, a quarter of a second after the stroke; empty outside replays.
std::string ReplayMoment(const presentation::MatchRunner* runner) {
    if (!runner || !runner->ReplayPlaying()) return {};
    const presentation::HighlightDirector& highlights = *runner->Highlights();
    const presentation::ReplayPlayer& player = highlights.Player();
    char name[96];
    std::snprintf(name, sizeof name, "%02d-%s%+.2f", highlights.Replays(), player.Shot().Angle().Name.c_str(),
                  static_cast<double>(player.Time() - player.Segment().ContactAt));
    return name;
}

} // namespace

/// The matches of the game under the test driver. The seed and the first opponent come before the driver's options:
///
///     brimvale_watch 7 net_wall --frames 1200 --every 60 --out /tmp/shots
///     brimvale_watch 7 net_wall replays --frames 9000 --every 10 --out /tmp/shots
///
/// With "replays" it takes pictures of them alone, and names each by angle and moment.
int main(int argc, char** argv) {
    const std::vector<char*> words(argv + 1, argv + argc);
    std::size_t own = 0;
    while (own < words.size() && !std::string_view(words[own]).starts_with("--")) ++own;
    const std::int64_t seed = own > 0 ? std::atoll(words[0]) : 1;
    const char* opponent = own > 1 ? words[1] : "";
    const bool replays = own > 2 && std::string_view(words[2]) == "replays";

    argv[own] = argv[0];
    return Driver().Run(argc - static_cast<int>(own), argv + own, [&](Driver& driver) {
        const auto& tour = engine::Node::Create("Brimvale").Add<presentation::ExhibitionTour>(seed, opponent);
        presentation::BrimvaleBootstrap::EnsureRunner();
        if (replays) driver.PictureName = [&tour](int) { return ReplayMoment(tour.Runner()); };
        driver.States["match"] = [&tour]() -> std::string {
            const auto* match = tour.Runner() ? tour.Runner()->Simulation() : nullptr;
            if (!match) return "none";
            return base::Format("{0} to {1}, {2}, tick {3}", match->Rules().ScoreNear(), match->Rules().ScoreFar(),
                                static_cast<int>(match->Phase()), match->Clock().Tick());
        };
    });
}
