#pragma once

#include <cstdint>

#include "presentation/athletes/SyncFrame.h"

namespace presentation {

/// Whether the drawn body is still in the athlete's action. It leaves the end of an action as soon as the athlete runs
/// on, and while it lies on the floor it first has to get up.
class ActionExit {
public:
    /// The athlete missed the ball that the action was for, and gives it up.
    void Miss(const gameplay::AthleteAction& action, float at);
    void ForgetMiss() { _missed = -1; }
    bool HasMissed(const gameplay::AthleteAction& action) const { return action.Identity == _missed; }

    /// Sets `InAction`, `FloorAction`, `FloorRecovery` and `Rise`.
    void Step(SyncFrame& frame);
    /// The body has left the current action.
    bool HasLeft() const { return _left; }
    /// The athlete already moves on while the body still lies where it fell.
    bool WaitingToRise() const { return _waitingToRise; }
    void StopWaiting() { _waitingToRise = false; }
    /// 1 while the body lies on the floor and cannot follow the athlete, 0 when it stands.
    float FloorHold() const { return _hold; }

private:
    /// Decides whether the body is through with its action.
    void Leave(const SyncFrame& frame);
    /// Lets a simple body fall and get up, towards what the match has: lying or not, and so far up.
    void FallAndRise(SyncFrame& frame, bool down, float rise);
    static bool LeavesToRun(const SyncFrame& frame);
    static float RiseOf(const SyncFrame& frame);

    std::int64_t _action = 0;
    bool _left = false;
    bool _waitingToRise = false;
    /// The recovery that runs is that of a dive.
    bool _afterDive = false;
    /// How far the body is up, 0 to 1.
    float _rise = 1.0f;
    float _hold = 0.0f;
    std::int64_t _missed = -1;
    float _missedAt = 0.0f;
};

/// A dig that ends on the floor.
bool IsFloorDig(const gameplay::AthleteAction& action);
/// How much of a fall is done that ends at a moment of the action, 0 to 1; one without such a moment takes its time.
float Fallen(float elapsed, float end);

} // namespace presentation
