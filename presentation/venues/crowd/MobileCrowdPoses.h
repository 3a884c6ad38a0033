#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "presentation/venues/crowd/CrowdMesh.h"

namespace engine {
struct Model;
}

namespace presentation {

/// Modelled supporters and their seats, to be stamped into the crowd's meshes.
class MobileCrowdPoses {
public:
    /// What of a pose gets which colour.
    enum class Zone : std::int32_t { Shirt, Skin, Hair, Trousers, Shoes, Other };

    /// Faces along +X. All lists but `Triangles` have an entry for each vertex.
    struct Pose {
        std::vector<engine::Vec3> Vertices;
        std::vector<engine::Vec3> Normals;
        std::vector<Zone> Zones;
        std::vector<bool> Arm;
        /// About which an arm swings.
        std::vector<engine::Vec3> Shoulder;
        std::vector<std::uint32_t> Triangles;
    };

    static constexpr std::array<std::string_view, 2> Sitting{"Fan_Male_Sitting", "Fan_Female_Sitting"};
    static constexpr std::array<std::string_view, 2> Cheering{"Fan_Male_Sitting_Cheering",
                                                              "Fan_Female_Sitting_Cheering"};
    static constexpr std::array<std::string_view, 4> Standing{"Fan_Male_Standing", "Fan_Female_Standing_CoveringEyes",
                                                              "Fan_Male_Standing_Waving", "Fan_Female_LookingUp"};
    static constexpr std::string_view StadiumSeat = "StadiumSeat";

    /// Every pose is there.
    static bool Available();
    /// Null when there is no such model. `reduced` for those who sit far away.
    static const Pose* Get(std::string_view name, bool reduced);

    struct Place {
        engine::Vec3 At;
        float Scale;
        /// Degrees from looking along -Z.
        float Yaw;
    };
    struct Clothes {
        engine::Color Shirt;
        engine::Color Skin;
        engine::Color Hair;
        engine::Color Trousers;
    };
    static void Append(const Pose& pose, CrowdMesh& mesh, const Place& place, const Clothes& clothes, float phase);

    /// `swings`: its arms move by themselves.
    static Pose Read(const engine::Model& model, bool swings);
    /// By the name of a material, which can end in a copy's number.
    static Zone ZoneOf(std::string_view material);
};

} // namespace presentation
