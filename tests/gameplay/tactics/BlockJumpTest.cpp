/*
 * Plays a set to an attacker against one block and checks when the blocker leaves the floor, how
 * high and wide his hands are and how late he counts as being. A scene takes its tuning, the x of
 * the attack and the flight time of the set, so a shorter flight leaves the blocker less time.
 * Tests change the team or the coordinator first and ask for Hands() last, since the block volumes
 * depend on that state.
 */
#include <gtest/gtest.h>

#include "tests/gameplay/tactics/TestBlock.h"

namespace gameplay {
namespace {

using T = TestTeam;

TEST(BlockJump, HandsAreHighestJustAfterTheAttack) {
    for (const bool byPlant : {false, true}) {
        GameplayTuning tuning;
        tuning.BlockLatenessAtPlant = byPlant;
        TestBlock scene(tuning, 0.0f, 1.4f);
        const std::vector<BlockVolume> hands = scene.Hands();
        ASSERT_EQ(hands.size(), 1u);
        const Athlete& blocker = scene.Us.Get(hands[0].Blocker);
        EXPECT_EQ(blocker.Id(), T::Middle1);
        EXPECT_NEAR(blocker.AirHeight(), 0.9f * blocker.Attributes().JumpHeight, 0.01f);
        EXPECT_FLOAT_EQ(hands[0].Bottom, 2.45f);
        EXPECT_FLOAT_EQ(hands[0].Top, blocker.Attributes().StandingReach + blocker.AirHeight() + 0.05f);
        EXPECT_FLOAT_EQ(hands[0].HalfWidth, tuning.BlockHandHalfWidth);
        EXPECT_LT(hands[0].Lateness, byPlant ? 0.01f : 0.1f);
    }
}

TEST(BlockJump, ASetTooFastToFollowMakesTheBlockLate) {
    TestBlock scene({}, 0.0f, 0.5f);
    const std::vector<BlockVolume> hands = scene.Hands();
    ASSERT_EQ(hands.size(), 1u);
    EXPECT_EQ(hands[0].Lateness, 1.0f);
}

TEST(BlockJump, BlockersMisjudgeTheMoment) {
    const auto spreadOfJumps = [](float spread) {
        GameplayTuning tuning;
        tuning.BlockTimingSpread = spread;
        // The start values lie outside the times a jump can have here, so the first scene replaces
        // both.
        float first = 9.0f;
        float last = 0.0f;
        for (std::int32_t segment = 1; segment <= 30; ++segment) {
            // The segment number is all that differs between the scenes, so it alone varies the
            // misjudgement. The middle blocker has to jump in each of them, because the wait below
            // ends only with his jump.
            TestBlock scene(tuning, 0.0f, 0.9f, false, segment);
            while (!scene.Us.Get(T::Middle1).Action().IsProtected()) scene.RunUntil(scene.Context.Now + 0.01f);
            first = std::min(first, scene.Context.Now);
            last = std::max(last, scene.Context.Now);
        }
        return last - first;
    };
    EXPECT_EQ(spreadOfJumps(0.0f), 0.0f);
    const float skill = TestTeam().Get(T::Middle1).Attributes().Block;
    // The error reaches spread * (1 - 0.6 * skill) to either side, hence the factor 2; a skill of
    // 0.5 would give 0.16 * 0.7 = 0.112 s. The tolerance allows for steps of 0.01 s and for thirty
    // draws that miss the extremes.
    EXPECT_NEAR(spreadOfJumps(0.08f), 2.0f * 0.08f * (1.0f - 0.6f * skill), 0.03f);
}

TEST(BlockJump, TheUserMayJumpHimself) {
    const auto jumps = [](std::optional<float> press) {
        TestBlock scene({}, 0.0f, 1.4f, true);
        scene.Coordinator.ManualBlockJump = true;
        scene.RunUntil(1.0f);
        EXPECT_FALSE(scene.Us.Get(T::Middle1).Action().IsProtected());
        // The clock already stands at 1.0, so a press at 0.95 is 0.05 s old and still counts,
        // while one at 0.8 is 0.2 s old.
        if (press) scene.Coordinator.PressBlockJump(*press);
        return !scene.Hands().empty();
    };
    EXPECT_FALSE(jumps({}));
    EXPECT_TRUE(jumps(0.95f));
    EXPECT_FALSE(jumps(0.8f)) << "forgotten by now";
}

TEST(BlockJump, WhoHasJustGotUpStaysDown) {
    for (const bool busy : {false, true}) {
        GameplayTuning tuning;
        tuning.BlockerBusyNoJump = busy;
        // The grace outlasts the 0.9 s of the set, so a blocker who has just risen is still within
        // it when he would have to jump.
        tuning.BlockerRiseGrace = 1.0f;
        TestBlock scene(tuning, 0.0f, 0.9f);
        Athlete& blocker = scene.Us.Get(T::Middle1);
        blocker.KnockDown(1);
        while (!blocker.IsAvailableForNewAction() || blocker.SinceFloorClip() < 0.0f) scene.Us.Step();
        EXPECT_EQ(scene.Hands().empty(), busy);
    }
}

TEST(BlockJump, ShortArmsDoNotReachOverTheNet) {
    GameplayTuning tuning;
    tuning.BlockArmReach = true;
    tuning.BlockHandsOverNet = 0.2f;
    tuning.BlockShoulderLean = 0.15f;
    const float arm = 0.44f * 2.35f / 1.3f;
    const auto top = [&](float depth) { return TeamCoordinator::BlockHandsTop(2.35f, 0.6f, depth, tuning); };
    // The arm is the long side of a right triangle that spans 0.2 horizontally. With arm = 0.795
    // the shoulder is at 2.95 - 0.795 = 2.155 and the hands end 0.770 above it, at about 2.924.
    EXPECT_NEAR(top(0.1f), 2.95f - arm + std::sqrt(arm * arm - 0.04f), 1e-5f);
    EXPECT_LT(top(0.6f), top(0.5f));
    EXPECT_EQ(top(1.0f), -std::numeric_limits<float>::infinity());
}

TEST(BlockJump, TrainedHandsAndTheBallsSurfaceWidenTheBlock) {
    GameplayTuning tuning;
    tuning.BlockHandsMeetBallSurface = true;
    TestBlock scene(tuning, 0.0f, 1.4f);
    std::array<std::int32_t, TeamSkillLevels::RosterSize * TeamSkillLevels::LineCount> levels{};
    const int middle = scene.Us.State.Roster().IndexOf(T::Middle1);
    // The levels lie in one flat array, a run of LineCount entries for each roster index, so the
    // athlete's index is multiplied before the line is added.
    levels[static_cast<std::size_t>(middle * TeamSkillLevels::LineCount + static_cast<int>(SkillLine::Wall))] = 9;
    scene.Us.State.Skills = TeamSkillLevels(levels);
    const std::vector<BlockVolume> hands = scene.Hands();
    ASSERT_EQ(hands.size(), 1u);
    EXPECT_FLOAT_EQ(hands[0].HalfWidth, tuning.BlockHandHalfWidth * SkillRules::WallHalfWidthFactor(9) + 0.105f);
}

} // namespace
} // namespace gameplay
