#pragma once

#include <optional>

#include "presentation/hud/input/ChoiceChips.h"
#include "presentation/hud/input/ServeControls.h"
#include "presentation/hud/input/SpikeControls.h"
#include "presentation/hud/input/Swipe.h"
#include "presentation/hud/rules/TapRules.h"

namespace presentation {

/// Decides what a finger on the court is about when it goes down, and what it said when it is lifted.
class GestureReader {
public:
    /// Real seconds for which a set, and a reception tap, wait for their prompts.
    static constexpr float SetSelectionBufferSeconds = 1.2f;
    static constexpr float ReceiveTapBufferSeconds = 0.35f;

    GestureReader(HudState& state, ServeControls& serve, SpikeControls& spike, ChoiceChips& choices)
        : _state(state), _serve(serve), _spike(spike), _choices(choices) {}

    /// A press on the court, while input is open and no gesture is in progress.
    void BeginPointer(const Press& press);
    /// `BeginPointer` without regard to receptions and the control style. Does nothing where there is nothing to
    /// answer.
    void BeginGesture(const Press& press);
    /// Acts on the gesture in progress, and ends it.
    void ReleaseGesture();
    /// The options of a set that was swiped ahead have come.
    void PlayPrimedSet(Gesture swipe);
    /// Each frame, after the fingers: hitters run on while one lies still.
    void FollowLanes();
    /// Each frame: a finger that stays down through the contact receives all the same.
    void CommitHeldReceptionTap();

private:
    void Start(GestureKind kind, const Press& press);
    std::optional<GestureKind> KindToBegin() const;
    void AnswerNothing();

    void ReleaseReception(const Gesture& gesture, const Swipe& swipe);
    void ReleaseFirstBall(const Gesture& gesture, const Swipe& swipe);
    void ReleasePrimedSet(const Gesture& gesture);
    void ReleaseSet(const Gesture& gesture);
    void ReleaseBlock(const Gesture& gesture);
    void ReleaseServe(const Swipe& swipe);
    void ReleaseAttack(const Gesture& gesture, const Swipe& swipe);
    void TapSet(const Gesture& gesture);
    void TapAttack(const Gesture& gesture);

    /// None behind the camera.
    std::optional<PlayerTap::BodyOnScreen> BodyOf(gameplay::AthleteId athlete) const;
    /// On one of the user's athletes, as he is drawn now.
    bool IsOnBody(gameplay::AthleteId athlete, engine::Vec2 gui) const;
    /// On whoever attacks, or can be set.
    bool IsOnHitter(engine::Vec2 gui) const;
    bool IsNearHitter(engine::Vec2 gui) const;
    /// Of the nearest within a finger's reach.
    std::optional<int> TappedHitterLane(engine::Vec2 gui) const;
    std::optional<int> TappedThreatLane(engine::Vec2 gui) const;
    /// Whom, or which cart, the open sets or threats have in a lane of the screen, in GUI pixels.
    std::optional<engine::Vec2> SeenInLane(int lane) const;
    GestureRules::LaneSights SightsFrom(const Gesture& gesture) const;
    std::optional<int> ClosestSetLane() const;

    HudState& _state;
    ServeControls& _serve;
    SpikeControls& _spike;
    ChoiceChips& _choices;
    RealMoment _waitCueUntil;
    RealMoment _setTapped;
};

} // namespace presentation
