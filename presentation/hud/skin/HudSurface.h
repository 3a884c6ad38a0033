#pragma once

#include <optional>
#include <span>

#include "engine/core/Color.h"
#include "engine/core/Rect.h"
#include "engine/render/Picture.h"

/// How the match display's panels, buttons and labels are made, as far as it is arithmetic.
namespace presentation::HudSurface {

/// Pixels, from the radius of the upright design; `low` for a scale that is no number.
int CornerRadius(float designRadius, float uiScale, int low, int high);
/// A small rounded panel to be stretched from its middle: `radius` + 2 pixels of border on every side.
engine::Picture Rounded(int radius, engine::Color top, engine::Color bottom, engine::Color rim);

/// One of `count` chips side by side, without a margin left and right.
engine::Rect Chip(engine::Rect content, int index, int count);
/// The font size at which a line of that width fits; not below 8.
float FittedFontSize(float size, float textWidth, float room);

/// Rectangles that only touch do not.
bool Overlap(engine::Rect a, engine::Rect b);
/// A free place of that size around an athlete, within the bounds and `gap` away from him.
std::optional<engine::Rect> PlaceBeside(engine::Rect actor, engine::Vec2 size, float gap, engine::Rect bounds,
                                        std::span<const engine::Rect> obstacles);

} // namespace presentation::HudSurface
