/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_store/store/StarterSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void StarterSheet::Build(const std::string& /*id*/) {
    Ui.Placeholder(Ui.Sheet("sheet", "StarterSheet"), "StarterSheet");
}

} // namespace presentation
