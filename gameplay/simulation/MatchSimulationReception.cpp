/*
 * Grades receptions and gives the user time to make them, by slowing the game, holding rings back
 * and letting dives start on the tap. The timing helpers work on the open reception prompt of a
 * side and on _ball.PlannedContact, which should belong together. If no contact was planned, the
 * late chances look for one: a prompt for the user, a dig or short dive for the computer. Budgets
 * are in real seconds and deadlines in simulation time, so GameSpeed converts between them. An
 * answer or a changed prompt affects the game's pace through RefreshDigReadable, which takes the
 * slowest scale asked for.
 */
#include <algorithm>
#include <array>

#include "base/Numbers.h"
#include "gameplay/physics/FloorBody.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// The grade of a tap at the very start of the window.
constexpr float FirstTimelyQuality = 0.65f;

/// Real seconds. A block keeps the user busy for so long that he may miss a reception soon after it.
constexpr float BlockKeepsBusy = 0.5f;
// For so long after the block, the time still left of it is taken off the warning.
constexpr float BlockFollowThrough = 0.25f;
// With less warning than this after that deduction, the reception is saved for the user.
constexpr float HandoffWarning = 0.45f;

/// Nobody spiked in time: a first ball is passed instead this long before its contact.
constexpr float FirstBallFallback = 2.0f * GameplayClock::FixedStep;

/// Heights at which a late dive may meet the ball, measured from the hands.
constexpr std::array ShortDiveHeights{0.105f, 0.0f, -0.075f};

} // namespace

// ---- Grading

float MatchSimulation::ReceptionWindow() const {
    return _config.RelaxedTiming ? Tuning().RelaxedReceiveWindow : ReceiveWindow;
}

// The offset is negative before the contact. With a window of 0.4 and a zone of 0.1, a tap at
// -0.25 gives x = 0.15 / 0.3 = 0.5 and a grade of 0.825. From -0.1 on it is 1.0, late taps
// included, and a tap before the window gets 0.65. The window must be longer than the zone, or the
// division fails or changes sign.
float MatchSimulation::ReceiveTimingQuality(float offset, float window, float excellentZone) {
    const float x = (offset + window) / (window - excellentZone);
    if (x < 0.0f) return FirstTimelyQuality;
    return x > 1.0f ? 1.0f : FirstTimelyQuality + 0.35f * x;
}

bool MatchSimulation::Settled(const PlannedContact& contact) const {
    return Tuning().SettledEarlyPassIsPerfect && contact.PreparationSlack >= Tuning().DigFullPreparationSlack;
}

bool MatchSimulation::ReceptionSettled(TeamSide side) const {
    const ContactRef& planned = _ball.PlannedContact;
    return planned && planned->Team == side && Settled(*planned);
}

// A setting of zero turns the user's own zone off, and sides without manual reception use the
// common one.
float MatchSimulation::PerfectPassZone(TeamSide side) const {
    const float zone = Tuning().UserPerfectPassZone;
    return zone > 0.0f && ManualReception(side) ? zone : ReceiveExcellentZone;
}

// Factor that turns bands given in real seconds into simulation time, so they feel equally long at
// any pace: 0.1 seconds at speed 0.5 cover 0.05. While a reception prompt slows the game, the
// slower of the two scales counts.
float MatchSimulation::BandScale(TeamSide side) const {
    if (!Tuning().UserPassBandsInRealTime) return 1.0f;
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    const bool slowed = _config.DecisionSlowdownEnabled && prompt && !prompt->AutomaticRecovery;
    return slowed ? std::min(_config.GameSpeed, prompt->ReadableScale) : _config.GameSpeed;
}

float MatchSimulation::LatePassRoom(TeamSide side) const {
    return ManualReception(side) ? Tuning().UserLatePassRoom * BandScale(side) : 0.0f;
}

