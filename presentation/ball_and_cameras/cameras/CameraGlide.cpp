/*
 * Leads the eight numbers of a shot to a target, each along its own polynomial of the fifth
 * degree. `To` plans from the present value, speed and pull, which is why a move can be replaced
 * halfway without a jump; `Step` then advances one clock shared by all channels. `Snap` drops any
 * motion at once.
 */
#include "presentation/ball_and_cameras/cameras/CameraGlide.h"

#include <algorithm>
#include <cmath>

namespace presentation {

// `Shot` and `Push` rely on this order: the eye begins at 0, the look point at 3.
std::array<float, 8> CameraGlide::Numbers(const CameraShot& shot) {
    return {shot.Position.X, shot.Position.Y, shot.Position.Z, shot.LookAt.X,
            shot.LookAt.Y,   shot.LookAt.Z,   shot.Lens,       shot.Roll};
}

CameraShot CameraGlide::Shot() const {
    const auto& c = _channels;
    return {{c[0].Value, c[1].Value, c[2].Value}, {c[3].Value, c[4].Value, c[5].Value}, c[6].Value, c[7].Value};
}

void CameraGlide::Snap(const CameraShot& shot) {
    const auto numbers = Numbers(shot);
    for (std::size_t i = 0; i < numbers.size(); ++i) _channels[i] = {.Value = numbers[i], .Target = numbers[i]};
    _seconds = _time = 0.0f;
}

void CameraGlide::To(const CameraShot& shot, float seconds, float aimPush, float eyePush) {
    constexpr int MostStretches = 16;
    constexpr float LongEnough = 3.0f, Stretch = 1.1f;
    const auto numbers = Numbers(shot);
    for (std::size_t i = 0; i < numbers.size(); ++i) _channels[i].Target = numbers[i];
    Plan(seconds);
    // Each round adds a tenth: 1 s becomes 1.1, then 1.21. It ends after 16 rounds or from 3 s on,
    // even if the pull is still too hard.
    for (int i = 0; i < MostStretches && _seconds < LongEnough && (Push(3) > aimPush || Push(0) > eyePush); ++i)
        Plan(_seconds * Stretch);
}

void CameraGlide::Plan(float seconds) {
    // Keeps the divisions by powers of the time in `Channel::Plan` from zero.
    _seconds = std::max(seconds, 0.05f);
    _time = 0.0f;
    for (Channel& channel : _channels) channel.Plan(_seconds);
}

void CameraGlide::Step(float dt) {
    if (!Moving()) return;
    _time = std::min(_seconds, _time + dt);
    for (Channel& channel : _channels) {
        if (Moving())
            channel.Evaluate(_time);
        else
            channel = {.Value = channel.Target, .Target = channel.Target};
    }
}

float CameraGlide::Push(std::size_t first) const {
    float hardest = 0.0f;
    // Begins a tenth into the move: at its very start the pull is the one carried over, which no
    // longer time would lessen.
    for (int sample = 2; sample <= 20; ++sample) {
        const float time = _seconds * static_cast<float>(sample) / 20.0f;
        const engine::Vec3 pull{_channels[first].PullAt(time), _channels[first + 1].PullAt(time),
                                _channels[first + 2].PullAt(time)};
        hardest = std::max(hardest, pull.Length());
    }
    return hardest;
}

/// From the present value, speed and pull to rest at the target.
void CameraGlide::Channel::Plan(float seconds) {
    const float t = seconds, t2 = t * t, t3 = t2 * t;
    const float way = Target - Value, v = Velocity * t, a = Acceleration * t2;
    // From rest, 0 to 1 in one second gives 10, -15 and 6 for the last three, which add up to 1.
    Way = {Value,
           Velocity,
           Acceleration * 0.5f,
           (20.0f * way - 12.0f * v - 3.0f * a) / (2.0f * t3),
           (-30.0f * way + 16.0f * v + 3.0f * a) / (2.0f * t3 * t),
           (12.0f * way - 6.0f * v - a) / (2.0f * t3 * t2)};
}

void CameraGlide::Channel::Evaluate(float t) {
    const auto& c = Way;
    Value = c[0] + t * (c[1] + t * (c[2] + t * (c[3] + t * (c[4] + t * c[5]))));
    Velocity = c[1] + t * (2.0f * c[2] + t * (3.0f * c[3] + t * (4.0f * c[4] + t * 5.0f * c[5])));
    Acceleration = PullAt(t);
}

float CameraGlide::Channel::PullAt(float t) const {
    return 2.0f * Way[2] + t * (6.0f * Way[3] + t * (12.0f * Way[4] + t * 20.0f * Way[5]));
}

} // namespace presentation
