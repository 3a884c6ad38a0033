/*
 * Plays a looping demonstration over the court: a ball travels to a target while a hand, a swipe
 * or a chip shows the gesture for it. The constructor settles layout, wait and swipes; Draw turns
 * the elapsed seconds into a turn, takes that entry from Order and has StepAt resolve it to one
 * ball with its ends, colour and local time. The drawing methods read that Step and share the time
 * of Strike, so gesture, hitter's ring and flight stay together. No drawing method changes a
 * member, so the place in the loop follows from the time passed in.
 */
#include "presentation/hud/lessons/BriefingDemo.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <tuple>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/court/HudRings.h"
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

// A step lasts as long as its picture. A ring's ball fades for 0.7 s after RingEnds, 1.6 + 0.7 =
// 2.3; an untimed swipe takes 0.55 s of gesture, 0.8 s of flight and 0.55 s of splash in
// CourtSketch, together 1.9. Change one of these and the step has to follow, or the loop cuts off
// the end or stands empty.
constexpr float RingStep = 2.3f, SwipeStep = 1.9f;
/// When the ball of a reception arrives, when it has reached its goal, and when the player taps.
constexpr float RingContact = 1.0f, RingEnds = 1.6f, RingTap = RingContact - BriefingDemo::TapLead;
/// From a hitter's swipe to his strike: in its last moments the ring is red.
constexpr float SwipeLead = 0.15f;
/// Metres around the place where a ball comes down.
constexpr float LandingRadius = 0.45f;

} // namespace

// The order of the members matters: _wait is worked out from _chips, and Swipes reads _scale,
// _origin, the state and the skin, so _swipes has to stay behind them.
BriefingDemo::BriefingDemo(const HudState& state, const HudSkin& skin, const LessonStyles& styles, const Sketch& sketch,
                           const WarmUpBriefing& briefing, Rect card)
    : _state(state),
      _skin(skin),
      _styles(styles),
      _sketch(sketch),
      _briefing(briefing),
      _card(card),
      _scale(skin.Layout.UiScale),
      _origin{card.Center().X, card.Y - 72.0f * _scale},
      _chips(!HudState::SwipesAllowed()),
      _wait(briefing.Exercise == WarmUpExercise::Spike || (_chips && Serves()) ? 0.55f : 0.0f),
      _court(sketch, _scale),
      _swipes(Swipes()) {}

void BriefingDemo::Draw(float seconds) const {
    if (!_court.CanDraw() || _briefing.Targets.empty()) return;
    const std::vector<int> order = Order();
    // An empty order would make the modulo below divide by zero.
    if (order.empty()) return;
    const float length = StepSeconds();
    const float time = _state.Runner.ReducedMotion() ? StillSeconds() : seconds;
    // With steps of 2.3 s and three entries, 5.0 s gives turn 2, the third entry, 0.4 s into its
    // step. StillSeconds is shorter than a step, so reduced motion stays on the first entry.
    const auto turn = static_cast<std::size_t>(time / length);
    const Step step = StepAt(order[turn % order.size()], time - static_cast<float>(turn) * length);

    std::optional<Finger> finger;
    if (_chips) finger = DrawChips(step);
    if (IsRing()) {
        const auto tap = DrawRing(step);
        // With chips the finger stays on its chip, and the tap beside the player is dropped.
        if (!_chips) finger = tap;
    } else {
        DrawTarget(step);
        if (_briefing.Hitter) DrawHitter(step);
        // SwipeFlight strikes SwipeSeconds after its own zero, so the time is shifted to let the
        // ball leave exactly at Strike.
        _court.SwipeFlight(step.Start, step.End, _briefing.Apex, step.Seconds - Strike() + CourtSketch::SwipeSeconds,
                           step.Color);
        if (!_chips) DrawSwipes(step);
    }
    if (finger) _sketch.Finger(finger->Tip, 0.85f * _skin.Layout.Unit, finger->Look);
}

float BriefingDemo::StepSeconds() const { return IsRing() ? RingStep : SwipeStep + _wait; }

// The ring stands at the tap, with the finger fully pressed. A timed swipe stands 0.495 s after
// the wait, before the strike at 0.7 s, so the hitter's ring is still there; an untimed one stands
// at 1.178 s, when the ball has flown 0.628 of its 0.8 s and hangs in the air.
float BriefingDemo::StillSeconds() const {
    if (IsRing()) return RingTap;
    return _wait + (_briefing.Timed ? 0.9f * CourtSketch::SwipeSeconds : 0.62f * SwipeStep);
}

