/*
 * Routes each pointer of a frame to the chip, hold or gesture that it owns. Read handles the
 * touches, then the mouse, and sends both through Handle to Down, Move and Lift. Ownership is the
 * pointer id stored with each press in the shared HudState, and one finger can own a chip and a
 * gesture together once it has slid off. While WaitsForRelease is set, input is dropped until all
 * pointers are up.
 */
#include "presentation/hud/input/TouchIntake.h"

#include <algorithm>
#include <utility>

#include "engine/platform/DoubleTap.h"
#include "engine/platform/Screen.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

using engine::Input;
using engine::Screen;
using engine::TouchPhase;
using engine::Vec2;

namespace {

constexpr float MouseAfterTouchSeconds = 0.2f;
// In gesture units.
/// A finger on a serve chip swipes from there on.
constexpr float HoldToSwipeLength = 0.06f;
/// On any other, it must also get so far beyond the edge: until then it only slips.
constexpr float ChipSlip = 0.03f;

// A touch can still be listed in the frame in which it ends, so being listed does not mean being
// down.
bool IsDown(const engine::Touch& touch) {
    return touch.Phase != TouchPhase::Ended && touch.Phase != TouchPhase::Cancelled;
}

bool IsDown(int pointer) {
    if (pointer == MousePointer) return Input::MouseHeld();
    return std::ranges::any_of(Input::Touches(),
                               [&](const auto& touch) { return touch.Finger == pointer && IsDown(touch); });
}

bool AnyPointerDown() {
    return Input::MouseHeld() || std::ranges::any_of(Input::Touches(), [](const auto& touch) { return IsDown(touch); });
}

/// `use` is a gesture or a chip.
template <typename Use>
bool BelongsTo(const std::optional<Use>& use, int pointer) {
    return use && use->Down.Pointer == pointer;
}

bool IsFarFrom(const Press& down, Vec2 point) {
    return Vec2::Distance(point, down.Point) >= HoldToSwipeLength * Gesture::Scale();
}

template <typename Use>
void DropIfLost(std::optional<Use>& use) {
    if (use && !IsDown(use->Down.Pointer)) use.reset();
}

std::optional<TouchPhase> TouchPhaseOf(const engine::PointerEvent& event) {
    using Kind = engine::PointerEvent::Kind;
    // Only button 0 counts. A press that the GUI has used is skipped, but its moves and releases
    // still pass, so a gesture can end on top of a button.
    if (event.Button != 0 || (event.Used && event.What == Kind::Down)) return std::nullopt;
    switch (event.What) {
        case Kind::Down:
            return TouchPhase::Began;
        case Kind::Move:
            return TouchPhase::Moved;
        case Kind::Up:
            return TouchPhase::Ended;
        default:
            return std::nullopt;
    }
}

} // namespace

void TouchIntake::Read() {
    FollowScreen();
    // _isCovered starts out true, so the first frame without a replay also counts as an
    // uncovering.
    const bool wasCovered = std::exchange(_isCovered, _state.Runner.ReplayPlaying());
    if (wasCovered && !_isCovered) engine::DoubleTap::NoteGone();
    if (_state.WaitsForRelease) return Ignore();
    if (GestureIsStale()) _state.CancelGesture();

    for (const engine::Touch& touch : Input::Touches()) {
        // Each touch pushes the mouse pause to 0.2 seconds from now, so a mouse press that echoes
        // a finger is not handled a second time.
        _mouseIgnoredUntil = HudState::Now() + MouseAfterTouchSeconds;
        // Touch positions are flipped against the screen height to match GUI points; mouse events
        // are passed on as they come.
        Handle(touch.Finger, touch.Phase, engine::FlippedY(touch.Position, _screen.Y));
    }
    if (HudState::Now() >= _mouseIgnoredUntil) ReadMouse();
    // Must follow the events. An ended touch no longer counts as down, so dropping it sooner would
    // clear its hold before Lift could act on it.
    DropLostPointers();
    _gestures.FollowLanes();
}

void TouchIntake::Ignore() {
    // The countdown shows the court.
    if (_state.Resuming) _isCovered = false;
    _state.DropFingers();
    if (!AnyPointerDown()) _state.WaitsForRelease = false;
}

void TouchIntake::FollowScreen() {
    // Stored press points belong to the old screen or safe area, so a change of either lets go of
    // the fingers.
    if (_screen == Screen::Size() && _safeArea == Screen::SafeArea()) return;
    _screen = Screen::Size();
    _safeArea = Screen::SafeArea();
    _state.DropFingers();
    _band.BeginPass();
}

bool TouchIntake::GestureIsStale() const {
    if (!_state.Drag) return false;
    const Gesture& gesture = *_state.Drag;
    // A pending serve is kept while a serve can still be primed or is already open.
    if (gesture.Is(GestureKind::PendingServe)) return !_state.CanPrimeServe() && !_state.Serve;
    // A gesture whose opportunity has passed is tolerated until OrphanedUntil, and goes only if
    // the current opportunity still differs then.
    return HudState::Now() >= gesture.OrphanedUntil && gesture.Opportunity != _state.CurrentAimOpportunity();
}

void TouchIntake::ReadMouse() {
    for (const engine::PointerEvent& event : Input::Events())
        if (const auto phase = TouchPhaseOf(event)) Handle(MousePointer, *phase, event.Position);
}

