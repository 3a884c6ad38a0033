/*
 * Frames the starter pack, drawn by StorePacks, in a sheet of its own with a link to put it off.
 */
#include "presentation/screens/store/StarterSheet.h"

#include "presentation/screens/store/StorePacks.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

void StarterSheet::Build(const std::string& /*id*/) {
    // A build after the purchase closes the sheet instead of offering the pack again.
    if (Shell.Profile()->StarterPackBought) return Shell.Navigation.Overlay.clear();
    Element& sheet = Ui.Sheet("starter-sheet", Loc::T("store.starter.title"));
    sheet.AddMarks(".store-sheet.store-screen");
    Shell.Of<StorePacks>().StoreStarter(sheet);
    Ui.TextLink(sheet, "#starter-later", Loc::T("identity.later"), [this] { Shell.CloseSheet(); });
}

} // namespace presentation
