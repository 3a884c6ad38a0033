/*
 * Shows one teaching hint at a time: a caption box, a ghost hand that performs the gesture, and a
 * tag at the athlete it is about. Show stores the guide and its end time, and Draw, called for
 * each pass, decides which of the three parts fit the moment. Both share _rested, the zero of the
 * hand's animation, which Draw moves along until the gesture is due. Caption, hand and tag are
 * placed from the same layout rules, so that they keep out of each other's way in upright and wide
 * windows.
 */
#include "presentation/hud/lessons/HintSlot.h"

#include <algorithm>
#include <utility>

#include "base/Text.h"
#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/LaneChoiceChips.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/court/CourtReading.h"
#include "presentation/hud/court/ScreenAreas.h"
#include "presentation/hud/lessons/LessonStyles.h"
#include "presentation/hud/lessons/ServeGuides.h"
#include "presentation/hud/lessons/Sketch.h"
#include "presentation/hud/lessons/WarmUpStrip.h"
#include "presentation/hud/panels/ActionPill.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/hud/skin/HudSurface.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/services/GameSettings.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Rect;
using engine::Vec2;
using gameplay::MatchPhase;

constexpr Color BoxNavy{0.07f, 0.14f, 0.30f, 0.94f};
constexpr Color BoxRim{1.0f, 1.0f, 1.0f, 0.75f};

/// Metres over an athlete's feet; the word for what he is about to do hovers below.
constexpr float OverTheTask = 2.5f;
/// Units. In a wide window the hand is large for its gestures, and would hide their arrows.
constexpr float ShortestSpan = 19.0f;
/// Units from the middle of a chip's words up to the finger that points at them.
constexpr float OverTheWords = 1.52f;

/// Without its last full stop; what is all in capitals becomes sentences.
std::string InSentences(std::string_view caption) {
    // The loop takes off each full stop at the end, so three dots vanish as one would.
    std::string_view words = base::Trim(caption);
    while (words.ends_with('.')) words.remove_suffix(1);
    const bool isShouted = !words.empty() && Loc::Upper(words) == words;
    return isShouted ? Loc::Culture().Sentences(words) : std::string(words);
}

// A lane outside 0 to 2 is clamped, so -1, which elsewhere names no lane, gives the first chip
// here.
Rect Chip(const CourtHudLayout& layout, int lane) {
    return CourtHudLayout::SetOptionRect(layout.Bottom, std::clamp(lane, 0, 2), 3);
}

} // namespace

void HintSlot::Show(TeachingGuide guide, float seconds, bool training) {
    // Has to be asked before _training and _until change. A hint that follows while another is
    // still visible leaves the hand in its motion; one that appears anew starts it from the
    // beginning.
    if (!Visible()) _rested = HudState::Now();
    _guide = std::move(guide);
    _training = training;
    _until = HudState::Now() + seconds;
}

// The setting that hides hints does not apply to those of a training.
bool HintSlot::Visible() const { return HudState::Now() < _until && (_training || !GameSettings::Current().HideHints); }

double HintSlot::HandSeconds() const { return HudState::Now() - _rested; }

Rect HintSlot::CaptionArea(const HudSkin& skin) const {
    return skin.Layout.Landscape ? SideCaption(skin.Layout) : TopCaption(skin);
}

Rect HintSlot::TopCaption(const HudSkin& skin) const {
    const Rect &court = skin.Layout.Court, &hints = skin.Layout.HintSwitch;
    const float unit = skin.Layout.Unit, gap = 0.3f * unit;
    // A second line of text makes the box one unit higher, here and in SideCaption; DrawCaption
    // relies on this height for its rows.
    const float height = (_guide.Sub.empty() ? 2.1f : 3.1f) * unit, top = court.Y + 0.5f * unit;
    const float width = std::min(0.86f * court.Width, 19.0f * unit);
    Rect box{court.Center().X - 0.5f * width, top, width, height};
    // From here on the box is only ever pushed down, through max, so the obstacles can be tested
    // one after another.
    if (box.XMax() > hints.X) box.Y = std::max(box.Y, hints.YMax() + gap);
    // A board in the lower half of the court is no obstacle to a caption at the top.
    const auto board = ScreenAreas::Scoreboard(_state.Runner);
    // A serve needs the picture from the board down.
    if (_state.Serve && _state.Match.IsWarmUp())
        box.Y = std::max(box.Y, WarmUpStrip::Bottom(skin.Layout) + gap);
    else if (board && board->Height > 0.0f && board->Y < court.Center().Y)
        box.Y = std::max(box.Y, board->YMax() + gap);
    return box;
}

