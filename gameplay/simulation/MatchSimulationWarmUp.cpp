/*
 * Runs warm-up repetitions in place of scored rallies. BeginRep picks the feed and sets the
 * serving team, reception and solver from it. In a fed rep, StepFeed holds the ball at the feeder
 * until PlayToss launches it and play begins. EndRep closes the rep as a let and returns to the
 * dead ball; SkippedRep uses it for a skip asked for outside play. They share _warmUp, whose times
 * and one-off feed are cleared as they are used.
 */
#include <algorithm>
#include <utility>

#include "base/Errors.h"
#include "gameplay/physics/Ballistics.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// Where a feeder holds the ball: this high, and this far before him.
constexpr float HoldHeight = 1.0f;
constexpr float HoldForward = 0.35f;
/// How near to his place an athlete of the fed team must stand.
constexpr float FedTeamInPlace = 0.3f;

} // namespace

std::optional<AthleteId> MatchSimulation::Feeder() const {
    return FedRep() ? std::optional(_warmUp.Feeder) : std::nullopt;
}

bool MatchSimulation::RivalPlaysItself() const { return _config.WarmUp && _config.WarmUp->RivalPlaysItself; }

void MatchSimulation::SetFeed(const WarmUpFeed& feed) {
    base::Require(IsWarmUp(), "Only a warm-up has feeds");
    feed.Validate();
    _warmUp.NextFeed = feed;
}

void MatchSimulation::EndRepAfter(float seconds) {
    base::Require(IsWarmUp(), "Only a warm-up has reps");
    if (Phase() != MatchPhase::InPlay) return;
    const float end = _clock.TimeAfter(std::max(0.0f, seconds));
    // An end already set can only move earlier: with one at 13, a request for 15 changes nothing
    // and one for 11 wins.
    _warmUp.RepEndsAt = std::min(end, _warmUp.RepEndsAt.value_or(end));
}

void MatchSimulation::SkipRep() {
    base::Require(IsWarmUp(), "Only a warm-up has reps");
    _prompt.IdleCounter = 0;
    // In play the rep simply ends now. In other phases a flag is left for SkippedRep to act on,
    // except that a dead ball or a finished match has nothing to skip.
    if (Phase() == MatchPhase::InPlay)
        _warmUp.RepEndsAt = _clock.SimTime();
    else if (Phase() != MatchPhase::DeadBall && Phase() != MatchPhase::MatchOver)
        _warmUp.SkipRep = true;
}

void MatchSimulation::BeginRep() {
    // A feed from SetFeed is used up here but stays the current one for later reps; the configured
    // feed serves only while there has been none.
    if (_warmUp.NextFeed)
        _warmUp.Feed = std::exchange(_warmUp.NextFeed, std::nullopt);
    else if (!_warmUp.Feed)
        _warmUp.Feed = _config.WarmUp;
    _warmUp.FeedContactSimTime.reset();
    _warmUp.RepEndsAt.reset();
    _warmUp.FloorLanding.reset();

    const WarmUpFeed& feed = *_warmUp.Feed;
    _rules.SetServingTeam(FedRep() ? Opponent(feed.Team) : feed.Team);
    _config.ManualReception = feed.ManualReception;
    _solver.SetFavourUser(_config.UserTeamAutopilot ? UserFavour::None : feed.Favour);
    _solver.ExactFeeds = !feed.RivalPlaysItself;
}

// The rules are told of a let whatever the result; reason and scorer go only into the event.
void MatchSimulation::EndRep(std::optional<RallyEndReason> reason, std::optional<TeamSide> scorer,
                             std::string_view evidence) {
    _warmUp.RepEndsAt.reset();
    CloseAllPrompts(PromptOutcome::Invalidated);
    _rules.AbortRallyAsLet();
    _ball.PlannedContact = nullptr;
    _phase.Celebrating = false;

    const std::string label(reason ? AdjudicationLabel(*reason) : "");
    const std::optional<Vec3> landing = std::exchange(_warmUp.FloorLanding, std::nullopt);
    Publish(
        std::make_shared<RepEndedEvent>(reason, scorer, label, std::string(evidence), reason ? landing : std::nullopt));
    // The pause is that of the coming feed, since NextFeed isn't moved over until BeginRep.
    _phase.Timer = (_warmUp.NextFeed ? _warmUp.NextFeed : _warmUp.Feed)->Gap;
    SetPhase(MatchPhase::DeadBall);
}

bool MatchSimulation::SkippedRep() {
    if (!std::exchange(_warmUp.SkipRep, false)) return false;
    _serve.Pending.reset();
    _warmUp.FeedContactSimTime.reset();
    EndRep(std::nullopt, std::nullopt, "");
    return true;
}

