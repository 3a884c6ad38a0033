/*
 * Moves a content element behind a window by drag, wheel or call, lets it glide on after a throw
 * and springs it back from beyond an end. What is seen lies at `_offset`, kept between 0 and
 * `HighestOffset`, plus `_overshoot`; `Show` splits a place into these two, and `MoveContent`
 * hands their sum to the content. A drag runs through `Press`, `Begin`, `Follow` and `Lift`, and
 * `Lift` starts `Glide`, which coasts or springs back until `Halt`. Before the first layout,
 * `_wanted` keeps the offset for `OnLaidOut`.
 */
#include "engine/menu/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Time.h"
#include "engine/menu/Panel.h"

namespace engine::menu {

namespace {

// Units and seconds.
constexpr float ScrollStart = 10.0f;
constexpr float WheelStep = 60.0f;
/// Beyond an end the content follows the finger by this share.
constexpr float Resistance = 0.35f;
/// A finger that has rested this long throws nothing.
constexpr double Rest = 0.1;
constexpr float Fastest = 6000.0f;
constexpr float Slowest = 10.0f;
/// A finger that stops a glide faster than this presses nothing.
constexpr float CatchSpeed = 100.0f;
/// A glide goes as far as its speed would take it in this time.
constexpr float GlideTime = 0.4f;
constexpr float SpringRate = 18.0f;

} // namespace

ScrollView::ScrollView(menu::Axis axis) : Element("scroll"), _axis(axis), _content(Hold(Add(".scroll-content"))) {
    const Direction direction = axis == Axis::Vertical ? Direction::Column : Direction::Row;
    Set(&Style::Overflow, Overflow::Scroll).Set(&Style::Direction, direction).Set(&Style::Justify, Justify::Start);
    _content->Set(&Style::Direction, direction).Set(&Style::Shrink, 0.0f);
}

float ScrollView::HighestOffset() const {
    const auto end = [&](const Rect& box) { return Along(box.Position() + box.Size()); };
    const float beyond = end(_content->Box()) - end(ContentBox());
    return beyond > 0.01f ? beyond : 0.0f;
}

void ScrollView::SetOffset(float offset) {
    Halt();
    // `HighestOffset` reads boxes, so the layout must be up to date before the offset is held
    // against it.
    if (_panel && IsLaidOut()) _panel->Arrange();
    const float wanted = std::max(0.0f, offset);
    if (IsLaidOut())
        Show(std::min(wanted, HighestOffset()));
    else
        _offset = _wanted = wanted;
}

void ScrollView::ScrollTo(const Element& element, float margin) {
    if (!_panel || !Contains(element)) return;
    _panel->Arrange();
    const Rect room = ContentBox();
    float start = -margin - Along(room.Position());
    for (const Element* inner = &element; inner != this; inner = inner->_parent)
        start += Along(inner->Box().Position());
    const float end = start + Along(element.Box().Size()) + 2.0f * margin;
    // The start has the last word, so an element longer than the window shows its beginning. With
    // an offset of 0, a window of 300 and an element from 390 to 460, margins included, the offset
    // becomes 160.
    SetOffset(std::min(std::max(_offset, end - Along(room.Size())), start));
}

void ScrollView::OnLaidOut() {
    if (!IsLaidOut()) return;
    // `_wanted` stays as it is: a wish for 500 gives 200 while that is the highest, and 500 once a
    // later layout has the room.
    _offset = std::min(_wanted, HighestOffset());
    if (MoveContent()) After(0, [this] { Tell(EventKind::Changed); });
}

void ScrollView::Show(float place) {
    const float before = std::exchange(_offset, std::clamp(place, 0.0f, HighestOffset()));
    _wanted = _offset;
    _overshoot = place - _offset;
    MoveContent();
    if (_offset != before) Tell(EventKind::Changed);
}

bool ScrollView::MoveContent() {
    const float place = _offset + _overshoot;
    const Vec2 scrolled = _axis == Axis::Vertical ? Vec2{0.0f, place} : Vec2{place, 0.0f};
    AskForPicture();
    return std::exchange(_content->_scrolled, scrolled) != scrolled;
}

void ScrollView::Handle(Event& event) {
    switch (event.Kind) {
        case EventKind::PointerDown:
            return Press(event.Position);
        case EventKind::PointerMove:
            return Follow(event);
        case EventKind::PointerUp:
            return Lift(true);
        case EventKind::PointerCancel:
        case EventKind::CaptureLost:
            return Lift(false);
        case EventKind::Wheel:
            if (Roll(event.Wheel)) event.Stop();
            return;
        case EventKind::Detached:
            _drag.reset();
            return SetOffset(_offset);
        default:
            return;
    }
}

void ScrollView::Press(Vec2 position) {
    // Must be read before `Halt`, which sets the speed to 0.
    const bool catches = std::abs(_speed) > CatchSpeed && !_panel->Captor();
    Halt();
    _drag = Drag{position, Along(position), Time::NowExact()};
    if (catches) CapturePointer();
}

bool ScrollView::Begin(Vec2 position) {
    const float along = Along(position - _drag->Start), across = Across(position - _drag->Start);
    if (std::max(std::abs(along), std::abs(across)) < ScrollStart) return false;
    if (std::abs(across) > std::abs(along) || _panel->Captor() || HighestOffset() == 0.0f) {
        Lift(false);
        return false;
    }
    // Takes the way already gone out of the first step, so that the content doesn't jump: a finger
    // that went from 100 to 112 moves it by 2.
    _drag->Finger += std::copysign(ScrollStart, along);
    CapturePointer();
    return _drag && HasPointer();
}

void ScrollView::Follow(Event& event) {
    if (!_drag || (!HasPointer() && !Begin(event.Position))) return;
    event.Stop();
    const float step = std::exchange(_drag->Finger, Along(event.Position)) - Along(event.Position);
    const auto seconds = static_cast<float>(Time::NowExact() - std::exchange(_drag->Time, Time::NowExact()));
    if (seconds > Rest) _speed = 0.0f;
    if (seconds > 0.0f)
        _speed = std::clamp(std::lerp(_speed, step / seconds, _speed == 0.0f ? 1.0f : 0.6f), -Fastest, Fastest);
    // Undoes the resistance to find how far the finger has pulled, then applies it anew. At an end
    // of 200 with an overshoot of 7, a step of 10 gives 230, shown at 210.5.
    const float pulled = _offset + _overshoot / Resistance + step, within = std::clamp(pulled, 0.0f, HighestOffset());
    Show(within + (pulled - within) * Resistance);
}

void ScrollView::Lift(bool mayGlide) {
    // A CaptureLost that comes after the finger was lifted finds no drag and leaves the glide
    // running.
    if (!_drag) return;
    if (!mayGlide || Time::NowExact() - _drag->Time > Rest) _speed = 0.0f;
    // Beyond an end the content moved slower than the finger by this share, so it goes on at its
    // own speed.
    if (_overshoot != 0.0f) _speed *= Resistance;
    _drag.reset();
    if (_speed != 0.0f || _overshoot != 0.0f) _glide = Every(0, [this] { Glide(); });
}

bool ScrollView::Roll(float notches) {
    const float before = _offset;
    SetOffset(_offset - notches * WheelStep);
    return _offset != before;
}

void ScrollView::Glide() {
    const float seconds = std::min(Time::Delta(), 0.05f);
    _overshoot == 0.0f ? Coast(seconds) : SpringBack(seconds);
    if (_overshoot == 0.0f && std::abs(_speed) < Slowest) Halt();
}

void ScrollView::Coast(float seconds) {
    // The speed decays exponentially, so the way covered doesn't hang on the frame rate: 1000
    // units a second would go 400 units in all.
    const float lost = _speed * (1.0f - std::exp(-seconds / GlideTime));
    _speed -= lost;
    Show(_offset + lost * GlideTime);
}

// A spring that is damped just enough not to swing.
void ScrollView::SpringBack(float seconds) {
    const float decay = std::exp(-SpringRate * seconds), drive = (_speed + SpringRate * _overshoot) * seconds;
    const float overshoot = (_overshoot + drive) * decay;
    _speed = (_speed - SpringRate * drive) * decay;
    // A changed sign means that the end was crossed. The content is then put exactly there, so
    // that `Glide` can halt.
    const bool isBack = overshoot * _overshoot <= 0.0f || (std::abs(overshoot) < 0.3f && std::abs(_speed) < Slowest);
    if (isBack) _speed = 0.0f;
    Show(isBack ? _offset : _offset + overshoot);
}

void ScrollView::Halt() {
    _glide.Stop();
    _speed = 0.0f;
}

} // namespace engine::menu