// Zero means that the caption takes no room at the top; in a wide window it stands at the side.
float HintSlot::CaptionBottom(const HudSkin& skin) const {
    if (_state.Paused() || _state.MatchOver || Caption().empty() || skin.Layout.Landscape) return 0.0f;
    return TopCaption(skin).YMax() + (_guide.Sub.empty() ? 0.5f : 0.7f) * skin.Layout.Unit;
}

void HintSlot::Draw(const HudSkin& skin, const LessonStyles& styles) {
    // These cases skip the pass but keep the hint, while a dead ball, the end of the match or a
    // replay below clears it for good.
    if (_state.Paused() || _state.Resuming || _state.MatchOver || !engine::Camera::Main() || !Visible()) return;
    const MatchPhase phase = _state.Match.Phase();
    if (phase == MatchPhase::DeadBall || phase == MatchPhase::MatchOver || _state.Runner.ReplayPlaying())
        return Clear();
    // Until the gesture is due the animation is held at its start, so that HandSeconds counts from
    // the moment when the player should act.
    if (!GestureIsDue()) _rested = HudState::Now();
    const bool holdsChip = _state.HoldsChip();
    // In a wide window the gauge of a held chip takes the place of the words.
    if (!holdsChip || !skin.Layout.Landscape) DrawCaption(skin, styles);
    // Once the player drags or holds a chip himself, the ghost hand would be in his way.
    if (!_state.Drag && !holdsChip) DrawMark(skin);
}

void HintSlot::DrawCaption(const HudSkin& skin, const LessonStyles& styles) const {
    if (_guide.Caption.empty()) return;
    const float unit = skin.Layout.Unit;
    const Rect box = CaptionArea(skin);
    // The tint applies to whatever the GUI draws next, so this guard has to be made before the
    // line below dims it.
    const HudPaint::Restore restore;
    engine::Gui::Tint.A *= ScreenAreas::OpacityOverBall(_state.Runner, box, skin);
    // The larger plate goes first and shows as a rim of at least two pixels around the box.
    HudPaint::Plate(box.Grown(std::max(2.0f, 0.1f * unit)), skin.Theme.Pill, BoxRim);
    HudPaint::Plate(box, skin.Theme.Pill, BoxNavy);

    const float left = box.X + 0.8f * unit, room = box.Width - 1.6f * unit;
    // The key holds the raw caption, so another caption gets a text of its own. The result is just
    // a view, and its string has to live on in Texts.
    const std::string_view caption =
        skin.Texts.Kept({"Sentences", _guide.Caption}, [&] { return InSentences(_guide.Caption); });
    HudPaint::FitLabel({left, box.Y + 0.15f * unit, room, 1.8f * unit}, caption, styles.Caption);
    if (!_guide.Sub.empty())
        HudPaint::FitLabel({left, box.Y + 1.85f * unit, room, 1.1f * unit}, _guide.Sub, styles.Sub);
}

