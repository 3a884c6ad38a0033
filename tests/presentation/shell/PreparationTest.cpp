/*
 * Checks the screen that covers the court while a match is prepared: its intro clock, its layout
 * and how long it stays. The first tests put the screen into the safe area by hand and step
 * frames. The last one starts a real match with the platform set to a phone, and waits for the
 * preparation to end.
 */
#include <gtest/gtest.h>

#include "engine/core/Tasks.h"
#include "engine/platform/Platform.h"
#include "presentation/screens/pages/CourtPreparationScreen.h"
#include "tools/harness/AtOnce.h"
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
    // By now 150 + 100 frames have been counted across the rebuild. Had it started the intro
    // again, the 65 frames below would bring the count to just 165 and there would still be no
    // value.
    EXPECT_EQ(screen->SinceIntroEnd(), std::nullopt);
    game.Frames(65);
    EXPECT_NEAR(screen->SinceIntroEnd().value_or(-1.0), 1.0, 0.05);
    EXPECT_EQ(CourtPreparationScreen(true).SinceIntroEnd(), 0.0) << "nothing to wait for without motion";
}

TEST(CourtPreparation, StandsCloserOnAShortScreen) {
    MenuProgram game;
    engine::menu::Element& safe = game.Shell->Frame().Safe();
    const engine::menu::Element& screen = safe.Add(std::make_shared<CourtPreparationScreen>(false));
    // The return to 0 shows that the class is also taken away when there is room again.
    for (const float covered : {0.0f, 50.0f, 0.0f}) {
        safe.Set(&engine::menu::Style::Bottom, engine::menu::Percent(covered));
        game.Frames(3);
        EXPECT_EQ(screen.HasClass("preparation-short"), covered > 0.0f);
    }
}

TEST(CourtPreparation, HidesAllOfAWideWindow) {
    MenuProgram game({}, {.Device = MenuDevice::Desk});
    const auto screen = std::make_shared<CourtPreparationScreen>(false);
    game.Shell->Frame().Safe().Add(screen);
    game.Frames(3);
    // The screen sits inside the safe area but must reach both side edges of the whole window.
    const engine::Rect hidden = screen->WorldBox(), window = game.Shell->Frame().Root().WorldBox();
    EXPECT_LE(hidden.X, window.X);
    EXPECT_GE(hidden.XMax(), window.XMax());
}

/// This program believes that it runs on a phone.
struct OnAPhone : testing::Test {
    engine::Platform& Device = engine::Platform::Current();
    // A copy of the shared platform, taken before the constructor changes it. The destructor
    // writes it back, or later tests would run as on a phone.
    const engine::Platform Desktop = Device;
    AtOnce Work;

    OnAPhone() { Device.Device = engine::Platform::Kind::Android; }
    ~OnAPhone() override { Device = Desktop; }
};

TEST_F(OnAPhone, AMatchBeginsOnceItsCourtHasBeenBuiltBeforeThePlayersEyes) {
    MenuProgram game;
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Frames(4 * 60);
    EXPECT_TRUE(game.Session().Preparing());
    EXPECT_TRUE(game.Hand.Sees("preparation-court"));
    // Waits at most 600 more frames, so a preparation that never ends fails the test instead of
    // hanging it.
    for (int i = 0; i < 10 * 60 && game.Session().Preparing(); ++i) game.Frames(1);
    EXPECT_FALSE(game.Session().Preparing());
    EXPECT_FALSE(game.Hand.Sees("safe-area")) << "the screen belongs to the match";
}

} // namespace
} // namespace presentation
