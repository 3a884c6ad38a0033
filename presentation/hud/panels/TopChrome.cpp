/*
 * Draws the pause button, the score board and the match point tag, and handles presses on the
 * pause button. TrackScore compares the score with that of the pass before and feeds the reveal
 * that governs the tag; it has to run in each pass, or a change is noticed late. Draw then reads
 * the reveal and the match state. A press goes to the application's handler if the application
 * owns the match, and otherwise pauses or resumes the match directly.
 */
#include "presentation/hud/panels/TopChrome.h"

#include <algorithm>

#include "app/catalogues/ClubIdentity.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/skin/GameButton.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Gui;
using engine::Rect;
using engine::Vec2;

// How long a change of score keeps the reveal up when no other reason holds it.
constexpr float ScoreFlashSeconds = 2.0f;
constexpr float ResumeDelaySeconds = 0.5f;

/// Empty when neither side has match point.
std::string_view MatchPointKey(const HudState& state) {
    // Both sides can have match point at once, so the opponent's is worked out before the user's
    // is tested.
    const bool theirs = state.Match.Rules().IsMatchPoint(Opponent(state.User));
    if (state.Match.Rules().IsMatchPoint(state.User)) return theirs ? "hud.match-point.both" : "hud.match-point.yours";
    return theirs ? "hud.match-point.theirs" : "";
}

void DrawPlayIcon(Vec2 center, float height, float stroke) {
    const float half = 0.5f * height;
    const Vec2 top = center + Vec2{-0.6f * half, -half}, foot = center + Vec2{-0.6f * half, half};
    const Vec2 tip = center + Vec2{0.9f * half, 0.0f};
    // Three strokes from corner to corner draw the triangle as an outline.
    for (const auto& [from, to] : {std::pair{top, tip}, {tip, foot}, {foot, top}})
        HudPaint::Line(from, to, 0.6f * stroke, Color::White);
}

void DrawPauseIcon(Vec2 center, float height, float stroke) {
    // The bars run from -2 to -1 and from 1 to 2 strokes, which leaves a gap of two strokes around
    // the centre.
    for (const float left : {-2.0f * stroke, stroke})
        Gui::Fill({center.X + left, center.Y - 0.5f * height, stroke, height}, Color::White);
}

} // namespace

void TopChrome::TrackScore() {
    const RealMoment now = HudState::Now();
    const std::pair score{_state.Match.Rules().ScoreNear(), _state.Match.Rules().ScoreFar()};
    // The new score is stored in the same step as the old one is taken, so one change flashes
    // once. The first pass has nothing to compare with and does not flash.
    if (const auto seen = std::exchange(_score, score); seen && *seen != score)
        _scoreReveal.Flash(now, ScoreFlashSeconds);
    // Match point, a pause, the resume countdown and the end of the match each hold the reveal for
    // as long as they last.
    _scoreReveal.Set(!MatchPointKey(_state).empty() || _state.Paused() || _state.Resuming || _state.MatchOver, now);
}

bool TopChrome::MatchPointTagVisible() const {
    return _scoreReveal.Visible(HudState::Now()) && !MatchPointKey(_state).empty();
}

void TopChrome::Draw() {
    // Either sign of the end removes the pause control, and the developer's switch with it.
    if (!_state.MatchOver && !_state.Match.Rules().IsMatchOver()) DrawPauseControl();
    _state.Lessons->DrawPanels(_skin);
    if (_skin.Layout.Score.Width > 0.0f && !_state.Match.IsWarmUp()) DrawScore();
    if (MatchPointTagVisible()) DrawMatchPointTag();
}

