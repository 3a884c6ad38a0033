/*
 * Answers prompts on behalf of the computer and turns the answers into game state. DecideWithBrain
 * sends a prompt to the method for its kind, which asks the side's brain, or the warm-up feed
 * where one dictates the rival's play. The results land in the pending serve, the coordinator's
 * chosen play, the side's attack decision or a block commitment, where later simulation steps pick
 * them up. A chosen set also opens the attack prompt early, so the hitter can decide before the
 * set is played. The setter tip and block helpers at the end serve the same prompts.
 */
#include <algorithm>

#include "base/Format.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// The least power of a serve that nobody gave a power, and what the server's courage adds.
constexpr float PlainServePower = 0.7f;
// Scaled by the team's serve aggression: 0.5 gives 0.7 + 0.5 * 0.3 = 0.85.
constexpr float AggressiveServePower = 0.3f;

/// An opponent this near to the attack, along the net, stands in a block.
constexpr float BlockFormedRadius = 1.2f;
/// The computer always swings in good time.
constexpr float LeastTimingQuality = 0.85f;
// Added to the least quality, so a computer's swing lies between 0.85 and 1.0.
constexpr float TimingQualitySpread = 0.15f;
/// A hitter takes so long to decide, beyond his team's reaction, and does it at the latest so long before his contact.
constexpr float HitterDelay = 0.1f;
// Caps the hitter's waiting time, so that a slow reaction still yields a decision before the
// contact.
constexpr float HitterMargin = 0.05f;

} // namespace

void MatchSimulation::DecideWithBrain(const PromptRef& prompt) {
    switch (prompt->Kind) {
        case PromptKind::Serve:
            return DecideServe(prompt);
        case PromptKind::SetChoice:
            return DecideSetChoice(prompt);
        case PromptKind::Attack:
            return DecideAttack(prompt);
        case PromptKind::BlockCommit:
            return DecideBlockCommit(prompt);
        // Receptions aren't decided by a brain, so this kind falls through to the error below.
        case PromptKind::Reception:
            break;
    }
    throw base::InvalidOperationError(
        base::Format("Unhandled prompt kind {0}", static_cast<std::int32_t>(prompt->Kind)));
}

// The prompt is answered only once a serve is really scheduled. If the server can't start his
// action, it stays open and unanswered.
void MatchSimulation::DecideServe(const PromptRef& prompt) {
    const TeamSide side = prompt->Team;
    if (IsWarmUp()) {
        const TeamPoint aim = RivalAim();
        if (!ScheduleServe(aim.U, aim.V, false)) return;
        // ScheduleServe fills in a power from the team's profile, so the feed's power has to be
        // written after it.
        _serve.Pending->Power = _warmUp.Feed->Power;
    } else {
        OpponentBrain& brain = *_brains[side];
        // With ServeRisk off the brain isn't asked at all, and the serve is a standing one at an
        // ordinary target.
        const bool goesForIt = _config.ServeRisk && brain.DecideServeGoesForIt();
        const bool jumps = _config.ServeRisk && brain.DecideServeJumps(Team(side).Lineup().ServerId());
        const TeamPoint aim = goesForIt ? brain.DecideServeCorner() : brain.DecideServeTarget(Team(Opponent(side)));
        if (!ScheduleServe(aim.U, aim.V, jumps)) return;
    }
    prompt->Answered = true;
    ClosePrompt(prompt, PromptOutcome::Answered);
}