// Starts where the late room ends, so the two bands lie one behind the other.
float MatchSimulation::OrangePassStart(TeamSide side) const {
    return LatePassRoom(side) + Tuning().UserOrangePassRoom * BandScale(side);
}

bool MatchSimulation::PassReactionOrder(TeamSide side) const {
    return Tuning().UserPassReactionOrder && ManualReception(side);
}

// Example: a block 0.10 seconds ago leaves 0.15 of follow-through, so a warning of 0.55 shrinks to
// 0.40 and the save is needed. After 0.40 seconds nothing is deducted and 0.55 is enough. A
// negative time since the block counts as no block.
bool MatchSimulation::NeedsBlockHandoffSave(float warningSeconds, float secondsSinceBlock) {
    return secondsSinceBlock >= 0.0f && secondsSinceBlock < BlockKeepsBusy &&
           warningSeconds - std::max(0.0f, BlockFollowThrough - secondsSinceBlock) < HandoffWarning;
}

// ---- Slow motion that leaves time to react

float MatchSimulation::ReactionBudget(const Prompt& prompt) const {
    // A dive comes before the speed of the ball, so a fast ball that needs a dive gets the dive
    // budget.
    if (prompt.DiveStart) return Tuning().UserReactionSecondsDive;
    return prompt.FastBall ? Tuning().UserReactionSecondsFastBall : Tuning().UserReactionSecondsSlowBall;
}

// Finds the pace at which the remaining simulation time lasts for the budget in real time. With
// 0.6 left, a budget of 1.0, 0.2 to ease in and game speed 1, the scale is (0.6 - 0.1) / (1.0 -
// 0.1), about 0.56. Without any budget the game is not slowed.
float MatchSimulation::DigReadableScale(float simRemaining, const Prompt& prompt) const {
    const float ownBudget = ReactionBudget(prompt);
    const float budget = ownBudget > 0.0f ? ownBudget : Tuning().UserDigReadableSeconds;
    if (budget <= 0.0f) return 1.0f;
    const float diveFloor = Tuning().UserDiveSlowFloor;
    // A dive may have a floor of its own; a setting of zero falls back to the common one.
    const float floor = prompt.DiveStart && diveFloor > 0.0f ? diveFloor : Tuning().UserDigSlowFloor;

    // While the game eases into slow motion, on average half of the slowing is missing.
    const float ease = std::min(Tuning().SlowMotionEnterSeconds, budget);
    // Ease is capped at the budget, so the divisor stays at least half the budget. With little
    // time left the result can be negative, which the clamp lifts to the floor.
    const float scale =
        ease > 0.0f ? (simRemaining - ease * _config.GameSpeed * 0.5f) / (budget - ease * 0.5f) : simRemaining / budget;
    return base::Clamp(scale, floor, 1.0f);
}

// An answer normally ends the slow motion. With UserSlowInOnePiece it goes on for a prompt that
// has already slowed the game, so the pace does not jump at the tap.
bool MatchSimulation::NeedsReadableScale(const Prompt& prompt) const {
    if (prompt.Kind != PromptKind::Reception || !TapOnly(prompt.Team) || prompt.AutomaticRecovery) return false;
    const bool inOnePiece = ReactionBudgets() && Tuning().UserSlowInOnePiece && prompt.SlowedWaiting;
    return (!prompt.Answered || inOnePiece) && SlowsNow(prompt, prompt.DeadlineSimTime - _clock.SimTime());
}

// Must be called whenever a reception prompt opens, closes or changes its scale. The smallest
// scale asked for wins, and with the slowdown disabled the result is 1.
void MatchSimulation::RefreshDigReadable() {
    float scale = 1.0f;
    if (_config.DecisionSlowdownEnabled) {
        for (const PromptRef& prompt : _prompt.Open) {
            if (!NeedsReadableScale(*prompt)) continue;
            scale = std::min(scale, prompt->ReadableScale);
            // Remembered on the prompt because NeedsReadableScale asks for it after the answer.
            if (prompt->ReadableScale < _config.GameSpeed) prompt->SlowedWaiting = true;
        }
    }
    if (scale == _reception.DigReadableScale) return;
    _reception.DigReadableScale = scale;
    ApplyTimeScale();
}

