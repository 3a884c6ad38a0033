/*
 * Turns the few numbers of a pose into a whole shot, tests whether points lie in the free part of
 * a shot's picture, and reckons how long a move between two shots must take. The test and the
 * timing work on finished shots, so a pose has to go through `Shot()` before either can use it.
 * All orbits share one helper that turns a point about the vertical line through the pivot.
 */
#include "presentation/ball_and_cameras/cameras/ActionPose.h"

#include <algorithm>
#include <cmath>

namespace presentation {

using Tuning = ActionCameraTuning;
using base::Clamp;
using engine::Quaternion;
using engine::Vec3;

namespace {

Vec3 Orbited(Vec3 point, Vec3 pivot, float degrees) {
    return pivot + Quaternion::AngleAxis(degrees, engine::Up) * (point - pivot);
}

} // namespace

CameraShot ActionPose::Shot() const {
    CameraShot shot = CameraShot::Lerp(Tuning::NetShot, Tuning::DeepShot, Depth);
    shot.Position.X += Tuning::EyeShare * Lean;
    shot.LookAt.X += Lean;
    // The lean turns along with the orbit; rise and look are added after it and keep to the
    // court's own axes. Roll is full from 30 degrees on, so 15 give half of it.
    if (Orbit != 0.0f) {
        shot.Position = Orbited(shot.Position, Pivot, Orbit);
        shot.LookAt = Orbited(shot.LookAt, Pivot, Orbit);
        shot.Roll = Clamp(Orbit / 30.0f, -1.0f, 1.0f) * Tuning::OrbitRoll;
    }
    shot.Position.Y += Rise;
    shot.LookAt.Z -= Look;
    shot.Lens = std::max(20.0f, shot.Lens - Zoom);
    return shot;
}

ShotPicture::ShotPicture(const CameraShot& shot, const SafePicture& picture)
    : _eye(shot.Position), _toCamera(shot.Orientation().Inverse()), _clear(picture.Clear) {
    _halfHeight = std::tan(engine::Radians(shot.Lens * 0.5f));
    _halfWidth = _halfHeight * picture.Aspect;
}

bool ShotPicture::Holds(CameraFraming::Points points, float margin) const {
    const float room = margin * _clear.Width;
    return std::ranges::all_of(points, [&](Vec3 point) {
        const Vec3 seen = _toCamera * (point - _eye);
        // Behind the eye, the division below would mirror a point into the picture.
        if (seen.Z <= 0.5f) return false;
        const float x = 0.5f + 0.5f * seen.X / (seen.Z * _halfWidth), y = 0.5f + 0.5f * seen.Y / (seen.Z * _halfHeight);
        return x >= _clear.X + room && x <= _clear.XMax() - room && y >= _clear.Y && y <= _clear.YMax();
    });
}

float ActionMove::Slowest(float haste) const {
    const bool orbits = std::abs(Swing) > 1.0f;
    // The start is swung first, so that only what the orbit does not explain counts as turn and
    // travel.
    const Vec3 eye = orbits ? Orbited(From.Position, Pivot, Swing) : From.Position;
    const Vec3 look = orbits ? Orbited(From.LookAt, Pivot, Swing) : From.LookAt;
    const float turn = engine::Angle(look - eye, To.LookAt - To.Position) / Tuning::MaxTurnRate;
    const float travel = Vec3::Distance(eye, To.Position) / Tuning::MaxTravelRate;
    const float zoom = std::abs(To.Lens - From.Lens) / Tuning::MaxZoomRate;
    const float time = std::max({turn, travel, zoom}) / haste;
    return Peak * (orbits ? std::max(std::abs(Swing) / Tuning::OrbitRate, time) : time);
}

float ActionMove::Seconds(float lead, float haste) const {
    return std::max(Clamp(Tuning::LeadShare * lead, Tuning::MinMove, Tuning::MaxMove), Slowest(haste));
}

} // namespace presentation
