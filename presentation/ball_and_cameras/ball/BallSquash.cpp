/*
 * Turns one blow into a short damped swing that Strike starts and At evaluates for a given time.
 */
#include "presentation/ball_and_cameras/ball/BallSquash.h"

#include <cmath>

namespace presentation {

void BallSquash::Strike(engine::Vec3 along, float amount, float simTime) {
    _from = simTime;
    _amount = amount;
    _normal = engine::LengthSquared(along) > 1e-6f ? along.Normalized() : engine::Up;
}

float BallSquash::At(float simTime) const {
    constexpr float Seconds = 0.14f;
    const float age = simTime - _from;
    // After 0.06 s the cosine is near -1 and the ball about 0.165 of the amount longer.
    return age < 0.0f || age >= Seconds ? 0.0f : std::cos(52.0f * age) * std::exp(-30.0f * age) * _amount;
}

} // namespace presentation
