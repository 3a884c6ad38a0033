/*
 * Turns drags, taps and remaining time into shots, lanes and cue values by arithmetic alone,
 * without any state. EvaluateAttack takes power and commitment from Evaluate and then replaces the
 * aim with a fixed one for each direction.
 */
#include "gameplay/simulation/CourtGestures.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"

namespace gameplay {

using base::Clamp;
using base::Clamp01;

AttackGestureKind AttackGesture::Classify(float releaseDistance, float furthestDistance, double heldSeconds,
                                          bool tapOnOpponentCourt) {
    const bool quick = static_cast<float>(heldSeconds) <= TapMaxSeconds;
    // The furthest distance decides, so a drag that went out and came back is no tap. A quick
    // touch is measured against `TapRoll`, a longer one against the drag threshold.
    if (tapOnOpponentCourt && furthestDistance < (quick ? TapRoll : DragThreshold)) return AttackGestureKind::Tip;
    return releaseDistance >= DragThreshold ? AttackGestureKind::Spike : AttackGestureKind::None;
}

CourtDrag CourtDrag::Evaluate(float right, float forward, ShotKind kind) {
    const float length = std::sqrt(right * right + forward * forward);
    // Keeps a drag of no length from dividing by zero; it then aims at U 0, V 0.8.
    const float m = std::max(length, 0.0001f);
    CourtDrag drag;
    drag.U = Clamp(5.0f * right / m, -4.3f, 4.3f);
    // A spike drag of 0.3 right and 0.4 forward has length 0.5, so U is 3 and V is 0.8 + 0.8 * 7.4
    // = 6.72.
    drag.V = 0.8f + Clamp01(forward / m) * (kind == ShotKind::Tip ? 2.2f : 7.4f);
    drag.Power = 0.55f + 0.45f * Clamp01((length - AttackGesture::DragThreshold) / 0.3f);
    drag.CanCommit = length >= AttackGesture::DragThreshold;
    return drag;
}

CourtDrag CourtDrag::EvaluateAttack(float right, float forward, float hitterU) {
    constexpr float LineU = 4.0f;
    constexpr float CrossU = 3.3f;
    constexpr float ShortU = 3.0f;

    CourtDrag drag = Evaluate(right, forward, ShotKind::Spike);
    // Flat and backward drags, and one of no length, are short: 0.2 right with 0.05 forward stays
    // below 0.094.
    if (forward <= 0.47f * std::abs(right)) {
        const float length = std::sqrt(right * right + forward * forward);
        drag.Direction = AttackDirection::Short;
        drag.U = Clamp(ShortU * right / std::max(0.001f, length), -ShortU, ShortU);
        drag.V = 2.0f;
        return drag;
    }
    const bool cross = std::abs(right) > 0.65f * forward;
    const bool middle = std::abs(hitterU) < 0.5f;
    drag.Direction = cross ? AttackDirection::Cross : AttackDirection::Line;
    // A wing hitter's line is his own side line, whichever way the drag leans; only a middle goes where it points.
    if (middle)
        drag.U = cross ? std::copysign(CrossU, right) : 0.0f;
    else
        drag.U = cross ? std::copysign(CrossU, -hitterU) : std::copysign(LineU, hitterU);
    drag.V = 7.0f;
    return drag;
}

bool CourtDrag::TryLane(float right, float forward, Lane& lane) {
    lane = Lane::Middle;
    if (!std::isfinite(right) || !std::isfinite(forward)) return false;
    if (std::max(std::abs(right), std::abs(forward)) < LaneThreshold) return false;
    // An exact diagonal counts as forward or backward, and backward gives no lane.
    if (std::abs(right) <= std::abs(forward)) return forward > 0.0f;
    lane = right < 0.0f ? Lane::Left : Lane::Right;
    return true;
}

float ReceptionCue::ArcFraction(float remaining, float window) {
    // -1 means that the window has not opened. With a window of 2 and 0.5 remaining the result is
    // 0.75, and it stays at 1 once time has run out.
    return remaining > window ? -1.0f : Clamp01(1.0f - remaining / std::max(0.0001f, window));
}

} // namespace gameplay
