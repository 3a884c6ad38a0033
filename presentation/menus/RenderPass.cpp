/*
 * Redraws the whole screen from the session, the profile and the navigation state instead of
 * changing what stands. Render is the way in: it repeats RunPass until nobody has asked for
 * another pass, and Together lets several changes share one. With a club loaded, a pass brings the
 * profile up to date, clears the frame, stages the gym behind it, builds the screen and then
 * restores scrolling and focus. `_destination` and `_overlay` hold what was built last, so they
 * can lag behind the session until ClearScreen copies the new values.
 */
#include "presentation/menus/RenderPass.h"

#include "app/catalogues/ClubIdentity.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/StoreService.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "engine/platform/DoubleTap.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "presentation/screens/pages/CourtPreparationScreen.h"
#include "presentation/screens/pages/MomentScreen.h"
#include "presentation/screens/pages/TwoClubsCard.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/frame/ShellFrame.h"

namespace presentation {

using app::AppDestination;

namespace {

/// True while it lives.
struct Raised {
    explicit Raised(bool& flag) : Flag(flag) { Flag = true; }
    // Also runs when a pass throws, so a failed pass does not block all later ones. It sets false
    // and not the former value, so one flag must not be raised twice at once; Render and Together
    // check `_isRunning` first.
    ~Raised() { Flag = false; }
    Raised(const Raised&) = delete;
    Raised& operator=(const Raised&) = delete;

