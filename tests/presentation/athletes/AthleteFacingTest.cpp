/*
 * Checks which way and how fast a body turns, using yaw angles in degrees. A test fills a
 * Situation, lets AthleteFacing take one or more steps of 1/60 s and reads the rotation or the
 * turn speed. The facing remembers its heading, its wind and whether it is running, so the order
 * of steps matters where one object is used throughout. FirstTurn starts from a new object each
 * time, which makes its results independent of each other.
 */
#include "presentation/athletes/motion/AthleteFacing.h"

#include <gtest/gtest.h>

namespace presentation {
namespace {

using engine::Quaternion;
using engine::Vec3;

// Yaw 0 looks along Forward, and positive angles turn about the up axis.
Vec3 Towards(float yaw) { return Quaternion::AngleAxis(yaw, engine::Up) * engine::Forward; }

/// The turn speed after one step, which tells the way round; the body looks at the net and is wound up that far.
float FirstTurn(float wind, AthleteFacing::Situation now) {
    // Adopt sets the wind without turning the body, so the sign of the first step's speed shows
    // the chosen direction.
    AthleteFacing facing;
    facing.Adopt({}, now.NetFacing, wind);
    now.Dt = 1.0f / 60.0f;
    facing.Step(now);
    return facing.TurnSpeed();
}

TEST(AthleteFacing, FacesTheContactInTimeAndWithoutOvershoot) {
    AthleteFacing facing;
    facing.Step({});
    AthleteFacing::Situation now;
    now.Dt = 1.0f / 60.0f;
    now.ContactForward = Towards(90.0f);
    // About 12 steps remain. The yaw may not pass 90 in any of them, yet must be within 6 degrees
    // at the end.
    for (float left = 0.2f; left > 0.0f; left -= now.Dt) {
        now.SecondsToContact = left;
        facing.Step(now);
        EXPECT_LE(AthleteFacing::YawOf(facing.Rotation()), 90.01f);
    }
    EXPECT_NEAR(AthleteFacing::YawOf(facing.Rotation()), 90.0f, 6.0f);
}

TEST(AthleteFacing, UnwindsInsteadOfTurningRoundAndRound) {
    // Turning on by 170 from a wind of 100 would give 270, so the way back is taken: 170 - 360 =
    // -190, which ends at -90. A turn of 30 ends at 130 and is left as it is.
    EXPECT_FLOAT_EQ(AthleteFacing::Unwinding(100.0f, 170.0f), -190.0f);
    EXPECT_FLOAT_EQ(AthleteFacing::Unwinding(100.0f, 30.0f), 30.0f);
    // 360 degrees of wind are none.
    EXPECT_FLOAT_EQ(AthleteFacing::Wound(370.0f), 10.0f);

    AthleteFacing::Situation now;
    now.ContactForward = Towards(130.0f);
    // A turn of 130 would bring the wind to 230 here and to 250 in the next line, so the limit for
    // turning on lies between these two.
    EXPECT_GT(FirstTurn(100.0f, now), 0.0f);
    EXPECT_LT(FirstTurn(120.0f, now), 0.0f);
}

TEST(AthleteFacing, TurnsAboutThroughTheSideOfTheBall) {
    AthleteFacing::Situation now;
    now.ContactForward = Towards(150.0f);
    EXPECT_GT(FirstTurn(0.0f, now), 0.0f);
    // The contact at 150 is nearer by the positive side. A ball at -90 sends the body the long way
    // round, through -210.
    now.Ball = Towards(-90.0f) * 3.0f;
    EXPECT_LT(FirstTurn(0.0f, now), 0.0f);
    now.Ball = Towards(90.0f) * 3.0f;
    EXPECT_GT(FirstTurn(0.0f, now), 0.0f);
}

TEST(AthleteFacing, RunsFarAheadAndStepsNear) {
    AthleteFacing facing;
    facing.Step({});
    AthleteFacing::Situation now;
    now.Dt = 1.0f / 60.0f;
    now.Moving = true;
    now.ChaseDistance = 1.65f;
    now.Travel = Towards(180.0f) * (3.0f * now.Dt);
    // One second of steps lets the turn settle. The facing is shared between the calls, so each
    // result also depends on the one before.
    const auto yawAfter = [&](float remaining) {
        now.Remaining = remaining;
        for (int i = 0; i < 60; ++i) facing.Step(now);
        return AthleteFacing::Wrapped(0.0f, AthleteFacing::YawOf(facing.Rotation()));
    };
    EXPECT_NEAR(yawAfter(1.5f), 0.0f, 0.5f) << "steps back";
    EXPECT_NEAR(std::abs(yawAfter(4.0f)), 180.0f, 0.5f);
    // A distance of 1.0 is below the chase distance of 1.65, but he is already running and keeps
    // on; at 1.5 he had not started and stepped back. The absolute value is taken because 180 and
    // -180 are the same heading.
    EXPECT_NEAR(std::abs(yawAfter(1.0f)), 180.0f, 0.5f) << "until he is there";
    now.Travel = now.Travel * 0.5f;
    EXPECT_NEAR(yawAfter(0.5f), 0.0f, 0.5f);
}

TEST(AthleteFacing, KeepsItsHeadingInTheAir) {
    AthleteFacing::Situation now;
    now.ContactForward = Towards(90.0f);
    now.Airborne = true;
    EXPECT_EQ(FirstTurn(0.0f, now), 0.0f);
}

} // namespace
} // namespace presentation
