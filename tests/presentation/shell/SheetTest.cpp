/*
 * Checks how a sheet answers fingers, keys and clicks: when a pull closes it, when its list
 * scrolls instead and when a sideways drag turns the page. The fixture builds a sheet of fixed
 * height with a long list and records closings in Closed and page turns in Step. Drags act on the
 * list, so sheet and list compete for the same finger.
 */
#include <gtest/gtest.h>

#include "engine/menu/ScrollView.h"
#include "engine/platform/Input.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using engine::Vec2;
using engine::menu::Style;

/// A sheet of a known height, with a list.
struct MenuSheets : testing::Test {
    MenuProgram Game;
    int Closed = 0;
    int Step = 0;

    MenuSheets() {
        // The action only counts and leaves the sheet in place, so a test can close it several
        // times.
        engine::menu::Element& sheet = Game.Shell->Blocks().Sheet("trial", "Trial", [this] { ++Closed; });
        sheet.Set(&Style::Height, 600).Set(&Style::MaxHeight, 600);
        auto& list = sheet.Add<engine::menu::ScrollView>("#trial-list");
        list.Set(&Style::Height, 300);
        // Content of 1000 in a list of 300 leaves 700 to scroll.
        list.Content().Add("#trial-long").Set(&Style::Height, 1000);
        Game.Shell->Blocks().SheetSwipe(sheet, list, [this](int step) { Step = step; });
        Game.Settle();
    }
    float Top() const { return Game.Hand.Find("trial").WorldBox().Y; }
};

TEST_F(MenuSheets, CloseWhenTheyArePulledFarOrFlicked) {
    const float place = Top();
    Game.Hand.Drag("trial-list", {0, 120}, 40);
    Game.Settle();
    EXPECT_EQ(Closed, 0);
    EXPECT_EQ(Top(), place);

    Game.Hand.Drag("trial-list", {0, 190}, 40);
    Game.Settle();
    EXPECT_EQ(Closed, 1);
    EXPECT_EQ(Top(), place) << "it comes back when nobody took it away";

    // This way is half of the 120 that did not close the sheet above, but it is quick, so speed
    // counts as well as distance.
    Game.Hand.Drag("trial-list", {0, 60}, 3);
    Game.Settle();
    EXPECT_EQ(Closed, 2) << "a flick";
}

TEST_F(MenuSheets, StayWhenAFingerThatRestedMovesALittle) {
    const Vec2 place = Game.Hand.Reach("trial-list");
    const auto put = [&](engine::TouchPhase phase, float down) {
        const Vec2 pixels = (place + Vec2{0, down}) * Game.Shell->Frame().Panel().Scale();
        engine::Input::PutFinger(0, phase, engine::FlippedY(pixels, engine::Screen::Size().Y));
        Game.Frames(1);
    };
    put(engine::TouchPhase::Began, 0);
    Game.Frames(60);
    // After the long rest, 16 in a single frame is a sudden jump, yet it must not pass for a
    // flick, as the finger moves just 20 in all.
    for (const float down : {16.0f, 20.0f}) put(engine::TouchPhase::Moved, down);
    put(engine::TouchPhase::Ended, 20);
    Game.Settle();
    EXPECT_EQ(Closed, 0);
}

TEST_F(MenuSheets, LeaveTheFingerToAListThatIsScrolled) {
    auto& list = dynamic_cast<engine::menu::ScrollView&>(Game.Hand.Find("trial-list"));
    list.SetOffset(400);
    Game.Frames(2);
    const Vec2 place = list.WorldBox().Center();
    Game.Hand.DragAt(place, {0, 200}, 20);
    Game.Settle();
    // Pulling down by 200 scrolls the list back from 400 to about 200, and the sheet stays.
    EXPECT_LT(list.Offset(), 300);
    EXPECT_EQ(Closed, 0);
}

TEST_F(MenuSheets, FollowAFingerThatHasJustTappedBesideTheirKeys) {
    const engine::Rect key = Game.Hand.Find("sheet-close").WorldBox();
    // The point lies 6 units left of the key's edge. This tap must neither close the sheet nor
    // swallow the one on the key that follows.
    Game.Hand.TapAt(key.Center() - Vec2{0.5f * key.Width + 6.0f, 0});
    Game.Frames(8);
    Game.Hand.TapAt(key.Center());
    EXPECT_EQ(Closed, 1);

    Game.Hand.Tap("trial-list");
    Game.Frames(8);
    Game.Hand.Drag("trial-list", {-100, 10});
    EXPECT_EQ(Step, 1);
}

TEST_F(MenuSheets, CloseByAClickBesideTheColumnOfAWideWindow) {
    Game.MoveTo(MenuDevice::Desk);
    Game.Settle();
    Game.Hand.TapAt({20, 300});
    EXPECT_EQ(Closed, 1);
}

TEST_F(MenuSheets, PageSideways) {
    Game.Hand.Drag("trial-list", {-100, 10});
    // Left is a step forward and right a step back; the 10 downwards do not count as a pull.
    EXPECT_EQ(Step, 1);
    Game.Hand.Drag("trial-list", {100, 10});
    EXPECT_EQ(Step, -1);
    EXPECT_EQ(Closed, 0);
}

TEST_F(MenuSheets, CloseOnceWithTheirOwnActionByKeyCrossOrTheScreenAbove) {
    Game.Hand.Press(engine::Key::Back);
    EXPECT_EQ(Closed, 1);
    Game.Hand.Tap("sheet-close");
    EXPECT_EQ(Closed, 2);
    // A point above the sheet, where the covered screen still shows.
    Game.Hand.TapAt({195, 60});
    EXPECT_EQ(Closed, 3);
    EXPECT_THROW(Game.Hand.Tap("tab-Store"), std::runtime_error) << "what lies below is out of reach";
}

} // namespace
} // namespace presentation
