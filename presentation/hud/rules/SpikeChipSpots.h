#pragma once

#include <string_view>

#include "gameplay/simulation/CourtGestures.h"
#include "presentation/hud/rules/CourtAim.h"

namespace presentation {

/// One spike in the row from which the user attacks.
struct SpikeChip {
    /// "LINE", "CROSS", "SHARP" or "DEEP".
    std::string_view Words;
    gameplay::AttackDirection Direction = gameplay::AttackDirection::Line;
    CourtAim Aim;
    /// The block does not cover it.
    bool Open = true;
};

/// The few places at which an attack is aimed, by chip and by swipe alike. A side or a direction is -1 for left, 0 for
/// the middle and 1 for right.
namespace SpikeChipSpots {

struct Spot {
    std::string_view Label;
    CourtAim Aim;
};

int SideOf(float hitterU);
Spot Of(int side, int direction);
CourtAim Tip(int direction);
/// What the chip of the spot at which an attack is aimed says.
std::string_view NameAt(CourtAim spot);
/// The nearest place that a tip can reach.
CourtAim ClampTip(CourtAim aim);

/// The open chip of a column, 0 to 2.
SpikeChip Chip(int side, int column);

/// The drag, aimed at the spot of its direction.
gameplay::CourtDrag Swipe(const gameplay::CourtDrag& drag, float hitterU);
/// A swipe in gesture units as one of the chips' shots.
gameplay::CourtDrag Read(float right, float forward, float hitterU);

} // namespace SpikeChipSpots
} // namespace presentation
