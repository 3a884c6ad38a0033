#pragma once

#include <vector>

#include "presentation/ball_and_cameras/cameras/ActionPose.h"

namespace presentation {

/// Finds the stand from which the action camera sees all that it should. What that is, is listed anew for each
/// decision.
class ActionFraming {
public:
    using Points = std::vector<engine::Vec3>;

    /// Where the camera is now, from which the way to a new stand is reckoned.
    struct Stand {
        ActionPose Pose;
        CameraShot Shot;
    };

    /// Must be in the picture.
    Points Group;
    /// Should be, too.
    Points Context;
    /// The setter and his ball: welcome while the attack is framed that follows.
    Points Setter;
    /// Margin around `Context`.
    float Around = ActionCameraTuning::Trigger;
    /// `Context` is given up when it does not fit at once.
    bool Soft = false;

    void Clear();
    /// Somebody at a ball, with some floor around it.
    void AddSubject(engine::Vec3 point, engine::Vec3 athlete);

    /// Looks for a depth, from that of `pose` to `deepest`, and a lean as near to that of `pose` as can be. False:
    /// there is none, and `pose` leans towards the subject.
    bool Search(ActionPose& pose, float deepest, const SafePicture& picture);

    struct Attack {
        ActionPose Pose;
        /// Seconds that the move may take.
        float Lead = 0.0f;
        /// Everything fits, and no search is needed.
        bool Fits = false;
    };
    /// Frames an attack of ours from `spot`, with the far sideline or the end line. `lane` is how far out the outer
    /// lanes are.
    Attack OurAttack(engine::Vec3 spot, float lane, float untilSet, float untilHit, const Stand& now,
                     const SafePicture& picture);

    /// The share of a rise by `up` and a move inward to that depth for which there is time on the way to an orbit.
    static float Reachable(const Stand& now, float inward, float up, float orbit, float time);

private:
    bool TryLean(ActionPose& pose, bool withContext, const SafePicture& picture) const;
    bool FitBackRow(ActionPose& pose, const SafePicture& picture);
    bool FitSideline(ActionPose& pose, float side, float orbitNow, float reach, const SafePicture& picture);

    Points _line;
    Points _cross;
};

} // namespace presentation
