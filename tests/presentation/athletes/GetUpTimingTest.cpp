/*
 * Checks the mapping from time in the game to time in a clip while a body gets up. A plan is made
 * first; the times, source positions and weights asked of it afterwards all depend on that plan.
 * Dull stretches are hurried, and clips that can't yield a rise are refused.
 */
#include "presentation/body/GetUpTiming.h"

#include <gtest/gtest.h>

namespace presentation {
namespace {

TEST(GetUpTiming, ADiverDivesInRealTimeThenRisesQuickly) {
    // The clip starts at 1.6 and runs in real time, so 1.4 seconds later it is at 3.0. Then it
    // skips to about 6.6, and times outside the action stay at either end.
    for (const auto& [elapsed, source] : {std::pair(-1.0f, 1.6f), std::pair(1.4f, 3.0f), std::pair(1.41f, 6.63f),
                                          std::pair(DiveGetUp::StandingAction, DiveGetUp::StandingSource),
                                          std::pair(DiveGetUp::Duration, 10.3f), std::pair(9.0f, 10.3f)})
        EXPECT_NEAR(DiveGetUp::SourceTime(elapsed), source, 0.001f) << elapsed;
    EXPECT_NEAR(DiveGetUp::UntilStanding(8.0f), 0.395f, 0.0001f);
    EXPECT_NEAR(DiveGetUp::UntilStanding(1.6f), DiveGetUp::StandingAction, 0.0001f);
    EXPECT_EQ(DiveGetUp::UntilStanding(9.5f), 0.0f);
}

TEST(GetUpTiming, StillMomentsOfARisePassQuickly) {
    // Lies for a second, then gets up within another.
    const engine::Curve hips{{{0.0f, 1.0f}, {0.2f, 0.3f}, {1.2f, 0.3f}, {2.2f, 1.0f}, {3.0f, 1.0f}}};
    FloorRise rise;
    ASSERT_TRUE(rise.Plan(hips, 0.2f, 3.0f, 0.1f));
    // The second of lying passes four times as fast, in 0.25 seconds. Standing means nine tenths
    // of the way up, played at 1.4 times the speed: together about 0.89 seconds.
    EXPECT_NEAR(rise.Standing(), 1.0f / 4.0f + 0.9f / 1.4f, 0.05f);
    EXPECT_NEAR(rise.Lowest(), 0.3f, 0.001f);
    EXPECT_NEAR(rise.SourceAt(0.25f), 1.2f, 0.02f);
    EXPECT_GE(hips.At(rise.SourceAt(rise.Standing())), 0.93f);
    // Once he stands, the clip goes on at its own speed while its weight fades out.
    EXPECT_NEAR(rise.SourceAt(rise.Standing() + 0.5f), rise.SourceAt(rise.Standing()) + 0.5f, 0.001f);
    EXPECT_EQ(rise.Weight(rise.Standing()), 1.0f);
    EXPECT_NEAR(rise.Weight(rise.Standing() + 0.175f), 0.5f, 0.001f);
    EXPECT_EQ(rise.Weight(rise.Duration()), 0.0f);
}

TEST(GetUpTiming, ALongRiseIsCompressedAndAStandingBodyHasNone) {
    const engine::Curve slow{{{0.0f, 1.0f}, {0.1f, 0.2f}, {4.0f, 1.0f}}};
    FloorRise rise;
    ASSERT_TRUE(rise.Plan(slow, 0.1f, 4.0f, 0.1f));
    // At 1.4 times the speed this rise would take about 2.5 seconds, so the limit of 1.2 applies.
    EXPECT_FLOAT_EQ(rise.Standing(), 1.2f);
    // Hips that sink by only 0.05 were never down, and a plan that starts at the clip's end has
    // nothing left to play.
    EXPECT_FALSE(rise.Plan({{{0.0f, 1.0f}, {2.0f, 0.95f}}}, 0.0f, 2.0f, 0.1f));
    EXPECT_FALSE(rise.Plan(slow, 4.0f, 4.0f, 0.1f));
}

TEST(GetUpTiming, TheDiveAndABackwardRisePlayTheirClips) {
    FloorRise rise;
    ASSERT_TRUE(rise.PlanDive(6.6f, 0.1f));
    EXPECT_NEAR(rise.Standing(), 0.82f, 0.001f);
    EXPECT_NEAR(rise.SourceAt(0.3f), 7.5f, 0.02f);
    EXPECT_FALSE(rise.PlanDive(9.3f, 0.1f));

    ASSERT_TRUE(rise.PlanBack(2.0f, 0.6f));
    EXPECT_NEAR(rise.Standing(), 1.0f, 0.001f);
    // Played backwards: 1.4 seconds of clip pass in 1.0, so halfway it is at 1.3. Afterwards it
    // rests at 0.6.
    EXPECT_NEAR(rise.SourceAt(0.5f), 1.3f, 0.001f);
    EXPECT_NEAR(rise.SourceAt(5.0f), 0.6f, 0.001f);
}

} // namespace
} // namespace presentation
