#pragma once

#include <cstdint>
#include <span>

#include "engine/core/Math.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSide.h"

/// How long a drag is, and what the lane that it names stands for.
namespace presentation::GestureRules {

/// How far a finger travels on a large screen for one unit.
inline constexpr float TabletGestureInches = 3.5f;

/// Pixels for each gesture unit: the screen's short side, but less on a tablet. A `dpi` of 0 is not known.
float Gestures(float width, float height, float dpi);
/// A drag, right and forward, as it lies on the court when the camera is turned by that many degrees.
engine::Vec2 TurnSwipe(engine::Vec2 drag, float yawDegrees);

/// The set that a screen lane stands for; the middle is also the free ball when there is nothing else. Null for none.
const gameplay::PlayOption* SetInLane(std::span<const gameplay::PlayOption> options, gameplay::TeamSide user,
                                      std::int32_t screenLane);
/// The attacker to block in a screen lane, or null.
const gameplay::ThreatOption* ThreatInLane(std::span<const gameplay::ThreatOption> threats, gameplay::TeamSide user,
                                           std::int32_t screenLane);

} // namespace presentation::GestureRules
