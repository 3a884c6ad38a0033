/*
 * Draws the two pictures that teach a serve, and works out the gestures behind them. A target in
 * court units becomes a place in the world and then a point on the screen. DrawPlain joins the
 * hand to that point with a dashed curve, while DrawAimed asks Picture for the real swipe and
 * animates it with the ball's flight. Picture and HoldSeconds are static and need no skin, so a
 * caller can have the numbers without drawing.
 */
#include "presentation/hud/lessons/ServeGuides.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/input/ServeControls.h"
#include "presentation/hud/lessons/CourtSketch.h"
#include "presentation/hud/lessons/Sketch.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using base::Clamp;
using base::Clamp01;
using engine::Vec2;
using engine::Vec3;
using gameplay::TeamSpace::OpponentCourtToWorld;

constexpr engine::Color MarkGold{1.0f, 0.84f, 0.3f, 0.95f};

float InReach(float depth) { return Clamp(depth, ServePower::ShortServeDepth, ServePower::DeepServeDepth); }

/// The share of a gesture's span with which the display serves that deep.
float SwipeLength(float depth) {
    // Depths up to a hundredth beyond the shortest serve share one fixed short swipe; deeper ones
    // ask the power bar for the length that belongs to their power.
    if (depth <= ServePower::ShortServeDepth + 0.01f) return 0.16f;
    return PowerBar::SwipeLengthOf(ServePower::Reaching(depth));
}

/// A curve that bends towards a third point.
struct Bend {
    Vec2 From, Control, To;

    // A quadratic curve: it starts at `From` and ends at `To`, but only leans towards `Control`.
    // Halfway, `Control` counts for half and each end for a quarter.
    Vec2 At(float t) const { return Vec2::Lerp(Vec2::Lerp(From, Control, t), Vec2::Lerp(Control, To, t), t); }
};

void DrawDashedArrow(const Bend& curve, float unit) {
    constexpr int Dashes = 13;
    constexpr engine::Color Ink{1.0f, 1.0f, 1.0f, 0.92f};
    const float width = std::max(4.0f, 0.26f * unit);
    for (int i = 0; i < Dashes; ++i) {
        const auto at = static_cast<float>(i);
        // Each dash fills 0.55 of its slot. The last one ends at 12.55 / 13, about 0.965 of the
        // curve, which leaves room for the head.
        HudPaint::Line(curve.At(at / Dashes), curve.At((at + 0.55f) / Dashes), width, Ink);
    }
    const Vec2 way = curve.To - curve.At(0.97f);
    // The lower bound keeps a curve without length from dividing by zero.
    const Vec2 ahead = way / std::max(way.Length(), 1e-5f), aside{-ahead.Y, ahead.X};
    // The head's point stops 0.4 units short of the goal, and its two strokes run back to 1.5
    // units, 0.66 to either side.
    const Vec2 tip = curve.To - ahead * (0.4f * unit), back = curve.To - ahead * (1.5f * unit);
    for (const float side : {-0.66f * unit, 0.66f * unit}) HudPaint::Line(tip, back + aside * side, width, Ink);
}

} // namespace

void ServeGuides::DrawPlain(Vec2 from, CourtAim target) const {
    const float unit = _skin.Layout.Unit;
    const bool still = _state.Runner.ReducedMotion();
    const auto goal = CourtProjector().ToGui(OpponentCourtToWorld(_state.User, target.U, target.V, 0.03f));
    // With no point on the screen for the target, a plain upward drag stands in for the curve; up
    // is negative Y here.
    if (!goal)
        return _sketch.GhostDrag(from, from - Vec2{0.0f, 0.26f * Gesture::Scale()}, unit, engine::Time::NowExact(),
                                 still);

    // The control point lies to the right of and below the middle of the straight line. The curve
    // bulges by half that offset, 1.6 and 0.75 units.
    const Bend curve{from, (from + *goal) * 0.5f + Vec2{3.2f, 1.5f} * unit, *goal};
    Sketch::TargetMark(*goal, 1.2f * unit, std::max(2.0f, 0.16f * unit), MarkGold);
    DrawDashedArrow(curve, unit);
    if (still) return _sketch.Finger(from, unit, {});
    constexpr double LoopSeconds = 1.8;
    const auto t = static_cast<float>(std::fmod(engine::Time::NowExact(), LoopSeconds) / LoopSeconds);
    // In the loop of 1.8 seconds the finger comes down until 0.27, travels until 1.26 to 0.45 of
    // the curve, and fades from 1.53, so that the restart is not seen as a jump.
    _sketch.Finger(curve.At(0.45f * engine::Smoothstep((t - 0.15f) / 0.55f)), unit,
                   {.Alpha = 1.0f - Clamp01((t - 0.85f) / 0.15f), .Scale = 1.25f - 0.25f * Clamp01(t / 0.15f)});
}

