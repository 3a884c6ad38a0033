#pragma once

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

/// Turns as vectors along their axis, as long as their angle in radians: they can be added while they are small, and
/// have a speed.
namespace presentation {

/// The shorter way round.
inline engine::Vec3 TurnVectorOf(engine::Quaternion q) {
    const engine::Vec3 axis = engine::Vec3{q.X, q.Y, q.Z} * (q.W < 0.0f ? -1.0f : 1.0f);
    const float sine = axis.Length();
    return sine < 1e-5f ? axis * 2.0f : axis * (2.0f * std::atan2(sine, std::abs(q.W)) / sine);
}

inline engine::Quaternion TurnBy(engine::Vec3 turn) {
    const float angle = turn.Length();
    if (angle < 1e-6f) return engine::Quaternion{turn.X * 0.5f, turn.Y * 0.5f, turn.Z * 0.5f, 1.0f}.Normalized();
    const float share = std::sin(angle * 0.5f) / angle;
    return {turn.X * share, turn.Y * share, turn.Z * share, std::cos(angle * 0.5f)};
}

/// Twice the share of its strength that a joint keeps for braking.
inline constexpr float BrakesIn = 1.6f;

/// How fast a joint turns back to where it should be, `far` radians away, if it is to stop there. `strength`: by how
/// much its speed can change in a second; `catchUp`: seconds in which it makes up for about two thirds of what it
/// lacks.
inline float ClosingSpeed(float far, float strength, float catchUp, float dt) {
    return std::min(far * (1.0f - std::exp(-dt / catchUp)) / dt, std::sqrt(BrakesIn * strength * far));
}

/// Follows what it is asked for as a weight on a damped spring does: it neither starts nor stops at once, and does not
/// swing past a place at which it comes to rest.
struct Follower {
    engine::Vec3 At{};
    engine::Vec3 Speed{};

    /// `lag`: seconds in which it makes up for about two thirds of the way.
    void Step(engine::Vec3 wanted, float lag, float dt) {
        const engine::Vec3 off = At - wanted, pull = Speed + off / lag;
        const float left = std::exp(-dt / lag);
        At = wanted + (off + pull * dt) * left;
        Speed = (Speed - pull * (dt / lag)) * left;
    }
    bool IsAtRest() const {
        constexpr float Least = 2e-4f;
        return At.Length() < Least && Speed.Length() < Least * 10.0f;
    }
};

} // namespace presentation