void TouchIntake::Handle(int pointer, TouchPhase phase, Vec2 point) {
    if (phase == TouchPhase::Began) return Down({pointer, point, _state.Stamp()});
    const bool lifted = phase == TouchPhase::Ended;
    // The last point is applied before the lift, so a release is judged where the finger left. A
    // cancelled touch neither moves nor lifts; DropLostPointers clears it.
    if (phase != TouchPhase::Cancelled) Move(pointer, point, lifted);
    if (lifted) Lift(pointer, point);
}

void TouchIntake::Down(const Press& press) {
    if (_state.WaitsForRelease || TapToSkipReplay(press) || engine::DoubleTap::IsForGone()) return;
    // One thumb may rest on the court while the other presses a set or a block.
    if (_state.Drag && !_state.Drag->NamesLane()) return;
    // While a lane gesture runs, a second finger may press a chip but not begin another gesture.
    if (_band.TryPressChip(press) || _state.Drag) return;
    if (IsGameplayPoint(press.Point)) _gestures.BeginPointer(press);
}

bool TouchIntake::TapToSkipReplay(const Press& press) {
    // SkipReplay comes last because it acts. If it refuses, the press goes on as an ordinary one.
    if (!_state.Runner.ReplayPlaying() || !IsGameplayPoint(press.Point) || !_state.Runner.SkipReplay()) return false;
    // The serve chips appear at once, and a second tap is not for them.
    engine::DoubleTap::Note(press.Point, {"replay", {}});
    // Cleared here so that the next Read sees no uncovering and does not call NoteGone on top of
    // the tap noted above.
    _isCovered = false;
    _state.Send(std::make_shared<gameplay::ContinueCommand>(_state.User, press.Stamp.Seconds));
    _state.SuspendInteraction();
    return true;
}

void TouchIntake::Move(int pointer, Vec2 point, bool lifted) {
    if (BelongsTo(_state.OnChip, pointer)) FollowOnChip(point, lifted);
    if (BelongsTo(_state.Drag, pointer)) _state.Drag->MoveTo(point);
}

void TouchIntake::FollowOnChip(Vec2 point, bool lifted) {
    ChipPress& press = *_state.OnChip;
    const bool draws = BelongsTo(_state.Drag, press.Down.Pointer);
    // Its gesture was cancelled.
    if (press.HasLeft && !draws) return ForgetChip();
    const bool isOff = HudState::SwipesAllowed() && IsOffChip(point, lifted);
    // Nothing to do while the finger stays on its side of the edge, or while another finger owns
    // the gesture.
    if (isOff == press.HasLeft || (_state.Drag && !draws)) return;
    // Leaving begins a gesture from the original press point, so the stroke includes the way
    // across the chip. Coming back cancels it.
    press.HasLeft = isOff;
    if (isOff)
        _gestures.BeginGesture(press.Down);
    else
        _state.CancelGesture();
}

bool TouchIntake::IsOffChip(Vec2 point, bool lifted) const {
    const ChipPress& press = _state.OnChip.value();
    // A set or block is pressed by lifting the finger on it. Beside it, perhaps at the screen's edge, that was a swipe.
    const float slip = lifted && !_state.SpikeHitter() ? 0.0f : ChipSlip;
    // Both must hold: 0.06 units away from the press and outside the grown chip. A finger 0.07
    // away on a wide chip still presses it. During a serve hold the distance alone decides.
    return IsFarFrom(press.Down, point) &&
           (_state.ServeHold || !press.Chip.Area.Grown(slip * Gesture::Scale()).Contains(point));
}

void TouchIntake::ForgetChip() {
    _state.OnChip.reset();
    _state.ServeHold.reset();
    _state.SpikeHold.reset();
}

void TouchIntake::Lift(int pointer, Vec2 point) {
    if (BelongsTo(_state.OnChip, pointer)) {
        // A copy, so the press outlives a reset of OnChip during the calls below.
        const ChipPress press = *_state.OnChip;
        // ForgetChip also clears the holds, so the chain below falls through to the gesture and
        // releases that instead.
        if (press.HasLeft)
            ForgetChip();
        else if (!IsOffChip(point, true))
            _band.ReleaseChip(press);
        _state.OnChip.reset();
    }
    if (BelongsTo(_state.ServeHold, pointer))
        _serve.ReleaseHold(_state.Stamp());
    else if (BelongsTo(_state.SpikeHold, pointer))
        _spike.ReleaseHold(_state.Stamp());
    else if (BelongsTo(_state.Drag, pointer))
        _gestures.ReleaseGesture();
}

void TouchIntake::DropLostPointers() {
    DropIfLost(_state.Drag);
    DropIfLost(_state.OnChip);
    DropIfLost(_state.ServeHold);
    DropIfLost(_state.SpikeHold);
}

bool TouchIntake::IsGameplayPoint(Vec2 point) const {
    const CourtHudLayout layout = HudSkin::ScreenLayout();
    const auto covers = [&](const engine::Rect& area) { return area.Contains(point); };
    const bool onSwitch = covers(layout.ControlSwitchTouch) || covers(layout.HintSwitchTouch);
    // During a replay the two switches do not block a point, but the pause button still does.
    const bool onChrome = covers(layout.PauseTouch) || (onSwitch && !_state.Runner.ReplayPlaying());
    // Once the match is over the chrome no longer blocks, while the warm-up and the listed buttons
    // still do.
    return covers(layout.Interaction) && !_state.WarmUpHolds() && (_state.MatchOver || !onChrome) &&
           std::ranges::none_of(_state.ButtonRects, covers);
}

} // namespace presentation
