/*
 * Follows a quick match from the draw of a rival to the match itself, and a paused match through
 * its pages and back. The tests pass time in frames, as the reel has to finish before the match
 * starts by itself, and then look at Runner(), the open overlay and the saved profile.
 */
#include <gtest/gtest.h>

#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

constexpr int Second = 60;

TEST(QuickMatch, DrawsARivalAndPlaysAgainstHim) {
    MenuProgram game;
    game.Hand.Tap("home-quick");
    game.Frames(Second);
    EXPECT_TRUE(game.Hand.Sees("quick-match-sheet"));
    EXPECT_FALSE(game.Session().Runner()) << "the reel still turns";
    game.Frames(2 * Second);
    ASSERT_TRUE(game.Session().Runner());
    EXPECT_FALSE(game.Hand.Sees("safe-area")) << "the screen belongs to the match";
    EXPECT_EQ(game.Saved().ActiveSession.OpponentId, game.Saved().QuickMatchDraw.OpponentId);

    game.Session().Pause();
    game.Hand.Tap("exit-match");
    game.Hand.Tap("exit-abandon");
    game.Frames(2);
    EXPECT_FALSE(game.Session().Runner());
    EXPECT_TRUE(game.Hand.Sees("home-quick"));
}

TEST(QuickMatch, ShowsTheOnlyRivalOnce) {
    MenuProgram game;
    game.Hand.Tap("home-quick");
    game.Frames(Second);
    EXPECT_EQ(game.Hand.Find("quick-reel").FindAll(".quick-crest").size(), 1u);
}

TEST(QuickMatch, CancelledAtAnyMomentStartsNothing) {
    MenuProgram game;
    // The moments reach from the first frame to shortly before the match would begin, which
    // happens within 180 frames. One program serves for all five, so each round also needs the one
    // before to have ended at home.
    for (const int frames : {1, 40, 109, 130, 160}) {
        game.Hand.Tap("home-quick");
        game.Frames(frames);
        game.Hand.Press(engine::Key::Back);
        // Long enough for a draw that had not really been cancelled to start its match.
        game.Frames(3 * Second);
        EXPECT_FALSE(game.Session().Runner()) << frames;
        EXPECT_TRUE(game.Shell->Navigation.Overlay.empty()) << frames;
    }
}

TEST(PausedMatch, GoesOnWhereItStoodAndItsPagesLeadBack) {
    MenuProgram game;
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    ASSERT_TRUE(game.Session().Runner());
    game.Session().Pause();
    game.Hand.Tap("open-help");
    game.Hand.Tap("header-back");
    game.Hand.Tap("open-settings");
    game.Hand.Tap("settings-language");
    // The first Back leaves the language page, the second the settings.
    game.Hand.Press(engine::Key::Back);
    game.Hand.Press(engine::Key::Back);
    game.Hand.Tap("exit-match");
    game.Hand.Press(engine::Key::Back);
    EXPECT_TRUE(game.Session().Paused()) << "back from the question leads to the card";
    game.Hand.Tap("resume-match");
    EXPECT_FALSE(game.Session().Paused());
    EXPECT_FALSE(game.Hand.Sees("pause-card"));
}

} // namespace
} // namespace presentation
