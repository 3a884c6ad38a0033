/*
 * Works out, frame by frame, where the hands, feet and trunk of an athlete go, in the frame of its
 * rig. Step first asks which shot and which touch to show and notes them in the SyncFrame; only
 * then does it advance the run, which depends on the pose just chosen. A neutral stance is built
 * next. A shot takes its place, and touch, block, floor support and cheer change it in that order,
 * later ones writing over earlier ones. Ease then blends in from the pose shown before, and
 * PlaceJoints derives the remaining joints from the eased result.
 */
#include "presentation/athletes/figure/ProceduralPose.h"

#include "presentation/athletes/figure/AthleteSkeleton.h"
#include "presentation/athletes/motion/ActionExit.h"
#include "presentation/athletes/motion/BlockPairing.h"
#include "presentation/athletes/motion/DefenseMotion.h"

using engine::Smoothstep;
using gameplay::AthleteActionProfile;
using gameplay::AthleteActivity;
using gameplay::ContactKind;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

using Targets = AthleteShotMotion::Frame;

constexpr float StandingPelvis = 0.86f;
constexpr float SettingPelvis = 0.945f;
constexpr float SettingLean = 10.0f;
/// Metres from the pelvis up to the chest.
constexpr float StandingTrunk = 0.52f;
/// By which the body stands taller between rallies.
constexpr float CalmRise = 0.04f;
/// Hip to ankle, as far as a kneeling leg reaches back.
constexpr float KneelingLeg = 0.84f;

/// Seconds in which one motion passes into the next.
constexpr float EaseSeconds = 0.18f;
/// Seconds for which a touch is still seen, and for which one is prepared.
constexpr float ShotFades = 0.5f;
// Also the time before contact at which a held serve waits while the match has no contact time for
// it.
constexpr float ShotLead = 0.55f;
constexpr float PassFades = 0.45f;
constexpr float SetFades = 0.55f;
constexpr float TouchLead = 0.4f;

// Pointers to members let one loop treat both sides; Sign mirrors the sideways offsets, negative
// for the left.
struct SideOfBody {
    float Sign;
    Vec3 Targets::*Hand;
    Vec3 Targets::*Elbow;
    Vec3 Targets::*Foot;
};
// The order matters: PlaceJoints uses the index here as the index into Shoulders, Hips and Knees,
// where 0 is left.
constexpr std::array BodySides{SideOfBody{-1.0f, &Targets::LeftHand, &Targets::LeftElbow, &Targets::LeftFoot},
                               SideOfBody{1.0f, &Targets::RightHand, &Targets::RightElbow, &Targets::RightFoot}};

bool IsOneOf(ContactKind kind, std::initializer_list<ContactKind> kinds) {
    return std::find(kinds.begin(), kinds.end(), kind) != kinds.end();
}
bool IsPass(ContactKind kind) { return IsOneOf(kind, {ContactKind::Receive, ContactKind::Dig}); }
bool IsSetLike(ContactKind kind) {
    return IsOneOf(kind, {ContactKind::Set, ContactKind::EmergencySet, ContactKind::FreeBall, ContactKind::SafeReturn});
}
bool IsAttack(ContactKind kind) { return IsOneOf(kind, {ContactKind::Attack, ContactKind::Tip}); }

// ---- Shots

/// Why a shot or a touch is drawn.
enum Reason { Runs = 1, Held, Made, Planned };

struct Shot {
    // Ease compares this as a number. Reason starts at 1, so that 0 is free to mean no shot or no
    // touch.
    Reason Why;
    AthleteShotMotion::Frame Targets;
    AthletePose Pose;
    /// The ball in the world.
    DrawnTouch Ball;
};

// A serve keeps one pose throughout, while an attack changes from WindUp to Tip or Spike at time
// 0, the contact itself counting as struck.
AthletePose PoseOfShot(bool serve, float time, bool tip) {
    if (serve) return AthletePose::Serve;
    return time < 0.0f ? AthletePose::WindUp : tip ? AthletePose::Tip : AthletePose::Spike;
}

struct ShotMoment {
    Reason Why;
    bool Serve = false;
    bool Tip = false;
    float Time = 0.0f;
    /// The ball in the world, and where it goes.
    Vec3 Ball;
    Vec3 Outgoing{};
};

