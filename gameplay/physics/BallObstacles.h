#pragma once

#include <cmath>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {

/// A blocker's hands above the net, as a box in the net's plane.
struct BlockVolume {
    AthleteId Blocker{};
    /// The blocking side; only a ball that heads to it meets the hands.
    TeamSide Team{};
    float CenterX = 0.0f;
    float HalfWidth = 0.0f;
    float Bottom = 0.0f;
    float Top = 0.0f;
    /// From 0, in time, to 1.
    float Lateness = 0.0f;

    bool Contains(float x, float y) const { return HalfWidth >= std::fabs(x - CenterX) && Bottom <= y && y <= Top; }
};

/// An athlete's body, as all points within a radius of its axis.
struct BodyCapsule {
    AthleteId Athlete{};
    TeamSide Team{};
    Vec3 Bottom{};
    Vec3 Top{};
    float Radius = 0.0f;

    Vec3 AxisPointNearest(Vec3 p) const;
    bool Touches(Vec3 ball) const;
};

} // namespace gameplay
