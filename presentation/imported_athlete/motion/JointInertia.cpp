#include "presentation/imported_athlete/motion/JointInertia.h"

#include <cmath>
#include <utility>

#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::HumanBone;
using engine::Quaternion;
using engine::Vec3;

namespace {

/// After a longer break nobody remembers how the body moved.
constexpr float LongestStep = 0.1f;
constexpr float Negligible = 1e-3f;

/// The more hangs on a joint, the less can it change.
constexpr engine::PerBone<InertJoint::Nature> Natures = [] {
    using enum HumanBone;
    constexpr float CatchUp = 0.08f;
    engine::PerBone<InertJoint::Nature> natures;
    natures.fill({600.0f, CatchUp});
    for (const HumanBone bone : {Hips, Spine, Chest, UpperChest}) natures[bone].Strength = 32.0f;
    for (const HumanBone bone : {LeftShoulder, RightShoulder}) natures[bone].Strength = 54.0f;
    for (const HumanBone bone : {Neck, Head}) natures[bone].Strength = 90.0f;
    for (const HumanBone bone : {LeftUpperArm, RightUpperArm}) natures[bone].Strength = 108.0f;
    // Runners swing their legs harder than anything else.
    for (const HumanBone bone : {LeftUpperLeg, RightUpperLeg}) natures[bone].Strength = 130.0f;
    for (const HumanBone bone : {LeftHand, RightHand, LeftFoot, RightFoot}) natures[bone].Strength = 315.0f;
    for (const HumanBone bone : {LeftLowerLeg, RightLowerLeg}) natures[bone] = {220.0f, CatchUp, {1.0f, 0.0f, 0.0f}};
    natures[LeftLowerArm] = {144.0f, CatchUp, {0.0f, -1.0f, 0.0f}};
    natures[RightLowerArm] = {144.0f, CatchUp, {0.0f, 1.0f, 0.0f}};
    return natures;
}();

/// A knee turns twice as far as the hip when the foot stays under it.
constexpr InertJoint::Nature StandingHip{200.0f, 0.03f};
constexpr InertJoint::Nature StandingKnee{400.0f, 0.03f, {1.0f, 0.0f, 0.0f}};

/// The cosine of half the turn, below which a limb is anything but straight.
constexpr float WellBent = 0.5f;

/// A hinge does not swing past the straight limb, unless that is wanted.
Quaternion Hinged(Quaternion turn, Quaternion wanted, Vec3 hinge) {
    if (std::abs(turn.W) < WellBent) return turn;
    const auto bend = [&](Quaternion q) { return Vec3::Dot({q.X, q.Y, q.Z}, hinge) * (q.W < 0.0f ? -1.0f : 1.0f); };
    const float over = std::min(0.0f, bend(wanted)) - bend(turn);
    if (over <= 0.0f) return turn;
    const Vec3 back = hinge * (turn.W < 0.0f ? -over : over);
    return Quaternion{turn.X + back.X, turn.Y + back.Y, turn.Z + back.Z, turn.W}.Normalized();
}

/// How fast a hinge may open towards the straight limb, so that it can still come to rest there.
Vec3 Braked(Vec3 speed, Quaternion turn, Quaternion wanted, Vec3 hinge, float strength) {
    const float opens = -Vec3::Dot(speed, hinge);
    if (opens <= 0.0f || std::abs(turn.W) < WellBent) return speed;
    const float room = Vec3::Dot(TurnVectorOf(turn), hinge) - std::min(0.0f, Vec3::Dot(TurnVectorOf(wanted), hinge));
    const float most = std::sqrt(BrakesIn * strength * std::max(0.0f, room));
    return opens > most ? speed + hinge * (opens - most) : speed;
}

} // namespace

Quaternion InertJoint::Step(Quaternion wanted, const Nature& nature, float effort, float dt) {
    const Quaternion before = TurnBy(_off) * _wanted;
    if (dt <= 0.0f) return before;
    const Vec3 speed = TurnVectorOf(wanted * _wanted.Inverse()) / dt;
    const float far = _off.Length(), strength = nature.Strength * effort, most = strength * dt;
    _wanted = wanted;
    if (far < Negligible && (speed - _speed).Length() <= most) {
        _off = {};
        _speed = speed;
        return wanted;
    }
    // Back to the clip, but no faster than the joint can still brake.
    const float closing = ClosingSpeed(far, strength, nature.CatchUp, dt);
    const Vec3 back = far > 0.0f ? _off * (-closing / far) : Vec3{};
    _speed = Braked(engine::MoveTowards(_speed, speed + back, most), before, wanted, nature.Hinge, strength);
    const Quaternion seen = Hinged(TurnBy(_speed * dt) * before, wanted, nature.Hinge);
    _off = TurnVectorOf(seen * wanted.Inverse());
    return seen;
}

void BodyInertia::Step(const ImportedBody& body, float effort, float dt) {
    const bool goesOn = std::exchange(_known, true) && dt <= LongestStep;
    for (std::size_t i = 0; i < engine::HumanBoneCount; ++i) {
        engine::Node* bone = body.Bone(static_cast<HumanBone>(i));
        if (!bone) continue;
        const Quaternion clip = bone->LocalRotation();
        if (!goesOn)
            _joints[i].Begin(clip);
        else if (const Quaternion seen = _joints[i].Step(clip, Natures[i], effort, dt); seen != clip)
            bone->SetLocalRotation(seen);
    }
}

void LegInertia::Step(const ImportedBody& body, float dt) {
    const bool goesOn = std::exchange(_known, true) && dt <= LongestStep;
    for (const bool left : {true, false}) {
        Leg& leg = _legs[left ? 0 : 1];
        const auto [hip, knee, foot] = body.Leg(left);
        const Quaternion thigh = hip->LocalRotation(), shin = knee->LocalRotation(), sole = foot->Rotation();
        if (!goesOn) {
            leg.Hip.Begin(thigh);
            leg.Knee.Begin(shin);
            continue;
        }
        const Quaternion seenThigh = leg.Hip.Step(thigh, StandingHip, 1.0f, dt);
        const Quaternion seenShin = leg.Knee.Step(shin, StandingKnee, 1.0f, dt);
        if (seenThigh == thigh && seenShin == shin) continue;
        hip->SetLocalRotation(seenThigh);
        knee->SetLocalRotation(seenShin);
        foot->SetRotation(sole);
    }
}

} // namespace presentation
