#pragma once

#include <optional>

#include "presentation/ball_and_cameras/cameras/CameraShot.h"

namespace presentation {

/// Turns the picture to a scorer who celebrates, and narrows it around him.
class GestureFraming {
public:
    /// `at`: where he is, while he does.
    CameraShot Frame(const CameraShot& shot, std::optional<engine::Vec3> at, float dt);

private:
    float _share = 0.0f;
    engine::Vec3 _at;
};

} // namespace presentation
