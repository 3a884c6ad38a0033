/*
 * Turns real frame time into fixed simulation steps and carries the match through its phases.
 * Advance asks the clock how many steps a frame is worth, Step handles commands and hands over to
 * the method of the current phase, and those methods decide when the phase is done. A point opens
 * in BeginPoint, ends in EndRally or as a let in WatchRally, and rests in DeadBall until
 * BeginPoint runs again or the match is over. PreServe and DeadBall share _phase.Timer, so it is
 * set before either is entered.
 */
#include <algorithm>
#include <cmath>
#include <string>

#include "base/Format.h"
#include "base/Numbers.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

constexpr float HeldBallHeight = 1.2f;
// Simulation seconds, loaded into _phase.Timer by BeginPoint and counted down in StepPreServe.
constexpr float FirstPointDelay = 0.5f;
constexpr float WarmUpDelay = 0.2f;

/// Ready for the serve: this near to his place; on the bench: outside the court and a margin around it.
constexpr float ServeInPlace = 0.02f;
// A benched athlete is in the way only when both limits are undercut: at X = 5.2, Z = 3 he is
// clear, at X = 4.5, Z = 3 he is not.
constexpr float ClearOfCourtX = 4.95f;
constexpr float ClearOfCourtZ = 9.45f;

} // namespace

// Steps still owed from an earlier call, as when a Step threw halfway through the loop below, run
// before anything new. Step lowers the count ahead of its pause check, so this ends even in a
// paused match.
void MatchSimulation::Advance(float realDeltaSeconds) {
    // Judged before commands and pace can move the limit. A frame of 0.10 s that fits a limit of
    // 0.12 s is cut to 0.08 s if the limit drops there; a frame too long from the start reaches
    // the clock uncut.
    const bool fits = realDeltaSeconds <= _clock.LongestFrame();
    while (_phase.PrepaidSteps > 0) Step();
    CollectCommands();

    const std::int32_t stalls = _clock.StallCount();
    // A negative SlowUntilRealTime means that no impact slowdown is running, so its end is noticed
    // once and then cleared.
    const bool impactOver = _pace.SlowUntilRealTime >= 0.0 && ImpactSlowRemaining() <= 0.0f;
    if (impactOver) _pace.SlowUntilRealTime = -1.0;
    // The clock still runs below game speed although none of the reasons for slowness holds any
    // more; the scale must then be worked out again.
    const bool leftBehind = ImpactSlowRemaining() <= 0.0f && _clock.TimeScale() < _config.GameSpeed &&
                            !_pace.DecisionSlowdown && !_pace.ActionWindowSlow && _pace.HostTimeScale >= 1.0f;
    if (Tuning().PaceOnlyInPlay || _pace.Returning || impactOver || leftBehind) ApplyTimeScale();

    // Where the pace has just risen, the match falls behind and does not stall.
    if (fits) realDeltaSeconds = std::min(realDeltaSeconds, _clock.LongestFrame());
    const int steps = _clock.Advance(realDeltaSeconds);
    // A stall shows only as a higher count after the clock has advanced, and it is dealt with
    // before the steps of this frame run.
    if (_clock.StallCount() != stalls) PrepareForInterruption();

    // Clears the flag on every way out, so a Step that throws does not leave later direct steps
    // looking as if they ran inside Advance.
    struct InsideAdvance {
        bool& Flag;
        explicit InsideAdvance(bool& flag) : Flag(flag) { Flag = true; }
        ~InsideAdvance() { Flag = false; }
    };
    _phase.PrepaidSteps = steps;
    const InsideAdvance inside(_phase.InAdvance);
    for (int i = 0; i < steps; ++i) Step();
}

