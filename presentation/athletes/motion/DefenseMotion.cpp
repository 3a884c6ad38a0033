/*
 * Computes where a defender's hands go in a block, in a contact from the floor and while getting
 * up, and when a flight reaches the blockers' hands. Nothing is stored, so the same input gives
 * the same pose. For floor contacts, time is first turned into a phase with the contact at 0,
 * which then drives both the blend from the neutral hand and the swing after the touch.
 */
#include "presentation/athletes/motion/DefenseMotion.h"

#include <algorithm>
#include <cmath>

#include "gameplay/tactics/TeamCoordinator.h"

using engine::Smoothstep;
using engine::Vec3;
using gameplay::AthleteActionProfile;
using gameplay::ContactKind;

namespace presentation {
namespace {

/// Between the middles of the two hands, whatever their width.
constexpr float ClosestHands = 0.1f;
constexpr float HalfHand = 0.08f;

// A half width of 0.3 puts the middle of the hand 0.22 to its side; below 0.18 the offset stays at
// 0.1.
float HandSide(float side, float halfWidth) { return side * std::max(ClosestHands, halfWidth - HalfHand); }

/// Where an action is: from -0.4 at its start through 0 at the contact up to `tail` at its release.
float SwingPhase(float time, const AthleteActionProfile* profile, float tail) {
    if (!profile) return time;
    // Scaled by the profile's own time to contact, so short and long actions raise the arms over
    // the same phases.
    if (time < 0.0f) return -0.4f * std::min(1.0f, -time / std::max(profile->Contact, 0.001f));
    const float elapsed = profile->Contact + time;
    if (elapsed < profile->FollowThroughEnd)
        return 0.65f * tail * base::Share(elapsed, profile->Contact, profile->FollowThroughEnd);
    return 0.65f * tail + 0.35f * tail * base::Share(elapsed, profile->FollowThroughEnd, profile->Release);
}

// Reaches 1 at phase -0.06, so the hands are in place shortly before the ball.
float ArmsArrive(float phase) { return Smoothstep((phase + 0.4f) / 0.34f); }

/// How far the hands spread about the ball, and swing up and forward after it.
struct Swing {
    float Sideways;
    float Lift;
    float Forward;
};

Swing SwingOf(ContactKind kind) {
    switch (kind) {
        case ContactKind::Set:
            return {0.13f, 0.3f, 0.12f};
        case ContactKind::FreeBall:
        case ContactKind::SafeReturn:
            return {0.09f, 0.65f, 0.7f};
        default:
            return {0.065f, 0.25f, 0.05f};
    }
}

Vec3 HandAt(Vec3 neutral, Vec3 contact, float side, const Swing& swing, float arc, float weight) {
    // The arc is 0 at the contact, where the hand therefore aims 0.04 under the point, spread only
    // sideways.
    const Vec3 target = contact + Vec3{swing.Sideways * side, swing.Lift * arc - 0.04f, swing.Forward * arc};
    return Vec3::Lerp(neutral, target, weight);
}

} // namespace

float DefenseMotion::BlockPlaneOverNet(const gameplay::GameplayTuning& tuning) { return tuning.BlockHandsOverNet; }

float DefenseMotion::BlockPlaneZ(gameplay::TeamSide blockers, const gameplay::GameplayTuning& tuning) {
    return -gameplay::SignZ(blockers) * BlockPlaneOverNet(tuning);
}

float DefenseMotion::BlockHandsTop(float standingReach, float air, float depth,
                                   const gameplay::GameplayTuning& tuning) {
    const float wrists = tuning.BlockArmReach
                             ? gameplay::TeamCoordinator::BlockHandsTop(standingReach, air, depth, tuning)
                             : standingReach + air;
    return wrists + HandsOverReach;
}

Vec3 DefenseMotion::BlockHand(float side, float standingReach, float air, float halfWidth) {
    return {HandSide(side, halfWidth), standingReach + air, 0.48f};
}

Vec3 DefenseMotion::BlockFingertips(float side, float handsTop, float halfWidth, float toPlane) {
    // Takes off what BlockHandsTop has added, so the two must use the same constant.
    return {HandSide(side, halfWidth), handsTop - HandsOverReach, base::Clamp(toPlane, 0.3f, 1.4f)};
}

std::optional<float> DefenseMotion::BlockPlaneCrossing(const gameplay::BallFlightPlan& plan, float planeZ) {
    const std::optional<float> atNet = plan.SimTimeAtNetPlane();
    if (planeZ == 0.0f || !atNet) return atNet;
    const auto beyond = [&](float time) { return plan.PositionAt(time).Z - planeZ; };
    float from = plan.StartSimTime();
    float to = *atNet;
    // Both ends on one side of the plane leave no crossing to search for between the start and the
    // net.
    if (beyond(from) * beyond(to) > 0.0f) return std::nullopt;
    const bool startsBeyond = beyond(from) >= 0.0f;
    // Each round keeps `from` on the starting side and `to` on the other. After 24 halvings a span
    // of one second is below a ten-millionth of a second.
    for (int i = 0; i < 24; ++i) {
        const float middle = (from + to) * 0.5f;
        ((beyond(middle) >= 0.0f) == startsBeyond ? from : to) = middle;
    }
    return (from + to) * 0.5f;
}

float DefenseMotion::Weight(float phase) { return phase < 0.0f ? ArmsArrive(phase) : 1.0f - Smoothstep(phase / 0.45f); }

Vec3 DefenseMotion::Hand(Vec3 neutral, Vec3 contact, float time, float side, const AthleteActionProfile* profile) {
    // The tail has to equal the 0.45 by which the arc and Weight divide, or the hands would not be
    // back at neutral on release.
    const float phase = SwingPhase(time, profile, 0.45f);
    const float arc = std::sin(base::Pi * base::Clamp01(phase / 0.45f));
    return HandAt(neutral, contact, side, {0.065f, 0.16f, 0.0f}, arc, Weight(phase));
}

Vec3 DefenseMotion::IntentHand(Vec3 neutral, Vec3 contact, float time, float side, ContactKind kind,
                               const AthleteActionProfile* profile) {
    const float phase = SwingPhase(time, profile, 0.55f);
    const float after = base::Clamp01(phase / 0.55f);
    const float weight = phase < 0.0f ? ArmsArrive(phase) : 1.0f - Smoothstep(after);
    return HandAt(neutral, contact, side, SwingOf(kind), std::sin(base::Pi * after), weight);
}

float DefenseMotion::RecoveryRise(float progress) { return Smoothstep((progress - 0.15f) / 0.85f); }

Vec3 DefenseMotion::RecoveryHand(Vec3 neutral, float side, float progress, float plantProgress) {
    // NaN stands for no separate plant progress; the hand is then planted by the overall progress.
    const float plant = std::isnan(plantProgress) ? progress : plantProgress;
    // The hand slides back from 1.0 to 0.4 ahead of the body by a plant share of 0.35. With one
    // common progress it is therefore still before it begins to leave the floor at 0.45.
    const Vec3 onFloor{0.23f * side, 0.19f, 1.0f - 0.6f * base::Clamp01(plant / 0.35f)};
    return Vec3::Lerp(onFloor, neutral, Smoothstep((progress - 0.45f) / 0.55f));
}

} // namespace presentation
