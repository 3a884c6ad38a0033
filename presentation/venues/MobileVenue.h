#pragma once

#include <optional>
#include <string_view>

namespace presentation {

/// Which hall matches and menus are staged in.
class MobileVenue {
public:
    /// The club's gym, or else the arena. Found out once.
    static bool Local();
    /// By the developer's word: "bowl" means the arena, anything else the gym.
    static bool IsLocal(std::optional<std::string_view> word);
};

} // namespace presentation
