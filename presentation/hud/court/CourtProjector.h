#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "presentation/ball_and_cameras/cameras/CameraShot.h"
#include "presentation/hud/rules/ServeSwipeAim.h"

namespace engine {
class Camera;
} // namespace engine

namespace presentation {

/// Finds points of the hall on the screen, through the main camera as it stands now. Not to be kept.
class CourtProjector {
public:
    CourtProjector();

    /// GUI pixels, from the top left. None without a camera, and behind it.
    std::optional<engine::Vec2> ToGui(engine::Vec3 world) const;
    /// The floor under a GUI point, as that side aims. None without a camera, and above the horizon.
    std::optional<CourtAim> TryCourtTarget(gameplay::TeamSide side, engine::Vec2 gui) const;
    /// Not valid without a camera or a server.
    ServeAimFrame CaptureServeAimFrame(const gameplay::MatchSimulation& match) const;
    /// As if the camera stood there.
    ServeAimFrame CaptureServeAimFrame(const gameplay::MatchSimulation& match, const CameraShot& shot) const;

private:
    ServeAimFrame Capture(const gameplay::MatchSimulation& match, const engine::Matrix4& viewProjection) const;

    const engine::Camera* _camera;
};

} // namespace presentation
