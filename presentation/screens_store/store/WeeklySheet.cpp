/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_store/store/WeeklySheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void WeeklySheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "WeeklySheet"), "WeeklySheet"); }

} // namespace presentation
