/*
 * Keeps a finger's drag measured from its press in gesture units, and remembers the greatest
 * length, so coming back does not erase the way out.
 */
#include "presentation/hud/input/Gesture.h"

#include <algorithm>

#include "engine/platform/Screen.h"

namespace presentation {

float Gesture::Scale() {
    const engine::Vec2 screen = engine::Screen::Size();
    return GestureRules::Gestures(screen.X, screen.Y, engine::Screen::Dpi());
}

void Gesture::MoveTo(engine::Vec2 point) {
    At = point;
    Furthest = std::max(Furthest, Length());
}

engine::Vec2 Gesture::WayTo(engine::Vec2 point) const {
    // GUI pixels grow downwards, so Y is subtracted the other way round.
    return engine::Vec2{point.X - Down.Point.X, Down.Point.Y - point.Y} / Scale();
}

} // namespace presentation
