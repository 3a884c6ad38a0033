/*
 * Resolves a side's second ball and hands the rally on to the attack and the block. Pancakes come
 * first, then a choice that was missed, a setter's tip, the chosen play, and last a plain lift.
 * Playing a set moves the open attack and block prompts to the new flight, finishes the contact,
 * and only then times the block, because its deadline comes from the attack planned by that point.
 * Ahead of the contact, the setter may be turned towards his target by replacing the planned
 * contact, which is tried at most once a flight.
 */
#include <algorithm>
#include <cmath>

#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// A setter can tip the ball over from at most this far off the net, and from at least this high.
constexpr float TipDepth = 2.5f;
constexpr float TipHeight = 1.8f;
/// By how many seconds a set may differ from its usual flight to meet a hitter who is in the air already.
constexpr float JumpingHitterAdjustment = 0.12f;
/// Seconds by which a block must be decided before its last useful jump.
constexpr float BlockDecisionMargin = 0.05f;
/// A set that goes no farther than this across the floor has no direction to turn to.
constexpr float LeastTurnDistance = 0.5f;

/// Seconds that the set shall fly, where that is not up to the solver.
std::optional<float> AskedFlight(const PlayOption& set, const Athlete& hitter, const GameplayTuning& tuning) {
    const AthleteAction& action = hitter.Action();
    const bool attacks = action.Kind() == AthleteActionKind::Spike || action.Kind() == AthleteActionKind::Tip;
    // Only a hitter in the air, committed and yet to touch the ball has a contact time that the
    // set must meet.
    const bool jumped = attacks && hitter.IsAirborne() && action.IsGameplayCommitted() && !action.ContactRegistered;
    // Relative contact time is negative before the contact, so the sign is turned to get the
    // seconds left.
    const float toContact = -action.RelativeContactTime();
    // With 0.30 s to his contact and a usual flight of 0.38 s, the gap of 0.08 is within 0.12 and
    // the set flies 0.30 s. A usual flight of 0.45 s is too far off and stays as it is.
    if (jumped && toContact > 0.0f && std::abs(toContact - set.FlightTime(tuning)) <= JumpingHitterAdjustment)
        return toContact;
    // A flight lengthened by StretchedFastBall passes through here.
    return set.Flight;
}

/// How far the set may miss; 0 for no limit.
float LargestError(const PlayOption& set, const GameplayTuning& tuning) {
    // The back row is tested first, so a fast set to the back row takes the back-row limit.
    return set.BackRow() ? tuning.BackRowSetScatterMax : set.IsFast() ? tuning.FastSetScatterMax : 0.0f;
}

/// World x of the athlete who jumps to draw the block away from the hitter.
std::optional<float> DecoyXOf(const TeamState& team, AthleteId hitter) {
    // The hitter's own jump must not count as the decoy. The first other athlete found is taken,
    // at his position when the ball is set.
    for (const Athlete& athlete : team.ActiveAthletes())
        if (athlete.DecoyJump && athlete.Action().IsProtected() && athlete.Id() != hitter) return athlete.Position().X;
    return std::nullopt;
}

} // namespace

void MatchSimulation::ResolveSet(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                                 const BallFlightPlan& plan) {
    const TeamSide side = contact.Team;
    const TeamState& team = Team(side);
    const bool save = PancakeSave(contact);
    if (save || PancakeLift(team)) {
        // Both pancake cases are rated as emergency sets, whatever kind the contact has.
        float quality = SetQuality(team, athlete, true);
        if (save) {
            // SetQuality caps only after a pancaked pass. Here the second touch itself is the
            // pancake, so it needs its own cap.
            quality = std::min(quality, Tuning().PancakeSetQualityMax);
            ClosePrompt(PromptKind::SetChoice, side, PromptOutcome::Invalidated);
            Cue(side, labels::Pancake);
        }
        return LiftSecondBall(quality, contact, event, plan);
    }

    const PromptRef prompt = FindPrompt(PromptKind::SetChoice, side);
    // A copy, so that the fallback below can fill it without touching the coordinator; PlaySet
    // stores the play that is really used.
    std::optional<PlayOption> set = team.Coordinator().ChosenPlay;
    if (!set) {
        // Without a chosen play, the set is missed if this flight was marked as unchosen or the
        // open prompt still demands an answer. Otherwise the conservative play of the last plan
        // steps in.
        if (_set.UnchosenSegment == plan.SegmentId() || (prompt && SetNeedsChoice(*prompt)))
            return MissSet(prompt, contact);
        if (const std::optional<PlayPlanResult>& plays = _planning.LastPlan[side]) set = plays->Conservative();
    }
    if (prompt) {
        ClosePrompt(prompt, prompt->Answered ? PromptOutcome::Answered : PromptOutcome::TimedOutFallback);
        // The tip is checked again at the moment of contact, since the ball may now be too deep or
        // too low. If it fails, the play or the lift below is used.
        if (prompt->SetterTip && SetterCanAttack(side, &contact))
            return TipSecondBall(*prompt->SetterTip, contact, athlete, event, plan);
    }
    if (set && set->Template != PlayTemplateKind::FreeBall) return PlaySet(*set, contact, athlete, event, plan);
    LiftSecondBall(SetQuality(team, athlete, contact.Kind == ContactKind::EmergencySet), contact, event, plan);
}

