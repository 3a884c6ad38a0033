/*
 * Drives the app's frame, sound, loading screen, menus and ads once per tick, and reacts when the
 * player leaves or comes back. OnTick always serves the frame, sound and loader, but goes on to
 * the rest only while the shell is open and is not about to begin anew. Menus rest while a match
 * of the session runs or while a match from elsewhere holds the scene. OnPaused and OnFocus note
 * the absence in _wasAway, which OnTick uses to look into the cloud once no result is pending.
 */
#include "presentation/shell/ApplicationShell.h"

#include <utility>

#include "app/profile/FirstRun.h"
#include "base/Clock.h"
#include "engine/core/Time.h"
#include "engine/platform/DoubleTap.h"
#include "engine/scene/Scene.h"
#include "presentation/preparation/MatchAssetPreload.h"
#include "presentation/preparation/PipelineWarmUp.h"
#include "presentation/shell/IRenderPass.h"
#include "presentation/shell/ShellSound.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/shell/services/ApplicationServices.h"
#include "presentation/shell/services/ShellReminders.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "presentation/widgets/StartupLoader.h"

namespace presentation {

std::int64_t ApplicationShell::UtcNow() { return base::Clock::Current().UtcTicks(); }
std::string ApplicationShell::LocalDay() { return base::Clock::Current().LocalDay(); }
IApplicationServices& ApplicationShell::Services() const { return *_services; }

void ApplicationShell::OnTick() {
    _frame->Tick();
    _sound->Tick();
    // The copy keeps the loader alive to the end of its own Tick, even if _loader is cleared
    // meanwhile.
    if (_loader) std::shared_ptr(_loader)->Tick(engine::Time::Delta());
    _frame->ShowMenuPicture(_backdrop ? _backdrop->SharpPicture() : nullptr);
    if (!_isOpen) return;
    // What a match has brought is seen first.
    if (_wasAway && _session->IsReady() && !Profile()->HasPendingResult) LookIntoCloud();
    if (_beginsAnew) return;
    _ads.TickAds();
    // Comes before the menus, so that _isAside is already right for this frame.
    StepAside();
    if (!_session->Runner() && !_isAside) TickMenus();
    StartTrainingWhenDue();
}

// Loading ahead for a match is pumped only while a loader is present and ready, whereas idle time
// is also noted without one. The screens are walked by index with the size read anew, so one added
// at the end during the loop does no harm and gets its tick too.
void ApplicationShell::TickMenus() {
    if (!_loader || _loader->IsReady()) PipelineWarmUp::NoteIdle();
    if (_loader && _loader->IsReady()) MatchAssetPreload::Pump(LoadsInFlight);
    if (!_session->IsReady()) return;
    // A screen may ask for one that was never made.
    for (std::size_t i = 0; i < _screens.size(); ++i) _screens[i].second->OnTick();
}

void ApplicationShell::BeforeRebuild() {
    for (std::size_t i = 0; i < _screens.size(); ++i) _screens[i].second->OnRebuild();
}

/// A newcomer's first warm-up begins by itself, once he has made his choices and the loading screen is gone.
void ApplicationShell::StartTrainingWhenDue() {
    // These checks come before OpenTraining because that call uses up _opensTraining; while one of
    // them fails, the wish is kept for a later tick.
    if (!_opensTraining || _loader || !_session->IsReady() || _session->SaveBlocked() || _session->Runner() ||
        FirstRunPending())
        return;
    OpenTraining();
}

bool ApplicationShell::FirstRunPending() const {
    return IsProduction() && _session->IsReady() && app::FirstRun::Pending(*Profile());
}

bool ApplicationShell::OpenTraining() {
    // The exchange comes first and clears the flag whatever the other conditions say, so one
    // request leads to one attempt at most.
    const bool opens = std::exchange(_opensTraining, false) &&
                       _session->Destination() == app::AppDestination::Tutorial && FreshTraining(*Profile());
    if (opens) _training->BeginTraining();
    return opens;
}

bool ApplicationShell::FreshTraining(const app::ProfileData& profile) {
    return !profile.TutorialSkipped && !profile.TeachingMatchComplete && !profile.HasCheckpoint &&
           !profile.HasPendingResult;
}

bool ApplicationShell::HasForeignMatch() const {
    // One that is being destroyed still counts, but is found no more.
    return !_session->Runner() && MatchRunner::Live() > 0 && engine::Scene::Find<MatchRunner>();
}

void ApplicationShell::StepAside() {
    const bool isForeign = HasForeignMatch();
    // Acts only when the state changes: the first frame with a foreign match hides the shell, and
    // later ones return here.
    if (std::exchange(_isAside, isForeign) == isForeign) return;
    _frame->SetShown(!isForeign);
    // When the foreign match ends, the backdrop stays hidden if the session has a match of its own
    // by then.
    if (_backdrop) _backdrop->Owner().SetActive(!isForeign && !_session->Runner());
}

void ApplicationShell::OnPaused(bool paused) {
    if (!paused) {
        _wasAway = true;
        LookIntoCloud();
        // Looking into the cloud can lead to a new beginning, and then the ads and screens hear
        // nothing of the return.
        if (_beginsAnew) return;
    }
    _ads.NoteAdAbsence(paused);
    for (std::size_t i = 0; i < _screens.size(); ++i) _screens[i].second->OnPaused(paused);
    // Reminders are planned from the profile on leaving, which needs a session that is ready.
    if (paused && _isProduction && _isOpen && _session->IsReady()) ShellReminders::Schedule(*Profile());
}

void ApplicationShell::OnFocus(bool focused) {
    if (!focused) return;
    // The click that brings the window to the front is not meant for the pause card below it.
    if (_isOpen && _session->Paused()) {
        _frame->Disarm();
        engine::DoubleTap::NoteGone();
    }
    _wasAway = true;
    LookIntoCloud();
    // Checked after the cloud for the same reason as in OnPaused; before the shell is open, only
    // the absence and the cloud matter.
    if (_beginsAnew || !_isOpen) return;
    _frame->ApplyTextScale();
    for (std::size_t i = 0; i < _screens.size(); ++i) _screens[i].second->OnFocusGained();
    _ads.AskServerTime(true);
}

} // namespace presentation
