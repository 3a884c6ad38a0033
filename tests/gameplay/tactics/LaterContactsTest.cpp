/*
 * Tests the contacts after the first: who sets and by which motion, how a hitter meets the set,
 * who plays a safe return, and where a saved ball is sent. Each test builds a rally, puts a ball
 * in flight together with the contacts made so far, and asks the coordinator for one plan. The
 * coordinator also remembers the setter or hitter it chose, and some tests check that memory along
 * with the plan.
 */
#include "tests/gameplay/tactics/TestRally.h"

namespace gameplay {
namespace {

using T = TestTeam;

/// A pass from the back row that comes down at a place after that many seconds.
BallFlightPlan Pass(TeamPoint to, float seconds) {
    // The flight ends almost on the floor, so the seconds are the time until the ball is down; a
    // contact at hand height has to come earlier.
    return TestFlight(ContactKind::Receive, TeamSide::Near, {-2.8f, 0.9f, -6.5f},
                      TeamSpace::ToWorld(TeamSide::Near, to.U, to.V, 0.1f), seconds);
}

TEST(SecondContact, TheSetterTakesWhatHeCanReach) {
    // The same place with less time changes the answer. Near the net the setter uses his hands at
    // 1.6 s but has to bump at 1.0 s. At 5 m depth he arrives at 1.6 s, the second outside
    // replaces him at 1.3 s, and at 0.8 s even he can just dig it up. Emergency is true for a
    // replacement even if his set is an ordinary one, and for the setter when his own set is an
    // emergency.
    const struct {
        TeamPoint To;
        float Seconds;
        AthleteId Sets;
        ContactKind Kind;
        AthleteActionKind Motion;
        bool Emergency;
    } cases[] = {
        {{1, 1.5f}, 1.6f, T::Setter, ContactKind::Set, AthleteActionKind::Set, false},
        {{-3, 5}, 1.6f, T::Setter, ContactKind::Set, AthleteActionKind::Set, false},
        {{0, 8}, 1.6f, T::Setter, ContactKind::EmergencySet, AthleteActionKind::Set, true},
        {{1, 1.5f}, 1.0f, T::Setter, ContactKind::EmergencySet, AthleteActionKind::Receive, true},
        {{-3, 5}, 1.3f, T::Outside2, ContactKind::Set, AthleteActionKind::Set, true},
        {{-3, 5}, 0.8f, T::Outside2, ContactKind::EmergencySet, AthleteActionKind::Dig, true},
    };
    for (const auto& [to, seconds, sets, kind, motion, emergency] : cases) {
        TestRally rally;
        // He starts from the setting place, so the times in the table measure his run from there.
        rally.Get(T::Setter).SnapTo({1, 0, -1.8f});
        rally.Fly(Pass(to, seconds), TeamSide::Near, {ContactKind::Receive}, TeamSide::Near);
        const auto set = rally.Coordinator().PlanSecondContact(*rally.Flight, rally.Ledger, 0.0f, false);
        SCOPED_TRACE(testing::Message() << to.U << ' ' << to.V << " after " << seconds);
        ASSERT_TRUE(set);
        EXPECT_EQ(set->Athlete, sets);
        EXPECT_EQ(set->Kind, kind);
        EXPECT_EQ(set->Stance->Kind(), motion);
        EXPECT_EQ(rally.Coordinator().Setter, sets);
        EXPECT_EQ(rally.Coordinator().SetterIsEmergency, emergency);
    }
}

TEST(SecondContact, TheLiberoBumpsInFrontOfTheAttackLine) {
    for (const float v : {2.0f, 5.0f}) {
        TestRally rally({}, false, 2);
        // The test is about the libero, so it stops here if the policy did not bring him on.
        ASSERT_EQ(rally.State.Lineup().ApplyLiberoPolicyAtDeadBall(false).Kind, LiberoTransitionKind::LiberoEntered);
        // All others are parked behind the court, too far away to come in 1.6 s, and the libero
        // stands where the ball lands. The choice of athlete is thus settled, and the depth
        // decides the motion: 2 m is in front of the 3 m line, 5 m is behind it.
        for (Athlete& athlete : rally.State.Athletes()) athlete.SnapTo({4, 0, -11.5f});
        rally.Get(T::Libero).SnapTo({-2, 0, -v});
        rally.Fly(Pass({-2, v}, 1.6f), TeamSide::Near, {ContactKind::Receive}, TeamSide::Near);
        const auto set = rally.Coordinator().PlanSecondContact(*rally.Flight, rally.Ledger, 0.0f, false);
        ASSERT_TRUE(set);
        EXPECT_EQ(set->Athlete, T::Libero);
        EXPECT_EQ(set->Stance->Kind(), v < 3.0f ? AthleteActionKind::Receive : AthleteActionKind::Set);
    }
}

class ThirdContact : public testing::Test {
protected:
    /// A set from the setter's spot.
    static std::optional<PlannedContact> Plan(TestRally& rally, const PlayOption& play, Vec3 to, float seconds,
                                              float from = 2.3f) {
        // The play names the hitter and his lane, so it must be chosen before the third contact is
        // planned. Each call also replaces the rally's flight.
        rally.Coordinator().ChosenPlay = play;
        rally.Fly(TestFlight(ContactKind::Set, TeamSide::Near, {1, from, -1.5f}, to, seconds), TeamSide::Near,
                  {ContactKind::Receive, ContactKind::Set}, TeamSide::Near);
        return rally.Coordinator().PlanThirdContact(*rally.Flight, rally.Ledger, 0.0f, AthleteActionKind::Spike);
    }

