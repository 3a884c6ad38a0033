/*
 * Answers where the ball is, how fast it moves and when it reaches a height or the net, for one
 * launch. Each query goes to the stored trajectory if there is one and to the closed parabola
 * formulas otherwise. Public times are simulation times, which Local turns into seconds since the
 * launch. The launch data stay fixed, but const queries for a descent fill a mutable table of
 * answers.
 */
#include "gameplay/physics/BallFlightPlan.h"

#include <bit>
#include <utility>

#include "base/Errors.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/physics/Ballistics.h"

namespace gameplay {

namespace {

/// Spreads nearly equal heights.
std::size_t PlaceOf(float height) { return std::bit_cast<std::uint32_t>(height) * 2654435769u >> 16; }

} // namespace

BallFlightPlan::BallFlightPlan(std::int32_t segmentId, Vec3 startPosition, Vec3 initialVelocity, float startSimTime,
                               ContactKind shotKind, Vec3 nominalTarget, TeamSide initiatingTeam,
                               std::optional<AthleteId> initiatingAthlete, float contactQuality,
                               Vec3 deterministicErrorSample, float gravity)
    : _segmentId(segmentId),
      _startPosition(startPosition),
      _initialVelocity(initialVelocity),
      _startSimTime(startSimTime),
      _gravity(gravity),
      _shotKind(shotKind),
      _nominalTarget(nominalTarget),
      _initiatingTeam(initiatingTeam),
      _initiatingAthlete(initiatingAthlete),
      _contactQuality(contactQuality),
      _deterministicErrorSample(deterministicErrorSample) {
    // Only the position and velocity are checked; the other arguments are stored as they come.
    if (!startPosition.IsFinite() || !initialVelocity.IsFinite())
        throw base::ArgumentError("Flight plan contains non-finite values");
    _secondsToNet = Ballistics::TimeToNetPlane(startPosition.Z, initialVelocity.Z);
}

BallFlightPlan::BallFlightPlan(std::int32_t segmentId, Vec3 startPosition, Vec3 initialVelocity, float startSimTime,
                               ContactKind shotKind, Vec3 nominalTarget, TeamSide initiatingTeam,
                               std::optional<AthleteId> initiatingAthlete, float contactQuality,
                               Vec3 deterministicErrorSample, float gravity, BallTrajectory trajectory,
                               std::optional<BallTrajectory> steady)
    : BallFlightPlan(segmentId, startPosition, initialVelocity, startSimTime, shotKind, nominalTarget, initiatingTeam,
                     initiatingAthlete, contactQuality, deterministicErrorSample, gravity) {
    // The delegated constructor has already set the net time of a parabola. Air changes the speed
    // along Z, so that time is replaced, and the trajectory must be in place before it is asked.
    _trajectory = std::move(trajectory);
    _steady = std::move(steady);
    _secondsToNet = _trajectory->TimeAtNetPlane();
}

Vec3 BallFlightPlan::PositionAfter(float seconds) const {
    if (_trajectory) return _trajectory->PositionAt(seconds);
    return Ballistics::PositionAt(_startPosition, _initialVelocity, seconds, _gravity);
}

Vec3 BallFlightPlan::VelocityAfter(float seconds) const {
    if (_trajectory) return _trajectory->VelocityAt(seconds);
    return Ballistics::VelocityAt(_initialVelocity, seconds, _gravity);
}

Vec3 BallFlightPlan::Spin() const { return _trajectory ? _trajectory->Spin() : Vec3::Zero; }

Vec3 BallFlightPlan::SpinAt(float simTime) const {
    return _trajectory ? _trajectory->SpinAt(Local(simTime)) : Vec3::Zero;
}

float BallFlightPlan::ApexHeight() const {
    if (_trajectory) return _trajectory->Apex();
    return Ballistics::ApexHeight(_startPosition.Y, _initialVelocity.Y, _gravity);
}

std::optional<float> BallFlightPlan::SecondsDescendingTo(float height) const {
    if (!_trajectory) return Ballistics::TimeToDescendTo(_startPosition.Y, _initialVelocity.Y, height, _gravity);
    // A height has just one possible place, so two heights that share it push each other out. That
    // costs a new search but never gives a wrong answer, because the stored height is compared
    // first.
    Descent& descent = _descents[PlaceOf(height) % _descents.size()];
    // An unused place holds NaN, which differs from every height, so it is always filled before it
    // is read. A height that is never reached is remembered too, as an empty result.
    if (descent.Height != height) descent = {height, _trajectory->TimeDescendingTo(height)};
    return descent.Seconds;
}

std::optional<float> BallFlightPlan::SimTimeDescendingTo(float height) const {
    const auto seconds = SecondsDescendingTo(height);
    if (!seconds) return std::nullopt;
    return _startSimTime + *seconds;
}

std::optional<float> BallFlightPlan::SimTimeAtNetPlane() const {
    if (!_secondsToNet) return std::nullopt;
    return _startSimTime + *_secondsToNet;
}

float BallFlightPlan::LateMovement(float simTime, float window) const {
    if (!_trajectory || !_steady) return 0.0f;
    // Subtracting the steady flight leaves only what the wobble has added, without gravity, drag
    // or spin.
    const auto offSteady = [&](float t) { return _trajectory->PositionAt(t) - _steady->PositionAt(t); };
    const float t = Local(simTime);
    // Measures the change of that offset, not its size: 0.10 m at the start of the window and 0.25
    // m in the same direction now give 0.15 m. A window that reaches back past the launch is cut
    // off there.
    return (offSteady(t) - offSteady(std::max(0.0f, t - window))).Length();
}

std::optional<TeamSide> BallFlightPlan::DestinationSide(float height, const CourtGeometry& geometry) const {
    const auto time = SimTimeDescendingTo(height);
    // A ball that never comes down through this height has no destination.
    if (!time) return std::nullopt;
    return geometry.SideOfZ(PositionAt(*time).Z);
}

} // namespace gameplay