void MatchSimulation::StepFeed() {
    _phase.Timer -= StepSeconds;
    UpdateMovement();
    StepAthletes();
    _ball.Hold(FeederHoldPoint());
    if (_warmUp.FeedContactSimTime) {
        if (_clock.StepEndSimTime() >= *_warmUp.FeedContactSimTime) PlayToss();
        return;
    }
    // HoldBall can delay the feed without limit, because it is tested before the FeedMaxWait rule.
    // That rule lets the feed go once the timer is that far below zero, ready or not.
    if (_phase.Timer > 0.0f || HoldBall) return;
    if (_phase.Timer > -FeedMaxWait && !FeedReady()) return;
    if (_prompt.IdleCounter >= Tuning().IdlePromptLimit) return SetPhase(MatchPhase::IdlePause);

    Athlete& feeder = Team(_warmUp.Feed->Team).Get(_warmUp.Feeder);
    const bool started = feeder.TryStartAction(AthleteActionKind::Receive, _ball.CurrentSegmentId());
    // If the action couldn't start, the contact is due at once, so a busy feeder doesn't stop the
    // feed.
    _warmUp.FeedContactSimTime = _clock.TimeAfter(started ? feeder.Action().Profile->Contact : 0.0f);
    if (Tuning().PaceOnlyInPlay) PaceFollowsTheBall();
}

// Both teams must be free to act, but only the fed team must stand in place. Athletes who are away
// don't count.
bool MatchSimulation::FeedReady() const {
    if (!CourtPresented()) return false;
    for (const TeamSide side : BothSides)
        for (const Athlete& athlete : Team(side).ActiveAthletes()) {
            if (athlete.Away) continue;
            if (!athlete.IsAvailableForNewAction()) return false;
            const bool inPlace = athlete.Activity() == AthleteActivity::Idle &&
                                 Vec3::HorizontalDistance(athlete.Position(), athlete.Target()) <= FedTeamInPlace;
            if (side == _warmUp.Feed->Team && !inPlace) return false;
        }
    return true;
}

// Needs FeedContactSimTime to be set. The toss starts at that time, which may lie within the step,
// while the next contact is planned from the step's end.
void MatchSimulation::PlayToss() {
    const float time = *std::exchange(_warmUp.FeedContactSimTime, std::nullopt);
    const TeamSide side = _warmUp.Feed->Team;
    Team(side).Coordinator().PassQuality = 1.0f;
    const ContactResolution toss =
        _solver.Pass(side, _warmUp.Feeder, FeederHoldPoint(), Vec3::Zero, 1.0f, ContactKind::Dig, time);
    RegisterAndLaunch(toss, side, Vec3::Zero, false);
    _phase.RallyStartSimTime = time;
    SetPhase(MatchPhase::InPlay);
    PlanNextContactAt(*toss.Plan, _clock.StepEndSimTime());
}

Vec3 MatchSimulation::FeederHoldPoint() const {
    const Athlete& feeder = Team(_warmUp.Feed->Team).Get(_warmUp.Feeder);
    return feeder.Position().WithY(HoldHeight) - Vec3{0.0f, 0.0f, HoldForward * SignZ(feeder.Side())};
}

Vec3 MatchSimulation::CartSpot(TeamSide side, Lane lane, float rim) const {
    const TeamState& team = Team(side);
    const AthleteId hitter = LaneOwner(team, team.DesignatedSetter(), lane);
    const Vec3 setter =
        TeamSpace::ToWorld(side, Tuning().SetterSpotU, Tuning().SetterSpotV, Tuning().SetterContactHeight);
    const Vec3 contact = _solver.LaneContactPoint(side, lane, false, team.Get(hitter).Attributes().AttackReach());
    return Falling(setter, contact, Tuning().HighSetFlightTime, rim);
}

AthleteId MatchSimulation::LaneOwner(const TeamState& team, AthleteId setter, Lane lane) const {
    for (const Athlete& athlete : team.FrontRowAthletes())
        if (athlete.Id() != setter &&
            PlayPlanner::AttackLane(team.Lineup(), team.Roster(), setter, athlete.Id()) == lane)
            return athlete.Id();
    // With no other front-row athlete in the lane the setter stands in, so CartSpot still has a
    // reach to work with.
    return setter;
}

Vec3 MatchSimulation::Falling(Vec3 start, Vec3 end, float flightTime, float rim) {
    const Vec3 velocity = Ballistics::SolveInitialVelocity(start, end, flightTime, Ballistics::Gravity);
    // If the ball doesn't come down to the rim's height, the full flight time is used, which gives
    // the end point itself.
    const float time = Ballistics::TimeToDescendTo(start.Y, velocity.Y, rim, Ballistics::Gravity).value_or(flightTime);
    return Ballistics::PositionAt(start, velocity, time, Ballistics::Gravity);
}

} // namespace gameplay
