/*
 * Turns queued commands into changes of the match state. Pause and resume act as soon as they are
 * taken from the queue; other commands wait in a pending list until simulation time reaches their
 * timestamp, and then go to a handler chosen by type. Handlers that answer a prompt validate the
 * opportunity first, check their own conditions next, and then record the answer on the prompt,
 * the serve, the attack decision or the team's coordinator. Refusals are published as events that
 * carry the command and a reason.
 */
#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Format.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

constexpr std::string_view MatchIsPaused = "Match is paused";
constexpr std::string_view OutsideOpportunity = "Input outside opportunity";
constexpr std::string_view AutomaticRecovery = "Automatic recovery";
constexpr std::string_view ReceptionChanged = "Reception changed or is automatic";

/// A dead ball that the user cuts short goes on this long.
constexpr float CutDeadBall = 0.1f;

/// Where a setter can tip the ball.
constexpr float ShortCourtHalfWidth = 4.3f;
constexpr float ShortCourtNearest = 0.8f;
constexpr float ShortCourtDeepest = 3.0f;

// Keeps NaN and infinity out of a stored aim, where they would spread into whatever is calculated
// from it.
bool Finite(float u, float v, float power) { return std::isfinite(u) && std::isfinite(v) && std::isfinite(power); }

} // namespace

// Empties the queue in order, so a pause or resume governs the commands behind it: for pause, tap,
// resume, serve, the tap is refused and the serve becomes pending. Commands that were already
// pending at the pause are refused by PrepareForInterruption.
void MatchSimulation::CollectCommands() {
    while (const MatchCommandPtr command = _commands.TryDequeue()) {
        if (As<PauseMatchCommand>(command)) {
            _clock.Pause();
            PrepareForInterruption();
        } else if (As<ResumeMatchCommand>(command)) {
            _clock.Resume();
        } else if (_clock.IsPaused()) {
            Reject(command, MatchIsPaused);
        } else {
            _command.Pending.push_back(command);
        }
    }
}

void MatchSimulation::ProcessCommands() {
    CollectCommands();
    if (_clock.IsPaused()) return;
    // The index moves only past a command that has to wait; after an erase the next one slides
    // into the same place. Commands that are due are therefore applied in order of arrival, but
    // they can overtake one that is still waiting.
    for (std::size_t i = 0; i < _command.Pending.size();) {
        const MatchCommandPtr command = _command.Pending[i];
        const std::optional<float> time = _clock.TryMapTimestamp(command->RealTimestamp);
        // A command more than one step ahead of the simulation, plus a small margin, stays for a
        // later call. One whose timestamp cannot be mapped is not kept but refused below.
        if (time && *time > _clock.SimTime() + StepSeconds + TimeMargin) {
            ++i;
            continue;
        }
        // Removed before it is handled, so it cannot be applied twice. The local pointer keeps the
        // command alive.
        _command.Pending.erase(_command.Pending.begin() + static_cast<std::ptrdiff_t>(i));
        if (time)
            Apply(command);
        else
            Reject(command, "Invalid, paused, or expired input timestamp");
    }
}

// The helper lambda reads the command type from the handler's parameter, tests for it and calls
// the handler on a match. The chain stops at the first match, so a new command type must be added
// there or it is refused as unknown.
void MatchSimulation::Apply(const MatchCommandPtr& command) {
    const auto handled = [&]<typename T>(void (MatchSimulation::*handle)(const std::shared_ptr<const T>&)) {
        if (!As<T>(command)) return false;
        (this->*handle)(std::static_pointer_cast<const T>(command));
        return true;
    };
    if (As<ContinueCommand>(command)) return HandleContinue();
    // Aiming alone changes nothing.
    const bool known = As<AimAttackCommand>(command) || handled(&MatchSimulation::HandleServeCommand) ||
                       handled(&MatchSimulation::HandleFirstBallAttack) ||
                       handled(&MatchSimulation::HandleSendFreeBall) || handled(&MatchSimulation::HandleReceiveTap) ||
                       handled(&MatchSimulation::HandleLeaveBall) || handled(&MatchSimulation::HandleSafeAttack) ||
                       handled(&MatchSimulation::HandleSetterTip) || handled(&MatchSimulation::HandleChooseSet) ||
                       handled(&MatchSimulation::HandleCommitAttack) || handled(&MatchSimulation::HandleCommitBlock) ||
                       handled(&MatchSimulation::HandleBlockJump);
    if (!known) Reject(command, "Unknown command type");
}

