#pragma once

#include <string>

#include "base/Fields.h"

namespace presentation {

/// What the ads service calls the places where the game shows advertisements, from assets/Ads.json.
struct RewardedAdConfiguration {
    static constexpr const char* IosTestUnit = "test-rewarded-ios";
    static constexpr const char* AndroidTestUnit = "test-rewarded-android";
    static constexpr const char* IosTestInterstitial = "test-interstitial-ios";
    static constexpr const char* AndroidTestInterstitial = "test-interstitial-android";

    /// In place of the real ones below.
    bool UseTestAds = true;
    std::string IosRewardedUnitId;
    std::string AndroidRewardedUnitId;
    std::string IosInterstitialUnitId;
    std::string AndroidInterstitialUnitId;

    BRIMVALE_FIELDS(RewardedAdConfiguration, UseTestAds, IosRewardedUnitId, AndroidRewardedUnitId,
                    IosInterstitialUnitId, AndroidInterstitialUnitId)

    /// Test advertisements, wherever the file is missing.
    static RewardedAdConfiguration Load();

    /// A development build has test advertisements in any case.
    std::string UnitId(bool isIos, bool isDevelopment) const;
    std::string InterstitialUnitId(bool isIos, bool isDevelopment) const;
};

} // namespace presentation
