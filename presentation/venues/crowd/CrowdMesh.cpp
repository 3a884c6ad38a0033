/*
 * Gathers boxes for many supporters in one set of vertex streams and turns them into a mesh.
 * Figure places the boxes of a body, Cuboid splits them into faces, and Vertex writes each corner
 * together with the motion data that the shader reads. Finish comes last: it mutes the colours,
 * moves the data out and widens the bounds for movement that the positions don't show.
 */
#include "presentation/venues/crowd/CrowdMesh.h"

#include <array>
#include <cmath>
#include <span>
#include <utility>

namespace presentation {

using engine::Bounds;
using engine::Color;
using engine::Vec3;

namespace {

constexpr std::array<Vec3, 6> Faces{{{1.0f, 0.0f, 0.0f},
                                     {-1.0f, 0.0f, 0.0f},
                                     {0.0f, 1.0f, 0.0f},
                                     {0.0f, -1.0f, 0.0f},
                                     {0.0f, 0.0f, 1.0f},
                                     {0.0f, 0.0f, -1.0f}}};

/// How far supporters sway to each side, leap up and sink.
constexpr Vec3 RoomBelow{0.012f, 0.05f, 0.0f}, RoomAbove{0.012f, 0.24f, 0.04f};

Color Mute(const Color& color) {
    const float gray = 0.2126f * color.R + 0.7152f * color.G + 0.0722f * color.B;
    return Color::Lerp(color, {gray, gray, gray, color.A}, 0.15f).Scaled(0.92f);
}

} // namespace

// Appends to every stream at once, since Finish looks up the motion by the index of the position.
void CrowdMesh::Vertex(Vec3 at, Vec3 normal, const Color& color, const Motion& motion) {
    _data.Positions.push_back(at);
    _data.Normals.push_back(normal);
    _data.Colors.push_back(color);
    _data.Uv[0].push_back({motion.Phase, motion.IsArm ? 1.0f : 0.0f, motion.IsHeld ? 1.0f : 0.0f});
    _data.Uv[1].push_back({motion.Shoulder.X, motion.Shoulder.Y, motion.Shoulder.Z, motion.Lift});
}

void CrowdMesh::Cuboid(Vec3 center, Vec3 size, const Color& color, const Motion& motion) {
    for (const Vec3 n : Faces) {
        if (n.Y < 0.0f && !motion.IsArm) continue;
        // Both axes of the face follow from its normal: for 0, 1, 0 they are u = 1, 0, 0 and v =
        // 0, 0, 1. On the opposite face only u flips, which keeps the winding the same as seen
        // from outside. This works only for normals along an axis.
        const Vec3 u{n.Y, n.Z, n.X};
        const Vec3 v{n.Z * n.Z - n.X * n.Y, n.X * n.X - n.Y * n.Z, n.Y * n.Y - n.Z * n.X};
        const auto first = static_cast<std::uint32_t>(VertexCount());
        // The corners run around the face, and normal plus corner is 1 or -1 on each axis, so half
        // the size leads from the centre to the corner. Faces share no vertices, as each needs its
        // own normal.
        for (const Vec3 corner : {v - u, u + v, u - v, Vec3{} - u - v})
            Vertex(center + engine::Scale(size, n + corner) * 0.5f, n, color, motion);
        for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) Triangles().push_back(first + corner);
    }
}

// Measures are for scale 1, from the seat upwards. One figure takes 176 vertices: four body boxes
// of 20 and four arm boxes of 24.
void CrowdMesh::Figure(Vec3 seat, float scale, const Color& shirt, const Color& skin, const Color& hair, float phase) {
    const auto part = [&](Vec3 center, Vec3 size, const Color& color, const Motion& motion) {
        Cuboid(seat + center * scale, size * scale, color, motion);
    };
    const Motion body{phase};
    part({0.0f, 0.5f, -0.2f}, {0.36f, 0.14f, 0.42f}, {0.13f, 0.16f, 0.24f}, body);
    part({0.0f, 0.82f, 0.0f}, {0.4f, 0.52f, 0.22f}, shirt, body);
    part({0.0f, 1.2f, -0.01f}, {0.21f, 0.23f, 0.21f}, skin, body);
    part({0.0f, 1.31f, 0.02f}, {0.225f, 0.09f, 0.22f}, hair, body);
    for (const float side : {-0.25f, 0.25f}) {
        // Sleeve and forearm share one shoulder, so they swing as one. It is scaled and shifted
        // like the vertices, because both must lie in the same space.
        const Motion arm{phase, true, false, seat + Vec3{side, 1.03f, 0.0f} * scale};
        part({side, 1.03f - 0.13f, 0.0f}, {0.1f, 0.3f, 0.11f}, shirt, arm);
        part({side, 1.03f - 0.4f, 0.0f}, {0.085f, 0.26f, 0.09f}, skin, arm);
    }
}

// Take VertexCount() before adding something and pass it here to get the bounds of what was added.
// `first` must not exceed the count.
Bounds CrowdMesh::BoundsFrom(int first) const {
    return Bounds::Around(std::span(_data.Positions).subspan(static_cast<std::size_t>(first)));
}

std::shared_ptr<engine::Mesh> CrowdMesh::Finish(std::string name, bool moves) {
    for (Color& color : _data.Colors) color = Mute(color);
    const auto mesh = std::make_shared<engine::Mesh>(std::move(name), std::move(_data));
    Vec3 below{RoomBelow.X, 0.0f, 0.0f}, above = below;
    Bounds bounds = mesh->Bounds();
    if (moves) {
        const engine::MeshData& data = mesh->Data();
        for (std::size_t i = 0; i < data.Positions.size(); ++i) {
            if (data.Uv[0][i].Y < 0.5f) continue;
            const Vec3 shoulder{data.Uv[1][i].X, data.Uv[1][i].Y, data.Uv[1][i].Z}, arm = data.Positions[i] - shoulder;
            // An arm turns about the X axis through its shoulder, so a vertex can get as far up,
            // down, forward or back as its distance in Y and Z. A hand 0.53 below and 0.045 in
            // front reaches 0.532, plus its lift.
            const float lift = data.Uv[1][i].W, reach = std::hypot(arm.Y, arm.Z) + lift;
            bounds = bounds.With({shoulder, {0.0f, reach, reach}});
        }
        below = RoomBelow;
        above = RoomAbove;
    }
    mesh->SetBounds(Bounds::Between(bounds.Min() - below, bounds.Max() + above));
    return mesh;
}

} // namespace presentation