float BriefingDemo::Strike() const { return _wait + CourtSketch::SwipeSeconds + (_briefing.Timed ? SwipeLead : 0.0f); }

bool BriefingDemo::Serves() const { return _briefing.Exercise == WarmUpExercise::Serve; }

bool BriefingDemo::Holds() const { return Serves() || _briefing.Exercise == WarmUpExercise::Spike; }

// The release falls on the end of the gesture and the press is counted back from it, except for a
// reception, which is pressed at RingTap and let go 0.15 s later. An exercise without holding has
// no wait, so its tap lasts from 0.40 to 0.55 s.
BriefingDemo::Press BriefingDemo::ChipPress(int target) const {
    constexpr float Tap = 0.15f;
    if (IsRing()) return {RingTap, RingTap + Tap};
    const float up = _wait + CourtSketch::SwipeSeconds;
    if (!Holds()) return {up - Tap, up};
    if (Serves()) {
        const CourtAim aim = ServeSwipeAim::ToAim(_state.User, _briefing.Targets[static_cast<std::size_t>(target)]);
        return {up - ServeGuides::HoldSeconds(_state, aim.V), up};
    }
    // Who holds a spike before its ring is green fills the gauge into the red.
    return {std::min(Strike() - _state.Match.AttackWindow(), up - Tap), up};
}

std::vector<BriefingDemo::Swipe> BriefingDemo::Swipes() const {
    // The picture of the serve guide wins. When it is empty, as this is no serve or no server is
    // seen, the briefing's own swipes are laid out from _origin.
    std::vector<Swipe> swipes = ServeSwipes();
    if (!swipes.empty()) return swipes;
    const bool isLanes = _briefing.Figure == BriefingFigure::Lanes;
    for (const BriefingSwipe& swipe : _briefing.Swipes) {
        // Forward leads up the screen, where GUI Y falls, hence the minus. Only the direction
        // counts: Right 3 and Forward 4 with a reach of 112 pixels end 67.2 to the right of the
        // start and 89.6 above it.
        const Vec2 way{swipe.Right, -swipe.Forward};
        const float reach = (isLanes ? 96.0f : 112.0f) * _scale * (isLanes && swipe.Column == 1 ? 1.1f : 1.0f);
        swipes.push_back(
            {_origin, _origin + way * (reach / std::max(way.Length(), 1e-5f)), swipe.Column, swipe.Target, swipe.Lit});
    }
    return swipes;
}

std::vector<BriefingDemo::Swipe> BriefingDemo::ServeSwipes() const {
    if (!Serves()) return {};
    std::vector<Swipe> swipes;
    for (int i = 0; i < static_cast<int>(_briefing.Targets.size()); ++i) {
        const CourtAim aim = ServeSwipeAim::ToAim(_state.User, _briefing.Targets[static_cast<std::size_t>(i)]);
        const auto swipe = ServeGuides::Picture(_state, _skin.Layout, aim);
        // One target without a picture drops them all, so swipes of the serve guide are not mixed
        // with swipes from _origin.
        if (!swipe) return {};
        // The briefing is searched just for the column, by which SwipeOrder sorts; 0 stands in
        // when it has no swipe for this target.
        const auto known = std::ranges::find(_briefing.Swipes, i, &BriefingSwipe::Target);
        swipes.push_back(
            {swipe->From, swipe->To, known == _briefing.Swipes.end() ? 0 : known->Column, i, i == _briefing.Lit});
    }
    return swipes;
}

// Entries are indices of chips, targets or swipes, and StepAt has to tell these apart by the same
// tests. The lit entry leads and the others keep their order: with 1 lit of three, 1, 0, 2.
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
        // When no chip has a target of its own the first is still shown, and StepAt sends its ball
        // to the lit target.
        if (order.empty() && !_briefing.Chips.empty()) order.push_back(0);
        return order;
    }
    if (!IsRing()) return SwipeOrder();
    return litFirst(_briefing.Lit, static_cast<int>(_briefing.Targets.size()), [](int) { return true; });
}

std::vector<int> BriefingDemo::SwipeOrder() const {
    std::vector<int> order(_swipes.size());
    std::iota(order.begin(), order.end(), 0);
    // False sorts before true, so the negated Lit brings lit swipes to the front.
    std::ranges::stable_sort(order, {}, [&](int index) {
        const Swipe& swipe = _swipes[static_cast<std::size_t>(index)];
        return std::tuple(!swipe.Lit, swipe.Column, swipe.Target);
    });
    return order;
}

