/*
 * Turns the neck and head towards a point, laid over whatever pose the bones already have. LookAt
 * measures yaw and pitch in the root's axes, and LookYaw limits and paces the yaw. That yaw is
 * kept from call to call, while pitch follows at once.
 */
#include "presentation/imported_athlete/Gaze.h"

#include <cmath>

namespace presentation {

using engine::Node;
using engine::Quaternion;
using engine::Vec3;

namespace {

// Degrees; the rate is for a second.
constexpr float LookReach = 70.0f;
constexpr float LookBehind = 150.0f;
constexpr float LookRate = 420.0f;
constexpr float LookDown = 45.0f;
constexpr float LookUp = 35.0f;
/// Who already looks so far aside keeps to that side.
constexpr float TakesSides = 5.0f;

/// Nearer than this nobody can look at a thing.
constexpr float Nearest = 0.2f;
constexpr float NeckShare = 0.4f;

void Turn(Node& bone, Quaternion by, float share) {
    bone.SetRotation(Quaternion::Slerp(Quaternion::Identity, by, share) * bone.Rotation());
}

} // namespace

float Gaze::LookYaw(float previous, float wanted, float dt) {
    float aim = base::Clamp(wanted, -LookReach, LookReach);
    // Straight behind, the sign of the wanted yaw flips at the smallest move, so the head keeps
    // its side: from 60, a wanted -170 aims at 70, not at -70.
    if (std::abs(wanted) > LookBehind && std::abs(previous) > TakesSides) aim = std::copysign(LookReach, previous);
    return dt > 0.0f ? engine::MoveTowards(previous, aim, LookRate * dt) : aim;
}

void Gaze::LookAt(const ImportedBody& body, Vec3 target, float weight, float dt) {
    if (weight <= 0.0f) {
        _looking = false;
        return;
    }
    Node* head = body.Bone(engine::HumanBone::Head);
    if (!head) return;
    const Vec3 way = body.Root.DirectionToLocal(target - head->Position());
    if (engine::LengthSquared(way) < Nearest * Nearest) return;

    // The first look after a pause passes 0 seconds, so the yaw jumps to its aim.
    _yaw = LookYaw(_yaw, engine::Degrees(std::atan2(way.X, way.Z)), _looking ? dt : 0.0f);
    _looking = true;
    const float pitch = engine::Degrees(std::atan2(way.Y, way.Horizontal().Length()));
    const Quaternion facing = body.Root.Rotation();
    // Turn multiplies from the left, so the turn made in the root's axes is brought into the
    // world's first.
    const Quaternion look =
        facing * Quaternion::Euler(-base::Clamp(pitch, -LookDown, LookUp), _yaw, 0.0f) * facing.Inverse();

    const float share = base::Clamp01(weight);
    Node* neck = body.Bone(engine::HumanBone::Neck);
    if (neck) Turn(*neck, look, share * NeckShare);
    Turn(*head, look, neck ? share * (1.0f - NeckShare) : share);
}

} // namespace presentation
