/*
 * Decides which single message stands across the court. Draw first lets a serve dismiss the last
 * point's banner, then goes down a fixed order: countdown, pause, end of the match, replay,
 * result, cue. The three optional members carry from one pass to the next what the state does not
 * tell: the countdown's last frame, when the finish first appeared and which result has given way.
 */
#include "presentation/hud/panels/CenterMessages.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/ContactFeedback.h"
#include "presentation/hud/court/ScreenAreas.h"
#include "presentation/hud/input/Swipe.h"
#include "presentation/hud/panels/Banners.h"
#include "presentation/hud/rules/CueCopy.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

void CenterMessages::Draw() {
    FollowServe();
    const RealMoment now = HudState::Now();
    if (const auto& countdown = _state.Resuming; countdown && now < countdown->Until) {
        _countedIn = engine::Time::Frame();
        if (!countdown->Silent)
            DrawMessage(_skin.Texts.F("hud.resuming", static_cast<int>(std::ceil(countdown->Until - now))));
    } else if (_state.Paused() && !_state.MatchOver) {
        // Leaves out the pause message in the one frame after the countdown, when the match still
        // counts as paused. If the last counted frame was 100, frame 101 stays bare and 102 would
        // show the message again.
        if (_countedIn != engine::Time::Frame() - 1) DrawMessage(_skin.Texts.T("hud.paused"));
    } else if (_state.MatchOver && _state.Runner.ApplicationOwned()) {
        // Set once, so the seconds handed to the banner start at 0 and keep growing.
        if (!_finishShownAt) _finishShownAt = now;
        Banners::DrawFinish(_state, _skin, now - *_finishShownAt);
    } else if (_state.Runner.ReplayPlaying()) {
        return;
    } else if (ResultStands()) {
        Banners::DrawResult(_state, _skin);
    } else {
        DrawCue();
    }
}

void CenterMessages::FollowServe() {
    const bool swipes = _state.Dragging(GestureKind::PendingServe) && Swipe(_state).Drag.CanCommit;
    // Remembers the moment of the result, not a mere yes, so the next point, with another moment,
    // brings its banner up again.
    if (swipes || _state.ServeHold) _dismissed = _state.Result.At;
}

bool CenterMessages::ResultStands() const { return !_state.Result.Label.empty() && _dismissed != _state.Result.At; }

void CenterMessages::DrawMessage(std::string_view words) const {
    const engine::Rect court = _skin.Layout.Court;
    // On a court 50 units high the strip starts 20 units below its top.
    HudPaint::OnBackdrop({court.X, court.Y + 0.4f * court.Height, court.Width, 3.0f * _skin.Layout.Unit}, words,
                         _skin.Styles.Big, _skin.Theme.Backdrop);
}

std::string_view CenterMessages::AmbientCue() const {
    const ImpactFeedback* impacts = _state.Runner.Feedback();
    // A held cue silences the ambient one, and DrawCue falls back to the held words.
    if (!impacts || _state.Cue.Held(HudState::Now())) return {};
    // Both flags change the words, so both belong in the key.
    const bool training = _state.TrainingFeedback, graded = _feedback.Fresh();
    return _skin.Texts.Kept({"Ambient", impacts->Cue(), training, graded}, [&] {
        const std::string words = CueLine::FeedbackCueWords(CueCopy::Display(impacts->Cue()), training);
        // Fresh contact feedback already grades the timing, so the same grade is not told twice.
        return graded && CueCopy::IsTimingGrade(words) ? std::string() : words;
    });
}

void CenterMessages::DrawCue() const {
    std::string_view words = AmbientCue();
    if (words.empty()) words = _state.Cue.Words(HudState::Now(), _state.TrainingFeedback);
    if (words.empty()) return;
    const engine::Rect slot = ScreenAreas::CueSlot(_state, _skin);
    // Opacity is judged by the width of the words, not of the slot: 8 units of text in a slot of
    // 20 count only from 6 to 14, so a ball near the slot's edge does not matter.
    const float width = std::min(slot.Width, _skin.Styles.Cue.Measure(words).X);
    const HudPaint::Restore restore;
    engine::Gui::Tint.A *= ScreenAreas::OpacityOverBall(
        _state.Runner, {slot.Center().X - 0.5f * width, slot.Y, width, slot.Height}, _skin);
    HudPaint::OnBackdrop(slot, words, _skin.Styles.Cue, _skin.Theme.Backdrop);
}

} // namespace presentation
