#include "presentation/hud/lessons/ServeGuides.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtProjector.h"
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

constexpr float ShortServe = 4.2f, DeepServe = 8.2f;
constexpr float UsualReach = 112.0f;
constexpr engine::Color MarkGold{1.0f, 0.84f, 0.3f, 0.95f};

/// The share of a gesture's span with which the display serves that deep.
float SwipeLength(float depth) {
    if (depth <= ShortServe + 0.01f) return 0.16f;
    const float power = 0.7f + 0.3f * Clamp01((depth - ShortServe) / (DeepServe - ShortServe));
    return 0.035f + 0.965f * Clamp01((power - 0.62f) / 0.38f);
}

/// Without a picture of the court, the direction that would aim nearest.
Vec2 SearchDirection(CourtAim aim) {
    constexpr int Steps = 90;
    Vec2 best{0.0f, -1.0f};
    float nearest = std::numeric_limits<float>::infinity();
    for (int i = 0; i <= Steps; ++i) {
        const float angle = (static_cast<float>(i) / Steps - 0.5f) * 0.98f * base::Pi;
        const auto drag = gameplay::CourtDrag::Evaluate(std::sin(angle), std::cos(angle), gameplay::ShotKind::Spike);
        const float du = drag.U - aim.U, dv = drag.V - aim.V;
        if (du * du + dv * dv >= nearest) continue;
        nearest = du * du + dv * dv;
        best = {std::sin(angle), -std::cos(angle)};
    }
    return best;
}

/// A curve that bends towards a third point.
struct Bend {
    Vec2 From, Control, To;

    Vec2 At(float t) const { return Vec2::Lerp(Vec2::Lerp(From, Control, t), Vec2::Lerp(Control, To, t), t); }
};

void DrawDashedArrow(const Bend& curve, float unit) {
    constexpr int Dashes = 13;
    constexpr engine::Color Ink{1.0f, 1.0f, 1.0f, 0.92f};
    const float width = std::max(4.0f, 0.26f * unit);
    for (int i = 0; i < Dashes; ++i) {
        const auto at = static_cast<float>(i);
        HudPaint::Line(curve.At(at / Dashes), curve.At((at + 0.55f) / Dashes), width, Ink);
    }
    const Vec2 way = curve.To - curve.At(0.97f);
    const Vec2 ahead = way / std::max(way.Length(), 1e-5f), aside{-ahead.Y, ahead.X};
    const Vec2 tip = curve.To - ahead * (0.4f * unit), back = curve.To - ahead * (1.5f * unit);
    for (const float side : {-0.66f * unit, 0.66f * unit}) HudPaint::Line(tip, back + aside * side, width, Ink);
}

} // namespace

void ServeGuides::DrawPlain(Vec2 from, CourtAim target) const {
    const float unit = _skin.Layout.Unit;
    const bool still = _state.Runner.ReducedMotion();
    const auto goal = CourtProjector().ToGui(OpponentCourtToWorld(_state.User, target.U, target.V, 0.03f));
    if (!goal)
        return _sketch.GhostDrag(from, from - Vec2{0.0f, 0.26f * Gesture::Scale()}, unit, engine::Time::NowExact(),
                                 still);

    const Bend curve{from, (from + *goal) * 0.5f + Vec2{3.2f, 1.5f} * unit, *goal};
    Sketch::TargetMark(*goal, 1.2f * unit, std::max(2.0f, 0.16f * unit), MarkGold);
    DrawDashedArrow(curve, unit);
    if (still) return _sketch.Finger(from, unit, {});
    constexpr double LoopSeconds = 1.8;
    const auto t = static_cast<float>(std::fmod(engine::Time::NowExact(), LoopSeconds) / LoopSeconds);
    _sketch.Finger(curve.At(0.45f * engine::Smoothstep((t - 0.15f) / 0.55f)), unit,
                   {.Alpha = 1.0f - Clamp01((t - 0.85f) / 0.15f), .Scale = 1.25f - 0.25f * Clamp01(t / 0.15f)});
}

void ServeGuides::DrawAimed(Vec2 thumb, CourtAim target) const {
    constexpr double LoopSeconds = 1.9;
    constexpr float StillAt = 0.62f * static_cast<float>(LoopSeconds);
    const float scale = _skin.Layout.UiScale, unit = _skin.Layout.Unit;
    const auto swipe = Picture(_state, target, thumb);
    const Vec2 direction = swipe ? swipe->Direction : SearchDirection(target);
    const CourtSketch court(_sketch, scale);
    const Vec3 goal = OpponentCourtToWorld(_state.User, target.U, Clamp(target.V, ShortServe, DeepServe));
    const auto mark = court.Find(goal);
    float reach = swipe ? DrawnReach(swipe->Length, scale) : UsualReach * scale;
    // In a wide window the hand begins close to the place that it points at.
    if (mark && _skin.Layout.Landscape) reach = std::min(reach, Vec2::Distance(thumb, *mark) - 2.0f * unit);
    const float time =
        _state.Runner.ReducedMotion() ? StillAt : static_cast<float>(std::fmod(engine::Time::NowExact(), LoopSeconds));
    const float grown = engine::Smoothstep((time - 0.12f) / 0.43f);

    if (mark) Sketch::TargetMark(*mark, 1.2f * unit, std::max(2.0f, 0.16f * unit), HudPaint::Gold.WithAlpha(0.98f));
    const gameplay::TeamState& team = _state.Match.UserTeam();
    if (court.CanDraw() && team.Lineup().HasServer())
        court.SwipeFlight(team.Get(team.Lineup().ServerId()).Position().WithY(2.5f), goal, 1.1f, time, HudPaint::Gold);

    const float start = 28.0f * scale;
    _sketch.Arrow(thumb + direction * (12.0f * scale), thumb + direction * (start + (reach - start) * grown),
                  7.0f * scale, HudPaint::Gold.WithAlpha(0.98f));
    _sketch.Finger(thumb + direction * (reach * grown), 0.85f * unit,
                   {.Alpha = 1.0f - Clamp01((time - 1.55f) / 0.35f),
                    .Scale = 1.25f - 0.25f * Clamp01(time / 0.12f),
                    .Degrees = Sketch::Lean(direction)});
}

std::optional<ServeGuides::Swipe> ServeGuides::Picture(const HudState& state, CourtAim aim, Vec2 origin) {
    const ServeAimFrame frame = CourtProjector().CaptureServeAimFrame(state.Match);
    if (!frame.Valid) return std::nullopt;
    aim.V = Clamp(aim.V, ShortServe, DeepServe);
    return Swipe{ServeSwipeAim::SwipeToward(frame, origin, aim), SwipeLength(aim.V)};
}

float ServeGuides::DrawnReach(float length, float scale) {
    return Clamp(Gesture::Scale() * length * 0.42f, 46.0f * scale, 150.0f * scale);
}

} // namespace presentation
