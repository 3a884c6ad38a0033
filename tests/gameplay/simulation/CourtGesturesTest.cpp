/*
 * Checks the plain functions that turn finger movement into gestures, aims, lanes and the
 * reception arc. They take numbers and return their result directly, without a match, so most
 * tests are tables with rows on either side of a limit.
 */
#include "gameplay/simulation/CourtGestures.h"

#include <limits>

#include <gtest/gtest.h>

namespace gameplay {
namespace {

TEST(AttackGesture, TellsSwipesFromTapsAndFromNothing) {
    using enum AttackGestureKind;
    struct Row {
        float Release;
        float Furthest;
        double Held;
        bool OnOpponentCourt;
        AttackGestureKind Kind;
    };
    // A release 0.025 away is a swipe. Over the opponent's court a movement of 0.044 still counts
    // as a tap if held for 0.35 s, but 0.045 does not, nor does 0.03 held for 0.36 s. A finger
    // that went out to 0.03 and came back to 0.01 means nothing, while one that stayed within 0.01
    // may be held for 5 s and still tips.
    for (const Row& row :
         {Row{0.025f, 0.025f, 0.1, false, Spike}, Row{0.045f, 0.045f, 0.1, true, Spike},
          Row{0.044f, 0.044f, 0.35, true, Tip}, Row{0.03f, 0.03f, 0.36, true, Spike},
          Row{0.01f, 0.03f, 0.36, true, None}, Row{0.01f, 0.01f, 5.0, true, Tip}, Row{0.01f, 0.01f, 0.1, false, None}})
        EXPECT_EQ(AttackGesture::Classify(row.Release, row.Furthest, row.Held, row.OnOpponentCourt), row.Kind);
}

TEST(CourtDrag, AimsDeeperTheStraighterAndHitsHarderTheLonger) {
    // The shortest drag that can commit already aims deep, since depth follows direction; its
    // length shows in the power, which is at 0.55 here.
    const CourtDrag shortest = CourtDrag::Evaluate(0.0f, 0.025f, ShotKind::Spike);
    EXPECT_EQ(shortest.U, 0.0f);
    EXPECT_FLOAT_EQ(shortest.V, 8.2f);
    EXPECT_EQ(shortest.Power, 0.55f);
    EXPECT_TRUE(shortest.CanCommit);
    EXPECT_FALSE(CourtDrag::Evaluate(0.0f, 0.024f, ShotKind::Spike).CanCommit);
    EXPECT_FLOAT_EQ(CourtDrag::Evaluate(0.0f, 1.0f, ShotKind::Tip).V, 3.0f);

    // With no forward part the aim is wide and just behind the net, and the long drag gives full
    // power.
    const CourtDrag sideways = CourtDrag::Evaluate(1.0f, 0.0f, ShotKind::Spike);
    EXPECT_EQ(sideways.U, 4.3f);
    EXPECT_EQ(sideways.V, 0.8f);
    EXPECT_EQ(sideways.Power, 1.0f);
}

TEST(CourtDrag, NamesAnAttackDirectionAsSeenByTheHitter) {
    using enum AttackDirection;
    struct Row {
        float Right;
        float Forward;
        float HitterU;
        AttackDirection Direction;
        float U;
        float V;
    };
    // From U 3 a cross goes to -3.3 whether the drag leans left or right. From 0.2, near the
    // middle, the line is straight ahead at 0 and the cross follows the drag. The last short row
    // takes the sideways share of the drag: 0.3 / 0.316 * 3 = 2.846.
    for (const Row& row : {Row{0.0f, 0.2f, 3.0f, Line, 4.0f, 7.0f}, Row{0.0f, 0.2f, -3.0f, Line, -4.0f, 7.0f},
                           Row{0.2f, 0.2f, 3.0f, Cross, -3.3f, 7.0f}, Row{-0.2f, 0.2f, 3.0f, Cross, -3.3f, 7.0f},
                           Row{0.2f, 0.2f, 0.2f, Cross, 3.3f, 7.0f}, Row{0.0f, 0.2f, 0.2f, Line, 0.0f, 7.0f},
                           Row{0.0f, -0.2f, 3.0f, Short, 0.0f, 2.0f}, Row{0.3f, 0.1f, 3.0f, Short, 2.846f, 2.0f}}) {
        const CourtDrag drag = CourtDrag::EvaluateAttack(row.Right, row.Forward, row.HitterU);
        EXPECT_EQ(drag.Direction, row.Direction);
        EXPECT_NEAR(drag.U, row.U, 1e-3f);
        EXPECT_EQ(drag.V, row.V);
    }
}

TEST(CourtDrag, PicksALaneOnlyWhenItIsClear) {
    constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
    struct Row {
        float Right;
        float Forward;
        bool Found;
        Lane Picked;
    };
    for (const Row& row : {Row{0.03f, 0.02f, false, Lane::Middle}, Row{-0.05f, 0.01f, true, Lane::Left},
                           Row{0.05f, -0.01f, true, Lane::Right}, Row{0.01f, 0.05f, true, Lane::Middle},
                           Row{0.01f, -0.05f, false, Lane::Middle}, Row{NaN, 1.0f, false, Lane::Middle}}) {
        // Starts as Left so that the rows without a clear lane prove the function writes Middle
        // even when it returns false.
        Lane lane = Lane::Left;
        EXPECT_EQ(CourtDrag::TryLane(row.Right, row.Forward, lane), row.Found);
        EXPECT_EQ(lane, row.Picked);
    }
}

// Takes the time left and the window's length. Before the window the result is -1, then it grows
// as (0.4 - 0.1) / 0.4 = 0.75, and past the contact it stays at 1.
TEST(ReceptionCue, FillsWhileTheWindowRunsOut) {
    EXPECT_EQ(ReceptionCue::ArcFraction(0.5f, 0.4f), -1.0f);
    EXPECT_EQ(ReceptionCue::ArcFraction(0.4f, 0.4f), 0.0f);
    EXPECT_FLOAT_EQ(ReceptionCue::ArcFraction(0.1f, 0.4f), 0.75f);
    EXPECT_EQ(ReceptionCue::ArcFraction(-0.1f, 0.4f), 1.0f);
}

} // namespace
} // namespace gameplay
