#pragma once

#include <optional>

#include "engine/core/Math.h"

/// Finds where a camera has to stand so that the whole team is seen between two heights of its picture.
namespace presentation::TeamFraming {

/// A camera in stage space.
struct View {
    engine::Vec3 Position;
    engine::Vec3 Aim;
    /// Degrees, vertical.
    float Lens = 46.0f;
};

/// Where a point of the stage is seen: shares of the picture, from the bottom left.
engine::Vec2 Seen(const View& view, float aspect, engine::Vec3 point);

struct Band {
    /// Shares of the picture's height, from its bottom.
    float Top = 1.0f;
    float Bottom = 0.0f;
    float Lens = 46.0f;
    /// Metres from the stage's origin to the nearest place that the camera may take.
    float Nearest = 8.0f;
    /// The lowest part of the athletes that has to be seen, in metres.
    float Floor = 0.0f;
    /// How far the feet stand above the band's bottom; without it, the team stands in the band's middle.
    std::optional<float> Ground{};
};

/// Nothing when no place in the hall is far enough away.
std::optional<View> Search(Band band, float aspect);
/// The best that the band allows: grounded, or in its middle, or from the knees up.
std::optional<View> Fit(float top, float bottom, bool grounded, float aspect);

} // namespace presentation::TeamFraming
