/*
 * Checks two kinds of reward with limits. Gems are paid once per key, and the profile remembers
 * the keys it has paid. Quick matches give practice bags up to a daily number, as long as there is
 * room for them. A refused bag leaves its reason in the match result.
 */
#include "app/profile/rewards/EarnedGems.h"

#include <gtest/gtest.h>

#include "app/economy/BagRules.h"
#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/rewards/DailyQuickRewardRules.h"

namespace {

using app::DailyQuickRewardRules;
using app::EarnedGems;
using app::ProfileData;

TEST(EarnedGems, PaysOncePerKey) {
    ProfileData profile;
    // A grant of 0 must not use up the key, or the 25 below would never be paid.
    EXPECT_EQ(EarnedGems::Grant(profile, "trophy:local", 0), 0);
    EXPECT_EQ(EarnedGems::Grant(profile, "trophy:local", 25), 25);
    EXPECT_EQ(EarnedGems::Grant(profile, "trophy:local", 25), 0);
    profile.GemGrantIds.push_back("gift-week:3");
    EXPECT_EQ(EarnedGems::PayGiftWeek(profile), 10);
    // Paying the gift week has also removed its old key, so such keys do not pile up in the list.
    EXPECT_EQ(profile.GemGrantIds, (std::vector<std::string>{"trophy:local"}));
    EXPECT_EQ(profile.Gems, 35);
    EXPECT_EQ(profile.GemsEarnedLifetime, 35);

    // The list is now full at 64 keys. A new key cannot be remembered, so it is not paid either.
    profile.GemGrantIds.resize(64);
    EXPECT_EQ(EarnedGems::Grant(profile, "sweep:local", 15), 0);
    // Only 7 more gems fit into a signed 32-bit number, so 10 must throw and not wrap around.
    profile.Gems = 2147483640;
    EXPECT_THROW(EarnedGems::PayRewarded(profile, 10), base::InvalidOperationError);
}

TEST(EarnedGems, ASweepNeedsEveryStarOfALeague) {
    ProfileData profile;
    for (const app::CareerFixture* fixture : app::CareerCatalog::FixturesOf(1))
        profile.FixtureRecords.push_back({.FixtureId = fixture->Id, .Attempts = 1, .Wins = 1, .StarMask = 7});
    EXPECT_TRUE(EarnedGems::Swept(profile, 1));
    EXPECT_FALSE(EarnedGems::Swept(profile, 0));
    // Clearing the highest bit takes one star from one fixture, 7 - 4 = 3, and that is enough to
    // lose the sweep.
    profile.FixtureRecords[5].StarMask = 3;
    EXPECT_FALSE(EarnedGems::Swept(profile, 1));
}

TEST(DailyQuickRewardRules, GivesFourBagsADay) {
    ProfileData profile;
    app::MatchSessionData session;
    session.Mode = app::AppMatchMode::Exhibition;
    session.QuickMatchDrawId = "draw";
    // The session is captured by reference, so later changes to it reach the next match. The
    // return value and the bag id in the result must tell the same story.
    const auto play = [&](const std::string& day) {
        app::MatchResultData result;
        result.Mode = session.Mode;
        result.QuickMatchDrawId = session.QuickMatchDrawId;
        result.DailyDay = session.DailyDay;
        const bool granted = DailyQuickRewardRules::TryGrant(profile, session, result, day);
        EXPECT_EQ(granted, !result.DailyQuickBagId.empty());
        return result;
    };
    for (int i = 0; i < 4; ++i) EXPECT_FALSE(play("2025-03-01").DailyQuickBagId.empty());
    EXPECT_EQ(DailyQuickRewardRules::Remaining(profile, "2025-03-01"), 0);
    // The fifth match of the day is played within this check and is refused because of the daily
    // number.
    EXPECT_TRUE(DailyQuickRewardRules::LimitReached(play("2025-03-01")));
    EXPECT_EQ(profile.BagsGranted, 4);
    EXPECT_EQ(profile.SlotBagsGranted, 0) << "practice bags take no slot";

    // A new day renews the allowance, but yesterday's four bags are still there. The refusal is
    // therefore about room, not about the limit.
    const auto full = play("2025-03-02");
    EXPECT_TRUE(full.PracticeBagsFull);
    EXPECT_FALSE(DailyQuickRewardRules::LimitReached(full));
    profile.Bags.clear();
    EXPECT_FALSE(play("2025-03-02").DailyQuickBagId.empty());
    // The match refused for lack of room was not counted against the day.
    EXPECT_EQ(profile.QuickBagsEarnedToday, 1);

    // A day in the session marks a daily match, which earns no quick bag although its mode is
    // still Exhibition.
    session.DailyDay = "2025-03-02";
    EXPECT_FALSE(DailyQuickRewardRules::Eligible(session));
    EXPECT_THROW(DailyQuickRewardRules::Remaining(profile, "today"), base::InvalidOperationError);
}

} // namespace
