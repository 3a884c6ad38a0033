#pragma once

#include <limits>

#include "presentation/imported_athlete/ImportedBody.h"

/// How deep parts of a body are in something that they must keep out of: the net, the room of a team-mate. A part is a
/// row of balls; `into(centre, radius)` tells how deep one of them is, in metres, and is negative for one that is
/// clear.
namespace presentation::BodyMeasure {

inline constexpr float Clear = -std::numeric_limits<float>::infinity();
/// Not worth a correction.
inline constexpr float Negligible = 0.002f;

inline constexpr float ArmRadius = 0.045f;
inline constexpr float HandRadius = 0.03f;
inline constexpr float HeadRadius = 0.11f;

/// Along a straight part, without its beginning.
template <typename Into>
float Along(engine::Vec3 from, engine::Vec3 to, float radius, const Into& into) {
    float deepest = Clear;
    for (const float share : {0.25f, 0.5f, 0.75f, 1.0f})
        deepest = std::max(deepest, into(engine::Vec3::Lerp(from, to, share), radius));
    return deepest;
}

/// The end of the middle finger; of a hand without fingers, where it would be.
engine::Vec3 Fingertip(const ImportedBody& body, bool left);

/// From the elbow to the fingertips.
template <typename Into>
float Forearm(const ImportedBody& body, bool left, const Into& into) {
    const auto arm = body.Arm(left);
    const engine::Vec3 wrist = arm[2]->Position();
    return std::max(Along(arm[1]->Position(), wrist, ArmRadius, into),
                    Along(wrist, Fingertip(body, left), HandRadius, into));
}

/// From the shoulder to the fingertips.
template <typename Into>
float Arm(const ImportedBody& body, bool left, const Into& into) {
    const auto arm = body.Arm(left);
    return std::max(Along(arm[0]->Position(), arm[1]->Position(), ArmRadius, into), Forearm(body, left, into));
}

template <typename Into>
float Arms(const ImportedBody& body, const Into& into) {
    return std::max(Arm(body, true, into), Arm(body, false, into));
}

template <typename Into>
float Leg(const ImportedBody& body, bool left, const Into& into) {
    constexpr float ThighRadius = 0.08f, ShinRadius = 0.06f;
    const auto leg = body.Leg(left);
    const engine::Vec3 knee = leg[1]->Position();
    return std::max(Along(leg[0]->Position(), knee, ThighRadius, into),
                    Along(knee, leg[2]->Position(), ShinRadius, into));
}

/// Hips, back, neck, head and shoulders.
template <typename Into>
float Trunk(const ImportedBody& body, const Into& into) {
    constexpr float HipRadius = 0.12f, ChestRadius = 0.13f;
    float deepest = into(body.Hips.Position(), HipRadius);
    const auto add = [&](const engine::Node* bone, float radius) {
        if (bone) deepest = std::max(deepest, into(bone->Position(), radius));
    };
    for (const auto& vertebra : body.Spine) add(&vertebra.Bone, ChestRadius);
    add(body.Bone(engine::HumanBone::Neck), ArmRadius);
    add(body.Bone(engine::HumanBone::Head), HeadRadius);
    for (const bool left : {true, false}) add(body.Arm(left)[0], ArmRadius);
    return deepest;
}

} // namespace presentation::BodyMeasure
