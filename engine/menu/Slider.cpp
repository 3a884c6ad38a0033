/*
 * Turns a tap, a sideways drag or the Left and Right keys into a whole number between two limits.
 * A press near the track sets `_grip`, `Follow` takes the pointer once the way is clearly
 * sideways, and lifting the finger chooses the number where it lies. Each of these ends in
 * `Choose`, which has `SetValue` clamp the number and place fill and handle, and then tells of a
 * change if there was one.
 */
#include "engine/menu/Slider.h"

#include <algorithm>
#include <cmath>

#include "base/Errors.h"

namespace engine::menu {

namespace {

/// Units beside the track that still belong to it.
constexpr float Reach = 16.0f;
/// Less than a scroll view asks for, so that the slider is the first to decide.
constexpr float SlideStart = 4.0f;

} // namespace

Slider::Slider(std::string_view caption, int lowest, int highest, int value, std::function<void(int)> changed)
    : Element("slider"), _lowest(lowest), _highest(highest) {
    // Equal limits would make `SetValue` divide by zero.
    if (highest <= lowest) throw base::ArgumentOutOfRangeError("A slider needs two values at least.");
    SetFocusable(true);
    Add<Label>("", caption);
    _track = Hold(Add(".slider-track"));
    _fill = Hold(_track->Add(".slider-fill"));
    _handle = Hold(_track->Add(".slider-handle"));
    SetValue(value);
    if (changed) On(EventKind::Changed, [this, changed = std::move(changed)] { changed(_value); });
}

void Slider::SetValue(int value) {
    _value = std::clamp(value, _lowest, _highest);
    const Length way = Percent(100.0f * static_cast<float>(_value - _lowest) / static_cast<float>(_highest - _lowest));
    _fill->Set(&Style::Width, way);
    _handle->Set(&Style::Left, way);
}

void Slider::Handle(Event& event) {
    switch (event.Kind) {
        case EventKind::PointerDown:
            return Press(event.Position);
        case EventKind::PointerMove:
            return Follow(event);
        case EventKind::PointerUp:
            // A tap chooses here. After a cancel, or a long way up or down, the grip is gone and
            // the value stays.
            if (_grip) ChooseAt(event.Position);
            [[fallthrough]];
        case EventKind::PointerCancel:
        case EventKind::CaptureLost:
            return _grip.reset();
        case EventKind::Key:
            if (event.Pressed != Key::Left && event.Pressed != Key::Right) return;
            event.Stop();
            return Choose(_value + (event.Pressed == Key::Right ? 1 : -1));
        default:
            return;
    }
}

void Slider::Press(Vec2 position) {
    const Rect reach = _track->WorldBox().Grown(Reach);
    _grip = position.X >= reach.X && position.X <= reach.XMax() ? std::optional(position) : std::nullopt;
}

void Slider::Follow(Event& event) {
    if (!_grip) return;
    const Vec2 way = event.Position - *_grip;
    // A way of 5 across and 3 down takes the pointer; 5 across and 9 down doesn't.
    if (std::abs(way.X) >= std::max(SlideStart, std::abs(way.Y))) CapturePointer();
    if (!HasPointer()) {
        if (std::abs(way.Y) > Reach) _grip.reset();
        return;
    }
    event.Stop();
    ChooseAt(event.Position);
}

void Slider::ChooseAt(Vec2 position) {
    const Rect track = _track->WorldBox();
    // On a track 200 wide, 125 from its left is a share of 0.625; between 10 and 20 that is 6.25
    // steps, rounded to 6, so 16.
    const float share = std::clamp((position.X - track.X) / std::max(1.0f, track.Width), 0.0f, 1.0f);
    Choose(_lowest + static_cast<int>(std::lround(share * static_cast<float>(_highest - _lowest))));
}

void Slider::Choose(int value) {
    const int before = _value;
    SetValue(value);
    if (_value != before) Tell(EventKind::Changed);
}

} // namespace engine::menu
