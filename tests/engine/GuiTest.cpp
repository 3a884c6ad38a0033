/*
 * Sends taps through the whole program and checks what the Gui calls inside panels make of them. A
 * Panel runs its function once for each event of a frame and once more to paint, so one function
 * both draws a button and learns of its press. Panels see an event in the order they were made,
 * and one that takes a press keeps it from those after it, which the tests call behind.
 */
#include <gtest/gtest.h>

#include <functional>

#include "engine/gui/Gui.h"
#include "engine/platform/Input.h"
#include "tools/harness/Headless.h"

using namespace engine;

namespace {

// The function usually refers to variables of the test, so no frame may run once those are gone.
struct Panel : Component {
    std::function<void()> Paint;

    explicit Panel(std::function<void()> paint) : Paint(std::move(paint)) {}
    void OnGui() override { Paint(); }
};

Panel& Show(std::function<void()> paint) { return Node::Create("Panel").Add<Panel>(std::move(paint)); }

/// A finger that goes down, moves and is lifted, in pixels from the top left of a picture 100 high.
void Tap(Headless& program, Vec2 from, Vec2 to) {
    // A frame follows each phase, so a tap takes three frames. Fingers count from the bottom, so a
    // tap at y 25 goes in as 75; the 100 ties this helper to pictures of that height.
    Input::PutFinger(0, TouchPhase::Began, {from.X, 100.0f - from.Y});
    program.App.Frame();
    Input::PutFinger(0, TouchPhase::Moved, {to.X, 100.0f - to.Y});
    program.App.Frame();
    Input::PutFinger(0, TouchPhase::Ended, {to.X, 100.0f - to.Y});
    program.App.Frame();
}

} // namespace

TEST(Gui, AButtonFiresOnReleaseInsideAfterAPressInside) {
    Headless program(100, 100);
    int presses = 0, behind = 0;
    bool enabled = true;
    Show([&] {
        Gui::Enabled = enabled;
        // Twice as large as asked, about its corner.
        Gui::ScaleAround({2, 2}, {10, 10});
        // Scaled by 2 about its own corner, the button reaches from 10 to 50 across and from 10 to
        // 30 down. (45, 25) is inside only because of the scaling, and (60, 60) is outside.
        if (Gui::Button({10, 10, 20, 10}, "")) ++presses;
    });
    Show([&] { behind += Gui::Button({0, 0, 100, 100}, "", Gui::NoStyle()); });
    // A press that slides off the button fires nothing, not even what lies behind, since the front
    // button took it. A press that begins outside belongs to the one behind, even if it ends on
    // the button. A button that is not enabled lets the press through.
    const struct {
        Vec2 From, To;
        bool Enabled;
        int Presses, Behind;
    } taps[] = {{{45, 25}, {48, 28}, true, 1, 0},
                {{45, 25}, {60, 60}, true, 0, 0},
                {{60, 60}, {45, 25}, true, 0, 1},
                {{45, 25}, {45, 25}, false, 0, 1}};
    for (const auto& tap : taps) {
        presses = behind = 0;
        enabled = tap.Enabled;
        Tap(program, tap.From, tap.To);
        EXPECT_EQ(presses, tap.Presses) << tap.From.X << " to " << tap.To.X;
        EXPECT_EQ(behind, tap.Behind) << tap.From.X << " to " << tap.To.X;
    }
}

TEST(Gui, TheSecondTapIsNotForAButtonThatHasComeMeanwhile) {
    for (const std::string_view group : {"", "chips"}) {
        Headless program(100, 100);
        int first = 0, next = 0;
        Show([&] {
            Gui::Group = group;
            // Once pressed, the upper button is replaced by one on the left, and (25, 25) lies in
            // both. The later taps thus hit a button that was not there when the first one was
            // made.
            if (first == 0)
                first += Gui::Button({0, 0, 100, 50}, "");
            else
                next += Gui::Button({0, 0, 50, 100}, "");
        });
        for (int tap = 0; tap < 3; ++tap) Tap(program, {25, 25}, {25, 25});
        // Of three taps the first goes to the old button. The other two are dropped without a
        // group and counted within one.
        EXPECT_EQ(next, group.empty() ? 0 : 2) << "buttons of a group are pressed in a row";
        // After 30 quiet frames the new button is no longer new, and a tap counts with or without
        // a group.
        for (int frame = 0; frame < 30; ++frame) program.App.Frame();
        Tap(program, {25, 25}, {25, 25});
        EXPECT_EQ(next, group.empty() ? 1 : 3);
    }
}