// ---- Dives that start on the tap

bool MatchSimulation::IsDiveContact(const PlannedContact& contact) {
    // A stance, when there is one, outweighs the RequiresDive flag.
    return contact.Stance ? contact.Stance->Kind() == AthleteActionKind::Dive : contact.RequiresDive;
}

bool MatchSimulation::DiveOnTap(const PlannedContact& contact) const {
    return Tuning().UserDiveOnTap && TapOnly(contact.Team) && !contact.IsFirstBallChoice && IsDiveContact(contact);
}

// The moment a full dive has to begin for its contact to fall on the planned time.
float MatchSimulation::DiveOwnStart(const PlannedContact& contact) {
    return contact.SimTime - AthleteActionProfiles::Get(AthleteActionKind::Dive).Contact;
}

// Latest moment for the tap. For a dive with its contact at 10.00, a full dive taking 0.40 and a
// shortest wind-up of 0.20, the tap may come between 9.60 and 9.80. With a room of 0.30 counted
// from 9.40 it is due at 9.70, unless UserDiveTapToTheLast allows 9.80. The result is not earlier
// than the start of the full dive.
float MatchSimulation::TapDue(const PlannedContact& contact) const {
    if (!DiveOnTap(contact)) return contact.SimTime;
    const float ownStart = DiveOwnStart(contact);
    const float room = Tuning().UserDiveTapWindow;
    if (room <= 0.0f) return ownStart;
    float latest = contact.SimTime - Tuning().UserDiveShortestWindUp;
    if (!Tuning().UserDiveTapToTheLast) latest = std::min(latest, _clock.SimTime() + room);
    return std::max(ownStart, latest);
}

// Does nothing before the start of the full dive. After it, the dive is shortened to the time left
// until the contact.
void MatchSimulation::ThrowLateDive(const Prompt& prompt) {
    if (!prompt.DiveStart || _clock.SimTime() < prompt.DiveOwnStart - TimeMargin) return;
    const ContactRef planned = PlannedFor(prompt);
    if (!planned) return;
    Athlete& receiver = Team(prompt.Team).Get(prompt.Hitter);
    const float windUp = planned->SimTime - _clock.SimTime();
    // One step of tolerance, so a tap accepted right at the deadline is not refused by the length
    // of a step.
    if (receiver.IsAvailableForNewAction() && windUp >= Tuning().UserDiveShortestWindUp - StepSeconds)
        receiver.TryStartShortDive(*planned, windUp);
}

// True from the start of the full dive until the tap comes or the prompt closes.
bool MatchSimulation::HoldsForDiveTap(TeamSide side) const {
    if (!Tuning().UserDiveOnTap || Tuning().UserDiveTapWindow <= 0.0f) return false;
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    return prompt && prompt->DiveStart && !prompt->Answered && _clock.SimTime() >= prompt->DiveOwnStart - TimeMargin;
}

// Ends dives whose tap did not come by the deadline: the prompt closes as a timeout, the failure
// is recorded and the ball is let go. Walks backwards because prompts are removed on the way.
void MatchSimulation::MissUntappedDives() {
    for (std::size_t i = _prompt.Open.size(); i-- > 0;) {
        const PromptRef prompt = _prompt.Open[i];
        if (!prompt->DiveStart || prompt->Answered || prompt->AutomaticRecovery ||
            _clock.SimTime() < prompt->DeadlineSimTime - TimeMargin)
            continue;
        ClosePrompt(prompt, PromptOutcome::TimedOutFallback);
        // Looked up through the prompt still held here, although it has left the list. Without a
        // matching contact there is no ball to let go.
        const ContactRef planned = PlannedFor(*prompt);
        if (!planned) continue;
        RecordReceptionFailure(prompt->Team, prompt->SegmentId, labels::TooLateNoTap);
        Cue(prompt->Team, labels::MissedReceive);
        LetBallGo(*planned);
    }
}

