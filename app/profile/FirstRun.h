#pragma once

#include <cstdint>

#include "app/profile/matches/TimingLevels.h"

namespace app {

struct ProfileData;

/// What a new player is asked first: the privacy notice, then timing level and controls.
class FirstRun {
public:
    static constexpr TimingLevel RecommendedLevel = TimingLevel::Standard;
    static constexpr std::int32_t RecommendedControls = 0;

    static bool Pending(const ProfileData& profile);
    static bool PrivacyPending(const ProfileData& profile);
    static bool SetupPending(const ProfileData& profile);
    static void AcceptPrivacy(ProfileData& profile);
    static void Complete(ProfileData& profile, TimingLevel level, std::int32_t controlStyle);
    /// Whether anything was played already.
    static bool HasHistory(const ProfileData& profile);
    /// Spares those who have played the first run, and gives everyone past it an explicit timing level.
    static void BringForward(ProfileData& profile);
};

} // namespace app
