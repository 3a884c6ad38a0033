#include "presentation/imported_athlete/limbs/LimbSolvers.h"

#include <cmath>

#include "presentation/body/TwoBone.h"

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
    const float own = base::Clamp01((far - NearlyStraight) / (Bent - NearlyStraight));
    // A knee that is a little overstretched does not bend that way; one that is well bent knows better than a pelvis
    // that leans.
    const float ahead = base::Clamp01(2.0f * Vec3::Dot(out, forward) / far + 1.0f);
    const float kept = std::max(own * ahead, base::Clamp01((far - Bent) / Bent));
    return Quaternion::Slerp({}, Quaternion::FromTo(forward, out), kept) * forward;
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
    // Hand and elbow go there together: turns of bones that are half round apart could be blended either way.
    constexpr float PoleOut = 0.3f, Straight = 0.02f;
    const Limb arm = body.Arm(left);
    const Vec3 shoulder = arm[0]->Position(), elbow = arm[1]->Position(), wrist = arm[2]->Position();
    const Vec3 out = engine::ProjectOnPlane(elbow - shoulder, wrist - shoulder);
    const Vec3 own = elbow + out * (PoleOut / std::max(out.Length(), Straight));
    const float share = base::Clamp01(weight);
    SolveChain(arm, Vec3::Lerp(wrist, target, share), Vec3::Lerp(own, pole, share));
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

void DrawBack(const ImportedBody& body, Vec3 by, const Footing& feet, bool stands) {
    constexpr float Straight = 0.995f, MostDown = 0.15f;
    const auto down = [&](bool left, Vec3 foot) {
        const auto [hip, knee, ankle] = body.Leg(left);
        const float length =
            (Vec3::Distance(hip->Position(), knee->Position()) + Vec3::Distance(knee->Position(), ankle->Position())) *
            Straight;
        const Vec3 way = hip->Position() + by - foot;
        return way.Y - std::sqrt(std::max(0.0f, length * length - engine::LengthSquared(way.Horizontal())));
    };
    if (stands) by.Y -= base::Clamp(std::max(down(true, feet.Left), down(false, feet.Right)), 0.0f, MostDown);
    body.Hips.SetPosition(body.Hips.Position() + by);
    feet.Restore(body);
}

Footing FeetAside::Step(const ImportedBody& body, bool onFloor, Vec3 aside, float speed, float dt) {
    _by = engine::MoveTowards(_by, onFloor ? Vec3{} : aside, speed * std::min(dt, 0.1f));
    const Footing feet = Footing::Of(body);
    return {feet.Left + _by, feet.Right + _by};
}

} // namespace presentation
