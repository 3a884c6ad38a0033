/*
 * Checks how a team reads the opponent's attack and whom it sends to block it. Pure functions give
 * the aim and the shade, ReadNoise() gives a repeatable error, and CommitBlock() turns a threat
 * into a pair of blockers. The later tests let a scene run, because a double that is read from the
 * set depends on time and on the user's tap.
 */
#include <gtest/gtest.h>

#include <set>

#include "tests/gameplay/tactics/TestBlock.h"

namespace gameplay {
namespace {

using T = TestTeam;
using Ids = std::vector<AthleteId>;

TEST(BlockRead, AimsInsideOfAWingAttack) {
    // The aim moves towards the centre on either wing: by 0.65 for the second argument 0.5, by
    // 0.45 for 0.8. An attack at 1.9 is too central to be shifted, and the last argument turns the
    // shift off.
    EXPECT_FLOAT_EQ(TeamCoordinator::ReadBlockTarget(3.0f, 0.5f, false), 2.35f);
    EXPECT_FLOAT_EQ(TeamCoordinator::ReadBlockTarget(-3.0f, 0.8f, false), -2.55f);
    EXPECT_EQ(TeamCoordinator::ReadBlockTarget(1.9f, 0.5f, false), 1.9f);
    EXPECT_EQ(TeamCoordinator::ReadBlockTarget(3.0f, 0.5f, true), 3.0f);

    // An attack at exactly 0 counts as one on the positive side, so the line lies at +1 and the
    // angle at -1.
    EXPECT_EQ(TeamCoordinator::ShadeDirection(BlockShade::Line, 0.0f), 1.0f);
    EXPECT_EQ(TeamCoordinator::ShadeDirection(BlockShade::Line, -2.0f), -1.0f);
    EXPECT_EQ(TeamCoordinator::ShadeDirection(BlockShade::Angle, 0.0f), -1.0f);
    EXPECT_EQ(TeamCoordinator::ShadeDirection(BlockShade::None, 3.0f), 0.0f);
}

TEST(BlockRead, ErrorsAreMostlySmallAndTheSameEachTime) {
    TestTeam near(TeamSide::Near);
    TestTeam far(TeamSide::Far);
    std::set<float> seen;
    int small = 0;
    for (std::int32_t segment = 1; segment <= 1000; ++segment) {
        const float noise = near.Coordinator().ReadNoise(segment, 1);
        EXPECT_EQ(noise, near.Coordinator().ReadNoise(segment, 1));
        EXPECT_NE(noise, near.Coordinator().ReadNoise(segment, 2));
        // The side is part of the key as well as the segment and the second argument, so two teams
        // do not share their errors.
        EXPECT_NE(noise, far.Coordinator().ReadNoise(segment, 1));
        ASSERT_LE(std::abs(noise), 1.0f);
        if (std::abs(noise) < 0.5f) ++small;
        seen.insert(noise);
    }
    // Even odds over -1 to 1 would put about 500 of the 1000 below one half; 750 is what a
    // triangular distribution gives, 1 - 0.5 * 0.5.
    EXPECT_NEAR(small, 750, 50);
    EXPECT_GT(seen.size(), 990u);
}

TEST(BlockRead, WhoeverJumpsAlreadyStaysInTheBlock) {
    TestBlock scene({}, 3.0f, 1.4f);
    TeamCoordinator& coordinator = scene.Coordinator;
    EXPECT_EQ(coordinator.CommitBlock({201}, 3.0f, BlockShade::None), Ids({T::Outside1, T::Middle1}));
    EXPECT_EQ(coordinator.CommitBlock({201}, 3.0f, BlockShade::Line), Ids({T::Outside1, T::Middle1}));
    EXPECT_EQ(coordinator.Shade, BlockShade::Line);
    EXPECT_EQ(coordinator.CommitBlock({202}, -3.0f, BlockShade::None), Ids({T::Opposite, T::Middle1}));

    // Once he is in the air the opposite takes the middle's place in the pair, even for an attack
    // at the other wing.
    scene.Us.Get(T::Opposite).TryStartAction(AthleteActionKind::Block, 1);
    EXPECT_EQ(coordinator.CommitBlock({201}, 3.0f, BlockShade::None), Ids({T::Outside1, T::Opposite}));
    EXPECT_EQ(coordinator.CommittedThreat, AthleteId{201});
    EXPECT_EQ(coordinator.CommittedAttackX, 3.0f);
}

TEST(BlockRead, TheUsersTapConfirmsTheDoubleThatIsClosing) {
    GameplayTuning tuning;
    tuning.ReadBlockDouble = true;
    tuning.UserBlockNeedsTap = tuning.UserTapIsDecision = tuning.UserNoTapNoBlock = true;
    TestBlock scene(tuning, 3.0f, 1.4f, true);
    TeamCoordinator& coordinator = scene.Coordinator;
    EXPECT_FALSE(coordinator.TapConfirmsReadDouble(TestBlock::Attacker)) << "nothing is read yet";
    scene.RunUntil(0.6f);
    EXPECT_EQ(scene.Us.Get(T::Middle1).Task(), AthleteTask::Cover) << "he closes, and waits for the tap";
    EXPECT_FALSE(coordinator.TapConfirmsReadDouble({201}));
    ASSERT_TRUE(coordinator.TapConfirmsReadDouble(TestBlock::Attacker));

    coordinator.CommitBlock(TestBlock::Attacker, 3.0f, BlockShade::None);
    EXPECT_EQ(coordinator.ConfirmedReadHitter(), TestBlock::Attacker);
    // Confirming a read double is kept apart from an ordinary commitment, so the same call leaves
    // CommittedThreat empty here and fills it for athlete 201 further down.
    EXPECT_FALSE(coordinator.CommittedThreat);
    EXPECT_EQ(scene.Hands().size(), 2u);
    EXPECT_EQ(coordinator.BlockFormationFeedback(), "DOUBLE");

    TestBlock untapped(tuning, 3.0f, 1.4f, true);
    EXPECT_TRUE(untapped.Hands().empty());
    untapped.Coordinator.CommitBlock({201}, -3.0f, BlockShade::None);
    EXPECT_EQ(untapped.Coordinator.CommittedThreat, AthleteId{201}) << "another attacker is an ordinary commitment";
}

TEST(BlockRead, OnlyAHelperWhoCanBeThereInTimeIsSent) {
    GameplayTuning tuning;
    tuning.ReadBlockDouble = true;
    struct Row {
        float Flight;
        bool LateJump;
        std::string_view Block;
    };
    for (const Row row :
         {Row{1.4f, false, "DOUBLE"}, Row{1.1f, false, "SINGLE"}, Row{1.1f, true, "GAP"}, Row{0.8f, true, "SINGLE"}}) {
        tuning.LateBlockJump = row.LateJump;
        TestBlock scene(tuning, 3.0f, row.Flight);
        // Only the run matters here, not the volumes: the feedback is still empty in a fresh
        // scene, as the last check shows.
        scene.Hands();
        EXPECT_EQ(scene.Coordinator.BlockFormationFeedback(), row.Block) << row.Flight << " " << row.LateJump;
    }
    EXPECT_EQ(TestBlock(tuning, 3.0f, 1.4f).Coordinator.BlockFormationFeedback(), "");
}

} // namespace
} // namespace gameplay
