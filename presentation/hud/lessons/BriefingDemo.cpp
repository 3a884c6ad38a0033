#include "presentation/hud/lessons/BriefingDemo.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <tuple>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/lessons/LessonStyles.h"
#include "presentation/hud/lessons/ServeGuides.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using base::Clamp01;
using engine::Color;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using HudPaint::Gold;

constexpr float RingStep = 2.3f, SwipeStep = 1.9f;
/// Of a step: where it stands still without motion.
constexpr float StillAt = 0.62f;
/// When a pass is played, and until when its ring is green.
constexpr float RingContact = 1.0f, RingEnds = 1.6f;

} // namespace

BriefingDemo::BriefingDemo(const HudState& state, const HudSkin& skin, const LessonStyles& styles, const Sketch& sketch,
                           const WarmUpBriefing& briefing, Rect card)
    : _state(state),
      _skin(skin),
      _styles(styles),
      _sketch(sketch),
      _briefing(briefing),
      _card(card),
      _scale(skin.Layout.UiScale),
      _origin{card.Center().X, card.Y - 40.0f * _scale},
      _chips(!HudState::SwipesAllowed()),
      _court(sketch, _scale),
      _swipes(Swipes()) {}

std::optional<BriefingDemo::Finger> BriefingDemo::Draw(float seconds) const {
    if (!_court.CanDraw() || _briefing.Targets.empty()) return std::nullopt;
    const std::vector<int> order = Order();
    if (order.empty()) return std::nullopt;
    const bool isRing = _briefing.Figure == BriefingFigure::Ring;
    const float length = isRing ? RingStep : SwipeStep;
    const float time = _state.Runner.ReducedMotion() ? StillAt * length : seconds;
    const auto turn = static_cast<std::size_t>(time / length);
    const Step step = StepAt(order[turn % order.size()], time - static_cast<float>(turn) * length);

    std::optional<Finger> finger;
    if (_chips) finger = DrawChips(step);
    if (isRing) {
        const auto tap = DrawRing(step);
        return _chips ? finger : tap;
    }
    DrawTarget(step);
    if (_briefing.Hitter) DrawHitter(step);
    if (_briefing.Timed) DrawTiming(step);
    _court.SwipeFlight(step.Start, step.End, _briefing.Apex, step.Seconds, step.Color);
    return _chips ? finger : DrawSwipes(step);
}

std::vector<BriefingSwipe> BriefingDemo::Swipes() const {
    if (_briefing.Exercise != WarmUpExercise::Serve) return _briefing.Swipes;
    std::vector<BriefingSwipe> pictured;
    for (int i = 0; i < static_cast<int>(_briefing.Targets.size()); ++i) {
        const CourtAim aim = ServeSwipeAim::ToAim(_state.User, _briefing.Targets[static_cast<std::size_t>(i)]);
        const auto swipe = ServeGuides::Picture(_state, aim, _origin);
        if (!swipe) return _briefing.Swipes;
        const auto known = std::ranges::find(_briefing.Swipes, i, &BriefingSwipe::Target);
        const bool isKnown = known != _briefing.Swipes.end();
        pictured.push_back({isKnown ? known->Label : std::string(), swipe->Direction.X, -swipe->Direction.Y,
                            isKnown ? known->Column : 0, i, i == _briefing.Lit, swipe->Length});
    }
    return pictured;
}

std::vector<int> BriefingDemo::Order() const {
    const auto litFirst = [](int lit, int count, const auto& isShown) {
        std::vector<int> order;
        if (lit >= 0 && isShown(lit)) order.push_back(lit);
        for (int i = 0; i < count; ++i)
            if (i != lit && isShown(i)) order.push_back(i);
        return order;
    };
    if (_chips) {
        const auto leads = [&](int chip) { return _briefing.ChipTargets[static_cast<std::size_t>(chip)] >= 0; };
        auto order = litFirst(_briefing.LitChip, static_cast<int>(_briefing.Chips.size()), leads);
        if (order.empty() && !_briefing.Chips.empty()) order.push_back(0);
        return order;
    }
    if (_briefing.Figure != BriefingFigure::Ring) return SwipeOrder();
    return litFirst(_briefing.Lit, static_cast<int>(_briefing.Targets.size()), [](int) { return true; });
}

std::vector<int> BriefingDemo::SwipeOrder() const {
    std::vector<int> order(_swipes.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](int index) {
        const BriefingSwipe& swipe = _swipes[static_cast<std::size_t>(index)];
        return std::tuple(!swipe.Lit, swipe.Column, swipe.Target);
    });
    return order;
}

