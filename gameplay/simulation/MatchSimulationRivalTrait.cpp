/*
 * Keeps the rival's winning and losing streaks and bends its live profile by them for the next
 * point. The adjustment is worked out from the unchanged base profile each time, so shifts do not
 * pile up from point to point.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay {

TraitSituation MatchSimulation::RivalSituation() const {
    // Positive while the user leads: 12 to 9 gives 3, while 9 to 12 gives -3, which becomes 0
    // below.
    const std::int32_t deficit = _rules.Score(_config.UserTeam) - _rules.Score(RivalSide());
    return {_rival.LostInARow, _rival.WonInARow, std::max(0, deficit), _rival.WonLastOnBlock};
}

TraitAdjustment MatchSimulation::RivalTraitAdjustment() const {
    return TeamTraitRules::Adjust(_rival.Base.Trait, RivalSituation());
}

void MatchSimulation::RecordPointForTraits() {
    // After a let, the last result is one that has been counted.
    const std::optional<RallyResult>& last = _rules.LastResult();
    // Each rally may count once; a second call for the same id would lengthen a streak.
    if (!last || last->RallyId == _rival.CountedRally) return;
    _rival.CountedRally = last->RallyId;
    const bool won = last->Scorer == RivalSide();
    _rival.WonInARow = won ? _rival.WonInARow + 1 : 0;
    _rival.LostInARow = won ? 0 : _rival.LostInARow + 1;
    _rival.WonLastOnBlock = won && last->Reason == RallyEndReason::BlockPoint;
}

void MatchSimulation::ApplyRivalTraitForPoint() {
    const TraitAdjustment change = RivalTraitAdjustment();
    const OpponentProfile& usual = _rival.Base;
    OpponentProfile& live = _config.OpponentProfile;
    live.ReactionDelay = base::Clamp(usual.ReactionDelay * change.ReactionScale, 0.1f, 0.6f);
    live.Aggression = base::Clamp01(usual.Aggression + change.AggressionDelta);
    live.ServeAggression = base::Clamp01(usual.ServeAggression + change.ServeAggressionDelta);
    live.QuickTendency = base::Clamp01(usual.QuickTendency + change.QuickTendencyDelta);
    // The team holds its own copy of the delay, which times the block's reading of a set.
    Team(RivalSide()).ReadReactionDelay = live.ReactionDelay;
    live.Validate();
}

} // namespace gameplay
