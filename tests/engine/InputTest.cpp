/*
 * Feeds fingers, mouse and window events in and checks what a frame makes of them. The Put calls
 * only queue; App.Frame() turns the queue into the touches, events and held buttons of that frame.
 * Places given to Put count from the bottom left, as do touches and MousePosition(), while those
 * in Events() count from the top left: in a picture 200 high, 150 becomes 50.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/platform/Input.h"
#include "tools/harness/Headless.h"

using namespace engine;
using Kind = PointerEvent::Kind;

TEST(Input, TheFirstFingerIsTouchAndMouseInTheSameFrame) {
    Headless program(100, 200);
    Input::PutFinger(7, TouchPhase::Began, {10, 150});
    Input::PutFinger(8, TouchPhase::Began, {60, 20});
    program.App.Frame();
    ASSERT_EQ(Input::Touches().size(), 2u);
    // Both fingers are touches, but only the first also acts as the mouse, so there is a single
    // event.
    ASSERT_EQ(Input::Events().size(), 1u);
    EXPECT_EQ(Input::Events()[0].What, Kind::Down);
    EXPECT_EQ(Input::Events()[0].Position, (Vec2{10, 50}));
    EXPECT_TRUE(Input::MouseHeld());
    program.App.Frame();
    EXPECT_EQ(Input::Touches()[0].Phase, TouchPhase::Stationary);
    EXPECT_TRUE(Input::Events().empty());
    // Pausing takes the finger away even though no lift was sent. The touch shows as Cancelled for
    // one frame and is gone in the next.
    program.App.SetPaused(true);
    program.App.SetPaused(false);
    program.App.Frame();
    EXPECT_EQ(Input::Touches()[0].Phase, TouchPhase::Cancelled);
    EXPECT_EQ(Input::Events()[0].What, Kind::Cancel);
    EXPECT_FALSE(Input::MouseHeld());
    program.App.Frame();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST(Input, AQuickTapShowsItsPressAndThenItsLift) {
    Headless program;
    // All five calls come before the first frame. A finger shows one phase in a frame, so press,
    // move and lift are spread over three frames, with the two moves joined into one. The second
    // press waits for the fourth frame and rests in the fifth.
    Input::PutFinger(0, TouchPhase::Began, {1, 1});
    Input::PutFinger(0, TouchPhase::Moved, {2, 1});
    Input::PutFinger(0, TouchPhase::Moved, {3, 1});
    Input::PutFinger(0, TouchPhase::Ended, {3, 1});
    Input::PutFinger(0, TouchPhase::Began, {9, 9});
    std::vector<TouchPhase> phases;
    for (int i = 0; i < 5; ++i) {
        program.App.Frame();
        for (const Touch& touch : Input::Touches()) phases.push_back(touch.Phase);
    }
    EXPECT_EQ(phases, (std::vector{TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended, TouchPhase::Began,
                                   TouchPhase::Stationary}));
    // The last finger was never lifted; cancelling it and letting two frames pass keeps it out of
    // later tests.
    Input::Cancel();
    program.App.Frame();
    program.App.Frame();
}

TEST(Input, AMouseTellsItsLastPlaceAndLetsGoWhenTheWindowIsLeft) {
    Headless program(100, 200);
    Input::PutMouse(0, Kind::Down, {10, 10});
    // Nine moves in one frame become a single event with the last place, x 19. The press is kept
    // apart, which makes two events.
    for (float x = 11; x < 20; ++x) Input::PutMouse(0, Kind::Move, {x, 10});
    program.App.Frame();
    ASSERT_EQ(Input::Events().size(), 2u);
    EXPECT_EQ(Input::Events()[1].Position, (Vec2{19, 190}));
    EXPECT_EQ(Input::MousePosition(), (Vec2{19, 10}));
    EXPECT_TRUE(Input::MouseHeld());
    // Two buttons are down when the focus goes, yet one Cancel lets go of both, and the press
    // queued just before brings no event of its own.
    Input::PutMouse(2, Kind::Down, {19, 10});
    program.App.SetFocused(false);
    program.App.Frame();
    ASSERT_EQ(Input::Events().size(), 1u);
    EXPECT_EQ(Input::Events()[0].What, Kind::Cancel);
    EXPECT_FALSE(Input::MouseHeld() || Input::MouseHeld(2));
}

TEST(Input, TheWheelTurnsWhereTheMouseHasJustCome) {
    Headless program(100, 200);
    SDL_Event moved{}, turned{};
    moved.type = SDL_MOUSEMOTION;
    // Both events carry the same place, and the move is pushed first. The wheel's event must come
    // second and already have the new place.
    moved.motion.x = turned.wheel.mouseX = 30;
    moved.motion.y = turned.wheel.mouseY = 40;
    turned.type = SDL_MOUSEWHEEL;
    turned.wheel.preciseY = -1.0f;
    SDL_PushEvent(&moved);
    SDL_PushEvent(&turned);
    program.App.Frame();
    ASSERT_EQ(Input::Events().size(), 2u);
    EXPECT_EQ(Input::Events()[1].Wheel, -1.0f);
    EXPECT_EQ(Input::Events()[1].Position, (Vec2{30, 40}));
}

TEST(Input, AWindowThatIsNotThereWaitsAsInAPhonesBackground) {
    Headless program;
    // The window that the program made is the current one for drawing, so it can be found without
    // asking the program.
    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    SDL_HideWindow(window);
    program.App.Frame();
    EXPECT_TRUE(program.App.IsPaused());

    SDL_Event event{};
    // Being told that the window was maximized must not wake the program while the window is still
    // hidden; only showing it does.
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_MAXIMIZED;
    SDL_PushEvent(&event);
    program.App.Frame();
    EXPECT_TRUE(program.App.IsPaused()) << "it is large, but still not there";

    SDL_ShowWindow(window);
    program.App.Frame();
    EXPECT_FALSE(program.App.IsPaused());
}