// Takes ball and direction in world space and turns them into the rig's frame for sampling, but
// hands the ball on in world space, as Shot wants it.
Shot ShotAt(const ShotMoment& at, const SyncFrame& frame, const engine::Node& rig) {
    return {at.Why,
            AthleteShotMotion::Sample(at.Serve, at.Time, rig.ToLocal(at.Ball), frame.Air, at.Tip,
                                      rig.DirectionToLocal(at.Outgoing)),
            PoseOfShot(at.Serve, at.Time, at.Tip),
            {at.Ball, at.Time}};
}

Shot RunningShot(const SyncFrame& frame, const engine::Node& rig) {
    const gameplay::AthleteAction& action = frame.Action();
    const bool serve = action.Kind() == Kind::Serve || action.Kind() == Kind::JumpServe;
    // The recorded contact serves once the ball was struck in this action, and also when no
    // planned air contact exists. A serve has its own point either way.
    Vec3 contact = frame.Contact.Position;
    if (serve)
        contact = frame.Athlete.ServeContactPoint();
    else if (!frame.ContactInAction() && action.AirContactFrame)
        contact = action.AirContactFrame->Point();
    // Before the ball is struck there is no direction to follow, so zero is passed.
    const Vec3 outgoing = frame.ContactInAction() ? rig.DirectionToLocal(frame.Contact.Outgoing) : Vec3{};
    // Negative before the contact: 0.3 s into an action with its contact at 0.5 s gives -0.2.
    const float time = frame.ActionTime - action.Profile->Contact;
    return {Runs,
            AthleteShotMotion::Sample(*action.Profile, frame.ActionTime, rig.ToLocal(contact), frame.Air, outgoing),
            PoseOfShot(serve, time, frame.AttackFinish.value_or(action.Kind()) == Kind::Tip),
            {contact, time}};
}

/// The body runs on already; what it touched is over.
bool LeftAction(const SyncFrame& frame) { return frame.Action().IsProtected() && !frame.InAction; }

/// The serve, spike or tip that runs, has just been made, or is about to begin.
std::optional<Shot> FindShot(const SyncFrame& frame, const engine::Node& rig) {
    // The order decides which shot wins: a running action, then a held serve, then a shot just
    // made, then a planned one.
    const Kind acting = frame.Acting();
    if (acting == Kind::Serve || acting == Kind::JumpServe || acting == Kind::Spike || acting == Kind::Tip)
        return RunningShot(frame, rig);

    if (frame.HoldsServe) {
        // In the rig's frame, a little right and ahead at reaching height. It goes through world
        // space because ShotAt expects a world point.
        const Vec3 ball{0.2f, frame.Athlete.Attributes().StandingReach + frame.Air, 0.3f};
        const auto contact = frame.Match->ServeContactTime();
        Shot shot = ShotAt({.Why = Held,
                            .Serve = true,
                            .Time = contact ? frame.Time - *contact : -ShotLead,
                            .Ball = rig.ToWorld(ball)},
                           frame, rig);
        // Comes after sampling, because it changes the sampled targets.
        AthleteShotMotion::HoldBall(shot.Targets);
        return shot;
    }
    const ContactKind last = frame.Contact.Kind;
    // A negative SinceContact fails here, as does an athlete who has left a protected action, so
    // that the old shot is not drawn over what follows.
    if (frame.SinceContact >= 0.0f && frame.SinceContact < ShotFades && !LeftAction(frame) &&
        (last == ContactKind::Serve || IsAttack(last)))
        return ShotAt({.Why = Made,
                       .Serve = last == ContactKind::Serve,
                       .Tip = last == ContactKind::Tip,
                       .Time = frame.SinceContact,
                       .Ball = frame.Contact.Position,
                       .Outgoing = frame.Contact.Outgoing},
                      frame, rig);

    // The time until contact is negated below, so 0.3 s before the ball the shot is sampled at
    // -0.3 and runs up to 0.
    if (frame.Own && IsAttack(frame.Own->Kind) && frame.UntilOwnContact() <= ShotLead) {
        const bool tip =
            frame.Match->CommittedShotKind(frame.Team.Side(), frame.Athlete.Id()) == gameplay::ShotKind::Tip;
        return ShotAt({.Why = Planned, .Tip = tip, .Time = -frame.UntilOwnContact(), .Ball = frame.Own->Point}, frame,
                      rig);
    }
    return std::nullopt;
}

