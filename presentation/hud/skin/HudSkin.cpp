/*
 * Builds what the match display is drawn with from the screen and the language. `Refresh` compares
 * both with the state of the last pass and decides from that what to build anew.
 */
#include "presentation/hud/skin/HudSkin.h"

#include <utility>

#include "engine/platform/Screen.h"
#include "presentation/widgets/PhoneFonts.h"

namespace presentation {

HudSkin::HudSkin() : Layout(ScreenLayout()), Theme(Layout.UiScale) { Refresh(); }

CourtHudLayout HudSkin::ScreenLayout() { return {engine::Screen::SafeArea(), engine::Screen::Size().Y}; }

void HudSkin::Refresh() {
    const CourtHudLayout former = std::exchange(Layout, ScreenLayout());
    if (Layout.UiScale != former.UiScale) Theme = CourtHudTheme(Layout.UiScale);
    const bool newLanguage = _locale != Loc::Locale();
    if (newLanguage) {
        _locale = Loc::Locale();
        PhoneFonts::UseFallbacks(_locale);
    }
    if (newLanguage || Layout.Area.Size() != former.Area.Size()) {
        // After the theme, whose buttons the styles copy.
        Styles = HudStyles(Layout, Theme);
        ++Revision;
    }
    if (newLanguage || Texts.Crowded()) Texts.Clear();
}

} // namespace presentation
