/*
 * Runs the menus in a small headless window with the gym behind them and looks at what the
 * backdrop shows: how the team turns, what it wears, which shape its picture has, and how the gym
 * goes and comes back around a match. MenuProgram supplies the shell, the session and a hand that
 * taps and drags; frames run between a change and the look at its result, so that the backdrop can
 * take it up. Some cases read the state of camera and team, others compare or count pixels.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>

#include "presentation/device/GraphicsTier.h"
#include "presentation/screens/club/DressingRoom.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/backdrop/BackdropCamera.h"
#include "presentation/shell/backdrop/BackdropTeam.h"
#include "presentation/shell/backdrop/StillFigure.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

// Half of 390 by 844 each way: the shape of a phone with a quarter of the pixels to draw.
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
    // Compared exactly, since the turn has to be put back entirely and not just eased towards the
    // front.
    EXPECT_EQ(gym.Camera().TurnAngle(), 0.0f) << "the next screen sees its front";
    EXPECT_FALSE(gym.Camera().Eye.IsEnabled()) << "behind a page that covers it";
    game.Shell->GoTo(app::AppDestination::Home);
    // A single frame has to do here, without Settle, or the page would first appear with nothing
    // behind it.
    game.Frames(1);
    EXPECT_TRUE(gym.Camera().Eye.IsEnabled());

    game.Alter([](app::ProfileData& club) { club.WomensTeams = true; });
    game.Settle();
    EXPECT_TRUE(gym.Team().IsWomens());
}

TEST(MenuGym, ShowsTheWholeTeamInAWindowThatHasGrown) {
    MenuProgram game({}, {.Device = Tiny, .Backdrop = ApplicationShell::Backdrop::Gym});
    const engine::Camera& eye = game.Shell->Gym()->Camera().Eye;
    for (const bool open : {true, false}) {
        game.Hand.Tap(open ? "tab-Club" : "tab-Store");
        // The window goes from tiny to wide, back to tiny and to wide again, so it grows and
        // shrinks. StageAspect knows nothing of the device: the same ratio is expected at 195 by
        // 422 and at 480 by 200.
        for (const MenuDevice& device : {Tiny, MenuDevice{"wide", 480, 200}}) {
            game.MoveTo(device);
            game.Frames(2);
            EXPECT_NEAR(eye.Aspect(), AppBackdrop::StageAspect(open), 0.02f) << device.Name;
        }
    }
}

TEST(StillFigure, StandsInForABodyInTheClubsColours) {
    Headless program(300, 400);
    engine::Node& place = engine::Node::Create("place");
    place.SetLocalPosition({0.0f, -1.1f, 3.2f});
    const StillFigure figure(place, 0, 2.4f);
    // Dresses the figure, draws a frame and counts the clearly red pixels. A pixel of 200, 40, 40
    // counts; one of 200, 120, 40 does not, as its red is less than twice its green.
    const auto red = [&](const engine::Color& shirt) {
        figure.Wear(shirt, engine::Color::White);
        const engine::Picture picture = program.Frame();
        // Both calls write to the same name, so the picture left in the folder is the one with the
        // red shirt.
        if (const char* folder = std::getenv("BRIMVALE_PICTURES"))
            std::ofstream(std::string(folder) + "/figure.png", std::ios::binary) << picture.EncodePng();
        return std::ranges::count_if(picture.Pixels, [](const engine::Color32& seen) {
            return seen.R > 60 && seen.R > 2 * seen.B && seen.R > 2 * seen.G;
        });
    };
    // The blue shirt gives the number of red pixels that have nothing to do with the shirt; the
    // red one must add more than 200 to it.
    const auto before = red({0.1f, 0.2f, 0.9f});
    EXPECT_GT(red({0.9f, 0.1f, 0.1f}), before + 200);
}

TEST(MenuGym, ItsEdgesAreSmoothedAsTheDevicesTierAsks) {
    MenuProgram game({}, {.Device = Tiny, .Backdrop = ApplicationShell::Backdrop::Gym});
    GraphicsTier::Set("menuSharp", "on");
    GraphicsTier::Set("menuMsaa", "1");
    // Spaces and capitals belong to the test: the value must still be understood as Smaa.
    GraphicsTier::Set("menuAa", " SMAA ");
    game.Frames(3);
    const engine::Camera& eye = game.Shell->Gym()->Camera().Eye;
    ASSERT_TRUE(eye.Target);
    EXPECT_EQ(eye.Edges, engine::Camera::Antialiasing::Smaa);
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Frames(2);
    EXPECT_EQ(eye.Edges, engine::Camera::Antialiasing::None) << "the menus are gone";
    // The settings are not part of the game object and would otherwise reach the tests that
    // follow.
    GraphicsTier::Reload();
}

engine::Picture FirstPictureOfAMatch(ApplicationShell::Backdrop backdrop) {
    MenuProgram game({}, {.Device = Tiny, .Backdrop = backdrop});
    game.Settle();
    game.Hand.Tap("home-quick");
    // Stops at the first frame with a runner, so two calls picture the same moment of a match.
    // After 600 frames without one the wait ends and the next line reports it.
    for (int i = 0; i < 600 && !game.Session().Runner(); ++i) game.Frames(1);
    EXPECT_TRUE(game.Session().Runner());
    return game.Program.Frame();
}

TEST(MenuGymBeforeAMatch, LeavesNoTrace) {
    // What is loaded only once may come late in the first match of a process.
    FirstPictureOfAMatch(ApplicationShell::Backdrop::None);
    // Each call builds and ends a program of its own, so what differs between the pictures can
    // only come through state of the process.
    const auto plain = FirstPictureOfAMatch(ApplicationShell::Backdrop::None);
    EXPECT_TRUE(FirstPictureOfAMatch(ApplicationShell::Backdrop::Gym) == plain);
}

TEST(MenuGym, ComesBackAfterAMatchByItself) {
    MenuProgram game({}, {.Device = Tiny, .Backdrop = ApplicationShell::Backdrop::Gym});
    // The node is switched off during a match, not destroyed, so this reference holds until the
    // end.
    const engine::Node& gym = game.Shell->Gym()->Owner();
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Frames(2);
    EXPECT_FALSE(gym.IsActive());
    game.Session().ExitMatch(false);
    game.Frames(2);
    EXPECT_TRUE(gym.IsActive());
}

/// The hall above the team's heads, without what lies over it.
std::vector<engine::Color32> UpperHall(MenuProgram& game) {
    const engine::Picture picture = game.Program.Frame();
    std::vector<engine::Color32> hall;
    // In a picture of 195 by 422 this takes rows 52 to 104 and columns 97 to 194.
    for (int y = picture.Height / 8; y < picture.Height / 4; ++y)
        for (int x = picture.Width / 2; x < picture.Width; ++x)
            hall.push_back(picture.Pixels[static_cast<std::size_t>(y * picture.Width + x)]);
    return hall;
}

TEST(MenuGym, LooksTheSameAfterAMatch) {
    // With reduced motion the hall holds still enough to be compared pixel by pixel.
    MenuProgram game([](app::ProfileData& club) { club.Preferences.ReducedMotion = true; },
                     {.Device = Tiny, .Backdrop = ApplicationShell::Backdrop::Gym});
    game.Settle();
    const auto before = UpperHall(game);
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    game.Frames(30);
    // A picture of the match is really drawn, so that whatever its drawing sets up is in place
    // before the menus return.
    game.Program.Frame();
    game.Session().ExitMatch(false);
    game.Settle();
    EXPECT_TRUE(UpperHall(game) == before);
}

TEST(MenuGym, WearsWhatIsTriedOnUntilThePlayerLeaves) {
    MenuProgram game([](app::ProfileData& club) { club.Gems = 5000; },
                     {.Device = Tiny, .Backdrop = ApplicationShell::Backdrop::Gym});
    // Lets a frame pass before it looks, since the team takes up a new kit as frames run.
    const auto kit = [&] {
        game.Frames(1);
        return game.Shell->Gym()->Team().Worn().Kit;
    };
    const std::string own = kit();
    game.Shell->Of<DressingRoom>().OpenFitting(app::KitSet::Safari);
    EXPECT_EQ(kit(), game.Shell->Fitting.Kit);
    // Without this the test would also pass if the fitted kit were the club's own.
    EXPECT_NE(kit(), own);
    game.Shell->GoTo(app::AppDestination::Home);
    EXPECT_EQ(kit(), own);
}

} // namespace
} // namespace presentation
