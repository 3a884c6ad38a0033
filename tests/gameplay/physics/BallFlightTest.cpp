/*
 * Checks the ball's flight from the bottom up: closed formulas for a parabola, the forces of air
 * and spin, the table of samples integrated from them, the solver that aims a shot and the plan
 * that puts a flight on the simulation's clock. The parts are held against each other: a solved
 * velocity is flown again by Fly, and a plan is handed finished trajectories. Trajectories count
 * time from the launch, whereas the plans here start at 10. Wobbles come from seeded generators,
 * so results repeat.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "base/Errors.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/DeterministicRandom.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/physics/BallFlightPlan.h"
#include "gameplay/physics/BallShooter.h"
#include "gameplay/physics/BallTrajectory.h"
#include "gameplay/physics/Ballistics.h"

using namespace gameplay;

namespace {

const BallAero& Air() {
    static const BallAero air = BallAero::From(GameplayTuning());
    return air;
}

BallTrajectory Fly(Vec3 start, Vec3 v0, const BallSpin& spin = BallSpin::None, const Knuckle& knuckle = Knuckle::None) {
    return BallTrajectory::Integrate(start, v0, spin, knuckle, Air());
}

/// The search without short cuts: every sample's time, then 28 halvings.
template <typename Distance>
std::optional<float> PlainCrossing(const BallTrajectory& flight, float dt, float t0, float t1, Distance distance) {
    // A ball already on or past the surface at t0 has no crossing to report.
    if (distance(flight.PositionAt(t0)) <= 0.0f) return std::nullopt;
    // The first sample after t0: with t0 = 0.11 and 240 samples a second, 26.4 gives k = 27, or
    // 0.1125 s.
    for (int k = static_cast<int>(t0 / dt) + 1; t0 < t1; ++k) {
        float late = std::min(dt * static_cast<float>(k), t1);
        if (distance(flight.PositionAt(late)) <= 0.0f) {
            // Throughout, t0 stays above the surface and late on or below it, so the time returned
            // is one at which the crossing has happened. The halvings leave about 1.6e-11 s of a
            // 1/240 s stretch, though a float may run out of digits sooner.
            for (int i = 0; i < 28; ++i) {
                const float middle = (late + t0) * 0.5f;
                (distance(flight.PositionAt(middle)) > 0.0f ? t0 : late) = middle;
            }
            return late;
        }
        t0 = late;
    }
    return std::nullopt;
}

// Stands for an empty answer. Times that are found are not negative, so the two cannot be
// confused.
constexpr float Never = -1.0f;

} // namespace

TEST(Ballistics, TellsWhenTheBallPassesAHeightOrTheNet) {
    using namespace Ballistics;
    // A ball thrown up at a speed equal to Gravity is back at its height after 2v/g = 2 s. The net
    // lies at Z = 0: from -3 at a speed of 10 it is 0.3 s away, while a ball that starts beyond it
    // or hardly moves gets no time.
    const struct {
        std::optional<float> Time;
        float Expected;
    } cases[] = {
        {TimeToDescendTo(2.0f, 0.0f, 2.5f, Gravity), Never},
        {TimeToDescendTo(2.0f, 0.0f, 2.0f, Gravity), 0.0f},
        {TimeToDescendTo(1.0f, Gravity, 1.0f, Gravity), 2.0f},
        {TimeToAscendTo(1.0f, Gravity, 1.0f, Gravity), 0.0f},
        {TimeToNetPlane(0.0f, 10.0f), Never},
        {TimeToNetPlane(-3.0f, 10.0f), 0.3f},
        {TimeToNetPlane(3.0f, 10.0f), Never},
        {TimeToNetPlane(-3.0f, 0.000009f), Never},
    };
    for (const auto& c : cases) {
        // The distance from the array's start is the row number. It works because the loop takes
        // each row by reference; a copy would have an unrelated address.
        SCOPED_TRACE(&c - cases);
        EXPECT_FLOAT_EQ(c.Time.value_or(Never), c.Expected);
    }
    EXPECT_EQ(ApexHeight(2.0f, -3.0f, Gravity), 2.0f);
    // The rise is v * v / (2g), so a speed equal to g gives g / 2.
    EXPECT_FLOAT_EQ(ApexHeight(2.0f, Gravity, Gravity), 2.0f + Gravity / 2.0f);
}

TEST(Ballistics, SolvesALaunchForAnyPositiveTime) {
    const Vec3 start{1.0f, 2.0f, -8.0f};
    const Vec3 target{-3.0f, 0.105f, 7.0f};
    const Vec3 v0 = Ballistics::SolveInitialVelocity(start, target, 1.2f, Ballistics::Gravity);
    EXPECT_LT(Vec3::Distance(Ballistics::PositionAt(start, v0, 1.2f, Ballistics::Gravity), target), 1e-4f);
    // The bound is exclusive: 0.001 s itself is refused, 0.0011 s is solved.
    EXPECT_THROW(Ballistics::SolveInitialVelocity(start, target, 0.001f, 9.81f), base::ArgumentOutOfRangeError);
    EXPECT_NO_THROW(Ballistics::SolveInitialVelocity(start, target, 0.0011f, 9.81f));
}

TEST(BallAero, DragFallsAroundTheCriticalSpeed) {
    // 0.33 is the middle between the 0.46 of a slow ball and the 0.2 of a fast one, so the fall is
    // centred on 16.
    EXPECT_FLOAT_EQ(Air().DragCoefficient(16.0f), 0.33f);
    EXPECT_NEAR(Air().DragCoefficient(5.0f), 0.46f, 0.001f);
    EXPECT_NEAR(Air().DragCoefficient(28.0f), 0.2f, 0.001f);
    // Turns the drag equation round: deceleration divided by K times the speed squared gives back
    // the coefficient that Acceleration used.
    const auto drag = [](float speed) {
        return -Air().Acceleration({0.0f, 0.0f, speed}, 0.0f, Vec3::Zero, Knuckle::None).Z /
               (Air().K() * speed * speed);
    };
    EXPECT_NEAR(drag(16.1f), Air().DragCoefficient(16.1f), 1e-4f);
    EXPECT_FLOAT_EQ(drag(90.0f), drag(60.0f));
}

TEST(BallAero, SpinBendsTheFlightUpToACap) {
    const Vec3 v{0.0f, 0.0f, 20.0f};
    // Gravity and drag are in both accelerations and cancel, which leaves what the spin adds.
    const auto lift = [&](BallSpin spin, float t) {
        const Vec3 spun = Air().Acceleration(v, t, spin.For(v), Knuckle::None);
        return spun - Air().Acceleration(v, t, Vec3::Zero, Knuckle::None);
    };
    EXPECT_LT(lift({.Top = 30.0f}, 0.0f).Y, 0.0f);
    EXPECT_GT(lift({.Side = 30.0f}, 0.0f).X, 0.0f);
    EXPECT_NEAR(lift({.Top = 30.0f}, 8.0f).Y, lift({.Top = 30.0f}, 0.0f).Y / 2.0f, 1e-4f);
    // The lift no longer grows with the spin here; 400 is the square of the speed of 20.
    EXPECT_NEAR(lift({.Top = 5000.0f}, 0.0f).Length(), Air().LiftMax() * Air().K() * 400.0f, 1e-3f);
    // A spin about the line of flight itself pushes the ball nowhere.
    EXPECT_EQ(lift(BallSpin::Carried({0.0f, 0.0f, 50.0f}), 0.0f), Vec3::Zero);

    // For turns top and side spin into a vector, and Of reads them back. Both need the same
    // velocity, since the axes follow the flight.
    const auto [top, side] = BallSpin::Of(BallSpin{12.0f, -4.0f, {}}.For({3.0f, 2.0f, -9.0f}), {3.0f, 2.0f, -9.0f});
    EXPECT_FLOAT_EQ(top, 12.0f);
    EXPECT_FLOAT_EQ(side, -4.0f);
    // A vertical flight has no horizontal direction from which to take an axis, so the answer is
    // zero.
    EXPECT_EQ(BallSpin{.Top = 12.0f}.For({0.0f, 5.0f, 0.0f}), Vec3::Zero);
}

TEST(BallAero, LeavesOnlyGravityWithoutSpeedOrAir) {
    DeterministicRandom rng(7);
    const Knuckle wobble = Knuckle::Draw(rng, 0.5f);
    // One knuckle takes seven draws. A different number would shift what the same generator gives
    // to later callers.
    EXPECT_EQ(rng.DrawCount(), 7);
    const Vec3 gravity{0.0f, -9.81f, 0.0f};
    // A ball at rest has no direction for drag or lift to act along, so the result must be plain
    // gravity and not NaN.
    EXPECT_EQ(Air().Acceleration(Vec3::Zero, 0.0f, {9.0f, 9.0f, 9.0f}, wobble), gravity);
    EXPECT_EQ(BallAero::Vacuum().Acceleration({5.0f, 1.0f, 9.0f}, 0.0f, {9.0f, 9.0f, 9.0f}, wobble), gravity);
    // No wobble for a ball that flies straight up.
    const Vec3 up{0.0f, 9.0f, 0.0f};
    EXPECT_EQ(Air().Acceleration(up, 0.1f, Vec3::Zero, wobble),
              Air().Acceleration(up, 0.1f, Vec3::Zero, Knuckle::None));
    EXPECT_FALSE(Knuckle::Draw(rng, 0.0f).Active());
}

TEST(BallTrajectory, GoesOnWithoutAirAfterItsTable) {
    // It starts at the height that ends the table, so the flight is a plain parabola from the
    // first sample on: after 0.5 s its height is -0.25 + 1.5 - 1.22625 = 0.02375.
    const BallTrajectory under = Fly({1.0f, -0.25f, 2.0f}, {2.0f, 3.0f, 4.0f});
    EXPECT_EQ(under.Duration(), 0.0f);
    EXPECT_EQ(under.PositionAt(0.0f), (Vec3{1.0f, -0.25f, 2.0f}));
    EXPECT_FLOAT_EQ(under.PositionAt(0.5f).Y, -0.25f + 1.5f - 4.905f * 0.25f);
    EXPECT_FLOAT_EQ(under.VelocityAt(0.5f).Y, 3.0f - 9.81f * 0.5f);

    // Slow balls have half the samples; the table ends with the first one under the floor, or after 8 s.
    const BallTrajectory slow = Fly({0.0f, 2.0f, 0.0f}, {0.0f, 15.0f, 0.0f});
    EXPECT_LE(slow.PositionAt(slow.Duration()).Y, -0.25f);
    EXPECT_GT(slow.PositionAt(slow.Duration() - 1.0f / 120.0f).Y, -0.25f);
    EXPECT_NEAR(Fly({0.0f, 2.0f, 0.0f}, {0.0f, 200.0f, 0.0f}).Duration(), 8.0f + 1.0f / 240.0f, 1e-4f);
}

TEST(BallTrajectory, FindsCrossingsAsAPlainSearchDoes) {
    DeterministicRandom rng(3);
    const struct {
        Vec3 Start;
        Vec3 V0;
        BallSpin Spin;
        Knuckle Wobble;
    } launches[] = {
        {{1.0f, 3.1f, -9.0f}, {-1.0f, 3.0f, 19.0f}, BallSpin::None, Knuckle::Draw(rng, 0.3f)},
        {{-2.0f, 3.2f, 1.0f}, {3.0f, -3.0f, -24.0f}, {.Top = 60.0f, .Side = -9.0f}, Knuckle::None},
        {{0.0f, 0.5f, 5.0f}, {0.4f, 8.0f, -4.0f}, {.Top = 3.0f}, Knuckle::None},
    };
    for (const auto& launch : launches) {
        SCOPED_TRACE(&launch - launches);
        const BallTrajectory flight = Fly(launch.Start, launch.V0, launch.Spin, launch.Wobble);
        // Must match the spacing that Integrate picks, or the two searches would halve different
        // stretches and no longer agree exactly. A launch at 15 itself still counts as slow.
        const float dt = 1.0f / (launch.V0.Length() > 15.0f ? 240.0f : 120.0f);
        for (float h = -1.0f; h < 4.0f; h += 0.037f) {
            const auto above = [&](Vec3 p) { return p.Y - h; };
            // 0.11 lies between two samples at either spacing. The last of the end times reaches
            // beyond the table.
            for (const float t0 : {0.0f, 0.11f})
                for (const float t1 : {t0 + 1.0f / 60.0f, t0 + 0.3f, flight.Duration() + 1.0f})
                    EXPECT_EQ(flight.FirstCrossing(t0, t1, above), PlainCrossing(flight, dt, t0, t1, above)) << h;
        }
        // PassageOverNet takes no wobble, so it is compared with the steady flight and not with
        // `flight`. Its last argument is a time limit: at 0.9 of the passage time nothing is
        // found.
        const auto passage = BallTrajectory::PassageOverNet(launch.Start, launch.V0, launch.Spin, Air(), 10.0f);
        const BallTrajectory steady = Fly(launch.Start, launch.V0, launch.Spin);
        ASSERT_TRUE(passage);
        EXPECT_EQ(passage->Time, *steady.TimeAtNetPlane());
        EXPECT_EQ(passage->Position, steady.PositionAt(passage->Time));
        EXPECT_FALSE(BallTrajectory::PassageOverNet(launch.Start, launch.V0, launch.Spin, Air(), passage->Time * 0.9f));
    }
}

TEST(BallTrajectory, ComesDownAfterItsApex) {
    const BallTrajectory flight = Fly({0.0f, 1.0f, 0.0f}, {1.0f, 8.0f, 0.0f});
    // The ball passes 2.0 twice; the negative speed below shows that this is the second time.
    const auto down = flight.TimeDescendingTo(2.0f);
    ASSERT_TRUE(down);
    EXPECT_NEAR(flight.PositionAt(*down).Y, 2.0f, 1e-4f);
    EXPECT_LT(flight.VelocityAt(*down).Y, 0.0f);
    EXPECT_FALSE(flight.TimeDescendingTo(flight.Apex() + 0.01f));
    EXPECT_FALSE(flight.TimeAtNetPlane()) << "it starts on the net's plane";
}

TEST(BallShooter, HitsItsTargetThroughAir) {
    const Vec3 start{2.0f, 3.0f, -9.0f};
    const Vec3 target{-3.0f, 0.105f, 7.0f};
    for (const BallSpin& spin : {BallSpin::None, BallSpin{.Top = 35.0f}, BallSpin{.Top = 50.0f, .Side = -15.0f}}) {
        const auto shot = BallShooter::Solve(start, target, 1.0f, spin, Air());
        EXPECT_GE(shot.Iterations, 1);
        EXPECT_LE(shot.Miss, BallShooter::Tolerance);
        // Flown again outside the solver, so the test does not rest on the miss that the solver
        // itself reports.
        EXPECT_LT(Vec3::Distance(Fly(start, shot.Velocity, spin).PositionAt(1.0f), target), 0.03f);
    }
    // Without air the closed formula already hits, so there is nothing to correct.
    EXPECT_EQ(BallShooter::Solve(start, target, 1.0f, BallSpin::None, BallAero::Vacuum()).Iterations, 0);
    EXPECT_EQ(BallShooter::Solve(start, target, 0.2f, {.Top = 50.0f}, Air(), 1).Iterations, 1);
    EXPECT_THROW(BallShooter::Solve(start, target, 0.001f, BallSpin::None, Air()), base::ArgumentOutOfRangeError);
}

TEST(BallFlightPlan, AnswersInSimulationTime) {
    const Vec3 start{0.0f, 2.0f, -4.0f};
    const Vec3 v0{0.0f, 4.0f, 8.0f};
    const auto plan = [&](Vec3 from, Vec3 velocity) {
        // NaN is accepted in the sixth and ninth arguments, whereas a start or velocity that is
        // not finite throws.
        return BallFlightPlan(3, from, velocity, 10.0f, ContactKind::Set, {NAN, 0.0f, 0.0f}, TeamSide::Near,
                              AthleteId{4}, NAN, Vec3::Zero, Ballistics::Gravity);
    };
    const BallFlightPlan parabola = plan(start, v0);
    EXPECT_EQ(parabola.PositionAt(9.0f), start);
    EXPECT_EQ(parabola.VelocityAt(9.0f), v0);
    EXPECT_EQ(parabola.SpinAt(11.0f), Vec3::Zero);
    // The net is 4 away at a speed of 8, so the ball is there 0.5 s after its launch at 10.
    EXPECT_FLOAT_EQ(*parabola.SimTimeAtNetPlane(), 10.5f);
    EXPECT_EQ(parabola.DestinationSide(0.105f, CourtGeometry()), TeamSide::Far);
    // The ball rises to 2 + 16 / 19.62 = 2.82, so it does not come down through 5 and has no side
    // to land on.
    EXPECT_FALSE(parabola.DestinationSide(5.0f, CourtGeometry()));
    EXPECT_THROW(plan({NAN, 0.0f, 0.0f}, v0), base::ArgumentError);
    EXPECT_THROW(plan(start, {0.0f, std::numeric_limits<float>::infinity(), 0.0f}), base::ArgumentError);

    DeterministicRandom rng(1);
    const Vec3 fast{0.0f, 4.0f, 17.0f};
    const auto aerodynamic = [&](const Knuckle& wobble, std::optional<BallTrajectory> steady) {
        return BallFlightPlan(4, start, fast, 10.0f, ContactKind::Serve, Vec3::Zero, TeamSide::Near, std::nullopt, 1.0f,
                              Vec3::Zero, Ballistics::Gravity, Fly(start, fast, BallSpin::None, wobble),
                              std::move(steady));
    };
    // With neither a wobble nor a steady flight there is no late movement; the next plan is given
    // both.
    EXPECT_EQ(aerodynamic(Knuckle::None, std::nullopt).LateMovement(10.6f, 0.3f), 0.0f);
    EXPECT_GT(aerodynamic(Knuckle::Draw(rng, 0.3f), Fly(start, fast)).LateMovement(10.6f, 0.3f), 0.001f);
}
