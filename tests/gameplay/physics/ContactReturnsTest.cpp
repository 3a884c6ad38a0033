/*
 * Checks the solver's softer touches: safe returns, free balls, recovery passes and rebounds off a
 * body. Each test asks Solver for a touch, then examines the flight in its Plan, and some also
 * check how many random numbers Touches has counted. The tests run once for each of two balls, and
 * GetParam tells which of them bends in flight.
 */
#include "tests/gameplay/physics/ContactFixture.h"

using namespace gameplay;

namespace {

using ReturnContactTest = ContactTest;
INSTANTIATE_TEST_SUITE_P(Balls, ReturnContactTest, testing::Bool(), BallName);

} // namespace

TEST_P(ReturnContactTest, SafeAndFreeBallsGoHighOverTheNet) {
    for (const float quality : {0.0f, 1.0f}) {
        float farthest = 0.0f;
        for (int i = 0; i < 40; ++i) {
            const auto safe =
                Solver.SafeReturn(TeamSide::Far, Player, {2.0f, 1.0f, 6.0f}, quality, ContactKind::SafeReturn, 0.0f);
            EXPECT_GE(OverTape(*safe.Plan), 0.599f);
            const TeamPoint landing = LandingOf(safe);
            // LandingOf gives the opponents' court negative V, so adding 6.5 measures the miss
            // from a target 6.5 m beyond the net.
            farthest = std::max(farthest, std::hypot(landing.U, landing.V + 6.5f));
        }
        EXPECT_NEAR(farthest, quality == 0.0f ? 1.8f : 0.4f, 0.2f);
    }
    const auto free = Solver.FreeBallTo(TeamSide::Near, Player, {0.0f, 0.4f, -0.6f}, 4.5f, 9.0f, 1.0f, 0.0f);
    EXPECT_EQ(free.Kind, ContactKind::FreeBall);
    EXPECT_EQ(free.Plan->NominalTarget(), (Vec3{4.5f, 0.105f, 9.0f}));
    EXPECT_NEAR(*free.Plan->SimTimeDescendingTo(0.105f), 2.4f, 0.01f) << "too low and too near for any other flight";
}

TEST_P(ReturnContactTest, ALiftFindsTheTeamMate) {
    const Vec3 mate{-2.0f, 2.5f, -3.0f};
    const auto lift = Solver.RecoveryPass(TeamSide::Near, Player, {3.0f, 0.3f, -9.0f}, mate, 1.0f, 5.0f);
    // The flight starts at 5.0 and meets the mate 1.1 s later.
    EXPECT_LT(Vec3::Distance(lift.Plan->PositionAt(6.1f), mate), 0.03f);
    EXPECT_EQ(lift.Kind, ContactKind::EmergencySet);
    // Two numbers are drawn even at full quality; skipping them would shift every later random
    // result.
    EXPECT_EQ(Touches.Draws(), 2);
}

TEST_P(ReturnContactTest, ABodyTakesTheSpeedOutOfTheBall) {
    const BodyCapsule body{Player, TeamSide::Far, {0.0f, 0.3f, 5.0f}, {0.0f, 1.7f, 5.0f}, 0.2f};
    const auto bounce = [&](Vec3 point, Vec3 incoming) {
        const auto touch = Solver.OffTheBody(body, point, incoming, ContactKind::Dig, 0.0f);
        EXPECT_EQ(touch.Plan->InitiatingTeam(), TeamSide::Far);
        EXPECT_EQ(touch.Quality, 0.05f);
        return touch.Plan->InitialVelocity();
    };
    const Vec3 front{0.0f, 1.0f, 4.7f};
    // Speed straight into the body comes back at 0.35 of its size: 20 becomes 7.
    EXPECT_LT(Vec3::Distance(bounce(front, {0.0f, 0.0f, 20.0f}), {0.0f, 0.0f, -7.0f}), 1e-4f);
    // A point on the capsule's axis has no outward direction, so the rebound goes against the
    // incoming velocity.
    EXPECT_LT(Vec3::Distance(bounce({0.0f, 1.0f, 5.0f}, {0.0f, 0.0f, 20.0f}), {0.0f, 0.0f, -7.0f}), 1e-4f);
    EXPECT_EQ(bounce(front, {1.0f, 0.0f, -4.0f}), (Vec3{1.0f, 0.0f, -4.0f})) << "it was leaving already";
    const Vec3 glancing = bounce(front, {10.0f, 0.0f, 10.0f});
    // The part along the surface keeps 0.6 of its speed, 10 becoming 6.
    EXPECT_NEAR(glancing.X, 6.0f, GetParam() ? 1.0f : 1e-4f);
    EXPECT_EQ(glancing.X < 5.999f, GetParam()) << "the ball begins to turn";
    EXPECT_EQ(Touches.Draws(), 0);
}
