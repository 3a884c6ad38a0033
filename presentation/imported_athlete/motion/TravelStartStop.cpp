/*
 * Turns the motion chosen at each step into the one that is shown. A start both short and slow
 * shows Ready instead, and a brief Ready or Idle is covered by the travel before it.
 */
#include "presentation/imported_athlete/motion/TravelStartStop.h"

#include <algorithm>
#include <cmath>

#include "presentation/imported_athlete/MotionChoice.h"

namespace presentation {

namespace {

constexpr float StartSpeed = 0.4f;
constexpr float StartDistance = 0.3f;
/// Seconds that a pause may last.
constexpr float StopAfter = 0.12f;

} // namespace

ImportedMotion TravelStartStop::Step(ImportedMotion chosen, float time, const Move& move) {
    if (MotionChoice::IsTravel(chosen)) {
        _restSince.reset();
        if (!_travelling && move.Remaining < StartDistance && move.Speed < StartSpeed) return ImportedMotion::Ready;
        _travelling = chosen;
        return chosen;
    }
    if (_travelling && (chosen == ImportedMotion::Ready || chosen == ImportedMotion::Idle)) {
        // A rest that began later than `time` means that the clock went back; the pause is then
        // counted anew.
        if (!_restSince || *_restSince > time) _restSince = time;
        if (time - *_restSince < StopAfter) return *_travelling;
    }
    Clear();
    return chosen;
}

bool IsRun(float distance, float speedCap, float acceleration, float braking) {
    if (distance <= 0.0f || acceleration <= 0.0f || braking <= 0.0f) return false;
    // From rest to rest: 9 m at 3 and 6 m/s² give sqrt(18 / 0.5) = 6 m/s.
    const float peak = std::sqrt(2.0f * distance / (1.0f / acceleration + 1.0f / braking));
    return std::min(peak, speedCap) >= MotionChoice::SprintFrom;
}

} // namespace presentation
