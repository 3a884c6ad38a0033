#pragma once

#include "engine/core/Math.h"

namespace presentation {

class CourtMarkers;
class HudControls;
class HudState;
struct CourtRing;

/// Adds the rings of the user's prompts: who plays, and when.
void AddPromptRings(HudControls& controls, CourtMarkers& markers);

// The ring around a player that closes on his touch, as it is `remaining` match seconds before. `answered`: the user
// has tapped or swiped.
CourtRing ReceptionRing(const HudState& state, engine::Vec3 feet, float remaining, bool answered);
CourtRing AttackRing(const HudState& state, engine::Vec3 feet, float remaining, bool answered);

} // namespace presentation
