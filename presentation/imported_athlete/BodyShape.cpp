/*
 * Slims bones by scaling them and undoes the scale further down, since a bone's scale passes on to
 * what hangs below it. The factors multiply what is there, so a second call would slim the body
 * again.
 */
#include "presentation/imported_athlete/BodyShape.h"

#include "engine/models/Rig.h"

namespace presentation {

namespace {

using engine::Node;

constexpr float ChestGirth = 0.86f;
constexpr float LimbGirth = 0.86f;

void Scale(Node* bone, float by) {
    if (bone) bone->SetLocalScale(bone->LocalScale() * by);
}

/// Gives a limb that was scaled its length back, and its end its size.
void Lengthen(Node* middle, Node* end) {
    // The joints lie in a space shrunk to 0.86, so their offsets grow by 1 / 0.86, about 1.163, to
    // end up where they were.
    for (Node* joint : {middle, end})
        if (joint) joint->SetLocalPosition(joint->LocalPosition() * (1.0f / LimbGirth));
    Scale(end, 1.0f / LimbGirth);
}

} // namespace

void ShapeBody(const engine::Rig& rig) {
    using enum engine::HumanBone;
    Node* torso = rig.Bone(Chest) ? rig.Bone(Chest) : rig.Bone(Spine);
    if (torso) {
        Scale(torso, ChestGirth);
        Scale(rig.Bone(Neck) ? rig.Bone(Neck) : rig.Bone(Head), 1.0f / ChestGirth);
    }
    for (const bool left : {true, false}) {
        const auto bone = [&](auto onLeft, auto onRight) { return rig.Bone(left ? onLeft : onRight); };
        const Node* shoulder = bone(LeftShoulder, RightShoulder);
        // A shoulder below the torso has already passed the chest's girth on to the arm.
        if (!shoulder || !torso || !shoulder->IsBelow(*torso)) Scale(bone(LeftUpperArm, RightUpperArm), LimbGirth);
        Lengthen(bone(LeftLowerArm, RightLowerArm), bone(LeftHand, RightHand));
        Scale(bone(LeftUpperLeg, RightUpperLeg), LimbGirth);
        Lengthen(bone(LeftLowerLeg, RightLowerLeg), bone(LeftFoot, RightFoot));
    }
}

} // namespace presentation
