#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/Subscription.h"
#include "engine/scene/Component.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/services/PlatformServiceConfiguration.h"
#include "presentation/services/platform/Inbox.h"
#include "presentation/services/purchases/GemPurchaseController.h"
#include "presentation/shell/services/RemoteParameters.h"

namespace presentation {

class ApplicationShell;
class ApplicationTelemetry;
class DiagnosticsProvider;
class INativePurchaseStore;
class MatchSessionController;

/// Everything that the game has to do with the phone's store and with services outside, as one object on the shell's
/// node. What a device does not have is missing, and the game goes on.
class ApplicationServices final : public engine::Component, public IApplicationServices, public IGemPurchaseProvider {
public:
    ApplicationServices();
    ~ApplicationServices() override;

    /// Once the owner's session has loaded the profile, or failed to.
    void Initialize(ApplicationShell& owner);

    std::string PrivacyUrl() const override { return _configuration.PrivacyUrl; }
    std::string SupportUrl() const override { return _configuration.SupportUrl; }
    std::string Diagnostics() const override;
    bool CollectsDiagnostics() const override { return _configuration.DiagnosticsConfigured; }
    void ApplyPreferences() override;
    void Track(ApplicationEvent event, std::int64_t value) override;

    bool GemPurchasesAvailable() const override;
    std::string LocalizedPrice(std::string_view productId) const override;
    void PurchaseGems(std::string_view productId) override;
    void Finish(std::string_view transactionId) override;

    bool ReviewAvailable() const override;
    void RequestReview() override;

    InterstitialSettings Interstitials() const override { return _remote.Interstitials(); }
    bool InterstitialsKnown() const override { return _remote.Known(); }
    void TrackAd(ApplicationEvent event, std::int64_t value, std::string_view placement,
                 std::string_view adState) override;

protected:
    void OnTick() override;
    void OnPaused(bool paused) override;

private:
    void OpenStore();
    void FollowPurchases();
    void PollReview();
    void TrackProduct(ApplicationEvent event, std::string_view productId);
    /// Screens may show something else now.
    void Changed();

    PlatformServiceConfiguration _configuration;
    ApplicationShell* _shell = nullptr;
    MatchSessionController* _session = nullptr;
    RemoteParameters _remote;
    std::unique_ptr<DiagnosticsProvider> _diagnostics;
    std::unique_ptr<INativePurchaseStore> _store;
    /// These two only with a profile.
    std::unique_ptr<GemPurchaseController> _purchases;
    std::unique_ptr<ApplicationTelemetry> _telemetry;
    /// The player has the card for a rating before him.
    bool _isReviewing = false;
    bool _isInBackground = false;
    Inbox<ApplicationServices> _inbox{*this};
};

} // namespace presentation
