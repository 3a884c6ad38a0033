/*
 * Follows bags from the rack through unlocking, paying and the reveal, and then checks how those
 * states look on several devices. Win puts bags into the club before or during a program, Unlock
 * starts the first one, and the program's clock is moved by hand instead of waiting. The behaviour
 * tests compare the saved profile with what the reveal shows, because a bag is saved as opened
 * before its contents appear. The picture tests walk through the same states and pass each of them
 * to Check, in normal and in lengthened texts.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "presentation/text/Loc.h"
#include "tools/menus/hand/MenuProgram.h"
#include "tools/menus/hand/ScreenFaults.h"

namespace presentation {
namespace {

using namespace std::chrono_literals;
using app::BagRules;
using app::BagType;
using app::ProfileData;

// Passed in one step to bring a bag that has been started beyond its unlocking time.
constexpr std::chrono::seconds Hours = 13h;

/// Wins these bags; the first two unlock sooner than others.
void Win(ProfileData& club, std::initializer_list<BagType> types) {
    // Bags are granted in the order of the list, and the tests rely on that order when they pick a
    // bag by its index.
    for (const BagType type : types) BagRules::Grant(club, type, {}, 7, {});
}

// Reads the saved profile, so a bag that was not saved is not found; at() throws for an index
// beyond the last bag.
std::string IdOf(MenuProgram& game, std::size_t bag = 0) { return game.Saved().Bags.at(bag).Id; }

// Works on the first bag and leaves its sheet open. Callers close the sheet before they tap
// anything on the rack.
void Unlock(MenuProgram& game) {
    game.Hand.Tap("bag-slot-" + IdOf(game));
    game.Hand.Tap("start-unlock");
}

/// Every card of the club is as good as it gets.
void FinishCards(ProfileData& club) {
    club.Cards.clear();
    for (const app::CardDefinition& card : app::CardCatalog::All()) {
        club.Cards.push_back({card.Id, app::CardCatalog::UsefulTop(club, card), 0});
        app::CardStacks::ApplyTeamCard(club, card, club.Cards.back().Level);
    }
}

TEST(Bags, WaitUnlockAndOpenOnce) {
    MenuProgram game([](ProfileData& club) { Win(club, {BagType::Small, BagType::Medium}); });
    const std::string first = IdOf(game), second = IdOf(game, 1);
    Unlock(game);
    EXPECT_TRUE(game.Saved().Bags[0].Started());
    game.Hand.Tap("sheet-close");
    game.Hand.Tap("bag-slot-" + second);
    EXPECT_FALSE(game.Hand.Find("start-unlock").IsEnabled()) << "one at a time";
    game.Hand.Tap("sheet-close");

    game.Clock.Pass(Hours);
    game.Frames(30);
    const ProfileData before = game.Saved();
    // Measured once, so that both taps meet the same point even though the first one replaces the
    // rack with the reveal.
    const engine::Vec2 slot = game.Hand.Reach("open-bag");
    game.Hand.TapAt(slot);
    game.Hand.TapAt(slot);
    const ProfileData after = game.Saved();
    EXPECT_EQ(after.Bags.size(), 1u) << "it is saved before it is shown";
    // The gold is added exactly once. A second opening would also have emptied the rack, where one
    // bag must remain.
    EXPECT_EQ(after.Credits, before.Credits + before.Bags[0].Gold);

    ASSERT_TRUE(game.Hand.Sees("reveal-done")) << "the second tap met the closed bag";
    // Enough frames for the coins to finish counting, as the balance shown lags behind the saved
    // one until then.
    game.Frames(600);
    EXPECT_EQ(game.Hand.Read("reveal-balance"), Loc::Culture().Format(after.Credits, "N0")) << "all coins have landed";
    EXPECT_THAT(game.Hand.Read("reveal-gold"), testing::HasSubstr("+" + std::to_string(before.Bags[0].Gold)));
    game.Hand.Tap("reveal-done");
    EXPECT_TRUE(game.Hand.Sees("home-quick"));
}

TEST(Bags, LoseNothingWhenTheProgramEndsDuringTheReveal) {
    MenuProgram game([](ProfileData& club) { Win(club, {BagType::Practice}); });
    game.Hand.Tap("open-bag");
    game.Hand.Tap("open-practice-free");
    ASSERT_TRUE(game.Hand.Sees("reveal-next"));
    // Taken while the reveal is still waiting for its first tap, so the cards must already be
    // saved at this point.
    const ProfileData opened = game.Saved();
    game.Restart();
    EXPECT_TRUE(game.Hand.Sees("home-quick"));
    EXPECT_EQ(game.Saved().Cards, opened.Cards);
    // Without this, two empty lists would count as equal above and the test would pass with no
    // cards at all.
    EXPECT_FALSE(opened.Cards.empty());
}

TEST(Bags, ShowWhatIsInThemOnlyOnceItIsSaved) {
    MenuProgram game([](ProfileData& club) { Win(club, {BagType::Practice}); });
    game.Hand.Tap("open-bag");
    // The disk fails only after the sheet is open, so it is the opening itself that cannot be
    // saved. The bag must then stay in the club and its contents stay hidden.
    game.BreakDisk();
    game.Hand.Tap("open-practice-free");
    game.Settle();
    EXPECT_FALSE(game.Hand.Sees("reveal-next"));
    game.RepairDisk();
    EXPECT_EQ(game.Saved().Bags.size(), 1u);
}

TEST(Bags, CostTheShownGoldAndNothingInTheLastThreeMinutes) {
    MenuProgram game([](ProfileData& club) {
        Win(club, {BagType::Small, BagType::Small, BagType::Big});
        // The first two bags of a club unlock sooner, so two small ones are won and removed to
        // leave a big bag with its ordinary time.
        club.Bags.erase(club.Bags.begin(), club.Bags.begin() + 2);
        club.Credits = 1000;
    });
    Unlock(game);
    const auto price = [&] {
        // Reads the number from its first digit on. Without a digit, find_first_of gives npos, min
        // turns that into the end of the text, and atoi of nothing is 0, so a label without a
        // number counts as free. atoi stops at a separator: \"1,200\" would read as 1, so prices
        // here must stay below a thousand.
        const std::string words = game.Hand.Read("cut-Finish");
        return std::atoi(words.c_str() + std::min(words.size(), words.find_first_of("0123456789")));
    };
    const int first = price();
    game.Clock.Pass(30min);
    game.Frames(30);
    EXPECT_GT(price(), 0);
    EXPECT_LT(price(), first) << "the price falls on the open sheet";

    const ProfileData waiting = game.Saved();
    const int left = BagRules::RemainingSeconds(waiting.Bags[0], game.Clock.UtcTicks());
    // Leaves 179 seconds, one less than three minutes. With 1000 seconds left the clock jumps by
    // 821 and never stands at exactly 180.
    game.Clock.Pass(std::chrono::seconds(left - 179));
    game.Frames(30);
    EXPECT_EQ(price(), 0) << "a clock that skips the exact second still makes it free";
    // Setting the clock back by ten minutes leaves 779 seconds, so the bag must cost gold again.
    game.Clock.Pass(-10min);
    game.Frames(30);
    // Read before the tap, because the gold that is taken must be the price the player saw.
    const int shown = price();
    EXPECT_GT(shown, 0);
    game.Hand.Tap("cut-Finish");
    EXPECT_EQ(game.Saved().Credits, 1000 - shown);
    game.Hand.Tap("open-bag-sheet");
    EXPECT_TRUE(game.Hand.Sees("reveal-next"));
}

TEST(Bags, PayGoldForCardsThatAreComplete) {
    MenuProgram game([](ProfileData& club) {
        FinishCards(club);
        Win(club, {BagType::Practice});
    });
    const ProfileData before = game.Saved();
    game.Hand.Tap("open-bag");
    game.Hand.Tap("open-practice-free");
    game.Hand.Tap("reveal-next");
    game.Frames(5);
    // After five frames the balance still shows the old amount; the gold is counted in later.
    EXPECT_EQ(game.Hand.Read("reveal-balance"), Loc::Culture().Format(before.Credits, "N0"));
    game.Frames(600);
    EXPECT_EQ(game.Hand.Read("reveal-balance"), Loc::Culture().Format(game.Saved().Credits, "N0"))
        << "the bag's gold and the gold of its cards";
    EXPECT_GT(game.Hand.Find("reveal-fan").Children().size(), 0u);
}

TEST(Bags, CountTheGoldThatAVideoPaysOnceMore) {
    MenuProgram game([](ProfileData& club) {
        Win(club, {BagType::Small});
        // A duration of zero makes the bag ready at once, without unlocking it or moving the
        // clock.
        club.Bags[0].DurationSeconds = 0;
    });
    const int gold = game.Saved().Bags[0].Gold;
    game.Hand.Tap("open-bag");
    game.Hand.Tap("reveal-next");
    // The claim is begun and completed in one alteration while the reveal is open, as if a video
    // had been watched. The id from the first call is what the second needs.
    game.Alter([day = game.Clock.LocalDay()](ProfileData& club) {
        app::ProgressionService service;
        service.CompleteBagGoldDoubleClaim(club, service.BeginBagGoldDoubleClaim(club, day).Id, day);
    });
    // A bag with 40 gold must now read +80, and the credits must be 80 too, since this club starts
    // without any.
    EXPECT_THAT(game.Hand.Read("reveal-gold"), testing::HasSubstr("+" + std::to_string(2 * gold)));
    EXPECT_EQ(game.Saved().Credits, 2 * gold);
}

TEST(Bags, ATapShowsTheEndAtOnceAndLeadsToTheClub) {
    MenuProgram game([](ProfileData& club) { Win(club, {BagType::Practice}); });
    game.Hand.Tap("open-bag");
    game.Hand.Tap("open-practice-free");
    game.Hand.Tap("reveal-next");
    // Ten frames leave the show in the middle. After the tap two frames must be enough for the
    // final balance, where other tests let 600 pass.
    game.Frames(10);
    game.Hand.Tap("reveal-table");
    game.Frames(2);
    EXPECT_EQ(game.Hand.Read("reveal-balance"), Loc::Culture().Format(game.Saved().Credits, "N0"));
    game.Hand.Tap("reveal-cards");
    EXPECT_EQ(game.Session().Destination(), app::AppDestination::Club);
    EXPECT_FALSE(game.Hand.Sees("reveal-cards"));
}

// ---- How they look

/// With BRIMVALE_PICTURES set, every state is photographed into that folder.
void Check(MenuProgram& game, const std::string& state) {
    const std::string name = state + "-" + std::string(game.Options.Device.Name);
    SCOPED_TRACE(name);
    if (const char* folder = std::getenv("BRIMVALE_PICTURES")) game.Shoot(std::string(folder) + "/" + name + ".png");
    EXPECT_THAT(ScreenFaults(game), testing::IsEmpty());
    Loc::Use("pseudo");
    // Changing the language does not alter texts that are already built, so the shell is rendered
    // again, here and after the change back. Without that change back, the next states would be
    // checked in the lengthened texts.
    game.Shell->Render();
    game.Frames(90);
    EXPECT_THAT(ScreenFaults(game), testing::IsEmpty()) << "longer texts";
    Loc::Use("en");
    game.Shell->Render();
    game.Settle();
}

class BagPictures : public testing::TestWithParam<MenuDevice> {};

TEST_P(BagPictures, RackAndSheet) {
    MenuProgram game({}, {.Device = GetParam(), .PixelsPerPoint = 2});
    game.Settle();
    Check(game, "rack-empty");
    game.Alter([](ProfileData& club) {
        // The order matters: index 0 is the small bag that Unlock starts, and index 2 is the big
        // one whose sheet is opened later.
        Win(club, {BagType::Small, BagType::Medium, BagType::Big, BagType::King, BagType::Practice, BagType::Practice});
        club.Credits = 500;
    });
    Unlock(game);
    game.Settle();
    Check(game, "sheet-unlocking");
    game.Hand.Tap("sheet-close");
    game.Settle();
    Check(game, "rack-full");
    // Shows the sheet of a bag that cannot start because another is unlocking. The same bag is
    // opened again after the hours have passed, when nothing stands in its way.
    game.Hand.Tap("bag-slot-" + IdOf(game, 2));
    game.Settle();
    Check(game, "sheet-another");
    game.Hand.Tap("sheet-close");
    game.Clock.Pass(Hours);
    game.Settle();
    Check(game, "rack-ready");
    game.Hand.Tap("bag-slot-" + IdOf(game, 2));
    game.Settle();
    Check(game, "sheet-waiting");
    game.Hand.Tap("sheet-close");
    game.Hand.Tap("open-bag");
    game.Settle();
    Check(game, "sheet-practice");
}

TEST_P(BagPictures, Reveal) {
    for (const BagType type : {BagType::Medium, BagType::King, BagType::Practice}) {
        MenuProgram game(
            [type](ProfileData& club) {
                Win(club, {type});
                club.Bags[0].DurationSeconds = 0;
                club.Credits = 300;
            },
            {.Device = GetParam(), .PixelsPerPoint = 2});
        const std::string name = "reveal-" + std::string(base::NameOf(type));
        game.Hand.Tap("open-bag");
        // A practice bag has a sheet of its own that needs one more tap; the other two go straight
        // to the reveal.
        if (type == BagType::Practice) game.Hand.Tap("open-practice-free");
        game.Settle();
        Check(game, name + "-closed");
        game.Hand.Tap("reveal-next");
        game.Frames(600);
        Check(game, name);
    }
}

// The device's name becomes part of the test's name, so it must be unique and made of characters
// that GoogleTest accepts there.
INSTANTIATE_TEST_SUITE_P(Devices, BagPictures,
                         testing::Values(MenuDevice::Phone, MenuDevice::Small, MenuDevice::Tablet),
                         [](const auto& device) { return std::string(device.param.Name); });

} // namespace
} // namespace presentation
