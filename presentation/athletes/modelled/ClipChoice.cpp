/*
 * Turns one athlete's frame into the clip that his body plays, by a chain of rules in which a
 * later one may overwrite what an earlier one chose. Choose runs the chain: pose and dig first,
 * then travel, attack and fall as a bare motion, then net, idling, bench, serve, team scene and
 * block on a ClipChoice that also carries progress and free hands. Has and Or let several clips
 * fall back to another when the library lacks them. The dig, the block, the steps and the
 * start-stop state are kept between frames, so a chooser serves one athlete and expects his frames
 * in order.
 */
#include "presentation/athletes/modelled/ClipChoice.h"

#include <cmath>

#include "presentation/athletes/modelled/Knockdown.h"
#include "presentation/athletes/motion/BlockPairing.h"
#include "presentation/athletes/motion/StandingDig.h"
#include "presentation/imported_athlete/MotionChoice.h"

using gameplay::AthleteActivity;
using gameplay::ContactKind;
using gameplay::ContactStance;
using gameplay::MatchPhase;
using Action = gameplay::AthleteActionKind;

namespace presentation {

using enum ImportedMotion;

namespace {

/// m/s below which somebody stands.
constexpr float Standing = 0.05f;
/// Seconds for which a pass is still seen, and for which an attack is prepared.
constexpr float PassFades = 0.45f;
// Compared with the time until his own contact: at 0.5 s a planned tip already shows, at 0.6 s it
// does not yet.
constexpr float AttackLead = 0.55f;

/// Distance to the net at which a blocker waits in his posture, and how fast he has to go aside to step.
constexpr float BlockPostureDepth = 1.2f;
constexpr float BlockStepSpeed = 0.4f;

/// Who sits on the bench jumps up a little after his neighbour.
constexpr float BenchSpread = 0.13f;

// Height is left out, so somebody who rises straight up has a pace of zero.
float Pace(const SyncFrame& frame) { return frame.Athlete.Velocity().HorizontalLength(); }

/// Nothing but his legs moves the athlete.
bool IsFree(const SyncFrame& frame) {
    return !frame.InAction && !frame.Athlete.IsAirborne() && !frame.DrawsReception && !frame.DrawsSet && !frame.Shot &&
           !frame.FloorRecovery;
}

// Outside play a ready pose is enough, whatever the pace. Otherwise the frame has to be inactive
// and the athlete practically still.
bool StandsIdle(const SyncFrame& frame) {
    return (frame.Pose == AthletePose::Ready && !frame.InPlay()) || (!frame.Active && Pace(frame) < Standing);
}

// Null without a contact of his own or without a stance for it. The pointer leads into what the
// frame holds, so it must not be kept beyond the frame.
const ContactStance* PlannedStance(const SyncFrame& frame) {
    return frame.Own && frame.Own->Stance ? &*frame.Own->Stance : nullptr;
}

ImportedMotion IdleMotion(IdlePosture posture) {
    switch (posture) {
        case IdlePosture::Ready:
            return Ready;
        case IdlePosture::Relaxed:
            return IdleRelaxed;
        case IdlePosture::Recovery:
            return IdleRest;
        default:
            return Idle;
    }
}

} // namespace

// The library is held by reference, here and in the step chooser, so it has to outlive this
// object.
ClipChooser::ClipChooser(const ImportedAthleteLibrary& library, const CourtIdleKey& idleKey)
    : _library(library),
      _idleKey(idleKey),
      _stepFor([&library](float metres, bool right) { return library.BlockStepFor(metres, right); }) {}

Vec3 ClipChooser::TravelVelocity(const SyncFrame& frame) {
    return frame.Social || frame.WalkHome > 0.0f ? frame.Velocity : frame.Athlete.Velocity().Horizontal();
}

ClipChoice ClipChooser::Choose(const SyncFrame& frame, const ClipPlayback& playing, const engine::Node& rig,
                               bool chasing) {
    // ForPose runs first and also notes which kind of pass was last; ForDig then refines its
    // result.
    ImportedMotion motion = ForDig(frame, rig, ForPose(frame, rig));
    // The threshold is on the square, so a move shorter than 0.001 keeps the pose's clip instead
    // of picking a direction out of noise.
    if (IsFree(frame) && engine::LengthSquared(frame.Moved) > 1e-6f)
        motion = playing.HeldTravelMotion(rig.DirectionToLocal(TravelVelocity(frame)), chasing, frame.Time);
    if (motion == Walk && frame.UnderThreat) motion = Forward;
    // The fall is asked after the attack, so a knock-down or a pancake wins over a tip or a spike.
    motion = ForFall(frame, ForAttack(frame, motion));
    if (StandsIdle(frame) && !frame.InAction) motion = Idle;

    ClipChoice choice{StartAndStop(frame, motion)};
    AtTheNet(frame, rig, choice);
    StandAbout(frame, choice);
    CheerFromBench(frame, choice);
    // Until the serve has a contact time the server waits with the ball. Even ids take the other
    // idle if the library has it: id 4 may, id 5 keeps the plain one.
    if (frame.HoldsServe && !frame.Match->ServeContactTime()) {
        choice.Motion = frame.Athlete.Id().Value % 2 == 0 ? Or(ServeIdleOther, ServeIdle) : ServeIdle;
        choice.HandsFree = true;
    }
    // Comes after the idle, bench and serve rules because a team scene replaces all of their
    // motions.
    WithTheTeam(frame, playing, rig, choice);
    if (!frame.Social && !frame.InAction && !frame.Athlete.IsAirborne() && !frame.ReducedMotion) {
        choice.BlockPreLead = BlockPreLead(frame, frame.Time);
        if (choice.BlockPreLead) choice.Motion = Block;
    }
    // Has to stay last: only a motion that is still the plain block is exchanged for the clip
    // fixed for this action.
    if (!frame.Social && frame.Acting() == Action::Block && choice.Motion == Block) choice.Motion = ForBlock(frame);
    return choice;
}

// ---- The ball

ImportedMotion ClipChooser::ForPose(const SyncFrame& frame, const engine::Node& rig) {
    const Action acting = frame.Acting();
    // Kept beyond the action, since the contact is still shown for a while after it and its kind
    // alone does not settle the clip.
    if (acting == Action::Receive || acting == Action::Dig) _passedLow = acting == Action::Dig;

    // A touch 0.3 s ago still counts, one 0.5 s ago does not. A protected action that is no longer
    // under way hides it too.
    const bool passed = frame.SinceContact >= 0.0f && frame.SinceContact < PassFades &&
                        (frame.Contact.Kind == ContactKind::Receive || frame.Contact.Kind == ContactKind::Dig) &&
                        (frame.InAction || !frame.Action().IsProtected());
    ContactKind kind = frame.Planned ? frame.Planned->Kind : ContactKind::Receive;
    // A contact that is reported as a dig is drawn as a reception if the athlete's last passing
    // action was a reception.
    if (passed) kind = frame.Contact.Kind == ContactKind::Dig && _passedLow ? ContactKind::Dig : ContactKind::Receive;
    // A protected jump serve counts as airborne from its run-up on, while the feet are still on
    // the floor.
    const bool airborne =
        frame.Athlete.IsAirborne() || (frame.Action().IsProtected() && frame.Action().Kind() == Action::JumpServe);
    return MotionChoice::Choose(frame.Pose, rig.DirectionToLocal(frame.Moved), passed || frame.DrawsReception, kind,
                                airborne);
}

ImportedMotion ClipChooser::ForDig(const SyncFrame& frame, const engine::Node& rig, ImportedMotion motion) {
    const bool digs = frame.Acting() == Action::Dig;
    const ContactStance* planned = PlannedStance(frame);
    // Before the action begins, the planned stance corrects a pose that says dig. Only a stance
    // that really is a dig goes on to the choice below.
    if (motion == Dig && !digs && planned) {
        switch (planned->Kind()) {
            case Action::Receive:
            case Action::FreeBall:
                return Receive;
            case Action::Dive:
                return planned->Pancake() ? Or(Pancake, Dive) : Dive;
            case Action::Dig:
                break;
            default:
                return motion;
        }
    }
    if (motion != Dig && !digs) return motion;

    // The running action names its own segment; before it the ball's current one is used, so plan
    // and action of the same flight share one choice.
    const std::int32_t segment = digs          ? frame.Action().SegmentId
                                 : frame.Match ? frame.Match->Ball().CurrentSegmentId()
                                               : 0;
    const ContactStance* stance = digs && frame.Action().ContactStance ? &*frame.Action().ContactStance : planned;
    // Chosen once for each segment, so the clip does not switch while the stance is still being
    // adjusted. Without a stance the previous choice stays.
    if (stance && _digSegment != segment) {
        _digSegment = segment;
        _dig = DigClip(*stance, rig);
    }
    return _dig;
}

ImportedMotion ClipChooser::DigClip(const ContactStance& stance, const engine::Node& rig) const {
    // A platform stance tries the step for its stand, then the general platform clip. If neither
    // is there, it goes on to the lunge and the sideways offset like any other dig.
    if (stance.Platform()) {
        const ImportedMotion step = StandingDigMotion(stance.Stand());
        if (step != Dig && Has(step)) return step;
        if (Has(DigPlatform)) return DigPlatform;
    }
    if (const std::int32_t lunge = stance.Lunge(); lunge != 0)
        if (const ImportedMotion own = lunge < 0 ? DigLeft : DigRight; Has(own)) return own;
    // A contact direction shorter than 0.01 cannot be normalized reliably, so the body's own
    // facing stands in.
    const Vec3 forward =
        engine::LengthSquared(stance.ContactForward()) > 1e-4f ? stance.ContactForward().Normalized() : rig.Forward();
    // The dot product leaves only how far the ball is met to the side of the planned root: a point
    // straight ahead gives 0, however far away.
    return _library.DigFor(Vec3::Dot(stance.Point() - stance.RootTarget(), Vec3::Cross(engine::Up, forward)));
}

ImportedMotion ClipChooser::ForAttack(const SyncFrame& frame, ImportedMotion motion) const {
    const bool spikes = frame.Acting() == Action::Spike;
    if (frame.InAction && frame.AttackFinish == Action::Tip && !spikes) motion = Tip;
    if (!frame.InAction && frame.Own && frame.UntilOwnContact() <= AttackLead) {
        const gameplay::TeamSide side = frame.Team.Side();
        // A first ball that may still be passed counts as an attack only once the side has
        // committed to spiking it.
        const bool attacks = frame.Own->Kind == ContactKind::Attack ||
                             (frame.Own->IsFirstBallChoice && frame.Match->FirstBallSpikeCommitted(side));
        if (attacks && frame.Match->CommittedShotKind(side, frame.Athlete.Id()) == gameplay::ShotKind::Tip)
            motion = Tip;
    }
    if (!spikes) return motion;
    if (frame.Athlete.DecoyJump) return Or(FakeJump, motion);
    // The body stays on the spiker's clip even when the motion so far says tip.
    return motion == Tip ? Spike : motion;
}

ImportedMotion ClipChooser::ForFall(const SyncFrame& frame, ImportedMotion motion) const {
    const gameplay::AthleteAction& action = frame.Action();
    // The stance is read from the action, not from the plan, because the dive is already under
    // way.
    if (frame.Acting() == Action::Dive && action.ContactStance && action.ContactStance->Pancake())
        return Or(Pancake, motion);
    if (frame.Acting() == Action::KnockedDown && !frame.Social)
        return KnockdownMotion(_library, frame.Athlete.Id(), action, frame.ActionTime);
    return motion;
}

// ---- The way

ImportedMotion ClipChooser::StartAndStop(const SyncFrame& frame, ImportedMotion motion) {
    // Whenever something other than his legs moves him, or time runs backwards, the remembered
    // start or stop is stale and has to go.
    if (!frame.Active || !IsFree(frame) || frame.ClockWentBack) {
        _startStop.Clear();
        return motion;
    }
    const gameplay::Athlete& athlete = frame.Athlete;
    const bool walksHome = frame.WalkHome > 0.0f;
    // On the walk home the remaining distance comes with the frame; the simulated target says
    // nothing about that way. The speed below is switched along with it.
    const float left = walksHome ? frame.WalkHome : Vec3::HorizontalDistance(athlete.Position(), athlete.Target());
    return _startStop.Step(motion, frame.Time, {walksHome ? frame.Velocity.Length() : Pace(frame), left});
}

void ClipChooser::AtTheNet(const SyncFrame& frame, const engine::Node& rig, ClipChoice& choice) {
    const gameplay::Athlete& athlete = frame.Athlete;
    const bool blocks =
        athlete.Task() == gameplay::AthleteTask::Block && std::abs(athlete.Position().Z) <= BlockPostureDepth;
    // Steps are dropped as soon as he leaves the net, acts or joins a scene, so that an old phrase
    // is not resumed later.
    if (!IsFree(frame) || frame.Social || !blocks) return _steps.Clear();
    // The shuffle that bridges a pause would let his hands sink for a moment.
    const bool stands = MotionChoice::IsTravel(choice.Motion) && Pace(frame) < Standing && !_steps.Phrase();
    if (choice.Motion == Ready || stands) choice.Motion = Or(BlockPosture, choice.Motion);

    const Vec3 velocity = rig.DirectionToLocal(athlete.Velocity().Horizontal());
    // Sideways speed has to exceed one and a half times the other. With 0.9 m/s aside, 0.5 m/s
    // towards the net still shuffles (0.75), 0.7 m/s does not (1.05).
    const bool shuffles = MotionChoice::IsTravel(choice.Motion) && velocity.Length() > BlockStepSpeed &&
                          std::abs(velocity.X) > 1.5f * std::abs(velocity.Z);
    float progress = 0.0f;
    if (shuffles) {
        const bool right = velocity.X > 0.0f;
        // The direction is turned to the side of the step, so that both sides measure their way as
        // positive.
        progress = _steps.Along(right, _stepFor, frame.Root, rig.Right() * (right ? 1.0f : -1.0f),
                                (athlete.Target() - frame.Root).Horizontal());
    } else if (!_steps.Slowing(frame.Root, athlete.Velocity(), progress)) {
        return;
    }
    // There may be no step that suits the distance; the travel clip or posture chosen before then
    // stays.
    if (!_steps.Phrase()) return;
    choice.Motion = *_steps.Phrase();
    choice.Progress = progress;
}

// ---- Between the rallies

void ClipChooser::StandAbout(const SyncFrame& frame, ClipChoice& choice) const {
    const bool owns = IsFree(frame) && !frame.Social && Pace(frame) < Standing && !frame.HoldsServe &&
                      frame.Athlete.Activity() != AthleteActivity::Recovering && StandsIdle(frame);
    if (!owns) return;
    const bool serves = frame.IsServer() && frame.Athlete.Activity() != AthleteActivity::Moving;
    // While the serve is aimed everybody but the server counts as in play; a server who is still
    // moving is treated like the others.
    const bool inPlay = frame.Active && frame.Phase() == MatchPhase::ServeAim && !serves;
    choice.Idle = CourtIdleDirector::Sample(_idleKey, inPlay, true, frame.ReducedMotion,
                                            static_cast<double>(std::max(0.0f, frame.Time)));
    // The sampled idle is kept in the choice even if the library has no clip for its posture.
    if (const ImportedMotion posture = IdleMotion(choice.Idle.Posture); Has(posture)) choice.Motion = posture;
}

void ClipChooser::CheerFromBench(const SyncFrame& frame, ClipChoice& choice) const {
    const MotionRecord* cheer = _library.FindExact(Celebrate);
    if (frame.Active || Pace(frame) >= Standing || frame.ReducedMotion || !cheer) return;
    // Id 7 starts 0.26 s after the point is won (7 % 5 = 2). Ids that are five apart jump
    // together.
    const float since = frame.Time - frame.WonAt - BenchSpread * static_cast<float>(frame.Athlete.Id().Value % 5);
    // Keeps the progress from 0 to just under 1, and rules out a division by a clip of no length.
    if (since < 0.0f || since >= cheer->Clip->Length()) return;
    choice.Motion = Celebrate;
    choice.Progress = since / cheer->Clip->Length();
    choice.HandsFree = true;
}

void ClipChooser::WithTheTeam(const SyncFrame& frame, const ClipPlayback& playing, const engine::Node& rig,
                              ClipChoice& choice) const {
    if (!frame.Social) return;
    choice.Motion = frame.Social->NativeMotion;
    // A moving member needs a direction for his travel clip; at practically no speed there is
    // none, so he walks.
    if (frame.Social->Moving)
        choice.Motion = frame.Velocity.Length() > 1e-4f
                            ? playing.HeldTravelMotion(rig.DirectionToLocal(frame.Velocity), true, frame.Time)
                            : Walk;
    choice.Progress = frame.Social->Progress;
    choice.HandsFree = true;
}

// ---- The block

ImportedMotion ClipChooser::ForBlock(const SyncFrame& frame) {
    const gameplay::AthleteAction& action = frame.Action();
    // A reference into the memory for this action, so the assignment below is what later frames
    // find.
    std::optional<ImportedMotion>& clip = _block.Of(action);
    if (!clip) {
        // Judged once, on the first frame of the block, from the way left, the pace and the time
        // to take-off. These change as he goes, and judging anew could swap the clip in mid-block.
        const bool late = LateBlock(Vec3::HorizontalDistance(frame.Athlete.Position(), frame.Athlete.Target()),
                                    Pace(frame), action.Profile->Takeoff - action.Elapsed);
        clip = late ? Or(BlockReaction, Block) : Block;
    }
    return *clip;
}

} // namespace presentation
