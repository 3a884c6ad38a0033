#pragma once

#include <functional>

namespace presentation {

/// What an advertisement on the screen tells. It may leave any of it out or say it twice, from any thread.
struct AdSignals {
    std::function<void()> Opened;
    /// The video has been watched for long enough. Interstitials have nothing to earn.
    std::function<void()> Earned;
    std::function<void()> Closed;
};

/// Somebody who shows videos for a reward.
class IRewardedPresentation {
public:
    virtual ~IRewardedPresentation() = default;

    virtual bool CanPresent() const = 0;
    /// Tells nothing but `Closed` when it cannot.
    virtual void Show(AdSignals signals) = 0;
};

/// Somebody who shows advertisements between two matches.
class IInterstitialPresentation {
public:
    virtual ~IInterstitialPresentation() = default;

    virtual bool CanPresent() const = 0;
    /// Tells nothing but `Closed` when it cannot.
    virtual void Show(AdSignals signals) = 0;
    /// Gives up the one that shows. It tells nothing more.
    virtual void Abandon() = 0;
};

} // namespace presentation
