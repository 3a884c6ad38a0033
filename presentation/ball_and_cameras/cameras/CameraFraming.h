#pragma once

#include <span>

#include "presentation/ball_and_cameras/cameras/CameraShot.h"

namespace presentation {

/// Corrects a shot so that what must be seen lies in the free part of the picture. Angles in degrees, points in the
/// space of the shot.
class CameraFraming {
public:
    using Points = std::span<const engine::Vec3>;

    struct Fit {
        /// Turn to the right, and upwards.
        engine::Vec2 Lean;
        /// Added to the lens.
        float Open = 0.0f;
        /// Metres back along the line of sight.
        float Dolly = 0.0f;
    };

    /// The turn that a shot needs, between which others' points are let into the picture.
    struct ReliefRange {
        float Start = 4.0f;
        float End = 14.0f;
    };

    static Fit Solve(const CameraShot& shot, Points needed, const SafePicture& picture) {
        return Solve(shot, needed, picture, {}, {});
    }
    /// `welcome` are let in as far as the picture is being turned anyway.
    static Fit Solve(const CameraShot& shot, Points needed, const SafePicture& picture, Points welcome,
                     ReliefRange relief);
    static CameraShot Applied(const CameraShot& shot, const Fit& fit);
    /// 0 for a turn up to the start of the range, 1 from its end.
    static float Relief(engine::Vec2 lean, ReliefRange range);
};

} // namespace presentation
