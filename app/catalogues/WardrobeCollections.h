#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "app/catalogues/KitSet.h"

namespace app {

/// Where kits and shoes really belong: the tables declare sets and designs that have since been sorted anew.
class WardrobeCollections {
public:
    static KitSet SetForKit(std::string_view id, KitSource source, KitSet declared);
    static KitSet SetForShoe(std::string_view id, KitSource source, KitSet declared);
    static std::int32_t KitDesign(std::string_view id, std::int32_t declared);
    static std::int32_t ShoeDesign(std::string_view id, std::int32_t declared);

    /// An English unlock hint ("Buy the Neon set") in the player's language; unchanged when no text is known for it.
    static std::string Hint(std::string_view english);
};

} // namespace app