// Called on a pause. It refuses what is still pending and withdraws setter tips and attack
// decisions on the sides that need the user, so that they can be chosen again after the resume.
void MatchSimulation::PrepareForInterruption() {
    // Whoever sent them may have to send them again: a serve is waited for without end.
    for (const MatchCommandPtr& command : std::exchange(_command.Pending, {})) Reject(command, MatchIsPaused);
    for (const PromptRef& prompt : _prompt.Open) {
        if (!NeedsUser(prompt->Team)) continue;
        // Without clearing Answered, ValidateOpportunity would refuse the new choice as already
        // answered.
        if (prompt->SetterTip) {
            prompt->SetterTip = nullptr;
            prompt->Answered = false;
            Cue(prompt->Team, labels::TipCancelledChooseAgain);
        }
        // The attack decision is dropped and the prompt opened to a new one. If too little real
        // time is left to read it, the prompt goes to automatic recovery, and the attack handlers
        // then refuse input: with a floor of 0.5 seconds, 0.3 left triggers this and 0.5 does not.
        if (prompt->Kind == PromptKind::Attack) {
            _attack.Decision[prompt->Team].reset();
            prompt->Answered = false;
            Publish(std::make_shared<AttackInputResetEvent>(prompt->Id));
            if (RealSecondsUntil(prompt->DeadlineSimTime) < Tuning().ReadablePromptFloorRealSeconds)
                prompt->AutomaticRecovery = true;
        }
    }
    if (const ContactRef planned = _ball.PlannedContact) OpenReceivePrompt(*planned);
}

// The reason is copied into the event, because callers also pass views of temporary formatted text
// that ends with the call.
void MatchSimulation::Reject(const MatchCommandPtr& command, std::string_view reason) {
    Publish(std::make_shared<CommandRejectedEvent>(command, std::string(reason)));
}

// Returns the prompt if the command may answer it. On null the refusal has already been published,
// so callers just return and must not reject a second time.
MatchSimulation::PromptRef MatchSimulation::ValidateOpportunity(const MatchCommandPtr& command,
                                                                OpportunityId opportunity, PromptKind expected) {
    const auto refuse = [&](std::string_view reason) {
        Reject(command, reason);
        return nullptr;
    };
    const PromptRef prompt = FindPrompt(opportunity);
    if (!prompt) return refuse(base::Format("Stale or unknown opportunity {0}", opportunity));
    if (prompt->Kind != expected || prompt->Team != command->Team)
        return refuse(
            base::Format("Opportunity {0} does not accept {1} from {2}", opportunity, expected, command->Team));

    // The time that counts is the command's own timestamp, not the moment of processing. It may
    // lie up to one step before the opening and no later than the deadline: with a step of 0.02,
    // an opening at 5.0 and a deadline at 6.0, 4.99 passes and 6.01 fails.
    const std::optional<float> time = _clock.TryMapTimestamp(command->RealTimestamp);
    if (prompt->Hidden || !time || *time < prompt->OpenSimTime - StepSeconds || *time > prompt->DeadlineSimTime)
        return refuse(OutsideOpportunity);

    // A block commit can be repeated until the deadline. A reception can be answered again only
    // while an early tap has left it armed.
    const bool again = expected == PromptKind::BlockCommit || (expected == PromptKind::Reception && prompt->EarlyArmed);
    if (prompt->Answered && !again) return refuse(base::Format("Opportunity {0} already answered", opportunity));
    return prompt;
}

