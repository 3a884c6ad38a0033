/*
 * Opens its sheet with a placeholder named after the class; the id is ignored.
 */
#include "presentation/screens_career/results/RewardSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void RewardSheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "RewardSheet"), "RewardSheet"); }

} // namespace presentation
