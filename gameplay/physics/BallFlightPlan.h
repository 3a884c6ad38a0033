#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>
#include <optional>

#include "gameplay/core/Contact.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"
#include "gameplay/physics/BallTrajectory.h"

namespace gameplay {

class CourtGeometry;

enum class BallModel : std::int32_t { Parabolic = 0, Aerodynamic = 1 };

/// One flight of the ball, from a contact to whatever it meets next. Immutable; shared by all who look at it.
/// Times are simulation times; before the launch the ball is where it starts.
class BallFlightPlan {
public:
    /// A parabola.
    BallFlightPlan(std::int32_t segmentId, Vec3 startPosition, Vec3 initialVelocity, float startSimTime,
                   ContactKind shotKind, Vec3 nominalTarget, TeamSide initiatingTeam,
                   std::optional<AthleteId> initiatingAthlete, float contactQuality, Vec3 deterministicErrorSample,
                   float gravity);
    /// A flight through air. `steady` is the same launch without its float wobble, where it has one.
    BallFlightPlan(std::int32_t segmentId, Vec3 startPosition, Vec3 initialVelocity, float startSimTime,
                   ContactKind shotKind, Vec3 nominalTarget, TeamSide initiatingTeam,
                   std::optional<AthleteId> initiatingAthlete, float contactQuality, Vec3 deterministicErrorSample,
                   float gravity, BallTrajectory trajectory, std::optional<BallTrajectory> steady);

    /// Unique within a match, from 1.
    std::int32_t SegmentId() const { return _segmentId; }
    Vec3 StartPosition() const { return _startPosition; }
    Vec3 InitialVelocity() const { return _initialVelocity; }
    float StartSimTime() const { return _startSimTime; }
    float Gravity() const { return _gravity; }
    /// The contact that launched the ball.
    ContactKind ShotKind() const { return _shotKind; }
    /// Where the contact aimed, before its error.
    Vec3 NominalTarget() const { return _nominalTarget; }
    TeamSide InitiatingTeam() const { return _initiatingTeam; }
    std::optional<AthleteId> InitiatingAthlete() const { return _initiatingAthlete; }
    float ContactQuality() const { return _contactQuality; }
    Vec3 DeterministicErrorSample() const { return _deterministicErrorSample; }
    /// Null for a parabola.
    const BallTrajectory* Trajectory() const { return _trajectory ? &*_trajectory : nullptr; }
    const BallTrajectory* Steady() const { return _steady ? &*_steady : nullptr; }
    BallModel Model() const { return _trajectory ? BallModel::Aerodynamic : BallModel::Parabolic; }

    Vec3 PositionAt(float simTime) const { return PositionAfter(Local(simTime)); }
    Vec3 VelocityAt(float simTime) const { return VelocityAfter(Local(simTime)); }
    // By seconds since the launch.
    Vec3 PositionAfter(float seconds) const;
    Vec3 VelocityAfter(float seconds) const;
    /// Seconds since the launch; 0 before it.
    float Local(float simTime) const { return std::max(0.0f, simTime - _startSimTime); }
    /// The spin at the launch, radians per second.
    Vec3 Spin() const;
    Vec3 SpinAt(float simTime) const;
    float ApexHeight() const;
    std::optional<float> SimTimeDescendingTo(float height) const;
    std::optional<float> SimTimeAtNetPlane() const;
    /// How many metres a float has swerved within the last `window` seconds.
    float LateMovement(float simTime, float window) const;
    /// The half over which the ball comes down through `height`.
    std::optional<TeamSide> DestinationSide(float height, const CourtGeometry& geometry) const;

private:
    std::optional<float> SecondsDescendingTo(float height) const;

    std::int32_t _segmentId;
    Vec3 _startPosition;
    Vec3 _initialVelocity;
    float _startSimTime;
    float _gravity;
    ContactKind _shotKind;
    Vec3 _nominalTarget;
    TeamSide _initiatingTeam;
    std::optional<AthleteId> _initiatingAthlete;
    float _contactQuality;
    Vec3 _deterministicErrorSample;
    std::optional<BallTrajectory> _trajectory;
    std::optional<BallTrajectory> _steady;

    /// Play asks for the same heights at every step, over a hundred when it looks for someone to reach the ball, and a
    /// search through a trajectory is slow. Each height has its place here, and the last to ask keeps it.
    struct Descent {
        float Height = std::numeric_limits<float>::quiet_NaN();
        std::optional<float> Seconds;
    };
    mutable std::array<Descent, 256> _descents;
    std::optional<float> _secondsToNet;
};

} // namespace gameplay
