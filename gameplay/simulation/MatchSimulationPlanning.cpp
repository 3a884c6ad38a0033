/*
 * Works out which side plays a given flight next, with which athlete and action. PlanNextContactAt
 * chooses the side, PlanContactOf picks the planner by the hits that side has used, and the
 * planners ask the team's coordinator, with a safe return as the fallback for the second and third
 * hit. The result goes to _ball.PlannedContact, which stays null if nobody is to play the ball.
 * Sides and hits are read from the ledger, so the touch that began the flight must be recorded
 * there first.
 */
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// The ball belongs to the side over which it comes down through this height.
constexpr float PlayableHeight = 0.8f;

/// A hitter who is in his jump ends it as he began it: what is decided now changes the ball, not his body.
AthleteActionKind AttackFinish(const TeamState& team, const std::optional<AttackDecision>& decision) {
    // Only a committed spike or tip of the chosen hitter overrides the decision; before that he
    // can still change.
    if (const std::optional<PlayOption>& play = team.Coordinator().ChosenPlay) {
        const AthleteAction& action = team.Get(play->Hitter).Action();
        const bool attacks = action.Kind() == AthleteActionKind::Spike || action.Kind() == AthleteActionKind::Tip;
        if (attacks && action.IsGameplayCommitted()) return action.Kind();
    }
    // No decision counts as a spike.
    return decision && decision->Kind == ShotKind::Tip ? AthleteActionKind::Tip : AthleteActionKind::Spike;
}

} // namespace

bool MatchSimulation::LeftTheBall(TeamSide side) const {
    // The mark names one flight, so it lapses by itself as soon as another one is current.
    return IsCurrentFlight(_planning.LeftSegment) && side == _planning.LeftBy;
}

bool MatchSimulation::FavouredTouch(const BallFlightPlan& plan) const {
    // Only touches by the user's team can be favoured, and of those only serves, attacks, tips and
    // blocks.
    if (plan.InitiatingTeam() != _config.UserTeam) return false;
    switch (plan.ShotKind()) {
        case ContactKind::Serve:
            return Has(_solver.FavourUser(), UserFavour::Serves);
        case ContactKind::Attack:
        case ContactKind::Tip:
            return Has(_solver.FavourUser(), UserFavour::Attacks);
        case ContactKind::Block:
            return Has(_solver.FavourUser(), UserFavour::Blocks);
        default:
            return false;
    }
}

/// The ball belongs to the team in whose court it can be played; but a team that has just dug or set it may play it
/// first, as long as it can reach it and has hits left.
void MatchSimulation::PlanNextContactAt(const BallFlightPlan& plan, float preparationTime) {
    const ContactKind kind = plan.ShotKind();
    const bool offTheNet = Tuning().NetGivesBack && plan.SegmentId() == _planning.OffTheNetSegment;
    const bool favoured = FavouredTouch(plan);
    _ball.PlannedContact = nullptr;
    // A serve may not be blocked, nor may a favoured attack or tip. A favoured block leaves
    // blocking open, as does any touch that is not favoured.
    _ball.BlockingAllowed = kind != ContactKind::Serve && (!favoured || kind == ContactKind::Block);

    // A flight that does not come down through the playable height has no destination; the half
    // the ball is over at preparationTime then decides.
    const TeamSide destination = plan.DestinationSide(PlayableHeight, Geometry())
                                     .value_or(CourtGeometry::SideOfZ(plan.PositionAt(preparationTime).Z));
    TeamSide side = destination;
    ContactRef contact;
    const std::optional<TeamSide> last = _ledger.LastTouchTeam();
    const bool ownBall = kind == ContactKind::Dig || kind == ContactKind::Set || kind == ContactKind::EmergencySet;
    // If Near digs a ball that would drop on Far's side, Near is asked first while it has a hit
    // left. If it cannot reach the ball, the destination side is planned below and replaces it as
    // NextContactSide.
    if (Tuning().OwnBallFirst && ownBall && last && *last != destination && _ledger.RemainingHits(*last) >= 1) {
        side = *last;
        _planning.NextContactSide = side;
        contact = PlanContactOf(side, plan, preparationTime, offTheNet);
    }
    if (!contact) {
        side = destination;
        _planning.NextContactSide = side;
        const bool crosses = side != plan.InitiatingTeam();
        // A favoured ball that crosses gets no receiver, and neither does a serve that stays on
        // its own side. The early return also means that no reception failure is recorded.
        if (crosses ? favoured : kind == ContactKind::Serve) return;
        contact = PlanContactOf(side, plan, preparationTime, offTheNet);
    }

    _ball.PlannedContact = contact;
    if (contact)
        OpenReceivePrompt(*contact);
    else if (_ledger.HitsUsedBy(side) == 0 && ManualReception(side))
        RecordReceptionFailure(side, plan.SegmentId(), labels::OutOfReach);
}

