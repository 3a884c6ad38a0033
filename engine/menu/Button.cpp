/*
 * Makes a pressable label that stops each click it handles, so that a button around it does not
 * fire too.
 */
#include "engine/menu/Button.h"

namespace engine::menu {

Button::Button(std::string_view text, std::function<void()> action) : Label("button", text, true) {
    MakePressable();
    if (action) On(EventKind::Click, std::move(action));
}

void Button::Handle(Event& event) {
    if (event.Kind == EventKind::Click) event.Stop();
}

} // namespace engine::menu
