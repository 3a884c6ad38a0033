#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamSide.h"

namespace engine {
struct Bounds;
} // namespace engine

namespace gameplay {
class MatchSimulation;
class PlaytestMetrics;
} // namespace gameplay

namespace presentation {

class AthletePresenter;
class BallStaging;
class CourtAudio;
class CourtMarkers;
class ImpactAccents;
class ImpactFeedback;
class MatchFinishDirector;
class PortraitCameraRig;

/// A match on the screen, as those see it who draw a part of it or let the player work it. `MatchRunner` drives it.
class LiveMatch : public engine::Component {
public:
    /// How many matches are drawn.
    static int Drawn() { return drawn; }

    /// Speed of the display's power bars.
    float PowerFillSpeed = 1.0f;
    /// The player asks for a pause.
    std::function<void()> PauseRequested;

    /// Null while there is none.
    virtual gameplay::MatchSimulation* Simulation() const = 0;
    virtual gameplay::PlaytestMetrics* Metrics() const = 0;
    /// Everything stands and is drawn.
    virtual bool PresentationReady() const = 0;
    virtual bool ReducedMotion() const = 0;
    /// The real moment with which to stamp a command that the user gives now.
    virtual double InputTimestamp() const = 0;
    /// The user's club name for his side, else the roster's. Only with a match.
    virtual const std::string& TeamName(gameplay::TeamSide side) const = 0;
    /// A replay is on the screen.
    virtual bool ReplayPlaying() const = 0;
    /// Ends it; false when there is none.
    virtual bool SkipReplay() = 0;
    /// Ends it, or lets go of one that is due.
    virtual void DropReplay() = 0;

    // ---- What was built for it. Null or empty until then

    virtual std::span<AthletePresenter* const> Athletes() const = 0;
    virtual PortraitCameraRig* CameraRig() const = 0;
    /// None in a warm-up.
    virtual BallStaging* Staging() const = 0;
    virtual CourtMarkers* Markers() const = 0;
    virtual MatchFinishDirector* Finish() const = 0;
    virtual CourtAudio* Audio() const = 0;
    virtual ImpactFeedback* Feedback() const = 0;
    virtual ImpactAccents* Accents() const = 0;
    /// In the world.
    virtual std::optional<engine::Bounds> ScoreboardBounds() const = 0;
    /// The middle of the ball as it is drawn; none while it is not seen.
    virtual std::optional<engine::Vec3> DrawnBall() const = 0;

    // ---- Matches outside the application, which begins and ends its own

    virtual bool ApplicationOwned() const = 0;
    virtual void Rematch() = 0;
    /// Once the match is over.
    virtual void ChooseOpponent() = 0;
    virtual bool ChoosingOpponent() const = 0;
    virtual const std::vector<gameplay::OpponentProfile>& Opponents() const = 0;
    virtual const std::string& SelectedOpponentId() const = 0;
    /// One of `Opponents`, while the choice is open.
    virtual void SelectOpponent(std::string_view id) = 0;
    virtual void PlaySelectedOpponent() = 0;

protected:
    static inline int drawn = 0;
};

} // namespace presentation
