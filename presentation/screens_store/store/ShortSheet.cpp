/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_store/store/ShortSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void ShortSheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "ShortSheet"), "ShortSheet"); }

} // namespace presentation