// Cuts a dead ball short or leaves the idle pause; in other phases it only clears the idle
// counter. The minimum never lengthens a dead ball: 2.0 seconds left become 0.1, but 0.05 stay
// 0.05.
void MatchSimulation::HandleContinue() {
    _prompt.IdleCounter = 0;
    if (Phase() == MatchPhase::DeadBall) _phase.Timer = std::min(_phase.Timer, CutDeadBall);
    if (Phase() != MatchPhase::IdlePause) return;
    // When the tuning does not wait for the court, it counts as ready without asking about players
    // or presentation.
    const bool courtReady = !Tuning().WaitForCourtReadiness || (CourtPlayersReady() && CourtPresented());
    // Here the match goes through PreServe with a timer of zero instead of opening the serve
    // prompt directly.
    if (FedRep() || !courtReady) {
        _phase.Timer = 0.0f;
        return SetPhase(MatchPhase::PreServe);
    }
    OpenServePrompt();
    SetPhase(MatchPhase::ServeAim);
}

// The prompt is closed only after the serve has been scheduled. If an earlier check fails, it
// stays unanswered and the user can try again.
void MatchSimulation::HandleServeCommand(const std::shared_ptr<const ServeAtCommand>& command) {
    const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::Serve);
    if (!prompt) return;
    if (Phase() != MatchPhase::ServeAim || _serve.Pending) return Reject(command, "Serve already in progress");
    if (!Finite(command->TargetU, command->TargetV, command->Power)) return Reject(command, "Invalid serve aim");

    _prompt.IdleCounter = 0;
    const bool jumps = ServeJumps(command->Team, command->Power, command->Kind);
    if (!ScheduleServe(command->TargetU, command->TargetV, jumps)) return Reject(command, "Server not ready");
    // Scheduling must have succeeded by this point, since the pending serve is written to without
    // a test.
    _serve.Pending->FromUser = true;
    _serve.Pending->Power = command->Power;
    prompt->Answered = true;
    ClosePrompt(prompt, PromptOutcome::Answered);
}

// Stores the whole command on the prompt and publishes the prompt again as answered, without
// closing it. It needs a planned contact that offers the first-ball choice.
void MatchSimulation::HandleFirstBallAttack(const std::shared_ptr<const CommitFirstBallAttackCommand>& command) {
    const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::Reception);
    if (!prompt) return;
    const ContactRef planned = PlannedFor(*prompt);
    if (!planned || !planned->IsFirstBallChoice || prompt->AutomaticRecovery)
        return Reject(command, "First-ball attack unavailable");
    if (!Finite(command->TargetU, command->TargetV, command->Power)) return Reject(command, "Invalid first-ball aim");

    prompt->FirstBallShot = command;
    prompt->Answered = true;
    _prompt.IdleCounter = 0;
    PublishReceivePrompt(*prompt, *planned);
    Cue(command->Team, labels::FirstBallSpikeReady);
}

// A free ball is graded by its timing like a receive tap and ends in the same AcceptTap; the
// command stored on the prompt marks the difference.
void MatchSimulation::HandleSendFreeBall(const std::shared_ptr<const SendFreeBallCommand>& command) {
    const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::Reception);
    if (!prompt) return;
    const ContactRef planned = PlannedFor(*prompt);
    if (!planned || prompt->AutomaticRecovery) return Reject(command, ReceptionChanged);
    // No flight leads farther away than that.
    if (!Geometry().IsInsidePlayableZone(command->TargetU, command->TargetV))
        return Reject(command, "Invalid free-ball aim");
    // Asked before anything is stored, so a refused free ball leaves the prompt as it was.
    if (!_ledger.Evaluate(command->Team, planned->Athlete, ContactKind::FreeBall).IsLegal)
        return Reject(command, "A free ball is not a legal contact here");

    prompt->FreeBall = command;
    // Offsets are negative before the deadline: a command at 4.7 for a deadline at 5.0 gives -0.3.
    const float offset = TimeOf(*command) - prompt->DeadlineSimTime;
    AcceptTap(*prompt, *planned, {PassTiming(offset, *planned), labels::FreeBallOver});
}