Rect HintSlot::SideCaption(const CourtHudLayout& layout) const {
    const float unit = layout.Unit, height = (_guide.Sub.empty() ? 2.1f : 3.1f) * unit;
    const bool tapsChip = _guide.Kind == TeachingGuideKind::TapChip;
    const float hand = (tapsChip ? Chip(layout, _guide.ScreenLane) : layout.Interaction).Center().X;
    // The caption takes the side that the hand does not move to: a way to the left puts it on the
    // right.
    const bool isRight = Way().X < 0.0f;
    const float edge = isRight ? layout.Area.XMax() - hand : hand - layout.Area.X;
    // Without a hand the prompt stands there, or the wider banner of a point, which they keep off where they have room.
    // The hand of a serve leans out on its way to a corner.
    const float clear = _guide.Kind == TeachingGuideKind::None
                            ? std::clamp(edge - 11.5f * unit, 7.5f * unit, 11.0f * unit)
                            : Sketch::HandBelow(unit) * (_guide.Kind == TeachingGuideKind::ServeDrag ? 1.2f : 1.0f);
    // Example with a unit of 20, 500 pixels to the edge and no hand: clear is 500 - 230 = 270,
    // clamped to 220, and the width is the smaller of 500 - 220 - 10 = 270 and 320.
    const float width = std::min(edge - clear - 0.5f * unit, 16.0f * unit);
    return {isRight ? hand + clear : hand - clear - width, layout.Bottom.Y - 0.5f * unit - height, width, height};
}

// A pending reception decides alone, then a pending attack: the gesture is due just in the perfect
// phase of its ring. Without either, any open chance to aim counts.
bool HintSlot::GestureIsDue() const {
    using enum PassRingPhase;
    if (const auto& receive = _state.Receive)
        return CourtReading::PassPhase(_state, _state.SecondsTo(receive->ContactSimTime)) == Perfect;
    if (const auto& attack = _state.Attack)
        return CourtReading::SpikePhase(_state, _state.SecondsTo(attack->ContactSimTime)) == Perfect;
    return !_state.CurrentAimOpportunity().IsNone();
}

Vec2 HintSlot::Thumb(const CourtHudLayout& layout) const {
    const Rect& room = layout.Interaction;
    Vec2 thumb{room.Center().X, room.YMax() - 0.22f * room.Height};
    if (!layout.Landscape) return thumb;
    // The middle chip stands for the whole row. The thumb is raised until the hand below it ends
    // over the words, while min keeps the upright place if that is higher already.
    const Rect chip = Chip(layout, 1);
    const Rect words = _guide.Kind == TeachingGuideKind::SpikeDrag ? CourtHudLayout::TipChipRect(chip) : chip;
    thumb.Y = std::min(thumb.Y, words.Y - Sketch::HandBelow(layout.Unit));
    return thumb;
}

// Lanes 0 and 2 lead straight left and right, and other values lead up. The heading of a spike
// need not have length 1, so DrawMark divides by its length before use.
Vec2 HintSlot::Way() const {
    constexpr Vec2 AwayFromThumb{0.0f, -1.0f};
    if (_guide.Kind == TeachingGuideKind::SpikeDrag) {
        const auto swipes = ActionPill::SpikeArrows(ActionPrompts::SpikesInwards(_state));
        const bool namesOne = _guide.ScreenLane >= 0 && _guide.ScreenLane < static_cast<int>(swipes.size());
        return namesOne ? swipes[static_cast<std::size_t>(_guide.ScreenLane)].Heading : AwayFromThumb;
    }
    return _guide.ScreenLane == 0 ? Vec2{-1.0f, 0.0f} : _guide.ScreenLane == 2 ? Vec2{1.0f, 0.0f} : AwayFromThumb;
}

// A TargetV above 0 marks a hint with a place to aim at, here as in DrawMark and DrawTag. For a
// serve its depth sets how long the hand holds.
float HintSlot::HeldSeconds() const {
    // Held longer, a spike's gauge would get into the red.
    constexpr float Tap = 0.3f;
    return _state.Serve && _guide.TargetV > 0.0f ? ServeGuides::HoldSeconds(_state, _guide.TargetV) : Tap;
}

