/*
 * Serves for the user from a held chip or a swipe, whether or not the prompt is open. With a
 * prompt the serve is sent at once; before it, the serve is queued and the dead ball is cut short.
 * `SendQueued` then delivers it when the prompt comes. The hold lives in `_state.ServeHold`, so
 * its power is computed from the time held whenever it is asked for.
 */
#include "presentation/hud/input/ServeControls.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"
#include "presentation/ball_and_cameras/cameras/RallyView.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

using gameplay::ServeKind;

bool ServeControls::ServerAtSpot() const {
    const gameplay::TeamState& team = _state.Match.UserTeam();
    if (!_state.CanPrimeServe() || !team.Lineup().HasServer()) return false;
    const gameplay::Athlete& server = team.Get(team.Lineup().ServerId());
    // He must be behind the line and within 0.25 of his target, so a server still walking there
    // does not count.
    return std::abs(server.Position().Z) > ServeSwipeAim::ServeLine &&
           (server.Position() - server.Target()).HorizontalLength() <= 0.25f;
}

float ServeControls::HoldPower() const {
    return _state.ServeHold ? _state.ServeBar().HoldPower(_state.ServeHold->HeldShare(HudState::Now())) : 0.0f;
}

float ServeControls::FillSeconds(const HudState& state) {
    // A speed below 1 does not slow the bar: 0.5 still gives 1.3 s, while 2 gives 0.65 s.
    return ChargeSeconds / std::max(state.Runner.PowerFillSpeed, 1.0f);
}

void ServeControls::BeginHold(int column, const Press& press) {
    if (!CanServe()) return;
    _state.ServeHold = {column, press, HudState::Now(), FillSeconds(_state)};
    CallTheWhistle();
}

ServeControls::Serve ServeControls::HeldServe() const {
    const float power = HoldPower();
    // `value()` throws without a held chip. The chip gives the side, the power both the depth and
    // the kind of serve.
    const Chip& chip = Chips[static_cast<std::size_t>(_state.ServeHold.value().Chip)];
    return {{chip.U, ServePower::Depth(power)},
            power,
            _state.ServeBar().Jumps(power) ? ServeKind::Jump : ServeKind::Standing};
}

void ServeControls::ReleaseHold(InputStamp stamp) {
    // Read before the reset, because `HoldPower` is 0 once the chip is gone.
    const Serve serve = HeldServe();
    _state.ServeHold.reset();
    // The chance may have passed during the hold; the chip is released all the same.
    if (!CanServe()) return;
    if (_state.Serve)
        Send(serve, stamp);
    else
        Queue(serve, "serve.ready");
    // In a drill the coach judges where it lands.
    if (!_state.Match.IsWarmUp() && _state.ServeBar().BandOf(serve.Power) == PowerBand::Perfect)
        _state.Say("feedback.perfect-serve");
}

void ServeControls::ReleaseSwipe(CourtAim aim, float power) {
    if (_state.Serve)
        Send({aim, power, ServeKind::Auto}, _state.Stamp());
    else
        Queue({aim, power, ServeKind::Auto}, "hud.cue.serve-ready");
}

void ServeControls::CapturePicture(Gesture& swipe) const {
    const CourtProjector projector;
    const ServeAimFrame& seen = swipe.ServeFrame = projector.CaptureServeAimFrame(_state.Match);
    swipe.UsualServeFrame = seen;
    constexpr float Deep = ServePower::DeepServeDepth;
    // If both outer chips' deep targets are in the picture, the player aims at what he sees, and
    // both frames stay the same.
    if (seen.Shows({Chips.front().U, Deep}) && seen.Shows({Chips.back().U, Deep})) return;
    // After a point the camera looks at whoever scored, and the player swipes as he is used to.
    const RallyView rally(_state.Match, _state.User);
    swipe.UsualServeFrame = projector.CaptureServeAimFrame(
        _state.Match, rally.Turn(LiveCameraDirector::StillFor(LiveCameraDirector::View)));
}

void ServeControls::CallTheWhistle() {
    // Safe to call repeatedly: outside a dead ball, in a warm-up, or when no serve can be primed
    // it does nothing.
    if (_state.Match.IsWarmUp() || !_state.CanPrimeServe() || _state.Match.Phase() != gameplay::MatchPhase::DeadBall)
        return;
    _state.Send(std::make_shared<gameplay::ContinueCommand>(_state.User, _state.Stamp().Seconds));
    // A replay that is due in the moment left would only flash up.
    _state.Runner.DropReplay();
}

void ServeControls::SendQueued() {
    // The queue is emptied before the checks, so a serve that one of them stops is dropped and not
    // tried again.
    const std::optional<Serve> serve = std::exchange(_queued, std::nullopt);
    if (!serve || _state.Paused() || _state.OverlayOpen) return;
    // What waits gives way to a finger that holds the next serve, or draws it.
    if (_state.ServeHold || _state.Dragging(GestureKind::PendingServe)) return;
    if (serve->Kind == ServeKind::Auto && _state.WaitsForRelease) return;
    // `Send` dereferences `_state.Serve`, so this may run only once the prompt is open.
    Send(*serve, _state.Stamp());
}

void ServeControls::Send(const Serve& serve, InputStamp stamp) {
    // `Auto` marks a swipe throughout, so the kind also tells the source.
    const auto source = serve.Kind == ServeKind::Auto ? LessonInputSource::Drag : LessonInputSource::Chip;
    _state.Answer(std::make_shared<gameplay::ServeAtCommand>(_state.User, _state.Serve->Opportunity, serve.Aim.U,
                                                             serve.Aim.V, stamp.Seconds, serve.Power, serve.Kind),
                  {gameplay::PromptKind::Serve, source});
    _state.Marks.ServeSent = true;
    _state.Marks.AnsweredServe = _state.Serve->Opportunity;
}

void ServeControls::Queue(const Serve& serve, std::string_view cue) {
    // A later serve replaces the one that waits.
    _queued = serve;
    CallTheWhistle();
    _state.Marks.ServeSent = true;
    _state.Say(cue);
}

} // namespace presentation
