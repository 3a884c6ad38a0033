#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "gameplay/core/RallyResult.h"
#include "gameplay/core/ScoringProfile.h"

namespace gameplay {

struct RulesCheckpoint;

/// The score of a match, who serves, and whether a rally is on.
class MatchRules {
public:
    MatchRules(ScoringProfile profile, TeamSide firstServer)
        : _profile(std::move(profile)), _servingTeam(firstServer) {}

    const ScoringProfile& Profile() const { return _profile; }
    std::int32_t ScoreNear() const { return Score(TeamSide::Near); }
    std::int32_t ScoreFar() const { return Score(TeamSide::Far); }
    std::int32_t Score(TeamSide team) const { return _score[static_cast<std::size_t>(team)]; }
    TeamSide ServingTeam() const { return _servingTeam; }
    /// Counts the rallies begun; a replayed point has a new number.
    std::int32_t RallyId() const { return _rallyId; }
    bool IsRallyOpen() const { return _isRallyOpen; }
    bool IsMatchOver() const { return _winner.has_value(); }
    std::optional<TeamSide> Winner() const { return _winner; }
    /// The last point, if one was played.
    const std::optional<RallyResult>& LastResult() const { return _lastResult; }
    /// Whether the team's next point wins the match.
    bool IsMatchPoint(TeamSide team) const;

    void BeginRally();
    /// Gives the point, and the next serve, to the scorer.
    RallyResult EndRally(RallyEndReason reason, TeamSide scorer, std::int32_t terminalEventId, std::string evidence);
    /// The point is replayed.
    void AbortRallyAsLet();
    /// Between rallies only.
    void SetServingTeam(TeamSide team);

    RulesCheckpoint CaptureCheckpoint() const;
    /// Into a fresh object: the rally `rallyId` has just begun.
    void RestoreCheckpoint(const RulesCheckpoint& checkpoint, std::int32_t rallyId);

private:
    ScoringProfile _profile;
    std::array<std::int32_t, 2> _score{};
    TeamSide _servingTeam;
    std::int32_t _rallyId = 0;
    bool _isRallyOpen = false;
    std::optional<TeamSide> _winner;
    std::optional<RallyResult> _lastResult;
};

} // namespace gameplay
