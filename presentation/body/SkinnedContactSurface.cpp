/*
 * Skins the hand and forearm parts of a body's meshes and finds the point on them nearest to a
 * ball. The constructor sorts bones, then vertices, then triangles into regions kept as bits, and
 * stores each needed vertex as its bones see it. `Update` carries these points into the world with
 * the bones' present matrices. `Closest` searches the triangles of one region at the positions of
 * the last `Update`, so it answers for that pose.
 */
#include "presentation/body/SkinnedContactSurface.h"

#include <array>
#include <limits>

#include "engine/render/Quality.h"

using engine::Vec3;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

// With fingers.
constexpr std::uint32_t LeftHand = 1;
constexpr std::uint32_t RightHand = 2;
// From the elbow to the fingers.
constexpr std::uint32_t LeftPlatform = 4;
constexpr std::uint32_t RightPlatform = 8;
constexpr std::uint32_t RightPalm = 16;
constexpr std::uint32_t RightFingertip = 32;
constexpr std::array AllRegions{LeftHand, RightHand, LeftPlatform, RightPlatform, RightPalm, RightFingertip};

/// A vertex belongs to a region when its bones hold at least half of it.
constexpr float Belongs = 0.5f;

// The hand is tested before the forearm, and its bones count for the platform too. The palm is the
// right hand's own bone, without the fingers below it. Forearms match by the exact bone; null or
// any other bone gives 0.
std::uint32_t RegionsOf(const engine::Node* bone, const SkinnedContactSurface::Regions& regions) {
    const auto below = [bone](const engine::Node* top) { return top && (bone == top || bone->IsBelow(*top)); };
    if (!bone) return 0;
    if (below(regions.LeftHand)) return LeftHand | LeftPlatform;
    if (bone == regions.RightHand) return RightHand | RightPlatform | RightPalm;
    if (below(regions.RightHand))
        return RightHand | RightPlatform | (bone == regions.RightFingertip ? RightFingertip : 0);
    if (bone == regions.LeftForearm) return LeftPlatform;
    return bone == regions.RightForearm ? RightPlatform : 0;
}

std::vector<std::uint32_t> RegionsOfVertices(const engine::MeshData& mesh, std::span<const std::uint32_t> bones) {
    std::vector<std::uint32_t> regions(mesh.Positions.size());
    for (std::size_t vertex = 0; vertex < regions.size(); ++vertex) {
        const auto weights = mesh.WeightsOf(static_cast<int>(vertex));
        for (const std::uint32_t region : AllRegions) {
            float held = 0.0f;
            for (const engine::BoneWeight& weight : weights.first(std::min<std::size_t>(weights.size(), 4)))
                if (bones[static_cast<std::size_t>(weight.Bone)] & region) held += weight.Weight;
            if (held >= Belongs) regions[vertex] |= region;
        }
    }
    return regions;
}

// On the right, these kinds come before `platform`: a spike asks for the palm even when `platform`
// is set. The left side ignores the kind.
std::uint32_t RegionFor(bool left, bool platform, Kind kind) {
    if (left) return platform ? LeftPlatform : LeftHand;
    if (kind == Kind::Serve || kind == Kind::JumpServe || kind == Kind::Spike) return RightPalm;
    if (kind == Kind::Tip) return RightFingertip;
    return platform ? RightPlatform : RightHand;
}

} // namespace

SkinnedContactSurface::SkinnedContactSurface(std::span<engine::SkinnedMeshRenderer* const> renderers,
                                             const Regions& regions) {
    for (const engine::SkinnedMeshRenderer* renderer : renderers) {
        Skin skin = SkinOf(*renderer, regions);
        if (skin.Triangles.empty()) continue;
        _pointCount += static_cast<int>(skin.World.size());
        _triangleCount += static_cast<int>(skin.Triangles.size());
        _skins.push_back(std::move(skin));
    }
}

