#pragma once

#include <optional>

#include "engine/platform/Input.h"
#include "presentation/hud/input/GestureReader.h"
#include "presentation/hud/panels/ChipBand.h"

namespace presentation {

/// Reads the fingers of a frame, and the mouse as one more of them, and hands each to the chip or gesture that it
/// belongs to. Knows of chips and buttons what the last GUI pass left.
class TouchIntake {
public:
    TouchIntake(HudState& state, ServeControls& serve, SpikeControls& spike, ChipBand& band, GestureReader& gestures)
        : _state(state), _serve(serve), _spike(spike), _band(band), _gestures(gestures) {}

    /// Once a frame, while the match runs.
    void Read();
    /// In its place, while the match is paused.
    void Ignore();
    /// A gesture may begin at that GUI point.
    bool IsGameplayPoint(engine::Vec2 point) const;

private:
    void FollowScreen();
    bool GestureIsStale() const;
    void ReadMouse();
    void Handle(int pointer, engine::TouchPhase phase, engine::Vec2 point);
    void Down(const Press& press);
    bool TapToSkipReplay(const Press& press);
    void Move(int pointer, engine::Vec2 point, bool lifted);
    void Lift(int pointer, engine::Vec2 point);
    /// Lets go of fingers that are no longer there, also of those that the system took away.
    void DropLostPointers();
    /// A finger that leaves its chip swipes, and one that comes back presses it after all.
    void FollowOnChip(engine::Vec2 point, bool lifted);
    bool IsOffChip(engine::Vec2 point, bool lifted) const;
    void ForgetChip();

    HudState& _state;
    ServeControls& _serve;
    SpikeControls& _spike;
    ChipBand& _band;
    GestureReader& _gestures;
    engine::Vec2 _screen;
    engine::Rect _safeArea;
    /// By a replay, or by what was there before the match.
    bool _isCovered = true;
    /// A touch screen may report its touches as mouse presses too.
    RealMoment _mouseIgnoredUntil;
};

} // namespace presentation
