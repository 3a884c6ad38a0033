/*
 * Builds the home page and keeps it true to the current day. Build notes the day first, then lays
 * out the team scene with its video tiles and the dock with the main button, the other modes and
 * the bags. A match that waits for its result or can be resumed changes the main button and holds
 * back the daily gift and the timing chip. OnTick and the return of focus both lead to
 * RefreshRewardDay, which renders the page again when the noted day no longer matches.
 */
#include "presentation/screens/home/HomeScreen.h"

#include "app/economy/BagRules.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "app/profile/rewards/DailyQuickRewardRules.h"
#include "engine/core/Time.h"
#include "presentation/screens/bags/BagRack.h"
#include "presentation/screens/career/CareerScreen.h"
#include "presentation/screens/career/QuickMatchSheet.h"
#include "presentation/screens/home/LevelMountains.h"
#include "presentation/screens/home/VideoTiles.h"
#include "presentation/screens/pages/DailyGiftSheet.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/WarmUpDirector.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using app::AppDestination;
using app::CareerCatalog;

namespace {

constexpr float SmallestTitle = 14.0f;
constexpr float SmallestMode = 11.0f, SmallestLevel = 11.0f;

} // namespace

void HomeScreen::Build(Element& content) {
    // Has to come before AddPrimary, since AddDailyBadge counts what is left for this noted day.
    _builtFor = Today();
    const auto profile = Shell.Profile();
    Element& safe = Shell.Frame().Safe().AddClass("home-screen");
    // Index 0 puts the wash ahead of the children that the safe area already has.
    safe.Insert(0, engine::menu::Make<NavigationPaint>("#home-scene-wash", NavigationPaint::Kind::Stage));
    content.AddClass("home-content");
    content.Add(".home-air").SetPickable(false);

    Element& band = content.Add("#team-scene.home-team-band");
    Ui.FitTeam(band, true);
    Ui.TurnsTeam(band);
    Shell.Of<VideoTiles>().Build(band);

    // Free means that no match is left open: neither a result to look at nor a checkpoint to
    // resume.
    const bool isFree = !profile->HasPendingResult && !profile->HasCheckpoint;
    if (isFree) Shell.Of<DailyGiftSheet>().OfferDailyGift();
    Element& dock = content.Add("#play-area.home-dock");
    AddPrimary(dock, *profile);
    if (isFree && app::TimingLevels::ShowsHomeChip(*profile)) AddTimingLevel(content, *profile);
    AddModes(dock, *profile);
    Shell.Of<BagRack>().Build(dock);
}

// ---- The golden key

void HomeScreen::AddPrimary(Element& dock, const app::ProfileData& profile) {
    // A pending result goes before a checkpoint, so with both present the player is sent to the
    // result first. The three cases exclude each other, and the dock gets one main button.
    if (profile.HasPendingResult) {
        HomePrimary(dock, "#review-result", Loc::T("home.review-result"),
                    [this] { Shell.GoTo(AppDestination::Results); });
    } else if (profile.HasCheckpoint) {
        Button& go = HomePrimary(dock, "#resume-checkpoint.home-continue", Loc::T("home.continue-match"),
                                 [this] { Shell.Session().ResumeCheckpoint(); });
        // A resumed match carries the badge only if its session counts for the daily reward; a new
        // quick match below is not asked.
        if (app::DailyQuickRewardRules::Eligible(profile.ActiveSession)) AddDailyBadge(go, profile);
        Ui.Button(dock, "#discard-checkpoint.icon-button.discard-checkpoint", "⋯",
                  [this] { Shell.OpenSheet("Discard"); });
    } else {
        // The sheet opens from the callback of AtBreak, not straight from the tap.
        AddDailyBadge(
            HomePrimary(dock, "#home-quick", Loc::T("home.quick-match"),
                        [this] { Shell.Ads().AtBreak([this] { Shell.Of<QuickMatchSheet>().OpenQuickMatch(); }); }),
            profile);
    }
}

// The button is made without a title of its own. The words are added as a label, which can then be
// styled and shrunk to fit long translations.
HomeScreen::Button& HomeScreen::HomePrimary(Element& dock, std::string_view marks, std::string_view title,
                                            std::function<void()> action) {
    Button& button = Ui.Primary(dock, marks, {}, std::move(action));
    button.AddClass("home-quick");
    NavigationPaint::Gold(button);
    Label& words = AppVisuals::Text(button, title, true);
    words.AddClass("home-quick-title");
    AppVisuals::ShrinkToFit(words, SmallestTitle);
    return button;
}

