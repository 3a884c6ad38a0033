/*
 * Generates the athlete's skinned mesh from tables of measures and the rest positions of the
 * bones. `Build` brings the bones into the root's space, strings them into limbs and lets a
 * `Builder` sweep rings of vertices along them, with ellipsoids for the lumps on head, hands and
 * shoes. Vertices get their two bone weights as they are made, and triangles go to the sub-mesh of
 * their material. `Finish` comes last: it adds bind poses and normals and moves the mesh out, so a
 * builder serves once.
 */
#include "presentation/athletes/figure/AthleteSkinMesh.h"

#include <array>

using engine::Quaternion;
using engine::Vec3;

namespace presentation::AthleteSkinMesh {
namespace {

// The values index `SubMeshes`, so their order must match that of the materials on the renderer.
// `MaterialCount` has to stay last.
enum Material : std::size_t { Kit, Skin, Dark, Trim, MaterialCount };

// Bones, in the skeleton's order; those of a limb follow its first one.
constexpr int Pelvis = 0;
constexpr int Head = 4;
// Shoulder, elbow, wrist and fingertips on the left are 5 to 8, hip, knee and ankle 9 to 11; the
// right side repeats this from 12 to 18. A bone inserted into the skeleton's order shifts these
// numbers.
constexpr int LeftArm = 5;
constexpr int RightArm = 12;
constexpr int ArmToLeg = 4;
constexpr int Ankle = 2;

/// A cut through a tube. `At` counts joints: 1.5 lies halfway between the second and the third one.
struct Ring {
    // Tables list their rings with `At` never falling. Two rings at the same place make a flat
    // face: at -0.14 the jersey goes from no width to 0.193, which closes its lower end.
    float At;
    /// Half-widths: from side to side, and from front to back.
    float Width;
    // For a foot, whose line runs from heel to toe, this becomes the half-height, because `Tube`
    // turns the cut with the line.
    float Depth;
    /// How far the cut lies ahead of the bones.
    float Ahead = 0.0f;
};

/// Joints in a row that hold a tube.
struct Limb {
    // Only a view: the points must outlive the limb. `At` needs at least two of them.
    std::span<const Vec3> Joints;
    // Joint i is taken to belong to bone `FirstBone + i`.
    int FirstBone;
    /// How far before and behind a joint both bones hold the skin.
    float Bend = 0.0f;
    Vec3 Ahead = engine::Forward;

