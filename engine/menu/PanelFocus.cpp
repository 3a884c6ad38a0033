/*
 * Moves the keyboard focus and turns keys into events and clicks. A key goes to the focused
 * element, or to the root without one, and acts by default only if no listener stopped it. Tab
 * then walks the focusable elements in tree order, and Enter or Space clicks.
 */
#include <algorithm>
#include <utility>

#include "engine/menu/Panel.h"

namespace engine::menu {

namespace {

bool IsOff(const Element& element) { return !element.IsEnabled() || element.Resolved().Display == Display::None; }

// An element that is off hides its whole branch. Parents come before their children, which makes
// the order of Tab.
void CollectFocusable(Element& element, std::vector<Element*>& found) {
    if (IsOff(element)) return;
    if (element.IsFocusable() && element.Box().Width > 0.0f && element.Box().Height > 0.0f) found.push_back(&element);
    for (const auto& child : element.Children()) CollectFocusable(*child, found);
}

} // namespace

bool Panel::HandleKey(const PointerEvent& input) {
    const bool isText = input.What == PointerEvent::Kind::Text;
    Event event{isText ? EventKind::Text : EventKind::Key, _focused ? *_focused : *_root};
    event.Pressed = input.Pressed;
    event.Shift = input.Shift;
    event.Character = input.Character;
    if (event.Pressed == Key::Tab) _showsFocus = _needsPicture = true;
    Element::Send(event);
    if (event.IsStopped) return true;

    if (event.Pressed == Key::Tab) {
        MoveFocus(event.Shift);
        return _focused != nullptr;
    }
    Element& target = event.Target;
    const bool clicks = event.Pressed == Key::Enter || event.Pressed == Key::Space;
    if (!clicks || !target._isPressable || !target.IsEnabledInTree()) return false;
    Event click{EventKind::Click, target, target.WorldBox().Center()};
    Element::Send(click);
    return true;
}

void Panel::SetFocus(Element* element) {
    _needsPicture = true;
    Element* const former = std::exchange(_focused, element);
    if (former == element) return;
    if (former) former->Tell(EventKind::FocusLost);
    // A listener of FocusLost may have moved the focus elsewhere; then this element must not hear
    // that it gained it.
    if (element && element == _focused) element->Tell(EventKind::FocusGained);
}

void Panel::MoveFocus(bool backwards) {
    Arrange();
    std::vector<Element*> ring;
    CollectFocusable(*_root, ring);
    if (ring.empty()) return;
    if (backwards) std::ranges::reverse(ring);
    const auto current = std::ranges::find(ring, _focused);
    // In a ring of three, the last has a distance of 1 to the end and wraps to the first. A focus
    // that isn't in the ring has 0 and starts there too.
    Element& next = **(ring.end() - current > 1 ? current + 1 : ring.begin());
    next.ScrollIntoView();
    next.Focus();
}

void Panel::DropUnusableFocus() {
    // The ancestors count as well, since a hidden or disabled parent takes its children along.
    for (const Element* above = _focused; above; above = above->Parent())
        if (IsOff(*above)) return SetFocus(nullptr);
}

} // namespace engine::menu
