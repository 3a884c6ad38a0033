/*
 * Poses an imported body for each frame and then corrects it for floor, ball, partners and net.
 * Sample drives this: Begin builds the frame from the request, the clips set the mixer, and after
 * its evaluation each step changes the pose that the step before it left, so their order matters.
 * Court idle, gaze and the last net correction are separate calls that work over a pose already
 * made. PlayClip goes round this chain and shows a single clip. The request, the frame and the
 * last time and place are shared between the methods.
 */
#include "presentation/imported_athlete/ImportedAthleteAdapter.h"

#include <cmath>

#include "engine/core/Log.h"
#include "presentation/imported_athlete/MotionChoice.h"
#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::Vec3;
using Action = gameplay::AthleteActionKind;

namespace {

/// Soles and their laces stay this much over the floor.
constexpr float OverFloor = 0.01f;
/// The right hand of somebody who reaches up for a ball from the floor.
constexpr float HighReach = 1.75f;
/// Before and after a ball is struck, the arms swing faster than they ever do else.
constexpr float SwingSeconds = 0.3f;
/// After a serve is struck, until the feet step back under the body.
constexpr float ServeFeetWait = 0.1f;

bool IsBlow(Action kind) {
    return kind == Action::Serve || kind == Action::JumpServe || kind == Action::Spike || kind == Action::Tip;
}

// Without a protected action the default effort holds. With one, pace has no limit, and strength
// is 1.8 within 0.3 seconds of a blow's contact, before or after it, or throughout a block.
InertJoint::Effort EffortOf(const BodyFrame& frame) {
    constexpr float Harder = 1.8f, AtAnyPace = std::numeric_limits<float>::infinity();
    if (!frame.Protected) return {};
    const bool swings = IsBlow(frame.ProtectedAction()) && std::abs(frame.SinceContact()) < SwingSeconds;
    return {swings || frame.ProtectedAction() == Action::Block ? Harder : 1.0f, AtAnyPace};
}

/// A hand or forearm meets the ball itself, not a target that was keyed.
bool MeetsBall(const BodyFrame& frame) {
    return frame.Ask.Action && frame.Ask.ContactBall && (frame.Ask.Action->ContactStance || IsBlow(frame.Action()));
}

} // namespace

// Returns null for a missing or invalid library and for a standard exception during construction,
// so the caller must be ready to go on without this body.
std::unique_ptr<ImportedAthleteAdapter> ImportedAthleteAdapter::TryCreate(engine::Node& parent,
                                                                          ImportedAthleteLibrary::Ptr library,
                                                                          const BodyOrder& order, engine::Color shirt) {
    if (!library || !library->IsValid()) return nullptr;
    try {
        return std::make_unique<ImportedAthleteAdapter>(parent, std::move(library), order, shirt);
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Imported athlete initialization failed; retaining procedural athlete: ") +
                             error.what());
        return nullptr;
    }
}

// The library is moved into the body, so the clips must take it from there; this needs the body to
// be declared before the other two members.
ImportedAthleteAdapter::ImportedAthleteAdapter(engine::Node& parent, ImportedAthleteLibrary::Ptr library,
                                               const BodyOrder& order, engine::Color shirt)
    : _body(parent, std::move(library), order), _dressing(_body, shirt), _clips(*_body.Library) {}

// A call that changes nothing returns early and keeps the history. A real change drops it, so
// nothing is carried over from before the body was hidden.
void ImportedAthleteAdapter::SetActive(bool active) {
    if (active == Active()) return;
    _body.Root.SetActive(active);
    _clips.ForgetGait();
    _feet.Forget();
    _inertia.Forget();
    _legs.Forget();
    _place.reset();
}

// ---- One frame

void ImportedAthleteAdapter::Sample(const SampleRequest& request) {
    _asked = request;
    // Cleared before the check for activity, so that a hidden body leaves no old frame for
    // KeepOffTheNetLast.
    _frame.reset();
    _arms.reset();
    if (!Active()) return;

    BodyFrame& frame = _frame.emplace(Begin());
    _clips.Step(frame);
    _armLayer.Step(frame);
    _arms = frame.Arms;
    // The clip and arm steps have set times and weights; the bones take them on here, so whatever
    // reads or bends bones has to come later.
    _body.Mixer.Evaluate();
    _inertia.Step(_body, EffortOf(frame), frame.Dt);
    PlaceBody(frame);
    _feet.Plant(frame);
    Stand(frame);
    if (request.SwingAim && frame.Action() == Action::Spike &&
        (_clips.Motion() == ImportedMotion::Spike || _clips.Motion() == ImportedMotion::SpikeForward))
        _swing.Turn(frame);
    ReachForBall(frame);
    KeepFeet(frame);
    _partners.KeepApart(frame);
    _net.KeepOff(frame);
    _legs.Step(_body, frame.Dt);
    const float raised = _floor.Lift(frame);
    // The lift takes the hands up with the body, away from the ball they had reached. They are
    // pushed back by the weighted lift: raised by 0.06 at a weight of 0.5, they go down by 0.03.
    if (raised != 0.0f && request.ContactWeight > 0.0f && MeetsBall(frame)) StayAtBall(raised * request.ContactWeight);
    _feet.Remember(_body);
}

