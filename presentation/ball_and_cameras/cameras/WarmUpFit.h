#pragma once

#include <span>

#include "presentation/ball_and_cameras/cameras/CameraShot.h"

namespace presentation {

/// Moves a still shot aside, or else widens it, until the places of a warm-up drill lie in the picture.
class WarmUpFit {
public:
    struct Move {
        /// Metres to the right.
        float Truck = 0.0f;
        /// Degrees.
        float Lens = 0.0f;
    };

    /// `area` is a part of the picture in shares, from the bottom left.
    static Move Fit(const CameraShot& shot, std::span<const engine::Vec3> points, float aspect, engine::Rect area);

    void SetGoal(Move goal) { _goal = goal; }
    void Step(float dt);
    CameraShot Applied(CameraShot shot) const;

private:
    Move _goal;
    Move _now;
};

} // namespace presentation
