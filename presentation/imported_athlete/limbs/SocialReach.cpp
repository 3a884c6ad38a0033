/*
 * Bends one arm towards a point and, for a hand that is laid on a shoulder, turns it palm down
 * with its fingers along the given direction, both by the same weight.
 */
#include "presentation/imported_athlete/limbs/SocialReach.h"

#include "presentation/imported_athlete/limbs/BallSeats.h"
#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;

float SocialHand::Ahead() const {
    /// Degrees off the front.
    constexpr float Reachable = 105.0f, Behind = 145.0f;
    // The angle is taken from the engine's own front, so Target must already be in the body's
    // axes, as SeenFrom gives it. Up to 105 degrees the result is 1, at 125 it is 0.5, and from
    // 145 on it is 0.
    const float off = engine::Angle(Target.Horizontal(), engine::Forward);
    return 1.0f - engine::Smoothstep((off - Reachable) / (Behind - Reachable));
}

void ReachForMate(const ImportedBody& body, bool left, const SocialHand& hand, float weight) {
    const Limb arm = body.Arm(left);
    const float side = left ? -1.0f : 1.0f, shown = base::Clamp01(weight);
    const Vec3 forward = body.Root.Forward();
    const bool lays = engine::LengthSquared(hand.Fingers) > 0.1f;
    Vec3 pole = arm[1]->Position() + forward * 0.2f;
    // The elbow of an arm around a shoulder goes out and back.
    if (lays)
        pole = Vec3::Lerp(
            pole, arm[0]->Position() + body.Root.Right() * (0.45f * side) + engine::Up * 0.12f - forward * 0.4f, shown);
    SolveArm(body, left, hand.Target, pole, weight);

    // Read after the arm was solved, since that moved the hand.
    const auto palm = Palm::Of(body, left);
    if (!lays || !palm) return;
    const Vec3 knuckles = palm->Centre - arm[2]->Position();
    const Quaternion now = Quaternion::Look(knuckles, palm->Facing);
    const Quaternion wanted = Quaternion::Look(hand.Fingers.Horizontal(), engine::Up * -1.0f);
    const Quaternion rotation = arm[2]->Rotation();
    // The product of wanted and the inverse of now is the turn that leads from how the hand lies
    // to how it should lie.
    arm[2]->SetRotation(Quaternion::Slerp(rotation, wanted * now.Inverse() * rotation, shown));
}

} // namespace presentation
