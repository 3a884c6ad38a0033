#pragma once

namespace presentation {

struct HudSkin;
class MatchRunner;

/// The figures of the runner's match, over the court.
void DrawDeveloperOverlay(const HudSkin& skin, const MatchRunner& runner);

} // namespace presentation
