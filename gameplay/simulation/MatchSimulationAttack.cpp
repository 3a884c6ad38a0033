/*
 * Turns a hitter's contact into a flight, and a block of that flight into the next one.
 * ResolveAttack takes the side's stored decision, grades the moment of release and gives a stroke
 * to Strike, which lets the solver make the flight and notes its segment id in _attack with what
 * was special about it. Without a decision that fits the open prompt, AttackUndecided plays a safe
 * return or lets the ball go untouched. ResolveBlock compares the noted ids with that of the
 * incoming flight, so a note counts for that one flight unless it is moved to another.
 */
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "base/Numbers.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

// Replaces the tuning's tolerance when timing is relaxed. Like it, this is the whole width of the
// perfect zone, half of it on each side of the ideal moment.
constexpr float RelaxedExcellentZone = 0.2f;
constexpr float RelaxedLeastTiming = 0.85f;
// Multiplied by the reach factor: a hitter with a reach factor of 0.5 returns the ball at quality
// 0.3.
constexpr float SafeReturnQuality = 0.6f;
/// The firm edge of a block in which no special skill has a part, and the narrowest that there can be.
constexpr float UsualFirmEdge = 0.5f;
// Keeps the edge above zero when the loss from a perfect spike exceeds what the skills leave.
constexpr float LeastFirmEdge = 0.05f;

bool IsSet(ContactKind kind) { return kind == ContactKind::Set || kind == ContactKind::EmergencySet; }

/// What the speed of a spike says about its power: 1 is all that its hitter has.
float PowerOfSpike(float speed, const Athlete& hitter) {
    // An Attack of 0.5 gives 0.5 * 8 + 15 = 19, so a ball at speed 9.5 has power 0.5. The divisor
    // is at least 15, and the result is not capped at 1.
    return speed / (base::Clamp01(hitter.Attributes().Attack) * 8.0f + 15.0f);
}

} // namespace

// --- Timing of the release ---

bool MatchSimulation::UserAttackTimingFree(std::optional<TeamSide> team) const {
    // An empty team never equals the user's, so timing is then graded as usual.
    return Tuning().UserAttackTimingFree && team == _config.UserTeam;
}

float MatchSimulation::AttackExcellentZone(ShotKind kind, std::optional<TeamSide> attackingTeam) const {
    float zone = _config.RelaxedTiming ? RelaxedExcellentZone : Tuning().AttackExcellentTolerance;
    const FlightRef& flight = _ball.Plan();
    const TeamSide side = attackingTeam.value_or(_config.UserTeam);
    // The bonus needs a flight that is a set by an athlete of the same side, because it grows with
    // both the quality of that set and the setter's Setting. A set of quality 0.65 by a setter of
    // 0.8 earns 0.5 * 0.8 = 0.4 of the bonus; at quality 0.3 or less there is none.
    if (kind == ShotKind::Spike && flight && flight->InitiatingAthlete() && flight->InitiatingTeam() == side &&
        IsSet(flight->ShotKind())) {
        const float setting = base::Clamp01(Team(side).Get(*flight->InitiatingAthlete()).Attributes().Setting);
        zone += base::Clamp01((flight->ContactQuality() - 0.3f) / 0.7f) * setting * Tuning().SkilledSetExcellentBonus;
    }
    // However large the bonus, the zone stays a little narrower than the whole attack window.
    return std::min(zone, AttackWindow() - 0.01f);
}

// The offset is release time minus contact time, so it is negative before the contact. With a lead
// of 0.1, a window of 0.5 and a zone of 0.1, an offset of -0.325 is 0.225 too early, 0.175 beyond
// the perfect half zone. That is half of the remaining 0.35, so the quality lies halfway between
// the least value and 1.
float MatchSimulation::AttackTimingQuality(float offset, ShotKind kind, std::optional<TeamSide> attackingTeam) const {
    if (UserAttackTimingFree(attackingTeam)) return 1.0f;
    const float perfect = AttackExcellentZone(kind, attackingTeam) / 2.0f;
    const float least = _config.RelaxedTiming ? RelaxedLeastTiming : Tuning().AttackEarlyBufferMaxQuality;
    const float ideal = AttackIdealLead();
    const float late = ideal + offset;
    const float error = std::abs(late) - perfect;
    if (error <= 0.0f) return 1.0f;

    // The two sides fall off at different rates: an early release has the time from the window's
    // opening to the ideal moment, a late one only the lead itself.
    const float span = late < 0.0f ? AttackWindow() - ideal : ideal;
    // The lower limit on the divisor prevents a division by zero when the perfect zone fills the
    // span; the clamp keeps the quality from sinking below the least value.
    return least + (1.0f - least) * (1.0f - base::Clamp01(error / std::max(0.01f, span - perfect)));
}

