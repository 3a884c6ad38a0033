#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/menu/Element.h"

namespace presentation {

/// Keeps a list where the player left it, although it is built anew. A list is known by its screen and its name.
class ScrollMemory {
public:
    using Element = engine::menu::Element;

    /// Notes where the lists of a screen stand. Those of a sheet that closes are forgotten.
    void Remember(Element& screen, std::string_view place, bool sheetStays);
    /// Moves the lists of a new screen there, or to their end when they have become shorter.
    void Restore(Element& screen, std::string_view place) const;

private:
    std::map<std::string, float, std::less<>> _offsets;
};

} // namespace presentation
