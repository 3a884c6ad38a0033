#pragma once

#include "gameplay/core/TeamSide.h"

namespace gameplay {

/// A place as one team sees it: `U` metres to its own right as it faces the net, `V` metres from the net into its
/// own half.
struct TeamPoint {
    float U = 0.0f;
    float V = 0.0f;

    bool operator==(const TeamPoint&) const = default;
};

/// Conversions between the world and a team's own view of the court.
namespace TeamSpace {

constexpr Vec3 ToWorld(TeamSide side, float u, float v, float y = 0.0f) {
    return side == TeamSide::Near ? Vec3{u, y, -v} : Vec3{-u, y, v};
}

constexpr TeamPoint ToLocal(TeamSide side, Vec3 world) {
    return side == TeamSide::Near ? TeamPoint{world.X, -world.Z} : TeamPoint{-world.X, world.Z};
}

/// A place on the other court, `v` metres beyond the net, with `u` on the attacker's own axis.
constexpr Vec3 OpponentCourtToWorld(TeamSide attacker, float u, float v, float y = 0.0f) {
    return ToWorld(attacker, u, -v, y);
}

} // namespace TeamSpace
} // namespace gameplay
