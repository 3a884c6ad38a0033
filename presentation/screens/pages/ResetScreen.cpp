/*
 * Tells what a reset deletes and what it keeps, then offers two ways on. Keeping the career only
 * opens the About overlay; confirming resets it inside a save of the profile.
 */
#include "presentation/screens/pages/ResetScreen.h"

#include "app/profile/ProfileLifecycle.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

void ResetScreen::Build(Element& content) {
    PageBlocks page(Shell);
    page.RefinedPage("reset");
    page.PreferenceIntro(content, Loc::T("reset.intro.title"), Loc::T("reset.intro.copy"), {});
    page.InformationBlock(content, Loc::T("reset.lose"), Loc::T("reset.lose.copy"), true);
    // Without the last argument the block is no danger, so only the losses above get the warning
    // look.
    page.InformationBlock(content, Loc::T("reset.keeps"), Loc::T("reset.keeps.copy"));
    Ui.Primary(content, "#keep-career", Loc::T("reset.keep-career"), [this] { Shell.OpenOverlay("About"); });
    Ui.Button(content, "#confirm-reset.danger-action", Loc::T("reset.confirm"), [this] {
        Shell.Save([](app::ProfileData& profile) { app::ProfileLifecycle::ResetCareer(profile, true); },
                   [this] { Shell.GoTo(app::AppDestination::Home); });
    });
}

} // namespace presentation
