/*
 * Drives a vertical list with a horizontal rail inside it by finger, wheel, keys and code, and
 * checks where both come to rest. The constructor builds the page but runs no frame afterwards, so
 * tests that need the layout have to run one first, directly or through a touch. The expected
 * numbers fit frames of 1/60 second and a drag that uses up 10 units before it starts to scroll.
 */
#include "engine/menu/ScrollView.h"
#include "tests/engine/menu/Stage.h"

using namespace engine;
using namespace engine::menu;

namespace {

/// A list of twenty rows, each 50 high; the second is a rail 600 wide.
struct MenuScroll : Stage {
    // Rows and bottom padding less the height of the panel: 1000 + 30 - 200 = 830.
    static constexpr float Highest = 20 * 50 + 30 - 200;
    ScrollView* List = nullptr;
    ScrollView* Rail = nullptr;

    MenuScroll() {
        Sheet(
            "#list { flex-grow: 1; flex-shrink: 1; padding-bottom: 30px } .row { height: 50px; flex-shrink: 1 }"
            ".tile { width: 100px }");
        Build();
    }
    void Build() {
        // The old views go away here, so List and Rail have to be set anew below.
        Root.Clear();
        List = &Root.Add<ScrollView>("#list");
        for (int i = 0; i < 19; ++i) List->Content().Add<Button>(".row", "", Note("row"));
        Rail = &List->Content().Insert(1, Make<ScrollView>(".row", Axis::Horizontal));
        for (int i = 0; i < 6; ++i) Rail->Content().Add<Button>(".tile", "", Note("tile"));
    }
    void RestAndLift(Vec2 at) {
        // Resting first takes the speed out of the finger, so that lifting it does not start a
        // glide.
        Frames(10);
        Up(at);
    }
};

} // namespace

TEST_F(MenuScroll, AnOffsetIsPutBackAfterARebuildAndLimitedByTheLayout) {
    // Nothing has been laid out yet, so there is no room to scroll, but an offset set now is kept
    // for the next layout.
    EXPECT_EQ(List->HighestOffset(), 0);
    List->SetOffset(300);
    List->On(EventKind::Changed, Note("changed"));
    Frames(2);
    EXPECT_EQ(List->HighestOffset(), Highest);
    EXPECT_EQ(Rail->HighestOffset(), 400);
    // The rail is the second row, at 50, and 50 - 300 = -250.
    EXPECT_EQ(Rail->WorldBox().Y, -250);
    EXPECT_EQ(Told(), "changed");
    Build();
    List->SetOffset(5000);
    Frames();
    EXPECT_EQ(List->Offset(), Highest);
    List->Content().Clear();
    Frames();
    EXPECT_EQ(List->Offset(), 0);
}

TEST_F(MenuScroll, AnOffsetIsReachedWhenTheRoomForItComesLater) {
    Build();
    List->SetOffset(Highest + 100);
    Frames();
    const auto grow = [&] {
        for (int i = 0; i < 4; ++i) List->Content().Add<Button>(".row", "", Note("row"));
        Frames(2);
    };
    grow();
    // The first layout had room for only 830, but the wish for 930 was kept. Four rows of 50 raise
    // the limit to 1030, and it is met.
    EXPECT_EQ(List->Offset(), Highest + 100);
    List->SetOffset(List->HighestOffset());
    grow();
    EXPECT_EQ(List->Offset(), Highest + 200) << "whoever scrolled to the end stays where he is";
}

TEST_F(MenuScroll, ADragScrollsAlongItsOwnAxisAndClicksNothing) {
    Drag({150, 75}, {50, 70});
    RestAndLift({50, 70});
    Frames(30);
    // The finger went 100 to the left, and 10 of that went into telling a drag from a tap.
    EXPECT_EQ(Rail->Offset(), 90);
    EXPECT_EQ(List->Offset(), 0);
    Drag({150, 90}, {145, 40});
    RestAndLift({145, 40});
    EXPECT_EQ(Rail->Offset(), 90);
    EXPECT_EQ(List->Offset(), 40);
    EXPECT_EQ(Told(), "");
    // The list has moved up by 40, so the rail now covers 10 to 60 and this touch lands on it. A
    // move of 5 stays below the 10 that make a drag.
    Drag({150, 30}, {150, 25});
    Up({150, 25});
    EXPECT_EQ(Told(), "tile") << "a trembling finger still taps";
}

