#pragma once

#include <bitset>

#include "engine/models/Clip.h"
#include "engine/models/HumanBone.h"
#include "engine/scene/Node.h"

namespace engine {

struct Model;

/// The human bones of a placed model, found by the names that files give them.
class Rig {
public:
    using Mask = std::bitset<HumanBoneCount>;

    /// The pose in which the model stands now is its rest.
    explicit Rig(const Node& model);

    /// Whether the model has hips, spine, head and all joints of arms and legs, each below the one it hangs from.
    static bool Fits(const Model& model);

    /// From the thighs down.
    static const Mask& Legs();
    /// From the collar bones to the fingers.
    static const Mask& Arms();

    /// Null when the model lacks it.
    Node* Bone(HumanBone bone) const { return _bones[bone]; }
    const HumanPose& Rest() const { return _rest; }
    /// Of the two quaternions of a bone's turn, the one on the side of its rest. Mixed so, a joint goes from one turn
    /// to another as a body can: a hanging arm rises at its side, never backwards through the shoulder.
    Quaternion NearRest(HumanBone bone, Quaternion turn) const;
    /// A share of 0 to 1 of the way from one turn of a bone to another.
    Quaternion Between(HumanBone bone, Quaternion from, Quaternion to, float share) const;
    /// Turns the bones and moves the hips. All other positions, and all scales, stay as they are.
    void Take(const HumanPose& pose) const;

private:
    PerBone<Ref<Node>> _bones;
    HumanPose _rest;
};

} // namespace engine
