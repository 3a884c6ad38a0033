/*
 * Picks the rival for a quick match and keeps the pick in the profile. EnsureDraw returns the
 * stored draw while it is usable, else makes one from the seed; Redraw clears the stored draw and
 * then takes the same path. Both leave alone a draw whose id the active session carries. Validate
 * checks the stored state before a new draw is written over it.
 */
#include "app/profile/matches/QuickMatchRules.h"

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "base/EnumNames.h"
#include "base/Lists.h"
#include "base/Text.h"
#include "gameplay/core/DeterministicRandom.h"

namespace app {
namespace {

bool IsBeingPlayed(const ProfileData& profile) {
    return !profile.QuickMatchDraw.Id.empty() && profile.ActiveSession.QuickMatchDrawId == profile.QuickMatchDraw.Id;
}

/// Every number below `count` is equally likely.
std::uint64_t DrawBelow(std::uint64_t count, gameplay::DeterministicRandom& random) {
    // This is 2^64 modulo `count`, by unsigned wraparound. Rejecting the numbers below it leaves a
    // whole multiple of `count`, so the remainder favours none. For a count of 3 it is 1, and just
    // a 0 is drawn again. `count` must not be zero.
    const std::uint64_t threshold = (0 - count) % count;
    std::uint64_t drawn = random.NextUInt64();
    while (drawn < threshold) drawn = random.NextUInt64();
    return drawn % count;
}

} // namespace

std::vector<std::string> QuickMatchRules::AvailableOpponents(const ProfileData& profile) {
    std::vector<std::string> rivals;
    for (const CareerFixture& fixture : CareerCatalog::Fixtures())
        if (CareerCatalog::OpponentUnlocked(profile, fixture.OpponentId)) base::AddOnce(rivals, fixture.OpponentId);
    // Keeps the list from being empty, because DrawBelow divides by its size.
    if (rivals.empty()) rivals.emplace_back("local_club");
    return rivals;
}

MatchDifficulty QuickMatchRules::Difficulty(const ProfileData&) { return MatchDifficulty::Standard; }

const QuickMatchDrawData& QuickMatchRules::EnsureDraw(ProfileData& profile, std::int64_t seed) {
    const std::vector<std::string> rivals = AvailableOpponents(profile);
    QuickMatchDrawData& draw = profile.QuickMatchDraw;
    if (!draw.Id.empty()) {
        const bool playable =
            CareerCatalog::QuickDifficultyAllowed(profile, draw.Difficulty) && base::Contains(rivals, draw.OpponentId);
        // A draw in play stays even when its rival or difficulty is no longer on offer, since the
        // session refers to its id.
        if (playable || IsBeingPlayed(profile)) return draw;
        draw = {};
    }
    Validate(profile);
    gameplay::DeterministicRandom random(static_cast<std::uint64_t>(seed));
    draw = {base::NewIdentifier(), rivals[DrawBelow(rivals.size(), random)], seed, Difficulty(profile)};
    return draw;
}

const QuickMatchDrawData& QuickMatchRules::Redraw(ProfileData& profile, std::int64_t seed) {
    if (IsBeingPlayed(profile)) throw base::InvalidOperationError("The Quick match drawn is being played.");
    profile.QuickMatchDraw = {};
    return EnsureDraw(profile, seed);
}

void QuickMatchRules::Validate(const ProfileData& profile) {
    const QuickMatchDrawData& draw = profile.QuickMatchDraw;
    // Comes before the empty case, so a cleared draw needs a defined difficulty too.
    if (!base::IsDefined(draw.Difficulty)) throw base::InvalidOperationError("Invalid Quick match draw.");
    if (draw.Id.empty()) {
        if (!draw.OpponentId.empty() || draw.Seed != 0)
            throw base::InvalidOperationError("Empty Quick draw carries an assignment.");
        return;
    }
    if (base::Trim(draw.Id).empty() || !CareerCatalog::OpponentUnlocked(profile, draw.OpponentId) ||
        !CareerCatalog::DifficultyUnlocked(profile, draw.Difficulty))
        throw base::InvalidOperationError("Quick match assignment is unavailable.");
}

} // namespace app
