#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Turns a spiker's trunk and wrist to where the ball will go. The body moves aside, so that the hand still meets the
/// ball.
class SwingTurn {
public:
    /// `frame.Ask` has a `SwingAim` and a spike as its action.
    void Turn(const BodyFrame& frame);

    /// How far the turn is shown, so many seconds after the contact.
    static float Weight(float sinceContact);
    /// How much of the move aside is left by then.
    static float ShiftLeft(float sinceContact);

private:
    std::int64_t _action = -1;
    float _time = 0.0f;
    /// Degrees to the right.
    float _angle = 0.0f;
    /// The move aside, as it was at the contact.
    engine::Vec3 _shift;
};

} // namespace presentation
