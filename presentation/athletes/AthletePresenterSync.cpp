/*
 * Draws an athlete for one moment of the simulation. Each call gathers what the steps need into a
 * `SyncFrame`, places the body on the floor, then works out its height in the air, its reach and
 * its pose, turns the rig and finally poses either the modelled body or the procedural figure. The
 * steps share that frame and the lasting `Drawing`, and each reads what earlier ones have written,
 * so their order matters. Where a step asks how the body lies, it gets the answer left by the
 * previous frame, since the new pose comes last.
 */
#include <cmath>

#include "engine/core/Log.h"
#include "presentation/athletes/AthleteDrawing.h"
#include "presentation/athletes/contact/ServeHands.h"
#include "presentation/body/GestureStage.h"
#include "presentation/body/ServePresentation.h"

using gameplay::AthleteAction;
using gameplay::AthleteActivity;
using gameplay::AthleteTask;
using gameplay::ContactKind;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

// Metres above the drawn root, where a solo gesture is reported to be.
constexpr float ChestHeight = 1.15f;
constexpr float SplitStepSeconds = 0.24f;
constexpr float SplitStepHeight = 0.06f;
/// How long after a hit the body is seen hitting.
constexpr float HitSeconds = 0.32f;
/// How long before and after the contact the arms are bent towards the ball.
constexpr float ReachSeconds = 0.18f;

/// How far the hands are on their way to a ball that is met at the profile's contact.
float ReachWeightAt(const gameplay::AthleteActionProfile& profile, float elapsed) {
    // Rises from 0 at the start of the action to 1 at the contact, then falls back within 0.25 s.
    // With a contact at 0.4 s the weight is a half at 0.2 s and again at 0.525 s. The lower bound
    // of 0.001 keeps a contact at zero from dividing by zero.
    return elapsed <= profile.Contact ? engine::Smoothstep(elapsed / std::max(profile.Contact, 0.001f))
                                      : 1.0f - engine::Smoothstep((elapsed - profile.Contact) * 4.0f);
}

void FindReach(SyncFrame& frame) {
    const AthleteAction& action = frame.Action();
    // Past this line the action has a stance whose height suits, and being in an action is what
    // allows `Profile` to be dereferenced below.
    if (!frame.InAction || !action.ContactStance || !action.ContactStance->CompatibleHeight()) return;
    // Once the ball has been met in this action the hands stay with the real contact; until then
    // they aim at the planned point.
    frame.Reach = frame.ContactInAction() ? frame.Contact.Position : action.ContactStance->Point();
    frame.ReachWeight = ReachWeightAt(*action.Profile, frame.ActionTime);
}

/// A defender hops when the opponent is about to strike, and lands with the hit.
float SplitStep(const SyncFrame& frame) {
    const AthleteTask task = frame.Athlete.Task();
    const bool defends = task == AthleteTask::Cover || task == AthleteTask::Defend;
    const bool stands =
        !frame.InAction && !frame.Athlete.IsAirborne() && frame.Athlete.Activity() != AthleteActivity::Moving;
    if (!defends || !stands || frame.ReducedMotion || !frame.Active || !frame.Planned) return 0.0f;
    if (frame.Planned->Team == frame.Team.Side() || frame.Planned->Kind != ContactKind::Attack) return 0.0f;
    // Seconds until the planned hit. Outside 0 to 0.24 there is no hop.
    const float left = frame.Planned->SimTime - frame.Time;
    if (left < 0.0f || left > SplitStepSeconds) return 0.0f;
    // Half a sine wave: 0.24 s before the hit the height is 0, at 0.12 s it peaks at 0.06, and at
    // the hit it is back to 0.
    return SplitStepHeight * std::sin(base::Pi * (1.0f - left / SplitStepSeconds));
}

float AirOf(const SyncFrame& frame, float alpha, ModelledAthlete* body) {
    float air = base::Lerp(frame.Athlete.PreviousAirHeight(), frame.Athlete.AirHeight(), base::Clamp01(alpha));
    // A modelled body may replace the simulated height during an action, but not in a social
    // moment, whose own jump counts instead.
    if (body && frame.InAction && !frame.Social) air = body->AirHeight(frame, air);
    // The larger height wins, so a hop or a social jump never adds to a real jump or lowers it.
    return frame.Social ? std::max(air, frame.Social->Jump) : std::max(air, SplitStep(frame));
}

std::optional<AthletePose> JustHit(const SyncFrame& frame) {
    const ContactKind kind = frame.Contact.Kind;
    // The window includes the moment of the hit and excludes its end: 0 s shows it, 0.32 s no
    // longer does.
    if (frame.SinceContact < 0.0f || frame.SinceContact >= HitSeconds) return std::nullopt;
    if (kind != ContactKind::Attack && kind != ContactKind::Tip) return std::nullopt;
    return kind == ContactKind::Tip ? AthletePose::Tip : AthletePose::Spike;
}

