/*
 * Throws random presses, drags, back keys, window sizes and clock jumps at the running menu
 * program, and fails on each log line that is neither Info nor Warning. Half of the rounds press
 * the centre of an enabled button, the rest put a finger down at one place and lift it at another.
 * All choices come from one seeded generator, so adding or removing a draw changes everything that
 * follows it.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/core/Log.h"
#include "engine/menu/Button.h"
#include "engine/platform/Input.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using engine::TouchPhase;
using engine::Vec2;

constexpr int Fingers = 7'500;

// Tries for up to 30 steps of 30 frames. A match that still runs is left first, and home counts
// only with no overlay above it. When no key of either list is seen, the step just waits, so a
// slow transition costs a step but does not fail.
bool ReachesHome(MenuProgram& game) {
    static constexpr std::string_view RareWays[]{"finale-career", "skip-tutorial", "confirm-career-again"};
    for (int step = 0; step < 30; ++step) {
        game.Frames(30);
        if (game.Session().Runner()) game.Session().ExitMatch(false);
        if (game.Shell->Navigation.Overlay.empty() && game.Hand.Sees("home-quick")) return true;
        std::string_view way = game.Hand.FirstSeen(MenuHand::WaysHome);
        // The rare keys are looked for only when none of the usual ways is in sight.
        if (way.empty()) way = game.Hand.FirstSeen(RareWays);
        if (!way.empty()) game.Hand.Tap(way);
    }
    return false;
}

/// Where something can be pressed now, in lists also beyond what is in view.
std::vector<Vec2> KeysOf(const MenuProgram& game) {
    std::vector<Vec2> places;
    for (const auto* key : game.Shell->Frame().Root().FindAll<engine::menu::Button>())
        if (MenuHand::IsShown(*key) && key->IsEnabledInTree()) places.push_back(key->WorldBox().Center());
    return places;
}

TEST(TheMenus, SurviveRandomFingersAndStillLeadHome) {
    // Declared before the program, so it hears the start as well and, being destroyed after it,
    // also the end.
    const base::Subscription listening = engine::Log::Written().Add([](const engine::LogLine& line) {
        if (line.Kind != engine::LogKind::Info && line.Kind != engine::LogKind::Warning)
            ADD_FAILURE() << line.Where << ": " << line.Text;
    });
    MenuProgram game([](app::ProfileData& club) { club.Credits = club.Gems = 5000; });
    std::mt19937 chance(7);
    // Gives 0 to count - 1, so count must be at least 1.
    const auto upTo = [&](int count) { return std::uniform_int_distribution(0, count - 1)(chance); };
    const auto anywhere = [&] {
        // The size is read anew for each place because a round may have resized the screen. A draw
        // of 250 on a width of 390 gives 97.5; the far edge itself is not reached, as the highest
        // draw is 999.
        const Vec2 size = engine::Screen::Size();
        const auto across = static_cast<float>(upTo(1000)), up = static_cast<float>(upTo(1000));
        return Vec2{size.X * across, size.Y * up} / 1000.0f;
    };
    for (int i = 0; i < Fingers; ++i) {
        if (game.Session().Runner()) game.Session().ExitMatch(false);
        const int what = upTo(60);
        if (what == 0) engine::Input::PutKey(engine::Key::Back);
        // Width and height are drawn apart, so 390 by 1180 comes up as well as 390 by 844.
        if (what == 1) engine::Screen::Resize(upTo(2) ? 390 : 820, upTo(2) ? 844 : 1180);
        // From five hours back to 34 hours ahead.
        if (what == 2) game.Clock.Pass(std::chrono::hours(upTo(40) - 5));
        if (upTo(2)) {
            // Fingers anywhere seldom find the way into a page.
            const auto keys = KeysOf(game);
            if (!keys.empty()) game.Hand.TapAt(keys[static_cast<std::size_t>(upTo(static_cast<int>(keys.size())))]);
            continue;
        }
        const int finger = upTo(2);
        engine::Input::PutFinger(finger, TouchPhase::Began, anywhere());
        if (upTo(3) == 0) {
            game.Frames(1);
            engine::Input::PutFinger(finger, TouchPhase::Moved, anywhere());
        }
        game.Frames(1);
        engine::Input::PutFinger(finger, TouchPhase::Ended, anywhere());
        // With 0 frames, the next round's input follows before the menus have run again.
        game.Frames(upTo(3));
        if (i % 2500 < 2499) continue;
        EXPECT_TRUE(ReachesHome(game)) << "after " << i + 1 << " fingers";
    }
}

} // namespace
} // namespace presentation
