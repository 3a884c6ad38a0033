/*
 * Advances one athlete by one tick. Step first settles the clocks and the memo, then offers the
 * tick to StepJump, and StepActivity gets it only if the jump has not used it up. Before takeoff a
 * jumper therefore still runs on the ground through StepActivity. A jump with a profile keeps its
 * own clock in _jump.Elapsed, while plain hops and dives share _air.Timer.
 */
#include <algorithm>
#include <cmath>

#include "base/Errors.h"
#include "base/Format.h"
#include "gameplay/physics/Athlete.h"
#include "gameplay/physics/FloorBody.h"

namespace gameplay {

void Athlete::Step(float dt, const CourtGeometry& geometry) {
    if (dt <= 0.0f) return;
    // What one foresees who stands still remains true.
    const bool still = StandsStill(geometry);
    if (!still) InvalidateTravelPredictions();
    // Read before the clocks advance, so it is the time to takeoff at the start of the tick, which
    // MoveTowardTarget then counts down itself.
    const float runIn = RunInSeconds();
    if (std::isfinite(_runIn)) _runIn = std::max(0.0f, _runIn - dt);
    if (_action.IsProtected()) _action.Elapsed = std::min(_action.Release(), _action.Elapsed + dt);
    StepFloorClip(dt);
    // Saved before anything moves, so the previous values describe the end of the last tick.
    _previousPosition = _position;
    _previousAirHeight = _airHeight;
    if (!still && !StepJump(dt, geometry, runIn)) StepActivity(dt, geometry, runIn);
}

// The position must equal the clamped target exactly. With floor rooms the answer is no even
// there, as steering may lead the athlete away.
bool Athlete::StandsStill(const CourtGeometry& geometry) const {
    return _activity == AthleteActivity::Idle && _velocity == Vec3::Zero && !_action.IsProtected() && !_jump.Profile &&
           !HasFloorRooms() && _position == geometry.ClampAthletePosition(_side, _target);
}

void Athlete::StepFloorClip(float dt) {
    const bool down = _action.Kind() == AthleteActionKind::KnockedDown ||
                      FloorBody::KindOf(_action.ContactStance) != FloorBody::Kind::None;
    if (down && _action.IsProtected())
        _sinceFloorClip = -_action.Remaining();
    else
        _sinceFloorClip += dt;
}

// True means the tick is used up, false that StepActivity must still run.
bool Athlete::StepJump(float dt, const CourtGeometry& geometry, float runIn) {
    const AthleteActionProfile* jump = _jump.Profile;
    if (!jump) return false;
    // The landing has been served out, so the athlete may move again within this same tick.
    if (!_action.IsGameplayCommitted() && _jump.Elapsed >= jump->Landing) {
        EndJump();
        return false;
    }
    if (!_action.IsProtected()) {
        EndJump();
        return true;
    }

    const float before = _jump.Elapsed;
    _jump.Elapsed += dt;
    if (JumpServing()) {
        // The target moves along with the root, otherwise the ground movement before takeoff would
        // pull the athlete back to the old one.
        _position = _target = ServeRootAt(_jump.Elapsed);
        _velocity = Vec3::Zero;
    }
    if (_jump.Elapsed < jump->Takeoff) return false;
    // Tested before takeoff, so a tick long enough to span the whole jump goes straight to
    // landing.
    if (_jump.Elapsed >= jump->Landing) {
        Land();
        return true;
    }

    if (before < jump->Takeoff)
        TakeOff(jump->Takeoff - before, geometry, runIn);
    else if (_air.DriftX != 0.0f)
        _position = geometry.ClampAthletePosition(_side, _position + Vec3{_air.DriftX * dt, 0.0f, 0.0f});
    if (_broadJump.Running) _position = JumpRootAt(_jump.Elapsed);
    _activity = AthleteActivity::Airborne;
    // Cleared only now, because TakeOff takes the block drift from the running velocity.
    _velocity = Vec3::Zero;
    _airHeight = JumpHeightAt(_jump.Elapsed);
    return true;
}

void Athlete::TakeOff(float secondsBefore, const CourtGeometry& geometry, float runIn) {
    MoveTowardTarget(secondsBefore, geometry, runIn);
    const AthleteActionProfile& jump = *_jump.Profile;
    _air.DriftX = jump.Kind == AthleteActionKind::Block ? _velocity.X * BlockDriftCarry : 0.0f;
    if (_air.DriftX != 0.0f && BlockDriftLimit)
        _air.DriftX = BlockDriftLimit(*this, _air.DriftX, jump.Landing - jump.Takeoff);
    if (RunThrough) BeginBroadJump();
}

// Runs again on each tick after landing while the action stays committed and protected, which
// keeps the recovery time in step with the action.
void Athlete::Land() {
    if (_broadJump.Running) {
        // Uses the exact landing time, not the overshot clock, and moves the target too so the
        // athlete does not walk back.
        _position = _target = JumpRootAt(_jump.Profile->Landing);
        _broadJump.Running = false;
    }
    _airHeight = 0.0f;
    _velocity = Vec3::Zero;
    _activity = AthleteActivity::Recovering;
    _recoveryRemaining = _action.Remaining();
}

void Athlete::EndJump() {
    _jump.Profile = nullptr;
    _airHeight = 0.0f;
    _activity = AthleteActivity::Idle;
    _recoveryRemaining = 0.0f;
}

void Athlete::StepActivity(float dt, const CourtGeometry& geometry, float runIn) {
    switch (_activity) {
        case AthleteActivity::Idle:
        case AthleteActivity::Moving: {
            // From the step after his contact on: until then he runs, as foreseen.
            const bool staysDown = _action.Kind() == AthleteActionKind::Dig && _action.IsGameplayCommitted() &&
                                   _action.Elapsed - dt >= _action.Profile->Contact;
            if (staysDown)
                _velocity = Vec3::Zero;
            else
                MoveTowardTarget(dt, geometry, runIn);
            return;
        }
        case AthleteActivity::Airborne: {
            _air.Timer += dt;
            // Returning here also keeps a zero Duration out of the division below.
            if (_air.Timer >= _air.Duration) {
                _airHeight = 0.0f;
                _activity = AthleteActivity::Recovering;
                _recoveryRemaining = LandingRecovery;
                return;
            }
            const float done = _air.Timer / _air.Duration;
            // A parabola that is zero at both ends and reaches Apex halfway; a quarter of the way
            // through it stands at 0.75 Apex.
            _airHeight = 4.0f * _air.Apex * done * (1.0f - done);
            return;
        }
        case AthleteActivity::Diving: {
            _air.Timer += dt;
            const float done = std::min(1.0f, _air.Timer / DiveDuration());
            _position = geometry.ClampAthletePosition(_side, Vec3::Lerp(_dive.From, _dive.To, done));
            if (done >= 1.0f) {
                _activity = AthleteActivity::Recovering;
                _recoveryRemaining = _action.GameplayRemaining();
            }
            return;
        }
        case AthleteActivity::Recovering:
            _velocity = Vec3::Zero;
            _recoveryRemaining -= dt;
            // Time left over in the tick is dropped, and movement starts with the next one.
            if (_recoveryRemaining <= 0.0f) {
                _recoveryRemaining = 0.0f;
                _activity = AthleteActivity::Idle;
            }
            return;
    }
    throw base::InvalidOperationError(base::Format("Unhandled activity {0}", _activity));
}

} // namespace gameplay