// ---- Touches from the floor

/// A pass, a set or a free ball that the hands go to, or come from.
struct Touch {
    Reason Why;
    ContactKind Kind;
    /// From the contact.
    float Time;
    /// The ball's centre in the rig's frame, where it is known.
    std::optional<Vec3> Ball;
    /// Null for a touch outside an action.
    const AthleteActionProfile* Profile = nullptr;
};

std::optional<ContactKind> ContactOf(Kind action) {
    switch (action) {
        case Kind::Receive:
            return ContactKind::Receive;
        case Kind::Dig:
            return ContactKind::Dig;
        case Kind::Set:
            return ContactKind::Set;
        case Kind::EmergencySet:
            return ContactKind::EmergencySet;
        case Kind::FreeBall:
            return ContactKind::FreeBall;
        // Kinds that are not played from the floor with the hands give nothing, and FindTouch goes
        // on to past and planned contacts.
        default:
            return std::nullopt;
    }
}

/// The user decides when his first touch begins; a dive shows nothing before.
bool WaitsForTap(const SyncFrame& frame) {
    // Reads Own without a check, so the caller must have tested it first, as FindTouch does.
    const gameplay::PlannedContact& plan = *frame.Own;
    const bool dives = plan.RequiresDive || (plan.Stance && plan.Stance->Kind() == Kind::Dive);
    return dives && frame.Match->FirstTouchWaitsForTap(frame.Team.Side());
}

std::optional<Touch> FindTouch(const SyncFrame& frame, const engine::Node& rig) {
    const gameplay::AthleteAction& action = frame.Action();
    if (const auto kind = ContactOf(frame.Acting())) {
        // The ball is left open here: it is filled from the real contact, else from the planned
        // stance, and if neither exists ReachForBall uses a default point.
        Touch touch{Runs, *kind, frame.ActionTime - action.Profile->Contact, std::nullopt, action.Profile};
        if (frame.ContactInAction())
            touch.Ball = rig.ToLocal(frame.Contact.Position);
        else if (action.ContactStance)
            touch.Ball = rig.ToLocal(action.ContactStance->Point());
        return touch;
    }
    const ContactKind last = frame.Contact.Kind;
    // Sets linger longer than passes: 0.5 s after the contact a set is still shown, a pass no
    // longer.
    if (frame.SinceContact >= 0.0f && !LeftAction(frame) &&
        ((IsPass(last) && frame.SinceContact < PassFades) || (IsSetLike(last) && frame.SinceContact < SetFades)))
        return Touch{Made, last, frame.SinceContact, rig.ToLocal(frame.Contact.Position)};

    // With a made touch already returned above, the coming one shows only after the last has
    // faded.
    if (frame.Own && frame.UntilOwnContact() <= TouchLead &&
        ((IsPass(frame.Own->Kind) && !WaitsForTap(frame)) || IsSetLike(frame.Own->Kind)))
        return Touch{Planned, frame.Own->Kind, -frame.UntilOwnContact(), rig.ToLocal(frame.Own->Point)};
    return std::nullopt;
}

AthletePose PoseOfTouch(ContactKind kind) {
    switch (kind) {
        case ContactKind::Set:
            return AthletePose::Set;
        case ContactKind::EmergencySet:
            return AthletePose::Save;
        default:
            return AthletePose::FreeBall;
    }
}

/// How far the body goes down for a touch.
float SinkFor(ContactKind kind) {
    switch (kind) {
        case ContactKind::Set:
            return 0.05f;
        case ContactKind::EmergencySet:
            return 0.2f;
        case ContactKind::FreeBall:
        case ContactKind::SafeReturn:
            return 0.1f;
        // Receive and Dig end up here.
        default:
            return 0.13f;
    }
}

