#include "presentation/ball_and_cameras/replays/ReplaySpeed.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

namespace presentation {
namespace {

/// The slowest speed at which the run-up of a combination is shown.
constexpr float SlowestCombination = 0.6f;
/// For a blink, the ball stands almost still where it lands.
constexpr float LandingSpeed = 0.25f;
constexpr float LandingPause = 0.03f;
constexpr float LandingEase = 0.06f;

/// `slowest` close to a moment, full speed half a second away from it.
float SlowAround(float distance, float slowest) {
    return slowest + (1.0f - slowest) * engine::Smoothstep((std::abs(distance) - 0.16f) / 0.39f);
}

} // namespace

ReplaySpeed ReplaySpeed::Fit(const Moments& moments, float slowest, float first, float end, float available) {
    ReplaySpeed speed;
    speed._moments = moments;
    speed._slowest = slowest;
    for (int i = 0; i < 12 && speed.RealSeconds(first, end) > available; ++i)
        speed._slowest = std::min(speed._slowest + 0.07f, 1.0f);
    return speed;
}

float ReplaySpeed::At(float time) const {
    float speed = SlowAround(time - _moments.Contact, _slowest);
    if (_moments.Combination)
        speed = std::min(speed, SlowAround(time - *_moments.Combination, std::max(_slowest, SlowestCombination)));
    if (_moments.Landing) {
        const float off = std::abs(time - *_moments.Landing);
        const float held =
            LandingSpeed + (1.0f - LandingSpeed) * engine::Smoothstep((off - LandingPause) / LandingEase);
        speed = std::min({speed, SlowAround(off, _slowest), held});
    }
    return speed;
}

float ReplaySpeed::RealSeconds(float from, float to) const {
    constexpr int Steps = 120;
    const float step = (to - from) / Steps;
    float seconds = 0.0f;
    for (int i = 0; i < Steps; ++i) seconds += step / std::max(At(from + step * (static_cast<float>(i) + 0.5f)), 0.05f);
    return seconds;
}

} // namespace presentation
