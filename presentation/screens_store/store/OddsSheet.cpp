/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_store/store/OddsSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void OddsSheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "OddsSheet"), "OddsSheet"); }

} // namespace presentation
