/*
 * Opens a sheet and puts a placeholder in it; the id is not used.
 */
#include "presentation/screens_career/career/DiscardSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void DiscardSheet::Build(const std::string& /*id*/) {
    Ui.Placeholder(Ui.Sheet("sheet", "DiscardSheet"), "DiscardSheet");
}

} // namespace presentation
