/*
 * Plays fingers, keys and typed text into a menu and checks what its controls tell. A test builds
 * elements under Root, their handlers leave notes, and Told() gives the notes since it was last
 * asked, so the order of the words is the order of events. MenuInput adds a button within a button
 * for clicks, event paths, captures and focus; MenuControls starts from the bare stage for
 * toggles, a slider and a field. The tests of repeated taps also depend on how long the frames
 * take.
 */
#include "engine/menu/ScrollView.h"
#include "engine/menu/Slider.h"
#include "engine/menu/TextField.h"
#include "engine/menu/Toggle.h"
#include "engine/platform/DoubleTap.h"
#include "tests/engine/menu/Stage.h"

using namespace engine;
using namespace engine::menu;

namespace {

/// A button in the upper half with a smaller one in its middle.
struct MenuInput : Stage {
    static constexpr Vec2 OnInner{100, 50}, OnOuter{10, 10}, Outside{100, 150};
    Button& Outer = Root.Add<Button>("#outer", "", Note("outer"));
    Button& Inner = Outer.Add<Button>("#inner", "", Note("inner"));

    MenuInput() { Sheet("#outer { height: 100px } #inner { width: 40px; height: 40px }"); }
};

using MenuControls = Stage;

} // namespace

TEST_F(MenuInput, AClickIsAPressAndAReleaseInsideTheInnermostButton) {
    // A plain element covers the button, so the press lands on a child and must still count for
    // the button.
    Inner.Add().Cover();
    const std::tuple<Vec2, Vec2, const char*> rows[]{
        {OnInner, OnInner, "inner"},  {OnOuter, OnOuter, "outer"}, {OnInner, OnOuter, ""}, {OnOuter, Outside, ""},
        {OnOuter, {40, 10}, "outer"}, {OnOuter, {60, 10}, ""},     {Outside, OnInner, ""}};
    for (const auto& [from, to, told] : rows) {
        // Drag leaves the finger down, so Up has to end it. Within Outer a release 30 away still
        // clicks, one 50 away does not.
        Drag(from, to);
        Up(to);
        EXPECT_EQ(Told(), told);
    }
    Down(OnInner);
    Finger(TouchPhase::Cancelled, OnInner);
    EXPECT_EQ(Told(), "");
}

TEST_F(MenuInput, TheSecondTapBelongsToTheControlThatTookTheFirst) {
    struct Case {
        const char* Next;
        const char* Words;
        Vec2 Second;
        int Frames;
        const char* Told;
    };
    // Over the whole panel lies one button after another; each builds the next.
    const Case cases[]{{"#buy", "150", {100, 100}, 10, "first"},
                       {"#buy", "150", {100, 100}, 30, "first next"},
                       {"#buy", "150", {100, 150}, 10, "first next"},
                       {"#go", "Go", {100, 100}, 10, "first next"},
                       {"#go", "Go on", {100, 100}, 10, "first"}};
    // The second tap is held back when it soon hits something new in the same spot. 10 frames are
    // too soon and 30 are enough; 50 lower it counts at once; and a button with the same name and
    // words passes for the one seen before.
    for (const Case& row : cases) {
        Root.Clear();
        Root.Add<Button>("#go", "Go",
                         [&] {
                             Heard.push_back("first");
                             Root.Clear();
                             Root.Add<Button>(row.Next, row.Words, Note("next")).Cover();
                         })
            .Cover();
        Tap({100, 100});
        Frames(row.Frames);
        Tap(row.Second);
        EXPECT_EQ(Told(), row.Told) << row.Next << " " << row.Words << " after " << row.Frames;
        Frames(60);
    }
}

TEST_F(MenuInput, WhoeverTapsOnAndOnHasSeenNothingNew) {
    Root.Clear();
    Root.Add<Button>("#go", "Go", Note("first")).Cover();
    // Each tap starts the wait anew. Taps 5 to 9 hit the new button 19 frames apart and none
    // counts; after the last come 19 + 10 = 29 frames of rest, and the next tap does.
    for (int tap = 0; tap < 10; ++tap) {
        Tap({100, 100});
        Frames(19);
        if (tap == 0) Root.Clear();
        if (tap == 4) Root.Add<Button>("#buy", "150", Note("next")).Cover();
    }
    EXPECT_EQ(Told(), "first");
    Frames(10);
    Tap({100, 100});
    EXPECT_EQ(Told(), "next");
}

