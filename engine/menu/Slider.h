#pragma once

#include <optional>

#include "engine/menu/Label.h"

namespace engine::menu {

/// A whole number, chosen by a tap, a sideways drag or the arrow keys; `slider` in a sheet. A row of a label and
/// ".slider-track", which holds ".slider-fill" and ".slider-handle"; the handle's centre stands at the value.
class Slider : public Element {
public:
    /// `changed` is its first listener for `EventKind::Changed`.
    Slider(std::string_view caption, int lowest, int highest, int value, std::function<void(int)> changed = {});

    int Value() const { return _value; }
    /// Tells nobody.
    void SetValue(int value);

protected:
    void Handle(Event& event) override;

private:
    void Press(Vec2 position);
    void Follow(Event& event);
    void ChooseAt(Vec2 position);
    void Choose(int value);

    int _lowest;
    int _highest;
    int _value = 0;
    std::shared_ptr<Element> _track, _fill, _handle;
    /// Where a finger came down on the track.
    std::optional<Vec2> _grip;
};

} // namespace engine::menu
