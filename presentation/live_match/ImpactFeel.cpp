/*
 * Pure functions turn the weight of a hit into a hold, and a later moment into the seconds by
 * which the drawing trails.
 */
#include "presentation/live_match/ImpactFeel.h"

#include <algorithm>

#include "base/Numbers.h"

namespace presentation {

float ImpactFeel::HoldSeconds(float weight) {
    if (weight < HoldMinWeight) return 0.0f;
    return base::Lerp(HoldShortest, HoldLongest, base::Clamp01((weight - HoldMinWeight) / (1.0f - HoldMinWeight)));
}

float ImpactFeel::StrikeHoldSeconds(float weight) { return std::max(StrikeHoldFloor, HoldSeconds(weight)); }

float ImpactFeel::Debt(float t, float from, float hold) {
    const float since = t - from;
    if (!(since > 0.0f) || !(hold > 0.0f)) return 0.0f;
    // With a hold of 0.04 the debt is 0.02 after 0.02 s, 0.04 after 0.04 s, and 0.02 again after
    // 0.12 s.
    if (since < hold) return since;
    const float caughtUp = (since - hold) / CatchUpSeconds;
    return caughtUp < 1.0f ? hold * (1.0f - caughtUp) : 0.0f;
}

} // namespace presentation
