/*
 * Builds a sheet with two answers: the danger button clears the overlay and ends the match with
 * ExitMatch(false), both inside one Shell.Together call, while the keep button does nothing but
 * close the sheet.
 */
#include "presentation/screens/career/DiscardSheet.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

void DiscardSheet::Build(const std::string& /*id*/) {
    Element& sheet = Ui.Sheet("discard-sheet", Loc::T("shell.discard.title"));
    AppVisuals::Text(sheet, Loc::T("shell.discard.copy"), false).AddClass("discard-copy");
    Ui.Button(sheet, "#abandon-checkpoint.danger-action", Loc::T("shell.discard.confirm"), [this] {
        Shell.Together([this] {
            Shell.Navigation.Overlay.clear();
            Shell.Session().ExitMatch(false);
        });
    });
    Ui.Primary(sheet, ".discard-keep", Loc::T("shell.discard.keep"), [this] { Shell.CloseSheet(); });
}

} // namespace presentation
