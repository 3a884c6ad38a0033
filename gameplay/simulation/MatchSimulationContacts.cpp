/*
 * Carries a planned contact from the moment the ball arrives to the start of the next flight.
 * VerifyAndResolveContact asks whether the contact is authorised and within reach, then hands it
 * to ResolveContact or ReplanMissedContact. A contact that succeeds here ends in FinishContact,
 * which closes the old flight's prompts, has RegisterAndLaunch record the touch and launch the
 * ball, and only then plans the next contact. The ball's planned contact and the replan counter
 * are the state that ties these steps together.
 */
#include <algorithm>

#include "base/Format.h"
#include "gameplay/physics/FloorBody.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// How often a flight is planned anew after an athlete missed it.
constexpr std::int32_t MaxReplans = 2;
/// A receiver who is farther from the ball than this throws himself after it.
constexpr float DiveAfterDistance = 0.8f;
/// Seconds that a ball lifted to a team-mate flies.
constexpr float RecoveryFlightTime = 1.1f;

// These two kinds need the player's consent under manual reception, and a miss of them is reported
// to him.
bool IsFirstContact(const PlannedContact& contact) {
    return contact.Kind == ContactKind::Receive || contact.Kind == ContactKind::Dig;
}

} // namespace

void MatchSimulation::VerifyAndResolveContact(const BallEvent& event, const BallFlightPlan& plan) {
    const PlannedContact& contact = *event.Contact;
    // Cleared before either check, so a refused or missed contact leaves the ball without a plan
    // unless replanning sets a new one.
    _ball.PlannedContact = nullptr;
    if (IsFirstContact(contact) && !ReceptionAuthorized(contact)) return;

    Athlete& athlete = Team(contact.Team).Get(contact.Athlete);
    // The event lies somewhere inside the step, while the athletes already stand at its end. With
    // an event at 1.99 and a step end at 2.00 the age is 0.01 s; an event after the step end
    // counts as age 0.
    const float age = std::max(0.0f, _clock.StepEndSimTime() - event.SimTime);
    // Attacks and first balls chosen to be struck are tested in the air and need the age. The
    // others are tested on the ground, where the planned dive matters instead.
    const bool reaches = contact.Kind == ContactKind::Attack || contact.IsFirstBallChoice
                             ? athlete.CanContactAirBall(contact.SegmentId, event.Position, age)
                             : athlete.CanContactGroundBall(contact.SegmentId, contact.RequiresDive, event.Position);
    if (reaches)
        ResolveContact(contact, athlete, event, plan);
    else
        ReplanMissedContact(contact, athlete, event, plan);
}

void MatchSimulation::ResolveContact(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                                     const BallFlightPlan& plan) {
    switch (contact.Kind) {
        case ContactKind::Receive:
        case ContactKind::Dig:
            return ResolveFirstContact(contact, athlete, event, plan);
        case ContactKind::Set:
        case ContactKind::EmergencySet:
            return ResolveSet(contact, athlete, event, plan);
        case ContactKind::Attack:
            return ResolveAttack(contact, athlete, event, plan, 1.0f);
        case ContactKind::FreeBall:
        case ContactKind::SafeReturn: {
            // Speed, slack, dive and passing skill alone make this quality; the prompts and
            // penalties of a first contact play no part.
            const float quality = _solver.ReceiveQuality(contact.PreparationSlack, event.Velocity.Length(),
                                                         contact.RequiresDive, athlete.Attributes().Passing);
            // A successful lift has already finished the contact, so a second FinishContact here
            // would launch the ball twice.
            if (TryRecoveryLift(contact, event, plan, quality)) return;
            return FinishContact(
                _solver.SafeReturn(contact.Team, contact.Athlete, event.Position, quality, contact.Kind, event.SimTime),
                contact, event, plan);
        }
        case ContactKind::Serve:
        case ContactKind::Tip:
        case ContactKind::Block:
            throw base::InvalidOperationError(base::Format("{0} is never a planned contact", contact.Kind));
    }
    // Each case above returns or throws, so only a value outside the named kinds gets here.
    throw base::InvalidOperationError(
        base::Format("Unhandled planned contact kind {0}", static_cast<std::int32_t>(contact.Kind)));
}

