#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Rect.h"

namespace engine {

enum class TouchPhase : std::int32_t { Began, Moved, Stationary, Ended, Cancelled };

/// A finger in this frame; a lifted one is still listed once.
struct Touch {
    int Finger = 0;
    TouchPhase Phase = TouchPhase::Began;
    /// Screen pixels from the bottom left.
    Vec2 Position;
};

enum class Key : std::int32_t { None, Back, Enter, Backspace, Delete, Left, Right, Up, Down, Home, End, Tab, Space };

/// What GUI and menus act on. The first finger makes them, and so does the mouse.
struct PointerEvent {
    enum class Kind : std::int32_t { Down, Move, Up, Cancel, Wheel, Key, Text };

    Kind What = Kind::Move;
    /// Screen pixels from the top left.
    Vec2 Position;
    /// 0 is the left one, or the first finger.
    int Button = 0;
    float Wheel = 0.0f;
    engine::Key Pressed = Key::None;
    bool Shift = false;
    /// One character, of `Text`.
    char32_t Character = 0;
    /// Who acts on an event marks it, and nobody behind sees it.
    bool Used = false;
};

/// The input of this frame. Frozen before anything else runs.
class Input {
public:
    static std::span<const Touch> Touches();
    /// Left is 0. A finger on the screen holds it too.
    static bool MouseHeld(int button = 0);
    /// Screen pixels from the bottom left.
    static Vec2 MousePosition();
    static std::span<PointerEvent> Events();

    // Devices and tests put their input in here; it counts from the next frame on. Pixels from the bottom left.
    static void PutFinger(int finger, TouchPhase phase, Vec2 position);
    static void PutMouse(int button, PointerEvent::Kind kind, Vec2 position);
    static void PutWheel(float steps, Vec2 position);
    static void PutKey(Key key, bool shift = false);
    static void PutText(char32_t character);
    /// Lifts everything that is held.
    static void Cancel();

private:
    friend class Application;

    static void BeginFrame();
};

} // namespace engine
