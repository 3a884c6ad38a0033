#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Color.h"
#include "engine/Node.h"
#include "engine/TextMesh.h"
#include "presentation/venues/HallArt.h"

namespace presentation {

/// The furniture and lettering of the club's gym, which does not stand yet: nothing is placed.
class LocalGym {
public:
    /// Of the pillars along the right wall.
    static constexpr std::array<float, 10> PillarZ{-26.75f, -23.25f, -19.75f, -16.25f, -12.75f,
                                                   -9.25f,  -5.75f,  -2.25f,  1.25f,   4.75f};

    static void Dress(engine::Node& /*hall*/) {}
    static void DressLeague(engine::Node& /*hall*/, const std::optional<LeagueArt>&) {}
    static void ClubFlag(engine::Node& /*hall*/, const CrestArt&, const engine::Color& /*cloth*/,
                         std::string_view /*clubName*/) {}
    /// Null: there are no models.
    static engine::Node* Place(engine::Node& /*parent*/, std::string_view /*model*/, engine::Vec3 /*position*/,
                               float /*yaw*/, std::string /*name*/) {
        return nullptr;
    }
    static engine::TextMesh* Label(engine::Node& /*parent*/, std::string_view /*words*/, std::string_view /*kind*/,
                                   engine::Vec3 /*position*/, float /*characterSize*/) {
        return nullptr;
    }
};

} // namespace presentation
