#pragma once

#include <string_view>

#include "engine/Gui.h"

namespace presentation {

class HudState;

/// A button of the match display: no gesture begins on it, and it takes no press during one.
bool GameButton(HudState& state, engine::Rect area, std::string_view label, const engine::GuiStyle& style);

} // namespace presentation
