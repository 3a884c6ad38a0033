#pragma once

#include <cstdint>

#include "engine/core/Rect.h"
#include "presentation/ball_and_cameras/cameras/CameraShot.h"

namespace presentation {

enum class CameraLayout : std::int32_t { Portrait = 0, Landscape = 1 };

/// The parts of the screen that a match camera works with. Pixels from the top left.
struct CameraViewportContext {
    CameraLayout Layout = CameraLayout::Portrait;
    /// The camera's picture: the whole screen.
    engine::Rect ViewportPixels;
    /// Where the framing keeps what must be seen.
    engine::Rect SafePixels;
    /// The place of an editor's panel.
    engine::Rect EditorPixels;
    engine::Vec2 Screen;

    CameraViewportContext() = default;
    /// The safe area as the screen reports it, from the bottom left.
    CameraViewportContext(engine::Rect safeArea, engine::Vec2 screen, bool editorOpen);

    float Aspect() const { return ViewportPixels.Width / ViewportPixels.Height; }
    /// `SafePixels` in shares of the picture, from the bottom left.
    engine::Rect SafeViewport() const;
    SafePicture Picture() const { return {Aspect(), SafeViewport()}; }
};

} // namespace presentation