void TopChrome::DrawPauseControl() {
    const CourtHudLayout& layout = _skin.Layout;
    HudPaint::Plate(layout.Pause, _skin.Theme.GlassCircle);
    // Both icons take the same arguments, so the choice is a plain function pointer. The icon
    // shows what a press will do.
    const auto drawIcon = _state.Paused() ? DrawPlayIcon : DrawPauseIcon;
    drawIcon(layout.Pause.Center(), 0.3f * layout.Pause.Height, std::max(3.0f, 4.0f * layout.UiScale));
    // The button has no look of its own, and its touch area is laid out apart from the visible
    // plate.
    if (GameButton(_state, layout.PauseTouch, {}, Gui::NoStyle())) PressPause();
    if (!_state.Runner.ApplicationOwned()) DrawDebugSwitch();
}

void TopChrome::PressPause() {
    // Comes first, so that a gesture in progress does not live on through the pause or the resume.
    _state.CancelGesture();
    if (_state.Runner.ApplicationOwned()) {
        // A copy, since the handler may end the match, which forgets its handlers.
        if (const auto handler = _state.Runner.PauseRequested) handler();
    } else if (_state.Paused()) {
        // Resuming goes through a countdown instead of taking effect at once.
        _state.ShowResumeCountdown(ResumeDelaySeconds);
    } else {
        _state.Send(std::make_shared<gameplay::PauseMatchCommand>(_state.User, _state.Stamp().Seconds));
    }
}

void TopChrome::DrawDebugSwitch() {
    const CourtHudLayout& layout = _skin.Layout;
    const float unit = layout.Unit;
    const Rect area{layout.Area.XMax() - 3.0f * unit, layout.HintSwitch.YMax() + 0.2f * unit, 2.8f * unit, 1.2f * unit};
    // Gui::Toggle knows nothing of the HUD's own list of button areas, so this one is entered by
    // hand.
    _state.ButtonRects.push_back(area);
    _showsDebug = Gui::Toggle(area, _showsDebug, "DEV", HudPaint::Sized(Gui::ToggleStyle(), 0.8f * unit));
}

void TopChrome::DrawScore() const {
    const Rect& board = _skin.Layout.Score;
    const float half = 0.5f * board.Width, margin = 0.3f * _skin.Layout.Unit;
    HudPaint::Plate(board, _skin.Theme.Glass);
    // Draws one half of the board, the name above the points. The upper-case name is kept by team
    // and the digits by score, so neither is built anew in each pass.
    const auto draw = [&](float left, gameplay::TeamSide side, int score) {
        const std::string_view team = _state.Runner.TeamName(side);
        const auto name = _skin.Texts.Kept({"Team", team}, [&] { return app::ClubIdentity::UpperName(team); });
        const auto points = _skin.Texts.Kept({"Score", score}, [&] { return std::to_string(score); });
        const float x = left + margin, width = half - 2.0f * margin;
        HudPaint::FitLabel({x, board.Y + 0.08f * board.Height, width, 0.34f * board.Height}, name,
                           _skin.Styles.TeamName);
        HudPaint::FitLabel({x, board.Y + 0.36f * board.Height, width, 0.6f * board.Height}, points, _skin.Styles.Score,
                           HudPaint::Gold);
    };
    // In the order of the hall's board.
    draw(board.X, gameplay::TeamSide::Near, _state.Match.Rules().ScoreNear());
    draw(board.X + half, gameplay::TeamSide::Far, _state.Match.Rules().ScoreFar());
}

void TopChrome::DrawMatchPointTag() const {
    const Rect slot = _skin.Layout.ScorePill;
    // The 0.18 above, and as much left below, centre the tag in its slot.
    const Rect tag{slot.X, slot.Y + 0.18f * slot.Height, slot.Width, 0.64f * slot.Height};
    // Must precede the reveal, whose changes to the drawing state are to end with this tag.
    const HudPaint::Restore restore;
    HudPaint::PushReveal(_scoreReveal, tag, HudState::Now(), _state.Runner.ReducedMotion());
    HudPaint::Plate(tag, _skin.Theme.Pill, HudPaint::Gold.WithAlpha(0.97f));
    HudPaint::FitLabel(tag, _skin.Texts.T(MatchPointKey(_state)), _skin.Styles.PillCaption);
}

} // namespace presentation
