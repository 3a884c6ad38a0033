/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_career/results/RecordSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void RecordSheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "RecordSheet"), "RecordSheet"); }

} // namespace presentation
