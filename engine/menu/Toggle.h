#pragma once

#include "engine/menu/Label.h"

namespace engine::menu {

/// On or off, turned by a click; `toggle` in a sheet. It holds a label; its switch is the screen's to draw.
class Toggle : public Element {
public:
    /// `changed` is its first listener for `EventKind::Changed`.
    explicit Toggle(std::string_view caption = {}, bool value = false, std::function<void(bool)> changed = {});

    bool Value() const { return _value; }
    /// Tells nobody.
    void SetValue(bool value) { _value = value; }

protected:
    void Handle(Event& event) override;

private:
    bool _value;
};

} // namespace engine::menu
