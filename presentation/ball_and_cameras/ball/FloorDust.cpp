/*
 * Throws a burst of dust clouds and droplets up from a point on the floor. `Raise` sets how many
 * there are by strength, varies their direction, speed, size and life with `Roll`, and hands them
 * to two particle systems. Either system may be null, and its share is then left out.
 */
#include "presentation/ball_and_cameras/ball/FloorDust.h"

#include "presentation/ball_and_cameras/ball/EffectParticles.h"

namespace presentation {

using engine::Color;
using engine::Vec3;

namespace {

constexpr Color DustInk{0.95f, 0.92f, 0.86f};
constexpr float FullTurn = 2.0f * base::Pi;

int CountOf(float number) { return static_cast<int>(base::RoundHalfEven(number)); }

/// Out along the floor.
Vec3 Outwards(float angle) { return {std::cos(angle), 0.0f, std::sin(angle)}; }

} // namespace

FloorDust::FloorDust(engine::Node& parent)
    : _clouds(EffectParticles{.Name = "Staging dust",
                              .Shader = "BrimvalePuff",
                              .Most = 180,
                              .Gravity = -0.02f,
                              .Growth = {1.0f, 2.4f},
                              .Drag = 0.16f}
                  .Under(parent)),
      _drops(EffectParticles{.Name = "Staging drops",
                             .Shader = "BrimvaleGlow",
                             .Most = 120,
                             .Gravity = 1.1f,
                             .Growth = {1.0f, 0.6f},
                             .AreStretched = true}
                 .Under(parent)) {}

// Keeps the fraction of a much enlarged sine, so the result depends only on how many rolls came
// before. Taking the floor also brings negative numbers into range: -0.3 becomes 0.7.
float FloorDust::Roll() {
    const float number = std::sin(static_cast<float>(++_rolls) * 12.9898f + 4.137f) * 43758.547f;
    return number - std::floor(number);
}

void FloorDust::Raise(Vec3 at, float strength, float size) {
    const float force = base::Clamp01(strength);
    // 16 clouds at strength 0, 29 at 0.5 and 42 at 1.
    const int clouds = CountOf(16.0f + 26.0f * force);
    for (int i = 0; i < clouds; ++i) {
        // Each cloud gets its own slice of the circle and a random place within it, so no side
        // stays empty; with 16 clouds a slice is 22.5 degrees.
        const Vec3 out = Outwards(FullTurn * (Roll() + static_cast<float>(i)) / static_cast<float>(clouds));
        const float speed = (1.3f + 2.9f * Roll()) * (0.55f + 0.8f * force);
        const float rise = 0.2f + 1.1f * Roll();
        const float width = size * (0.34f + 0.36f * Roll());
        const float life = 0.65f + 0.5f * Roll();
        // Checked only after the rolls, so that the droplets get the same numbers whether or not
        // there are clouds.
        if (_clouds)
            _clouds->Emit({at + (out * 0.12f).WithY(0.08f), (out * speed).WithY(rise), width, life,
                           DustInk.WithAlpha(0.42f + 0.22f * force)});
    }
    const int drops = CountOf(8.0f + 12.0f * force);
    for (int i = 0; i < drops; ++i) {
        // Droplets may go any way, without slices.
        const Vec3 out = Outwards(FullTurn * Roll());
        const float speed = 0.6f + 1.6f * Roll();
        const float rise = (1.4f + 2.0f * Roll()) * (0.6f + 0.6f * force);
        const float width = size * (0.04f + 0.035f * Roll());
        const float life = 0.35f + 0.25f * Roll();
        if (_drops)
            _drops->Emit({at + engine::Up * 0.04f, (out * speed).WithY(rise), width, life, DustInk.WithAlpha(0.9f)});
    }
}

// The roll count runs on, so the next burst differs from the last.
void FloorDust::Clear() {
    for (engine::ParticleSystem* thrown : {_clouds, _drops})
        if (thrown) thrown->Clear();
}

int FloorDust::Count() const { return (_clouds ? _clouds->Count() : 0) + (_drops ? _drops->Count() : 0); }

} // namespace presentation