TEST_F(MenuScroll, AFlickGlidesOnUntilItTiresOrIsCaught) {
    Drag({100, 190}, {100, 110});
    Up({100, 110});
    Frames(200);
    // 80 units in 5 frames is 16 a frame, or 960 a second. The drag itself scrolls 70, and the
    // glide adds about 0.4 seconds' worth, 384.
    EXPECT_NEAR(List->Offset(), 70 + 960 * 0.4f, 20);

    Drag({100, 110}, {100, 190});
    Up({100, 190});
    Frames(3);
    // This touch stops the glide and is used up by it, so no row is clicked.
    Tap({100, 100});
    const float caught = List->Offset();
    Frames(20);
    EXPECT_EQ(List->Offset(), caught);
    EXPECT_EQ(Told(), "");
}

TEST_F(MenuScroll, AFingerThatHasRestedThrowsNothingWhenItTremblesOff) {
    Drag({100, 190}, {100, 110});
    Frames(30);
    Move({100, 109});
    Up({100, 109});
    Frames(60);
    // 70 from the drag and 1 from the last tremble; the fast movement before the rest no longer
    // counts.
    EXPECT_NEAR(List->Offset(), 71, 1);
}

TEST_F(MenuScroll, TheEndsGiveWayAndSpringBack) {
    Drag({100, 10}, {100, 150});
    EXPECT_EQ(List->Offset(), 0);
    // The content follows more slowly than the finger, which moved 140, while the offset stays at
    // 0.
    EXPECT_THAT(List->Content().WorldBox().Y, testing::AllOf(testing::Gt(20), testing::Lt(70)));
    Up({100, 150});
    Frames(60);
    EXPECT_EQ(List->Content().WorldBox().Y, 0);
    Drag({100, 190}, {100, 10}, 2);
    Up({100, 10});
    Frames(90);
    EXPECT_EQ(List->Content().WorldBox().Y, -Highest);
}

TEST_F(MenuScroll, AGestureAboveItMayTakeTheDragFirst) {
    Root.Intercept(EventKind::PointerMove, [&](Event& event) {
        // Steps of 4 bring the finger to 142, after 8 units, so the root captures the pointer
        // before the list has its 10.
        if (event.Position.Y < 143) Root.CapturePointer();
    });
    Drag({100, 150}, {100, 50}, 25);
    Up({100, 50});
    Frames(10);
    EXPECT_EQ(List->Offset(), 0);
}

TEST_F(MenuScroll, TheWheelMovesTheInnermostViewThatCan) {
    Rail->SetOffset(340);
    // Counted from the bottom, 125 is 75 from the top and so on the rail. The first notch takes it
    // the last 60 to its end, and the second goes to the list.
    for (int i = 0; i < 2; ++i) Input::PutWheel(-1, {100, 125});
    Frames();
    EXPECT_EQ(Rail->Offset(), 400);
    EXPECT_EQ(List->Offset(), 60);
}

TEST_F(MenuScroll, AnElementIsBroughtIntoViewByTheShortestWay) {
    const auto rows = List->Content().Children();
    // Row 10 ends at 550; with 10 of margin and 30 of padding it needs 550 + 40 - 200 = 390. Row 9
    // is then in view already and moves nothing. Row 5 starts at 250, less the margin 240, and row
    // 0 stops at 0.
    const std::pair<int, float> offsetByRow[]{{10, 390}, {9, 390}, {5, 240}, {0, 0}};
    for (const auto& [row, offset] : offsetByRow) {
        List->ScrollTo(*rows[row], 10);
        EXPECT_EQ(List->Offset(), offset);
    }
    // Going backwards, focus lands on the last row and the list scrolls to it.
    Press(Key::Tab, true);
    EXPECT_EQ(rows.back()->WorldBox().YMax(), 170) << "above the padding";
}
