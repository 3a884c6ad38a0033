#pragma once

#include "presentation/ball_and_cameras/cameras/ActionCameraTuning.h"
#include "presentation/ball_and_cameras/cameras/CameraFraming.h"

namespace presentation {

/// A stand of the action camera, in the few numbers by which it is chosen.
struct ActionPose {
    /// 0 is the home at the net, 1 the deep one; goes on beyond both.
    float Depth = 0.0f;
    /// Metres to the side for the look point.
    float Lean = 0.0f;
    /// Degrees about the pivot.
    float Orbit = 0.0f;
    float Rise = 0.0f;
    /// Metres by which the look point comes nearer.
    float Look = 0.0f;
    /// Degrees off the lens; negative widens.
    float Zoom = 0.0f;
    engine::Vec3 Pivot = ActionCameraTuning::OrbitPivot;

    CameraShot Shot() const;
};

/// Tells what lies in the free part of a shot's picture.
class ShotPicture {
public:
    ShotPicture(const CameraShot& shot, const SafePicture& picture);
    /// All points. `margin` is a share of the free width, kept at both sides.
    bool Holds(CameraFraming::Points points, float margin) const;

private:
    engine::Vec3 _eye;
    engine::Quaternion _toCamera;
    float _halfWidth;
    float _halfHeight;
    engine::Rect _clear;
};

/// How long the action camera must take for a move, so that it never rushes. A glide's highest speed is 1.875 times its
/// mean one.
struct ActionMove {
    CameraShot From;
    CameraShot To;
    /// Degrees of orbit that the move contains.
    float Swing = 0.0f;
    engine::Vec3 Pivot = ActionCameraTuning::OrbitPivot;

    static constexpr float Peak = 1.875f;

    /// `haste` speeds up all but the orbit.
    float Slowest(float haste = 1.0f) const;
    /// How long the move takes with `lead` seconds until something happens, so as not to arrive too early either.
    float Seconds(float lead, float haste) const;
};

} // namespace presentation
