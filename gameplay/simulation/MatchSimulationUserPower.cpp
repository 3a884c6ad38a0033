/*
 * Works out how serve power, spike power and block timing stand at this moment; every method is
 * const and reads the live match state, tuning and configuration. For serves, the current server's
 * skill and attribute lead to a power threshold, which decides whether the serve jumps and how
 * wide it may miss. For spikes, timing quality, power and hitter skill go into a preview by the
 * solver. Attack and block answers depend on prompts, so they can change between steps.
 */
#include <algorithm>
#include <limits>

#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

constexpr float NearestSpike = 0.3f;

/// A block jump is pressed a little before the take-off.
constexpr float BlockPressMargin = 0.02f;

} // namespace

// ---- Serve

const Athlete& MatchSimulation::ServerOf(TeamSide side) const {
    const TeamState& team = Team(side);
    return team.Get(team.Lineup().ServerId());
}

bool MatchSimulation::CanJumpServe(TeamSide team) const {
    return team != _config.UserTeam ||
           SkillRules::CanJumpServe(Team(team).SkillLevel(ServerOf(team).Id(), SkillLine::JumpServe));
}

UserServeBar MatchSimulation::UserServeBarFor(TeamSide team) const {
    const Athlete& server = ServerOf(team);
    return {Tuning(), base::Clamp01(server.Attributes().Serve),
            Team(team).SkillLevel(server.Id(), SkillLine::JumpServe), CanJumpServe(team)};
}

// From this power on, a serve of kind Auto jumps. The server's own bar counts only for the user's
// team with UserServeLevels on; otherwise one fixed swipe power applies.
float MatchSimulation::JumpServeFrom(TeamSide team) const {
    if (team != _config.UserTeam || !Tuning().UserServeLevels) return JumpServeSwipePower;
    return std::min(UserServeBarFor(team).JumpFrom, std::numeric_limits<float>::max());
}

// ServeRisk and the skill check come before the kind, so without them even an explicit Jump isn't
// a jump serve.
bool MatchSimulation::ServeJumps(TeamSide team, float power, ServeKind kind) const {
    return _config.ServeRisk && CanJumpServe(team) &&
           (kind == ServeKind::Jump || (kind == ServeKind::Auto && power >= JumpServeFrom(team)));
}

float MatchSimulation::JumpServeErrorGain(TeamSide team) const {
    return SkillRules::JumpServeErrorGain(Team(team).SkillLevel(ServerOf(team).Id(), SkillLine::JumpServe),
                                          Tuning().ServeJumpErrorGain);
}

float MatchSimulation::ServeErrorRadiusFor(TeamSide team, float power, ServeKind kind) const {
    return _solver.ServeErrorRadius(base::Clamp01(ServerOf(team).Attributes().Serve), power,
                                    ServeJumps(team, power, kind), JumpServeErrorGain(team), team == _config.UserTeam);
}

ContactSolver::Aim MatchSimulation::ServeAim(TeamSide team, float u, float v) const {
    return _solver.ServeAim(team, u, v);
}

float MatchSimulation::JumpServeToss() const {
    if (Tuning().JumpServeTossLead > 0.0f) return Tuning().JumpServeTossLead;
    return Tuning().MeasuredJumpServeToss ? MeasuredJumpServeTossDelay : JumpServeTossDelay;
}

// ---- Spike

float MatchSimulation::AttackWindow() const {
    return _config.RelaxedTiming ? Tuning().RelaxedAttackWindow : Tuning().AttackWindowBefore;
}

// Never more than half the window: with a window of 0.4, a tuned lead of 0.3 becomes 0.2.
float MatchSimulation::AttackIdealLead() const { return std::min(Tuning().AttackIdealLead, AttackWindow() * 0.5f); }

// Unless timing is free, the preview assumes an offset of minus the whole window, not a perfect
// press.
float MatchSimulation::PreviewTimingQuality() const {
    return UserAttackTimingFree(_config.UserTeam) ? 1.0f : AttackTimingQuality(-AttackWindow(), ShotKind::Spike);
}

float MatchSimulation::PreviewCannonFactor(AthleteId hitter, float power) const {
    const std::int32_t level = UserTeam().SkillLevel(hitter, SkillLine::CannonSpike);
    const float quality = PreviewTimingQuality();
    if (!UserSpikeLevelsOn())
        return SkillRules::CannonApplies(level, true, power, quality) ? SkillRules::CannonSpeedFactor(level) : 1.0f;
    const UserSpikeBar bar = UserSpikeBarFor(hitter, SpikeLayoutQuality(_config.UserTeam), UserPowerSlack(hitter));
    // Pace applies with or without the cannon: a speed factor of 1.2 and a pace of 0.9 give 1.08,
    // and without the cannon 0.9 remains.
    return (bar.Cannon(power, quality) ? SkillRules::CannonSpeedFactor(level) : 1.0f) * bar.Pace(power);
}

