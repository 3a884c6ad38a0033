#pragma once

#include "engine/gui/Gui.h"

namespace presentation {

/// The rounded surfaces of the match display, painted for one scale. Their textures live as long as a style shows them.
struct CourtHudTheme {
    CourtHudTheme() = default;
    explicit CourtHudTheme(float uiScale);

    engine::GuiStyle Panel;
    engine::GuiStyle Button;
    /// White, darker at its foot: to be tinted.
    engine::GuiStyle Tile;
    /// Plain white: to be tinted.
    engine::GuiStyle Pill;
    engine::GuiStyle Glass;
    engine::GuiStyle GlassButton;
    engine::GuiStyle GlassCircle;
    /// Behind words that stand over the court for a moment.
    engine::GuiStyle Backdrop;
};

} // namespace presentation
