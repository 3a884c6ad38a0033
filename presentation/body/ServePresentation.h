#pragma once

#include "engine/core/Math.h"
#include "gameplay/physics/AthleteActionProfile.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace presentation {

/// Where the ball is drawn around a serve: in the server's hand, then on a toss that ends where the match strikes it.
class ServePresentation {
public:
    /// Seconds from the release of a jump serve's toss to its contact.
    static constexpr float JumpTossFlight = 0.98f;

    /// The ball rests in the server's hand.
    static bool IsHolding(const gameplay::MatchSimulation& match);
    /// Where the hand is that holds the ball, and where the one will be that lets it go.
    static void Bind(const gameplay::MatchSimulation& match, engine::Vec3 hand, engine::Vec3 releaseHand);
    /// How far the ball has passed from the tossing to the hitting hand, 0 to 1.
    static float JumpHandOver(const gameplay::MatchSimulation& match, const gameplay::AthleteActionProfile& jump,
                              float actionElapsed);
    /// The ball's centre at `simTime`; actions are drawn `lag` seconds late.
    static engine::Vec3 BallPosition(const gameplay::MatchSimulation& match, float simTime, float lag);
    /// Drops what is remembered of a match, for somebody else who begins to draw its ball.
    static void Forget(const gameplay::MatchSimulation& match);

    /// How far a free throw that lasts `flight` seconds rises: at its share f the ball is f (1 - f) times this above
    /// the straight line from start to end.
    static constexpr float TossBump(float flight) { return 4.905f * flight * flight; }
};

} // namespace presentation
