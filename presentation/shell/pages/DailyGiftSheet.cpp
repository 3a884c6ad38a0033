/*
 * Opens a sheet and puts a placeholder in it, the same for whatever id.
 */
#include "presentation/shell/pages/DailyGiftSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void DailyGiftSheet::Build(const std::string& /*id*/) {
    Ui.Placeholder(Ui.Sheet("sheet", "DailyGiftSheet"), "DailyGiftSheet");
}

} // namespace presentation