BriefingDemo::Step BriefingDemo::StepAt(int shown, float seconds) const {
    const auto index = static_cast<std::size_t>(shown);
    int target = shown;
    if (_chips)
        target = _briefing.ChipTargets[index] >= 0 ? _briefing.ChipTargets[index] : _briefing.Lit;
    else if (_briefing.Figure != BriefingFigure::Ring)
        target = _swipes[index].Target;
    Vec3 start = _briefing.Starts[static_cast<std::size_t>(target)];
    if (_briefing.FromAthlete) start = _state.Match.UserTeam().Get(*_briefing.FromAthlete).Position().WithY(start.Y);
    return {.Shown = shown,
            .Target = target,
            .Color = target == _briefing.Lit ? Gold.WithAlpha(0.98f) : Color::White.WithAlpha(0.95f),
            .Start = start,
            .End = _briefing.Targets[static_cast<std::size_t>(target)],
            .Seconds = seconds};
}

BriefingDemo::Finger BriefingDemo::DrawChips(const Step& step) const {
    const auto count = static_cast<int>(_briefing.Chips.size());
    const float gap = 8.0f * _scale;
    const float width = count == 1 ? 0.56f * _card.Width
                                   : (_card.Width - gap * static_cast<float>(count - 1)) / static_cast<float>(count);
    const float left = count == 1 ? _card.Center().X - 0.5f * width : _card.X;
    Finger finger;
    for (int i = 0; i < count; ++i) {
        const Rect chip{left + (width + gap) * static_cast<float>(i), _card.Y - 62.0f * _scale, width, 44.0f * _scale};
        const bool isLit = count == 1 || i == _briefing.LitChip;
        HudPaint::Plate(chip, isLit ? _skin.Theme.Pill : _skin.Theme.Glass,
                        isLit ? Gold.WithAlpha(0.97f) : Color::White);
        HudPaint::FitLabel(chip, _briefing.Chips[static_cast<std::size_t>(i)],
                           isLit ? _styles.BriefChipOn : _styles.BriefChip);
        if (i == step.Shown) finger.Tip = chip.Center();
    }
    const bool isRing = _briefing.Figure == BriefingFigure::Ring;
    const float pressed = isRing ? RingContact : CourtSketch::SwipeSeconds, ends = isRing ? RingStep : SwipeStep;
    finger.Look = {.Alpha = Clamp01((ends - step.Seconds) / 0.3f),
                   .Scale = 1.25f - 0.25f * Clamp01((step.Seconds - pressed + 0.3f) / 0.3f),
                   .FromAbove = true};
    return finger;
}

std::optional<BriefingDemo::Finger> BriefingDemo::DrawRing(const Step& step) const {
    const float seconds = step.Seconds, radius = 24.0f * _scale;
    const Vec3 spot = _briefing.Receiver.value_or(step.End);
    const Vec3 goal = _briefing.Receiver ? step.End : Vec3{step.End.X, 2.4f, 0.7f * step.End.Z};
    const auto ring = _court.Find(spot.WithY(0.0f));
    if (ring) {
        const bool isTime = seconds >= RingContact && seconds < RingEnds;
        _sketch.Ring(*ring, radius * (isTime ? 1.08f : 1.0f), false, 0.5f,
                     Sketch::Green.WithAlpha(isTime ? 1.0f : 0.7f));
        // It closes in on the moment of the touch.
        const float closing = base::Lerp(2.3f, 1.0f, engine::Smoothstep(seconds));
        if (seconds < RingContact) _sketch.Ring(*ring, radius * closing, true, 0.5f, Gold.WithAlpha(0.95f));
    }

    const float played = (seconds - RingContact) / (RingEnds - RingContact);
    if (seconds < RingContact) {
        _court.Ball(step.Start, spot, _briefing.Apex, seconds, 1.0f);
    } else if (seconds < RingEnds) {
        _court.Ball(spot, goal, 2.2f, played, 1.0f);
    } else {
        const float rested = Clamp01((seconds - RingEnds) / 0.7f);
        _court.Ball(spot, goal, 2.2f, 1.0f, 1.0f - rested);
        if (_briefing.Receiver) _court.Splash(goal, rested, step.Color);
    }
    if (!ring) return std::nullopt;
    const float appears = Clamp01((seconds - 0.2f) / 0.25f), vanishes = Clamp01((seconds - RingEnds) / 0.7f);
    return Finger{*ring + Vec2{1.7f, 0.4f} * radius,
                  {.Alpha = appears * (1.0f - vanishes), .Scale = 1.3f - 0.3f * Clamp01((seconds - 0.7f) / 0.3f)}};
}

