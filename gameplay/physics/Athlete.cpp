/*
 * Keeps one athlete's state and guards the changes to it. An action begins through
 * `TryStartAction`, may book one contact through `TryRegisterActionContact`, and can be released
 * once it is no longer committed; until then it also limits which new targets are taken. Setters
 * that bear on movement drop the remembered travel predictions, since a stale one would disagree
 * with the way he then runs. The checkpoint methods save and restore an athlete who stands on the
 * floor between actions.
 */
#include "gameplay/physics/Athlete.h"

#include <algorithm>
#include <cmath>

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "gameplay/core/Checkpoint.h"

namespace gameplay {

namespace {

/// How far, in m/s, rounding may take an athlete above his own speed.
constexpr float SpeedSlack = 0.001f;

} // namespace

const CourtGeometry& Athlete::MovementBounds() {
    static const CourtGeometry bounds;
    return bounds;
}

Athlete::Athlete(const RosterAthlete& info, TeamSide side, Vec3 start)
    : _info(&info), _id(info.Id), _side(side), _position(start), _previousPosition(start), _target(start) {}

bool Athlete::IsKnockedDown() const {
    return _action.Kind() == AthleteActionKind::KnockedDown && _action.IsGameplayCommitted();
}

float Athlete::ActionProgress() const {
    if (const AthleteActionProfile* jump = _jump.Profile)
        return base::Clamp01((_jump.Elapsed - jump->Takeoff) / (jump->Landing - jump->Takeoff));
    if (IsAirborne()) return std::min(1.0f, _air.Timer / _air.Duration);
    if (_activity == AthleteActivity::Diving) return std::min(1.0f, _air.Timer / DiveDuration());
    return 0.0f;
}

// The target moves along with him, or he would run back to the old one. Task, travel pace and
// fallen bodies are kept.
void Athlete::SnapTo(Vec3 position) {
    InvalidateTravelPredictions();
    _position = _previousPosition = _target = position;
    _velocity = Vec3::Zero;
    _previousAirHeight = _airHeight = 0.0f;
    _activity = AthleteActivity::Idle;
    _recoveryRemaining = 0.0f;
    _sinceFloorClip = std::numeric_limits<float>::infinity();
    _action = {};
    ClearMotion();
    _air.Timer = _air.Duration = _air.Apex = 0.0f;
    _runIn = std::numeric_limits<float>::quiet_NaN();
}

void Athlete::SetTarget(Vec3 target, AthleteTask task) {
    const Vec3 spot = target.Horizontal();
    // A refused target returns before anything changes, so a run-in that is under way goes on.
    if (Away || (_action.IsGameplayCommitted() && !CommittedActionAccepts(spot, task))) return;
    if (spot != _target || task != _task) InvalidateTravelPredictions();
    _target = spot;
    _task = task;
    _runIn = std::numeric_limits<float>::quiet_NaN();
}

// The task must be the one with which the action began, and the present spot is then fine. A new
// spot is refused once a stance or an air frame ties the contact to a place. With a jump running,
// he must be able to get there before take-off; an action without a jump takes it freely.
bool Athlete::CommittedActionAccepts(Vec3 spot, AthleteTask task) const {
    if (task != _actionTask) return false;
    if (spot == _target) return true;
    if (_action.ContactStance || _action.AirContactFrame) return false;
    if (!_jump.Profile) return true;
    const float travel =
        task == AthleteTask::Approach ? PredictApproach(spot, false) : PredictTravel(spot, 0.0f, RunSpeed(), false);
    return travel <= SecondsToTakeoff();
}

void Athlete::SetTravelPace(float speedCap, float brakeSeconds) {
    // Setting the same pace again keeps the predictions, which are costly to work out anew.
    if (speedCap == _travelSpeedCap && brakeSeconds == _brakeSeconds) return;
    InvalidateTravelPredictions();
    _travelSpeedCap = speedCap;
    _brakeSeconds = brakeSeconds;
}

void Athlete::SetRunScale(float scale) {
    if (scale == _runScale) return;
    InvalidateTravelPredictions();
    _runScale = scale;
}

void Athlete::EndSprint() {
    SetRunScale(1.0f);
    const float speed = _velocity.HorizontalLength();
    if (speed <= Attributes().Speed + SpeedSlack) return;
    InvalidateTravelPredictions();
    // Scales the speed down and keeps its direction: 7.5 m/s with an own speed of 6 is multiplied
    // by 0.8.
    _velocity = _velocity * (Attributes().Speed / speed);
}

void Athlete::SetFloorRooms(const std::vector<FloorRoom>* rooms) {
    _floorRooms = rooms;
    // Done even for the same pointer, because the list behind it may have changed.
    InvalidateTravelPredictions();
}

// An action past its committed part may still be protected. With 0.4 s of it left, none of that
// gameplay, a recovery of 0.3 s lets a new action start and one of 0.5 s does not.
bool Athlete::IsAvailableForNewAction() const {
    if (_action.IsGameplayCommitted() || IsAirborne() || _activity == AthleteActivity::Diving) return false;
    // A recovery that ends while the animation fades out does not block.
    return !_action.IsProtected() || _recoveryRemaining <= _action.Remaining() - _action.GameplayRemaining() + 0.00001f;
}

bool Athlete::TryStartAction(AthleteActionKind kind, std::int32_t segmentId) {
    if (Away || !IsAvailableForNewAction()) return false;
    ReplaceAction(kind, segmentId);
    return true;
}

void Athlete::ReplaceAction(AthleteActionKind kind, std::int32_t segmentId) {
    const AthleteActionProfile& profile = AthleteActionProfiles::Get(kind);
    InvalidateTravelPredictions();
    _action = {};
    _action.Profile = &profile;
    _action.SegmentId = segmentId;
    // Counts up before use, so each new action gets a number of its own, even one of the same kind
    // for the same flight.
    _action.Identity = ++_nextActionIdentity;
    ClearMotion();
    // `CommittedActionAccepts` compares later targets with this task.
    _actionTask = _task;
}

void Athlete::ClearMotion() {
    _jump = {};
    _serve.Origin.reset();
    _broadJump.Running = false;
    DecoyJump = false;
}

void Athlete::ReleaseAction() {
    if (_action.IsGameplayCommitted()) throw base::InvalidOperationError("A committed action cannot be released.");
    _action = {};
    ClearMotion();
    // Brings him down to the floor at once, since no jump is left to carry him to a landing.
    _airHeight = 0.0f;
    if (IsAirborne() || _activity == AthleteActivity::Diving) _activity = AthleteActivity::Idle;
}

bool Athlete::TryRegisterActionContact(std::int32_t segmentId) {
    if (!_action.IsProtected() || _action.ContactRegistered) return false;
    // A block meets whatever comes, whenever it comes.
    if (_action.Kind() == AthleteActionKind::Block && IsAirborne())
        _action.SegmentId = segmentId;
    else if (segmentId != _action.SegmentId || !IsContactDue())
        return false;
    _action.ContactRegistered = true;
    return true;
}

void Athlete::BindPreparedAction(std::int32_t segmentId) {
    if (IsBeforeContact()) _action.SegmentId = segmentId;
}

bool Athlete::IsBeforeContact() const {
    return _action.IsProtected() && !_action.ContactRegistered && _action.Elapsed < _action.Profile->Contact;
}

// Due from 1/30 s before the contact time to 1/30 s after it.
bool Athlete::IsContactDue() const { return std::abs(_action.RelativeContactTime()) <= ContactTimingTolerance; }

// The running action, its jump and the travel pace are not captured.
AthleteCheckpoint Athlete::CaptureCheckpoint() const {
    return {
        .Id = _id.Value,
        .NextActionIdentity = _nextActionIdentity,
        .Position = _position,
        .PreviousPosition = _previousPosition,
        .Target = _target,
        .DiveFrom = _dive.From,
        .DiveTo = _dive.To,
        .Velocity = _velocity,
        .AirHeight = _airHeight,
        .RecoveryRemaining = _recoveryRemaining,
        .AirTimer = _air.Timer,
        .AirDuration = _air.Duration,
        .AirApex = _air.Apex,
        .Task = static_cast<std::int32_t>(_task),
        .ActionTask = static_cast<std::int32_t>(_actionTask),
        .Activity = static_cast<std::int32_t>(_activity),
        .Highlighted = Highlighted,
    };
}

// The checks come before the first change, so a refused checkpoint leaves the athlete as he was.
void Athlete::RestoreCheckpoint(const AthleteCheckpoint& checkpoint) {
    using CheckpointGuard::Require;
    const auto task = static_cast<AthleteTask>(checkpoint.Task);
    const auto actionTask = static_cast<AthleteTask>(checkpoint.ActionTask);
    const auto activity = static_cast<AthleteActivity>(checkpoint.Activity);
    // Also turns away numbers that are no activity at all.
    const bool stands = activity == AthleteActivity::Idle || activity == AthleteActivity::Moving;
    Require(checkpoint.Id == _id.Value && stands && checkpoint.AirHeight == 0.0f &&
                checkpoint.RecoveryRemaining == 0.0f && base::IsDefined(task) && base::IsDefined(actionTask),
            "Invalid point-start athlete");
    // The vector serves only to test three timers at once.
    Require(Vec3{checkpoint.AirTimer, checkpoint.AirDuration, checkpoint.AirApex}.IsFinite(), "Non-finite number");
    Require(checkpoint.NextActionIdentity >= 0, "Invalid action identity");
    const Vec3 position = checkpoint.Position.Restore();
    const Vec3 previousPosition = checkpoint.PreviousPosition.Restore();
    const Vec3 target = checkpoint.Target.Restore();
    const Vec3 velocity = checkpoint.Velocity.Restore();
    // The limit leaves out the run scale; `EndSprint` brings a sprinter back within it.
    Require(velocity.Y == 0.0f && velocity.HorizontalLength() <= Attributes().Speed + SpeedSlack,
            "Invalid athlete velocity");
    _dive = {checkpoint.DiveFrom.Restore(), checkpoint.DiveTo.Restore()};

    InvalidateTravelPredictions();
    // Actions started after the restore go on counting from here.
    _nextActionIdentity = checkpoint.NextActionIdentity;
    _position = position;
    _previousPosition = previousPosition;
    _target = target;
    _velocity = velocity;
    _airHeight = checkpoint.AirHeight;
    _recoveryRemaining = checkpoint.RecoveryRemaining;
    _air.Timer = checkpoint.AirTimer;
    _air.Duration = checkpoint.AirDuration;
    _air.Apex = checkpoint.AirApex;
    _task = task;
    _actionTask = actionTask;
    _activity = activity;
    Highlighted = checkpoint.Highlighted;
}

} // namespace gameplay