// Finds the prompt the tap is meant for, then either grades and accepts it or, if it comes before
// the reception window, keeps it as an early tap that can be improved.
void MatchSimulation::HandleReceiveTap(const std::shared_ptr<const ReceiveTapCommand>& command) {
    bool offTheBlock = false;
    // If the opportunity changes, the tap is copied with the new id but its original timestamp, so
    // validation and grading still judge the moment of the tap.
    const OpportunityId meant = FollowBall(*command, offTheBlock);
    const auto tap = meant == command->Opportunity
                         ? command
                         : std::make_shared<const ReceiveTapCommand>(command->Team, meant, command->RealTimestamp);
    const PromptRef prompt = ValidateOpportunity(tap, meant, PromptKind::Reception);
    if (!prompt) return;
    const ContactRef planned = PlannedFor(*prompt);
    if (!planned || prompt->AutomaticRecovery) return Reject(tap, ReceptionChanged);

    float offset = TimeOf(*tap) - prompt->DeadlineSimTime;
    // A tap made for the flight before a block can lie far ahead of the new deadline. It is moved
    // to the early edge of the window so that it is graded and not treated as early: with a window
    // of 0.4, an offset of -0.9 becomes -0.4.
    if (offTheBlock) offset = std::max(offset, -ReceptionWindow());
    const bool again = prompt->EarlyArmed;
    if (PassReactionOrder(tap->Team) || offset >= -ReceptionWindow() - TimeMargin)
        return AcceptTap(*prompt, *planned, GradeTap(offset, *planned, again));
    // A second early tap changes nothing and publishes no refusal.
    if (again) return;

    // The early tap already counts as an answer with the early quality, which stays if no other
    // tap follows. EarlyArmed lets ValidateOpportunity accept a later tap that replaces it.
    prompt->Answered = true;
    prompt->ReceiveQuality = EarlyReceiveQuality;
    prompt->EarlyArmed = true;
    _prompt.IdleCounter = 0;
    PublishReceivePrompt(*prompt, *planned);
    Cue(tap->Team, labels::EarlyTapAgain);
}

// Leads a tap on a closed reception prompt to the live one when both belong to the same ball
// flight. The id comes back unchanged if there is no live reception, if the named prompt still
// exists, or if it is not among the closed receptions.
OpportunityId MatchSimulation::FollowBall(const ReceiveTapCommand& tap, bool& offTheBlock) const {
    const PromptRef live = FindPrompt(PromptKind::Reception, tap.Team);
    if (!live || FindPrompt(tap.Opportunity)) return tap.Opportunity;
    const auto closed = std::ranges::find(_prompt.ClosedReceptions, tap.Opportunity, &ClosedReception::Opportunity);
    if (closed == _prompt.ClosedReceptions.end()) return tap.Opportunity;
    if (closed->SegmentId == live->SegmentId) return live->Id;

    // A different segment is accepted only if the recorded replacement joins exactly these two:
    // with Before 7 and After 8, the closed prompt must be on 7 and the live one on 8. The tuning
    // can turn this off.
    const std::optional<ReplacedFlight>& replaced = _reception.OffTheBlock;
    offTheBlock = Tuning().UserTapStaysWithBall && replaced && replaced->Before == closed->SegmentId &&
                  replaced->After == live->SegmentId;
    return offTheBlock ? live->Id : tap.Opportunity;
}

// Grades by the offset from the deadline. Under PassReactionOrder there are three fixed steps and
// earlier is better: with a late room of 0.1 and an orange start of 0.3, -0.05 is late, -0.2 is
// orange and -0.5 is perfect. Otherwise the quality follows a timing curve.
MatchSimulation::TapGrade MatchSimulation::GradeTap(float offset, const PlannedContact& contact, bool again) const {
    const TeamSide side = contact.Team;
    const bool late = offset > -LatePassRoom(side);
    if (PassReactionOrder(side)) {
        if (late) return {Tuning().UserLatePassQuality, labels::ReceiveReady};
        if (offset > -OrangePassStart(side)) return {Tuning().UserOrangePassQuality, labels::ReceiveReady};
        return {1.0f, labels::PerfectReceive};
    }
    const std::string_view plain = again ? labels::ReceiveUpgraded : labels::ReceiveReady;
    const float window = ReceptionWindow();
    const float perfectZone = PerfectPassZone(side);
    // A late tap keeps its timing quality but is scaled down: a timing of 0.8 with a late quality
    // of 0.5 gives 0.4. It never gets the perfect cue here.
    if (late) {
        const float timing = ReceiveTimingQuality(std::max(offset, -window), window, perfectZone);
        return {timing * Tuning().UserLatePassQuality, plain};
    }
    const float quality = PassTiming(offset, contact);
    return {quality, offset >= -perfectZone || quality >= 1.0f ? labels::PerfectReceive : plain};
}

