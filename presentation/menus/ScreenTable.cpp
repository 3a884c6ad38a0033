/*
 * Connects what the navigation names with the screen objects that build it: destinations by enum
 * value, pages and sheets by name. A row holds a function that fetches the screen from a shell,
 * not the screen itself, so the tables are compile-time constants tied to no shell. RenderPass
 * looks up a row and calls that function with its own shell; a miss comes back as null, which it
 * treats as an ordinary answer. MakeAll walks the same tables to fetch the screens in advance, so
 * a new row needs no further entry there.
 */
#include "presentation/menus/ScreenTable.h"

#include <algorithm>

#include "presentation/screens/bags/BagRack.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "presentation/screens/bags/BagSheet.h"
#include "presentation/screens/career/CareerAgainScreen.h"
#include "presentation/screens/career/CareerCompleteScreen.h"
#include "presentation/screens/career/CareerScreen.h"
#include "presentation/screens/career/DiscardSheet.h"
#include "presentation/screens/career/ExitConfirmation.h"
#include "presentation/screens/career/MatchSheet.h"
#include "presentation/screens/career/PauseScreen.h"
#include "presentation/screens/career/QuickMatchSheet.h"
#include "presentation/screens/career/TrainingIntro.h"
#include "presentation/screens/career/TrainingWelcome.h"
#include "presentation/screens/career/WarmUpSummary.h"
#include "presentation/screens/club/CardSheet.h"
#include "presentation/screens/club/ClubScreen.h"
#include "presentation/screens/home/HomeScreen.h"
#include "presentation/screens/pages/AboutScreen.h"
#include "presentation/screens/pages/ConsentCard.h"
#include "presentation/screens/pages/DailyGiftSheet.h"
#include "presentation/screens/pages/FirstRunScreen.h"
#include "presentation/screens/pages/HelpScreen.h"
#include "presentation/screens/pages/IdentityScreen.h"
#include "presentation/screens/pages/LanguageScreen.h"
#include "presentation/screens/pages/MomentScreen.h"
#include "presentation/screens/pages/MusicSettingsScreen.h"
#include "presentation/screens/pages/PreferencePage.h"
#include "presentation/screens/pages/ResetScreen.h"
#include "presentation/screens/pages/SettingsScreen.h"
#include "presentation/screens/pages/VideoPaidSheet.h"
#include "presentation/screens/results/RecordSheet.h"
#include "presentation/screens/results/ResultsScreen.h"
#include "presentation/screens/results/RewardSheet.h"
#include "presentation/screens/results/StatsSheet.h"
#include "presentation/screens/store/ClubOffers.h"
#include "presentation/screens/store/OddsSheet.h"
#include "presentation/screens/store/SetOfWeekSheet.h"
#include "presentation/screens/store/ShortSheet.h"
#include "presentation/screens/store/StarterSheet.h"
#include "presentation/screens/store/StoreScreen.h"
#include "presentation/screens/store/WeeklySheet.h"
#include "presentation/shell/ApplicationShell.h"

