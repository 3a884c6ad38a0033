/*
 * Tests the ball against a body through the nearest point of the body's axis.
 */
#include "gameplay/physics/BallObstacles.h"

#include "base/Numbers.h"
#include "gameplay/core/CourtGeometry.h"

namespace gameplay {

Vec3 BodyCapsule::AxisPointNearest(Vec3 p) const {
    const Vec3 axis = Top - Bottom;
    const float square = Vec3::Dot(axis, axis);
    // An axis without length acts as a single point; its square could not divide.
    if (square < 1e-8f) return Bottom;
    return Bottom + axis * base::Clamp01(Vec3::Dot(p - Bottom, axis) / square);
}

bool BodyCapsule::Touches(Vec3 ball) const {
    return Vec3::Distance(ball, AxisPointNearest(ball)) <= Radius + CourtGeometry::BallRadius;
}

} // namespace gameplay
