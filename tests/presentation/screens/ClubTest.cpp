/*
 * Tests the club's cards and its dressing room, where kits, shoes and courts are tried on, bought
 * and worn. Profile changes set gold, gems and cards, taps or direct calls on a screen do the
 * deed, and the outcome is read from Saved(), from the Fitting state of the shell or from boxes on
 * the screen. Fitting holds what is tried on but not yet worn, so several tests copy a name out of
 * it before a purchase empties it. Y grows downwards in the box comparisons.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/economy/CardCatalog.h"
#include "app/economy/StoreCatalog.h"
#include "presentation/screens/club/CardUpgrade.h"
#include "presentation/screens/club/DressingRoom.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using app::CardCatalog;
using app::ProfileData;
using app::StoreCatalog;

/// A club with one player card that has all its copies.
MenuProgram::Change WithReadyPlayer(int gold) {
    // Gold is captured by value because the change runs after this function has returned. The card
    // starts at level 3, so the next level to pay for is 4.
    return [gold](ProfileData& club) {
        club.Cards = {{"player-1", 3, 60}};
        club.Credits = gold;
    };
}

// The level is the one to be reached: PriceOfLevel(4) is what the step from 3 to 4 costs.
int PriceOfLevel(int level) { return CardCatalog::GoldForLevel(*CardCatalog::Find("player-1"), level); }

TEST(Club, RaisesACardOnceForTheShownPrice) {
    MenuProgram game(WithReadyPlayer(5000));
    game.Hand.Tap("tab-Club");
    game.Hand.Tap("open-athlete-2");
    game.Settle();
    EXPECT_EQ(game.Hand.Read("upgrade-cost"), std::to_string(PriceOfLevel(4)));
    // The point is looked up once, so the second tap lands on the same spot whatever the first one
    // has changed there.
    const engine::Vec2 key = game.Hand.Reach("upgrade-card");
    game.Hand.TapAt(key);
    game.Hand.TapAt(key);
    EXPECT_EQ(CardCatalog::Level(game.Saved(), "player-1"), 4) << "of two quick taps, the second is none";
    EXPECT_EQ(game.Saved().Credits, 5000 - PriceOfLevel(4));
}

TEST(Club, OpensWithTheWholeTeamLevelInSight) {
    MenuProgram game;
    game.Hand.Tap("tab-Club");
    for (const MenuDevice& device : {MenuDevice::Phone, MenuDevice::Tablet, MenuDevice::Desk}) {
        game.MoveTo(device);
        game.Settle();
        // The lower edge of the team level may touch the upper edge of the tabs but not pass it.
        const float shown = game.Hand.Find("team-level").WorldBox().YMax();
        EXPECT_LE(shown, game.Hand.Find("menu-tabs").WorldBox().Y) << device.Name;
    }
}

TEST(Club, ShowsTheWayToGoldWhenOnlyGoldIsMissing) {
    // With the price less 30 in hand, the button must name the missing 30 and lead to the help for
    // this very upgrade.
    MenuProgram game(WithReadyPlayer(PriceOfLevel(4) - 30));
    game.Shell->GoTo(app::AppDestination::Club, "Sheet:Card:player-1");
    game.Settle();
    EXPECT_THAT(game.Hand.Read("upgrade-card"), testing::HasSubstr("30"));
    game.Hand.Tap("upgrade-card");
    EXPECT_EQ(game.Shell->Navigation.Overlay, "Sheet:Short:upgrade:player-1");

    const CardUpgrade& upgrade = game.Shell->Of<CardUpgrade>();
    // The profile changes under the open sheet. UpgradeGold must fall from the missing amount to
    // 0, since buying gold could no longer complete the upgrade.
    game.Alter([](ProfileData& club) { club.Cards.front().Copies = 0; });
    EXPECT_EQ(upgrade.UpgradeGold(*game.Shell->Profile(), *CardCatalog::Find("player-1")), 0)
        << "gold alone does not help without the copies";
}

TEST(Club, PagesThroughItsCardsInARing) {
    MenuProgram game(WithReadyPlayer(0));
    // Opens a card, pages once and returns a copy of the overlay's name, so each check below
    // starts afresh and does not depend on the one before.
    const auto after = [&](const std::string& card, const char* key) {
        game.Shell->GoTo(app::AppDestination::Club, "Sheet:Card:" + card);
        game.Settle();
        game.Hand.Tap(key);
        return game.Shell->Navigation.Overlay;
    };
    EXPECT_EQ(after("tactics", "previous-card"), "Sheet:Card:coordination");
    EXPECT_EQ(after("player-6", "next-card"), "Sheet:Card:player-0");
    EXPECT_EQ(after("player-0", "next-card"), "Sheet:Card:player-1");
}

// The whole tile has to lie within the visible height of the list; edges that just meet still
// count.
void ExpectInView(const MenuProgram& game, const std::string& kit) {
    const engine::Rect list = game.Hand.Find("club-kits").WorldBox();
    const engine::Rect tile = game.Hand.Find("kit-" + kit).WorldBox();
    EXPECT_GE(tile.Y, list.Y) << kit;
    EXPECT_LE(tile.YMax(), list.YMax()) << kit;
}

TEST(DressingRoom, ShowsAtLeastAsMuchOfItsListAsOfTheStageInAWideWindow) {
    MenuProgram game({}, {.Device = MenuDevice::Desk});
    game.Hand.Tap("tab-Club");
    for (const MenuDevice& device : {MenuDevice{"full", 1920, 1061}, {"middle", 1280, 720}, {"narrow", 1024, 768}}) {
        game.MoveTo(device);
        game.Settle();
        // The first pair settles the type of the list, which lets the others be written as bare
        // braces.
        for (const auto& [tab, list] :
             {std::pair{"open-kit", "club-kits"}, {"open-shoes", "club-shoes"}, {"open-court", "club-court"}}) {
            game.Hand.Tap(tab);
            game.Settle();
            // The panel's Y is the height of the stage above it. If the panel began at 400, the
            // list would have to be at least 400 high.
            EXPECT_GE(game.Hand.Find(list).WorldBox().Height, game.Hand.Find("club-panel").WorldBox().Y)
                << device.Name << " " << tab;
        }
    }
}

TEST(DressingRoom, BuysWhatIsTriedOnAndWearsIt) {
    MenuProgram game([](ProfileData& club) { club.Gems = 200; });
    game.Shell->Of<DressingRoom>().OpenFitting(app::StoreCatalog::SetOffers().front().Set);
    game.Settle();
    const std::string kit = game.Shell->Fitting.Kit;
    // An empty name could match an empty EquippedKitId below and prove nothing.
    ASSERT_FALSE(kit.empty());
    const engine::Vec2 key = game.Hand.Reach("kit-preview-buy");
    game.Hand.TapAt(key);
    game.Hand.TapAt(key);
    const ProfileData club = game.Saved();
    // Of 200 gems 50 are left, so one price of 150 was paid and the second tap bought nothing.
    EXPECT_EQ(club.Gems, 50);
    EXPECT_EQ(club.EquippedKitId, kit);
}

TEST(DressingRoom, WearsTheKitThatBelongsToEveryClub) {
    MenuProgram game;
    // No price stands between the tile and the club: the tap on the kit puts it on directly.
    for (const char* key : {"tab-Club", "open-kit", "kit-supporter"}) {
        game.Hand.Tap(key);
        game.Settle();
    }
    EXPECT_EQ(game.Saved().EquippedKitId, "supporter");
}

TEST(DressingRoom, TakesADoubleTapOnAPriceForOne) {
    MenuProgram game([](ProfileData& club) { club.Gems = 1000; });
    game.Shell->Of<DressingRoom>().OpenFitting(StoreCatalog::SetOffers().back().Set);
    game.Settle();
    const std::string kit = game.Shell->Fitting.Kit;
    // Its lower part: between two rows of tiles, no later tap would count.
    const engine::Vec2 price = game.Hand.Reach("kit-preview-buy") + engine::Vec2{0.0f, 10.0f};
    game.Hand.TapAt(price);
    game.Hand.TapAt(price);
    EXPECT_EQ(game.Saved().EquippedKitId, kit);
    EXPECT_EQ(game.Shell->Fitting.Kit, "") << "nor is the tile tried on that the list has put there";
    // After this rest the tap is no longer the second half of a double tap.
    game.Settle();
    game.Hand.TapAt(price);
    // After the purchase nothing is tried on and the kit is worn, so the two names joined give
    // just the kit. A tap that counts changes one of them, and the joined text with it.
    EXPECT_NE(game.Shell->Fitting.Kit + game.Saved().EquippedKitId, kit) << "a later one counts";
}

TEST(DressingRoom, ShowsTheTileOfWhatWasPickedElsewhereOrBought) {
    for (const StoreCatalog::SetOffer& offer : StoreCatalog::SetOffers())
        for (const char* key : {"kit-preview-buy", "store-short-buy-item"}) {
            // Each pairing of a set with a way of buying gets its own program, because a purchase
            // changes the profile for good.
            MenuProgram game([](ProfileData& club) { club.Gems = 200; });
            game.Shell->Of<DressingRoom>().OpenFitting(offer.Set);
            game.Settle();
            const std::string kit = game.Shell->Fitting.Kit;
            ExpectInView(game, kit);
            // Where the preview offers no purchase, the check of the picked tile above is all
            // there is to do.
            if (!game.Hand.Sees("kit-preview-buy")) continue;
            // A club that can pay is not sent to the help, so its sheet is opened by hand to reach
            // the other buying key.
            if (!game.Hand.Sees(key)) game.Shell->OpenSheet("Short", "kit:" + kit);
            game.Hand.Tap(key);
            game.Settle();
            ExpectInView(game, kit);
        }
}

TEST(DressingRoom, TriesOnOneThingAtATime) {
    MenuProgram game;
    game.Hand.Tap("tab-Club");
    game.Hand.Tap("open-court");
    game.Hand.Tap("look-midnight-court");
    EXPECT_EQ(game.Shell->Fitting.Look, "midnight-court");
    EXPECT_TRUE(game.Hand.Sees("kit-preview-gems")) << "a price that cannot be paid leads to help";
    game.Hand.Tap("look-midnight-court");
    EXPECT_EQ(game.Shell->Fitting.Look, "") << "a second tap takes it off again";
    game.Hand.Tap("look-midnight-court");
    // Changing to another tab must take the court off, just as the second tap on it did.
    game.Hand.Tap("open-kit");
    EXPECT_EQ(game.Shell->Fitting.Look, "");
}

TEST(DressingRoom, TriesTheWeeksLookUntilAnotherIsTouched) {
    MenuProgram game([](ProfileData& club) { club.Gems = 3000; });
    game.Shell->Of<DressingRoom>().OpenWeeklyTry();
    game.Settle();
    EXPECT_TRUE(game.Hand.Sees("kit-preview-bar"));
    game.Hand.Tap("look-harbor-court");
    EXPECT_FALSE(game.Hand.Sees("kit-preview-bar"));
    // Two names joined are empty only if both are, so neither the ball nor the kit of the week is
    // left on.
    EXPECT_EQ(game.Shell->Fitting.WeeklyBall + game.Shell->Fitting.Kit, "");
}

TEST(DressingRoom, WearsWhatWasBoughtThroughTheHelpAndTriesTheRest) {
    MenuProgram game;
    auto& room = game.Shell->Of<DressingRoom>();
    room.OpenFitting(app::StoreCatalog::SetOffers().front().Set);
    game.Settle();
    game.Hand.Tap("kit-preview-gems");
    // The gems arrive while the help is open, and its buying key must then work without opening it
    // again.
    game.Alter([](ProfileData& club) { club.Gems = 5000; });
    game.Hand.Tap("store-short-buy-item");
    EXPECT_EQ(game.Shell->Fitting.Kit, "");

    room.OpenWeeklyTry();
    game.Settle();
    // Both names are copied before the purchase, which may change what is tried on.
    const std::string court = game.Shell->Fitting.Look, ball = game.Shell->Fitting.WeeklyBall;
    // If no purchase is offered, the club must own the court already for the next check to hold.
    if (game.Hand.Sees("kit-preview-buy")) game.Hand.Tap("kit-preview-buy");
    EXPECT_TRUE(app::ClubLooks::Owns(game.Saved(), *app::ClubLooks::Find(court)));
    EXPECT_EQ(game.Shell->Fitting.WeeklyBall, ball) << "the rest of the look is still to be had";
    // Two days carry the clock into the next week, and Render makes the shell notice it without a
    // tap.
    game.Clock.Pass(std::chrono::hours(48));
    game.Shell->Render();
    EXPECT_EQ(game.Shell->Fitting.WeeklyBall, "") << "it is Monday";
}

} // namespace
} // namespace presentation
