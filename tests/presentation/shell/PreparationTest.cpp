#include <gtest/gtest.h>

#include "presentation/shell/pages/CourtPreparationScreen.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

TEST(CourtPreparation, CountsFromTheEndOfItsIntroThroughRebuilds) {
    MenuProgram game;
    engine::menu::Element& safe = game.Shell->Frame().Safe();
    const auto screen = std::make_shared<CourtPreparationScreen>(false);
    EXPECT_EQ(screen->SinceIntroEnd(), std::nullopt);
    safe.Add(screen);
    game.Frames(150);
    safe.Clear();
    safe.Add(screen);
    game.Frames(100);
    EXPECT_EQ(screen->SinceIntroEnd(), std::nullopt);
    game.Frames(65);
    EXPECT_NEAR(screen->SinceIntroEnd().value_or(-1.0), 1.0, 0.05);
    EXPECT_EQ(CourtPreparationScreen(true).SinceIntroEnd(), 0.0) << "nothing to wait for without motion";
}

TEST(CourtPreparation, StandsCloserOnAShortScreen) {
    MenuProgram game;
    engine::menu::Element& screen = game.Shell->Frame().Safe().Add(std::make_shared<CourtPreparationScreen>(false));
    game.Frames(3);
    EXPECT_FALSE(screen.HasClass("preparation-short"));
    engine::Screen::Resize(844, 390);
    game.Frames(3);
    EXPECT_TRUE(screen.HasClass("preparation-short"));
    engine::Screen::Resize(390, 844);
    game.Frames(3);
    EXPECT_FALSE(screen.HasClass("preparation-short"));
}

} // namespace
} // namespace presentation
