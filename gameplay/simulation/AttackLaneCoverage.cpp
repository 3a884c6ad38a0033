/*
 * Tells which shots of a hitter are closed by comparing where each one passes the net with where
 * the front row of the other team stands. Evaluate sends sample drags through CourtDrag, so its
 * aims are those a real drag of that shape would get, and TipMoment weighs the result. Covers asks
 * about blocks that are up now, while Guards also looks a little ahead. Everything is read from
 * the simulation at the time of the call.
 */
#include "gameplay/simulation/AttackLaneCoverage.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "gameplay/simulation/CourtGestures.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// World x at which the straight line from the hitter to his aim passes the net.
float NetCrossing(const MatchSimulation& simulation, TeamSide attackers, AthleteId hitter, float u, float v) {
    const Vec3 from = simulation.Team(attackers).Get(hitter).Position();
    const Vec3 to = TeamSpace::OpponentCourtToWorld(attackers, u, v);
    // The net lies at Z = 0. From X 1, Z -3 to X 4, Z 6 the line crosses at 1 - 3 * (-3 / 9) = 2.
    // Hitter and aim must differ in Z, or the division has no meaning.
    return from.X - (to.X - from.X) * (from.Z / (to.Z - from.Z));
}

float HandReach(const MatchSimulation& simulation) {
    return simulation.Tuning().BlockHandHalfWidth + CourtGeometry::BallRadius;
}

bool AtTheNet(const Athlete& athlete) { return std::abs(athlete.Position().Z) <= 1.0f; }

} // namespace

bool TipMoment::Evaluate(bool lineCovered, bool crossCovered, float nearestShortDefenderMetres) {
    // Both parts are needed: with no power lane closed there is no tip moment, however open the
    // short court is.
    return (lineCovered || crossCovered) && nearestShortDefenderMetres > OpenShortMetres;
}

AttackLaneCoverage AttackLaneCoverage::Evaluate(const MatchSimulation& simulation, TeamSide attackers,
                                                AthleteId hitter) {
    AttackLaneCoverage coverage;
    const float hitterU = HitterU(simulation, attackers, hitter);
    struct Drag {
        float Right;
        float Forward;
    };
    // In order: line, cross to either side, and short. For a wing hitter both cross drags give the
    // same aim; for a middle they give opposite ones, and one covered aim is enough to set
    // `CrossCovered`, as the flags are only ever set, not cleared.
    for (const auto& [right, forward] : {Drag{0.0f, 0.2f}, Drag{0.2f, 0.2f}, Drag{-0.2f, 0.2f}, Drag{0.0f, -0.2f}}) {
        const CourtDrag shot = CourtDrag::EvaluateAttack(right, forward, hitterU);
        const bool covered = Covers(simulation, attackers, hitter, shot.U, shot.V);
        if (shot.Direction == AttackDirection::Short) {
            coverage.ShortCovered = covered;
            coverage.NearestShortDefenderMetres = NearestGroundedDefender(simulation, attackers, shot.U, shot.V);
        } else if (covered) {
            (shot.Direction == AttackDirection::Line ? coverage.LineCovered : coverage.CrossCovered) = true;
        }
    }
    return coverage;
}

bool AttackLaneCoverage::Covers(const MatchSimulation& simulation, TeamSide attackers, AthleteId hitter, float u,
                                float v) {
    const float crossing = NetCrossing(simulation, attackers, hitter, u, v);
    for (const Athlete& blocker : simulation.Team(Opponent(attackers)).FrontRowAthletes())
        if (blocker.ActionTask() == AthleteTask::Block && AtTheNet(blocker) &&
            std::abs(blocker.Position().X - crossing) <= HandReach(simulation) &&
            blocker.HandsAboveNet(simulation.Geometry().NetHeight()))
            return true;
    return false;
}

bool AttackLaneCoverage::Guards(const MatchSimulation& simulation, TeamSide attackers, AthleteId hitter, float u,
                                float v, float lookaheadSeconds) {
    const float crossing = NetCrossing(simulation, attackers, hitter, u, v);
    const float reach = HandReach(simulation);
    for (const Athlete& defender : simulation.Team(Opponent(attackers)).FrontRowAthletes()) {
        if (!AtTheNet(defender)) continue;
        const float now = defender.Position().X;
        // A negative lookahead counts as now. A defender at X 0 who moves at 2 m/s guards 0 to 1
        // within half a second, plus the reach at both ends. Unlike in Covers, neither task nor
        // hands matter.
        const float then = now + defender.Velocity().X * std::max(0.0f, lookaheadSeconds);
        if (crossing >= std::min(now, then) - reach && crossing <= std::max(now, then) + reach) return true;
    }
    return false;
}

float AttackLaneCoverage::NearestGroundedDefender(const MatchSimulation& simulation, TeamSide attackers, float u,
                                                  float v) {
    const Vec3 aim = TeamSpace::OpponentCourtToWorld(attackers, u, v);
    float nearest = std::numeric_limits<float>::max();
    // Athletes in the air are left out, so a jumping blocker does not close the short court.
    for (const Athlete& defender : simulation.Team(Opponent(attackers)).ActiveAthletes())
        if (!defender.IsAirborne()) nearest = std::min(nearest, Vec3::HorizontalDistance(defender.Position(), aim));
    return nearest;
}

float AttackLaneCoverage::HitterU(const MatchSimulation& simulation, TeamSide attackers, AthleteId hitter) {
    const TeamState& team = simulation.Team(attackers);
    // A chosen play settles where the strike will be; the hitter's present place counts only
    // without one.
    if (const std::optional<PlayOption>& play = team.Coordinator().ChosenPlay)
        return PlayPlanner::TargetU(*play, simulation.Tuning());
    return TeamSpace::ToLocal(attackers, team.Get(hitter).Position()).U;
}

} // namespace gameplay
