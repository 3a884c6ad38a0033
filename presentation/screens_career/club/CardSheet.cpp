/*
 * Opens a sheet and puts a placeholder in it; the id is not used.
 */
#include "presentation/screens_career/club/CardSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void CardSheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "CardSheet"), "CardSheet"); }

} // namespace presentation
