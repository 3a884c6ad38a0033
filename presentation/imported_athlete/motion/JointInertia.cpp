/*
 * Lets joints follow a clip with limited strength, so that a sudden change in the clip becomes a
 * swing and not a jump. Each joint keeps the clip's last turn, its own offset from it and its
 * speed; a step changes the speed within its strength, moves on from what was last seen and stores
 * the new offset. Hinges are also kept within their stops. BodyInertia does this bone by bone,
 * while LegInertia treats a leg as one whole with a bend and keeps the foot's rotation. Both read
 * the clip's pose from the bones and write over it, so they need a fresh pose each time.
 */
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
    // Strength is in radians per second squared. This value holds for each bone that is not named
    // below.
    natures.fill({600.0f, CatchUp});
    for (const HumanBone bone : {Hips, Spine, Chest, UpperChest}) natures[bone].Strength = 32.0f;
    for (const HumanBone bone : {LeftShoulder, RightShoulder}) natures[bone].Strength = 54.0f;
    for (const HumanBone bone : {Neck, Head}) natures[bone].Strength = 90.0f;
    for (const HumanBone bone : {LeftUpperArm, RightUpperArm}) natures[bone].Strength = 105.0f;
    // Runners swing their legs harder than anything else.
    for (const HumanBone bone : {LeftUpperLeg, RightUpperLeg}) natures[bone].Strength = 130.0f;
    for (const HumanBone bone : {LeftHand, RightHand, LeftFoot, RightFoot}) natures[bone].Strength = 315.0f;
    for (const HumanBone bone : {LeftLowerLeg, RightLowerLeg})
        natures[bone] = {220.0f, CatchUp, engine::Right, engine::Up};
    natures[LeftLowerArm] = {144.0f, CatchUp, engine::Up, engine::Right};
    // The left elbow's axis with its sign turned round, so that bending is positive on both sides.
    natures[RightLowerArm] = {144.0f, CatchUp, engine::Up * -1.0f, engine::Right};
    return natures;
}();

/// A leg as a whole, and its bend.
constexpr InertJoint::Nature StandingLeg{170.0f, 0.03f};
constexpr InertJoint::Nature StandingKnee{285.0f, 0.03f, engine::Right, engine::Up};

/// Radians by which a limb can be bent.
constexpr float Folded = 2.6f;

Quaternion Half(Quaternion turn) { return TurnBy(TurnVectorOf(turn) * 0.5f); }

/// How far a hinge is bent, and how far it may be: neither past the straight limb nor past the folded one, unless that
/// is wanted.
struct Bend {
    float Now;
    float Least;
    float Most;

    // A clip that itself goes past a stop widens it: if -0.1 is wanted, the least is -0.1 and not
    // 0.
    Bend(Quaternion turn, Quaternion wanted, const InertJoint::Nature& nature) : Now(Of(turn, nature)) {
        const float asked = Of(wanted, nature);
        Least = std::min(0.0f, asked);
        Most = std::max(Folded, asked);
    }
    static float Of(Quaternion turn, const InertJoint::Nature& nature) {
        const Vec3 end = turn * nature.Along;
        const float bend =
            std::atan2(Vec3::Dot(Vec3::Cross(nature.Along, end), nature.Hinge), Vec3::Dot(nature.Along, end));
        // The arc tangent ends at half a turn. A bend below -90 degrees is read as one folded past
        // that: -2.8 becomes about 3.48.
        return bend < -0.5f * base::Pi ? bend + 2.0f * base::Pi : bend;
    }
};

Quaternion Hinged(Quaternion turn, Quaternion wanted, const InertJoint::Nature& nature) {
    if (!nature.IsHinge()) return turn;
    const Bend bend(turn, wanted, nature);
    // A bend of 2.8 with a most of 2.6 is 0.2 over, and is turned back by that much about the
    // hinge.
    const float over = bend.Now - base::Clamp(bend.Now, bend.Least, bend.Most);
    return over == 0.0f ? turn : TurnBy(nature.Hinge * -over) * turn;
}

