/*
 * Chooses the rotation in which an athlete is drawn. It first describes the frame to the facing
 * solver, then lets a heading held on the floor and a team interaction override the solver's
 * answer in that order. Each override is handed back to the solver, so that it goes on from the
 * heading that was drawn. The dive heading, floor heading and interaction yaw are kept from frame
 * to frame, so steps must follow the order of the frames.
 */
#include "presentation/athletes/motion/DrawnFacing.h"

#include <cmath>
#include <utility>

using gameplay::AthleteAction;
using gameplay::AthleteActivity;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

/// A diver has turned before he is down.
constexpr float DiveTurnShare = 0.33f;
constexpr float RiseHeadingLow = 0.45f;
constexpr float RiseHeadingUp = 0.8f;
constexpr float SocialWalkTurn = 720.0f;
constexpr float SocialTurn = 360.0f;
constexpr float Infinity = std::numeric_limits<float>::infinity();

Quaternion NetFacing(const SyncFrame& frame) {
    if (!frame.Active) return Quaternion::Yaw(-90.0f);
    return frame.Athlete.Side() == gameplay::TeamSide::Near ? Quaternion{} : Quaternion::Yaw(180.0f);
}

/// The posture of the touch that runs or comes next; null for none.
const gameplay::ContactStance* FacedStance(const SyncFrame& frame) {
    // A running action is asked alone: if it has no stance, the planned touch is not used in its
    // place.
    const auto* holder = frame.InAction ? &frame.Action().ContactStance : frame.Own ? &frame.Own->Stance : nullptr;
    return holder && *holder ? &**holder : nullptr;
}

const gameplay::AirContactFrame* FacedAirFrame(const SyncFrame& frame) {
    const auto* holder = frame.InAction ? &frame.Action().AirContactFrame : frame.Own ? &frame.Own->AirFrame : nullptr;
    return holder && *holder ? &**holder : nullptr;
}

/// The touch that is prepared is a pass or a dig.
bool PreparesPass(const SyncFrame& frame) {
    if (frame.InAction || !frame.Own || !frame.Own->Stance) return false;
    const Kind kind = frame.Own->Stance->Kind();
    return kind == Kind::Receive || kind == Kind::Dig || kind == Kind::FreeBall || kind == Kind::Dive;
}

} // namespace

Quaternion DrawnFacing::Step(const SyncFrame& frame, Quaternion rig, bool chases, std::optional<float> hips) {
    // On the first frame of a floor action the last drawn heading is noted, so a fall without any
    // dive travel still has one to keep.
    if (frame.FloorAction && frame.ActionTime <= frame.Dt + 1e-4f) _dive = rig;
    const AthleteFacing::Situation situation = Observe(frame, chases);
    const gameplay::ContactStance* stance = FacedStance(frame);
    rig = _facing.Step(situation);
    // Comes after Observe, which may set the pass facing that the pivot relies on, and after the
    // solver, because the pivot is measured from the turned figure.
    Pass.PassPivot(frame, stance, rig, frame.Dt);
    if (frame.Athlete.Activity() == AthleteActivity::Diving && engine::LengthSquared(situation.Travel) > 1e-6f)
        _dive = Quaternion::Look(situation.Travel);
    rig = HoldOnFloor(frame, rig, stance != nullptr, hips);
    return FollowInteraction(frame, rig, situation.NetFacing);
}