BriefingDemo::Step BriefingDemo::StepAt(int shown, float seconds) const {
    const auto index = static_cast<std::size_t>(shown);
    int target = shown;
    if (_chips)
        target = _briefing.ChipTargets[index] >= 0 ? _briefing.ChipTargets[index] : _briefing.Lit;
    else if (!IsRing())
        target = _swipes[index].Target;
    // Starts and Targets are read with the same index and have to run in parallel.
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
    // A single chip stands in the middle of the card; several share its full width, so three on a
    // card of 320 at scale 1 are (320 - 16) / 3 = 101.3 wide.
    const float width = count == 1 ? 0.56f * _card.Width
                                   : (_card.Width - gap * static_cast<float>(count - 1)) / static_cast<float>(count);
    const float left = count == 1 ? _card.Center().X - 0.5f * width : _card.X;
    const auto [down, up] = ChipPress(step.Target);
    const float seconds = step.Seconds, held = (seconds - down) / (up - down);
    Finger finger;
    for (int i = 0; i < count; ++i) {
        const Rect chip{left + (width + gap) * static_cast<float>(i), _card.Y - 62.0f * _scale, width, 44.0f * _scale};
        const bool isLit = count == 1 || i == _briefing.LitChip;
        HudPaint::Plate(chip, isLit ? _skin.Theme.Pill : _skin.Theme.Glass,
                        isLit ? Gold.WithAlpha(0.97f) : Color::White);
        HudPaint::FitLabel(chip, _briefing.Chips[static_cast<std::size_t>(i)],
                           isLit ? _styles.BriefChipOn : _styles.BriefChip);
        if (i != step.Shown) continue;
        // The name stays readable, and a single button's ring and target are seen behind the hand.
        const auto target = _court.Find(step.End);
        const float aside = count > 1 ? 0.0f : target && target->X > chip.Center().X ? -0.35f : 0.35f;
        finger.Tip = {chip.Center().X + aside * chip.Width, chip.Y + 0.15f * chip.Height};
        // As the gauge fills.
        if (const float room = chip.Width - 24.0f * _scale; Holds() && held > 0.0f && held <= 1.0f)
            engine::Gui::Fill({chip.X + 12.0f * _scale, chip.YMax() - 8.0f * _scale, room * held, 3.0f * _scale},
                              isLit ? HudPaint::InkOnGold : Color::White);
    }
    // The press begins 0.2 s before Down and is complete at Down; the lift takes 0.2 s from Up. So
    // the hand shrinks from 1.25 to 1.0, stays there while it holds, and grows again as it fades.
    const float presses = Clamp01((seconds - down) / 0.2f + 1.0f), lifts = Clamp01((seconds - up) / 0.2f);
    finger.Look = {
        .Alpha = 1.0f - Clamp01((seconds - up) / 0.4f), .Scale = 1.25f - 0.25f * (presses - lifts), .FromAbove = true};
    return finger;
}

std::optional<BriefingDemo::Finger> BriefingDemo::DrawRing(const Step& step) const {
    const float seconds = step.Seconds;
    // With a receiver the ball comes down on him and goes on to the target. Without one it comes
    // down on the target and is played up to 2.4 m, at 70 percent of the target's Z.
    const Vec3 spot = _briefing.Receiver.value_or(step.End);
    const Vec3 goal = _briefing.Receiver ? step.End : Vec3{step.End.X, 2.4f, 0.7f * step.End.Z};
    constexpr gameplay::TeamPoint Waiting = gameplay::TeamCoordinator::PasserSpot;
    const Vec3 feet = gameplay::TeamSpace::ToWorld(_state.User, Waiting.U, Waiting.V);
    if (seconds < RingContact) {
        const CourtRing ring = ReceptionRing(_state, feet, RingContact - seconds, seconds > RingTap);
        _court.Ring(ring);
        if (!_briefing.Receiver) _court.Ring({spot, LandingRadius, 0.06f, ring.Color});
    }

    const float played = (seconds - RingContact) / (RingEnds - RingContact);
    if (seconds < RingContact) {
        // The seconds can serve as t because RingContact is 1.0; another contact time would have
        // to be divided out here.
        _court.Ball(step.Start, spot, _briefing.Apex, seconds, 1.0f);
    } else if (seconds < RingEnds) {
        _court.Ball(spot, goal, 2.2f, played, 1.0f);
    } else {
        const float rested = Clamp01((seconds - RingEnds) / 0.7f);
        _court.Ball(spot, goal, 2.2f, 1.0f, 1.0f - rested);
        if (_briefing.Receiver) _court.Splash(goal, rested, step.Color);
    }
    // Only the finger needs the player in view, so ball and rings are already drawn when this
    // gives up.
    const auto player = _court.Find(feet);
    if (!player) return std::nullopt;
    const float appears = Clamp01(seconds / 0.2f), vanishes = Clamp01((seconds - RingContact) / 0.3f);
    // Fully pressed at RingTap, the finger stays down for 0.15 s, since the 0.75 holds back the
    // lift by that part of 0.2 s.
    const float presses = Clamp01((seconds - RingTap) / 0.2f + 1.0f),
                lifts = Clamp01((seconds - RingTap) / 0.2f - 0.75f);
    // Anywhere will do, but not over the words.
    const float lowest = _card.Y - Sketch::HandBelow(_skin.Layout.Unit);
    return Finger{{player->X + 41.0f * _scale, std::min(player->Y + 10.0f * _scale, lowest)},
                  {.Alpha = appears * (1.0f - vanishes), .Scale = 1.3f - 0.3f * (presses - lifts)}};
}