// Gives a missed ball another plan within the same flight. The counter is cleared by
// FinishContact, so the limit holds for each flight and not for the rally.
void MatchSimulation::ReplanMissedContact(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                                          const BallFlightPlan& plan) {
    // This stands before the limit check, so the player hears of the miss even when no replan is
    // left.
    if (IsFirstContact(contact) && ManualReception(contact.Team)) {
        DiveInVain(athlete, event.Position);
        RecordReceptionFailure(contact.Team, contact.SegmentId, labels::OutOfReach);
        Cue(contact.Team, labels::OutOfReach);
    }
    // With a limit of 2, the third miss on one flight returns here and the ball keeps no planned
    // contact.
    if (_planning.ReplansThisSegment >= MaxReplans) return;
    ++_planning.ReplansThisSegment;
    InvalidatePromptsForSegment(plan.SegmentId());
    // Other kinds go through ordinary planning. A missed attack is turned into a return over the
    // net, because its approach can't be repeated for the same ball.
    if (contact.Kind != ContactKind::Attack) return PlanNextContact(plan);

    const auto saved =
        Team(contact.Team)
            .Coordinator()
            .PlanSafeReturn(plan, _ledger, _clock.StepEndSimTime(), ContactKind::SafeReturn, contact.Athlete, false);
    if (!saved) return;
    Cue(contact.Team, labels::EmergencyReturn);
    _ball.PlannedContact = std::make_shared<const PlannedContact>(*saved);
}

// Shows the effort only; the contact is already lost. An athlete who is busy, or 0.8 or less from
// the ball, doesn't dive.
void MatchSimulation::DiveInVain(Athlete& athlete, Vec3 ball) {
    if (!athlete.IsAvailableForNewAction() || Vec3::HorizontalDistance(athlete.Position(), ball) <= DiveAfterDistance)
        return;
    if (Tuning().FloorBodyRoom) {
        FixedList<const Athlete*, LineupController::SlotCount> team;
        for (const Athlete& member : Team(athlete.Side()).ActiveAthletes()) team.push_back(&member);
        Vec3 end;
        // Must come before the Crowded test, which needs the end point that this call hands back.
        const ContactStance stance = athlete.DiveStance(ball, end);
        if (FloorBody::Crowded(athlete, stance, end, 0.0f, {team.begin(), team.end()})) return;
    }
    athlete.StartDive(ball);
}

// Without manual reception the answer is yes. Otherwise an open prompt must match both flight and
// athlete and be answered or on automatic recovery. An accepted prompt stays open, since
// ResolveFirstContact still reads its quality and closes it.
bool MatchSimulation::ReceptionAuthorized(const PlannedContact& contact) {
    const TeamSide side = contact.Team;
    if (!ManualReception(side)) return true;
    if (const PromptRef prompt = FindPrompt(PromptKind::Reception, side)) {
        const bool asked = prompt->SegmentId == contact.SegmentId && prompt->Hitter == contact.Athlete;
        if (asked && (prompt->Answered || prompt->AutomaticRecovery)) return true;
        ClosePrompt(prompt, PromptOutcome::TimedOutFallback);
    }
    // A too-early failure already noted for this flight and team is kept, so the later lapse
    // doesn't overwrite the real cause with "too late".
    const bool triedTooEarly = _reception.FailureSegment == contact.SegmentId && _reception.FailureTeam == side &&
                               _reception.Failure == labels::TooEarlyRetryMissed;
    if (!triedTooEarly) RecordReceptionFailure(side, contact.SegmentId, labels::TooLateNoTap);
    Cue(side, triedTooEarly ? labels::TooEarlyRetryMissed : labels::MissedReceive);
    return false;
}

