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

/// Moves a hand; the elbow stays on its side of the arm.
void PushHand(const Limb& arm, engine::Vec3 by);

/// Bends an arm towards `away` until its forearm and hand are clear, as far as that can be; see `BodyMeasure`. It turns
/// from the shoulder by the least that brings the elbow out, then the hand goes back.
template <typename Into>
void PushArmClear(const ImportedBody& body, bool left, engine::Vec3 away, const Into& into) {
    constexpr int MostPushes = 4, Halvings = 8;
    const Limb arm = body.Arm(left);
    const auto elbowIn = [&] { return into(arm[1]->Position(), BodyMeasure::ArmRadius); };
    if (elbowIn() > BodyMeasure::Negligible) {
        const engine::Vec3 way = arm[1]->Position() - arm[0]->Position(), axis = engine::Vec3::Cross(way, away);
        const engine::Quaternion start = arm[0]->Rotation(), hand = arm[2]->Rotation();
        const auto turn = [&](float degrees) {
            arm[0]->SetRotation(engine::Quaternion::AngleAxis(degrees, axis) * start);
        };
        float deep = 0.0f, clear = engine::Angle(way, away);
        for (int i = 0; i < Halvings; ++i) {
            const float middle = (deep + clear) * 0.5f;
            turn(middle);
            (elbowIn() <= BodyMeasure::Negligible ? clear : deep) = middle;
        }
        turn(clear);
        arm[2]->SetRotation(hand);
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
    /// For a last correction within a frame: each bone turns by so many degrees at most.
    static void Limit(const Limb& arm, const ArmPose& before, float most = LastTurn);
    bool IsAtRest() const;

private:
    static constexpr float LastTurn = 1.5f;

    // Turns within their parents.
    Follower _upper;
    Follower _lower;
};

} // namespace presentation
