#pragma once

#include <gtest/gtest.h>

#include "gameplay/core/Checkpoint.h"
#include "gameplay/physics/ContactSolver.h"

namespace gameplay {

inline constexpr AthleteId Player{7};

/// A solver whose user plays on the near side. Change `Tuning` before the first touch.
struct Contacts {
    explicit Contacts(bool physicalBall = false, std::uint64_t seed = 1, UserTrainingModifiers training = {})
        : Solver(
              Geometry, Tuning, DeterministicRandom(seed), [this] { return ++Flights; }, TeamSide::Near, training) {
        Tuning.PhysicalBall = physicalBall;
    }
    Contacts(const Contacts&) = delete;

    CourtGeometry Geometry;
    GameplayTuning Tuning;
    std::int32_t Flights = 0;
    ContactSolver Solver;

    std::int64_t Draws() const { return Solver.CaptureRandomCheckpoint().DrawCount; }
};

/// Where the ball comes down to a height, as the team that struck it sees its own court: V is negative across the net.
inline TeamPoint LandingOf(const ContactResolution& touch, float height = CourtGeometry::BallRadius) {
    const BallFlightPlan& plan = *touch.Plan;
    const auto time = plan.SimTimeDescendingTo(height);
    return TeamSpace::ToLocal(plan.InitiatingTeam(), plan.PositionAt(time.value()));
}

/// Metres from the top of the net to the ball that passes it.
inline float OverTape(const BallFlightPlan& plan) {
    return plan.PositionAt(plan.SimTimeAtNetPlane().value()).Y - CourtGeometry::BallRadius -
           CourtGeometry().NetHeight();
}

inline void ExpectAt(TeamPoint place, float u, float v, float tolerance = 0.05f) {
    EXPECT_NEAR(place.U, u, tolerance);
    EXPECT_NEAR(place.V, v, tolerance);
}

/// Every claim below holds for the ball with and without air.
struct ContactTest : testing::TestWithParam<bool> {
    Contacts Touches{GetParam()};
    GameplayTuning& Tuning = Touches.Tuning;
    ContactSolver& Solver = Touches.Solver;
};

inline std::string BallName(const testing::TestParamInfo<bool>& info) { return info.param ? "ThroughAir" : "Parabola"; }

} // namespace gameplay
