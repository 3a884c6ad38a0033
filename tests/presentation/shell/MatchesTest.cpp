/*
 * Plays matches started from the menus and checks what is saved, shown and heard around them. The
 * fixture drives the program frame by frame through PlayUntil, which serves for the user as long
 * as a match is running and stops at a condition the test names. The tests then restart the
 * program, break its disk or tap its buttons, and compare the saved profile with what the player
 * sees. The cloud test has a Life of its own instead of the fixture.
 */
#include <gtest/gtest.h>

#include "engine/sound/SoundDevice.h"
#include "tests/ServeForUser.h"
#include "tests/presentation/life/Life.h"

namespace presentation {
namespace {

/// Plays matches from the menus, quickly: the user serves and does nothing else.
struct MenuMatches : testing::Test, Life {
    MenuMatches() : Life({}, {.Device = {"tiny", 195, 422}}) {}

    // Needs a running match: the runner is followed without a check, so conditions that may be
    // asked outside a match test Runner() first.
    gameplay::MatchSimulation& Match() const { return *Game.Session().Runner()->Simulation(); }
    int Points() const { return Match().Rules().ScoreNear() + Match().Rules().ScoreFar(); }
    void BeginQuickMatch() {
        Game.Hand.Tap("home-quick");
        PlayUntil([&] { return Game.Session().Runner() != nullptr; });
    }
    /// Ten minutes at most.
    template <typename Done>
    void PlayUntil(Done done) {
        // 10 * 60 * 15 is 9000 frames, ten minutes at 15 frames a second.
        for (int i = 0; i < 10 * 60 * 15 && !done(); ++i) {
            if (Game.Session().Runner()) ServeForUser(Match());
            Game.Frames(1);
        }
        // The condition is asked once more here, so it must not change anything. A failure leaves
        // only this function, not the test that called it.
        ASSERT_TRUE(done());
    }
};

TEST_F(MenuMatches, ARestartAfterAMatchShowsItsResult) {
    BeginQuickMatch();
    PlayUntil([&] { return Game.Saved().HasPendingResult; });
    // Copied before the restart, to compare with what is read afterwards.
    const std::string played = Game.Saved().PendingResult.SessionId;
    Game.Restart();
    EXPECT_EQ(Game.Session().Destination(), app::AppDestination::Results);
    EXPECT_EQ(Game.Saved().PendingResult.SessionId, played);
}

TEST(MatchInTheCloud, HasItsResultBeforeThatIsLeft) {
    Life life({}, {.Device = {"tiny", 195, 422}, .BootFrames = 10});
    MenuProgram& game = life.Game;
    // Cloud and disk start out equal, so it is the pending result below that shows the save has
    // moved on.
    game.Services.Cloud = game.Disk.Contents.at(game.SaveName);
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    life.Decide(true);
    EXPECT_TRUE(game.Saved().HasPendingResult);
    EXPECT_TRUE(game.Services.Cloud == game.Disk.Contents.at(game.SaveName))
        << "whoever goes on with another device would miss the match";
}

TEST_F(MenuMatches, ATapThatComesTooLateForTheFinaleLeavesTheResultsToBeRead) {
    BeginQuickMatch();
    PlayUntil([&] { return Game.Session().Destination() == app::AppDestination::Results; });
    // The first tap goes to the button's place and must leave the result pending; only the second
    // one may acknowledge it.
    Game.Hand.TapAt(Game.Hand.Reach("result-primary"));
    EXPECT_TRUE(Game.Saved().HasPendingResult);
    Game.Hand.Tap("result-primary");
    EXPECT_FALSE(Game.Saved().HasPendingResult);
}

TEST_F(MenuMatches, TheCrowdIsHeardAtTheResultAndTheThemeComesBackAfterIt) {
    engine::SoundDevice::Open(engine::SoundDevice::Output::Memory);
    // The output in memory is opened first, so the restarted program finds it in place.
    Game.Restart();
    Hear(true, false);
    Game.Frames(15);
    EXPECT_GT(Loudness(1.0), 0.01f) << "the theme, at home";
    BeginQuickMatch();
    PlayUntil([&] { return Game.Session().Destination() == app::AppDestination::Results; });
    Game.Frames(10 * 15);
    EXPECT_EQ(Loudness(1.0), 0.0f) << "the theme waits";
    // Until here only the theme was let through, which is why the silence above says nothing about
    // the crowd.
    Hear(false, true);
    EXPECT_GT(Loudness(1.0), 0.01f) << "the crowd";

    Game.Session().AcknowledgeResult(app::AppDestination::Home);
    Game.Frames(2 * 15);
    EXPECT_EQ(Loudness(1.0), 0.0f) << "the crowd has gone";
    Hear(true, true);
    Game.Frames(2 * 15);
    EXPECT_GT(Loudness(1.0), 0.01f) << "the theme";
}

TEST_F(MenuMatches, APhoneShowsAScreenOfItsOwnWhileAMatchIsBuilt) {
    Game.Session().StagePresentation = true;
    BeginQuickMatch();
    EXPECT_TRUE(Game.Hand.Sees("court-preparation"));
    PlayUntil([&] { return !Game.Session().Preparing(); });
    EXPECT_FALSE(Game.Hand.Sees("safe-area"));
    // A point has to be scored as well, so that the match is known to run once its screen has
    // gone.
    PlayUntil([&] { return Points() == 1; });
}

TEST_F(MenuMatches, AFullDiskStopsTheMatchUntilARetrySucceeds) {
    BeginQuickMatch();
    PlayUntil([&] { return Points() == 1; });
    Game.BreakDisk();
    PlayUntil([&] { return Game.Hand.Sees("retry-save"); });
    // The match clock must stand at this tick through a failed retry and 30 frames.
    const auto tick = Match().Clock().Tick();
    Game.Hand.Tap("retry-save");
    Game.Frames(30);
    EXPECT_TRUE(Game.Hand.Sees("retry-save"));
    EXPECT_EQ(Match().Clock().Tick(), tick);

    Game.RepairDisk();
    Game.Hand.Tap("retry-save");
    // The save alone does not bring play back; the match is resumed by a tap of its own.
    Game.Hand.Tap("resume-match");
    const int points = Points();
    PlayUntil([&] { return Points() > points; });
}

TEST_F(MenuMatches, EndedAtAnyStepOfAPointsSaveTheGameStartsAgainWithTheSameClub) {
    // The number of steps in a save is not fixed here: the disk breaks one step later in each
    // round, until a save gets through without asking for a retry.
    for (int step = 0;; ++step) {
        BeginQuickMatch();
        PlayUntil([&] { return Game.Session().Runner() && Points() == 1; });
        const int rally = Game.Session().Repository()->Snapshot()->CheckpointRallyId;
        Game.BreakDisk(step);
        // Either outcome ends the wait: the save failed and asks for a retry, or a new checkpoint
        // was stored.
        PlayUntil([&] {
            return Game.Hand.Sees("retry-save") || Game.Session().Repository()->Snapshot()->CheckpointRallyId != rally;
        });
        // Read before the restart, which takes the prompt off the screen.
        const bool interrupted = Game.Hand.Sees("retry-save");
        Game.Restart();
        EXPECT_EQ(Game.Session().Destination(), app::AppDestination::Home) << step;
        EXPECT_EQ(Game.Saved().ClubName, "Bayside VC") << "the match that was left is given up";
        if (!interrupted) break;
    }
}

} // namespace
} // namespace presentation
