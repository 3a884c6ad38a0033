#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace presentation {

/// What the player did, for those who agreed to tell.
enum class ApplicationEvent : std::int32_t {
    GiftClaimed = 20,
    CardUpgraded = 22,
    ClubNamed = 25,
    AdOffered = 29,
    ReviewRequested = 39,
    RateTapped = 41,
    FeedbackTapped = 42,
};

/// What a phone offers around the game. As it stands, all of it is missing: no links, no purchases, nothing is told.
class IApplicationServices {
public:
    virtual ~IApplicationServices() = default;

    /// Web addresses; empty when there is none.
    virtual std::string PrivacyUrl() const { return {}; }
    virtual std::string SupportUrl() const { return {}; }
    /// The build and its device, for a message to the makers.
    virtual std::string Diagnostics() const { return {}; }
    /// There is somebody to tell about usage and crashes.
    virtual bool CollectsDiagnostics() const { return false; }
    /// Takes over the player's consents.
    virtual void ApplyPreferences() {}
    virtual void Track(ApplicationEvent /*event*/, std::int32_t /*value*/) {}

    /// Packs can be bought for money now.
    virtual bool GemPurchasesAvailable() const { return false; }
    /// As the phone's store writes it; empty when it has told none yet.
    virtual std::string LocalizedPrice(std::string_view /*productId*/) const { return {}; }
    /// Hands over to the phone's store, which may credit the pack later.
    virtual void PurchaseGems(std::string_view /*productId*/) {}

    virtual bool ReviewAvailable() const { return false; }
    virtual void RequestReview() {}
};

} // namespace presentation
