/*
 * Measures how far the feet with which several takes begin are from those of one stance, and moves
 * the drawn feet by that much. StandOn samples the first moment of each clip on the body's own rig
 * and stores a way and a turn for each foot. Keep adds these up by the mixer's weights and solves
 * the legs anew. It starts from where the feet are, so the frame's pose must be there first.
 */
#include "presentation/imported_athlete/limbs/Stance.h"

#include <cmath>

#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;

namespace {

/// How a motion begins. Points lie within the body, across the floor.
struct FirstPose {
    struct Foot {
        Vec3 Ankle;
        /// On which it stands, whether its heel is up or not.
        Vec3 Ball;
        Quaternion Rotation;
    };
    Vec3 Hips;
    std::array<Foot, 2> Feet;
};

FirstPose FirstPoseOf(const ImportedBody& body, const MotionRecord& motion) {
    const engine::Rig& rig = body.Mixer.Rig();
    rig.Take(motion.Clip->Sample(motion.SegmentBegin, rig.Rest()));
    const auto at = [&](const engine::Node& bone) { return body.Root.ToLocal(bone.Position()).Horizontal(); };
    const auto foot = [&](bool left) {
        const engine::Node& ankle = body.Foot(left);
        // Without a toe bone the ankle serves as the ball too, and the foot then simply turns
        // about its ankle.
        const engine::Node* toes = body.Bone(left ? engine::HumanBone::LeftToes : engine::HumanBone::RightToes);
        return FirstPose::Foot{at(ankle), at(toes ? *toes : ankle), body.Root.Rotation().Inverse() * ankle.Rotation()};
    };
    return {at(body.Hips), {foot(true), foot(false)}};
}

/// Degrees about the vertical, -180 to 180.
float YawOf(Quaternion turn) { return std::remainder(engine::Degrees(2.0f * std::atan2(turn.Y, turn.W)), 360.0f); }

} // namespace

void Stance::StandOn(const ImportedBody& body, ImportedMotion stance, std::span<const ImportedMotion> takes) {
    // Without the stance the takes of an earlier call stay as they were, since they are cleared
    // only further down.
    const MotionRecord* standing = body.Library->FindExact(stance);
    if (!standing) return;
    const FirstPose wanted = FirstPoseOf(body, *standing);
    _takes.clear();
    for (const ImportedMotion kind : takes) {
        const MotionRecord* motion = body.Library->FindExact(kind);
        if (!motion) continue;
        const FirstPose own = FirstPoseOf(body, *motion);
        // The slot is the record's index in the library, which Keep uses as the index into the
        // mixer's body slots.
        Take take{static_cast<std::size_t>(motion - body.Library->Motions.data()), {}, wanted.Hips - own.Hips};
        for (std::size_t i = 0; i < take.Feet.size(); ++i) {
            const FirstPose::Foot &to = wanted.Feet[i], &from = own.Feet[i];
            const float turn = YawOf(to.Rotation * from.Rotation.Inverse());
            // The way is chosen so that the ball of the turned foot, not its ankle, ends on the
            // stance's ball. Without a turn, a ball 0.15 ahead of an ankle at 0 and a wanted ball
            // at 0.2 give a way of 0.05.
            take.Feet[i] = {to.Ball - Quaternion::Yaw(turn) * (from.Ball - from.Ankle) - from.Ankle, turn};
        }
        _takes.push_back(take);
    }
}

void Stance::Keep(const BodyFrame& frame) const {
    std::array<Shift, 2> feet;
    for (const Take& take : _takes) {
        const float weight = frame.Body.Mixer.Body[take.Slot].Weight;
        if (weight <= 0.0f) continue;
        for (std::size_t i = 0; i < feet.size(); ++i) {
            // A body that does not sway has its hips held in one place, so the difference between
            // the hips is already gone from the pose and must not be added to the feet again.
            feet[i].Way += (frame.Sways() ? take.Feet[i].Way : take.Feet[i].Way - take.Hips) * weight;
            feet[i].Turn += take.Feet[i].Turn * weight;
        }
    }
    for (const bool left : {true, false}) {
        const Shift& shift = feet[left ? 0 : 1];
        if (engine::LengthSquared(shift.Way) <= 1e-8f && std::abs(shift.Turn) <= 0.01f) continue;
        engine::Node& foot = frame.Body.Foot(left);
        SolveLeg(frame.Body, left, foot.Position() + frame.Body.Root.LocalToWorld().Direction(shift.Way));
        // The foot turns about the ankle that was just placed; the way was worked out for both
        // together.
        Turn(foot, Quaternion::Yaw(shift.Turn));
    }
}

} // namespace presentation
