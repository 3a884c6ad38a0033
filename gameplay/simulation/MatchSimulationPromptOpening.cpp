/*
 * Opens the timed prompts that ask a side to receive, set, block or spike, and closes them again.
 * A planned contact is turned into a deadline in simulation time, and the prompt that Open makes
 * goes into the shared list _prompt.Open, on which FindPrompt and both ClosePrompt overloads work.
 * A set prompt can bring a block prompt for the other side, built from the same play options.
 * Where the user is not needed, set, block and attack prompts get a decision time for the
 * computer. Closing takes the prompt off the list first, so the time scales worked out afterwards
 * no longer count it.
 */
#include <algorithm>

#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

// Below this pass quality a side that can still attack gets the poor-pass cue; the options
// themselves are not filtered by it here.
constexpr float PoorPass = 0.35f;
// ClosePrompt drops the oldest entry when this many closed receptions are stored, so the ninth
// replaces the first.
constexpr std::size_t RememberedReceptions = 8;

/// A set is chosen this long before it is made; the computer decides a little earlier still.
constexpr float SetChoiceMargin = 0.03f;
constexpr float ComputerMargin = 0.01f;
/// The block decides faster than the setter.
constexpr float BlockReactionShare = 0.8f;

struct CartSet {
    Lane Where;
    PlayTemplateKind Template;
};
// The order matters: CartOptions numbers its options by it, so left is 1, middle 2 and right 3.
constexpr CartSet CartSets[] = {{Lane::Left, PlayTemplateKind::HighLeft},
                                {Lane::Middle, PlayTemplateKind::HighMiddle},
                                {Lane::Right, PlayTemplateKind::HighRight}};

} // namespace

// Ignores contacts other than a receive or dig, and sides without manual reception. Otherwise the
// ball is let go, or a prompt is opened and either shown at once or held back until its reaction
// budget begins. Needs a current flight plan, because the helpers called here read it unchecked.
void MatchSimulation::OpenReceivePrompt(const PlannedContact& contact) {
    const TeamSide side = contact.Team;
    const bool firstTouch = contact.Kind == ContactKind::Receive || contact.Kind == ContactKind::Dig;
    if (!firstTouch || !ManualReception(side)) return;
    // Noted even if the ball is let go below; otherwise TryOpenLateReception could offer the same
    // flight again.
    _reception.OfferedSegment = contact.SegmentId;
    const bool tapOnly = TapOnly(side);
    // A tap-only side is never given the automatic save, however short the warning; its prompt
    // waits for the tap instead.
    const bool automatic = !tapOnly && TooLateToReceive(contact);
    if (automatic && Team(side).Coordinator().ReadsFlightAsOut(*_ball.Plan())) return LetGo(contact);

    Athlete& receiver = Team(side).Get(contact.Athlete);
    receiver.Highlighted = true;
    // Has to be fetched before Open, which closes the old prompt of this kind and side. The shared
    // pointer keeps its answer readable for CarryAnswer.
    const PromptRef previous = tapOnly ? FindPrompt(PromptKind::Reception, side) : nullptr;
    const PromptRef prompt = Open(PromptKind::Reception, side, TapDue(contact), contact.SegmentId);
    prompt->AutomaticRecovery = automatic;
    prompt->Hitter = contact.Athlete;
    // DiveStart and FastBall choose the reaction budget, so both must be set before
    // DigReadableScale and RingBudget are asked.
    prompt->DiveStart = DiveOnTap(contact);
    if (prompt->DiveStart) prompt->DiveOwnStart = DiveOwnStart(contact);
    prompt->FastBall = IsFastBall();
    const float left = prompt->DeadlineSimTime - _clock.SimTime();
    if (tapOnly) {
        // The answer is carried and the scale stored before the refresh, which reads both from the
        // open prompts; an answered prompt normally asks for no slow motion.
        CarryAnswer(*prompt, previous.get());
        prompt->ReadableScale = DigReadableScale(left, *prompt);
        RefreshDigReadable();
    }

    // When the contact is planned again on the same flight, a ring the user has already seen must
    // not vanish.
    const bool shownBefore = previous && previous->SegmentId == prompt->SegmentId && !previous->Hidden;
    // Real seconds become simulation seconds at normal game speed: a budget of 0.6 at speed 0.5
    // gives 0.3. With 0.8 left until the deadline, the prompt stays hidden for 0.5.
    const float budget = RingBudget(*prompt) * _config.GameSpeed;
    if (budget > 0.0f && left > budget + StepSeconds && !prompt->Answered && !contact.IsFirstBallChoice &&
        !shownBefore) {
        // The prompt is in the list but not yet announced, and OpenPrompts leaves it out.
        // ShowHeldRings later restores the highlight and publishes it.
        prompt->Hidden = true;
        prompt->ShowAtSimTime = prompt->DeadlineSimTime - budget;
        receiver.Highlighted = false;
        return;
    }
    PublishReceivePrompt(*prompt, contact);
    if (automatic) Cue(side, labels::AutoSave);
}

