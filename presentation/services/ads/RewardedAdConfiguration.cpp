/*
 * Reads the unit names from Ads.json and picks one by platform and by whether test advertisements
 * are in force.
 */
#include "presentation/services/ads/RewardedAdConfiguration.h"

#include "base/Errors.h"
#include "base/RecordJson.h"
#include "engine/core/Log.h"
#include "engine/platform/Resources.h"

namespace presentation {

RewardedAdConfiguration RewardedAdConfiguration::Load() {
    const auto file = engine::Resources::ReadFile("Ads.json");
    try {
        // A missing file, or one that raises FormatError, leads to the defaults below, with
        // UseTestAds true and empty real units.
        if (file) return base::FromJson<RewardedAdConfiguration>(*file);
    } catch (const base::FormatError& error) {
        engine::Log::Error(std::string("Ads.json: ") + error.what());
    }
    return {};
}

std::string RewardedAdConfiguration::UnitId(bool isIos, bool isDevelopment) const {
    if (isDevelopment || UseTestAds) return isIos ? IosTestUnit : AndroidTestUnit;
    return isIos ? IosRewardedUnitId : AndroidRewardedUnitId;
}

std::string RewardedAdConfiguration::InterstitialUnitId(bool isIos, bool isDevelopment) const {
    if (isDevelopment || UseTestAds) return isIos ? IosTestInterstitial : AndroidTestInterstitial;
    // An empty name goes out unchanged; InterstitialAdSdkClient::Load answers it with a failure.
    return isIos ? IosInterstitialUnitId : AndroidInterstitialUnitId;
}

} // namespace presentation
