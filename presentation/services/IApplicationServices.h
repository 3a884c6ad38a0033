#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "presentation/services/ads/InterstitialSettings.h"
#include "presentation/services/telemetry/ApplicationEvent.h"

namespace presentation {

/// Packs that are bought for money.
class IGemStoreServices {
public:
    virtual ~IGemStoreServices() = default;

    /// They can be bought now.
    virtual bool GemPurchasesAvailable() const { return false; }
    /// As the phone's store writes it; empty when it has told none yet.
    virtual std::string LocalizedPrice(std::string_view /*productId*/) const { return {}; }
    /// Hands over to the phone's store, which may credit the pack later.
    virtual void PurchaseGems(std::string_view /*productId*/) {}
};

/// The store's own card for a rating.
class IReviewServices {
public:
    virtual ~IReviewServices() = default;

    virtual bool ReviewAvailable() const { return false; }
    virtual void RequestReview() {}
};

/// How often advertisements come between matches.
class IAdSettingsServices {
public:
    virtual ~IAdSettingsServices() = default;

    virtual InterstitialSettings Interstitials() const { return {}; }
    /// Nobody is being asked for them any more.
    virtual bool InterstitialsKnown() const { return false; }
};

class IAdTelemetry {
public:
    virtual ~IAdTelemetry() = default;

    /// `placement` tells where it was offered, `adState` in which state; the latter may be empty.
    virtual void TrackAd(ApplicationEvent /*event*/, std::int64_t /*value*/, std::string_view /*placement*/,
                         std::string_view /*adState*/) {}
};

/// What a phone offers around the game. As it stands, all of it is missing: no links, no purchases, nothing is told.
class IApplicationServices : public IGemStoreServices,
                             public IReviewServices,
                             public IAdSettingsServices,
                             public IAdTelemetry {
public:
    /// Web addresses; empty when there is none.
    virtual std::string PrivacyUrl() const { return {}; }
    virtual std::string SupportUrl() const { return {}; }
    /// The build and its device, for a message to the makers.
    virtual std::string Diagnostics() const { return {}; }
    /// There is somebody to tell about usage and crashes.
    virtual bool CollectsDiagnostics() const { return false; }
    /// Takes over the player's consents.
    virtual void ApplyPreferences() {}
    virtual void Track(ApplicationEvent /*event*/, std::int64_t /*value*/) {}
};

} // namespace presentation
