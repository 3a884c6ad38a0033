#include "presentation/hud/court/CourtProjector.h"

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
    if (!(ray.Origin.Y * ray.Direction.Y < 0.0f)) return std::nullopt;
    return ServeSwipeAim::ToAim(side, ray.At(-ray.Origin.Y / ray.Direction.Y));
}

ServeAimFrame CourtProjector::CaptureServeAimFrame(const gameplay::MatchSimulation& match) const {
    if (!_camera) return {};
    return ServeAimFrame::Capture(_camera->Projection() * _camera->View(), _camera->PixelRect(),
                                  engine::Screen::Size().Y, match);
}

} // namespace presentation