// Common end of receive taps and free balls. Clearing EarlyArmed makes the answer final, as
// ValidateOpportunity then refuses further input on this reception. The fields are set before the
// calls that are handed the prompt.
void MatchSimulation::AcceptTap(Prompt& prompt, const PlannedContact& contact, const TapGrade& grade) {
    prompt.ReceiveQuality = grade.Quality;
    prompt.Answered = true;
    prompt.EarlyArmed = false;
    _prompt.IdleCounter = 0;
    RefreshDigReadable();
    ThrowLateDive(prompt);
    PublishReceivePrompt(prompt, contact);
    Cue(prompt.Team, grade.Cue);
}

// Still possible after an early tap, but refused after a graded one because the prompt is then
// answered. The planned contact is let go before the prompt is closed.
void MatchSimulation::HandleLeaveBall(const std::shared_ptr<const LeaveBallCommand>& command) {
    const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::Reception);
    if (!prompt) return;
    const ContactRef planned = PlannedOn(*prompt);
    if (!planned) return Reject(command, "Reception changed");
    _prompt.IdleCounter = 0;
    LetBallGo(*planned);
    ClosePrompt(prompt, PromptOutcome::Answered);
    Cue(command->Team, labels::LeftIt);
}

// Only marks the prompt and does not set Answered, so an aimed attack can still follow. After a
// committed attack it is refused.
void MatchSimulation::HandleSafeAttack(const std::shared_ptr<const SafeAttackCommand>& command) {
    const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::Attack);
    if (!prompt) return;
    if (prompt->AutomaticRecovery) return Reject(command, AutomaticRecovery);
    _prompt.IdleCounter = 0;
    prompt->SafeHit = true;
}

void MatchSimulation::HandleSetterTip(const std::shared_ptr<const CommitSetterTipCommand>& command) {
    if (const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::SetChoice))
        CommitSetterTip(*prompt, command);
}

// Does not validate the opportunity itself; HandleSetterTip does that for queued commands. The
// prompt stays open with the tip stored on it, which lets PrepareForInterruption withdraw the tip.
void MatchSimulation::CommitSetterTip(Prompt& prompt, const std::shared_ptr<const CommitSetterTipCommand>& command) {
    // The limits are inclusive: U from -4.3 to 4.3 and V from 0.8 to 3.0. A NaN target fails these
    // comparisons, so no separate finiteness check is needed.
    const bool shortCourt = std::abs(command->TargetU) <= ShortCourtHalfWidth &&
                            command->TargetV >= ShortCourtNearest && command->TargetV <= ShortCourtDeepest;
    if (!shortCourt || !CanSetterTip(prompt.Team))
        return Reject(command, "Setter tip is not physically available or target is outside the short court");
    prompt.SetterTip = command;
    prompt.Answered = true;
    if (NeedsUser(prompt.Team)) _prompt.IdleCounter = 0;
    RefreshDecisionSlowdown();
    Cue(prompt.Team, labels::SetterTipReady);
}

// Accepts only an option that the prompt lists, stores the resulting play with the coordinator,
// closes the prompt and goes on to prepare the attack.
void MatchSimulation::HandleChooseSet(const std::shared_ptr<const ChooseSetOptionCommand>& command) {
    const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::SetChoice);
    if (!prompt) return;
    const PlayOption* chosen = nullptr;
    for (const PlayOption& option : prompt->Options)
        if (option.OptionId == command->OptionId) chosen = &option;
    if (!chosen) return Reject(command, base::Format("Option {0} is not eligible", command->OptionId));

    const TeamSide side = command->Team;
    // A free ball, or any choice without a planned contact, is taken unchanged. Otherwise the
    // result of ReachableSet is what gets stored, not the tapped option itself.
    const bool asItIs = chosen->Template == PlayTemplateKind::FreeBall || !_ball.PlannedContact;
    const PlayOption set = asItIs ? *chosen : ReachableSet(side, *chosen, prompt->Options, command->Tempo);
    _prompt.IdleCounter = 0;
    Team(side).Coordinator().ChosenPlay = set;
    prompt->Answered = true;
    // The chosen pointer leads into the prompt's options, so the steps after closing use the copy
    // in set.
    ClosePrompt(prompt, PromptOutcome::Answered);
    OpenPreparingAttack(side, set);
}