// The first match wins, so the order is the priority. Social moments and the walk home override
// anything the simulation does, and a fresh hit comes before the wind-up, or a spiker still early
// in the approach would go on swinging back after the ball has gone.
AthletePose PoseOf(const SyncFrame& frame) {
    const gameplay::Athlete& athlete = frame.Athlete;
    if (frame.Social) return frame.Social->Moving ? AthletePose::Run : AthletePose::Ready;
    if (frame.WalkHome > 0.0f) return AthletePose::Run;
    if (frame.Acting() == Kind::Block) return AthletePose::Block;
    if (frame.FloorRecovery)
        return frame.FloorAction && frame.ActionTime < frame.Action().Profile->FollowThroughEnd ? AthletePose::Dive
                                                                                                : AthletePose::GetUp;
    if (athlete.IsAirborne() && athlete.ActionTask() == AthleteTask::Block) return AthletePose::Block;
    if (const auto hit = JustHit(frame)) return *hit;
    if (athlete.IsAirborne() && athlete.ActionTask() == AthleteTask::Approach && athlete.ActionProgress() < 0.55f)
        return AthletePose::WindUp;
    if (athlete.Activity() == AthleteActivity::Recovering) return AthletePose::Landing;
    return athlete.Activity() == AthleteActivity::Moving ? AthletePose::Run : AthletePose::Ready;
}

} // namespace

void AthletePresenter::Sync(float simTime, bool reducedMotion, bool paused, float alpha, float lag, float held) {
    // Returning before `Observe` leaves `LastTime` as it was, so a pause does not count as a step.
    if (paused) return;
    Drawing& drawing = *_drawing;
    SyncFrame frame = Observe(simTime, reducedMotion, lag, held);

    PlaceBody(frame, alpha);
    // Comes after `PlaceBody`, which therefore sees the exit as the previous frame left it.
    drawing.Exit.Step(frame);
    frame.Air = AirOf(frame, alpha, drawing.ShowsModelled() ? &*drawing.Modelled : nullptr);
    FindReach(frame);
    frame.Pose = PoseOf(frame);

    // Once a modelled body is up, how low it stands is a matter of its stance.
    const BodyOnFloor lying = Lying();
    // The figure always passes on its hip height; with a modelled body it is passed only while the
    // floor still holds the body.
    const bool rises = !frame.Modelled || lying.Hold > 0.0f;
    drawing.Rig.SetLocalRotation(drawing.Facing.Step(frame, drawing.Rig.LocalRotation(), drawing.Break.TurnsHome(),
                                                     rises ? std::optional(lying.HipHeight) : std::nullopt));
    drawing.Shadow.Sync(frame.Air);
    PoseBody(frame);
    drawing.Pose = frame.Pose;
    drawing.Label.Sync(frame);
}

BodyOnFloor AthletePresenter::Lying() const {
    if (_drawing->ShowsModelled()) return _drawing->Modelled->Lying();
    // The last pose of the figure stands in for a modelled body that is not shown.
    return {_drawing->Figure.Last().Targets.Pelvis.Y, _drawing->Exit.FloorHold()};
}

SyncFrame AthletePresenter::Observe(float simTime, bool reducedMotion, float lag, float held) {
    Drawing& drawing = *_drawing;
    SyncFrame frame({_athlete, _team, _match});
    frame.Time = simTime;
    // Must be read before `LastTime` is overwritten. If time goes from 12 to 10, this is true and
    // `Dt` is 0 rather than -2.
    frame.ClockWentBack = drawing.LastTime > simTime;
    frame.Dt = std::max(0.0f, simTime - drawing.LastTime);
    drawing.LastTime = simTime;
    frame.ReducedMotion = reducedMotion;
    frame.Active = _team.Lineup().IsActive(Id());
    // `lag` sets the action back, but not before its start: 0.05 s elapsed with a lag of 0.08 s
    // gives 0.
    frame.ActionTime = std::max(0.0f, _athlete.Action().Elapsed - lag);
    frame.Lag = lag;
    frame.Contact = drawing.Contact;
    frame.SinceContact = simTime - held - drawing.Contact.At;
    frame.CelebratedAt = drawing.CelebratedAt;
    frame.WonAt = drawing.WonAt;
    frame.UnderThreat = UnderThreat();
    frame.Modelled = drawing.Modelled.has_value();
    frame.AttackFinish = drawing.Finish.AttackFinishOf(frame);
    // Without a match the planned contact and the serve keep the frame's initial values.
    if (!_match) return frame;

    // Borrowed from the ball, so the frame must not be kept beyond this sync.
    frame.Planned = _match->Ball().PlannedContact.get();
    if (frame.Planned && frame.Planned->Team == Team() && frame.Planned->Athlete == Id() &&
        frame.Planned->SimTime >= simTime)
        frame.Own = frame.Planned;
    frame.HoldsServe = frame.IsServer() && ServePresentation::IsHolding(*_match) && !_athlete.Action().IsProtected() &&
                       _athlete.Activity() != AthleteActivity::Moving;
    return frame;
}