// Looks for a play in a fixed order: the warm-up feed's set, then a setter tip, then the brain's
// own choice. The first that applies wins.
void MatchSimulation::DecideSetChoice(const PromptRef& prompt) {
    const TeamSide side = prompt->Team;
    OpponentBrain& brain = *_brains[side];
    TeamCoordinator& coordinator = Team(side).Coordinator();
    const TeamState& opponent = Team(Opponent(side));
    const std::optional<PlayPlanResult>& plan = _planning.LastPlan[side];

    std::optional<PlayOption> set;
    if (const PlayOption* fed = IsWarmUp() && plan ? RivalSet(side, *plan) : nullptr) set = *fed;
    if (!set && CanSetterTip(side)) {
        // A tip leaves the method at once, so no play is chosen and no attack prompt is prepared.
        if (const std::optional<TeamPoint> aim = brain.DecideSetterTip(opponent))
            return CommitSetterTip(*prompt, std::make_shared<const CommitSetterTipCommand>(
                                                side, prompt->Id, aim->U, aim->V, _clock.RealTimeElapsed()));
    }
    // Without a plan there are no options to choose from, and the prompt ends answered without a
    // play.
    if (!set && plan) {
        set = brain.DecideSet(*plan, opponent, coordinator.PassQuality);
        if (Tuning().CombinationRoutes && set->Combination()) set = CheckedCombination(side, *set, plan->Options);
    }
    if (set) {
        // Stored before the attack prompt is opened, because DecideAttack compares that prompt's
        // hitter with this play.
        coordinator.ChosenPlay = set;
        OpenPreparingAttack(side, *set);
    }
    prompt->Answered = true;
}

// Works for an attack that is already the ball's planned contact and for one still being prepared
// while the set is awaited. Either way the decision is stored for the side and not carried out
// here.
void MatchSimulation::DecideAttack(const PromptRef& prompt) {
    const TeamSide side = prompt->Team;
    const TeamState& team = Team(side);
    const ContactRef planned = _ball.PlannedContact;
    // The ball has no contact of this side to decide about, so the prompt is used up.
    if (!planned || planned->Team != side) {
        prompt->Answered = true;
        return;
    }
    AthleteId hitter = planned->Athlete;
    Vec3 point = planned->Point;
    // While preparing, the planned contact is still the set, so hitter and point must come from
    // the chosen play.
    if (prompt->Preparing) {
        const std::optional<PlayOption>& play = team.Coordinator().ChosenPlay;
        // The play is gone or has another hitter. The prompt isn't marked as answered, unlike in
        // the case above.
        if (!play || play->Hitter != prompt->Hitter) return;
        hitter = play->Hitter;
        point = AttackPoint(side, *play);
    }

    const TeamState& opponent = Team(Opponent(side));
    // Any block pressure within 1.2 of the attack point along the net counts as a formed block.
    const bool blockFormed = opponent.Coordinator().BlockPressureAt(point.X, BlockFormedRadius) > 0;
    const OpponentBrain::Attack shot = _brains[side]->DecideAttack(opponent, point, blockFormed);
    const float timing = _rng.Range(0.0f, TimingQualitySpread);
    AttackDecision decision{.EarlySwing = false,
                            .Power = team.Profile().SpikePowerScale * shot.Power,
                            .U = shot.U,
                            .V = shot.V,
                            .Kind = shot.Kind,
                            .TimingQuality = LeastTimingQuality + timing,
                            .FromUser = false,
                            .Opportunity = prompt->Id,
                            .Hitter = hitter,
                            .ReleaseTimestamp = 0.0};
    // The feed overrides the brain's shot only for the rival. Perfect timing and a fixed power
    // make the drill's ball repeatable.
    if (IsWarmUp() && side != _config.UserTeam && !_warmUp.Feed->RivalPlaysItself) {
        const TeamPoint aim = RivalAim();
        decision.U = aim.U;
        decision.V = aim.V;
        decision.Kind = _warmUp.Feed->RivalTips ? ShotKind::Tip : ShotKind::Spike;
        decision.TimingQuality = 1.0f;
        decision.Power = _warmUp.Feed->Power;
    }
    _attack.Decision[side] = decision;
    prompt->Answered = true;
}

