#pragma once

#include <cstdint>
#include <string>

#include "gameplay/core/TeamSide.h"

namespace gameplay {

enum class RallyEndReason : std::int32_t {
    Ace = 0,
    ServeIntoNet = 1,
    ServeOut = 2,
    ServeAntenna = 3,
    AttackKill = 4,
    TipKill = 5,
    AttackOut = 6,
    AttackIntoNet = 7,
    AttackAntenna = 8,
    BlockPoint = 9,
    TouchOut = 10,
    OverpassDropped = 11,
    FreeBallDropped = 12,
    BallDownOwnSide = 13,
    NoHitsRemaining = 14,
};

/// How a point was won.
struct RallyResult {
    std::int32_t RallyId = 0;
    TeamSide Scorer = TeamSide::Near;
    RallyEndReason Reason = RallyEndReason::Ace;
    /// Why, in a few words.
    std::string Evidence;
    /// The ball event that ended the rally.
    std::int32_t TerminalEventId = 0;
    /// The scorer did not serve.
    bool ServiceChanged = false;
    /// The score after the point.
    std::int32_t ScoreNear = 0;
    std::int32_t ScoreFar = 0;
    bool MatchEnded = false;

    bool operator==(const RallyResult&) const = default;
};

} // namespace gameplay
