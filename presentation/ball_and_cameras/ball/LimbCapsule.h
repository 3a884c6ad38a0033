#pragma once

#include "engine/core/Math.h"
#include "engine/models/HumanBone.h"

namespace presentation {

/// A part of a drawn body as balls and other bodies meet it: a rod with round ends, in the world.
struct LimbCapsule {
    /// The two bones that a capsule lies between.
    struct Bones {
        engine::HumanBone From;
        engine::HumanBone To;
        float Radius;
    };

    engine::Vec3 From;
    engine::Vec3 To;
    float Radius = 0.0f;

    /// The point on the middle line nearest to `p`.
    engine::Vec3 AxisPointNearest(engine::Vec3 p) const;
    /// Metres by which the two lie in each other; negative while they are apart.
    static float Overlap(const LimbCapsule& a, const LimbCapsule& b);
};

} // namespace presentation
