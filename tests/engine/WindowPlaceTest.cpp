/*
 * Checks with tables and a short play of events where a window goes: as large as a display allows,
 * moved back onto one, and remembered as text from one run to the next.
 */
#include "engine/platform/WindowPlace.h"

#include <gtest/gtest.h>

#include "engine/platform/WindowMemory.h"

using engine::WindowMemory;
using engine::WindowPlace;

TEST(WindowPlace, IsAsLargeAsTheDisplayAllows) {
    const struct {
        WindowPlace Usable, Window;
    } cases[] = {
        {{0, 0, 1366, 768}, {515, 40, 336, 727}},
        {{0, 27, 1920, 1053}, {726, 67, 468, 1012}},
        {{1920, 0, 1080, 1920}, {2026, 41, 868, 1878}},
        {{0, 0, 300, 2000}, {0, 695, 300, 649}},
    };
    // The expected places leave 40 free at the top and centre the window in the rest: of 768 there
    // remain 728, the proportions 390 to 844 make that 336 by 727, and X is (1366 - 336) / 2 =
    // 515.
    for (const auto& [usable, window] : cases) {
        const WindowPlace place = WindowPlace::Within(usable, 390, 844);
        EXPECT_EQ(place, window) << place.X << ", " << place.Y << ", " << place.Width << ", " << place.Height;
        EXPECT_LE(place.Y + place.Height, usable.Y + usable.Height);
    }
}

TEST(WindowPlace, ComesBackOntoTheDisplay) {
    constexpr WindowPlace Usable{0, 27, 1366, 741};
    const struct {
        WindowPlace Left, Opened;
    } cases[] = {
        {{100, 50, 336, 700}, {100, 50, 336, 700}},
        {{1200, 100, 336, 600}, {1030, 100, 336, 600}},
        {{2500, -300, 468, 1012}, {521, 67, 324, 700}},
    };
    // A window that fits is just shifted, to 1366 - 336 = 1030; one too tall is shrunk in its own
    // proportions and centred.
    for (const auto& [left, opened] : cases) {
        const WindowPlace place = left.MovedInto(Usable);
        EXPECT_EQ(place, opened) << place.X << ", " << place.Y << ", " << place.Width << ", " << place.Height;
    }
}

TEST(WindowMemory, KnowsWhereAMaximisedWindowStoodBefore) {
    constexpr WindowPlace Large{0, 19, 1920, 1061}, Left{100, 50, 400, 800};
    WindowMemory memory;
    memory.Look(Left, false, 1.0);
    // Reads the memory back from its text, so saving and loading are checked as well.
    const auto expectLeft = [&](bool isMaximised) {
        const WindowMemory next(memory.Text());
        EXPECT_EQ(next.Place(), Left);
        EXPECT_EQ(next.IsMaximised(), isMaximised);
    };
    // It grows before it is said to be maximised.
    memory.Look(Large, false, 5.0);
    memory.Look(Large, true, 5.1);
    expectLeft(true);
    memory.Look(Large, false, 9.0);
    memory.Look(Left, false, 9.1);
    expectLeft(false);
    // It is dragged to the edge for that.
    for (const int step : {0, 1, 2}) memory.Look({100, 50 - 20 * step, 400, 800}, false, 12.0 + 0.3 * step);
    // The later steps of the drag, the first of them 0.4 seconds before this, must not replace the
    // place where it began.
    memory.Look(Large, true, 12.7);
    expectLeft(true);

    for (const char* unknown : {"", "100 50", "100 50 0 0 1", "2147483647 50 2147483647 800 0", "left"})
        EXPECT_FALSE(WindowMemory(unknown).Place()) << unknown;
}
