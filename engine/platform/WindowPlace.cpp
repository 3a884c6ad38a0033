#include "engine/platform/WindowPlace.h"

#include <algorithm>

namespace engine {

namespace {

/// As high as the highest of the common desktops.
constexpr int TitleBar = 40;

} // namespace

WindowPlace WindowPlace::Within(const WindowPlace& usable, int width, int height) {
    const int room = std::max(usable.Height - TitleBar, 1);
    const int fittingWidth = std::clamp(room * width / height, 1, std::max(usable.Width, 1));
    const int fittingHeight = std::min(fittingWidth * height / width, room);
    return {usable.X + (usable.Width - fittingWidth) / 2, usable.Y + TitleBar + (room - fittingHeight) / 2,
            fittingWidth, fittingHeight};
}

WindowPlace WindowPlace::MovedInto(const WindowPlace& usable) const {
    const int right = usable.X + usable.Width, bottom = usable.Y + usable.Height;
    if (X >= usable.X && Y >= usable.Y && X + Width <= right && Y + Height <= bottom) return *this;
    const int top = usable.Y + TitleBar;
    const int width = std::min(Width, usable.Width), height = std::min(Height, std::max(bottom - top, 1));
    return {std::clamp(X, usable.X, right - width), std::max(std::min(Y, bottom - height), top), width, height};
}

} // namespace engine