    // The whole part of `place` picks the segment, held within the limb, so the parameter for
    // `Lerp` may leave 0 to 1. On an arm's four joints, 3.05 takes segment 2 with 1.05, and -0.15
    // takes segment 0 with -0.15.
    Vec3 At(float place) const {
        const auto last = static_cast<float>(Joints.size() - 2);
        const auto from = static_cast<std::size_t>(base::Clamp(std::floor(place), 0.0f, last));
        return Vec3::Lerp(Joints[from], Joints[from + 1], place - static_cast<float>(from));
    }
    // Shares a vertex between the two bones that meet at the nearest joint. With a `Bend` of 0.12,
    // place 1.1 gives (0.1 + 0.12) / 0.24 = 0.92 before smoothing, so `FirstBone + 1` holds most
    // of it and `FirstBone` the rest.
    std::array<engine::BoneWeight, 2> WeightsAt(float place) const {
        // Rigid: one bone holds everything, and the second entry only fills the pair.
        if (Bend == 0.0f) return {{{FirstBone, 1.0f}, {FirstBone, 0.0f}}};
        // Starts at 1 because the first joint has no bone before it in this limb, and `bone - 1`
        // would belong to something else.
        const float joint = base::Clamp(std::round(place), 1.0f, static_cast<float>(Joints.size() - 1));
        // With `Bend` up to 0.5 nothing jumps where the nearest joint changes: just below 1.5
        // joint 1 has handed all weight to its own bone, and from 1.5 on joint 2 still leaves all
        // of it to that same bone.
        const float behind = engine::Smoothstep((place - joint + Bend) / (2.0f * Bend));
        const int bone = FirstBone + static_cast<int>(joint);
        return {{{bone, behind}, {bone - 1, 1.0f - behind}}};
    }
};

// ---- The figure's measures

constexpr std::array Jersey{Ring{-0.14f, 0.0f, 0.0f},
                            Ring{-0.14f, 0.193f, 0.139f},
                            Ring{0.05f, 0.187f, 0.133f},
                            Ring{0.4f, 0.17f, 0.118f},
                            Ring{0.75f, 0.161f, 0.109f},
                            Ring{1.1f, 0.169f, 0.112f},
                            Ring{1.45f, 0.189f, 0.12f, 0.004f},
                            Ring{1.75f, 0.205f, 0.126f, 0.006f},
                            Ring{2.0f, 0.209f, 0.122f, 0.004f},
                            Ring{2.3f, 0.2f, 0.108f},
                            Ring{2.55f, 0.168f, 0.092f, -0.004f},
                            Ring{2.8f, 0.115f, 0.077f, -0.006f},
                            Ring{3.0f, 0.072f, 0.066f, -0.004f},
                            Ring{3.0f, 0.0f, 0.0f}};
constexpr std::array Collar{Ring{2.88f, 0.085f, 0.068f, -0.005f}, Ring{2.95f, 0.086f, 0.073f, -0.004f},
                            Ring{3.08f, 0.071f, 0.067f, -0.004f}, Ring{3.08f, 0.05f, 0.05f, -0.004f}};
// Both ends are open, so they hide: the lower one inside the jersey, the upper one inside the
// skull.
constexpr std::array Throat{Ring{2.7f, 0.056f, 0.056f}, Ring{3.2f, 0.053f, 0.056f}, Ring{3.7f, 0.053f, 0.06f},
                            Ring{4.1f, 0.05f, 0.06f}};
constexpr std::array Waist{Ring{-0.6f, 0.0f, 0.0f},     Ring{-0.58f, 0.07f, 0.07f}, Ring{-0.4f, 0.15f, 0.115f},
                           Ring{-0.15f, 0.18f, 0.128f}, Ring{0.1f, 0.17f, 0.12f},   Ring{0.1f, 0.0f, 0.0f}};

// The last two rings fold the edge inwards to 0.045. The arm is about 0.052 wide there, so skin
// fills the opening.
constexpr std::array Sleeve{Ring{-0.15f, 0.0f, 0.0f},     Ring{-0.14f, 0.03f, 0.03f},  Ring{-0.1f, 0.055f, 0.055f},
                            Ring{-0.04f, 0.071f, 0.071f}, Ring{0.06f, 0.077f, 0.077f}, Ring{0.2f, 0.075f, 0.076f},
                            Ring{0.43f, 0.072f, 0.074f},  Ring{0.43f, 0.045f, 0.045f}};
constexpr std::array SleeveBand{Ring{0.37f, 0.068f, 0.07f}, Ring{0.375f, 0.0745f, 0.0765f},
                                Ring{0.435f, 0.074f, 0.076f}, Ring{0.435f, 0.045f, 0.045f}};
constexpr std::array Arm{Ring{0.25f, 0.053f, 0.055f}, Ring{0.5f, 0.051f, 0.053f}, Ring{0.75f, 0.047f, 0.047f},
                         Ring{0.92f, 0.042f, 0.043f}, Ring{1.0f, 0.041f, 0.042f}, Ring{1.1f, 0.044f, 0.045f},
                         Ring{1.25f, 0.046f, 0.047f}, Ring{1.5f, 0.041f, 0.042f}, Ring{1.75f, 0.031f, 0.034f},
                         Ring{1.9f, 0.026f, 0.03f}};
constexpr std::array Hand{Ring{1.78f, 0.024f, 0.028f}, Ring{1.9f, 0.023f, 0.037f}, Ring{2.1f, 0.021f, 0.045f},
                          Ring{2.5f, 0.018f, 0.046f},  Ring{2.8f, 0.013f, 0.04f},  Ring{3.0f, 0.008f, 0.028f},
                          Ring{3.05f, 0.0f, 0.0f}};

constexpr std::array ShortsLeg{Ring{-0.05f, 0.0f, 0.0f},    Ring{-0.04f, 0.05f, 0.05f}, Ring{0.03f, 0.087f, 0.1f},
                               Ring{0.15f, 0.1f, 0.117f},   Ring{0.3f, 0.104f, 0.117f}, Ring{0.45f, 0.104f, 0.113f},
                               Ring{0.57f, 0.106f, 0.112f}, Ring{0.57f, 0.07f, 0.07f}};
constexpr std::array Leg{
    Ring{0.4f, 0.083f, 0.09f},          Ring{0.7f, 0.073f, 0.077f},         Ring{0.9f, 0.061f, 0.066f},
    Ring{1.0f, 0.057f, 0.062f, 0.004f}, Ring{1.1f, 0.055f, 0.06f},          Ring{1.3f, 0.06f, 0.067f, -0.012f},
    Ring{1.5f, 0.054f, 0.059f, -0.01f}, Ring{1.8f, 0.04f, 0.046f, -0.004f}, Ring{2.0f, 0.034f, 0.042f}};
constexpr std::array KneePad{Ring{0.83f, 0.06f, 0.06f},           Ring{0.835f, 0.07f, 0.075f, 0.006f},
                             Ring{0.92f, 0.074f, 0.082f, 0.012f}, Ring{1.0f, 0.075f, 0.084f, 0.014f},
                             Ring{1.08f, 0.072f, 0.08f, 0.01f},   Ring{1.18f, 0.067f, 0.072f, 0.002f},
                             Ring{1.185f, 0.05f, 0.05f}};
constexpr std::array Sock{Ring{1.47f, 0.05f, 0.05f, -0.01f}, Ring{1.475f, 0.06f, 0.065f, -0.01f},
                          Ring{1.6f, 0.055f, 0.06f, -0.009f}, Ring{1.8f, 0.046f, 0.052f, -0.004f},
                          Ring{2.0f, 0.04f, 0.05f}};

// Along the foot, from heel to toe.
constexpr std::array Shoe{Ring{0.0f, 0.0f, 0.0f, 0.01f},        Ring{0.02f, 0.022f, 0.03f, 0.012f},
                          Ring{0.1f, 0.038f, 0.046f, 0.014f},   Ring{0.25f, 0.044f, 0.052f, 0.014f},
                          Ring{0.4f, 0.045f, 0.046f, 0.008f},   Ring{0.55f, 0.048f, 0.036f, 0.0f},
                          Ring{0.7f, 0.051f, 0.029f, -0.007f},  Ring{0.85f, 0.048f, 0.022f, -0.012f},
                          Ring{0.95f, 0.035f, 0.016f, -0.016f}, Ring{1.0f, 0.0f, 0.0f, -0.02f}};
// The underside lies 0.033 + 0.012 = 0.045 below the foot's line, which lies 0.045 below the
// ankle. Together that is `AthleteSkeleton::AnkleHeight`, 0.09; other numbers here would lift the
// shoe off the floor or sink it.
constexpr std::array Sole{Ring{-0.02f, 0.0f, 0.0f, -0.033f},   Ring{0.0f, 0.028f, 0.012f, -0.033f},
                          Ring{0.1f, 0.043f, 0.012f, -0.033f}, Ring{0.4f, 0.047f, 0.012f, -0.033f},
                          Ring{0.7f, 0.055f, 0.012f, -0.033f}, Ring{0.88f, 0.05f, 0.012f, -0.032f},
                          Ring{0.99f, 0.026f, 0.01f, -0.03f},  Ring{1.03f, 0.0f, 0.0f, -0.028f}};

// From the chin to the crown, in decimetres over the head bone.
constexpr std::array Skull{Ring{-0.894f, 0.0f, 0.0f, 0.044f},     Ring{-0.872f, 0.026f, 0.024f, 0.049f},
                           Ring{-0.719f, 0.05f, 0.059f, 0.037f},  Ring{-0.382f, 0.069f, 0.085f, 0.022f},
                           Ring{0.109f, 0.082f, 0.102f, 0.011f},  Ring{0.654f, 0.088f, 0.111f, 0.003f},
                           Ring{1.145f, 0.087f, 0.109f, -0.002f}, Ring{1.581f, 0.071f, 0.09f, -0.009f},
                           Ring{1.853f, 0.041f, 0.055f, -0.013f}, Ring{1.984f, 0.0f, 0.0f, -0.015f}};

struct Lump {
    // From the head bone, along the axes of the root.
    Vec3 At;
    Vec3 Radius;
    Material Look;
};
constexpr std::array Face{Lump{{0.0f, 0.104f, -0.022f}, {0.095f, 0.109f, 0.125f}, Dark}, // hair
                          Lump{{0.0f, 0.05f, -0.05f}, {0.088f, 0.104f, 0.083f}, Dark},
                          Lump{{0.0f, 0.036f, 0.109f}, {0.012f, 0.021f, 0.016f}, Skin}, // nose and ears
                          Lump{{-0.088f, 0.048f, -0.004f}, {0.012f, 0.03f, 0.02f}, Skin},
                          Lump{{0.088f, 0.048f, -0.004f}, {0.012f, 0.03f, 0.02f}, Skin},
                          Lump{{-0.037f, 0.066f, 0.099f}, {0.012f, 0.016f, 0.008f}, Dark}, // eyes and brows
                          Lump{{0.037f, 0.066f, 0.099f}, {0.012f, 0.016f, 0.008f}, Dark},
                          Lump{{-0.038f, 0.095f, 0.097f}, {0.019f, 0.0045f, 0.008f}, Dark},
                          Lump{{0.038f, 0.095f, 0.097f}, {0.019f, 0.0045f, 0.008f}, Dark}};
constexpr Lump Bun{{0.0f, 0.145f, -0.152f}, {0.05f, 0.05f, 0.047f}, Dark};
constexpr Lump Tuft{{0.01f, 0.178f, 0.035f}, {0.078f, 0.045f, 0.078f}, Dark};

// ---- Putting it together

class Builder {
public:
    Builder() { _mesh.SubMeshes.resize(MaterialCount); }

