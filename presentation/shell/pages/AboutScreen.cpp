/*
 * Lays out a settings-style page: an intro, rows for support and privacy, a row that opens the
 * reset overlay, and a footnote with the version. The web addresses come from the shell's
 * services, and a row without a valid one is left out. Nothing is reset here, as that row only
 * opens the overlay.
 */
#include "presentation/shell/pages/AboutScreen.h"

#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/pages/PageBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppVisuals.h"

namespace presentation {

/// Unbuilt: a rating, feedback and consents come with the phone's services.
void AboutScreen::Build(Element& content) {
    PageBlocks page(Shell);
    page.RefinedPage("about");
    page.PreferenceIntro(content, Loc::T("about.intro"), {}, {});
    const auto addLink = [&](std::string_view section, std::string_view marks, std::string_view label,
                             const std::string& address, std::string_view symbol) {
        // Checked before SettingsSection is called, so a bad address leaves no section without a
        // row.
        if (!PageBlocks::ValidWeb(address)) return;
        // The action holds its own copy of the address, because it runs after Build has returned.
        page.SettingsRow(
            page.SettingsSection(content, Loc::T(section)), marks, Loc::T(label), {},
            [address] { engine::Application::Current().OpenLink(address); }, symbol);
    };
    addLink("about.section.help", "#support", "about.support", Shell.Services().SupportUrl(), "help");
    addLink("about.section.privacy", "#privacy-policy", "about.privacy-policy", Shell.Services().PrivacyUrl(),
            "privacy");
    page.SettingsRow(
            page.SettingsSection(content, Loc::T("about.section.career")), "#open-reset", Loc::T("about.reset"), {},
            [this] { Shell.OpenOverlay("Reset"); }, {}, Loc::T("about.reset.note"))
        .AddClass("danger-action");
    page.FinishPreferenceGroups();
    AppVisuals::Text(content, Loc::F("about.footnote", engine::Platform::Current().Version), false)
        .AddClass("preference-footnote");
}

} // namespace presentation
