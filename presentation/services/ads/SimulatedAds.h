#pragma once

#include <utility>

#include "presentation/services/ads/AdPresentation.h"

namespace presentation {

/// Stands in for a video where the program is made. The shell covers the screen with a curtain meanwhile.
class TestRewardedAd final : public IRewardedPresentation {
public:
    static constexpr float Seconds = 3.0f;

    /// As if one were still being loaded, or there were none to be had.
    bool Loading = false, NoFill = false;

    bool Showing() const { return _isShowing; }
    /// Seconds until the reward is earned.
    float Left() const { return _left; }

    bool CanPresent() const override { return !_isShowing && !Loading && !NoFill; }
    void Show(AdSignals signals) override {
        _isShowing = true;
        _left = Seconds;
        _signals = std::move(signals);
        _signals.Opened();
    }
    void Tick(float seconds) {
        if (_isShowing && (_left -= seconds) <= 0.0f) End(true);
    }
    /// Before its end: nothing is earned.
    void Close() {
        if (_isShowing) End(false);
    }

private:
    void End(bool isEarned) {
        _isShowing = false;
        const AdSignals signals = std::exchange(_signals, {});
        if (isEarned) signals.Earned();
        signals.Closed();
    }

    bool _isShowing = false;
    float _left = 0.0f;
    AdSignals _signals;
};

/// Stands in for an advertisement between two matches; it stays until it is closed.
class TestInterstitialAd final : public IInterstitialPresentation {
public:
    bool NoFill = false;

    bool Showing() const { return _closed != nullptr; }
    bool CanPresent() const override { return !Showing() && !NoFill; }
    void Show(AdSignals signals) override {
        _closed = std::move(signals.Closed);
        signals.Opened();
    }
    void Abandon() override { _closed = nullptr; }
    void Close() {
        if (const auto closed = std::exchange(_closed, nullptr)) closed();
    }

private:
    std::function<void()> _closed;
};

} // namespace presentation
