#pragma once

namespace presentation {

struct HudSkin;
class HudState;

/// The screen on which a runner outside the application lets the player choose whom to play.
void DrawOpponentSelection(HudState& state, const HudSkin& skin);

} // namespace presentation
