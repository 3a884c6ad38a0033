#include "presentation/imported_athlete/limbs/Reach.h"

#include <cmath>

#include "gameplay/core/CourtGeometry.h"
#include "presentation/imported_athlete/limbs/BallSeats.h"
#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::Quaternion;
using engine::Smoothstep;
using engine::Vec3;
using gameplay::CourtGeometry;
using Action = gameplay::AthleteActionKind;

namespace {

/// Metres by which the hips lean towards something out of reach, at most.
constexpr float MostLean = 0.24f;
constexpr float ReachSlack = 0.003f;
/// A leg that stands is no higher over the lower one, and one that must stretch by more cannot stand.
constexpr float StandsWithin = 0.02f;
constexpr float Overstretched = 0.01f;

/// Seconds after a touch in which the arms let go of the ball.
constexpr float LetGo = 0.18f;
constexpr float SwitchSeconds = 0.1f;
/// Seconds over which the speed of a clip's hands is evened out, and before a touch in which they go as they will at
/// it: a blow swings through.
constexpr float SpeedSettles = 0.03f;
constexpr float PassRunUp = 0.06f;
constexpr float BlowRunUp = 0.13f;
/// Shares of the arm's length by which a hand may leave its clip for the ball, and degrees for an arm that passes.
constexpr float StrikeReach = 0.33f;
constexpr float JumpServeReach = 0.37f;
constexpr float PassReach = 0.45f;
constexpr float PassingArmTurn = 40.0f;

/// The ball is drawn larger than it is; a palm that strikes it lies on the drawn one.
constexpr float DrawnBallRadius = 0.168f;

constexpr float MostCrouch = 0.16f;
/// By which a body that is still low rises to a ball over its head, at most.
constexpr float MostRise = 0.25f;
/// Height of a wrist whose hand lies flat.
constexpr float HandOnFloor = 0.008f;
constexpr float ForearmSkin = 0.045f;

/// Seconds from the touch to this frame; of two frames that are as near to it, the later one shows it.
float SinceShown(const BodyFrame& frame) {
    constexpr float AsNear = 1e-4f;
    return frame.SinceContact() - AsNear;
}

/// This frame is the nearest to the touch, or lies before it. The one after it goes on from there.
bool ShowsTouch(const BodyFrame& frame) { return SinceShown(frame) <= 0.5f * frame.Dt; }

/// This frame is the nearest to the touch.
bool ShowsNow(const BodyFrame& frame) { return std::abs(SinceShown(frame)) <= 0.5f * frame.Dt; }

/// By how much a target is out of an arm's reach.
float Missing(const Limb& arm, Vec3 target) {
    const Vec3 shoulder = arm[0]->Position(), elbow = arm[1]->Position();
    return Vec3::Distance(target, shoulder) - Vec3::Distance(shoulder, elbow) -
           Vec3::Distance(elbow, arm[2]->Position()) + ReachSlack;
}

/// The lean that brings a target within reach.
Vec3 LeanTo(const Limb& arm, Vec3 target, float weight) {
    const float lean = base::Clamp(Missing(arm, target), 0.0f, MostLean);
    return (target - arm[0]->Position()).Normalized() * (lean * weight);
}

/// Whether such a lean would lift the standing feet off the floor.
bool Overstretches(const ImportedBody& body, Vec3 lean) {
    const float floor = std::min(body.Foot(true).Position().Y, body.Foot(false).Position().Y);
    float least = std::numeric_limits<float>::infinity();
    for (const bool left : {true, false}) {
        const Limb leg = body.Leg(left);
        const Vec3 hip = leg[0]->Position(), knee = leg[1]->Position(), foot = leg[2]->Position();
        if (foot.Y > floor + StandsWithin) continue;
        least =
            std::min(least, Vec3::Distance(hip + lean, foot) - Vec3::Distance(hip, knee) - Vec3::Distance(knee, foot));
    }
    return least > Overstretched;
}

/// The hips as they rest, facing where they face now.
Quaternion UprightHips(const ImportedBody& body) {
    const Quaternion neutral = body.Hips.Parent()->Rotation() * body.NeutralHips;
    const auto across = [&](Vec3 axis) { return (neutral * axis).HorizontalLength(); };
    const Vec3 axis = across(engine::Right) > across(engine::Forward) ? engine::Right : engine::Forward;
    const Vec3 rests = (neutral * axis).Horizontal(), faces = (body.Hips.Rotation() * axis).Horizontal();
    return Quaternion::FromTo(rests, faces) * neutral;
}

float CrouchUnder(const Limb& arm, Vec3 ball) {
    const Vec3 elbow = arm[1]->Position(), forearm = arm[2]->Position() - elbow;
    const float along =
        base::Clamp(Vec3::Dot(forearm, ball - elbow) / std::max(engine::LengthSquared(forearm), 1e-6f), 0.0f, 0.8f);
    const float above = elbow.Y + forearm.Y * along - ball.Y;
    return base::Clamp(above + CourtGeometry::BallRadius + ForearmSkin, 0.0f, MostCrouch) *
           Smoothstep((above - 0.02f) / 0.08f);
}

} // namespace

