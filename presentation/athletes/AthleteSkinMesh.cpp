/*
 * Generates the skin of the procedural athlete as one mesh of tubes and ellipsoids, weighted to
 * the bones of a skeleton at rest. `Build` reads the joints in the root's space and hands them to
 * functions for trunk, head, shorts, arms and legs, which add their shapes to a shared `Builder`.
 * Shapes overlap instead of being joined, and each tube blends between bones near a joint so that
 * it bends there. `Finish` comes last, since it adds the bind poses and gives the mesh away.
 */
#include "presentation/athletes/AthleteSkinMesh.h"

#include <array>

using engine::Quaternion;
using engine::Vec3;

namespace presentation::AthleteSkinMesh {
namespace {

// The values are indices of sub-meshes, so their order must match the order of the renderer's
// materials. `MaterialCount` sizes the list.
enum Material : std::size_t { Kit, Skin, Dark, Trim, MaterialCount };

// Bones, in the skeleton's order.
constexpr int Pelvis = 0;
// The trunk takes bones 0 to 4; the limbs follow from 5.
constexpr int Spine = 1;
constexpr int Chest = 2;
constexpr int Neck = 3;
constexpr int Head = 4;

/// A cut through a tube; the bone holds it with `Weight`, the other bone with the rest.
struct Ring {
    Vec3 Center;
    /// Half-widths along the ring's two axes.
    float Radius;
    float Depth;
    int Bone;
    // Left at its defaults, a ring is rigid: its bone gets weight 1 and, as `Other`, the same bone
    // again with 0.
    float Weight = 1.0f;
    int Other = Bone;
};

// Collects vertices in the root's space. A shape notes the index of its first vertex before adding
// any, and finds its rings from there in steps of `Sides`.
class Builder {
public:
    explicit Builder(const char* name) : _name(name) { _mesh.SubMeshes.resize(MaterialCount); }

    /// Through the rings, whose first axis is X for a tube along Y.
    void Tube(std::span<const Ring> rings, Vec3 axis, Material material) {
        // Rings are laid flat around the vertical and then turned onto the axis; a turn does not
        // mirror, so the triangles keep facing outwards.
        const Quaternion turn = Quaternion::FromTo(engine::Up, axis);
        const std::uint32_t first = Next();
        for (const Ring& ring : rings)
            for (std::uint32_t j = 0; j < Sides; ++j) {
                const Vec3 around = Around(j);
                Vertex(ring.Center + turn * Vec3{ring.Radius * around.X, 0.0f, ring.Depth * around.Z}, ring);
            }
        // Ring 2 of a tube whose first vertex is 100 starts at 132. Writing `i + 1 < size` avoids
        // subtracting from an unsigned size.
        for (std::uint32_t i = 0; i + 1 < rings.size(); ++i) Band(first + i * Sides, first + (i + 1) * Sides, material);
        Cap(rings.front(), first, false, material);
        Cap(rings.back(), first + static_cast<std::uint32_t>(rings.size() - 1) * Sides, true, material);
    }

    // Rows of vertices go from the top pole down to the bottom one, 11 rows for 10 bands, with row
    // 5 the widest. At the poles all 16 vertices of a row fall together. The whole shape follows
    // one bone.
    void Ellipsoid(Vec3 center, Vec3 radius, int bone, Material material) {
        constexpr std::uint32_t Rows = 10;
        const std::uint32_t first = Next();
        for (std::uint32_t i = 0; i <= Rows; ++i) {
            const float down = static_cast<float>(i) * base::Pi / static_cast<float>(Rows);
            for (std::uint32_t j = 0; j < Sides; ++j) {
                const Vec3 around = Around(j) * std::sin(down) + engine::Up * std::cos(down);
                Vertex(center + engine::Scale(radius, around), {{}, 0.0f, 0.0f, bone});
            }
        }
        // The rows run downwards, so the later row is the lower one and goes first; a tube along Y
        // passes its rings the other way round.
        for (std::uint32_t i = 0; i < Rows; ++i) Band(first + (i + 1) * Sides, first + i * Sides, material);
    }

