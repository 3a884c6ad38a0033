/*
 * Checks what happens to a ball that meets a block, the body of the net or its tape. Without air a
 * block is firm or soft by a fixed rule, so single blocks are compared; through air chance has a
 * say, so shares and mean velocities over 200 blocks are used. Net and tape rebounds start from an
 * interrupted spike and give a new flight plan. Incoming spin and hitter power are set on the
 * solver beforehand and stay in force for later calls.
 */
#include "base/Numbers.h"
#include "tests/gameplay/physics/ContactFixture.h"

using namespace gameplay;

namespace {

/// A spike of the near side meets the far side's block.
struct BlockContactTest : testing::Test {
    std::vector<BlockVolume> Hands{
        {.Blocker = {11}, .Team = TeamSide::Far, .HalfWidth = 0.42f, .Bottom = 2.45f, .Top = 2.95f}};
    Vec3 Point{0.0f, 2.7f, 0.0f};
    Vec3 Incoming{0.0f, 0.0f, 20.0f};
    float Skill = 0.5f;
    float FirmEdge = 0.5f;
    // Written by the solver during Block, so it holds the outcome of the latest call and must be
    // read after it.
    bool Firm = false;

    ContactResolution Block(Contacts& touches) {
        return touches.Solver.Block(TeamSide::Far, Hands, Point, Incoming, Skill, 1.0f, FirmEdge, Firm);
    }

    struct Share {
        float Firm = 0.0f;
        Vec3 Velocity;
    };
    /// Over many blocks: how many are firm, and the mean velocity off the hands.
    Share OfMany(Contacts& touches) {
        Share share;
        for (int i = 0; i < 200; ++i) {
            share.Velocity += Block(touches).Plan->InitialVelocity() / 200.0f;
            share.Firm += Firm ? 1.0f / 200.0f : 0.0f;
        }
        return share;
    }
};

using ReboundTest = ContactTest;
INSTANTIATE_TEST_SUITE_P(Balls, ReboundTest, testing::Bool(), BallName);

BallFlightPlan Spike() {
    return BallFlightPlan(5, {0.0f, 3.0f, -1.0f}, {0.0f, 0.0f, 20.0f}, 0.0f, ContactKind::Attack, {1.0f, 0.1f, 7.0f},
                          TeamSide::Near, Player, 0.7f, {0.1f, 0.0f, 0.2f}, Ballistics::Gravity);
}

} // namespace

TEST_F(BlockContactTest, WithoutAirIsFirmOrSoftByRule) {
    Contacts touches;
    const struct {
        float X, Lateness, Speed, Skill, FirmEdge;
        bool Firm;
    } cases[] = {
        {0.0f, 0.0f, 20.0f, 0.5f, 0.5f, true},  {0.0f, 0.0f, 8.0f, 0.5f, 0.5f, false},
        {0.0f, 0.5f, 20.0f, 0.5f, 0.5f, false}, {0.25f, 0.0f, 20.0f, 0.5f, 0.5f, false},
        {0.25f, 0.0f, 20.0f, 1.0f, 0.5f, true}, {0.42f, 0.0f, 20.0f, 1.0f, 0.95f, false},
    };
    // A ball at 0.25 is 0.25 / 0.42 = 0.60 of the way out, past the firm edge of 0.5. Skill 1
    // widens the firm zone enough to include it, but not the very edge of the hands in the last
    // case.
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        Point.X = c.X;
        Hands[0].Lateness = c.Lateness;
        Incoming.Z = c.Speed;
        Skill = c.Skill;
        FirmEdge = c.FirmEdge;
        const ContactResolution block = Block(touches);
        EXPECT_EQ(Firm, c.Firm);
        EXPECT_EQ(block.Quality, c.Firm ? 1.0f : 0.5f);
        EXPECT_EQ(block.Plan->InitialVelocity().Z < 0.0f, c.Firm);
        EXPECT_EQ(block.Plan->InitialVelocity().Y < 0.0f, c.Firm);
        // The ball starts 0.16 m from the net plane, on the side it will fly to.
        EXPECT_FLOAT_EQ(block.Plan->StartPosition().Z, c.Firm ? -0.16f : 0.16f);
    }
    EXPECT_EQ(touches.Draws(), 6 * 6);

    Contacts favoured;
    favoured.Solver.SetFavourUser(UserFavour::Blocks);
    Hands[0].Lateness = 1.0f;
    // Position and speed are left over from the last case, so this block is late, unskilled and at
    // the edge of the hands. Favour makes it firm all the same, and it still takes six draws.
    favoured.Solver.Block(TeamSide::Near, Hands, Point, -Incoming, 0.0f, 0.0f, 0.5f, Firm);
    EXPECT_TRUE(Firm);
    EXPECT_EQ(favoured.Draws(), 6);
}