// Records the swing as the side's attack decision and marks the prompt answered but does not close
// it, so an interruption can still take the decision back.
void MatchSimulation::HandleCommitAttack(const std::shared_ptr<const CommitAttackCommand>& command) {
    const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::Attack);
    if (!prompt) return;
    if (prompt->AutomaticRecovery) return Reject(command, AutomaticRecovery);
    if (!Finite(command->TargetU, command->TargetV, command->Power)) return Reject(command, "Invalid attack aim");

    const TeamSide side = command->Team;
    const float time = TimeOf(*command);
    const float deadline = prompt->DeadlineSimTime;
    // A swing is early if it comes more than the attack window plus one step before the deadline.
    // With a window of 0.5, a step of 0.01 and a deadline at 10.0, 9.4 is early and 9.6 is not.
    const bool early =
        Tuning().UserAttackWaitsForWindow && NeedsUser(side) && time < deadline - AttackWindow() - StepSeconds;
    // An early quality of zero or less refuses early swings, which leaves the prompt open for
    // another try. A positive one caps the timing quality: a timing of 0.9 with a cap of 0.3 gives
    // 0.3.
    const float earlyQuality = Tuning().UserEarlySwingQuality;
    if (early && earlyQuality <= 0.0f) return Reject(command, OutsideOpportunity);

    const float timing = AttackTimingQuality(time - deadline, command->Kind, side);
    _prompt.IdleCounter = 0;
    // Replaces the whole decision, so nothing remains of an earlier one. Hitter and opportunity
    // come from the prompt, not from the command.
    _attack.Decision[side] = {.EarlySwing = early,
                              .Power = command->Power,
                              .U = command->TargetU,
                              .V = command->TargetV,
                              .Kind = command->Kind,
                              .TimingQuality = early ? std::min(timing, earlyQuality) : timing,
                              .FromUser = true,
                              .Opportunity = prompt->Id,
                              .Hitter = prompt->Hitter,
                              .ReleaseTimestamp = command->RealTimestamp};
    prompt->Answered = true;
}

// The user can send this again before the deadline to name another attacker, since
// ValidateOpportunity lets block commits repeat.
void MatchSimulation::HandleCommitBlock(const std::shared_ptr<const CommitBlockCommand>& command) {
    const PromptRef prompt = ValidateOpportunity(command, command->Opportunity, PromptKind::BlockCommit);
    if (!prompt) return;
    const AthleteId attacker = command->TargetAttacker;
    if (std::ranges::find(prompt->Threats, attacker, &ThreatOption::Attacker) == prompt->Threats.end())
        return Reject(command, base::Format("Attacker {0} is not a displayed threat", attacker));
    _prompt.IdleCounter = 0;
    ApplyBlockCommit(Team(command->Team), *prompt, attacker, command->Shade);
    // Kept in real time, not simulation time. CaptureTeam saves it, and RestoreTeam requires it to
    // be no later than the clock's elapsed real time.
    _command.LastHumanBlockInput[command->Team] = _clock.RealTimeElapsed();
    prompt->Answered = true;
}

// Has no opportunity to validate, so it checks the manual setting and the phase itself. The jump
// is timed by the current simulation time, not by the command's timestamp.
void MatchSimulation::HandleBlockJump(const std::shared_ptr<const BlockJumpCommand>& command) {
    TeamCoordinator& coordinator = Team(command->Team).Coordinator();
    if (!coordinator.ManualBlockJump) return Reject(command, "Block jumps are automatic");
    if (Phase() != MatchPhase::InPlay) return Reject(command, "No rally to block");
    coordinator.PressBlockJump(_clock.SimTime());
    _prompt.IdleCounter = 0;
}

} // namespace gameplay
