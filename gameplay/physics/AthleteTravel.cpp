/*
 * Turns the athlete's task and target into ground movement. The small getters supply speeds and
 * rates, RunInSeconds tells whether a timed run-in is on, and MoveTowardTarget feeds them to the
 * integrators slice by slice before storing the result. Aim bends the way around others when floor
 * rooms are present. Nudge changes the position from outside the normal step and must therefore
 * clear the predictions itself.
 */
#include <algorithm>
#include <cmath>

#include "gameplay/physics/Athlete.h"
#include "gameplay/physics/AthleteMotion.h"
#include "gameplay/physics/FloorBody.h"

namespace gameplay {

float Athlete::RunSpeed() const { return Attributes().Speed * _runScale; }
// Acceleration and braking both derive from RunSpeed, so _runScale changes them as well. A run
// speed of 5 reached in 0.5 s gives 10.
float Athlete::Acceleration() const { return RunSpeed() / Attributes().AccelerationSeconds; }
float Athlete::Braking() const { return RunSpeed() / _brakeSeconds; }
float Athlete::ApproachSpeed() const { return std::min(Attributes().Speed, 4.0f); }
float Athlete::TravelSpeed(float speed) const {
    // A cap of zero or less means no cap.
    return _travelSpeedCap > 0.0f ? std::min(speed, _travelSpeedCap) : speed;
}
float Athlete::TaskSpeed() const { return _task == AthleteTask::Approach ? ApproachSpeed() : RunSpeed(); }

void Athlete::RunInto(float secondsToTakeoff) {
    if (RunThrough && _task == AthleteTask::Approach && std::isfinite(secondsToTakeoff))
        _runIn = std::max(0.0f, secondsToTakeoff);
}

// NaN stands for no timed run-in. Once an attack jump has begun, its own clock replaces the
// announced _runIn until takeoff.
float Athlete::RunInSeconds() const {
    if (!RunThrough || _task != AthleteTask::Approach) return std::numeric_limits<float>::quiet_NaN();
    const bool attacking = _action.Kind() == AthleteActionKind::Spike || _action.Kind() == AthleteActionKind::Tip;
    if (attacking && _action.IsProtected() && _jump.Profile && !HasTakenOff())
        return _jump.Profile->Takeoff - _jump.Elapsed;
    return _runIn;
}

Vec3 Athlete::Aim(Vec3 position, Vec3 target, float after, bool forecast, float rising) const {
    if (!HasFloorRooms()) return target;
    // The steered point is clamped again, since a way around someone may lead out of bounds.
    return MovementBounds().ClampAthletePosition(
        _side, FloorBody::Steer(position, target, *_floorRooms, _id, after, forecast || KeepsLine, rising));
}

float Athlete::RisingRoom() const {
    if (!HasFloorRooms()) return 0.0f;
    const auto room = FloorBody::TryGetRoom(*this);
    return room && !room->Lying() ? room->Clearance : 0.0f;
}

void Athlete::MoveTowardTarget(float dt, const CourtGeometry& geometry, float runIn) {
    Vec3 goal = geometry.ClampAthletePosition(_side, _target);
    Motion motion{_position, _velocity};
    const float speed = TravelSpeed(TaskSpeed());
    const TravelPace pace = Pace();
    const float rising = RisingRoom();
    // Cut into TravelStep slices to match the predictions: a tick of 1/60 makes two slices of
    // 1/120. The threshold ignores rounding residue.
    for (; dt > 1e-6f; dt -= std::min(dt, TravelStep)) {
        const float step = std::min(dt, TravelStep);
        const Vec3 aim = Aim(motion.Position, goal, 0.0f, false, rising);
        if (std::isfinite(runIn)) {
            IntegrateRunIn(motion, aim, step, runIn);
            runIn = std::max(0.0f, runIn - step);
        } else {
            IntegrateTravel(motion, aim, speed, step, pace);
        }
        KeepOnCourt(motion, geometry);
    }
    _position = motion.Position;
    _velocity = motion.Velocity;
    // If the target is blocked, the nearest goal that counts is the reachable one. Otherwise the
    // athlete would stay Moving although it can get no closer.
    if (HasFloorRooms()) goal = FloorBody::Reachable(goal, *_floorRooms, _id, _position, 0.0f, KeepsLine);
    const bool moving = _velocity.HorizontalLength() > 0.0001f || Vec3::HorizontalDistance(_position, goal) > 0.0001f;
    _activity = moving ? AthleteActivity::Moving : AthleteActivity::Idle;
}

void Athlete::Nudge(Vec3 delta, const CourtGeometry& geometry, bool withTarget, bool stopRun,
                    std::optional<Vec3> around) {
    const Vec3 push = delta.Horizontal();
    if (push.HorizontalLength() == 0.0f) return;
    InvalidateTravelPredictions();
    _position = geometry.ClampAthletePosition(_side, _position + push);
    if (withTarget) _target = geometry.ClampAthletePosition(_side, _target + push);
    if (!stopRun) return;

    const Vec3 direction = push.Normalized();
    const float along = Vec3::Dot(_velocity.Horizontal(), direction);
    // Only speed against the push is taken away; an athlete already moving with it keeps its run.
    if (along >= 0.0f) return;
    const float speed = _velocity.HorizontalLength();
    _velocity -= direction * along;
    if (!around) return;
    const Vec3 way = (_target - _position).Horizontal();
    // With the target no farther along the blocked way than the obstacle, there is nothing to go
    // around.
    if (Vec3::Dot(way, -direction) <= Vec3::HorizontalDistance(_position, *around)) return;
    Vec3 aside{direction.Z, 0.0f, -direction.X};
    if (Vec3::Dot(aside, way) < 0.0f) aside = -aside;
    // The lost speed is turned sideways, then capped at the old speed. Pushed along +X, a velocity
    // of (-3, 0, 1) becomes (0, 0, 1), then (0, 0, 4) if the target lies toward +Z, and is scaled
    // back to about 3.16.
    _velocity += aside * -along;
    const float turned = _velocity.HorizontalLength();
    if (turned > speed && turned > 1e-6f) _velocity = _velocity * (speed / turned);
}

// Works on a copy and runs straight for the target without steering around others. Zero or
// negative seconds return the present position.
Vec3 Athlete::BlockPlantAfter(float seconds) const {
    const CourtGeometry& bounds = MovementBounds();
    const Vec3 goal = bounds.ClampAthletePosition(_side, _target);
    const TravelPace pace = Pace();
    Motion motion{_position, _velocity};
    for (; seconds > 1e-6f; seconds -= std::min(seconds, TravelStep)) {
        IntegrateTravel(motion, goal, RunSpeed(), std::min(seconds, TravelStep), pace);
        KeepOnCourt(motion, bounds);
    }
    return motion.Position;
}

} // namespace gameplay
