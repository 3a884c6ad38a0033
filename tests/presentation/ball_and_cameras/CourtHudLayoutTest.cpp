/*
 * Checks where the match display puts its parts on phones, tablets and wide windows, and that the
 * camera's safe picture keeps between its bands. The layout takes a safe area whose Y counts from
 * the bottom of the screen and gives rectangles whose Y counts from the top. SafeViewport turns
 * back to shares counted from the bottom, so the two must agree on the screen height.
 */
#include "presentation/hud/rules/CourtHudLayout.h"

#include <gtest/gtest.h>

#include "presentation/ball_and_cameras/cameras/CameraViewportContext.h"

namespace presentation {
namespace {

using engine::Rect;

void ExpectNear(Rect a, Rect b) {
    EXPECT_NEAR(a.X, b.X, 0.01f);
    EXPECT_NEAR(a.Y, b.Y, 0.01f);
    EXPECT_NEAR(a.Width, b.Width, 0.01f);
    EXPECT_NEAR(a.Height, b.Height, 0.01f);
}

TEST(CourtHudLayout, GrowsWithTheScreenAndKeepsClearOfNotches) {
    const CourtHudLayout phone({0.0f, 0.0f, 390.0f, 844.0f}, 844.0f);
    // A width of 390 gives scale 1, and the 780 below gives 2.
    EXPECT_EQ(phone.UiScale, 1.0f);
    EXPECT_NEAR(phone.Unit, 18.568f, 0.001f);
    ExpectNear(phone.Court, {0.0f, 58.0f, 390.0f, 667.84f});

    // 34 pixels are taken at the bottom, 50 at the top.
    const CourtHudLayout tall({0.0f, 34.0f, 780.0f, 1340.0f}, 1424.0f);
    EXPECT_EQ(tall.UiScale, 2.0f);
    // Y is turned over: 1424 - (34 + 1340) = 50 pixels from the top.
    ExpectNear(tall.Area, {0.0f, 50.0f, 780.0f, 1340.0f});
    ExpectNear(tall.Pause, {20.0f, 64.0f, 88.0f, 88.0f});

    const CourtHudLayout lying({0.0f, 0.0f, 844.0f, 390.0f}, 390.0f);
    EXPECT_TRUE(lying.Landscape);
    // On its side the screen is 844 wide, yet the scale stays at 1, as for the short side of 390.
    EXPECT_EQ(lying.UiScale, 1.0f);
    EXPECT_EQ(lying.Court.YMax(), 390.0f) << "the court goes on under the chips";
}

TEST(CourtHudLayout, KeepsTheChipsTogetherInAWideWindow) {
    for (const engine::Vec2 window : {engine::Vec2{1920, 1061}, {1280, 500}, {1000, 1000}}) {
        const CourtHudLayout layout({0.0f, 0.0f, window.X, window.Y}, window.Y);
        // The width follows the height: a window of 1920 by 1061 gets 795.75, centred on 960.
        EXPECT_EQ(layout.Bottom.Width, 0.75f * window.Y);
        EXPECT_EQ(layout.Bottom.Center().X, 0.5f * window.X);
    }
    // Here 0.75 * 1024 is just the 768 there are, so the row fills the screen exactly.
    EXPECT_EQ(CourtHudLayout({0.0f, 0.0f, 768.0f, 1024.0f}, 1024.0f).Bottom.Width, 768.0f) << "a tablet's whole width";
}

TEST(CourtHudLayout, ShowsTheScoreBesideTheMiddleOfAWideWindowOnly) {
    for (const engine::Vec2 window : {engine::Vec2{1920, 1061}, {844, 390}, {1000, 1000}}) {
        const CourtHudLayout layout({0.0f, 0.0f, window.X, window.Y}, window.Y);
        // From left to right come the pause button, the score and its pill, which must end before
        // the middle of the window.
        EXPECT_GT(layout.Score.X, layout.Pause.XMax());
        EXPECT_GT(layout.ScorePill.X, layout.Score.XMax());
        EXPECT_LT(layout.ScorePill.XMax(), 0.5f * window.X);
    }
    // A width of 0 means that no score is shown. A square window above still has one, while 906 by
    // 1088 is already too narrow.
    EXPECT_EQ(CourtHudLayout({0.0f, 0.0f, 768.0f, 1024.0f}, 1024.0f).Score.Width, 0.0f);
    EXPECT_EQ(CourtHudLayout({0.0f, 20.0f, 1024.0f, 1322.0f}, 1366.0f).Score.Width, 0.0f) << "a tablet with insets";
    EXPECT_EQ(CourtHudLayout({0.0f, 0.0f, 906.0f, 1088.0f}, 1088.0f).Score.Width, 0.0f) << "an unfolded phone";
}

TEST(CourtHudLayout, KnowsATabletAndLaysChipsSideBySide) {
    // The width must reach 600, and a square screen does not count however large it is.
    EXPECT_TRUE(CourtHudLayout::IsTablet(600, 1000));
    EXPECT_FALSE(CourtHudLayout::IsTablet(599, 1000));
    EXPECT_FALSE(CourtHudLayout::IsTablet(1000, 1000));
    // Chips are counted from 0, so 1 of 3 is the middle one: its centre, 145 + 60 = 205, is that
    // of the row, 5 + 200.
    ExpectNear(CourtHudLayout::SetOptionRect({5.0f, 700.0f, 400.0f, 100.0f}, 1, 3), {145.0f, 735.0f, 120.0f, 60.0f});
    // The tip is centred over its chip at 150 and ends at 695, which is 5 above it.
    ExpectNear(CourtHudLayout::TipChipRect({100.0f, 700.0f, 100.0f, 50.0f}), {120.0f, 669.0f, 60.0f, 26.0f});
}

TEST(CameraViewportContext, LeavesTheBandsOfTheDisplayOutOfTheSafePicture) {
    const CameraViewportContext context({0.0f, 0.0f, 390.0f, 844.0f}, {390.0f, 844.0f}, false);
    const CourtHudLayout layout({0.0f, 0.0f, 390.0f, 844.0f}, 844.0f);
    EXPECT_GT(context.SafePixels.Y, layout.Top.YMax());
    EXPECT_LT(context.SafePixels.YMax(), layout.Bottom.Y);
    const Rect safe = context.SafeViewport();
    // The lower edge of the picture is the largest Y in pixels, so its share is taken from 1.
    EXPECT_NEAR(safe.Y, 1.0f - context.SafePixels.YMax() / 844.0f, 1e-5f);
    EXPECT_NEAR(safe.X, 0.02f, 1e-5f);

    const CameraViewportContext lying({0.0f, 0.0f, 844.0f, 390.0f}, {844.0f, 390.0f}, true);
    EXPECT_EQ(lying.Layout, CameraLayout::Landscape);
    // On its side the picture gives way to the right, where the editor has its place, and not to
    // the bottom.
    EXPECT_LT(lying.SafePixels.XMax(), lying.EditorPixels.X);
}

} // namespace
} // namespace presentation
