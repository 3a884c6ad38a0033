#pragma once

#include <cstdint>
#include <optional>

#include "presentation/athletes/SyncFrame.h"
#include "presentation/athletes/motion/AthleteFacing.h"
#include "presentation/athletes/motion/PassTurn.h"

namespace presentation {

/// Turns the figure: tells `AthleteFacing` what the athlete is doing, keeps the heading of one who lies on the floor,
/// and follows the team's interaction between rallies.
class DrawnFacing {
public:
    /// The figure's rotation for this frame, from that of the last one. `chases` lets one who walks home turn to run
    /// ahead; `hips` is the height of a body that gets up at its own pace.
    Quaternion Step(const SyncFrame& frame, Quaternion rig, bool chases, std::optional<float> hips);

    const AthleteFacing& Solver() const { return _facing; }
    /// Moves the root round the ball while a passer turns.
    PassTurn Pass;

private:
    AthleteFacing::Situation Observe(const SyncFrame& frame, bool chases);
    Quaternion HoldOnFloor(const SyncFrame& frame, Quaternion rig, bool hasStance, std::optional<float> hips);
    Quaternion FollowInteraction(const SyncFrame& frame, Quaternion rig, Quaternion netFacing);

    AthleteFacing _facing;
    /// Along the last dive.
    Quaternion _dive;
    /// On the floor or getting up, when last drawn.
    bool _lies = false;
    std::int64_t _heldFor = -1;
    /// The heading on the floor.
    Quaternion _low;
    /// While the team's interaction turns the athlete: its yaw, and how far that is wound away from the net.
    std::optional<float> _socialYaw;
    float _socialWind = 0.0f;
};

} // namespace presentation
