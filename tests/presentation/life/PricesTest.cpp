/*
 * Buys things in the store and the club through the screen and checks that the price shown is the
 * price paid. A table of sales gives the way to each key and the save fields the purchase may
 * change. The parameterised tests build several customers from one sale, with different wallets,
 * and compare their save files. The last two tests cover the bar for a look that is tried on and
 * the products sold for real money.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/economy/StoreCatalog.h"
#include "engine/menu/Button.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tests/presentation/life/Life.h"
#include "tests/presentation/services/ScriptedPhone.h"

namespace presentation {
namespace {

using namespace std::chrono_literals;
using app::ProfileData;
using app::StoreCatalog;

constexpr int Plenty = 50'000;

/// Something with a price, and the way to the key that buys it.
struct Sale {
    const char* Name;
    const char* Way;
    const char* Key;
    /// What the save file changes, apart from the wallet.
    std::string Goods;
    bool IsForGold = false;
    // Runs before the wallet is set, so money that it earns does not count.
    MenuProgram::Change Club = {};
    /// In place of the key when the wallet is short.
    const char* ShortKey = Key;

    friend void PrintTo(const Sale& sale, std::ostream* out) { *out << sale.Name; }
};

void HoldUpgradableCard(ProfileData& club) {
    club.Cards = {{"player-1", 3, 60}};
    app::CardStacks::ApplyTeamCard(club, *app::CardCatalog::Find("player-1"), 3);
}
void WinLeague(ProfileData& club) {
    for (const app::CareerFixture* fixture : app::CareerCatalog::FixturesOf(0)) played::Career(club, fixture->Id);
    app::ProfileLifecycle::AcknowledgeResult(club);
}

// Field names as ForEachField gives them, split at spaces. Credits stands here although bags are
// paid in gems, since a bag brings gold. InSets ends in a space so that more names can be appended
// directly; InBags does not.
const std::string InBags = "Cards Credits BagsBought LastOpenedBagId LastOpenedBagGold";
const std::string InSets = "OwnedKitIds EquippedKitId OwnedShoeIds EquippedShoeId ";
const std::string InWeeksLook = InSets + "OwnedLookIds EquippedCourtId EquippedBallId WeeklyLookBoughtWeek";

const std::vector<Sale>& Sales() {
    static const std::vector<Sale> sales{
        {"SmallBag", "tab-Store", "store-buy-bag-Small", InBags},
        {"KingBagFromTheOdds", "tab-Store store-bag-odds-King", "store-odds-buy", InBags},
        {"TrophyOffer", "tab-Store", "store-buy-trophy", InBags + " TrophyOffersTaken", false, WinLeague},
        {"Pick", "tab-Store", "store-buy-0", "Cards ShopOffers", true},
        {"WeeksLook", "tab-Store", "store-set-buy-*", InWeeksLook},
        {"WeeksLookInItsSheet", "tab-Store @store-set-*", "store-weekly-buy", InWeeksLook},
        {"SetOfTheWeek", "tab-Store", "store-week-set-buy-*", InSets + "WeeklySetBoughtWeek"},
        {"SetOfTheWeekInItsSheet", "tab-Store @store-week-set-*", "store-week-set-get", InSets + "WeeklySetBoughtWeek"},
        {"Kit",
         "tab-Club open-kit club-chip-All kit-safari-tiger-rush",
         "kit-preview-buy",
         "OwnedKitIds EquippedKitId",
         false,
         {},
         "kit-preview-gems"},
        {"Shoes",
         "tab-Club open-shoes club-chip-All shoe-safari-tiger-rush",
         "kit-preview-buy",
         "OwnedShoeIds EquippedShoeId",
         false,
         {},
         "kit-preview-gems"},
        {"Court",
         "tab-Club open-court look-midnight-court",
         "kit-preview-buy",
         "OwnedLookIds EquippedCourtId",
         false,
         {},
         "kit-preview-gems"},
        {"Upgrade", "tab-Club open-athlete-2", "upgrade-card", "Cards", true, HoldUpgradableCard},
    };
    return sales;
}

/// A club with so much to spend stands before the key.
struct Customer : Life {
    // The lambda reads the parameter, not What, because Life is built before What is bound. The
    // wallet that is not used is emptied, and the fixed ProfileId keeps two customers of one sale
    // comparable. What is a reference, so the sale must outlive the customer.
    Customer(const Sale& sale, int wallet)
        : Life([&](ProfileData& club) {
              if (sale.Club) sale.Club(club);
              club.ProfileId = "customer";
              club.Gems = club.Credits = 0;
              (sale.IsForGold ? club.Credits : club.Gems) = wallet;
          }),
          What(sale) {
        Tap(sale.Way);
        Game.Frames(5);
    }

    const Sale& What;

    int Wallet() { return What.IsForGold ? Game.Saved().Credits : Game.Saved().Gems; }
    // Falls back to ShortKey when the usual key is not on the screen, as in the kit preview with
    // too few gems. Where a sale names no ShortKey, both are the same.
    std::string Key() const { return Named(Sees(Named(What.Key)) ? What.Key : What.ShortKey); }
    int Price() const {
        const bool isApart = Sees("upgrade-cost");
        std::string digits = isApart ? Game.Hand.Read("upgrade-cost")
                                     : Game.Hand.Find(Key()).Find<engine::menu::Label>(".price-amount")->Text();
        // Drops separators and signs, so "1,200" reads as 1200. A label without a digit makes stoi
        // throw, which fails the test.
        std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
        return std::stoi(digits);
    }
};

/// The fields in which two save files differ, without what follows from others.
std::vector<std::string> Changes(const ProfileData& before, const ProfileData& after) {
    std::vector<std::string> changes;
    ProfileData::ForEachField([&](const char* name, auto field) {
        if (!(before.*field == after.*field)) changes.emplace_back(name);
    });
    std::erase(changes, "Training");
    return changes;
}

std::vector<std::string> Words(const std::string& text) {
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}

class EveryPrice : public testing::TestWithParam<Sale> {};

// GoogleTest takes letters, digits and underscores in these names and wants them unique, which
// binds the Name of each sale.
INSTANTIATE_TEST_SUITE_P(Of, EveryPrice, testing::ValuesIn(Sales()),
                         [](const auto& sale) { return std::string(sale.param.Name); });

TEST_P(EveryPrice, IsWhatIsPaidWithExactlyEnoughAndNothingIsSoldForLess) {
    const Sale& sale = GetParam();
    // The first customer just reads the price. At 120, say, the second then comes with 120 and
    // must end at 0, and the third with 119 and must leave with an unchanged save file.
    const int price = Customer(sale, Plenty).Price();
    ASSERT_GT(price, 0);
    {
        Customer exact(sale, price);
        const ProfileData before = exact.Game.Club();
        EXPECT_EQ(exact.Price(), price);
        exact.Tap(sale.Key);
        EXPECT_EQ(exact.Wallet(), 0);
        std::vector<std::string> expected = Words(sale.Goods);
        // Revision and the wallet that pays change with each purchase, so the table leaves them
        // out. The match is exact: a further changed field fails as much as a missing one.
        expected.insert(expected.end(), {"Revision", sale.IsForGold ? "Credits" : "Gems"});
        EXPECT_THAT(Changes(before, exact.Game.Saved()), testing::UnorderedElementsAreArray(expected));
    }
    Customer poor(sale, price - 1);
    const ProfileData untouched = poor.Game.Saved();
    EXPECT_EQ(poor.Price(), price);
    poor.Tap(poor.Key());
    EXPECT_EQ(poor.Game.Saved(), untouched);
    EXPECT_TRUE(poor.Sees("store-short-sheet"));
    EXPECT_FALSE(poor.Sees("store-short-buy-item"));
}

TEST_P(EveryPrice, HoldsWhenMondayComesUnderTheFinger) {
    const Sale& sale = GetParam();
    // What lies in a bag is drawn when it is bought.
    const bool isDrawn = sale.Goods.starts_with(InBags);
    // Cards from bags are replaced by an empty list on both sides, as two customers may draw
    // different ones; the rest of the goods is still compared.
    const auto goods = [isDrawn](const ProfileData& club) {
        return std::tuple(club.OwnedKitIds, club.OwnedShoeIds, club.OwnedLookIds,
                          isDrawn ? decltype(club.Cards){} : club.Cards);
    };
    int price = 0;
    // Called on the spot: a customer who buys in time gives the goods to expect and, on the side,
    // fills in price.
    const auto wanted = [&] {
        Customer timely(sale, Plenty);
        price = timely.Price();
        timely.Tap(sale.Key);
        return goods(timely.Game.Saved());
    }();

    Customer late(sale, Plenty);
    const auto before = goods(late.Game.Saved());
    const engine::Vec2 key = late.Game.Hand.Reach(late.Key());
    // The place of the key is taken before two days pass, and no frames are asked for in between,
    // so the finger comes down where the old offer was shown. Two outcomes are right: the old
    // goods at the old price, or no sale at all.
    late.Game.Clock.Pass(48h);
    late.Game.Hand.TapAt(key);
    if (late.Wallet() < Plenty) {
        EXPECT_EQ(late.Wallet(), Plenty - price);
        EXPECT_EQ(goods(late.Game.Saved()), wanted);
        return;
    }
    // What was shown is not sold any more; what is shown now has its own price.
    EXPECT_EQ(goods(late.Game.Saved()), before);
    // Gives the screen time to show the new offer, whose price is then read afresh and must be
    // what is paid.
    late.Game.Frames(10);
    const int newPrice = late.Price();
    late.Tap(sale.Key);
    EXPECT_EQ(late.Wallet(), Plenty - newPrice);
}

TEST(TheBarOfTheTriedLook, SellsWhatItShowsAndNothingOnceTheWeekIsOver) {
    // The case without delay proves that the tap does buy; otherwise the unchanged gems after 48
    // hours would show nothing.
    for (const auto late : {0h, 48h}) {
        Life life([](ProfileData& club) { club.Gems = Plenty; });
        life.Tap("tab-Store @store-set-* store-weekly-try");
        life.Game.Frames(10);
        auto& key = *life.Game.Hand.Find("kit-preview-bar").Find<engine::menu::Button>();
        const int price = std::stoi(key.Find<engine::menu::Label>(".price-amount")->Text());
        const engine::Vec2 place = life.Game.Hand.Reach(key);
        life.Game.Clock.Pass(late);
        life.Game.Hand.TapAt(place);
        EXPECT_EQ(life.Game.Saved().Gems, late > 0h ? Plenty : Plenty - price);
    }
}

TEST(MoneyPrices, AreThoseOfThePhonesStore) {
    struct Product {
        std::string Id, Key;
        int Gems, Gold;
    };
    std::vector<Product> products;
    for (const app::GemPack& pack : StoreCatalog::ListedGemPacks())
        products.push_back({pack.ProductId, "store-buy-gems-" + pack.ProductId, pack.Gems, 0});
    for (const app::GoldPack& pack : StoreCatalog::GoldPacks())
        products.push_back({pack.ProductId, "store-buy-gold-" + pack.ProductId, 0, pack.Gold});
    const app::StarterPack& starter = StoreCatalog::Starter();
    products.push_back({starter.ProductId, "store-buy-starter", starter.Gems, starter.Gold});

    // Phone, store and bridge are declared before Life, so they are in place when the program
    // starts and are destroyed after it.
    const AndroidPhone phone;
    ScriptedStore store;
    const BillingBridges::StandIn selling{store};
    Life life;
    MenuProgram& game = life.Game;
    // An invented price made from the goods themselves: a pack of 500 gems costs "500 ¥". A label
    // that showed a price from elsewhere would not match.
    const auto priceOf = [](const Product& product) { return std::to_string(product.Gems + product.Gold) + " ¥"; };
    for (const Product& product : products)
        store.Say("\"kind\":\"gemprice\",\"price\":\"" + priceOf(product) + "\",\"productId\":\"" + product.Id + "\"");
    store.Say("\"kind\":\"state\",\"state\":\"Available\"");
    game.Frames(3);
    life.Tap("tab-Store");
    for (const Product& product : products) {
        SCOPED_TRACE(product.Id);
        const ProfileData before = game.Saved();
        EXPECT_EQ(game.Hand.Read(product.Key), priceOf(product));
        life.Tap(product.Key);
        ASSERT_FALSE(store.Purchased.empty());
        EXPECT_EQ(store.Purchased.back(), product.Id);
        // The tap merely asks the store for the product; the payment is reported separately, with
        // an order name of its own for each product, and the gems and gold are counted after that.
        store.Pay("order of " + product.Id, product.Id);
        game.Frames(5);
        EXPECT_EQ(game.Saved().Gems - before.Gems, product.Gems);
        EXPECT_EQ(game.Saved().Credits - before.Credits, product.Gold);
    }
    EXPECT_FALSE(life.Sees("store-buy-starter")) << "once only";
}

} // namespace
} // namespace presentation
