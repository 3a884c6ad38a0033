#include "presentation/hud/HudControls.h"

#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/live_match/ContactHaptics.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/sound/CourtAudio.h"

namespace presentation {

namespace {

/// Real seconds; a shorter frame never hangs.
constexpr float ShortestHang = 1.0f / 15.0f;
/// Where all frames last longer, one hangs that lasts so many times as long as they usually do.
constexpr float HangRatio = 1.5f;

} // namespace

void HudControls::Tick() {
    if (State.OverlayOpen) return;
    if (State.Resuming && HudState::Now() >= State.Resuming->Until) State.ResumeAfterCountdown();
    if (State.Paused()) return Touches.Ignore();

    PassOverStall();
    Touches.Read();
    // A finger that has come just now may find no later frame before the contact.
    Gestures.CommitHeldReceptionTap();
    Spike.SwingHeldSpike();
    Spike.SwingArmedTip();
    ExpirePrimedSet();
    CueOpenWindow();
    NoteAsked();
}

/// Nobody can stop a gauge that leaps, so what a frame hangs does not count for a chip that is held. Nor does the time
/// for which the finger has slipped off it.
void HudControls::PassOverStall() {
    const float frame = engine::Time::Delta();
    const float counted = std::min(frame, std::max(ShortestHang, HangRatio * _usualFrame));
    const float stall = State.HasLeftChip() ? frame : frame - counted;
    _usualFrame = base::Lerp(_usualFrame, counted, 0.2f);
    if (State.ServeHold) State.ServeHold->Since = State.ServeHold->Since + stall;
    if (State.SpikeHold) State.SpikeHold->Since = State.SpikeHold->Since + stall;
}

void HudControls::ExpirePrimedSet() {
    if (!State.Primed.Swipe || HudState::Now() <= State.Primed.Until) return;
    State.ClearSelectionBuffer();
    // Before the pass, the set is still to come.
    State.Say(State.Primed.FromReception ? "hud.cue.not-yet" : "hud.cue.too-late");
}

void HudControls::CueOpenWindow() {
    if (!State.ReceptionWindowOpen() || State.Receive->Automatic || State.Receive->Committed) return;
    if (std::exchange(_windowCued, State.Receive->Opportunity) == State.Receive->Opportunity) return;
    ++WindowCueCount;
    ContactHaptics::PlayWindowOpen();
    if (CourtAudio* audio = State.Runner.Audio()) audio->PlayCue();
}

void HudControls::NoteAsked() {
    const bool passes =
        State.Receive && !State.Receive->Automatic && !State.ReceptionTapped() && !ActionPrompts::TooEarlyToTap(State);
    const bool attacks = !State.AttackAnswered() && State.AttackWindowOpen(State.MatchNow());
    if (passes || attacks) State.LastAsked = HudState::Now();
}

} // namespace presentation
