#include "engine/platform/WindowPlace.h"

#include <gtest/gtest.h>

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
    for (const auto& [usable, window] : cases) {
        const WindowPlace place = WindowPlace::Within(usable, 390, 844);
        EXPECT_EQ(place, window) << place.X << ", " << place.Y << ", " << place.Width << ", " << place.Height;
        EXPECT_LE(place.Y + place.Height, usable.Y + usable.Height);
    }
}
