#pragma once

#include "engine/core/Math.h"
#include "gameplay/core/MatchEventLog.h"

namespace presentation {

class AthletePresenter;

/// Unbuilt: keeps the drawn ball from sinking into athletes. Until then it is drawn where the match has it.
class BallKeepOff {
public:
    /// All that happens in the match.
    void Hear(const gameplay::MatchEventPtr& /*event*/) {}
    /// A loose ball has hit that athlete.
    void LooseHit(const AthletePresenter& /*athlete*/, float /*simTime*/) {}

    /// The place of the ball as it should be drawn, in play and after.
    engine::Vec3 Correct(engine::Vec3 position, float /*simTime*/) { return position; }
    engine::Vec3 CorrectLoose(engine::Vec3 position, float /*simTime*/) { return position; }
};

} // namespace presentation
