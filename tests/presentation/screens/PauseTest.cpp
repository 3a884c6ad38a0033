/*
 * Plays a match with an automatic player and interrupts it in many ways: the pause card, a lost
 * window, the Back key, a new screen size and a failed save. The fixture starts the match, and
 * each test compares the simulation's tick before and after. An unchanged tick proves that the
 * match stood still, a higher one that it went on. Resuming leads through a countdown in which the
 * session no longer counts as paused although the tick still stands.
 */
#include <gtest/gtest.h>

#include "gameplay/simulation/MatchSimulation.h"
#include "tests/presentation/hud/FingerPlayer.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

/// A match that somebody plays, with a menu over it now and then.
struct PlayedWithPauses : testing::Test {
    MenuProgram Game{{}, {.Device = {"tiny", 195, 422}}};
    FingerPlayer Player{{}, 1};

    PlayedWithPauses() {
        // Thirty frames make a second here, so 5 * 30 below is an absence of five seconds.
        Game.Program.App.PushClock(1.0 / 30.0);
        Game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
        // Without this the player's fingers would go on pressing while a menu lies over the court.
        Player.Rests = [this] { return Game.Session().Paused(); };
    }
    /// The player may hold a finger down.
    ~PlayedWithPauses() override { engine::Input::Cancel(); }

    // Needs a running match. Code that may have passed the end of one has to ask for Runner()
    // first.
    gameplay::MatchSimulation& Match() const { return *Game.Session().Runner()->Simulation(); }
    int Points() const { return Match().Rules().ScoreNear() + Match().Rules().ScoreFar(); }
    void Resume() {
        const auto tick = Match().Clock().Tick();
        Game.Hand.Tap("resume-match");
        // These frames must outlast the countdown, or the tick would not have moved yet.
        Game.Frames(25);
        EXPECT_GT(Match().Clock().Tick(), tick);
        EXPECT_FALSE(Game.Session().Paused());
    }
};

TEST_F(PlayedWithPauses, TheMatchGoesOnFromAnyMomentOfARally) {
    for (int pause = 0; pause < 40 && Game.Session().Runner(); ++pause) {
        SCOPED_TRACE(pause);
        // The remainder is taken before the sum: pauses 0, 1, 2 and 3 wait 11, 28, 16 and 33
        // frames. As 29 is prime, the waits run through each length from 11 to 39 before they
        // repeat.
        Game.Frames(11 + 17 * pause % 29);
        if (!Game.Session().Runner() || Match().Rules().IsMatchOver()) break;
        Game.Session().Pause();
        Game.Frames(5);
        const auto tick = Match().Clock().Tick();
        Game.Hand.Tap("open-settings");
        Game.Hand.Tap("header-back");
        Game.Hand.Drag("pause-card-body", {-60.0f, 0.0f});
        EXPECT_EQ(Match().Commands().PendingCount(), 0u) << "no finger on the card reaches the court";
        EXPECT_EQ(Match().Clock().Tick(), tick);
        Resume();
    }
    // A serve waits for a finger for ever.
    const int points = Points();
    // At most 5400 frames, three minutes of play, for two more points. A match that ends sooner is
    // accepted too.
    for (int frame = 0; frame < 3 * 60 * 30 && Game.Session().Runner() && Points() < points + 2; ++frame)
        Game.Frames(1);
    EXPECT_TRUE(!Game.Session().Runner() || Points() >= points + 2);
}

TEST_F(PlayedWithPauses, WhoeverLeavesFindsThePauseCard) {
    engine::Application& app = Game.Program.App;
    // The tick is taken before the absence, so neither the time away nor the ten frames after the
    // return may move the match.
    const auto expectPauseDuring = [&](const std::function<void()>& absence) {
        const auto tick = Match().Clock().Tick();
        absence();
        Game.Frames(10);
        EXPECT_TRUE(Game.Hand.Sees("pause-card"));
        EXPECT_EQ(Match().Clock().Tick(), tick);
    };
    const auto lookElsewhere = [&] {
        app.SetFocused(false);
        Game.Frames(5 * 30);
        app.SetFocused(true);
        Game.Hand.TapAt(Game.Hand.Reach("resume-match"));
        EXPECT_TRUE(Game.Session().Paused()) << "that click only brought the window to the front";
    };
    const auto minimise = [&] {
        app.SetPaused(true);
        Game.Frames(5 * 30);
        app.SetPaused(false);
    };
    // Each absence is tried twice, once in open play and once right after resume-match.
    for (const std::function<void()>& absence : {std::function<void()>(lookElsewhere), {minimise}}) {
        Game.Frames(60);
        expectPauseDuring(absence);
        Game.Hand.Tap("resume-match");
        ASSERT_FALSE(Game.Session().Paused());
        // In the countdown.
        expectPauseDuring(absence);
        Resume();
    }
}

TEST_F(PlayedWithPauses, EscapePausesAndGoesOn) {
    Game.Frames(60);
    // The Back that closes the first round starts the countdown in which the second round pauses.
    for (const char* when : {"in play", "in the countdown"}) {
        Game.Hand.Press(engine::Key::Back);
        Game.Frames(5);
        const auto tick = Match().Clock().Tick();
        Game.Frames(10);
        EXPECT_TRUE(Game.Hand.Sees("pause-card")) << when;
        EXPECT_EQ(Match().Clock().Tick(), tick) << when;
        Game.Hand.Press(engine::Key::Back);
        EXPECT_FALSE(Game.Session().Paused()) << when;
    }
}

TEST_F(PlayedWithPauses, AMatchThatBeginsWhileThePlayerIsAwayWaitsForHim) {
    // The fixture's own match has to go first, so that the next one begins while the window is out
    // of focus. Its tick must still be 0 after the return.
    Game.Session().ExitMatch(false);
    Game.Program.App.SetFocused(false);
    Game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    Game.Frames(30);
    Game.Program.App.SetFocused(true);
    Game.Frames(10);
    EXPECT_EQ(Match().Clock().Tick(), 0);
    Resume();
}

TEST_F(PlayedWithPauses, TheCountdownOutlastsAnotherScreenSize) {
    Game.Frames(60);
    Game.Session().Pause();
    Game.Frames(5);
    const auto tick = Match().Clock().Tick();
    Game.Hand.Tap("resume-match");
    // The sides are swapped in the middle of the countdown. Nobody taps resume again, so the
    // countdown itself has to survive the new layout.
    engine::Screen::Resize(422, 195);
    Game.Frames(25);
    EXPECT_GT(Match().Clock().Tick(), tick);
}

TEST_F(PlayedWithPauses, ThePauseCardTellsWhatWentWrong) {
    Game.Frames(60);
    // Save must catch what the change throws and answer false; the message is then kept for the
    // next pause card.
    EXPECT_FALSE(Game.Session().Save([](app::ProfileData&) { throw std::runtime_error("No room left"); }));
    Game.Session().Pause();
    Game.Frames(5);
    EXPECT_EQ(Game.Hand.Read("pause-error"), "No room left");
    Resume();
}

} // namespace
} // namespace presentation
