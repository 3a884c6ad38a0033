#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/venues/arena/ArenaLighting.h"
#include "presentation/venues/boards/HallArt.h"
#include "presentation/venues/gym/LocalLook.h"

namespace gameplay {
class Athlete;
class GameplayClock;
} // namespace gameplay

namespace presentation {

class BallPresenter;
class CourtsidePresenter;
class FanSectionPresenter;
class GrayboxCourtBuilder;
class HighlightDirector;
class MatchHud;
class WarmUpProps;

/// How a runner draws its matches, and what it plays when it stands in a scene by itself.
struct RunnerSettings {
    bool ReducedMotion = false;
    bool ConnectedPlayerRig = true;
    /// Of the user's team.
    std::string EquippedKitId = "harbor";
    std::string EquippedShoeId = "court";
    /// Of both teams.
    bool WomensTeams = false;

    std::uint64_t Seed = 1;
    std::string OpponentProfileId = "local_club";
    /// Otherwise the computer plays for the user too.
    bool UserControlled = true;
    bool DecisionSlowdown = true;
    bool QuickUnlocked = true;
    bool RelaxedTiming = false;
    bool ManualReception = true;
};

/// Owns a match while it is played: drives it by real time, and builds, draws and clears away the hall with everybody
/// in it. The application hands it a match with `Configure` or `ConfigureStaged`. Without one it plays by itself, one
/// match after another.
class MatchRunner final : public LiveMatch, public gameplay::IMatchEventSink {
public:
    using Match = std::unique_ptr<gameplay::MatchSimulation>;

    explicit MatchRunner(RunnerSettings settings);
    MatchRunner();
    ~MatchRunner() override;

    /// How many runners there are.
    static int Live();

    // ---- A match of the application

    /// Builds everything before it returns.
    void Configure(Match simulation, bool useReducedMotion, std::string equippedKit, std::string equippedShoe,
                   bool womensTeams);
    /// Builds a part each frame, then calls `ready`; or `failed`, when a part or `ready` raised an error.
    void ConfigureStaged(Match simulation, bool useReducedMotion, std::string equippedKit, std::string equippedShoe,
                         bool womensTeams, std::function<void()> ready, std::function<void(std::exception_ptr)> failed);
    /// Clears everything away, for good.
    void DisposeSession();
    bool ApplicationOwned() const override { return _applicationOwned; }

    /// While set, the match stands still; the time is not made up for.
    bool AdvanceBlocked = false;
    /// After each advance of the match. May block or end it.
    std::function<void()> Advanced;
    /// The last part of a staged build waits until it answers true.
    std::function<bool()> PreparationExitReady;
    /// The light in the club's gym; without it, the match decides.
    std::optional<LocalLook::Mood> Gym;

    // ---- The match

    gameplay::MatchSimulation* Simulation() const override { return _simulation.get(); }
    gameplay::PlaytestMetrics* Metrics() const override { return _metrics.get(); }
    bool PresentationReady() const override { return _presentationReady; }
    bool ReducedMotion() const override { return _settings.ReducedMotion; }
    void ApplyReducedMotion(bool reduced);
    double InputTimestamp() const override;
    const std::string& TeamName(gameplay::TeamSide side) const override;
    bool ReplayPlaying() const override;
    bool SkipReplay() override;
    void DropReplay() override;
    /// Real seconds by which a frame may move the match, so that the clock need not stall.
    static float FrameDelta(float real, const gameplay::GameplayClock& clock);
    void Publish(const gameplay::MatchEventPtr& event) override;

    // ---- What was built for it. Null or empty until then

    std::span<AthletePresenter* const> Athletes() const override { return _stage.Athletes; }
    PortraitCameraRig* CameraRig() const override { return _cameraRig; }
    MatchHud* Hud() const;
    BallStaging* Staging() const override { return _stage.Staging; }
    CourtMarkers* Markers() const override { return _stage.Markers; }
    MatchFinishDirector* Finish() const override { return _stage.Finish; }
    CourtAudio* Audio() const override { return _stage.Audio; }
    ImpactFeedback* Feedback() const override { return _stage.Feedback; }
    ImpactAccents* Accents() const override { return _stage.Accents; }
    HighlightDirector* Highlights() const { return _stage.Highlights; }
    /// Only in a warm-up.
    WarmUpProps* Props() const { return _stage.Props; }
    std::optional<engine::Bounds> ScoreboardBounds() const override;
    std::optional<engine::Vec3> DrawnBall() const override;
    /// Athletes that were missing in the picture during play and have been brought back.
    int BodiesRecovered() const { return _bodiesRecovered; }

    // ---- What the hall says about the clubs

    void ShowCompetition(std::string competition, std::string round);
    void ShowLeague(std::optional<LeagueArt> league);
    void ShowClubName(std::string name);
    void ShowCrests(CrestArt user, CrestArt rival);
    /// Dresses the user's team.
    void ApplyCosmeticKit(std::string kit);

    // ---- Matches of its own. Does nothing in the application