Reach::Bend Reach::Bend::Of(const Arm& clip) {
    return {clip.Upper->LocalRotation() * clip.UpperLocal.Inverse(),
            clip.Lower->LocalRotation() * clip.LowerLocal.Inverse(), Vec3::Distance(clip.Hand->Position(), clip.Wrist)};
}

void Reach::Bend::Begin(const Arm& clip) const {
    clip.Upper->SetLocalRotation(Upper * clip.UpperLocal);
    clip.Lower->SetLocalRotation(Lower * clip.LowerLocal);
    clip.Hand->SetRotation(clip.HandWorld);
}

void Reach::Bend::Show(const Arm& clip, float weight) const {
    BoundedContactPose::ApplyOffset(clip, Upper, Lower, weight, weight * Distance);
}

Reach::Arm Reach::ArmOf(const ImportedBody& body, bool left) {
    const Limb arm = body.Arm(left);
    return BoundedContactPose::Capture(*arm[0], *arm[1], *arm[2], nullptr);
}

void Reach::Forget() {
    _hands = {};
    _air.reset();
    _switch.reset();
    _floor = {};
}

// ---- Towards a target

void Reach::ReachUp(const BodyFrame& frame) const {
    const ImportedBody& body = frame.Body;
    const float weight = frame.Ask.ContactWeight;
    const Limb arm = body.Arm(false);
    const Vec3 target = frame.ToWorld(frame.Ask.Targets.RightHand);
    if (Missing(arm, target) <= 0.0f || !Overstretches(body, LeanTo(arm, target, weight))) return;
    body.Hips.SetRotation(Quaternion::Slerp(body.Hips.Rotation(), UprightHips(body), weight));
    for (const auto& vertebra : body.Spine)
        vertebra.Bone.SetLocalRotation(Quaternion::Slerp(vertebra.Bone.LocalRotation(), vertebra.Neutral, weight));
    const float ankle = std::min(body.Foot(true).Position().Y, body.Foot(false).Position().Y);
    body.Move(engine::Up * (body.AnkleHeight() + frame.Ask.Air - ankle));
}

void Reach::ReachTargets(const BodyFrame& frame) const {
    const ImportedBody& body = frame.Body;
    const AthleteShotMotion::Frame& targets = frame.Ask.Targets;
    const float weight = frame.Ask.ContactWeight;
    const Footing feet = Footing::Of(body);
    const Vec3 right = frame.ToWorld(targets.RightHand), left = frame.ToWorld(targets.LeftHand);
    const auto lean = [&](bool isLeft, Vec3 target) {
        body.Hips.SetPosition(body.Hips.Position() + LeanTo(body.Arm(isLeft), target, weight));
    };
    lean(false, right);
    if (frame.Ask.BothHands) lean(true, left);
    SolveArm(body, false, right, frame.ToWorld(targets.RightElbow), weight);
    if (frame.Ask.BothHands) SolveArm(body, true, left, frame.ToWorld(targets.LeftElbow), weight);
    feet.Restore(body);
}

