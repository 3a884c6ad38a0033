/*
 * Weakens a rival's digging and blocking by a level that falls with each completed match.
 */
#include "app/profile/matches/RookieHelp.h"

#include <algorithm>

#include "app/profile/ProfileData.h"
#include "base/Numbers.h"
#include "gameplay/core/OpponentProfile.h"

namespace app {

std::int32_t RookieHelp::For(const ProfileData& profile, AppMatchMode mode, bool daily) {
    if (daily || mode == AppMatchMode::Practice) return 0;
    // After one completed match the level is 3 - 1 = 2. Apply then has a share of 2/3, which
    // multiplies the reach by about 0.53 and the block reading by 0.6.
    return mode == AppMatchMode::Tutorial ? Full : Matches - std::clamp(profile.CompletedMatches, 0, Matches);
}

void RookieHelp::Apply(gameplay::OpponentProfile& rival, std::int32_t level) {
    if (level < 0 || level > Full) throw base::ArgumentOutOfRangeError("level");
    if (level == 0) return;
    const float share = static_cast<float>(level) / static_cast<float>(Full);
    rival.DigReflexReach *= base::Lerp(1.0f, FullReflexReach, share);
    rival.BlockReadWeight *= base::Lerp(1.0f, FullBlockRead, share);
    rival.Validate();
}

} // namespace app
