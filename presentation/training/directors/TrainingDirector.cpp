/*
 * Leads a newcomer from a first warm-up into his first match and holds that match behind a card
 * until Begin is called. Session changes run Reconcile, which decides whether the card is due for
 * a newly followed match. _warmingUp tells the newcomer's warm-up from one started elsewhere, and
 * it changes what leaving does and whether a played series is reported.
 */
#include "presentation/training/directors/TrainingDirector.h"

#include "app/profile/TrainingSkips.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/training/directors/WarmUpDirector.h"
#include "presentation/training/rules/MatchHints.h"

namespace presentation {

namespace {
constexpr float BeginSeconds = 0.5f;
}

void TrainingDirector::OnCreated() {
    _following = _session.Changed.Add([this] { Reconcile(); });
    // The callback holds this object, so OnDestroyed has to take it back.
    _session.GuidedHoldActive = [this] { return _introVisible; };
    _series = _warmUp.SeriesPlayed.Add([this](WarmUpExercise exercise) {
        if (_warmingUp) MomentFinished.Raise(WarmUpExercises::HintId(exercise));
    });
    Reconcile();
}

void TrainingDirector::OnDestroyed() {
    _following.End();
    _series.End();
    _session.GuidedHoldActive = nullptr;
}

void TrainingDirector::BeginTraining() {
    if (_session.Runner()) return;
    _warmingUp = _session.StartWarmUp();
    Changed.Raise();
}

void TrainingDirector::FirstMatch() {
    if (!_warmingUp || _session.SaveBlocked()) return;
    _session.ExitMatch(false);
    // Training starts only if the exit has really removed the runner.
    if (!_session.Runner()) _session.StartTraining();
}

void TrainingDirector::LeaveWarmUp() {
    if (!_warmingUp) return _warmUp.Leave();
    if (_session.SaveBlocked()) return;
    // The exit goes to Save as its second callback, so that the skip is part of leaving.
    _session.Save(
        [](app::ProfileData& profile) {
            app::TrainingSkips::Record(profile);
            MatchSessionController::MarkMovesKnown(profile, MatchHints::All);
        },
        [this] { _warmUp.Leave(); });
}

void TrainingDirector::Begin() {
    MatchHud* hud = _runner.Hud();
    if (!_introVisible || !hud || _session.SaveBlocked()) return;
    _introVisible = false;
    _runner.Get()->AdvanceBlocked = false;
    hud->ShowResumeCountdown(BeginSeconds);
    Changed.Raise();
}

void TrainingDirector::Reconcile() {
    // Must come before the early return: the flag has to fall even when the followed match is the
    // same.
    if (!_session.WarmUp()) _warmingUp = false;
    if (!_runner.Update(_session)) return;
    _introVisible = IntroDue();
    if (_introVisible) {
        // IntroDue has already made sure of the runner and its display.
        _runner.Get()->AdvanceBlocked = true;
        _runner.Hud()->SetApplicationOverlayOpen(true);
    }
    Changed.Raise();
}

bool TrainingDirector::IntroDue() const {
    if (!_runner.Hud() || _session.Practice() || _session.RestoredMatch()) return false;
    const gameplay::MatchRules& rules = _runner.Get()->Simulation()->Rules();
    // The card belongs to the start only: at 0:0 the sum is 0 and it is due, at 1:0 it is not.
    return _session.Repository()->Snapshot()->ActiveSession.Mode == app::AppMatchMode::Tutorial &&
           rules.ScoreNear() + rules.ScoreFar() == 0;
}

void TrainingDirector::OnTick() {
    // Whoever ends a pause uncovers the match, but the card still lies over it.
    MatchHud* hud = _runner.Hud();
    if (_introVisible && hud && !_session.Paused()) hud->SetApplicationOverlayOpen(true);
}

} // namespace presentation
