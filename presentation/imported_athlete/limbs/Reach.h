#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Brings hands and forearms to what they touch. Unbuilt: every step leaves them to the clip.
class Reach {
public:
    // ---- In this order in every frame

    /// Straightens a body that would lean over its feet for something high. The contact weight is above 0.
    void ReachUp(const BodyFrame& /*frame*/) {}
    /// Another action, or none that is played in the air: nothing is left of the last touch there.
    void LeaveAir(const BodyFrame& /*frame*/) {}
    /// The striking hand of a serve, spike or tip meets the ball.
    void MeetInTheAir(const BodyFrame& /*frame*/) {}
    /// Both arms meet the ball of a pass.
    void MeetOnTheFloor(const BodyFrame& /*frame*/) {}
    /// Without a ball: the hands go to the asked targets.
    void ReachTargets(const BodyFrame& /*frame*/) {}
    /// A blocker's arms go up straight and press over the tape.
    void PressOverTape(const BodyFrame& /*frame*/) {}
    /// A blocker's hands meet the ball; `pressing` when they press over the tape.
    void TouchBlock(const BodyFrame& /*frame*/, bool /*pressing*/) {}

    // ----

    /// The body was hidden, or its clock went back.
    void Forget() {}
};

} // namespace presentation
