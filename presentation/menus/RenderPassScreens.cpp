/*
 * Decides which screen a pass builds and fills the frame with it. The builders form a chain in
 * which the first that applies ends the search: an unready profile or a blocked save, then the
 * match if there is one, otherwise the first steps, a page, or the destination with its sheet.
 * RenderPass.cpp clears the frame and sets `_destination` and `_overlay` before BuildScreen, and
 * finishes the frame afterwards. ShowBrokenStart and BuildBeforeClub work outside that path, so
 * they clear and finish the frame themselves.
 */
#include "app/profile/AppRouting.h"
#include "app/profile/save/ProfileRepository.h"
#include "base/Errors.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/menus/MenuBars.h"
#include "presentation/menus/RenderPass.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "presentation/screens/career/MatchSheet.h"
#include "presentation/screens/career/PauseScreen.h"
#include "presentation/screens/career/QuickMatchSheet.h"
#include "presentation/screens/career/TrainingIntro.h"
#include "presentation/screens/career/WarmUpSummary.h"
#include "presentation/screens/pages/ConsentCard.h"
#include "presentation/screens/pages/CourtPreparationScreen.h"
#include "presentation/screens/pages/FirstRunScreen.h"
#include "presentation/screens/pages/IdentityScreen.h"
#include "presentation/screens/pages/MomentScreen.h"
#include "presentation/screens/pages/TwoClubsCard.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "presentation/training/directors/WarmUpDirector.h"

