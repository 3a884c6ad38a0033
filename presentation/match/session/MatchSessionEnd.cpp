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
    if (_summary) _summary->Publish(*event);
    const gameplay::MatchSimulation* match = Simulation();
    if (_warmUp || _terminalCaptured || !match || !gameplay::As<gameplay::RallyEndedEvent>(event) ||
        !match->Rules().IsMatchOver())
        return;
    _terminalCaptured = true;
    Hud()->SuspendInteraction();
    _unsavedResult = {_summary->Result(_session, *match), app::ProgressionService::Today()};
    if (SaveBlocked())
        EndMatchPicture();
    else
        SaveResult();
}

void MatchSessionController::SaveResult() {
    const FinishedMatch finished = *std::exchange(_unsavedResult, std::nullopt);
    std::string error;
    const bool saved = _repository->TryUpdate(
        [&](app::ProfileData& profile) { _progression.ApplyResult(profile, finished.Result, finished.Day); }, error);
    if (saved) return;
    if (SaveBlocked()) {
        _afterSave = [this] { _resultTransition = true; };
        // Still set after the retry of another write; the next frame has to announce this one too.
        _paused = false;
    }
    _error = error;
    EndMatchPicture();
}

void MatchSessionController::EndMatchPicture() {
    if (!_runner) return;
    _runner->AdvanceBlocked = true;
    CoverMatch();
}

void MatchSessionController::CompleteResultTransition() {
    if (_unsavedResult && !SaveBlocked()) {
        SaveResult();
        _resultTransition = !SaveBlocked();
    }
    MatchFinishDirector& finish = *_runner->Finish();
    if (!_resultTransition) {
        if (SaveBlocked()) {
            if (!std::exchange(_paused, true)) Changed.Raise();
            return;
        }
        if (finish.Armed() && !finish.Finished()) return;
        EndMatchPicture();
    }
    _resultTransition = false;
    if (!SaveBlocked()) finish.PlaySting();
    DisposeRunner();
    const app::ProfileData& profile = Profile();
    if (profile.HasPendingResult && profile.PendingResult.SessionId == _session.Id) {
        _destination = AppDestination::Results;
    } else {
        // The result was refused: there are only those of an earlier match.
        _terminalCaptured = false;
        _destination = app::AppRouting::Boot(profile);
    }
    Changed.Raise();
}

void MatchSessionController::AcknowledgeResult(AppDestination destination, Continuation then) {
    if (!Idle()) return;
    Save(app::ProfileLifecycle::AcknowledgeResult, [this, destination, then = std::move(then)] {
        _terminalCaptured = false;
        _destination = destination;
        Changed.Raise();
        if (then) then();
    });
}

void MatchSessionController::RematchResult() {
    if (!Idle() || !Profile().HasPendingResult) return;
    const app::MatchResultData result = Profile().PendingResult;
    if (result.Mode != app::AppMatchMode::Exhibition) return;
    Save(app::ProfileLifecycle::AcknowledgeResult, [this, result] {
        _terminalCaptured = false;
        _destination = AppDestination::Exhibition;
        if (result.HasDifficulty)
            StartExhibition(result.OpponentId, result.Difficulty);
        else
            Fail(Loc::T("feedback.no-difficulty"));
    });
}

} // namespace presentation