// Order matters here: the old flight's segment and the defence's state are used before they are
// replaced or cleared.
void MatchSimulation::RegisterAndLaunch(const ContactResolution& resolution, TeamSide team, Vec3 incoming,
                                        bool bodyContact) {
    const BallFlightPlan& flight = *resolution.Plan;
    const ContactKind kind = resolution.Kind;
    // Registered under the segment of the arriving ball, hence before Launch.
    for (const AthleteId athlete : resolution.Participants)
        Team(team).Get(athlete).TryRegisterActionContact(_ball.CurrentSegmentId());
    const ContactRecord record =
        _ledger.Register(_rules.RallyId(), _clock.Tick(), team, resolution.Participants, kind, flight.StartPosition(),
                         incoming, flight.InitialVelocity(), resolution.Quality);
    for (const TeamSide side : BothSides) Team(side).Coordinator().ObserveContact(team, kind);
    _ball.Launch(resolution.Plan);

    const bool greatDig = team == _config.UserTeam && IsGreatDig(record, Tuning());
    if (greatDig) RequestImpactSlow();
    Publish(std::make_shared<ContactResolvedEvent>(record, bodyContact), flight.StartSimTime());
    if (greatDig) Cue(team, labels::GreatDig);
    // A block leaves the opponent's read and commitment as they are.
    if (kind == ContactKind::Block) return;

    const bool attack = IsAttackOverNet(kind);
    const TeamSide opponent = Opponent(team);
    TeamCoordinator& defence = Team(opponent).Coordinator();
    // Noted while the opponent's read and commitment still stand, as both are cleared below.
    if (attack) RecordBlockLateness(opponent, flight.SegmentId());
    defence.ClearDefensiveRead();
    // After a pass or a set the commitment survives, since the attack it was made for is still to
    // come.
    if (!attack && kind != ContactKind::Serve) return;
    defence.ClearCommitment();
    _set.ContactTime[team].reset();
}

void MatchSimulation::FinishContact(const ContactResolution& resolution, const PlannedContact& contact,
                                    const BallEvent& event, const BallFlightPlan& previous) {
    InvalidatePromptsForSegment(previous.SegmentId());
    RegisterAndLaunch(resolution, contact.Team, event.Velocity, false);
    // Reset before planning, so the new flight starts with its full number of replans.
    _planning.ReplansThisSegment = 0;
    PlanNextContact(*resolution.Plan);
}

// Keeps the ball on the own side instead of returning it. A false result has changed nothing, so
// the caller may still play the return.
bool MatchSimulation::TryRecoveryLift(const PlannedContact& contact, const BallEvent& event,
                                      const BallFlightPlan& previous, float quality) {
    const TeamSide side = contact.Team;
    // One hit goes into the lift and another must remain to send the ball over, so at least two
    // are needed.
    if (_ledger.RemainingHits(side) <= 1) return false;
    TeamCoordinator& coordinator = Team(side).Coordinator();
    const std::optional<Vec3> target = coordinator.RecoveryTarget(contact.Athlete, event.Position, RecoveryFlightTime);
    if (!target) return false;

    // The old play, set time and block commitment belong to an attack that won't happen. They go
    // before FinishContact, which plans the next touch.
    coordinator.ChosenPlay.reset();
    _set.ContactTime[side].reset();
    Team(Opponent(side)).Coordinator().ClearCommitment();
    FinishContact(_solver.RecoveryPass(side, contact.Athlete, event.Position, *target, quality, event.SimTime), contact,
                  event, previous);
    Cue(side, labels::SavingThirdBall);
    return true;
}

void MatchSimulation::MissUntouched(const PlannedContact& contact, std::string_view cue) {
    const TeamSide side = contact.Team;
    // Marks the flight as let through before LetBallGo runs.
    _planning.UntouchedSegment = contact.SegmentId;
    LetBallGo(contact);
    Cue(side, cue);
}

void MatchSimulation::RequestImpactSlow() {
    if (!_config.ImpactSlowMotionEnabled || _clock.IsPaused()) return;
    // Counted in real time, so the slowed game clock doesn't stretch the effect. At 10.0 s with a
    // length of 0.3 it ends at 10.3; another request moves the end and doesn't add up.
    _pace.SlowUntilRealTime = _clock.RealTimeElapsed() + static_cast<double>(Tuning().ImpactSlowSeconds);
    ApplyTimeScale();
}

} // namespace gameplay
