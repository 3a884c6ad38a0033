/*
 * Blends a shot towards a place and back again, with one share that runs from 0 to 1 in 0.9 s. The
 * last place is kept when `at` is empty, so the way back starts from where the picture was.
 */
#include "presentation/ball_and_cameras/cameras/GestureFraming.h"

#include <algorithm>
#include <cmath>

namespace presentation {

using engine::Vec3;

CameraShot GestureFraming::Frame(const CameraShot& shot, std::optional<Vec3> at, float dt) {
    constexpr float EaseSeconds = 0.9f;
    // Half the height of a picture in which a man's upper body takes its share.
    constexpr float HalfPicture = 0.95f / 0.3f;
    // Taken outright when no gesture shows; during one, a new place is approached gradually, or
    // the picture would jump.
    if (at) _at = _share <= 0.0f ? *at : Vec3::Lerp(_at, *at, base::Clamp01(1.0f - std::exp(-6.0f * dt)));
    _share = engine::MoveTowards(_share, at ? 1.0f : 0.0f, dt / EaseSeconds);
    if (_share <= 0.0f) return shot;

    const float distance = std::max(Vec3::Distance(shot.Position, _at), 1.0f);
    // At 10 m this gives about 35 degrees; at 20 m it would be 18, so the floor of 20 holds. The
    // smaller lens wins below, so the picture is never widened.
    const float lens = std::max(2.0f * engine::Degrees(std::atan(HalfPicture / distance)), 20.0f);
    const float share = engine::Smoothstep(_share);
    CameraShot framed = shot;
    framed.LookAt = Vec3::Lerp(shot.LookAt, _at, share);
    framed.Lens = base::Lerp(shot.Lens, std::min(lens, shot.Lens), share);
    return framed;
}

} // namespace presentation