void BriefingDemo::DrawTarget(const Step& step) const {
    if (const auto target = _court.Find(step.End))
        _sketch.Ring(*target, 26.0f * _scale, true, step.End.Y < CourtSketch::FloorHeight ? 0.42f : 1.0f,
                     step.Color.WithAlpha(0.75f));
}

void BriefingDemo::DrawHitter(const Step& step) const {
    const Vec3 feet = _state.Match.UserTeam().Get(*_briefing.Hitter).Position().WithY(0.0f);
    const float left = Strike() - step.Seconds;
    // The last argument turns true once the swipe is over. Only a timed ball leaves room for that,
    // the 0.15 s of SwipeLead before the strike.
    if (left > 0.0f) _court.Ring(AttackRing(_state, feet, left, step.Seconds > _wait + CourtSketch::SwipeSeconds));
    for (int i = 1; i <= 6; ++i)
        if (const auto dot = _court.Find(Vec3::Lerp(feet, step.Start.WithY(0.0f), static_cast<float>(i) / 7.0f)))
            _sketch.Disc(*dot, 3.6f * _scale, Gold);
    if (const auto above = _court.Find(feet.WithY(2.35f))) {
        // The arrowhead bobs by the running clock and not by the step, so it does not jump when
        // the next step begins.
        const float bob = _state.Runner.ReducedMotion()
                              ? 0.0f
                              : 3.0f * _scale * static_cast<float>(std::sin(4.0 * engine::Time::NowExact()));
        const Vec2 tip = *above + Vec2{0.0f, bob};
        const float side = 22.0f * _scale;
        const Rect head{tip.X - side, tip.Y - 0.5f * side, side, side};
        _sketch.Head(head.Grown(3.0f * _scale), 90.0f, tip, Sketch::Navy.WithAlpha(0.6f));
        _sketch.Head(head, 90.0f, tip, Gold.WithAlpha(0.98f));
    }
    // The set ball reaches step.Start at the moment when SwipeFlight begins to draw it from there,
    // so both look like one ball.
    if (_briefing.SetFrom && step.Seconds < Strike())
        _court.Ball(*_briefing.SetFrom, step.Start, 1.4f, step.Seconds / Strike(), 1.0f);
}

void BriefingDemo::DrawSwipes(const Step& step) const {
    for (int i = 0; i < static_cast<int>(_swipes.size()); ++i) {
        if (i == step.Shown) continue;
        const Swipe& other = _swipes[static_cast<std::size_t>(i)];
        const Vec2 way = other.To - other.From;
        _sketch.Arrow(other.From + way * (12.0f * _scale / way.Length()), other.From + way * 0.9f, 4.5f * _scale,
                      other.Lit ? Gold.WithAlpha(0.5f) : Color::White.WithAlpha(0.36f));
    }
    // Shown is an index of _swipes here, because Draw calls this without chips and without a ring.
    // The wait is taken off the time below, which is therefore negative until the gesture begins.
    const Swipe& swipe = _swipes[static_cast<std::size_t>(step.Shown)];
    _sketch.Disc(swipe.From, 6.0f * _scale, Color::White.WithAlpha(0.95f));
    _sketch.GhostSwipe(swipe.From, swipe.To, _skin.Layout.Unit, _scale, step.Seconds - _wait, step.Color, _card.Y);
}

} // namespace presentation
