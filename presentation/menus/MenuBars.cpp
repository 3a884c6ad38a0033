/*
 * Builds the two bars that frame a main menu screen, straight into the safe element of the shell's
 * frame. Each call reads the profile afresh and adds new elements, so a changed balance or name
 * shows once the bars are built again. RenderPass clears the frame first, adds the top bar before
 * the screen's content and the tabs after it; a second call without that clearing would add a
 * second bar with the same ids.
 */
#include "presentation/menus/MenuBars.h"

#include <cstdint>
#include <string>
#include <string_view>

#include "app/economy/StoreService.h"
#include "presentation/screens/club/ClubScreen.h"
#include "presentation/screens/store/StoreScreen.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::AppDestination;
using engine::menu::Element;

namespace {

constexpr float LargestName = 16.0f, SmallestName = 12.0f;

struct Balance {
    std::string_view Marks;
    std::string_view Art;
    std::int32_t Amount;
    /// Of the store, where there is more.
    std::string_view Section;
};

void AddBalance(ApplicationShell& shell, Element& wallet, const Balance& balance) {
    // The section is copied into a string of its own, because the button outlives this call while
    // the view in `balance` belongs to the caller.
    Element& button = shell.Blocks().Button(wallet, balance.Marks, {}, [&shell, place = std::string(balance.Section)] {
        shell.Of<StoreScreen>().OpenStoreAt(place);
    });
    button.Add<AppArt>({}, balance.Art);
    AppVisuals::Text(button, Loc::Amount(balance.Amount), true);
}

struct Tab {
    std::string_view Marks;
    /// The key of its name.
    std::string_view Text;
    std::string_view Art;
    AppDestination Leads;
    bool IsSelected;
    bool HasNews;
};

void AddTab(ApplicationShell& shell, Element& tabs, const Tab& tab) {
    // The action keeps a reference to the shell, which therefore has to outlive the button.
    Element& button = shell.Blocks().Button(tabs, tab.Marks, {}, [&shell, to = tab.Leads] { shell.GoTo(to); });
    button.AddClass(tab.IsSelected ? "selected" : "tab-dim").Add<AppArt>({}, tab.Art);
    AppVisuals::Text(button, Loc::T(tab.Text), true);
    // Marker and dot lie inside the button and are not pickable, so a press on them still counts
    // for the tab.
    if (tab.IsSelected) button.Add(".nav-selected-marker").SetPickable(false);
    if (tab.HasNews) button.Add("#club-badge.nav-upgrade-dot").SetPickable(false);
}

} // namespace

void MenuBars::AddTop(ApplicationShell& shell) {
    const auto profile = shell.Profile();
    Element& bar = shell.Frame().Safe().Add("#top-bar.top-bar");

    Element& identity =
        shell.Blocks().Button(bar, "#open-record.identity", {}, [&shell] { shell.OpenSheet("Record"); });
    AppVisuals::ClubCrest(identity, *profile);
    engine::menu::Label& name = AppVisuals::Text(identity, profile->ClubName, true);
    name.AddClass("club-name");
    // The wallet beside it grows and shrinks, so no size is right for good.
    AppVisuals::FitOneLine(name, LargestName, SmallestName);

    Element& wallet = bar.Add(".nav-wallet");
    AddBalance(shell, wallet, {"#gold-balance.nav-balance", "coin", profile->Credits, "store-gold"});
    AddBalance(shell, wallet, {"#gem-balance.nav-balance", "gem", profile->Gems, "store-currency"});

    shell.Blocks().RoundIcon(bar, "#open-settings", "nav-settings", [&shell] {
        // Noted before GoTo moves on: RenderPass::BuildTitled reads it as the place to which the
        // header of the settings leads back.
        shell.Navigation.SettingsOrigin = shell.Session().Destination();
        shell.GoTo(AppDestination::Settings);
    });
}

void MenuBars::AddTabs(ApplicationShell& shell) {
    const auto profile = shell.Profile();
    const AppDestination now = shell.Session().Destination();
    // Three destinations share the Play tab, which itself leads to Home. Preview has bars too but
    // matches no tab, so none is marked there.
    const bool isPlay = now == AppDestination::Home || now == AppDestination::Resume || now == AppDestination::Career;
    Element& tabs = shell.Frame().Safe().Add("#menu-tabs.tabs");
    AddTab(shell, tabs,
           {"#tab-Store.tab", "tab.store", "Store", AppDestination::Store, now == AppDestination::Store,
            app::StoreService::OpenTrophyOffer(*profile) != nullptr});
    AddTab(shell, tabs, {"#tab-Play.tab", "tab.play", "ball", AppDestination::Home, isPlay, false});
    AddTab(shell, tabs,
           {"#tab-Club.tab", "tab.club", "Club", AppDestination::Club, now == AppDestination::Club,
            ClubScreen::UpgradesReady(*profile) > 0});
}

} // namespace presentation
