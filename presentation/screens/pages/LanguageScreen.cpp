/*
 * Lists the phone's own language and then the released ones, and marks the one stored in the
 * profile. A tap saves the choice, then applies the language and renders the page in it.
 */
#include "presentation/screens/pages/LanguageScreen.h"

#include "engine/menu/ScrollView.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/text/PhoneLanguages.h"
#include "presentation/widgets/AppVisuals.h"
#include "presentation/widgets/PhoneText.h"

namespace presentation {

void LanguageScreen::Build(Element& content) {
    if (Element* list = Shell.Frame().Safe().Find("#screen-content")) list->SetName("preferences-language");
    AppVisuals::Text(AppVisuals::Panel(content, {}, {}), Loc::T("language.note"), false);

    const std::string chosen = Shell.Profile()->Preferences.Language;
    const auto add = [&](const std::string& locale, std::string_view name, std::string_view title,
                         std::string_view note) {
        const auto choose = [this, locale] {
            // The order matters: the language is applied after the save and before the render,
            // because Build looks up its texts as it runs.
            Shell.Save([locale](app::ProfileData& profile) { profile.Preferences.Language = locale; },
                       [this, locale] {
                           Shell.ApplyLanguage(locale);
                           Shell.Render();
                       });
        };
        PageBlocks(Shell)
            .Choice(content, {}, title, note, choose)
            .SetName("language-" + std::string(name))
            .SetClass("selected", locale == chosen);
    };
    // The phone's row stores an empty locale instead of the phone's present one, so the choice is
    // not tied to that language.
    add({}, "phone", Loc::T("language.phone"), PhoneLanguages::NativeName(PhoneText::PhoneLocale()));
    for (const std::string_view locale : PhoneLanguages::Released) {
        const std::string native = PhoneLanguages::NativeName(locale);
        // The note gives the language's name in the current language. It is left out if there is
        // no such text or if it equals the title, as "Deutsch" would under "Deutsch".
        const std::string here = Loc::TOr("language.name." + std::string(locale), {});
        add(std::string(locale), locale, native, here == native ? std::string() : here);
    }
}

} // namespace presentation
