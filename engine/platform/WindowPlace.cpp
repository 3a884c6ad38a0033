/*
 * Fits windows into the usable part of a display while keeping room for a title bar above them.
 */
#include "engine/platform/WindowPlace.h"

#include <algorithm>

namespace engine {

namespace {

/// As high as the highest of the common desktops.
constexpr int TitleBar = 40;

} // namespace

WindowPlace WindowPlace::Within(const WindowPlace& usable, int width, int height) {
    const int room = std::max(usable.Height - TitleBar, 1);
    // In 1920 by 1080, a shape of 390 : 844 has 1040 units of height, which gives 480 by 1038 at
    // (720, 41).
    const int fittingWidth = std::clamp(room * width / height, 1, std::max(usable.Width, 1));
    const int fittingHeight = std::min(fittingWidth * height / width, room);
    return {usable.X + (usable.Width - fittingWidth) / 2, usable.Y + TitleBar + (room - fittingHeight) / 2,
            fittingWidth, fittingHeight};
}

WindowPlace WindowPlace::MovedInto(const WindowPlace& usable) const {
    const int right = usable.X + usable.Width, bottom = usable.Y + usable.Height, top = usable.Y + TitleBar;
    if (X >= usable.X && Y >= usable.Y && X + Width <= right && Y + Height <= bottom) return *this;
    // Must come before the clamps, whose lower bound may not exceed the upper one.
    if (Width > usable.Width || Height > bottom - top) return Within(usable, Width, Height);
    return {std::clamp(X, usable.X, right - Width), std::clamp(Y, top, bottom - Height), Width, Height};
}

} // namespace engine
