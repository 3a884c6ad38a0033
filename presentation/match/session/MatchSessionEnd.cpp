/*
 * Turns the last rally of a match into a stored result and a screen to show it on. Publish puts
 * the result into _unsavedResult, and SaveResult moves it into the profile as soon as no other
 * write waits. CompleteResultTransition, called again and again by OnLateTick and AfterAdvance,
 * waits for the save and the finish picture before it disposes the runner. The result then stays
 * pending until it is acknowledged.
 */
#include <utility>

#include "app/profile/AppRouting.h"
#include "app/profile/ProfileLifecycle.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/MatchFinishDirector.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/text/Loc.h"

namespace presentation {

using app::AppDestination;

void MatchSessionController::Publish(const gameplay::MatchEventPtr& event) {
    // Comes before the guards, so that the summary has heard the last rally too when Result is
    // taken from it below.
    if (_summary) _summary->Publish(*event);
    const gameplay::MatchSimulation* match = Simulation();
    if (_warmUp || !match || !gameplay::As<gameplay::RallyEndedEvent>(event) || !match->Rules().IsMatchOver()) return;
    // Read before Take, which moves the stage that Paused() asks.
    const bool wasCovered = Paused();
    if (!_stage.Take(MatchStage::LastRally)) return;
    // Nobody would see the final beat below the panel.
    if (wasCovered) _runner->Finish()->Skip();
    Hud()->SuspendInteraction();
    // The day is fixed now: a match that ends just before the day changes and is written after a
    // later retry still counts for the day it was played.
    _unsavedResult = {_summary->Result(_session, *match), app::ProgressionService::Today()};
    SaveResult();
}

void MatchSessionController::SaveResult() {
    if (!_unsavedResult || SaveBlocked()) return;
    // The slot is emptied before the attempt, so the result is handed over once. If the write
    // fails and waits, the repository holds it from then on.
    const FinishedMatch finished = *std::exchange(_unsavedResult, std::nullopt);
    std::string error;
    // Bypasses Save, so ProfileCommitted is not raised and a failure just leaves its text in
    // _error for CompleteResultTransition to report.
    const bool saved = _repository->TryUpdate(
        [&](app::ProfileData& profile) { _progression.ApplyResult(profile, finished.Result, finished.Day); }, error);
    if (!saved) _error = error;
}

void MatchSessionController::EndMatchPicture() {
    _runner->AdvanceBlocked = true;
    CoverMatch();
}

void MatchSessionController::CompleteResultTransition() {
    MatchFinishDirector& finish = *_runner->Finish();
    if (!SaveBlocked() && _stage.Take(MatchStage::AllSaved)) finish.Skip();
    SaveResult();
    if (SaveBlocked()) {
        // This runs on tick after tick, so the failure is announced only when the stage accepts
        // FailedSave.
        if (!_stage.Take(MatchStage::FailedSave)) return;
        EndMatchPicture();
        return Fail(_error);
    }
    if (finish.Armed() && !finish.Finished()) return;
    EndMatchPicture();
    // The finish is reached through the runner and has to be used before DisposeRunner.
    finish.PlaySting();
    DisposeRunner();
    const app::ProfileData& profile = Profile();
    // A result that was refused leaves only those of an earlier match.
    const bool isSaved = profile.HasPendingResult && profile.PendingResult.SessionId == _session.Id;
    _destination = isSaved ? AppDestination::Results : app::AppRouting::Boot(profile);
    Changed.Raise();
}

void MatchSessionController::AcknowledgeResult(AppDestination destination, Continuation then) {
    if (!Idle()) return;
    // The screen changes in the continuation, so after a failed write the player stays on the
    // results until the retry succeeds.
    Save(app::ProfileLifecycle::AcknowledgeResult, [this, destination, then = std::move(then)] {
        _destination = destination;
        Changed.Raise();
        if (then) then();
    });
}

void MatchSessionController::RematchResult() {
    if (!Idle() || !Profile().HasPendingResult) return;
    // A copy, because acknowledging changes the pending result and the continuation may run much
    // later. Starting from there is needed, too: CanStart refuses while a result is pending.
    const app::MatchResultData result = Profile().PendingResult;
    if (result.Mode != app::AppMatchMode::Exhibition) return;
    Save(app::ProfileLifecycle::AcknowledgeResult, [this, result] {
        _destination = AppDestination::Exhibition;
        if (result.HasDifficulty)
            StartExhibition(result.OpponentId, result.Difficulty);
        else
            Fail(Loc::T("feedback.no-difficulty"));
    });
}

} // namespace presentation
