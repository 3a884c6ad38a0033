#pragma once

#include <limits>
#include <optional>

#include "engine/core/Math.h"
#include "gameplay/core/Contact.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/core/TeamSide.h"
#include "gameplay/physics/AthleteActionProfile.h"
#include "gameplay/physics/BallFlightPlan.h"

/// Where a defender's hands go. Points are seen from the floor under the athlete: X to the right, Y up, Z forward;
/// `side` is -1 for the left hand and +1 for the right. A profile may be null.
namespace presentation::DefenseMotion {

inline constexpr float WristToFingertip = 0.18f;
inline constexpr float HandsOverReach = 0.05f;

// ---- Block
float BlockPlaneOverNet(const gameplay::GameplayTuning& tuning);
/// World z of the blockers' hands.
float BlockPlaneZ(gameplay::TeamSide blockers, const gameplay::GameplayTuning& tuning);
float BlockHandsTop(float standingReach, float air, float depth, const gameplay::GameplayTuning& tuning);
engine::Vec3 BlockHand(float side, float standingReach, float air, float halfWidth);
engine::Vec3 BlockFingertips(float side, float handsTop, float halfWidth, float toPlane);
/// When the flight crosses the plane z = `planeZ`.
std::optional<float> BlockPlaneCrossing(const gameplay::BallFlightPlan& plan, float planeZ);

// ---- Contacts from the floor; `time` is measured from the contact
/// How much the hands follow the contact, 0 to 1.
float Weight(float phase);
engine::Vec3 Hand(engine::Vec3 neutral, engine::Vec3 contact, float time, float side,
                  const gameplay::AthleteActionProfile* profile);
engine::Vec3 IntentHand(engine::Vec3 neutral, engine::Vec3 contact, float time, float side, gameplay::ContactKind kind,
                        const gameplay::AthleteActionProfile* profile);

// ---- Getting up
float RecoveryRise(float progress);
engine::Vec3 RecoveryHand(engine::Vec3 neutral, float side, float progress,
                          float plantProgress = std::numeric_limits<float>::quiet_NaN());

} // namespace presentation::DefenseMotion