// An unanswered prompt holds the touch back, except for automatic saves and first-ball choices,
// which do not depend on the tap.
bool MatchSimulation::TouchWaitsForTap(TeamSide side) const {
    if (!TapOnly(side)) return false;
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    if (!prompt || prompt->Answered || prompt->AutomaticRecovery) return false;
    const ContactRef planned = PlannedFor(*prompt);
    return planned && !planned->IsFirstBallChoice;
}

bool MatchSimulation::FirstTouchWaitsForTap(TeamSide side) const {
    return Tuning().UserTouchStartsOnTap && TouchWaitsForTap(side);
}

// ---- Late chances

void MatchSimulation::TryOpenLateReception() {
    const BallFlightPlan* flight = _ball.Plan().get();
    const TeamSide side = _config.UserTeam;
    // One offer per flight, and only while no contact is planned, the side has not touched the
    // ball and has not left it, and the ball is not its own serve.
    if (!flight || _ball.PlannedContact || !ManualReception(side) || _planning.NextContactSide != side ||
        _ledger.HitsUsedBy(side) > 0 || _reception.OfferedSegment == flight->SegmentId() || LeftTheBall(side) ||
        (flight->ShotKind() == ContactKind::Serve && flight->InitiatingTeam() == side))
        return;
    const std::optional<PlannedContact> contact = Team(side).Coordinator().PlanFirstContact(
        *flight, _ledger, _clock.SimTime(), true, true, _config.HumanPlayOrLeaveOutBalls);
    // OfferedSegment stays as it was, so a later call may try the same flight again.
    if (!contact) return;
    // The local pointer keeps the contact alive while the prompt is opened, even if
    // _ball.PlannedContact changes meanwhile.
    const ContactRef planned = std::make_shared<const PlannedContact>(*contact);
    _ball.PlannedContact = planned;
    OpenReceivePrompt(*planned);
}

// The counterpart for sides without manual reception: one more look for a first contact on attacks
// and tips from the other side and on balls off a block. Teams without DigReflexReach get none.
void MatchSimulation::TryPlanLateDig() {
    const BallFlightPlan* flight = _ball.Plan().get();
    if (!flight || _ball.PlannedContact || _planning.ReplansThisSegment > 0 || !_planning.NextContactSide) return;
    const TeamSide side = *_planning.NextContactSide;
    TeamState& team = Team(side);
    if (ManualReception(side) || LeftTheBall(side) || _ledger.HitsUsedBy(side) > 0 ||
        team.Profile().DigReflexReach <= 0.0f)
        return;

    const ContactKind kind = flight->ShotKind();
    const bool fromOpponent = flight->InitiatingTeam() != side;
    const bool attacked = fromOpponent && (kind == ContactKind::Attack || kind == ContactKind::Tip);
    if (!attacked && kind != ContactKind::Block) return;
    if (fromOpponent && FavouredTouch(*flight)) return;

    if (const auto contact = team.Coordinator().PlanFirstContact(*flight, _ledger, _clock.SimTime(), false, true))
        _ball.PlannedContact = std::make_shared<const PlannedContact>(*contact);
    else if (Tuning().LateShortDive && !fromOpponent)
        TryLateShortDive(side, *flight);
}

