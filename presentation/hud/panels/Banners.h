#pragma once

namespace presentation {

struct HudSkin;
class HudState;

/// Draws the banners behind the user's end line.
namespace Banners {

/// Whose point the last rally was, and why.
void DrawResult(const HudState& state, const HudSkin& skin);
void DrawFinish(const HudState& state, const HudSkin& skin, double shownSeconds);

} // namespace Banners
} // namespace presentation
