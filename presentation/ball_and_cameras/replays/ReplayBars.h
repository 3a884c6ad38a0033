#pragma once

#include <string>

#include "engine/core/Rect.h"
#include "engine/gui/Gui.h"

namespace presentation {

/// The dark bars above and below a replay: what it is, and how to leave it.
class ReplayBars {
public:
    /// `picture` counts from the top left, like everything of the GUI.
    void Draw(const engine::Rect& picture);

private:
    void Refresh();

    engine::GuiStyle _caption;
    engine::GuiStyle _hint;
    std::string _captionText;
    std::string _hintText;
    std::string _locale;
};

} // namespace presentation
