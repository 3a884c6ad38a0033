/*
 * Checks how a first contact is graded and where the ball then goes. A quality is worked out from
 * spare time, pace, diving and skill; the pass tests feed in such a quality directly and read the
 * landing point from the plan. Good passes reach the setter, while poor ones may cross the net or
 * leave the court. Some tests depend on the number of random draws or on equal seeds, so the order
 * of calls on one solver matters.
 */
#include "tests/gameplay/physics/ContactFixture.h"

using namespace gameplay;

namespace {

constexpr Vec3 Receiver{2.0f, 0.9f, -7.0f};
constexpr Vec3 HardServe{0.0f, -6.0f, -21.0f};

using ReceptionContactTest = ContactTest;
INSTANTIATE_TEST_SUITE_P(Balls, ReceptionContactTest, testing::Bool(), BallName);

} // namespace

TEST(ReceptionContact, IsGradedByPreparationPaceAndSkill) {
    Contacts touches(false, 1, UserTrainingModifiers(3, 0, 0));
    GameplayTuning& tuning = touches.Tuning;
    ContactSolver& solver = touches.Solver;
    tuning.ContactNoiseSigma = 0.0f;
    const struct {
        float Slack, Speed;
        bool Dive;
        float Skill, Expected;
    } cases[] = {
        {0.6f, 13.0f, false, 1.0f, 1.0f},  {0.3f, 10.0f, false, 1.0f, 0.8f},   {-1.0f, 10.0f, false, 0.0f, 0.3f},
        {0.6f, 18.0f, false, 1.0f, 0.88f}, {0.6f, 90.0f, false, 1.0f, 0.592f}, {0.0f, 30.0f, false, 0.0f, 0.05f},
        {0.6f, 13.0f, true, 1.0f, 0.65f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        // Against the perfect first row, a dive costs 0.35 and a speed of 18 costs 0.12. Pace has
        // a limited effect: even 90 costs only 0.408. Halving the slack to 0.3 costs 0.2 although
        // that ball is slower.
        EXPECT_NEAR(solver.ReceiveQuality(c.Slack, c.Speed, c.Dive, c.Skill), c.Expected, 1e-5f);
    }
    // A trained receiver needs less time, and so does a reflex.
    EXPECT_NEAR(solver.ReceiveQuality(TeamSide::Near, 0.264f, 10.0f, false, 1.0f), 0.8f, 1e-5f);
    // The untrained far side needs a slack of 0.3 for the 0.8 that the trained near side gets with
    // 0.264, which is 12 percent less.
    EXPECT_NEAR(solver.ReceiveQuality(TeamSide::Far, 0.3f, 10.0f, false, 1.0f), 0.8f, 1e-5f);
    EXPECT_NEAR(solver.ReceiveQuality(TeamSide::Far, 0.25f, 10.0f, true, 1.0f, 0.1f, true), 0.9f, 1e-5f);

    // Puts the ceiling below the floor, so the range of paces is inverted and must cost nothing
    // rather than fail.
    tuning.DigSpeedCeiling = tuning.PaceFloor - 5.0f;
    EXPECT_NEAR(solver.ReceiveQuality(0.6f, 25.0f, false, 1.0f), 1.0f, 1e-5f) << "no pace, and no error in a rally";
}

TEST_P(ReceptionContactTest, AGoodPassGoesToTheSetter) {
    const ContactResolution pass =
        Solver.Pass(TeamSide::Near, Player, Receiver, HardServe, 1.0f, ContactKind::Receive, 2.0f);
    // Measured at the height where the setter takes the ball, not at the floor, since only there
    // must it be on the spot.
    ExpectAt(LandingOf(pass, Tuning.SetterContactHeight), Tuning.SetterSpotU, Tuning.SetterSpotV);
    EXPECT_NEAR(*pass.Plan->SimTimeDescendingTo(Tuning.SetterContactHeight), 2.0f + Tuning.PassFlightTime, 0.01f);
    EXPECT_EQ(Touches.Draws(), 2);
    EXPECT_EQ(pass.Kind, ContactKind::Receive);
}

TEST_P(ReceptionContactTest, OnlyAShankCrossesTheNet) {
    const auto shallowest = [&](float quality) {
        float least = 9.0f;
        for (int i = 0; i < 60; ++i) {
            const auto pass = Solver.Pass(TeamSide::Far, Player, -Receiver.Horizontal() + Vec3::Up, Vec3::Zero, quality,
                                          ContactKind::Dig, 0.0f);
            // The nominal target leaves out the random error; their sum is where the pass is
            // really sent.
            const Vec3 target = pass.Plan->NominalTarget() + pass.Plan->DeterministicErrorSample();
            least = std::min(least, TeamSpace::ToLocal(TeamSide::Far, target).V);
        }
        return least;
    };
    // At the threshold itself the depth is still held at the minimum, and at least one of 60
    // passes runs into that limit. Below it the target may lie across the net.
    EXPECT_NEAR(shallowest(Tuning.OverpassQualityThreshold), Tuning.PassMinDepthV, 1e-5f);
    EXPECT_LT(shallowest(0.29f), 0.0f);
}

TEST_P(ReceptionContactTest, AShankOfAHardServeReboundsFastButClearsTheNet) {
    const auto shank = [&](Vec3 incoming, ContactKind kind) {
        // The same seed for each call gives the same random numbers, so a difference in speed
        // comes from the serve or the kind of contact alone. That is what allows the exact
        // comparison for the dig.
        Contacts same(GetParam(), 4);
        const auto pass = same.Solver.Pass(TeamSide::Near, Player, Receiver, incoming, 0.05f, kind, 0.0f);
        if (const auto atNet = pass.Plan->SimTimeAtNetPlane(); atNet && *atNet < 0.5f) {
            EXPECT_GT(OverTape(*pass.Plan), 0.04f);
        }
        return pass.Plan->InitialVelocity().HorizontalLength();
    };
    const float usual = shank({0.0f, -3.0f, -10.0f}, ContactKind::Receive);
    EXPECT_GT(shank(HardServe, ContactKind::Receive), usual * 1.2f);
    EXPECT_EQ(shank(HardServe, ContactKind::Dig), usual);
}

TEST_P(ReceptionContactTest, AShankMayLeaveTheCourtOffTheArms) {
    for (const float u : {-3.0f, 0.0f}) {
        for (int i = 0; i < 20; ++i) {
            const auto shank = Solver.Pass(TeamSide::Near, Player, {u, 0.9f, -10.5f}, HardServe, 0.1f,
                                           ContactKind::Receive, 0.0f, true);
            const TeamPoint landing = LandingOf(shank);
            EXPECT_TRUE(std::fabs(landing.U) > 5.9f && std::fabs(landing.U) < 8.1f) << landing.U;
            // The ball leaves on the side where the receiver stands, and the centre line counts as
            // positive.
            EXPECT_EQ(landing.U > 0.0f, u >= 0.0f);
            EXPECT_TRUE(landing.V > 9.4f && landing.V < 11.1f) << landing.V;
        }
    }
    EXPECT_EQ(Touches.Draws(), 2 * 20 * 3);
    // A dig never does.
    const auto dig = Solver.Pass(TeamSide::Near, Player, Receiver, HardServe, 0.1f, ContactKind::Dig, 0.0f, true);
    EXPECT_EQ(dig.DebugReason, "pass q=0.10");
}

TEST_P(ReceptionContactTest, PancakesPopUpAndDrillPassesFindTheCart) {
    const Vec3 onFloor{1.0f, 0.1f, -5.0f};
    const auto pop =
        Solver.PancakePop(TeamSide::Near, Player, onFloor, {0.0f, -8.0f, -9.0f}, 1.0f, ContactKind::Dig, 0.0f);
    ExpectAt(LandingOf(pop, Tuning.PancakePopHeight), 1.0f, 5.0f + Tuning.PancakeCarry);
    const auto straight =
        Solver.PancakePop(TeamSide::Near, Player, onFloor, {0.0f, -8.0f, 0.0f}, 1.0f, ContactKind::Dig, 0.0f);
    ExpectAt(LandingOf(straight, Tuning.PancakePopHeight), 1.0f, 5.0f);
    const auto towardNet = Solver.PancakePop(TeamSide::Near, Player, {1.0f, 0.1f, -1.2f}, {0.0f, -8.0f, 9.0f}, 1.0f,
                                             ContactKind::Dig, 0.0f);
    // The receiver is 1.2 m from the net and the ball is moving towards it, so the carry stops at
    // the minimum depth.
    ExpectAt(LandingOf(towardNet, Tuning.PancakePopHeight), 1.0f, Tuning.PassMinDepthV);

    const std::int64_t draws = Touches.Draws();
    const auto fed =
        Solver.PassInto(TeamSide::Near, Player, Receiver, {3.0f, 1.0f, -2.0f}, 0.2f, ContactKind::Dig, 0.0f);
    ExpectAt(LandingOf(fed, 1.0f), 3.0f, 2.0f);
    // The feed hits its target despite a quality of 0.2 because it takes no random error.
    EXPECT_EQ(Touches.Draws(), draws);
}
