/*
 * Builds a body out of elliptical rings around a small skeleton and keeps it stepping on the spot.
 * The tables at the top give the joints and the rings; OnCreated makes a node for each joint, sums
 * up where the joints stand, and has SkinBuilder turn the rings into one skinned mesh with a
 * submesh per material. Bones, bind poses and weights share the numbering of Bone, and submeshes
 * and materials that of Look, so these orders must change together. OnTick then poses the nodes,
 * and the skin follows them.
 */
#include "tools/scene/Figure.h"

#include "engine/core/Time.h"

using namespace engine;

namespace {

// Each value is an index into Joints, Standing and _bones. A parent must come before its children,
// because OnCreated looks it up among the nodes already made.
enum Bone {
    Pelvis,
    Spine,
    Chest,
    Neck,
    Head,
    LeftArm,
    LeftElbow,
    LeftHand,
    RightArm,
    RightElbow,
    RightHand,
    LeftLeg,
    LeftKnee,
    LeftFoot,
    RightLeg,
    RightKnee,
    RightFoot,
    BoneCount
};

// `At` is measured from the parent, not from the floor: the chest stands at 0.98 + 0.14 + 0.2 =
// 1.32. A `Parent` of -1 hangs the joint on the figure's own node.
struct Joint {
    const char* Name;
    int Parent;
    Vec3 At;
};

// Standing, the arms hanging a little outwards.
constexpr std::array<Joint, BoneCount> Joints{{{"Pelvis", -1, {0, 0.98f, 0}},
                                               {"Spine", Pelvis, {0, 0.14f, 0}},
                                               {"Chest", Spine, {0, 0.2f, 0}},
                                               {"Neck", Chest, {0, 0.22f, 0}},
                                               {"Head", Neck, {0, 0.12f, 0.01f}},
                                               {"Left arm", Chest, {-0.2f, 0.14f, 0}},
                                               {"Left elbow", LeftArm, {-0.05f, -0.29f, 0}},
                                               {"Left hand", LeftElbow, {-0.03f, -0.26f, 0.02f}},
                                               {"Right arm", Chest, {0.2f, 0.14f, 0}},
                                               {"Right elbow", RightArm, {0.05f, -0.29f, 0}},
                                               {"Right hand", RightElbow, {0.03f, -0.26f, 0.02f}},
                                               {"Left leg", Pelvis, {-0.1f, -0.04f, 0}},
                                               {"Left knee", LeftLeg, {0, -0.44f, 0.01f}},
                                               {"Left foot", LeftKnee, {0, -0.42f, -0.01f}},
                                               {"Right leg", Pelvis, {0.1f, -0.04f, 0}},
                                               {"Right knee", RightLeg, {0, -0.44f, 0.01f}},
                                               {"Right foot", RightKnee, {0, -0.42f, -0.01f}}}};

/// Where each joint is before any of them turns.
using Standing = std::array<Vec3, BoneCount>;

/// One ring of a tube about the way between two joints; `Share` beyond 0 and 1 passes the joints.
struct Ring {
    int From, To;
    float Share;
    // Half the extent along X and along Z. With both at 0 the ring shrinks to a point, which
    // closes the end of a tube.
    float Width, Depth;
};

/// In the order of `Figure::Looks`.
enum Look : std::uint8_t { Shirt, Skin, Shorts, Shoes };

struct Tube {
    Look Of;
    std::vector<Ring> Rings;
};

// Built on the first call and kept. The tubes are separate and may run into each other: skin goes
// on beneath the cloth, so no gap shows at a hem.
const std::vector<Tube>& Body() {
    static const std::vector<Tube> body = [] {
        std::vector<Tube> tubes{{Shirt,
                                 {{Pelvis, Spine, -0.05f, 0.0f, 0.0f},
                                  {Pelvis, Spine, -0.15f, 0.182f, 0.136f},
                                  {Pelvis, Spine, 0.4f, 0.17f, 0.122f},
                                  {Pelvis, Spine, 1.0f, 0.15f, 0.105f},
                                  {Spine, Chest, 0.6f, 0.175f, 0.12f},
                                  {Chest, Neck, 0.2f, 0.2f, 0.125f},
                                  {Chest, Neck, 0.62f, 0.19f, 0.11f},
                                  {Chest, Neck, 0.85f, 0.12f, 0.085f},
                                  {Chest, Neck, 0.98f, 0.062f, 0.062f},
                                  {Chest, Neck, 1.0f, 0.0f, 0.0f}}},
                                {Skin,
                                 {{Chest, Neck, 0.8f, 0.05f, 0.05f},
                                  {Neck, Head, 0.4f, 0.05f, 0.052f},
                                  {Neck, Head, 0.75f, 0.056f, 0.07f},
                                  {Neck, Head, 1.05f, 0.074f, 0.09f},
                                  {Neck, Head, 1.5f, 0.08f, 0.098f},
                                  {Neck, Head, 1.95f, 0.076f, 0.095f},
                                  {Neck, Head, 2.3f, 0.05f, 0.065f},
                                  {Neck, Head, 2.42f, 0.0f, 0.0f}}},
                                {Shorts,
                                 {{Neck, Head, 1.5f, 0.0f, 0.0f},
                                  {Neck, Head, 1.62f, 0.087f, 0.1f},
                                  {Neck, Head, 1.95f, 0.089f, 0.104f},
                                  {Neck, Head, 2.3f, 0.066f, 0.08f},
                                  {Neck, Head, 2.5f, 0.0f, 0.0f}}},
                                {Shorts,
                                 {{Pelvis, Spine, 0.05f, 0.0f, 0.0f},
                                  {Pelvis, Spine, 0.05f, 0.16f, 0.11f},
                                  {Pelvis, Spine, -0.3f, 0.172f, 0.125f},
                                  {Pelvis, Spine, -0.7f, 0.15f, 0.11f},
                                  {Pelvis, Spine, -0.8f, 0.0f, 0.0f}}}};
        for (const auto& [arm, elbow, hand] :
             {std::array{LeftArm, LeftElbow, LeftHand}, std::array{RightArm, RightElbow, RightHand}}) {
            tubes.push_back({Skin,
                             {{arm, elbow, 0.2f, 0.0f, 0.0f},
                              {arm, elbow, 0.25f, 0.046f, 0.05f},
                              {arm, elbow, 0.7f, 0.043f, 0.046f},
                              {arm, elbow, 1.0f, 0.036f, 0.038f},
                              {elbow, hand, 0.25f, 0.039f, 0.041f},
                              {elbow, hand, 0.9f, 0.025f, 0.028f},
                              {elbow, hand, 1.1f, 0.022f, 0.038f},
                              {elbow, hand, 1.4f, 0.018f, 0.042f},
                              {elbow, hand, 1.62f, 0.01f, 0.02f},
                              {elbow, hand, 1.65f, 0.0f, 0.0f}}});
            // The last ring steps back from 0.5 to 0.48 with no width, which closes the sleeve a
            // little inside its hem. The bare arm begins at 0.2, within the sleeve.
            tubes.push_back({Shirt,
                             {{arm, elbow, -0.24f, 0.0f, 0.0f},
                              {arm, elbow, -0.22f, 0.03f, 0.035f},
                              {arm, elbow, -0.13f, 0.054f, 0.058f},
                              {arm, elbow, 0.05f, 0.065f, 0.068f},
                              {arm, elbow, 0.5f, 0.064f, 0.066f},
                              {arm, elbow, 0.48f, 0.0f, 0.0f}}});
        }
        for (const auto& [leg, knee, foot] :
             {std::array{LeftLeg, LeftKnee, LeftFoot}, std::array{RightLeg, RightKnee, RightFoot}}) {
            tubes.push_back({Skin,
                             {{leg, knee, 0.2f, 0.0f, 0.0f},
                              {leg, knee, 0.3f, 0.075f, 0.078f},
                              {leg, knee, 0.8f, 0.058f, 0.06f},
                              {leg, knee, 1.0f, 0.052f, 0.056f},
                              {knee, foot, 0.25f, 0.053f, 0.062f},
                              {knee, foot, 0.6f, 0.042f, 0.046f},
                              {knee, foot, 0.95f, 0.034f, 0.038f},
                              {knee, foot, 1.0f, 0.0f, 0.0f}}});
            tubes.push_back({Shorts,
                             {{leg, knee, 0.0f, 0.0f, 0.0f},
                              {leg, knee, 0.02f, 0.09f, 0.1f},
                              {leg, knee, 0.25f, 0.092f, 0.095f},
                              {leg, knee, 0.5f, 0.09f, 0.092f},
                              {leg, knee, 0.48f, 0.0f, 0.0f}}});
            // The ankle stands at 0.08 and the knee at 0.5, so a share of 1.19 puts the sole at
            // 0.5 - 0.42 * 1.19, just about the floor.
            tubes.push_back({Shoes,
                             {{knee, foot, 0.72f, 0.0f, 0.0f},
                              {knee, foot, 0.72f, 0.044f, 0.05f},
                              {knee, foot, 0.95f, 0.043f, 0.055f},
                              {knee, foot, 1.06f, 0.046f, 0.125f},
                              {knee, foot, 1.17f, 0.047f, 0.135f},
                              {knee, foot, 1.19f, 0.0f, 0.0f}}});
        }
        return tubes;
    }();
    return body;
}

class SkinBuilder {
public:
    // The submeshes must exist before Add writes into them, and the normals need all the
    // triangles. The joints stand unturned here, so the inverse of each one's place is a plain
    // move by its negative.
    explicit SkinBuilder(const Standing& joints) : _joints(joints) {
        _mesh.SubMeshes.resize(std::tuple_size_v<Figure::Looks>);
        for (const Tube& tube : Body()) Add(tube);
        for (const Vec3 joint : joints) _mesh.BindPoses.push_back(Matrix4::Move(-joint));
        _mesh.ComputeNormals();
    }
    // Moves the mesh out, so it can be called once.
    MeshData Take() { return std::move(_mesh); }

private:
    static constexpr std::uint32_t Sides = 20;