// Commits the block to one attacker, or to nobody if no target is found; the prompt counts as
// answered in both cases.
void MatchSimulation::DecideBlockCommit(const PromptRef& prompt) {
    const TeamSide side = prompt->Team;
    const TeamSide attackers = Opponent(side);
    std::optional<AthleteId> target;
    // The set is already in the air, so its hitter is known and needs no guess. The segment must
    // match the prompt's, otherwise the target would come from another flight.
    if (prompt->ReadCommittedSet) {
        const BallFlightPlan* set = SetInFlight(attackers);
        const ContactRef& planned = _ball.PlannedContact;
        if (set && set->SegmentId() == prompt->SegmentId && planned && planned->Team == attackers &&
            planned->Kind == ContactKind::Attack)
            target = planned->Athlete;
    } else {
        target = _brains[side]->DecideBlockCommit(prompt->Threats, Team(attackers));
    }
    if (target) ApplyBlockCommit(Team(side), *prompt, *target, BlockShade::None);
    prompt->Answered = true;
}

// Starts the server's action and fixes the moment of contact. False means that no action began and
// the pending serve is untouched.
bool MatchSimulation::ScheduleServe(float u, float v, bool jump) {
    TeamState& team = Team(_rules.ServingTeam());
    Athlete& server = team.Get(team.Lineup().ServerId());
    const std::int32_t segment = _ball.CurrentSegmentId();
    // A jump that can't be started falls back to the standing serve below, so the stored Jump flag
    // tells what happens, not what was asked.
    const bool jumps = jump && server.TryStartJumpServe(segment, Tuning().ServeJumpContactLift, JumpServeToss(),
                                                        Tuning().ServeJumpApproach, Tuning().JumpServeOwnAnchor);
    const float tossLead = jumps ? JumpServeToss() : Tuning().ServeTossDelay;
    if (!jumps) {
        if (!server.TryStartAction(AthleteActionKind::Serve, segment)) return false;
        // Enters the action part-way, so exactly tossLead remains until its contact. With a
        // contact at 0.9 and a lead of 0.6 it begins at 0.3.
        server.Action().Elapsed = server.Action().Profile->Contact - tossLead;
    }
    _serve.Pending = {.Power = team.Profile().ServeAggression * AggressiveServePower + PlainServePower,
                      .U = u,
                      .V = v,
                      .Jump = jumps,
                      .FromUser = false};
    _serve.ContactSimTime = _clock.TimeAfter(tossLead);
    if (Tuning().PaceOnlyInPlay) PaceFollowsTheBall();
    return true;
}

// Takes the moment the hitter is ready, but no later than the margin before contact; a block lead
// can hold him back further. From 10.0 with a reaction of 0.2 he is ready at 10.3. For a contact
// at 11.0 and a lead of 0.4 he waits until 10.6.
float MatchSimulation::HitterDecisionTime(TeamSide side, float contactTime, float from) const {
    const float ready = from + _brains[side]->ReactionDelay() + HitterDelay;
    const float early = std::min(contactTime - HitterMargin, ready);
    const float blockLead = Tuning().HitterReadsBlockLead;
    return blockLead > 0.0f ? std::max(early, contactTime - blockLead) : early;
}

// Both signs are turned round: a feed target of (0.5, -0.3) becomes (-0.5, 0.3).
TeamPoint MatchSimulation::RivalAim() const { return {-_warmUp.Feed->TargetU, _warmUp.Feed->TargetV}; }

// Finds the option that the feed asks of the rival, or null if it asks for none or the lane isn't
// offered. The result points into the plan's options and is valid only as long as they are.
const PlayOption* MatchSimulation::RivalSet(TeamSide team, const PlayPlanResult& plan) const {
    const WarmUpFeed& feed = *_warmUp.Feed;
    if (team == _config.UserTeam || !feed.RivalSetLane) return nullptr;
    const PlayOption* slow = nullptr;
    const PlayOption* fast = nullptr;
    for (const PlayOption& option : plan.Options) {
        if (option.Lane != *feed.RivalSetLane || option.Combination() || option.Template == PlayTemplateKind::FreeBall)
            continue;
        // A reference to the pointer itself, so the assignment below fills the right slot and
        // keeps the first option of each pace.
        const PlayOption*& first = option.IsFast() ? fast : slow;
        if (!first) first = &option;
    }
    // A missing fast set falls back to the slow one, but a slow one that is missing isn't replaced
    // by a fast one.
    return fast && feed.RivalSetsFast ? fast : slow;
}

