#pragma once

#include <optional>

#include "engine/core/Rect.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class AthletePresenter;
struct HudSkin;
class HudState;
class LiveMatch;

/// What things of the hall cover on the screen, in GUI pixels; none for what the main camera has behind it.
namespace ScreenAreas {

std::optional<engine::Rect> Scoreboard(const LiveMatch& runner);
/// Where the cue line stands: below a hint's caption and below the scoreboard.
engine::Rect CueSlot(const HudState& state, const HudSkin& skin);
/// With the backdrop, which is higher.
engine::Rect CueArea(const HudState& state, const HudSkin& skin);
/// How opaque words at that place are drawn, so that they never hide the ball.
float OpacityOverBall(const LiveMatch& runner, engine::Rect words, const HudSkin& skin);
/// From head to feet; `scale` is pixels for each of the upright design.
std::optional<engine::Rect> Body(const gameplay::MatchSimulation& match, const AthletePresenter& athlete, float scale);
std::optional<engine::Rect> Square(engine::Vec3 center, float pixels);

} // namespace ScreenAreas
} // namespace presentation