// ---- To the ball

SkinnedContactSurface& Reach::SurfaceOf(const ImportedBody& body) {
    using enum engine::HumanBone;
    if (!_surface)
        _surface = std::make_unique<SkinnedContactSurface>(
            body.Model.GetAllBelow<engine::SkinnedMeshRenderer>(),
            SkinnedContactSurface::Regions{body.Bone(LeftHand), body.Bone(RightHand), body.Bone(LeftLowerArm),
                                           body.Bone(RightLowerArm), body.Bone(RightMiddle3)});
    return *_surface;
}

Vec3 Reach::StrikeSeat(const ImportedBody& body, bool pads) {
    const auto palm = Palm::Of(body, false);
    if (!palm) return Palm::Seat(body, false, CourtGeometry::BallRadius);
    const engine::Node* fingertip = pads ? body.Bone(engine::HumanBone::RightMiddle3) : nullptr;
    const SkinnedContactSurface& skin = SurfaceOf(body);
    const float radius = pads ? CourtGeometry::BallRadius : DrawnBallRadius;
    Vec3 at = fingertip ? fingertip->Position() : palm->Centre;
    if (Vec3 near; skin.Closest(at + palm->Facing * 0.1f, false, false, near, pads ? Action::Tip : Action::Spike))
        at = near;
    Vec3 centre = at + palm->Facing * radius;
    // Bent fingers come nearer to the ball than the palm does.
    for (int i = 0; i < 2; ++i)
        if (Vec3 near; skin.Closest(centre, false, false, near, Action::Set))
            centre += (centre - near).Normalized() * (radius - Vec3::Distance(centre, near));
    return centre;
}

void Reach::Touch(const BodyFrame& frame, Vec3 ball, Action kind, float weight, BoundedContactPose::Limits limits) {
    const bool palm =
        kind == Action::Spike || kind == Action::Serve || (kind == Action::JumpServe && frame.Ask.JumpServeOnPalm);
    if (palm || kind == Action::Tip)
        limits.StrikeSeat = [this, &frame, pads = !palm] { return StrikeSeat(frame.Body, pads); };
    limits.PlatformReach = true;
    limits.LowestHand = frame.Body.Ground().Y + HandOnFloor;
    Arm left = ArmOf(frame.Body, true), right = ArmOf(frame.Body, false);
    // Begun with the bend of the last frame, the search ends near it.
    if (_floor.Arms && frame.Ask.Action && _floor.Action == frame.Ask.Action->Identity) {
        (*_floor.Arms)[0].Begin(left);
        (*_floor.Arms)[1].Begin(right);
    }
    BoundedContactPose::Apply(SurfaceOf(frame.Body), left, right, ball, kind, weight, limits);
}

void Reach::LeaveAir(const BodyFrame& /*frame*/) {
    _air.reset();
    _switch.reset();
}

Vec3 Reach::OnTheWay(const BodyFrame& frame, Vec3 hands, float runUp) {
    const std::int64_t action = frame.Ask.Action->Identity;
    const bool known = _hands.Action == action && frame.Dt > 0.0f && frame.Time - _hands.Time < 1.5f * frame.Dt;
    const Vec3 speed =
        known ? Vec3::Lerp(_hands.Speed, (hands - _hands.At) / frame.Dt, 1.0f - std::exp(-frame.Dt / SpeedSettles))
              : Vec3{};
    _hands = {action, frame.Time, hands, speed};
    if (ShowsNow(frame) || !known) return *frame.Ask.ContactBall;
    // In whole frames, since one of them shows the touch itself.
    const float until = frame.Dt * std::max(1.0f, std::round(-frame.SinceContact() / frame.Dt));
    return *frame.Ask.ContactBall - speed * (until / (1.0f + until / runUp));
}

