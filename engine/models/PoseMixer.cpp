#include "engine/models/PoseMixer.h"

namespace engine {

namespace {

bool Counts(const PoseMixer::Slot& slot) { return slot.Weight > 0.0f && slot.Clip; }

void Blend(HumanPose& pose, const HumanPose& other, float share, const Rig::Mask& bones) {
    for (std::size_t i = 0; i < HumanBoneCount; ++i)
        if (bones[i]) pose.Rotations[i] = Quaternion::Nlerp(pose.Rotations[i], other.Rotations[i], share);
}

void Blend(HumanPose& pose, const HumanPose& other, float share) {
    Blend(pose, other, share, Rig::Mask().set());
    pose.Hips += (other.Hips - pose.Hips) * std::min(share, 1.0f);
}

/// Adds on the side of the sphere on which the sum lies so far.
void Add(Quaternion& sum, Quaternion q, float weight) {
    const float w = Quaternion::Dot(sum, q) < 0.0f ? -weight : weight;
    sum = {sum.X + q.X * w, sum.Y + q.Y * w, sum.Z + q.Z * w, sum.W + q.W * w};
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
    if (total == 0.0f) return _rig.Rest();

    HumanPose sum;
    sum.Rotations.fill({0.0f, 0.0f, 0.0f, 0.0f});
    for (const Slot& slot : slots) {
        if (!Counts(slot)) continue;
        const HumanPose pose = slot.Clip->Sample(slot.Time, _rig.Rest());
        const float share = slot.Weight / total;
        if (share == 1.0f) return pose;
        for (std::size_t i = 0; i < HumanBoneCount; ++i) Add(sum.Rotations[i], pose.Rotations[i], share);
        sum.Hips += pose.Hips * share;
    }
    for (Quaternion& rotation : sum.Rotations) rotation = rotation.Normalized();
    return sum;
}

void PoseMixer::Evaluate() const {
    HumanPose pose = Mix(Body);
    if (Counts(Splice)) Blend(pose, Splice.Clip->Sample(Splice.Time, _rig.Rest()), Splice.Weight);
    if (LegWeight > 0.0f) Blend(pose, Mix(Legs), LegWeight, Rig::Legs());
    if (Counts(Arms)) Blend(pose, Arms.Clip->Sample(Arms.Time, _rig.Rest()), Arms.Weight, Rig::Arms());
    _rig.Take(pose);
}

} // namespace engine
