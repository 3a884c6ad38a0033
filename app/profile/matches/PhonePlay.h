#pragma once

#include <cstdint>

namespace gameplay {
struct AthleteAttributes;
struct GameplayTuning;
struct MatchConfig;
} // namespace gameplay

namespace app {

/// How a match is played on a phone: athletes move at a pace that a thumb can follow, nothing happens without a touch,
/// and power carries risk. Presets overwrite one another, so their order counts; applied twice, each changes nothing
/// more.
namespace PhonePlay {

inline constexpr float MovementScale = 0.7f;

/// All presets in their order, and both rosters, which it fills in when they are absent. Apply it once: it scales the
/// athletes' speeds.
void ApplyPhonePlay(gameplay::MatchConfig& config);

void ApplyDefenceReach(gameplay::MatchConfig& config);
void ApplyPcPorts(gameplay::GameplayTuning& tuning);
void ApplyDefenceReview(gameplay::GameplayTuning& tuning);
void ApplyNoInputNoTouch(gameplay::GameplayTuning& tuning);
void ApplyTapOnly(gameplay::GameplayTuning& tuning);
void ApplyEarlySwing(gameplay::GameplayTuning& tuning);
void ApplyNoIdlePause(gameplay::GameplayTuning& tuning);
void ApplyBlockReview(gameplay::GameplayTuning& tuning);
void ApplyEasySwipes(gameplay::GameplayTuning& tuning);
void ApplyServeLook(gameplay::GameplayTuning& tuning);
void ApplyServeMovement(gameplay::GameplayTuning& tuning);
void ApplyServeRisk(gameplay::GameplayTuning& tuning);
void ApplyFloatServe(gameplay::GameplayTuning& tuning);
void ApplySpikeRisk(gameplay::GameplayTuning& tuning);
/// The bands of the power bars.
void SetBarRoom(gameplay::GameplayTuning& tuning);
void ApplyStablePlaces(gameplay::GameplayTuning& tuning);
void ApplyFastSets(gameplay::GameplayTuning& tuning);
void ApplyBackRowAttack(gameplay::GameplayTuning& tuning);
void ApplyFloorRoom(gameplay::GameplayTuning& tuning);
void ApplyBlockSpacing(gameplay::GameplayTuning& tuning);
void ApplyBlockOuts(gameplay::GameplayTuning& tuning);
void ApplyBlockDuel(gameplay::GameplayTuning& tuning);
void ApplyLivePace(gameplay::GameplayTuning& tuning);

} // namespace PhonePlay

/// Tall athletes take longer to get going.
namespace AthleteStart {

inline constexpr float ReferenceSeconds = 0.35f;
inline constexpr float ReferenceReach = 2.35f;
inline constexpr float SecondsPerMetre = 0.5f;
inline constexpr float Quickest = 0.2f;
inline constexpr float Slowest = 0.55f;
inline constexpr float PhoneScale = 0.7f;

/// Seconds to reach top speed. A scale of 0 gives every athlete the same, short time.
float Seconds(const gameplay::AthleteAttributes& athlete, float scale = PhoneScale);

} // namespace AthleteStart
} // namespace app
