/*
 * Checks that the numbers of a computer opponent lie in their permitted ranges, and fetches
 * profiles from the team catalogue. `Validate` stops at the first bad value by throwing, and
 * leaves the profile as it is, with nothing clamped. `Of` and `AllRelease` read `TeamCatalog` and
 * return profiles by value.
 */
#include "gameplay/core/OpponentProfile.h"

#include "base/Errors.h"
#include "base/Format.h"
#include "gameplay/core/TeamCatalog.h"

namespace gameplay {

void OpponentProfile::Check(float value, float min, float max, std::string_view name) const {
    // Written as "not inside" rather than "below or above" because NaN fails every comparison:
    // this way it is refused too. Both limits are allowed, so a `ReactionDelay` of 0.1f passes and
    // 0.05f throws.
    if (!(value >= min && value <= max))
        throw base::InvalidOperationError(
            base::Format("Opponent profile {0}: {1}={2} outside {3}..{4}", Id, name, value, min, max));
}

void OpponentProfile::Validate() const {
    if (!(SpikePowerScale >= 0.6f && SpikePowerScale <= 1.0f))
        throw base::InvalidOperationError("SpikePowerScale must be within 0.6..1");
    Check(ReactionDelay, 0.1f, 0.6f, "ReactionDelay");
    Check(BlockCommitEagerness, 0.0f, 1.0f, "BlockCommitEagerness");
    Check(TipTendency, 0.0f, 1.0f, "TipTendency");
    Check(QuickTendency, 0.0f, 1.0f, "QuickTendency");
    Check(SetterDumpTendency, 0.0f, 1.0f, "SetterDumpTendency");
    Check(MiddleSetPreference, 0.0f, 1.0f, "MiddleSetPreference");
    Check(WingSetPreference, 0.0f, 1.0f, "WingSetPreference");
    Check(WingBlockPreference, 0.0f, 1.0f, "WingBlockPreference");
    Check(Aggression, 0.0f, 1.0f, "Aggression");
    Check(ServeAggression, 0.0f, 1.0f, "ServeAggression");
    Check(PassingMultiplier, 0.7f, 1.2f, "PassingMultiplier");
    Check(AttackMultiplier, 0.7f, 1.2f, "AttackMultiplier");
    Check(BlockMultiplier, 0.7f, 1.2f, "BlockMultiplier");
    Check(ServeMultiplier, 0.7f, 1.2f, "ServeMultiplier");
    Check(DigReflexReach, 0.0f, 1.5f, "DigReflexReach");
    Check(BlockReadWeight, 0.0f, 1.0f, "BlockReadWeight");
    Check(ReadBlockAccuracy, 0.0f, 1.0f, "ReadBlockAccuracy");
    // Whole numbers have no NaN, so the plain test is enough.
    if (MemoryLength < 1 || MemoryLength > 12) throw base::InvalidOperationError(Id + ": MemoryLength outside 1..12");
}

OpponentProfile OpponentProfile::Of(std::string_view id) { return TeamCatalog::Resolve(id).Profile(); }

// Follows the order of `TeamCatalog::All()`.
std::vector<OpponentProfile> OpponentProfile::AllRelease() {
    std::vector<OpponentProfile> profiles;
    for (const TeamDefinition& team : TeamCatalog::All()) profiles.push_back(team.Profile());
    return profiles;
}

} // namespace gameplay
