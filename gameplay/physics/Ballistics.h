#pragma once

#include <cmath>
#include <optional>

#include "base/Errors.h"
#include "base/Vec3.h"

/// The ball's flight without air: a parabola in closed form. Times count from its start.
namespace gameplay::Ballistics {

using base::Vec3;

inline constexpr float Gravity = 9.81f;

/// The velocity that takes the ball from `start` to `target` in `flightTime` seconds, which must exceed 0.001.
inline Vec3 SolveInitialVelocity(Vec3 start, Vec3 target, float flightTime, float gravity) {
    if (!(flightTime > 0.001f)) throw base::ArgumentOutOfRangeError("Flight time must be positive");
    return ((target - start) - Vec3{0.0f, -gravity, 0.0f} * (flightTime * 0.5f * flightTime)) / flightTime;
}

constexpr Vec3 PositionAt(Vec3 start, Vec3 v0, float t, float gravity) {
    return {start.X + v0.X * t, start.Y + v0.Y * t + -0.5f * gravity * t * t, start.Z + v0.Z * t};
}

constexpr Vec3 VelocityAt(Vec3 v0, float t, float gravity) { return {v0.X, v0.Y - t * gravity, v0.Z}; }

/// When the ball comes down through height `h`; a ball that starts below it may have to rise first.
inline std::optional<float> TimeToDescendTo(float y0, float vy, float h, float gravity) {
    const float d = vy * vy + (h - y0) * (gravity * 0.5f * -4.0f);
    if (d < 0.0f) return std::nullopt;
    const float t = (std::sqrt(d) + vy) / gravity;
    if (t < 0.0f) return std::nullopt;
    return t;
}

/// When the ball goes up through height `h`.
inline std::optional<float> TimeToAscendTo(float y0, float vy, float h, float gravity) {
    const float d = vy * vy + (h - y0) * (gravity * 0.5f * -4.0f);
    if (d < 0.0f) return std::nullopt;
    const float t = (vy - std::sqrt(d)) / gravity;
    if (t < 0.0f) return std::nullopt;
    return t;
}

constexpr float ApexHeight(float y0, float vy, float gravity) {
    return vy <= 0.0f ? y0 : vy * vy / (2.0f * gravity) + y0;
}

/// None when the ball moves away from the net plane or starts on it.
inline std::optional<float> TimeToNetPlane(float z0, float vz) {
    if (std::fabs(vz) < 1e-5f) return std::nullopt;
    const float t = -z0 / vz;
    if (!(t > 0.0f)) return std::nullopt;
    return t;
}

/// When the ball touches the floor.
inline std::optional<float> TimeToFloor(float y0, float vy, float ballRadius, float gravity) {
    return TimeToDescendTo(y0, vy, ballRadius, gravity);
}

} // namespace gameplay::Ballistics