void ReachForBall(Targets& to, const Touch& touch) {
    const bool set = touch.Kind == ContactKind::Set;
    // Without a known ball the hands go to a point straight ahead, overhead for a set and at chest
    // height otherwise.
    Vec3 ball = touch.Ball.value_or(Vec3{0.0f, set ? 2.05f : 1.3f, 0.55f});
    // It is passed on the forearms, not with the fingers.
    if (IsPass(touch.Kind)) ball += Vec3{0.0f, -0.14f, 0.12f};
    for (const SideOfBody& side : BodySides) {
        // A reference into the targets: the hand as the stance or shot left it is the starting
        // point for the reach, so ReachForBall must run after those are in place.
        Vec3& hand = to.*side.Hand;
        Vec3 bend{side.Sign * (set ? 0.16f : 0.06f), -0.05f, 0.0f};
        if (IsPass(touch.Kind)) {
            hand = DefenseMotion::Hand(hand, ball, touch.Time, side.Sign, touch.Profile);
            bend = {side.Sign * 0.08f, -0.08f, 0.0f};
        } else {
            hand = DefenseMotion::IntentHand(hand, ball, touch.Time, side.Sign, touch.Kind, touch.Profile);
        }
        // The elbow is the midpoint of shoulder and hand, pushed outwards and down by the bend. It
        // has to follow the hand, which was moved just before.
        const Vec3 shoulder = to.Shoulder + engine::Right * (0.24f * side.Sign);
        to.*side.Elbow = (shoulder + hand) * 0.5f + bend;
    }
}

// ---- Standing, running, lying

/// How the trunk is held before anything else moves it.
struct Trunk {
    float Pelvis = StandingPelvis;
    /// From there up to the chest, and forward.
    float Height = StandingTrunk;
    float Lean = 0.0f;
    /// 0 standing, 1 on the floor.
    float Down = 0.0f;
};

Trunk TrunkOf(const SyncFrame& frame) {
    Trunk trunk;
    // At 0 the pelvis is at 0.25 m with the chest 0.13 m above and 0.52 m ahead; at 1 it is at
    // 0.82 m with the full 0.52 m of upright trunk.
    const float rise = base::Clamp01(frame.Rise);
    if (frame.FloorRecovery)
        trunk = {0.25f + 0.57f * rise, 0.13f + 0.39f * rise, 0.52f * (1.0f - rise), 1.0f};
    else if (frame.Athlete.Activity() == AthleteActivity::Recovering)
        trunk.Pelvis = 0.65f + 0.21f * (1.0f - base::Clamp01(frame.Athlete.RecoveryRemaining() / 0.35f));
    if (!frame.FloorAction) return trunk;

    // On the way down, the hips are timed by the landing and the trunk by the contact, so the
    // athlete can be bent over the ball before the hips are down. Both start from the standing
    // values, whatever the recovery above has set.
    const AthleteActionProfile& profile = *frame.Action().Profile;
    const float sunk = Fallen(frame.ActionTime, profile.Landing);
    const float bent = Fallen(frame.ActionTime, profile.Contact);
    return {base::Lerp(StandingPelvis, trunk.Pelvis, sunk), base::Lerp(StandingTrunk, trunk.Height, bent),
            trunk.Lean * bent, bent};
}

/// How far a swinging leg or arm is on its way, and how much of the pose is a run.
struct RunningStep {
    float Blend = 0.0f;
    float Phase = 0.0f;
    float Swing = 0.0f;
    /// Along the ground, in the rig's frame.
    Vec3 Way;
    /// 0 ready for the ball, 1 with hanging arms.
    float Calm = 0.0f;
};

Vec3 FootAt(const SyncFrame& frame, const Trunk& trunk, const RunningStep& run, float side) {
    // The sign of the side puts the two feet at opposite ends of the swing.
    const Vec3 swing = run.Way * (run.Swing * side);
    // Swing follows the sine of the phase and lift its cosine, so a foot is off the ground just
    // while it moves forward along Way, and at most 0.24 m high.
    const float lift = run.Blend * std::max(0.0f, side * std::cos(run.Phase)) * 0.24f;
    if (!frame.FloorRecovery) return {0.2f * side + swing.X, frame.Air + AthleteSkeleton::AnkleHeight + lift, swing.Z};

    const float rise = base::Clamp01(frame.Rise);
    const float ankle = AthleteSkeleton::AnkleHeight + 0.03f * (1.0f - rise) * trunk.Down;
    const float height = trunk.Pelvis - ankle;
    // Pythagoras with the leg as the long side: a pelvis 0.5 m above the ankle puts the foot 0.675
    // m back. The inner maximum keeps the root from a negative value once the pelvis is higher
    // than the leg is long.
    const float back = std::sqrt(std::max(0.0f, KneelingLeg * KneelingLeg - height * height));
    // The foot stays back until Rise is 0.65 and is then drawn under the hips: at 0.825 it is half
    // way, at 1 it has arrived.
    return {0.2f * side, ankle, -back * (1.0f - Smoothstep((rise - 0.65f) / 0.35f)) * trunk.Down};
}

