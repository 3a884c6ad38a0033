#pragma once

#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Math.h"

namespace engine {
class Camera;
} // namespace engine

namespace presentation {

class Sketch;
struct CourtRing;

/// Sketches balls over the court as the main camera sees it now. Not to be kept. `scale` is pixels for each of the
/// upright design, a flight rises by `apex` metres over the straight line, and `t` runs from 0 to 1.
class CourtSketch {
public:
    CourtSketch(const Sketch& sketch, float scale);

    /// False without a camera.
    bool CanDraw() const { return _camera; }
    /// GUI pixels; none behind the camera.
    std::optional<engine::Vec2> Find(engine::Vec3 world) const;

    static engine::Vec3 Flight(engine::Vec3 from, engine::Vec3 to, float apex, float t);
    /// With the way that it has come.
    void Ball(engine::Vec3 from, engine::Vec3 to, float apex, float t, float alpha) const;
    /// On the floor, as the match draws it there.
    void Ring(const CourtRing& ring) const;
    /// A ring that grows and fades.
    void Splash(engine::Vec3 at, float t, engine::Color color) const;
    /// A ball that is struck `SwipeSeconds` after the gesture began, flies and lands; `seconds` since then.
    void SwipeFlight(engine::Vec3 from, engine::Vec3 to, float apex, float seconds, engine::Color color) const;

    static constexpr float SwipeSeconds = 0.55f;
    /// What lies lower lies on the floor.
    static constexpr float FloorHeight = 0.3f;

private:
    const Sketch& _sketch;
    float _scale;
    const engine::Camera* _camera;
};

} // namespace presentation
