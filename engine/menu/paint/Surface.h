#pragma once

#include "engine/gui/Canvas.h"

namespace engine::menu {

/// Where one element is painted.
struct Surface {
    Canvas& Target;
    /// The element on whole pixels, before the canvas's matrix.
    Rect Box;
    /// Pixels for a unit.
    float Scale;
    /// Its own times its ancestors', but for the one that the canvas fades as a group.
    float Opacity;

    Color Faded(const Color& color) const { return color.WithAlpha(color.A * Opacity); }
};

/// The upright rectangle around one that has gone through a matrix.
Rect BoundsOf(const Rect& area, const Affine2& matrix);
/// Of no width or height when they do not meet.
Rect Overlap(const Rect& a, const Rect& b);

} // namespace engine::menu
