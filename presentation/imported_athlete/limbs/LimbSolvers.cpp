#include "presentation/imported_athlete/limbs/LimbSolvers.h"

#include "presentation/athletes/figure/TwoBone.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;

namespace {

// Metres by which a knee is out of the line from hip to ankle: from here on it begins to keep its own plane, and from
// here on it keeps it fully.
constexpr float NearlyStraight = 0.02f;
constexpr float Bent = 0.06f;

/// Where a knee bends to: at least as the pelvis faces, which a clip may turn away from where the body goes.
Vec3 BendOf(const ImportedBody& body, const Limb& leg) {
    const Vec3 forward = body.Hips.Forward();
    if (!body.KneesOwnPlane) return forward;
    const Vec3 hip = leg[0]->Position(), way = leg[2]->Position() - hip;
    const Vec3 out = engine::ProjectOnPlane(leg[1]->Position() - hip, way);
    const float far = out.Length();
    if (far <= 0.001f) return forward;
    // A knee that is a little overstretched does not bend that way.
    const float ahead = Vec3::Dot(out, forward) / far;
    const float own =
        base::Clamp01((far - NearlyStraight) / (Bent - NearlyStraight)) * base::Clamp01(ahead * 2.0f + 1.0f);
    return Quaternion::Slerp({}, Quaternion::FromTo(forward, out), own) * forward;
}

} // namespace

void SolveChain(const Limb& limb, Vec3 target, Vec3 pole) {
    const auto& [upper, lower, end] = limb;
    const Vec3 a = upper->Position(), b = lower->Position();
    const ChainSolution solved =
        SolveTwoBone(a, target, pole, Vec3::Distance(a, b), Vec3::Distance(b, end->Position()));
    Turn(*upper, Quaternion::FromTo(b - a, solved.Joint - a));
    const Vec3 joint = lower->Position();
    Turn(*lower, Quaternion::FromTo(end->Position() - joint, solved.End - joint));
}

void SolveArm(const ImportedBody& body, bool left, Vec3 target, Vec3 pole, float weight) {
    // The bones' turns are blended, not the targets: a small weight must not swing the elbow to the other side at once.
    const Limb arm = body.Arm(left);
    const Quaternion upper = arm[0]->LocalRotation(), lower = arm[1]->LocalRotation();
    SolveChain(arm, target, pole);
    using enum engine::HumanBone;
    const engine::Rig& rig = body.Mixer.Rig();
    const float share = base::Clamp01(weight);
    arm[0]->SetLocalRotation(rig.Between(left ? LeftUpperArm : RightUpperArm, upper, arm[0]->LocalRotation(), share));
    arm[1]->SetLocalRotation(rig.Between(left ? LeftLowerArm : RightLowerArm, lower, arm[1]->LocalRotation(), share));
}

void SolveLeg(const ImportedBody& body, bool left, Vec3 target) {
    constexpr float PoleAhead = 0.3f;
    const Limb leg = body.Leg(left);
    const Quaternion foot = leg[2]->Rotation();
    SolveChain(leg, target, leg[1]->Position() + BendOf(body, leg) * PoleAhead);
    leg[2]->SetRotation(foot);
}

void Footing::Restore(const ImportedBody& body) const {
    SolveLeg(body, true, Left);
    SolveLeg(body, false, Right);
}

void DrawBack(const ImportedBody& body, Vec3 by, const Footing& feet) {
    body.Hips.SetPosition(body.Hips.Position() + by);
    feet.Restore(body);
}

Footing FeetAside::Step(const ImportedBody& body, bool onFloor, Vec3 aside, float speed, float dt) {
    _by = engine::MoveTowards(_by, onFloor ? Vec3{} : aside, speed * std::min(dt, 0.1f));
    const Footing feet = Footing::Of(body);
    return {feet.Left + _by, feet.Right + _by};
}

} // namespace presentation
