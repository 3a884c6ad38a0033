#pragma once

#include <string>
#include <vector>

#include "engine/menu/Panel.h"

namespace presentation {

/// Keeps the place of a player who works the menus by keys, although each screen is built anew: on the control that he
/// pressed, or, back on an earlier screen, on the one by which he left it.
class FocusMemory {
public:
    using Element = engine::menu::Element;

    /// Before a screen goes. `place` tells it from all others.
    void Remember(const engine::menu::Panel& panel, const std::string& place);
    /// Once the next one stands.
    void Restore(Element& screen, const std::string& place) const;

private:
    struct Step {
        std::string Place;
        /// Its path.
        std::string Control;
    };
    /// From screen to screen, to the one that is left.
    std::vector<Step> _way;
};

} // namespace presentation
