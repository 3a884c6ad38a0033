/*
 * Turns finger movement on a sheet into two gestures: a pull down that closes it and a swipe
 * sideways that steps to a neighbour. A press notes the start, the first move past eight units
 * decides whether the gesture begins and captures the pointer, and the release acts on the
 * distance or, for a pull, also on the speed. Both may sit on one sheet: a pull needs at least as
 * much downward as sideways travel, a swipe 1.5 times as much sideways, so one travel cannot start
 * both.
 */
#include "presentation/shell/frame/SheetGestures.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "engine/menu/ScrollView.h"
#include "engine/menu/Slider.h"
#include "engine/menu/TextField.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"

namespace presentation {

using engine::Vec2;
using engine::menu::Element;
using engine::menu::EventKind;
using engine::menu::ScrollView;
using engine::menu::Style;

namespace {

// Units, seconds, and units a second.
constexpr float DragStart = 8.0f;
constexpr float PullDownShare = 0.7f;
constexpr float ListTop = 0.5f;
constexpr float FlickSpeed = 700.0f;
constexpr float FlickWindow = 0.1f;
constexpr float CloseDistance = 160.0f;
constexpr float BelowSheet = 24.0f;
constexpr float ClosingTime = 0.2f;
constexpr float ReturningTime = 0.24f;
constexpr double GlideStep = 16.0;
constexpr double SecondTry = 60.0;
constexpr float SidewaysRatio = 1.5f;
constexpr float SwipeFollow = 0.7f;
constexpr float SwipeFade = 0.6f;
constexpr float SwipeFadeLength = 260.0f;
constexpr float SwipeStepDistance = 60.0f;

/// Sliders and fields follow the finger themselves, and so do rows that scroll sideways.
bool FollowsItself(Element& target, const Element& sheet, bool sideways) {
    for (Element* element = &target; element && element != &sheet; element = element->Parent()) {
        if (dynamic_cast<engine::menu::Slider*>(element) || dynamic_cast<engine::menu::TextField*>(element))
            return true;
        // Sideways rows count for swipes alone; a pull may begin on one.
        const auto* list = dynamic_cast<ScrollView*>(element);
        if (sideways && list && list->Axis() == engine::menu::Axis::Horizontal) return true;
    }
    return false;
}

// The nearest vertical list around the touched element, below the sheet itself; null when there is
// none.
ScrollView* ListUnder(Element& target, const Element& sheet) {
    for (Element* element = &target; element && element != &sheet; element = element->Parent())
        if (auto* list = dynamic_cast<ScrollView*>(element); list && list->Axis() == engine::menu::Axis::Vertical)
            return list;
    return nullptr;
}

// At least 1, because Place divides by it.
float SheetHeight(const Element& sheet) { return std::max(sheet.Box().Height, 1.0f); }

} // namespace

void FingerSpeed::Begin(float at) {
    _speed = 0.0f;
    _at = at;
    _time = engine::Time::Now();
}

void FingerSpeed::Follow(float at) {
    const float passed = engine::Time::Now() - _time;
    // The position is left as it was, so the next sample still includes this movement.
    if (passed <= 0.0f) return;
    const float sample = (at - _at) / passed;
    // The first sample counts whole, later ones by half: 800 followed by 400 gives 600.
    _speed = _speed == 0.0f ? sample : _speed + (sample - _speed) * 0.5f;
    _at = at;
    _time = engine::Time::Now();
}

float FingerSpeed::AtRelease(float longestRest) const {
    // A finger that rested before lifting did not flick, however fast it had moved earlier.
    return engine::Time::Now() - _time < longestRest ? _speed : 0.0f;
}

// ---- Down and away

void SheetPull::Attach(ApplicationShell& shell, Element& scrim, Element& sheet, Element& shadow,
                       std::function<void()> dismiss) {
    // The handlers share ownership, so the object lives as long as the sheet keeps them.
    const auto pull = std::make_shared<SheetPull>(shell, scrim, sheet, shadow, std::move(dismiss));
    sheet.Intercept(EventKind::PointerDown, [pull](Event& event) { pull->Press(event); });
    sheet.Intercept(EventKind::PointerMove, [pull](Event& event) { pull->Move(event); });
    sheet.Intercept(EventKind::PointerUp, [pull](Event&) { pull->Release(false); });
    sheet.Intercept(EventKind::PointerCancel, [pull](Event&) { pull->Release(true); });
    sheet.On(EventKind::CaptureLost, [pull] { pull->Release(true); });
}

void SheetPull::Press(const Event& event) {
    // A sheet that is still gliding takes no new press.
    if (_state != State::Idle || FollowsItself(event.Target, _sheet, false)) return;
    _state = State::Pressed;
    _down = event.Position;
    _list = ListUnder(event.Target, _sheet);
    _speed.Begin(_down.Y);
}

bool SheetPull::Starts(Vec2 travel) const {
    // A travel of 3 across and 9 down starts a pull; 9 across and 3 down does not. A list that is
    // not at its top keeps the movement for itself.
    const bool isDownward = travel.Y >= DragStart * PullDownShare && travel.Y >= std::abs(travel.X);
    return isDownward && !(_list && _list->Offset() > ListTop);
}

void SheetPull::Move(Event& event) {
    if (_state == State::Pressed) {
        const Vec2 travel = event.Position - _down;
        if (travel.Length() < DragStart) return;
        // Decided once for each press: a gesture turned down here stays idle until the finger is
        // set down again.
        _state = Starts(travel) ? State::Pulling : State::Idle;
        if (_state == State::Idle) return;
        // Read before Place first overrides the colour, since each later dimming is a share of
        // this one.
        _dim = _scrim.Resolved().BackgroundColor;
        // Takes the threshold off the distance, so the sheet does not jump: after 9 units straight
        // down it has moved by 1.
        _down.Y += DragStart;
        _sheet.CapturePointer();
    }
    if (_state != State::Pulling) return;
    _speed.Follow(event.Position.Y);
    Place(std::max(event.Position.Y - _down.Y, 0.0f));
    event.Stop();
}

void SheetPull::Release(bool isCancelled) {
    const bool wasPulling = _state == State::Pulling;
    // The state changes before the pointer is released below, so a CaptureLost arriving from that
    // finds no pull to end twice.
    if (_state == State::Pressed || wasPulling) _state = State::Idle;
    if (!wasPulling) return;
    _shell.Frame().NoteGestureEnd();
    _sheet.ReleasePointer();
    const float height = SheetHeight(_sheet);
    // A sheet 300 high closes past 100, one 600 high past 160.
    const bool isFar = _offset > std::min(height / 3.0f, CloseDistance);
    // A flick also needs more than eight units, and a cancelled pull always returns.
    const bool closes = !isCancelled && _offset > DragStart && (isFar || _speed.AtRelease(FlickWindow) > FlickSpeed);
    Glide(closes ? height + BelowSheet : 0.0f, closes);
}

void SheetPull::Place(float down) {
    _offset = down;
    for (Element* moved : {&_sheet, &_shadow}) moved->Set(&Style::Translate, {0, down});
    // Halfway down, the scrim has half its opacity left.
    const float shown = 1.0f - base::Clamp01(down / SheetHeight(_sheet));
    _scrim.Set(&Style::BackgroundColor, _dim.WithAlpha(_dim.A * shown));
}

void SheetPull::Glide(float to, bool closes) {
    if (_shell.Profile()->Preferences.ReducedMotion) return Finish(to, closes);
    _state = State::Gliding;
    // Progress follows the clock, not the number of ticks, so late ticks do not make the glide
    // longer.
    _glide = _scrim.Every(GlideStep, [this, from = _offset, to, closes, start = engine::Time::Now()] {
        const float time = base::Clamp01((engine::Time::Now() - start) / (closes ? ClosingTime : ReturningTime));
        const float left = 1.0f - time;
        // Fast at first, then slowing: after half the time, 0.875 of the way is done.
        Place(base::Lerp(from, to, 1.0f - left * left * left));
        if (time >= 1.0f) Finish(to, closes);
    });
}

void SheetPull::Finish(float at, bool closes) {
    _glide.Stop();
    if (!closes) {
        _state = State::Idle;
        _offset = 0.0f;
        // Unset, not set to zero, so that the style sheet's own values apply again.
        for (Element* moved : {&_sheet, &_shadow}) moved->Unset(&Style::Translate);
        _scrim.Unset(&Style::BackgroundColor);
        return;
    }
    Place(at);
    // The sheet may stay; then it comes back.
    _scrim.After(SecondTry, [this] { Glide(0.0f, false); });
    // Called last, because it may take the sheet away, and with it the handlers that own this
    // object. Until the sheet is gone or comes back, the state is not idle and presses are
    // ignored.
    _dismiss();
}

// ---- Sideways

void SheetSwipe::Attach(ApplicationShell& shell, Element& sheet, Element& follow, std::function<void(int)> step) {
    const auto swipe = std::make_shared<SheetSwipe>(shell, sheet, follow, std::move(step));
    sheet.Intercept(EventKind::PointerDown, [swipe](Event& event) { swipe->Press(event); });
    sheet.Intercept(EventKind::PointerMove, [swipe](Event& event) { swipe->Move(event); });
    sheet.Intercept(EventKind::PointerUp, [swipe](Event& event) { swipe->Release(event, false); });
    sheet.Intercept(EventKind::PointerCancel, [swipe](Event& event) { swipe->Release(event, true); });
    sheet.On(EventKind::CaptureLost, [swipe](Event& event) { swipe->Release(event, true); });
    if (!sheet.Parent()) return;
    sheet.Parent()->On(EventKind::Key, [swipe](Event& event) {
        // Right steps forward and left steps back; other keys pass on untouched.
        const int step = event.Pressed == engine::Key::Right ? 1 : event.Pressed == engine::Key::Left ? -1 : 0;
        if (step == 0) return;
        event.Stop();
        swipe->_step(step);
    });
}

void SheetSwipe::Press(const Event& event) {
    if (_state != State::Idle || FollowsItself(event.Target, _sheet, true)) return;
    _state = State::Pressed;
    _down = event.Position;
}

void SheetSwipe::Move(Event& event) {
    const Vec2 travel = event.Position - _down;
    if (_state == State::Pressed) {
        if (travel.Length() < DragStart) return;
        // 12 across and 8 down is just sideways enough; 9 across and 7 down is not.
        const bool isSideways = std::abs(travel.X) >= SidewaysRatio * std::abs(travel.Y);
        _state = isSideways ? State::Swiping : State::Idle;
        if (isSideways) _sheet.CapturePointer();
    }
    if (_state != State::Swiping) return;
    const float moved = SwipeFollow * travel.X;
    _follow.Set(&Style::Translate, {moved, 0});
    // After 100 units of finger travel the content has moved 70 and its opacity is about 0.84; it
    // never falls below 0.4.
    _follow.Set(&Style::Opacity, 1.0f - SwipeFade * std::min(std::abs(moved) / SwipeFadeLength, 1.0f));
    event.Stop();
}

void SheetSwipe::Release(const Event& event, bool isCancelled) {
    // Idle before the pointer is released, so a CaptureLost that follows cannot step a second
    // time.
    const bool wasSwiping = std::exchange(_state, State::Idle) == State::Swiping;
    if (!wasSwiping) return;
    _shell.Frame().NoteGestureEnd();
    _sheet.ReleasePointer();
    const float travel = event.Position.X - _down.X;
    // Measured on the finger, not on the content that lags behind it. Moving left brings the next
    // one.
    if (!isCancelled && std::abs(travel) >= SwipeStepDistance) return _step(travel < 0.0f ? 1 : -1);
    _follow.Unset(&Style::Translate).Unset(&Style::Opacity);
}

} // namespace presentation
