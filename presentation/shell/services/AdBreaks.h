#pragma once

#include <cstdint>
#include <functional>

namespace presentation {

class ApplicationShell;
class IInterstitialPresentation;

/// The ways into a match, on which an advertisement comes now and then.
class AdBreaks {
public:
    using Action = std::function<void()>;

    explicit AdBreaks(ApplicationShell& shell) : _shell(shell) {}

    /// The first advertisement comes a while after this.
    void Start(IInterstitialPresentation& ads);
    /// One fills the screen from now on, whatever it is for.
    void NoteAd();
    /// The player has played enough matches since the last one.
    bool IsOwed() const;
    /// Goes on with `next` at once or after an advertisement. Never, if the player taps again and that leads on
    /// instead.
    void AtBreak(const Action& next);
    bool IsShowing() const { return _next != nullptr; }

private:
    void Show(const Action& next);
    /// Matches that were played while no advertisement could come do not count later.
    void ForgetMatches() const;

    ApplicationShell& _shell;
    IInterstitialPresentation* _ads = nullptr;
    /// Times in seconds since the program started.
    double _lastAd = -1.0;

    /// What the advertisement holds up; null when there is none.
    Action _next;
    double _askedAt = 0.0;
    bool _hasOpened = false;
};

} // namespace presentation