void MatchSimulation::OpenPreparingAttack(TeamSide team, const PlayOption& chosen) {
    const ContactRef set = _ball.PlannedContact;
    if (SetsToCarts() || chosen.Template == PlayTemplateKind::FreeBall || !set) return;
    // The hitter meets the ball when the set has been played and has flown its time: a set at 5.0
    // with a flight of 1.2 gives 6.2.
    const float deadline = set->SimTime + chosen.FlightTime(Tuning());
    const PromptRef prompt = Open(PromptKind::Attack, team, deadline, set->SegmentId);
    prompt->Preparing = true;
    prompt->Hitter = chosen.Hitter;
    // Only a computer's prompt gets a decision time; a user's waits for his input.
    if (!NeedsUser(team)) prompt->AiDecisionSimTime = HitterDecisionTime(team, deadline, _clock.SimTime());
    PublishAttackPrompt(*prompt);
}

Vec3 MatchSimulation::AttackPoint(TeamSide side, const PlayOption& option) const {
    const float reach = Team(side).Get(option.Hitter).Attributes().AttackReach();
    return option.BackRow() ? PlayPlanner::ContactPoint(option, Tuning(), side, reach)
                            : _solver.LaneContactPoint(side, option.Lane, option.IsQuick(), reach);
}

// Commits only to an attacker whom the prompt offered; any other is ignored without an event.
void MatchSimulation::ApplyBlockCommit(TeamState& defenders, const Prompt& prompt, AthleteId attacker,
                                       BlockShade shade) {
    const ThreatOption* threat = nullptr;
    for (const ThreatOption& offered : prompt.Threats)
        if (offered.Attacker == attacker) threat = &offered;
    if (!threat) return;

    const TeamSide side = defenders.Side();
    TeamCoordinator& coordinator = defenders.Coordinator();
    const float worldX = BlockLaneX(side, threat->Lane);
    // Judged before CommitBlock runs in the next statement, so it reflects the state at the moment
    // of the commitment.
    const bool helped = coordinator.TapConfirmsReadDouble(attacker) || HelperCanStillReach(defenders, worldX);
    Publish(std::make_shared<BlockCommittedEvent>(side, attacker, coordinator.CommitBlock(attacker, worldX, shade),
                                                  helped));
}

bool MatchSimulation::HelperCanStillReach(const TeamState& defenders, float worldX) const {
    const TeamCoordinator& coordinator = defenders.Coordinator();
    const std::optional<float> attackTime = coordinator.KnownAttackContactTime;
    // With no attack time known yet, the helper is given the benefit of the doubt.
    if (!attackTime) return true;
    const float travel = coordinator.BlockPairTravel(worldX).second;
    return _clock.SimTime() <= TeamCoordinator::LatestUsefulCommit(*attackTime, travel, Tuning());
}

bool MatchSimulation::CanSetterTip(TeamSide side) const {
    const PromptRef prompt = FindPrompt(PromptKind::SetChoice, side);
    return prompt && !prompt->Answered && PlannedOn(*prompt) && SetterCanAttack(side);
}

bool MatchSimulation::SetterTipCommitted() const {
    const PromptRef prompt = FindPrompt(PromptKind::SetChoice, _config.UserTeam);
    return prompt && prompt->SetterTip;
}

bool MatchSimulation::UserSetterTipOffered() const {
    const TeamSide side = _config.UserTeam;
    // The planned contact is read only after CanSetterTip has held, so the order of these
    // conditions must stay.
    return NeedsUser(side) && CanSetterTip(side) &&
           SkillRules::CanSetterTip(UserTeam().SkillLevel(_ball.PlannedContact->Athlete, SkillLine::SetterTip));
}

} // namespace gameplay
