/*
 * Checks the figures and texts that StoreShelf derives for the store's display: value comparisons,
 * the gift calendar, card progress, ways to earn more and what an amount can buy. The functions
 * are static and work from their arguments and the catalogue, so the tests need no service and
 * call them in any order. Many rows sit right at a threshold, where one unit more or less changes
 * the wording.
 */
#include "app/economy/StoreShelf.h"

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "base/Errors.h"

namespace {

using app::ProfileData;
using app::StoreCatalog;
using app::StoreShelf;

TEST(StoreShelf, ComparesValues) {
    // Surrounding spaces and a missing dollar sign are tolerated, and text without a number gives
    // 0 instead of an error.
    for (const auto& [price, dollars] :
         {std::pair{" $19.99 ", 19.99}, {"$4.99", 4.99}, {"3", 3.0}, {"", 0.0}, {"$", 0.0}, {"$free", 0.0}})
        EXPECT_EQ(StoreShelf::ReferenceDollars(price), dollars) << price;
    EXPECT_EQ(StoreShelf::ValuePercent(500, 4.99, 500, 4.99), 0);
    // Compares amount per dollar with that of a reference pack: 1250 / 9.99 is about 125.1 and 500
    // / 4.99 about 100.2, so the pack gives 25 percent more.
    EXPECT_EQ(StoreShelf::ValuePercent(1250, 9.99, 500, 4.99), 25);
    EXPECT_EQ(StoreShelf::ValuePercent(12000, 19.99, 1200, 2.99), 50);
    // A price of 0, which is also what an unreadable price parses to, gives 0 and not a division
    // by zero.
    EXPECT_EQ(StoreShelf::ValuePercent(1, 0, 1, 1), 0);
    EXPECT_EQ(StoreShelf::ValueTag(0), "");
    EXPECT_EQ(StoreShelf::ValueTag(99), "+99%");
    // 150 percent more means 2.5 times as much, so large gains are shown as a multiple and small
    // ones as a percentage.
    EXPECT_EQ(StoreShelf::ValueTag(150), "2.5× value");
    EXPECT_DOUBLE_EQ(StoreShelf::TrophyOfferValue(StoreCatalog::TrophyOffers()[2]), 2.2);
    EXPECT_NEAR(StoreShelf::StarterValue(), 3.1, 0.05);
}

TEST(StoreShelf, ShowsTheGiftWeek) {
    const auto fresh = StoreShelf::GiftWeek(0, true, 1);
    ASSERT_EQ(fresh.size(), 7u);
    EXPECT_EQ(fresh[0], (StoreShelf::GiftDay{0, 15, 0, false, true}));
    EXPECT_EQ(fresh[6], (StoreShelf::GiftDay{6, 25, 10, false, false}));
    // With seven gifts claimed and none ready, the finished week stays on show. Once the eighth is
    // ready, the call below moves on to the days with index 7 to 13.
    EXPECT_EQ(StoreShelf::GiftWeek(7, false, 7)[6], (StoreShelf::GiftDay{6, 25, 10, true, false}));
    const auto second = StoreShelf::GiftWeek(7, true, 8);
    EXPECT_EQ(second[0], (StoreShelf::GiftDay{7, 0, 11, false, true}));
    EXPECT_EQ(second[6], (StoreShelf::GiftDay{13, 44, 32, false, false}));
    EXPECT_THROW(StoreShelf::GiftWeek(-1, true, 1), base::ArgumentOutOfRangeError);

    // The third gift is the first with gems. If today's can still be claimed it is two days off,
    // otherwise the first claim waits until tomorrow and it is three.
    EXPECT_EQ(StoreShelf::NextGemGift(0, true), (StoreShelf::GemGift{2, 10}));
    EXPECT_EQ(StoreShelf::NextGemGift(0, false), (StoreShelf::GemGift{3, 10}));
}

TEST(StoreShelf, ShowsWhatAnOfferDoesForItsCard) {
    using enum StoreShelf::PickState;
    ProfileData profile;
    profile.Cards = {{"player-1", 1, 0}, {"player-2", 1, 3}, {"player-3", 5, 9}};
    // Four copies are offered. Player-1 goes from 0 to 4 of the 5 needed for level 2, while
    // player-2 goes from 3 to 7 and passes them. Player-3 counts as full despite its 9 copies, and
    // so does a card id that does not exist.
    const std::pair<const char*, StoreShelf::PickProgress> cards[] = {{"nobody", {0, 0, 0, 0, Full}},
                                                                      {"player-0", {0, 0, 0, 1, NewCard}},
                                                                      {"player-1", {0, 4, 5, 2, Progress}},
                                                                      {"player-2", {3, 7, 5, 2, LevelUp}},
                                                                      {"player-3", {0, 0, 0, 5, Full}}};
    for (const auto& [card, progress] : cards)
        EXPECT_EQ(StoreShelf::Progress(profile, {card, 4, 2, 80, false}), progress) << card;
}

TEST(StoreShelf, KnowsWaysToEarnMore) {
    using Routes = std::vector<StoreShelf::Route>;
    ProfileData profile;
    // The local trophy has paid its gems, so the route names the next league, where one of six
    // rivals is already beaten.
    profile.GemGrantIds = {"trophy:local"};
    profile.ClearedFixtureIds = {"regional-01"};
    EXPECT_EQ(StoreShelf::GemRoutes(profile, true),
              (Routes{{"gift", "Daily Gift", "Gems in 2 days", 10},
                      {"trophy", "Win the Regional League", "5 of 6 rivals left to beat", 25}}));
    // With the gems of these three trophies taken, the daily gift is the one route left.
    profile.GemGrantIds = {"trophy:local", "trophy:regional", "trophy:national"};
    EXPECT_EQ(StoreShelf::GemRoutes(profile, true).size(), 1u);

    // The third gift pays gems, so the next gold is in the fourth: tomorrow if the third is ready
    // today, a day later if it is not.
    profile.DailyGiftsClaimed = 2;
    for (const auto& [ready, note] : {std::pair{true, "Gold tomorrow"}, {false, "Gold in 2 days"}})
        EXPECT_EQ(StoreShelf::GoldRoutes(profile, ready),
                  (Routes{{"trophy", "Win a match", "Every win pays gold", 60}, {"gift", "Daily Gift", note, 20}}));

    EXPECT_EQ(StoreShelf::GemPackFor(600).DisplayName, "Locker");
    EXPECT_EQ(StoreShelf::GemPackFor(5000).DisplayName, "Club Vault");
    EXPECT_EQ(StoreShelf::GoldPackFor(1).DisplayName, "Stack");
}

TEST(StoreShelf, TellsWhatAnAmountIsWorth) {
    // 99 does not reach the cheapest upgrade and gives no text. 14000 is the full cost of one
    // player up to level 9, and one coin less falls back to counting upgrades.
    const std::pair<std::int32_t, const char*> gold[] = {{0, ""},
                                                         {99, ""},
                                                         {250, "Pays for one upgrade to level 3"},
                                                         {13999, "Pays for two upgrades to level 9"},
                                                         {14000, "Takes a player all the way to level 9"}};
    for (const auto& [amount, text] : gold) EXPECT_EQ(StoreShelf::GoldWorth(amount), text) << amount;

    const StoreShelf::LookShelf shelf = StoreShelf::LookShelfGems();
    EXPECT_EQ(shelf.SetGems, 2220);
    // A pair of shoes costs 150, so 349 gems give two pairs, rounded down, and 2220 + 150 = 2370
    // gives all sets and one pair.
    EXPECT_EQ(shelf.Gems, 2220 + 150 * shelf.Pairs);
    const std::pair<std::int32_t, const char*> gems[] = {{0, ""},
                                                         {349, "Pairs of shoes it buys: two"},
                                                         {350, "Buys a whole set"},
                                                         {2219, "Buys six whole sets"},
                                                         {2220, "Buys all six sets"},
                                                         {2370, "Buys all six sets and one pair of shoes"},
                                                         {shelf.Gems, "Buys every set and every pair of shoes"}};
    for (const auto& [amount, text] : gems) EXPECT_EQ(StoreShelf::GemWorth(amount), text) << amount;
    EXPECT_EQ(StoreShelf::InDays(0) + StoreShelf::InDays(1) + StoreShelf::InDays(4), "TodayTomorrowIn 4 days");
}

} // namespace
