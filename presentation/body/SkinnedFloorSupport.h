#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/render/Renderer.h"

namespace presentation {

/// The lowest point of a posed body. Only the few vertices that stand out furthest from each bone are followed; which
/// they are is found once for each mesh.
class SkinnedFloorSupport {
public:
    struct Influence {
        int Bone;
        float Weight;
        /// The vertex as the bone sees it.
        engine::Vec3 Local;
    };
    struct Point {
        std::uint32_t Vertex = 0;
        std::vector<Influence> Influences;
    };
    /// How many influences of a vertex are drawn.
    static constexpr std::array<std::size_t, 3> Limits{1, 2, 4};
    /// The points of a mesh, for each of the limits.
    using Shapes = std::array<std::vector<Point>, Limits.size()>;

    SkinnedFloorSupport() = default;
    /// Those without skin weights are left out.
    explicit SkinnedFloorSupport(std::span<const engine::SkinnedMeshRenderer* const> renderers);

    /// Height in the world; infinite without any points.
    float MinimumY() const;
    int PointCount() const { return static_cast<int>(_starts.size()); }

    /// From any thread. Raises `base::InvalidOperationError` for a mesh without skin weights.
    static Shapes Find(const engine::MeshData& mesh);
    /// Spares the main thread the search, once the mesh is drawn.
    static void Remember(const std::shared_ptr<engine::Mesh>& mesh, Shapes shapes);

private:
    /// Weight and place in one: a bone's upward row, times this, is its share in the height.
    struct Share {
        std::size_t Bone;
        engine::Vec4 Place;
    };

    void Add(const engine::SkinnedMeshRenderer& renderer, const std::vector<Point>& points);

    std::vector<engine::Ref<engine::Node>> _bones;
    /// Of all points, one after the other; `_starts` has the first of each.
    std::vector<Share> _shares;
    std::vector<std::size_t> _starts;
    /// What gives the height of a point, for each bone. A bone that is gone keeps its last place.
    mutable std::vector<engine::Vec4> _heights;
};

} // namespace presentation
