#pragma once

#include "presentation/ball_and_cameras/cameras/CameraShot.h"

namespace presentation {

/// Takes a still camera from one place to another: a change between the serve's view and the rally's is one smooth
/// glide, while a target that moves within a view is followed closely.
class CameraHandOff {
public:
    /// The shot after `dt` seconds. `serve` names the view to which the target belongs.
    CameraShot Settle(const CameraShot& shot, const CameraShot& target, bool serve, float dt);
    /// Stands there.
    void Place(const CameraShot& shot, bool serve);
    /// The next target starts a glide, whatever its view.
    void Forget();
    bool IsRunning() const { return _progress < 1.0f; }

    /// How long a glide between two shots must last to start and stop gently.
    static float GlideSeconds(const CameraShot& from, const CameraShot& to, float shortest, float longest);

private:
    CameraShot _from;
    CameraShot _target;
    float _seconds = 0.5f;
    float _progress = 1.0f;
    bool _serve = false;
    bool _isKnown = false;
};

} // namespace presentation
