#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "presentation/services/ads/AdPresentation.h"
#include "presentation/services/ads/AdsService.h"
#include "presentation/services/ads/RewardedAdConfiguration.h"
#include "presentation/services/platform/Inbox.h"

namespace presentation {

/// An advertisement that is loaded. Its signals come on the main thread, each once at most, and none after its death.
class NativeAd {
public:
    NativeAd(std::shared_ptr<ServiceAd> ad, AdsService::Kind kind) : _ad(std::move(ad)), _kind(kind) {}

    bool CanShow() const { return _ad->CanShow(); }
    void Show(AdSignals signals);

private:
    std::shared_ptr<ServiceAd> _ad;
    AdsService::Kind _kind;
    Inbox<NativeAd> _inbox{*this};
};

/// Asks the ads service for advertisements of one kind. What it answers is heard while this lives.
class AdSdkClient {
public:
    /// An advertisement, or none and the service's code for the reason.
    using Loaded = std::function<void(std::unique_ptr<NativeAd>, std::int32_t code)>;

    AdSdkClient(AdsService::Kind kind, std::string unit) : _kind(kind), _unit(std::move(unit)) {}
    virtual ~AdSdkClient() = default;
    AdSdkClient(const AdSdkClient&) = delete;
    AdSdkClient& operator=(const AdSdkClient&) = delete;

    virtual void Load(Loaded completed);

protected:
    const std::string& Unit() const { return _unit; }

    Inbox<AdSdkClient> _inbox{*this};

private:
    const AdsService::Kind _kind;
    const std::string _unit;
};

/// Videos for a reward, and the player's consent to all advertisements.
class RewardedAdSdkClient final : public AdSdkClient {
public:
    using Completed = std::function<void()>;

    explicit RewardedAdSdkClient(const RewardedAdConfiguration& configuration);

    /// With test advertisements, also when the player could not be asked.
    bool CanRequestAds() const;
    /// The player must be able to change his choice.
    bool PrivacyOptionsRequired() const;
    /// Asks him, if that is due and `mayAsk` agrees at the moment when the form would open. `completed` hears whether
    /// he has answered, or need not.
    void GatherConsent(std::function<bool()> mayAsk, std::function<void(bool)> completed);
    void ShowPrivacyOptions(Completed completed);
    /// Hears whether the service has started.
    void Initialize(std::function<void(bool)> completed);

private:
    AdsService::Answer Answered(const char* step, std::function<void(bool hasFailed)> then) const;

    const bool _isTesting;
    /// The player could not be asked, and test advertisements need no consent.
    bool _goesWithoutConsent = false;
};

class InterstitialAdSdkClient final : public AdSdkClient {
public:
    explicit InterstitialAdSdkClient(const RewardedAdConfiguration& configuration);

    /// Without a unit there is nothing to ask for: fails at once.
    void Load(Loaded completed) override;
};

} // namespace presentation
