/*
 * Takes bags through the running menus, from the slot at home over unlocking and paying to the
 * reveal, and compares what the screen says with what the save file holds. Each test prepares its
 * club in the change given to MenuProgram, acts with Hand and Clock, and reads the outcome from
 * Saved(). Opening a bag books and saves its contents first, and the reveal then only shows them.
 * That is why the balance on the screen may trail the saved one until the coins have landed.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "engine/menu/Label.h"
#include "presentation/text/Loc.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using namespace std::chrono_literals;
using app::BagRules;
using app::BagType;
using app::ProfileData;

constexpr std::chrono::seconds Hours = 13h;

/// Wins these bags; the first two unlock sooner than others.
void Win(ProfileData& club, std::initializer_list<BagType> types) {
    for (const BagType type : types) BagRules::Grant(club, type, {}, 7, {});
}

// The id is part of the slot's key name. With at(), a missing bag throws instead of reading past
// the end.
std::string IdOf(MenuProgram& game, std::size_t bag = 0) { return game.Saved().Bags.at(bag).Id; }

// Starts the first bag and leaves its sheet open, so a test that wants another slot has to close
// the sheet first.
void Unlock(MenuProgram& game) {
    game.Hand.Tap("bag-slot-" + IdOf(game));
    game.Hand.Tap("start-unlock");
}

/// Every card of the club is as good as it gets.
void FinishCards(ProfileData& club) {
    club.Cards.clear();
    for (const app::CardDefinition& card : app::CardCatalog::All()) {
        club.Cards.push_back({card.Id, app::CardCatalog::UsefulTop(club, card), 0});
        // Must follow the push, since it takes the level from the stack that was just added.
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
    // Passing time on the clock draws nothing; the frames let the screens take notice of it.
    game.Frames(30);
    const ProfileData before = game.Saved();
    // The place is looked up once and tapped twice, as a double tap would do it. Looking it up
    // again would miss the case in which something else has moved under the finger.
    const engine::Vec2 slot = game.Hand.Reach("open-bag");
    game.Hand.TapAt(slot);
    game.Hand.TapAt(slot);
    const ProfileData after = game.Saved();
    EXPECT_EQ(after.Bags.size(), 1u) << "it is saved before it is shown";
    // A bag that opened twice, or took the second bag with it, would break this sum or the count
    // above.
    EXPECT_EQ(after.Credits, before.Credits + before.Bags[0].Gold);

    EXPECT_FALSE(game.Hand.Sees("reveal-done")) << "the second tap has not opened the bag that came under it";
    game.Settle();
    game.Hand.Tap("reveal-next");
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
    // Taken while the reveal is still open, so the comparison after the restart shows that the
    // cards did not wait for its end.
    const ProfileData opened = game.Saved();
    game.Restart();
    EXPECT_TRUE(game.Hand.Sees("home-quick"));
    EXPECT_EQ(game.Saved().Cards, opened.Cards);
    EXPECT_FALSE(opened.Cards.empty());
}

TEST(Bags, ShowWhatIsInThemOnlyOnceItIsSaved) {
    MenuProgram game([](ProfileData& club) { Win(club, {BagType::Practice}); });
    game.Hand.Tap("open-bag");
    // The disk breaks only after the sheet is open, so the press that opens the bag is the one
    // that cannot save.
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
        // The first two bags of a club unlock sooner, so two small ones are won and thrown away to
        // give the big one its usual time.
        club.Bags.erase(club.Bags.begin(), club.Bags.begin() + 2);
        club.Credits = 1000;
    });
    Unlock(game);
    const auto price = [&] {
        const std::string words = game.Hand.Read("cut-Finish");
        // Text without a digit gives npos, which min turns into the end of the string, and atoi
        // reads 0 there. So a key that names no price counts as free.
        return std::atoi(words.c_str() + std::min(words.size(), words.find_first_of("0123456789")));
    };
    const int first = price();
    game.Clock.Pass(30min);
    game.Frames(30);
    EXPECT_GT(price(), 0);
    EXPECT_LT(price(), first) << "the price falls on the open sheet";

    const ProfileData waiting = game.Saved();
    const int left = BagRules::RemainingSeconds(waiting.Bags[0], game.Clock.UtcTicks());
    // Leaves 179 seconds, one less than three minutes, without the screens having seen exactly
    // 180. With 1000 seconds left, the clock passes 821.
    game.Clock.Pass(std::chrono::seconds(left - 179));
    game.Frames(30);
    EXPECT_EQ(price(), 0) << "a clock that skips the exact second still makes it free";
    // Turning the clock back leaves 779 seconds, so the bag costs gold again.
    game.Clock.Pass(-10min);
    game.Frames(30);
    // No frame runs between this reading and the tap, so the sum taken must be the one shown.
    const int shown = price();
    EXPECT_GT(shown, 0);
    game.Hand.Tap("cut-Finish");
    EXPECT_EQ(game.Saved().Credits, 1000 - shown);
    game.Hand.Tap("open-bag-sheet");
    EXPECT_TRUE(game.Hand.Sees("reveal-next"));
}

TEST(Bags, AreReadyAndNotRefusedWhenTheClockRunsOutUnderTheFinger) {
    MenuProgram game([](ProfileData& club) { Win(club, {BagType::Small}); });
    Unlock(game);
    const int left = BagRules::RemainingSeconds(game.Saved().Bags[0], game.Clock.UtcTicks());
    // One second stays, so the key for finishing early is still there to be reached.
    game.Clock.Pass(std::chrono::seconds(left - 1));
    game.Frames(30);
    const engine::Vec2 key = game.Hand.Reach("cut-Finish");
    // No frames follow here on purpose: the tap must land on the old key although the time is
    // already up.
    game.Clock.Pass(1s);
    game.Hand.TapAt(key);
    EXPECT_EQ(game.Session().Error(), "");
    EXPECT_TRUE(game.Hand.Sees("open-bag-sheet"));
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
    // Five frames in, the saved club already has the gold, but the balance still shows the sum
    // from before.
    game.Frames(5);
    EXPECT_EQ(game.Hand.Read("reveal-balance"), Loc::Culture().Format(before.Credits, "N0"));
    game.Frames(600);
    EXPECT_EQ(game.Hand.Read("reveal-balance"), Loc::Culture().Format(game.Saved().Credits, "N0"))
        << "the bag's gold and the gold of its cards";
    // Cards that were turned into gold are laid out all the same.
    EXPECT_GT(game.Hand.Find("reveal-fan").Children().size(), 0u);
}

/// The number in a text such as "×12" or "+60".
int NumberIn(const std::string& text) { return std::atoi(text.c_str() + text.find_first_of("0123456789")); }

/// Copies of a card, the card itself among them.
int CopiesOf(const ProfileData& club, const std::string& card) {
    // A card that is not held gives 0, and one with no spare copies gives 1. So a new card that
    // comes with three copies is stored with 2 and counts as 3.
    const auto held = std::ranges::find(club.Cards, card, &app::CardStackData::CardId);
    return held == club.Cards.end() ? 0 : held->Copies + 1;
}

TEST(Bags, ShowExactlyWhatTheClubGains) {
    // Three clubs for each of the five bag types: one as it starts, one with five finished cards
    // and no others, and one with all cards finished. The middle one can get new cards and gold
    // for old ones from the same bag.
    const MenuProgram::Change clubs[]{{},
                                      [](ProfileData& club) {
                                          FinishCards(club);
                                          club.Cards.resize(5);
                                      },
                                      FinishCards};
    for (const BagType type : {BagType::Practice, BagType::Small, BagType::Medium, BagType::Big, BagType::King})
        for (const MenuProgram::Change& prepare : clubs) {
            SCOPED_TRACE(std::string(base::NameOf(type)) + " of club " + std::to_string(&prepare - clubs));
            MenuProgram game([&](ProfileData& club) {
                // The first change is empty and must not be called.
                if (prepare) prepare(club);
                Win(club, {type});
                // With no time to wait, the bag can be opened without unlocking it.
                club.Bags[0].DurationSeconds = 0;
            });
            const ProfileData before = game.Saved();
            game.Hand.Tap("open-bag");
            if (type == BagType::Practice) game.Hand.Tap("open-practice-free");
            game.Hand.Tap("reveal-next");
            game.Frames(300);
            const ProfileData after = game.Saved();
            // The gold shown must cover both the bag's own gold and that of the converted copies,
            // as the credits grow by both.
            EXPECT_EQ(NumberIn(game.Hand.Read("reveal-gold")), after.Credits - before.Credits);
            std::size_t changed = 0, shown = 0;
            for (const auto& tile : game.Hand.Find("reveal-fan").Children()) {
                const std::string card = tile->Name().substr(std::string_view("reveal-card-").size());
                const engine::menu::Element* converted = tile->FindNamed("reveal-converted-" + card);
                // A converted copy pays 5 gold. A tile with "×4" and "+10" has sold 2 copies, so
                // the club must hold 2 more of that card; with "+20" all are sold and the club's
                // count stays the same.
                const int sold = converted ? NumberIn(game.Hand.Read(converted->Name())) / 5 : 0;
                const int copies = NumberIn(tile->Find<engine::menu::Label>(".reveal-copies")->Text()) - sold;
                EXPECT_EQ(copies, CopiesOf(after, card) - CopiesOf(before, card)) << card;
                // Only tiles that left the club something are counted, to match the stacks that
                // changed.
                shown += copies > 0;
            }
            for (const app::CardStackData& held : after.Cards)
                changed += CopiesOf(after, held.CardId) != CopiesOf(before, held.CardId);
            // The loop over the tiles cannot notice a card that the club gained without a tile;
            // comparing the two counts does.
            EXPECT_EQ(shown, changed);
        }
}

TEST(Bags, CountTheGoldThatAVideoPaysOnceMore) {
    MenuProgram game([](ProfileData& club) {
        Win(club, {BagType::Small});
        club.Bags[0].DurationSeconds = 0;
    });
    const int gold = game.Saved().Bags[0].Gold;
    game.Hand.Tap("open-bag");
    game.Hand.Tap("reveal-next");
    // Books the second payment as a finished video would, while the reveal is open. The day is
    // read beforehand, and the same one serves to begin and to complete the claim.
    game.Alter([day = game.Clock.LocalDay()](ProfileData& club) {
        app::ProgressionService service;
        service.CompleteBagGoldDoubleClaim(club, service.BeginBagGoldDoubleClaim(club, day).Id, day);
    });
    EXPECT_THAT(game.Hand.Read("reveal-gold"), testing::HasSubstr("+" + std::to_string(2 * gold)));
    // The sum has no other part because this club starts without credits.
    EXPECT_EQ(game.Saved().Credits, 2 * gold);
}

TEST(Bags, ATapShowsTheEndAtOnceAndLeadsToTheClub) {
    MenuProgram game([](ProfileData& club) { Win(club, {BagType::Practice}); });
    game.Hand.Tap("open-bag");
    game.Hand.Tap("open-practice-free");
    game.Hand.Tap("reveal-next");
    // Ten frames are too few for the coins to land, so the tap comes in the middle of the show.
    game.Frames(10);
    game.Hand.Tap("reveal-table");
    // Two frames must do here, where the tests that let the show run give it 600.
    game.Frames(2);
    EXPECT_EQ(game.Hand.Read("reveal-balance"), Loc::Culture().Format(game.Saved().Credits, "N0"));
    game.Hand.Tap("reveal-cards");
    EXPECT_EQ(game.Session().Destination(), app::AppDestination::Club);
    EXPECT_FALSE(game.Hand.Sees("reveal-cards"));
}

} // namespace
} // namespace presentation
