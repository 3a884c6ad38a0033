/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_career/results/StatsSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void StatsSheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "StatsSheet"), "StatsSheet"); }

} // namespace presentation