// True when the warning in real time is shorter than the window for this kind of ball, or when a
// recent block by the user has used up too much of it.
bool MatchSimulation::TooLateToReceive(const PlannedContact& contact) const {
    const BallFlightPlan& flight = *_ball.Plan();
    // Multiplying by SignZ lets one comparison serve attackers on either half of the court.
    const bool deepAttack =
        flight.ShotKind() == ContactKind::Attack &&
        flight.StartPosition().Z * SignZ(Opponent(contact.Team)) > CourtGeometry::CenterLineBuffer();
    // A deep attack is measured against its own window, except while the clock is paused, when the
    // ordinary one applies.
    const float readable = deepAttack && !_clock.IsPaused() ? QuickDigReadableWindow : ReceiveWindow;
    const float warning = RealSecondsUntil(contact.SimTime);
    const double sinceBlock = _clock.RealTimeElapsed() - _command.LastHumanBlockInput[contact.Team];
    return warning < readable || NeedsBlockHandoffSave(warning, static_cast<float>(sinceBlock));
}

// Spikes and tips count whatever their speed, a block from HardReboundSpeed upwards, and other
// balls, serves included, not at all. ReactionBudget picks its seconds by this.
bool MatchSimulation::IsFastBall() const {
    const BallFlightPlan& flight = *_ball.Plan();
    switch (flight.ShotKind()) {
        case ContactKind::Attack:
        case ContactKind::Tip:
            return true;
        case ContactKind::Block:
            return flight.InitialVelocity().Length() >= Tuning().HardReboundSpeed;
        default:
            return false;
    }
}

// Keeps a tap alive when the reception is planned again. The replaced prompt comes first, but only
// for the same flight and the same athlete. Failing that, the tap kept in _reception is used,
// which has to match team and flight but not athlete, and which brings no spike or free-ball
// choice with it.
void MatchSimulation::CarryAnswer(Prompt& prompt, const Prompt* previous) const {
    const std::optional<CarriedTap>& tap = _reception.CarriedTap;
    if (previous && previous->Answered && previous->SegmentId == prompt.SegmentId &&
        previous->Hitter == prompt.Hitter) {
        prompt.Answered = true;
        prompt.EarlyArmed = previous->EarlyArmed;
        prompt.ReceiveQuality = previous->ReceiveQuality;
        prompt.FreeBall = previous->FreeBall;
        prompt.FirstBallShot = previous->FirstBallShot;
    } else if (tap && tap->Team == prompt.Team && tap->SegmentId == prompt.SegmentId) {
        prompt.Answered = true;
        prompt.EarlyArmed = tap->EarlyArmed;
        prompt.ReceiveQuality = tap->Quality;
    }
}

// Plans the plays for the coming set and settles how one is chosen. With an attack and enough real
// time the side gets a prompt, and the defenders may get one too. With an attack but too little
// time the conservative play is taken without asking. Without an attack the conservative play is
// taken as well, and a cue gives the reason.
void MatchSimulation::OpenSetOpportunity(TeamState& team, const PlannedContact& setterContact) {
    const TeamSide side = team.Side();
    TeamCoordinator& coordinator = team.Coordinator();
    const PlayPlanResult plan = SetsToCarts()
                                    ? CartOptions(team, setterContact.Athlete)
                                    : PlayPlanner::Compute({.Team = side,
                                                            .Lineup = &team.Lineup(),
                                                            .Roster = &team.Roster(),
                                                            .Athletes = &team.Athletes(),
                                                            .Ledger = &_ledger,
                                                            .Setter = setterContact.Athlete,
                                                            .ReceiveAttackPlan = coordinator.FirstAttackPlan(),
                                                            .SetterIsEmergency = coordinator.SetterIsEmergency,
                                                            .PassQuality = coordinator.PassQuality,
                                                            .SetterContactSimTime = setterContact.SimTime,
                                                            .SetterContactPoint = setterContact.Point,
                                                            .NowSimTime = _clock.SimTime(),
                                                            .QuickUnlocked = team.QuickUnlocked,
                                                            .BackRow = !IsWarmUp(),
                                                            .Tuning = &Tuning()});
    const bool canAttack = plan.HasAttackOption();
    if (canAttack && coordinator.PassQuality < PoorPass) Cue(side, labels::PoorPassHighSetOnly);
    // Stored because ApplyTimeout takes its conservative play from here if nobody has chosen by
    // the deadline.
    _planning.LastPlan[side] = plan;
    // A choice left from an earlier set would look like an answer to this one, as ApplyTimeout
    // tests whether ChosenPlay is empty.
    coordinator.ChosenPlay.reset();
    // The list is constant and the pointer is replaced as a whole, so a holder of the previous
    // list still sees it unchanged.
    coordinator.OfferedPlays = std::make_shared<const std::vector<PlayOption>>(plan.Options);

    // The floor is in real seconds, so it measures what a person gets to read, whatever the game
    // speed. Below it the block is not asked either.
    if (canAttack && RealSecondsUntil(setterContact.SimTime) >= Tuning().ReadablePromptFloorRealSeconds) {
        OpenSetPrompt(team, plan, setterContact.SimTime, setterContact.SegmentId);
        TeamState& defenders = Team(Opponent(side));
        if (defenders.Coordinator().CanBlock())
            OpenBlockPrompt(defenders, plan, setterContact.SimTime, setterContact.SegmentId);
        return;
    }
    coordinator.ChosenPlay = plan.Conservative();
    if (canAttack) return;
    // The cue depends on the text of the reasons. If the planner words them without "RECOVERING"
    // in capitals, the other cue is shown.
    const bool recovering = std::ranges::any_of(plan.UnavailableReasons, [](const std::string& reason) {
        return reason.find("RECOVERING") != std::string::npos;
    });
    Cue(side, recovering ? labels::HitterRecoveringFreeBall : labels::NoHitterReadyFreeBall);
}

