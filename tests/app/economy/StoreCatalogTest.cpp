/*
 * Checks the store's products, prices and gifts, and that the ids it names lead to designs in the
 * kit and shoe catalogues. Most checks are tables of input and expected value, with inputs placed
 * on both sides of a limit where a price, an index or a bonus changes.
 */
#include "app/economy/StoreCatalog.h"

#include <gtest/gtest.h>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "base/Errors.h"

namespace {

using app::KitCatalog;
using app::KitSource;
using app::ShoeCatalog;
using app::StoreCatalog;

TEST(StoreCatalog, ListsWhatThePlatformSells) {
    EXPECT_EQ(StoreCatalog::ListedGemPacks().size(), 3u);
    EXPECT_EQ(StoreCatalog::ConsumableProductIds(false).size(), 7u);
    EXPECT_EQ(StoreCatalog::ConsumableProductIds(true).size(), 9u);
    // Product ids are matched with regard to case, and an unknown one gives 0 instead of throwing.
    const std::pair<const char*, int> codes[] = {{"com.velbrix.brimvale.gems.pouch", 2},
                                                 {"com.velbrix.brimvale.gold.sack", 13},
                                                 {"com.velbrix.brimvale.starter", 21},
                                                 {"com.velbrix.brimvale.gems.Pouch", 0}};
    for (const auto& [product, code] : codes) EXPECT_EQ(StoreCatalog::ProductCode(product), code) << product;
    EXPECT_EQ(StoreCatalog::FindPack("com.velbrix.brimvale.gems.handful")->Gems, 100);
}

TEST(StoreCatalog, RoundsPrices) {
    for (const auto& [full, price] : {std::pair{600, 470}, {750, 580}, {250, 200}, {1250, 970}, {300, 230}, {450, 350}})
        EXPECT_EQ(StoreCatalog::Discounted(full), price) << full;
    // The price grows with the career stage by 1, 1.5, 2 and 2.5 times 580. A negative stage is
    // treated as the first.
    const std::int32_t king[] = {580, 870, 1160, 1450};
    for (std::int32_t stage = 0; stage < 4; ++stage)
        EXPECT_EQ(StoreCatalog::FindBagOffer(app::BagType::King)->GemsAt(stage), king[stage]);
    EXPECT_EQ(StoreCatalog::FindBagOffer(app::BagType::King)->GemsAt(-3), 580);
    EXPECT_EQ(StoreCatalog::FindBagOffer(app::BagType::Medium), nullptr);
    // Finishing is free up to and including 180 seconds; from 181 on it costs at least one gem.
    for (const auto& [seconds, gems] : {std::pair{180, 0}, {181, 1}, {600, 2}, {1800, 5}, {3600, 9}, {43200, 108}})
        EXPECT_EQ(StoreCatalog::GemFinishPrice(seconds), gems) << seconds;
}

TEST(StoreCatalog, GiftsGrowWithTheStreakAndGoOnForEver) {
    // The ladder has 28 steps. After the last one its second half repeats, so claim 28 goes back
    // to step 14, 41 reaches 27 and 42 starts at 14 again.
    for (const auto& [claimed, index] : {std::pair{27, 27}, {28, 14}, {41, 27}, {42, 14}, {55, 27}, {56, 14}})
        EXPECT_EQ(StoreCatalog::GiftIndex(claimed), index);
    EXPECT_THROW(StoreCatalog::Gift(-1), base::ArgumentOutOfRangeError);
    EXPECT_EQ(StoreCatalog::GiftLadder().size(), 28u);
    EXPECT_EQ(StoreCatalog::Gift(13), (app::GiftStep{40, 20}));
    // A streak of 7 adds nothing yet, 15 adds a fifth (45 becomes 54), and 100 doubles the amount.
    // Nothing stays nothing at any of these.
    const std::tuple<int, int, int> boosted[] = {{15, 8, 17}, {45, 15, 54}, {25, 7, 25}, {45, 100, 90}, {0, 100, 0}};
    for (const auto& [amount, streak, paid] : boosted) EXPECT_EQ(StoreCatalog::Boosted(amount, streak), paid);
}

TEST(StoreCatalog, NamesOnlyDesignsThatExist) {
    for (const std::string& id : StoreCatalog::StarterKitIds()) {
        // Must be an ASSERT, because the next line dereferences the same lookup and an EXPECT
        // would run on into a null pointer.
        ASSERT_NE(KitCatalog::Find(id), nullptr) << id;
        EXPECT_EQ(StoreCatalog::KitOffer(*KitCatalog::Find(id)), std::nullopt) << id;
    }
    // Retired designs are no longer offered but must still be found by id.
    for (const std::string& id : StoreCatalog::RetiredKitIds()) EXPECT_NE(KitCatalog::Find(id), nullptr) << id;
    for (const std::string& id : StoreCatalog::StarterShoeIds()) EXPECT_NE(ShoeCatalog::Find(id), nullptr) << id;
    for (const std::string& id : StoreCatalog::RetiredShoeIds()) EXPECT_NE(ShoeCatalog::Find(id), nullptr) << id;
    // A set without kits would be an offer with nothing in it.
    for (const StoreCatalog::SetOffer& offer : StoreCatalog::SetOffers())
        EXPECT_FALSE(KitCatalog::OfSet(offer.Set).empty());
    // This shoe belongs to a set, and that must not take away its single price.
    EXPECT_EQ(StoreCatalog::ShoeOffer(*ShoeCatalog::Find("studio-twin-spark")), 150) << "sold singly too";
    EXPECT_FALSE(StoreCatalog::Retired(*ShoeCatalog::Find("court")));
    EXPECT_EQ(StoreCatalog::KitOffer(*KitCatalog::Find("harbor")), std::nullopt);
}

} // namespace
