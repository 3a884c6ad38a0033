/*
 * Pauses, resumes and leaves a running match. A pause is a command in the simulation's queue, and
 * the stage decides whether Pause or Resume may happen at all. _pausedInHold carries from one to
 * the other whether a lesson was holding the match.
 */
#include <utility>

#include "app/profile/ProfileLifecycle.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/match/session/MatchSessionController.h"

namespace presentation {

void MatchSessionController::EnqueuePause(gameplay::MatchSimulation& simulation, double realTimestamp) {
    simulation.Commands().Enqueue(
        std::make_shared<const gameplay::PauseMatchCommand>(simulation.Config().UserTeam, realTimestamp));
}

void MatchSessionController::PauseAtCurrentTime(gameplay::MatchSimulation& simulation) {
    if (simulation.Clock().IsPaused()) return;
    EnqueuePause(simulation, simulation.Clock().RealTimeElapsed());
    // An advance of zero lets the simulation take up the queued pause without moving the match on.
    simulation.Advance(0.0f);
}

void MatchSessionController::Pause() {
    gameplay::MatchSimulation* match = Simulation();
    if (!match || SaveBlocked() || !_stage.Take(MatchStage::Pause)) return;
    CoverMatch();
    // In a hold no pause command is sent, and Resume returns to the hold instead of counting down.
    _pausedInHold = GuidedHoldActive && GuidedHoldActive();
    if (!_pausedInHold) {
        if (Preparing())
            PauseAtCurrentTime(*match);
        else
            EnqueuePause(*match, _runner->InputTimestamp());
    }
    _countdownAfterPreparation = false;
    Changed.Raise();
}

void MatchSessionController::Resume() {
    if (SaveBlocked() || !_stage.Take(MatchStage::Resume)) return;
    const bool inHold = std::exchange(_pausedInHold, false);
    // No countdown can be shown while the hall is still being built, so the wish for one is noted
    // for later.
    if (Preparing())
        _countdownAfterPreparation = !inHold;
    else if (inHold)
        Hud()->BeginGuidedHold();
    else
        Hud()->ShowResumeCountdown(ResumeCountdownSeconds);
    Changed.Raise();
}

void MatchSessionController::ExitMatch(bool keepCheckpoint) {
    if (!_ready || SaveBlocked() || HasResult()) return;
    // The point of a warm-up is not stored by AfterAdvance, so there is nothing to write before
    // leaving.
    if (_warmUp) return ShowHome();
    const auto leave = [this] { ShowHome(); };
    if (!keepCheckpoint)
        Save(app::ProfileLifecycle::AbandonMatchForgettingProgress, leave);
    else if (_runner)
        PersistPoint(leave);
}

} // namespace presentation
