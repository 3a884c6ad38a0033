/*
 * Plays careers through the menus and compares what the results screen shows with what the save
 * file gained. The first test decides its matches by awarding points directly, which makes a whole
 * career quick; the second lets a match run its course. Both save the profile before a match and
 * hand it to the same check afterwards.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <bit>
#include <set>

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "tests/presentation/hud/FingerPlayer.h"
#include "tests/presentation/life/Life.h"

namespace presentation {
namespace {

using app::CareerCatalog;
using app::ProfileData;

/// The sum of all amounts written as "+12".
int Sum(const std::string& text) {
    int sum = 0;
    // The number ends at the first character that is no digit, so "+12 +3" gives 15 and a text
    // without a plus gives 0.
    for (std::size_t plus = text.find('+'); plus != std::string::npos; plus = text.find('+', plus + 1))
        sum += std::atoi(text.c_str() + plus + 1);
    return sum;
}

/// What the results show is what the save file has gained since the match began.
void CheckResult(Life& life, const ProfileData& before) {
    MenuProgram& game = life.Game;
    const ProfileData after = game.Saved();
    // A control that is not on the screen counts as 0, so an amount may be missing just when
    // nothing was gained.
    const auto amount = [&](std::string_view control) { return life.Sees(control) ? Sum(game.Hand.Read(control)) : 0; };
    game.Frames(30);
    EXPECT_EQ(amount("result-coins"), after.Credits - before.Credits);
    EXPECT_EQ(amount("result-gems"), after.Gems - before.Gems);
    const auto tiles = game.Shell->Frame().Safe().FindAll(".result-bag-tile");
    EXPECT_EQ(tiles.size(), after.Bags.size() - before.Bags.size());

    const app::MatchResultData& result = after.PendingResult;
    EXPECT_THAT(game.Hand.Read("result-scoreline"),
                testing::HasSubstr(std::to_string(result.UserScore) + " – " + std::to_string(result.OpponentScore)));
    const auto stars = game.Shell->Frame().Safe().FindAll(".star.earned");
    // The mask has one bit for each star: 0b101 must show two earned stars.
    EXPECT_EQ(stars.size(), std::popcount(static_cast<unsigned>(result.StarMask)));

    if (!life.Sees("result-reward")) return;
    life.Tap("result-reward");
    EXPECT_EQ(Sum(game.Hand.Read("reward-sheet")), after.Credits - before.Credits);
    life.Tap("sheet-close");
}

TEST(ACareer, IsWonByFingersAndBeginsAgain) {
    Life life({}, {.Device = MenuDevice::Small});
    MenuProgram& game = life.Game;
    const std::set<std::size_t> lost{1, 7, 17};
    life.Tap("home-career career-play");
    for (std::size_t i = 0; i < CareerCatalog::Fixtures().size(); ++i) {
        const app::CareerFixture& fixture = CareerCatalog::Fixtures()[i];
        SCOPED_TRACE(fixture.Id);
        // Fixtures 1, 7 and 17, counted from zero, are lost twice before they are won, so loss
        // runs 2, 1, 0. The check of the active session shows that a lost fixture comes again; the
        // loser's points vary from 0 to 5.
        for (int loss = lost.contains(i) ? 2 : 0; loss >= 0; --loss) {
            const bool wins = loss == 0;
            const ProfileData before = game.Saved();
            EXPECT_EQ(before.ActiveSession.FixtureId, fixture.Id);
            life.Decide(wins, static_cast<int>(i % 6));
            const bool isTrophy = wins && CareerCatalog::IsLeagueFinal(fixture);
            EXPECT_EQ(life.Sees("moment-next"), isTrophy);
            if (isTrophy) life.Tap("moment-next");
            CheckResult(life, before);
            EXPECT_EQ(game.Saved().EarnedTrophyIds.size() - before.EarnedTrophyIds.size(), isTrophy ? 1 : 0);
            life.Tap("result-primary");
        }
    }

    life.Tap("finale-again confirm-career-again");
    EXPECT_EQ(game.Saved().CareerRuns, 1);
    EXPECT_EQ(app::CareerRestart::Titles(game.Saved(), CareerCatalog::MaxLeague), 1);
    life.Tap("career-play");
    life.Decide(true);
    // The list holds just the first fixture, so nothing cleared in the first run is left.
    EXPECT_EQ(game.Saved().ClearedFixtureIds, std::vector{CareerCatalog::Fixtures().front().Id});
}

TEST(ACareer, BeginsWithAMatchFromHomeToHome) {
    Life life({}, {.Device = {"tiny", 195, 422}});
    MenuProgram& game = life.Game;
    game.Program.App.PushClock(1.0 / 30.0);
    FingerPlayer player;
    const ProfileData before = game.Saved();
    life.Tap("home-career career-play");
    // Ten minutes at 30 frames a second, or 18,000 frames, is the limit. The loop itself does not
    // fail when it runs out; the wait for the results does, by throwing.
    for (int frame = 0; frame < 10 * 60 * 30 && !game.Saved().HasPendingResult; ++frame) game.Frames(1);
    life.WaitUntil([&] { return life.Sees("result-primary"); }, "the results");
    CheckResult(life, before);
    EXPECT_GT(game.Saved().Lifetime.AttackPoints, 0);
    life.Tap("result-main");
    EXPECT_TRUE(life.Sees("home-quick"));
}

} // namespace
} // namespace presentation
