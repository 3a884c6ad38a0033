#pragma once

#include <optional>

#include "engine/menu/Event.h"
#include "engine/platform/DoubleTap.h"

namespace engine::menu {

class Panel;

/// A panel's finger or mouse: what it pressed, and who has captured it.
class Pointer {
public:
    explicit Pointer(Panel& panel) : _panel(panel) {}

    /// True when the menus took it.
    bool Handle(const PointerEvent& input);
    /// The topmost pickable element at a place in the space of `element`'s parent.
    static Element* Pick(Element& element, Vec2 position);

    Element* Captor() const { return _captor; }
    void Capture(Element& element);
    void Release();
    /// What remains of a press in a branch that leaves the tree goes to the branch's parent.
    void Forget(const Element& branch);

private:
    bool Press();
    void PressTarget();
    /// The innermost element around the target that acts on a tap, or null.
    Element* Control() const;
    /// As the next tap knows it again.
    DoubleTap::Control Describe(Element& control) const;
    bool Move();
    bool Lift(EventKind how);
    bool Roll(float notches);
    void SetPressed(Element* element);
    bool IsOverPressed() const;

    Panel& _panel;
    Vec2 _position;
    /// Where the finger came down.
    Vec2 _down;
    /// Where events go while the finger is down.
    Element* _target = nullptr;
    /// What a release would click.
    Element* _pressed = nullptr;
    Element* _captor = nullptr;
    /// What the finger went down on; none without a control.
    std::optional<DoubleTap::Control> _tapped;
};

} // namespace engine::menu