TEST(Gui, WhatIsScaledToNothingTakesNoPress) {
    Headless program(100, 100);
    int behind = 0;
    Show([] {
        // Everything shrinks to the point (50, 50), which is exactly where the tap goes. A matrix
        // like this cannot be turned back, so the button must not claim the press.
        Gui::ScaleAround({0, 0}, {50, 50});
        Gui::Button({0, 0, 100, 100}, "");
    });
    Show([&] { behind += Gui::Button({0, 0, 100, 100}, ""); });
    Tap(program, {50, 50}, {50, 50});
    EXPECT_EQ(behind, 1);
}

TEST(Gui, RunsAPassForEachEventAndOneToPaint) {
    Headless program(100, 100);
    std::vector<GuiEventKind> kinds;
    Show([&] { kinds.push_back(Gui::Event().Kind); });
    Tap(program, {5, 5}, {8, 8});
    using enum GuiEventKind;
    // Three frames with one event each give six passes, and painting comes last in each frame.
    EXPECT_EQ(kinds, (std::vector{MouseDown, Repaint, MouseDrag, Repaint, MouseUp, Repaint}));
}

TEST(Gui, WhoHoldsTheFingerKeepsItFromButtons) {
    Headless program(100, 100);
    int presses = 0;
    std::vector<int> holders;
    Show([&] {
        // Takes the finger before the button below is asked, but only on the left half, so that
        // the tap at x 60 further down is an ordinary one.
        if (Gui::Event().Kind == GuiEventKind::MouseDown && Gui::Event().Position.X < 50) Gui::SetHotControl(7);
        presses += Gui::Button({0, 0, 100, 100}, "");
        if (Gui::Event().Kind == GuiEventKind::Repaint) holders.push_back(Gui::HotControl());
    });
    Tap(program, {10, 10}, {60, 10});
    // The holder is noted while painting: it lasts through the press and the move, and is already
    // cleared when the frame with the lift is painted.
    EXPECT_EQ(holders, (std::vector{7, 7, 0}));
    EXPECT_EQ(presses, 0);
    // A finger that is called away presses nothing.
    Input::PutFinger(0, TouchPhase::Began, {60, 10});
    program.App.Frame();
    Input::Cancel();
    program.App.Frame();
    EXPECT_EQ(Gui::HotControl(), 0);
    // A full tap afterwards counts once, so the cancelled finger has left neither a holder nor
    // half a press.
    Tap(program, {60, 10}, {60, 10});
    EXPECT_EQ(presses, 1);
}

TEST(Gui, WhatOneLeavesBehindDoesNotReachTheNext) {
    Headless program(100, 100);
    // Changes all it can and then throws, so it never gets to put anything back. The next panel
    // must start afresh all the same.
    Show([] {
        Gui::Matrix = Affine2::Move({50, 0});
        Gui::Tint = {1, 0, 0, 1};
        Gui::Enabled = false;
        throw std::runtime_error("a broken panel");
    });
    Show([] {
        Gui::Fill({0, 0, 10, 10}, Color::White);
        Gui::Tint = {0, 1, 0, 1};
        Gui::Fill({10, 0, 10, 10}, Color::White);
        Gui::Enabled = false;
        Gui::Fill({20, 0, 10, 10}, Color::White);
    });
    const Picture picture = program.Frame();
    // Row 95 from the bottom is row 4 from the top, inside the three squares. The first is
    // untinted, the second green, and the third half as bright because it is not enabled. Column
    // 55 would be lit if the shift by 50 had stayed.
    EXPECT_EQ(picture.At(5, 95), (Color32{255, 255, 255}));
    EXPECT_EQ(picture.At(15, 95), (Color32{0, 255, 0}));
    EXPECT_EQ(picture.At(25, 95).G, 128);
    EXPECT_EQ(picture.At(55, 95).G, 0);
}