    /// Raises `InvalidOperationError` in the application.
    void StartMatch();
    void Rematch() override;
    void ChooseOpponent() override;
    bool ChoosingOpponent() const override { return _choosingOpponent; }
    const std::vector<gameplay::OpponentProfile>& Opponents() const override { return _opponents; }
    const std::string& SelectedOpponentId() const override { return _selectedOpponentId; }
    void SelectOpponent(std::string_view id) override;
    void PlaySelectedOpponent() override;
    /// The next one of the catalogue, once the match is over.
    void NextOpponent();
    const std::string& NextOpponentName() const;
    /// Leaves the 40 files of statistics in a folder whose names sort last.
    static void PrunePlaytests(const std::string& archive);

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnTick() override;
    void OnDestroyed() override;
    void OnPaused(bool paused) override;
    void OnFocus(bool focused) override;

private:
    /// All that was built for the match, below the node "Court".
    struct Stage {
        std::unique_ptr<GrayboxCourtBuilder> Court;
        /// The near team first.
        std::vector<AthletePresenter*> Athletes;
        BallPresenter* Ball = nullptr;
        BallStaging* Staging = nullptr;
        CourtsidePresenter* Courtside = nullptr;
        FanSectionPresenter* Fans = nullptr;
        CourtAudio* Audio = nullptr;
        ImpactFeedback* Feedback = nullptr;
        ImpactAccents* Accents = nullptr;
        HighlightDirector* Highlights = nullptr;
        CourtMarkers* Markers = nullptr;
        MatchFinishDirector* Finish = nullptr;
        WarmUpProps* Props = nullptr;
        /// On the runner's own node, where it waits for the next match.
        engine::Ref<MatchHud> Hud;
    };
    /// What the hall tells of clubs and competition, also of one that is yet to be built.
    struct Display {
        std::string Competition;
        std::string Round;
        std::optional<LeagueArt> League;
        std::string ClubName;
        std::optional<CrestArt> UserCrest;
        std::optional<CrestArt> RivalCrest;
    };
    struct TeamColors {
        engine::Color Shirt;
        engine::Color Libero;
    };

    /// As the pause button does it, for a player who has left.
    void PauseForAbsence();

    // Each frame (MatchRunner.cpp)
    void Advance();
    void SyncAthletes(float simTime, float alpha, float lag);
    void ReportReadiness();
    void RecoverLateAthletes();
    void RecoverMissingBodies();
    void SyncCourt(float simTime, float lag);
    void ShowBoards();
    bool IsOnCourt(const AthletePresenter& athlete) const;
    float PointRequest() const;
    void SetPresentationReady(bool ready);

    // Building and clearing away (MatchRunnerStages.cpp)
    void Take(Match simulation, bool useReducedMotion, std::string equippedKit, std::string equippedShoe,
              bool womensTeams, bool buildAtOnce);
    void AttachSimulation(Match simulation, bool buildAtOnce);
    void ReleaseSimulation();
    void BuildPresentation();
    engine::Routine Prepare(std::function<void()> ready, std::function<void(std::exception_ptr)> failed);
    /// The whole build, in the parts that a staged one makes frame by frame.
    engine::Routine Stages(bool staged);
    engine::Routine LoadAssets(bool staged);
    engine::Routine AddTeams(engine::Node& root, const TeamColors& opponent);
    engine::Routine AddWatchers(engine::Node& root, const TeamColors& opponent);
    void BuildHall(engine::Node& root);
    void AddAthlete(engine::Node& root, const gameplay::Athlete& athlete, const TeamColors& opponent);
    void AddProps(engine::Node& root);
    void FinishHall(engine::Node& root, int hallParts);
    void SetUpCamera();
    void SetUpLight();
    void OpenMatch(engine::Node& root);
    void ApplyCrests();
    bool DrawnAsOpponent(gameplay::TeamSide side) const;
    TeamColors OpponentColors() const;
    engine::Color ShirtOf(gameplay::TeamSide side, const TeamColors& opponent) const;
    void HoldScreen();
    void ReleaseScreen();
    void RestoreQuality();
    void TearDownPresentation();

    // Matches of its own (MatchRunnerStandalone.cpp)
    void BeginOpponentSelection();
    void PauseAlone();
    const gameplay::OpponentProfile& NextOpponentProfile() const;
    bool IsMatchOver() const;

    Match _simulation;
    std::unique_ptr<gameplay::PlaytestMetrics> _metrics;
    base::Subscription _listening;
    base::Subscription _measuring;
    RunnerSettings _settings;
    Stage _stage;
    Display _display;
    std::vector<gameplay::OpponentProfile> _opponents;
    std::string _selectedOpponentId = "local_club";

    engine::Ref<PortraitCameraRig> _cameraRig;
    /// On a camera that is not ours.
    engine::Ref<PortraitCameraRig> _addedRig;
    engine::Ref<engine::Node> _ownedCamera;
    engine::Ref<engine::Node> _ownedLight;
    engine::Ref<engine::Node> _waitingCamera;
    std::optional<ArenaLighting::HeldQuality> _heldQuality;

    /// The staged build that is under way; 0 for none.
    std::int64_t _preparation = 0;
    /// Real time up to which the match has been driven.
    double _lastFrameTime = 0.0;
    int _readinessTimeouts = 0;
    int _drawnCheck = 0;
    int _bodiesRecovered = 0;
    bool _advancing = false;
    bool _presentationReady = false;
    bool _backgrounded = false;
    bool _choosingOpponent = false;
    bool _applicationOwned = false;
    bool _disposed = false;
};

} // namespace presentation
