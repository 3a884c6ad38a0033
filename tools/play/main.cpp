#include <cstdlib>
#include <string_view>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "base/Clock.h"
#include "engine/scene/Node.h"
#include "presentation/startup/BrimvaleBootstrap.h"
#include "presentation/startup/QuickMatchLoop.h"
#include "tools/harness/Driver.h"
#include "tools/harness/MemoryFiles.h"

namespace {

/// Matches are drawn from the time of day.
struct StoppedClock final : base::Clock {
    std::int64_t Seconds = 0;

    std::int64_t UtcTicks() override { return (63'900'000'000 + Seconds) * base::TicksPerSecond; }
    std::string LocalDay() override { return "2025-11-29"; }
};

} // namespace

/// The game as a new player meets it, under the test driver; nothing is saved. The same seed and script give the same
/// pictures:
///
///     brimvale_play 7 --script fingers.txt --out /tmp/shots
int main(int argc, char** argv) {
    const int own = argc > 1 && !std::string_view(argv[1]).starts_with("--") ? 1 : 0;
    StoppedClock clock;
    clock.Seconds = own ? std::atoi(argv[1]) : 1;
    const base::Clock::StandIn stopped(clock);
    MemoryFiles disk;

    return Driver().Run(argc - own, argv + own, [&](Driver&) {
        engine::Node::Create("Brimvale")
            .Add<presentation::QuickMatchLoop>(
                std::make_unique<app::ProfileRepository>("Profile", std::make_unique<app::JsonProfileCodec>(),
                                                         std::make_unique<app::AtomicProfileWriter>(disk), disk));
        presentation::BrimvaleBootstrap::EnsureRunner();
    });
}
