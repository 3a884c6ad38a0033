/*
 * Decides on the way into a match whether an advertisement comes first, and holds the player's
 * next step in _next until it closes. AtBreak either runs that step at once or hands it to Show,
 * whose callbacks note the opening and release the step. Until Start has been called, a break goes
 * straight on.
 */
#include "presentation/shell/services/AdBreaks.h"

#include <utility>

#include "engine/core/Time.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/services/ads/AdPresentation.h"
#include "presentation/services/ads/InterstitialRules.h"
#include "presentation/shell/ApplicationShell.h"

namespace presentation {
namespace {

/// Seconds after which an advertisement that did not open holds up nobody any more.
constexpr double Patience = 3.0;

void CountAnew(app::ProfileData& profile) { profile.MatchesSinceAd = 0; }

} // namespace

void AdBreaks::Start(IInterstitialPresentation& ads) {
    _ads = &ads;
    NoteAd();
}

void AdBreaks::NoteAd() { _lastAd = engine::Time::Real(); }

bool AdBreaks::IsOwed() const {
    return InterstitialRules::Owed(*_shell.Profile(), _shell.Services().Interstitials(), ApplicationShell::LocalDay());
}

void AdBreaks::AtBreak(const Action& next) {
    if (!_ads) return next();
    const double now = engine::Time::Real();
    // A tap while a step is held: asked at 10.0, one at 12.5 is ignored unless the advertisement
    // has opened, but one at 13.0 ends the wait and runs the new step in place of the old.
    if (_next) {
        if (!_hasOpened && now - _askedAt < Patience) return;
        _ads->Abandon();
        _next = nullptr;
        return next();
    }
    if (_shell.Profile()->HasCheckpoint) return next();
    ForgetMatches();
    if (!IsOwed() || !InterstitialRules::GapPassed(_lastAd, now, _shell.Services().Interstitials())) return next();
    if (_ads->CanPresent()) return Show(next);
    // The count of matches is not reset here, so a later break can still owe one.
    _shell.Services().Track(ApplicationEvent::InterstitialMissed,
                            app::ProgressionService::ClubDay(*_shell.Profile(), ApplicationShell::LocalDay()));
    next();
}

void AdBreaks::ForgetMatches() const {
    const IApplicationServices& services = _shell.Services();
    const auto profile = _shell.Profile();
    if (services.InterstitialsKnown() && profile->MatchesSinceAd > 0 &&
        !InterstitialRules::Applies(*profile, services.Interstitials(), ApplicationShell::LocalDay()))
        _shell.Session().Remember(CountAnew);
}

void AdBreaks::Show(const Action& next) {
    _next = next;
    _askedAt = engine::Time::Real();
    _hasOpened = false;
    // The count is taken now, because CountAnew is saved before the event is told.
    const auto opened = [this, matches = _shell.Profile()->MatchesSinceAd] {
        _hasOpened = true;
        NoteAd();
        _shell.Session().Save(CountAnew);
        _shell.Services().Track(ApplicationEvent::InterstitialShown, matches);
    };
    const auto closed = [this] {
        // _next is emptied before the step runs, so the step may come to another break, and a
        // second closing finds nothing to run.
        if (const Action waiting = std::exchange(_next, nullptr)) waiting();
    };
    _ads->Show({.Opened = opened, .Earned = {}, .Closed = closed});
}

} // namespace presentation