TEST_F(MenuInput, OnEveryMachineHalfASecondIsLongEnoughToSeeWhatCame) {
    struct Case {
        /// Seconds from the picture with the new button to the finger; and of its frame, if that hangs.
        double Looks, Hang;
        const char* Told;
    };
    const Case cases[]{{0.25, 0.0, "first"}, {0.5, 0.0, "first next"}, {0.0, 2.0, "first"}, {0.1, 2.0, "first"}};
    for (const double frame : {1.0 / 60.0, 1.0 / 16.0, 1.0 / 8.0, 1.0 / 4.0})
        for (const Case& row : cases) {
            Program.App.PushClock(frame);
            Root.Clear();
            Root.Add<Button>("#go", "Go",
                             [&] {
                                 Heard.push_back("first");
                                 Root.Clear();
                                 Root.Add<Button>("#buy", "150", Note("next")).Cover();
                             })
                .Cover();
            Tap({100, 100});
            // Rounded up so that at least Looks seconds pass: 0.25 at 16 frames a second makes 4
            // frames.
            Frames(static_cast<int>(std::ceil(row.Looks / frame)));
            // Time in which the picture hangs is no time to look, so even 2 seconds of it do not
            // let the tap through.
            if (row.Hang > 0.0) Program.App.PushClock(row.Hang);
            Tap({100, 100});
            EXPECT_EQ(Told(), row.Told) << row.Looks << " s at " << 1.0 / frame << " frames a second";
            Program.App.PushClock(2.0);
            Frames(2);
        }
}

TEST_F(MenuInput, AMatchHearsWhoeverTapsOnAndOn) {
    Tap(OnInner);
    // The menus make room for a match.
    Root.Clear();
    Root.SetPickable(false);
    std::string heard;
    for (int tap = 0; tap < 4; ++tap) {
        Frames(19);
        // With the menus gone a steady tapper gets through: two taps are refused, and the third,
        // some 57 frames after the click, is taken. The panel's point is scaled to the screen
        // first.
        heard += DoubleTap::MayTake(OnInner * Menu.Scale(), {"chip", {}}) ? 'x' : '-';
        Tap(OnInner);
    }
    EXPECT_EQ(heard, "--xx");
}

TEST_F(MenuInput, APressShowsWhileTheFingerIsInside) {
    Down(OnInner);
    EXPECT_THAT(Root.FindAll(":active"), testing::ElementsAre(&Inner));
    // Outside, the press is no longer shown but not given up: coming back shows it again, and the
    // release still clicks.
    Move(Outside);
    EXPECT_FALSE(Inner.Is(":active"));
    Move(OnInner);
    EXPECT_TRUE(Inner.Is(":active"));
    Up(OnInner);
    EXPECT_FALSE(Inner.Is(":active"));
    EXPECT_EQ(Told(), "inner");
}

TEST_F(MenuInput, WhatIsDisabledSwallowsAFingerAndWhatIsNotPickableLetsItThrough) {
    Inner.SetEnabled(false);
    Tap(OnInner);
    Inner.SetEnabled(true);
    // Inner is enabled again, but a disabled parent silences it too.
    Outer.SetEnabled(false);
    Tap(OnInner);
    EXPECT_EQ(Told(), "");
    Outer.SetEnabled(true);
    Inner.SetPickable(false);
    Tap(OnInner);
    EXPECT_EQ(Told(), "outer");

    Down(Outside);
    EXPECT_TRUE(Input::Events().front().Used);
    Up(Outside);
    Root.SetPickable(false);
    // The press began where nothing takes it, so reaching Outer later does not make the menu use
    // it.
    Drag(Outside, OnOuter);
    EXPECT_FALSE(Input::Events().front().Used);
}

