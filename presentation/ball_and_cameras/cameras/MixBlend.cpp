#include "presentation/ball_and_cameras/cameras/MixBlend.h"

#include <algorithm>

#include "base/Numbers.h"

namespace presentation {

void MixBlend::Start(float to, float seconds) {
    _speed = _time < _seconds ? Speed() : 0.0f;
    _from = _share;
    _to = to;
    _time = 0.0f;
    _seconds = std::max(seconds, 0.05f);
}

/// Five of the six conditions of a quintic are its ends; the sixth is the speed that the share has already.
void MixBlend::Step(float dt) {
    if (_time >= _seconds) return;
    _time = std::min(_time + dt, _seconds);
    const float b = _time / _seconds, b3 = b * b * b;
    const float way = b3 * (10.0f - 15.0f * b + 6.0f * b * b);
    const float drift = b - b3 * (6.0f - 8.0f * b + 3.0f * b * b);
    _share = _time == _seconds ? _to : base::Clamp01((1.0f - way) * _from + way * _to + drift * _seconds * _speed);
}

float MixBlend::Speed() const {
    const float a = _time / _seconds, a2 = a * a, rest = 1.0f - a;
    return 30.0f * a2 * rest * rest * (_to - _from) / _seconds +
           _speed * (1.0f - 18.0f * a2 + 32.0f * a2 * a - 15.0f * a2 * a2);
}

} // namespace presentation
