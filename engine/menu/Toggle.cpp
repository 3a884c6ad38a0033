/*
 * Flips a value on a click, or sets it by the direction in which the switch is pushed. A press on
 * the switch sets `_grip`, `Push` captures the pointer for the switch once the way is long and
 * sideways enough, and `Release` reads the direction. Both ways end in `Turn`, which tells of real
 * changes alone.
 */
#include "engine/menu/Toggle.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine::menu {

namespace {

/// Units to one side; less is the trembling of a tap.
constexpr float PushStart = 16.0f;

} // namespace

Toggle::Toggle(std::string_view caption, bool value, std::function<void(bool)> changed)
    : Element("toggle"), _value(value) {
    MakePressable();
    Add<Label>("", caption);
    _switch = Hold(Add());
    if (changed) On(EventKind::Changed, [this, changed = std::move(changed)] { changed(_value); });
}

void Toggle::Handle(Event& event) {
    switch (event.Kind) {
        case EventKind::PointerDown:
            if (_switch->Contains(event.Target)) _grip = event.Position;
            return;
        case EventKind::PointerMove:
            return Push(event);
        case EventKind::PointerUp:
            return Release(event.Position);
        case EventKind::PointerCancel:
        case EventKind::CaptureLost:
            return _grip.reset();
        case EventKind::Click:
            event.Stop();
            return Turn(!_value);
        default:
            return;
    }
}

/// From then on it is no click, and no list scrolls.
void Toggle::Push(Event& event) {
    if (!_grip) return;
    const Vec2 way = event.Position - *_grip;
    if (std::abs(way.X) >= std::max(PushStart, std::abs(way.Y))) _switch->CapturePointer();
    if (_switch->HasPointer()) event.Stop();
}

void Toggle::Release(Vec2 position) {
    const auto grip = std::exchange(_grip, std::nullopt);
    // Without the capture it was no push, and a tap is left to the click.
    if (!grip || !_switch->HasPointer()) return;
    const float way = position.X - grip->X;
    // The way counts from the grip to where the finger is lifted: 30 to the right and back to 5
    // turns nothing.
    if (std::abs(way) >= PushStart) Turn(way > 0.0f);
}

void Toggle::Turn(bool value) {
    if (std::exchange(_value, value) != value) Tell(EventKind::Changed);
}

} // namespace engine::menu
