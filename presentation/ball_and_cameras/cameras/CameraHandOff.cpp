/*
 * Brings a camera to its target in one of two ways. When `serve` flips, or nothing is known yet,
 * Settle keeps the current shot as the start and runs a timed glide; otherwise the stored target
 * trails the new one by a short lag. The two overlap: the end of a running glide may still move
 * while _progress counts up to 1.
 */
#include "presentation/ball_and_cameras/cameras/CameraHandOff.h"

#include <algorithm>
#include <cmath>

namespace presentation {

using base::Clamp01;

namespace {

/// Starts and ends at rest, with no jerk.
float Glide(float t) { return t * t * t * (6.0f * t * t - 15.0f * t + 10.0f); }

CameraShot Tracked(const CameraShot& shot, const CameraShot& target, float dt) {
    const CameraShot moved = CameraShot::Lerp(shot, target, Clamp01(1.0f - std::exp(-dt / 0.11f)));
    // Exponential easing never quite gets there, so the last millimetre is skipped and the shot
    // then equals the target exactly.
    const bool hasArrived = engine::LengthSquared(target.Position - moved.Position) < 1e-6f &&
                            engine::LengthSquared(target.LookAt - moved.LookAt) < 1e-6f &&
                            std::abs(target.Lens - moved.Lens) < 0.01f;
    return hasArrived ? target : moved;
}

} // namespace

float CameraHandOff::GlideSeconds(const CameraShot& from, const CameraShot& to, float shortest, float longest) {
    // A glide of one metre in one second pulls with that many m/s² at most.
    constexpr float GlidePull = 5.7735f, MostPull = 40.0f;
    // The longer of the two ways sets the time: 10 m gives sqrt(57.735 / 40), about 1.2 s.
    const float way =
        std::max(engine::Vec3::Distance(from.Position, to.Position), engine::Vec3::Distance(from.LookAt, to.LookAt));
    return std::isfinite(way) ? base::Clamp(std::sqrt(GlidePull * way / MostPull), shortest, longest) : longest;
}

CameraShot CameraHandOff::Settle(const CameraShot& shot, const CameraShot& target, bool serve, float dt) {
    if (!_isKnown || serve != _serve) {
        _isKnown = true;
        _serve = serve;
        _from = shot;
        _target = target;
        _progress = 0.0f;
        _seconds = GlideSeconds(shot, target, 0.5f, 1.6f);
    } else {
        _target = Tracked(_target, target, dt);
    }
    if (IsRunning()) _progress = std::min(_progress + dt / _seconds, 1.0f);
    return IsRunning() ? CameraShot::Lerp(_from, _target, Clamp01(Glide(_progress))) : _target;
}

void CameraHandOff::Place(const CameraShot& shot, bool serve) {
    _target = shot;
    _serve = serve;
    _isKnown = true;
    // Counts as a finished glide, so the next Settle with the same `serve` tracks its target.
    _progress = 1.0f;
}

void CameraHandOff::Forget() {
    _isKnown = false;
    _progress = 1.0f;
}

} // namespace presentation