TEST_F(MenuInput, EventsGoDownAndUpUntilTheyAreStopped) {
    // Intercept hears an event on its way down from the root, On at the target and on the way back
    // up. The click comes last, with the release.
    Root.Intercept(EventKind::PointerDown, [&](Event& event) { Heard.push_back("to-" + event.Target.Name()); });
    Root.On(EventKind::PointerDown, Note("root-up"));
    Outer.On(EventKind::PointerDown, Note("outer-up")).Intercept(EventKind::PointerDown, Note("outer-down"));
    Inner.On(EventKind::PointerDown, Note("target"));
    Tap(OnInner);
    EXPECT_EQ(Told(), "to-inner outer-down target outer-up root-up inner");
    Outer.Intercept(EventKind::PointerDown, [](Event& event) { event.Stop(); });
    Down(OnInner);
    EXPECT_EQ(Told(), "to-inner outer-down");
}

TEST_F(MenuInput, ACaptureTakesThePressAndIsToldOfItsEnd) {
    Root.Intercept(EventKind::PointerMove, [&] { Root.CapturePointer(); });
    Root.On(EventKind::CaptureGained, Note("gained")).On(EventKind::CaptureLost, Note("lost"));
    Root.On(EventKind::PointerUp, Note("up")).On(EventKind::PointerCancel, Note("cancel"));
    Inner.On(EventKind::CaptureLost, Note("taken")).On(EventKind::PointerUp, Note("never"));
    // The first move hands the press to Root: Inner hears of its loss before Root hears of its
    // gain, and neither the release nor a click reaches Inner.
    Drag(OnInner, OnInner + Vec2{2, 0});
    EXPECT_FALSE(Inner.Is(":active"));
    Up(OnInner);
    EXPECT_EQ(Told(), "taken gained up lost");
    Drag(Outside, OnInner);
    Input::Cancel();
    Frames();
    EXPECT_EQ(Told(), "gained cancel lost");
    EXPECT_EQ(Menu.Captor(), nullptr);
}

TEST_F(MenuInput, APressWhoseTargetIsRemovedEndsAtWhatRemains) {
    Inner.On(EventKind::PointerDown, [&] { Inner.CapturePointer(); }).On(EventKind::CaptureLost, Note("lost"));
    Root.On(EventKind::PointerUp, Note("up"));
    Down(OnInner);
    // Outer now lies under the finger, but as the press did not begin on it, the release gives it
    // no click.
    Inner.Remove();
    Frames(2);
    Up(OnInner);
    EXPECT_EQ(Told(), "lost up");
}

TEST_F(MenuInput, TabGoesRoundWhatCanBeUsedUnlessItIsStopped) {
    Root.Add<Button>("", "off").SetEnabled(false);
    Root.Add().SetShown(false).Add<Button>("", "hidden");
    Button& last = Root.Add<Button>("", "last", Note("last"));
    for (const Element* expected : {&Outer, &Inner, &last, &Outer}) {
        Press(Key::Tab);
        EXPECT_EQ(Menu.Focused(), expected);
    }
    // The true turns the direction, from Outer back to last. With Tab stopped after that, the
    // focus stays there and Enter presses last.
    Press(Key::Tab, true);
    Root.On(EventKind::Key, [](Event& event) { event.IsStopped = event.Pressed == Key::Tab; });
    Press(Key::Tab);
    Press(Key::Enter);
    Inner.Focus();
    Press(Key::Space);
    EXPECT_EQ(Told(), "last inner");
    Outer.Remove();
    EXPECT_EQ(Menu.Focused(), nullptr);
}

TEST_F(MenuInput, WhatIsHiddenOrDisabledLosesTheFocus) {
    Inner.Focus();
    Root.SetShown(false);
    Frames();
    Press(Key::Space);
    EXPECT_EQ(Told(), "");
    Root.SetShown(true);
    Inner.Focus();
    Outer.SetEnabled(false);
    Frames();
    EXPECT_EQ(Menu.Focused(), nullptr);
}

TEST_F(MenuControls, AToggleTellsOnlyWhatThePlayerDoes) {
    Toggle& toggle = Root.Add<Toggle>("", "Sound", true, [&](bool isOn) { Heard.push_back(isOn ? "on" : "off"); });
    Tap({5, 5});
    // Set by code, so nothing is told; that it took effect shows in the next tap, which tells off
    // again.
    toggle.SetValue(true);
    Tap({150, 5});
    Press(Key::Space);
    EXPECT_EQ(Told(), "off off on");
}

