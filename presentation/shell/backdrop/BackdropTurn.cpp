/*
 * Turns the team's stage under a finger, as a small state machine fed by pointer events that the
 * shell's root intercepts. A press on the free stage arms it, a mostly sideways drag captures the
 * pointer and passes each step to the gym, and the release hands over the last speed. Travel is
 * measured from the press and steps from the previous move, so the handlers depend on that order.
 */
#include "presentation/shell/backdrop/BackdropTurn.h"

#include <algorithm>
#include <cmath>

#include "engine/menu/Button.h"
#include "engine/menu/Slider.h"
#include "engine/menu/TextField.h"
#include "engine/menu/Toggle.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/frame/ShellFrame.h"

namespace presentation {

using engine::Vec2;
using engine::menu::EventKind;

namespace {

// Units.
constexpr float TurnStart = 10.0f;
constexpr float ScrollStart = 14.0f;
constexpr float SidewaysRatio = 1.5f;
// A finger that moves 100 units over a root 400 wide turns the stage by 100 / 400 * -180 = -45
// degrees.
constexpr float DegreesPerScreen = -180.0f;
/// Seconds that the finger may rest before it is lifted.
constexpr float LongestRest = 0.08f;

bool IsControl(const engine::menu::Element& element) {
    using namespace engine::menu;
    return dynamic_cast<const Button*>(&element) || dynamic_cast<const Toggle*>(&element) ||
           dynamic_cast<const Slider*>(&element) || dynamic_cast<const TextField*>(&element);
}

} // namespace

BackdropTurn::BackdropTurn(ApplicationShell& shell) : _shell(shell) {
    Element& root = shell.Frame().Root();
    root.Intercept(EventKind::PointerDown, [this](Event& event) { Press(event); });
    root.Intercept(EventKind::PointerMove, [this](Event& event) { Move(event); });
    root.Intercept(EventKind::PointerUp, [this] { Release(false); });
    root.Intercept(EventKind::PointerCancel, [this] { Release(true); });
    root.On(EventKind::CaptureLost, [this] { Release(true); });
}

bool BackdropTurn::IsOnStage(const Event& event) const {
    const auto stage = _stage.lock();
    if (!stage || !stage->Panel() || !stage->WorldBox().Contains(event.Position)) return false;
    // The target may lie deep inside a button, so its parents are searched too.
    for (const Element* element = &event.Target; element; element = element->Parent())
        if (IsControl(*element)) return false;
    return true;
}

void BackdropTurn::Press(const Event& event) {
    const bool isFree = _shell.Gym() && _shell.IsInitialized() && !_shell.Session().Runner() &&
                        _shell.Navigation.Overlay.empty() && _shell.Frame().IsArmed();
    if (_state != State::Idle || !isFree || !IsOnStage(event)) return;
    _state = State::Pressed;
    _down = event.Position;
}

void BackdropTurn::Move(Event& event) {
    const Vec2 travel = event.Position - _down;
    if (_state == State::Pressed) {
        const Vec2 size{std::abs(travel.X), std::abs(travel.Y)};
        // An upright drag gives up the gesture until the next press. One of 12 across and 9 down
        // stays undecided, as 12 is less than 1.5 * 9 = 13.5.
        if (size.Y > ScrollStart && size.Y > size.X) _state = State::Idle;
        if (_state == State::Idle || size.X < TurnStart || size.X < SidewaysRatio * size.Y) return;
        _state = State::Turning;
        // Steps count from here and not from the press, so the stage does not jump by the travel
        // that was needed to decide.
        _lastX = event.Position.X;
        _speed.Begin(_lastX);
        _shell.Frame().Root().CapturePointer();
    }
    if (_state != State::Turning) return;
    const float width = std::max(_shell.Frame().Root().Box().Width, 1.0f);
    _shell.Gym()->Turn((event.Position.X - _lastX) / width * DegreesPerScreen);
    _lastX = event.Position.X;
    _speed.Follow(_lastX);
    event.Stop();
}

void BackdropTurn::Release(bool isCancelled) {
    // The state is idle before the pointer is let go, so a `CaptureLost` that follows finds
    // nothing to end.
    if (std::exchange(_state, State::Idle) != State::Turning) return;
    ShellFrame& frame = _shell.Frame();
    frame.NoteGestureEnd();
    frame.Root().ReleasePointer();
    const float width = std::max(frame.Root().Box().Width, 1.0f);
    _shell.Gym()->TurnRelease(isCancelled ? 0.0f : _speed.AtRelease(LongestRest) / width * DegreesPerScreen);
}

} // namespace presentation
