#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "presentation/venues/boards/HallArt.h"

namespace presentation {

/// How the career's leagues dress the hall.
class LeagueLooks {
public:
    /// Of career league 1 or 2; the others have none. `name` is that of the chapter.
    static std::optional<LeagueArt> For(int league, std::string_view name);
    /// What goes on a flag: the first word.
    static std::string_view Words(std::string_view name);
};

} // namespace presentation
