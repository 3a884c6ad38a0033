/*
 * Works out what the insets leave free of the window, and notes a wished size without changing the
 * present one.
 */
#include "engine/platform/Screen.h"

#include <algorithm>

namespace engine {

Rect Screen::SafeArea() {
    const Vec2 size = Size();
    const auto [left, bottom, right, top] = _insets;
    // Insets that overlap give an empty area, not a negative one.
    return {left, bottom, std::max(size.X - left - right, 0.0f), std::max(size.Y - bottom - top, 0.0f)};
}

void Screen::SetInsets(float left, float bottom, float right, float top) {
    _insets[0] = left;
    _insets[1] = bottom;
    _insets[2] = right;
    _insets[3] = top;
}

void Screen::Resize(int width, int height, int refreshRate) {
    _wantedWidth = std::max(width, 1);
    _wantedHeight = std::max(height, 1);
    _wantedRate = refreshRate;
}

} // namespace engine