    // One turn, taken from the first two joints, serves all rings, so the cuts are square to the
    // limb only if it is about straight at rest.
    void Tube(const Limb& limb, std::span<const Ring> rings, Material material) {
        const Quaternion turn = Quaternion::FromTo(engine::Up, limb.Joints[1] - limb.Joints[0]);
        for (std::size_t i = 0; i < rings.size(); ++i) {
            const Ring& ring = rings[i];
            const Vec3 center = limb.At(ring.At) + limb.Ahead * ring.Ahead;
            for (std::uint32_t side = 0; side < Sides; ++side)
                Vertex(center + turn * engine::Scale({ring.Width, 0.0f, ring.Depth}, Around(side)),
                       limb.WeightsAt(ring.At));
            // Joins the last two complete rings, the newest 32 vertices; the first ring has no
            // partner yet.
            if (i > 0) Band(Next() - 2 * Sides, Next() - Sides, material);
        }
    }

    // Nine rows rise from the lower pole to the upper one, in the order `Band` needs. At the poles
    // the cosine is about 0 and the 16 vertices of a row fall together.
    void Ellipsoid(Vec3 center, Vec3 radius, int bone, Material material) {
        constexpr int Rows = 8;
        for (int row = 0; row <= Rows; ++row) {
            const float up = (static_cast<float>(row) / static_cast<float>(Rows) - 0.5f) * base::Pi;
            for (std::uint32_t side = 0; side < Sides; ++side)
                Vertex(center + engine::Scale(radius, Around(side) * std::cos(up) + engine::Up * std::sin(up)),
                       {{{bone, 1.0f}, {bone, 0.0f}}});
            if (row > 0) Band(Next() - 2 * Sides, Next() - Sides, material);
        }
    }

