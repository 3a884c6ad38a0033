#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "presentation/body/TriangleQuery.h"

namespace engine {
class Node;
class SkinnedMeshRenderer;
} // namespace engine

namespace presentation {

/// A ball as it is drawn, squashed or not.
struct BallShape {
    engine::Vec3 Radii;
    engine::Quaternion Rotation;
};

/// Skin and clothes of an athlete near a ball, as they lie in the present pose. Its points are seen from the ball,
/// which is a sphere of radius 1 about the origin, whatever its shape in the world.
class BodySkin {
public:
    struct Spot {
        engine::Vec3 At;
        /// Out of the body, of length 1.
        engine::Vec3 Normal;
        float Distance;
    };

    /// Takes all that lies within `reach` metres of the ball's surface.
    void Gather(const engine::Node& athlete, engine::Vec3 ball, const BallShape& shape, float reach);

    std::optional<Spot> Nearest(engine::Vec3 p) const;
    /// Three corners for each triangle.
    std::span<const engine::Vec3> Corners() const { return _corners; }
    /// Of the triangle with that first corner.
    engine::Vec3 NormalOf(std::size_t corner) const;

    engine::Vec3 ToWorld(engine::Vec3 p) const { return _toWorld.Point(p); }
    engine::Vec3 ToBall(engine::Vec3 p) const { return _toBall.Point(p); }

private:
    void Add(const engine::SkinnedMeshRenderer& skin, float metres, float radii);
    bool MarkNearBones(const engine::SkinnedMeshRenderer& skin, float metres);

    engine::Matrix4 _toWorld;
    engine::Matrix4 _toBall;
    std::vector<engine::Vec3> _corners;
    std::vector<engine::Vec3> _normals;
    TriangleQuery _query;

    // Of the skin that is being added.
    std::vector<std::uint8_t> _isBoneNear;
    std::vector<std::uint8_t> _isPlaced;
    std::vector<engine::Vec3> _places;
};

} // namespace presentation
