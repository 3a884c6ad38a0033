#pragma once

#include <string>

#include "presentation/hud/rules/CourtHudLayout.h"
#include "presentation/hud/skin/CourtHudTheme.h"
#include "presentation/hud/skin/HudStyles.h"
#include "presentation/hud/skin/HudTexts.h"

namespace presentation {

/// What everything on the match display is drawn with: places, surfaces, letters and words.
struct HudSkin {
    HudSkin();

    /// Of the screen as it is now.
    static CourtHudLayout ScreenLayout();
    /// Follows the screen and the language. Called at the start of each GUI pass.
    void Refresh();

    CourtHudLayout Layout;
    CourtHudTheme Theme;
    HudStyles Styles;
    HudTexts Texts;
    /// Changes whenever `Styles` do, for letters that others make of them.
    int Revision = 0;

private:
    std::string _locale;
};

} // namespace presentation
