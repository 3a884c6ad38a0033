#pragma once

#include <array>
#include <string_view>

#include "presentation/hud/rules/CourtAim.h"

namespace presentation {

class HudControls;
class HudState;
class HudTexts;
struct Swipe;

/// What the action pill says, in English; empty for nothing.
namespace ActionPrompts {

/// What to do next.
std::string_view Prompt(const HudControls& controls, const HudTexts& texts);
/// What the drag in progress would play.
std::string_view DragReadout(const HudState& state, const HudTexts& texts);
/// Where the user's spike crosses the court on the screen, as for `ActionPill`: by the hitter's wing, or as the finger
/// goes.
int SpikesInwards(const HudState& state);
/// The lanes of the screen, from the left, in which a rival can be blocked.
std::array<bool, 3> BlockableLanes(const HudState& state);

// Keys that the bottom text shares.
/// A spot at which a spike is aimed, called as on its chip.
std::string_view DirectionKey(CourtAim spot);
std::string_view ServeBandKey(const HudState& state, float power);
/// For the open reception, once it is time to tap.
std::string_view TapKey(const HudState& state);
/// The open reception wants no tap yet.
bool TooEarlyToTap(const HudState& state);

} // namespace ActionPrompts
} // namespace presentation
