/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_store/store/SetOfWeekSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void SetOfWeekSheet::Build(const std::string& /*id*/) {
    Ui.Placeholder(Ui.Sheet("sheet", "SetOfWeekSheet"), "SetOfWeekSheet");
}

} // namespace presentation