void MatchSimulation::GradeRelease(AttackDecision& decision, const PlannedContact& contact) {
    const TeamSide side = contact.Team;
    // A decision that is not the user's, or whose timestamp the clock cannot map, keeps the
    // TimingQuality it came with.
    const std::optional<float> release =
        decision.FromUser ? _clock.TryMapTimestamp(decision.ReleaseTimestamp) : std::nullopt;
    if (release) {
        decision.TimingQuality = AttackTimingQuality(*release - contact.SimTime, decision.Kind, side);
        const float earliestPerfect = AttackIdealLead() + AttackExcellentZone(decision.Kind, side) / 2.0f;
        const bool early = contact.SimTime - *release > earliestPerfect;
        if (!UserAttackTimingFree(side)) Cue(side, early ? labels::EarlyAttack : labels::PerfectAttack);
    }
    // Comes after the grading so that the cap also holds where timing is free and was graded 1. It
    // can lower a quality but not raise it.
    if (decision.EarlySwing) {
        decision.TimingQuality = std::min(decision.TimingQuality, Tuning().UserEarlySwingQuality);
        Cue(side, labels::EarlyAttack);
    }
}

// --- The user's spike power ---

bool MatchSimulation::UserSpikeLevelsOn() const { return Tuning().UserSpikeLevels && Tuning().UserSpikePowerRisk; }

float MatchSimulation::UserPowerSlack(AthleteId hitter) const {
    return UserTeam().Get(hitter).Info().Role == Role::MiddleBlocker ? Tuning().UserMiddlePowerSlack : 0.0f;
}

UserSpikeBar MatchSimulation::UserSpikeBarFor(AthleteId hitter, float layoutQuality, float slack) const {
    const TeamState& team = UserTeam();
    return {Tuning(), base::Clamp01(team.Get(hitter).Attributes().Attack),
            team.SkillLevel(hitter, SkillLine::CannonSpike), slack, _solver.UserSpikePoorSet(layoutQuality)};
}

// NaN, not zero, stands for the lack of an own touch before the attack, since zero would read as a
// very poor pass.
float MatchSimulation::SpikeLayoutQuality(TeamSide team) const {
    return _ledger.LastTouchTeam() == team && _ledger.HitsUsedBy(team) >= 1 ? Team(team).Coordinator().PassQuality
                                                                            : std::numeric_limits<float>::quiet_NaN();
}

// --- The attack ---

void MatchSimulation::ResolveAttack(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                                    const BallFlightPlan& plan, float reachFactor) {
    const TeamSide side = contact.Team;
    // Closing the prompt forgets the decision.
    std::optional<AttackDecision> decision = std::exchange(_attack.Decision[side], std::nullopt);
    const PromptRef prompt = FindPrompt(PromptKind::Attack, side);
    // The decision must belong to this very prompt and this hitter. One that does not fit has
    // already been taken out of _attack above, so it cannot be used for a later ball.
    if (!decision || !prompt || decision->Opportunity != prompt->Id || decision->Hitter != athlete.Id())
        return AttackUndecided(prompt, contact, event, plan, reachFactor);

    ClosePrompt(prompt, PromptOutcome::Answered);
    // Must run before the stroke is built, which reads the TimingQuality set here.
    GradeRelease(*decision, contact);
    // Timing and reach multiply: 0.8 and 0.5 give an execution of 0.4, and the worst case still
    // has 0.05. A ball that did not come from a set counts as perfectly set.
    const AttackStroke stroke{.Team = side,
                              .Hitter = athlete.Id(),
                              .BallPosition = event.Position,
                              .TargetU = decision->U,
                              .TargetV = decision->V,
                              .Kind = decision->Kind,
                              .ExecutionQuality = base::Clamp(decision->TimingQuality * reachFactor, 0.05f, 1.0f),
                              .SimTime = event.SimTime,
                              .Power = decision->Power,
                              .SetQuality = IsSet(plan.ShotKind()) ? plan.ContactQuality() : 1.0f,
                              .UserPower = decision->FromUser,
                              .PowerSlack = decision->FromUser ? UserPowerSlack(athlete.Id()) : 0.0f,
                              .LayoutQuality = SpikeLayoutQuality(side)};
    const bool usersSpike = decision->FromUser && decision->Kind == ShotKind::Spike && side == _config.UserTeam;
    std::optional<UserSpikeBar> bar;
    if (usersSpike && UserSpikeLevelsOn()) bar = UserSpikeBarFor(athlete.Id(), stroke.LayoutQuality, stroke.PowerSlack);
    const ContactResolution attack = Strike(stroke, bar);
    // Covers the user's spikes when levels are off. It has to follow Strike, which clears
    // HardSegment and HardPenalty when it is given no bar.
    if (usersSpike && !bar && Tuning().UserSpikePowerRisk && Tuning().UserSpikeHardDig > 0.0f) {
        _attack.HardSegment = attack.Plan->SegmentId();
        _attack.HardPenalty = Tuning().UserSpikeHardDig *
                              _solver.UserSpikeHardRamp(stroke.Power, stroke.PowerSlack, stroke.LayoutQuality);
    }
    FinishContact(attack, contact, event, plan);
}

