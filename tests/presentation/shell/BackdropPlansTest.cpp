/*
 * Checks the plans behind the menu's backdrop without drawing a picture: how the camera frames the
 * team, how idle motions follow one another at home, what winners and losers do, and when the
 * picture may stay fine. The plans take the time, the dice and the available takes from the
 * caller, so AnyTake and a seeded random source are enough to run them through many minutes in a
 * loop. What comes out is held against rules, not against a fixed sequence.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "presentation/shell/backdrop/IdlePlans.h"
#include "presentation/shell/backdrop/MenuPicture.h"
#include "presentation/shell/backdrop/MenuStage.h"
#include "presentation/shell/backdrop/TeamFraming.h"

namespace presentation {
namespace {

using enum ImportedMotion;
using engine::Vec2;

/// All idles loop, all cheers do not.
std::optional<PlannedTake> AnyTake(ImportedMotion motion) {
    const std::set<ImportedMotion> cheers{HappyGesture, Victory, VictoryOther, Celebrate};
    return PlannedTake{.Loops = !cheers.contains(motion), .Length = 2.0f};
}

TEST(TeamFraming, ShowsTheWholeTeamWithinItsBandOnEveryScreen) {
    struct Case {
        const char* Screen;
        float Aspect, Top, Bottom;
    };
    // Aspect is width over height, so 390 by 844 gives about 0.46. Top and Bottom are shares of
    // the screen's height counted upwards: the first band runs from 0.42 for the feet to 0.86 for
    // the heads.
    for (const auto& [screen, aspect, top, bottom] :
         {Case{"phone", 390.0f / 844.0f, 0.86f, 0.42f}, Case{"small phone", 360.0f / 640.0f, 0.84f, 0.45f},
          Case{"tablet", 820.0f / 1180.0f, 0.9f, 0.36f}, Case{"low band", 390.0f / 844.0f, 0.6f, 0.45f}}) {
        SCOPED_TRACE(screen);
        const auto view = TeamFraming::Fit(top, bottom, true, aspect);
        ASSERT_TRUE(view);
        for (const engine::Vec3 spot : MenuStage::Spots) {
            const Vec2 foot = TeamFraming::Seen(*view, aspect, spot);
            const Vec2 head = TeamFraming::Seen(*view, aspect, spot.WithY(2.05f));
            EXPECT_GE(foot.Y, bottom);
            EXPECT_LE(head.Y, top);
            // Half an athlete beside the spot.
            for (const float side : {-0.35f, 0.35f})
                EXPECT_THAT(TeamFraming::Seen(*view, aspect, spot + engine::Right * side).X,
                            testing::AllOf(testing::Gt(0.0f), testing::Lt(1.0f)));
        }
    }
    EXPECT_FALSE(TeamFraming::Fit(0.5f, 0.49f, true, 0.46f)) << "a band without room";
}

TEST(HomeIdles, AlternateWithStandingAndNeverRepeatAKind) {
    gameplay::DeterministicRandom dice(7);
    HomeIdlePlan plan;
    std::vector<ImportedMotion> drawn{plan.Motion()};
    float lastProgress = 0.0f;
    // These are 8000 steps of a quarter second. More than 100 entries must come out, so a motion
    // may last about 20 seconds on average at most.
    for (float now = 0.0f; now < 2000.0f; now += 0.25f) {
        plan.Advance(now, false, AnyTake, dice);
        if (plan.Motion() != drawn.back()) drawn.push_back(plan.Motion());
        lastProgress = std::max(lastProgress, plan.Progress(now));
    }
    EXPECT_GT(drawn.size(), 100u);
    EXPECT_GT(lastProgress, 0.8f) << "cheers play to their end";
    // Both happy idles count as one kind, so one after the other is a repeat too.
    const auto kind = [](ImportedMotion motion) {
        return motion == IdleRelaxed ? 0 : motion == HappyIdle || motion == HappyIdleOther ? 1 : 2;
    };
    for (std::size_t i = 1; i < drawn.size(); ++i) {
        EXPECT_NE(drawn[i] == SocialIdle, drawn[i - 1] == SocialIdle) << i;
        // Standing fills every second place, so the last motion of another sort lies two places
        // back, and from index 3 on there is one to compare with.
        EXPECT_FALSE(i >= 3 && drawn[i] != SocialIdle && kind(drawn[i]) == kind(drawn[i - 2])) << i;
    }

    HomeIdlePlan still;
    for (float now = 0.0f; now < 200.0f; now += 0.5f) still.Advance(now, true, AnyTake, dice);
    EXPECT_EQ(still.Motion(), SocialIdle) << "nothing begins while the camera is close";
}

TEST(ResultMoods, WinnersOpenWithDifferentCheersAndLosersNeverCheer) {
    const std::set<ImportedMotion> cheers{Victory, VictoryOther, Celebrate, HappyGesture};
    for (std::uint64_t seed = 1; seed < 40; ++seed) {
        SCOPED_TRACE(seed);
        gameplay::DeterministicRandom dice(seed);
        const auto won = ResultMoodPlan::Roll(true, 7, AnyTake, dice),
                   lost = ResultMoodPlan::Roll(false, 7, AnyTake, dice);
        std::set<ImportedMotion> openings;
        for (const auto& plan : won) openings.insert(plan.front().Motion);
        // Equality asks for two things: the winners open with nothing but cheers, and all four
        // cheers occur among them.
        EXPECT_EQ(openings, cheers);
        for (const auto& plan : lost)
            for (const auto& step : plan) EXPECT_FALSE(cheers.contains(step.Motion));
        for (const auto& plan : {won.front(), lost.front()}) {
            // A rolled plan goes round, so At must find a step however late it is asked.
            for (float now = 0.0f; now < 400.0f; now += 0.7f) ASSERT_TRUE(ResultMoodPlan::At(plan, now)) << now;
            // The last step leads back into the second.
            EXPECT_NE(plan.back().Motion, plan[1].Motion);
        }
    }
    EXPECT_FALSE(ResultMoodPlan::At({{SadIdle, 5.0f}}, 6.0f)) << "a plan of one step ends";
}

TEST(MenuPictures, StayFineWhenFramesOnlyWaitForTheDisplay) {
    // Zero stands for a time that is not known. Though it is less than 6, it must not pass for a
    // fast frame.
    const std::vector<float> fast(20, 6.0f), slow(20, 30.0f), unknown(20, 0.0f);
    EXPECT_TRUE(MenuPicture::IsPacedNotLoaded(fast, fast, 48));
    EXPECT_FALSE(MenuPicture::IsPacedNotLoaded(slow, fast, 48));
    EXPECT_FALSE(MenuPicture::IsPacedNotLoaded(fast, slow, 48));
    EXPECT_FALSE(MenuPicture::IsPacedNotLoaded(unknown, unknown, 48));
}

} // namespace
} // namespace presentation
