#include "presentation/hud/MatchHud.h"

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/HudSkin.h"

namespace presentation {

struct MatchHud::Bound {
    Bound(MatchRunner& runner, gameplay::MatchSimulation& match) : Controls(runner, match) {}

    HudControls Controls;
    HudSkin Skin;
};

void MatchHud::Bind(MatchRunner& runner, gameplay::MatchSimulation& match) {
    Unbind();
    _bound = std::make_shared<Bound>(runner, match);
    match.Events().AddListener(*this);
}

void MatchHud::Unbind() {
    if (_bound) Controls().State.Match.Events().RemoveListener(*this);
    _bound.reset();
}

HudControls& MatchHud::Controls() const { return _bound->Controls; }

// ---- What others ask of it

void MatchHud::SuspendInteraction() {
    if (_bound) Controls().State.SuspendInteraction();
}

void MatchHud::SetApplicationOverlayOpen(bool open) {
    if (!_bound) return;
    Controls().State.OverlayOpen = open;
    if (open) Controls().State.DropFingers();
}

void MatchHud::ShowResumeCountdown(float seconds) {
    if (_bound) Controls().State.ShowResumeCountdown(seconds);
}

void MatchHud::BeginGuidedHold() {
    SuspendInteraction();
    SetApplicationOverlayOpen(false);
}

bool MatchHud::IsDragging() const { return _bound && Controls().State.Drag; }

bool MatchHud::NeedsStableCamera() const {
    if (!_bound) return false;
    const HudState& state = Controls().State;
    const auto& receive = state.Receive;
    return state.Drag || (receive && !receive->Automatic && (receive->Committed || state.ReceptionWindowOpen()));
}

void MatchHud::CancelCameraCaptures() {
    if (!_bound) return;
    Controls().State.DropFingers();
    Controls().State.WaitsForRelease = true;
}

// ---- Its frame

void MatchHud::Publish(const gameplay::MatchEventPtr& event) {
    if (_bound) Controls().Prompts.Publish(event);
}

void MatchHud::OnTick() {
    if (_bound) Controls().Tick();
}

void MatchHud::OnGui() {
    const std::shared_ptr<Bound> bound = _bound;
    if (!bound || bound->Controls.State.OverlayOpen) return;
    bound->Controls.Band.BeginPass();
    bound->Skin.Refresh();
    bound->Controls.Band.Draw(bound->Skin);
}

void MatchHud::OnDisabled() {
    if (_bound) Controls().State.DropFingers();
}

void MatchHud::OnDestroyed() { Unbind(); }

} // namespace presentation