TEST_F(MenuControls, ASwitchIsPushedOverAsWell) {
    Sheet(
        "scroll { height: 200px } toggle { height: 40px } .switch { position: absolute; right: 0; width: 52px; "
        "height: 40px } .long { height: 900px }");
    auto& list = Root.Add<ScrollView>();
    list.Content()
        .Add<Toggle>("", "Sound", false, [&](bool isOn) { Heard.push_back(isOn ? "on" : "off"); })
        .Switch()
        .AddClass("switch");
    list.Content().Add(".long");
    Frames(2);
    struct Case {
        const char* What;
        Vec2 From, To;
        const char* Told;
    };
    const Case cases[]{{"to the right, and off the row", {150, 20}, {198, 60}, "on"},
                       {"where it lies already", {150, 20}, {198, 20}, ""},
                       {"to the left", {190, 20}, {90, 20}, "off"},
                       {"a tap that trembles", {170, 20}, {160, 24}, "on"},
                       {"across the words", {20, 20}, {120, 20}, ""},
                       {"the list", {170, 35}, {178, 5}, ""}};
    // The rows build on each other: the switch is on after the first and off after the third. The
    // trembling tap moves 10 to the left, which as a push would leave it off, yet it turns the
    // switch on.
    for (const Case& row : cases) {
        Drag(row.From, row.To);
        Up(row.To);
        EXPECT_EQ(Told(), row.Told) << row.What;
    }
    EXPECT_GT(list.Offset(), 0.0f);
}

TEST_F(MenuControls, ASliderTellsEachStepOfASidewaysDrag) {
    Sheet("slider label { width: 72px }");
    Slider& slider =
        Root.Add<Slider>("", "Music", 0, 10, 5, [&](int value) { Heard.push_back(std::to_string(value)); });
    Tap({10, 20});
    Drag({100, 20}, {100, 60});
    Up({100, 60});
    EXPECT_EQ(Told(), "");
    Tap({106, 5});
    // A step is 10 wide: 106 gave 2, so 156 would be 7. The press alone tells nothing, and the
    // drag goes on to 8, 9 and 10. 196 lies past the end, Right changes nothing at 10, and Left
    // makes 9, at 176.
    Drag({156, 20}, {196, 40}, 4);
    Up({196, 150});
    Press(Key::Right);
    Press(Key::Left);
    EXPECT_EQ(Told(), "2 8 9 10 9");
    EXPECT_FLOAT_EQ(slider.Find(".slider-handle")->WorldBox().Center().X, 176);
}

TEST_F(MenuControls, AFieldEditsWholeCharactersUpToItsLength) {
    const auto type = [&](std::u32string_view text) {
        for (const char32_t character : text) Input::PutText(character);
        Frames();
    };
    TextField& field = Root.Add<TextField>("", "Aé", 5, [&](const std::string& text) { Heard.push_back(text); });
    type(U"x");
    Tap({150, 20});
    // The line break is dropped, and the last sign would be a sixth character. The limit counts
    // characters, not bytes: the five that stay take eight bytes.
    type(U"\n東<u>");
    Press(Key::Left);
    Press(Key::Left);
    Press(Key::Backspace);
    Press(Key::Delete);
    Tap({0, 20});
    Press(Key::Backspace);
    type(U" ");
    EXPECT_THAT(Heard, testing::ElementsAre("Aé東", "Aé東<", "Aé東<u", "Aé<u", "Aéu", " Aéu"));

    // The cursor stood one byte in, after the space, which would be the middle of the two bytes of
    // é.
    field.SetText("é");
    type(U"!");
    EXPECT_EQ(field.Text(), "!é") << "the cursor never stands inside a character";
    Press(Key::End);
    EXPECT_NEAR(field.Find(".field-caret")->Box().X, field.MeasureText().X, 1.5f);
    Press(Key::Enter);
    EXPECT_FALSE(field.HasFocus());
}