SkinnedContactSurface::Skin SkinnedContactSurface::SkinOf(const engine::SkinnedMeshRenderer& renderer,
                                                          const Regions& regions) {
    Skin skin;
    if (!renderer.Mesh) return skin;
    const engine::MeshData& mesh = renderer.Mesh->Data();
    // A weight's bone number is an index into both lists, so they must be equally long. The
    // constructor passes over a renderer whose skin comes back empty.
    if (renderer.Bones.empty() || renderer.Bones.size() != mesh.BindPoses.size()) return skin;
    if (mesh.WeightStart.size() != mesh.Positions.size() + 1) return skin;

    std::vector<std::uint32_t> ofBones;
    for (const auto& bone : renderer.Bones) ofBones.push_back(RegionsOf(bone.Get(), regions));
    const std::vector<std::uint32_t> ofVertices = RegionsOfVertices(mesh, ofBones);

    const int limit = renderer.BoneWeights > 0 ? renderer.BoneWeights : engine::Quality::Current().BoneWeights;
    // From vertex number to point number, -1 until a kept triangle first asks for the vertex.
    std::vector<int> points(mesh.Positions.size(), -1);
    const auto pointOf = [&](std::uint32_t vertex) {
        int& point = points[vertex];
        if (point >= 0) return point;
        auto weights = mesh.WeightsOf(static_cast<int>(vertex));
        weights = weights.first(std::min(weights.size(), static_cast<std::size_t>(limit)));
        // What is left after the cut is scaled to sum to 1: 0.6, 0.3 and 0.1 with a limit of 2
        // become 0.667 and 0.333.
        float sum = 0.0f;
        for (const engine::BoneWeight& weight : weights) sum += weight.Weight;
        for (const engine::BoneWeight& weight : weights)
            skin.Influences.push_back(
                {weight.Bone, weight.Weight / std::max(sum, 1e-6f),
                 mesh.BindPoses[static_cast<std::size_t>(weight.Bone)].Point(mesh.Positions[vertex])});
        skin.InfluenceEnd.push_back(static_cast<int>(skin.Influences.size()));
        return point = static_cast<int>(skin.InfluenceEnd.size()) - 1;
    };
    for (const auto& triangles : mesh.SubMeshes)
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
            const std::uint32_t a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
            // A region needs all three corners: masks 10, 8 and 8 leave 8, so that triangle counts
            // for the right platform but not for the right hand.
            const std::uint32_t common = ofVertices[a] & ofVertices[b] & ofVertices[c];
            if (common == 0) continue;
            const int first = pointOf(a);
            const int second = pointOf(b);
            skin.Triangles.push_back({first, second, pointOf(c), common});
        }

    engine::Matrix4 nowhere;
    nowhere.Cells.fill(0.0f);
    skin.Bones = renderer.Bones;
    skin.Matrices.assign(skin.Bones.size(), nowhere);
    skin.World.resize(skin.InfluenceEnd.size());
    return skin;
}

void SkinnedContactSurface::Update() {
    for (Skin& skin : _skins) {
        for (std::size_t i = 0; i < skin.Bones.size(); ++i)
            if (const engine::Node* bone = skin.Bones[i].Get()) skin.Matrices[i] = bone->LocalToWorld();
        // Runs on through all points without being set back, since the influences lie in the order
        // of the points.
        const Influence* influence = skin.Influences.data();
        for (std::size_t i = 0; i < skin.World.size(); ++i) {
            Vec3 at;
            for (const Influence* end = skin.Influences.data() + skin.InfluenceEnd[i]; influence != end; ++influence)
                at += skin.Matrices[static_cast<std::size_t>(influence->Bone)].Point(influence->Local) *
                      influence->Weight;
            skin.World[i] = at;
        }
    }
}

bool SkinnedContactSurface::Closest(Vec3 ball, bool left, bool platform, Vec3& point, Kind kind) const {
    const std::uint32_t region = RegionFor(left, platform, kind);
    float best = std::numeric_limits<float>::infinity();
    point = {};
    for (const Skin& skin : _skins) {
        const auto at = [&skin](int index) { return skin.World[static_cast<std::size_t>(index)]; };
        for (const Triangle& triangle : skin.Triangles) {
            if (!(triangle.Regions & region)) continue;
            const Vec3 near = ClosestPoint(ball, at(triangle.A), at(triangle.B), at(triangle.C));
            const float distance = engine::LengthSquared(near - ball);
            // Written this way round, a distance that is not a number is passed over too. Of equal
            // distances the first stays.
            if (!(distance < best)) continue;
            best = distance;
            point = near;
        }
    }
    return std::isfinite(best);
}

// Rules out corners and edges before it takes the inside, where va, vb and vc weigh the corners.
// With a (0,0,0), b (2,0,0), c (0,2,0) and p (1,-1,0), d1 is 2, d3 is -2 and vc is -8, so the edge
// ab answers with its middle, (1,0,0).
Vec3 SkinnedContactSurface::ClosestPoint(Vec3 p, Vec3 a, Vec3 b, Vec3 c) {
    const Vec3 ab = b - a, ac = c - a;
    const float d1 = Vec3::Dot(ab, p - a), d2 = Vec3::Dot(ac, p - a);
    if (d1 <= 0.0f && d2 <= 0.0f) return a;
    const float d3 = Vec3::Dot(ab, p - b), d4 = Vec3::Dot(ac, p - b);
    if (d3 >= 0.0f && d4 <= d3) return b;
    const float vc = d1 * d4 - d3 * d2;
    if (vc <= 0.0f && d1 >= 0.0f && d3 <= 0.0f) return a + ab * (d1 / (d1 - d3));
    const float d5 = Vec3::Dot(ab, p - c), d6 = Vec3::Dot(ac, p - c);
    if (d6 >= 0.0f && d5 <= d6) return c;
    const float vb = d5 * d2 - d1 * d6;
    if (vb <= 0.0f && d2 >= 0.0f && d6 <= 0.0f) return a + ac * (d2 / (d2 - d6));
    const float va = d3 * d6 - d5 * d4;
    if (va <= 0.0f && d4 - d3 >= 0.0f && d5 - d6 >= 0.0f) return b + (c - b) * ((d4 - d3) / ((d4 - d3) + (d5 - d6)));
    const float all = va + vb + vc;
    return a + ab * (vb / all) + ac * (vc / all);
}

} // namespace presentation