// Adds nothing, not even the tooltip, when no rewarded match is left today or BagRules finds no
// room for another practice bag. The badge and its parts are not pickable, so a tap on them counts
// for the button.
void HomeScreen::AddDailyBadge(Button& button, const app::ProfileData& profile) const {
    // Uses the noted local day instead of asking for it again, so the count belongs to the same
    // day that RefreshRewardDay compares.
    const int left = app::DailyQuickRewardRules::Remaining(profile, _builtFor.Local);
    if (left == 0 || !app::BagRules::PracticeRoom(profile)) return;
    button.SetTooltip(Loc::F("home.daily-bags", left));
    Element& badge = button.Add("#daily-quick-badge.daily-quick-badge").SetPickable(false);
    badge.Add<AppArt>(".daily-quick-bag-paint", "nav-daily-bag").SetPickable(false);
    AppVisuals::Text(badge, Loc::Culture().Format(left), true)
        .AddMarks("#daily-quick-count.daily-quick-count")
        .SetPickable(false);
}

// ---- Other ways to play

void HomeScreen::AddTimingLevel(Element& content, const app::ProfileData& profile) {
    const app::TimingLevel level = app::TimingLevels::Of(profile, app::AppMatchMode::Exhibition, {});
    Button& chip = Ui.Button(content, "#home-difficulty.home-level", {}, [this] {
        // Noted before GoTo, while Destination still names the page that is being left.
        Shell.Navigation.SettingsOrigin = Shell.Session().Destination();
        Shell.GoTo(AppDestination::Settings);
    });
    chip.Add<LevelMountains>({}, level, 34.0f, 20.0f);
    Label& name = AppVisuals::Text(chip, Loc::Upper(app::TimingLevels::Label(level)), true);
    name.AddClass("home-level-name").Set(&Style::TextColor, LevelMountains::Accent(level));
    AppVisuals::ShrinkToFit(name, SmallestLevel);
}

void HomeScreen::AddModes(Element& dock, const app::ProfileData& profile) {
    Element& modes = AppVisuals::Row(dock, "home-chips").SetName("home-modes");
    // Captures `modes` by reference, so it must not outlive this call. It returns the button to
    // let the caller add more to it, as the career chip does with its count and dot.
    const auto addMode = [&](std::string_view marks, std::string_view art, std::string_view title,
                             std::function<void()> action) -> Button& {
        Button& mode = Ui.Button(modes, marks, {}, std::move(action));
        mode.AddClass("home-chip").Add<AppArt>({}, art);
        AppVisuals::ShrinkToFit(AppVisuals::Text(mode, title, true), SmallestMode);
        return mode;
    };

    // Null when no fixture is left to play. The chip then counts the clears of the last league.
    const app::CareerFixture* next = CareerCatalog::NextFixture(profile);
    const int league = next ? CareerCatalog::LeagueOf(*next) : CareerCatalog::MaxLeague;
    Button& career = addMode("#home-career", "trophy", Loc::T("home.league"), [this] {
        // The career page is set to the next league before it is opened.
        Shell.Of<CareerScreen>().ShowNextLeague();
        Shell.GoTo(AppDestination::Career);
    });
    AppVisuals::Text(
        career,
        Loc::F("home.league-count", CareerCatalog::ChapterClears(profile, league), CareerCatalog::FixtureCount(league)),
        false)
        .AddClass("home-chip-count");
    if (app::CareerRestart::Offered(profile))
        career.Add("#home-career-again.nav-upgrade-dot.home-chip-dot").SetPickable(false);

    addMode("#open-warm-up.home-warm-up", "practice", Loc::T("home.warm-up"), [this] { Shell.WarmUp().Begin(); });
}

// ---- A new day

void HomeScreen::OnTick() {
    // Looks at most once a second. While the frame is in use the time of the next check stays as
    // it was, so a day that changed meanwhile is noticed on the first free tick.
    if (engine::Time::Now() < _nextDayCheck || Shell.Frame().IsInUse()) return;
    _nextDayCheck = engine::Time::Now() + 1.0f;
    RefreshRewardDay();
}

// Also called directly when focus comes back, without the one-second limit, so it checks for
// itself that the session is ready and that home is the page on show.
void HomeScreen::RefreshRewardDay() {
    if (!Shell.Session().IsReady() || Shell.Session().Destination() != AppDestination::Home) return;
    const Days today = Today();
    if (today == _builtFor) return;
    // Set before Render, so a further call finds the days equal and does not render again.
    _builtFor = today;
    Shell.Render();
}

// Both days count in the comparison. Without trusted time the second string is empty, so the page
// is also rebuilt when that time becomes known, even if the local day is the same.
HomeScreen::Days HomeScreen::Today() const {
    const auto trusted = Shell.Ads().TileNow();
    return {ApplicationShell::LocalDay(), trusted ? trusted->LocalDay : std::string()};
}

} // namespace presentation
