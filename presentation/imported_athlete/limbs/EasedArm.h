#pragma once

#include "presentation/imported_athlete/limbs/BodyMeasure.h"
#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

/// How an arm is bent; the hand keeps its turn in the world.
struct ArmPose {
    engine::Quaternion Upper;
    engine::Quaternion Lower;
    engine::Quaternion Hand;

    static ArmPose Of(const Limb& arm) {
        return {arm[0]->LocalRotation(), arm[1]->LocalRotation(), arm[2]->Rotation()};
    }
};

/// Moves a hand, and the elbow with it; the elbow stays on its side of the arm.
void PushArm(const Limb& arm, engine::Vec3 by);

/// Bends an arm towards `away` until its forearm and hand are clear; see `BodyMeasure`.
template <typename Into>
void PushArmClear(const ImportedBody& body, bool left, engine::Vec3 away, const Into& into) {
    constexpr int MostPushes = 8;
    for (int i = 0; i < MostPushes; ++i) {
        const float depth = BodyMeasure::Forearm(body, left, into);
        if (depth <= BodyMeasure::Negligible) return;
        PushArm(body.Arm(left), away * depth);
    }
}

/// Moves an arm out of the way no faster than arms move.
class EasedArm {
public:
    /// The arm was bent away from `clip`: shows as much of that as there can be by now. An arm that lies as the clip
    /// has it goes on back to it.
    void Ease(const Limb& arm, const ArmPose& clip, float dt);
    /// For a last correction within a frame: each bone turns a little at most.
    static void Limit(const Limb& arm, const ArmPose& before);
    bool IsAtRest() const;

private:
    // Within their parents.
    engine::Quaternion _upper;
    engine::Quaternion _lower;
};

} // namespace presentation
