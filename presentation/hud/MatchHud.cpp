/*
 * Keeps what belongs to one match in a single Bound object and hands match events, ticks and GUI
 * passes on to it. Bind drops the old object, builds a new one and then listens to the match;
 * Unbind stops listening before it lets the object go, so no event finds it half gone. The calls
 * that may come at other times test for the object first.
 */
#include "presentation/hud/MatchHud.h"

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/HudFrame.h"
#include "presentation/hud/lessons/LessonDisplay.h"

namespace presentation {

// Member order counts: Lessons and Frame are built from Controls, so it must be declared first,
// and it is then destroyed last.
struct MatchHud::Bound {
    Bound(LiveMatch& runner, gameplay::MatchSimulation& match, engine::Node& owner)
        : Controls(runner, match), Frame(Controls, owner) {
        // Runs after the members are built, so Frame's constructor can't count on this pointer.
        Controls.State.Lessons = &Lessons;
    }

    HudControls Controls;
    LessonDisplay Lessons{Controls.State};
    HudFrame Frame;
};

void MatchHud::Bind(LiveMatch& runner, gameplay::MatchSimulation& match) {
    Unbind();
    _bound = std::make_shared<Bound>(runner, match, Owner());
    _listening = match.Events().AddListener(*this);
}

void MatchHud::Unbind() {
    _listening.End();
    _bound.reset();
}

HudControls& MatchHud::Controls() const { return _bound->Controls; }
HudFrame& MatchHud::Frame() const { return _bound->Frame; }
LessonDisplay* MatchHud::Lessons() const { return _bound ? &_bound->Lessons : nullptr; }

// ---- What others ask of it

void MatchHud::Announce(std::string words, float hold) {
    if (_bound) Controls().State.Cue.Announce(std::move(words), hold, HudState::Now());
}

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
    // A drag is enough by itself. Without one, a reception the player makes himself needs a steady
    // view once committed or while its window is open; an automatic one does not.
    return state.Drag || (receive && !receive->Automatic && (receive->Committed || state.ReceptionWindowOpen()));
}

void MatchHud::CancelCameraCaptures() {
    if (_bound) Controls().State.AwaitRelease();
}

// ---- Its frame

void MatchHud::Publish(const gameplay::MatchEventPtr& event) {
    if (!_bound) return;
    const HudState& state = Controls().State;
    const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event);
    // Feedback is for the user's own touches, not for those a lesson made on his behalf.
    if (contact && contact->Record.Team == state.User && !state.Lessons->MadeForPlayer(contact->Record))
        Frame().Feedback().Show(*contact);
    Controls().Prompts.Publish(event);
}

void MatchHud::OnTick() {
    if (_bound) Controls().Tick();
}

void MatchHud::OnLateTick() {
    if (_bound) Frame().SyncMarkers();
}

void MatchHud::OnGui() {
    // The copy is a second owner: if a button in Draw binds or unbinds, _bound lets go, but this
    // object lives until Draw returns.
    if (const std::shared_ptr<Bound> bound = _bound) bound->Frame.Draw();
}

void MatchHud::OnDisabled() {
    if (_bound) Controls().State.DropFingers();
}

void MatchHud::OnDestroyed() { Unbind(); }

} // namespace presentation
