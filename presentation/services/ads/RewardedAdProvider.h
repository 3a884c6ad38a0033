#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "presentation/services/ads/AdSlot.h"

namespace presentation {

/// Keeps a video ready that pays a reward, after asking the player whether he agrees to advertisements at all.
class RewardedAdProvider final : public AdSlot, public IRewardedPresentation {
public:
    explicit RewardedAdProvider(const RewardedAdConfiguration& configuration) : _client(configuration) {}

    /// The player may be asked from now on, whenever `MayAsk` agrees.
    void Start();
    /// Whether a form may open now. Who closes it without agreeing is left alone until it might not open for a while.
    std::function<bool()> MayAsk = [] { return true; };
    void Tick() override;

    bool CanPresent() const override { return SdkReady() && IsReady(); }
    void Show(AdSignals signals) override;

    bool SdkReady() const override;
    /// The settings must let the player change his choice.
    bool PrivacyOptionsRequired() const { return _hasAsked && _client.PrivacyOptionsRequired(); }
    void PrivacyOptions();

    /// One word, for those who study how often there is no video: "ready", "loading", "backoff" and the like.
    std::string_view State() const;

    /// Whether the screen before a match may go, so long after its show has ended; none while that runs. A video that
    /// is being loaded gets a second more, since a match leaves no time for it.
    static bool PreparationMayLeave(std::optional<double> sinceIntroEnd, bool isOffline, const RewardedAdProvider* ads);

private:
    AdSdkClient& Client() override { return _client; }
    void GatherConsent();
    void EndConsent();
    void StartService();

    RewardedAdSdkClient _client;
    bool _hasStarted = false;
    bool _hasAsked = false;
    bool _hasAnswered = false;
    bool _isAsking = false;
    bool _isStarting = false;
    bool _isRunning = false;
    double _startAt = 0.0;
    double _askAt = 0.0;
};

} // namespace presentation