TEST_F(BlockContactTest, IsSharedByAllWhoTouchTheBall) {
    Contacts touches;
    Hands = {{.Blocker = {11}, .CenterX = -0.4f, .HalfWidth = 0.42f, .Bottom = 2.45f, .Top = 2.95f},
             {.Blocker = {12}, .CenterX = 0.4f, .HalfWidth = 0.42f, .Bottom = 2.45f, .Top = 2.95f}};
    Point.X = 0.1f;
    const ContactResolution block = Block(touches);
    EXPECT_EQ(block.Participants, (std::vector{AthleteId{11}, AthleteId{12}}));
    // c is the offset from the nearer blocker: (0.1 - 0.4) / 0.42 = -0.71. The other one is 0.5 m
    // away, outside the 0.42 half-width but within reach once a ball radius is added.
    EXPECT_EQ(block.DebugReason, "block soft c=-0.71 late=0.00 n=2");
}

TEST_F(BlockContactTest, ThroughAirPunctualHandsPressTheBallDown) {
    Contacts touches(true);
    const Share punctual = OfMany(touches);
    EXPECT_GT(punctual.Firm, 0.9f);
    EXPECT_LT(punctual.Velocity.Y, -3.0f);
    EXPECT_LT(punctual.Velocity.Z, -2.0f);
    EXPECT_EQ(touches.Draws(), 200 * 6);

    Hands[0].Lateness = 1.0f;
    const Share late = OfMany(touches);
    EXPECT_LT(late.Firm, 0.05f);
    EXPECT_GT(late.Velocity.Y, 3.0f);

    // An edge of the hands sends the ball on, to its own side.
    Hands[0].Lateness = 0.0f;
    Point.X = 0.40f;
    touches.Tuning.BlockHandsMeetBallSurface = true;
    const Share grazed = OfMany(touches);
    EXPECT_GT(grazed.Velocity.X, 2.0f);
    EXPECT_GT(grazed.Velocity.Z, 5.0f);
}

TEST_F(BlockContactTest, ThroughAirHardHitsGoThroughAndSoftTouchesPopUp) {
    Contacts touches(true);
    touches.Tuning.BlockThroughChance = 1.0f;
    touches.Solver.BlockedHitterPower = 1.0f;
    const Share through = OfMany(touches);
    EXPECT_EQ(through.Firm, 0.0f);
    // A ball that breaks through keeps 0.6 of its speed of 20. This path takes eight draws for
    // each block instead of six.
    EXPECT_NEAR(through.Velocity.Z, 12.0f, 1e-2f);
    EXPECT_EQ(touches.Draws(), 200 * 8);
    touches.Solver.BlockedHitterPower = 0.0f;
    EXPECT_GT(OfMany(touches).Firm, 0.9f);

    touches.Tuning.BlockThroughChance = 0.0f;
    touches.Tuning.BlockSoftChance = 1.0f;
    const Share soft = OfMany(touches);
    EXPECT_EQ(soft.Firm, 0.0f);
    EXPECT_GT(soft.Velocity.Y, 5.0f);
    EXPECT_GT(soft.Velocity.Z, 1.0f);
    touches.Tuning.BlockSoftChanceAtBest = 0.0f;
    Skill = 1.0f;
    // At skill 1 the chance of a soft touch is BlockSoftChanceAtBest, here 0, although
    // BlockSoftChance is still 1.
    EXPECT_GT(OfMany(touches).Firm, 0.9f);
}

TEST_F(BlockContactTest, StartsWhereHandsOverTheNetMetTheBall) {
    Contacts touches(true);
    touches.Tuning.BlockHandsOverNet = 0.2f;
    Point.Z = -0.2f;
    // The start follows the contact point, 0.03 m beyond -0.2, instead of the usual 0.16 m from
    // the net.
    EXPECT_FLOAT_EQ(Block(touches).Plan->StartPosition().Z, -0.23f);
}