void MatchSimulation::Step() {
    // Read before the count drops, so that the last prepaid step still counts as granted. An
    // ungranted step, such as one from RunToCompletion with nothing prepaid, has to add its own
    // real time to the clock.
    const bool granted = _phase.PrepaidSteps > 0 || _phase.InAdvance;
    if (_phase.PrepaidSteps > 0) --_phase.PrepaidSteps;
    // Advance sets the scale for its own steps; a step from outside it must do so itself while the
    // pace is returning.
    if (!_phase.InAdvance && _pace.Returning && Tuning().SlowMotionEnterSeconds > 0.0f) ApplyTimeScale();
    ProcessCommands();
    // Commands are handled even while paused. A paused step uses up its prepaid count but moves
    // neither the phase nor the time.
    if (_clock.IsPaused()) return;

    StepPhase();
    // Closed only after the phase has run, so within a step SimTime is its start and
    // StepEndSimTime its end.
    _clock.CompleteStep();
    if (!granted) _clock.AccrueDirectStepRealTime();
    // BeginPoint runs in the middle of a step and only raises the flag; the capture waits until
    // the clock has closed that step.
    if (_checkpoint.CaptureDue) CapturePointStart();
}

// Steps spent while paused count towards maxSteps too, so a paused match gives false once they are
// used up. With zero or less it only reports the phase.
bool MatchSimulation::RunToCompletion(std::int32_t maxSteps) {
    for (std::int32_t i = 0; i < maxSteps && Phase() != MatchPhase::MatchOver; ++i) Step();
    return Phase() == MatchPhase::MatchOver;
}

void MatchSimulation::StepPhase() {
    switch (Phase()) {
        case MatchPhase::PreServe:
            return StepPreServe();
        case MatchPhase::ServeAim:
            return StepServeAim();
        case MatchPhase::InPlay:
            return StepInPlay();
        case MatchPhase::DeadBall:
            return StepDeadBall();
        case MatchPhase::IdlePause:
            // The result does not matter here, as this phase has no other work to pass over.
            SkippedRep();
            return;
        case MatchPhase::MatchOver:
            for (const TeamSide side : BothSides) Team(side).Coordinator().CompleteLiberoExchangeAfterMatch();
            return;
    }
    throw base::InvalidOperationError(base::Format("Unhandled phase {0}", static_cast<std::int32_t>(Phase())));
}

void MatchSimulation::StepPreServe() {
    if (SkippedRep()) return;
    if (FedRep()) return StepFeed();

    // Runs on below zero, and ServeMayBegin reads the negative part as the time already waited for
    // the court.
    _phase.Timer -= StepSeconds;
    if (Tuning().FormationHurryOnceServerSet && ServerAtSpot())
        for (const TeamSide side : BothSides) Team(side).Coordinator().HurryToFormation();
    UpdateMovement();
    StepAthletes();
    // Comes after the athletes have moved, so the ball stays with the server and does not trail a
    // step behind.
    HoldBallAtServer();
    if (!ServeMayBegin()) return;

    if (IsWarmUp() && HoldBall) return;
    // With too many idle prompts behind it, the match pauses here and opens no further one.
    if (_prompt.IdleCounter >= Tuning().IdlePromptLimit) return SetPhase(MatchPhase::IdlePause);
    OpenServePrompt();
    SetPhase(MatchPhase::ServeAim);
}

bool MatchSimulation::ServeMayBegin() {
    // A user server in his place skips both the timer and the readiness check, but not a libero
    // exchange that is still under way.
    if (UserServerAtSpot() && !LiberoExchangePending()) {
        FinishLiberoExchanges();
        return true;
    }
    if (_phase.Timer > 0.0f) return false;
    if (CourtPlayersReady() && CourtPresented()) return true;

    const float timeout = Tuning().CourtReadinessTimeout;
    // The timeout counts from the moment the timer reaches zero: a timer of 0.5 and a timeout of 3
    // give up after 3.5 s. A timeout of zero or less waits without limit.
    if (timeout <= 0.0f || -_phase.Timer < timeout) return false;
    ++_court.Timeouts;
    FinishLiberoExchanges();
    return true;
}