    std::shared_ptr<engine::Mesh> Finish(const engine::Node& root, std::span<engine::Node* const> bones) {
        // Takes a point from the root's space to the bone's, as the bones stand now, so they must
        // still be at rest. The order of `bones` is what the weights' indices refer to.
        for (const engine::Node* bone : bones) _mesh.BindPoses.push_back(bone->WorldToLocal() * root.LocalToWorld());
        _mesh.ComputeNormals();
        return std::make_shared<engine::Mesh>("Brimvale connected volleyball player", std::move(_mesh));
    }

private:
    // `Band` finds its rings by this count, so each ring must add exactly this many vertices.
    static constexpr std::uint32_t Sides = 16;

    static Vec3 Around(std::uint32_t side) {
        const float angle = static_cast<float>(side) * 2.0f * base::Pi / static_cast<float>(Sides);
        return {std::cos(angle), 0.0f, std::sin(angle)};
    }
    std::uint32_t Next() const { return static_cast<std::uint32_t>(_mesh.Positions.size()); }

    void Vertex(Vec3 point, const std::array<engine::BoneWeight, 2>& weights) {
        _mesh.Positions.push_back(point);
        _mesh.AddWeights(weights);
    }
    /// Between two rings of vertices, facing outwards.
    void Band(std::uint32_t low, std::uint32_t high, Material material) {
        // The winding relies on `high` being farther along the tube; swapped rings would face
        // inwards.
        auto& triangles = _mesh.SubMeshes[material];
        for (std::uint32_t side = 0; side < Sides; ++side) {
            // Side 15 joins up with side 0.
            const std::uint32_t next = (side + 1) % Sides;
            triangles.insert(triangles.end(),
                             {low + side, high + side, low + next, low + next, high + side, high + next});
        }
    }

