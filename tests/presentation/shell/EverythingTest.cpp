/*
 * Runs the menus whole and checks that the home screen fits and that random input neither logs an
 * error nor blocks the way home. Both tests start a MenuProgram under a fixture that turns log
 * lines into failures, so trouble that shows nowhere else is still noticed. The first asks
 * ScreenFaults about each pair of device and locale; the second mixes fingers, keys, resizes and
 * clock jumps, then goes home.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/core/Log.h"
#include "engine/platform/Input.h"
#include "presentation/shell/ScreenTable.h"
#include "presentation/text/Loc.h"
#include "tools/menus/hand/ScreenFaults.h"

namespace presentation {
namespace {

using app::AppDestination;
using engine::TouchPhase;
using engine::Vec2;

/// Nothing may be logged as an error.
struct AllMenus : testing::Test {
    base::Subscription Listening = engine::Log::Written().Add([](const engine::LogLine& line) {
        if (line.Kind != engine::LogKind::Info && line.Kind != engine::LogKind::Warning)
            ADD_FAILURE() << line.Where << ": " << line.Text;
    });
};

TEST_F(AllMenus, HomeFitsEveryScreenInEnglishAndInLongerLanguages) {
    for (const MenuDevice& device : {MenuDevice::Phone, MenuDevice::Small, MenuDevice::Tablet})
        for (const char* locale : {"en", "pseudo"}) {
            MenuProgram game({}, {.Device = device});
            Loc::Use(locale);
            game.Shell->Render();
            // Before anything was shrunk, if it is English.
            game.Frames(std::string_view(locale) == "en" ? 3 : 90);
            EXPECT_THAT(ScreenFaults(game), testing::IsEmpty()) << device.Name << " " << locale;
            // The locale is set outside the program, so English is put back for whatever runs
            // next.
            Loc::Use("en");
        }
}

TEST_F(AllMenus, SurviveThousandsOfRandomFingersAndStillLeadHome) {
    MenuProgram game([](app::ProfileData& club) { club.Credits = club.Gems = 5000; });
    // A fixed seed repeats the same draws from run to run, so a failure can be replayed.
    std::mt19937 chance(7);
    const auto upTo = [&](int count) { return std::uniform_int_distribution(0, count - 1)(chance); };
    const Vec2 size = engine::Screen::Size();
    const auto anywhere = [&] { return Vec2{size.X * upTo(1000) / 1000.0f, size.Y * upTo(1000) / 1000.0f}; };
    for (int i = 0; i < 4000; ++i) {
        // A random tap may have started a match; leaving it here keeps the rounds in the menus.
        if (game.Session().Runner()) game.Session().ExitMatch(false);
        const int what = upTo(60);
        if (what == 0) engine::Input::PutKey(engine::Key::Back);
        if (what == 1) engine::Screen::Resize(upTo(2) ? 390 : 820, upTo(2) ? 844 : 1180);
        // Draws -5 to 34 hours, so the clock sometimes goes backwards.
        if (what == 2) game.Clock.Pass(std::chrono::hours(upTo(40) - 5));
        const int finger = upTo(2);
        engine::Input::PutFinger(finger, TouchPhase::Began, anywhere());
        if (upTo(3) == 0) {
            game.Frames(1);
            engine::Input::PutFinger(finger, TouchPhase::Moved, anywhere());
        }
        game.Frames(1);
        engine::Input::PutFinger(finger, TouchPhase::Ended, anywhere());
        // With 0 frames, the next finger begins in the same frame in which this one ends.
        game.Frames(upTo(3));
    }
    game.Shell->OpenOverlay({});
    game.Shell->GoTo(AppDestination::Home);
    game.Frames(3);
    EXPECT_TRUE(game.Hand.Sees("menu-tabs") || game.Session().Destination() == AppDestination::Results);
}

} // namespace
} // namespace presentation
