#pragma once

#include <optional>

#include "engine/core/Math.h"

namespace presentation {

/// How a replay's camera turns and how wide it sees, so that ball and players are in the picture. Metres and degrees,
/// in the world.
class ReplayFraming {
public:
    struct Aim {
        engine::Quaternion Rotation;
        /// Vertical.
        float Lens;
    };
    /// Somebody on the floor, and the stars over his head.
    struct Body {
        engine::Vec3 Head;
        engine::Vec3 Hips;
        engine::Vec3 Feet;
    };
    struct Scene {
        engine::Vec3 Eye;
        /// The ball, or a place between it and whom it knocked down.
        engine::Vec3 Subject;
        engine::Vec3 LookAt;
        engine::Vec3 Contact;
        engine::Vec3 Landing;
        /// Where they stand.
        std::optional<engine::Vec3> Hitter;
        std::optional<engine::Vec3> Decoy;
        Body Fallen;
        /// The least lens wanted.
        float Lens;
        /// Width to height.
        float Aspect;
        bool StandsBack;

        // From 0 to 1: how long ago the contact was, how much the landing counts, and how much the fallen one.
        float After = 0.0f;
        float Landed = 0.0f;
        float OnFallen = 0.0f;
    };

    static Aim Frame(const Scene& scene);

    /// Where a point lies for an eye, the way it looks being +Z.
    static engine::Vec3 Seen(engine::Vec3 point, engine::Vec3 eye, engine::Quaternion rotation) {
        return rotation.Inverse() * (point - eye);
    }
    /// Degrees from the middle of the picture.
    static float OffAxis(engine::Vec3 seen);
};

} // namespace presentation
