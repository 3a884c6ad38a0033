/*
 * Ties the human bones to the nodes of a placed model and writes poses to them. The constructor
 * looks the nodes up by name and keeps their turns as the rest pose. That rest then decides which
 * of two equal quaternions a blend uses, in `NearRest` and `Between`. `Fits` asks a model that is
 * not yet placed whether its skeleton will do.
 */
#include "engine/models/Rig.h"

#include "engine/models/Model.h"

namespace engine {

namespace {

using enum HumanBone;

Rig::Mask BonesFrom(HumanBone first, HumanBone last) {
    Rig::Mask mask;
    // Both ends are included, so the masks depend on the order of the enum.
    for (auto i = static_cast<std::size_t>(first); i <= static_cast<std::size_t>(last); ++i) mask.set(i);
    return mask;
}

bool HangsFrom(const Model& model, HumanBone lower, HumanBone upper) {
    const Model::Part* above = model.Find(NameInFiles(upper));
    // Climbs from the lower part until it meets the upper one or the model itself. Parts in
    // between are allowed, such as chest and neck between head and spine. If either name is
    // missing, the answer is no.
    const Model::Part* part = model.Find(NameInFiles(lower));
    while (part && part != above && part != &model.Parts.front()) part = &model.Parts[part->Parent];
    return part && part == above;
}

} // namespace

Rig::Rig(const Node& model) {
    for (std::size_t i = 0; i < HumanBoneCount; ++i) {
        _bones[i] = model.Find(NameInFiles(static_cast<HumanBone>(i)));
        // Bones that the model lacks stay null and keep the default turn in the rest pose.
        if (const Node* bone = _bones[i]) _rest.Rotations[i] = bone->LocalRotation();
    }
    if (const Node* hips = _bones[Hips]) _rest.Hips = hips->LocalPosition();
}

bool Rig::Fits(const Model& model) {
    static constexpr std::pair<HumanBone, HumanBone> Joints[] = {{Spine, Hips},
                                                                 {Head, Spine},
                                                                 {LeftUpperArm, Spine},
                                                                 {LeftLowerArm, LeftUpperArm},
                                                                 {LeftHand, LeftLowerArm},
                                                                 {RightUpperArm, Spine},
                                                                 {RightLowerArm, RightUpperArm},
                                                                 {RightHand, RightLowerArm},
                                                                 {LeftUpperLeg, Hips},
                                                                 {LeftLowerLeg, LeftUpperLeg},
                                                                 {LeftFoot, LeftLowerLeg},
                                                                 {RightUpperLeg, Hips},
                                                                 {RightLowerLeg, RightUpperLeg},
                                                                 {RightFoot, RightLowerLeg}};
    return std::ranges::all_of(Joints, [&](const auto& joint) { return HangsFrom(model, joint.first, joint.second); });
}

const Rig::Mask& Rig::Legs() {
    // The toes stand apart in the enum: the mask takes bones 1 to 6 and then 19 and 20.
    static const Mask legs = BonesFrom(LeftUpperLeg, RightFoot) | BonesFrom(LeftToes, RightToes);
    return legs;
}

const Rig::Mask& Rig::Arms() {
    // Bones 11 to 18, and the fingers of both hands from 24 to 53.
    static const Mask arms = BonesFrom(LeftShoulder, RightHand) | BonesFrom(LeftThumb1, RightLittle3);
    return arms;
}

Quaternion Rig::NearRest(HumanBone bone, Quaternion turn) const {
    // Negating all four numbers leaves the turn as it is and only changes the sign of the dot
    // product.
    return Quaternion::Dot(turn, _rest.Rotations[bone]) < 0.0f ? Quaternion{-turn.X, -turn.Y, -turn.Z, -turn.W} : turn;
}

Quaternion Rig::Between(HumanBone bone, Quaternion from, Quaternion to, float share) const {
    const Quaternion a = NearRest(bone, from);
    Quaternion b = NearRest(bone, to);
    // Turns that are near to each other never lead round by the rest, however far from it they are.
    constexpr float Apart = -0.5f;
    // Both are on the side of the rest, yet may still point away from each other. At a dot product
    // of -0.9 they are nearly the same turn, and flipping one makes it 0.9. At -0.3 nothing is
    // flipped, and the blend leads by the rest.
    if (Quaternion::Dot(a, b) < Apart) b = {-b.X, -b.Y, -b.Z, -b.W};
    // A blend number by number is shorter than 1, so it is normalised. As the dot product is at
    // least -0.5 here, the length never falls below 0.5 and the direction stays well defined.
    const float left = 1.0f - share;
    return Quaternion{a.X * left + b.X * share, a.Y * left + b.Y * share, a.Z * left + b.Z * share,
                      a.W * left + b.W * share}
        .Normalized();
}

void Rig::Take(const HumanPose& pose) const {
    if (Node* hips = _bones[Hips]) hips->SetLocalPosition(pose.Hips);
    for (std::size_t i = 0; i < HumanBoneCount; ++i)
        if (Node* bone = _bones[i]) bone->SetLocalRotation(pose.Rotations[i]);
}

} // namespace engine
