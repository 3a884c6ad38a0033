#include <gtest/gtest.h>

#include "gameplay/simulation/MatchSimulation.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

/// Plays matches from the menus, quickly: the user serves and does nothing else.
struct MenuMatches : testing::Test {
    MenuProgram Game{{}, {.Device = {"tiny", 195, 422}}};

    MenuMatches() { Game.Program.App.PushClock(1.0 / 15.0); }

    gameplay::MatchSimulation& Match() const { return *Game.Session().Runner()->Simulation(); }
    int Points() const { return Match().Rules().ScoreNear() + Match().Rules().ScoreFar(); }
    void Serve() const {
        for (const auto& prompt : Match().OpenPrompts())
            if (prompt.Kind == gameplay::PromptKind::Serve && prompt.Team == Match().Config().UserTeam)
                Match().Commands().Enqueue(std::make_shared<const gameplay::ServeAtCommand>(
                    prompt.Team, prompt.Opportunity, 1.0f, 7.0f, Match().Clock().RealTimeElapsed(), 0.75f));
    }
    /// Ten minutes at most.
    template <typename Done>
    void PlayUntil(Done done) {
        for (int i = 0; i < 10 * 60 * 15 && !done(); ++i) {
            if (Game.Session().Runner()) Serve();
            Game.Frames(1);
        }
        ASSERT_TRUE(done());
    }
};

TEST_F(MenuMatches, ARestartAfterAMatchShowsItsResult) {
    Game.Hand.Tap("home-quick");
    PlayUntil([&] { return Game.Saved().HasPendingResult; });
    const std::string played = Game.Saved().PendingResult.SessionId;
    Game.Restart();
    EXPECT_EQ(Game.Session().Destination(), app::AppDestination::Results);
    EXPECT_EQ(Game.Saved().PendingResult.SessionId, played);
}

TEST_F(MenuMatches, AFullDiskStopsTheMatchUntilARetrySucceeds) {
    Game.Hand.Tap("home-quick");
    PlayUntil([&] { return Points() == 1; });
    Game.BreakDisk();
    PlayUntil([&] { return Game.Hand.Sees("retry-save"); });
    const auto tick = Match().Clock().Tick();
    Game.Hand.Tap("retry-save");
    Game.Frames(30);
    EXPECT_TRUE(Game.Hand.Sees("retry-save"));
    EXPECT_EQ(Match().Clock().Tick(), tick);

    Game.RepairDisk();
    Game.Hand.Tap("retry-save");
    Game.Hand.Tap("resume-match");
    const int points = Points();
    PlayUntil([&] { return Points() > points; });
}

TEST_F(MenuMatches, EndedAtAnyStepOfAPointsSaveTheGameStartsAgainWithTheSameClub) {
    for (int step = 0;; ++step) {
        Game.Hand.Tap("home-quick");
        PlayUntil([&] { return Game.Session().Runner() && Points() == 1; });
        const int rally = Game.Session().Repository()->Snapshot()->CheckpointRallyId;
        Game.BreakDisk(step);
        PlayUntil([&] {
            return Game.Hand.Sees("retry-save") || Game.Session().Repository()->Snapshot()->CheckpointRallyId != rally;
        });
        const bool interrupted = Game.Hand.Sees("retry-save");
        Game.Restart();
        EXPECT_EQ(Game.Session().Destination(), app::AppDestination::Home) << step;
        EXPECT_EQ(Game.Saved().ClubName, "Bayside VC") << "the match that was left is given up";
        if (!interrupted) break;
    }
}

} // namespace
} // namespace presentation