    Vec3 At(int joint) const { return _joints[static_cast<std::size_t>(joint)]; }

    void Add(const Tube& tube) {
        std::optional<std::uint32_t> before;
        for (const Ring& ring : tube.Rings) {
            const auto now = static_cast<std::uint32_t>(_mesh.Positions.size());
            AddRing(ring, tube.Of == Shoes);
            if (before) Join(tube.Of, *before, now, At(ring.To).Y > At(ring.From).Y);
            before = now;
        }
    }

    void AddRing(const Ring& ring, bool isShoe) {
        const Vec3 from = At(ring.From), to = At(ring.To);
        // Only the two rings around the sole, with depths of 0.125 and 0.135, are deeper than 0.1;
        // they slide forward to make toes, while the shaft stays around the ankle.
        const Vec3 center = from + (to - from) * ring.Share + Vec3{0, 0, isShoe && ring.Depth > 0.1f ? 0.055f : 0.0f};
        // Near a joint both bones hold the skin.
        const float bend =
            ring.From == Pelvis || ring.From == Spine ? ring.Share : Smoothstep((ring.Share - 0.8f) / 0.4f);
        // From a share of -0.2 to 0.2 the hold passes from the parent to `From`; except for rings
        // from Pelvis and Spine, it passes on to `To` between 0.8 and 1.2. At the elbow itself,
        // share 1.0 of the upper arm, the upper and the lower bone get one half each.
        const float lower = Smoothstep((ring.Share + 0.2f) / 0.4f);
        const int parent = Joints[static_cast<std::size_t>(ring.From)].Parent;
        // The three add up to 1 whatever the share, because the part that `bend` leaves is split
        // between `From` and its parent. The pelvis has no parent, so its slot names bone 0 with
        // weight 0 instead of -1.
        const std::array<BoneWeight, 3> weights{
            {{ring.To, bend},
             {ring.From, (1.0f - bend) * (parent < 0 ? 1.0f : lower)},
             {std::max(parent, 0), parent < 0 ? 0.0f : (1.0f - bend) * (1.0f - lower)}}};
        for (std::uint32_t side = 0; side < Sides; ++side) {
            const float turn = static_cast<float>(side) / Sides * 2.0f * base::Pi;
            // The ring lies level even where the limb slants: side 0 is at +X and side 5, a
            // quarter turn on, at +Z.
            _mesh.Positions.push_back(center + Vec3{ring.Width * std::cos(turn), 0.0f, ring.Depth * std::sin(turn)});
            _mesh.AddWeights(weights);
        }
    }

