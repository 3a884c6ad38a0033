/*
 * Resolves the first touch after the ball crosses the net. ResolveFirstContact tries the special
 * outcomes in turn, namely a first-ball attack, a free ball and a ball to the head, and otherwise
 * makes a pass. The pass quality starts in PassQuality from skill, speed and dive, loses the
 * penalties of hard balls in TroubledQuality, and is then shaped by the player's timing, pancake
 * limits and favours. The result is kept in the coordinator for the set that follows. Further down
 * are the timing, great-dig and drill-cart helpers.
 */
#include <algorithm>
#include <limits>

#include "base/Numbers.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

// Penalties and the pancake formula stop at this value, so a legal touch keeps some quality.
constexpr float LeastPassQuality = 0.05f;
/// A first ball that is struck from farther away than this is struck badly.
constexpr float FirstBallReach = 0.7f;
// A factor on the timing: 0.9 becomes 0.63.
constexpr float StretchedFirstBallQuality = 0.7f;
/// Height of a drill's pass as it leaves the passer's arms, and of the cart that it falls into.
constexpr float PasserArmHeight = 0.9f;
constexpr float PassCartRim = 0.9f;

// A contact without a stance is no pancake.
bool IsPancake(const PlannedContact& contact) { return contact.Stance && contact.Stance->Pancake(); }

// Covers the planned dive and also an athlete who happens to be diving when the ball comes.
bool IsDiving(const PlannedContact& contact, const Athlete& athlete) {
    return contact.RequiresDive || athlete.Activity() == AthleteActivity::Diving;
}

} // namespace

// The order of the branches decides which outcome wins, and each one that applies ends the method.
void MatchSimulation::ResolveFirstContact(const PlannedContact& contact, Athlete& athlete, const BallEvent& event,
                                          const BallFlightPlan& plan) {
    const TeamSide side = contact.Team;
    const PromptRef prompt = FindPrompt(PromptKind::Reception, side);
    if (prompt && prompt->FirstBallShot && contact.IsFirstBallChoice)
        return StrikeFirstBall(prompt, contact, athlete, event, plan);
    // A free ball takes only the prompt's quality; skill, dive and hard-ball penalties don't
    // enter.
    if (prompt && prompt->FreeBall) {
        ClosePrompt(prompt, PromptOutcome::Answered);
        return FinishContact(_solver.FreeBallTo(side, athlete.Id(), event.Position, prompt->FreeBall->TargetU,
                                                prompt->FreeBall->TargetV, prompt->ReceiveQuality, event.SimTime),
                             contact, event, plan);
    }

    // Run before the head test, so its cue and skill event can appear even when the ball then
    // strikes the head.
    float quality = PassQuality(contact, athlete, event, plan);
    if (HitsTheHead(contact, athlete, event, plan)) return TakeHeadShot(athlete, event, plan);
    if (prompt) {
        // The player's timing is a factor on the athlete's quality: 0.8 with a timing of 0.9 gives
        // 0.72.
        quality *= prompt->ReceiveQuality;
        ClosePrompt(prompt, prompt->AutomaticRecovery ? PromptOutcome::AutomaticRecovery : PromptOutcome::Answered);
    }
    const bool pancake = IsPancake(contact);
    // Applied after the timing factor, so neither good nor bad timing can push a pancake out of
    // its range.
    if (pancake) quality = base::Clamp(quality, Tuning().PancakeQualityMin, Tuning().PancakeQualityMax);
    // Stands last and overrides everything before it, the pancake limits included.
    if (_solver.Favoured(side, UserFavour::Passes)) quality = 1.0f;
    TeamCoordinator& coordinator = Team(side).Coordinator();
    // Must be stored before FinishContact, which plans the next contact. DecideSetChoice reads it
    // as well.
    coordinator.PassQuality = quality;
    coordinator.PancakedPass = pancake;

    const AthleteId passer = athlete.Id();
    const bool intoCart = _warmUp.Feed && _warmUp.Feed->DigsToCart && side == _config.UserTeam;
    // Holds only for the very flight of the serve that was marked as hard.
    const bool fliesOff = plan.SegmentId() == _serve.HardSegment && _serve.HardShankOff;
    // The drill's cart takes precedence over the pancake pop, and that over the ordinary pass.
    const ContactResolution pass =
        intoCart ? _solver.PassInto(side, passer, event.Position, PassCartSpot(side, PassCartRim), quality,
                                    contact.Kind, event.SimTime)
        : pancake && Tuning().PancakePopsUp
            ? _solver.PancakePop(side, passer, event.Position, event.Velocity, quality, contact.Kind, event.SimTime)
            : _solver.Pass(side, passer, event.Position, event.Velocity, quality, contact.Kind, event.SimTime,
                           fliesOff);
    FinishContact(pass, contact, event, plan);
}

