/*
 * Mixes weighted clips into one pose and hands it to the rig. `Evaluate` works in layers: the
 * body, the splice over all of it, then the legs, then the arms. A later layer covers the earlier
 * ones on its bones.
 */
#include "engine/models/PoseMixer.h"

#include <algorithm>

namespace engine {

namespace {

bool Counts(const PoseMixer::Slot& slot) { return slot.Weight > 0.0f && slot.Clip; }

void Add(Quaternion& sum, Quaternion q, float weight) {
    sum = {sum.X + q.X * weight, sum.Y + q.Y * weight, sum.Z + q.Z * weight, sum.W + q.W * weight};
}

// Changes only the rotations of the masked bones; the place of the hips is left to the caller.
void Blend(const Rig& rig, HumanPose& pose, const HumanPose& other, float share, const Rig::Mask& bones) {
    for (std::size_t i = 0; i < HumanBoneCount; ++i)
        if (bones[i])
            pose.Rotations[i] = rig.Between(static_cast<HumanBone>(i), pose.Rotations[i], other.Rotations[i],
                                            std::clamp(share, 0.0f, 1.0f));
}

} // namespace

PoseMixer::PoseMixer(engine::Rig rig, std::span<const std::shared_ptr<const Clip>> clips) : _rig(std::move(rig)) {
    for (const auto& clip : clips) Body.push_back({clip});
    Legs = Body;
}

HumanPose PoseMixer::Mix(std::span<const Slot> slots) const {
    float total = 0.0f;
    for (const Slot& slot : slots)
        if (Counts(slot)) total += slot.Weight;
    // No slot counts, and the division below would have nothing to divide by.
    if (total == 0.0f) return _rig.Rest();

    HumanPose sum;
    sum.Rotations.fill({0.0f, 0.0f, 0.0f, 0.0f});
    for (const Slot& slot : slots) {
        if (!Counts(slot)) continue;
        const HumanPose pose = slot.Clip->Sample(slot.Time, _rig.Rest());
        const float share = slot.Weight / total;
        // A lone clip needs no mixing and comes back just as sampled.
        if (share == 1.0f) return pose;
        // A quaternion and its negative mean the same turn, but would cancel each other in a sum.
        // Bringing each to the side of the rest prevents that.
        for (std::size_t i = 0; i < HumanBoneCount; ++i)
            Add(sum.Rotations[i], _rig.NearRest(static_cast<HumanBone>(i), pose.Rotations[i]), share);
        sum.Hips += pose.Hips * share;
    }
    for (Quaternion& rotation : sum.Rotations) rotation = rotation.Normalized();
    return sum;
}

void PoseMixer::Evaluate() const {
    HumanPose pose = Mix(Body);
    const HumanPose& rest = _rig.Rest();
    if (Counts(Splice)) {
        const HumanPose spliced = Splice.Clip->Sample(Splice.Time, rest);
        Blend(_rig, pose, spliced, Splice.Weight, Rig::Mask().set());
        // `Blend` moves no hips, so the splice has to do it here.
        pose.Hips += (spliced.Hips - pose.Hips) * std::min(Splice.Weight, 1.0f);
    }
    if (LegWeight > 0.0f) Blend(_rig, pose, Mix(Legs), LegWeight, Rig::Legs());
    if (Counts(Arms)) Blend(_rig, pose, Arms.Clip->Sample(Arms.Time, rest), Arms.Weight, Rig::Arms());
    _rig.Take(pose);
}

} // namespace engine
