/*
 * Records a button's area in the HUD state and draws it, disabled while a drag is under way.
 */
#include "presentation/hud/skin/GameButton.h"

#include "presentation/hud/HudState.h"
#include "presentation/hud/skin/HudPaint.h"

namespace presentation {

bool GameButton(HudState& state, engine::Rect area, std::string_view words, const engine::GuiStyle& style) {
    state.ButtonRects.push_back(area);
    // Must stand before Enabled is changed, since it stores the present value and puts it back on
    // return.
    const HudPaint::Restore restore;
    if (state.Drag) engine::Gui::Enabled = false;
    return engine::Gui::Button(area, words, style.Text.Wraps ? style : HudPaint::Fitted(style, words, area.Width));
}

} // namespace presentation
