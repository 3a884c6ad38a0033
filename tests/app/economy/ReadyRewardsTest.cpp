/*
 * Checks that one call collects the finished bags and the day's other rewards, and that reminders
 * are planned for bags still running. Hold builds bags at a chosen point of their wait against a
 * fixed Now, so which bags are ready is decided by the test and not by the real clock.
 */
#include "app/economy/ReadyRewardRules.h"

#include <gtest/gtest.h>

#include "app/economy/BagReminders.h"
#include "app/economy/BagRules.h"
#include "base/Clock.h"
#include "base/Errors.h"

namespace {

using app::BagReminders;
using app::BagType;
using app::ProfileData;
using app::ReadyRewardRules;

constexpr std::int64_t Now = 638'000'000'000'000'000;

/// A bag whose clock has `seconds` left to run.
void Hold(ProfileData& profile, const std::string& id, std::int32_t seconds, std::vector<app::BagCardData> cards) {
    app::BagData bag;
    bag.Id = id;
    bag.Type = BagType::Medium;
    bag.Gold = 80;
    bag.DurationSeconds = 3600;
    // Dates the start back by the part already waited: with 1 second left, the bag started 3599
    // seconds before Now.
    bag.UnlockStartedUtcTicks = bag.LastSeenUtcTicks = Now - (3600 - seconds) * base::TicksPerSecond;
    bag.Cards = std::move(cards);
    profile.Bags.push_back(std::move(bag));
}

TEST(ReadyRewards, CollectWhatIsReadyAndNoMore) {
    ProfileData profile;
    profile.Cards = {{"player-1", 2, 3}, {"player-2", 1, 0}};
    Hold(profile, "ready", 0, {{"player-1", 4}, {"player-3", 2}});
    Hold(profile, "soon", 1, {{"player-2", 4}});
    Hold(profile, "ready, too", 0, {{"player-3", 1}});
    // A practice bag has no wait, yet Collect leaves it where it is.
    app::BagRules::Grant(profile, BagType::Practice, {}, 1, {});
    profile.KingBagsOwed = 1;

    const app::ReadyRewardSummary summary = ReadyRewardRules::Collect(profile, "2025-03-01", Now);
    // The two ready bags bring 80 gold each, 160 of the 175, and their player-3 copies are added
    // up: 2 + 1 = 3.
    EXPECT_EQ(summary, (app::ReadyRewardSummary{175, 0, 2, true, {{"player-1", 4}, {"player-3", 3}}}));
    EXPECT_EQ(profile.Credits, 175);
    // Left are the bag with a second to go, the practice bag and the king bag that was owed.
    ASSERT_EQ(profile.Bags.size(), 3u);
    EXPECT_EQ(profile.Bags[2].Type, BagType::King) << "took a free slot and waits";

    const ProfileData before = profile;
    // A second call on the same day must find nothing and change nothing.
    EXPECT_EQ(ReadyRewardRules::Collect(profile, "2025-03-01", Now), app::ReadyRewardSummary());
    EXPECT_EQ(profile, before);
    EXPECT_THROW(ReadyRewardRules::Collect(profile, "today", Now), base::InvalidOperationError);
}

TEST(BagReminders, AnnounceRunningBags) {
    ProfileData profile;
    app::BagRules::Grant(profile, BagType::Big, {}, 1, {});
    EXPECT_FALSE(BagReminders::AnyStarted(profile));
    // Bags with less than 30 seconds to go get no reminder, so "a" is left out and "b" is just in
    // time.
    Hold(profile, "a", 29, {});
    Hold(profile, "b", 30, {});
    EXPECT_TRUE(BagReminders::AnyStarted(profile));
    EXPECT_EQ(BagReminders::Plan(profile, Now),
              (std::vector<app::BagReminder>{
                  {"brimvale.bag.b", 30, "Your Medium Bag is ready", "Gold and player cards are waiting inside."}}));
}

} // namespace