// Turns the player's shot at the first ball into an attack stroke, whose quality is timing times
// reach.
void MatchSimulation::StrikeFirstBall(const PromptRef& prompt, const PlannedContact& contact, const Athlete& athlete,
                                      const BallEvent& event, const BallFlightPlan& plan) {
    const TeamSide side = contact.Team;
    const CommitFirstBallAttackCommand& shot = *prompt->FirstBallShot;
    // Negative is early, positive late: a tap mapped to 5.05 for a contact at 5.00 is 0.05 late. A
    // timestamp that can't be mapped counts as given now.
    const float offset = _clock.TryMapTimestamp(shot.RealTimestamp).value_or(_clock.SimTime()) - contact.SimTime;
    const float timing = UserAttackTimingFree(side)      ? 1.0f
                         : Tuning().FirstBallTimedAsPass ? PassTiming(offset, contact)
                                                         : AttackTimingQuality(offset, ShotKind::Spike, side);
    const bool stretched = Vec3::HorizontalDistance(athlete.Position(), event.Position) > FirstBallReach;
    ClosePrompt(prompt, PromptOutcome::Answered);

    AttackStroke stroke{.Team = side,
                        .Hitter = athlete.Id(),
                        .BallPosition = event.Position,
                        .TargetU = shot.TargetU,
                        .TargetV = shot.TargetV,
                        .Kind = ShotKind::Spike,
                        .ExecutionQuality = timing * (stretched ? StretchedFirstBallQuality : 1.0f),
                        .SimTime = event.SimTime,
                        .Power = shot.Power,
                        .UserPower = true};
    std::optional<UserSpikeBar> bar;
    if (UserSpikeLevelsOn() && side == _config.UserTeam) {
        // Has to be filled in before the spike bar is worked out from it.
        stroke.PowerSlack = UserPowerSlack(athlete.Id());
        bar = UserSpikeBarFor(athlete.Id(), stroke.LayoutQuality, stroke.PowerSlack);
    }
    FinishContact(Strike(stroke, bar), contact, event, plan);
}

// Builds the quality in layers: the solver's value, the pancake's own formula, the floor of a
// learned dive save, and last the penalties. Besides returning a number it raises a cue and an
// event, so it should run once per contact.
float MatchSimulation::PassQuality(const PlannedContact& contact, const Athlete& athlete, const BallEvent& event,
                                   const BallFlightPlan& plan) {
    const TeamSide side = contact.Team;
    const GameplayTuning& tuning = Tuning();
    const float skill = base::Clamp01(athlete.Attributes().Passing);
    const bool diving = IsDiving(contact, athlete);
    // Stays 0 for an athlete on his feet, which switches off the skill's penalty, floor and event
    // below.
    const std::int32_t diveSave = diving ? Team(side).SkillLevel(athlete.Id(), SkillLine::DiveSave) : 0;
    const float divePenalty = diveSave > 0 ? SkillRules::DivePenalty(tuning.DivePenalty, diveSave) : -1.0f;
    float quality = _solver.ReceiveQuality(side, contact.PreparationSlack, event.Velocity.Length(), diving, skill,
                                           divePenalty, contact.ReflexLead > 0.0f);
    if (IsPancake(contact)) {
        // Replaces the solver's value instead of adjusting it. A base of 0.2, skill 0.5 and a
        // skill share of 0.4 give 0.4.
        if (!tuning.PancakeQualityAsDig)
            quality =
                base::Clamp(tuning.PancakeQualityBase + skill * tuning.PancakeQualitySkill, LeastPassQuality, 1.0f);
        Cue(side, labels::Pancake);
    }
    if (diveSave > 0) {
        // Raises a poor pancake too, but comes before the penalties, which may still push the
        // quality below this floor.
        quality = std::max(quality, SkillRules::DiveQualityFloor(diveSave));
        Publish(std::make_shared<SkillMomentEvent>(side, athlete.Id(), SkillLine::DiveSave, diveSave));
    }
    return TroubledQuality(quality, side, plan);
}

