/*
 * Shows an athlete as 15 plain boxes and balls under a rig. The constructor creates the nodes
 * once, with their meshes and materials, and keeps pointers to them. `Place` then only moves,
 * turns and scales them, so it can run for pose after pose without creating anything.
 */
#include "presentation/athletes/figure/PrimitiveFigure.h"

#include <string>

#include "engine/render/Renderer.h"

namespace presentation {
namespace {

engine::Node* Part(engine::Node& rig, std::string name, const std::shared_ptr<engine::Mesh>& shape,
                   const std::shared_ptr<engine::Material>& material) {
    engine::Node& part = engine::Node::Create(std::move(name), &rig);
    part.Add<engine::MeshRenderer>(shape, material);
    return &part;
}

// Takes no direction, so head, shorts, hands and shoes stay aligned with the rig however the limbs
// lie.
void Point(engine::Node& part, Vec3 at, Vec3 scale) {
    part.SetLocal(at, {});
    part.SetLocalScale(scale);
}

/// A box from joint to joint.
void Bone(engine::Node& part, Vec3 a, Vec3 b, float width) {
    // The length becomes the height of the box, which counts on a cube with edges of 1. Joints at
    // heights 0.5 and 0.9, one above the other, give a centre at 0.7 and a height of 0.4.
    part.SetLocal((a + b) * 0.5f, Quaternion::FromTo(engine::Up, b - a));
    part.SetLocalScale({width, Vec3::Distance(a, b), width});
}

} // namespace

PrimitiveFigure::PrimitiveFigure(engine::Node& rig, const Materials& materials) {
    const auto& box = engine::Mesh::Cube();
    const auto& ball = engine::Mesh::Sphere();
    _body = Part(rig, "Body", box, materials.Kit);
    _head = Part(rig, "Head", ball, materials.Skin);
    _shorts = Part(rig, "Shorts", box, materials.Dark);
    for (std::size_t side = 0; side < 2; ++side) {
        const std::string name = side == 0 ? "Left" : "Right";
        // The order in the braces decides which pointer gets which part, and `Place` picks them by
        // name.
        _limbs[side] = {
            Part(rig, name + " upper arm", box, materials.Kit), Part(rig, name + " forearm", box, materials.Skin),
            Part(rig, name + " hand", ball, materials.Skin),    Part(rig, name + " thigh", box, materials.Dark),
            Part(rig, name + " shin", box, materials.Skin),     Part(rig, name + " shoe", box, materials.Dark)};
    }
}

void PrimitiveFigure::Place(const FigurePose& pose) {
    const AthleteShotMotion::Frame& to = pose.Targets;
    Bone(*_body, to.Pelvis, to.Shoulder, 0.38f);
    Point(*_shorts, to.Pelvis, {0.38f, 0.22f, 0.28f});
    Point(*_head, pose.Head, {0.3f, 0.3f, 0.3f});
    // Left comes first, to match `_limbs` and the pose's own arrays, which share the index `side`.
    const std::array hands{to.LeftHand, to.RightHand};
    const std::array elbows{to.LeftElbow, to.RightElbow};
    const std::array feet{to.LeftFoot, to.RightFoot};
    for (std::size_t side = 0; side < 2; ++side) {
        const Limb& limb = _limbs[side];
        Bone(*limb.Thigh, pose.Hips[side], pose.Knees[side], 0.18f);
        Bone(*limb.Shin, pose.Knees[side], feet[side], 0.13f);
        Point(*limb.Shoe, feet[side], {0.17f, 0.12f, 0.3f});
        Bone(*limb.UpperArm, pose.Shoulders[side], elbows[side], 0.13f);
        Bone(*limb.Forearm, elbows[side], hands[side], 0.11f);
        Point(*limb.Hand, hands[side], {0.16f, 0.16f, 0.16f});
    }
}

} // namespace presentation
