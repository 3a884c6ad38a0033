#pragma once

#include <limits>

#include "engine/core/Math.h"
#include "presentation/athletes/SyncFrame.h"

namespace presentation {

/// A passer turns from the coming ball towards the setter, and his feet move round so that the arms stay at the ball.
class PassTurn {
public:
    /// The direction to face for a pass. `planned` is the athlete's own touch to come, null for none.
    Vec3 PassFacing(const MatchAthlete& athlete, const gameplay::ContactStance& stance,
                    const gameplay::PlannedContact* planned, float time);
    /// Moves the offset; `stance` is the one that is faced, null for none.
    void PassPivot(const MatchAthlete& athlete, const gameplay::ContactStance* stance, Quaternion rig, float dt);
    /// Where the body is drawn, from where the match has it.
    Vec3 Offset() const { return _pivot; }
    void ClearOffset() { _pivot = {}; }

    /// Between the coming ball and the spot, within 35 degrees of `own`.
    static Vec3 PassFacingFor(Vec3 own, Vec3 coming, Vec3 toSpot);
    static Vec3 PassPivotFor(Vec3 own, Vec3 facing, Vec3 ball, float passTurn);

private:
    /// The contact point for which the facing was worked out.
    Vec3 _point{std::numeric_limits<float>::quiet_NaN(), 0.0f, 0.0f};
    Vec3 _facing;
    Vec3 _pivot;
    /// Degrees.
    float _turn = 0.0f;
};

/// How far an athlete steps towards its target before it turns to run there.
float BackpedalChaseDistance(const MatchAthlete& athlete, Quaternion netFacing, bool onBench);

} // namespace presentation
