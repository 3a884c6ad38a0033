/*
 * Classifies the time before a contact, once as a phase for drawing the ring and once as a word
 * for grading the touch. The functions are pure comparisons on seconds that count down, so a
 * smaller value is later. Phase and Grade use the same limits and have to be changed together, as
 * do the two reaction functions.
 */
#include "presentation/hud/rules/TimingRings.h"

#include <algorithm>

namespace presentation {

PassRingPhase PassRing::Phase(float remaining, float window, float excellent, float lateRoom, bool settled) {
    if (lateRoom <= 0.0f) return remaining <= window ? PassRingPhase::Perfect : PassRingPhase::Early;
    if (remaining < lateRoom) return PassRingPhase::Late;
    // With window 0.3 and excellent 0.1, at 0.2 the ring is Perfect only for a settled receiver;
    // otherwise it is still Early, though Grade calls such a touch GOOD.
    const bool perfect = remaining <= excellent || (remaining <= window && settled);
    return perfect ? PassRingPhase::Perfect : PassRingPhase::Early;
}

std::string_view PassRing::Grade(float lead, float window, float excellent, float lateRoom, bool settled) {
    if (lead > window) return "EARLY";
    if (lateRoom > 0.0f && lead < lateRoom) return "LATE";
    return lead <= excellent || settled ? "PERFECT" : "GOOD";
}

PassRingPhase PassRing::ReactionPhase(float remaining, float orangeStart, float lateRoom) {
    if (remaining < lateRoom) return PassRingPhase::Late;
    // The order is reversed here: much time left is Perfect, and it sinks to Good from orangeStart
    // on.
    return remaining <= orangeStart ? PassRingPhase::Good : PassRingPhase::Perfect;
}

std::string_view PassRing::ReactionGrade(float lead, float orangeStart, float lateRoom) {
    if (lead < lateRoom) return "LATE";
    return lead <= orangeStart ? "GOOD" : "PERFECT";
}

// The middle of the perfect span: 0.05 and 0.15 give 0.1. A negative lateRoom counts as 0.
float PassRing::Sweet(float excellent, float lateRoom) { return (std::max(lateRoom, 0.0f) + excellent) / 2.0f; }

PassRingPhase TimingRing::Phase(float remaining, float open, float lastMoment) {
    // A lastMoment of 0 or less switches Late off.
    if (lastMoment > 0.0f && remaining < lastMoment) return PassRingPhase::Late;
    return remaining <= open ? PassRingPhase::Perfect : PassRingPhase::Early;
}

} // namespace presentation
