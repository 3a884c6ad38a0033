#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Tasks.h"
#include "engine/sound/SoundDevice.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

/// Frames pass faster than anything is loaded beside them.
struct AtOnce final : engine::Tasks {
    void Start(std::function<void()> work) override { work(); }
};

/// Plays matches from the menus, quickly: the user serves and does nothing else.
struct MenuMatches : testing::Test {
    AtOnce Workers;
    const engine::Tasks::StandIn Working{Workers};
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
    void SetVolumes(float music, float effects) {
        Game.Alter([&](app::ProfileData& club) {
            club.Preferences.MusicVolume = music;
            club.Preferences.EffectsVolume = effects;
        });
        Game.Session().ApplyPreferences();
    }
    void BeginQuickMatch() {
        Game.Hand.Tap("home-quick");
        PlayUntil([&] { return Game.Session().Runner() != nullptr; });
    }
    /// The loudest moment of the next second.
    float Loudness() {
        float loudest = 0.0f;
        for (int i = 0; i < 15; ++i) {
            Game.Frames(1);
            for (const float sample : engine::SoundDevice::Heard()) loudest = std::max(loudest, std::abs(sample));
        }
        return loudest;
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
    BeginQuickMatch();
    PlayUntil([&] { return Game.Saved().HasPendingResult; });
    const std::string played = Game.Saved().PendingResult.SessionId;
    Game.Restart();
    EXPECT_EQ(Game.Session().Destination(), app::AppDestination::Results);
    EXPECT_EQ(Game.Saved().PendingResult.SessionId, played);
}

TEST_F(MenuMatches, TheCrowdIsHeardAtTheResultAndTheThemeComesBackAfterIt) {
    engine::SoundDevice::Open(engine::SoundDevice::Output::Memory);
    Game.Restart();
    SetVolumes(1.0f, 0.0f);
    Game.Frames(15);
    EXPECT_GT(Loudness(), 0.01f) << "the theme, at home";
    BeginQuickMatch();
    PlayUntil([&] { return Game.Session().Destination() == app::AppDestination::Results; });
    Game.Frames(10 * 15);
    EXPECT_EQ(Loudness(), 0.0f) << "the theme waits";
    SetVolumes(0.0f, 1.0f);
    EXPECT_GT(Loudness(), 0.01f) << "the crowd";

    Game.Session().AcknowledgeResult(app::AppDestination::Home);
    Game.Frames(2 * 15);
    EXPECT_EQ(Loudness(), 0.0f) << "the crowd has gone";
    SetVolumes(1.0f, 1.0f);
    Game.Frames(2 * 15);
    EXPECT_GT(Loudness(), 0.01f) << "the theme";
}

TEST_F(MenuMatches, APhoneShowsAScreenOfItsOwnWhileAMatchIsBuilt) {
    Game.Session().StagePresentation = true;
    BeginQuickMatch();
    EXPECT_TRUE(Game.Hand.Sees("court-preparation"));
    PlayUntil([&] { return !Game.Session().Preparing(); });
    EXPECT_FALSE(Game.Hand.Sees("safe-area"));
    PlayUntil([&] { return Points() == 1; });
}

TEST_F(MenuMatches, AFullDiskStopsTheMatchUntilARetrySucceeds) {
    BeginQuickMatch();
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
        BeginQuickMatch();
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
