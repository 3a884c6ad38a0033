#include "engine/menu/Toggle.h"

namespace engine::menu {

Toggle::Toggle(std::string_view caption, bool value, std::function<void(bool)> changed)
    : Element("toggle"), _value(value) {
    MakePressable();
    Add<Label>("", caption);
    if (changed) On(EventKind::Changed, [this, changed = std::move(changed)] { changed(_value); });
}

void Toggle::Handle(Event& event) {
    if (event.Kind != EventKind::Click) return;
    event.Stop();
    _value = !_value;
    Tell(EventKind::Changed);
}

} // namespace engine::menu
