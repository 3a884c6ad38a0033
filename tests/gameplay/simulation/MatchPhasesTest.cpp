/*
 * Takes a match through its phases and checks when it pauses, waits, celebrates, replays a point
 * or ends. The probe sets timers and start times and calls single steps of the match, so that long
 * waits and rallies need not be played out. Elsewhere time passes through Advance, which turns the
 * length of a frame into steps, or through Step, which runs exactly one. The outcome is read from
 * the phase, the clock and the latest event of a type.
 */
#include <cmath>
#include <limits>
#include <stdexcept>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay {

struct PhasesTest;
template <>
struct MatchProbe<PhasesTest> {
    static void EndRally(MatchSimulation& match, RallyEndReason reason, TeamSide scorer) {
        match.EndRally(reason, scorer, ++match._phase.WatchdogCount, "");
        // The counter only lent its number to the call above. Back at zero, it does not look as if
        // the watchdog had stepped in.
        match._phase.WatchdogCount = 0;
    }
    static void BeginPoint(MatchSimulation& match) { match.BeginPoint(false); }
    // Returned by reference, so that a test can shorten the wait as well as read it.
    static float& Timer(MatchSimulation& match) { return match._phase.Timer; }
    static int PrepaidSteps(const MatchSimulation& match) { return match._phase.PrepaidSteps; }
    static std::int32_t& IdleCounter(MatchSimulation& match) { return match._prompt.IdleCounter; }
    static bool PresentationReady(const MatchSimulation& match) { return match._court.PresentationReady; }
    static void PutInPlay(MatchSimulation& match) { match.SetPhase(MatchPhase::InPlay); }
    static void Watch(MatchSimulation& match) { match.WatchRally(); }
    static void StartedAt(MatchSimulation& match, float time) { match._phase.RallyStartSimTime = time; }
};
using Probe = MatchProbe<PhasesTest>;