AthleteFacing::Situation DrawnFacing::Observe(const SyncFrame& frame, bool chases) {
    const gameplay::Athlete& athlete = frame.Athlete;
    const AthleteAction& action = frame.Action();
    const Vec3 position = athlete.Position();
    const bool walksHome = frame.WalkHome > 0.0f;
    const Kind acting = frame.Acting();

    AthleteFacing::Situation now;
    now.Dt = frame.Dt;
    now.Reset = frame.ClockWentBack;
    now.NetFacing = NetFacing(frame);
    now.Moving = athlete.Activity() == AthleteActivity::Moving || walksHome;
    now.Block = athlete.Task() == gameplay::AthleteTask::Block || acting == Kind::Block;
    now.Airborne = athlete.IsAirborne();

    const Vec3 step = (position - athlete.PreviousPosition()).Horizontal();
    // The match moves in fixed steps, so the last step is scaled to the frame: a frame half as
    // long gets half of the distance.
    now.Travel = frame.Social || walksHome ? frame.Moved : step * (frame.Dt / gameplay::GameplayClock::FixedStep);
    now.Remaining = walksHome ? frame.WalkHome : Vec3::HorizontalDistance(position, athlete.Target());
    now.ChaseDistance =
        walksHome ? (chases ? 0.0f : Infinity) : BackpedalChaseDistance(frame, now.NetFacing, !frame.Active);

    if (const gameplay::ContactStance* stance = FacedStance(frame))
        now.ContactForward = stance->Kind() == Kind::Receive && frame.Match
                                 ? Pass.PassFacing(frame, *stance, frame.Own, frame.Time)
                                 : stance->ContactForward();
    else if (const gameplay::AirContactFrame* air = FacedAirFrame(frame))
        now.ContactForward = air->ContactForward();

    const bool justTouched = frame.SinceContact >= 0.0f && frame.SinceContact < 0.5f;
    now.Contact = justTouched || frame.UntilOwnContact() <= 0.45f;
    // A touch made within the last half second takes the attention before the next one does.
    if (now.Contact)
        now.Attention = ((justTouched ? frame.Contact.Position : frame.Own->Point) - position).Horizontal();

    if ((acting == Kind::Dive || acting == Kind::Dig) && frame.ActionTime < action.Profile->Contact)
        now.SecondsToContact =
            (action.Profile->Contact - frame.ActionTime) * (acting == Kind::Dive ? DiveTurnShare : 1.0f);
    now.FinishTurn = acting == Kind::Dive;
    if (PreparesPass(frame)) now.SecondsToPass = frame.UntilOwnContact();
    now.HoldFocus = frame.InPlay() && frame.Active && !frame.Social;
    if (now.HoldFocus) now.Ball = frame.Match->Ball().PositionAt(frame.Time) - position;
    return now;
}

Quaternion DrawnFacing::HoldOnFloor(const SyncFrame& frame, Quaternion rig, bool hasStance, std::optional<float> hips) {
    const AthleteAction& action = frame.Action();
    // Stores this frame's state and yields the last one, which tells a fresh fall from a body that
    // was already down.
    const bool lay = std::exchange(_lies, frame.FloorRecovery);
    if (frame.FloorRecovery) {
        // A body does not turn where it lies, not even when its action ends before it is up.
        const bool falls = !lay || (frame.FloorAction && _heldFor != action.Identity);
        // With a stance the solver's heading stands and becomes the one to hold from here.
        if (!hasStance) _facing.Adopt(rig = falls ? _dive : _low);
        _heldFor = action.Identity;
        _low = rig;
    } else if (hips && _heldFor == action.Identity) {
        // Frees the heading gradually as the hips rise: held fully up to 0.45, by half at 0.625
        // and not at all from 0.8.
        const float low = 1.0f - base::Clamp01((*hips - RiseHeadingLow) / (RiseHeadingUp - RiseHeadingLow));
        if (low > 0.0f) _facing.Adopt(rig = Quaternion::Slerp(rig, _low, low));
    }
    if (!action.IsProtected()) _heldFor = -1;
    return rig;
}

Quaternion DrawnFacing::FollowInteraction(const SyncFrame& frame, Quaternion rig, Quaternion netFacing) {
    if (!frame.Social) {
        // Forgotten here so that the next interaction starts from the heading drawn at that time.
        _socialYaw.reset();
        return rig;
    }
    if (!_socialYaw) {
        _socialYaw = AthleteFacing::YawOf(rig);
        _socialWind = _facing.WindOf(rig, netFacing);
    }
    // Degrees for this frame: at 60 frames a second 12 while walking and 6 while standing.
    const float most = (frame.Social->Moving ? SocialWalkTurn : SocialTurn) * frame.Dt;
    const float wanted = AthleteFacing::Wrapped(*_socialYaw, AthleteFacing::YawOf(frame.Social->Facing));
    // Picks the way round with regard to how far the figure is already wound from the net, then
    // limits it to this frame's share.
    const float step = base::Clamp(AthleteFacing::Unwinding(_socialWind, wanted), -most, most);
    _socialWind = AthleteFacing::Wound(_socialWind + step);
    *_socialYaw += step;
    rig = Quaternion::Yaw(*_socialYaw);
    // Passes the winding on as well, so the solver knows it when the interaction ends.
    _facing.Adopt(rig, netFacing, _socialWind);
    return rig;
}

} // namespace presentation
