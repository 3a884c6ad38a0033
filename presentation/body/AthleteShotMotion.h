#pragma once

#include <array>

#include "engine/core/Math.h"
#include "gameplay/physics/AthleteActionProfile.h"

/// Keyed poses of serves, spikes and tips. At the contact the right hand is exactly at the ball.
namespace presentation::AthleteShotMotion {

/// A pose of any figure. Points are seen from the floor under the athlete: X to the right, Y up, Z forward. Degrees.
struct Frame {
    engine::Vec3 Pelvis;
    /// The middle between the shoulders.
    engine::Vec3 Shoulder;
    /// Fingertips.
    engine::Vec3 RightHand;
    engine::Vec3 LeftHand;
    /// Towards which the elbows bend.
    engine::Vec3 RightElbow;
    engine::Vec3 LeftElbow;
    /// Ankles.
    engine::Vec3 LeftFoot;
    engine::Vec3 RightFoot;
    /// Positive to the athlete's right.
    float ChestYaw = 0.0f;
    float ClavicleElevationDegrees = 0.0f;
};

inline constexpr std::array Points{&Frame::Pelvis,     &Frame::Shoulder,  &Frame::RightHand, &Frame::LeftHand,
                                   &Frame::RightElbow, &Frame::LeftElbow, &Frame::LeftFoot,  &Frame::RightFoot};

/// So many seconds into the action. `air` is the height in the jump; `outgoing` the ball's direction after the contact,
/// zero for none.
Frame Sample(const gameplay::AthleteActionProfile& profile, float elapsed, engine::Vec3 contact, float air,
             engine::Vec3 outgoing);
/// At a time measured from the contact.
Frame Sample(bool serve, float timeFromContact, engine::Vec3 contact, float air, bool tip, engine::Vec3 outgoing);

/// Brings both hands to a ball in front of a standing body, by a share of the way. A jump server keeps them there until
/// he tosses it with the hitting hand.
void HoldBall(Frame& frame, float share = 1.0f);

} // namespace presentation::AthleteShotMotion
