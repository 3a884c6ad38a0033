#include "presentation/screens_career/career/QuickMatchSheet.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void QuickMatchSheet::Build(const std::string& /*id*/) {
    Ui.Placeholder(Ui.Sheet("sheet", "QuickMatchSheet"), "QuickMatchSheet");
}

void QuickMatchSheet::OpenQuickMatch() {
    if (Shell.Navigation.HasSheet("Quick")) return;
    Shell.Session().PrepareQuickMatch([this](bool isNew) { ShowPreparedQuickMatch(isNew); });
}

/// Unbuilt: without the reel, the match starts at once.
void QuickMatchSheet::ShowPreparedQuickMatch(bool /*isNew*/) { Shell.Session().StartPreparedQuickMatch(); }

} // namespace presentation
