#include <gtest/gtest.h>

#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/backdrop/BackdropCamera.h"
#include "presentation/shell/backdrop/BackdropTeam.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

constexpr MenuDevice Tiny{"tiny", 195, 422};

TEST(MenuGym, StandsAtHomeAndTurnsWithAFinger) {
    MenuProgram game({}, {.Device = Tiny, .Backdrop = ApplicationShell::Backdrop::Gym});
    const AppBackdrop& gym = *game.Shell->Gym();
    game.Settle();
    ASSERT_EQ(gym.Team().Count(), 7);
    game.Hand.Drag("team-scene", {-60, 0}, 20);
    EXPECT_GT(std::abs(gym.Camera().TurnAngle()), 20.0f);
    game.Shell->GoTo(app::AppDestination::Career);
    game.Settle();
    EXPECT_EQ(gym.Camera().TurnAngle(), 0.0f) << "the next screen sees its front";
    EXPECT_FALSE(gym.Camera().Eye.IsEnabled()) << "behind a page that covers it";
    game.Shell->GoTo(app::AppDestination::Home);
    game.Frames(1);
    EXPECT_TRUE(gym.Camera().Eye.IsEnabled());

    game.Alter([](app::ProfileData& club) { club.WomensTeams = true; });
    game.Settle();
    EXPECT_TRUE(gym.Team().IsWomens());
}

engine::Picture FirstPictureOfAMatch(ApplicationShell::Backdrop backdrop) {
    MenuProgram game({}, {.Device = Tiny, .Backdrop = backdrop});
    game.Settle();
    game.Hand.Tap("home-quick");
    for (int i = 0; i < 600 && !game.Session().Runner(); ++i) game.Frames(1);
    EXPECT_TRUE(game.Session().Runner());
    return game.Program.Frame();
}

TEST(MenuGymBeforeAMatch, LeavesNoTrace) {
    // What is loaded only once may come late in the first match of a process.
    FirstPictureOfAMatch(ApplicationShell::Backdrop::None);
    const auto plain = FirstPictureOfAMatch(ApplicationShell::Backdrop::None);
    EXPECT_TRUE(FirstPictureOfAMatch(ApplicationShell::Backdrop::Gym) == plain);
}

TEST(MenuGym, ComesBackAfterAMatchByItself) {
    MenuProgram game({}, {.Device = Tiny, .Backdrop = ApplicationShell::Backdrop::Gym});
    const engine::Node& gym = game.Shell->Gym()->Owner();
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Frames(2);
    EXPECT_FALSE(gym.IsActive());
    game.Session().ExitMatch(false);
    game.Frames(2);
    EXPECT_TRUE(gym.IsActive());
}

} // namespace
} // namespace presentation
