/*
 * Converts between points of the hall, GUI pixels and aims on the court through the main camera,
 * which is looked up once at construction. The height of a pixel is flipped on the way out and on
 * the way in, because camera and GUI count from opposite edges. Both ways to capture a serve frame
 * build a view-projection matrix and end in one helper, which uses the camera without a check, so
 * they check it first.
 */
#include "presentation/hud/court/CourtProjector.h"

#include <cmath>

#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"

namespace presentation {

CourtProjector::CourtProjector() : _camera(engine::Camera::Main()) {}

std::optional<engine::Vec2> CourtProjector::ToGui(engine::Vec3 world) const {
    if (!_camera) return std::nullopt;
    const engine::Vec3 seen = _camera->ToScreen(world);
    if (seen.Z <= 0.0f) return std::nullopt;
    return engine::Vec2{seen.X, engine::Screen::Size().Y - seen.Y};
}

std::optional<CourtAim> CourtProjector::TryCourtTarget(gameplay::TeamSide side, engine::Vec2 gui) const {
    if (!_camera) return std::nullopt;
    const engine::Ray ray = _camera->ScreenRay(engine::FlippedY(gui, engine::Screen::Size().Y));
    // Negative just when the ray starts on one side of the floor and heads for the other. A level
    // ray gives zero and would divide by zero below. From height 6 with a direction Y of -0.5, the
    // floor is met at 12.
    if (!(ray.Origin.Y * ray.Direction.Y < 0.0f)) return std::nullopt;
    return ServeSwipeAim::ToAim(side, ray.At(-ray.Origin.Y / ray.Direction.Y));
}

ServeAimFrame CourtProjector::CaptureServeAimFrame(const gameplay::MatchSimulation& match) const {
    return _camera ? Capture(match, _camera->Projection() * _camera->View()) : ServeAimFrame();
}

ServeAimFrame CourtProjector::CaptureServeAimFrame(const gameplay::MatchSimulation& match,
                                                   const CameraShot& shot) const {
    if (!_camera) return {};
    const auto halfPicture = [](float lens) { return std::tan(0.5f * engine::Radians(lens)); };
    // Picture size goes with the tangent of half the angle, not with the angle: from a field of 60
    // degrees to a lens of 30, 0.577 / 0.268 enlarges about 2.15 times. Scaling the first two
    // diagonal entries alike keeps the aspect, and the depth terms stay as they are.
    const float zoom = halfPicture(_camera->FieldOfView) / halfPicture(shot.Lens);
    engine::Matrix4 projection = _camera->Projection();
    projection.At(0, 0) *= zoom;
    projection.At(1, 1) *= zoom;
    return Capture(match, projection * engine::Matrix4::Place(shot.Position, shot.Orientation()).Inverse());
}

ServeAimFrame CourtProjector::Capture(const gameplay::MatchSimulation& match,
                                      const engine::Matrix4& viewProjection) const {
    return ServeAimFrame::Capture(viewProjection, _camera->PixelRect(), engine::Screen::Size().Y, match);
}

} // namespace presentation
