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

#include "engine/Component.h"
#include "engine/Node.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {
class GameplayClock;
class MatchSimulation;
class PlaytestMetrics;
} // namespace gameplay

namespace presentation {

class AthletePresenter;
class CourtAudio;
class ImpactAccents;
class ImpactFeedback;
class PortraitCameraRig;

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
class MatchRunner final : public engine::Component, public gameplay::IMatchEventSink {
public:
    using Match = std::unique_ptr<gameplay::MatchSimulation>;

    explicit MatchRunner(RunnerSettings settings);
    MatchRunner();
    ~MatchRunner() override;

    /// How many runners there are, and how many of them draw a match.
    static int Live();
    static int Drawn();

    // ---- A match of the application

    /// Builds everything before it returns.
    void Configure(Match simulation, bool useReducedMotion, std::string equippedKit, std::string equippedShoe,
                   bool womensTeams);
    /// Builds a part each frame, then calls `ready`; or `failed`, when a part or `ready` raised an error.
    void ConfigureStaged(Match simulation, bool useReducedMotion, std::string equippedKit, std::string equippedShoe,
                         bool womensTeams, std::function<void()> ready, std::function<void(std::exception_ptr)> failed);
    /// Clears everything away, for good.
    void DisposeSession();
    bool ApplicationOwned() const { return _applicationOwned; }

    /// While set, the match stands still; the time is not made up for.
    bool AdvanceBlocked = false;
    /// Speed of the display's power bars.
    float PowerFillSpeed = 1.0f;
    /// The player asks for a pause.
    std::function<void()> PauseRequested;
    /// After each advance of the match. May block or end it.
    std::function<void()> Advanced;
    /// The last part of a staged build waits until it answers true.
    std::function<bool()> PreparationExitReady;

    // ---- The match

    /// Null while there is none.
    gameplay::MatchSimulation* Simulation() const { return _simulation.get(); }
    gameplay::PlaytestMetrics* Metrics() const { return _metrics.get(); }
    /// Everything stands and is drawn.
    bool PresentationReady() const { return _presentationReady; }
    bool ReducedMotion() const { return _settings.ReducedMotion; }
    void ApplyReducedMotion(bool reduced);
    /// The real moment with which to stamp a command that the user gives now.
    double InputTimestamp() const;
    /// Real seconds by which a frame may move the match, so that the clock need not stall.
    static float FrameDelta(float real, const gameplay::GameplayClock& clock);
    void Publish(const gameplay::MatchEventPtr& event) override;

    // ---- What was built for it. Null or empty until then

    std::span<AthletePresenter* const> Athletes() const { return _athletes; }
    PortraitCameraRig* CameraRig() const { return _cameraRig; }
    CourtAudio* Audio() const { return _audio; }
    ImpactFeedback* Feedback() const { return _feedback; }
    ImpactAccents* Accents() const { return _accents; }
    /// A replay is on the screen. There are none yet.
    bool ReplayPlaying() const { return false; }
    /// Athletes that were missing in the picture during play and have been brought back.
    int BodiesRecovered() const { return _bodiesRecovered; }

    // ---- What the hall says about the clubs

    void ShowCompetition(std::string competition, std::string round);
    void ShowClubName(std::string name);
    /// The user's club name for his side, else the roster's.
    std::string TeamName(gameplay::TeamSide side) const;
    void ApplyCosmeticKit(std::string kit);

    // ---- Matches of its own. Does nothing in the application

    /// Raises `InvalidOperationError` in the application.
    void StartMatch();
    void Rematch();
    /// Once the match is over.
    void ChooseOpponent();
    bool ChoosingOpponent() const { return _choosingOpponent; }
    const std::vector<gameplay::OpponentProfile>& Opponents() const { return _opponents; }
    const std::string& SelectedOpponentId() const { return _selectedOpponentId; }
    /// One of `Opponents`, while the choice is open.
    void SelectOpponent(std::string_view id);
    void PlaySelectedOpponent();
    /// The next one of the catalogue, once the match is over.
    void NextOpponent();
    std::string NextOpponentName() const;

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnTick() override;
    void OnDestroyed() override;
    void OnPaused(bool paused) override;

private:
    Match _simulation;
    std::unique_ptr<gameplay::PlaytestMetrics> _metrics;
    RunnerSettings _settings;
    std::vector<AthletePresenter*> _athletes;
    engine::Ref<PortraitCameraRig> _cameraRig;
    CourtAudio* _audio = nullptr;
    ImpactFeedback* _feedback = nullptr;
    ImpactAccents* _accents = nullptr;
    std::vector<gameplay::OpponentProfile> _opponents;
    std::string _selectedOpponentId = "local_club";
    bool _choosingOpponent = false;
    bool _applicationOwned = false;
    bool _presentationReady = false;
    int _bodiesRecovered = 0;
};

} // namespace presentation
