/*
 * Checks how a player's timing level is found and what it does to the reaction times of a match. A
 * level chosen in the preferences is used if there is one; otherwise it follows from cleared
 * leagues, the career fixture or the older switches. Start writes the level and a game speed into
 * the session, from which the level is read back. The level then goes into the tuning together
 * with a share that restarts reduce and player cards partly restore. The last test covers the
 * limit on training skips.
 */
#include "app/profile/matches/TimingLevels.h"

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "app/profile/TrainingSkips.h"
#include "app/profile/career/CareerCatalog.h"
#include "gameplay/core/GameplayTuning.h"

namespace {

using app::AppMatchMode;
using app::ProfileData;
using app::TimingLevel;
using app::TimingLevels;

ProfileData WithLeagues(int complete) {
    ProfileData profile;
    // A league is six fixtures in catalogue order, so 3 leagues clear the first 18; the catalogue
    // must hold at least that many.
    for (int i = 0; i < complete * 6; ++i)
        profile.ClearedFixtureIds.push_back(app::CareerCatalog::Fixtures()[static_cast<std::size_t>(i)].Id);
    return profile;
}

TEST(TimingLevels, ReadsExactNames) {
    // An empty id means no choice and is no error; other text must match a name to the letter.
    EXPECT_EQ(TimingLevels::Parse(""), std::nullopt);
    EXPECT_EQ(TimingLevels::Parse("Sharp"), TimingLevel::Sharp);
    for (const char* id : {"sharp", "2", " Sharp"})
        EXPECT_THROW(TimingLevels::Parse(id), base::InvalidOperationError) << id;
}

TEST(TimingLevels, FollowsTheChoiceThenTheProgress) {
    for (const auto& [complete, level] : {std::pair{0, TimingLevel::Relaxed},
                                          {1, TimingLevel::Standard},
                                          {2, TimingLevel::Standard},
                                          {3, TimingLevel::Sharp}})
        EXPECT_EQ(TimingLevels::Of(WithLeagues(complete), AppMatchMode::Exhibition, ""), level);
    // In the career the fixture decides: three leagues give Sharp in an exhibition, yet
    // regional-01 is played at Standard.
    EXPECT_EQ(TimingLevels::Of(WithLeagues(3), AppMatchMode::Career, "regional-01"), TimingLevel::Standard);

    ProfileData profile;
    // With no level chosen, both switches off give Sharp even before any league is cleared.
    profile.Preferences.RelaxedTiming = profile.Preferences.DecisionSlowdown = false;
    EXPECT_EQ(TimingLevels::Of(profile, AppMatchMode::Tutorial, ""), TimingLevel::Sharp);
    // Choose also switches RelaxedTiming back on, and Of then returns the stored level.
    TimingLevels::Choose(profile.Preferences, TimingLevel::Standard);
    EXPECT_TRUE(profile.Preferences.RelaxedTiming);
    EXPECT_EQ(TimingLevels::Of(profile, AppMatchMode::Tutorial, ""), TimingLevel::Standard);
    // Choosing nothing stores the empty id, which Parse reads as no choice.
    TimingLevels::Choose(profile.Preferences, std::nullopt);
    EXPECT_EQ(profile.Preferences.TimingLevelId, "");
}

TEST(TimingLevels, WritesItselfIntoTheSession) {
    app::MatchSessionData session;
    TimingLevels::Start(session, ProfileData(), AppMatchMode::Career, "local-01", 0.9f);
    EXPECT_EQ(session.TimingLevelId, "Relaxed");
    // Relaxed caps the speed at 0.8 and does not scale it: 0.9 is lowered, while 0.7 below stays
    // as it is.
    EXPECT_EQ(session.GameSpeed, 0.8f);
    EXPECT_EQ(TimingLevels::Of(session), TimingLevel::Relaxed);
    EXPECT_EQ(TimingLevels::Pace(TimingLevel::Relaxed, 0.7f), 0.7f);
}

TEST(TimingLevels, GivesEachLevelItsTime) {
    struct Case {
        std::optional<TimingLevel> Level;
        float Share, GiveBack;
        float Slow, Fast, Dive, Orange, Late, Ring, Decision, Action;
    };
    // Share is held between 0.5 and 1 before GiveBack is added, and the sum stops at 1. So 0.3
    // with 0.05 gives 0.55, and Standard's 1.0, 0.9 and 0.8 become 0.55, 0.495 and 0.44. Ring is
    // then 1 / 0.55. Sharp keeps its budgets, but its slowdowns weaken too: at half the share, 0.6
    // goes halfway to 1 and becomes 0.8.
    const Case cases[] = {
        {TimingLevel::Relaxed, 1.0f, 0.1f, 1.3f, 1.2f, 1.0f, 0.2f, 0.1f, 1.0f, 0.6f, 0.7f},
        {TimingLevel::Standard, 1.2f, 0.0f, 1.0f, 0.9f, 0.8f, 0.2f, 0.1f, 1.0f, 0.6f, 0.7f},
        {std::nullopt, 1.0f, 0.0f, 1.0f, 0.9f, 0.8f, 0.2f, 0.1f, 1.0f, 0.6f, 0.7f},
        {TimingLevel::Sharp, 1.0f, 0.0f, 0.5f, 0.45f, 0.4f, 0.1f, 0.05f, 1.0f, 0.6f, 0.7f},
        // After restarts.
        {TimingLevel::Standard, 0.3f, 0.05f, 0.55f, 0.495f, 0.44f, 0.58f / 3, 0.29f / 3, 1 / 0.55f, 0.8f, 0.85f},
        {TimingLevel::Sharp, 0.5f, 0.05f, 0.5f, 0.45f, 0.4f, 0.1f, 0.05f, 1.0f, 0.8f, 0.85f},
        {TimingLevel::Relaxed, 0.5f, 0.0f, 0.65f, 0.6f, 0.5f, 0.2f, 0.1f, 2.0f, 0.75f, 0.75f},
    };
    for (const Case& c : cases) {
        // Each case needs a fresh tuning, since the call rewrites the slowdown scales that it
        // starts from.
        gameplay::GameplayTuning tuning;
        tuning.UserDigsNeedTap = true;
        tuning.DecisionSlowdownScale = 0.6f;
        tuning.ActionSlowdownScale = 0.7f;
        TimingLevels::ApplyReactionBudgetsGiven(tuning, c.Level, c.Share, c.GiveBack);
        EXPECT_FLOAT_EQ(tuning.UserReactionSecondsSlowBall, c.Slow);
        EXPECT_FLOAT_EQ(tuning.UserReactionSecondsFastBall, c.Fast);
        EXPECT_FLOAT_EQ(tuning.UserReactionSecondsDive, c.Dive);
        EXPECT_FLOAT_EQ(tuning.UserOrangePassRoom, c.Orange);
        EXPECT_FLOAT_EQ(tuning.UserLatePassRoom, c.Late);
        EXPECT_FLOAT_EQ(tuning.UserRingShowsBudgets, c.Ring);
        // Sharp opens its ring at the budget even though its Ring stays at 1.
        EXPECT_EQ(tuning.UserRingOpensAtBudget, c.Ring > 1.0f || c.Level == TimingLevel::Sharp);
        EXPECT_FLOAT_EQ(tuning.DecisionSlowdownScale, c.Decision);
        EXPECT_FLOAT_EQ(tuning.ActionSlowdownScale, c.Action);
    }
}

TEST(TimingLevels, PlayerCardsGiveTimeBack) {
    // Progress is held between 0 and 1 and adds up to 0.05, so half of it gives 0.525.
    for (const auto& [progress, share] : {std::pair{-1.0f, 0.5f}, {0.5f, 0.525f}, {2.0f, 0.55f}})
        EXPECT_FLOAT_EQ(TimingLevels::RestartShare(TimingLevel::Standard, 0.5f, progress), share);
    gameplay::GameplayTuning tuning;
    tuning.UserDigsNeedTap = true;
    // The same share inside the full call: 0.8 * (0.5 + 0.05) = 0.44.
    TimingLevels::ApplyReactionBudgets(tuning, TimingLevel::Standard, 0.5f, 1.0f);
    EXPECT_FLOAT_EQ(tuning.UserReactionSecondsDive, 0.44f);
}

TEST(TrainingSkips, TheThirdSkipIsTheLast) {
    ProfileData profile;
    EXPECT_FALSE(app::TrainingSkips::Record(profile));
    EXPECT_FALSE(app::TrainingSkips::Record(profile));
    EXPECT_TRUE(app::TrainingSkips::Record(profile));
    // A fourth call neither reports the limit again nor raises the count, so true comes exactly
    // once.
    EXPECT_FALSE(app::TrainingSkips::Record(profile));
    EXPECT_EQ(profile.TrainingSkipCount, 3);
}

} // namespace
