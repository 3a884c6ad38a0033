#pragma once

#include <string>

#include "engine/core/Rect.h"

namespace engine {

/// The second tap of a double tap belongs to the control that took the first. Another one that lies there by then does
/// not take it: nobody has seen it yet.
///
/// Menus and match display share this memory, since a tap may lead from each to the other.
class DoubleTap {
public:
    struct Control {
        /// Tells it from all others, also after its screen was built anew.
        std::string Name;
        /// Screen pixels from the top left.
        Rect Area;
    };

    /// A finger has come down on the menus. It has seen nothing new there before it pauses, however often it taps on.
    static void NotePress(Vec2 at);
    /// `control` has taken a tap there.
    static void Note(Vec2 at, Control control);
    /// A press there, now, would be the second tap.
    static bool IsSecond(Vec2 at);
    /// False when a press there is the second tap on another control, or a further one right after that.
    static bool MayTake(Vec2 at, const Control& control);

    /// What took a tap anywhere has gone by itself, or a whole screen has.
    static void NoteGone();
    /// A tap now was still meant for that.
    static bool IsForGone();

private:
    friend class Application;

    static void BeginFrame();
};

} // namespace engine
