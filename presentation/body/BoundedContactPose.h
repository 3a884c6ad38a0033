#pragma once

#include <functional>
#include <limits>

#include "engine/core/Math.h"
#include "engine/scene/Node.h"
#include "gameplay/physics/AthleteActionProfile.h"
#include "presentation/body/SkinnedContactSurface.h"

/// Brings the skin of an arm to the ball without bending the animated pose out of shape.
namespace presentation::BoundedContactPose {

/// The least share of an arm's length for forearm passes that may reach farther.
inline constexpr float PlatformReach = 0.32f;

/// An arm as the animation left it.
struct Arm {
    engine::Node* Upper = nullptr;
    engine::Node* Lower = nullptr;
    engine::Node* Hand = nullptr;
    engine::Quaternion UpperLocal;
    engine::Quaternion LowerLocal;
    engine::Quaternion UpperWorld;
    engine::Quaternion HandWorld;
    engine::Vec3 Wrist;
    engine::Vec3 Elbow;
    /// Within the hand; zero when unknown.
    engine::Vec3 Finger = {};
    float Length = 0.0f;
};

/// `finger` may be null.
Arm Capture(engine::Node& upper, engine::Node& lower, engine::Node& hand, const engine::Node* finger);

struct Limits {
    /// A dig with the right arm, or a dive that puts the right hand under the ball.
    bool RightHand = false;
    /// The share of the arm's length by which the hand may move.
    float OneArm = 0.15f;
    /// Degrees.
    float UpperArmCap = 24.999f;
    /// The world point of the striking hand that meets the ball; may be empty.
    std::function<engine::Vec3()> StrikeSeat{};
    bool PlatformReach = false;
    /// Height in the world under which a striking hand does not go.
    float LowestHand = -std::numeric_limits<float>::infinity();
};

/// `ball` is its centre in the world. Answers the largest turn of an upper arm, in degrees.
float Apply(SkinnedContactSurface& surface, Arm& left, Arm& right, engine::Vec3 ball, gameplay::AthleteActionKind kind,
            float weight, const Limits& limits = {});
/// Bends a captured arm by turns within its parents, as far as the hand moves no more than `distanceLimit` metres.
float ApplyOffset(const Arm& arm, engine::Quaternion upperDelta, engine::Quaternion lowerDelta, float weight,
                  float distanceLimit);

} // namespace presentation::BoundedContactPose
