#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "app/profile/ProfileData.h"
#include "app/profile/matches/SessionSummary.h"
#include "app/profile/rewards/ProgressionService.h"
#include "app/profile/save/ProfileRepository.h"
#include "base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/match/session/MatchStage.h"
#include "presentation/services/GameSettings.h"
#include "presentation/venues/boards/HallArt.h"

namespace presentation {

/// Owns the profile and the match that is being played. It starts matches of every kind, saves each point and every
/// other change of the profile, and turns a finished match into a result. What cannot be done now does nothing.
///
/// A change whose write failed waits for `RetrySave`; until then nearly everything else is refused.
class MatchSessionController final : public engine::Component, public gameplay::IMatchEventSink {
public:
    using Mutation = app::ProfileRepository::Mutation;
    using Continuation = std::function<void()>;
    using Ready = std::function<void(bool)>;

    MatchSessionController();
    ~MatchSessionController() override;

    /// Loads the profile. Once only; raises `InvalidOperationError` the second time.
    void Initialize(std::unique_ptr<app::ProfileRepository> repository);

    // ---- What screens show

    /// After every change of what follows here.
    base::Event<> Changed;
    /// A match is about to get its runner.
    base::Event<> BeforeMatch;
    /// After every change of the profile but a match's result.
    base::Event<> ProfileCommitted;

    app::ProfileRepository* Repository() const { return _repository.get(); }
    /// Null between matches.
    MatchRunner* Runner() const { return _runner; }
    app::AppDestination Destination() const { return _destination; }
    app::ProfileLoadStatus LoadStatus() const { return _loadStatus; }
    /// There is a profile to play with.
    bool IsReady() const { return _ready; }
    bool Paused() const { return _stage.IsCovered(); }
    /// The last failure, for the player to read; empty when there is none.
    const std::string& Error() const { return _error; }
    /// The match is being built.
    bool Preparing() const;
    /// A write has failed and waits for `RetrySave`.
    bool SaveBlocked() const { return _repository && _repository->HasPendingWrite(); }
    /// The match began at a saved point.
    bool RestoredMatch() const { return _restoredMatch; }
    bool WarmUp() const { return _warmUp; }
    bool Practice() const { return _warmUp; }

    // ---- What others set

    /// Build the hall in parts, frame by frame.
    bool StagePresentation;
    /// The kit to play in, for the one that the profile wears.
    std::function<std::string(const std::string&)> ResolvePresentationKit;
    /// Whether a lesson holds the match at this moment.
    std::function<bool()> GuidedHoldActive;

    // ---- Screens

    void Notify() { Changed.Raise(); }
    void Fail(const std::string& error);
    /// To the results instead while there are any to be seen.
    void Navigate(app::AppDestination destination);
    void ApplyPreferences();

    // ---- Saving (MatchSessionSaving.cpp)

    /// Changes the profile, then calls `then`: at once, or after the retry that wrote the change. False when it was
    /// refused or is not written yet.
    bool Save(const Mutation& mutation, Continuation then = {});
    void RetrySave();
    /// The same for what a later start would do anew anyway: it reaches the disk with the next save. Whoever only looks
    /// at his club so leaves it as it was.
    bool Remember(const Mutation& mutation);
    /// Nothing is saved or started any more: another session takes this one's place.
    void Close() { _ready = false; }
    static void StorePoint(app::ProfileData& profile, std::int32_t rallyId, const std::string& json);
    /// Saves the start of the present point unless that was done before.
    void PersistPoint(Continuation then = {});
    /// For the runner, after it moved the match.
    void AfterAdvance();

    // ---- Starting (MatchSessionStarts.cpp)

    bool CanStart() const;
    void StartCareer(std::string_view fixtureId);
    void StartExhibition(const std::string& opponent, app::MatchDifficulty difficulty);
    void StartTraining();
    /// Draws a rival; `onReady` hears true once the draw is saved.
    void PrepareQuickMatch(Ready onReady);
    void StartPreparedQuickMatch();
    /// From the results of a match to the draw for the next one.
    void NextQuickMatch(Ready onReady);
    bool StartWarmUp();
    /// Leaves the tutorial or warm-up that is on, if any.
    void SkipTraining();
    /// These hints need not be shown any more.
    static void MarkMovesKnown(app::ProfileData& profile, std::span<const std::string_view> moves);
    /// Goes on at the saved point (MatchSessionResume.cpp).
    void ResumeCheckpoint();

