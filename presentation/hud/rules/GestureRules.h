#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

#include "engine/core/Math.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSide.h"

/// How long a drag is, which lane it names, and what that stands for. Lanes are those of the screen, 0 to 2 from the
/// left.
namespace presentation::GestureRules {

/// How far a finger travels on a large screen for one unit.
inline constexpr float TabletGestureInches = 3.5f;

/// Width to height of the upright window whose gestures a wide one of the same height has.
inline constexpr float UprightAspect = 390.0f / 844.0f;

/// Pixels for each gesture unit: an upright screen's width, but less on a tablet. A `dpi` of 0 is not known.
float Gestures(float width, float height, float dpi);
/// A drag, right and forward, as it lies on the court when the camera is turned by that many degrees.
engine::Vec2 TurnSwipe(engine::Vec2 drag, float yawDegrees);

/// Where whoever plays in each lane is seen from the finger: to the right, and up. None where nobody does.
using LaneSights = std::array<std::optional<engine::Vec2>, 3>;
/// Degrees between somebody and the arrows of the other lanes, left, up or right, from which on a swipe can point at
/// him.
inline constexpr float ClearOfArrows = 25.0f;
/// The lane of whoever the swipe points at, if it meets him twice as closely as the arrow of `arrowLane`, the lane that
/// its direction names by itself: few swipe quite straight. A swipe down counts as one up.
std::int32_t PointedLane(engine::Vec2 way, std::int32_t arrowLane, const LaneSights& sights);

/// The set that a screen lane stands for; the middle is also the free ball when there is nothing else. Null for none.
const gameplay::PlayOption* SetInLane(std::span<const gameplay::PlayOption> options, gameplay::TeamSide user,
                                      std::int32_t screenLane);
/// The attacker to block in a screen lane, or null.
const gameplay::ThreatOption* ThreatInLane(std::span<const gameplay::ThreatOption> threats, gameplay::TeamSide user,
                                           std::int32_t screenLane);

} // namespace presentation::GestureRules
