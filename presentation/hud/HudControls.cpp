#include "presentation/hud/HudControls.h"

#include <utility>

#include "presentation/live_match/ContactHaptics.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/sound/CourtAudio.h"

namespace presentation {

void HudControls::Tick() {
    if (State.OverlayOpen) return;
    if (State.Resuming && HudState::Now() >= State.Resuming->Until) State.ResumeAfterCountdown();
    if (State.Paused()) return Touches.Ignore();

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
    State.Say("hud.cue.too-late");
}

void HudControls::CueOpenWindow() {
    if (!State.ReceptionWindowOpen() || State.Receive->Automatic || State.Receive->Committed) return;
    if (std::exchange(_windowCued, State.Receive->Opportunity) == State.Receive->Opportunity) return;
    ++WindowCueCount;
    ContactHaptics::PlayWindowOpen();
    if (CourtAudio* audio = State.Runner.Audio()) audio->PlayCue();
}

} // namespace presentation
