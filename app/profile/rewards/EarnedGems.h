#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace app {

struct ProfileData;

/// Gems that are earned in play, not bought.
class EarnedGems {
public:
    static constexpr std::int32_t TrophyGems = 25;
    static constexpr std::int32_t SweepGems = 15;
    static constexpr std::int32_t GiftWeekGems = 10;
    static constexpr std::size_t MaxGrantKeys = 64;
    static constexpr std::string_view LegacyGiftWeekPrefix = "gift-week:";

    static std::string TrophyKey(std::string_view chapterId);
    static std::string SweepKey(std::string_view chapterId);

    /// Pays once for each key; returns what was paid.
    static std::int32_t Grant(ProfileData& profile, const std::string& key, std::int32_t gems);
    static std::int32_t PayGiftWeek(ProfileData& profile);
    static void PayRewarded(ProfileData& profile, std::int32_t gems);
    /// Whether every fixture of the league has all three stars.
    static bool Swept(const ProfileData& profile, std::int32_t chapter);
};

} // namespace app