    bool& Flag;
};

std::string PlaceName(AppDestination destination) { return std::to_string(static_cast<int>(destination)); }

// Home and Resume keep the mood they find. After a lost match Results gives false and Home keeps
// it; a visit to the Store then gives nullopt, and Home keeps that.
std::optional<bool> MoodAt(AppDestination destination, const app::ProfileData& profile, std::optional<bool> before) {
    switch (destination) {
        case AppDestination::Home:
        case AppDestination::Resume:
            return before;
        case AppDestination::Results:
            return profile.PendingResult.Won();
        case AppDestination::CareerComplete:
            return true;
        default:
            return std::nullopt;
    }
}

} // namespace

RenderPass::RenderPass(ApplicationShell& shell) : _shell(shell) {}
RenderPass::~RenderPass() {
    // A runner can live on after this object, while the callback that BuildPreparation gave it
    // refers to the ads of the shell.
    if (_preparing) _preparing->PreparationExitReady = nullptr;
}

void RenderPass::Render() {
    _isAskedAgain = true;
    if (_isRunning) return;
    // The mark is lowered before the pass, so a request made during it is seen at the next check.
    // Three calls of Render within one pass cost one more pass; a builder that asks on every pass
    // would never let the loop end.
    while (std::exchange(_isAskedAgain, false)) {
        const Raised running(_isRunning);
        RunPass();
    }
}

void RenderPass::Together(const std::function<void()>& work) {
    // Inside a pass or another Together, the outer call sees to the rendering, so the work just
    // runs.
    if (_isRunning) return work();
    {
        // While this is raised, Render only leaves its mark. The block lowers it before the shell
        // is asked below, or that request would merely be noted as well.
        const Raised running(_isRunning);
        work();
    }
    if (_isAskedAgain) _shell.Render();
}

bool RenderPass::HoldsPlayer() const {
    if (!_shell.IsInitialized()) return _shell.Of<TwoClubsCard>().IsAsking();
    return _shell.FirstRunPending() || _overlay == "Identity" || _shell.Navigation.HasSheet("VideoPaid") ||
           _shell.Of<BagRevealScreen>().IsShown() || _shell.Of<MomentScreen>().MomentPending();
}

void RenderPass::RunPass() {
    if (!_shell.IsInitialized()) return BuildBeforeClub();
    _shell.Ads().NoteAdVisits(ScreenVisit());
    BringClubUpToDate();
    ShellFrame& frame = _shell.Frame();
    // Read before ClearScreen, because the steps that follow can change whether the frame is
    // shown.
    const bool wasShown = frame.IsShown();
    ClearScreen();
    StageTeam();
    BuildScreen();
    if (_shell.HasForeignMatch()) frame.SetShown(false);
    // A match has made room for its results.
    if (!wasShown && frame.IsShown() && !_shell.Session().Runner()) engine::DoubleTap::NoteGone();
    FinishScreen();
}

void RenderPass::FinishScreen() {
    ShellFrame& frame = _shell.Frame();
    frame.Finish();
    if (_shell.Gym()) _shell.Gym()->SetHidden(frame.HidesGym());
    _scrolls.Restore(frame.Safe(), PlaceName(_destination));
    _focus.Restore(frame.Safe(), ScreenName());
    _texts.Fit(frame.Root(), frame.Safe());
}

std::string RenderPass::ScreenVisit() const {
    std::string visit(base::NameOf(_shell.Session().Destination()));
    if (_shell.Of<BagRevealScreen>().IsShown()) visit += "|" + _shell.Profile()->LastOpenedBagId;
    return visit;
}

void RenderPass::BringClubUpToDate() {
    const MatchSessionController& session = _shell.Session();
    if (!session.IsReady() || session.Runner()) return;
    const auto profile = _shell.Profile();
    // Days are compared as text: only a stored day that sorts before today causes a refresh, and
    // only on a pass at the Store.
    if (const std::string today = ApplicationShell::LocalDay();
        session.Destination() == AppDestination::Store && profile->ShopLocalDay < today)
        _shell.RememberUnasked("shop day",
                               [&](app::ProfileData& changed) { app::StoreService().RefreshShop(changed, today); });
    if (base::Units(profile->ClubName) > app::ClubIdentity::MaxNameLength)
        _shell.RememberUnasked("club name", [](app::ProfileData& changed) {
            changed.ClubName = app::ClubIdentity::CleanName(changed.ClubName);
        });
}

void RenderPass::ClearScreen() {
    ShellFrame& frame = _shell.Frame();
    // Scrolling is kept by destination, focus by destination and overlay. Both are stored under
    // the old names, so this has to happen before the frame is cleared and the two fields below
    // take their new values.
    _scrolls.Remember(frame.Safe(), PlaceName(_destination), _shell.Navigation.Overlay == _overlay);
    _focus.Remember(frame.Panel(), ScreenName());
    _shell.BeforeRebuild();
    frame.Clear();
    _destination = _shell.Session().Destination();
    _overlay = _shell.Navigation.Overlay;
}

std::string RenderPass::ScreenName() const { return PlaceName(_destination) + _overlay; }

void RenderPass::StageTeam() {
    AppBackdrop* const gym = _shell.Gym();
    const MatchSessionController& session = _shell.Session();
    const bool isBetweenMatches = session.IsReady() && !session.Runner();
    // Mood and fitting are kept up even without a gym, hence ahead of the check for one.
    if (isBetweenMatches) {
        _shell.LastResultWon = MoodAt(_destination, *_shell.Profile(), _shell.LastResultWon);
        _shell.Fitting.Tidy(_destination == AppDestination::Club);
    }
    if (!gym) return;
    const bool showsBanner = _destination == AppDestination::Club || _destination == AppDestination::Store;
    const bool isCovered = _overlay == "Identity" || _overlay == "About" || _overlay == "Help";
    if (!isBetweenMatches || !showsBanner || isCovered) gym->EndClubBanner();
    // Has to come before the return below, since it is during a match that the gym must be
    // switched off.
    gym->Owner().SetActive(!session.Runner() && !_shell.HasForeignMatch());
    if (!isBetweenMatches) return;

    const auto profile = _shell.Profile();
    Staging staging{.Kit = profile->EquippedKitId,
                    .Shoe = app::ShoeCatalog::ResolvePresentation(*profile, profile->EquippedShoeId),
                    .Court = app::ClubLooks::EquippedCourt(*profile),
                    .Ball = std::nullopt};
    // The staging starts with what the profile has equipped, and the page may change it before the
    // gym gets it. A destination without a row, such as Settings, keeps the equipped items.
    if (const DestinationRow* row = ScreenTable::Find(_destination)) row->Page(_shell).Dress(staging);
    gym->ReducedMotion = profile->Preferences.ReducedMotion;
    if (staging.Court) gym->ShowFloor(*staging.Court);
    gym->ShowLookBall(staging.Ball);
    // The first test asks whether there is a result at all, not whether it was lost: an optional
    // that holds false passes it and ends at Disappointed.
    const BackdropMood mood = !_shell.LastResultWon   ? BackdropMood::Idle
                              : *_shell.LastResultWon ? BackdropMood::Celebrate
                                                      : BackdropMood::Disappointed;
    gym->Show(_destination, session.ResolvePresentationKit(staging.Kit), staging.Shoe, mood, profile->WomensTeams);
}

} // namespace presentation
