#pragma once

#include "presentation/services/ads/AdSlot.h"

namespace presentation {

/// Keeps an advertisement ready for the way into the next match, while one is due.
class InterstitialAdProvider final : public AdSlot, public IInterstitialPresentation {
public:
    using Question = std::function<bool()>;

    /// `isSdkReady` as in AdSlot; while `isBlocked`, nothing is loaded or shown.
    InterstitialAdProvider(const RewardedAdConfiguration& configuration, Question isSdkReady, Question isBlocked)
        : _client(configuration), _isSdkReady(std::move(isSdkReady)), _isBlocked(std::move(isBlocked)) {}

    void Tick() override { Keep(!_isBlocked()); }
    bool CanPresent() const override { return SdkReady() && !_isBlocked() && IsReady(); }
    void Show(AdSignals signals) override {
        if (!CanPresent()) return signals.Closed();
        Present(signals);
    }
    void Abandon() override { AdSlot::Abandon(); }

private:
    bool SdkReady() const override { return _isSdkReady(); }
    AdSdkClient& Client() override { return _client; }
    void OnClosed() override { Wanted = false; }

    InterstitialAdSdkClient _client;
    Question _isSdkReady, _isBlocked;
};

} // namespace presentation
