/*
 * Decides from the profile and the clamped settings whether an advertisement is due; Owed builds
 * on Applies, while GapPassed is a separate question for the caller.
 */
#include "presentation/services/ads/InterstitialRules.h"

#include "app/profile/rewards/ProgressionService.h"

namespace presentation {

bool InterstitialRules::Paid(const app::ProfileData& profile) {
    return profile.PurchasesLifetime > 0 || profile.GemsPurchasedLifetime > 0 || profile.StarterPackBought ||
           !profile.GemLedger.empty();
}

bool InterstitialRules::Applies(const app::ProfileData& profile, const InterstitialSettings& settings,
                                const std::string& day) {
    return settings.Enabled && !Paid(profile) &&
           app::ProgressionService::ClubDay(profile, day) >= settings.Clamped().FromDay;
}

bool InterstitialRules::Owed(const app::ProfileData& profile, const InterstitialSettings& settings,
                             const std::string& day) {
    // Every is at least 2 after Clamped, so with a setting of 1 a MatchesSinceAd of 1 is not
    // enough.
    return Applies(profile, settings, day) && profile.MatchesSinceAd >= settings.Clamped().Every;
}

bool InterstitialRules::GapPassed(double lastAd, double now, const InterstitialSettings& settings) {
    // A GapSeconds of 10 counts as 60.
    return lastAd < 0.0 || now - lastAd >= settings.Clamped().GapSeconds;
}

} // namespace presentation
