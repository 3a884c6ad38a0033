#pragma once

#include <functional>
#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/hud/rules/MatchFinishBeat.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class LiveMatch;

/// Plays the beat between a match's last rally and its results: the sting, the camera's look at the hero, confetti.
class MatchFinishDirector final : public engine::Component, public gameplay::IMatchEventSink {
public:
    static MatchFinishDirector& Create(engine::Node& root, gameplay::MatchSimulation& match);
    explicit MatchFinishDirector(gameplay::MatchSimulation& match) : _match(match) {}

    /// While set, it is told whether the user won, and plays the sting in the court's place.
    static std::function<void(bool)>& StingRequested();
    /// At chest height.
    static engine::Vec3 HalfCentre(gameplay::TeamSide side);
    static engine::Color Ink(gameplay::TeamSide side);

    /// The match is decided.
    bool Armed() const { return _beat.Armed(); }
    bool Holding() const { return _beat.Running(); }
    bool Finished() const;
    bool UserWon() const { return _beat.UserWon(); }
    gameplay::TeamSide Winner() const { return _winner; }
    bool StingPlayed() const { return _stingPlayed; }

    void Skip() { _beat.Skip(); }
    /// Once, and not before the match is decided.
    void PlaySting();
    void Publish(const gameplay::MatchEventPtr& event) override;

protected:
    void OnCreated() override;

private:
    void BeginFinish();

    gameplay::MatchSimulation& _match;
    LiveMatch* _runner = nullptr;
    MatchFinishBeat _beat;
    /// Where the last serve, spike or block was made.
    std::optional<engine::Vec3> _hero;
    gameplay::TeamSide _winner{};
    bool _stingPlayed = false;
    base::Subscription _listening;
};

} // namespace presentation
