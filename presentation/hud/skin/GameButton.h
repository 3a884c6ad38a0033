#pragma once

#include <string_view>

#include "engine/gui/Gui.h"

namespace presentation {

class HudState;

/// A button on which no gesture begins, and that rests during one. Its words are shrunk to fit. True on the release.
bool GameButton(HudState& state, engine::Rect area, std::string_view words, const engine::GuiStyle& style);

} // namespace presentation
