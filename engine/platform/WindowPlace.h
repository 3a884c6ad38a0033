#pragma once

namespace engine {

/// A window on a display, in the display's own units from the top left; without its title bar.
struct WindowPlace {
    int X = 0;
    int Y = 0;
    int Width = 0;
    int Height = 0;

    bool operator==(const WindowPlace&) const = default;

    /// The largest and most central one of the shape `width` : `height` whose title bar, too, lies in `usable`.
    static WindowPlace Within(const WindowPlace& usable, int width, int height);
    /// The same, or the closest in `usable`; one that is too large for it keeps its shape.
    WindowPlace MovedInto(const WindowPlace& usable) const;
};

} // namespace engine
