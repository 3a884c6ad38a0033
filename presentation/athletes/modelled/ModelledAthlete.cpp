/*
 * Turns the state of an athlete in a frame into the pose of his modelled body. Step chooses a
 * clip, fills one sample request with the ball, the net and the partners, and has the adapter
 * sample it. The daze, the idle, the head, the net and the arms then work on that sampled pose, so
 * their order matters. Idle weights, the block's ball and the look weight are kept between frames
 * and move by the frame's time. BindServe reads the hands back from the body for the serve's
 * presentation.
 */
#include "presentation/athletes/modelled/ModelledAthlete.h"

#include <cmath>

#include "presentation/athletes/motion/BlockPairing.h"
#include "presentation/body/ServePresentation.h"
#include "presentation/imported_athlete/limbs/EasedArm.h"

using gameplay::ContactKind;
using Action = gameplay::AthleteActionKind;

namespace presentation {
namespace {

/// Seconds before and after a contact in which the arms are bent towards the ball.
constexpr float ContactWindow = 0.18f;
/// For which the own block is still seen.
constexpr float BlockFades = 0.5f;
/// Degrees a second from which on a standing body steps round.
constexpr float PivotSpeed = 8.0f;
/// The part of the way between ball and not looking that a head covers in a second.
constexpr float LookRate = 4.0f;
constexpr float NetGuardReach = 1.5f;
// Taken as the full length of a recovery: progress starts at 0 only if the match begins one with
// this much time remaining.
constexpr float LandingRecovery = 0.35f;
/// From the hand to the centre of the ball on it.
constexpr float BallOverHand = 0.16f;
constexpr Vec3 CourtAttention{0.0f, 1.0f, 0.0f};

// Gives 1 at the contact, 0.5 at 0.09 seconds to either side and 0 from 0.18 on.
float NearContact(float seconds) { return 1.0f - engine::Smoothstep(std::abs(seconds) / ContactWindow); }

bool IsBlow(ContactKind kind) {
    return kind == ContactKind::Serve || kind == ContactKind::Attack || kind == ContactKind::Tip;
}

/// Where both arms as one do not reach a blocked ball, the nearer hand goes on to it.
void StretchTo(const ImportedBody& body, Vec3 ball) {
    // `gap` measures from the palm to where it would rest on the ball. A gap of 0.15 moves the
    // hand by 0.06, so that 0.09 stays open; smaller gaps are left alone.
    constexpr float OnPalm = gameplay::CourtGeometry::BallRadius + 0.02f, Near = 0.09f;
    const auto gap = [&](bool left) { return Vec3::Distance(Palm::Seat(body, left, 0.0f), ball) - OnPalm; };
    const bool left = gap(true) < gap(false);
    if (gap(left) < Near) return;
    PushHand(body.Arm(left), (ball - Palm::Seat(body, left, 0.0f)).Normalized() * (gap(left) - Near));
}

/// How much harder than a runner's or passer's the arms may work.
float EffortOf(const SyncFrame& frame) {
    constexpr float Wild = 2.0f;
    const Action acting = frame.Acting();
    const bool calm = acting == Action::None || acting == Action::Receive || acting == Action::Set;
    return !calm || frame.FloorRecovery || frame.Athlete.IsAirborne() ? Wild : 1.0f;
}

// A recovery counts down, so its progress is turned round: with 0.07 of 0.35 seconds left it is
// 0.8.
float ProgressOf(const gameplay::Athlete& athlete) {
    if (athlete.Activity() != gameplay::AthleteActivity::Recovering) return athlete.ActionProgress();
    return 1.0f - athlete.RecoveryRemaining() / LandingRecovery;
}

// Asks whether the way still to go is a run at the speed he may use now. A travel cap of 0 means
// that there is none.
bool RunsAhead(const SyncFrame& frame) {
    if (frame.Social || frame.WalkHome > 0.0f) return false;
    const gameplay::Athlete& athlete = frame.Athlete;
    float speed = athlete.Attributes().Speed;
    if (athlete.TravelSpeedCap() > 0.0f) speed = std::min(speed, athlete.TravelSpeedCap());
    return IsRun(Vec3::HorizontalDistance(athlete.Position(), athlete.Target()), speed, athlete.Acceleration(),
                 athlete.Braking());
}

/// Negative before the touch for which the action runs. The ball has its own time, which the profile's only comes near.
float SinceTouch(const SyncFrame& frame) {
    // Of a touch between the last steps the match already tells when it is not yet seen.
    if (frame.InAction && frame.Contact.At >= frame.Time - frame.ActionTime - 0.001f) return frame.SinceContact;
    // The sign turns because the frame counts down to the contact, while the answer counts up
    // through 0.
    if (frame.Own) return -frame.UntilOwnContact();
    return frame.Action().Profile ? frame.ActionTime - frame.Action().Profile->Contact : 0.0f;
}

} // namespace

// `_body` is declared before `_clips` and so is already filled here. The library has to be read
// through the member, as the parameter has been moved from.
ModelledAthlete::ModelledAthlete(std::unique_ptr<ImportedAthleteAdapter> body, const CourtIdleKey& idleKey)
    : _body(std::move(body)), _clips(*_body->Body().Library, idleKey) {}

// Outside an action there is nothing to look up. The finish of an attack, where there is one, goes
// before the kind of the action.
bool ModelledAthlete::CanShow(const SyncFrame& frame) const {
    if (!frame.InAction) return true;
    const Action action = frame.AttackFinish.value_or(frame.Action().Kind());
    return _body->Body().Library->FindExact(ImportedAthleteLibrary::ActionMotion(action)) != nullptr;
}

BodyOnFloor ModelledAthlete::Lying() const {
    const ImportedBody& body = _body->Body();
    return {body.Hips.Position().Y - body.Ground().Y, _body->FloorHold()};
}

// Block clip and run-in are asked for the current action, so the height follows the same clips
// that draw the jump.
float ModelledAthlete::AirHeight(const SyncFrame& frame, float simulated) {
    return _jump.Height(frame, *_body, {_clips.BlockClip(frame.Action()), _runIn.Draws(frame.Action())}, simulated);
}

// Holds the last aim that the match committed to for this action. A decoy never gets one, since he
// strikes nothing.
std::optional<Vec3> ModelledAthlete::SwingAim(const SyncFrame& frame) {
    if (frame.Acting() != Action::Spike || frame.Athlete.DecoyJump || !frame.Match) return std::nullopt;
    // The match forgets it at the contact, while the body still turns out of the swing.
    std::optional<Vec3>& kept = _swingAim.Of(frame.Action());
    const gameplay::TeamSide side = frame.Team.Side();
    if (const auto aim = frame.Match->CommittedAttackAim(side, frame.Athlete.Id()))
        kept = gameplay::TeamSpace::OpponentCourtToWorld(side, aim->U, aim->V);
    return kept;
}

void ModelledAthlete::Step(const SyncFrame& frame, const engine::Node& rig, const AthleteFacing& facing,
                           const FigurePose& pose, bool missed) {
    // The choice comes first, because the request takes its motion, progress, block lead and idle
    // from it, and MeetBall needs to know whether the hands are free.
    const ClipChoice choice = _clips.Choose(frame, _body->Clips(), rig, facing.Chasing());
    SampleRequest request;
    request.Time = frame.Time;
    request.Motion = choice.Motion;
    request.Facing = rig.LocalRotation();
    request.Air = frame.Air;
    request.LocomotionVelocity = ClipChooser::TravelVelocity(frame);
    // A clip that knows its own progress goes before that of the match.
    request.ActionProgress = choice.Progress.value_or(ProgressOf(frame.Athlete));
    request.ReducedMotion = frame.ReducedMotion;
    // Who still gets up does not step round.
    request.Pivoting = frame.Pose == AthletePose::Ready && std::abs(facing.TurnSpeed()) > PivotSpeed && frame.Active &&
                       !frame.Social && _body->FloorHold() <= 0.0f;
    if (frame.InAction) {
        request.Action = &frame.Action();
        request.ActionElapsed = frame.ActionTime;
    }
    request.Targets = pose.Targets;
    request.BothHands = !frame.Shot || frame.Pose == AthletePose::Set;
    request.JumpServeOnPalm = frame.Match && frame.Tuning().JumpServeOwnAnchor;
    request.SwingAim = SwingAim(frame);
    MeetBall(frame, choice.HandsFree, request);
    std::optional<float> untilTouch = TouchBlock(frame, request);
    request.BlockPreLead = choice.BlockPreLead;
    request.RunAhead = RunsAhead(frame);
    // Must be read before the next line overwrites it: it tells of the last frame. A pass that was
    // prepared then and whose reception is no longer drawn is left slowly.
    request.LeaveSlowly = _preparedPass && !frame.DrawsReception;
    _preparedPass = frame.DrawsReception && !frame.InAction && frame.Touch && frame.Touch->Time < 0.0f;
    request.LeaveWithoutGetUp = missed;
    request.PersonalIdle = choice.Idle.OwnsPose;
    MindTheNet(frame, request);
    if (!frame.Social && !frame.ReducedMotion) _runIn.Step(frame, _body->Body(), request);
    request.Arms = _tip.Step(frame, *_body->Body().Library, request.Motion, SinceTouch(frame));

    // The request has to be complete here. What comes after changes the sampled pose and would be
    // lost if it ran earlier.
    _body->Sample(request);
    const bool lies = frame.Acting() == Action::KnockedDown && !frame.Social;
    _daze.Step(_body->Body(), lies ? std::optional(frame.ActionTime) : std::nullopt, frame.Time, frame.ReducedMotion);
    Look(frame, choice.Idle);
    // Comes after the idle and the head, which may have moved the body since it was sampled.
    _body->KeepOffTheNetLast();
    // The frame of the touch is the last one to reach for the ball.
    if (request.BlockTouch && untilTouch && *untilTouch > -0.5f * frame.Dt)
        StretchTo(_body->Body(), *request.BlockTouch);
    // The relative time is negative before the touch, so -0.1 becomes 0.1 seconds left. MeetBall
    // sets this time together with the ball, which is why it can be read unchecked.
    if (request.ContactBall && request.ContactWeight > 0.0f) untilTouch = -*request.ContactRelativeTime;
    // Runs last to smooth what all steps before it made of the arms. With 0.1 seconds left at 60
    // frames a second it spreads the way over 7 steps, the touch's own frame included; without a
    // time the arms just follow.
    _arms.Step(*_body, frame.Time, untilTouch, EffortOf(frame), NetRoom::ForArms(request));
}

// Decides which ball the hands go to and how strongly. A reach goes before a shot, and a shot
// before a touch that is only being prepared.
void ModelledAthlete::MeetBall(const SyncFrame& frame, bool handsFree, SampleRequest& request) const {
    if (frame.Social || handsFree) return;
    if (frame.Acting() == Action::Block) {
        // The action's time alone raises the arms. The ball that they meet is added by TouchBlock.
        request.BlockReach = true;
        request.ContactWeight = BlockArms(*frame.Action().Profile, frame.ActionTime);
        return;
    }
    if (frame.Reach) {
        request.ContactBall = frame.Reach;
        request.ContactRelativeTime = SinceTouch(frame);
    } else if (frame.Shot) {
        // Once a blow has landed, the true place and time of the contact replace the predicted
        // ones, so that the hand stays with the ball that was really struck.
        const bool struck = frame.InAction && frame.ContactInAction() && IsBlow(frame.Contact.Kind);
        request.ContactBall = struck ? frame.Contact.Position : frame.Shot->Ball;
        request.ContactRelativeTime = struck ? frame.SinceContact : frame.Shot->Time;
    } else if (frame.Touch) {
        // The clip gets ready for the ball, and the hands need not reach for it yet.
        request.ContactRelativeTime = frame.Touch->Time;
        return;
    }
    if (request.ContactRelativeTime) request.ContactWeight = NearContact(*request.ContactRelativeTime);
}

// Finds the ball that meets the block, either from the contact that happened or from a prediction,
// and eases the hands to it and away again.
std::optional<float> ModelledAthlete::TouchBlock(const SyncFrame& frame, SampleRequest& request) {
    if (frame.Acting() != Action::Block || frame.Social) return std::nullopt;
    std::optional<presentation::BlockTouch> touch;
    // The contact must belong to this very action and may lie ahead by as much as the frame lags.
    // It counts for half a second afterwards.
    const bool blocked = frame.Contact.Kind == ContactKind::Block && frame.SinceContact >= -frame.Lag - 0.001f &&
                         frame.SinceContact < BlockFades && frame.Contact.At >= frame.Time - frame.ActionTime - 0.001f;
    if (blocked)
        touch = {frame.Contact.At, frame.Contact.Position};
    else
        touch = PredictBlockTouch(frame, frame.Time, frame.Lag);

    BlockMeeting& meeting = _block.Of(frame.Action());
    float weight = 0.0f;
    if (touch) {
        // Since is set one frame back, so the notice is longer than the time left and the first
        // weight is small but not 0. A ball seen 0.1 seconds ahead at 60 frames a second starts at
        // about 0.06 and reaches 1 at the touch.
        if (!meeting.Ball) meeting.Since = frame.Time - frame.Dt;
        meeting.Ball = touch->Point;
        const float left = touch->SimTime - frame.Time, notice = touch->SimTime - meeting.Since;
        // A hard ball is known to come only just before it is there.
        weight = left > 0.0f ? engine::Smoothstep(1.0f - left / std::min(notice, ContactWindow)) : NearContact(left);
    }
    // The weight may rise at once but falls by no more than its whole in 0.18 seconds, so a
    // prediction that vanishes does not let the arms drop.
    meeting.Weight = std::max(weight, meeting.Weight - frame.Dt / ContactWindow);
    if (!meeting.Ball || meeting.Weight <= 0.0f) return std::nullopt;
    request.BlockTouch = meeting.Ball;
    request.BlockTouchWeight = meeting.Weight;
    // While the weight only fades there is a ball but no time, and the arms are not hurried to it.
    return touch ? std::optional(touch->SimTime - frame.Time) : std::nullopt;
}

// The net matters only within 1.5 metres of it to an active athlete of a match; otherwise the
// request keeps its defaults. Partners are passed on in either case.
void ModelledAthlete::MindTheNet(const SyncFrame& frame, SampleRequest& request) const {
    if (frame.Match && frame.Active && std::abs(frame.Athlete.Position().Z) <= NetGuardReach) {
        request.NetAcross = -gameplay::SignZ(frame.Team.Side());
        request.NetTop = frame.Match->Geometry().NetHeight();
        request.NetToFloor = frame.Acting() == Action::Block || frame.Athlete.Task() == gameplay::AthleteTask::Block;
    }
    const BlockPartners partners = FindPartners(frame, !frame.Active);
    for (std::size_t i = 0; i < request.Partners.size(); ++i) request.Partners[i] = {partners.At[i], partners.Away[i]};
}

// Both weights move by at most 4 a second, so a full change takes a quarter of a second.
void ModelledAthlete::EaseIdle(const CourtIdleFrame& wanted, float dt) {
    const auto ease = [&](double from, double to) {
        return static_cast<double>(
            engine::MoveTowards(static_cast<float>(from), static_cast<float>(to), LookRate * dt));
    };
    const bool gestures = wanted.OwnsPose && !wanted.Quiet;
    // A new gesture has to wait until the old one has faded to 0. Going from A to B, A keeps its
    // name and loses weight first, and B begins in a later frame.
    const bool goesOn = gestures && (wanted.Gesture == _idle.Gesture || _idle.GestureWeight <= 0.0);
    CourtIdleFrame next = wanted;
    next.Quiet = false;
    if (!goesOn) next.Gesture = _idle.Gesture;
    next.GestureWeight = ease(_idle.GestureWeight, goesOn ? wanted.GestureWeight : 0.0);
    next.AttentionIntensity = ease(_idle.AttentionIntensity, wanted.OwnsPose ? wanted.AttentionIntensity : 0.0);
    // The idle holds the pose until both weights are gone, or the body would snap out of a
    // half-done gesture.
    next.OwnsPose = wanted.OwnsPose || next.GestureWeight > 0.0 || next.AttentionIntensity > 0.0;
    _idle = next;
}

void ModelledAthlete::Look(const SyncFrame& frame, const CourtIdleFrame& idle) {
    EaseIdle(idle, frame.Dt);
    const float toNet = -gameplay::SignZ(frame.Team.Side());
    // `_lookWeight` is still that of the last frame. The idle gets its own point to attend to only
    // while the head does not follow the ball, so the two do not pull against each other.
    _body->ApplyCourtIdle(_idle, frame.Active ? engine::Forward * toNet : -engine::Right,
                          _lookWeight > 0.0f ? std::nullopt : std::optional(CourtAttention));

    // A server who stands and aims does not watch the ball; one who is still walking does.
    const bool serves = frame.IsServer() && frame.Athlete.Activity() != gameplay::AthleteActivity::Moving;
    const bool watches = frame.InPlay() || (frame.Phase() == gameplay::MatchPhase::ServeAim && !serves);
    const bool looks =
        frame.Match && watches && frame.Active && !frame.InAction && !frame.FloorRecovery && !frame.Social;
    _lookWeight = engine::MoveTowards(_lookWeight, looks ? 1.0f : 0.0f, LookRate * frame.Dt);
    // Called at weight 0 too, so that the head can be led back as the weight runs out.
    if (frame.Match) _body->LookAt(frame.Match->Ball().PositionAt(frame.Time), _lookWeight, frame.Dt);
}

// Needs a match, and a profile when a serve runs.
void ModelledAthlete::BindServe(const SyncFrame& frame) {
    const gameplay::AthleteAction& action = frame.Action();
    const Action serve = action.IsProtected() ? action.Kind() : Action::None;
    const ImportedBody& body = _body->Body();
    const Vec3 held = _body->Seats().HeldBallCentre(body, _body->Motion(), frame.Time);
    // Follows the held ball until the toss of a standing serve lets go, then stays at that last
    // place while the hand moves on.
    if (serve != Action::Serve || frame.ActionTime < action.Profile->TossRelease) _released = held;

    Vec3 hand = held - engine::Up * BallOverHand;
    Vec3 release = _released - engine::Up * BallOverHand;
    if (serve == Action::JumpServe) {
        // The hand passes from the seat of the held ball to the right hand as the hand-over goes
        // from 0 to 1.
        const float handOver = ServePresentation::JumpHandOver(*frame.Match, *action.Profile, frame.ActionTime);
        hand = Vec3::Lerp(hand, body.Arm(false)[2]->Position(), base::Clamp01(handOver));
        // The release of a jump serve is worked out from where the root is when the toss begins,
        // counted back from the contact, and not from the remembered place.
        const float tossed = action.Profile->Contact - ServePresentation::JumpTossFlight;
        release = BallSeats::JumpServeRelease(body, frame.Athlete.ServeRootAt(tossed));
    }
    ServePresentation::Bind(*frame.Match, hand, release);
}

} // namespace presentation