// When the clock has gone back, the remembered motion belongs to a later time and is dropped
// before the frame is filled. The step is then 0 seconds, never negative, and the distance
// travelled is 0 as well.
BodyFrame ImportedAthleteAdapter::Begin() {
    if (_time > _asked.Time) {
        _clips.Restart();
        _feet.Forget();
        _reach.Forget();
        _inertia.Forget();
        _legs.Forget();
        _place.reset();
    }
    BodyFrame frame{_asked, _body};
    frame.Time = _asked.Time;
    frame.Dt = _time <= _asked.Time ? _asked.Time - _time : 0.0f;
    _time = _asked.Time;
    const Vec3 place = _body.Ground();
    frame.Travelled = _place ? Vec3::Distance(*_place, place) : 0.0f;
    _place = place;

    if (const gameplay::AthleteAction* action = _asked.Action) {
        frame.Elapsed = _asked.ActionElapsed.value_or(action->Elapsed);
        if (action->IsProtected()) frame.Protected = action;
    }
    frame.RunIn = _asked.RunInSource && MotionChoice::IsRunInClip(_asked.Motion) &&
                  _body.Library->FindExact(_asked.Motion) != nullptr;
    _body.KneesOwnPlane = !frame.RunIn || _asked.Motion == ImportedMotion::FakeJump;
    return frame;
}

// The root is turned first, and then the hips are set straight above it at their own height,
// unless the frame sways. Clip offset, jump and sole clearance add up: 0.02, 0.4 and 0.01 raise
// the body by 0.43.
void ImportedAthleteAdapter::PlaceBody(const BodyFrame& frame) {
    _body.Root.SetLocal({}, _asked.Facing);
    const Vec3 hips = _body.Root.ToLocal(_body.Hips.Position());
    if (!frame.Sways()) _body.Hips.SetPosition(_body.Root.ToWorld({0.0f, hips.Y, 0.0f}));
    _body.Move(engine::Up * (_clips.RootOffset(frame) + _asked.Air + OverFloor));
}

void ImportedAthleteAdapter::Stand(const BodyFrame& frame) {
    // The second argument turns true 0.1 seconds after contact: with contact at 0.9, once more
    // than 1.0 has elapsed.
    if (frame.ProtectedAction() == Action::Serve && frame.Grounded())
        _feet.StandToServe(frame, frame.Elapsed > frame.Protected->Profile->Contact + ServeFeetWait);
    else
        _feet.LeaveServe();

    // This lift comes before the hands are solved, so the reach starts from the raised body;
    // Sample lifts again once all limbs are set.
    if (MeetsBall(frame))
        _floor.Lift(frame);
    else if (_asked.ContactWeight > 0.0f && frame.Grounded() && !_asked.BlockReach &&
             _asked.Targets.RightHand.Y - _asked.Air > HighReach)
        _reach.ReachUp(frame);
}

// A blow is known by its action's identity, and -1 means none. LeaveAir runs without a blow and
// whenever the identity changes, so two spikes in a row do not share what the first one kept.
// Identities must therefore not be negative.
void ImportedAthleteAdapter::ReachForBall(const BodyFrame& frame) {
    const std::int64_t blow = IsBlow(frame.ProtectedAction()) ? frame.Protected->Identity : -1;
    if (blow < 0 || blow != _blow) _reach.LeaveAir(frame);
    _blow = blow;

    // One reach is chosen for each frame: meeting the ball goes before pressing over the tape, and
    // that before the keyed targets. The touch of the block is decided apart and can come on top.
    const bool reaches = _asked.ContactWeight > 0.0f, presses = reaches && _asked.BlockReach && !MeetsBall(frame);
    if (reaches && MeetsBall(frame))
        blow >= 0 ? _reach.MeetInTheAir(frame) : _reach.MeetOnTheFloor(frame);
    else if (presses)
        _reach.PressOverTape(frame);
    else if (reaches)
        _reach.ReachTargets(frame);
    if (_asked.BlockTouch && _asked.BlockTouchWeight > 0.0f)
        _reach.TouchBlock(frame, presses);
    else
        _reach.LeaveBlock();
}

