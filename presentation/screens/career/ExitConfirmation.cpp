/*
 * Fills the shared match menu sheet with three facts about leaving and then two answers. Keeping
 * on goes through MatchMenu::Resume, while leaving calls ExitMatch(false) directly.
 */
#include "presentation/screens/career/ExitConfirmation.h"

#include "presentation/screens/career/MatchMenu.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

void ExitConfirmation::Build(Element& /*content*/) {
    // The sheet is made through the shell and not inside the page's content, so that parameter
    // stays unused. Closing it steps back with Shell.Back and does not resume the match.
    Element& body = MatchMenu::Sheet(Shell, "leave-match-sheet", Loc::T("leave.title"), [this] { Shell.Back(); });
    AppVisuals::Text(body, Loc::T("match-menu.return"), false).AddClass("preference-intro");
    Element& facts = AppVisuals::Row(body, "match-menu-consequences");
    MatchMenu::Fact(facts, Loc::T("match-menu.not-saved"), "back");
    MatchMenu::Fact(facts, Loc::T("match-menu.no-rewards"), "gift");
    MatchMenu::Fact(body, Loc::T("match-menu.no-loss"), "privacy").AddClass("match-menu-reassurance");
    Ui.Primary(body, "#keep-playing", Loc::T("match-menu.keep-playing"), [this] { MatchMenu::Resume(Shell); });
    Ui.Button(body, "#exit-abandon.danger-action", Loc::T("pause.leave-match"),
              [this] { Shell.Session().ExitMatch(false); });
}

} // namespace presentation
