#pragma once

namespace presentation {

/// How long ball and striker stand still at a hit, and how they catch up. Seconds; weights are 0 to 1.
namespace ImpactFeel {

inline constexpr float HoldMinWeight = 0.45f;
inline constexpr float HoldShortest = 0.025f;
inline constexpr float HoldLongest = 0.055f;
inline constexpr float StrikeHoldFloor = 0.035f;
inline constexpr float CatchUpSeconds = 0.16f;

float HoldSeconds(float weight);
/// `HoldSeconds` of a strike that is always held a little.
float StrikeHoldSeconds(float weight);
/// How far behind the match the drawing is at `t`, when a hold began at `from`.
float Debt(float t, float from, float hold);

} // namespace ImpactFeel
} // namespace presentation