namespace presentation {

using app::AppDestination;
using app::SaveProblem;

namespace {

bool IsHome(AppDestination destination) {
    return destination == AppDestination::Home || destination == AppDestination::Resume;
}

/// Paths are often wider than the screen: a new line may begin behind each slash.
std::string WithBreaksInPaths(std::string text) {
    static constexpr std::string_view ZeroWidthSpace = "\u200B";
    // `++at` puts the space behind the slash, and the next search starts there, so the same slash
    // is not found twice. In "a/b" the slash is at 1 and the space goes in at 2.
    for (std::size_t at = 0; (at = text.find('/', at)) != text.npos;) text.insert(++at, ZeroWidthSpace);
    return text;
}

struct Trouble {
    std::string Title, Copy;
};

/// All that there is on the screen.
engine::menu::Element& AddTrouble(engine::menu::Element& screen, const Trouble& trouble) {
    return AppVisuals::Panel(screen.AddClass("modal"), trouble.Title, WithBreaksInPaths(trouble.Copy))
        .AddClass("trouble-card");
}

// DiskFull has no branch here and would give the unknown reason. OpensLater and OfSaving choose
// another text for it before they ask for a reason.
std::string ReasonOf(SaveProblem problem) {
    if (problem == SaveProblem::NotAllowed) return Loc::T("shell.save-reason.not-allowed");
    if (problem == SaveProblem::Damaged) return Loc::T("shell.save-reason.damaged");
    if (problem == SaveProblem::Device) return Loc::T("shell.save-reason.device");
    return Loc::T("shell.save-reason.unknown");
}

/// The club is whole, or nobody can tell.
Trouble OpensLater(SaveProblem problem) {
    return {Loc::T("shell.save-recovery"),
            problem == SaveProblem::DiskFull
                ? Loc::T("shell.save-recovery.full")
                : Loc::F("shell.save-recovery.copy", ApplicationShell::ProfileDirectory(), ReasonOf(problem))};
}

Trouble OfStart(const std::exception& error) {
    try {
        if (Loc::HasTexts()) return OpensLater(app::ProblemOf(error));
    } catch (const base::FormatError&) {
        // What is wrong may be that very text.
    }
    // Fixed English text, because it has to work when the texts themselves could not be loaded or
    // formatted.
    return {"Brimvale cannot start",
            std::string("Nothing was deleted. Install the game again. The reason: ") + error.what()};
}

Trouble OfLoading(const MatchSessionController& session) {
    if (session.LoadStatus() == app::ProfileLoadStatus::UnsupportedVersion)
        return {Loc::T("shell.save-unsupported"), Loc::T("shell.save-unsupported.copy")};
    const SaveProblem problem = session.Repository()->Problem();
    // Damage is taken out first, since OpensLater speaks for a club that is whole or whose state
    // nobody can tell.
    if (problem != SaveProblem::Damaged) return OpensLater(problem);
    return {Loc::T("shell.save-recovery"),
            Loc::F("shell.save-damaged.copy", ApplicationShell::ProfileDirectory(), ReasonOf(problem))};
}

Trouble OfSaving(const MatchSessionController& session) {
    const SaveProblem problem = session.Repository()->Problem();
    return {Loc::T("shell.save-interrupted"), problem == SaveProblem::DiskFull
                                                  ? Loc::T("shell.save-interrupted.copy")
                                                  : Loc::F("shell.save-refused.copy", ReasonOf(problem))};
}

} // namespace

void RenderPass::BuildScreen() {
    // Asked before the runner, so a blocked save covers a running match as well as the menus.
    if (BuildTrouble()) return;
    if (_shell.Session().Runner())
        BuildInMatch();
    else
        BuildBetweenMatches();
}

void RenderPass::ShowBrokenStart(const std::exception& error) {
    ShellFrame& frame = _shell.Frame();
    frame.Clear();
    AddTrouble(frame.Safe(), OfStart(error));
    frame.Finish();
}

void RenderPass::AskForClub(const ClubCloud::TwoClubs& clubs, std::function<void(ClubCloud::Place)> answer) {
    // The question has to be put before the pass, because BuildBeforeClub builds nothing while
    // none is being asked. That builder runs only as long as the shell is not initialized.
    _shell.Of<TwoClubsCard>().Ask(clubs, std::move(answer));
    Render();
}

void RenderPass::BuildBeforeClub() {
    auto& question = _shell.Of<TwoClubsCard>();
    // Without a question the frame is not even cleared, so whatever stands there stays.
    if (!question.IsAsking()) return;
    _shell.Frame().Clear();
    BuildModal(question);
    FinishScreen();
}

bool RenderPass::BuildTrouble() {
    Element& safe = _shell.Frame().Safe();
    MatchSessionController& session = _shell.Session();
    if (!session.IsReady()) {
        AddTrouble(safe, OfLoading(session));
        return true;
    }
    if (!session.SaveBlocked()) return false;
    Element& panel = AddTrouble(safe, OfSaving(session));
    // The button only asks for another try. The panel goes when a later pass finds the save no
    // longer blocked.
    _shell.Blocks().Primary(panel, "#retry-save", Loc::T("shell.retry-save"), [&session] { session.RetrySave(); });
    return true;
}

// ---- With a match

void RenderPass::BuildInMatch() {
    MatchSessionController& session = _shell.Session();
    // The order of these checks is their rank: preparation hides a pause, and a pause hides the
    // intro and the summary.
    if (session.Preparing()) return BuildPreparation();
    _preparing = nullptr;
    _preparation = nullptr;
    if (session.Paused()) return BuildPaused();
    if (_shell.Training().IntroVisible()) return BuildModal(_shell.Of<TrainingIntro>());
    if (_shell.WarmUp().SummaryVisible()) return BuildModal(_shell.Of<WarmUpSummary>());
    // Nothing covers the match now, so the frame is hidden and only the back action is left, which
    // pauses.
    _shell.Frame().SetShown(false);
    _shell.Frame().SetBackAction([&session] { session.Pause(); });
}

void RenderPass::BuildPreparation() {
    MatchRunner& runner = *_shell.Session().Runner();
    // Passes can repeat while the hall is being built. For the same runner the same screen object
    // is added again after each clearing, so its time since the intro is not lost; a new runner
    // gets a new screen.
    if (_preparing != &runner) {
        _preparing = runner;
        _preparation = std::make_shared<CourtPreparationScreen>(_shell.Profile()->Preferences.ReducedMotion);
        // The callback shares ownership of the screen, so it can still ask for the time after
        // `_preparation` has been dropped.
        runner.PreparationExitReady = [&ads = _shell.Ads(), screen = _preparation] {
            return ads.PreparationExitReady(screen->SinceIntroEnd());
        };
    }
    _shell.Frame().Safe().AddClass("preparation-screen").Add(_preparation);
}

void RenderPass::BuildPaused() {
    if (MatchHud* hud = _shell.Session().Runner()->Hud()) hud->SetApplicationOverlayOpen(true);
    const PageRow* page = ScreenTable::FindPage(_overlay);
    // An overlay that names no page, or one for the menus alone such as About, gives the pause
    // screen.
    if (!page || page->Where == PageRow::Use::Menus) return BuildModal(_shell.Of<PauseScreen>());
    _shell.Frame().Safe().AddClass("modal");
    BuildPage(*page);
}

void RenderPass::BuildModal(MenuPage& page) {
    Element& safe = _shell.Frame().Safe();
    page.Build(safe.AddClass("modal"));
}

// ---- Between matches

void RenderPass::BuildBetweenMatches() {
    // First steps, an open bag or a waiting moment keep everything below from being built, pages
    // included.
    if (BuildFirst()) return;
    // Exhibition has no row in ScreenTable. The visit turns into Home with the quick match sheet,
    // and this pass builds nothing itself.
    if (_destination == AppDestination::Exhibition) {
        _shell.GoTo(AppDestination::Home);
        return _shell.Of<QuickMatchSheet>().OpenQuickMatch();
    }
    if (IsHome(_destination) && _overlay.empty()) {
        // The club's identity goes before the consent: if both are due, the consent waits for a
        // later pass at home without an overlay.
        if (_shell.IsProduction() && app::AppRouting::OffersClubIdentity(*_shell.Profile())) {
            _shell.Of<IdentityScreen>().OpenIdentity(true);
            // OpenIdentity changes the navigation after ClearScreen has copied it. Copying it
            // again lets this same pass find the page below and restore the focus under the right
            // name.
            _overlay = _shell.Navigation.Overlay;
        } else if (_shell.Of<ConsentCard>().ConsentPending()) {
            return BuildModal(_shell.Of<ConsentCard>());
        }
    }
    const PageRow* page = ScreenTable::FindPage(_overlay);
    // A page takes the place of the destination, whereas a sheet is laid over it. A page for
    // matches alone, such as Exit, is passed over here and the destination is built.
    if (page && page->Where != PageRow::Use::Match) return BuildPage(*page);
    BuildDestination();
    BuildSheet();
}

bool RenderPass::BuildFirst() {
    ShellFrame& frame = _shell.Frame();
    if (_shell.FirstRunPending()) {
        BuildModal(_shell.Of<FirstRunScreen>());
        return true;
    }
    if (auto& reveal = _shell.Of<BagRevealScreen>(); reveal.IsShown()) {
        frame.Safe().AddClass("reveal-screen");
        reveal.Build(frame.Plain());
        return true;
    }
    auto& moments = _shell.Of<MomentScreen>();
    // Queued before the question below, so a moment that this result brings is shown in the same
    // pass, ahead of the results. This runs on every pass that gets here at Results, so queuing
    // has to bear repetition.
    if (_destination == AppDestination::Results) moments.QueueMoments(*_shell.Profile());
    if (!moments.MomentPending()) return false;
    Element& content = frame.Plain();
    frame.ShowError(content);
    moments.Build(content);
    return true;
}

void RenderPass::BuildDestination() {
    ShellFrame& frame = _shell.Frame();
    const DestinationRow* row = ScreenTable::Find(_destination);
    // Destinations without a row, Settings among them, get a plain header instead of a scene.
    if (!row) return BuildTitled();
    const bool hasBars = row->Frame == DestinationRow::Around::Bars;
    frame.Safe().AddClass("scene").AddMarks(row->Marks);
    if (hasBars) {
        frame.Safe().AddClass("nav-screen");
        MenuBars::AddTop(_shell);
    }
    Element& content = frame.Plain();
    frame.ShowError(content);
    row->Page(_shell).Build(content);
    if (hasBars) MenuBars::AddTabs(_shell);
}

void RenderPass::BuildTitled() {
    ShellFrame& frame = _shell.Frame();
    const bool isSettings = _destination == AppDestination::Settings;
    // Settings leads back to the place that MenuBars::AddTop noted; any other titled screen leads
    // home.
    const AppDestination origin = isSettings ? _shell.Navigation.SettingsOrigin : AppDestination::Home;
    Element& content =
        frame.Header(Loc::T(isSettings ? "title.Settings" : "title.Match"), [this, origin] { _shell.GoTo(origin); });
    frame.ShowError(content);
    if (!isSettings) return;
    frame.SubPage();
    // The result is used without a check, so ScreenTable has to keep a page row named "Settings".
    ScreenTable::FindPage("Settings")->Page(_shell).Build(content);
}

void RenderPass::BuildPage(const PageRow& row) {
    ShellFrame& frame = _shell.Frame();
    MenuPage& page = row.Page(_shell);
    // Own and List return from within the switch; only Header goes on to the code below it.
    switch (row.Frame) {
        case PageRow::Around::Own:
            return page.Build(frame.Safe());
        case PageRow::Around::List:
            frame.Safe().AddClass("identity-screen");
            return page.Build(frame.Bare());
        case PageRow::Around::Header:
            break;
    }
    // The way back depends on the row: Music has the parent Settings and goes through
    // BackToSettings, while Reset opens the overlay About again.
    Element& content = frame.Header(Loc::T(row.Title), [this, parent = row.Parent] {
        if (parent == "Settings")
            _shell.BackToSettings();
        else
            _shell.OpenOverlay(std::string(parent));
    });
    frame.ShowError(content);
    frame.SubPage();
    page.Build(content);
}

void RenderPass::BuildSheet() {
    // Preview is a screen with the match sheet over it, here built without an id. Once an overlay
    // is set, that decides instead.
    if (_destination == AppDestination::Preview && _overlay.empty()) return _shell.Of<MatchSheet>().Build({});
    if (!_shell.Navigation.HasSheet()) return;
    // "Sheet:" + kind + ":" + id
    const std::string_view rest = std::string_view(_overlay).substr(_overlay.find(':') + 1);
    // "Sheet:Card:ace" leaves "Card:ace", so `end` is 4, the kind "Card" and the id "ace".
    // "Sheet:Record" has no second colon: the id stays empty and the whole rest is the kind. Only
    // the first colon of the rest divides, so an id may contain more. An unknown kind builds
    // nothing.
    const std::size_t end = rest.find(':');
    const std::string id(end == std::string_view::npos ? std::string_view() : rest.substr(end + 1));
    if (const SheetRow* row = ScreenTable::FindSheet(rest.substr(0, end))) row->Sheet(_shell).Build(id);
}

} // namespace presentation
