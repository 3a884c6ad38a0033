/*
 * Shows the results after career, quick and training matches and checks what they tell and where
 * they lead. The played helpers write a finished match into the profile without any play; since
 * nobody has acknowledged it, the program opens on its result. One test saves the match later
 * instead, to watch the gold being counted. Expected amounts and names are taken from the profile
 * itself, so they follow the catalogues when those change.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "app/catalogues/ClubSquad.h"
#include "presentation/shell/LayoutGuard.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

const std::string& FirstFixture() { return app::CareerCatalog::Fixtures().front().Id; }

// One way for a match to end: a name for traces and pictures, the change that writes it into the
// profile, and the words with which the main button must begin.
struct Ending {
    const char* Name;
    MenuProgram::Change Play;
    const char* WayOn;
};

const std::vector<Ending>& Endings() {
    // Built once, at the first call. The scores give the club's points first, so 5 to 7 is the
    // lost match.
    static const std::vector<Ending> endings{
        {"career-won", [](app::ProfileData& club) { played::Career(club, FirstFixture(), 7, 3); }, "NEXT: "},
        {"career-lost", [](app::ProfileData& club) { played::Career(club, FirstFixture(), 5, 7); }, "TRY AGAIN"},
        {"quick-won", [](app::ProfileData& club) { played::Quick(club, 7, 5); }, "NEXT QUICK MATCH"},
        {"quick-lost", [](app::ProfileData& club) { played::Quick(club, 2, 7); }, "NEXT QUICK MATCH"},
        {"training", [](app::ProfileData& club) { played::Tutorial(club); }, "CONTINUE"},
    };
    return endings;
}

/// With BRIMVALE_PICTURES set, every screen is photographed into that folder.
void Photograph(MenuProgram& game, const std::string& name) {
    if (const char* folder = std::getenv("BRIMVALE_PICTURES")) game.Shoot(std::string(folder) + "/" + name + ".png");
}

TEST(Results, ShowEveryEndingAndTheWayOn) {
    for (const MenuDevice& device : {MenuDevice::Phone, MenuDevice::Small})
        for (const Ending& ending : Endings()) {
            SCOPED_TRACE(std::string(ending.Name) + " " + std::string(device.Name));
            MenuProgram game(ending.Play, {.Device = device, .PixelsPerPoint = 2});
            game.Settle();
            Photograph(game, std::string(ending.Name) + "-" + std::string(device.Name));
            // Only the beginning is compared, because the name of the next match follows after
            // "NEXT: ".
            EXPECT_THAT(game.Hand.Read("result-primary"), testing::StartsWith(ending.WayOn));
            // Not each ending offers a second way out; without one there is nothing more to tap
            // here.
            if (!game.Hand.Sees("result-main")) continue;
            if (game.Hand.Sees("open-result-stats")) {
                game.Hand.Tap("open-result-stats");
                game.Settle();
                Photograph(game, std::string(ending.Name) + "-stats-" + std::string(device.Name));
                game.Hand.Tap("sheet-close");
            }
            game.Hand.Tap("result-main");
            // Going home must also put the result away, or it would still be waiting.
            EXPECT_FALSE(game.Saved().HasPendingResult);
            EXPECT_TRUE(game.Hand.Sees("home-quick"));
        }
}

/// The last match of the career is won, and no bag finds room.
void WinTheLastMatchWithFullRacks(app::ProfileData& club) {
    for (const app::CareerFixture& fixture : app::CareerCatalog::Fixtures()) played::Career(club, fixture.Id, 7, 5);
}

TEST(Results, FitTheSmallestPhoneHoweverMuchTheyTell) {
    MenuProgram game(WinTheLastMatchWithFullRacks, {.Device = MenuDevice::Small});
    // Another moment comes before the results and has to be tapped away.
    game.Hand.Tap("moment-next");
    game.Settle();
    // Both notes must be there, as the layout is to be measured at its fullest.
    ASSERT_TRUE(game.Hand.Sees("result-king-held") && game.Hand.Sees("result-practice-full"));
    EXPECT_LE(game.Hand.Find("result-practice-full").WorldBox().YMax(), game.Hand.Find("result-primary").WorldBox().Y);
}

TEST(Results, CountTheGoldOnceAndAddUpToWhatTheClubGained) {
    MenuProgram game;
    const std::int32_t before = game.Saved().Credits;
    game.Shell->Save([](app::ProfileData& club) { played::Career(club, FirstFixture(), 7, 3); }, [] {});
    // Several causes build the results in the frame in which they appear.
    game.Shell->GoTo(app::AppDestination::Results);
    game.Shell->Render();
    // Three frames are too few for the counting to finish, so the full sum must not be shown yet.
    game.Frames(3);
    // The difference in the profile takes in whatever the match paid, so the sum shown may leave
    // nothing out.
    const std::string gained = "+" + std::to_string(game.Saved().Credits - before);
    EXPECT_NE(game.Hand.Read("result-coins"), gained) << "it counts up";
    game.Settle();
    EXPECT_EQ(game.Hand.Read("result-coins"), gained);
    game.Hand.Tap("result-reward");
    game.Hand.Tap("sheet-close");
    // Read without settling: a count that began again on the return from the sheet would still
    // show less.
    EXPECT_EQ(game.Hand.Read("result-coins"), gained) << "and not again";
}

TEST(Results, NameTheCardsInABagAsTheClubDoes) {
    MenuProgram game([](app::ProfileData& club) {
        club.WomensTeams = true;
        played::Quick(club);
    });
    game.Hand.Tap("result-reward");
    const std::string rewards = game.Hand.Read("reward-sheet");
    const app::ProfileData club = game.Saved();
    // The bag is looked up by the id that the result carries, and the ASSERT guards the use of the
    // iterator below.
    const auto bag = std::ranges::find(club.Bags, club.PendingResult.DailyQuickBagId, &app::BagData::Id);
    ASSERT_NE(bag, club.Bags.end());
    // Without a player's card in the bag the loop below would not test a player's name.
    EXPECT_THAT(bag->Cards,
                testing::Contains(testing::Field(&app::BagCardData::CardId, testing::StartsWith("player-"))));
    for (const app::BagCardData& card : bag->Cards) {
        const std::string name = app::ClubSquad::CardName(club, *app::CardCatalog::Find(card.CardId));
        EXPECT_THAT(rewards, testing::HasSubstr(name + " ×" + std::to_string(card.Copies)));
    }
}

TEST(Results, LeadIntoTheNextMatch) {
    MenuProgram game([](app::ProfileData& club) { played::Career(club, FirstFixture(), 7, 3); });
    game.Hand.Tap("result-primary");
    game.Frames(2);
    ASSERT_TRUE(game.Session().Runner());
    // The first fixture is won, so the button must start the second, at index 1.
    EXPECT_EQ(game.Saved().ActiveSession.FixtureId, app::CareerCatalog::Fixtures()[1].Id);
}

} // namespace
} // namespace presentation
