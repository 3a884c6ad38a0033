#pragma once

#include <optional>

#include "engine/Math.h"

namespace engine {
class Camera;
} // namespace engine

namespace presentation {

/// Finds points of the hall on the screen, through the main camera as it stands now. Not to be kept.
class CourtProjector {
public:
    CourtProjector();

    bool HasCamera() const { return _camera != nullptr; }
    /// GUI pixels, from the top left. None without a camera, and behind it.
    std::optional<engine::Vec2> ToGui(engine::Vec3 world) const;

private:
    const engine::Camera* _camera;
};

} // namespace presentation
