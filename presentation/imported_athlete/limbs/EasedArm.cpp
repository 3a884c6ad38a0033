/*
 * Turns an abrupt correction of an arm into a gradual one. The caller notes the clip's pose, bends
 * the arm, then calls `Ease`, which measures that bend, lets two followers chase it and writes the
 * pose again from the clip. `Limit` keeps nothing between calls.
 */
#include "presentation/imported_athlete/limbs/EasedArm.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;

namespace {

/// Seconds in which an arm is about two thirds out of the way.
constexpr float OutOfTheWay = 0.035f;

void Bend(const Limb& arm, const ArmPose& from, Quaternion upper, Quaternion lower) {
    arm[0]->SetLocalRotation(upper * from.Upper);
    arm[1]->SetLocalRotation(lower * from.Lower);
    // Comes last, because turning the bones above carries the hand along, and this turn is one in
    // the world.
    arm[2]->SetRotation(from.Hand);
}

} // namespace

void PushHand(const Limb& arm, Vec3 by) {
    const Vec3 shoulder = arm[0]->Position(), elbow = arm[1]->Position(), wrist = arm[2]->Position();
    const Vec3 out = engine::ProjectOnPlane(elbow - shoulder, wrist - shoulder);
    const Quaternion hand = arm[2]->Rotation();
    // An arm straight to within a millimetre has no side to keep, so the elbow itself is the pole.
    SolveChain(arm, wrist + by, elbow + (out.Length() > 0.001f ? out.Normalized() * 0.3f : Vec3{}));
    arm[2]->SetRotation(hand);
}

void EasedArm::Ease(const Limb& arm, const ArmPose& clip, float dt) {
    _upper.Step(TurnVectorOf(arm[0]->LocalRotation() * clip.Upper.Inverse()), OutOfTheWay, dt);
    _lower.Step(TurnVectorOf(arm[1]->LocalRotation() * clip.Lower.Inverse()), OutOfTheWay, dt);
    Bend(arm, clip, TurnBy(_upper.At), TurnBy(_lower.At));
}

void EasedArm::Limit(const Limb& arm, const ArmPose& before, float most) {
    const auto little = [&](Quaternion now, Quaternion then) {
        return Quaternion::TurnTowards({}, now * then.Inverse(), most);
    };
    Bend(arm, before, little(arm[0]->LocalRotation(), before.Upper), little(arm[1]->LocalRotation(), before.Lower));
}

bool EasedArm::IsAtRest() const { return _upper.IsAtRest() && _lower.IsAtRest(); }

} // namespace presentation