void MatchSimulation::StepServeAim() {
    if (SkippedRep()) return;
    UpdatePrompts();
    UpdateMovement();
    StepAthletes();
    // The serve is struck in the step whose end reaches the contact time: contact at 10.005 falls
    // in the step that ends at 10.01.
    if (!_serve.Pending || _clock.StepEndSimTime() < _serve.ContactSimTime) return;
    ExecuteServe(*_serve.Pending);
    // Must follow ExecuteServe, whose argument is the value held here.
    _serve.Pending.reset();
}

void MatchSimulation::StepInPlay() {
    const float start = _clock.SimTime();
    // A warm-up rep that has run its time ends with neither reason nor scorer, before anything
    // moves in this step.
    if (_warmUp.RepEndsAt && start >= *_warmUp.RepEndsAt) return EndRep(std::nullopt, std::nullopt, "");

    // Late plans and dives come before the movement, so athletes can act on them in this same
    // step.
    TryOpenLateReception();
    if (Tuning().UserRingOpensAtBudget) ShowHeldRings();
    TryPlanLateDig();
    TryFallBackFromFirstBall();
    if (Tuning().UserDiveOnTap) {
        MissUntappedDives();
        for (const PromptRef& prompt : _prompt.Open)
            if (prompt->Answered) ThrowLateDive(*prompt);
    }

    UpdateMovement();
    StepAthletes();
    // Blocks and bodies are taken after the athletes have moved and before the ball does, so the
    // ball meets them where they stand now.
    SetBlockVolumes();
    SetBodies();
    if (const std::optional<BallEvent> event = _ball.Step(start, StepSeconds)) HandleBallEvent(*event);

    // The ball event may have ended the rally, and then prompts and watchdog must not touch the
    // new phase.
    if (Phase() == MatchPhase::InPlay) {
        UpdatePrompts();
        WatchRally();
    }
}

void MatchSimulation::SetBlockVolumes() {
    _movement.VolumeScratch.clear();
    for (const TeamSide side : BothSides) {
        // A side that has left this flight puts up no block against it.
        if (LeftTheBall(side)) continue;
        const std::vector<BlockVolume>& volumes = Team(side).Coordinator().BuildBlockVolumes();
        _movement.VolumeScratch.insert(_movement.VolumeScratch.end(), volumes.begin(), volumes.end());
    }
    _ball.SetBlockVolumes(_movement.VolumeScratch);
    _ball.BlockPlaneDepth = Tuning().BlockHandsOverNet;
    _ball.OwnBlockPassesHands = Tuning().BlockThroughChance > 0.0f;
}

void MatchSimulation::WatchRally() {
    const bool tooLong = _clock.SimTime() - _phase.RallyStartSimTime > Tuning().MaxRallySimSeconds;
    // The position is asked for only while a flight plan exists; a NaN or infinite value in it
    // counts as a lost ball.
    const bool ballLost = _ball.Plan() && !_ball.PositionAt(_clock.SimTime()).IsFinite();
    if (!tooLong && !ballLost) return;

    ++_phase.WatchdogCount;
    Publish(std::make_shared<WatchdogEvent>(tooLong
                                                ? "Rally exceeded the maximum duration; replaying the point as a let"
                                                : "Non-finite ball state; replaying the point as a let"));
    // No OnRallyCompleted, rotation or libero policy follows as in EndRally, so the lineups stay
    // as they were for the replay.
    _rules.AbortRallyAsLet();
    CloseAllPrompts(PromptOutcome::Invalidated);
    _ball.Hold(Vec3::Zero);
    _phase.Timer = Tuning().DeadBallDelay;
    SetPhase(MatchPhase::DeadBall);
}

