/*
 * Grants practice bags to eligible exhibition matches, up to a daily limit. TryGrant takes
 * eligibility from the session and the day's count from the profile, then writes the outcome into
 * the stored result. LimitReached works from that result alone, so it depends on the flags that
 * TryGrant leaves there.
 */
#include "app/profile/rewards/DailyQuickRewardRules.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/profile/DayCounts.h"
#include "app/profile/ProfileData.h"

namespace app {

bool DailyQuickRewardRules::Eligible(const MatchSessionData& session) {
    return session.Mode == AppMatchMode::Exhibition && !session.QuickMatchDrawId.empty() && session.DailyDay.empty();
}

std::int32_t DailyQuickRewardRules::Remaining(const ProfileData& profile, const std::string& localDay) {
    ProfileData::ValidateRewardDay(localDay);
    return std::min(DailyLimit,
                    DayCounts::Left(profile.QuickRewardLocalDay, profile.QuickBagsEarnedToday, DailyLimit, localDay));
}

bool DailyQuickRewardRules::TryGrant(ProfileData& profile, const MatchSessionData& session, MatchResultData& stored,
                                     const std::string& localDay) {
    if (!Eligible(session)) return false;
    const std::int32_t remaining = Remaining(profile, localDay);
    if (!stored.DailyQuickBagId.empty() || remaining == 0) return false;
    // Checked after the limit, so PracticeBagsFull is set here only while the day still had a bag
    // to give. LimitReached relies on that to tell the two refusals apart.
    if (!BagRules::PracticeRoom(profile)) {
        stored.PracticeBagsFull = true;
        return false;
    }
    // Must precede the increment below, so that the new bag is counted under localDay.
    DayCounts::Turn(profile.QuickRewardLocalDay, profile.QuickBagsEarnedToday, localDay);
    stored.DailyQuickBagId = BagRules::Grant(profile, BagType::Practice, stored.SessionId,
                                             BagRules::MatchSeed(profile, session.Seed), stored.AthleteCredits);
    ++profile.QuickBagsEarnedToday;
    return true;
}

bool DailyQuickRewardRules::LimitReached(const MatchResultData& result) {
    return result.Mode == AppMatchMode::Exhibition && !result.QuickMatchDrawId.empty() && result.DailyDay.empty() &&
           result.DailyQuickBagId.empty() && !result.PracticeBagsFull;
}

} // namespace app
