/*
 * Rectangle arithmetic for the painters: the bounds of a transformed area and the common part of
 * two.
 */
#include "engine/menu/paint/Surface.h"

#include <algorithm>
#include <cmath>

namespace engine::menu {

Rect BoundsOf(const Rect& area, const Affine2& matrix) {
    // The absolute values keep flips from cancelling out: a quarter turn makes 40 by 10 into 10 by
    // 40.
    const Vec2 size{std::abs(matrix.A) * area.Width + std::abs(matrix.C) * area.Height,
                    std::abs(matrix.B) * area.Width + std::abs(matrix.D) * area.Height};
    const Vec2 corner = matrix.Point(area.Center()) - size * 0.5f;
    return {corner.X, corner.Y, size.X, size.Y};
}

Rect Overlap(const Rect& a, const Rect& b) {
    const float left = std::max(a.X, b.X), top = std::max(a.Y, b.Y);
    return {left, top, std::max(0.0f, std::min(a.XMax(), b.XMax()) - left),
            std::max(0.0f, std::min(a.YMax(), b.YMax()) - top)};
}

} // namespace engine::menu
