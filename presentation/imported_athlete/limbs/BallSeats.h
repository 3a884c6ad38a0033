#pragma once

#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Where a ball lies in the hands.
class BallSeats {
public:
    /// Unbuilt: the centre of a ball that is held, above the left hand; once for each frame.
    engine::Vec3 HeldBallCentre(const ImportedBody& body, ImportedMotion /*playing*/, float /*time*/) {
        return body.Arm(true)[2]->Position() + engine::Up * 0.16f;
    }
    /// Where a jump server lets go of the ball, whose feet are at `origin`.
    static engine::Vec3 JumpServeRelease(const ImportedBody& body, engine::Vec3 origin) {
        const MotionRecord& serve = *body.Library->Find(ImportedMotion::JumpServe);
        return origin + body.Root.LocalRotation() * (body.Support(serve).TossReleaseHand * body.ReachScale) +
               engine::Up * 0.01f;
    }
};

} // namespace presentation
