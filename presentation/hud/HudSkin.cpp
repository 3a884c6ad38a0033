/*
 * Measures the screen anew at each refresh, but rebuilds the theme only when the UI scale has
 * changed, and the styles only when the area's size has.
 */
#include "presentation/hud/HudSkin.h"

#include <utility>

#include "engine/Screen.h"

namespace presentation {

HudSkin::HudSkin() : Layout(ScreenLayout()), Theme(Layout.UiScale), Styles(Layout, Theme) {}

CourtHudLayout HudSkin::ScreenLayout() { return {engine::Screen::SafeArea(), engine::Screen::Size().Y}; }

void HudSkin::Refresh() {
    const CourtHudLayout former = std::exchange(Layout, ScreenLayout());
    if (Layout.UiScale != former.UiScale) Theme = CourtHudTheme(Layout.UiScale);
    // Comes after the theme, from which the styles are built.
    if (Layout.Area.Size() != former.Area.Size()) Styles = HudStyles(Layout, Theme);
    Texts.Refresh();
}

} // namespace presentation