std::optional<ContactSolver::SpikePreview> MatchSimulation::PreviewUserSpike(float u, float v, float power) const {
    const TeamSide side = _config.UserTeam;
    const TeamState& team = UserTeam();
    const ContactRef& planned = _ball.PlannedContact;
    const PromptRef reception = FindPrompt(PromptKind::Reception, side);
    const PromptRef attack = FindPrompt(PromptKind::Attack, side);
    const std::optional<PlayOption>& play = team.Coordinator().ChosenPlay;

    const bool firstBall = reception && !reception->AutomaticRecovery && planned && planned->IsFirstBallChoice;
    // Past this check, attack and play are both set whenever firstBall is false, and the
    // dereferences below rely on that.
    if (!firstBall && !(attack && play)) return std::nullopt;
    const bool preparing = !firstBall && attack->Preparing;
    // Only a preparing hitter can be previewed without a planned contact, as his start point comes
    // from the play's lane instead.
    if (!preparing && !planned) return std::nullopt;

    const AthleteId hitter = firstBall ? planned->Athlete : attack->Hitter;
    const AthleteAttributes& attributes = team.Get(hitter).Attributes();
    const Vec3 start = preparing ? _solver.LaneContactPoint(side, play->Lane, play->IsQuick(), attributes.AttackReach())
                                 : planned->Point;
    // The aim is held inside the court before it is converted: a v of 0.1 is raised to
    // NearestSpike, 0.3.
    const Vec3 target = TeamSpace::OpponentCourtToWorld(
        side, base::Clamp(u, -CourtGeometry::HalfWidth, CourtGeometry::HalfWidth),
        base::Clamp(v, NearestSpike, CourtGeometry::HalfLength), CourtGeometry::BallRadius);
    const float skill = base::Clamp01(attributes.Attack * team.Profile().AttackMultiplier);
    return _solver.PreviewSpike(start, target, PreviewTimingQuality(), skill, power,
                                PreviewCannonFactor(hitter, power));
}

float MatchSimulation::UserSpikeOutAbove(AthleteId hitter, float setQuality) const {
    return _solver.UserSpikeOutAbove(UserPowerSlack(hitter), setQuality);
}

float MatchSimulation::UserSpikeHardFrom(float setQuality) const { return _solver.UserSpikeHardFrom(setQuality); }

UserBarRoom MatchSimulation::UserBarRoomFor(AthleteId athlete) const {
    // Starting at 0 gives an athlete without skills the room for level 0. The loop casts its
    // counter, so SkillLine must run from 0 without gaps.
    std::int32_t highest = 0;
    for (int line = 0; line < TeamSkillLevels::LineCount; ++line)
        highest = std::max(highest, UserTeam().SkillLevel(athlete, static_cast<SkillLine>(line)));
    return UserBarRoom::For(Tuning(), highest);
}

// Null unless this team started the present flight with a set of either kind. The pointer is
// borrowed from the ball's plan, so don't keep it beyond that flight.
const BallFlightPlan* MatchSimulation::SetInFlight(TeamSide team) const {
    const BallFlightPlan* flight = _ball.Plan().get();
    if (!flight || flight->InitiatingTeam() != team) return nullptr;
    const ContactKind kind = flight->ShotKind();
    return kind == ContactKind::Set || kind == ContactKind::EmergencySet ? flight : nullptr;
}

float MatchSimulation::SetInFlightQuality(TeamSide team) const {
    const BallFlightPlan* set = SetInFlight(team);
    return set ? set->ContactQuality() : std::numeric_limits<float>::quiet_NaN();
}

// ---- What was committed

const AttackDecision* MatchSimulation::CommittedAttack(TeamSide side, AthleteId hitter) const {
    const PromptRef prompt = FindPrompt(PromptKind::Attack, side);
    const std::optional<AttackDecision>& decision = _attack.Decision[side];
    // The stored decision may belong to an earlier opportunity or another hitter, so both must
    // match before it counts.
    return prompt && decision && decision->Opportunity == prompt->Id && decision->Hitter == hitter ? &*decision
                                                                                                   : nullptr;
}

std::optional<MatchSimulation::AttackAim> MatchSimulation::CommittedAttackAim(TeamSide side, AthleteId hitter) const {
    const AttackDecision* attack = CommittedAttack(side, hitter);
    return attack ? std::optional(AttackAim{attack->U, attack->V, attack->Power}) : std::nullopt;
}

std::optional<ShotKind> MatchSimulation::CommittedShotKind(TeamSide side, AthleteId hitter) const {
    const AttackDecision* attack = CommittedAttack(side, hitter);
    return attack ? std::optional(attack->Kind) : std::nullopt;
}

bool MatchSimulation::SafeHitChosen(TeamSide side) const {
    const PromptRef prompt = FindPrompt(PromptKind::Attack, side);
    return prompt && prompt->SafeHit && !prompt->Answered;
}

// ---- Block

float MatchSimulation::BlockJumpIdealLead() const {
    const AthleteActionProfile& block = AthleteActionProfiles::Get(AthleteActionKind::Block);
    // Time from take-off to contact, plus the margin, less the tuned delay: with contact at 0.30,
    // take-off at 0.10 and a delay of 0.05 the lead is 0.20 + 0.02 - 0.05 = 0.17.
    return block.Contact - block.Takeoff + BlockPressMargin - Tuning().BlockJumpPeakDelay;
}

float MatchSimulation::BlockLaneX(TeamSide defendingSide, Lane lane) const {
    // The lane belongs to the attackers, so the opponent's side does the conversion. Only X is
    // read, which is why v can be 0.
    return TeamSpace::ToWorld(Opponent(defendingSide), PlayPlanner::LaneU(lane, Tuning(), false), 0.0f).X;
}

bool MatchSimulation::BlockDoubleStillPossible(TeamSide defendingSide, Lane lane) const {
    const TeamState& defenders = Team(defendingSide);
    // A threat in this lane whose tap confirms the read double settles the answer at once.
    // Otherwise the helper must still be able to get there.
    if (const PromptRef prompt = FindPrompt(PromptKind::BlockCommit, defendingSide))
        for (const ThreatOption& threat : prompt->Threats)
            if (threat.Lane == lane && defenders.Coordinator().TapConfirmsReadDouble(threat.Attacker)) return true;
    return HelperCanStillReach(defenders, BlockLaneX(defendingSide, lane));
}

} // namespace gameplay