void MatchSimulation::StepDeadBall() {
    _phase.Timer -= StepSeconds;
    UpdateMovement();
    StepAthletes();
    if (_phase.Timer > 0.0f || (IsWarmUp() && HoldReps)) return;
    // Benched athletes are asked as well, so one unfinished action anywhere holds up the next
    // point.
    for (const TeamSide side : BothSides)
        for (const Athlete& athlete : Team(side).Athletes())
            if (!athlete.IsAvailableForNewAction()) return;

    // A warm-up goes on to the next rep whatever the score says. Below this line the match is
    // over, which is what makes reading the winner valid.
    if (!_rules.IsMatchOver() || IsWarmUp()) return BeginPoint(false);
    SetPhase(MatchPhase::MatchOver);
    Publish(std::make_shared<MatchEndedEvent>(*_rules.Winner(), _rules.ScoreNear(), _rules.ScoreFar()));
}

void MatchSimulation::SetPhase(MatchPhase phase) {
    if (phase == MatchPhase::InPlay)
        for (const TeamSide side : BothSides) Team(side).Coordinator().EndTravelPace();
    if (phase == MatchPhase::PreServe) {
        // Each new PreServe gets its own revision, so a readiness report meant for an earlier
        // point no longer matches.
        _court.PresentationReady = false;
        ++_court.Revision;
    }
    // Set before the pace and the listeners are told, so both find the new phase in place.
    _phase.Current = phase;
    if (Tuning().PaceOnlyInPlay) PaceFollowsTheBall();
    Publish(std::make_shared<PhaseChangedEvent>(phase));
}

void MatchSimulation::BeginPoint(bool firstPoint) {
    // Has to come before the ledger is reset, while it still holds the finished rally.
    if (!firstPoint) RecordPointForTraits();
    ApplyRivalTraitForPoint();
    if (IsWarmUp()) BeginRep();
    _rules.BeginRally();
    _ledger.ResetForRally();

    // What else a rally leaves behind names its flights, which never come back.
    _planning.NextContactSide.reset();
    _planning.ReplansThisSegment = 0;
    _planning.LastPlan = {};
    _serve.Pending.reset();
    _set.ContactTime = {};
    _attack.Decision = {};
    _attack.BlockLateSegment = NoSegment;
    CloseAllPrompts(PromptOutcome::Invalidated);

    // Later points had their libero policy applied by EndRally. It must precede PrepareTeam, which
    // validates the lineup and sends it into formation.
    if (firstPoint) ApplyLiberoPolicy(true);
    _phase.Celebrating = false;
    for (const TeamSide side : BothSides) PrepareTeam(Team(side), firstPoint);

    if (FedRep()) {
        _warmUp.Feeder = Team(_warmUp.Feed->Team).Coordinator().WarmUpFeeder();
        _ball.Hold(FeederHoldPoint());
    } else {
        HoldBallAtServer();
    }
    _ball.BlockingAllowed = false;
    // The first point wins over warm-up: 0.5 s, then 0.2 s for a rep, else two fifths of the
    // dead-ball delay, so 2 s gives 0.8 s.
    _phase.Timer = firstPoint ? FirstPointDelay : IsWarmUp() ? WarmUpDelay : Tuning().DeadBallDelay * 0.4f;
    SetPhase(MatchPhase::PreServe);
    _checkpoint.CaptureDue = true;
}

void MatchSimulation::PrepareTeam(TeamState& team, bool firstPoint) {
    const bool serving = team.Side() == _rules.ServingTeam();
    team.Lineup().Validate();
    for (Athlete& athlete : team.Athletes()) athlete.ReleaseAction();

    TeamCoordinator& coordinator = team.Coordinator();
    coordinator.ResetForRally();
    if (IsWarmUp()) {
        const WarmUpFeed& feed = *_warmUp.Feed;
        const bool fedTeam = feed.Team == team.Side();
        // Comes after ResetForRally and before SmallCast is asked, so the receive pattern is built
        // for the cast of this rep.
        coordinator.SetWarmUp(team.Side() == _config.UserTeam ? feed.Cast : feed.RivalCast, FedRep() && fedTeam,
                              FedRep() && !fedTeam, serving);
    }
    coordinator.PrepareReceivePattern(serving || coordinator.SmallCast());
    // The first point puts the athletes straight into place; later they travel there, and
    // CourtPlayersReady holds the serve for them.
    if (firstPoint)
        coordinator.SnapToFormation(serving);
    else
        coordinator.TravelToFormation(serving);
}

