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
    /// The nearest place to an eye within its walls.
    static engine::Vec3 Inside(engine::Vec3 eye) {
        return {base::Clamp(eye.X, -10.6f, 9.0f), base::Clamp(eye.Y, 0.3f, 9.4f), base::Clamp(eye.Z, -29.4f, 16.1f)};
    }
    /// Corners of the hall.
    static constexpr engine::Vec3 HallMin{-11.4f, -0.2f, -30.3f}, HallMax{11.4f, 10.8f, 18.9f};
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