PlayPlanResult MatchSimulation::CartOptions(const TeamState& team, AthleteId setter) const {
    PlayPlanResult plan;
    // The id comes from the size before the option is added, so ids start at 1 and follow the
    // table.
    for (const auto& [lane, kind] : CartSets)
        plan.Options.push_back({.OptionId = static_cast<std::int32_t>(plan.Options.size()) + 1,
                                .Template = kind,
                                .Hitter = LaneOwner(team, setter, lane),
                                .Lane = lane,
                                .Label = std::string(PlayPlanner::LaneLabel(lane))});
    return plan;
}

// Example: with the setter's contact at 10.00 the deadline is 9.97. The computer decides after its
// reaction delay, but at 9.96 at the latest, so it comes before the timeout.
void MatchSimulation::OpenSetPrompt(TeamState& team, const PlayPlanResult& plan, float setterContactTime,
                                    std::int32_t segmentId) {
    const TeamSide side = team.Side();
    const float deadline = setterContactTime - SetChoiceMargin;
    const PromptRef prompt = Open(PromptKind::SetChoice, side, deadline, segmentId);
    prompt->Options = plan.Options;
    // Runs after Open, so that the new prompt is already in the list when the slowdown is worked
    // out.
    if (NeedsUser(side))
        RefreshDecisionSlowdown();
    else
        prompt->AiDecisionSimTime =
            std::min(deadline - ComputerMargin, _clock.SimTime() + _brains[side]->ReactionDelay());
    Publish(
        std::make_shared<PlayOptionsChangedEvent>(side, prompt->Id, plan.Options, plan.UnavailableReasons, deadline));
}

// Turns the attackers' options into the threats a block can commit to. An attacker with several
// options appears once, with the lane of the first, and free balls are left out. Without threats
// no prompt is opened.
void MatchSimulation::OpenBlockPrompt(TeamState& defenders, const PlayPlanResult& attackPlan, float setterContactTime,
                                      std::int32_t segmentId) {
    std::vector<ThreatOption> threats;
    for (const PlayOption& option : attackPlan.Options) {
        const bool listed =
            std::ranges::any_of(threats, [&](const ThreatOption& threat) { return threat.Attacker == option.Hitter; });
        if (option.Template != PlayTemplateKind::FreeBall && !listed)
            threats.push_back({.Attacker = option.Hitter,
                               .Lane = option.Lane,
                               .Label = std::string(PlayPlanner::LaneLabel(option.Lane)),
                               .BackRow = option.BackRow()});
    }
    if (threats.empty()) return;

    const TeamSide side = defenders.Side();
    // The deadline lies a high set's flight after the setter's contact, so the user may still
    // commit while the ball is on its way. The computer has to decide before that contact.
    const PromptRef prompt =
        Open(PromptKind::BlockCommit, side, setterContactTime + Tuning().HighSetFlightTime, segmentId);
    // Copied here because the event below moves the list away.
    prompt->Threats = threats;
    // A reaction delay of 0.30 becomes 0.24 for the block, cut off 0.01 before the setter's
    // contact.
    if (!NeedsUser(side))
        prompt->AiDecisionSimTime = std::min(setterContactTime - ComputerMargin,
                                             _clock.SimTime() + _brains[side]->ReactionDelay() * BlockReactionShare);
    Publish(std::make_shared<DefenseOptionsChangedEvent>(side, prompt->Id, std::move(threats), setterContactTime));
}

