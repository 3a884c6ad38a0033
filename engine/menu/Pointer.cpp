/*
 * Turns raw pointer input into events, clicks, focus and capture. A press picks `_target`, which
 * receives the moves and the release, and `_pressed`, which a release may click. An element that
 * captures the pointer becomes the target and usually ends the press. Listeners run in the middle
 * of these steps and may change the tree, so the state is set before they are told and checked
 * again after. Taps are also compared with the previous ones through DoubleTap, in pixels.
 */
#include "engine/menu/Pointer.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/menu/Label.h"
#include "engine/menu/Panel.h"

namespace engine::menu {
namespace {

/// Units. A finger that is lifted farther from where it came down has drawn, even if it is still on the same control.
constexpr float LongestTap = 40.0f;

} // namespace

bool Pointer::Handle(const PointerEvent& input) {
    if (input.Button != 0) return false;
    // Comes first because the scale used below may change with the layout.
    _panel.Arrange();
    _position = input.Position / _panel.Scale();
    switch (input.What) {
        case PointerEvent::Kind::Down:
            return Press();
        case PointerEvent::Kind::Move:
            return Move();
        case PointerEvent::Kind::Up:
            return Lift(EventKind::PointerUp);
        case PointerEvent::Kind::Cancel:
            return Lift(EventKind::PointerCancel);
        default:
            return Roll(input.Wheel);
    }
}

Element* Pointer::Pick(Element& element, Vec2 position) {
    // A scale of 0 has no inverse, and nothing of the element can be seen.
    if (!element.IsDisplayed() || element._style.Scale.X * element._style.Scale.Y == 0.0f) return nullptr;
    const Vec2 own = element.ToParent().Inverse().Point(position);
    const bool isInside = Rect{0.0f, 0.0f, element._box.Width, element._box.Height}.Contains(own);
    // Children may stick out of an element with visible overflow, so only the other kinds end the
    // search here.
    if (!isInside && element._style.Overflow != Overflow::Visible) return nullptr;
    // Backwards, because later children lie on top of earlier ones.
    for (auto child = element._children.rbegin(); child != element._children.rend(); ++child)
        if (Element* picked = Pick(**child, own)) return picked;
    return isInside && element._isPickable ? &element : nullptr;
}

bool Pointer::Press() {
    // A press that is still open ends as cancelled; without one this does nothing.
    Lift(EventKind::PointerCancel);
    _panel._showsFocus = false;
    _down = _position;
    _target = _panel.Pick(_position);
    if (_target) DoubleTap::NotePress(_position * _panel.Scale());
    Element* const control = Control();
    _tapped = control ? std::optional(Describe(*control)) : std::nullopt;
    if (!_tapped || DoubleTap::MayTake(_position * _panel.Scale(), *_tapped)) {
        PressTarget();
    } else {
        // A list behind it still follows the finger.
        _tapped.reset();
        _target = control->_parent;
    }
    // Checked late, because the control may have had no parent, or a listener may have removed the
    // target.
    if (!_target) return false;
    Event event{EventKind::PointerDown, *_target, _position};
    Element::Send(event);
    // Without `_tapped`, Lift doesn't note this press as a tap on the control.
    if (event.IsStopped) _tapped.reset();
    return true;
}

// The two are sought separately, so a press may mark one element and focus another. Without a
// pressable one the target itself can be clicked, and without a focusable one the focus is
// dropped.
void Pointer::PressTarget() {
    const auto nearest = [&](bool Element::*is) {
        Element* element = _target;
        while (element && !(element->*is)) element = element->_parent;
        return element;
    };
    Element* const pressable = nearest(&Element::_isPressable);
    Element* const focusable = nearest(&Element::_isFocusable);
    SetPressed(pressable ? pressable : _target);
    _panel.SetFocus(focusable && focusable->IsEnabledInTree() ? focusable : nullptr);
}

Element* Pointer::Control() const {
    const auto hearsTaps = [](const Element::Subscription& listening) {
        return listening.Kind == EventKind::Click && listening.When == Element::Phase::Up;
    };
    Element* element = _target;
    while (element && !element->_isFocusable && std::ranges::none_of(element->_subscriptions, hearsTaps))
        element = element->_parent;
    return element;
}

// The box is in pixels: at a scale of 2, a control at 10, 20 of 100 by 40 units gives 20, 40, 200
// and 80.
DoubleTap::Control Pointer::Describe(Element& control) const {
    std::string name = control.Path();
    // A key that names another price is another key. A slider remains the same at every value.
    if (control._isPressable)
        for (const Label* label : control.FindAll<Label>()) name += '/' + label->Text();

    const Rect box = control.WorldBox();
    const Vec2 from = box.Position() * _panel.Scale(), size = box.Size() * _panel.Scale();
    return {std::move(name), {from.X, from.Y, size.X, size.Y}};
}

bool Pointer::Move() {
    if (!_target) return false;
    // The mark goes when the finger leaves and returns with it, while `_pressed` stays.
    if (_pressed && _pressed->_isPressable) _pressed->SetMark(PressedMark, IsOverPressed());
    Event event{EventKind::PointerMove, *_target, _position};
    Element::Send(event);
    return true;
}

bool Pointer::Lift(EventKind how) {
    if (!_target) return false;
    // Found before listeners hear of the release, since they may move or remove what lies under
    // the finger.
    const bool isInside = how == EventKind::PointerUp && IsOverPressed();
    if (isInside && _tapped) DoubleTap::Note(_position * _panel.Scale(), *_tapped);
    Event event{how, *_target, _position};
    Element::Send(event);
    // Read after the event, so a press that a listener ended by capture or removal gives no click.
    // The state is then cleared before the click is sent, and its listeners find no press under
    // way.
    Element* const clicked = isInside ? _pressed : nullptr;
    _target = nullptr;
    SetPressed(nullptr);
    Release();
    if (clicked && clicked->IsEnabledInTree()) {
        Event click{EventKind::Click, *clicked, _position};
        Element::Send(click);
    }
    return true;
}

bool Pointer::Roll(float notches) {
    Element* const target = _panel.Pick(_position);
    if (!target) return false;
    Event event{EventKind::Wheel, *target, _position, notches};
    Element::Send(event);
    return true;
}

void Pointer::SetPressed(Element* element) {
    if (_pressed) _pressed->SetMark(PressedMark, false);
    _pressed = element && element->IsEnabledInTree() ? element : nullptr;
    if (_pressed && _pressed->_isPressable) _pressed->SetMark(PressedMark, true);
}

bool Pointer::IsOverPressed() const {
    if (!_pressed || Vec2::Distance(_position, _down) > LongestTap) return false;
    const Element* below = _panel.Pick(_position);
    // A pressable element may be released over any of its descendants; another must itself be the
    // topmost under the finger.
    return below && (_pressed->_isPressable ? _pressed->Contains(*below) : _pressed == below);
}

void Pointer::Capture(Element& element) {
    if (!_target || _captor == &element) return;
    std::vector<Element*> losers;
    // Everything from the target up to the first element that contains the new captor loses the
    // pointer. When a list takes over from a label in one of its buttons, both label and button
    // are told.
    for (Element* heard = _target; !heard->Contains(element); heard = heard->_parent) losers.push_back(heard);
    // The loop stops below an outer captor, so that one is added here.
    if (_captor && _captor->Contains(element)) losers.push_back(_captor);
    // Only a pressable element that captures its own press can still be clicked. Scrolling a list
    // by a button thus doesn't click the button.
    if (_pressed != &element || !element._isPressable) SetPressed(nullptr);
    _target = _captor = &element;
    for (Element* loser : losers) loser->Tell(EventKind::CaptureLost);
    // A loser's listener may have released or passed on the capture by now.
    if (_captor == &element) element.Tell(EventKind::CaptureGained);
}

void Pointer::Release() {
    if (Element* former = std::exchange(_captor, nullptr)) former->Tell(EventKind::CaptureLost);
}

// Must run while the branch still knows its parent. The captor is dropped without CaptureLost,
// unlike in Release.
void Pointer::Forget(const Element& branch) {
    if (_pressed && branch.Contains(*_pressed)) SetPressed(nullptr);
    if (_captor && branch.Contains(*_captor)) _captor = nullptr;
    if (_target && branch.Contains(*_target)) _target = branch._parent;
}

} // namespace engine::menu