MatchSimulation::ContactRef MatchSimulation::PlanContactOf(TeamSide side, const BallFlightPlan& plan, float now,
                                                           bool offTheNet) {
    // The side has given up this flight, so it must not be planned for again.
    if (LeftTheBall(side)) return nullptr;
    TeamState& team = Team(side);
    // Read once, so only one planner runs; after three hits none does and the result is null.
    const int hits = _ledger.HitsUsedBy(side);
    std::optional<PlannedContact> contact;
    if (hits == 0) contact = PlanFirstHit(team, plan, now);
    // When the ball was touched, the athletes had already moved through this step.
    if (hits == 1) contact = PlanSecondHit(team, plan, _clock.StepEndSimTime(), offTheNet);
    if (hits == 2) contact = PlanThirdHit(team, plan, _clock.StepEndSimTime(), offTheNet);
    return contact ? std::make_shared<const PlannedContact>(*contact) : nullptr;
}

std::optional<PlannedContact> MatchSimulation::PlanFirstHit(TeamState& team, const BallFlightPlan& plan, float now) {
    TeamCoordinator& coordinator = team.Coordinator();
    // A user who receives by hand is first offered a choice. If the coordinator has none to give,
    // the ordinary first contact is planned with the manual flag set.
    const bool manual = ManualReception(team.Side());
    if (manual)
        if (auto choice = coordinator.PlanFirstBallChoice(plan, _ledger, now)) return choice;
    return coordinator.PlanFirstContact(plan, _ledger, now, manual, false, manual && _config.HumanPlayOrLeaveOutBalls);
}

std::optional<PlannedContact> MatchSimulation::PlanSecondHit(TeamState& team, const BallFlightPlan& plan, float now,
                                                             bool offTheNet) {
    TeamCoordinator& coordinator = team.Coordinator();
    std::optional<PlannedContact> contact = coordinator.PlanSecondContact(plan, _ledger, now, offTheNet);
    if (!contact) {
        // Nobody can make the normal second contact, so the ball is sent over as a free ball. The
        // cue is given only if someone can reach it for that.
        contact = coordinator.PlanSafeReturn(plan, _ledger, now, ContactKind::FreeBall, std::nullopt, offTheNet);
        if (contact) Cue(team.Side(), labels::SetterOutOfReachFreeBall);
    } else if (PancakeLift(team) || PancakeSave(*contact)) {
        // After a pancake no set is offered, so plays left from before must go, or later steps
        // could still act on them.
        coordinator.ChosenPlay.reset();
        coordinator.OfferedPlays = nullptr;
        _planning.LastPlan[team.Side()].reset();
    } else {
        OpenSetOpportunity(team, *contact);
    }
    return contact;
}

std::optional<PlannedContact> MatchSimulation::PlanThirdHit(TeamState& team, const BallFlightPlan& plan, float now,
                                                            bool offTheNet) {
    // Here the set itself is the goal, so no third hit is planned.
    if (SetsToCarts()) return std::nullopt;
    TeamCoordinator& coordinator = team.Coordinator();
    const TeamSide side = team.Side();
    // Settled before planning, because the contact is planned for the action the hitter will
    // finish with.
    const AthleteActionKind finish = AttackFinish(team, _attack.Decision[side]);
    std::optional<PlannedContact> contact = coordinator.PlanThirdContact(plan, _ledger, now, finish);
    if (contact) {
        // The prompt is tied to this contact's time and flight, so it opens only once an attack is
        // really planned.
        OpenAttackPrompt(team, contact->Athlete, contact->SimTime, plan.SegmentId());
        return contact;
    }
    contact = coordinator.PlanSafeReturn(plan, _ledger, now, ContactKind::SafeReturn, std::nullopt, offTheNet);
    if (!contact) return std::nullopt;
    Cue(side, labels::EmergencyReturn);
    // The safe return takes the place of the attack, so an open swing prompt and its decision
    // would no longer have a ball to act on.
    if (Tuning().UserSwingClosesOnEmergency && NeedsUser(side)) {
        ClosePrompt(PromptKind::Attack, side, PromptOutcome::Invalidated);
        _attack.Decision[side].reset();
    }
    return contact;
}

bool MatchSimulation::PancakeLift(const TeamState& team) const {
    // Looks back at the pass already played, while PancakeSave looks at the second contact being
    // planned.
    return Tuning().PancakeSecondPopsUp && team.Coordinator().PancakedPass;
}

bool MatchSimulation::PancakeSave(const PlannedContact& contact) const {
    // A contact may carry no stance, so that is checked before the stance is asked.
    return Tuning().PancakeSecondIsSave && contact.Stance && contact.Stance->Pancake();
}

} // namespace gameplay
