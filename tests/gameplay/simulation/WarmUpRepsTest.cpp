/*
 * Checks the warm-up mode, in which a feed starts one repetition after another and no points are
 * counted. Reps steps a match from phase to phase: before the serve, in play, dead ball, and on to
 * the next repetition. The tests end, skip, hold or replace repetitions on the way and read the
 * outcome from the latest RepEndedEvent. A match configured without a warm-up refuses these
 * controls.
 */
#include <functional>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay {
namespace {

using enum MatchPhase;

MatchConfig Drill(FeedKind kind = FeedKind::Serve) {
    MatchConfig config;
    // The optional must be filled before its other fields can be set. Its presence is what makes
    // the match a warm-up.
    config.WarmUp.emplace().Kind = kind;
    config.WarmUp->RivalCast = WarmUpCast::Everyone;
    return config;
}

struct Reps {
    explicit Reps(const MatchConfig& config = Drill()) : Match(config) {}

    void Until(MatchPhase phase) {
        // The limit of 1200 steps, 20 s at 60 steps a second, keeps a match that never gets there
        // from hanging the test. Nothing is stepped when the phase is already reached.
        for (int i = 0; i < 1200 && Match.Phase() != phase; ++i) Match.Step();
        // A failed ASSERT leaves this helper but not the test that called it, so the test's later
        // lines still run.
        ASSERT_EQ(Match.Phase(), phase);
    }
    /// Seconds that the present phase still lasts.
    float Remaining() {
        const MatchPhase phase = Match.Phase();
        const float start = Match.Clock().SimTime();
        // The step that changes the phase is included in the result, so even a phase that ends at
        // once lasts about one step.
        for (int i = 0; i < 1200 && Match.Phase() == phase; ++i) Match.Step();
        return Match.Clock().SimTime() - start;
    }
    // Needs at least one ended repetition, because back() on an empty list is undefined.
    const RepEndedEvent& Ended() const { return *Match.Events().OfType<RepEndedEvent>().back(); }

