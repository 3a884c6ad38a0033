#pragma once

#include <optional>
#include <string_view>

#include "engine/Color.h"
#include "engine/Node.h"
#include "presentation/venues/HallArt.h"

namespace presentation {

/// The furniture of the club's gym, which does not stand yet: nothing is placed.
class LocalGym {
public:
    static void Dress(engine::Node& /*hall*/) {}
    static void DressLeague(engine::Node& /*hall*/, const std::optional<LeagueArt>&) {}
    static void ClubFlag(engine::Node& /*hall*/, const CrestArt&, const engine::Color& /*cloth*/,
                         std::string_view /*clubName*/) {}
};

} // namespace presentation