    // ---- The end (MatchSessionEnd.cpp)

    void Publish(const gameplay::MatchEventPtr& event) override;
    void AcknowledgeResult(app::AppDestination destination, Continuation then = {});
    /// The same exhibition once more.
    void RematchResult();

    // ---- Pause and exit (MatchSessionPause.cpp)

    void Pause();
    /// Stops the match's clock before this returns.
    static void PauseAtCurrentTime(gameplay::MatchSimulation& simulation);
    void Resume();
    /// Either the saved point stays for later, or the match is given up. Without a runner, gives up a saved match.
    void ExitMatch(bool keepCheckpoint);

    /// For the hall. Pictures that do not exist are left out.
    static CrestArt ClubCrestArt(const app::ProfileData& profile);
    static CrestArt RivalCrestArt(const std::string& opponentId);

protected:
    void OnLateTick() override;
    void OnDestroyed() override;

private:
    static constexpr float ResumeCountdownSeconds = 0.5f;

    struct FinishedMatch {
        app::MatchResultData Result;
        std::string Day;
    };

    bool Idle() const { return _ready && !SaveBlocked() && !_runner; }
    const app::ProfileData& Profile() const { return *_repository->Snapshot(); }
    gameplay::MatchSimulation* Simulation() const { return _runner ? _runner->Simulation() : nullptr; }
    /// Null while no match is drawn.
    MatchHud* Hud() const { return _runner ? _runner->Hud() : nullptr; }
    /// From the last rally until the player has left the results.
    bool HasResult() const { return _stage.IsDecided() || Profile().HasPendingResult; }
    /// Takes the match out of the player's hands, under a panel of the application.
    void CoverMatch();
    void ShowHome();

    void BindSettings();
    /// Claims and bags that were under way when the game ended.
    void SettleRewards();
    void HoldAfterFailedSave();
    static void EnqueuePause(gameplay::MatchSimulation& simulation, double realTimestamp);

    void StartSession(app::AppMatchMode mode, const std::string& fixture, const std::string& opponent,
                      app::MatchDifficulty difficulty, std::optional<std::int64_t> seed = {});

    // Attaching (MatchSessionAttach.cpp)
    void Attach(const app::MatchSessionData& session, MatchRunner::Match simulation, bool restored);
    void DressHall(MatchRunner& runner) const;
    void Configure(MatchRunner& runner, MatchRunner::Match simulation);
    void CompleteAttach(const MatchRunner* runner);
    void FailAttach(const MatchRunner* runner, const std::exception_ptr& error);
    void DisposeRunner();

    static MatchRunner::Match RestorePoint(const app::ProfileData& profile);

    void SaveResult();
    void EndMatchPicture();
    void CompleteResultTransition();

    std::unique_ptr<app::ProfileRepository> _repository;
    app::ProgressionService _progression;
    std::optional<GameSettings::Binding> _settings;
    engine::Ref<MatchRunner> _runner;
    app::AppDestination _destination = app::AppDestination::Home;
    app::ProfileLoadStatus _loadStatus = app::ProfileLoadStatus::NewProfile;
    std::string _error;
    bool _ready = false;
    bool _restoredMatch = false;
    bool _warmUp = false;

    MatchStage _stage;
    /// Of the running or the last match.
    app::MatchSessionData _session;
    std::optional<app::SessionSummary> _summary;
    /// From the last rally until it is written. Another write that waits keeps it here.
    std::optional<FinishedMatch> _unsavedResult;

    /// What follows the write that waits. A matter of its own: a write can wait without any match, too.
    Continuation _afterSave;
    /// The runner's `AdvanceBlocked` before a failed write blocked it.
    std::optional<bool> _advanceBlockedBeforeSave;
    std::int32_t _committedPointRally = 0;
    /// A point that could not be saved and never will be.
    std::optional<std::int32_t> _refusedPointRally;

    bool _pausedInHold = false;
    bool _countdownAfterPreparation = false;
    base::Subscription _listening;
};

} // namespace presentation
