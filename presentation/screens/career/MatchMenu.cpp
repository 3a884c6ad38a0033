/*
 * Supplies the common frame and rows of the menus over a paused match, and the one way back into
 * play. A menu calls Sheet first, then adds its rows to the element it returns.
 */
#include "presentation/screens/career/MatchMenu.h"

#include "engine/menu/ScrollView.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

MatchMenu::Element& MatchMenu::Sheet(ApplicationShell& shell, std::string_view name, std::string_view title,
                                     std::function<void()> close) {
    shell.Frame().Safe().AddMarks(".nav-screen.pause-screen.refined-ui.match-menu-screen");
    Element& sheet = shell.Blocks().Sheet(name, title, std::move(close)).AddClass("match-menu-sheet");
    // The sheet comes with its own painted ground; it is taken out here to leave the sheet plain.
    for (NavigationPaint* ground : sheet.FindAll<NavigationPaint>()) ground->Remove();
    auto& list = sheet.Add<engine::menu::ScrollView>(".match-menu-body");
    list.SetName(std::string(name) + "-body");
    return list.Content();
}

MatchMenu::Element& MatchMenu::Fact(Element& parent, std::string_view text, std::string_view symbol) {
    Element& row = AppVisuals::Row(parent, "match-menu-fact");
    row.Add<AppArt>({}, symbol, AppVisuals::Rgb(0xAFC4DF));
    AppVisuals::Text(row, text, false);
    return row;
}

void MatchMenu::Resume(ApplicationShell& shell) {
    shell.Together([&] {
        shell.Session().Resume();
        // Paused is asked after Resume, because resuming can fail. The overlay then stays, so the
        // player still has a menu over the halted match.
        if (!shell.Session().Paused()) shell.Navigation.Overlay.clear();
    });
}

} // namespace presentation
