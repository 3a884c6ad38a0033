/*
 * Checks how an athlete gets about the floor: reaching a target, cruising, timing a run-in for a
 * take-off and giving way to pushes. The target and its task are set first, and the steps that
 * follow turn them into velocity and position. Setting a target again drops a run-in, so SetTarget
 * has to come before RunInto.
 */
#include "gameplay/core/Checkpoint.h"
#include "tests/gameplay/physics/AthleteFixture.h"

namespace gameplay {
namespace {

class AthleteTravel : public AthleteFixture {};

TEST_F(AthleteTravel, RunsToItsTargetAndStopsThereWithoutPassingIt) {
    Ada.SetTarget({0.0f, 0.0f, -10.0f}, AthleteTask::Defend);
    // The check inside the condition runs at each step, so even a brief overshoot fails. The
    // comparison is exact because the athlete must end on the target, not just close to it.
    const float seconds = SecondsUntil([&] {
        EXPECT_GE(Ada.Position().Z, -10.0f);
        return Ada.Position().Z == -10.0f;
    });
    EXPECT_NEAR(seconds, 1.12f, 0.03f);
    EXPECT_EQ(Ada.Velocity(), Vec3::Zero);
    EXPECT_EQ(Ada.Activity(), AthleteActivity::Idle);
}

TEST_F(AthleteTravel, CruisesAtThePaceOfTheTask) {
    struct Case {
        float Speed, Cap, Scale;
        AthleteTask Task;
        float Expected;
    };
    // Defend runs at speed times scale, 5.2 * 0.5 = 2.6, and a cap of 0 means none. Approach
    // leaves the scale out and is held to 4.0: a runner of 3.5 keeps 3.5, not 3.15.
    for (const Case& c :
         {Case{5.2f, 0.0f, 1.0f, AthleteTask::Defend, 5.2f}, Case{5.2f, 3.0f, 1.0f, AthleteTask::Defend, 3.0f},
          Case{5.2f, 0.0f, 0.5f, AthleteTask::Defend, 2.6f}, Case{5.2f, 0.0f, 0.9f, AthleteTask::Approach, 4.0f},
          Case{3.5f, 0.0f, 0.9f, AthleteTask::Approach, 3.5f}}) {
        const RosterAthlete info = Person(c.Speed);
        Athlete runner(info, TeamSide::Near, {0.0f, 0.0f, -1.0f});
        runner.SetRunScale(c.Scale);
        runner.SetTravelPace(c.Cap, 0.12f);
        runner.SetTarget({0.0f, 0.0f, -11.0f}, c.Task);
        // One second covers at most about half of the 10 to the target, so braking has not begun.
        for (int i = 0; i < 60; ++i) runner.Step(StepSeconds, Court);
        EXPECT_NEAR(runner.Velocity().HorizontalLength(), c.Expected, 0.001f);
    }
}

TEST_F(AthleteTravel, ASprintThatEndsCanBeStored) {
    Ada.SetRunScale(1.4f);
    Ada.SetTarget({0.0f, 0.0f, -11.0f}, AthleteTask::Defend);
    Step(30);
    // The sprint runs at 5.2 * 1.4 = 7.28. EndSprint has to cut that at once, without a step,
    // before the state is stored.
    ASSERT_GT(Ada.Velocity().HorizontalLength(), 7.0f);
    Ada.EndSprint();
    EXPECT_NEAR(Ada.Velocity().Z, -5.2f, 0.001f);
    EXPECT_NO_THROW(Ada.RestoreCheckpoint(Ada.CaptureCheckpoint()));
}

TEST_F(AthleteTravel, StopsAtTheEdgeOfTheRoomForPlay) {
    Ada.SetTarget({20.0f, 0.0f, 3.0f}, AthleteTask::Defend);
    Step(240);
    EXPECT_EQ(Ada.Position(), Vec3(7.5f, 0.0f, -0.35f));
    EXPECT_EQ(Ada.Velocity(), Vec3::Zero);
    EXPECT_EQ(Ada.Activity(), AthleteActivity::Idle);
}

TEST_F(AthleteTravel, ARunInReachesThePlantAtItsTakeOffAndDoesNotStop) {
    Ada.RunThrough = RunThrough;
    Ada.SetTarget({0.0f, 0.0f, -2.0f}, AthleteTask::Approach);
    Ada.RunInto(1.1f);
    const float seconds = SecondsUntil([&] { return Vec3::HorizontalDistance(Ada.Position(), Ada.Target()) < 0.05f; });
    EXPECT_NEAR(seconds, 1.1f, 0.15f);
    EXPECT_NEAR(Ada.Velocity().HorizontalLength(), 2.4f, 0.5f);

    Ada.SetTarget(Ada.Target(), AthleteTask::Approach);
    EXPECT_TRUE(std::isnan(Ada.RunInSeconds())) << "a new target ends the run-in, the same one too";
}

TEST_F(AthleteTravel, APushStopsOnlyTheRunAgainstIt) {
    const auto run = [&](Vec3 push, std::optional<Vec3> around) {
        Ada.SnapTo({0.0f, 0.0f, -5.0f});
        Ada.SetTarget({0.5f, 0.0f, -11.0f}, AthleteTask::Defend);
        Step(20);
        const float speed = Ada.Velocity().HorizontalLength();
        // The push is tiny, so its direction decides and not its length: against the run it takes
        // the speed away, along the run it leaves it.
        Ada.Nudge(push, Court, false, true, around);
        EXPECT_LE(Ada.Velocity().HorizontalLength(), speed + 0.0001f);
        return Ada.Velocity();
    };
    EXPECT_NEAR(run({0.0f, 0.0f, 0.01f}, std::nullopt).Z, 0.0f, 0.0001f);
    EXPECT_NEAR(run({0.0f, 0.0f, -0.01f}, std::nullopt).Z, -5.2f, 0.05f);
    // An obstacle on the way: the speed turns to the side of the target.
    EXPECT_GT(run({0.0f, 0.0f, 0.01f}, Vec3{0.0f, 0.0f, -7.0f}).X, 4.0f);
}

} // namespace
} // namespace gameplay
