/*
 * Writes profile changes and keeps a match from running on past one that has not reached the disk.
 * When a write fails and waits, Save parks its continuation in _afterSave and blocks the runner;
 * RetrySave later writes, runs the continuation and brings an undecided match back paused.
 * AfterAdvance sends new points through PersistPoint into the same path.
 */
#include <utility>

#include "base/RecordJson.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/session/MatchSessionController.h"

namespace presentation {

bool MatchSessionController::Save(const Mutation& mutation, Continuation then) {
    if (!_ready || SaveBlocked()) return false;
    std::string error;
    if (_repository->TryUpdate(mutation, error)) {
        _error.clear();
        ProfileCommitted.Raise();
        // The change is written by now, so true is returned even if the continuation fails with a
        // save of its own.
        if (then) then();
        return true;
    }
    // A change that was refused outright loses its continuation. Stored before Fail raises
    // Changed, so that a listener that retries at once finds it.
    if (SaveBlocked()) _afterSave = std::move(then);
    HoldAfterFailedSave();
    Fail(error);
    return false;
}

bool MatchSessionController::Remember(const Mutation& mutation) {
    if (!_ready || SaveBlocked()) return false;
    std::string error;
    const bool isChanged = _repository->TryRemember(mutation, error);
    if (isChanged)
        ProfileCommitted.Raise();
    else
        Fail(error);
    return isChanged;
}

void MatchSessionController::HoldAfterFailedSave() {
    if (!_runner) return;
    if (SaveBlocked()) {
        // Noted at the first failure only. A second one would read the true set below, and the
        // match would stay blocked after the retry.
        if (!_advanceBlockedBeforeSave) _advanceBlockedBeforeSave = _runner->AdvanceBlocked;
        _runner->AdvanceBlocked = true;
    } else {
        // There is nothing to retry, so that a blocked match would never go on: an ordinary pause does.
        if (_stage.IsDecided()) return;
        if (gameplay::MatchSimulation* match = Simulation()) EnqueuePause(*match, match->Clock().RealTimeElapsed());
    }
    CoverMatch();
    _stage.Take(MatchStage::FailedSave);
}

void MatchSessionController::RetrySave() {
    if (!SaveBlocked()) return;
    std::string error;
    if (!_repository->RetryPendingWrite(error)) return Fail(error);

    _error.clear();
    // Taken out before the event, because a listener may save, fail and park a continuation of its
    // own in _afterSave.
    const Continuation then = std::exchange(_afterSave, nullptr);
    ProfileCommitted.Raise();
    // Who heard of the save may have failed with one of his own.
    if (gameplay::MatchSimulation* match = Simulation(); match && !_stage.IsDecided() && !SaveBlocked()) {
        // The pause is queued before the block is lifted, so the match does not run on under the
        // player's hands.
        EnqueuePause(*match, match->Clock().RealTimeElapsed());
        _stage.Take(MatchStage::Pause);
        _runner->AdvanceBlocked = std::exchange(_advanceBlockedBeforeSave, std::nullopt).value_or(false);
    }
    if (then) then();
    ApplyPreferences();
    Changed.Raise();
}

// ---- The start of each point

void MatchSessionController::StorePoint(app::ProfileData& profile, std::int32_t rallyId, const std::string& json) {
    profile.HasCheckpoint = true;
    profile.CheckpointRallyId = rallyId;
    profile.CheckpointJson = json;
}

void MatchSessionController::PersistPoint(Continuation then) {
    const gameplay::MatchSimulation* match = Simulation();
    // In these cases nothing is saved and the continuation is not called.
    if (!match || !match->LatestPointStartCheckpoint() || _stage.IsDecided()) return;
    const gameplay::PointStartCheckpoint& point = *match->LatestPointStartCheckpoint();
    const std::int32_t rally = point.RallyId;
    // With rally 7 committed, further calls during rally 7 write nothing and continue at once; the
    // start of rally 8 is saved. The number moves in the continuation, so a write that waits does
    // not count yet.
    if (rally == _committedPointRally) {
        if (then) then();
        return;
    }
    const std::string json = base::ToJson(point);
    const bool saved = Save([&](app::ProfileData& profile) { StorePoint(profile, rally, json); },
                            [this, rally, then = std::move(then)] {
                                _committedPointRally = rally;
                                if (then) then();
                            });
    // Refused with nothing left to retry. AfterAdvance skips this rally from now on instead of
    // failing at every advance, and tries again with the next one.
    if (!saved && !SaveBlocked()) _refusedPointRally = rally;
}

void MatchSessionController::AfterAdvance() {
    if (_stage.IsDecided()) return CompleteResultTransition();
    const gameplay::MatchSimulation* match = Simulation();
    if (_warmUp || SaveBlocked() || !match || !match->LatestPointStartCheckpoint()) return;
    if (match->LatestPointStartCheckpoint()->RallyId != _refusedPointRally) PersistPoint();
}

} // namespace presentation
