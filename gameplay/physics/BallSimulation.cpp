/*
 * Carries the ball from plan to plan and finds the first thing it meets within a time step. Step
 * runs the checks in a fixed order over one shared Meeting, where each may replace what was found
 * before if its own time is sooner. It only reports: the plan stays in force until Launch or Hold
 * replaces it. The block check must precede the net check, because it decides at which plane the
 * hands are tested, and both collect the blockers they hit in _hitBlockers.
 */
#include "gameplay/physics/BallSimulation.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Numbers.h"
#include "gameplay/core/Checkpoint.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/physics/Ballistics.h"

namespace gameplay {

namespace {

/// The side to which a ball with that velocity heads.
TeamSide Heading(float vz) { return vz > 0.0f ? TeamSide::Far : TeamSide::Near; }

bool ComesOffBlockOf(const BallFlightPlan& plan, TeamSide side) {
    return plan.ShotKind() == ContactKind::Block && plan.InitiatingTeam() == side;
}

} // namespace

void BallSimulation::Launch(std::shared_ptr<const BallFlightPlan> plan) {
    // Must read _plan before the exchange below. After a launch exactly one of the two is set: the
    // earlier plan, or the place where the ball was held.
    _previousHeld = _plan ? std::nullopt : std::optional(_heldPosition);
    _previousPlan = std::exchange(_plan, std::move(plan));
    // A planned contact belongs to the flight it was made for, so a new flight starts without one.
    PlannedContact = nullptr;
    // Held for the listeners, who may launch the next one.
    const auto launched = _plan;
    FlightLaunched.Raise(launched);
}

void BallSimulation::Hold(Vec3 position) {
    _previousPlan = std::exchange(_plan, nullptr);
    _previousHeld.reset();
    PlannedContact = nullptr;
    _heldPosition = position;
}

Vec3 BallSimulation::PositionAt(float simTime) const { return _plan ? _plan->PositionAt(simTime) : _heldPosition; }

Vec3 BallSimulation::VelocityAt(float simTime) const { return _plan ? _plan->VelocityAt(simTime) : Vec3::Zero; }

Vec3 BallSimulation::PresentationPositionAt(float presentationTime) const {
    // Presentation may lag behind the simulation. Until its time reaches the launch, it shows the
    // earlier flight or held place, so the ball does not jump to the new start too soon.
    if (_plan && presentationTime < _plan->StartSimTime()) {
        if (_previousPlan) return _previousPlan->PositionAt(presentationTime);
        if (_previousHeld) return *_previousHeld;
    }
    return PositionAt(presentationTime);
}

std::optional<BallEvent> BallSimulation::Step(float simTimeStart, float dt) {
    // Cleared before the early return, so hits from an earlier step never linger.
    _hitBlockers.clear();
    if (!_plan) return std::nullopt;

    const float local = _plan->Local(simTimeStart);
    const Window window{*_plan, simTimeStart, local, dt, _plan->PositionAfter(local), _plan->VelocityAfter(local)};
    Meeting first;
    MeetFloor(window, first);
    MeetBlockPlane(window, first);
    MeetNetPlane(window, first);
    MeetPlannedContact(window, first);
    MeetBodies(window, first);
    if (!std::isfinite(first.After)) return std::nullopt;

    BallEvent event;
    // An ID is used up only when something was met, so event IDs run without gaps.
    event.EventId = _nextEventId++;
    event.Kind = first.Kind;
    event.SimTime = simTimeStart + first.After;
    event.Position = _plan->PositionAfter(local + first.After);
    event.Velocity = _plan->VelocityAfter(local + first.After);
    event.SegmentId = _plan->SegmentId();
    // Hands may be recorded and then lose to a sooner contact, so the list is copied only when the
    // block is what counts.
    if (first.Kind == BallEventKind::BlockContact) event.Blockers = _hitBlockers;
    if (first.Kind == BallEventKind::PlannedContactReached) event.Contact = PlannedContact;
    if (first.Kind == BallEventKind::BodyContact) event.Body = *first.Body;
    return event;
}

// Has to run first: it writes its time without comparing and leaves Kind at the default of
// Meeting.
void BallSimulation::MeetFloor(const Window& window, Meeting& first) const {
    const auto [plan, start, local, dt, position, velocity] = window;
    // A ball already at the floor and not rising lands at once, without a search for a crossing
    // that may lie behind it.
    if (position.Y <= CourtGeometry::BallRadius && velocity.Y <= 0.0f) {
        first.After = 0.0f;
    } else if (const BallTrajectory* flight = plan.Trajectory()) {
        const auto time =
            flight->FirstCrossing(local, local + dt, [](Vec3 p) { return p.Y - CourtGeometry::BallRadius; });
        if (time) first.After = *time - local;
    } else {
        const auto after = Ballistics::TimeToFloor(position.Y, velocity.Y, CourtGeometry::BallRadius, plan.Gravity());
        if (after && *after <= dt) first.After = *after;
    }
}

void BallSimulation::MeetBlockPlane(const Window& window, Meeting& first) {
    const auto plane = HandsOverNet(window);
    // Without a plane of their own in this step, the hands are left for ClassifyNetPlane to test
    // at the net.
    _blockAtNetPlane = !plane;
    if (!plane) return;

    const auto [plan, start, local, dt, position, velocity] = window;
    std::optional<float> after;
    if (const BallTrajectory* flight = plan.Trajectory()) {
        // The sign makes the distance start positive and fall through zero, from whichever side
        // the ball comes.
        const float side = base::Sign(position.Z - *plane);
        after = flight->FirstCrossing(local, local + dt, [&](Vec3 p) { return (p.Z - *plane) * side; });
        // Speed along Z is constant on a parabola, so a division is enough; HandsOverNet has
        // already turned away speeds near zero.
        if (after) *after -= local;
    } else if (const float reached = (*plane - position.Z) / velocity.Z; reached > 0.0f && reached <= dt) {
        after = reached;
    }
    if (!after || !(*after < first.After)) return;
    // If the hands are missed, the earlier finding stands and the ball can still meet the net
    // plane in this step.
    if (MeetsHands(plan.PositionAfter(local + *after), plan.VelocityAfter(local + *after).Z))
        first = {*after, BallEventKind::BlockContact};
}

void BallSimulation::MeetNetPlane(const Window& window, Meeting& first) {
    const auto [plan, start, local, dt, position, velocity] = window;
    std::optional<float> after;
    if (const BallTrajectory* flight = plan.Trajectory()) {
        const float side = base::Sign(position.Z);
        // A ball that starts exactly in the net plane has no side to cross from, so it reports no
        // crossing here.
        if (side != 0.0f) after = flight->FirstCrossing(local, local + dt, [&](Vec3 p) { return p.Z * side; });
        if (after) *after -= local;
    } else {
        after = Ballistics::TimeToNetPlane(position.Z, velocity.Z);
        if (after && *after > dt) after.reset();
    }
    // Comes before the classification, which may record blockers and so should run only for a
    // crossing that counts. On equal times the earlier finding stays.
    if (!after || !(*after < first.After)) return;
    const Vec3 crossing = plan.PositionAfter(local + *after);
    first = {*after, ClassifyNetPlane(crossing, plan.VelocityAfter(local + *after).Z, plan)};
}

void BallSimulation::MeetPlannedContact(const Window& window, Meeting& first) const {
    if (!PlannedContact || PlannedContact->SegmentId != window.Plan.SegmentId()) return;
    const float after = PlannedContact->SimTime - window.Start;
    // An overdue contact takes precedence over everything found so far, even a floor contact at
    // time 0.
    if (after < 0.0f) {
        first = {0.0f, BallEventKind::PlannedContactReached};
    } else if (after <= window.Dt && after < first.After) {
        first = {after, BallEventKind::PlannedContactReached};
    }
}

void BallSimulation::MeetBodies(const Window& window, Meeting& first) const {
    // Most steps end here: no body is as near as the ball can get.
    const float way = window.Velocity.Length() * window.Dt + 0.05f;
    // Compares with the distance the ball covers at its present speed plus 5 cm: at 20 m/s and a
    // step of 0.01 s that is 0.25 m beyond touching.
    const auto near = [&](const BodyCapsule& body) {
        return Vec3::Distance(window.Position, body.AxisPointNearest(window.Position)) <=
               body.Radius + CourtGeometry::BallRadius + way;
    };
    if (std::none_of(_bodies.begin(), _bodies.end(), near)) return;

    // Samples the path at eighths of the step, the end included but not the start. At 20 m/s and a
    // step of 0.02 s the samples lie 5 cm apart.
    for (int k = 1; k <= 8; ++k) {
        const float after = static_cast<float>(k) * window.Dt * 0.125f;
        // An equal time passes, so here a body wins a tie. If several bodies touch at the same
        // sample, the first in the list is taken.
        if (after > first.After) return;
        const Vec3 ball = window.Plan.PositionAfter(window.Local + after);
        for (const BodyCapsule& body : _bodies) {
            if (!body.Touches(ball)) continue;
            first = {after, BallEventKind::BodyContact, &body};
            return;
        }
    }
}

std::optional<float> BallSimulation::HandsOverNet(const Window& window) const {
    const float vz = window.Velocity.Z;
    if (!(BlockPlaneDepth > 0.0f) || !BlockingAllowed || _blockVolumes.empty() || std::fabs(vz) < 1e-5f)
        return std::nullopt;
    const TeamSide side = Heading(vz);
    if (ComesOffBlockOf(window.Plan, side)) return std::nullopt;
    const float plane = -SignZ(side) * BlockPlaneDepth;
    // The plane lies before the net as the ball sees it, and only a ball that has not reached it
    // counts. With a depth of 0.2 and a heading toward +Z the plane is at -0.2: a ball at -1
    // qualifies, one at -0.1 does not.
    if (!(SignZ(side) * (window.Position.Z - plane) < 0.0f)) return std::nullopt;
    return plane;
}

bool BallSimulation::MeetsHands(Vec3 p, float vz) {
    if (!_geometry.IsWithinCrossingSpace(p.X)) return false;
    TouchHands(p, Heading(vz));
    return !_hitBlockers.empty();
}

BallEventKind BallSimulation::ClassifyNetPlane(Vec3 p, float vz, const BallFlightPlan& plan) {
    // The underside of the ball decides. With a net of 2.43 m and a band of 0.07 m, below 2.36 is
    // the net body, from there to below 2.45 the tape, and anything higher clears it. Hands are
    // tested only for a ball that clears the tape.
    const float bottom = p.Y - CourtGeometry::BallRadius;
    if (!_geometry.IsWithinCrossingSpace(p.X)) return BallEventKind::ExternalCrossing;
    if (bottom < _geometry.NetHeight() - _geometry.TapeBand()) return BallEventKind::NetBody;
    if (bottom < _geometry.NetHeight() + 0.02f) return BallEventKind::Tape;
    if (!BlockingAllowed || !_blockAtNetPlane) return BallEventKind::NetCrossed;
    const TeamSide side = Heading(vz);
    // With OwnBlockPassesHands set, a ball that a side has just blocked passes the hands of that
    // same side.
    if (!(OwnBlockPassesHands && ComesOffBlockOf(plan, side))) TouchHands(p, side);
    return _hitBlockers.empty() ? BallEventKind::NetCrossed : BallEventKind::BlockContact;
}

void BallSimulation::TouchHands(Vec3 p, TeamSide side) {
    // Adds every matching blocker, so a double block can report both.
    for (const BlockVolume& volume : _blockVolumes)
        if (volume.Team == side && volume.Contains(p.X, p.Y)) _hitBlockers.push_back(volume);
}

void BallSimulation::CaptureCheckpoint(PointStartCheckpoint& checkpoint) const {
    checkpoint.NextBallEvent = _nextEventId;
    checkpoint.NextBallSegment = _nextSegmentId;
}

void BallSimulation::RestoreCheckpoint(const PointStartCheckpoint& checkpoint) {
    // Both checks come before the first assignment. The second keeps IDs unique: a next ID of 12
    // allows a last terminal event of 11, but not of 12. Only the counters are restored; the plan
    // and the held position stay as they are.
    CheckpointGuard::Require(checkpoint.NextBallEvent >= 1 && checkpoint.NextBallSegment > 0, "Invalid ball counters");
    const RulesCheckpoint& rules = checkpoint.Rules;
    CheckpointGuard::Require(!rules.HasLastResult || rules.LastResult.TerminalEventId < checkpoint.NextBallEvent,
                             "Ball event counter would reuse an issued terminal event ID");
    _nextEventId = checkpoint.NextBallEvent;
    _nextSegmentId = checkpoint.NextBallSegment;
}

} // namespace gameplay