float MatchSimulation::TroubledQuality(float quality, TeamSide side, const BallFlightPlan& plan) const {
    const std::int32_t segment = plan.SegmentId();
    const struct {
        bool Counts;
        float Penalty;
    } troubles[] = {
        {segment == _attack.CannonSegment, SkillRules::CannonDigPenalty(_attack.CannonLevel)},
        {segment == _serve.HardSegment, _serve.HardPenalty},
        {segment == _attack.HardSegment && side != _config.UserTeam, _attack.HardPenalty},
    };
    for (const auto& [counts, penalty] : troubles)
        if (counts && penalty > 0.0f) quality = std::max(LeastPassQuality, quality - penalty);
    return quality;
}

// Only a hard, high spike taken by a dig on the feet qualifies; serves, dives, pancakes and
// warm-ups don't.
bool MatchSimulation::HitsTheHead(const PlannedContact& contact, const Athlete& athlete, const BallEvent& event,
                                  const BallFlightPlan& plan) {
    const GameplayTuning& tuning = Tuning();
    const bool canHappen = tuning.KnockDowns && tuning.HeadShotChance > 0.0f && !IsWarmUp() &&
                           !_solver.Favoured(contact.Team, UserFavour::Passes);
    const bool digsSpike = contact.Kind == ContactKind::Dig && plan.ShotKind() == ContactKind::Attack &&
                           !IsDiving(contact, athlete) && !IsPancake(contact);
    // Height is measured from the athlete's own feet, so a jump doesn't make a ball at his chest
    // count as one at his head.
    const bool hardAndHigh = event.Velocity.Length() >= tuning.HeadShotSpeed &&
                             event.Position.Y - athlete.AirHeight() >= tuning.HeadShotAbove();
    // The draw stands last, so no random number is used up on a ball that couldn't hit the head
    // anyway.
    return canHappen && digsSpike && hardAndHigh && _rng.Chance(tuning.HeadShotChance);
}

void MatchSimulation::TakeHeadShot(Athlete& athlete, const BallEvent& event, const BallFlightPlan& plan) {
    const TeamSide side = athlete.Side();
    // Puts the head just behind the ball along its flight and a little lower, so the ball meets
    // its front.
    const Vec3 head = event.Position + event.Velocity.Normalized() * 0.2f - Vec3{0.0f, 0.1f, 0.0f};
    // Both ends of the capsule coincide, which makes it a sphere. Its radius is the distance to
    // the ball, so the ball lies right on the surface.
    const BodyCapsule body{athlete.Id(), side, head, head, Vec3::Distance(head, event.Position)};
    const ContactResolution bounce =
        _solver.OffTheBody(body, event.Position, event.Velocity, ContactKind::Dig, event.SimTime);
    // The player's answer didn't shape this touch, so the prompt isn't closed as answered.
    ClosePrompt(PromptKind::Reception, side, PromptOutcome::Invalidated);
    LaunchOffTheBody(bounce, side, event, plan);
    athlete.KnockDown(plan.SegmentId(), true);
    Cue(side, labels::HeadShot);
    // Comes after the launch and the knock-down, so planning meets the new flight with this
    // athlete already on the floor.
    PlanDeflected(*bounce.Plan);
}

// A tap that isn't late is perfect once the receiver has settled. Otherwise earliness is capped at
// the window, while lateness isn't: with a window of 0.3, an offset of -0.5 counts as -0.3.
float MatchSimulation::PassTiming(float offset, const PlannedContact& contact) const {
    if (offset <= 0.0f && Settled(contact)) return 1.0f;
    const float window = ReceptionWindow();
    return ReceiveTimingQuality(std::max(offset, -window), window, PerfectPassZone(contact.Team));
}

bool MatchSimulation::IsGreatDig(const ContactRecord& record, const GameplayTuning& tuning) {
    return record.Kind == ContactKind::Dig && record.IncomingVelocity.Length() >= tuning.BigDigSpeed &&
           record.Quality >= tuning.BigDigQuality;
}

// Follows the arc of a pass from the passer's spot to the setter's contact point and finds where
// it comes down to the rim.
Vec3 MatchSimulation::PassCartSpot(TeamSide side, float rim) const {
    constexpr TeamPoint Passer = TeamCoordinator::PasserSpot;
    const GameplayTuning& tuning = Tuning();
    return Falling(TeamSpace::ToWorld(side, Passer.U, Passer.V, PasserArmHeight),
                   TeamSpace::ToWorld(side, tuning.SetterSpotU, tuning.SetterSpotV, tuning.SetterContactHeight),
                   tuning.PassFlightTime, rim);
}

} // namespace gameplay