void MatchSimulation::HoldBallAtServer() {
    const TeamState& team = Team(_rules.ServingTeam());
    _ball.Hold(team.Get(team.Lineup().ServerId()).Position().WithY(HeldBallHeight));
}

void MatchSimulation::ApplyLiberoPolicy(bool initial) {
    for (const TeamSide side : BothSides) {
        TeamState& team = Team(side);
        const bool serves = side == _rules.ServingTeam();
        // In a warm-up both teams are treated as serving.
        const LiberoTransition transition = team.Lineup().ApplyLiberoPolicyAtDeadBall(IsWarmUp() || serves);
        team.Lineup().Validate();
        // At the first point nobody has to walk on or off, as SnapToFormation places the athletes.
        if (!initial) team.Coordinator().BeginLiberoExchange(transition, serves);
        Publish(std::make_shared<RotationChangedEvent>(side, team.Lineup().RotationIndex(), transition));
    }
}

void MatchSimulation::EndRally(RallyEndReason reason, TeamSide scorer, std::int32_t terminalEventId,
                               std::string_view evidence) {
    if (IsWarmUp()) return EndRep(reason, scorer, evidence);

    CloseAllPrompts(PromptOutcome::Invalidated);
    const RallyResult result = _rules.EndRally(reason, scorer, terminalEventId, std::string(evidence));
    _ball.PlannedContact = nullptr;
    // Must be known before the timer is set, because it chooses the budget in
    // CurrentDeadBallBudget.
    _phase.Celebrating = IsBigPoint(result);
    Publish(std::make_shared<RallyEndedEvent>(result, std::string(AdjudicationLabel(reason))));

    // The order matters: the scorer rotates if he won the serve, and only then does the libero
    // policy look at the lineup.
    for (const TeamSide side : BothSides) Team(side).Lineup().OnRallyCompleted();
    if (result.ServiceChanged) Team(scorer).Lineup().Rotate();
    ApplyLiberoPolicy(false);

    // Read only now: listeners have just said how long they need.
    const float extension =
        std::isfinite(PointPresentationExtension) ? std::max(0.0f, PointPresentationExtension) : 0.0f;
    const float delay = std::isfinite(PointPresentationDelay) ? PointPresentationDelay : 0.0f;
    // With a delay of 1.5, a budget of 4 and an extension of 1, a request for 0 gives 1.5 and one
    // for 7 gives 5. A request that is not finite counts as 0.
    _phase.Timer = base::Clamp(delay, Tuning().DeadBallDelay, CurrentDeadBallBudget() + extension);
    SetPhase(MatchPhase::DeadBall);
}

bool MatchSimulation::IsBigPoint(const RallyResult& result) const {
    // Asked after the rules have booked the point, so match point refers to the new score. This
    // and the long rally count even with CelebrateBigPoints off.
    if (result.MatchEnded || _rules.IsMatchPoint(result.Scorer)) return true;
    if (_clock.SimTime() - _phase.RallyStartSimTime >= Tuning().CelebratedRallySeconds) return true;
    if (!_config.CelebrateBigPoints) return false;

    const RallyEndReason reason = result.Reason;
    if (reason == RallyEndReason::Ace || reason == RallyEndReason::BlockPoint) return true;
    const ContactRecord* last = _ledger.LastRecord();
    if (reason == RallyEndReason::AttackKill && last && last->OutgoingVelocity.Length() >= Tuning().BigKillSpeed)
        return true;
    const bool strike =
        reason == RallyEndReason::AttackKill || reason == RallyEndReason::TipKill || reason == RallyEndReason::TouchOut;
    return Tuning().UserStrikesCelebrated && result.Scorer == _config.UserTeam && strike;
}

