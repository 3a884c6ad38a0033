#pragma once

#include <cstdint>

#include "engine/platform/Input.h"

namespace engine::menu {

class Element;

enum class EventKind : std::uint8_t {
    // These go from the root down to their target and up again, past every element that is disabled.
    /// The element that was pressed stays the target wherever the finger goes, until one captures the pointer. So who
    /// hears of a press hears of its end too: `PointerUp`, `PointerCancel` or `CaptureLost`.
    PointerDown,
    PointerMove,
    PointerUp,
    /// The system took the finger away.
    PointerCancel,
    Wheel,
    /// Pressed and released inside. The target is the innermost button or toggle, else the element itself.
    Click,
    /// For the element that has the focus, else for the root. Stopping a Tab keeps the focus where it is.
    Key,
    Text,

    // These are told to one element alone.
    CaptureGained,
    /// Its capture has ended, or one above or beside it has captured the press that it heard of.
    CaptureLost,
    FocusGained,
    FocusLost,
    /// After a layout that changed the element's `Box`.
    Geometry,
    /// The value of a toggle, slider or text field was changed by the player, or the offset of a scroll view by anyone.
    Changed,
    Attached,
    /// The last thing that the element's listeners hear.
    Detached
};

struct Event {
    EventKind Kind;
    Element& Target;
    /// Panel units from the top left.
    Vec2 Position{};
    /// Notches, upwards.
    float Wheel = 0.0f;
    Key Pressed = Key::None;
    bool Shift = false;
    char32_t Character = 0;
    bool IsStopped = false;

    /// No further element hears of it.
    void Stop() { IsStopped = true; }
};

} // namespace engine::menu
