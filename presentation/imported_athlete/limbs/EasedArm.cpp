#include "presentation/imported_athlete/limbs/EasedArm.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;

namespace {

/// Seconds in which an arm is about two thirds out of the way, and degrees by which a last correction may turn a bone.
constexpr float OutOfTheWay = 0.035f;
constexpr float LastTurn = 1.5f;

void Bend(const Limb& arm, const ArmPose& from, Quaternion upper, Quaternion lower) {
    arm[0]->SetLocalRotation(upper * from.Upper);
    arm[1]->SetLocalRotation(lower * from.Lower);
    arm[2]->SetRotation(from.Hand);
}

} // namespace

ElbowSwing::ElbowSwing(const ImportedBody& body, bool left, Vec3 away)
    : _arm(body.Arm(left)), _start(ArmPose::Of(_arm)) {
    const Vec3 shoulder = _arm[0]->Position();
    _axis = (_arm[2]->Position() - shoulder).Normalized();
    const Vec3 from = engine::ProjectOnPlane(_arm[1]->Position() - shoulder, _axis);
    const Vec3 aside = engine::ProjectOnPlane(shoulder - body.Arm(!left)[0]->Position(), away).Normalized();
    const Vec3 to = engine::ProjectOnPlane(away + aside, _axis);
    if (from.Length() < 0.01f || to.Length() < 0.1f) return;
    _angle = engine::Angle(from, to) * (Vec3::Dot(Vec3::Cross(from, to), _axis) < 0.0f ? -1.0f : 1.0f);
}

void ElbowSwing::Show(float share) const {
    _arm[0]->SetLocalRotation(_start.Upper);
    Turn(*_arm[0], Quaternion::AngleAxis(_angle * share, _axis));
    _arm[2]->SetRotation(_start.Hand);
}

void PushHand(const Limb& arm, Vec3 by) {
    const Vec3 shoulder = arm[0]->Position(), elbow = arm[1]->Position(), wrist = arm[2]->Position();
    const Vec3 out = engine::ProjectOnPlane(elbow - shoulder, wrist - shoulder);
    const Quaternion hand = arm[2]->Rotation();
    SolveChain(arm, wrist + by, elbow + (out.Length() > 0.001f ? out.Normalized() * 0.3f : Vec3{}));
    arm[2]->SetRotation(hand);
}

void EasedArm::Ease(const Limb& arm, const ArmPose& clip, float dt) {
    _upper.Step(TurnVectorOf(arm[0]->LocalRotation() * clip.Upper.Inverse()), OutOfTheWay, dt);
    _lower.Step(TurnVectorOf(arm[1]->LocalRotation() * clip.Lower.Inverse()), OutOfTheWay, dt);
    Bend(arm, clip, TurnBy(_upper.At), TurnBy(_lower.At));
}

void EasedArm::Limit(const Limb& arm, const ArmPose& before) {
    const auto little = [](Quaternion now, Quaternion then) {
        return Quaternion::TurnTowards({}, now * then.Inverse(), LastTurn);
    };
    Bend(arm, before, little(arm[0]->LocalRotation(), before.Upper), little(arm[1]->LocalRotation(), before.Lower));
}

bool EasedArm::IsAtRest() const { return _upper.IsAtRest() && _lower.IsAtRest(); }

} // namespace presentation
