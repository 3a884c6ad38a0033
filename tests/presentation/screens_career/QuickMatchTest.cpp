/*
 * Starts a quick match from home, checks that the menu gives up the screen while it runs, and
 * leaves through the pause menu to find home again.
 */
#include <gtest/gtest.h>

#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

TEST(QuickMatch, BeginsWithATapOnHomeAndCanBeLeft) {
    MenuProgram game;
    game.Hand.Tap("home-quick");
    game.Frames(5);
    ASSERT_TRUE(game.Session().Runner());
    EXPECT_FALSE(game.Hand.Sees("safe-area")) << "the screen belongs to the match";

    game.Session().Pause();
    game.Hand.Tap("leave-match");
    game.Frames(2);
    EXPECT_FALSE(game.Session().Runner());
    EXPECT_TRUE(game.Hand.Sees("home-quick"));
}

} // namespace
} // namespace presentation
