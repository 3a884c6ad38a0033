#include "presentation/ball_and_cameras/ball/LimbFit.h"

#include <algorithm>

#include "engine/scene/Node.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/ball/DrawnAthletes.h"

namespace presentation {

using engine::Vec3;
using gameplay::ContactKind;

namespace {

/// Seconds around a touch in which the ball keeps off.
constexpr float BeforeTouch = 0.05f;
constexpr float AfterTouch = 0.4f;
/// Seconds before a planned touch in which the ball keeps off.
constexpr float BeforePlannedTouch = 0.15f;
constexpr float GroundTouchOver = 0.02f;

/// Metres a second, as the ball gives way to a limb that closes in, and otherwise.
constexpr float GiveWaySpeed = 7.0f;
constexpr float ComeBackSpeed = 3.2f;
/// The cosine up to which a push goes another way than the one before.
constexpr float TurnedPush = 0.7f;
constexpr float FirstStep = 1.0f / 60.0f;
/// Metres that the ball may be drawn off its flight to keep clear of a limb.
constexpr float LongestDetour = 0.5f;
/// Metres up to which the ball touches a limb.
constexpr float TouchGap = 0.06f;

/// The head's middle lies above its bone.
constexpr float HeadAbove = 0.09f;
constexpr float HeadRadius = 0.105f;
constexpr int MostPushes = 3;

constexpr auto PlayingLimbs = [] {
    using enum engine::HumanBone;
    return std::to_array<LimbCapsule::Bones>({
        {LeftUpperArm, LeftLowerArm, 0.05f},
        {RightUpperArm, RightLowerArm, 0.05f},
        {LeftLowerArm, LeftHand, 0.042f},
        {RightLowerArm, RightHand, 0.042f},
        {LeftHand, LeftMiddle1, 0.04f},
        {RightHand, RightMiddle1, 0.04f},
        {LeftUpperLeg, LeftLowerLeg, 0.075f},
        {RightUpperLeg, RightLowerLeg, 0.075f},
        {LeftLowerLeg, LeftFoot, 0.05f},
        {RightLowerLeg, RightFoot, 0.05f},
        {LeftMiddle1, LeftMiddle3, 0.012f},
        {RightMiddle1, RightMiddle3, 0.012f},
        {LeftIndex1, LeftIndex3, 0.011f},
        {RightIndex1, RightIndex3, 0.011f},
        {Hips, Chest, 0.14f},
        {Chest, Neck, 0.13f},
        {Neck, Head, 0.06f},
    });
}();

bool IsByLimb(ContactKind kind) {
    return kind == ContactKind::Dig || kind == ContactKind::Tip || kind == ContactKind::Block;
}

/// Is about to meet the ball from the floor, or has just done so; null for nobody.
const gameplay::Athlete* GroundToucher(const gameplay::TeamState& team) {
    using Kind = gameplay::AthleteActionKind;
    for (const gameplay::Athlete& athlete : team.Athletes()) {
        const gameplay::AthleteAction& action = athlete.Action();
        const Kind kind = action.Kind();
        if (!action.IsProtected() || !action.ContactStance) continue;
        if (kind != Kind::Receive && kind != Kind::Dig && kind != Kind::Dive) continue;
        const float time = action.RelativeContactTime();
        if (time >= -BeforePlannedTouch && time <= GroundTouchOver) return &athlete;
    }
    return nullptr;
}

Vec3 DirectionOr(Vec3 way, Vec3 otherwise) { return way.Length() > 1e-4f ? way.Normalized() : otherwise; }

} // namespace

void LimbFit::Body::Read(const AthletePresenter& athlete) {
    Athlete = &athlete;
    Limbs.clear();
    Head.reset();
    for (const LimbCapsule::Bones& limb : PlayingLimbs) {
        const engine::Node* from = athlete.Bone(limb.From);
        const engine::Node* to = athlete.Bone(limb.To);
        if (from && to) Limbs.push_back({from->Position(), to->Position(), limb.Radius});
    }
    const engine::Node* head = athlete.Bone(engine::HumanBone::Head);
    const engine::Node* neck = athlete.Bone(engine::HumanBone::Neck);
    if (head && neck) Head = head->Position() + (head->Position() - neck->Position()).Normalized() * HeadAbove;
}

float LimbFit::Body::Gap(Vec3 ball, float radius) const {
    float gap = std::numeric_limits<float>::infinity();
    for (const LimbCapsule& limb : Limbs) gap = std::min(gap, -LimbCapsule::Overlap(limb, {ball, ball, radius}));
    return gap;
}

Vec3 LimbFit::Body::PushOut(Vec3 ball, float radius, Vec3 came) const {
    for (int push = 0; push < MostPushes; ++push) {
        bool isFree = true;
        for (const LimbCapsule& limb : Limbs) {
            const Vec3 axis = limb.AxisPointNearest(ball);
            const Vec3 out = ball - axis;
            if (out.Length() >= limb.Radius + radius) continue;
            // Beside the limb it keeps to its side of it; over the end it finds its way round.
            const Vec3 along = limb.To - limb.From;
            const Vec3 back = engine::ProjectOnPlane(came - axis, along);
            const bool isBeside = std::abs(Vec3::Dot(out, along)) < 1e-4f;
            const bool hasPassed =
                isBeside && back.Length() > 1e-4f && (out.Length() < 1e-4f || Vec3::Dot(out, back) < 0.0f);
            ball = axis + DirectionOr(hasPassed ? back : out, engine::Up) * (limb.Radius + radius);
            isFree = false;
        }
        if (Head && Vec3::Distance(ball, *Head) < HeadRadius + radius) {
            ball = *Head + DirectionOr(ball - *Head, engine::Up) * (HeadRadius + radius);
            isFree = false;
        }
        if (isFree) break;
    }
    return ball;
}

void LimbFit::Hear(const gameplay::ContactResolvedEvent& touch) {
    _time.reset();
    _touch.reset();
    if (!touch.IsBodyContact && IsByLimb(touch.Record.Kind))
        _touch = {touch.Record.Team, touch.Record.Participants, touch.SimTime};
}

LimbFit::Touchers LimbFit::TouchersAt(float simTime) {
    if (_touch && simTime - _touch->SimTime >= AfterTouch) _touch.reset();
    if (_touch) {
        if (simTime - _touch->SimTime < -BeforeTouch) return {};
        return {_touch->Side, _touch->Athletes};
    }
    const auto& planned = _match.Ball().PlannedContact;
    if (planned && (IsByLimb(planned->Kind) || planned->Kind == ContactKind::Receive) &&
        planned->SimTime >= simTime - BeforeTouch && planned->SimTime <= simTime + BeforePlannedTouch) {
        _next = planned->Athlete;
        return {planned->Team, {&_next, 1}};
    }
    for (const gameplay::TeamSide side : gameplay::BothSides)
        if (const gameplay::Athlete* athlete = GroundToucher(_match.Team(side))) {
            _next = athlete->Id();
            return {side, {&_next, 1}};
        }
    return {};
}

Vec3 LimbFit::Correct(Vec3 ball, float radius, Vec3 came, float simTime) {
    if (_time && simTime < *_time - 0.001f) {
        // Time has been turned back.
        _touch.reset();
        _time.reset();
        _offset = {};
        return ball;
    }
    ReadBodies(TouchersAt(simTime));
    const Vec3 target = PushOut(ball, radius, came) - ball;

    const float now = _offset.Length(), wanted = target.Length();
    const bool turns = now >= 0.001f && wanted >= 0.001f && Vec3::Dot(_offset, target) <= TurnedPush * now * wanted;
    const float speed = !turns && wanted >= now ? GiveWaySpeed : ComeBackSpeed;
    _offset = engine::MoveTowards(_offset, target, speed * (_time ? std::max(0.0f, simTime - *_time) : FirstStep));
    _time = simTime;
    // On its way back it goes round a limb instead of through it, unless that has become too long a way.
    const Vec3 round = PushOut(ball + _offset, radius, came) - ball;
    if (round.Length() <= LongestDetour) _offset = round;
    FindTouched(ball + _offset, radius);
    return ball + _offset;
}

void LimbFit::ReadBodies(const Touchers& touchers) {
    _near = 0;
    for (const gameplay::AthleteId id : touchers.Athletes) {
        const AthletePresenter* athlete = _athletes.Find(touchers.Side, id);
        if (!athlete) continue;
        if (_near == _bodies.size()) _bodies.emplace_back();
        _bodies[_near++].Read(*athlete);
    }
}

void LimbFit::FindTouched(Vec3 ball, float radius) {
    _touched = nullptr;
    float nearest = TouchGap;
    for (std::size_t i = 0; i < _near; ++i) {
        const float gap = _bodies[i].Gap(ball, radius);
        if (gap >= nearest) continue;
        nearest = gap;
        _touched = _bodies[i].Athlete;
    }
}

Vec3 LimbFit::PushOut(Vec3 ball, float radius, Vec3 came) const {
    for (std::size_t i = 0; i < _near; ++i) ball = _bodies[i].PushOut(ball, radius, came);
    return ball;
}

} // namespace presentation
