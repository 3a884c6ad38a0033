/*
 * Opens a sheet and puts a placeholder in it, the same for whatever id.
 */
#include "presentation/shell/pages/VideoPaidSheet.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void VideoPaidSheet::Build(const std::string& /*id*/) {
    Ui.Placeholder(Ui.Sheet("sheet", "VideoPaidSheet"), "VideoPaidSheet");
}

} // namespace presentation
