/*
 * Paints the foot of the screen and passes taps on its buttons to the match runner or into the
 * match. Draw chooses between the match's end, a standstill, the chips and, when the chip band
 * reports that it drew nothing, a plain line of text. The wording comes from BottomText, which
 * looks at the same state again. One flag outlives a pass: _scoutShown, which shuts off the
 * opponent's habit for good once a rally has begun.
 */
#include "presentation/hud/panels/BottomBand.h"

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/panels/BottomText.h"
#include "presentation/hud/skin/GameButton.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/hud/skin/HudSurface.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using engine::Rect;
using gameplay::MatchPhase;

/// Units.
constexpr float Inset = 0.6f;

} // namespace

// Outside a warm-up the flag starts set, so the habit strip is not shown at all.
BottomBand::BottomBand(HudControls& controls, const HudSkin& skin)
    : _controls(controls), _skin(skin), _scoutShown(controls.State.Match.IsWarmUp()) {}

Rect BottomBand::StatusLine() const {
    const Rect inner = _skin.Layout.Bottom.Grown(-Inset * _skin.Layout.Unit);
    return {inner.X, inner.Y, inner.Width, 1.6f * _skin.Layout.Unit};
}

// What the status line leaves, less the same inset at the foot: in a band 6 units high the line
// spans 0.6 to 2.2 and the row 2.2 to 5.4.
Rect BottomBand::Row() const {
    const Rect line = StatusLine();
    return {line.X, line.YMax(), line.Width, _skin.Layout.Bottom.YMax() - Inset * _skin.Layout.Unit - line.YMax()};
}

void BottomBand::Draw() {
    const HudState& state = _controls.State;
    // Latched ahead of the early return, so that a rally counts even in a pass that draws nothing.
    if (state.Match.Phase() == MatchPhase::InPlay) _scoutShown = true;
    const bool paused = state.Paused() || state.Resuming;
    // An idle pause that is not also a pause gets past this, so its button is there whoever owns
    // the runner.
    if ((state.MatchOver || paused) && state.Runner.ApplicationOwned()) return;
    if (state.MatchOver)
        DrawMatchOver();
    else if (paused || state.Match.Phase() == MatchPhase::IdlePause)
        DrawStandstill();
    else if (!_controls.Band.Draw(_skin))
        DrawWithoutChips();
}

void BottomBand::DrawMatchOver() const {
    HudState& state = _controls.State;
    const HudStyles& styles = _skin.Styles;
    HudPaint::Plate(_skin.Layout.Bottom, _skin.Theme.Panel);
    HudPaint::FitLabel(StatusLine(), BottomText::Of(state, _skin.Texts).Title,
                       _skin.Layout.Landscape ? styles.Label : styles.Big);
    // The right half is tried only if the left was not tapped, so one pass cannot ask for both.
    if (GameButton(state, HudSurface::Chip(Row(), 0, 2), _skin.Texts.T("hud.rematch"), styles.Chip))
        state.Runner.Rematch();
    else if (GameButton(state, HudSurface::Chip(Row(), 1, 2), _skin.Texts.T("hud.choose-opponent.button"), styles.Chip))
        state.Runner.ChooseOpponent();
}

void BottomBand::DrawStandstill() const {
    HudState& state = _controls.State;
    HudPaint::Plate(_skin.Layout.Bottom, _skin.Theme.Panel);
    HudPaint::FitLabel(StatusLine(), BottomText::Of(state, _skin.Texts).Title, _skin.Styles.Label);
    // Other pauses come here too, but get the title alone.
    if (state.Match.Phase() == MatchPhase::IdlePause &&
        GameButton(state, HudSurface::Chip(Row(), 0, 1), _skin.Texts.T("hud.continue"), _skin.Styles.Chip))
        state.Send(std::make_shared<gameplay::ContinueCommand>(state.User, state.Stamp().Seconds));
}

void BottomBand::DrawWithoutChips() const {
    const HudState& state = _controls.State;
    // These moments leave the foot bare, even if options or threats are still set.
    if (state.Serve || state.Receive || state.Attack || state.Match.SetterTipCommitted() ||
        _controls.Choices.SetterTipSending())
        return;
    if (state.Options || state.Threats)
        return HudPaint::OnBackdrop(Row(), BottomText::Of(state, _skin.Texts).Line, _skin.Styles.HelperAction,
                                    _skin.Theme.Backdrop);

    if (_scoutShown || state.Match.Phase() != MatchPhase::PreServe) return;
    // BottomText fills the line before a serve only while scouting lasts; without it no plate is
    // drawn either.
    const std::string_view habit = BottomText::Of(state, _skin.Texts).Line;
    if (habit.empty()) return;
    const float unit = _skin.Layout.Unit;
    const Rect strip{StatusLine().X, _skin.Layout.Bottom.Y + 0.2f * unit, StatusLine().Width, 1.5f * unit};
    HudPaint::Plate(strip, _skin.Theme.Glass);
    HudPaint::Shadowed(strip, habit, _skin.Styles.Context);
}

} // namespace presentation