// Offsets start at the chest, so to.Shoulder must be set before the call. The poses WindUp and Set
// ignore the run entirely.
void PlaceHands(Targets& to, const SyncFrame& frame, const RunningStep& run, const SideOfBody& side) {
    const Vec3 chest = to.Shoulder;
    const Vec3 shoulder = chest + engine::Right * (0.24f * side.Sign);
    const auto fromChest = [&](float out, float up, float ahead) { return chest + Vec3{out * side.Sign, up, ahead}; };
    Vec3& hand = to.*side.Hand;
    Vec3& elbow = to.*side.Elbow;
    if (frame.Pose == AthletePose::WindUp) {
        // The left hand points up in front while the right is drawn back behind the shoulder.
        hand = side.Sign < 0.0f ? fromChest(0.27f, 0.48f, 0.25f) : fromChest(0.27f, 0.32f, -0.3f);
        elbow = shoulder + Vec3{0.18f * side.Sign, 0.1f, -0.15f};
    } else if (frame.Pose == AthletePose::Set) {
        hand = fromChest(0.17f, 0.45f, 0.2f);
        elbow = (shoulder + hand) * 0.5f + engine::Right * (0.15f * side.Sign);
    } else {
        hand = fromChest(0.17f, -0.38f, 0.42f);
        elbow = (shoulder + hand) * 0.5f + Vec3{0.12f * side.Sign, -0.2f, -0.16f};
        // Has the sign of the foot on the same side, and is subtracted from the forward offsets
        // below, so each arm swings against its own leg.
        const float swing = run.Swing * side.Sign;
        hand = Vec3::Lerp(hand, fromChest(0.29f, -0.82f, 0.1f - 0.5f * swing), run.Calm);
        elbow = Vec3::Lerp(elbow, fromChest(0.36f, -0.3f, -0.22f), run.Calm);
        // Blended last, so at a full run blend the running arms replace both the ready and the
        // calm ones.
        hand = Vec3::Lerp(hand, fromChest(0.22f, -0.33f - 0.4f * swing, 0.25f - 0.46f * swing), run.Blend);
        elbow = Vec3::Lerp(elbow, fromChest(0.3f, -0.3f, -0.18f), run.Blend);
    }
}

Targets Neutral(const SyncFrame& frame, const RunningStep& run) {
    const Trunk trunk = TrunkOf(frame);
    Targets to;
    to.Pelvis = {0.0f, trunk.Pelvis + frame.Air, 0.0f};
    // Left out on the floor, where the height comes from Rise and should not be lifted.
    if (!frame.FloorRecovery) to.Pelvis.Y += CalmRise * run.Calm;
    to.Shoulder = to.Pelvis + Vec3{0.0f, trunk.Height, trunk.Lean + 0.12f * run.Blend};
    for (const SideOfBody& side : BodySides) {
        to.*side.Foot = FootAt(frame, trunk, run, side.Sign);
        PlaceHands(to, frame, run, side);
    }
    return to;
}

/// Under the ball, up on the toes.
void StretchForSet(Targets& to, float weight) {
    // Taken before the pelvis goes up, so that the trunk is turned without changing its length. At
    // a weight of 0.5 the pelvis rises by 0.0425 m and the trunk tilts by 5 degrees.
    const Vec3 trunk = to.Shoulder - to.Pelvis;
    to.Pelvis.Y += (SettingPelvis - StandingPelvis) * weight;
    to.Shoulder = to.Pelvis + engine::Quaternion::AngleAxis(SettingLean * weight, engine::Right) * trunk;
    to.ClavicleElevationDegrees = 7.0f * weight;
}

// ---- Block

float BlockWeight(const SyncFrame& frame) {
    // A block pose outside a block action has no clock to follow and is shown in full.
    if (frame.Acting() != Kind::Block) return 1.0f;
    const AthleteActionProfile& profile = *frame.Action().Profile;
    if (frame.ActionTime < profile.Takeoff) return Smoothstep(frame.ActionTime / profile.Takeoff);
    const float descent = profile.Release - profile.Landing;
    // From landing to release the hands come down again. A profile without time between the two
    // keeps them up, which also avoids dividing by zero.
    return descent > 0.0f ? 1.0f - Smoothstep((frame.ActionTime - profile.Landing) / descent) : 1.0f;
}