// Takes the first athlete who manages it, in list order, not the nearest one.
void MatchSimulation::TryLateShortDive(TeamSide side, const BallFlightPlan& flight) {
    for (Athlete& athlete : Team(side).ActiveAthletes()) {
        if (athlete.Away || athlete.IsAirborne() || !athlete.IsAvailableForNewAction() ||
            !_ledger.Evaluate(side, athlete.Id(), ContactKind::Dig).IsLegal)
            continue;
        const float hands = ContactStance::Effector(AthleteActionKind::Dive, athlete.Attributes().StandingReach).Y;
        // From high to low: a falling ball passes the higher point earlier, so the earliest
        // contact is tried first.
        for (const float height : ShortDiveHeights) {
            const std::optional<PlannedContact> dive = PlanShortDive(athlete, flight, hands + height);
            // The dive has to begin before its contact is stored; a refused start would leave a
            // planned contact nobody is moving to.
            if (!dive || !athlete.TryStartShortDive(*dive, dive->SimTime - _clock.SimTime())) continue;
            _ball.PlannedContact = std::make_shared<const PlannedContact>(*dive);
            return;
        }
    }
}

std::optional<PlannedContact> MatchSimulation::PlanShortDive(const Athlete& athlete, const BallFlightPlan& flight,
                                                             float height) const {
    const std::optional<float> time = flight.SimTimeDescendingTo(height);
    if (!time) return std::nullopt;
    const float windUp = *time - _clock.SimTime();
    if (windUp >= AthleteActionProfiles::Get(AthleteActionKind::Dive).Contact ||
        windUp < Tuning().UserDiveShortestWindUp)
        return std::nullopt;
    const TeamSide side = athlete.Side();
    const Vec3 ball = flight.PositionAt(*time);
    if (CourtGeometry::SideOfZ(ball.Z) != side || !Geometry().IsInsidePlayableZone(ball.X, ball.Z)) return std::nullopt;

    const ContactStance stance = athlete.CreateContactStance(ball, AthleteActionKind::Dive);
    // Clamping may move the root away from the ball, so reach is tested against the clamped place
    // and not the target.
    const Vec3 root = Geometry().ClampAthletePosition(side, stance.RootTarget());
    if (!stance.CompatibleHeight() || !stance.Contains(root, ball) ||
        Vec3::HorizontalDistance(root, athlete.Position()) > Athlete::DiveExtension ||
        Vec3::Dot(root - athlete.Position(), stance.ContactForward()) < 0.0f)
        return std::nullopt;
    if (Tuning().FloorBodyRoom) {
        FixedList<const Athlete*, LineupController::SlotCount> team;
        for (const Athlete& member : Team(side).ActiveAthletes()) team.push_back(&member);
        if (FloorBody::Crowded(athlete, stance, root, windUp, {team.begin(), team.end()})) return std::nullopt;
    }
    return PlannedContact{.Team = side,
                          .Athlete = athlete.Id(),
                          .Point = ball,
                          .SimTime = *time,
                          .Kind = ContactKind::Dig,
                          .SegmentId = flight.SegmentId(),
                          .RequiresDive = true,
                          .Stance = stance};
}

// Turns an undecided first-ball choice into a pass during the last two steps before its contact.
// An answer, a chosen spike or a free ball stands, and so does the wait for a tap where the
// settings demand one.
void MatchSimulation::TryFallBackFromFirstBall() {
    const ContactRef planned = _ball.PlannedContact;
    if (!planned || !planned->IsFirstBallChoice || _clock.SimTime() + FirstBallFallback < planned->SimTime ||
        (Tuning().UserFirstBallNeedsTap && TapOnly(planned->Team)))
        return;
    const PromptRef prompt = FindPrompt(PromptKind::Reception, planned->Team);
    if (!prompt || prompt->Answered || prompt->FirstBallShot || prompt->FreeBall || prompt->AutomaticRecovery) return;
    // The prompt stays open as answered, and is published again under the same id so that
    // listeners learn of the pass.
    prompt->ReceiveQuality = EarlyReceiveQuality;
    prompt->Answered = true;
    PublishReceivePrompt(*prompt, *planned);
    Cue(planned->Team, labels::NoSpikePassedIt);
}

// ---- Rings

float MatchSimulation::RingBudget(const Prompt& prompt) const {
    // Zero means that the ring is not held back.
    return Tuning().UserRingOpensAtBudget && TapOnly(prompt.Team) ? ReactionBudget(prompt) : 0.0f;
}