float MatchSimulation::CurrentDeadBallBudget() const {
    return _phase.Celebrating ? Tuning().MaxCelebrationSeconds : Tuning().MaxDeadBallSeconds;
}

void MatchSimulation::FinishLiberoExchanges() {
    for (const TeamSide side : BothSides) Team(side).Coordinator().FinishLiberoExchangeNow();
}

bool MatchSimulation::CourtPlayersReady() const {
    // Without exact readiness, places are not measured; it is enough that the active athletes are
    // idle and free.
    const bool exact = Tuning().WaitForCourtReadiness;
    for (const TeamSide side : BothSides) {
        const TeamState& team = Team(side);
        if (team.Coordinator().LiberoExchangePending()) return false;
        for (const Athlete& athlete : team.Athletes()) {
            const Vec3 place = athlete.Position();
            if (team.Lineup().IsActive(athlete.Id())) {
                // An active athlete who is away does not hold up the serve.
                if (athlete.Away) continue;
                if (athlete.Activity() != AthleteActivity::Idle || !athlete.IsAvailableForNewAction()) return false;
                if (exact && Vec3::HorizontalDistance(place, athlete.Target()) > ServeInPlace) return false;
            } else if (exact && std::abs(place.X) < ClearOfCourtX && std::abs(place.Z) < ClearOfCourtZ) {
                return false;
            }
        }
    }
    return true;
}

void MatchSimulation::RequireCourtPresentation(bool required) {
    _court.PresentationRequired = required;
    // Changing the requirement drops an earlier report, so readiness has to be reported afresh.
    _court.PresentationReady = false;
}

void MatchSimulation::ReportCourtPresentationReady(std::int64_t revision, bool ready) {
    // A report for revision 7 is ignored once the court is at 8.
    if (!_court.PresentationRequired || revision != _court.Revision) return;
    // The presenter's word counts only if the simulation finds its own players ready at that
    // moment.
    _court.PresentationReady = ready && CourtPlayersReady();
}

std::string_view MatchSimulation::AdjudicationLabel(RallyEndReason reason) {
    switch (reason) {
        case RallyEndReason::Ace:
            return labels::CallAce;
        case RallyEndReason::ServeIntoNet:
            return labels::CallServeIntoNet;
        case RallyEndReason::ServeOut:
            return labels::CallServeOut;
        case RallyEndReason::ServeAntenna:
            return labels::CallServeAntenna;
        case RallyEndReason::AttackKill:
            return labels::CallSpike;
        case RallyEndReason::TipKill:
            return labels::CallTip;
        case RallyEndReason::AttackOut:
            return labels::CallOut;
        case RallyEndReason::AttackIntoNet:
            return labels::CallAttackIntoNet;
        case RallyEndReason::AttackAntenna:
            return labels::CallAntenna;
        case RallyEndReason::BlockPoint:
            return labels::CallBlock;
        case RallyEndReason::TouchOut:
            return labels::CallTouchOut;
        case RallyEndReason::OverpassDropped:
            return labels::CallOverpass;
        case RallyEndReason::FreeBallDropped:
            return labels::CallFreeBall;
        case RallyEndReason::BallDownOwnSide:
            return labels::CallBallDown;
        case RallyEndReason::NoHitsRemaining:
            return labels::CallNoHitsLeft;
    }
    throw base::ArgumentOutOfRangeError("reason");
}

// Relies on ClosePrompt taking the prompt off the list, or the loop would not end. It gets its own
// copy of the reference, not the list element that is about to go.
void MatchSimulation::CloseAllPrompts(PromptOutcome outcome) {
    while (!_prompt.Open.empty()) ClosePrompt(PromptRef(_prompt.Open.back()), outcome);
}

} // namespace gameplay
