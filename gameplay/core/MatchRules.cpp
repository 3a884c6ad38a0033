/*
 * Keeps the score, the serve and the open or closed state of the rally, and refuses calls that
 * come out of order. `BeginRally` opens a rally, and either `EndRally` closes it with a point or
 * `AbortRallyAsLet` closes it without one; the serving team may be set only in between. Once
 * `EndRally` has named a winner, no further rally can begin. A checkpoint describes the start of a
 * point, so restoring one leaves a rally open.
 */
#include "gameplay/core/MatchRules.h"

#include <utility>

#include "base/Errors.h"
#include "base/Format.h"
#include "gameplay/core/Checkpoint.h"

namespace gameplay {

bool MatchRules::IsMatchPoint(TeamSide team) const {
    return !IsMatchOver() && _profile.WouldPointEndMatch(Score(team), Score(Opponent(team)));
}

// Both checks come before any change, so a refused call leaves the number as it was.
void MatchRules::BeginRally() {
    if (IsMatchOver()) throw base::InvalidOperationError("Cannot begin a rally after the match ended");
    if (_isRallyOpen) throw base::InvalidOperationError("Previous rally has not been adjudicated");
    _isRallyOpen = true;
    ++_rallyId;
}

// Closing the rally first means a second call for the same rally throws instead of giving another
// point.
RallyResult MatchRules::EndRally(RallyEndReason reason, TeamSide scorer, std::int32_t terminalEventId,
                                 std::string evidence) {
    if (!_isRallyOpen)
        throw base::InvalidOperationError(
            base::Format("Rally {0} already ended; duplicate point award attempted ({1})", _rallyId, reason));
    _isRallyOpen = false;
    ++_score[static_cast<std::size_t>(scorer)];
    // Must be read before the serve passes to the scorer, or it would always be false.
    const bool serviceChanged = scorer != _servingTeam;
    _servingTeam = scorer;
    // Needs the new score, and must come before the result is built, because `IsMatchOver()` there
    // reads `_winner`.
    if (_profile.IsOver(ScoreNear(), ScoreFar())) _winner = scorer;
    _lastResult = RallyResult{_rallyId,       scorer,      reason,     std::move(evidence), terminalEventId,
                              serviceChanged, ScoreNear(), ScoreFar(), IsMatchOver()};
    return *_lastResult;
}

// Score, serve and last result stay. The number is not taken back, so the replay gets the next one
// and rally numbers can run ahead of the points played.
void MatchRules::AbortRallyAsLet() {
    if (!_isRallyOpen) throw base::InvalidOperationError("No open rally to abort");
    _isRallyOpen = false;
}

void MatchRules::SetServingTeam(TeamSide team) {
    if (_isRallyOpen) throw base::InvalidOperationError("The serving team cannot change during a rally");
    _servingTeam = team;
}

// Leaves out the rally number, which `RestoreCheckpoint` takes as an argument, and the winner,
// since a finished match cannot be restored.
RulesCheckpoint MatchRules::CaptureCheckpoint() const {
    RulesCheckpoint checkpoint{.ScoreNear = ScoreNear(),
                               .ScoreFar = ScoreFar(),
                               .ServingTeam = static_cast<std::int32_t>(_servingTeam),
                               .HasLastResult = _lastResult.has_value(),
                               .LastResult = {}};
    if (_lastResult)
        checkpoint.LastResult = {.RallyId = _lastResult->RallyId,
                                 .TerminalEventId = _lastResult->TerminalEventId,
                                 .ScoreNear = _lastResult->ScoreNear,
                                 .ScoreFar = _lastResult->ScoreFar,
                                 .Scorer = static_cast<std::int32_t>(_lastResult->Scorer),
                                 .Reason = static_cast<std::int32_t>(_lastResult->Reason),
                                 .Evidence = _lastResult->Evidence,
                                 .ServiceChanged = _lastResult->ServiceChanged,
                                 .MatchEnded = _lastResult->MatchEnded};
    return checkpoint;
}

// All checks stand before the first write, so a checkpoint that fails them by an exception changes
// nothing. `_winner` is not touched, hence the need for a fresh object.
void MatchRules::RestoreCheckpoint(const RulesCheckpoint& checkpoint, std::int32_t rallyId) {
    using CheckpointGuard::Require;
    const std::int32_t near = checkpoint.ScoreNear;
    const std::int32_t far = checkpoint.ScoreFar;
    // Each earlier rally gave one point at most and the current one none yet: 3-2 needs a
    // `rallyId` of at least 6. The sum is taken in 64 bits so that huge stored scores cannot
    // overflow.
    Require(near >= 0 && far >= 0 && std::int64_t{near} + far < rallyId && !_profile.IsOver(near, far),
            "Invalid point-start score");
    CheckpointGuard::Side(checkpoint.ServingTeam);

    std::optional<RallyResult> lastResult;
    if (checkpoint.HasLastResult) {
        const RallyResultCheckpoint& last = checkpoint.LastResult;
        const auto reason = static_cast<RallyEndReason>(last.Reason);
        // The last point belongs to an earlier rally, left the score that is being restored, and
        // cannot have ended the match.
        Require(last.RallyId > 0 && last.RallyId < rallyId && last.TerminalEventId >= 1 && !last.MatchEnded &&
                    last.ScoreNear == near && last.ScoreFar == far && base::IsDefined(reason),
                "Invalid previous result");
        CheckpointGuard::Side(last.Scorer);
        // `EndRally` gives the serve to the scorer, so the two must agree.
        Require(last.Scorer == checkpoint.ServingTeam, "Result/server mismatch");
        lastResult = RallyResult{last.RallyId,
                                 static_cast<TeamSide>(last.Scorer),
                                 reason,
                                 last.Evidence,
                                 last.TerminalEventId,
                                 last.ServiceChanged,
                                 near,
                                 far,
                                 false};
    } else {
        // Every point leaves a result, so only 0-0 can do without one.
        Require(near == 0 && far == 0, "Missing previous result");
    }

    _isRallyOpen = true;
    _score = {near, far};
    _servingTeam = static_cast<TeamSide>(checkpoint.ServingTeam);
    _rallyId = rallyId;
    _lastResult = std::move(lastResult);
}

} // namespace gameplay