float MatchSimulation::ReceptionRingBudget(TeamSide side) const {
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    return prompt ? RingBudget(*prompt) * _config.GameSpeed : 0.0f;
}

bool MatchSimulation::ReceptionRingHeld(TeamSide side) const {
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    return prompt && prompt->Hidden;
}

// Tells whether a held ring may already be announced, and when. The outputs are cleared first, so
// they hold no old times when the result is false.
bool MatchSimulation::HeldReception(TeamSide side, AthleteId& receiver, float& showsAt, float& opensAt,
                                    float& dueAt) const {
    receiver = {};
    showsAt = opensAt = dueAt = 0.0f;
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    if (!Tuning().UserRingShowsEarly || !prompt || !prompt->Hidden || !PlannedFor(*prompt)) return false;

    // With a deadline of 10.0, a budget of 0.5 and a setting of 2, the ring shows from 9.0 and
    // opens at 9.5. Settings below 1 count as 1, and it does not show before the prompt was
    // opened.
    const float budget = RingBudget(*prompt) * _config.GameSpeed * std::max(1.0f, Tuning().UserRingShowsBudgets);
    const float early = std::max(prompt->OpenSimTime, prompt->DeadlineSimTime - budget);
    // If too little real time would lie between showing and opening, the early showing is dropped.
    if (_clock.SimTime() < early || _clock.RealSecondsFor(prompt->ShowAtSimTime - early) < ShortestRingWait)
        return false;
    receiver = prompt->Hitter;
    showsAt = early;
    opensAt = prompt->ShowAtSimTime;
    dueAt = prompt->DeadlineSimTime;
    return true;
}

void MatchSimulation::ShowHeldRings() {
    const float now = _clock.SimTime();
    for (std::size_t i = _prompt.Open.size(); i-- > 0;) {
        const PromptRef prompt = _prompt.Open[i];
        if (!prompt->Hidden || now < prompt->ShowAtSimTime - TimeMargin) continue;
        prompt->Hidden = false;
        // Timing starts afresh, so the duration reported on closing counts from when the user
        // could see the ring.
        prompt->OpenSimTime = now;
        prompt->OpenRealTime = _clock.ActiveRealTimeElapsed();
        const ContactRef planned = PlannedFor(*prompt);
        if (!planned) continue;
        Team(prompt->Team).Get(prompt->Hitter).Highlighted = true;
        // Less time is left than when the prompt was opened, so the scale is worked out again
        // before the refresh reads it.
        prompt->ReadableScale = DigReadableScale(prompt->DeadlineSimTime - now, *prompt);
        RefreshDigReadable();
        PublishReceivePrompt(*prompt, *planned);
    }
}

// ---- What the user is told, and has answered

void MatchSimulation::PublishReceivePrompt(const Prompt& prompt, const PlannedContact& contact) {
    // May be sent several times for one prompt id, for instance after a fallback. An automatic
    // save is not announced as a first-ball choice.
    Publish(std::make_shared<ReceivePromptEvent>(
        contact.Team, prompt.Id, contact.Athlete, prompt.DeadlineSimTime, contact.Kind == ContactKind::Dig,
        prompt.AutomaticRecovery, prompt.Answered, contact.IsFirstBallChoice && !prompt.AutomaticRecovery,
        contact.Point, contact.RequiresDive));
}

void MatchSimulation::LetGo(const PlannedContact& contact) {
    const TeamSide side = contact.Team;
    LetBallGo(contact);
    Cue(side, labels::LeftIt);
}

// Holds while the reception prompt is open, because the choice is stored on the prompt and not on
// the team.
bool MatchSimulation::FirstBallSpikeCommitted(TeamSide side) const {
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    return prompt && prompt->FirstBallShot;
}

bool MatchSimulation::FreeBallCommitted(TeamSide side) const {
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    return prompt && prompt->FreeBall;
}

} // namespace gameplay
