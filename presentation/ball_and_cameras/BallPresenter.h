#pragma once

#include "engine/Component.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class ImpactFeedback;

/// Draws the ball of a match. For now a plain one that follows the match.
class BallPresenter final : public engine::Component {
public:
    static BallPresenter& Create(engine::Node& parent, gameplay::MatchSimulation& match, ImpactFeedback& feedback);

    explicit BallPresenter(gameplay::MatchSimulation& match) : _match(match) {}

    /// Seconds by which actions are drawn late.
    float PresentationLag = 0.0f;
    void Sync(float simTime, bool reducedMotion);

private:
    gameplay::MatchSimulation& _match;
};

} // namespace presentation
