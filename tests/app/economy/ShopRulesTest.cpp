/*
 * Checks the daily card offers and what happens when copies are granted. Offers follow from the
 * profile and the date, so the same day repeats them. Granting fills a stack up to its last useful
 * copy and pays gold for the rest, or throws and leaves the profile untouched.
 */
#include "app/economy/ShopRules.h"

#include <set>

#include <gtest/gtest.h>

#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileData.h"
#include "base/Errors.h"

namespace {

using app::CardCatalog;
using app::ProfileData;
using app::ShopRules;

TEST(ShopRules, OffersThreeCardsADay) {
    ProfileData profile;
    const auto offers = ShopRules::Roll(profile, "2025-03-01");
    ASSERT_EQ(offers.size(), 3u);
    std::set<std::string> cards;
    for (const app::ShopOfferData& offer : offers) {
        cards.insert(offer.CardId);
        // Borrows the offer's own card id, so the check covers the terms whichever cards were
        // drawn.
        EXPECT_EQ(offer, (app::ShopOfferData{offer.CardId, 4, 2, 80, false}));
    }
    EXPECT_EQ(cards.size(), 3u);
    EXPECT_EQ(ShopRules::Roll(profile, "2025-03-01"), offers);
    EXPECT_NE(ShopRules::Seed("a", "2025-03-01"), ShopRules::Seed("a", "2025-03-02"));
}

TEST(ShopRules, PutsTheCardClosestToItsLevelFirst) {
    ProfileData profile;
    // Closeness is not the bare number of copies: player-2 holds 200, but player-1 goes first. The
    // local trophy lifts the cap to 7, without which player-1 at level 6 could not be offered.
    profile.Cards = {{"player-4", 3, 19}, {"player-1", 6, 109}, {"player-2", 5, 200}, {"reception", 1, 0}};
    profile.EarnedTrophyIds = {"local"};
    EXPECT_EQ(ShopRules::Roll(profile, "2025-03-01")[0], (app::ShopOfferData{"player-1", 4, 7, 120, false}));
    EXPECT_EQ(ShopRules::Offer(profile, *CardCatalog::Find("player-4")).GoldPrice, 100);
    profile.Cards[1].Level = 7;
    EXPECT_FALSE(ShopRules::Offerable(profile, *CardCatalog::Find("player-1"))) << "at its cap";
    EXPECT_EQ(ShopRules::ClosestToDone(profile)->Id, "player-4");
    EXPECT_EQ(ShopRules::CheapestReadyUpgradeGold(profile), 1500);
    // With no upgrade ready the result is the largest 32-bit integer.
    EXPECT_EQ(ShopRules::CheapestReadyUpgradeGold({}), 2147483647);
}

TEST(ShopRules, CopiesBeyondTheLastLevelAreGold) {
    ProfileData profile;
    const app::CardDefinition& precision = *CardCatalog::Find("precision");
    ShopRules::GrantCopies(profile, precision, 4);
    // The first copy makes the card level 1, which leaves 3 of the 4 in hand.
    EXPECT_EQ(profile.Cards, (std::vector<app::CardStackData>{{"precision", 1, 3}}));
    EXPECT_EQ(profile.Training.Precision, 1);
    profile.Cards[0] = {"precision", 2, 2};
    ShopRules::GrantCopies(profile, precision, 4);
    EXPECT_EQ(profile.Cards[0].Copies, 4);
    // Two copies fill the stack to 4 and the other two pay 5 gold each.
    EXPECT_EQ(profile.Credits, 10);
    EXPECT_THROW(ShopRules::GrantCopies(profile, precision, 2000000000), base::InvalidOperationError);

    profile.Credits = 2147483647;
    const ProfileData before = profile;
    // Seven of the 8 copies are useful and one turns into 5 gold, which no longer fits the full
    // balance. The throw must come before the stack is touched.
    EXPECT_THROW(ShopRules::GrantCopies(profile, *CardCatalog::Find("reception"), 8), base::InvalidOperationError);
    EXPECT_EQ(profile, before);
}

} // namespace
