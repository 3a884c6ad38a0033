/*
 * Decides in each frame whether a drawn body still plays its action, and how far it is up from the
 * floor. Step() runs Leave() first, because the flags it writes into the frame depend on `_left`,
 * and RiseOf() then reads `FloorAction` from that frame. A modelled body takes the rise as it
 * comes. Another goes through FallAndRise(), which blends `_rise` from frame to frame and derives
 * the floor hold from it.
 */
#include "presentation/athletes/motion/ActionExit.h"

#include "presentation/athletes/motion/DefenseMotion.h"
#include "presentation/body/GetUpTiming.h"

using gameplay::Athlete;
using gameplay::AthleteAction;
using gameplay::AthleteActivity;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

/// Before this, a diver has not begun to get up.
constexpr float EarlyDive = 1.6f;
/// Nearer targets are not worth leaving an action for.
constexpr float LeaveDistance = 0.3f;
/// Seconds in which a body gets up that is wanted elsewhere, and one that is wanted for the ball.
constexpr float GetUpSeconds = 0.45f;
constexpr float ScrambleSeconds = 0.2f;
/// In which a body falls that nothing has prepared for it.
constexpr float FallSeconds = 0.4f;

} // namespace

bool IsFloorDig(const AthleteAction& action) {
    return action.Kind() == Kind::Dig && action.ContactStance && !action.ContactStance->Platform();
}

// An end of zero or less stands for none and takes FallSeconds, which also keeps the division
// valid. Halfway, as at 0.2 of 0.4 seconds, half of the fall is done.
float Fallen(float elapsed, float end) { return engine::Smoothstep(elapsed / (end > 0.0f ? end : FallSeconds)); }

// Only notes the miss. Leave() acts on it once the frame's time has reached `at`, and only while
// the same action is still protected.
void ActionExit::Miss(const AthleteAction& action, float at) {
    _missed = action.Identity;
    _missedAt = at;
}

void ActionExit::Step(SyncFrame& frame) {
    Leave(frame);
    const AthleteAction& action = frame.Action();
    const AthleteActivity activity = frame.Athlete.Activity();
    // Keeps its value while the athlete recovers, so that a recovery still knows whether a dive
    // came before it.
    if (activity != AthleteActivity::Recovering) _afterDive = activity == AthleteActivity::Diving;
    const bool recovering = _afterDive && activity == AthleteActivity::Recovering;

    frame.InAction = action.IsProtected() && !_left;
    // Has to be set before RiseOf() is called, which chooses its clock by it.
    frame.FloorAction =
        frame.InAction && (IsFloorDig(action) || action.Kind() == Kind::Dive || action.Kind() == Kind::KnockedDown);
    const bool down = activity == AthleteActivity::Diving || frame.FloorAction || recovering;
    const float rise = down ? RiseOf(frame) : 1.0f;
    if (frame.Modelled) {
        frame.Rise = _rise = rise;
        frame.FloorRecovery = down;
    } else {
        FallAndRise(frame, down, rise);
    }
}

void ActionExit::Leave(const SyncFrame& frame) {
    const AthleteAction& action = frame.Action();
    const bool runsOn =
        action.IsProtected() && !action.IsGameplayCommitted() && frame.Athlete.Activity() == AthleteActivity::Moving;
    const bool earlyDive = action.Kind() == Kind::Dive && frame.ActionTime < EarlyDive;

    // A new action begins with the body in it, so this has to come before the tests below can set
    // the flag again.
    if (!action.IsProtected() || action.Identity != _action) _left = false;
    _action = action.Identity;
    // An early dive is not left for running; the body is marked as waiting instead. Once the
    // action has been left, there is nothing to wait for.
    _waitingToRise = runsOn && earlyDive && !_left;
    if (runsOn && !earlyDive && LeavesToRun(frame)) _left = true;
    if (action.IsProtected() && action.Identity == _missed && _missedAt <= frame.Time) _left = true;
}

void ActionExit::FallAndRise(SyncFrame& frame, bool down, float rise) {
    if (frame.FloorAction || frame.ClockWentBack) {
        const float sunk = frame.FloorAction ? Fallen(frame.ActionTime, frame.Action().Profile->Landing) : 1.0f;
        frame.Rise = rise;
        // Sinks from standing towards the rise of the match: with a rise of 0 and a quarter of the
        // fall done, the body is still 0.75 up.
        _rise = 1.0f - (1.0f - rise) * sunk;
    } else {
        // Upwards the body is held to a speed, downwards it follows at once. With GetUpSeconds, a
        // frame of 0.045 seconds lifts it by 0.1 at most.
        frame.Rise = _rise = std::min(rise, _rise + frame.Dt / (frame.InAction ? ScrambleSeconds : GetUpSeconds));
    }
    // Goes on after the match has the athlete up, until the drawn body has caught up.
    frame.FloorRecovery = down || _rise < 1.0f;

    const bool fallen = frame.FloorAction ? frame.ActionTime >= frame.Action().Profile->Contact : frame.FloorRecovery;
    const bool dives = frame.Athlete.Activity() == AthleteActivity::Diving;
    // Full up to a rise of 0.5, then fading: 0.5 at a rise of 0.75, and 0 when the body stands.
    _hold = fallen && !dives ? 1.0f - engine::Smoothstep(_rise * 2.0f - 1.0f) : 0.0f;
}

bool ActionExit::LeavesToRun(const SyncFrame& frame) {
    const AthleteAction& action = frame.Action();
    const bool far = Vec3::HorizontalDistance(frame.Athlete.Position(), frame.Athlete.Target()) > LeaveDistance;
    const bool landed = frame.ActionTime >= action.Profile->Landing;
    const bool onFoot = !frame.Athlete.IsAirborne();
    switch (action.Kind()) {
        case Kind::Dig:
        case Kind::Dive:
        case Kind::KnockedDown:
            return true;
        case Kind::Block:
            return landed && far;
        case Kind::Serve:
        case Kind::JumpServe:
            return onFoot;
        case Kind::Spike:
        case Kind::Tip:
            return onFoot && landed && far;
        case Kind::Receive:
        case Kind::FreeBall:
        case Kind::Set:
        case Kind::EmergencySet:
            return onFoot && far;
        default:
            return false;
    }
}

float ActionExit::RiseOf(const SyncFrame& frame) {
    const AthleteAction& action = frame.Action();
    if (frame.FloorAction) {
        const float down = action.Profile->FollowThroughEnd;
        const float up = action.Kind() == Kind::Dive ? DiveGetUp::StandingAction : action.Profile->Release;
        // Equal ends would divide by zero; they count as no progress.
        const float progress = up == down ? 0.0f : base::Clamp01((frame.ActionTime - down) / (up - down));
        // The body stays down for the first 45 percent of the time, and gets up in the rest: a
        // progress of 0.725 is half of the way.
        return DefenseMotion::RecoveryRise(base::Clamp01((progress - 0.45f) / 0.55f));
    }
    if (frame.Athlete.Activity() == AthleteActivity::Diving) return 0.0f;
    return DefenseMotion::RecoveryRise(1.0f -
                                       base::Clamp01(frame.Athlete.RecoveryRemaining() / Athlete::DiveRecovery()));
}

} // namespace presentation
