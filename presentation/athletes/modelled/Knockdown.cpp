/*
 * Chooses the clip of an athlete whom the ball knocks down: the hit for the first 0.3 seconds if
 * the library has it, then a fall that stays the same for the whole action.
 */
#include "presentation/athletes/modelled/Knockdown.h"

#include <array>

#include "gameplay/physics/AthleteAction.h"

namespace presentation {
namespace {

constexpr float HitSeconds = 0.3f;
constexpr std::array Falls{ImportedMotion::FallBack, ImportedMotion::FallDown, ImportedMotion::FallDownOther};

/// Looks like chance, and comes out alike when the point is replayed.
std::size_t Pick(std::int64_t action, gameplay::AthleteId athlete, std::size_t count) {
    const auto mixed =
        (static_cast<std::uint32_t>(athlete.Value) * 40503u) ^ (static_cast<std::uint32_t>(action) * 2654435761u);
    // `count` must not be 0. Athlete 1 in action 1 mixes to 0x9E37E786, which leaves 2 of 3 falls:
    // the last one.
    return mixed % count;
}

} // namespace

ImportedMotion KnockdownMotion(const ImportedAthleteLibrary& library, gameplay::AthleteId athlete,
                               const gameplay::AthleteAction& action, float elapsed) {
    if (elapsed < HitSeconds && library.FindExact(ImportedMotion::HitByBall)) return ImportedMotion::HitByBall;
    std::array<ImportedMotion, Falls.size()> known{};
    std::size_t count = 0;
    for (const ImportedMotion fall : Falls)
        if (library.FindExact(fall)) known[count++] = fall;
    // Only falls found in the library are drawn from.
    return count > 0 ? known[Pick(action.Identity, athlete, count)] : ImportedMotion::FallBack;
}

} // namespace presentation
