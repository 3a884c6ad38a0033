/*
 * Checks countdowns on the screen, and the place of the store's list, while time is moved by hand.
 * Two clocks are at work: Clock.Pass moves the time of day, while Frames runs the program at the
 * pushed frame rate. A test therefore passes time first and then runs frames, so that the screen
 * can take it up.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/economy/BagRules.h"
#include "engine/menu/ScrollView.h"
#include "tests/presentation/life/Life.h"

namespace presentation {
namespace {

using namespace std::chrono_literals;

/// "1:02:03" in seconds.
int Seconds(const std::string& clock) {
    int seconds = 0, part = 0;
    // A colon lifts what was read so far by a factor of 60: "1:02:03" goes from 60 to 3720 and
    // ends at 3723. Other characters are skipped, so words around the clock do no harm.
    for (const char letter : clock) {
        if (letter >= '0' && letter <= '9') part = 10 * part + (letter - '0');
        if (letter == ':') seconds = 60 * (seconds + part), part = 0;
    }
    return seconds + part;
}

/// A clock on the screen, and the way to it.
struct ScreenClock {
    const char* Way;
    const char* Name;
};
/// It opens in four hours.
void HoldBag(app::ProfileData& club) {
    app::BagRules::Grant(club, app::BagType::Big, {}, 7, {});
    club.Bags.back().DurationSeconds = 4 * 3600;
}

constexpr ScreenClock Clocks[]{{"bag-slot-* start-unlock sheet-close", "bag-slot-*"},
                               {"tab-Store", "store-picks-clock"}};

TEST(Clocks, ShowEachSecondOnSlowAndFastPhonesWithoutANewScreen) {
    for (const int framesASecond : {20, 60})
        for (const ScreenClock& clock : Clocks) {
            SCOPED_TRACE(std::string(clock.Name) + " at " + std::to_string(framesASecond));
            Life life(HoldBag);
            MenuProgram& game = life.Game;
            life.Tap(clock.Way);
            game.Program.App.PushClock(1.0 / framesASecond);
            game.Frames(framesASecond);
            const std::string name = life.Named(clock.Name);
            // Kept to compare addresses at the end: the label must be the same object after five
            // seconds, not one from a rebuilt screen.
            const engine::menu::Element* const shown = &game.Hand.Find(name);
            for (int second = 0, before = Seconds(game.Hand.Read(name)); second < 5; ++second, --before) {
                game.Clock.Pass(1s);
                game.Frames(framesASecond);
                EXPECT_EQ(Seconds(game.Hand.Read(name)), before - 1);
            }
            EXPECT_EQ(&game.Hand.Find(name), shown);
        }
}

TEST(Clocks, AreRightAfterHoursInTheBackgroundAndNeverCountTwiceWhenSetBack) {
    Life life(HoldBag);
    MenuProgram& game = life.Game;
    life.Tap(Clocks[0].Way);
    const auto left = [&] { return Seconds(game.Hand.Read(life.Named("bag-slot-*"))); };
    const int whole = left();
    game.Program.App.SetPaused(true);
    game.Clock.Pass(1h);
    game.Program.App.SetPaused(false);
    game.Frames(5);
    EXPECT_EQ(left(), whole - 3600);
    // One hour forward and five back leave the time four hours before the start. The clock must
    // show the whole duration, not eight hours, and count down from there: ten minutes later 600
    // seconds are gone.
    game.Clock.Pass(-5h);
    game.Frames(5);
    EXPECT_EQ(left(), whole);
    game.Clock.Pass(10min);
    game.Frames(5);
    EXPECT_EQ(left(), whole - 600);
    game.Clock.Pass(std::chrono::seconds(whole));
    game.Frames(5);
    EXPECT_TRUE(life.Sees("open-bag"));
}

TEST(Store, KeepsItsPlaceWhenSomethingIsBought) {
    for (const char* key : {"store-buy-0", "store-week-set-buy-*"}) {
        Life life([](app::ProfileData& club) { club.Gems = club.Credits = 50'000; }, {.Device = MenuDevice::Small});
        MenuProgram& game = life.Game;
        life.Tap("tab-Store");
        game.Frames(10);
        game.Hand.Reach(life.Named(key));
        game.Frames(10);
        const auto offset = [&] {
            return dynamic_cast<engine::menu::ScrollView&>(game.Hand.Find("store-list")).Offset();
        };
        const float before = offset();
        life.Tap(key);
        game.Frames(10);
        // Without this a list that had not scrolled at all would pass the next check.
        EXPECT_GT(before, 0.0f) << key;
        EXPECT_NEAR(offset(), before, 1.0f) << key;
    }
}

} // namespace
} // namespace presentation
