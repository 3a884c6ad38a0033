#pragma once

#include <string>

#include "app/profile/ProfileData.h"
#include "presentation/services/ads/InterstitialSettings.h"

namespace presentation {

/// When an advertisement is due between two matches. `day` is "yyyy-MM-dd" where the player is.
class InterstitialRules {
public:
    /// He has paid for something, and sees none any more.
    static bool Paid(const app::ProfileData& profile);
    static bool Applies(const app::ProfileData& profile, const InterstitialSettings& settings, const std::string& day);
    static bool Owed(const app::ProfileData& profile, const InterstitialSettings& settings, const std::string& day);
    /// Times in seconds since the program started; below 0 there was no advertisement yet.
    static bool GapPassed(double lastAd, double now, const InterstitialSettings& settings);
};

} // namespace presentation
