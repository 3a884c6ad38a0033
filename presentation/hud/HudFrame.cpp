/*
 * Draws the match display in a GUI pass and, separately, updates the marks on the court's floor. A
 * pass first refreshes the skin and collects the athletes' labels, since the parts drawn
 * afterwards are given both. Then it shows the choice of an opponent, the full match display or,
 * for a clean picture, the messages alone. The shared state decides what is hidden.
 */
#include "presentation/hud/HudFrame.h"

#include "base/Text.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/device/AndroidPerformanceBenchmark.h"
#include "presentation/hud/MatchFinishDirector.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/court/HudRings.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/hud/panels/DeveloperOverlay.h"
#include "presentation/hud/panels/OpponentSelection.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/services/GameSettings.h"

namespace presentation {

void HudFrame::Draw() {
    if (_state.OverlayOpen) return;
    _skin.Refresh();
    _controls.Band.BeginPass();
    ReserveAthleteLabels();
    // Runs before the branches, so the score is followed even while the chrome itself is not
    // drawn.
    _chrome.TrackScore();
    if (_state.Runner.ChoosingOpponent())
        DrawOpponentSelection(_state, _skin);
    else if (!AndroidPerformanceBenchmark::CleanPicture)
        DrawMatch();
    else if (!_state.Runner.ReplayPlaying())
        _messages.Draw();
}

void HudFrame::DrawMatch() {
    _chrome.Draw();
    _messages.Draw();
    _bottom.Draw();
    DrawActionPill();
    // They lie where the live camera sees the court.
    if (PlayRuns() && !_state.Runner.ReplayPlaying()) _overlays.Draw(_feedback);
    if (_state.MatchOver) DrawSkipButton();
    _state.Lessons->DrawHint(_skin);
    if (_chrome.ShowsDebug()) DrawDeveloperOverlay(_skin, _state.Runner);
}

bool HudFrame::PlayRuns() const { return !_state.Paused() && !_state.Resuming && !_state.MatchOver; }

void HudFrame::ReserveAthleteLabels() {
    _labels.Clear();
    const CourtProjector projector;
    const float unit = _skin.Layout.Unit;
    for (const AthletePresenter* athlete : _state.Runner.Athletes()) {
        // A hidden label, or one behind the camera, reserves no room.
        const auto at = athlete->LabelVisible() ? projector.ToGui(athlete->LabelPosition()) : std::nullopt;
        if (!at) continue;
        const std::string_view text = _skin.Texts.Joined({athlete->LabelText()});
        // The width is estimated from the text's length, not measured: 8 units of text give 0.75 *
        // 8 + 1 = 7 layout units. The rectangle is centred on the projected point.
        const float width = (0.75f * static_cast<float>(base::Units(text)) + 1.0f) * unit, height = 1.3f * unit;
        _labels.Add({at->X - 0.5f * width, at->Y - 0.5f * height, width, height}, text);
    }
}

void HudFrame::DrawActionPill() {
    // Cleared before any return, so that no area of an earlier pass still takes a tap to tip.
    _state.TipPrompt = {};
    const app::PlayerPreferences& preferences = GameSettings::Current();
    // The gauge of a held chip stands in the pill's place.
    if (preferences.HideHints || _state.HoldsChip()) return _pill.Clear();
    std::string_view words = ActionPrompts::Prompt(_controls, _skin.Texts);
    // The readout of a drag gets the pill only when no prompt has words for it.
    if (words.empty()) words = ActionPrompts::DragReadout(_state, _skin.Texts);
    const ActionPill::Content content{words, _controls.Band.ChipsOnScreen(), !preferences.HideSwipeHints,
                                      ActionPrompts::SpikesInwards(_state), ActionPrompts::BlockableLanes(_state)};
    // The tip prompt is recognised by its closing words, so a change of that wording must be made
    // here too.
    if (words.ends_with("TAP TO TIP")) _state.TipPrompt = ActionPill::Place(_skin, content);
    _pill.Draw(_skin, content, HudState::Now(), _state.Runner.ReducedMotion());
}

void HudFrame::DrawSkipButton() const {
    MatchFinishDirector* finish = _state.Runner.Finish();
    // While a finger from before is still down, there is no button for it to press.
    if (!finish || !_state.Runner.ApplicationOwned() || _state.WaitsForRelease) return;
    // Without a style or label the button is invisible, and a press anywhere in the layout's area
    // skips the finish.
    if (engine::Gui::Button(_skin.Layout.Area, {}, engine::Gui::NoStyle())) finish->Skip();
}

void HudFrame::SyncMarkers() {
    const LiveMatch& runner = _state.Runner;
    for (AthletePresenter* athlete : runner.Athletes()) athlete->SetRoleLabelVisibility(_state.Lessons->HintVisible());
    _aimMarker.Sync(_state);

    CourtMarkers* markers = runner.Markers();
    if (!markers) return;
    const bool covered = _state.OverlayOpen || runner.ChoosingOpponent() || runner.ReplayPlaying();
    const bool unwanted = GameSettings::Current().HideHints || AndroidPerformanceBenchmark::CleanPicture;
    markers->Begin();
    // Only the adding of rings hangs on the conditions; Begin and End run in either case.
    if (PlayRuns() && !covered && !unwanted) AddPromptRings(_controls, *markers);
    markers->End();
}

} // namespace presentation
