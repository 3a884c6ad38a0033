#pragma once

#include <cstdint>
#include <string_view>

#include "engine/menu/Element.h"
#include "presentation/screens/bags/BagReveal.h"

namespace presentation {

class ApplicationShell;

/// A card on its way out of a bag.
class RevealCard {
public:
    using Element = engine::menu::Element;

    /// Adds its tile; a compact one has fewer words.
    static Element& Add(ApplicationShell& shell, Element& parent, const RevealEntry& entry, bool isCompact);

    /// The picture of a player card's frame, in "UiArt/".
    static std::string_view TierFrame(std::int32_t level);

private:
    static void Frame(Element& tile, const app::CardDefinition& card, std::int32_t level);
    static void AddFace(ApplicationShell& shell, Element& tile, const app::CardDefinition& card);
};

} // namespace presentation
