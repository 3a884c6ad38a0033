/*
 * Finds the point of an athlete's skin that lies nearest to a given point beside the ball. Gather
 * poses the skin around the ball and stores its triangles in the ball's own space, where the
 * squashed ball is a sphere of radius 1; Nearest then searches them. Points and distances of
 * Nearest are therefore in that space, not in metres. Gather must run again whenever the athlete,
 * the ball or its shape has changed, since Nearest sees only what was last stored.
 */
#include "presentation/ball_and_cameras/ball/BodySkin.h"

#include <algorithm>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "presentation/body/SkinnedReach.h"

namespace presentation {

using engine::Matrix4;
using engine::Vec3;

namespace {

/// Metres by which skin between two bones may lie farther out than either holds it.
constexpr float JointSlack = 0.05f;
/// Triangles that share a box of the query.
constexpr int TrianglesPerBox = 8;

/// The normal of a surface once space has been changed by a matrix, of which this is the way back.
Vec3 TurnNormal(const Matrix4& back, Vec3 n) {
    // Multiplies by the transpose of the way back. With uneven scaling, the forward matrix would
    // tilt normals off their surface.
    return {back.At(0, 0) * n.X + back.At(1, 0) * n.Y + back.At(2, 0) * n.Z,
            back.At(0, 1) * n.X + back.At(1, 1) * n.Y + back.At(2, 1) * n.Z,
            back.At(0, 2) * n.X + back.At(1, 2) * n.Y + back.At(2, 2) * n.Z};
}

/// The square of the distance from the origin to the box around the triangle.
float BoxDistance(Vec3 a, Vec3 b, Vec3 c) {
    const Vec3 low = engine::Min(a, engine::Min(b, c)), high = engine::Max(a, engine::Max(b, c));
    // On each axis the larger of low and -high is the gap to the origin: 2 for a box from 2 to 3
    // and also for one from -3 to -2. A box that spans the origin gives a negative value, which
    // counts as 0.
    return engine::LengthSquared(engine::Max(engine::Max(low, -high), Vec3{}));
}

} // namespace

void BodySkin::Gather(const engine::Node& athlete, Vec3 ball, const BallShape& shape, float reach) {
    // The reach is needed in two units. With radii 0.1, 0.1 and 0.08 and a reach of 0.04, bones
    // are tested within 0.14 m and triangles within 1.5 radii. Dividing by the smallest radius is
    // the generous choice, as a metre spans the most units along that axis. No radius may be 0.
    const float smallest = std::min({shape.Radii.X, shape.Radii.Y, shape.Radii.Z});
    const float largest = std::max({shape.Radii.X, shape.Radii.Y, shape.Radii.Z});
    _toWorld = Matrix4::Place(ball, shape.Rotation, shape.Radii);
    _toBall = _toWorld.Inverse();
    _corners.clear();
    _normals.clear();
    athlete.Visit(engine::Inactive::Skip, [&](const engine::Node& node) {
        const auto* skin = node.Get<engine::SkinnedMeshRenderer>();
        if (skin && skin->IsEnabled() && !skin->ForcedOff && skin->Mesh && skin->Shadows != engine::ShadowMode::Only)
            Add(*skin, largest + reach, 1.0f + reach / smallest);
        return false;
    });
    // The query is rebuilt even if no triangle was gathered, so no earlier athlete stays in it.
    _query.Build(_corners, false, TrianglesPerBox);
}

bool BodySkin::MarkNearBones(const engine::SkinnedMeshRenderer& skin, float metres) {
    const Vec3 ball = _toWorld.Position();
    // Flags are reset for each skin, since bone indices mean something only within one mesh.
    _isBoneNear.assign(skin.Mesh->Data().BindPoses.size(), 0);
    bool any = false;
    for (const SkinnedReach::Bone& bone : SkinnedReach::Of(skin.Mesh)) {
        const auto index = static_cast<std::size_t>(bone.Index);
        const engine::Node* node = index < skin.Bones.size() ? skin.Bones[index].Get() : nullptr;
        if (!node) continue;
        const Vec3 scale = node->Scale();
        // The bone's reach is scaled by its most stretched axis, so the test may let in too many
        // bones but does not lose skin through uneven scale.
        const float stretch = std::max({std::abs(scale.X), std::abs(scale.Y), std::abs(scale.Z)});
        if (Vec3::Distance(node->Position(), ball) > stretch * bone.Reach + JointSlack + metres) continue;
        _isBoneNear[index] = 1;
        any = true;
    }
    return any;
}

/// Few bones of a body are ever near the ball: only vertices that those move are placed, with the other corners of
/// their triangles.
void BodySkin::Add(const engine::SkinnedMeshRenderer& skin, float metres, float radii) {
    if (!MarkNearBones(skin, metres)) return;
    const engine::MeshData& mesh = skin.Mesh->Data();
    const std::vector<Matrix4>& pose = skin.Pose();
    const auto weightsOf = [&mesh](std::size_t vertex) { return mesh.WeightsOf(static_cast<int>(vertex)); };
    const auto place = [&](std::size_t vertex) {
        Vec3 at;
        // Blends the vertex from its bones by weight, first in the world, and only then takes it
        // into the ball's space.
        for (const engine::BoneWeight& held : weightsOf(vertex))
            at += pose[static_cast<std::size_t>(held.Bone)].Point(mesh.Positions[vertex]) * held.Weight;
        _places[vertex] = _toBall.Point(at);
        _isPlaced[vertex] = 1;
    };
    _isPlaced.assign(mesh.Positions.size(), 0);
    // Resizing leaves places of an earlier skin behind, so an entry may be read only where
    // _isPlaced is 1.
    _places.resize(mesh.Positions.size());
    for (std::size_t vertex = 0; vertex < mesh.Positions.size(); ++vertex)
        for (const engine::BoneWeight& held : weightsOf(vertex))
            if (_isBoneNear[static_cast<std::size_t>(held.Bone)]) {
                // A single near bone is enough, however small its weight.
                place(vertex);
                break;
            }

    for (const auto& triangles : mesh.SubMeshes)
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
            const std::span<const std::uint32_t, 3> corners(&triangles[i], 3);
            if (!_isPlaced[corners[0]] && !_isPlaced[corners[1]] && !_isPlaced[corners[2]]) continue;
            // A triangle may reach over to bones that are far away, and needs all three corners.
            // Those placed here also let later triangles past the test above; the box test drops
            // the ones that are too far.
            for (const std::uint32_t vertex : corners)
                if (!_isPlaced[vertex]) place(vertex);
            if (BoxDistance(_places[corners[0]], _places[corners[1]], _places[corners[2]]) > radii * radii) continue;
            for (const std::uint32_t vertex : corners) {
                Vec3 normal;
                if (!mesh.Normals.empty())
                    for (const engine::BoneWeight& held : weightsOf(vertex))
                        normal +=
                            pose[static_cast<std::size_t>(held.Bone)].Direction(mesh.Normals[vertex]) * held.Weight;
                // Corners are stored three to a triangle without sharing, with normals in step, so
                // that one index serves both lists.
                _corners.push_back(_places[vertex]);
                _normals.push_back(TurnNormal(_toWorld, normal).Normalized());
            }
        }
}

Vec3 BodySkin::NormalOf(std::size_t corner) const {
    // The corner must be the first of its triangle. The mean of the three normals holds for the
    // whole triangle, wherever on it the spot lies.
    return (_normals[corner] + _normals[corner + 1] + _normals[corner + 2]).Normalized();
}

std::optional<BodySkin::Spot> BodySkin::Nearest(Vec3 p) const {
    Vec3 at;
    int corner = 0;
    if (!_query.Closest(p, at, corner)) return std::nullopt;
    return Spot{at, NormalOf(static_cast<std::size_t>(corner)), Vec3::Distance(p, at)};
}

} // namespace presentation
