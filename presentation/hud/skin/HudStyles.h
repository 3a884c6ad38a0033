#pragma once

#include "engine/gui/Gui.h"

namespace presentation {

struct CourtHudLayout;
struct CourtHudTheme;

/// The letters of the match display, in the sizes of one layout.
struct HudStyles {
    HudStyles() = default;
    HudStyles(const CourtHudLayout& layout, const CourtHudTheme& theme);

    engine::GuiStyle Big;
    engine::GuiStyle Label;
    /// A sentence that may wrap.
    engine::GuiStyle Context;
    engine::GuiStyle Cue;
    /// The grade of a touch; the large word of a gauge.
    engine::GuiStyle Feedback;
    engine::GuiStyle PillCaption;
    engine::GuiStyle Score;
    /// Over the score.
    engine::GuiStyle TeamName;
    engine::GuiStyle Debug;

    // Buttons: the blue one, the glass chip, and the chip that is closed.
    engine::GuiStyle Chip;
    engine::GuiStyle ChipSmall;
    engine::GuiStyle ChipDim;

    // In the action pill.
    engine::GuiStyle HelperAction;
    engine::GuiStyle HelperGesture;
    engine::GuiStyle HelperDirection;

    engine::GuiStyle BannerTitle;
    engine::GuiStyle BannerLine;
    engine::GuiStyle FinishTitle;
};

} // namespace presentation