/// Ahead of the body, to where the hands meet the ball.
float DistanceToBlockPlane(const SyncFrame& frame, const engine::Node& rig) {
    const float plane = DefenseMotion::BlockPlaneZ(frame.Team.Side(), frame.Tuning());
    const float toNet = -gameplay::SignZ(frame.Team.Side());
    // The share of the forward direction that points at the net, 1 when facing it squarely.
    const float facing = rig.Forward().Z * toNet;
    const float distance = (plane - rig.Position().Z) * toNet;
    // Turns the distance to the net into one along the view: 0.3 m at a facing of 0.5 becomes 0.6
    // m. A body turned away, or past the plane, would give a huge or negative reach and gets a
    // fixed one.
    return facing > 0.2f && distance > 0.0f ? distance / facing : 0.44f;
}

void RaiseBlock(Targets& to, const SyncFrame& frame, const engine::Node& rig) {
    const float weight = BlockWeight(frame);
    const float top = DefenseMotion::BlockHandsTop(frame.Athlete.Attributes().StandingReach, frame.Air,
                                                   std::abs(rig.Position().Z), frame.Tuning());
    const float toPlane = DistanceToBlockPlane(frame, rig);
    for (const SideOfBody& side : BodySides) {
        Vec3& hand = to.*side.Hand;
        hand = Vec3::Lerp(hand, DefenseMotion::BlockFingertips(side.Sign, top, BlockHalfWidth(frame), toPlane), weight);
        const Vec3 shoulder = to.Shoulder + engine::Right * (0.24f * side.Sign);
        // With 0.55 m of room or less the elbows stay in, with 1 m they stick out by the full 0.22
        // m; 0.775 m gives half of that.
        const float room = base::Clamp01((BlockRoom(frame, rig, side.Sign) - 0.55f) / 0.45f);
        to.*side.Elbow = (shoulder + hand) * 0.5f + Vec3{0.22f * side.Sign * room, -0.06f, -0.08f};
    }
}

// ---- Hands on the floor, hands in the air

/// The hands carry the body, except while they reach for the ball.
void SupportOnFloor(Targets& to, const Targets& neutral, const SyncFrame& frame) {
    for (const SideOfBody& side : BodySides) {
        // Starts from the neutral hand, not from the current one, which a touch may have moved
        // towards the ball already.
        const Vec3 support = DefenseMotion::RecoveryHand(neutral.*side.Hand, side.Sign, frame.Rise);
        // At a ReachWeight of 1 the hand stays where the touch put it, at 0 it is on the support.
        to.*side.Hand = Vec3::Lerp(support, to.*side.Hand, base::Clamp01(frame.ReachWeight));
        to.*side.Elbow = (to.Shoulder + engine::Right * (0.24f * side.Sign) + to.*side.Hand) * 0.5f;
    }
}

/// How high the right hand is thrown up for a point, 0 to 1.
float Cheer(const SyncFrame& frame) {
    if (frame.ReducedMotion || !frame.Active || frame.InAction || frame.FloorRecovery || frame.Athlete.IsAirborne())
        return 0.0f;
    if (frame.Social && frame.Social->Solo) return 0.0f;
    // Half a sine wave, so the hand starts and ends at rest and is highest half way through.
    if (frame.Social && frame.Social->NativeMotion == ImportedMotion::Celebrate)
        return std::sin(base::Pi * frame.Social->Progress);
    // Outside a social scene the cheer lasts one second from CelebratedAt: 0.25 s in, it is at
    // 0.71.
    const float time = frame.Time - frame.CelebratedAt;
    return time >= 0.0f && time < 1.0f ? std::sin(base::Pi * time) : 0.0f;
}

void ThrowUpHand(Targets& to, float cheer) {
    const Vec3 shoulder = to.Shoulder + engine::Right * 0.24f;
    to.RightHand = Vec3::Lerp(to.RightHand, shoulder + Vec3{0.08f, 1.0f, 0.05f}, cheer);
    to.RightElbow = Vec3::Lerp(to.RightElbow, shoulder + Vec3{0.3f, 0.3f, 0.1f}, cheer);
}

