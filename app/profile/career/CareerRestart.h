#pragma once

#include <cstdint>
#include <vector>

namespace app {

struct ProfileData;

/// Once every league is won, the career can start again, against stronger rivals and with less time to react.
class CareerRestart {
public:
    static bool Offered(const ProfileData& profile);
    static std::int32_t Titles(const ProfileData& profile, std::int32_t league);
    static void AddTitle(ProfileData& profile, std::int32_t league);
    /// Raises `InvalidOperationError` when it is not offered.
    static void Start(ProfileData& profile);

    /// Levels added to the rivals' skills, in this career and in the one after it.
    static std::int32_t RivalBonus(const ProfileData& profile);
    static std::int32_t NextRivalBonus(const ProfileData& profile);

    static constexpr float LeastReactionShare = 0.5f;
    /// The part of the reaction windows that is left, from `LeastReactionShare` to 1.
    static float ReactionShare(const ProfileData& profile);
    static float QuickMatchReactionShare(const ProfileData& profile);
    static float ReactionShareAfter(std::int32_t restarts);
    /// How fast the power bars fill at a reaction share: 1 to 1.5.
    static float PowerFillSpeed(float reactionShare);

    /// How far the seven player cards have come toward level 9, and from there to level 12: 0 to 1.
    static float CardProgress(const std::vector<std::int32_t>& playerLevels);
    static float ChampionProgress(const std::vector<std::int32_t>& playerLevels);
    /// The part of the reaction windows that cards give back.
    static float GiveBack(const std::vector<std::int32_t>& playerLevels);
};

} // namespace app
