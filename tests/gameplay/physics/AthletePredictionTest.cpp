/*
 * Compares the athlete's forecasts of arrival with what stepping the simulation then shows.
 * TimeToReach answers from the present motion, pace and action without moving the athlete, and
 * CanReachInTime adds the choice of a dive. Answers are remembered, so a change of pace or place
 * must not bring back an old one.
 */
#include "tests/gameplay/physics/AthleteFixture.h"

namespace gameplay {
namespace {

class AthletePrediction : public AthleteFixture {
protected:
    float SecondsToBeWithin(Vec3 point, float reach) {
        return SecondsUntil([&] { return Vec3::HorizontalDistance(Ada.Position(), point) <= reach + 0.0001f; });
    }
};

TEST_F(AthletePrediction, SaysWhenTheAthleteWillReallyBeThere) {
    const std::vector<FloorRoom> fallen{{{9}, {1.0f, 0.0f, -6.5f}, {2.5f, 0.0f, -6.5f}, 0.8f, 0.55f, 5.0f, 6.0f}};
    for (const bool crowded : {false, true})
        for (const Vec3 point : {Vec3{0.3f, 0.0f, -5.0f}, Vec3{3.0f, 0.0f, -8.0f}, Vec3{-4.0f, 0.0f, -1.0f}})
            for (const float reach : {0.3f, 0.8f}) {
                Ada.SnapTo({0.0f, 0.0f, -5.0f});
                Ada.SetFloorRooms(crowded ? &fallen : nullptr);
                Ada.KeepsLine = true;
                // Already on the run, in another direction.
                Ada.SetTarget({-3.0f, 0.0f, -9.0f}, AthleteTask::Defend);
                // At speed towards another place, so the forecast has to include the turn and not
                // just the distance.
                Step(10);
                // Asked before the target changes, so that forecast and run start from the same
                // state.
                const float predicted = Ada.TimeToReach(point, reach);
                Ada.SetTarget(point, AthleteTask::Receive);
                // The allowance is just over half a step, 1/120 = 0.00833 s.
                EXPECT_NEAR(SecondsToBeWithin(point, reach), predicted, 0.0084f) << point.ToString() << crowded;
            }
}

TEST_F(AthletePrediction, WithoutReachTheAthleteMustStandThere) {
    EXPECT_EQ(Ada.TimeToReach(Ada.Position(), 0.0f), 0.0f);
    Ada.SetTarget({0.0f, 0.0f, -9.0f}, AthleteTask::Defend);
    Step(20);
    EXPECT_EQ(Ada.TimeToReach(Ada.Position(), 0.1f), 0.0f);
    // With no reach the athlete must come to rest on this point. It is running, so it first passes
    // the point, brakes and comes back.
    const float back = Ada.TimeToReach(Ada.Position(), 0.0f);
    EXPECT_GT(back, 0.2f);
    EXPECT_LT(back, 1.0f);
}

TEST_F(AthletePrediction, PlacesOutOfReachTakeForever) {
    const float never = std::numeric_limits<float>::infinity();
    EXPECT_EQ(Ada.TimeToReach({0.0f, 0.0f, -30.0f}), never);
    const Vec3 outside{8.5f, 0.0f, -5.0f};
    // The athlete can get no further than X = 7.5, which leaves 1.0 to this point: a reach of 0.8
    // is too short, 1.5 is enough.
    EXPECT_EQ(Ada.TimeToReach(outside, 0.8f), never);
    EXPECT_LT(Ada.TimeToReach(outside, 1.5f), 2.0f);
    Ada.SetRunScale(0.25f);
    EXPECT_EQ(Ada.TimeToReach({0.0f, 0.0f, -11.9f}), never);
}

TEST_F(AthletePrediction, WaitsForTheEndOfAnActionWhereverThatLeavesTheAthlete) {
    const Vec3 point{2.0f, 0.0f, -8.0f};
    Ada.SetTarget({0.0f, 0.0f, -7.0f}, AthleteTask::Receive);
    ASSERT_TRUE(Ada.TryStartAction(AthleteActionKind::Receive, Segment));
    Step(10);
    const float predicted = Ada.TimeToReach(point);
    EXPECT_EQ(Ada.TimeToReachWithoutMemo(point), predicted);
    EXPECT_GT(predicted, Ada.Action().GameplayRemaining() + 1.0f / 30.0f);
    // The forecast is the action's delay plus the travel from where the action will leave the
    // athlete, so a journey measured from the present spot must differ.
    const float fromHere = Ada.PredictTravel(point, 0.8f, Ada.RunSpeed(), false);
    EXPECT_NE(predicted - Ada.GroundActionDelay(), fromHere) << "the athlete goes on to its target first";
}

TEST_F(AthletePrediction, RemembersNothingThatHasChanged) {
    const Vec3 point{3.0f, 0.0f, -8.0f};
    const float running = Ada.TimeToReach(point);
    EXPECT_EQ(Ada.TimeToReach(point), running);
    // Enough other questions to overwrite a small memo; the first answer must come out the same,
    // kept or worked out anew.
    for (int i = 0; i < 200; ++i) Ada.TimeToReach({0.01f * static_cast<float>(i), 0.0f, -8.0f});
    EXPECT_EQ(Ada.TimeToReach(point), running);
    Ada.SetRunScale(0.5f);
    EXPECT_GT(Ada.TimeToReach(point), 1.5f * running);
    Ada.SetRunScale(1.0f);
    Ada.Nudge({0.5f, 0.0f, -0.5f}, Court);
    EXPECT_LT(Ada.TimeToReach(point), running);
}

TEST_F(AthletePrediction, ReachesFurtherInADive) {
    const Vec3 point{0.0f, 0.0f, -9.0f};
    const float onFoot = Ada.TimeToReach(point);
    bool dives = false;
    EXPECT_TRUE(Ada.CanReachInTime(point, onFoot, dives));
    EXPECT_FALSE(dives);
    EXPECT_TRUE(Ada.CanReachInTime(point, onFoot - 0.1f, dives));
    EXPECT_TRUE(dives);
    EXPECT_FALSE(Ada.CanReachInTime(point, onFoot - 0.3f, dives));
    // The flag was true after the call before, so a refusal has to write it too.
    EXPECT_FALSE(dives);
}

} // namespace
} // namespace gameplay