namespace presentation {
namespace {

using app::AppDestination;

// Each instance is a plain function, so its address can stand in a constexpr row. T has to derive
// from MenuPage, or the return does not compile.
template <typename T>
MenuPage& PageOf(ApplicationShell& shell) {
    return shell.Of<T>();
}
// The twin of PageOf for classes that derive from MenuSheet; the two bases are built with
// different arguments, a content element and an id.
template <typename T>
MenuSheet& SheetOf(ApplicationShell& shell) {
    return shell.Of<T>();
}

// The preview stands on the screen it belongs to, while RenderPass::BuildSheet lays the match
// sheet over it. PreviewFromCareer has to be right before the pass, since it is read at each
// lookup of the page.
MenuPage& PreviewedScreen(ApplicationShell& shell) {
    if (shell.Navigation.PreviewFromCareer) return shell.Of<CareerScreen>();
    return shell.Of<HomeScreen>();
}

// One row for each destination, as the search stops at the first match. Settings and Exhibition
// are left out: RenderPass::BuildTitled serves the first, and BuildBetweenMatches turns the second
// into Home.
constexpr DestinationRow DestinationRows[] = {
    {AppDestination::Home, PageOf<HomeScreen>, DestinationRow::Around::Bars},
    {AppDestination::Resume, PageOf<HomeScreen>, DestinationRow::Around::Bars},
    {AppDestination::Preview, PreviewedScreen, DestinationRow::Around::Bars},
    {AppDestination::Career, PageOf<CareerScreen>, DestinationRow::Around::Bars},
    {AppDestination::Club, PageOf<ClubScreen>, DestinationRow::Around::Bars, ".club-screen"},
    {AppDestination::Store, PageOf<StoreScreen>, DestinationRow::Around::Bars},
    {AppDestination::Tutorial, PageOf<TrainingWelcome>, DestinationRow::Around::Nothing},
    {AppDestination::Results, PageOf<ResultsScreen>, DestinationRow::Around::Nothing},
    {AppDestination::CareerComplete, PageOf<CareerCompleteScreen>, DestinationRow::Around::Nothing},
};

// Designated initializers must follow the order in which PageRow declares its fields; those left
// out take their defaults. A Parent is opened as an overlay, so it has to be the name of another
// row. HelpScreen has two rows because only "SettingsHelp" names Settings as its parent.
constexpr PageRow PageRows[] = {
    {.Name = "Settings", .Page = PageOf<SettingsScreen>, .Title = "title.Settings"},
    {.Name = "Music", .Page = PageOf<MusicSettingsScreen>, .Title = "title.music", .Parent = "Settings"},
    {.Name = "Language", .Page = PageOf<LanguageScreen>, .Title = "language.title", .Parent = "Settings"},
    {.Name = "SettingsHelp", .Page = PageOf<HelpScreen>, .Title = "title.help", .Parent = "Settings"},
    {.Name = "Help", .Page = PageOf<HelpScreen>, .Title = "title.help"},
    {.Name = "Difficulty", .Page = PageOf<PreferencePage>, .Frame = PageRow::Around::Own},
    {.Name = "Controls", .Page = PageOf<PreferencePage>, .Frame = PageRow::Around::Own},
    {.Name = "Camera", .Page = PageOf<PreferencePage>, .Frame = PageRow::Around::Own},
    {.Name = "About", .Page = PageOf<AboutScreen>, .Title = "title.about", .Where = PageRow::Use::Menus},
    {.Name = "Reset",
     .Page = PageOf<ResetScreen>,
     .Title = "title.reset",
     .Parent = "About",
     .Where = PageRow::Use::Menus},
    {.Name = "CareerAgain", .Page = PageOf<CareerAgainScreen>, .Title = "again.title", .Where = PageRow::Use::Menus},
    {.Name = "Identity", .Page = PageOf<IdentityScreen>, .Where = PageRow::Use::Menus, .Frame = PageRow::Around::List},
    {.Name = "Exit", .Page = PageOf<ExitConfirmation>, .Where = PageRow::Use::Match, .Frame = PageRow::Around::Own},
};

// The kind is what stands between "Sheet:" and the next colon, so it must not contain a colon
// itself. Some kinds are also written out elsewhere, such as "VideoPaid" in
// RenderPass::HoldsPlayer and "Record" in MenuBars::AddTop, and have to be renamed together.
constexpr SheetRow SheetRows[] = {
    {"Quick", SheetOf<QuickMatchSheet>},    {"Match", SheetOf<MatchSheet>},
    {"Discard", SheetOf<DiscardSheet>},     {"Reward", SheetOf<RewardSheet>},
    {"Stats", SheetOf<StatsSheet>},         {"Record", SheetOf<RecordSheet>},
    {"Card", SheetOf<CardSheet>},           {"Bag", SheetOf<BagSheet>},
    {"Odds", SheetOf<OddsSheet>},           {"Short", SheetOf<ShortSheet>},
    {"Starter", SheetOf<StarterSheet>},     {"Weekly", SheetOf<WeeklySheet>},
    {"WeekSet", SheetOf<SetOfWeekSheet>},   {"DailyGift", SheetOf<DailyGiftSheet>},
    {"VideoPaid", SheetOf<VideoPaidSheet>},
};

// `key` points to the field that is compared, which lets one search serve all three tables. The
// rows are taken by reference, since an array passed by value would decay to a pointer and lose
// its end. The iterator of an array is a pointer already, so it can be returned as it is, and it
// stays valid because the tables are static.
template <typename Rows, typename Key, typename Value>
auto FindRow(const Rows& rows, Key key, const Value& value) {
    const auto found = std::ranges::find(rows, value, key);
    return found == std::end(rows) ? nullptr : found;
}

} // namespace

const DestinationRow* ScreenTable::Find(AppDestination destination) {
    return FindRow(DestinationRows, &DestinationRow::Destination, destination);
}
// The whole overlay is compared with the name, so "Sheet:Card:ace" matches no page and is left to
// BuildSheet, and "Help" does not stop at "SettingsHelp".
const PageRow* ScreenTable::FindPage(std::string_view name) { return FindRow(PageRows, &PageRow::Name, name); }
const SheetRow* ScreenTable::FindSheet(std::string_view kind) { return FindRow(SheetRows, &SheetRow::Kind, kind); }

// The spans refer to the static tables and copy nothing, so they may be kept.
std::span<const DestinationRow> ScreenTable::Destinations() { return DestinationRows; }
std::span<const PageRow> ScreenTable::Pages() { return PageRows; }
std::span<const SheetRow> ScreenTable::Sheets() { return SheetRows; }

void ScreenTable::MakeAll(ApplicationShell& shell) {
    // Called only for the effect on the shell; the references are dropped. Several rows can fetch
    // the same class, as Home and Resume do. Preview fetches whichever of its two screens the
    // navigation selects, and both have rows of their own.
    for (const DestinationRow& row : DestinationRows) row.Page(shell);
    for (const PageRow& row : PageRows) row.Page(shell);
    for (const SheetRow& row : SheetRows) row.Sheet(shell);
    // Parts of screens, and what opens by itself.
    shell.Of<BagRack>();
    // RenderPass asks for this one, ConsentCard, FirstRunScreen and MomentScreen by type. No row
    // names them, so the loops above do not reach them, and another screen of that kind has to be
    // added here by hand.
    shell.Of<BagRevealScreen>();
    shell.Of<ClubOffers>();
    shell.Of<ConsentCard>();
    shell.Of<FirstRunScreen>();
    shell.Of<MomentScreen>();
}

} // namespace presentation