    /// The skin between two rings, of which each is given by its first vertex.
    void Join(Look look, std::uint32_t before, std::uint32_t now, bool rises) {
        auto& triangles = _mesh.SubMeshes[look];
        for (std::uint32_t side = 0; side < Sides; ++side) {
            // Side 19 joins side 0 again, so the tube closes without doubled vertices.
            const std::uint32_t next = (side + 1) % Sides;
            const std::uint32_t a = before + side, b = before + next, c = now + side, d = now + next;
            const auto square = rises ? std::array{a, c, b, b, c, d} : std::array{a, b, c, b, d, c};
            triangles.insert(triangles.end(), square.begin(), square.end());
        }
    }

    // Borrowed from the caller, whose array must outlive the builder.
    const Standing& _joints;
    MeshData _mesh;
};

} // namespace

void Figure::OnCreated() {
    Standing joints;
    for (std::size_t i = 0; i < BoneCount; ++i) {
        const Joint& joint = Joints[i];
        Node& parent = joint.Parent < 0 ? Owner() : *_bones[static_cast<std::size_t>(joint.Parent)];
        Node& bone = Node::Create(joint.Name, &parent);
        bone.SetLocalPosition(joint.At);
        _bones.emplace_back(bone);
        joints[i] = joint.At + (joint.Parent < 0 ? Vec3{} : joints[static_cast<std::size_t>(joint.Parent)]);
    }
    // Made for the first figure and shared by all later ones; that works because the joints are
    // constants and `_phase` only comes in with OnTick.
    static const std::shared_ptr<Mesh> skin = std::make_shared<Mesh>("Figure", SkinBuilder(joints).Take());
    auto& renderer = Node::Create("Skin", &Owner()).Add<SkinnedMeshRenderer>();
    renderer.Mesh = skin;
    renderer.Bones = _bones;
    renderer.Materials.assign(_looks.begin(), _looks.end());
    renderer.LocalBounds = Bounds{{0, 1.2f, 0}, {1.2f, 1.4f, 1.2f}};
    _skin = renderer;
}