void MatchSimulation::MissSet(const PromptRef& prompt, const PlannedContact& contact) {
    const TeamSide blockers = Opponent(contact.Team);
    if (prompt) ClosePrompt(prompt, PromptOutcome::TimedOutFallback);
    // No attack will follow, so the other side's open block decision and any commitment already
    // made have to go as well.
    ClosePrompt(PromptKind::BlockCommit, blockers, PromptOutcome::Invalidated);
    Team(blockers).Coordinator().ClearCommitment();
    MissUntouched(contact, labels::MissedSet);
}

void MatchSimulation::LiftSecondBall(float quality, const PlannedContact& contact, const BallEvent& event,
                                     const BallFlightPlan& plan) {
    // A recovery lift that succeeds has dealt with the contact; finishing it again here would play
    // the ball twice. Failing that, the ball goes over as a free ball.
    if (TryRecoveryLift(contact, event, plan, quality)) return;
    FinishContact(_solver.SafeReturn(contact.Team, contact.Athlete, event.Position, quality, ContactKind::FreeBall,
                                     event.SimTime),
                  contact, event, plan);
}

void MatchSimulation::TipSecondBall(const CommitSetterTipCommand& tip, const PlannedContact& contact,
                                    const Athlete& setter, const BallEvent& event, const BallFlightPlan& plan) {
    const TeamSide side = contact.Team;
    // SetterCanAttack admits only contacts of kind Set, so an emergency set cannot arrive here.
    const float quality = SetQuality(Team(side), setter, false);
    const ContactResolution resolution =
        _solver.SetterTip(side, setter.Id(), event.Position, tip.TargetU, tip.TargetV, quality, event.SimTime);
    Cue(side, labels::SetterTip);
    const std::int32_t level = Team(side).SkillLevel(setter.Id(), SkillLine::SetterTip);
    if (level > 0) Publish(std::make_shared<SkillMomentEvent>(side, setter.Id(), SkillLine::SetterTip, level));
    FinishContact(resolution, contact, event, plan);
}

void MatchSimulation::PlaySet(const PlayOption& set, const PlannedContact& contact, const Athlete& setter,
                              const BallEvent& event, const BallFlightPlan& plan) {
    const TeamSide side = contact.Team;
    TeamState& team = Team(side);
    const Athlete& hitter = team.Get(set.Hitter);
    const bool emergency = contact.Kind == ContactKind::EmergencySet;
    // The play may be a fallback that nobody chose; storing it makes the coordinator agree with
    // the ball in the air.
    team.Coordinator().ChosenPlay = set;
    const float quality = SetQuality(team, setter, emergency);
    const ContactResolution resolution = _solver.Set(
        {.Team = side,
         .Setter = setter.Id(),
         .BallPosition = event.Position,
         .LaneContactPoint = PlayPlanner::ContactPoint(set, Tuning(), side, hitter.Attributes().AttackReach()),
         .Quick = set.IsQuick(),
         .Quality = quality,
         .Emergency = emergency,
         .SimTime = event.SimTime,
         .Fast = set.IsFast(),
         .FlightOverride = AskedFlight(set, hitter, Tuning()),
         .MaxError = LargestError(set, Tuning())});
    _set.ContactTime[side] = event.SimTime;
    _set.DecoyX[side] = DecoyXOf(team, set.Hitter);
    // The brain across the net learns the lane of each set played, whoever chose it.
    _brains[Opponent(side)]->RememberOpponentSet(set.Lane);

    // What is being decided about this attack goes on: its prompts move to the new flight before the old one's close.
    const std::int32_t segment = resolution.Plan->SegmentId();
    const PromptRef attack = FindPrompt(PromptKind::Attack, side);
    // Only a preparation for this same hitter is carried over; one for another hitter keeps the
    // old flight's segment.
    if (attack && attack->Preparing && attack->Hitter == set.Hitter) attack->SegmentId = segment;
    const PromptRef block = FindPrompt(PromptKind::BlockCommit, Opponent(side));
    if (block) block->SegmentId = segment;
    FinishContact(resolution, contact, event, plan);
    // FinishContact must come first, as the block is timed by the contact planned after it.
    if (block) OfferBlockOfSet(block, set, event.SimTime);
}

void MatchSimulation::OfferBlockOfSet(const PromptRef& prompt, const PlayOption& set, float setTime) {
    const ContactRef& attack = _ball.PlannedContact;
    // If no attack follows the set, there is nothing to block and the prompt would wait for
    // nothing.
    if (!attack || attack->Kind != ContactKind::Attack) return ClosePrompt(prompt, PromptOutcome::Invalidated);

    const TeamState& blockers = Team(prompt->Team);
    prompt->DeadlineSimTime = TeamCoordinator::LatestUsefulCommit(attack->SimTime, BlockDecisionMargin, Tuning());
    // The user test stands first, so no random number is drawn for a side the user controls.
    if (!NeedsUser(prompt->Team) && ReadsCommittedSet(blockers.Profile(), set)) {
        // An earlier answer is reopened, so that the block is decided again from the set it has
        // seen. A set at 10.0 s with a delay of 0.3 s is decided on at 10.3 s.
        prompt->Answered = false;
        prompt->ReadCommittedSet = true;
        prompt->AiDecisionSimTime = setTime + blockers.ReadReactionDelay;
    }
    Publish(std::make_shared<DefenseOptionsChangedEvent>(prompt->Team, prompt->Id, prompt->Threats,
                                                         prompt->DeadlineSimTime));
}

