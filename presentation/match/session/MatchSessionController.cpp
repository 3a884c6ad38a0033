/*
 * Brings the session up from a loaded profile, keeps its settings and error text current, and
 * takes it down again. Initialize has to run first, because Profile() dereferences the repository
 * without a check. From then on failures go through Fail into _error, and Changed tells the
 * screens to read the state anew. On a late tick a decided match that still has its runner is
 * pushed on towards its result.
 */
#include "presentation/match/session/MatchSessionController.h"

#include <algorithm>

#include "app/catalogues/KitCatalog.h"
#include "app/economy/BagRules.h"
#include "app/profile/AppRouting.h"
#include "app/profile/ProfileLifecycle.h"
#include "base/Clock.h"
#include "base/Errors.h"
#include "engine/core/Log.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/live_match/ContactHaptics.h"

namespace presentation {

using app::AppDestination;
using app::ProfileData;
using app::ProfileLoadStatus;

MatchSessionController::MatchSessionController()
    : StagePresentation(GraphicsTier::PhonePlayer()), ResolvePresentationKit(app::KitCatalog::ResolvePresentation) {}
MatchSessionController::~MatchSessionController() = default;

void MatchSessionController::Initialize(std::unique_ptr<app::ProfileRepository> repository) {
    // Both checks stand before the move, so a refused call leaves the controller as it was.
    if (_repository) throw base::InvalidOperationError("Session controller is already initialized.");
    if (!repository) throw base::ArgumentNullError("repository");
    _repository = std::move(repository);
    _loadStatus = _repository->Load();
    _ready = _loadStatus != ProfileLoadStatus::RecoveryRequired && _loadStatus != ProfileLoadStatus::UnsupportedVersion;
    // With RecoveryRequired or UnsupportedVersion the start ends here: no settings are bound, and
    // with _ready false Save, Remember and Navigate do nothing.
    if (!_ready) return Fail(_repository->LastError());

    // Has to precede Boot, which should route by the profile as it is after the old match was
    // given up.
    if (Profile().HasCheckpoint) Remember(app::ProfileLifecycle::AbandonMatchForgettingProgress);
    _destination = app::AppRouting::Boot(Profile());
    BindSettings();
    ApplyPreferences();
    SettleRewards();
}

void MatchSessionController::BindSettings() {
    _settings = GameSettings::Bind(
        [this] {
            // The returned pointer points at Preferences but shares ownership of the whole
            // snapshot, so the preferences stay valid while a reader holds them, even after a
            // newer snapshot.
            const auto profile = _repository->Snapshot();
            return std::shared_ptr<const app::PlayerPreferences>(profile, &profile->Preferences);
        },
        [this](const GameSettings::Edit& edit) {
            return Save([&edit](ProfileData& profile) { edit(profile.Preferences); }, [this] { ApplyPreferences(); });
        });
    // Hooked up before the import below, whose Remember raises ProfileCommitted and so refreshes
    // the settings at once.
    ProfileCommitted.Add(GameSettings::Refresh).Forever();
    // What a start finds in the profile is on the disk.
    if (Profile().Preferences.LegacySettingsImported)
        GameSettings::ForgetLegacy();
    else
        Remember([](ProfileData& profile) { GameSettings::ImportLegacy(profile.Preferences); });
}

void MatchSessionController::SettleRewards() {
    const ProfileData& profile = Profile();
    const bool claimed = std::ranges::any_of(profile.RewardClaims, [](const app::RewardClaimData& claim) {
        return claim.State == app::RewardClaimState::InFlight;
    });
    // Without a claim in flight or a started bag the profile is left untouched; screens are
    // notified either way.
    if (claimed || std::ranges::any_of(profile.Bags, &app::BagData::Started))
        Remember([this](ProfileData& changed) {
            _progression.InterruptRewardClaims(changed);
            app::BagRules::Touch(changed, base::Clock::Current().UtcTicks());
        });
    Notify();
}

// ---- Screens

void MatchSessionController::Fail(const std::string& error) {
    _error = error;
    // The screen tells the player in his language, and less.
    if (!_ready || SaveBlocked()) engine::Log::Warning("Brimvale: the club's files: " + error);
    Changed.Raise();
}

void MatchSessionController::Navigate(AppDestination destination) {
    // Clears the last error on the way, so a caller that wants to show one has to call Fail
    // afterwards.
    if (!Idle()) return;
    _error.clear();
    _destination = Profile().HasPendingResult ? AppDestination::Results : destination;
    Changed.Raise();
}

void MatchSessionController::ShowHome() {
    DisposeRunner();
    _destination = AppDestination::Home;
    Changed.Raise();
}

void MatchSessionController::ApplyPreferences() {
    if (!_ready) return;
    GameSettings::Refresh();
    ContactHaptics::PushToDevice();
    // A match already on court is told directly, since the setting can change while it runs.
    if (_runner) _runner->ApplyReducedMotion(GameSettings::Current().ReducedMotion);
}

bool MatchSessionController::Preparing() const { return _runner && !_runner->PresentationReady(); }

void MatchSessionController::CoverMatch() {
    if (!Hud()) return;
    Hud()->SuspendInteraction();
    Hud()->SetApplicationOverlayOpen(true);
}

// ---- Its life

void MatchSessionController::OnLateTick() {
    // The match does not advance any more once its picture stands still.
    if (_stage.IsDecided() && _runner) CompleteResultTransition();
}

void MatchSessionController::OnDestroyed() {
    // What waits for another try gets its last one. The next start may read the save that could not be read.
    std::string error;
    if (SaveBlocked() && !_repository->MayBeBehind()) _repository->RetryPendingWrite(error);
    // Follows the retry because SaveResult does nothing while a write waits. A retry that worked
    // lets a result still held in _unsavedResult reach the profile.
    SaveResult();
    if (_settings) GameSettings::Unbind(*_settings);
    DisposeRunner();
    Changed = {};
    BeforeMatch = {};
    ProfileCommitted = {};
}

} // namespace presentation
