#pragma once

#include "presentation/imported_athlete/limbs/BodyMeasure.h"
#include "presentation/imported_athlete/limbs/LimbSolvers.h"
#include "presentation/imported_athlete/limbs/TurnVector.h"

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

/// Swings the elbow about the line from shoulder to wrist, by a share of the way out to the body's side and to `away`.
class ElbowSwing {
public:
    ElbowSwing(const ImportedBody& body, bool left, engine::Vec3 away);
    void Show(float share) const;

private:
    Limb _arm;
    engine::Vec3 _axis;
    /// Degrees of the whole way.
    float _angle = 0.0f;
    ArmPose _start;
};

/// Moves a hand; the elbow stays on its side of the arm.
void PushHand(const Limb& arm, engine::Vec3 by);

/// Bends an arm towards `away` until its forearm and hand are clear, as far as that can be; see `BodyMeasure`. First
/// the elbow goes aside, then the hand back.
template <typename Into>
void PushArmClear(const ImportedBody& body, bool left, engine::Vec3 away, const Into& into) {
    constexpr int MostPushes = 4, Halvings = 6;
    if (BodyMeasure::Forearm(body, left, into) <= BodyMeasure::Negligible) return;
    const Limb arm = body.Arm(left);
    const auto elbowIn = [&] {
        return into(engine::Vec3::Lerp(arm[1]->Position(), arm[2]->Position(), 0.25f), BodyMeasure::ArmRadius);
    };
    if (elbowIn() > BodyMeasure::Negligible) {
        const ElbowSwing swing(body, left, away);
        float deep = 0.0f, clear = 1.0f;
        for (int i = 0; i < Halvings; ++i) {
            const float middle = (deep + clear) * 0.5f;
            swing.Show(middle);
            (elbowIn() <= BodyMeasure::Negligible ? clear : deep) = middle;
        }
        swing.Show(clear);
    }
    for (int i = 0; i < MostPushes; ++i) {
        const float depth = BodyMeasure::Forearm(body, left, into);
        if (depth <= BodyMeasure::Negligible) return;
        PushHand(arm, away * depth);
    }
}

/// Moves an arm out of the way as arms move.
class EasedArm {
public:
    /// The arm was bent away from `clip`: shows as much of that as there can be by now. An arm that lies as the clip
    /// has it goes on back to it.
    void Ease(const Limb& arm, const ArmPose& clip, float dt);
    /// For a last correction within a frame: each bone turns a little at most.
    static void Limit(const Limb& arm, const ArmPose& before);
    bool IsAtRest() const;

private:
    // Turns within their parents.
    Follower _upper;
    Follower _lower;
};

} // namespace presentation
