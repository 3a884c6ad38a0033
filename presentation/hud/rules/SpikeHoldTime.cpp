/*
 * Converts the match time left into real seconds and limits a bar's filling time to it.
 */
#include "presentation/hud/rules/SpikeHoldTime.h"

#include <algorithm>

namespace presentation {

float SpikeHoldTime::Fill(float fullSeconds, float realSecondsLeft) {
    if (!(realSecondsLeft > 0.0f)) return fullSeconds;
    // The inner minimum keeps the lower bound from passing the upper one, which std::clamp
    // requires.
    return std::clamp(realSecondsLeft, std::min(MinSeconds, fullSeconds), fullSeconds);
}

float SpikeHoldTime::RealSecondsLeft(float simLeft, float scaleNow, float slowLead, float slowScale) {
    if (simLeft <= 0.0f) return 0.0f;
    const float scale = std::max(0.01f, scaleNow);
    const float slow = std::max(0.01f, std::min(scale, slowScale));
    // With 0.5 left at scale 1 and a lead of 0.2 at 0.25, this is 0.3 + 0.8 = 1.1 seconds.
    return simLeft <= slowLead ? simLeft / slow : (simLeft - slowLead) / scale + slowLead / slow;
}

} // namespace presentation