    const PlayOption Left{.Template = PlayTemplateKind::HighLeft, .Hitter = T::Outside1, .Lane = Lane::Left};
};

TEST_F(ThirdContact, TheHitterMeetsTheSetAsHighAsHeCan) {
    TestRally rally;
    rally.Get(T::Outside1).SnapTo({-3.5f, 0, -3});
    const float reach = rally.Get(T::Outside1).Attributes().AttackReach();
    const auto attack = Plan(rally, Left, {-3, reach, -1.2f}, 1.4f);
    ASSERT_TRUE(attack);
    EXPECT_EQ(attack->Kind, ContactKind::Attack);
    // The set arrives at full reach, so the contact is planned 2 cm below the highest point he can
    // touch.
    EXPECT_NEAR(attack->Point.Y, reach - 0.02f, 0.001f);
    EXPECT_TRUE(attack->AirFrame);
    EXPECT_EQ(rally.Coordinator().Hitter, T::Outside1);

    // A set that does not rise so high is met just below its top.
    rally.Get(T::Outside1).SnapTo({-2, 0, -1.6f});
    // This set leaves at 1.0 m in place of 2.3 m and so stays below his reach, which the assertion
    // on the apex makes certain.
    const auto low = Plan(rally, Left, {-3, 2.3f, -1.2f}, 1.0f, 1.0f);
    // Read after planning, because it is the plan helper that puts the new flight in place.
    const float apex = rally.Flight->ApexHeight();
    ASSERT_LT(apex, reach);
    ASSERT_TRUE(low);
    EXPECT_NEAR(low->Point.Y, apex - 0.1f, 0.001f);

    PlayOption freeBall = Left;
    freeBall.Template = PlayTemplateKind::FreeBall;
    EXPECT_FALSE(Plan(rally, freeBall, {-3, reach, -1.2f}, 1.4f));
}

TEST_F(ThirdContact, BackRowHittersPlantBehindTheAttackLine) {
    GameplayTuning tuning;
    tuning.BackRowAttack = tuning.ApproachRunThrough = true;
    const PlayOption pipe{.Template = PlayTemplateKind::Pipe, .Hitter = T::Outside2, .Lane = Lane::Middle};
    // The hitter starts 5.9 m deep and must take off behind the line. A set 2.3 m from the net can
    // be met from there, while one at 1.2 m is too close to the net and gives no plan.
    for (const float depth : {2.3f, 1.2f}) {
        TestRally rally(tuning);
        rally.Get(T::Outside2).SnapTo({0, 0, -5.9f});
        rally.Decide(0.0f);
        const float reach = rally.Get(T::Outside2).Attributes().AttackReach();
        EXPECT_EQ(Plan(rally, pipe, {0, reach, -depth}, 1.4f).has_value(), depth > 2.0f) << depth;
    }
}

TEST(SafeReturn, TheExcludedHitterLeavesTheBallToOthers) {
    TestRally rally;
    rally.Fly(TestFlight(ContactKind::Set, TeamSide::Near, {1, 2.3f, -1.5f}, {-3, 0.1f, -2}, 1.6f), TeamSide::Near,
              {ContactKind::Receive, ContactKind::Set}, TeamSide::Near);
    // An empty exclusion leaves everyone free to take the ball, which shows who would be chosen
    // before he is ruled out.
    const auto plan = [&](std::optional<AthleteId> exclude) {
        return rally.Coordinator().PlanSafeReturn(*rally.Flight, rally.Ledger, 0.0f, ContactKind::SafeReturn, exclude,
                                                  false);
    };
    ASSERT_TRUE(plan({}));
    EXPECT_EQ(plan({})->Athlete, T::Opposite);
    EXPECT_EQ(plan({})->Kind, ContactKind::SafeReturn);
    ASSERT_TRUE(plan(T::Opposite));
    // Ruling him out must hand the ball to somebody else and not drop the return.
    EXPECT_NE(plan(T::Opposite)->Athlete, T::Opposite);
}

TEST(RecoveryTarget, ASavedBallGoesToATeamMateWhoIsReadyForIt) {
    TestRally rally;
    const Vec3 save{-3, 0.3f, -7};
    // The time is how long the saved ball stays up. With 1.1 s the target lies within 1.2 m of the
    // nearest team mate, and with 0.3 s there is no target at all, so callers have to handle an
    // empty result.
    const auto target = rally.Coordinator().RecoveryTarget(T::Outside2, save, 1.1f);
    ASSERT_TRUE(target);
    EXPECT_LT(Vec3::HorizontalDistance(*target, rally.Get(T::Middle2).Position()), 1.2f) << "the nearest";
    EXPECT_FALSE(rally.Coordinator().RecoveryTarget(T::Outside2, save, 0.3f)) << "nobody has the time";
}

} // namespace
} // namespace gameplay