/// Head, shoulders, hips and knees follow from the targets.
void PlaceJoints(FigurePose& pose, const SyncFrame& frame) {
    const Targets& to = pose.Targets;
    // Lying flat puts the head 0.1 m ahead of the chest; this goes back to nothing as the body
    // rises.
    const float ahead = frame.FloorRecovery ? 0.1f * (1.0f - base::Clamp01(frame.Rise)) : 0.0f;
    const auto turn = engine::Quaternion::AngleAxis(to.ChestYaw, engine::Up);
    pose.Head = to.Shoulder + Vec3{0.0f, 0.25f, ahead};
    for (std::size_t i = 0; i < BodySides.size(); ++i) {
        const float side = BodySides[i].Sign;
        // The shoulders turn with the chest, the hips below do not, which shows as a twist of the
        // trunk.
        pose.Shoulders[i] = to.Shoulder + turn * Vec3{0.24f * side, 0.0f, 0.0f};
        pose.Hips[i] = to.Pelvis + engine::Right * (0.13f * side);
        // Half way between hip centre and foot, then outwards and forwards, so a lowered pelvis
        // brings the knee down with it.
        pose.Knees[i] = (to.Pelvis + to.*BodySides[i].Foot) * 0.5f + Vec3{0.14f * side, 0.0f, 0.16f};
    }
}

} // namespace

/// Standing or running gives every joint a target; a shot replaces them all, and a touch, a block, a fall or a cheer
/// some of them. Whenever that changes, the body eases over.
const FigurePose& ProceduralPose::Step(SyncFrame& frame, const engine::Node& rig, const AthleteFacing& facing) {
    // Both searches come before StepRun, which reads the Pose and DrawsReception that are set from
    // their results.
    const std::optional<Shot> shot = FindShot(frame, rig);
    const std::optional<Touch> touch = FindTouch(frame, rig);
    frame.DrawsReception = touch && IsPass(touch->Kind);
    frame.DrawsSet = touch && IsSetLike(touch->Kind);
    if (shot) frame.Shot = shot->Ball;
    if (touch) frame.Touch = {touch->Ball ? std::optional(rig.ToWorld(*touch->Ball)) : std::nullopt, touch->Time};
    // Later lines win: a set or free ball overrides the pose of a shot, and a coming first ball
    // with a choice overrides both.
    if (shot) frame.Pose = shot->Pose;
    if (frame.DrawsSet) frame.Pose = PoseOfTouch(touch->Kind);
    if (frame.Own && frame.Own->IsFirstBallChoice && frame.UntilOwnContact() <= TouchLead)
        frame.Pose = AthletePose::Set;

    StepRun(frame, rig.Forward(), facing.Chasing());
    RunningStep run{0.0f, _stridePhase, 0.0f, rig.DirectionToLocal(frame.Velocity.Normalized()), Smoothstep(_calm)};
    if (frame.Pose == AthletePose::Run) {
        // Someone about to pass keeps the ready arms even while running, since PlaceHands blends
        // to running arms by this value.
        run.Blend = frame.DrawsReception ? 0.0f : _runBlend;
        // Up to 0.43 m each way at a full run, 0.22 m without the blend.
        if (!frame.ReducedMotion) run.Swing = (0.21f * run.Blend + 0.22f) * std::sin(_stridePhase);
    }

    const Targets neutral = Neutral(frame, run);
    Targets& to = _pose.Targets;
    to = shot ? shot->Targets : neutral;
    if (touch) {
        // In the air or on the floor the height is fixed by other things. Standing, pelvis and
        // chest sink together while the feet stay, so PlaceJoints bends the knees.
        const bool stands = !frame.FloorRecovery && !frame.Athlete.IsAirborne();
        const float lower = stands ? SinkFor(touch->Kind) * DefenseMotion::Weight(touch->Time) : 0.0f;
        to.Pelvis.Y -= lower;
        to.Shoulder.Y -= lower;
        // Must come before ReachForBall, which places the elbows from the shoulder that this
        // moves.
        if (frame.Acting() == Kind::Set || frame.Acting() == Kind::EmergencySet) StretchForSet(to, frame.ReachWeight);
        ReachForBall(to, *touch);
    }
    // Writes the hands after a touch, so a block wins where both are present.
    if (frame.Pose == AthletePose::Block) RaiseBlock(to, frame, rig);
    if (frame.FloorRecovery) SupportOnFloor(to, neutral, frame);
    if (const float cheer = Cheer(frame); cheer > 0.0f) ThrowUpHand(to, cheer);
    // What is compared to notice a new motion. For a shot the pose is held at Ready, because the
    // change from WindUp to Spike at the contact would otherwise start another ease in the middle
    // of the hit.
    Ease({shot ? shot->Why : 0, touch ? touch->Why : 0, frame.InAction ? frame.Action().Identity : 0,
          shot ? AthletePose::Ready : frame.Pose, frame.FloorRecovery,
          frame.Athlete.Activity() == AthleteActivity::Recovering},
         frame);

    // Only after Ease, so that head, hips and knees belong to the blended targets and not to the
    // raw ones.
    PlaceJoints(_pose, frame);
    _pose.PlantFeet = frame.Pose == AthletePose::Serve ||
                      (!frame.FloorRecovery && frame.Athlete.Activity() != AthleteActivity::Moving);
    return _pose;
}

