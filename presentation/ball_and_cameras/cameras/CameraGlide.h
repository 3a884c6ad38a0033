#pragma once

#include <array>
#include <cstddef>

#include "presentation/ball_and_cameras/cameras/CameraShot.h"

namespace presentation {

/// Moves a shot to another one without a jolt, also when a new target comes in the middle of a move.
class CameraGlide {
public:
    void Snap(const CameraShot& shot);
    /// Takes `seconds`, or longer if the look point or the eye would be pulled harder than that (m/s²).
    void To(const CameraShot& shot, float seconds, float aimPush, float eyePush);
    void Step(float dt);

    CameraShot Shot() const;
    bool Moving() const { return _time < _seconds; }
    /// Seconds.
    float Left() const { return Moving() ? _seconds - _time : 0.0f; }

private:
    /// One number of a shot, and the polynomial that leads it to its target.
    struct Channel {
        float Value = 0.0f;
        float Velocity = 0.0f;
        float Acceleration = 0.0f;
        float Target = 0.0f;
        std::array<float, 6> Way{};

        void Plan(float seconds);
        void Evaluate(float time);
        float PullAt(float time) const;
    };

    static std::array<float, 8> Numbers(const CameraShot& shot);
    void Plan(float seconds);
    /// The hardest pull of the plan on the point that begins with this channel.
    float Push(std::size_t first) const;

    std::array<Channel, 8> _channels;
    float _seconds = 0.0f;
    float _time = 0.0f;
};

} // namespace presentation
