#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <utility>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamRoster.h"
#include "gameplay/core/TeamSpace.h"

/// Where a team waits for the attack: the three back-row defenders and the front-row athlete who does not block.
/// Places are the defending team's own; an attack lane is the u straight across the net from the attacker.
namespace gameplay::DefenseScheme {

struct Assignment {
    TeamPoint Position1;
    TeamPoint Position6;
    TeamPoint Position5;
    TeamPoint OffBlockerShortCover;

    bool operator==(const Assignment&) const = default;
};

/// The middle-back defender waits no deeper than this where the defenders spread apart.
inline constexpr float MiddleBackDepth = 6.5f;

/// While no attack is read.
Assignment Balanced();
Assignment ForAttackLane(float attackU, bool blockFormed);
/// Outside the shadow of the block. `blockersU` holds every blocker at the net, `handReach` is half the width that one
/// covers; `apart` keeps the middle-back defender clear of the other two.
Assignment ForBlock(float attackU, std::span<const float> blockersU, float handReach, bool apart);

/// The u, at depth `v`, of the ball's line from the attacker over the net at `netU`.
float ShadowRay(float attackU, float netU, float v);

/// The back-row places with their defensive positions: 1, 6, 5.
std::array<std::pair<TeamPoint, std::int32_t>, 3> BackRowAnchors(const Assignment& assignment);

/// An athlete of the back row, by the court position of the rotation.
struct BackRowAthlete {
    AthleteId Athlete;
    std::int32_t Position = 0;
    gameplay::Role Role{};
};

/// Who defends which place; nobody is athlete 0.
struct Slots {
    AthleteId Position1;
    AthleteId Position6;
    AthleteId Position5;

    AthleteId At(std::int32_t position) const;
};

/// Setters defend in position 1, liberos in 5, outside hitters and middles in 6, as far as these are free.
Slots DefensiveSlots(std::span<const BackRowAthlete> backRow);

} // namespace gameplay::DefenseScheme
