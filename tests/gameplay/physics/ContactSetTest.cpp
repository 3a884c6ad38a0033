/*
 * Checks sets from their grading to their arrival at the hitter's contact point. The plain tests
 * cover SetQuality and LaneContactPoint on their own; the SetContactTest cases change one shared
 * Stroke step by step and run it through Solver.Set with both balls. Fields set earlier in a test
 * stay set, so the order of the steps matters.
 */
#include "tests/gameplay/physics/ContactFixture.h"

using namespace gameplay;

namespace {

struct SetContactTest : ContactTest {
    // The lane point comes from Solver, which is ready here because the base fixture is built
    // before this member.
    SetStroke Stroke{.Team = TeamSide::Near,
                     .Setter = Player,
                     .BallPosition = {1.0f, 2.3f, -1.4f},
                     .LaneContactPoint = Solver.LaneContactPoint(TeamSide::Near, Lane::Left, false, 3.1f),
                     .Quality = 1.0f};

    // Takes the largest error of 60 sets, enough to come close to the limit. Each call advances
    // the random stream by 120 draws.
    float LongestError() {
        float longest = 0.0f;
        for (int i = 0; i < 60; ++i)
            longest = std::max(longest, Solver.Set(Stroke).Plan->DeterministicErrorSample().Length());
        return longest;
    }
};

INSTANTIATE_TEST_SUITE_P(Balls, SetContactTest, testing::Bool(), BallName);

} // namespace

TEST(SetContact, IsGradedByPassAndSkill) {
    Contacts touches;
    touches.Tuning.ContactNoiseSigma = 0.0f;
    EXPECT_FLOAT_EQ(touches.Solver.SetQuality(1.0f, 1.0f, false), 1.0f);
    EXPECT_FLOAT_EQ(touches.Solver.SetQuality(0.5f, 0.0f, false), 0.5f);
    EXPECT_FLOAT_EQ(touches.Solver.SetQuality(1.0f, 1.0f, true), 0.7f);
    // Three numbers are drawn per grading, even though a sigma of zero removes their effect.
    EXPECT_EQ(touches.Draws(), 9);
}

TEST(SetContact, EachLaneHasItsPlaceAtTheNet) {
    Contacts touches;
    const ContactSolver& solver = touches.Solver;
    const GameplayTuning& t = touches.Tuning;
    const auto u = [&](Lane lane, bool quick) {
        const Vec3 point = solver.LaneContactPoint(TeamSide::Far, lane, quick, 3.1f);
        EXPECT_FLOAT_EQ(point.Y, 3.08f);
        EXPECT_FLOAT_EQ(point.Z, t.AttackContactV);
        return TeamSpace::ToLocal(TeamSide::Far, point).U;
    };
    EXPECT_EQ(u(Lane::Left, true), -t.LaneOutsideU);
    EXPECT_EQ(u(Lane::Middle, false), 0.0f);
    EXPECT_EQ(u(Lane::Middle, true), t.QuickLaneU);
    EXPECT_EQ(u(Lane::Right, false), t.LaneOutsideU);
    EXPECT_THROW(solver.LaneContactPoint(TeamSide::Far, Lane{3}, false, 3.1f), base::ArgumentOutOfRangeError);
}

TEST_P(SetContactTest, ArrivesInTheTimeOfItsTempo) {
    const struct {
        bool Quick, Fast;
        std::optional<float> Override;
        float Time;
        const char* Reason;
    } cases[] = {
        {false, false, {}, Tuning.HighSetFlightTime, "high set"},
        {false, true, {}, Tuning.FastSetFlightTime, "fast set"},
        {true, true, {}, Tuning.QuickSetFlightTime, "quick set"},
        {true, false, 0.7f, 0.7f, "quick set"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Reason);
        Stroke.Quick = c.Quick;
        Stroke.Fast = c.Fast;
        Stroke.FlightOverride = c.Override;
        const ContactResolution set = Solver.Set(Stroke);
        // Stroke leaves its start time unset, so the flight time can serve directly as the
        // simulation time.
        EXPECT_LT(Vec3::Distance(set.Plan->PositionAt(c.Time), Stroke.LaneContactPoint), 0.03f);
        EXPECT_EQ(set.DebugReason, c.Reason);
        EXPECT_EQ(set.Kind, ContactKind::Set);
    }
    Stroke.Emergency = true;
    EXPECT_EQ(Solver.Set(Stroke).Kind, ContactKind::EmergencySet);
}

TEST_P(SetContactTest, MissesMoreWhenItIsPoor) {
    EXPECT_EQ(LongestError(), 0.0f);
    Stroke.Quality = 0.0f;
    EXPECT_NEAR(LongestError(), Tuning.SetMaxError, 0.1f);
    // Quick remains set from here on; it scales the tuned maximum by 0.7.
    Stroke.Quick = true;
    EXPECT_NEAR(LongestError(), 0.7f * Tuning.SetMaxError, 0.1f);
    // An explicit limit replaces the tuned one and is not scaled for a quick set: the result is
    // 0.3, not 0.21.
    Stroke.MaxError = 0.3f;
    EXPECT_NEAR(LongestError(), 0.3f, 1e-5f);
    EXPECT_EQ(Solver.Set(Stroke).Plan->Spin() != Vec3::Zero, GetParam());

    const std::int64_t draws = Touches.Draws();
    Solver.SetFavourUser(UserFavour::Sets);
    EXPECT_EQ(LongestError(), 0.0f);
    // Favoured sets have no error but still use two numbers each, 60 * 2 = 120.
    EXPECT_EQ(Touches.Draws(), draws + 120);
}
