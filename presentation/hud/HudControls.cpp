#include "presentation/hud/HudControls.h"

#include <algorithm>
#include <utility>

#include "engine/core/Time.h"
#include "presentation/live_match/ContactHaptics.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/sound/CourtAudio.h"

namespace presentation {

namespace {

/// Nobody can stop a gauge that leaps. So of a frame that hangs, only these seconds count for a chip that is held.
constexpr float LongestGaugeFrame = 1.0f / 15.0f;

template <typename Chip>
void PassOverStall(std::optional<HeldChip<Chip>>& held) {
    if (held) held->Since = held->Since + std::max(0.0f, engine::Time::Delta() - LongestGaugeFrame);
}

} // namespace

void HudControls::Tick() {
    if (State.OverlayOpen) return;
    if (State.Resuming && HudState::Now() >= State.Resuming->Until) State.ResumeAfterCountdown();
    if (State.Paused()) return Touches.Ignore();

    PassOverStall(State.ServeHold);
    PassOverStall(State.SpikeHold);
    Gestures.CommitHeldReceptionTap();
    Spike.SwingHeldSpike();
    Spike.SwingArmedTip();
    ExpirePrimedSet();
    CueOpenWindow();
    Touches.Read();
}

void HudControls::ExpirePrimedSet() {
    if (!State.Primed.Lane || HudState::Now() <= State.Primed.Until) return;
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

} // namespace presentation
