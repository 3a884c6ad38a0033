/*
 * Checks HudSurface with worked numbers: corner radii, a shaded panel, rows of chips, font sizes,
 * and the spot for a grade beside an athlete.
 */
#include "presentation/hud/skin/HudSurface.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

namespace presentation {

TEST(HudSurface, CornersGrowWithTheScreenWithinBounds) {
    // The scaled radius is 10 * 0.5 = 5, which the lower bound lifts to 8.
    EXPECT_EQ(HudSurface::CornerRadius(10, 0.5f, 8, 40), 8);
    EXPECT_EQ(HudSurface::CornerRadius(10, 1.25f, 8, 40), 12) << "halves go to the even number";
    EXPECT_EQ(HudSurface::CornerRadius(10, 9.0f, 8, 40), 40);
    EXPECT_EQ(HudSurface::CornerRadius(10, std::numeric_limits<float>::infinity(), 8, 40), 8);
}

TEST(HudSurface, APanelIsRoundShadedAndLitFromAbove) {
    const engine::Color top{0.8f, 0.8f, 0.8f, 1}, bottom{0.2f, 0.2f, 0.2f, 1}, rim{1, 0, 0, 1};
    const engine::Picture panel = HudSurface::Rounded(10, top, bottom, rim);
    ASSERT_EQ(panel.Width, 26);
    const auto& middle = panel.At(13, 13);
    EXPECT_EQ(panel.At(0, 0).A, 0);
    EXPECT_EQ(panel.At(25, 25).A, 0);
    EXPECT_EQ(middle.A, 255);
    EXPECT_EQ(middle.R, middle.G) << "no rim in the middle";
    // Rows count from the bottom, so row 20 lies nearer to the light top colour than row 5.
    EXPECT_GT(panel.At(13, 20).G, panel.At(13, 5).G);
    EXPECT_GT(panel.At(13, 24).R, panel.At(13, 24).G + 100) << "the rim shows above";
    EXPECT_EQ(panel.At(13, 1).R, panel.At(13, 1).G) << "and not below";
}

TEST(HudSurface, ChipsFillTheirRowAndTextsShrinkToFit) {
    const engine::Rect row{10, 100, 300, 50};
    EXPECT_FLOAT_EQ(HudSurface::Chip(row, 0, 3).X, 10);
    EXPECT_FLOAT_EQ(HudSurface::Chip(row, 2, 3).XMax(), 310);
    // Two gaps of 9 leave 282 of the 300 pixels, which is 94 for each of three equal chips.
    EXPECT_FLOAT_EQ(HudSurface::Chip(row, 1, 3).X - HudSurface::Chip(row, 0, 3).XMax(), 9);
    EXPECT_EQ(HudSurface::FittedFontSize(20, 100, 100), 20);
    // 20 * 100 / 150 comes to 13; a width of 1000 would ask for 2, so the floor of 8 holds.
    EXPECT_EQ(HudSurface::FittedFontSize(20, 150, 100), 13);
    EXPECT_EQ(HudSurface::FittedFontSize(20, 1000, 100), 8);
}

TEST(HudSurface, AGradeTakesTheFirstFreePlaceAroundItsAthlete) {
    using engine::Rect;
    const Rect bounds{0, 50, 400, 600}, actor{180, 300, 40, 100};
    const auto place = [&](Rect athlete, std::vector<Rect> obstacles) {
        return HudSurface::PlaceBeside(athlete, {100, 30}, 10, bounds, obstacles);
    };
    // Centred above the athlete: x is 200 - 50, y is 300 - 30 - 10.
    EXPECT_EQ(place(actor, {}), (Rect{150, 260, 100, 30}));
    EXPECT_EQ(place(actor, {{250, 260, 20, 20}}), (Rect{150, 260, 100, 30})) << "touching is no overlap";
    EXPECT_EQ(place(actor, {{190, 270, 20, 20}}), (Rect{230, 310, 100, 30}));
    // Above him y would be 20 - 30 - 10 = -20, outside the bounds, so the grade goes to his right.
    EXPECT_EQ(place({180, 20, 40, 100}, {}), (Rect{230, 50, 100, 30})) << "kept below the top band";
    EXPECT_EQ(place(actor, {bounds}), std::nullopt);
    EXPECT_EQ(HudSurface::PlaceBeside(actor, {401, 30}, 10, bounds, {}), std::nullopt);
}

} // namespace presentation
