/*
 * Drives the store page through a complete MenuProgram, by taps and opened sheets, and compares
 * what is on screen and what is saved with the catalogues that price the goods. Each test builds
 * its own program, usually with a lambda that shapes the club beforehand, and works on the keys of
 * elements. Settle or Frames follows a tap wherever the next check depends on scrolling, a sheet
 * or work spread over frames. Expected prices are computed from offers, packs and the weekly look,
 * so new prices need no new numbers here.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/economy/StoreCatalog.h"
#include "app/economy/WeeklyLook.h"
#include "base/EnumNames.h"
#include "engine/menu/ScrollView.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tools/harness/AtOnce.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using app::ProfileData;
using app::StoreCatalog;
using std::chrono::hours;

/// All that the player could buy with.
void Rich(ProfileData& club) { club.Gems = club.Credits = 50'000; }

// The fixture is constructed before each test body and destroyed after it, so _tasks is in place
// before any MenuProgram starts and outlives it.
class Store : public testing::Test {
    AtOnce _tasks;
};

// Casting to a reference throws std::bad_cast when the element is no ScrollView, so a changed
// layout fails the test instead of yielding a meaningless offset.
engine::menu::ScrollView& List(MenuProgram& game) {
    return dynamic_cast<engine::menu::ScrollView&>(game.Hand.Find("store-list"));
}

// The section is the tail of the chip's key, so it must be spelled exactly as there, capital
// letter included.
bool IsChosen(MenuProgram& game, const std::string& section) {
    return game.Hand.Find("store-chip-" + section).HasClass("selected");
}

TEST_F(Store, EachWayInLeadsToItsSection) {
    // Page is opened over the club, Key is tapped there, and Section is the chip that must then be
    // chosen. The last two rows tap the same link: a kit is short of gems and a daily pick is
    // short of gold, so the thing that was wanted decides the section.
    const struct {
        const char* Page;
        const char* Key;
        const char* Section;
    } ways[] = {
        {"", "gold-balance", "Gold"},
        {"", "gem-balance", "Gems"},
        {"Sheet:Card:player-1", "upgrade-bags-link", "Bags"},
        {"Sheet:Short:kit:safari-tiger-rush", "store-short-all", "Gems"},
        {"Sheet:Short:pick:0", "store-short-all", "Gold"},
    };
    MenuProgram game([](ProfileData& club) { club.Cards = {{"player-1", 3, 1}}; });
    game.Hand.Tap("tab-Store");
    for (const auto& [page, key, section] : ways) {
        SCOPED_TRACE(std::string(page) + " " + section);
        // Going back to the club each time means that the store seen below was reached by this tap
        // and is not left over from the round before.
        game.Shell->GoTo(app::AppDestination::Club, page);
        game.Settle();
        game.Hand.Tap(key);
        game.Settle();
        EXPECT_EQ(game.Session().Destination(), app::AppDestination::Store);
        EXPECT_TRUE(IsChosen(game, section));
        // A lit chip alone is not enough; the list itself must have scrolled away from its top.
        EXPECT_GT(List(game).Offset(), 0.0f);
    }
}

TEST_F(Store, ChipsLeadToTheirSectionsAndFollowTheList) {
    MenuProgram game;
    game.Hand.Tap("tab-Store");
    // Today comes last, so the scroll below starts with another chip than Gold selected.
    for (const char* section : {"Bags", "Kits", "Gems", "Gold", "Today"}) {
        game.Hand.Tap("store-chip-" + std::string(section));
        game.Settle();
        EXPECT_TRUE(IsChosen(game, section)) << section;
    }
    // Moves the list without touching a chip. Gold can only be selected afterwards if the chips
    // follow the offset, since the loop ended on Today.
    List(game).SetOffset(List(game).HighestOffset());
    game.Settle();
    EXPECT_TRUE(IsChosen(game, "Gold"));
}

TEST_F(Store, SellsABagForItsPriceOnce) {
    for (const app::BagOffer& offer : StoreCatalog::BagOffers()) {
        const std::string key = "store-buy-bag-" + std::string(base::NameOf(offer.Type));
        // Twice the price makes a second purchase affordable. With a price of 100 the club starts
        // with 200 and must keep 100; a double sale would leave 0.
        MenuProgram game([&](ProfileData& club) { club.Gems = 2 * offer.Gems; });
        game.Hand.Tap("tab-Store");
        game.Settle();
        // The comma operator runs the tap and the settling first and then yields the point from
        // Reach, so the place is measured after the list has stopped moving.
        const engine::Vec2 place = (game.Hand.Tap("store-chip-Bags"), game.Settle(), game.Hand.Reach(key));
        game.Hand.TapAt(place);
        // The second tap goes to the same point with no frames asked for in between, and by
        // position, because the button may no longer be there to be found by its key.
        game.Hand.TapAt(place);
        game.Settle();
        EXPECT_EQ(game.Saved().Gems, offer.Gems) << key;
        EXPECT_TRUE(game.Shell->Of<BagRevealScreen>().IsShown()) << key;
    }
}

TEST_F(Store, HelpsWhenOneGemIsMissingAndSellsOnceItIsThere) {
    // The first offer has to be the small bag, because the key tapped below names that one
    // outright.
    const int price = StoreCatalog::BagOffers().front().Gems;
    MenuProgram game([&](ProfileData& club) { club.Gems = price - 1; });
    game.Hand.Tap("tab-Store");
    game.Hand.Tap("store-buy-bag-Small");
    game.Settle();
    EXPECT_EQ(game.Saved().Gems, price - 1);
    EXPECT_TRUE(game.Hand.Sees("store-short-all"));
    // The gem arrives while the short sheet is still open, and the purchase is then made from that
    // sheet. Ending at 0 shows that having exactly the price is enough.
    game.Alter([&](ProfileData& club) { club.Gems = price; });
    game.Hand.Tap("store-short-buy-item");
    EXPECT_EQ(game.Saved().Gems, 0);
}

TEST_F(Store, OffersAPackOnceSomebodySellsIt) {
    const AndroidPhone phone;
    engine::Platform::Current().IsDevelopment = false;
    ScriptedStore seller;
    const BillingBridges::StandIn selling{seller};
    MenuProgram game;
    game.Hand.Tap("tab-Store");
    // Nothing is on sale yet, so for a kit, a bag and a pick alike the sheet may point to earning
    // but must not offer a purchase.
    for (const char* key : {"kit:safari-tiger-rush", "bag:King", "pick:0"}) {
        game.Shell->OpenSheet("Short", key);
        game.Settle();
        const std::string words = game.Hand.Read("store-short-sheet");
        EXPECT_THAT(words, testing::HasSubstr("Earn it")) << key;
        EXPECT_THAT(words, testing::Not(testing::AnyOf(testing::HasSubstr("get it now"), testing::HasSubstr("—"))));
        EXPECT_FALSE(game.Hand.Sees("store-short-all")) << key;
    }
    // The sheet for pick:0 is still open from the last round. Picks cost gold, so it is a gold
    // pack that has to appear on it.
    seller.Sell(StoreCatalog::GoldPacks().front().ProductId);
    game.Settle();
    game.Hand.Tap("store-short-buy");
    EXPECT_EQ(seller.Purchased.size(), 1u) << "the store answered while the sheet was open";
}

TEST_F(Store, SellsOneCardADayAndRenewsTheOffersAtMidnight) {
    MenuProgram game(Rich);
    game.Hand.Tap("tab-Store");
    // Kept as a copy, because the purchase below changes the credits and the offers it is compared
    // with.
    const ProfileData before = game.Club();
    // Stops here if there are no offers, since reading ShopOffers[0] of an empty list would be
    // undefined.
    ASSERT_FALSE(before.ShopOffers.empty());
    game.Hand.Tap("store-buy-0");
    const ProfileData after = game.Saved();
    EXPECT_EQ(after.Credits, before.Credits - before.ShopOffers[0].GoldPrice);
    EXPECT_TRUE(after.ShopOffers[0].Purchased);
    EXPECT_FALSE(game.Hand.Find("store-buy-1").IsEnabled()) << "one a day";
    // A full day crosses midnight whatever hour the clock starts at, so the local day changes and
    // the offers are renewed.
    game.Clock.Pass(hours(24));
    game.Settle();
    EXPECT_NE(game.Club().ShopLocalDay, after.ShopLocalDay);
    EXPECT_TRUE(game.Hand.Find("store-buy-0").IsEnabled());
}

TEST_F(Store, PromisesOnlyWhatTheClubLacks) {
    MenuProgram game([](ProfileData& club) {
        for (const app::CardDefinition& card : app::CardCatalog::All()) {
            // The card is added before its level is passed on, because the next line reads that
            // level back from the end of the list.
            club.Cards.push_back({card.Id, app::CardCatalog::UsefulTop(club, card), 0});
            app::CardStacks::ApplyTeamCard(club, card, club.Cards.back().Level);
        }
        // Only starter shoes with an offer of their own are given to the club. The others stay
        // missing, which is why one pair is still promised below.
        for (const std::string& shoe : StoreCatalog::StarterShoeIds())
            if (StoreCatalog::ShoeOffer(app::ShoeCatalog::Resolve(shoe))) club.OwnedShoeIds.push_back(shoe);
    });
    game.Hand.Tap("tab-Store");
    game.Settle();
    EXPECT_FALSE(game.Hand.Sees("store-picks-clock")) << "no card will come";
    EXPECT_EQ(game.Hand.Read("store-starter-designs"), "2 kits and 1 pair of shoes");
    EXPECT_EQ(game.Hand.Read("store-bag-complete-King"), "No cards");
}

TEST_F(Store, SaysWhyNothingCanBeHadForMoney) {
    MenuProgram game;
    game.Hand.Tap("tab-Store");
    for (const char* place : {"store-starter-unavailable", "store-gems-unavailable", "store-gold-unavailable"})
        EXPECT_EQ(game.Hand.Read(place), "Not available right now") << place;
}

TEST_F(Store, SellsTheWeeksLookAsItIsPriced) {
    MenuProgram game(Rich);
    game.Hand.Tap("tab-Store");
    game.Frames(5);
    const ProfileData before = game.Saved();
    // Worked out from the program's own clock, so that it is the same look the page shows this
    // week.
    const auto look = app::WeeklyLook::For(before, app::WeeklyLook::WeekOf(game.Clock.LocalDay()));
    const std::string set(base::NameOf(look.Set()));
    game.Hand.Tap("store-set-buy-" + set);
    const ProfileData after = game.Saved();
    // The price is asked for with the profile from before the purchase, because it depends on the
    // club it is given and the pieces are owned afterwards.
    EXPECT_EQ(after.Gems, before.Gems - look.Price(before));
    EXPECT_EQ(after.EquippedCourtId, look.Court().Id);
    EXPECT_EQ(look.PiecesMissing(after), 0);
}

TEST_F(Store, TakesADoubleTapOnAPosterForOne) {
    MenuProgram game(Rich);
    game.Hand.Tap("tab-Store");
    game.Frames(5);
    const ProfileData before = game.Saved();
    const auto look = app::WeeklyLook::For(before, app::WeeklyLook::WeekOf(game.Clock.LocalDay()));
    // The poster beside it takes its place.
    const engine::Vec2 price = game.Hand.Reach("store-set-buy-" + std::string(base::NameOf(look.Set())));
    game.Hand.TapAt(price);
    // Lands on whatever has moved to this point. If it bought something too, more than one price
    // would be gone from the gems.
    game.Hand.TapAt(price);
    EXPECT_EQ(game.Saved().Gems, before.Gems - look.Price(before));
}

TEST_F(Store, TheOddsSheetCountsAndThenSells) {
    MenuProgram game(Rich);
    game.Shell->GoTo(app::AppDestination::Store, "Sheet:Odds:Big");
    // The button stays disabled while the odds are being counted over many frames. The limit of
    // 600 keeps a count that never ends from hanging the test; the tap then fails instead.
    for (int i = 0; i < 600 && !game.Hand.Find("store-odds-buy").IsEnabled(); ++i) game.Frames(1);
    game.Hand.Tap("store-odds-buy");
    EXPECT_LT(game.Saved().Gems, 50'000);
    EXPECT_TRUE(game.Shell->Of<BagRevealScreen>().IsShown());
}

TEST_F(Store, TheOddsSheetCountsAnewWhenTheClubChangesMeanwhile) {
    MenuProgram game(Rich);
    game.Shell->GoTo(app::AppDestination::Store, "Sheet:Odds:King");
    for (int change = 0; change < 3; ++change) {
        game.Frames(1);
        // Makes sure that the count is still running. If it were finished after one frame, the
        // change would not fall into the middle of it and the test would show nothing.
        ASSERT_FALSE(game.Hand.Find("store-odds-buy").IsEnabled());
        // One more gem is enough to change the club, so the count begins again. After three such
        // changes it still has to come to an end.
        game.Shell->Save([](ProfileData& club) { ++club.Gems; }, [] {});
    }
    for (int i = 0; i < 600 && !game.Hand.Find("store-odds-buy").IsEnabled(); ++i) game.Frames(1);
    EXPECT_TRUE(game.Hand.Find("store-odds-buy").IsEnabled());
}

TEST_F(Store, OffersOpenByThemselvesOnceAndAlsoAfterAFullDisk) {
    MenuProgram game(
        [](ProfileData& club) {
            for (const app::CareerFixture* fixture : app::CareerCatalog::FixturesOf(0))
                played::Career(club, fixture->Id, 7, 3);
            app::ProfileLifecycle::AcknowledgeResult(club);
            club.LastDailyGiftLocalDay = "2025-11-29";
        },
        {.BootFrames = 10});
    game.BreakDisk();
    // Runs until the failed save is noticed and a retry is offered, with a limit in case that
    // never happens.
    for (int i = 0; i < 600 && !game.Hand.Sees("retry-save"); ++i) game.Frames(1);
    game.RepairDisk();
    game.Hand.Tap("retry-save");
    game.Settle();
    // Both offers are due at once, but they open one after the other: the second only after the
    // first has been closed.
    EXPECT_EQ(game.Shell->Navigation.Overlay, "Sheet:Odds:King:trophy-0");
    game.Hand.Tap("sheet-close");
    game.Settle();
    EXPECT_EQ(game.Shell->Navigation.Overlay, "Sheet:Starter:") << "the first win brings this one";
    game.Hand.Tap("sheet-close");
    game.Settle();
    EXPECT_EQ(game.Shell->Navigation.Overlay, "");
    // A new start must find both offers marked as shown. Without that mark in the saved profile
    // they would open again within these 600 frames.
    game.Restart();
    game.Frames(600);
    EXPECT_EQ(game.Shell->Navigation.Overlay, "");
}

/// For each kind of price that a wallet can be too small for.
TEST_F(Store, TheShortSheetKnowsEveryKindOfThing) {
    // With both balances at zero, any price above zero is too high, whether it is in gems or in
    // gold.
    MenuProgram game([](ProfileData& club) { club.Gems = club.Credits = 0; });
    game.Hand.Tap("tab-Store");
    game.Frames(5);
    const ProfileData club = game.Saved();
    const std::string set(
        base::NameOf(app::WeeklyLook::For(club, app::WeeklyLook::WeekOf(game.Clock.LocalDay())).Set()));
    // The single literals are wrapped in std::string because a braced list in a range-for needs
    // one common element type.
    for (const std::string& key :
         {"set:" + set, "weekly:" + set, std::string("bag:King"), std::string("trophy:0"), std::string("pick:0")}) {
        game.Shell->OpenSheet("Short", key);
        game.Settle();
        EXPECT_TRUE(game.Hand.Sees("store-short-all")) << key;
    }
    // Covers a bag type without a short sheet, indices outside their lists, unknown names and an
    // empty key. The sheet for pick:0 is still open from the loop above, so the first round also
    // checks that it goes away.
    for (const char* key : {"bag:Medium", "trophy:9", "pick:-1", "kit:nothing", "nothing", ""}) {
        game.Shell->OpenSheet("Short", key);
        game.Settle();
        EXPECT_FALSE(game.Hand.Sees("store-short-sheet")) << key;
    }
}

} // namespace
} // namespace presentation
