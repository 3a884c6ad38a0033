#include "presentation/imported_athlete/limbs/Stance.h"

#include <cmath>

#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;

namespace {

struct FirstFoot {
    /// From the hips, across the floor.
    Vec3 At;
    Quaternion Rotation;
};

std::array<FirstFoot, 2> FirstFeet(const ImportedBody& body, const MotionRecord& motion) {
    const engine::Rig& rig = body.Mixer.Rig();
    rig.Take(motion.Clip->Sample(motion.SegmentBegin, rig.Rest()));
    const Vec3 hips = body.Root.ToLocal(body.Hips.Position());
    const auto foot = [&](bool left) {
        const engine::Node& bone = body.Foot(left);
        return FirstFoot{(body.Root.ToLocal(bone.Position()) - hips).Horizontal(),
                         body.Root.Rotation().Inverse() * bone.Rotation()};
    };
    return {foot(true), foot(false)};
}

/// Degrees about the vertical, -180 to 180.
float YawOf(Quaternion turn) { return std::remainder(engine::Degrees(2.0f * std::atan2(turn.Y, turn.W)), 360.0f); }

} // namespace

void Stance::StandOn(const ImportedBody& body, ImportedMotion stance, std::span<const ImportedMotion> takes) {
    const MotionRecord* standing = body.Library->FindExact(stance);
    if (!standing) return;
    const auto wanted = FirstFeet(body, *standing);
    _takes.clear();
    for (const ImportedMotion kind : takes) {
        const MotionRecord* motion = body.Library->FindExact(kind);
        if (!motion) continue;
        Take take{static_cast<std::size_t>(motion - body.Library->Motions.data()), {}};
        const auto own = FirstFeet(body, *motion);
        for (std::size_t i = 0; i < own.size(); ++i)
            take.Feet[i] = {wanted[i].At - own[i].At, YawOf(wanted[i].Rotation * own[i].Rotation.Inverse())};
        _takes.push_back(take);
    }
}

void Stance::Keep(const BodyFrame& frame) const {
    std::array<Shift, 2> feet;
    for (const Take& take : _takes) {
        const float weight = frame.Body.Mixer.Body[take.Slot].Weight;
        if (weight <= 0.0f) continue;
        for (std::size_t i = 0; i < feet.size(); ++i) {
            feet[i].Way += take.Feet[i].Way * weight;
            feet[i].Turn += take.Feet[i].Turn * weight;
        }
    }
    for (const bool left : {true, false}) {
        const Shift& shift = feet[left ? 0 : 1];
        if (engine::LengthSquared(shift.Way) <= 1e-8f && std::abs(shift.Turn) <= 0.01f) continue;
        engine::Node& foot = frame.Body.Foot(left);
        SolveLeg(frame.Body, left, foot.Position() + frame.Body.Root.LocalToWorld().Direction(shift.Way));
        Turn(foot, Quaternion::Yaw(shift.Turn));
    }
}

} // namespace presentation
