#pragma once

#include <memory>

#include "engine/menu/Button.h"

namespace presentation {

class ApplicationShell;
class TestInterstitialAd;
class TestRewardedAd;

/// Covers the screen while a simulated advertisement shows.
class AdCurtain {
public:
    AdCurtain(ApplicationShell& shell, TestRewardedAd& video, TestInterstitialAd& interstitial)
        : _shell(shell), _video(video), _interstitial(interstitial) {}

    /// Every frame.
    void Tick();

private:
    void Raise();
    void Drop();

    ApplicationShell& _shell;
    TestRewardedAd& _video;
    TestInterstitialAd& _interstitial;
    /// Null while none shows.
    std::shared_ptr<engine::menu::Element> _curtain;
    engine::menu::Label* _countdown = nullptr;
};

} // namespace presentation