/// No hinge turns faster than it can come to rest at its stops.
Vec3 Braked(Vec3 speed, Quaternion turn, Quaternion wanted, const InertJoint::Nature& nature, float strength) {
    if (!nature.IsHinge()) return speed;
    const Bend bend(turn, wanted, nature);
    const float folds = Vec3::Dot(speed, nature.Hinge);
    const float room = std::max(0.0f, folds < 0.0f ? bend.Now - bend.Least : bend.Most - bend.Now);
    // The speed from which the joint can still stop in the room that is left. With a strength of
    // 220 and 0.1 radians of room that is about 5.9 radians a second.
    const float over = std::abs(folds) - std::sqrt(BrakesIn * strength * room);
    return over > 0.0f ? speed - nature.Hinge * std::copysign(over, folds) : speed;
}

} // namespace

Quaternion InertJoint::Step(Quaternion wanted, const Nature& nature, Effort effort, float dt) {
    // What was seen last, put together from the stored offset and the clip's turn of that time.
    const Quaternion before = TurnBy(_off) * _wanted;
    if (dt <= 0.0f) return before;
    const Vec3 speed = TurnVectorOf(wanted * _wanted.Inverse()) / dt;
    const float far = _off.Length(), strength = nature.Strength * effort.Strength, most = strength * dt;
    _wanted = wanted;
    // Braked hands back the very same speed when it has nothing to take off, so the exact
    // comparison holds.
    const bool keepsUp = (speed - _speed).Length() <= most && Braked(speed, before, wanted, nature, strength) == speed;
    if (far < Negligible && keepsUp) {
        // The joint has caught up. Returning the clip's turn itself lets the callers see that
        // nothing changed and leave the bone alone.
        _off = {};
        _speed = speed;
        return wanted;
    }
    // Back to the clip, but no faster than the joint can still brake.
    const float closing = ClosingSpeed(far, strength, nature.CatchUp, dt);
    const Vec3 back = far > 0.0f ? _off * (-closing / far) : Vec3{};
    // Pace limits only the part that follows the clip; the way back comes on top of it.
    const Vec3 aim = engine::MoveTowards({}, speed, effort.Pace) + back;
    // The change is limited first and the hinge braked after it, so near a stop the speed may fall
    // by more than the strength allows.
    _speed = Braked(engine::MoveTowards(_speed, aim, most), before, wanted, nature, strength);
    const Quaternion seen = Hinged(TurnBy(_speed * dt) * before, wanted, nature);
    _off = TurnVectorOf(seen * wanted.Inverse());
    return seen;
}

void BodyInertia::Step(const ImportedBody& body, InertJoint::Effort effort, float dt) {
    // The first call and any step longer than 0.1 seconds start the joints from the clip, without
    // an offset or a swing.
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
        // The foot's rotation is taken in the world before hip and knee are changed, and put back
        // at the end; otherwise the sole would tilt with the shin.
        const Quaternion thigh = hip->LocalRotation(), shin = knee->LocalRotation(), sole = foot->Rotation();
        // The thigh with half of the knee's turn stands for the line from hip to ankle, which is
        // exact when thigh and shin are equally long. The leg's direction and its bend can thus
        // lag separately.
        const Quaternion whole = thigh * Half(shin);
        if (!goesOn) {
            leg.Whole.Begin(whole);
            leg.Knee.Begin(shin);
            continue;
        }
        const Quaternion seenWhole = leg.Whole.Step(whole, StandingLeg, {}, dt);
        const Quaternion seenShin = leg.Knee.Step(shin, StandingKnee, {}, dt);
        if (seenWhole == whole && seenShin == shin) continue;
        // Undoes the sum above with the bend that is seen: taking half of it off the whole leaves
        // the thigh.
        hip->SetLocalRotation(seenWhole * Half(seenShin).Inverse());
        knee->SetLocalRotation(seenShin);
        foot->SetRotation(sole);
    }
}

} // namespace presentation
