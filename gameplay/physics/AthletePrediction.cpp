/*
 * Foretells how soon the athlete can be at a spot by running the movement steps on a copy of its
 * motion. The public questions work out the delay of the current action, let PredictTravel look in
 * _memo, and add the delay to the answer. On a miss ComputeTravel simulates, starting from the
 * present state or from the one ProjectRecovery expects after the action. The memo holds only
 * while the athlete's state is unchanged, so whatever moves it must call
 * InvalidateTravelPredictions.
 */
#include <algorithm>
#include <limits>

#include "gameplay/core/GameplayClock.h"
#include "gameplay/physics/Athlete.h"
#include "gameplay/physics/AthleteMotion.h"

namespace gameplay {
namespace {

// Infinity survives the adding of a delay and fails every comparison with a finite available time,
// so callers need no special case.
constexpr float Never = std::numeric_limits<float>::infinity();
/// Four seconds of steps.
constexpr int Horizon = 480;

} // namespace

// The order matters: a committed action overrides the airborne and diving estimates, and the plain
// recovery timer counts only when none of them applies.
float Athlete::GroundContactDelay() const {
    if (_action.IsGameplayCommitted()) return _action.GameplayRemaining();
    if (IsAirborne()) return std::max(0.0f, _air.Duration - _air.Timer) + LandingRecovery;
    if (_activity == AthleteActivity::Diving) return std::max(0.0f, DiveDuration() - _air.Timer) + DiveRecovery();
    return _recoveryRemaining;
}

// The extra 1/30 s is added only to a real delay, so 0.2 becomes about 0.233 while 0 stays exactly
// 0. Callers rely on that zero to start from the present motion.
float Athlete::GroundActionDelay() const {
    const float delay = GroundContactDelay();
    return delay > 0.0f ? delay + 1.0f / 30.0f : 0.0f;
}

void Athlete::InvalidateTravelPredictions() {
    // Old entries stay in the array but are not read, since lookups stop at Count.
    _memo.Count = 0;
    _memo.Recovered.reset();
}

float Athlete::PredictTravel(Vec3 target, float reach, float speed, bool afterRecovery, bool runIn) const {
    // Height is dropped from the key, so targets one above the other share an entry.
    const TravelKey key{target.Horizontal(), reach, speed, afterRecovery, runIn};
    for (std::size_t i = 0; i < _memo.Count; ++i)
        if (_memo.Predictions[i].Key == key) return _memo.Predictions[i].Seconds;
    const float seconds = ComputeTravel(target, reach, speed, afterRecovery, true, runIn);
    // When full, the memo starts over from the first slot instead of dropping a single entry.
    if (_memo.Count == _memo.Predictions.size()) _memo.Count = 0;
    _memo.Predictions[_memo.Count++] = {key, seconds};
    return seconds;
}

// Returns seconds from the start of the simulated run, without the recovery delay, or Never if the
// spot is out of bounds or out of time.
float Athlete::ComputeTravel(Vec3 target, float reach, float speed, bool afterRecovery, bool memoise,
                             bool runIn) const {
    const CourtGeometry& bounds = MovementBounds();
    const Vec3 spot = target.Horizontal();
    const Vec3 goal = bounds.ClampAthletePosition(_side, spot);
    const float within = reach + 0.0001f;
    // The athlete can only stand at the clamped goal. If that lies 0.5 from the spot, a reach of
    // 0.3 fails at once and 0.6 goes on.
    if (Vec3::HorizontalDistance(goal, spot) > within) return Never;

    Motion motion = afterRecovery ? AfterRecovery(memoise) : Motion{_position, _velocity};
    const bool runsThrough = runIn && RunThrough;
    // With no reach at all, the athlete must come to rest on the spot.
    const bool stops = !runsThrough && reach <= 0.0f;
    const auto arrived = [&] { return Vec3::HorizontalDistance(motion.Position, spot) <= within; };
    const auto rests = [&] { return motion.Velocity.HorizontalLength() < 0.01f; };
    if (arrived() && (!stops || rests())) return 0.0f;
    // Spares the loop when even top speed for the full four seconds falls short: at speed 4,
    // anything more than 16 beyond reach.
    if (Vec3::HorizontalDistance(motion.Position, spot) - reach >
        4.0f * std::max(speed, motion.Velocity.HorizontalLength()))
        return Never;

    const TravelPace pace = Pace();
    const bool steers = HasFloorRooms();
    const float rising = RisingRoom();
    const float delay = afterRecovery ? GroundActionDelay() : 0.0f;
    for (int i = 1; i <= Horizon; ++i) {
        // Steering needs the time at which the step begins, counted from now, hence i - 1 and the
        // recovery delay.
        const Vec3 aim =
            steers ? Aim(motion.Position, goal, static_cast<float>(i - 1) / 120.0f + delay, true, rising) : goal;
        // NaN means no takeoff time is known, so only the distance limits the speed of the run-in.
        if (runsThrough)
            IntegrateRunIn(motion, aim, TravelStep, std::numeric_limits<float>::quiet_NaN());
        else
            IntegrateTravel(motion, aim, speed, TravelStep, pace);
        KeepOnCourt(motion, bounds);
        if (!arrived()) continue;
        const float seconds = static_cast<float>(i) / 120.0f;
        // Passing within reach is enough unless the athlete must stop. Then the loop goes on until
        // the speed is below 0.01 as well.
        if (!stops) return seconds;
        if (rests()) return seconds + GameplayClock::FixedStep;
    }
    return Never;
}

// The state after recovery does not depend on the spot asked about, so one projection serves many
// predictions.
Athlete::Motion Athlete::AfterRecovery(bool memoise) const {
    if (_memo.Recovered) return *_memo.Recovered;
    const Motion recovered = ProjectRecovery();
    if (memoise) _memo.Recovered = recovered;
    return recovered;
}

Athlete::Motion Athlete::ProjectRecovery() const {
    const CourtGeometry& bounds = MovementBounds();
    if (_activity == AthleteActivity::Diving) return {bounds.ClampAthletePosition(_side, _dive.To), Vec3::Zero};
    // Without a protected action, in the air or while recovering, the athlete is taken to stay
    // where it is, at rest.
    if (!_action.IsProtected() || IsAirborne() || _recoveryRemaining > 0.0f) return {_position, Vec3::Zero};

    // The athlete goes on toward its target for as long as the action lets it.
    const float remaining = _action.Remaining();
    // Running ends at takeoff for a jump and at contact for a dig. A dig with 0.1 s to contact and
    // 0.5 s remaining travels for 0.1 s and then stands.
    const float travelling = _jump.Profile                              ? SecondsToTakeoff()
                             : _action.Kind() == AthleteActionKind::Dig ? std::max(0.0f, SecondsToContact())
                                                                        : remaining;
    const Vec3 goal = bounds.ClampAthletePosition(_side, _target);
    const float speed = TaskSpeed();
    const TravelPace pace = Pace();
    Motion motion{_position, _velocity};
    for (float left = travelling; left > 0.000001f; left -= TravelStep) {
        const Vec3 aim = Aim(motion.Position, goal, travelling - left, true, 0.0f);
        IntegrateTravel(motion, aim, speed, std::min(left, TravelStep), pace);
        KeepOnCourt(motion, bounds);
    }
    if (travelling < remaining) motion.Velocity = Vec3::Zero;
    return motion;
}

float Athlete::TimeToReach(Vec3 point, float reach) const {
    const float delay = GroundActionDelay();
    return PredictTravel(point, reach, RunSpeed(), delay > 0.0f) + delay;
}

// A lower bound without simulation: straight way, full speed from the start. A spot 4.02 away with
// no reach and a run speed of 5 gives about 0.8 s plus the delay.
float Athlete::LeastTimeToReach(Vec3 point, float reach, bool memoise) const {
    const float delay = GroundActionDelay();
    const Motion start = delay > 0.0f ? AfterRecovery(memoise) : Motion{_position, _velocity};
    // A little less way and a little more speed than true, for what steps round off.
    const float way = std::max(0.0f, Vec3::HorizontalDistance(start.Position, point) - reach - 0.02f);
    return way / (1.001f * std::max(RunSpeed(), start.Velocity.HorizontalLength())) + delay;
}

// Writes nothing to the memo, though a recovered state already kept there is still used.
float Athlete::TimeToReachWithoutMemo(Vec3 point, float reach) const {
    const float delay = GroundActionDelay();
    return ComputeTravel(point, reach, RunSpeed(), delay > 0.0f, false, false) + delay;
}

float Athlete::TimeToApproach(Vec3 point, float reach) const {
    const float delay = GroundActionDelay();
    const float within = RunThrough ? std::max(reach, RunThrough->Slack) : reach;
    return PredictTravel(point, within, ApproachSpeed(), delay > 0.0f, RunThrough.has_value()) + delay;
}

// Unlike TimeToApproach, this leaves the recovery delay out of the result.
float Athlete::PredictApproach(Vec3 target, bool afterRecovery) const {
    return PredictTravel(target, PlantSlack(), ApproachSpeed(), afterRecovery, RunThrough.has_value());
}

bool Athlete::CanReachInTime(Vec3 point, float availableTime, bool& requiresDive) const {
    requiresDive = false;
    const bool busy = IsAirborne() || _activity == AthleteActivity::Diving || _activity == AthleteActivity::Recovering;
    if (!IsAvailableForNewAction() && busy && availableTime < _recoveryRemaining) return false;
    if (availableTime >= TimeToReach(point)) return true;
    // A dive is asked about only after running has proved too slow, so requiresDive is true only
    // when the longer reach makes the difference.
    requiresDive = availableTime >= TimeToReach(point, ControlledReach + DiveExtension);
    return requiresDive;
}

} // namespace gameplay