void BriefingDemo::DrawTarget(const Step& step) const {
    if (const auto target = _court.Find(step.End))
        _sketch.Ring(*target, 26.0f * _scale, true, step.End.Y < CourtSketch::FloorHeight ? 0.42f : 1.0f,
                     step.Color.WithAlpha(0.75f));
}

void BriefingDemo::DrawHitter(const Step& step) const {
    const Vec3 feet = _state.Match.UserTeam().Get(*_briefing.Hitter).Position().WithY(0.0f);
    if (const auto spot = _court.Find(feet)) _sketch.Ring(*spot, 30.0f * _scale, false, 0.42f, Gold.WithAlpha(0.97f));
    for (int i = 1; i <= 6; ++i)
        if (const auto dot = _court.Find(Vec3::Lerp(feet, step.Start.WithY(0.0f), static_cast<float>(i) / 7.0f)))
            _sketch.Disc(*dot, 3.6f * _scale, Gold);
    if (const auto above = _court.Find(feet.WithY(2.35f))) {
        const float bob = _state.Runner.ReducedMotion()
                              ? 0.0f
                              : 3.0f * _scale * static_cast<float>(std::sin(4.0 * engine::Time::NowExact()));
        const Vec2 tip = *above + Vec2{0.0f, bob};
        const float side = 22.0f * _scale;
        const Rect head{tip.X - side, tip.Y - 0.5f * side, side, side};
        _sketch.Head(head.Grown(3.0f * _scale), 90.0f, tip, Sketch::Navy.WithAlpha(0.6f));
        _sketch.Head(head, 90.0f, tip, Gold.WithAlpha(0.98f));
    }
    if (_briefing.SetFrom && step.Seconds < CourtSketch::SwipeSeconds)
        _court.Ball(*_briefing.SetFrom, step.Start, 1.4f, step.Seconds / CourtSketch::SwipeSeconds, 1.0f);
}

void BriefingDemo::DrawTiming(const Step& step) const {
    const auto start = _court.Find(step.Start);
    if (!start) return;
    const float radius = 20.0f * _scale, t = step.Seconds / CourtSketch::SwipeSeconds;
    _sketch.Ring(*start, radius, false, 1.0f, Sketch::Green.WithAlpha(0.8f));
    if (t < 1.0f) _sketch.Ring(*start, radius * base::Lerp(2.2f, 1.0f, t), true, 1.0f, Gold.WithAlpha(0.95f));
}

BriefingDemo::Finger BriefingDemo::DrawSwipes(const Step& step) const {
    const bool isLanes = _briefing.Figure == BriefingFigure::Lanes;
    const auto directionOf = [](const BriefingSwipe& swipe) {
        const Vec2 way{swipe.Right, -swipe.Forward};
        return way / std::max(way.Length(), 1e-5f);
    };
    const auto reachOf = [&](const BriefingSwipe& swipe) {
        if (swipe.Reach > 0.0f) return ServeGuides::DrawnReach(swipe.Reach, _scale);
        return (isLanes ? 96.0f : 112.0f) * _scale * (isLanes && swipe.Column == 1 ? 1.1f : 1.0f);
    };
    const float start = 12.0f * _scale, firstReach = 28.0f * _scale;
    for (int i = 0; i < static_cast<int>(_swipes.size()); ++i) {
        const BriefingSwipe& swipe = _swipes[static_cast<std::size_t>(i)];
        const Vec2 direction = directionOf(swipe);
        if (i != step.Shown)
            _sketch.Arrow(_origin + direction * start, _origin + direction * (0.9f * reachOf(swipe)), 4.5f * _scale,
                          swipe.Lit ? Gold.WithAlpha(0.5f) : Color::White.WithAlpha(0.36f));
    }
    const BriefingSwipe& swipe = _swipes[static_cast<std::size_t>(step.Shown)];
    const Vec2 direction = directionOf(swipe);
    const float reach = reachOf(swipe), grown = engine::Smoothstep((step.Seconds - 0.12f) / 0.43f);
    _sketch.Arrow(_origin + direction * start, _origin + direction * (firstReach + (reach - firstReach) * grown),
                  7.0f * _scale, step.Color);
    _sketch.Disc(_origin, 6.0f * _scale, Color::White.WithAlpha(0.95f));
    return {_origin + direction * (reach * grown),
            {.Alpha = 1.0f - Clamp01((step.Seconds - 1.55f) / 0.35f),
             .Scale = 1.25f - 0.25f * Clamp01(step.Seconds / 0.12f)}};
}

} // namespace presentation
