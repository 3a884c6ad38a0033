#pragma once

#include <optional>

#include "engine/menu/Label.h"

namespace engine::menu {

/// On or off, turned by a click, or by pushing its switch over; `toggle` in a sheet. It holds a label and the switch.
class Toggle : public Element {
public:
    /// `changed` is its first listener for `EventKind::Changed`.
    explicit Toggle(std::string_view caption = {}, bool value = false, std::function<void(bool)> changed = {});

    bool Value() const { return _value; }
    /// Tells nobody.
    void SetValue(bool value) { _value = value; }
    /// Off on the left, on on the right. It is the screen's to draw.
    Element& Switch() { return *_switch; }

protected:
    void Handle(Event& event) override;

private:
    void Push(Event& event);
    void Release(Vec2 position);
    void Turn(bool value);

    bool _value;
    std::shared_ptr<Element> _switch;
    /// Where a finger came down on the switch.
    std::optional<Vec2> _grip;
};

} // namespace engine::menu
