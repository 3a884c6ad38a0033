#pragma once

namespace presentation {

struct HudSkin;
class LiveMatch;

/// The figures of the runner's match, over the court.
void DrawDeveloperOverlay(const HudSkin& skin, const LiveMatch& runner);

} // namespace presentation