// Turns the hitter's preparing prompt into the real one, or opens a new one. Reusing it keeps its
// id, whereas Open would close it as invalidated and give out another.
void MatchSimulation::OpenAttackPrompt(TeamState& team, AthleteId hitter, float contactTime, std::int32_t segmentId) {
    const TeamSide side = team.Side();
    PromptRef prompt = FindPrompt(PromptKind::Attack, side);
    if (prompt && prompt->Preparing && prompt->Hitter == hitter) {
        prompt->Preparing = false;
        prompt->SegmentId = segmentId;
        prompt->DeadlineSimTime = contactTime;
    } else {
        prompt = Open(PromptKind::Attack, side, contactTime, segmentId);
        prompt->Hitter = hitter;
        // Decided for a newly opened prompt; one that was being prepared keeps the value it has.
        prompt->AutomaticRecovery =
            NeedsUser(side) && RealSecondsUntil(contactTime) < Tuning().ReadablePromptFloorRealSeconds;
    }
    // If no contact time of the set is stored, the present moment stands in for it.
    if (!NeedsUser(side))
        prompt->AiDecisionSimTime =
            HitterDecisionTime(side, contactTime, _set.ContactTime[side].value_or(_clock.SimTime()));
    if (!prompt->AutomaticRecovery) PublishAttackPrompt(*prompt);
}

void MatchSimulation::PublishAttackPrompt(const Prompt& prompt) {
    const float contact = prompt.DeadlineSimTime;
    // Contact is passed twice, as the moment itself and as the end of the window, which reaches
    // AttackWindow() back from it.
    Publish(std::make_shared<AttackPromptEvent>(prompt.Team, prompt.Id, prompt.Hitter, contact,
                                                contact - AttackWindow(), contact));
}

// The first match is enough, since Open closes a prompt of the same kind and side before it adds
// one. Hidden prompts are found too.
MatchSimulation::PromptRef MatchSimulation::FindPrompt(PromptKind kind, TeamSide team) const {
    for (const PromptRef& prompt : _prompt.Open)
        if (prompt->Kind == kind && prompt->Team == team) return prompt;
    return nullptr;
}

// The caller must pass a pointer of its own, not a reference to an element of _prompt.Open: the
// erase shifts the elements, and the prompt is still read afterwards.
void MatchSimulation::ClosePrompt(const PromptRef& prompt, PromptOutcome outcome) {
    std::erase(_prompt.Open, prompt);
    if (prompt->Kind == PromptKind::Reception) {
        std::vector<ClosedReception>& closed = _prompt.ClosedReceptions;
        if (closed.size() == RememberedReceptions) closed.erase(closed.begin());
        closed.push_back({prompt->Id, prompt->SegmentId});
        // With the scale at 1 there is no slow motion to lift. Otherwise the closed prompt,
        // already off the list, must stop holding the game back.
        if (_reception.DigReadableScale < 1.0f) RefreshDigReadable();
    }
    if (prompt->Kind == PromptKind::Attack) _attack.Decision[prompt->Team].reset();
    Publish(std::make_shared<PromptClosedEvent>(prompt->Team, prompt->Id, prompt->Kind, outcome,
                                                _clock.ActiveRealTimeElapsed() - prompt->OpenRealTime));
    if (IsUserDecisionPrompt(*prompt)) RefreshDecisionSlowdown();
    // Counts decisions the user let pass. Automatic recoveries and blocks do not count.
    if (outcome == PromptOutcome::TimedOutFallback && NeedsUser(prompt->Team) && !prompt->AutomaticRecovery &&
        prompt->Kind != PromptKind::BlockCommit)
        ++_prompt.IdleCounter;
}

void MatchSimulation::ClosePrompt(PromptKind kind, TeamSide team, PromptOutcome outcome) {
    if (const PromptRef prompt = FindPrompt(kind, team)) ClosePrompt(prompt, outcome);
}

void MatchSimulation::InvalidatePromptsForSegment(std::int32_t segmentId) {
    // Runs backwards because each close removes an element; going forwards would skip the one that
    // moves into the gap. The copied pointer keeps the prompt alive meanwhile.
    for (std::size_t i = _prompt.Open.size(); i-- > 0;)
        if (const PromptRef prompt = _prompt.Open[i]; prompt->SegmentId == segmentId)
            ClosePrompt(prompt, PromptOutcome::Invalidated);
}

} // namespace gameplay
