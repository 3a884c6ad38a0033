#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "base/Event.h"
#include "gameplay/physics/BallFlightPlan.h"
#include "gameplay/physics/BallObstacles.h"
#include "gameplay/physics/PlannedContact.h"

namespace gameplay {

struct PointStartCheckpoint;

enum class BallEventKind : std::int32_t {
    Floor = 0,
    /// The net below the tape.
    NetBody = 1,
    Tape = 2,
    /// Over the net, cleanly.
    NetCrossed = 3,
    /// Across the net's plane outside the antennae.
    ExternalCrossing = 4,
    BlockContact = 5,
    PlannedContactReached = 6,
    BodyContact = 7,
};

/// What the ball met.
struct BallEvent {
    std::int32_t EventId = 0;
    BallEventKind Kind{};
    float SimTime = 0.0f;
    Vec3 Position;
    Vec3 Velocity;
    std::int32_t SegmentId = 0;
    /// The hands that were touched, for `BlockContact`.
    std::vector<BlockVolume> Blockers;
    /// For `PlannedContactReached`.
    std::shared_ptr<const PlannedContact> Contact;
    /// For `BodyContact`.
    std::optional<BodyCapsule> Body;
};

/// The ball of a match: held still or in flight, with all that it can run into.
class BallSimulation {
public:
    explicit BallSimulation(const CourtGeometry& geometry) : _geometry(geometry) {}

    /// The number for the next flight.
    std::int32_t AllocateSegmentId() { return _nextSegmentId++; }

    /// Makes a flight the current one and drops the planned contact.
    void Launch(std::shared_ptr<const BallFlightPlan> plan);
    /// Stills the ball and drops the planned contact.
    void Hold(Vec3 position);
    /// Called for every launch.
    base::Event<const std::shared_ptr<const BallFlightPlan>&> FlightLaunched;

    /// Null while the ball is held.
    const std::shared_ptr<const BallFlightPlan>& Plan() const { return _plan; }
    /// What `Plan` was before the last launch or hold.
    const std::shared_ptr<const BallFlightPlan>& PreviousPlan() const { return _previousPlan; }
    Vec3 HeldPosition() const { return _heldPosition; }
    bool InFlight() const { return _plan != nullptr; }
    /// 0 while the ball is held.
    std::int32_t CurrentSegmentId() const { return _plan ? _plan->SegmentId() : 0; }

    Vec3 PositionAt(float simTime) const;
    Vec3 VelocityAt(float simTime) const;
    /// Where to draw the ball at a time that may lie before the current flight.
    Vec3 PresentationPositionAt(float presentationTime) const;

    /// The touch expected next; null for none.
    std::shared_ptr<const gameplay::PlannedContact> PlannedContact;
    /// Whether blockers' hands count on this flight.
    bool BlockingAllowed = false;
    /// Metres by which the hands reach over the net; 0 tests them in the net's plane.
    float BlockPlaneDepth = 0.0f;
    /// A ball that comes off a block passes through the blockers' own hands.
    bool OwnBlockPassesHands = false;
    void SetBlockVolumes(std::span<const BlockVolume> volumes) { _blockVolumes.assign(volumes.begin(), volumes.end()); }
    void SetBodies(std::span<const BodyCapsule> bodies) { _bodies.assign(bodies.begin(), bodies.end()); }

    /// The first thing that the ball meets within a step.
    std::optional<BallEvent> Step(float simTimeStart, float dt);

    /// The two counters; a point starts with the ball held.
    void CaptureCheckpoint(PointStartCheckpoint& checkpoint) const;
    void RestoreCheckpoint(const PointStartCheckpoint& checkpoint);

private:
    /// What a step looks at: the current flight over `Dt` seconds. `Position` and `Velocity` are those at its start.
    struct Window {
        const BallFlightPlan& Plan;
        float Start;
        /// `Start` in seconds since the launch.
        float Local;
        float Dt;
        Vec3 Position;
        Vec3 Velocity;
    };

    /// The first thing met so far, and how long after the window's start.
    struct Meeting {
        float After = std::numeric_limits<float>::infinity();
        BallEventKind Kind = BallEventKind::Floor;
        const BodyCapsule* Body = nullptr;
    };

    void MeetFloor(const Window& window, Meeting& first) const;
    void MeetBlockPlane(const Window& window, Meeting& first);
    void MeetNetPlane(const Window& window, Meeting& first);
    void MeetPlannedContact(const Window& window, Meeting& first) const;
    void MeetBodies(const Window& window, Meeting& first) const;

    /// The plane of the blockers' hands, while it lies ahead of the ball.
    std::optional<float> HandsOverNet(const Window& window) const;
    bool MeetsHands(Vec3 p, float vz);
    BallEventKind ClassifyNetPlane(Vec3 p, float vz, const BallFlightPlan& plan);
    void TouchHands(Vec3 p, TeamSide side);

    const CourtGeometry& _geometry;
    std::vector<BlockVolume> _blockVolumes;
    std::vector<BlockVolume> _hitBlockers;
    std::vector<BodyCapsule> _bodies;
    std::int32_t _nextEventId = 1;
    std::int32_t _nextSegmentId = 1;
    std::shared_ptr<const BallFlightPlan> _plan;
    std::shared_ptr<const BallFlightPlan> _previousPlan;
    Vec3 _heldPosition;
    /// Where the ball was held when the current flight was launched from a hold.
    std::optional<Vec3> _previousHeld;
    /// Whether a crossing of the net's plane in this step tests the hands.
    bool _blockAtNetPlane = true;
};

} // namespace gameplay
