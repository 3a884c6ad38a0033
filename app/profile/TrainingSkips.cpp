/*
 * Counts skips in the profile until the third one settles it; later calls, or calls after the
 * teaching match, change nothing.
 */
#include "app/profile/TrainingSkips.h"

#include "app/profile/ProfileData.h"

namespace app {

bool TrainingSkips::Record(ProfileData& profile) {
    if (profile.TutorialSkipped || profile.TeachingMatchComplete) return false;
    if (profile.TrainingSkipCount < Limit) ++profile.TrainingSkipCount;
    profile.TutorialSkipped = profile.TrainingSkipCount >= Limit;
    return profile.TutorialSkipped;
}

} // namespace app
