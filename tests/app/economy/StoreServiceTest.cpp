/*
 * Drives StoreService through its paid and free paths: crediting purchases, daily gifts, the daily
 * card shop, sets and single designs, bags, trophy offers and gem exchanges. The tests share one
 * service object, and the state they check sits in the ProfileData each of them builds and passes
 * in. Within a test the steps build on the profile the earlier steps left behind, so balances and
 * refusals depend on their order. Refusal texts are checked next to the TryBuy calls, because a
 * caller sees the text while the purchase itself only reports true or false.
 */
#include "app/economy/StoreService.h"

#include <gtest/gtest.h>

#include "app/catalogues/ClubLooks.h"
#include "app/economy/BagRules.h"
#include "base/Clock.h"
#include "base/Errors.h"
#include "base/LocalDay.h"

namespace {

using app::BagType;
using app::KitSet;
using app::ProfileData;
using app::StoreService;

const std::string Day = "2025-03-01";
// A fixed number of ticks, so that bag timers and the roll seeded from it come out the same on
// each run.
constexpr std::int64_t Now = 638'000'000'000'000'000;

StoreService Store;

// Starting from 5000 lets a test read a price off the balance: a whole set at 350 leaves 4650.
ProfileData Rich() {
    ProfileData profile;
    profile.Gems = 5000;
    return profile;
}

TEST(StoreService, CreditsEachTransactionOnce) {
    const struct {
        std::string Product;
        std::int32_t Gems, Gold;
    } products[] = {{"gems.pouch", 330, 0}, {"gold.pile", 0, 3750}, {"starter", 800, 3000}};
    for (const auto& row : products) {
        ProfileData profile;
        const std::string product = "com.velbrix.brimvale." + row.Product;
        EXPECT_TRUE(Store.CreditGemPurchase(profile, "t1", product, Day));
        // The same transaction id again is refused with false, and the exact totals below show
        // that it added nothing, neither to the balances nor to the ledger.
        EXPECT_FALSE(Store.CreditGemPurchase(profile, "t1", product, Day));
        EXPECT_EQ(profile.Gems, row.Gems);
        EXPECT_EQ(profile.GemsPurchasedLifetime, row.Gems);
        EXPECT_EQ(profile.Credits, row.Gold);
        EXPECT_EQ(profile.PurchasesLifetime, 1);
        EXPECT_EQ(profile.GemLedger, (std::vector<app::GemPurchaseData>{{"t1", product, Day, row.Gems, row.Gold}}));
        // The starter product carries designs as well as currency: its row ends with two more kits
        // and five more shoes than the plain packs.
        EXPECT_EQ(profile.OwnedKitIds.size(), row.Product == "starter" ? 4u : 2u);
        EXPECT_EQ(profile.OwnedShoeIds.size(), row.Product == "starter" ? 5u : 0u);

        // With t1 this makes 129 purchases. The ledger keeps the newest 128, so t1 falls out and
        // t2 becomes its first entry.
        for (int i = 2; i <= 129; ++i) Store.CreditGemPurchase(profile, "t" + std::to_string(i), product, Day);
        EXPECT_EQ(profile.GemLedger.size(), 128u);
        EXPECT_EQ(profile.GemLedger.front().TransactionId, "t2");
        // An unknown product is an ordinary refusal that returns false, while a blank transaction
        // id or a malformed day is a caller's mistake and throws.
        EXPECT_FALSE(Store.CreditGemPurchase(profile, "t130", "unknown", Day));
        EXPECT_THROW(Store.CreditGemPurchase(profile, " ", product, Day), base::ArgumentError);
        EXPECT_THROW(Store.CreditGemPurchase(profile, "t130", product, "today"), base::InvalidOperationError);
        // The ledger has dropped an entry by now, so validation must accept a profile whose ledger
        // no longer lists each purchase it was credited with.
        EXPECT_NO_THROW(profile.Validate());
    }
}

// Two copies of one club drift apart. CreditPurchasesOf takes the copy to read from first and the
// club to credit second, and returns whether it credited anything. The risk is a purchase that was
// already credited but has since left the ledger: looking up its id finds nothing, yet it must not
// be paid again.
TEST(StoreService, CreditsPurchasesOfALeftClubOnceThoughTheLedgerForgetsItsBeginning) {
    ProfileData phone;
    std::string day = Day;
    // Each purchase moves the day on by one, so entries normally carry rising days, until the test
    // resets the day further down.
    const auto buy = [&](ProfileData& club, const std::string& id) {
        Store.CreditGemPurchase(club, id, "com.velbrix.brimvale.gems.pouch", day);
        day = base::LocalDay::Next(day);
    };
    for (int i = 0; i < 5; ++i) buy(phone, std::to_string(i));
    ProfileData tablet = phone;
    buy(tablet, "on the tablet");
    for (int i = 5; i < 10; ++i) buy(phone, std::to_string(i));
    // This copy lacks the tablet's purchase but holds nothing that the phone does not know.
    const ProfileData before = phone;
    EXPECT_TRUE(Store.CreditPurchasesOf(tablet, phone));
    // The phone ends with 10 + 1 + 140 = 151 purchases against 128 places, so the shared ones and
    // the tablet's own drop out of its ledger on the way. Checking after each purchase covers the
    // moment at which each of them disappears.
    for (int i = 10; i < 150; ++i) {
        buy(phone, std::to_string(i));
        EXPECT_FALSE(Store.CreditPurchasesOf(before, phone) || Store.CreditPurchasesOf(tablet, phone)) << i;
    }
    // 150 bought on the phone and one credited from the tablet.
    EXPECT_EQ(phone.PurchasesLifetime, 151);

    // From here the days run again from the start and overlap those of earlier purchases, so a
    // later purchase can carry an earlier day. The backdated one and the 127 after it make 128, a
    // full ledger.
    day = Day;
    buy(phone, "with the clock set back");
    for (int i = 0; i < 127; ++i) buy(phone, "later " + std::to_string(i));
    const ProfileData laidAside = phone;
    for (int i = 0; i < 5; ++i) buy(phone, "last " + std::to_string(i));
    EXPECT_FALSE(Store.CreditPurchasesOf(laidAside, phone));
}

TEST(StoreService, GiftsGrowWithTheStreak) {
    ProfileData profile;
    std::string day = Day;
    const app::GiftStep week[] = {{15, 0}, {15, 0}, {0, 10}, {20, 0}, {20, 0}, {20, 0}, {25, 0}, {0, 11}};
    for (const app::GiftStep& gift : week) {
        EXPECT_TRUE(StoreService::CanClaimGift(profile, day));
        EXPECT_EQ(Store.ClaimGift(profile, day), gift);
        // A second claim on the same day throws instead of returning false, so callers have to ask
        // CanClaimGift first.
        EXPECT_THROW(Store.ClaimGift(profile, day), base::InvalidOperationError);
        EXPECT_FALSE(StoreService::CanClaimGift(profile, "2025-02-28")) << "the calendar went back";
        day = base::LocalDay::Next(day);
    }
    // The steps returned above pay 10 gems on the third day and 11 on the eighth. The other 10
    // come with the seventh day and are not part of the step that ClaimGift returns.
    EXPECT_EQ(profile.Gems, 10 + 10 + 11) << "with those of the gift week";
    EXPECT_EQ(profile.Credits, 115);
    EXPECT_EQ(profile.LastGiftGems, 11);
    // The day is now one past the last claim, and the streak still counts because it can be
    // continued. One more day without a claim brings it to 0, and the next gift starts again at 1.
    EXPECT_EQ(StoreService::CurrentStreak(profile, day), 8);
    day = base::LocalDay::Next(day);
    EXPECT_EQ(StoreService::CurrentStreak(profile, day), 0);
    Store.ClaimGift(profile, day);
    EXPECT_EQ(profile.GiftStreak, 1);
}

TEST(StoreService, SellsOneCardADay) {
    ProfileData profile;
    Store.RefreshShop(profile, Day);
    const auto offers = profile.ShopOffers;
    // An earlier day must not draw new offers, or turning the calendar back would restock the
    // shop.
    Store.RefreshShop(profile, "2025-02-28");
    EXPECT_EQ(profile.ShopOffers, offers);

    profile.ShopOffers = {{"player-0", 4, 2, 80, false}, {"precision", 4, 2, 80, false}, {"tactics", 4, 6, 100, false}};
    // Tactics stands at a level where more copies are useless. Player-1 has the copies for its
    // next level, so the shop keeps the gold for that upgrade out of reach.
    profile.Cards = {{"tactics", 6, 0}, {"player-1", 1, 5}};
    const auto refusals = [&] {
        std::vector<std::string_view> texts;
        // Slots -1 and 3 lie outside the three offers and must get a text, not an access past the
        // list.
        for (std::int32_t slot = -1; slot <= 3; ++slot) texts.push_back(StoreService::ShopRefusal(profile, slot));
        return texts;
    };
    using Texts = std::vector<std::string_view>;
    const std::string_view none = "No such offer.", useless = "Your club has no use for it now.",
                           reserve = "That would leave an upgrade unaffordable.", tomorrow = "Come back tomorrow.";
    // Paying 80 out of 179 leaves 99, which is less than the waiting upgrade costs, so both useful
    // offers are refused.
    profile.Credits = 179;
    EXPECT_EQ(refusals(), (Texts{none, reserve, reserve, useless, none}));
    EXPECT_EQ(StoreService::ShopPurchasesLeft(profile), 1) << "the gold is there, but kept";
    // With one copy fewer no upgrade is waiting, the reserve no longer applies, and only the price
    // counts: 79 is one short of 80.
    profile.Cards[1].Copies = 4;
    profile.Credits = 79;
    EXPECT_EQ(refusals(), (Texts{none, "Not enough gold.", "Not enough gold.", useless, none}));
    EXPECT_TRUE(StoreService::PickWantsOnlyGold(profile, 0));
    EXPECT_FALSE(Store.TryBuyShopOffer(profile, 1));
    profile.Credits = 80;
    EXPECT_TRUE(Store.TryBuyShopOffer(profile, 1));
    EXPECT_EQ(profile.Credits, 0);
    // The first copy of a training card also raises the matching training level to 1.
    EXPECT_EQ(profile.Training.Precision, 1);
    // The order of the reasons shows here: the bought slot names its own purchase, a useless card
    // stays useless, and only the offer that could still be wanted points to tomorrow.
    EXPECT_EQ(refusals(), (Texts{none, tomorrow, "Already bought today.", useless, none}));
    EXPECT_EQ(StoreService::ShopPurchasesLeft(profile), 0);
    profile.ShopOffers = {{"tactics", 4, 6, 100, false}};
    EXPECT_EQ(StoreService::ShopPurchasesLeft(profile), 0) << "nothing that the club can use";
    // RefusalText rewords the refusals it knows and passes other text through unchanged.
    EXPECT_EQ(StoreService::RefusalText(reserve), "Keep your gold: an upgrade is ready.");
    EXPECT_EQ(StoreService::RefusalText("Something else"), "Something else");
}

TEST(StoreService, ASetCostsWhatIsMissing) {
    ProfileData profile = Rich();
    const auto all = StoreService::Missing(profile, KitSet::Candy);
    ASSERT_GE(all.Count(), 3);
    EXPECT_EQ(StoreService::SetGemPrice(profile, KitSet::Candy), 350);
    EXPECT_EQ(StoreService::SetRefusal(profile, KitSet::Neon), "Unavailable");
    EXPECT_FALSE(Store.TryBuySet(profile, KitSet::Neon));

    EXPECT_TRUE(Store.TryBuySet(profile, KitSet::Candy));
    EXPECT_EQ(profile.Gems, 4650);
    EXPECT_EQ(StoreService::SetRefusal(profile, KitSet::Candy), "Owned");
    EXPECT_EQ(StoreService::SetGemPrice(profile, KitSet::Candy), 0);
    // Taking the last kit away leaves one piece missing, at its single price of 150. With a shoe
    // gone too, the two cost 230 as a set against 300 bought singly.
    profile.OwnedKitIds.pop_back();
    EXPECT_EQ(StoreService::SetGemPrice(profile, KitSet::Candy), 150);
    profile.OwnedShoeIds.pop_back();
    EXPECT_EQ(StoreService::SetGemPrice(profile, KitSet::Candy), 230);
    EXPECT_EQ(StoreService::SetSinglesPrice(profile, KitSet::Candy), 300);
    profile.Gems = 229;
    EXPECT_EQ(StoreService::SetRefusal(profile, KitSet::Candy), "Not enough gems");
}

TEST(StoreService, SellsSingleDesigns) {
    // Asking an empty profile what it lacks yields a kit of the set without writing its id into
    // the test.
    const std::string kit = StoreService::Missing({}, KitSet::Candy).KitIds[0];
    // Pointers to the functions and to the owned list let one loop put kits, shoes and looks
    // through the same steps. Refusal is an ordinary function pointer because those methods are
    // static, while TryBuy needs the service object.
    const struct {
        std::string Id, Unsold;
        std::int32_t Price;
        std::string_view (*Refusal)(const ProfileData&, const std::string&);
        bool (StoreService::*TryBuy)(ProfileData&, const std::string&);
        std::vector<std::string> ProfileData::*Owned;
    } designs[] = {
        {kit, "midnight", 150, StoreService::KitRefusal, &StoreService::TryBuyKit, &ProfileData::OwnedKitIds},
        {"studio-hyperwave", "court", 150, StoreService::ShoeRefusal, &StoreService::TryBuyShoe,
         &ProfileData::OwnedShoeIds},
        {"ruby-ball", "classic-ball", *app::ClubLooks::Find("ruby-ball")->GemPrice, StoreService::LookRefusal,
         &StoreService::TryBuyLook, &ProfileData::OwnedLookIds},
    };
    for (const auto& row : designs) {
        ProfileData profile = Rich();
        for (const std::string& id : {row.Unsold, std::string("nothing")})
            EXPECT_EQ(row.Refusal(profile, id), "Unavailable") << id;
        EXPECT_TRUE((Store.*row.TryBuy)(profile, row.Id));
        EXPECT_EQ(profile.Gems, 5000 - row.Price);
        EXPECT_EQ((profile.*row.Owned).back(), row.Id);
        EXPECT_EQ(row.Refusal(profile, row.Id), "Owned");
        EXPECT_FALSE((Store.*row.TryBuy)(profile, row.Id));
        // A default profile neither owns the design nor has gems, so the price is the reason left
        // to report.
        profile = {};
        EXPECT_EQ(row.Refusal(profile, row.Id), "Not enough gems");
        EXPECT_NO_THROW(profile.Validate());
    }
}

TEST(StoreService, BoughtBagsOpenAtOnce) {
    ProfileData profile = Rich();
    // Four bags are held beforehand, and still four afterwards: a bought bag is opened on the spot
    // and takes no slot.
    for (int i = 0; i < 4; ++i) app::BagRules::Grant(profile, BagType::Big, {}, 1, {});
    EXPECT_FALSE(Store.TryBuyBag(profile, BagType::Medium, Now));
    const auto bag = Store.TryBuyBag(profile, BagType::King, Now);
    ASSERT_TRUE(bag);
    EXPECT_EQ(profile.Gems, 5000 - 580);
    EXPECT_EQ(profile.Credits, bag->Gold);
    EXPECT_EQ(profile.BagsBought, 1);
    EXPECT_EQ(profile.Bags.size(), 4u);
    EXPECT_EQ(profile.Cards.size(), bag->Cards.size());
    // Rolling again with the same inputs must give the same cards. This ties the test to the way
    // the service derives its seed from the time, so a change there has to be made here too.
    EXPECT_EQ(bag->Cards, app::BagRules::Roll({}, BagType::King, "", "", Now ^ 0x9E3779B97F4A7C15u, {}, 9).Cards);

    EXPECT_EQ(StoreService::OpenTrophyOffer(profile), nullptr);
    profile.EarnedTrophyIds = {"regional"};
    EXPECT_EQ(StoreService::OpenTrophyOffer(profile)->League, 1);
    EXPECT_FALSE(Store.TryBuyTrophyOffer(profile, 0, Now)) << "not won";
    EXPECT_TRUE(Store.TryBuyTrophyOffer(profile, 1, Now));
    // Only a lower bound, because the gold from the king bag is already in the balance.
    EXPECT_GE(profile.Credits, 2300);
    EXPECT_FALSE(Store.TryBuyTrophyOffer(profile, 1, Now)) << "taken";
    EXPECT_FALSE(Store.TryBuyTrophyOffer(profile, 3, Now));
}

TEST(StoreService, GemsBuyGoldAndTime) {
    ProfileData profile = Rich();
    EXPECT_TRUE(Store.TryBuyGoldWithGems(profile, 2));
    EXPECT_EQ(profile.Gems, 2700);
    EXPECT_EQ(profile.Credits, 10000);
    EXPECT_FALSE(Store.TryBuyGoldWithGems(profile, 3));

    const std::string id = app::BagRules::Grant(profile, BagType::Small, {}, 1, {});
    // The reference stays valid because no bag is added or removed below; finishing a bag leaves
    // it in the list, ready to open.
    app::BagData& bag = profile.Bags[0];
    bag.DurationSeconds = 7200;
    // An hour of the two has passed, so 3600 seconds are left, and finishing them costs 2700 -
    // 2691 = 9 gems.
    bag.UnlockStartedUtcTicks = bag.LastSeenUtcTicks = Now - 3600 * base::TicksPerSecond;
    EXPECT_TRUE(Store.TryFinishBagWithGems(profile, id, Now));
    EXPECT_EQ(profile.Gems, 2691);
    EXPECT_TRUE(app::BagRules::IsOpenable(bag, Now));
    // Nothing is left to wait for, so the call refuses instead of charging again.
    EXPECT_FALSE(Store.TryFinishBagWithGems(profile, id, Now));
    EXPECT_FALSE(Store.TryFinishBagWithGems(profile, "no bag", Now));
}

} // namespace
