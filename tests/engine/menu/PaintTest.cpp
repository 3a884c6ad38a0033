/*
 * Draws small trees in a headless program and checks the pixels that come out. Each test sets up
 * styles and elements, takes a frame into Seen with Look, and compares single colors or the bounds
 * of all ink against values worked out by hand. Seen is a copy of one moment, so Look has to be
 * called again after a change before At or Inked can show it.
 */
#include "engine/menu/Image.h"
#include "engine/menu/paint/VectorPainter.h"
#include "engine/render/Texture.h"
#include "tests/engine/menu/Stage.h"

using namespace engine;
using namespace engine::menu;

namespace {

struct MenuPaint : Stage {
    Picture Seen;

    void Look() { Seen = Program.Frame(); }
    /// From the top left, as "rrggbb".
    std::string At(int x, int y) const {
        // Rows of a picture count from the bottom: with a height of 200, y = 0 reads row 199.
        const Color32 pixel = Seen.At(x, Seen.Height - 1 - y);
        char text[7];
        std::snprintf(text, sizeof text, "%02x%02x%02x", pixel.R, pixel.G, pixel.B);
        return text;
    }
    /// Around all that is not black.
    Rect Inked() const {
        // Starting from inverted bounds lets the first pixel set all four. A black picture keeps
        // them and gives a negative width and height.
        int left = Seen.Width, top = Seen.Height, right = 0, bottom = 0;
        for (int y = 0; y < Seen.Height; ++y)
            for (int x = 0; x < Seen.Width; ++x) {
                if (At(x, y) == "000000") continue;
                left = std::min(left, x), right = std::max(right, x + 1);
                // Rows are visited in rising order, so the latest inked row is the lowest and
                // needs no max. Right and bottom lie one past the last pixel.
                top = std::min(top, y), bottom = y + 1;
            }
        return {float(left), float(top), float(right - left), float(bottom - top)};
    }
};

} // namespace

TEST_F(MenuPaint, BoxesHaveSharpSidesSmoothCornersAndABorderForEachSide) {
    Sheet(
        ".key { margin: 10.3px; width: 100px; height: 60px; border-radius: 20px; border-top-left-radius: 0;"
        "  background-color: #00f; border-width: 1px 0 4px; border-color: #0f0; border-top-color: #f00 }");
    Root.Add(".key");
    Look();
    // The margin of 10.3 is rounded to whole pixels; otherwise the sides would be blurred and the
    // bounds one pixel larger.
    EXPECT_EQ(Inked(), (Rect{10, 10, 100, 60}));
    // The box covers rows 10 to 69. Its top border takes row 10 alone, the bottom one rows 66 to
    // 69, and the sides have none, so blue reaches columns 10 and 109.
    const std::tuple<int, int, const char*> rows[]{{10, 10, "ff0000"}, {50, 10, "ff0000"},  {50, 11, "0000ff"},
                                                   {10, 30, "0000ff"}, {109, 40, "0000ff"}, {50, 65, "0000ff"},
                                                   {50, 66, "00ff00"}, {50, 69, "00ff00"},  {108, 68, "000000"}};
    for (const auto& [x, y, color] : rows) EXPECT_EQ(At(x, y), color) << x << ' ' << y;
    // The corner's circle has its center at 90, 50. The middle of this pixel is 19.8 away from it,
    // just within the radius of 20, so the edge crosses the pixel and its green is only partly
    // covered.
    EXPECT_THAT(At(104, 63), testing::MatchesRegex("00[2-d].00"));
}

TEST_F(MenuPaint, ChildrenAreCutFadedAndTurnedWithTheirParent) {
    Sheet(
        ".frame { margin: 50px; height: 100px; border-top-left-radius: 40px; overflow: hidden; opacity: 0.5 }"
        ".below { height: 300px; background-color: #f00 }");
    Element& frame = Root.Add(".frame");
    frame.Add(".below");
    Look();
    // The child is 300 high but is cut to the frame's 100.
    EXPECT_EQ(Inked(), (Rect{50, 50, 100, 100}));
    EXPECT_EQ(At(55, 55), "000000");
    // Half of ff over black gives 80.
    EXPECT_EQ(At(145, 55), "800000");
    frame.Set(&Style::Rotate, 90);
    Look();
    // A quarter turn clockwise takes the round corner from the top left to the top right, and the
    // cut goes with it.
    EXPECT_EQ(At(55, 55), "800000");
    EXPECT_EQ(At(145, 55), "000000");
}

TEST_F(MenuPaint, AFadedElementHidesItsOwnLowerLayers) {
    Sheet(
        ".page { height: 200px; background-color: #0000ff } .key { height: 60px; margin-bottom: -20px; opacity: 0.6 }"
        ".lip { height: 40px; background-color: #f00 } .face { height: 20px; background-color: #0f0 }"
        ".glass { height: 10px; opacity: 0.333; background-color: #fff } .badge { height: 5px; background-color: #f00 "
        "}");
    Element& page = Root.Add(".page");
    // The second key starts at 60 - 20 = 40, where the first one's lip ends.
    page.Add(".key").Add(".lip").Add(".face").Set(&Style::Overflow, Overflow::Hidden).Add(".glass").Add();
    page.Add(".key").Add(".badge");
    page.Add(".badge");
    Look();
    // A key is put together first and faded as a whole, so the red lip does not shine through the
    // green face. Row 5: a third of white on green is 55ff55, and 0.6 of that with 0.4 of the blue
    // page gives 339999. Row 82 is the last badge, which has no faded parent and stays pure red.
    const std::pair<int, const char*> colorByRow[]{{5, "339999"},  {15, "009966"}, {30, "990066"},
                                                   {42, "990066"}, {50, "0000ff"}, {82, "ff0000"}};
    for (const auto& [y, color] : colorByRow) {
        EXPECT_EQ(At(100, y), color) << y;
        EXPECT_EQ(Seen.At(100, Seen.Height - 1 - y).A, 255) << y;
    }
}

