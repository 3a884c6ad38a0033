/*
 * Reduces attack aims to a handful of fixed spots on the other court. Of is the table from side
 * and direction to a spot, and Chip wraps its entries for the buttons. Read snaps a raw swipe to
 * one of a few directions, lets CourtDrag classify it, and Swipe then replaces the aim with a spot
 * built from the same constants, so both inputs share their targets.
 */
#include "presentation/hud/rules/SpikeChipSpots.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

namespace presentation {

using gameplay::AttackDirection;
using gameplay::CourtDrag;

namespace {

// The spots are written for the right; Towards mirrors U and leaves V alone. The four spike depths
// must stay distinct, because NameAt tells them apart by V.
constexpr CourtAim Line{4.0f, 8.0f};
constexpr CourtAim Cross{1.0f, 5.0f};
constexpr CourtAim Sharp{4.0f, 3.0f};
constexpr CourtAim Deep{0.0f, 7.8f};
constexpr CourtAim Tipped{2.6f, 2.0f};
constexpr float TipMaxU = 4.3f;
constexpr float TipMinV = 0.8f;
constexpr float TipMaxV = 3.0f;

// Degrees from straight ahead, positive towards the court's middle.
constexpr float LineOutward = 70.0f;
constexpr float LineInward = 20.0f;
constexpr float CrossInward = 65.0f;
constexpr float DeepHalf = 40.0f;

CourtAim Towards(int direction, CourtAim aim) { return {static_cast<float>(direction) * aim.U, aim.V}; }

/// Left or right by the sign of `across`; within `dead` of 0, away from the hitter's side.
int Sideways(float across, float dead, int side) {
    if (std::abs(across) > dead) return across > 0.0f ? 1 : -1;
    return side == 0 ? 1 : -side;
}

/// The nearest of straight, diagonal and sideways, of length 1.
engine::Vec2 Snapped(float right, float forward, int side) {
    constexpr float Diagonal = 0.70710677f;
    // The sign is turned so that positive means towards the middle from either side. A hitter in
    // the middle has no inward side, so only the size counts.
    const float inward = side == 0 ? std::abs(right) : static_cast<float>(-side) * right;
    const float angle = engine::Degrees(std::atan2(inward, forward));
    const auto across = static_cast<float>(Sideways(right, 0.0f, side));
    if (side == 0 ? angle <= DeepHalf : angle >= -LineOutward && angle <= LineInward) return {0.0f, 1.0f};
    // For a hitter on the right, a swipe of -1 across and 1 forward is 45 degrees inward and
    // becomes the left diagonal. From the middle there is no diagonal, and a backward swipe ends
    // as sideways.
    if (side != 0 && angle > LineInward && angle <= CrossInward) return {across * Diagonal, Diagonal};
    return {across, 0.0f};
}

} // namespace

int SpikeChipSpots::SideOf(float hitterU) { return hitterU < -0.5f ? -1 : hitterU > 0.5f ? 1 : 0; }

SpikeChipSpots::Spot SpikeChipSpots::Of(int side, int direction) {
    // From the right, direction 0 is CROSS at U -1, 1 is LINE at U 4 and -1 is SHARP at U -4. From
    // the middle, both outer directions are SHARP.
    if (direction == 0) return side == 0 ? Spot{"DEEP", Deep} : Spot{"CROSS", Towards(-side, Cross)};
    return side == direction ? Spot{"LINE", Towards(direction, Line)} : Spot{"SHARP", Towards(direction, Sharp)};
}

std::string_view SpikeChipSpots::NameAt(CourtAim spot) {
    // No two kinds lie equally deep.
    return spot.V == Line.V ? "LINE" : spot.V == Cross.V ? "CROSS" : spot.V == Deep.V ? "DEEP" : "SHARP";
}

CourtAim SpikeChipSpots::Tip(int direction) { return Towards(direction, Tipped); }

CourtAim SpikeChipSpots::ClampTip(CourtAim aim) {
    return {std::clamp(aim.U, -TipMaxU, TipMaxU), std::clamp(aim.V, TipMinV, TipMaxV)};
}

SpikeChip SpikeChipSpots::Chip(int side, int column) {
    const int direction = column - 1;
    const Spot spot = Of(side, direction);
    // The middle chip of a middle hitter is also a Line, which agrees with Swipe, where Line from
    // the middle gives DEEP.
    const auto way = side == direction ? AttackDirection::Line : AttackDirection::Cross;
    return {spot.Label, way, spot.Aim};
}

CourtDrag SpikeChipSpots::Swipe(const CourtDrag& drag, float hitterU) {
    const int side = SideOf(hitterU);
    // Sharp is the starting choice and the next two lines override it. A Cross from the middle
    // keeps it, as there is no CROSS spot there.
    CourtAim aim = Towards(Sideways(drag.U, 0.01f, side), Sharp);
    if (drag.Direction == AttackDirection::Line) aim = Of(side, side).Aim;
    if (drag.Direction == AttackDirection::Cross && side != 0) aim = Of(side, 0).Aim;
    return drag.WithAim(aim.U, aim.V);
}

CourtDrag SpikeChipSpots::Read(float right, float forward, float hitterU) {
    engine::Vec2 swipe{right, forward};
    // Only the direction is snapped; the length is put back so that EvaluateAttack still sees how
    // far the swipe went.
    if (const float length = swipe.Length(); length > 1e-5f) swipe = Snapped(right, forward, SideOf(hitterU)) * length;
    return Swipe(CourtDrag::EvaluateAttack(swipe.X, swipe.Y, hitterU), hitterU);
}

} // namespace presentation
