/*
 * Follows each athlete's recent top speed to notice hard stops and landings, then holds a squeak
 * back until the gaps for the athlete and the court allow it. Match time measures the stop, real
 * time the gaps.
 */
#include "presentation/sound/ShoeSqueaks.h"

#include <utility>

namespace presentation {

bool ShoeSqueaks::Plants(State& state, float speed, bool airborne, float simTime) {
    const bool recent = simTime - state.PeakAt <= PeakWindow;
    const bool slower = speed < state.Peak;
    // After a peak of 6 m/s, a drop to 2 m/s within the window counts. The peak then falls to the
    // present speed, so that one stop is not counted twice.
    if (!airborne && slower && recent && state.Peak >= PlantFrom && speed <= PlantShare * state.Peak) {
        state.Peak = speed;
        state.PeakAt = simTime;
        state.Airborne = false;
        return true;
    }
    if (airborne || !slower || !recent) {
        state.Peak = speed;
        state.PeakAt = simTime;
    }
    // True only in the first grounded call after an airborne one.
    return std::exchange(state.Airborne, airborne) && !airborne;
}

bool ShoeSqueaks::Observe(std::int32_t athlete, float speed, bool airborne, float simTime, float realTime) {
    const auto [entry, isFirst] = _athletes.try_emplace(athlete);
    State& state = entry->second;
    if (isFirst) {
        state.Peak = speed;
        state.PeakAt = simTime;
        state.Airborne = airborne;
        return false;
    }
    if (Plants(state, speed, airborne, simTime) && realTime - state.LastAt >= AthleteGap) {
        state.Pending = true;
        state.PendingAt = realTime;
    }
    if (!state.Pending) return false;
    // A squeak that has waited too long is dropped, not played late.
    if (realTime - state.PendingAt > Hold) return state.Pending = false;
    if (realTime - _courtLast < CourtGap) return false;
    state.Pending = false;
    state.LastAt = _courtLast = realTime;
    ++_squeaks;
    return true;
}

void ShoeSqueaks::Clear() {
    _athletes.clear();
    _courtLast = Never;
}

} // namespace presentation
