#include "presentation/imported_athlete/limbs/EasedArm.h"

namespace presentation {

using engine::Quaternion;

namespace {

/// Degrees a second, and degrees by which a last correction may turn a bone.
constexpr float TurnRate = 600.0f;
constexpr float LastTurn = 3.0f;
constexpr float LongestStep = 0.1f;

void Bend(const Limb& arm, const ArmPose& from, Quaternion upper, Quaternion lower) {
    arm[0]->SetLocalRotation(upper * from.Upper);
    arm[1]->SetLocalRotation(lower * from.Lower);
    arm[2]->SetRotation(from.Hand);
}

} // namespace

void PushArm(const Limb& arm, engine::Vec3 by) {
    const engine::Vec3 shoulder = arm[0]->Position(), elbow = arm[1]->Position(), wrist = arm[2]->Position();
    const engine::Vec3 out = engine::ProjectOnPlane(elbow - shoulder, wrist - shoulder);
    const engine::Vec3 pole = elbow + (out.Length() > 0.001f ? out.Normalized() * 0.3f : engine::Vec3{});
    const Quaternion hand = arm[2]->Rotation();
    SolveChain(arm, wrist + by, pole + (by - engine::Up * (0.5f * by.Length())) * 2.0f);
    arm[2]->SetRotation(hand);
}

void EasedArm::Ease(const Limb& arm, const ArmPose& clip, float dt) {
    const float step = TurnRate * std::min(dt, LongestStep);
    _upper = Quaternion::TurnTowards(_upper, arm[0]->LocalRotation() * clip.Upper.Inverse(), step);
    _lower = Quaternion::TurnTowards(_lower, arm[1]->LocalRotation() * clip.Lower.Inverse(), step);
    Bend(arm, clip, _upper, _lower);
}

void EasedArm::Limit(const Limb& arm, const ArmPose& before) {
    const auto little = [](Quaternion now, Quaternion then) {
        return Quaternion::TurnTowards({}, now * then.Inverse(), LastTurn);
    };
    Bend(arm, before, little(arm[0]->LocalRotation(), before.Upper), little(arm[1]->LocalRotation(), before.Lower));
}

bool EasedArm::IsAtRest() const {
    constexpr float Least = 0.01f;
    return Quaternion::Angle(_upper, {}) < Least && Quaternion::Angle(_lower, {}) < Least;
}

} // namespace presentation
