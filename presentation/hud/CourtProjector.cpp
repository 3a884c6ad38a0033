/*
 * Projects world points through the main camera, which is looked up once, at construction.
 */
#include "presentation/hud/CourtProjector.h"

#include "engine/Camera.h"
#include "engine/Screen.h"

namespace presentation {

CourtProjector::CourtProjector() : _camera(engine::Camera::Main()) {}

std::optional<engine::Vec2> CourtProjector::ToGui(engine::Vec3 world) const {
    if (!_camera) return std::nullopt;
    const engine::Vec3 seen = _camera->ToScreen(world);
    if (seen.Z <= 0.0f) return std::nullopt;
    // Screen Y runs upwards, GUI Y downwards: at a height of 1080, 1000 becomes 80.
    return engine::Vec2{seen.X, engine::Screen::Size().Y - seen.Y};
}

} // namespace presentation