void ProceduralPose::Ease(const Motion& motion, const SyncFrame& frame) {
    Targets& to = _pose.Targets;
    // After a jump back in time, or with no time passing, there is no sensible pose to come from,
    // so the new one shows at once.
    if (frame.ClockWentBack || frame.Dt <= 0.0f) {
        _restFor = 0.0f;
    } else if (motion != _motion) {
        // The offset from the new targets to the last shown pose. A hand last at 1.2 m with a new
        // target of 1.6 m leaves -0.4 m.
        for (const auto point : AthleteShotMotion::Points) _rest.*point = _last.*point - to.*point;
        _rest.ChestYaw = _last.ChestYaw - to.ChestYaw;
        _restFor = EaseSeconds;
    }
    _motion = motion;
    // Starts at 1, so the first frame of a motion shows the old pose exactly; after 0.09 s half
    // the offset is left. In the example above the hand is then at 1.4 m.
    const float left = Smoothstep(_restFor / EaseSeconds);
    for (const auto point : AthleteShotMotion::Points) to.*point += _rest.*point * left;
    to.ChestYaw += _rest.ChestYaw * left;
    _restFor = std::max(0.0f, _restFor - frame.Dt);
    // Stored with the offset added, so a change in the middle of an ease goes on from what was
    // seen and does not jump.
    _last = to;
}

void ProceduralPose::StepRun(const SyncFrame& frame, Vec3 forward, bool chasing) {
    const bool alert = frame.Active && (frame.InPlay() || frame.Phase() == gameplay::MatchPhase::ServeAim);
    // Two per second: arms drop or come up in half a second.
    _calm = engine::MoveTowards(_calm, alert ? 0.0f : 1.0f, 2.0f * frame.Dt);

    // Running is drawn only within about 32 degrees of straight ahead; moving sideways or
    // backwards keeps the ready stance.
    const bool ahead = chasing && Vec3::Dot(forward, frame.Velocity.Normalized()) > 0.85f;
    const bool runs = frame.Pose == AthletePose::Run && ahead && !frame.Athlete.IsAirborne() && !frame.DrawsReception &&
                      !frame.ReducedMotion && frame.Active;
    _runBlend = engine::MoveTowards(_runBlend, runs ? 1.0f : 0.0f, 7.0f * frame.Dt);

    // The stride drops the run at once when the pose changes, while _runBlend itself fades over
    // about a seventh of a second.
    const float blend = frame.Pose == AthletePose::Run && !frame.DrawsReception ? _runBlend : 0.0f;
    const float speed = base::Clamp01((frame.Velocity.Length() - 1.5f) / 4.5f);
    // From 1.2 m without a run to between 1.65 m and 2.6 m in a full run, depending on speed. At 3
    // m a second it is about 1.97 m.
    _pose.Stride = 1.2f + (0.95f * speed + 1.65f - 1.2f) * blend;
    // Driven by distance, not by time, so the steps fit the ground covered. A whole turn is one
    // stride, which must therefore be set first.
    _stridePhase += 2.0f * base::Pi * frame.Moved.Length() / _pose.Stride;
    // The feet, too, begin each run anew.
    if (frame.ClockWentBack || frame.Athlete.IsAirborne() || frame.Velocity.Length() <= AthleteSkeleton::SteppingSpeed)
        _stridePhase = 0.0f;
}

} // namespace presentation
