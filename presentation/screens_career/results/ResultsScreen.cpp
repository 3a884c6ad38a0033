/*
 * Shows a placeholder and one button, which acknowledges the result at the session with Home as
 * the destination.
 */
#include "presentation/screens_career/results/ResultsScreen.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

void ResultsScreen::Build(Element& content) {
    Ui.Placeholder(content, "ResultsScreen");
    // The handler keeps `this`, so the page must outlive the button.
    Ui.Primary(content, "#result-primary", Loc::T("result.continue"),
               [this] { Shell.Session().AcknowledgeResult(app::AppDestination::Home); });
}

} // namespace presentation