TEST_P(ReboundTest, TheNetDropsTheBall) {
    const auto rebound = [&](Vec3 incoming) {
        return Solver.NetBodyRebound(Spike(), {0.5f, 1.5f, 0.0f}, incoming, 2.0f);
    };
    const auto plan = rebound({4.0f, -5.0f, 20.0f});
    EXPECT_LT(Vec3::Distance(plan->InitialVelocity(), {1.0f, -1.4f, -1.6f}), 1e-5f);
    EXPECT_EQ(plan->StartPosition(), (Vec3{0.5f, 1.5f, -0.14f}));
    EXPECT_EQ(plan->ShotKind(), ContactKind::Attack);
    EXPECT_EQ(plan->InitiatingAthlete(), Player);
    // The rebound keeps the spike's kind, striker and target, though it no longer flies there.
    EXPECT_EQ(plan->NominalTarget(), Spike().NominalTarget());
    // The ball goes back to the side it came from, here towards positive Z.
    EXPECT_FLOAT_EQ(rebound({0.0f, 0.0f, -5.0f})->InitialVelocity().Z, 0.6f);

    Tuning.NetGivesBack = true;
    EXPECT_LT(Vec3::Distance(rebound({4.0f, -5.0f, 5.0f})->InitialVelocity(), {1.0f, 1.0f, -1.0f}), 1e-5f);
    EXPECT_EQ(Touches.Draws(), 0);
}

TEST(Rebound, CarriesNoMoreEnergyThanTheBallHad) {
    Contacts touches(true);
    touches.Tuning.SpinTransfer = 1.0f;
    touches.Tuning.ReboundSpinKept = 1.0f;
    const auto energy = [](Vec3 velocity, Vec3 spin) {
        // Twice the kinetic energy per unit of mass. For a hollow ball the spin factor is 2/3 ·
        // 0.105² = 0.00735.
        return Vec3::Dot(velocity, velocity) + 0.00735f * Vec3::Dot(spin, spin);
    };
    for (const Vec3 spin : {Vec3::Zero, Vec3{60.0f, 0.0f, 0.0f}, Vec3{-90.0f, 20.0f, 30.0f}}) {
        // The last ball is slow, so with strong spin nearly all its energy is in the spin, the
        // hardest case for turning spin into speed.
        for (const Vec3 incoming : {Vec3{0.0f, -12.0f, 3.0f}, Vec3{8.0f, -2.0f, 15.0f}, Vec3{0.0f, -0.1f, 1.5f}}) {
            touches.Solver.IncomingSpin = spin;
            const auto plan = touches.Solver.NetBodyRebound(Spike(), {0.0f, 1.5f, 0.0f}, incoming, 0.0f);
            EXPECT_LE(energy(plan->InitialVelocity(), plan->Spin()), energy(incoming, spin) * 1.001f);
        }
    }
}

TEST_P(ReboundTest, TheTapeLetsABallThatGrazesItDribbleOver) {
    const auto forward = [&](float bottomAboveNet) {
        const float y = Touches.Geometry.NetHeight() + bottomAboveNet + CourtGeometry::BallRadius;
        float sum = 0.0f;
        for (int i = 0; i < 100; ++i) {
            const auto plan = Solver.TapeDeflection(Spike(), {0.0f, y, 0.0f}, {2.0f, -4.0f, 10.0f}, 0.0f);
            // A start on the other side would make the ball cross the net plane again.
            EXPECT_EQ(base::Sign(plan->StartPosition().Z), base::Sign(plan->InitialVelocity().Z));
            EXPECT_FLOAT_EQ(plan->InitialVelocity().Y, 2.4f);
            sum += plan->InitialVelocity().Z;
        }
        return sum / 100.0f;
    };
    EXPECT_NEAR(forward(0.02f), 4.5f, 0.15f);
    EXPECT_NEAR(forward(0.0f), 3.1f, 0.15f);
    EXPECT_NEAR(forward(-0.08f), -2.5f, 0.15f);
    // Three draws for each of 3 · 100 deflections, counted before the spin case below draws more.
    EXPECT_EQ(Touches.Draws(), 900);

    // Topspin rolls the ball on.
    Solver.IncomingSpin = BallSpin{.Top = 60.0f}.For({0.0f, 0.0f, 10.0f});
    // The topspin gives a surface speed of 60 · 0.105 = 6.3, and a quarter of it, 1.575, is added.
    // The ball without air ignores spin.
    EXPECT_NEAR(forward(0.0f), GetParam() ? 3.1f + 60.0f * 0.25f * 0.105f : 3.1f, 0.15f);
}
