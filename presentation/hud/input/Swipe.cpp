/*
 * Works out what the running gesture would play and in which colour its route is shown. The
 * constructor first evaluates the drag, then takes the power from the serve or spike bar, and last
 * finds the aim: through the picture for a serve, from the drag otherwise, or from the touched
 * spot for a stroke too short to commit during an attack. Each step uses the result of the one
 * before.
 */
#include "presentation/hud/input/Swipe.h"

#include "base/Numbers.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/rules/GestureRules.h"
#include "presentation/hud/rules/TapRules.h"

namespace presentation {

using engine::Color;
using gameplay::CourtDrag;

namespace {

constexpr float SwipeFlickPower = 0.55f;
constexpr Color Soft{0.4f, 1.0f, 0.5f, 0.95f};
constexpr Color Firm{1.0f, 0.9f, 0.3f, 0.95f};
constexpr Color Fierce{1.0f, 0.3f, 0.25f, 0.95f};
constexpr Color Missing{1.0f, 0.22f, 0.2f, 0.95f};

CourtDrag DragOf(const HudState& state, const Gesture& gesture) {
    const engine::Vec2 way = GestureRules::TurnSwipe(gesture.Way(), gesture.Yaw);
    if (!state.SpikeHitter()) return CourtDrag::Evaluate(way.X, way.Y, gameplay::ShotKind::Spike);
    // For the far team the sideways part is mirrored, so 0.2 is read as -0.2.
    return SpikeChipSpots::Read(state.User == gameplay::TeamSide::Far ? -way.X : way.X, way.Y, state.HitterU());
}

CourtAim ServeSwipeTarget(const Gesture& gesture, float power) {
    const engine::Vec2 start = gesture.Down.Point;
    // Depth comes from power alone; the direction of the stroke only decides U.
    const float depth = ServePower::Depth(power);
    const auto aimIn = [&](const ServeAimFrame& frame) {
        return CourtAim{ServeSwipeAim::AimU(frame, gesture.At - start, depth, start), depth};
    };
    CourtAim aim = aimIn(gesture.ServeFrame);
    // The gesture's own frame is tried first. The usual frame replaces it only when the resulting
    // aim points at no lane.
    if (!ServeSwipeAim::PointsAtLane(gesture.ServeFrame, aim)) aim = aimIn(gesture.UsualServeFrame);
    return {ServeSwipeAim::Snap(aim.U), depth};
}

} // namespace

Swipe::Swipe(const HudState& state) {
    const Gesture& gesture = state.Drag.value();
    const bool serves = state.Serve || gesture.Is(GestureKind::PendingServe);
    const bool spikes = state.SpikeHitter().has_value();
    // A serve wins over a hitter when both are present.
    const PowerBar bar = spikes && !serves ? state.SpikeBar() : state.ServeBar();

    Drag = DragOf(state, gesture);
    Power = Drag.CanCommit ? bar.SwipePower(gesture.Length()) : Drag.Power;
    Misses = bar.Misses(Power);
    ThroughPicture = serves && !spikes && gesture.ServeFrame.Valid;
    // Needs Power from above, since a serve's depth follows from it.
    Aim = ThroughPicture ? ServeSwipeTarget(gesture, Power) : CourtAim{Drag.U, Drag.V};
    if (state.Attack && !Drag.CanCommit) Aim = TryTipTarget(state.User, gesture.Down.Point).value_or(Aim);
}

std::optional<CourtAim> Swipe::TryTipTarget(gameplay::TeamSide user, engine::Vec2 gui) {
    const auto spot = CourtProjector().TryCourtTarget(user, gui);
    if (!spot || AttackTap::Zone(spot->U, spot->V) != AttackTapZone::Tip) return std::nullopt;
    return SpikeChipSpots::ClampTip(*spot);
}

Color Swipe::PowerColour(float power) {
    const float t = base::Clamp01((power - SwipeFlickPower) / (PowerBar::MaxPower - SwipeFlickPower));
    // Each half of the range has its own blend: t = 0.75 lies halfway between yellow and red.
    // Powers up to 0.55 clamp to t = 0 and stay green.
    return t < 0.5f ? Color::Lerp(Soft, Firm, 2.0f * t) : Color::Lerp(Firm, Fierce, 2.0f * t - 1.0f);
}

Color Swipe::RouteColour() const { return Misses ? Missing : PowerColour(Power); }

} // namespace presentation
