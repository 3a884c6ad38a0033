#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/ball_and_cameras/replays/ReplayBars.h"
#include "presentation/ball_and_cameras/replays/ReplayCast.h"
#include "presentation/ball_and_cameras/replays/ReplayPlayer.h"
#include "presentation/ball_and_cameras/replays/ReplayRecorder.h"
#include "presentation/ball_and_cameras/replays/ReplaySchedule.h"

namespace presentation {

class LiveMatch;

/// Shows points again, in slow motion and from their own angles, while the teams get ready for the next one. The match
/// itself goes on and is never touched.
class HighlightDirector final : public engine::Component, public gameplay::IMatchEventSink {
public:
    /// After everybody who places cameras and bodies.
    static constexpr int LateOrder = 100;

    /// Athletes and ball are looked for below `hall`. The match must outlive the node.
    static HighlightDirector& Create(engine::Node& hall, gameplay::MatchSimulation& match);

    /// `owner` is the node to which the director is about to be added.
    HighlightDirector(engine::Node& owner, engine::Node& hall, gameplay::MatchSimulation& match);

    /// Neither records nor shows anything.
    bool Suppressed = false;
    /// The player wants replays.
    static bool Enabled();

    /// Gets ready to record.
    void Prewarm();
    void Publish(const gameplay::MatchEventPtr& event) override;
    /// Seconds that the pause after this point has to be longer. Asked before `Publish` hears of it.
    float RoomFor(const gameplay::RallyEndedEvent& ended);
    /// Puts everybody back to where the match has him. Before the match moves them on, every frame.
    void ShowLive() { _cast.ShowLive(); }

    bool Playing() const { return _playing; }
    /// Ends the replay on the screen, and drops one that is due.
    void Stop();
    /// The player has seen enough. False when there is nothing to skip.
    bool Skip();

    // For tools and tests.
    int Replays() const { return _replays; }
    int Skipped() const { return _skipped; }
    int SavesShown() const { return _savesShown; }
    /// Replays that the next point has ended.
    int CutShort() const { return _cutShort; }
    const ReplayRecorder& Recorder() const { return _recorder; }
    const ReplayPlayer& Player() const { return _player; }
    const ReplaySchedule& Schedule() const { return _schedule; }

protected:
    void OnCreated() override;
    void OnLateTick() override;
    void OnGui() override;
    void OnPaused(bool paused) override;
    void OnDisabled() override { Stop(); }

private:
    bool CanRecord() const;
    bool IsPresented() const;
    void ClearRecording();
    bool IsDue() const;

    void Begin();
    bool BeginSave();
    bool BeginFinish();
    void Play();
    void GoOn();

    gameplay::MatchSimulation& _match;
    engine::Ref<LiveMatch> _runner;
    ReplayCast _cast;
    ReplayRecorder _recorder;
    ReplaySchedule _schedule;
    ReplayPlayer _player;
    ReplayBars _bars;
    base::Subscription _listening;

    /// The replay that is due, or on the screen.
    std::optional<PlannedReplay> _plan;
    bool _playing = false;
    /// Up to where the save before the finish was shown; match time.
    std::optional<float> _shownUntil;
    int _replays = 0;
    int _skipped = 0;
    int _savesShown = 0;
    int _cutShort = 0;
};

} // namespace presentation