    engine::MeshData _mesh;
};

void AddHead(Builder& body, Vec3 head, int appearance) {
    // Two points 0.1 apart make one unit of `At` a decimetre: the crown's 1.984 lies 0.198 above
    // the bone.
    const std::array decimetre{head, head + engine::Up * 0.1f};
    body.Tube({decimetre, Head}, Skull, Skin);
    const auto add = [&](const Lump& lump) { body.Ellipsoid(head + lump.At, lump.Radius, Head, lump.Look); };
    for (const Lump& lump : Face) add(lump);
    // Looks repeat after three: 7 adds the bun, 8 the tuft, and 6 leaves just the hair in `Face`.
    if (appearance % 3 == 1) add(Bun);
    if (appearance % 3 == 2) add(Tuft);
}

void AddFoot(Builder& body, Vec3 ankle, int bone, Vec3 out) {
    const std::array heelToToe{ankle + Vec3{0.0f, -0.045f, -0.085f}, ankle + Vec3{0.0f, -0.045f, 0.2f}};
    // Heel and toe are no bones, so `Bend` must be 0. Otherwise weight would go to `bone + 1`,
    // which after the left ankle, 11, is the right shoulder.
    const Limb foot{heelToToe, bone, 0.0f, engine::Up};
    body.Tube(foot, Shoe, Trim);
    body.Tube(foot, Sole, Dark);
    body.Ellipsoid(ankle + out * 0.042f + Vec3{0.0f, -0.038f, 0.035f}, {0.009f, 0.018f, 0.055f}, bone, Kit);
}

} // namespace

std::shared_ptr<engine::Mesh> Build(const engine::Node& root, std::span<engine::Node* const> bones, int appearance) {
    std::vector<Vec3> at;
    for (const engine::Node* bone : bones) at.push_back(root.ToLocal(bone->Position()));
    // Sees the later changes to `at`, which must not grow any more, as that could move its
    // storage.
    const std::span<const Vec3> joints = at;

    Builder body;
    // At 0.5 the blends of neighbouring joints meet, so the trunk curves along its whole length.
    const Limb trunk{joints.first(5), Pelvis, 0.5f};
    body.Tube(trunk, Jersey, Kit);
    body.Tube(trunk, Collar, Trim);
    body.Tube(trunk, Throat, Skin);
    body.Tube(trunk, Waist, Dark);
    AddHead(body, joints[Head], appearance);

    for (const int shoulder : {LeftArm, RightArm}) {
        const Vec3 out = shoulder == LeftArm ? -engine::Right : engine::Right;
        const int hip = shoulder + ArmToLeg;
        const auto arm0 = static_cast<std::size_t>(shoulder), leg0 = static_cast<std::size_t>(hip);
        // The bones of shoulders and hips lie farther out than flesh does.
        at[arm0].Y -= 0.03f;
        // Inwards on both sides, as `out` changes its sign. Only the skin's points move; the bind
        // poses still come from the bones themselves.
        at[leg0] -= out * 0.035f;
        const Limb arm{joints.subspan(arm0, 4), shoulder, 0.12f};
        body.Tube(arm, Sleeve, Kit);
        body.Tube(arm, SleeveBand, Trim);
        body.Tube(arm, Arm, Skin);
        body.Tube(arm, Hand, Skin);
        // Held by the wrist bone alone, `shoulder + 2`.
        body.Ellipsoid(arm.At(2.1f) + Vec3{0.0f, -0.006f, 0.05f}, {0.045f, 0.016f, 0.019f}, shoulder + 2, Skin);

        const Limb leg{joints.subspan(leg0, 3), hip, 0.12f};
        body.Tube(leg, ShortsLeg, Dark);
        body.Tube(leg, Leg, Skin);
        body.Tube(leg, KneePad, Dark);
        body.Tube(leg, Sock, Trim);
        AddFoot(body, leg.At(2.0f), hip + Ankle, out);
    }
    return body.Finish(root, bones);
}

} // namespace presentation::AthleteSkinMesh
