#pragma once

#include "presentation/hud/HudControls.h"
#include "presentation/hud/court/AimMarker.h"
#include "presentation/hud/court/ContactFeedback.h"
#include "presentation/hud/court/CourtLabels.h"
#include "presentation/hud/court/CourtOverlays.h"
#include "presentation/hud/panels/ActionPill.h"
#include "presentation/hud/panels/BottomBand.h"
#include "presentation/hud/panels/CenterMessages.h"
#include "presentation/hud/panels/TopChrome.h"
#include "presentation/hud/skin/HudSkin.h"

namespace presentation {

/// All that the display of one match shows: what is drawn over what, and what hides what.
class HudFrame {
public:
    /// The aim marker goes below `owner`.
    HudFrame(HudControls& controls, engine::Node& owner) : _controls(controls), _aimMarker(owner) {}

    /// One GUI pass.
    void Draw();
    /// Lays the marks on the court's floor, once everything has moved.
    void SyncMarkers();

    ContactFeedback& Feedback() { return _feedback; }

private:
    void ReserveAthleteLabels();
    void DrawMatch();
    void DrawActionPill();
    void DrawSkipButton() const;
    bool PlayRuns() const;

    HudControls& _controls;
    HudState& _state = _controls.State;
    HudSkin _skin;
    CourtLabels _labels;
    ContactFeedback _feedback{_state};
    TopChrome _chrome{_state, _skin};
    CenterMessages _messages{_state, _skin, _feedback};
    BottomBand _bottom{_controls, _skin};
    ActionPill _pill;
    CourtOverlays _overlays{_controls, _skin, _labels};
    AimMarker _aimMarker;
};

} // namespace presentation