float MatchSimulation::SetQuality(const TeamState& team, const Athlete& setter, bool emergency) {
    const TeamCoordinator& coordinator = team.Coordinator();
    const float quality = _solver.SetQuality(coordinator.PassQuality, setter.Attributes().Setting, emergency);
    // A poor first touch limits the second: after a pancaked pass, a rating of 0.8 under a cap of
    // 0.5 comes out as 0.5.
    return coordinator.PancakedPass ? std::min(quality, Tuning().PancakeSetQualityMax) : quality;
}

bool MatchSimulation::SetNeedsChoice(const Prompt& prompt) const {
    // A tip counts as a choice, even though it leaves no chosen play behind.
    return Tuning().UserSetNeedsChoice && prompt.Kind == PromptKind::SetChoice && NeedsUser(prompt.Team) &&
           !prompt.Answered && !prompt.SetterTip;
}

bool MatchSimulation::SetterCanAttack(TeamSide side, const PlannedContact* contact) const {
    // Null asks about the contact planned now; ResolveSet passes the one being played.
    if (!contact) contact = _ball.PlannedContact.get();
    if (!contact || contact->Team != side || contact->Kind != ContactKind::Set) return false;
    // Both limits are inclusive: 2.5 m off the net at a height of 1.8 m still passes. The ledger
    // has the last word on whether this athlete may tip.
    return Team(side).Lineup().IsFrontRow(contact->Athlete) && TeamSpace::ToLocal(side, contact->Point).V <= TipDepth &&
           contact->Point.Y >= TipHeight && _ledger.Evaluate(side, contact->Athlete, ContactKind::Tip).IsLegal;
}

bool MatchSimulation::ReadsCommittedSet(const OpponentProfile& profile, const PlayOption& set) {
    // Fast sets are not read this way, however good the profile is.
    if (!profile.ReadBlockAfterSet || set.IsFast()) return false;
    // An accuracy of 1 or more skips the draw, which also leaves the random sequence where it was.
    // At 0.7 about seven sets in ten are read.
    return profile.ReadBlockAccuracy >= 1.0f || _rng.Range(0.0f, 1.0f) < profile.ReadBlockAccuracy;
}

void MatchSimulation::FaceSetterToTarget() {
    // Held by its own reference, because the planned contact is replaced at the end while this one
    // is still in use.
    const ContactRef contact = _ball.PlannedContact;
    if (!contact || contact->Kind != ContactKind::Set || !contact->Stance || contact->SegmentId == _set.FacedSegment)
        return;
    const TeamSide side = contact->Team;
    const TeamState& team = Team(side);
    const std::optional<PlayOption>& play = team.Coordinator().ChosenPlay;
    if (!play || play->Template == PlayTemplateKind::FreeBall) return;
    // Marked only once a real play is known, so a late choice can still turn him. From here on the
    // flight is used up, even if a check below refuses.
    _set.FacedSegment = contact->SegmentId;
    const Athlete& setter = team.Get(contact->Athlete);
    if (setter.Action().IsProtected()) return;

    const float reach = team.Get(play->Hitter).Attributes().AttackReach();
    const Vec3 facing = (PlayPlanner::ContactPoint(*play, Tuning(), side, reach) - contact->Point).Horizontal();
    // Only time beyond the comfortable preparation counts, so the turn does not eat into the set
    // itself.
    const float timeLeft = contact->SimTime - _clock.SimTime() - Tuning().ComfortableSetPreparationSlack;
    // A negative dot product means that the target lies behind his present facing. Facing (1, 0)
    // with a target at (-3, 0) gives -3, so he turns; a target at (3, 0) gives 3 and he stays.
    const bool worthIt = facing.Length() >= LeastTurnDistance && Vec3::Dot(facing, contact->ContactForward()) < 0.0f;
    const bool roomAndTime =
        TeamSpace::ToLocal(side, contact->Point).V >= Tuning().FrontSetNetDistance && timeLeft > 0.0f;
    if (!worthIt || !roomAndTime) return;
    // The turned stance has its own demands on reach and time, so it is tested before anything
    // changes.
    if (!setter.CanPrepareContact(contact->Point, timeLeft, AthleteActionKind::Set, {.Forward = facing})) return;

    // Planned contacts are shared and constant: a changed copy takes the place, and holders of the
    // old one see no change.
    PlannedContact turned = *contact;
    turned.Stance = setter.CreateContactStance(contact->Point, AthleteActionKind::Set, {}, facing);
    _ball.PlannedContact = std::make_shared<const PlannedContact>(turned);
}

} // namespace gameplay
