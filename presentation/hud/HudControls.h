#pragma once

#include "presentation/hud/PromptIntake.h"
#include "presentation/hud/input/TouchIntake.h"

namespace presentation {

/// All that turns fingers into the commands of one match.
class HudControls {
public:
    /// Runner and match must live as long.
    HudControls(LiveMatch& runner, gameplay::MatchSimulation& match) : State(runner, match) {}
    HudControls(const HudControls&) = delete;
    HudControls& operator=(const HudControls&) = delete;

    /// Once a frame: runs the timers and reads the fingers.
    void Tick();

    HudState State;
    ServeControls Serve{State};
    SpikeControls Spike{State};
    ChoiceChips Choices{State};
    ChipBand Band{State, Serve, Spike, Choices};
    GestureReader Gestures{State, Serve, Spike, Choices};
    TouchIntake Touches{State, Serve, Spike, Band, Gestures};
    PromptIntake Prompts{State, Serve, Choices, Gestures, Band};
    /// How often the opening of a reception's window was announced.
    int WindowCueCount = 0;

private:
    void PassOverStall();
    void ExpirePrimedSet();
    void CueOpenWindow();
    void NoteAsked();

    gameplay::OpportunityId _windowCued;
    /// Real seconds that frames last at present.
    float _usualFrame = 0.0f;
};

} // namespace presentation
