/*
 * Divides the screen between the court's picture and an editor's panel, then gives the clear part
 * as shares of the picture. The constructor works in pixels from the top left; SafeViewport turns
 * them upside down for the framing.
 */
#include "presentation/ball_and_cameras/cameras/CameraViewportContext.h"

#include <algorithm>

#include "presentation/hud/rules/CourtHudLayout.h"

namespace presentation {

CameraViewportContext::CameraViewportContext(engine::Rect safeArea, engine::Vec2 screen, bool editorOpen)
    : ViewportPixels{0.0f, 0.0f, screen.X, screen.Y}, Screen(screen) {
    const CourtHudLayout layout(safeArea, screen.Y);
    const engine::Rect& area = layout.Area;
    if (layout.Landscape) {
        Layout = CameraLayout::Landscape;
        const float width = 0.32f * area.Width, top = layout.Top.YMax();
        EditorPixels = {area.XMax() - width, top, width, area.YMax() - top};
    } else {
        const float height = 0.3f * area.Height;
        EditorPixels = {area.X, area.YMax() - height, area.Width, height};
    }

    SafePixels = layout.Court;
    if (editorOpen)
        SafePixels.Width = EditorPixels.X - layout.Court.X;
    else
        SafePixels.Height = std::min(layout.Court.YMax(), layout.Bottom.Y) - layout.Court.Y;
    // Taken off at each side: a width of 1000 pixels starts 20 further in and keeps 960.
    constexpr float Margin = 0.02f;
    SafePixels = {SafePixels.X + Margin * SafePixels.Width, SafePixels.Y + Margin * SafePixels.Height,
                  SafePixels.Width - 2.0f * Margin * SafePixels.Width,
                  SafePixels.Height - 2.0f * Margin * SafePixels.Height};
}

engine::Rect CameraViewportContext::SafeViewport() const {
    const engine::Rect& whole = ViewportPixels;
    // The lower edge becomes the origin. In a picture 1000 high, a safe area from 100 to 700
    // starts at 1 - 0.7 = 0.3 and is 0.6 high. The picture must have a size, since both are
    // divided by it.
    return {(SafePixels.X - whole.X) / whole.Width, 1.0f - (SafePixels.YMax() - whole.Y) / whole.Height,
            SafePixels.Width / whole.Width, SafePixels.Height / whole.Height};
}

} // namespace presentation
