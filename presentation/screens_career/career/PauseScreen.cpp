/*
 * Shows a placeholder with two buttons below it, which resume the match or leave it through the
 * session.
 */
#include "presentation/screens_career/career/PauseScreen.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

void PauseScreen::Build(Element& content) {
    Ui.Placeholder(content, "PauseScreen");
    Ui.Primary(content, "#resume-match", Loc::T("match-menu.resume"), [this] { Shell.Session().Resume(); });
    // Acts at once, without asking for confirmation here.
    Ui.Button(content, "#leave-match", Loc::T("match-menu.leave"), [this] { Shell.Session().ExitMatch(false); });
}

} // namespace presentation
