/*
 * Decides where one team's athletes go on each update and how fast. UpdateMovement resets the
 * per-update state and then takes the first case that fits, from holding formation through playing
 * its own ball to coverage and defence. Later steps may overwrite targets set by earlier ones, so
 * the order within a case matters. Run scale is set anew on each update, while travel pace is set
 * by HoldFormation and lifted by EndTravelPace.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/physics/Ballistics.h"
#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

constexpr float BrakeSeconds = 0.12f;

} // namespace

void TeamCoordinator::UpdateMovement(const CoordinatorContext& context) {
    _now = context.Now;
    HoldTheAttackLine();
    for (Athlete& athlete : _team.ActiveAthletes()) athlete.Highlighted = false;
    SetBlockOutRunScale(context);

    const bool inPlay = context.Phase == MatchPhase::InPlay;
    const bool ours = context.NextContactSide == Side();
    if (!inPlay || !context.Plan) {
        // Out of play the team may stroll; in play without a flight plan it returns unhurried by
        // nothing but its normal pace.
        HoldFormation(context.ServingTeamIsUs, !inPlay);
    } else if (context.LeavingBall) {
        for (Athlete& athlete : _team.ActiveAthletes())
            if (!athlete.Action().IsGameplayCommitted() && !athlete.IsAirborne()) StayPut(athlete, AthleteTask::Defend);
    } else if (WaitsInDrill(context, ours)) {
        HoldFormation(context.ServingTeamIsUs, false);
    } else if (_tuning.ReadyForNetBalls && ReadyForNetBall(context)) {
        // The call has already set the targets, so no other case may run.
        return;
    } else if (ours) {
        MoveForOwnBall(context);
    } else if (context.Plan->InitiatingTeam() == Side() && IsAttackOverNet(context.Plan->ShotKind())) {
        MoveForAttackCoverage(Hitter,
                              _tuning.StablePlaces ? std::optional(context.Plan->StartPosition()) : std::nullopt);
    } else {
        MoveForDefense(context);
    }
}

// Our own ball is waited for when no contact is planned, unless it is a first ball and there is a
// passer. The opponents' ball is waited for unless the drill is a defending one with hitters to
// block.
bool TeamCoordinator::WaitsInDrill(const CoordinatorContext& context, bool ours) const {
    if (!SmallCast()) return false;
    if (!ours) return !BlocksInWarmUp();
    const bool passes = HasPasser() && context.Ledger->HitsUsedBy(Side()) == 0;
    return !context.PlannedContact && !passes;
}

void TeamCoordinator::MoveForOwnBall(const CoordinatorContext& context) {
    const BallFlightPlan& plan = *context.Plan;
    const PlannedContact* contact = context.PlannedContact;
    const int hitsUsed = context.Ledger->HitsUsedBy(Side());
    // Done before the early returns, so the defence is forgotten even if the ball is then let go.
    if (hitsUsed > 0) ForgetDefence();
    const bool ownServe = plan.ShotKind() == ContactKind::Serve && plan.InitiatingTeam() == Side();
    if (_tuning.OwnServeReboundLetGo && ownServe) return;
    if (_tuning.MeshFlightsNotPlayed && OpponentFlightMeetsMesh(plan)) return;

    // A contact marked IsFirstBallChoice gets the moves of a third contact, so this test must come
    // before the plain first-contact branch.
    if (hitsUsed == 2 || (hitsUsed == 0 && contact && contact->IsFirstBallChoice)) {
        MoveForThirdContact(context);
    } else if (hitsUsed == 1) {
        MoveForSecondContact(context);
    } else if (hitsUsed == 0) {
        MoveForFirstContact(context);
        GuardSetterTip(context);
    }
    if (hitsUsed <= 2 && plan.SegmentId() == _netRecoverySegment)
        MoveForAttackCoverage(contact ? std::optional(contact->Athlete) : std::nullopt,
                              contact ? contact->Point : plan.StartPosition());
}

void TeamCoordinator::SetBlockOutRunScale(const CoordinatorContext& context) {
    // The ledger is read here only while in play.
    const bool inPlay = context.Phase == MatchPhase::InPlay;
    const float scale = inPlay ? DefenceRunScale(context.Plan, *context.Ledger) : 1.0f;
    std::optional<AthleteId> sprinter;
    // With a block-out scale of 1.3 and a defence scale of 1.1, the sprinter runs at 1.3 and the
    // others at 1.1. An empty sprinter matches nobody.
    if (inPlay && context.Plan) sprinter = BlockOutSprinter(*context.Plan, context.PlannedContact);
    for (Athlete& athlete : _team.ActiveAthletes())
        athlete.SetRunScale(athlete.Id() == sprinter ? std::max(_tuning.BlockOutRunScale, scale) : scale);
}

std::optional<AthleteId> TeamCoordinator::BlockOutSprinter(const BallFlightPlan& plan,
                                                           const PlannedContact* planned) const {
    if (!(_tuning.BlockOutRunScale > 1.0f) || !ReadsOwnBlockOut(plan)) return std::nullopt;
    // Both sources must belong to this very segment, or a choice made for an earlier flight would
    // send the wrong athlete sprinting.
    if (planned && planned->Team == Side() && planned->SegmentId == plan.SegmentId()) return planned->Athlete;
    return _runner.Segment == plan.SegmentId() ? std::optional(_runner.Athlete) : std::nullopt;
}

void TeamCoordinator::TravelToFormation(bool serving) {
    _hurryToFormation = false;
    HoldFormation(serving, true);
}

void TeamCoordinator::EndTravelPace() {
    _hurryToFormation = false;
    // A speed of 0 means no cap, as in HoldFormation.
    for (Athlete& athlete : _team.Athletes()) athlete.SetTravelPace(0.0f, BrakeSeconds);
}

void TeamCoordinator::HoldFormation(bool serving, bool unhurried) {
    std::optional<ReceiveAttackPlan> upcoming;
    // Worked out once for the six places, and only when receiving with no reception plan yet.
    if (!serving && !_reception.Plan) upcoming = UpcomingReceivePlan();
    // Hurrying lifts the speed cap but keeps the formation's own braking time. A tuned speed of 0
    // turns strolling off.
    const bool strolls = unhurried && _tuning.FormationTravelSpeed > 0.0f;
    const float speedCap = strolls && !_hurryToFormation ? _tuning.FormationTravelSpeed : 0.0f;
    const float brakeSeconds = strolls ? _tuning.FormationBrakeSeconds : BrakeSeconds;

    for (std::int32_t position = 1; position <= 6; ++position) {
        const AthleteId occupant = _team.Lineup().OccupantAtPosition(position);
        Athlete& athlete = _team.Get(occupant);
        const AthleteTask task = serving && position == 1           ? AthleteTask::Serve
                                 : WarmUpBlocker(position, athlete) ? AthleteTask::Block
                                                                    : AthleteTask::Base;
        athlete.SetTravelPace(speedCap, brakeSeconds);
        Send(athlete, FormationAnchor(position, occupant, serving, upcoming ? &*upcoming : nullptr), task);
    }
    if (Athlete* benched = _team.BenchedAthlete()) {
        benched->SetTravelPace(speedCap, brakeSeconds);
        benched->SetTarget(Formations::BenchPosition(Side()), AthleteTask::Base);
    }
}

bool TeamCoordinator::ReadyForNetBall(const CoordinatorContext& context) {
    const ContactLedger& ledger = *context.Ledger;
    const bool planned = context.PlannedContact && context.PlannedContact->Team == Side();
    if (planned || ledger.RemainingHits(Side()) < 1) return false;
    const std::optional<Vec3> drop = NetBallDrop(*context.Plan, context.Now);
    if (!drop) return false;

    struct Catch {
        // The type is qualified because the member's name hides it inside the struct.
        gameplay::Athlete* Athlete = nullptr;
        Vec3 Root;
    };
    Best<Catch> soonest;
    for (Athlete& athlete : _team.ActiveAthletes()) {
        if (athlete.Away || !ledger.Evaluate(Side(), athlete.Id(), ContactKind::FreeBall).IsLegal) continue;
        const Vec3 towardNet{0.0f, 0.0f, -SignZ(Side())};
        const ContactStance stance = athlete.CreateContactStance(*drop, AthleteActionKind::Receive, {}, towardNet);
        // Keeps the feet on our side even if the stance for a ball close to the net asks for more.
        const Vec3 root = _geometry.ClampAthletePosition(Side(), stance.RootTarget());
        soonest.Offer(-athlete.TimeToReach(root), {&athlete, root});
    }
    if (!soonest) return false;

    if (ledger.HitsUsedBy(Side()) > 0) ForgetDefence();
    // Coverage is laid out first; the catcher's own target follows so that coverage cannot
    // overwrite it.
    MoveForAttackCoverage(soonest->Athlete->Id(), drop);
    soonest->Athlete->SetTarget(soonest->Root, AthleteTask::Defend);
    return true;
}

// Predicts where a ball that this team sends into the net comes down. Serves, flights from the far
// side and crossings already past give nothing.
std::optional<Vec3> TeamCoordinator::NetBallDrop(const BallFlightPlan& plan, float now) const {
    const float side = SignZ(Side());
    const std::optional<float> crossing = plan.SimTimeAtNetPlane();
    if (plan.InitiatingTeam() != Side() || plan.ShotKind() == ContactKind::Serve || !crossing || *crossing <= now ||
        !(plan.StartPosition().Z * side > 0.0f))
        return std::nullopt;
    const std::optional<float> floor = plan.SimTimeDescendingTo(CourtGeometry::BallRadius);
    if (floor && *floor <= *crossing) return std::nullopt;
    const Vec3 ball = plan.PositionAt(*crossing);
    const Vec3 velocity = plan.VelocityAt(*crossing);
    // A ball whose underside is at least 0.02 above the net passes over it.
    if (!_geometry.IsWithinCrossingSpace(ball.X) || ball.Y - CourtGeometry::BallRadius >= _geometry.NetHeight() + 0.02f)
        return std::nullopt;

    // Without NetGivesBack a falling ball keeps a fifth of its speed plus 0.4 downward: -3 becomes
    // -1.0, and a rising ball gets -0.4.
    const float up = _tuning.NetGivesBack ? _tuning.NetGiveBackLift : std::min(velocity.Y, 0.0f) * 0.2f - 0.4f;
    // With the default floor of 0.6, a speed of 10 toward the net comes back at 0.8, while 5 would
    // give 0.4 and is raised to 0.6.
    const float out = std::max(_tuning.NetGivesBack ? _tuning.NetGiveBackOut : 0.6f, std::abs(velocity.Z) * 0.08f);
    // A crossing at 2.0 gives 1.75, cut to 1.1; one at 0.6 gives 0.35, raised to 0.45.
    const float height = base::Clamp(ball.Y - 0.25f, 0.45f, 1.1f);
    const float t = Ballistics::TimeToDescendTo(ball.Y, up, height, plan.Gravity()).value_or(0.0f);
    // Multiplying by `side` keeps the drop on our half: with out = 0.8 and t = 0.5 it lies 0.54
    // from the net.
    return Vec3{ball.X + velocity.X * 0.25f * t, height, side * (out * t + 0.14f)};
}

} // namespace gameplay
