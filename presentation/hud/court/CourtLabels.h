#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "engine/gui/Gui.h"

namespace presentation {

/// The words that stand on the court in one GUI pass, kept clear of each other. Texts must outlast the pass.
class CourtLabels {
public:
    struct Label {
        engine::Rect Box;
        std::string_view Text;
    };

    void Clear() { _labels.clear(); }
    /// Whatever lies there already.
    void Add(engine::Rect box, std::string_view text) { _labels.push_back({box, text}); }
    /// Takes the area with room around it, if that is free.
    bool Reserve(engine::Rect area, std::string_view text);
    /// Draws the text there, or a little above or below. False when there is no room, or the same words stand near.
    bool Place(engine::Rect area, std::string_view text, const engine::GuiStyle& style,
               engine::Color ink = engine::Color::White);

    std::span<const Label> All() const { return _labels; }

private:
    std::vector<Label> _labels;
};

} // namespace presentation
