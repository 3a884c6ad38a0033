/*
 * Tells when the server stands ready and carries out the serve once it is decided. The decision
 * becomes a stroke, the solver turns the stroke into a flight, and the flight is launched before
 * the phase changes and the next contact is planned from it. In between, the receiving side is
 * told how hard the serve is to read, and _serve keeps the penalty together with the flight it
 * belongs to.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// Metres from the net, and from his place, at which a server stands ready.
constexpr float BehindEndLine = 8.8f;
constexpr float AtSpotDistance = 0.25f;

} // namespace

std::optional<float> MatchSimulation::ServeContactTime() const {
    // The stored time means something only while a serve is pending, so it is hidden otherwise.
    return _serve.Pending ? std::optional(_serve.ContactSimTime) : std::nullopt;
}

bool MatchSimulation::ServerAtSpot() const {
    const TeamState& team = Team(_rules.ServingTeam());
    const Athlete& server = team.Get(team.Lineup().ServerId());
    // The absolute Z covers both ends of the court. Being behind the line is not enough: a server
    // 0.3 m from his target is still on his way.
    return server.Activity() == AthleteActivity::Idle && server.IsAvailableForNewAction() &&
           std::abs(server.Position().Z) > BehindEndLine &&
           Vec3::HorizontalDistance(server.Position(), server.Target()) < AtSpotDistance;
}

bool MatchSimulation::UserServerAtSpot() const {
    return Tuning().UserServeWhistleAtSpot && NeedsUser(_rules.ServingTeam()) && ServerAtSpot();
}

bool MatchSimulation::LiberoExchangePending() const {
    return Near().Coordinator().LiberoExchangePending() || Far().Coordinator().LiberoExchangePending();
}

void MatchSimulation::ExecuteServe(const ServeDecision& decision) {
    const TeamState& team = Team(_rules.ServingTeam());
    const TeamSide side = team.Side();
    const Athlete& server = team.Get(team.Lineup().ServerId());
    const float skill = base::Clamp01(server.Attributes().Serve);
    const float jumpErrorGain = JumpServeErrorGain(side);
    const bool usersSide = side == _config.UserTeam;

    ServeStroke stroke{.Team = side,
                       .Server = server.Id(),
                       .ContactPoint = server.ServeContactPoint(),
                       .TargetU = decision.U,
                       .TargetV = decision.V,
                       .ServeSkill = skill,
                       .SimTime = _serve.ContactSimTime,
                       .Power = decision.Power,
                       .Jump = decision.Jump,
                       .JumpErrorGain = jumpErrorGain,
                       .UserPower = decision.FromUser};
    // A server who is not in the jump motion gives a contact point that does not fit a jump serve,
    // so the solver supplies one.
    if (decision.Jump && !server.JumpServing())
        stroke.ContactPoint = _solver.JumpServeContactPoint(stroke.ContactPoint);

    const bool paced = Tuning().UserServePowerPace && decision.FromUser && usersSide;
    std::optional<UserServeBar> bar;
    if (paced && Tuning().UserServeLevels) {
        // The same bar gives the clearance here and the trouble below, so both rest on one reading
        // of the power.
        bar = UserServeBarFor(side);
        stroke.UserClearance = bar->Clearance(decision.Power, decision.Jump);
    }
    const ContactResolution serve = _solver.ServeFromContact(stroke);

    const ServeTrouble trouble = paced ? TroubleOf(decision, bar) : ServeTrouble{};
    // Written for unpaced serves too: NoSegment and zero trouble replace what the previous serve
    // left behind.
    _serve.HardSegment = paced ? serve.Plan->SegmentId() : NoSegment;
    _serve.HardPenalty = trouble.PassPenalty;
    _serve.HardShankOff = paced && !decision.Jump && Tuning().UserServeShankFliesOff;
    Team(Opponent(side)).Coordinator().ReadHardServe(_serve.HardSegment, trouble.ReadDelay);

    // The flight is settled by now; this radius is only kept with the record of the serve.
    const float errorRadius = _solver.ServeErrorRadius(skill, decision.Power, decision.Jump, jumpErrorGain, usersSide);
    _serve.Last = {side, decision.Power, decision.Jump, decision.U, decision.V, errorRadius};

    const std::int32_t level = team.SkillLevel(server.Id(), SkillLine::JumpServe);
    if (decision.Jump && level > 0)
        Publish(std::make_shared<SkillMomentEvent>(side, server.Id(), SkillLine::JumpServe, level));
    RegisterAndLaunch(serve, side, Vec3::Zero, false);
    // The rally starts at the contact itself, which may lie before the end of the step.
    _phase.RallyStartSimTime = _serve.ContactSimTime;
    SetPhase(MatchPhase::InPlay);
    PlanNextContactAt(*serve.Plan, _clock.StepEndSimTime());
}

MatchSimulation::ServeTrouble MatchSimulation::TroubleOf(const ServeDecision& decision,
                                                         const std::optional<UserServeBar>& bar) const {
    const float power = decision.Power;
    const bool jump = decision.Jump;
    // With a bar, its pressure decides; otherwise trouble grows with the solver's hardness, and a
    // jump serve then delays the read without a pass penalty.
    if (bar) {
        const float pressure = bar->Pressure(power, jump);
        return {bar->PassPenalty(pressure, jump), bar->ReadDelay(pressure, jump)};
    }
    const float hardness = _solver.UserServeHardness(power);
    if (jump) return {0.0f, hardness * Tuning().UserServeReadDelay};
    // A standing serve gains no trouble beyond JumpServeSwipePower. If hardness is 0.9 and the
    // hardness at that power is 0.6, 0.6 counts; a penalty setting of 0.5 then gives 0.3.
    const float counted = std::min(hardness, _solver.UserServeHardness(JumpServeSwipePower));
    return {counted * Tuning().UserServePassPenalty, counted * Tuning().UserServeReadDelay};
}

} // namespace gameplay
