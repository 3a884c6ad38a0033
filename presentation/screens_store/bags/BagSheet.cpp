/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_store/bags/BagSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void BagSheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "BagSheet"), "BagSheet"); }

} // namespace presentation