void AthletePresenter::PlaceBody(SyncFrame& frame, float alpha) {
    Drawing& drawing = *_drawing;
    // The offset belongs to a time that has been undone, and would otherwise shift the root below.
    if (frame.ClockWentBack) drawing.Facing.Pass.ClearOffset();
    const Vec3 position = Vec3::Lerp(_athlete.PreviousPosition(), _athlete.Position(), alpha);
    const Vec3 root =
        drawing.Root.Step(frame, position, drawing.Break.Velocity(), drawing.Rig.Forward(), drawing.Exit, Lying()) +
        drawing.Facing.Pass.Offset();
    // Kept for the warning, because the step may change what was last drawn.
    const std::optional<Vec3> before = drawing.Break.Drawn();
    if (const auto dropped = drawing.Break.Step(frame, root, drawing.Exit)) {
        char metres[32];
        std::snprintf(metres, sizeof metres, "%.1f", static_cast<double>(*dropped));
        // The owner has not been moved yet, so the state in this warning shows the position of the
        // previous frame as drawn.
        engine::Log::Warning(std::string("Walk home of ") + metres + " m put back (last drawn " +
                             before.value_or(Vec3{}).ToString() + "): " + PresentationState());
    }
    Owner().SetLocalPosition(frame.Root);
    if (frame.Social && frame.Social->Solo)
        GestureStage::Playing(*_match, frame.Root + engine::Up * ChestHeight, frame.Time + frame.Social->SoloLeft);
}

void AthletePresenter::PoseBody(SyncFrame& frame) {
    Drawing& drawing = *_drawing;
    // The figure is stepped even when it is hidden: the modelled body takes its pose as input, and
    // `Lying` falls back on it.
    const FigurePose& pose = drawing.Figure.Step(frame, drawing.Rig, drawing.Facing.Solver());
    const bool modelled = drawing.Modelled && drawing.Modelled->CanShow(frame);
    if (drawing.Modelled) drawing.Modelled->Body().SetActive(modelled);
    // Exactly one of the two bodies is active after this, so they are not drawn over each other.
    drawing.Rig.SetActive(!modelled);
    if (!modelled) return PoseFigure(frame, pose);

    drawing.Modelled->Step(frame, drawing.Rig, drawing.Facing.Solver(), pose, drawing.Exit.HasMissed(frame.Action()));
    if (frame.IsServer() && ServePresentation::IsHolding(*_match)) drawing.Modelled->BindServe(frame);
}

void AthletePresenter::PoseFigure(const SyncFrame& frame, const FigurePose& pose) {
    Drawing& drawing = *_drawing;
    // The pose's targets serve for the box figure; a skeleton replaces them below with where its
    // hands really ended.
    Vec3 left = drawing.Rig.ToWorld(pose.Targets.LeftHand);
    Vec3 right = drawing.Rig.ToWorld(pose.Targets.RightHand);
    if (drawing.Skeleton) {
        drawing.Skeleton->Apply(
            pose.Targets,
            {pose.PlantFeet, _athlete.IsAirborne() || frame.FloorRecovery, frame.FloorRecovery, pose.Stride},
            frame.Time);
        if (frame.Reach && !frame.Social) {
            // Full weight at the contact, a half at 0.09 s either side, none from 0.18 s on.
            const float off = std::abs(frame.ActionTime - _athlete.Action().Profile->Contact) / ReachSeconds;
            drawing.Skeleton->ApplyBallContact(*frame.Reach, _athlete.Action().Kind(), 1.0f - engine::Smoothstep(off));
        }
        // Read after the arms have been bent, so that a held serve ball sits in the hands as
        // drawn.
        left = drawing.Skeleton->LeftContact().Position();
        right = drawing.Skeleton->RightContact().Position();
    } else if (drawing.Boxes) {
        drawing.Boxes->Place(pose);
    }
    if (frame.IsServer() && ServePresentation::IsHolding(*_match)) BindServeBall(frame, drawing.Rig, left, right);
}

} // namespace presentation