    // Call it once, after all shapes, as the mesh data is moved out.
    std::shared_ptr<engine::Mesh> Finish(const engine::Node& root, std::span<engine::Node* const> bones) {
        // Takes a point from the root's space to the bone's. The bones must still be at rest here,
        // because this pose becomes the one in which the skin is undeformed.
        for (const engine::Node* bone : bones) _mesh.BindPoses.push_back(bone->WorldToLocal() * root.LocalToWorld());
        _mesh.ComputeNormals();
        return std::make_shared<engine::Mesh>(_name, std::move(_mesh));
    }

private:
    static constexpr std::uint32_t Sides = 16;

    static Vec3 Around(std::uint32_t side) {
        const float angle = static_cast<float>(side) * 2.0f * base::Pi / static_cast<float>(Sides);
        return {std::cos(angle), 0.0f, std::sin(angle)};
    }
    std::uint32_t Next() const { return static_cast<std::uint32_t>(_mesh.Positions.size()); }

    // The two weights add up to 1, whichever bones the ring names.
    void Vertex(Vec3 point, const Ring& ring) {
        _mesh.Positions.push_back(point);
        _mesh.AddWeights(
            std::array{engine::BoneWeight{ring.Bone, ring.Weight}, engine::BoneWeight{ring.Other, 1.0f - ring.Weight}});
    }
    void Triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c, Material material) {
        auto& triangles = _mesh.SubMeshes[material];
        triangles.insert(triangles.end(), {a, b, c});
    }
    /// Between two rings of vertices, facing outwards.
    void Band(std::uint32_t low, std::uint32_t high, Material material) {
        for (std::uint32_t j = 0; j < Sides; ++j) {
            // The last side joins the first: side 15 is followed by side 0.
            const std::uint32_t next = (j + 1) % Sides;
            Triangle(low + j, high + j, low + next, material);
            Triangle(low + next, high + j, high + next, material);
        }
    }
    void Cap(const Ring& ring, std::uint32_t first, bool end, Material material) {
        const std::uint32_t center = Next();
        // The middle carries the weights of its ring, so the cap moves with the rim.
        Vertex(ring.Center, ring);
        for (std::uint32_t j = 0; j < Sides; ++j) {
            const std::uint32_t a = first + j, b = first + (j + 1) % Sides;
            // The two ends of a tube face opposite ways, hence the swapped corners.
            Triangle(center, end ? b : a, end ? a : b, material);
        }
    }