namespace {

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();

template <typename T>
const T& Last(const MatchSimulation& match) {
    // Needs at least one event of type T, since back() on an empty list is undefined. The
    // reference leads to the event itself, which the match has to keep for as long as it is used.
    return *match.Events().OfType<T>().back();
}

TEST(MatchPhases, AFrameThatIsFarTooLongPausesTheMatch) {
    MatchSimulation match{MatchConfig()};
    // 0.2 s would be 12 steps. None of them is run: the tick stays at 0.
    match.Advance(0.2f);
    EXPECT_TRUE(match.Clock().IsPaused());
    EXPECT_EQ(match.Clock().Tick(), 0);
}

TEST(MatchPhases, StepsLeftOverByAnErrorRunInTheNextFrame) {
    // Throws at whatever event it is given, so the first one published during a step breaks that
    // step off.
    struct Failing : IMatchEventSink {
        void Publish(const MatchEventPtr&) override { throw std::runtime_error("listener"); }
    } failing;
    MatchSimulation match{MatchConfig()};
    // The third step changes the phase, which is an event.
    Probe::Timer(match) = 2.5f / 60.0f;
    // With a counter this high the phase that follows is the IdlePause expected at the end.
    Probe::IdleCounter(match) = 100;
    auto listening = match.Events().AddListener(failing);
    // The frame pays for five steps, and the extra 0.01 guards against rounding down to four. Two
    // are completed, the third throws when the timer of 2.5 steps runs out, and the other two stay
    // prepaid.
    EXPECT_THROW(match.Advance(5.01f / 60.0f), std::runtime_error);
    EXPECT_EQ(match.Clock().Tick(), 2);
    EXPECT_EQ(Probe::PrepaidSteps(match), 2);

    // From here on a change of phase no longer throws, so the remaining steps can finish.
    listening.End();
    match.Advance(0.0f);
    // The frame of length 0 adds no time, so just the two prepaid steps run: 2 + 2 = 4. The step
    // that failed is neither repeated nor counted.
    EXPECT_EQ(match.Clock().Tick(), 4);
    EXPECT_EQ(match.Phase(), MatchPhase::IdlePause);
}

TEST(MatchPhases, AStepWithoutAFrameTakesRealTimeToo) {
    MatchSimulation match{MatchConfig()};
    match.Step();
    EXPECT_NEAR(match.Clock().RealTimeElapsed(), 1.0 / 60.0, 1e-6);
}

TEST(MatchPhases, ThePresentationStretchesTheDeadBallWithinItsBudget) {
    const GameplayTuning tuning;
    const struct {
        // A delay that is NaN or too short gives the usual DeadBallDelay, and one of 10 s is cut
        // to MaxDeadBallSeconds. The extension is added after that cut, so it may exceed the
        // maximum; a negative or NaN extension adds nothing.
        float Delay, Extension, Seconds;
    } cases[] = {{NaN, 0.0f, tuning.DeadBallDelay},
                 {0.0f, -3.0f, tuning.DeadBallDelay},
                 {10.0f, 0.5f, tuning.MaxDeadBallSeconds + 0.5f},
                 {10.0f, NaN, tuning.MaxDeadBallSeconds}};
    for (const auto& [delay, extension, seconds] : cases) {
        MatchSimulation match{MatchConfig()};
        // Both wishes have to be in place before the rally ends, because the timer is set at that
        // moment.
        match.PointPresentationDelay = delay;
        match.PointPresentationExtension = extension;
        Probe::EndRally(match, RallyEndReason::AttackOut, TeamSide::Near);
        EXPECT_EQ(match.Phase(), MatchPhase::DeadBall);
        EXPECT_EQ(Probe::Timer(match), seconds);
    }
}

TEST(MatchPhases, BigPointsAreCelebrated) {
    using enum RallyEndReason;
    constexpr TeamSide User = TeamSide::Near;
    constexpr TeamSide Rival = TeamSide::Far;
    const struct {
        RallyEndReason Reason;
        TeamSide Scorer;
        // BigPoints switches celebrations on at all: the same ace passes without one when it is
        // off. UserStrikes adds the user's own kills, here a tip, but not those of the rival.
        bool BigPoints, UserStrikes;
        float RallySeconds;
        bool Celebrated;
    } cases[] = {{Ace, Rival, true, false, 0, true},        {BlockPoint, User, true, false, 0, true},
                 {Ace, Rival, false, false, 0, false},      {TipKill, User, true, false, 0, false},
                 {TipKill, User, true, true, 0, true},      {TipKill, Rival, true, true, 0, false},
                 {AttackOut, Rival, false, false, 60, true}};
    for (const auto& row : cases) {
        MatchConfig config;
        config.CelebrateBigPoints = row.BigPoints;
        config.Tuning.UserStrikesCelebrated = row.UserStrikes;
        MatchSimulation match(config);
        // The clock still stands at 0, so a start at -60 makes a rally of 60 s without a single
        // step. That length alone makes an attack out worth celebrating.
        Probe::StartedAt(match, -row.RallySeconds);
        Probe::EndRally(match, row.Reason, row.Scorer);
        EXPECT_EQ(match.Celebrating(), row.Celebrated) << match.AdjudicationLabel(row.Reason);
    }
}

TEST(MatchPhases, TheMatchEndsOnceEverybodyIsDone) {
    MatchConfig config;
    // With these numbers one point brings the far side to match point and the second one wins.
    config.Scoring = ScoringProfile("One", 2, 1, 2);
    MatchSimulation match(config);
    Probe::EndRally(match, RallyEndReason::AttackOut, TeamSide::Far);
    EXPECT_TRUE(match.Celebrating()) << "match point";
    EXPECT_EQ(Last<RallyEndedEvent>(match).Label, labels::CallOut);
    // The point also gives the far side the serve and turns its lineup by one place.
    EXPECT_EQ(match.Rules().ServingTeam(), TeamSide::Far);
    EXPECT_EQ(match.Far().Lineup().RotationIndex(), 1);

    while (match.Phase() == MatchPhase::DeadBall) match.Step();
    EXPECT_EQ(match.Phase(), MatchPhase::PreServe);
    Probe::EndRally(match, RallyEndReason::AttackOut, TeamSide::Far);
    EXPECT_TRUE(match.RunToCompletion(1000));
    EXPECT_EQ(Last<MatchEndedEvent>(match).Winner, TeamSide::Far);
    EXPECT_EQ(Last<MatchEndedEvent>(match).ScoreFar, 2);
    // No steps are granted here, so the answer can be true only because the match is already over.
    EXPECT_TRUE(match.RunToCompletion(0));
}

TEST(MatchPhases, ARallyThatRunsAwayIsReplayed) {
    MatchSimulation match{MatchConfig()};
    Probe::PutInPlay(match);
    // Called once while the rally is young, to show that the watchdog leaves it alone.
    Probe::Watch(match);
    EXPECT_EQ(match.Phase(), MatchPhase::InPlay);
    // The clock has not moved, so this start makes the rally one second longer than permitted.
    Probe::StartedAt(match, -match.Tuning().MaxRallySimSeconds - 1.0f);
    Probe::Watch(match);
    EXPECT_EQ(match.Phase(), MatchPhase::DeadBall);
    EXPECT_EQ(match.WatchdogCount(), 1);
    EXPECT_EQ(Last<WatchdogEvent>(match).Message, "Rally exceeded the maximum duration; replaying the point as a let");
    // A let gives nobody a point and leaves no result behind, so the score is as it was before the
    // rally.
    EXPECT_EQ(match.Rules().ScoreNear() + match.Rules().ScoreFar(), 0);
    EXPECT_FALSE(match.Rules().LastResult());
}

TEST(MatchPhases, ServesWaitForThePresentation) {
    MatchConfig config;
    config.Tuning.WaitForCourtReadiness = true;
    MatchSimulation match(config);
    match.RequireCourtPresentation(true);
    const std::int64_t revision = match.CourtReadinessRevision();
    // Each report names the revision of the request it answers. One with an older number is
    // ignored, or a late answer could release a serve that waits for something newer.
    match.ReportCourtPresentationReady(revision - 1, true);
    EXPECT_FALSE(Probe::PresentationReady(match));
    // One second of steps; the serve is still held back because no valid report has come.
    for (int i = 0; i < 60; ++i) match.Step();
    EXPECT_EQ(match.Phase(), MatchPhase::PreServe);

    match.ReportCourtPresentationReady(revision, true);
    EXPECT_TRUE(Probe::PresentationReady(match));
    match.RequireCourtPresentation(true);
    EXPECT_FALSE(Probe::PresentationReady(match)) << "asked anew";

    Athlete& athlete = *match.Team(TeamSide::Near).ActiveAthletes().begin();
    athlete.SetTarget(athlete.Position() + Vec3{0.0f, 0.0f, 0.03f}, AthleteTask::Base);
    match.ReportCourtPresentationReady(revision, true);
    EXPECT_FALSE(Probe::PresentationReady(match)) << "a player is still 3 cm off";
}

TEST(MatchPhases, ACourtThatIsNeverReadyIsGivenUpOn) {
    MatchConfig config;
    config.Tuning.CourtReadinessTimeout = 1.0f;
    MatchSimulation match(config);
    match.RequireCourtPresentation(true);
    // After 89 steps the match still waits, and after 92 it has moved on. The wait thus ends near
    // 1.5 s, about half a second later than the timeout of 1 s alone would give.
    for (int i = 0; i < 89; ++i) match.Step();
    EXPECT_EQ(match.Phase(), MatchPhase::PreServe);
    for (int i = 0; i < 3; ++i) match.Step();
    EXPECT_NE(match.Phase(), MatchPhase::PreServe);
    EXPECT_EQ(match.CourtReadinessTimeouts(), 1);
}

TEST(MatchPhases, OnlyKnownReasonsHaveACall) {
    EXPECT_EQ(MatchSimulation::AdjudicationLabel(RallyEndReason::NoHitsRemaining), "NO HITS LEFT");
    // The value 15 belongs to no known reason. It raises an error instead of giving an empty or
    // misleading call.
    EXPECT_THROW(MatchSimulation::AdjudicationLabel(static_cast<RallyEndReason>(15)), base::ArgumentOutOfRangeError);
}

} // namespace
} // namespace gameplay