void MatchSimulation::AttackUndecided(const PromptRef& prompt, const PlannedContact& contact, const BallEvent& event,
                                      const BallFlightPlan& plan, float reachFactor) {
    const TeamSide side = contact.Team;
    const bool automatic = prompt && prompt->AutomaticRecovery;
    if (prompt) {
        // Automatic recovery takes precedence over a safe hit; a prompt that is neither has timed
        // out.
        const PromptOutcome outcome = automatic         ? PromptOutcome::AutomaticRecovery
                                      : prompt->SafeHit ? PromptOutcome::Answered
                                                        : PromptOutcome::TimedOutFallback;
        ClosePrompt(prompt, outcome);
        // Only a timed-out prompt can leave the ball unplayed, and this must return before the
        // safe return is made. With no prompt at all, the ball is still returned.
        if (outcome == PromptOutcome::TimedOutFallback && Tuning().UserAttackNeedsSwipe && NeedsUser(side))
            return MissUntouched(contact, labels::NoHit);
    }
    const ContactResolution safe = _solver.SafeReturn(
        side, contact.Athlete, event.Position, reachFactor * SafeReturnQuality, ContactKind::SafeReturn, event.SimTime);
    Cue(side, automatic ? labels::EmergencyReturn : labels::SafeReturn);
    FinishContact(safe, contact, event, plan);
}

// The stroke is taken by value because its skill and speed factor are filled in here. The bar is
// present only for a user's spike with levels on; it then decides the cannon and the pace in place
// of the general rule.
ContactResolution MatchSimulation::Strike(AttackStroke stroke, const std::optional<UserSpikeBar>& bar) {
    const TeamState& team = Team(stroke.Team);
    const Athlete& hitter = team.Get(stroke.Hitter);
    const float power = stroke.Power;
    const std::int32_t level = team.SkillLevel(hitter.Id(), SkillLine::CannonSpike);
    const bool cannon =
        bar ? bar->Cannon(power, stroke.ExecutionQuality)
            : SkillRules::CannonApplies(level, stroke.Kind == ShotKind::Spike, power, stroke.ExecutionQuality);
    if (cannon) Publish(std::make_shared<SkillMomentEvent>(stroke.Team, hitter.Id(), SkillLine::CannonSpike, level));

    stroke.AttackSkill = base::Clamp01(hitter.Attributes().Attack * team.Profile().AttackMultiplier);
    // Both factors multiply, so a cannon factor of 1.2 with a pace of 0.9 gives 1.08. They must be
    // set before the solver makes the flight.
    stroke.SpeedFactor = (cannon ? SkillRules::CannonSpeedFactor(level) : 1.0f) * (bar ? bar->Pace(power) : 1.0f);
    const ContactResolution attack = _solver.Attack(stroke);

    const std::int32_t segment = attack.Plan->SegmentId();
    const bool perfect = bar && bar->Perfect(power);
    const bool hard = bar && Tuning().UserSpikeHardDig > 0.0f;
    // Not cleared by an ordinary spike: the older note stays, and ResolveBlock uses it only if its
    // id is that of the incoming flight.
    if (cannon) {
        _attack.CannonSegment = segment;
        _attack.CannonLevel = level;
    }
    // These are written on every strike, so an ordinary attack wipes the notes of the one before.
    _attack.PerfectSegment = perfect ? segment : NoSegment;
    _attack.HardSegment = hard ? segment : NoSegment;
    // With a hard dig of 0.3, a ramp of 0.5 and a perfect dig of 0.1, a perfect spike carries a
    // penalty of 0.25, any other at that ramp 0.15.
    _attack.HardPenalty =
        hard ? Tuning().UserSpikeHardDig * bar->DigRamp(power) + (perfect ? Tuning().UserSpikePerfectDig : 0.0f) : 0.0f;
    if (perfect && Tuning().UserSpikePerfectRead > 0.0f)
        Team(Opponent(stroke.Team)).Coordinator().ReadHardServe(segment, Tuning().UserSpikePerfectRead);
    return attack;
}