void Reach::MeetInTheAir(const BodyFrame& frame) {
    const float since = frame.SinceContact();
    const Arm clip = ArmOf(frame.Body, false);
    if (!ShowsTouch(frame)) {
        if (_air) _air->Arm.Show(clip, 1.0f - Smoothstep(since / LetGo));
        return;
    }
    const Action kind = frame.ArmsTip() ? Action::Tip : frame.Action();
    if (_air && _air->Kind != kind) _switch = Switch{_air->Arm, frame.Time};
    Touch(frame, OnTheWay(frame, clip.Wrist, BlowRunUp), kind, frame.Ask.ContactWeight,
          {.OneArm = kind == Action::JumpServe ? JumpServeReach : StrikeReach});
    if (_switch) {
        const float done = std::min(frame.FadeIn, Smoothstep((frame.Time - _switch->Since) / SwitchSeconds));
        const Bend now = Bend::Of(clip);
        BoundedContactPose::ApplyOffset(clip, Quaternion::Slerp(_switch->From.Upper, now.Upper, done),
                                        Quaternion::Slerp(_switch->From.Lower, now.Lower, done), 1.0f,
                                        std::numeric_limits<float>::infinity());
        if (done >= 1.0f) _switch.reset();
    }
    _air = AirTouch{kind, Bend::Of(clip)};
}

void Reach::MeetOnTheFloor(const BodyFrame& frame) {
    const gameplay::AthleteAction& action = *frame.Ask.Action;
    const float since = frame.SinceContact();
    if (_floor.Action != action.Identity) _floor = {action.Identity};
    const float left = 1.0f - Smoothstep(since / LetGo);
    const bool fading = !ShowsTouch(frame) && _floor.Arms;
    const auto& stance = action.ContactStance;
    const bool platform = stance && stance->Platform();
    if (platform) CrouchFor(frame, fading, left);
    if (action.Kind() == Action::Set || action.Kind() == Action::EmergencySet) RiseFor(frame, fading, left);

    const std::array clip{ArmOf(frame.Body, true), ArmOf(frame.Body, false)};
    if (fading) {
        for (std::size_t i = 0; i < clip.size(); ++i) (*_floor.Arms)[i].Show(clip[i], left);
        return;
    }
    Touch(frame, OnTheWay(frame, (clip[0].Wrist + clip[1].Wrist) * 0.5f, PassRunUp),
          platform ? Action::Receive : action.Kind(), frame.Ask.ContactWeight,
          {.RightHand = stance && (stance->Lunge() > 0 || stance->Pancake()),
           .OneArm = PassReach,
           .UpperArmCap = PassingArmTurn});
    if (ShowsTouch(frame)) _floor.Arms = std::array{Bend::Of(clip[0]), Bend::Of(clip[1])};
}

/// Somebody who has just run there stands lower than his clip.
void Reach::RiseFor(const BodyFrame& frame, bool fading, float left) {
    const ImportedBody& body = frame.Body;
    const MotionRecord& motion = *frame.Playing;
    float rise = _floor.Rise * left;
    if (!fading) {
        const BodySupport& support = body.Support(motion);
        const float stands =
            (support.RootOffset.At(motion.ContactTime) + support.HipHeight.At(motion.ContactTime)) * body.ReachScale;
        const float missing = stands - (body.Hips.Position().Y - body.Ground().Y);
        rise = base::Clamp(missing, 0.0f, MostRise) * frame.Ask.ContactWeight;
        if (ShowsTouch(frame)) _floor.Rise = rise;
    }
    if (rise <= 0.0005f) return;
    const Footing feet = Footing::Of(body);
    body.Move(engine::Up * rise);
    feet.Restore(body);
}

void Reach::CrouchFor(const BodyFrame& frame, bool fading, float left) {
    const ImportedBody& body = frame.Body;
    float crouch = _floor.Crouch * left;
    if (!fading) {
        const Vec3 ball = *frame.Ask.ContactBall;
        crouch =
            std::max(CrouchUnder(body.Arm(true), ball), CrouchUnder(body.Arm(false), ball)) * frame.Ask.ContactWeight;
        if (ShowsTouch(frame)) _floor.Crouch = crouch;
    }
    if (crouch <= 0.0005f) return;
    const Footing feet = Footing::Of(body);
    body.Move(engine::Up * -crouch);
    feet.Restore(body);
}

} // namespace presentation
