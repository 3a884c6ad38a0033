#pragma once

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

namespace presentation {

/// A value that follows a target without overshooting it, like a critically damped spring. Numbers and vectors.
template <typename T>
struct Spring {
    T Value{};
    T Velocity{};

    /// `seconds` is about how far it lags behind; the way never goes faster than `maxSpeed`.
    void Step(T target, float seconds, float maxSpeed, float dt) {
        const float time = std::max(seconds, 0.0001f);
        const float rate = 2.0f / time, x = rate * dt;
        const float decay = 1.0f / (1.0f + x + 0.48f * x * x + 0.235f * x * x * x);
        const T start = Value;
        T change = start - target;
        if (const float size = Size(change), limit = maxSpeed * time; size > limit) change = change * (limit / size);
        const T moved = (Velocity + change * rate) * dt;
        Velocity = (Velocity - moved * rate) * decay;
        Value = (start - change) + (change + moved) * decay;
        if (Dot(target - start, Value - target) > 0.0f) *this = {target};
    }

private:
    static float Size(float v) { return std::abs(v); }
    static float Size(engine::Vec2 v) { return v.Length(); }
    static float Size(engine::Vec3 v) { return v.Length(); }
    static float Dot(float a, float b) { return a * b; }
    static float Dot(engine::Vec2 a, engine::Vec2 b) { return engine::Vec2::Dot(a, b); }
    static float Dot(engine::Vec3 a, engine::Vec3 b) { return engine::Vec3::Dot(a, b); }
};

/// Two springs in a row: the value also starts softly.
template <typename T>
struct EasedSpring {
    Spring<T> Goal;
    Spring<T> Now;

    void Place(T value) {
        Goal = {value};
        Now = {value};
    }
    /// Stays where it is.
    void Rest() { Place(Now.Value); }
    void Step(T target, float seconds, float maxSpeed, float dt) {
        Goal.Step(target, seconds, maxSpeed, dt);
        Now.Step(Goal.Value, seconds, maxSpeed, dt);
    }
};

} // namespace presentation