    const char* _name;
    engine::MeshData _mesh;
};

void AddTrunk(Builder& body, Vec3 neck) {
    // Heights are fixed in the root's space, unlike the throat, which follows the neck bone.
    // Weights pass from bone to bone on the way up: the ring at 0.98 follows the pelvis by 0.45
    // and the spine by 0.55.
    const std::array torso{
        Ring{{0.0f, 0.81f, 0.0f}, 0.18f, 0.115f, Pelvis},
        Ring{{0.0f, 0.98f, 0.0f}, 0.18f, 0.115f, Pelvis, 0.45f, Spine},
        Ring{{0.0f, 1.14f, 0.0f}, 0.205f, 0.12f, Spine, 0.55f, Chest},
        Ring{{0.0f, 1.32f, 0.0f}, 0.255f, 0.13f, Chest, 0.85f, Spine},
        Ring{{0.0f, 1.45f, 0.0f}, 0.215f, 0.11f, Chest},
        Ring{{0.0f, 1.5f, 0.0f}, 0.075f, 0.07f, Chest, 0.5f, Neck},
    };
    body.Tube(torso, engine::Up, Kit);
    // The throat starts 0.04 below the neck, inside the torso, and its upper end follows the head
    // by 0.7, which hides the seams when the head turns.
    const std::array throat{Ring{neck - engine::Up * 0.04f, 0.064f, 0.065f, Neck},
                            Ring{neck + engine::Up * 0.11f, 0.064f, 0.065f, Neck, 0.3f, Head}};
    body.Tube(throat, engine::Up, Skin);
}

void AddHead(Builder& body, Vec3 head, int appearance) {
    const auto part = [&](Vec3 at, Vec3 radius, Material material) {
        body.Ellipsoid(head + at, radius, Head, material);
    };
    part({}, {0.145f, 0.18f, 0.145f}, Skin);
    part({0.0f, 0.105f, -0.015f}, {0.15f, 0.09f, 0.14f}, Dark);
    // Appearance 4 gives 1 and adds a piece at the back, 5 gives 2 and adds one on top, and 3
    // gives 0 and leaves just the cap above.
    const int hair = appearance % 3;
    if (hair == 1) part({0.0f, 0.075f, -0.145f}, {0.085f, 0.085f, 0.08f}, Dark);
    if (hair == 2) part({0.035f, 0.16f, 0.015f}, {0.12f, 0.07f, 0.12f}, Dark);
    part({0.0f, 0.005f, 0.143f}, {0.023f, 0.033f, 0.035f}, Skin);
    for (const float x : {-0.052f, 0.052f}) part({x, 0.025f, 0.133f}, {0.014f, 0.017f, 0.012f}, Dark);
}

void AddShorts(Builder& body) {
    const std::array shorts{Ring{{0.0f, 0.74f, 0.0f}, 0.18f, 0.125f, Pelvis},
                            Ring{{0.0f, 0.87f, 0.0f}, 0.19f, 0.125f, Pelvis}};
    body.Tube(shorts, engine::Up, Dark);
}

/// The joints of one side, and their bones in the same order.
struct Joints {
    Vec3 Shoulder, Elbow, Wrist, Fingertips, Hip, Knee, Ankle;
    // The shoulder's bone. The other joints follow it one by one, up to the ankle at +6.
    int FirstBone;
};

void AddArm(Builder& body, const Joints& at, Vec3 out, float arm, float palm) {
    const int shoulder = at.FirstBone, elbow = shoulder + 1, wrist = shoulder + 2;
    const auto round = [](Vec3 center, float radius, int bone, float weight = 1.0f, int other = 0) {
        // A full weight names its own bone twice; `other` counts only for a shared ring.
        return Ring{center, radius, radius, bone, weight, weight < 1.0f ? other : bone};
    };
    // The elbow's bend is spread over three rings, 0.055 either side of the joint: the upper arm's
    // share drops from 0.75 through 0.5 to 0.2.
    const std::array skin{round(at.Shoulder + out * (0.3f * arm), 0.083f, shoulder),
                          round(at.Shoulder + out * (0.45f * arm), 0.082f, shoulder),
                          round(at.Elbow - out * 0.055f, 0.065f, shoulder, 0.75f, elbow),
                          round(at.Elbow, 0.069f, shoulder, 0.5f, elbow),
                          round(at.Elbow + out * 0.055f, 0.065f, elbow, 0.8f, shoulder),
                          round(at.Wrist, 0.045f, elbow, 0.2f, wrist)};
    body.Tube(skin, out, Skin);
    // Wider than the arm at every point they share, so the skin stays hidden under the sleeve; the
    // band is wider still.
    const std::array sleeve{round(at.Shoulder - out * 0.07f, 0.114f, shoulder, 0.55f, Chest),
                            round(at.Shoulder + out * (0.42f * arm), 0.091f, shoulder)};
    body.Tube(sleeve, out, Kit);
    const std::array band{round(at.Shoulder + out * (0.36f * arm), 0.095f, shoulder),
                          round(at.Shoulder + out * (0.42f * arm), 0.093f, shoulder)};
    body.Tube(band, out, Trim);
    // The long half-width lies along X, so the arms must be stretched sideways at rest. The hand
    // runs from 0.14 palm lengths inside the wrist to 1.1 beyond it.
    body.Ellipsoid(at.Wrist + out * (0.48f * palm), {0.62f * palm, 0.035f, 0.064f}, wrist, Skin);
    body.Ellipsoid(at.Wrist + out * (0.22f * palm) + engine::Forward * 0.056f, {0.035f, 0.03f, 0.055f}, wrist, Skin);
}

void AddLeg(Builder& body, const Joints& at, Vec3 out) {
    // On the left, where the first bone is 5, these are 9, 10 and 11.
    const int hip = at.FirstBone + 4, knee = hip + 1, ankle = hip + 2;
    const std::array skin{Ring{at.Hip, 0.115f, 0.115f, hip, 0.7f, Pelvis},
                          Ring{Vec3::Lerp(at.Hip, at.Knee, 0.55f), 0.105f, 0.105f, hip},
                          Ring{at.Knee + engine::Up * 0.05f, 0.08f, 0.08f, hip, 0.8f, knee},
                          Ring{at.Knee, 0.08f, 0.08f, hip, 0.5f, knee},
                          Ring{at.Knee - engine::Up * 0.05f, 0.075f, 0.075f, knee, 0.8f, hip},
                          Ring{at.Ankle, 0.05f, 0.06f, knee, 0.15f, ankle}};
    body.Tube(skin, -engine::Up, Skin);
    // Half the weight of the upper edge is the pelvis's, so the leg of the shorts stays with the
    // trunk part when the thigh lifts.
    const std::array shorts{Ring{at.Hip + engine::Up * 0.035f, 0.139f, 0.13f, hip, 0.5f, Pelvis},
                            Ring{at.Hip - engine::Up * 0.22f, 0.12f, 0.12f, hip}};
    body.Tube(shorts, -engine::Up, Dark);
    body.Ellipsoid(at.Knee + engine::Forward * 0.065f, {0.09f, 0.11f, 0.045f}, knee, Dark);
    // Goes upwards, against the leg's direction, so its rings start at the ankle.
    const std::array sock{Ring{at.Ankle + engine::Up * 0.03f, 0.054f, 0.063f, knee},
                          Ring{at.Ankle + engine::Up * 0.18f, 0.066f, 0.069f, knee}};
    body.Tube(sock, engine::Up, Trim);
    body.Ellipsoid(at.Ankle + Vec3{0.0f, -0.02f, 0.065f}, {0.093f, 0.07f, 0.18f}, ankle, Trim);
    body.Ellipsoid(at.Ankle + Vec3{0.0f, -0.064f, 0.065f}, {0.096f, 0.022f, 0.18f}, ankle, Dark);
    body.Ellipsoid(at.Ankle + out * 0.083f + engine::Forward * 0.075f, {0.014f, 0.025f, 0.09f}, ankle, Kit);
}

} // namespace

std::shared_ptr<engine::Mesh> Build(const engine::Node& root, std::span<engine::Node* const> bones, float arm,
                                    float palm, int appearance) {
    const auto at = [&](int bone) { return root.ToLocal(bones[static_cast<std::size_t>(bone)]->Position()); };
    Builder body("Brimvale connected volleyball player");
    AddTrunk(body, at(Neck));
    AddHead(body, at(Head), appearance);
    AddShorts(body);
    // Each side has seven bones, left from 5 to 11 and right from 12 to 18.
    for (const int first : {5, 12}) {
        const Vec3 out = first == 5 ? -engine::Right : engine::Right;
        const Joints joints{at(first),     at(first + 1), at(first + 2), at(first + 3),
                            at(first + 4), at(first + 5), at(first + 6), first};
        AddArm(body, joints, out, arm, palm);
        AddLeg(body, joints, out);
    }
    return body.Finish(root, bones);
}

} // namespace presentation::AthleteSkinMesh
