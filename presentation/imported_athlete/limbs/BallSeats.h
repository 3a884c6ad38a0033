#pragma once

#include <optional>

#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// The flat of a hand.
struct Palm {
    engine::Vec3 Centre;
    /// Out of the palm, of length 1; zero for a hand whose knuckles lie in one line.
    engine::Vec3 Facing;

    /// Nothing without fingers.
    static std::optional<Palm> Of(const ImportedBody& body, bool left);
    /// The centre of a ball that lies so far from the palm. It lies above a hand without fingers.
    static engine::Vec3 Seat(const ImportedBody& body, bool left, float distance);
};

/// Where a ball lies in the hands.
class BallSeats {
public:
    /// The centre of a ball that is held; once for each frame. It passes from hand to hand as the motion has it.
    engine::Vec3 HeldBallCentre(const ImportedBody& body, ImportedMotion playing, float time);
    /// Where a jump server lets go of the ball, whose feet are at `origin`.
    static engine::Vec3 JumpServeRelease(const ImportedBody& body, engine::Vec3 origin);

private:
    /// 0 in the left hand, 1 in the right one.
    float _inRight = 0.0f;
    bool _goesRight = false;
    float _time = 0.0f;
};

} // namespace presentation
