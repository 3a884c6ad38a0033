#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/ball_and_cameras/cameras/ICameraUser.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class HudControls;
class HudFrame;
class LessonDisplay;
class LiveMatch;

/// The display over a running match, and the only source of the user's commands in it. Until it is bound to a match,
/// it does nothing.
class MatchHud final : public engine::Component, public gameplay::IMatchEventSink, public ICameraUser {
public:
    /// Begins afresh. Takes no finger that is down already.
    void Bind(LiveMatch& runner, gameplay::MatchSimulation& match);
    void Unbind();
    // Only while bound.
    HudControls& Controls() const;
    HudFrame& Frame() const;
    /// Hints and the warm-up; null while not bound.
    LessonDisplay* Lessons() const;

    /// Says something in the player's language; other cues keep away for `hold` seconds.
    void Announce(std::string words, float hold);
    /// Drops what the fingers are doing, and takes no press before all are up. Ends the countdown.
    void SuspendInteraction();
    /// Something of the application covers the match: nothing is drawn or read.
    void SetApplicationOverlayOpen(bool open);
    /// Uncovers the match, and lets it go on after so many real seconds.
    void ShowResumeCountdown(float seconds);
    /// Uncovers a match that a lesson holds.
    void BeginGuidedHold();

    void Publish(const gameplay::MatchEventPtr& event) override;
    bool NeedsStableCamera() const override;
    bool IsDragging() const override;
    void CancelCameraCaptures() override;

protected:
    void OnTick() override;
    void OnLateTick() override;
    void OnGui() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    struct Bound;

    /// Shared with a GUI pass, in which a button may start the next match.
    std::shared_ptr<Bound> _bound;
    base::Subscription _listening;
};

} // namespace presentation