    MatchSimulation Match;
};

TEST(WarmUpReps, EndWithTheBallAndScoreNothing) {
    Reps reps;
    reps.Until(InPlay);
    reps.Until(DeadBall);
    ASSERT_TRUE(reps.Ended().Reason);
    EXPECT_EQ(reps.Ended().Label, MatchSimulation::AdjudicationLabel(*reps.Ended().Reason));
    EXPECT_TRUE(reps.Ended().Scorer);
    EXPECT_EQ(reps.Match.Rules().ScoreNear() + reps.Match.Rules().ScoreFar(), 0);
    // Goes through the whole dead ball into the next repetition, which is why the rally number is
    // 2 below.
    reps.Until(InPlay);
    EXPECT_EQ(reps.Match.Rules().RallyId(), 2);
    EXPECT_EQ(reps.Match.Rules().ServingTeam(), TeamSide::Near) << "whoever won the last one";
}

TEST(WarmUpReps, EndAtTheEarliestTimeAskedFor) {
    constexpr float Step = 1.0f / 60.0f;
    const struct {
        std::vector<float> Requests;
        // The earliest request wins in either order, and a negative time ends the repetition as
        // soon as possible, like 0.
        float Seconds;
    } cases[] = {{{0.2f, 0.4f}, 0.2f}, {{0.4f, 0.2f}, 0.2f}, {{-2.0f}, 0.0f}};
    for (const auto& [requests, seconds] : cases) {
        Reps reps;
        // If this early request were kept, the repetition would end at once and the measured times
        // would be too short.
        reps.Match.EndRepAfter(0.0f); // not in play: ignored
        reps.Until(InPlay);
        for (const float request : requests) reps.Match.EndRepAfter(request);
        // Ending takes effect in a step, so one step is added. A request of 0.2 s should measure
        // 0.2167 s, give or take 0.025 s.
        EXPECT_NEAR(reps.Remaining(), seconds + Step, 1.5f * Step);
        EXPECT_EQ(reps.Match.Phase(), DeadBall);
        // A repetition ended on request has no ruling, so reason, label and landing stay empty.
        EXPECT_FALSE(reps.Ended().Reason);
        EXPECT_EQ(reps.Ended().Label, "");
        EXPECT_FALSE(reps.Ended().Landing);
    }
}

TEST(WarmUpReps, CanBeSkippedBeforeAndWhileTheBallIsPlayed) {
    for (const MatchPhase phase : {PreServe, ServeAim, InPlay}) {
        Reps reps;
        reps.Until(phase);
        reps.Match.SkipRep();
        reps.Match.Step();
        EXPECT_EQ(reps.Match.Phase(), DeadBall);
        EXPECT_FALSE(reps.Ended().Reason);
        // A skip during the dead ball must have no effect. If it were carried over, the second
        // repetition would be lost and the rally number would not be 2.
        reps.Match.SkipRep();
        reps.Until(InPlay);
        EXPECT_EQ(reps.Match.Rules().RallyId(), 2) << "the next one is not skipped";
    }
}

TEST(WarmUpReps, TheNextFeedBringsItsOwnPauseAndRules) {
    Reps reps;
    reps.Until(InPlay);
    EXPECT_TRUE(reps.Match.Config().ManualReception);
    WarmUpFeed next;
    next.Kind = FeedKind::TossToSetter;
    next.Team = TeamSide::Far;
    next.Gap = 2.0f;
    next.ManualReception = false;
    // The new feed waits until the running repetition is over. Its gap then sets the length of the
    // dead ball, and its kind and reception rule hold once that pause has ended.
    reps.Match.SetFeed(next);
    EXPECT_EQ(reps.Match.Feed()->Kind, FeedKind::Serve) << "not yet";
    reps.Match.SkipRep();
    reps.Until(DeadBall);
    EXPECT_NEAR(reps.Remaining(), 2.0f, 0.05f);
    EXPECT_EQ(reps.Match.Feed()->Kind, FeedKind::TossToSetter);
    EXPECT_FALSE(reps.Match.Config().ManualReception);
    EXPECT_EQ(reps.Match.Rules().ServingTeam(), TeamSide::Near) << "the other side is fed";
    // A gap of 9 s is refused with an exception, whereas 2 s was accepted above.
    next.Gap = 9.0f;
    EXPECT_THROW(reps.Match.SetFeed(next), base::InvalidOperationError);
}

TEST(WarmUpReps, AFeederTossesToTheSetterWhenEverybodyIsReady) {
    Reps reps(Drill(FeedKind::TossToSetter));
    ASSERT_TRUE(reps.Match.Feeder());
    const Athlete& feeder = reps.Match.Near().Get(*reps.Match.Feeder());
    reps.Match.HoldBall = true;
    // Five seconds pass with the ball held, and the phase must not move on by itself.
    for (int i = 0; i < 300; ++i) reps.Match.Step();
    EXPECT_EQ(reps.Match.Phase(), PreServe);
    // The offset along depth is positive because the near side looks towards the net at 0.
    EXPECT_EQ(reps.Match.Ball().HeldPosition(), feeder.Position() + Vec3(0.0f, 1.0f, 0.35f)) << "before him";

    reps.Match.HoldBall = false;
    reps.Until(InPlay);
    const ContactRecord& toss = *reps.Match.Ledger().LastRecord();
    // The toss is recorded as a dig, so it counts as the first contact and the designated setter
    // is planned for the second.
    EXPECT_EQ(toss.Kind, ContactKind::Dig);
    EXPECT_EQ(toss.PrimaryAthlete(), feeder.Id());
    ASSERT_TRUE(reps.Match.Ball().PlannedContact);
    EXPECT_EQ(reps.Match.Ball().PlannedContact->Athlete, reps.Match.Near().DesignatedSetter());
}

TEST(WarmUpReps, ACourtThatNeverGetsReadyIsFedAllTheSame) {
    Reps reps(Drill(FeedKind::TossToSetter));
    reps.Match.RequireCourtPresentation(true);
    const float toss = AthleteActionProfiles::Get(AthleteActionKind::Receive).Contact;
    // Presentation is required, but nothing here reports the court ready, so the match must go on
    // after a bounded wait. The last term is the time from the start of the feeder's receive
    // action to its contact, when the ball leaves him.
    EXPECT_NEAR(reps.Remaining(), 0.5f + 2.5f + toss, 0.05f);
}

TEST(WarmUpReps, WaitWhileTheyAreHeld) {
    Reps reps;
    reps.Until(InPlay);
    reps.Match.HoldReps = true;
    reps.Match.SkipRep();
    // Ten seconds are longer than the pause, so it has run out while the hold lasts. One step
    // after the release is then enough to move on.
    for (int i = 0; i < 600; ++i) reps.Match.Step();
    EXPECT_EQ(reps.Match.Phase(), DeadBall);
    reps.Match.HoldReps = false;
    reps.Match.Step();
    EXPECT_EQ(reps.Match.Phase(), PreServe);
}

TEST(WarmUpReps, CartsStandWhereAHighSetComesDown) {
    const MatchSimulation match(Drill());
    const float left = match.CartSpot(TeamSide::Near, Lane::Left, 1.0f).X;
    const float right = match.CartSpot(TeamSide::Near, Lane::Right, 1.0f).X;
    EXPECT_LT(left, -match.Tuning().LaneOutsideU) << "beyond the hitter's hand";
    EXPECT_GT(right, match.Tuning().LaneOutsideU);
    EXPECT_NEAR(match.CartSpot(TeamSide::Far, Lane::Left, 1.0f).Y, 1.0f, 1e-5f);
    // The far side faces the other way, so its left lane mirrors the near one and the sign of X
    // flips.
    EXPECT_FLOAT_EQ(match.CartSpot(TeamSide::Far, Lane::Left, 1.0f).X, -left);
}

TEST(WarmUpReps, AMatchHasNone) {
    // Without a warm-up the three controls throw, while asking for the feeder simply gives
    // nothing.
    MatchSimulation match{MatchConfig()};
    EXPECT_THROW(match.SetFeed({}), base::InvalidOperationError);
    EXPECT_THROW(match.EndRepAfter(1.0f), base::InvalidOperationError);
    EXPECT_THROW(match.SkipRep(), base::InvalidOperationError);
    EXPECT_FALSE(match.Feeder());
}

} // namespace
} // namespace gameplay
