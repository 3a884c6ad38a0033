#include "presentation/imported_athlete/CourtIdle.h"

#include <cmath>

#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::Vec3;

namespace {

/// By which the whole spine bends for a metre of breath.
constexpr float DegreesPerMetre = 100.0f;
/// Metres below the shoulder from which on a hand is free for a gesture.
constexpr float HangingHand = 0.35f;

/// Where the right hand goes, seen from the chest: to the athlete's right, up and ahead, on a body of 2.4 m; and how
/// far it gets there.
struct HandGesture {
    Vec3 Target;
    float Share;
};

std::optional<HandGesture> GestureOf(IdleGesture gesture) {
    switch (gesture) {
        case IdleGesture::ShoulderAdjustment:
            return HandGesture{{-0.12f, 0.04f, 0.12f}, 0.25f};
        case IdleGesture::WristAdjustment:
            return HandGesture{{0.04f, -0.22f, 0.19f}, 0.35f};
        default:
            return std::nullopt;
    }
}

float WeightOf(const CourtIdleFrame& idle) { return idle.Quiet ? 0.0f : static_cast<float>(idle.GestureWeight); }

} // namespace

void ApplyCourtIdle(const ImportedBody& body, const CourtIdleFrame& idle, Vec3 forward) {
    if (!idle.OwnsPose || body.Spine.empty()) return;
    const Vec3 flat = forward.Horizontal();
    const auto facing = engine::Quaternion::Look(engine::LengthSquared(flat) > 1e-4f ? flat : body.Root.Forward());
    const float breath = static_cast<float>(idle.Breathing) * DegreesPerMetre / static_cast<float>(body.Spine.size());
    for (const ImportedBody::Vertebra& vertebra : body.Spine)
        Turn(vertebra.Bone, engine::Quaternion::AngleAxis(breath, facing * engine::Right));

    const auto gesture = GestureOf(idle.Gesture);
    const engine::Node* shoulder = body.Bone(engine::HumanBone::RightUpperArm);
    if (!gesture || !shoulder) return;
    // Hands that go up to cheer are busy.
    const float hangs = shoulder->Position().Y - body.Arm(false)[2]->Position().Y;
    const float weight = WeightOf(idle) * engine::Smoothstep(hangs / HangingHand);
    if (weight <= 0.0f) return;
    const engine::Node* chest = body.Bone(engine::HumanBone::Chest);
    const Vec3 origin = (chest ? *chest : body.Spine.front().Bone).Position();
    const float scale = base::Clamp(body.Root.Scale().Y, 0.5f, 2.0f);
    const Vec3 elbow{0.12f, -0.22f, 0.06f};
    SolveArm(body, false, origin + facing * gesture->Target * scale, shoulder->Position() + facing * elbow * scale,
             weight * gesture->Share);
}

float GlanceSway(const CourtIdleFrame& idle, float time) {
    constexpr float Most = 3.0f;
    return idle.Gesture == IdleGesture::Glance ? std::sin(1.2f * time) * WeightOf(idle) * Most : 0.0f;
}

} // namespace presentation
