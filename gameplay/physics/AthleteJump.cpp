/*
 * Plans, starts and retimes jumps, places the body along them and tells whether the hands can meet
 * the ball. An attack goes from CanMeetAttackContact to TryStartAttackContact, which stores an air
 * contact frame; until take-off BindPreparedAttack may fit that frame and the timing to a newer
 * ball, and after it the flight is settled. Two clocks run side by side: the action's drives the
 * contact and the animation, the jump's drives height and path. They are set together here, but
 * SelectAttackFinish moves only the action's, so one must not stand in for the other.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/core/GameplayClock.h"
#include "gameplay/physics/Athlete.h"

namespace gameplay {
namespace {

constexpr float ShortestJump = 0.2f;
constexpr float LowestJump = 0.05f;

bool IsAttack(AthleteActionKind kind) { return kind == AthleteActionKind::Spike || kind == AthleteActionKind::Tip; }

} // namespace

bool Athlete::TryStartJumpAction(AthleteActionKind kind, std::int32_t segmentId, float apexHeight,
                                 std::optional<float> contactLead, bool whereHeStands) {
    const AthleteActionProfile& profile = AthleteActionProfiles::Get(kind);
    // A shorter lead enters the action later. A Spike with a lead of 0.65 s skips 1.014 - 0.65 =
    // 0.364 s, which leaves 0.564 - 0.364 = 0.2 s to reach the take-off point. Without a lead
    // nothing is skipped.
    const float skipped = std::max(0.0f, profile.Contact - contactLead.value_or(profile.Contact));
    if (!whereHeStands) {
        const float travel = _task == AthleteTask::Approach ? PredictApproach(_target, false)
                                                            : PredictTravel(_target, 0.0f, RunSpeed(), false);
        if (travel > profile.Takeoff - skipped) return false;
    }
    if (!TryStartAction(kind, segmentId)) return false;
    _air.Apex = std::max(LowestJump, apexHeight);
    _jump = {&profile, skipped};
    _action.Elapsed = skipped;
    return true;
}

void Athlete::StartJump(float duration, float apexHeight) {
    if (!IsAvailableForNewAction()) return;
    InvalidateTravelPredictions();
    _actionTask = _task;
    _activity = AthleteActivity::Airborne;
    _velocity = Vec3::Zero;
    _air.Timer = 0.0f;
    _air.Duration = std::max(ShortestJump, duration);
    _air.Apex = std::max(LowestJump, apexHeight);
}

// The height follows a quarter sine up from take-off to contact and another one down to landing,
// so the apex falls exactly on the contact even when the two halves differ in length. Halfway up,
// a Spike at about 0.789 s has sin(45 degrees), or 0.71 of the apex.
float Athlete::JumpHeightAt(float elapsed) const {
    const AthleteActionProfile* jump = _jump.Profile;
    if (!jump || elapsed < jump->Takeoff || elapsed >= jump->Landing) return 0.0f;
    const float share = elapsed <= jump->Contact ? (elapsed - jump->Takeoff) / (jump->Contact - jump->Takeoff)
                                                 : (jump->Landing - elapsed) / (jump->Landing - jump->Contact);
    return _air.Apex * std::sin(base::Clamp01(share) * (base::Pi / 2.0f));
}

// Shifts a time measured from the action's contact onto the jump's clock, which may differ from
// the action's after a change of finish.
float Athlete::AirHeightAtRelativeContactTime(float relativeContactTime) const {
    return JumpHeightAt(_jump.Elapsed + relativeContactTime - _action.RelativeContactTime());
}

bool Athlete::HandsAboveNet(float netHeight) const {
    return IsAirborne() && Attributes().StandingReach + _airHeight >= netHeight + 0.02f;
}

void Athlete::BeginBroadJump() {
    // Cleared before the checks, so that a jump without a broad jump does not inherit the path of
    // an earlier one.
    _broadJump.Running = false;
    if (!RunThrough || !_jump.Profile || !_action.AirContactFrame || !IsAttack(_action.Kind())) return;
    const AirContactFrame& frame = *_action.AirContactFrame;
    Vec3 way = (MovementBounds().ClampAthletePosition(_side, frame.RootTarget()) - _position).Horizontal();
    float length = way.HorizontalLength();
    const float longest = AttackLineHold > 0.0f ? std::max(RunThrough->BroadJumpMax, RunThrough->BackRowBroadJumpMax)
                                                : RunThrough->BroadJumpMax;
    if (length > longest) {
        way = way * (longest / length);
        length = longest;
    }
    // Below 5 cm the way is too short to give a dependable direction, so the frame's own is used,
    // which also avoids dividing by zero.
    const Vec3 direction = length > 0.05f ? way / length : frame.ContactForward();
    const AthleteActionProfile& jump = *_jump.Profile;
    // Carries the horizontal speed of the rise on into the fall. For a Spike the times are 0.217 s
    // and 0.45 s, so 1 m before the contact is followed by 0.48 m after it.
    const Vec3 onward =
        direction * length * (jump.Landing - jump.Contact) / std::max(0.0001f, jump.Contact - jump.Takeoff);
    _broadJump = {true, _position, way, onward};
}

// Without a broad jump the body stays where it is. Otherwise each part of the way is added by its
// own share, so the second one begins only at the contact, and the sum is kept inside the movement
// bounds.
Vec3 Athlete::JumpRootAt(float elapsed) const {
    if (!_broadJump.Running || !_jump.Profile) return _position;
    const AthleteActionProfile& jump = *_jump.Profile;
    const float before = base::Clamp01((elapsed - jump.Takeoff) / std::max(0.0001f, jump.Contact - jump.Takeoff));
    const float after = base::Clamp01((elapsed - jump.Contact) / std::max(0.0001f, jump.Landing - jump.Contact));
    return MovementBounds().ClampAthletePosition(
        _side, _broadJump.Base + _broadJump.Before * before + _broadJump.After * after);
}

// The feet plant behind the place of the contact by the length of the broad jump, since the flight
// covers the rest. When an attack line is held, a plant nearer to Z = 0 than the line is moved
// back onto it, on the athlete's own side.
Vec3 Athlete::AttackPlant(const AirContactFrame& frame) const {
    if (!RunThrough) return frame.RootTarget();
    const float behind = frame.Kind() == AthleteActionKind::Tip ? RunThrough->TipBroadJump : RunThrough->SpikeBroadJump;
    Vec3 plant = frame.RootTarget();
    if (behind > 0.0f) plant = (plant - frame.ContactForward() * behind).Horizontal();
    if (AttackLineHold > 0.0f && std::abs(plant.Z) < AttackLineHold) plant.Z = SignZ(_side) * AttackLineHold;
    return plant;
}

AirContactFrame Athlete::CreateAirContactFrame(Vec3 point, AthleteActionKind kind) const {
    const bool turned = _action.IsProtected() && _action.AirContactFrame;
    return {kind, Attributes().StandingReach, point, turned ? _action.AirContactFrame->ContactForward() : NetForward()};
}

// Compares the way to the plant with the time until take-off, not until the contact, because the
// run ends there. A jump in preparation uses its own clock and must also keep its finish, where a
// Tip may still serve for a Spike, and nearly its timing.
bool Athlete::CanMeetJumpContact(Vec3 point, float timeUntilContact, AthleteActionKind kind) const {
    const AthleteActionProfile& profile = AthleteActionProfiles::Get(kind);
    const bool prepared = _action.IsProtected() && (!PreparedJumpOnly || _jump.Profile);
    const float delay = prepared ? 0.0f : GroundActionDelay();
    float toTakeoff;
    if (prepared) {
        // Within half a metre the plant already chosen counts, so a small shift of the ball does
        // not demand a new run.
        if (Vec3::HorizontalDistance(_target, point) <= 0.5f) point = _target;
        toTakeoff = std::max(0.0f, (_jump.Profile ? *_jump.Profile : profile).Takeoff - _jump.Elapsed);
    } else {
        if (delay + profile.GameplayContactLead > timeUntilContact + 0.05f) return false;
        // Takes the start as late as the contact allows: a Spike 0.65 s ahead, without delay,
        // leaves 0.564 + 0.65 - 1.014 = 0.2 s for the run.
        toTakeoff = profile.Takeoff + (timeUntilContact - delay - profile.Contact);
    }
    // A straight line at the best speed is a cheap bound that rejects distant balls before the
    // approach is predicted.
    if (Vec3::HorizontalDistance(_position, point) >
        std::max(ApproachSpeed(), _velocity.HorizontalLength()) * std::max(0.0f, toTakeoff) + PlantSlack() + 0.002f)
        return false;
    if (!prepared)
        return timeUntilContact >= profile.Contact + PredictApproach(point, delay > 0.0f) + delay - profile.Takeoff;

    const bool sameFinish =
        _action.Kind() == kind || (_action.Kind() == AthleteActionKind::Tip && kind == AthleteActionKind::Spike);
    const float left = SecondsToContact();
    return sameFinish && !_action.ContactRegistered && left >= 0.0f &&
           std::abs(left - timeUntilContact) <= PreparedAttackRetiming && PredictApproach(point, false) <= toTakeoff;
}

bool Athlete::CanMeetAttackContact(Vec3 point, float timeUntilContact, AthleteActionKind kind) const {
    if (!IsAttack(kind)) return false;
    if (_action.IsGameplayCommitted()) return CanMeetPreparedAttack(point, timeUntilContact, kind);
    if (timeUntilContact + GameplayClock::TimeSlack <
        GroundActionDelay() + AthleteActionProfiles::Get(kind).GameplayContactLead)
        return false;
    const AirContactFrame frame = CreateAirContactFrame(point, kind);
    const float height = frame.ContactAirHeight();
    // The lower bound matters because a started jump has its apex raised to at least LowestJump,
    // which would lift the hands past a lower ball.
    return height >= LowestJump && height <= Attributes().JumpHeight && CanMeetFrom(frame, height, point, kind) &&
           CanMeetJumpContact(AttackPlant(frame), timeUntilContact, kind);
}

bool Athlete::CanMeetFrom(const AirContactFrame& frame, float height, Vec3 point, AthleteActionKind kind) const {
    return frame.Contains(MovementBounds().ClampAthletePosition(_side, frame.RootTarget()), height, point, kind);
}

// Tries the same remedies in the same order as FitPreparedAttack, but changes nothing: keep the
// frame, shift it a little, or choose another one whose plant can still be reached before
// take-off. Once in the air only the first remains, and the timing tolerance changes as well.
bool Athlete::CanMeetPreparedAttack(Vec3 point, float timeUntilContact, AthleteActionKind kind) const {
    if (!_action.AirContactFrame || !_jump.Profile || kind != _action.Kind() || _action.ContactRegistered) return false;
    const float left = SecondsToContact();
    const float tolerance = HasTakenOff() ? ContactTimingTolerance : PreparedAttackRetiming;
    if (left < 0.0f || std::abs(left - timeUntilContact) > tolerance) return false;

    const AirContactFrame& frame = *_action.AirContactFrame;
    const float height = JumpHeightAt(_jump.Elapsed + timeUntilContact);
    if (CanMeetFrom(frame, height, point, kind)) return true;
    if (HasTakenOff()) return false;
    if (CanAdjust(frame, height, point, kind)) return true;
    const AirContactFrame other = CreateAirContactFrame(point, kind);
    if (!CanMeetFrom(other, height, point, kind)) return false;
    const float travel = RunThrough ? PredictApproach(AttackPlant(other), false)
                                    : PredictTravel(other.RootTarget(), 0.0f, ApproachSpeed(), false);
    return travel <= SecondsToTakeoff();
}

bool Athlete::TryStartAttackContact(Vec3 point, std::int32_t segmentId, AthleteActionKind kind,
                                    std::optional<float> timeUntilContact) {
    if (Away || !IsAttack(kind) || !IsAvailableForNewAction()) return false;
    const AthleteActionProfile& profile = AthleteActionProfiles::Get(kind);
    const float lead = profile.GameplayContactLead;
    const float toContact = timeUntilContact.value_or(lead);
    // A start is accepted only at the shortest lead or up to one fixed step earlier, apart from
    // the slack. The extra time is taken off the elapsed time below, so the contact still falls on
    // the requested moment.
    const float early = toContact - lead;
    if (early < -GameplayClock::TimeSlack || early > GameplayClock::FixedStep + GameplayClock::TimeSlack ||
        !CanMeetAttackContact(point, toContact, kind))
        return false;

    const AirContactFrame frame = CreateAirContactFrame(point, kind);
    // Comes before the start, because TryStartJumpAction predicts the travel from the current task
    // and target.
    SetTarget(AttackPlant(frame), AthleteTask::Approach);
    if (!TryStartJumpAction(kind, segmentId, frame.ContactAirHeight(), lead)) return false;
    _jump.Elapsed = _action.Elapsed = profile.Contact - lead - std::max(0.0f, early);
    _action.AirContactFrame = frame;
    return true;
}

// Starts as a full Spike but with segment -1, so it does not match a real flight until
// BindPreparedAttack gives it one.
bool Athlete::TryStartDecoyJump(Vec3 point, float timeUntilContact) {
    if (!TryStartAttackContact(point, -1, AthleteActionKind::Spike, timeUntilContact)) return false;
    DecoyJump = true;
    return true;
}

void Athlete::BindPreparedAttack(Vec3 point, float timeUntilContact, AthleteActionKind kind, std::int32_t segmentId) {
    if (!_action.IsGameplayCommitted() || !CanMeetAttackContact(point, timeUntilContact, kind)) return;
    if (!HasTakenOff()) FitPreparedAttack(point, timeUntilContact, kind);
    BindPreparedAction(segmentId);
}

void Athlete::FitPreparedAttack(Vec3 point, float timeUntilContact, AthleteActionKind kind) {
    // Stays just short of take-off, so that retiming cannot throw the athlete into the air. With
    // 0.6 s left a Spike is set to 0.414 s; with 0.4 s left 0.614 s would be past the take-off, so
    // it stops at 0.5636 s.
    const float elapsed =
        base::Clamp(_action.Profile->Contact - timeUntilContact, 0.0f, _jump.Profile->Takeoff - 0.0001f);
    if (std::abs(elapsed - _jump.Elapsed) > GameplayClock::TimeSlack) {
        InvalidateTravelPredictions();
        _jump.Elapsed = _action.Elapsed = elapsed;
    }
    AirContactFrame& frame = *_action.AirContactFrame;
    const float height = JumpHeightAt(_jump.Elapsed + timeUntilContact);
    if (frame.Contains(frame.RootTarget(), height, point, kind)) return;
    if (CanAdjust(frame, height, point, kind)) {
        frame = frame.AdjustedTo(point, frame.RootTarget(), height, PreparedAttackAdjustment);
        return;
    }
    frame = CreateAirContactFrame(point, kind);
    // A new frame has a new plant, so the target must follow it and travel predicted for the old
    // target no longer holds.
    InvalidateTravelPredictions();
    _target = AttackPlant(frame);
}

bool Athlete::CanAdjust(const AirContactFrame& frame, float height, Vec3 point, AthleteActionKind kind) {
    return Vec3::Distance(frame.BallCenterAt(frame.RootTarget(), height, kind), point) <=
           PreparedAttackAdjustment + 0.0001f;
}

std::optional<AirContactFrame> Athlete::PreparedAirFrame() const {
    if (!_action.IsProtected() || (PreparedJumpOnly && !IsBeforeContact())) return std::nullopt;
    return _action.AirContactFrame;
}

void Athlete::SelectAttackFinish(AthleteActionKind kind) {
    if (!IsAttack(kind) || !IsAttack(_action.Kind()) || kind == _action.Kind() || !IsBeforeContact() ||
        _action.AirContactFrame)
        return;
    InvalidateTravelPredictions();
    const float remaining = _action.Remaining();
    const AthleteActionProfile& profile = AthleteActionProfiles::Get(kind);
    _action.Elapsed = std::max(0.0f, _action.Elapsed - _action.Profile->Contact + profile.Contact);
    _action.Profile = &profile;
    _action.ReleaseNotBefore = remaining + _action.Elapsed;
}

bool Athlete::CanContactAirBall(std::int32_t segmentId) const {
    return IsAirborne() && _action.IsProtected() && _action.SegmentId == segmentId && !_action.ContactRegistered &&
           IsContactDue();
}

// Judges a touch that took place contactAge seconds ago. Body and height are both taken back to
// that same moment on the jump's clock; at age 0 the present ones serve directly. An age that
// disagrees with the action's own time since contact is refused.
bool Athlete::CanContactAirBall(std::int32_t segmentId, Vec3 point, float contactAge) const {
    if (!CanContactAirBall(segmentId) || !_action.AirContactFrame || contactAge < 0.0f) return false;
    const float sinceContact = _action.RelativeContactTime();
    if (std::abs(sinceContact - contactAge) > ContactTimingTolerance) return false;
    const bool past = contactAge > 0.0f;
    const Vec3 root = past ? JumpRootAt(_jump.Elapsed - contactAge) : _position;
    const float height = past ? AirHeightAtRelativeContactTime(sinceContact - contactAge) : _airHeight;
    return _action.AirContactFrame->Contains(root, height, point, _action.Kind());
}

} // namespace gameplay
