#pragma once

#include <array>

#include "presentation/hud/rules/TimingRings.h"

namespace presentation {

class HudState;
struct Swipe;

/// What rings, overlays and prompts all read off the court.
namespace CourtReading {

/// The other team's back row, in metres across as the user aims, from the left.
std::array<float, 3> Passers(const HudState& state);
/// Midway between them.
std::array<float, 2> Seams(const HudState& state);
/// The swipe would serve between two passers.
bool AimInSeam(const HudState& state, const Swipe& swipe);

/// What a tap is worth so many match seconds before the reception.
PassRingPhase PassPhase(const HudState& state, float remaining);
/// The same for a spike, before the hit.
PassRingPhase SpikePhase(const HudState& state, float remaining);

} // namespace CourtReading
} // namespace presentation
