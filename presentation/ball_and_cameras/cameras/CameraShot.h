#pragma once

#include <cmath>

#include "engine/core/Math.h"
#include "engine/core/Rect.h"

namespace presentation {

/// Where a camera stands, what it looks at and how wide it sees.
struct CameraShot {
    engine::Vec3 Position;
    engine::Vec3 LookAt;
    /// Vertical angle of view, in degrees.
    float Lens = 60.0f;
    /// Degrees about the line of sight.
    float Roll = 0.0f;

    /// Upright, without the roll.
    engine::Quaternion Upright() const { return engine::Quaternion::Look(LookAt - Position); }
    engine::Quaternion Orientation() const {
        return Roll == 0.0f ? Upright() : Upright() * engine::Quaternion::AngleAxis(Roll, engine::Forward);
    }

    /// With the ordinary lens, and upright, where those are no finite numbers.
    CameraShot Finite() const {
        return {Position, LookAt, std::isfinite(Lens) ? Lens : CameraShot().Lens, std::isfinite(Roll) ? Roll : 0.0f};
    }

    /// `t` is not clamped.
    static constexpr CameraShot Lerp(const CameraShot& a, const CameraShot& b, float t) {
        return {engine::Vec3::Lerp(a.Position, b.Position, t), engine::Vec3::Lerp(a.LookAt, b.LookAt, t),
                base::Lerp(a.Lens, b.Lens, t), base::Lerp(a.Roll, b.Roll, t)};
    }
    friend constexpr bool operator==(const CameraShot&, const CameraShot&) = default;
};

/// The shape of the picture, and the part of it that nothing covers.
struct SafePicture {
    /// Width to height.
    float Aspect = 1.0f;
    /// In shares of the picture, from the bottom left.
    engine::Rect Clear{0.0f, 0.0f, 1.0f, 1.0f};
};

} // namespace presentation
