#pragma once

#include "presentation/ball_and_cameras/cameras/RallyView.h"
#include "presentation/ball_and_cameras/cameras/Spring.h"

namespace presentation {

/// Turns the action camera's picture after a ball that leaves it, on top of whatever move is under way.
class FollowLean {
public:
    CameraShot Follow(const RallyView& rally, const CameraShot& shot, float dt, bool hold, const SafePicture& picture);
    void Reset();
    /// A ball off the block that nobody plays is in the picture, or was a moment ago.
    bool Following() const { return _following; }

private:
    static constexpr float LongAgo = -100.0f;

    struct Wish {
        engine::Vec2 Lean;
        /// Seconds that the turn lags behind.
        float Ease;
        /// The most by which the turn may quicken, degrees per second squared.
        float Push;
    };

    float Headroom(const CameraShot& shot, float dt);
    Wish Choose(const RallyView& rally, const CameraShot& shot, bool hold, float headroom, const SafePicture& picture);

    Spring<engine::Vec2> _goal;
    Spring<engine::Vec2> _lean;
    /// Degrees per second that the picture really turns.
    engine::Vec2 _turnRate;
    float _looseUntil = LongAgo;
    float _attackUntil = LongAgo;
    engine::Vec2 _looseLean;
    engine::Vec2 _attackLean;
    bool _following = false;
    /// The lean is that of a played ball, and on its way back.
    bool _playedRelease = false;
    engine::Vec3 _look;
    engine::Vec3 _lookVelocity;
    RallyView::Points _points;
};

} // namespace presentation
