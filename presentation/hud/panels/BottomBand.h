#pragma once

#include "engine/core/Rect.h"

namespace presentation {

class HudControls;
struct HudSkin;

/// The foot of the screen: the chips, or else how the match stands, with the buttons to go on.
class BottomBand {
public:
    BottomBand(HudControls& controls, const HudSkin& skin);

    void Draw();

private:
    engine::Rect StatusLine() const;
    engine::Rect Row() const;

    void DrawStandstill() const;
    void DrawMatchOver() const;
    void DrawWithoutChips() const;

    HudControls& _controls;
    const HudSkin& _skin;
    /// The opponent's habit is told only before the first rally.
    bool _scoutShown;
};

} // namespace presentation
