/*
 * Runs the routine of a warm-up match: it sets the match up, lights a target for each ball, tells
 * the match what to feed, and answers what the hall should show. Start and the constructor both go
 * through BeginSeries, which prepares the ball, refills the carts, hands over the feed and opens
 * or skips the briefing. The lit target and the lanes chosen in PrepareBall are shared by the
 * feed, the arrow and the camera points, so they must be settled first. A ball given up on the way
 * is marked as dropped before the match is told to skip it.
 */
#include "presentation/training/rules/WarmUpCoach.h"

#include <algorithm>

#include "app/economy/CardCatalog.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/AppMatchConfigFactory.h"
#include "app/profile/matches/TimingLevels.h"
#include "base/Errors.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/training/rules/WarmUpDrills.h"

namespace presentation {

using base::Vec3;
using gameplay::MatchPhase;
using gameplay::TeamSpace::ToWorld;

namespace {

/// Keeps the coach's draws apart from the match's.
constexpr std::uint64_t CoachStream = 0x77A13C5E9B24D0F3u;
constexpr int PointsToWin = 99;

gameplay::MatchSimulation& RequireWarmUp(gameplay::MatchSimulation& match) {
    if (!match.IsWarmUp()) throw base::ArgumentError("The simulation is not a warm-up.");
    return match;
}

} // namespace

// The mode must be set before the timing levels are started, since they are given it from the
// session.
app::MatchSessionData WarmUpCoach::Session(const app::ProfileData& profile, std::int64_t seed) {
    app::MatchSessionData session;
    session.OpponentId = "local_club";
    session.Mode = app::AppMatchMode::Exhibition;
    session.Difficulty = app::MatchDifficulty::Introductory;
    session.Seed = seed;
    session.TeamForm = app::CareerCatalog::TeamForm(profile);
    session.Training = profile.Training;
    session.SkillLevels = app::CardCatalog::SkillLevels(profile);
    session.PlayerLevels = app::CardCatalog::PlayerLevels(profile);
    session.WomensTeams = profile.WomensTeams;
    app::TimingLevels::Start(session, profile, session.Mode, {}, app::CareerCatalog::StageSpeed(0));
    return session;
}

gameplay::MatchConfig WarmUpCoach::Config(const app::MatchSessionData& session) {
    gameplay::MatchConfig config = app::AppMatchConfigFactory::Create(session, 1);
    config.Scoring = {"Warm-up", PointsToWin, 1, PointsToWin};
    config.CelebrateBigPoints = false;
    config.ImpactSlowMotionEnabled = false;
    config.FirstServer = gameplay::TeamSide::Near;
    config.UserStartingRotation = config.OpponentStartingRotation = 1;
    // A first feed to begin with; BeginSeries replaces it once the coach has chosen a target.
    config.WarmUp =
        WarmUpDrills::Feed(WarmUpExercises::Order.front(), config.UserTeam, 0.0f, 6.0f, gameplay::Lane::Middle, false);
    config.Validate();
    return config;
}

// The check stands in the initializer list, so a match of the wrong kind throws before the coach
// listens to it or changes it. The seed is mixed with a constant, so the same match seed lights
// the same targets again.
WarmUpCoach::WarmUpCoach(gameplay::MatchSimulation& match, std::span<const WarmUpExercise> teach)
    : _match(RequireWarmUp(match)), _random(match.Config().Seed ^ CoachStream), _teach(teach.begin(), teach.end()) {
    _results.fill(-1);
    _listening = _match.Events().AddListener(*this);
    BeginSeries(true);
    if (_match.Phase() != MatchPhase::ServeAim) return;
    // Marked before the skip, so that an end reported during that call already finds the ball
    // dropped and gives no verdict.
    _rep.Dropped = true;
    _match.SkipRep();
}

gameplay::TeamSide WarmUpCoach::User() const { return _match.Config().UserTeam; }

// ---- The routine

void WarmUpCoach::Start(WarmUpExercise exercise, bool brief) {
    // The results of earlier series stay; only what belongs to the present one is reset. The old
    // drop goes together with the balls that BeginSeries clears from the carts.
    _playing = _exercise = exercise;
    _ball = _hits = _streak = 0;
    _routineDone = _awaitingChoice = _seriesOver = _nextPending = false;
    _lastPick.reset();
    _litThisSeries.clear();
    _landing.reset();
    _drop.reset();
    _match.HoldReps = false;
    BeginSeries(brief);
    const MatchPhase phase = _match.Phase();
    // In these two phases no ball is being played that would have to be denied its verdict. The
    // skip itself follows in either case.
    if (phase != MatchPhase::DeadBall && phase != MatchPhase::MatchOver) _rep.Dropped = true;
    _match.SkipRep();
}

// The order matters: the carts need the marks, and the feed needs the target and lanes, all of
// which PrepareBall sets.
void WarmUpCoach::BeginSeries(bool brief) {
    PrepareBall();
    _carts.Set(_marks);
    _match.SetFeed(Feed());
    Brief(brief);
}

// Throws away the stored card and holds the ball for as long as the player is still to confirm.
void WarmUpCoach::Brief(bool on) {
    _awaitingReady = on;
    _briefing.reset();
    _match.HoldBall = on;
}

void WarmUpCoach::Ready() {
    if (_awaitingReady) Brief(false);
}

void WarmUpCoach::Next() {
    if (const std::size_t next = WarmUpExercises::PlaceOf(_exercise) + 1; next < WarmUpExercises::Order.size())
        return Start(WarmUpExercises::Order[next], true);
    _awaitingChoice = false;
    _routineDone = true;
}

std::string WarmUpCoach::NextTitle() const {
    const std::size_t next = WarmUpExercises::PlaceOf(_exercise) + 1;
    return next < WarmUpExercises::Order.size() ? WarmUpExercises::Title(WarmUpExercises::Order[next]) : std::string();
}

void WarmUpCoach::PrepareBall() {
    // Balls 0, 1 and 2 go through the three columns in turn. The lane comes first because the
    // targets depend on it.
    if (_exercise == WarmUpExercise::Spike) _spikeLane = WarmUpDrills::LaneIn(_ball % 3, User());
    _targets = WarmUpDrills::Targets(_exercise, _match, _spikeLane);
    _marks = _targets;
    // Added to the marks alone, so it is shown but can never be lit. The targets keep their
    // indices, as it goes to the end.
    if (_exercise == WarmUpExercise::Dive) _marks.push_back(WarmUpDrills::BallCart(_match));
    _lit = PickTarget();
    // The column is read from the rival's side of the net, since it is his hitter who attacks
    // there.
    if (_exercise == WarmUpExercise::Block) _rivalLane = WarmUpDrills::LaneIn(Target().Column, Opponent(User()));
}

// Lights each target once before any is repeated, and does not light one twice running if there is
// a choice. With two targets, picks 1 and 0 leave none unlit; both return, 0 is struck out as the
// last, and 1 is lit again. There must be at least one target.
std::size_t WarmUpCoach::PickTarget() {
    std::vector<std::size_t> candidates;
    for (std::size_t i = 0; i < _targets.size(); ++i)
        if (!_litThisSeries.contains(i)) candidates.push_back(i);
    if (candidates.empty())
        for (std::size_t i = 0; i < _targets.size(); ++i) candidates.push_back(i);
    if (candidates.size() > 1 && _lastPick) std::erase(candidates, *_lastPick);

    // Three candidates and a draw of 0.7 give 2.1, so index 2. The cap below holds the index in
    // range should the product reach the count.
    const auto drawn = static_cast<std::size_t>(_random.NextFloat() * static_cast<float>(candidates.size()));
    const std::size_t pick = candidates[std::min(drawn, candidates.size() - 1)];
    _lastPick = pick;
    _litThisSeries.insert(pick);
    return pick;
}

gameplay::WarmUpFeed WarmUpCoach::Feed() {
    using gameplay::Lane;
    using gameplay::TeamSpace::ToLocal;
    const auto feed = [&](float u, float v, Lane lane, bool tips = false) {
        return WarmUpDrills::Feed(_exercise, User(), u, v, lane, tips);
    };
    switch (_exercise) {
        case WarmUpExercise::Spike:
            return feed(0.0f, 6.0f, _spikeLane);
        case WarmUpExercise::Block:
            // The blocking place comes as a world X and is turned into the user's own court
            // coordinates, which the feed expects.
            return feed(ToLocal(User(), {_match.BlockLaneX(User(), _rivalLane), 0.0f, 0.0f}).U, 6.5f, _rivalLane);
        case WarmUpExercise::Dive: {
            const gameplay::TeamPoint spot = ToLocal(User(), Target().Center);
            return feed(spot.U, spot.V, Lane::Middle, Target().Column == 1);
        }
        default: {
            // Also for a serve, which needs neither: each exercise draws alike.
            const float u = _random.Range(-1.6f, 1.6f);
            // Drawn in statements of their own, because C++ leaves the order of argument
            // evaluation open and the two draws could change places.
            const float v = _random.Range(5.2f, 6.8f);
            return feed(u, v, Lane::Middle);
        }
    }
}

// ---- What the hall shows

bool WarmUpCoach::TargetLit() const {
    if (_exercise != WarmUpExercise::Block) return true;
    // While blocking is still to be explained, balls 0 and 1 show the target at once; from ball 2
    // on it waits for the rival's set, so that the player has to read it.
    const bool isTaught = _teach.contains(WarmUpExercise::Block) && _ball < TaughtBalls;
    return _playing == WarmUpExercise::Block && (_rep.RivalHasSet || isTaught);
}

std::optional<Vec3> WarmUpCoach::StartSpot() const {
    if (_exercise != WarmUpExercise::Pass && _exercise != WarmUpExercise::Dive) return std::nullopt;
    const gameplay::TeamPoint spot = gameplay::TeamCoordinator::PasserSpot;
    return ToWorld(User(), spot.U, spot.V);
}

std::optional<std::pair<Vec3, Vec3>> WarmUpCoach::SlideArrow() const {
    if (_exercise != WarmUpExercise::Block || !TargetLit() || !OwnPrompt()) return std::nullopt;
    // For the middle the blocker only moves along the depth of the court; for a side he slides
    // across at constant depth, to 0.8 of the target's X, so 2.4 for a target at 3.
    if (Target().Column == 1) return std::pair{ToWorld(User(), 0.0f, 2.9f), ToWorld(User(), 0.0f, 1.1f)};
    const Vec3 from = ToWorld(User(), 0.0f, 1.7f);
    return std::pair{from, Vec3{0.8f * Target().Center.X, 0.0f, from.Z}};
}

std::span<const Vec3> WarmUpCoach::FramePoints() {
    _framePoints.clear();
    // Clearing first means that an empty span is returned when there is nothing to frame. The
    // buffer is a member because the span only points into it.
    if (_playing != WarmUpExercise::Spike || _exercise != _playing || _awaitingChoice) return _framePoints;
    const Vec3 lane = ToWorld(User(), gameplay::PlayPlanner::LaneU(_spikeLane, _match.Tuning(), false), 0.9f);
    _framePoints = {lane, lane.WithY(3.4f), Target().Center};
    if (const auto hitter = SpikeHitter()) {
        const Vec3 feet = _match.UserTeam().Get(*hitter).Position();
        _framePoints.push_back(feet.WithY(0.0f));
        _framePoints.push_back(feet.WithY(1.95f));
    }
    return _framePoints;
}

std::optional<Vec3> WarmUpCoach::BallAtCarts(float simTime) const {
    constexpr float ShownBesideCarts = 1.2f;
    if (!_drop || simTime < _drop->StartSimTime) return std::nullopt;
    if (simTime < _drop->EndSimTime()) return _drop->At(simTime);
    // A ball in a cart is no longer reported from the end time on, when BallsInCarts takes it
    // over; one beside the carts lies there for another 1.2 s.
    const bool lies = _drop->Cart < 0 && simTime < _drop->EndSimTime() + ShownBesideCarts;
    return lies ? std::optional(_drop->Rest()) : std::nullopt;
}

bool WarmUpCoach::CartsHaveTheBall(float simTime) const {
    // Stays true after the ball has come to rest, but a drop from an earlier rally does not count.
    const CartDrop* drop = PresentDrop();
    return drop && simTime >= drop->StartSimTime;
}

std::vector<Vec3> WarmUpCoach::BallsInCarts(float simTime) const {
    std::vector<Vec3> balls;
    for (const WarmUpCarts::RestingBall& rest : _carts.Rests()) balls.push_back(rest.Position);
    // The carts store a ball as soon as its fall is computed, before it is seen to land. Until
    // then the newest one, which is last in the list, is left out, or it would appear twice.
    const bool isFalling = _drop && _drop->Cart >= 0 && simTime < _drop->EndSimTime();
    if (isFalling && !balls.empty()) balls.pop_back();
    return balls;
}

} // namespace presentation