void ServeGuides::DrawAimed(CourtAim target) const {
    const auto swipe = Picture(_state, _skin.Layout, target);
    if (!swipe) return;
    constexpr double LoopSeconds = 1.9;
    // About 1.18 seconds: GhostSwipe has finished its arrow at 0.55 and starts to fade the finger
    // at 1.55, so the still picture shows the whole gesture.
    constexpr float StillAt = 0.62f * static_cast<float>(LoopSeconds);
    const float scale = _skin.Layout.UiScale, unit = _skin.Layout.Unit;
    const float time =
        _state.Runner.ReducedMotion() ? StillAt : static_cast<float>(std::fmod(engine::Time::NowExact(), LoopSeconds));

    const CourtSketch court(_sketch, scale);
    // Limits the depth just as Picture does, so that the mark and the swipe agree on the place.
    const Vec3 goal = OpponentCourtToWorld(_state.User, target.U, InReach(target.V));
    if (const auto mark = court.Find(goal))
        Sketch::TargetMark(*mark, 1.2f * unit, std::max(2.0f, 0.16f * unit), HudPaint::Gold.WithAlpha(0.98f));
    const gameplay::TeamState& team = _state.Match.UserTeam();
    court.SwipeFlight(team.Get(team.Lineup().ServerId()).Position().WithY(2.5f), goal, 1.1f, time, HudPaint::Gold);

    _sketch.GhostSwipe(swipe->From, swipe->To, unit, scale, time, HudPaint::Gold.WithAlpha(0.98f));
}

std::optional<ServeGuides::Swipe> ServeGuides::Picture(const HudState& state, const CourtHudLayout& layout,
                                                       CourtAim aim) {
    const ServeAimFrame frame = CourtProjector().CaptureServeAimFrame(state.Match);
    if (!frame.Valid) return std::nullopt;
    aim.V = InReach(aim.V);
    const engine::Rect button = CourtHudLayout::SetOptionRect(layout.Bottom, 1, 3);
    const Vec2 lowest{button.Center().X, button.Y - 0.5f * layout.Unit};
    const Vec2 goal = ServeSwipeAim::GuiPoint(frame, OpponentCourtToWorld(state.User, aim.U, aim.V));
    const Vec2 direction = ServeSwipeAim::SwipeToward(frame, lowest, aim);
    const float room = Vec2::Distance(lowest, goal);
    // The swipe may not be longer than the way from above the buttons to the goal, or it would
    // begin among them.
    const float length = std::min(SwipeLength(aim.V) * Gesture::Scale(), room);
    // With 400 pixels of room, a swipe of 300 starts 300 before the goal and ends on it. One of
    // 100 starts 200 before it and ends halfway there. `direction` is used as a unit vector.
    const Vec2 from = goal - direction * std::max(length, 0.5f * room);
    return Swipe{from, from + direction * length};
}

float ServeGuides::HoldSeconds(const HudState& state, float depth) {
    constexpr float Tap = 0.15f;
    // A share of 0.5 with 1.2 seconds to fill gives 0.6 seconds; a share of 0.1 would give 0.12
    // and is raised to the length of a tap.
    const float share = state.ServeBar().HeldShareOf(ServePower::Reaching(depth));
    return std::max(Tap, share * ServeControls::FillSeconds(state));
}

} // namespace presentation
