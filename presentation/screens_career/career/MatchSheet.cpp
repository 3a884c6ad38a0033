/*
 * Opens the sheet for a career match, whose body is a placeholder, and starts fixtures.
 */
#include "presentation/screens_career/career/MatchSheet.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void MatchSheet::Build(const std::string& /*id*/) { Ui.Placeholder(Ui.Sheet("sheet", "MatchSheet"), "MatchSheet"); }

void MatchSheet::ShowFixture(const std::string& /*id*/) { Shell.OpenSheet("Match"); }

// The id is copied, since the callback may run after the caller's string is gone.
void MatchSheet::PlayFixture(const std::string& id) {
    Shell.Ads().AtBreak([this, id] { Shell.Session().StartCareer(id); });
}

} // namespace presentation
