#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/ball_and_cameras/ball/LimbFit.h"
#include "presentation/ball_and_cameras/ball/SkinFit.h"

namespace presentation {

/// Keeps the drawn ball from sinking into athletes. The match knows them as simple bodies; here the ball meets what is
/// drawn: the skin when it strikes a body, and the limbs of whoever plays it.
class BallKeepOff {
public:
    BallKeepOff(const gameplay::MatchSimulation& match, DrawnAthletes& athletes)
        : _match(match), _athletes(athletes), _limbs(match, athletes) {}

    /// All that happens in the match.
    void Hear(const gameplay::MatchEventPtr& event);
    /// A loose ball has hit that athlete.
    void LooseHit(const AthletePresenter& athlete, float simTime);

    /// The place of the ball as it should be drawn, in play and after. One of the two each frame.
    engine::Vec3 Correct(engine::Vec3 position, const BallShape& ball, float simTime);
    engine::Vec3 CorrectLoose(engine::Vec3 position, const BallShape& ball, float simTime);

private:
    struct Drawn {
        engine::Vec3 At;
        float SimTime;
    };
    /// The ball has struck a body.
    struct Strike {
        gameplay::TeamSide Side{};
        gameplay::AthleteId Athlete{};
        engine::Vec3 At{};
        engine::Vec3 Incoming{};
        float SimTime = 0.0f;
        /// In the next frame the ball shall lie on the skin, even if it were apart from it.
        bool IsToTouch = false;
        /// From the simulated place to the one that is drawn.
        engine::Vec3 Offset{};
    };

    engine::Vec3 OnBody(engine::Vec3 position, const BallShape& ball, float simTime);
    /// On the straight way to where it will touch the skin.
    engine::Vec3 BeforeStrike(const engine::Node& athlete, engine::Vec3 position, const BallShape& ball, float simTime);

    const gameplay::MatchSimulation& _match;
    DrawnAthletes& _athletes;
    SkinFit _skin;
    LimbFit _limbs;
    std::optional<Strike> _strike;
    std::optional<Drawn> _last;
};

} // namespace presentation
