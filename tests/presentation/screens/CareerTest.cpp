/*
 * Walks through the career ladder, the sheet of a single match, a match left half way and the
 * training welcome, as a user would. Each test builds a MenuProgram, mostly with a profile change
 * that sets the scene, taps elements by their names through Hand, and then compares what is on the
 * screen with Saved(). Frames passes time so that a match can start or end, and Settle lets the
 * screen come to rest before something is measured.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/economy/BagRules.h"
#include "engine/menu/ScrollView.h"
#include "presentation/screens/career/MatchSheet.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using app::AppDestination;
using app::CareerCatalog;
using app::ProfileData;

/// The first matches of the ladder, won and seen.
void WinFixtures(ProfileData& club, std::size_t count) {
    // The index is not checked against the catalogue, so count may be at most Fixtures().size().
    // The club's own points come first: 7 to 3 is a win.
    for (std::size_t i = 0; i < count; ++i) played::Career(club, CareerCatalog::Fixtures()[i].Id, 7, 3);
    // The Results tests leave this out and find the results when the program opens. The tests here
    // begin at home, so the last result has to be put away first.
    app::ProfileLifecycle::AcknowledgeResult(club);
}

void WinAll(ProfileData& club) { WinFixtures(club, CareerCatalog::Fixtures().size()); }

/// A career match is left, and waits at home.
void LeaveMatch(MenuProgram& game, const std::string& fixture) {
    // The frames after each call let the match begin and then end. A failed ASSERT leaves only
    // this helper, and the calling test still goes on.
    game.Session().StartCareer(fixture);
    game.Frames(2);
    game.Session().ExitMatch(true);
    game.Frames(2);
    ASSERT_TRUE(game.Saved().HasCheckpoint);
}

TEST(Career, LeadsFromTheLadderIntoTheNextMatch) {
    // Seven wins cover the indices 0 to 6, which finishes the local league and makes regional-02
    // the next match.
    MenuProgram game([](ProfileData& club) { WinFixtures(club, 7); });
    game.Hand.Tap("home-career");
    EXPECT_TRUE(game.Hand.Sees("fixture-regional-02"));
    game.Hand.Tap("career-league-local");
    EXPECT_TRUE(game.Hand.Sees("fixture-local-01"));
    EXPECT_FALSE(game.Hand.Sees("career-play")) << "nothing is left to win there";
    game.Settle();
    // The newly chosen league must be shown from its top. The cast to a reference throws if the
    // element is no ScrollView, which fails the test as well.
    EXPECT_EQ(dynamic_cast<engine::menu::ScrollView&>(game.Hand.Find("career-list")).Offset(), 0.0f);
    // Opening the career anew must lead back to the league of the next match, since the local
    // league just shown has no career-play.
    game.Hand.Tap("career-back");
    game.Hand.Tap("home-career");
    game.Hand.Tap("career-play");
    game.Frames(2);
    ASSERT_TRUE(game.Session().Runner());
    EXPECT_EQ(game.Saved().ActiveSession.FixtureId, "regional-02");
}

TEST(Career, BeginsAgainAndPaysWhatItPromised) {
    MenuProgram game(WinAll);
    // A copy, because the profile changes below and the payment is measured as a difference.
    const ProfileData before = game.Saved();
    game.Hand.Tap("home-career");
    game.Hand.Tap("career-again-open");
    game.Hand.Tap("confirm-career-again");
    const ProfileData after = game.Saved();
    EXPECT_EQ(after.CareerRuns, 1);
    EXPECT_EQ(after.Credits - before.Credits, 1000);
    EXPECT_EQ(after.Gems - before.Gems, 50);
    EXPECT_TRUE(game.Hand.Sees("fixture-local-01"));
    EXPECT_TRUE(game.Hand.Sees("career-play"));
}

TEST(MatchSheet, TellsWhatAMatchPaysAndStartsIt) {
    MenuProgram game;
    game.Hand.Tap("home-career");
    game.Hand.Tap("fixture-details-local-01");
    EXPECT_THAT(game.Hand.Read("match-goals"),
                testing::AllOf(testing::HasSubstr("100"), testing::HasSubstr("20"), testing::HasSubstr("30")));
    game.Hand.Tap("start-match");
    game.Frames(2);
    ASSERT_TRUE(game.Session().Runner());
    EXPECT_EQ(game.Saved().ActiveSession.FixtureId, "local-01");
    game.Session().ExitMatch(false);
    game.Frames(2);
    EXPECT_FALSE(game.Hand.Sees("match-sheet"));
}

TEST(MatchSheet, PaysAgainForAWinButNotForStars) {
    MenuProgram game([](ProfileData& club) { WinFixtures(club, 1); });
    game.Shell->GoTo(AppDestination::Career, "Sheet:Match:");
    const std::string goals = game.Hand.Read("match-goals");
    // The sheet names no fixture after its last colon, yet must describe one already won: 60 in
    // place of the 100 for a first win, and two goals marked as earned.
    EXPECT_THAT(goals, testing::HasSubstr("60"));
    EXPECT_THAT(goals, testing::Not(testing::HasSubstr("100")));
    EXPECT_THAT(goals, testing::ContainsRegex("Earned.*Earned"));
}

TEST(MatchSheet, TellsWhichBagAWinBringsOrWhyNone) {
    const auto fillSlots = [](ProfileData& club) {
        // The loop ends because each grant fills a slot; a rack that is already full gets nothing.
        while (app::BagRules::SlotBags(club) < app::BagRules::Slots)
            app::BagRules::Grant(club, app::BagType::Small, "", 7, {});
    };
    const std::string today = ApplicationShell::LocalDay();
    // Each case pairs a profile change with the words it must bring. Full slots turn the small bag
    // into 20 gold, a used-up day gives none at all, and after five wins the sixth match promises
    // its King Bag although the slots are full.
    const std::vector<std::pair<MenuProgram::Change, std::string>> cases{
        {{}, "Small Bag"},
        {fillSlots, "+20 gold"},
        {[&](ProfileData& club) {
             // The slots stay empty here, so that the daily limit alone is the reason for the
             // missing bag.
             for (int i = 0; i < app::BagRules::SmallBagsPerDay; ++i) app::BagRules::CountSmallBag(club, today);
         },
         "No bag this time"},
        {[&](ProfileData& club) {
             WinFixtures(club, 5);
             fillSlots(club);
         },
         "King Bag"},
    };
    for (const auto& [change, line] : cases) {
        MenuProgram game(change);
        game.Shell->Of<presentation::MatchSheet>().ShowFixture(CareerCatalog::NextFixture(game.Saved())->Id);
        EXPECT_THAT(game.Hand.Read("match-detail"), testing::HasSubstr(line));
    }
}

TEST(SavedMatch, ComesBeforeAnyOther) {
    MenuProgram game;
    LeaveMatch(game, "local-01");
    game.Shell->GoTo(AppDestination::Career, "Sheet:Match:");
    game.Hand.Tap("start-match");
    EXPECT_FALSE(game.Session().Runner());
    EXPECT_TRUE(game.Hand.Sees("resume-checkpoint"));
    EXPECT_TRUE(game.Saved().HasCheckpoint);
}

TEST(SavedMatch, IsGivenUpOnlyWhenAskedTwice) {
    MenuProgram game;
    LeaveMatch(game, "local-01");
    // The first tap merely asks. Back answers no and keeps the match; abandon-checkpoint is the
    // second yes.
    game.Hand.Tap("discard-checkpoint");
    game.Hand.Press(engine::Key::Back);
    EXPECT_TRUE(game.Saved().HasCheckpoint);
    game.Hand.Tap("discard-checkpoint");
    game.Hand.Tap("abandon-checkpoint");
    EXPECT_FALSE(game.Saved().HasCheckpoint);
    EXPECT_TRUE(game.Hand.Sees("home-quick"));
}

TEST(TrainingWelcome, CanBeSkipped) {
    MenuProgram game;
    game.Shell->GoTo(AppDestination::Tutorial);
    game.Hand.Tap("skip-tutorial");
    EXPECT_TRUE(game.Saved().TutorialSkipped);
    EXPECT_TRUE(game.Hand.Sees("home-quick"));
}

} // namespace
} // namespace presentation
