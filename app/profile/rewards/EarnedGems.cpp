/*
 * Pays earned gems into the balance and the lifetime total together. One-time payments go through
 * Grant, which keeps their keys in the profile, while PayRewarded keeps no record and leaves
 * repeats to its caller.
 */
#include "app/profile/rewards/EarnedGems.h"

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "base/Lists.h"
#include "base/Numbers.h"

namespace app {

std::string EarnedGems::TrophyKey(std::string_view chapterId) { return "trophy:" + std::string(chapterId); }

std::string EarnedGems::SweepKey(std::string_view chapterId) { return "sweep:" + std::string(chapterId); }

std::int32_t EarnedGems::Grant(ProfileData& profile, const std::string& key, std::int32_t gems) {
    // A full key list also pays 0: with 64 keys stored, a new key could not be remembered and
    // would pay again.
    if (gems < 1 || base::Contains(profile.GemGrantIds, key) || profile.GemGrantIds.size() >= MaxGrantKeys) return 0;
    profile.GemGrantIds.push_back(key);
    PayRewarded(profile, gems);
    return gems;
}

std::int32_t EarnedGems::PayGiftWeek(ProfileData& profile) {
    // Dropping the old gift keys frees places in the capped list.
    std::erase_if(profile.GemGrantIds, [](const std::string& key) { return key.starts_with(LegacyGiftWeekPrefix); });
    PayRewarded(profile, GiftWeekGems);
    return GiftWeekGems;
}

void EarnedGems::PayRewarded(ProfileData& profile, std::int32_t gems) {
    if (gems <= 0) return;
    profile.Gems = base::CheckedAdd(profile.Gems, gems);
    profile.GemsEarnedLifetime = base::CheckedAdd(profile.GemsEarnedLifetime, gems);
}

bool EarnedGems::Swept(const ProfileData& profile, std::int32_t chapter) {
    for (const CareerFixture* fixture : CareerCatalog::FixturesOf(chapter))
        if (CareerObjectives::Count(CareerObjectives::Stars(profile, fixture->Id)) < CareerObjectives::StarsPerFixture)
            return false;
    // A chapter without fixtures passes the loop untested, so it is refused here.
    return CareerCatalog::FixtureCount(chapter) > 0;
}

} // namespace app