void HintSlot::DrawMark(const HudSkin& skin) const {
    const CourtHudLayout& layout = skin.Layout;
    // Distances of the gestures are shares of this span. With a unit of 20 it is at least 380, and
    // a spike's drag of 0.3 is then at least 114 pixels long.
    const float unit = layout.Unit, span = std::max(Gesture::Scale(), ShortestSpan * unit);
    const bool still = _state.Runner.ReducedMotion();
    const double seconds = HandSeconds();
    const Vec2 thumb = Thumb(layout), way = Way();
    switch (_guide.Kind) {
        case TeachingGuideKind::None:
            return;
        case TeachingGuideKind::SwipeLane:
            // The drag starts a little before the thumb's place and ends beyond it, 0.22 of the
            // span in total.
            _sketch.GhostDrag(thumb - way * (0.06f * span), thumb + way * (0.16f * span), unit, seconds, still);
            break;
        case TeachingGuideKind::TapChip:
            _sketch.GhostTap(Chip(layout, _guide.ScreenLane).Center() - Vec2{0.0f, OverTheWords * unit}, unit, true,
                             seconds, still, HeldSeconds());
            break;
        case TeachingGuideKind::SpikeDrag:
            _sketch.GhostDrag(thumb, thumb + way / way.Length() * (0.3f * span), unit, seconds, still);
            break;
        // Both ways out of this case return, so a serve gets no tag.
        case TeachingGuideKind::ServeDrag: {
            const ServeGuides guides(_state, skin, _sketch);
            if (_guide.TargetV > 0.0f) return guides.DrawAimed({_guide.TargetU, _guide.TargetV});
            return guides.DrawPlain(thumb - Vec2{0.0f, 0.04f * span}, {0.0f, 6.0f});
        }
        case TeachingGuideKind::TapAnywhere:
            _sketch.GhostTap(thumb, unit, false, seconds, still, HeldSeconds());
            break;
    }
    DrawTag(skin);
}

void HintSlot::DrawTag(const HudSkin& skin) const {
    if (!_guide.Athlete) return;
    const gameplay::TeamSide side = _guide.AthleteIsOpponent ? Opponent(_state.User) : _state.User;
    const engine::Vec3 feet = _state.Match.Team(side).Get(*_guide.Athlete).Position();
    const float unit = skin.Layout.Unit;
    // The lower bound is applied last and wins: on a screen 400 wide with a unit of 20, the
    // smaller of 60 and 42 is 42, which is raised to 44.
    const float size = std::max(std::min(3.0f * unit, 0.105f * engine::Screen::Size().X), 44.0f);
    const auto athlete = ScreenAreas::Square(feet.WithY(1.4f), size);
    if (!athlete) return;
    const std::string_view words =
        _guide.AthleteIsOpponent
            ? skin.Texts.T("lesson.their-hitter")
            : skin.Texts.Kept({"Jersey", _guide.Athlete->Value}, [&] {
                  return "#" + std::to_string(gameplay::LaneChoiceChips::JerseyNumber(*_guide.Athlete));
              });
    // Keeps the middle of the tag half an athlete's square away from the screen's edges, so he can
    // be named even when he stands partly outside.
    const float middle = std::clamp(athlete->Center().X, 0.5f * size, engine::Screen::Size().X - 0.5f * size);
    const float height = 1.3f * unit;
    const auto task = CourtProjector().ToGui(feet.WithY(OverTheTask));
    // GUI Y falls upwards, so min picks the higher of two places: 1.6 units over the athlete's
    // square, or just above the point over his head. If that point is not in view, the first
    // decides.
    const float top = std::min(athlete->Y - 1.6f * unit, task ? task->Y - height : athlete->Y);
    const Rect tag{middle - 4.0f * unit, top, 8.0f * unit, height};
    const bool cueShows = !_state.Cue.Words(HudState::Now(), _state.TrainingFeedback).empty();
    // The tag is the least important of the texts and is left out when it would cover the cue, the
    // caption or, further below, the target that the hint is about.
    if (cueShows && HudSurface::Overlap(tag, ScreenAreas::CueArea(_state, skin))) return;
    if (!_guide.Caption.empty() && HudSurface::Overlap(tag, CaptionArea(skin))) return;
    const engine::Vec3 aim = gameplay::TeamSpace::OpponentCourtToWorld(_state.User, _guide.TargetU, _guide.TargetV);
    if (const auto target = CourtProjector().ToGui(aim); _guide.TargetV > 0.0f && target && tag.Contains(*target))
        return;
    // The drill's marks stand right behind it.
    HudPaint::OnBackdrop(tag, words, skin.Styles.Label, skin.Theme.Backdrop);
}

} // namespace presentation