void Figure::OnTick() {
    // The phase shifts the figure in time. At 5.2 radians a second a full cycle takes about 1.2
    // seconds.
    const float t = (Time::Now() + _phase) * 5.2f;
    const float swing = std::sin(t), lift = std::cos(t);
    const auto turn = [&](Bone bone, float x, float y = 0.0f, float z = 0.0f) {
        _bones[bone]->SetLocalRotation(Quaternion::Euler(x, y, z));
    };
    // Light steps on the spot, ready for the ball.
    const float bounce = 0.02f * std::cos(2.0f * t);
    // Lower than the 0.98 of standing, as bent legs reach less far. The bounce runs at twice the
    // pace of the swing, once for each foot.
    _bones[Pelvis]->SetLocal({0.02f * swing, 0.875f + bounce, -0.05f}, Quaternion::Euler(16.0f, 5.0f * swing, 0.0f));
    turn(Spine, 8.0f, -3.0f * swing);
    // The trunk turns against the hips: at full swing 5 - 3 - 6 = -4 degrees.
    turn(Chest, 4.0f, -6.0f * swing);
    turn(Neck, -12.0f);
    // Neck and head take back 22 of the 28 degrees by which the trunk leans forward, so the face
    // looks nearly ahead.
    turn(Head, -10.0f);
    turn(LeftLeg, -44.0f - 14.0f * swing, 0.0f, -6.0f);
    turn(RightLeg, -44.0f + 14.0f * swing, 0.0f, 6.0f);
    // `lift` bends one knee further at a time: at t = 0 the left is at 60 degrees and the right at
    // 46.
    turn(LeftKnee, 46.0f + 14.0f * std::max(lift, 0.0f));
    turn(RightKnee, 46.0f + 14.0f * std::max(-lift, 0.0f));
    turn(LeftFoot, -14.0f);
    turn(RightFoot, -14.0f);
    // Each arm swings against the leg of its own side.
    turn(LeftArm, -38.0f + 10.0f * swing, 0.0f, -10.0f);
    turn(RightArm, -38.0f - 10.0f * swing, 0.0f, 10.0f);
    turn(LeftElbow, -50.0f, 20.0f);
    turn(RightElbow, -50.0f, -20.0f);
}