void ImportedAthleteAdapter::StayAtBall(float raised) {
    /// Lower hands touch the floor.
    constexpr float Low = 0.15f;
    for (const bool left : {true, false}) {
        const Limb arm = _body.Arm(left);
        // A hand goes down no further than 0.15 above the ground: at 0.20 it has room for 0.05,
        // even if the body was raised by 0.08. A hand already lower stays where it is.
        const float room = std::max(0.0f, arm[2]->Position().Y - _body.Ground().Y - Low);
        PushHand(arm, engine::Up * -std::min(raised, room));
    }
}

void ImportedAthleteAdapter::KeepFeet(const BodyFrame& frame) {
    const bool still = _asked.ContactWeight <= 0.0f && frame.OnFloor() && !_asked.ReducedMotion;
    const bool rests = MotionChoice::IsRest(frame.Target) || frame.Target == ImportedMotion::BlockPosture;
    // Feet that are still on their way into the stance cannot carry a turn.
    _feet.Pivot(frame, still && _asked.Pivoting && frame.Target == ImportedMotion::Ready && frame.FadeIn >= 1.0f);
    _feet.Stop(frame, still && !_asked.Pivoting && !_asked.KeepStandingSway && rests && !_clips.Settles(frame.Time));
    if (frame.Grounded() && !frame.Protected) _feet.KeepStance(frame);
    _feet.EaseLetGo(frame);
}

void ImportedAthleteAdapter::ApplyCourtIdle(const CourtIdleFrame& idle, Vec3 forward, std::optional<Vec3> attention) {
    constexpr float GlanceShare = 0.22f;
    if (!Active() || !idle.OwnsPose) return;
    presentation::ApplyCourtIdle(_body, idle, forward);
    // A weight of 0 would make the gaze forget that it is looking, so it is not called without
    // attention. The 0 seconds let the yaw arrive at once; an intensity of 0.5 gives a weight of
    // 0.11.
    if (attention && idle.AttentionIntensity > 0.0) {
        _gaze.LookAt(_body, *attention, static_cast<float>(idle.AttentionIntensity) * GlanceShare, 0.0f);
        if (engine::Node* head = _body.Bone(engine::HumanBone::Head))
            Turn(*head, engine::Quaternion::AngleAxis(GlanceSway(idle, _time), engine::Up));
    }
}

void ImportedAthleteAdapter::LookAt(Vec3 target, float weight, float dt) {
    // Once it is seen again, a hidden body looks there at once.
    if (!Active()) return _gaze.LookAt(_body, target, 0.0f, dt);
    _gaze.LookAt(_body, target, weight, dt);
}

// Needs the frame of the last Sample. Moving partners apart can bring the body back to the net, so
// the net is handled once more after them and has the last word.
void ImportedAthleteAdapter::KeepOffTheNetLast() {
    if (!_frame || !Active()) return;
    if (_asked.NetAcross != 0.0f) _net.KeepOffAgain(*_frame);
    if (!_partners.IsBusy()) return;
    _partners.KeepApartAgain(*_frame);
    if (_asked.NetAcross != 0.0f) _net.KeepOffAgain(*_frame);
}

// ---- A clip of its own

void ImportedAthleteAdapter::PlayClip(const std::shared_ptr<const engine::Clip>& clip, float time,
                                      engine::Quaternion facing) {
    if (!clip) return;
    engine::PoseMixer& mixer = _body.Mixer;
    // At full weight and with the legs' layer off, the splice alone shows.
    mixer.Splice = {clip, time, 1.0f};
    mixer.LegWeight = 0.0f;
    mixer.Evaluate();
    _body.Root.SetLocal({}, facing);
    _body.Hips.SetPosition(_body.Root.ToWorld({0.0f, _body.Root.ToLocal(_body.Hips.Position()).Y, 0.0f}));
    // The lower ankle decides, so that neither foot sinks: with ankles at 0.14 and 0.30 and an
    // ankle height of 0.10, the body goes down by 0.04.
    const float ankle = std::min(_body.Foot(true).Position().Y, _body.Foot(false).Position().Y);
    _body.Move(engine::Up * (_body.AnkleHeight() - ankle));
}

} // namespace presentation