// --- The block ---

namespace {

/// What several blockers are worth together: each quality as the best of them has it.
struct JointBlock {
    float Skill = 0.0f;
    std::int32_t Wall = 0;
    /// Who has that level of the skill "Wall".
    AthleteId Waller;
};

// Needs at least one blocker. Skill and wall level may come from different athletes, and a tie
// keeps the earlier one: levels 1, 3, 3 name the second blocker.
JointBlock BestOf(std::span<const BlockVolume> blockers, const TeamState& team) {
    JointBlock best{.Waller = blockers.front().Blocker};
    for (const BlockVolume& hands : blockers) {
        best.Skill = std::max(best.Skill, team.Get(hands.Blocker).Attributes().Block);
        const std::int32_t level = team.SkillLevel(hands.Blocker, SkillLine::Wall);
        if (level <= best.Wall) continue;
        best.Wall = level;
        best.Waller = hands.Blocker;
    }
    return best;
}

} // namespace

// Judges only the distance along X between the primary blocker and the known point of attack; if
// either is unknown, nothing is noted. KillEvidence reads the note if this flight ends in a kill.
void MatchSimulation::RecordBlockLateness(TeamSide defendingSide, std::int32_t segmentId) {
    const TeamState& team = Team(defendingSide);
    const TeamCoordinator& coordinator = team.Coordinator();
    if (!coordinator.PrimaryBlocker || !coordinator.KnownAttackX) return;
    const float x = team.Get(*coordinator.PrimaryBlocker).Position().X;
    if (std::abs(x - *coordinator.KnownAttackX) <= Tuning().BlockCloseDistance) return;
    _attack.BlockLateSegment = segmentId;
    _attack.BlockLateTeam = defendingSide;
}

void MatchSimulation::ResolveBlock(const BallEvent& event, const BallFlightPlan& plan) {
    const TeamSide side = event.Blockers.front().Team;
    const auto [skill, wall, waller] = BestOf(event.Blockers, Team(side));

    const std::int32_t incoming = plan.SegmentId();
    const std::int32_t cannon = incoming == _attack.CannonSegment ? _attack.CannonLevel : 0;
    const float firmLoss = incoming == _attack.PerfectSegment ? Tuning().UserSpikePerfectFirmLoss : 0.0f;
    const bool special = wall > 0 || cannon > 0 || firmLoss > 0.0f;
    // If the skills give an edge of 0.3 and a perfect spike takes 0.1, 0.2 remains; a loss of 0.3
    // would leave the lower limit of 0.05.
    const float firmEdge =
        special ? std::max(LeastFirmEdge, SkillRules::FirmEdge(wall, cannon) - firmLoss) : UsualFirmEdge;
    const TeamSide attackers = Opponent(side);
    // Set anew before each block, NaN included, so that the solver does not see the power of an
    // earlier hitter.
    _solver.BlockedHitterPower =
        plan.InitiatingAthlete() && plan.InitiatingTeam() == attackers
            ? PowerOfSpike(event.Velocity.Length(), Team(attackers).Get(*plan.InitiatingAthlete()))
            : std::numeric_limits<float>::quiet_NaN();
    bool firm = false;
    const ContactResolution block =
        _solver.Block(side, event.Blockers, event.Position, event.Velocity, skill, event.SimTime, firmEdge, firm);
    if (firm && wall > 0) Publish(std::make_shared<SkillMomentEvent>(side, waller, SkillLine::Wall, wall));
    // Has to precede the invalidation of the incoming flight's prompts, because it looks for an
    // answered tap among the open ones.
    CarryTap(plan, *block.Plan, true);

    // A touch that is not firm leaves a perfect spike dangerous: its notes move to the deflected
    // flight, with HardPenalty unchanged, and the blockers' own side is now the one that has to
    // read it.
    if (!firm && firmLoss > 0.0f && incoming == _attack.HardSegment) {
        const std::int32_t deflected = block.Plan->SegmentId();
        _attack.PerfectSegment = _attack.HardSegment = deflected;
        if (Tuning().UserSpikePerfectRead > 0.0f)
            Team(side).Coordinator().ReadHardServe(deflected, Tuning().UserSpikePerfectRead);
    }
    InvalidatePromptsForSegment(incoming);
    for (const TeamSide each : BothSides) Team(each).Coordinator().ClearDefensiveRead();
    RegisterAndLaunch(block, side, event.Velocity, false);
    Cue(side, firm ? labels::Block : labels::BlockTouch);
    PlanDeflected(*block.Plan);
}

} // namespace gameplay
