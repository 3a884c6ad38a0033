/*
 * Checks who leaves his place for a ball that has no planned contact, and how far he goes. Each
 * case launches a flight, lets the team decide at a chosen moment and looks for the player whose
 * target has moved. The moment matters as much as the place: the same ball is left alone early in
 * its flight and chased later on.
 */
#include "tests/gameplay/tactics/TestRally.h"

namespace gameplay {
namespace {

using T = TestTeam;

/// Who runs for a first ball that nobody planned to play; nobody is athlete 0.
AthleteId Chaser(TestRally& rally, const BallFlightPlan& ball, float now = 0.6f) {
    rally.Fly(ball, TeamSide::Far, {ContactKind::Receive, ContactKind::Set}, TeamSide::Near);
    // Sending everybody to where he already stands makes a changed target the sign of a runner. If
    // several moved, the first in the order of the active athletes would be returned.
    for (Athlete& athlete : rally.State.ActiveAthletes()) athlete.SetTarget(athlete.Position(), AthleteTask::Defend);
    rally.Decide(now);
    for (const Athlete& athlete : rally.State.ActiveAthletes())
        if (athlete.Target() != athlete.Position()) return athlete.Id();
    return {};
}

TEST(Chase, TheNearestRunsForABallThatNobodyCanPlay) {
    const Vec3 spot{-2, 0.105f, -4};
    TestRally rally;
    EXPECT_EQ(Chaser(rally, TestFlight(ContactKind::Attack, TeamSide::Far, {0, 3, 1}, spot, 1.2f)), T::Opposite);
    ExpectPlace(rally.TargetOf(T::Opposite), {-2, 4});

    TestRally early;
    // At 0.1 s of a 1.2 s flight nobody is sent yet.
    EXPECT_EQ(Chaser(early, TestFlight(ContactKind::Attack, TeamSide::Far, {0, 3, 1}, spot, 1.2f), 0.1f), AthleteId{});
    TestRally out;
    // The sideline is at 4.5, so a ball that lands at x = -5.5 is let go.
    EXPECT_EQ(Chaser(out, TestFlight(ContactKind::Attack, TeamSide::Far, {0, 3, 1}, {-5.5f, 0.105f, -4}, 1.2f)),
              AthleteId{});
    TestRally own;
    EXPECT_EQ(Chaser(own, TestFlight(ContactKind::Attack, TeamSide::Near, {0, 3, -1}, spot, 1.2f)), AthleteId{});
}

TEST(Chase, HisLastChanceIsADive) {
    GameplayTuning tuning;
    for (const bool dives : {true, false}) {
        tuning.ChaseWithoutLateDive = !dives;
        TestRally rally(tuning);
        const Vec3 spot{-3, 0.105f, -3.3f};
        // With 0.15 s of the flight left he cannot get there on his feet, so only a dive can still
        // reach the ball.
        Chaser(rally, TestFlight(ContactKind::Attack, TeamSide::Far, {0, 3, 1}, spot, 0.9f), 0.75f);
        EXPECT_EQ(rally.Get(T::Opposite).Activity() == AthleteActivity::Diving, dives);
    }
}

TEST(Chase, TheUsersChaserStopsShortOfTheBall) {
    GameplayTuning tuning;
    tuning.UserChaseStopsShort = 1.0f;
    TestRally rally(tuning);
    rally.Coordinator().HumanInput = true;
    rally.Get(T::Opposite).SnapTo({-2, 0, -1});
    const Vec3 spot{-2, 0.105f, -3.5f};
    EXPECT_EQ(Chaser(rally, TestFlight(ContactKind::Attack, TeamSide::Far, {0, 3, 1}, spot, 1.2f)), T::Opposite);
    // He comes from v = 1 straight towards the ball at v = 3.5 and halts 1.0 before it, which
    // leaves the last step to the user.
    ExpectPlace(rally.TargetOf(T::Opposite), {-2, 2.5f});
}

TEST(Chase, ABlockOutIsRunDownWhereItCanStillBeMet) {
    GameplayTuning tuning;
    tuning.ChaseBlockOuts = tuning.SaveBlockOuts = true;
    TestRally rally(tuning);
    const BallFlightPlan ball = TestFlight(ContactKind::Block, TeamSide::Near, {3, 2.7f, -0.2f}, {9, 0.105f, -5}, 1.6f);
    const AthleteId runner = Chaser(rally, ball, 0.1f);
    ASSERT_EQ(runner, T::Setter) << "right back";
    const Vec3 spot = rally.Get(runner).Target();
    // The ball comes down at x = 9, so running to its landing point would take him too far; he has
    // to meet it earlier on its way.
    EXPECT_LE(spot.X, 7.5f) << "within the room for play";
    rally.RunUntil(0.6f);
    EXPECT_EQ(rally.Get(T::Setter).Task(), AthleteTask::Defend);
    EXPECT_GT(rally.Get(T::Setter).Position().X, 3.5f);
}

TEST(Chase, NobodyIsSentAfterHisOwnTouch) {
    TestRally rally;
    const BallFlightPlan ball = TestFlight(ContactKind::Dig, TeamSide::Near, {-3, 1, -6.5f}, {-3, 0.1f, -5.5f}, 1.0f);
    rally.Fly(ball, TeamSide::Near, {ContactKind::Dig}, TeamSide::Near);
    rally.Decide(0.1f);
    EXPECT_EQ(rally.Get(T::Outside2).Task(), AthleteTask::Defend);

    // The ledger now names Outside2 as the one who dug the ball. As a player may not touch it
    // twice in a row, the nearest other man must go.
    rally.Ledger.ResetForRally();
    rally.Ledger.Register(1, 1, TeamSide::Near, std::array{T::Outside2}, ContactKind::Dig, {}, {}, {}, 1.0f);
    rally.Decide(0.2f);
    EXPECT_NE(rally.Get(T::Outside2).Task(), AthleteTask::Defend);
    EXPECT_EQ(rally.Get(T::Middle2).Task(), AthleteTask::Defend);
}

} // namespace
} // namespace gameplay