TEST_F(MenuPaint, PicturesAreFittedTintedAndGoneOnceReleased) {
    Picture stripes(8, 4, Color::White);
    // Row 0 is the bottom one, so the red stripe is shown at the lower edge. The blue column is
    // written after it and takes their shared corner.
    for (int x = 0; x < 8; ++x) stripes.At(x, 0) = Color::Hex(0xFF0000);
    for (int y = 0; y < 4; ++y) stripes.At(0, y) = Color::Hex(0x0000FF);
    // Point filtering keeps the stripes from blending when the picture is enlarged.
    const auto texture = std::make_shared<Texture>(stripes, TextureOptions{.Filter = TextureFilter::Point});
    Element& image = Root.Add<Image>("", texture).Set(&Style::Height, 200);
    Look();
    // A picture of 8 by 4 in a box of 200 by 200 becomes 200 by 100, with 50 left free above and
    // below.
    EXPECT_EQ(Inked(), (Rect{0, 50, 200, 100}));
    image.Set(&Style::PictureFit, Fit::Stretch);
    Look();
    EXPECT_EQ(At(10, 10) + At(100, 10) + At(100, 190), "0000ffffffffff0000");
    image.Set(&Style::PictureFit, Fit::Cover).Set(&Style::PictureTint, Color::Hex(0xFFFF00));
    Look();
    // Covering makes the picture 400 wide and cuts 100 off each side, so the blue column is gone.
    // The yellow tint turns white into ffff00 and leaves red as it is.
    EXPECT_EQ(At(10, 10) + At(100, 190), "ffff00ff0000");
    texture->Release();
    Look();
    EXPECT_EQ(At(100, 100), "000000");
}

TEST_F(MenuPaint, ACamerasPictureIsShownLive) {
    Camera& portrait = Node::Create("Portrait").Add<Camera>();
    portrait.Target = std::make_shared<RenderTexture>(RenderTexture::Layout{16, 16});
    Root.Add<Image>("", portrait.Target).Cover();
    for (const auto& [rgb, shown] : {std::pair{0xFF0000, "ff0000"}, {0x0000FF, "0000ff"}}) {
        portrait.Background = Color::Hex(rgb);
        // Only the camera's background has changed; the image itself is not touched between the
        // two frames.
        Look();
        EXPECT_EQ(At(100, 100), shown);
    }
    portrait.Target->Release();
    Look();
    EXPECT_EQ(At(100, 100), "000000");
}

TEST_F(MenuPaint, APainterIsAskedOnlyWhenItsPictureIsStale) {
    Element& element = Root.Add().Set(AllMargins, 20).Set(&Style::Height, 20);
    element.SetPainter([&](VectorPainter& painter) {
        Heard.push_back("paint");
        painter.FillColor = Color::White;
        painter.Arc({10, 10}, 10, 0, 360);
        painter.Fill();
    });
    Frames(2);
    // Moving the element reuses the finished picture. The middle of the disc goes from 30, 30 to
    // 35, 30.
    element.Set(&Style::Translate, {5, 0});
    Look();
    EXPECT_EQ(Told(), "paint");
    EXPECT_EQ(At(35, 30), "ffffff");
    element.Repaint();
    Frames(2);
    // A new size makes the picture stale without a call to Repaint.
    element.Set(&Style::Height, 30);
    Frames(2);
    element.SetPainter(nullptr);
    Look();
    EXPECT_EQ(Told(), "paint paint");
    EXPECT_EQ(At(35, 30), "000000");
}

TEST_F(MenuPaint, TextIsDrawnWithinWhatWasMeasured) {
    Sheet(
        ".room { margin: 20px; width: 90px } label { font-size: 20px } .right { text-align: right }"
        ".dots { white-space: nowrap; text-overflow: ellipsis } .cut { white-space: nowrap; overflow: hidden }");
    Element& room = Root.Add(".room");
    for (const char* marks : {"", ".right", ".dots", ".cut"}) {
        room.Clear();
        const Label& label = room.Add<Label>(marks, "Every change is saved at once");
        Look();
        const Rect box = label.WorldBox(), inked = Inked();
        // The lower right corner may pass the box by one unit, which leaves room for soft edges of
        // letters.
        EXPECT_TRUE(box.Contains(inked.Position()) && box.Grown(1).Contains(inked.Position() + inked.Size())) << marks;
        // The ink must also nearly fill the box, or a measured size far too large would pass.
        EXPECT_GT(inked.Height, box.Height - 12) << marks;
        EXPECT_GT(inked.Width, 70) << marks;
    }
}

TEST_F(MenuPaint, StrokesRunUnderAndThroughTheirWordsAlone) {
    Label& label = Root.Add<Label>("", "<u>..</u>..<s>..</s>").SetRich(true);
    label.Set(&Style::FontSize, 100);
    Look();
    const int pair = static_cast<int>(label.MeasureText("..").X);
    // Samples the middle of each of the three pairs, between its two dots, where only a stroke can
    // leave ink.
    const auto inkAt = [&](int y) { return At(pair / 2, y) + At(pair * 3 / 2, y) + At(pair * 5 / 2, y); };
    // Low down only the first pair is underlined; higher up, in the next check, only the third is
    // struck through.
    EXPECT_EQ(inkAt(113), "ffffff000000000000");
    EXPECT_EQ(inkAt(70), "000000000000ffffff");
}
