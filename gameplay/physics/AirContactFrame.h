#pragma once

#include "gameplay/core/TeamSide.h"
#include "gameplay/physics/AthleteActionProfile.h"

namespace gameplay {

/// Where an athlete's feet must be, and how far off the floor, for his raised hand to meet a ball.
/// In his own space, +X is to his right and +Z where he looks.
class AirContactFrame {
public:
    /// Metres by which the ball may miss the hand.
    static constexpr float Residual = 0.045f;

    AirContactFrame(AthleteActionKind kind, float standingReach, Vec3 point, Vec3 forward);

    /// The kind for which the frame was built; a running attack may have changed its finish since.
    AthleteActionKind Kind() const { return _kind; }
    float StandingReach() const { return _standingReach; }
    /// The ball's centre at the contact.
    Vec3 Point() const { return _point; }
    /// The floor point under the athlete at the contact; it may lie outside the court.
    Vec3 RootTarget() const { return _rootTarget; }
    Vec3 ContactForward() const { return _contactForward; }
    float ContactAirHeight() const { return _contactAirHeight; }
    /// How far the hand has been moved to follow the ball since the frame was built.
    Vec3 ContactAdjustment() const { return _contactAdjustment; }

    Vec3 BallCenterAt(Vec3 root, float airHeight, AthleteActionKind kind) const;
    bool Contains(Vec3 root, float airHeight, Vec3 point, AthleteActionKind kind) const;
    /// The same jump aimed at another ball; raises when it is farther off than `maximumAdjustment`.
    AirContactFrame AdjustedTo(Vec3 point, Vec3 root, float airHeight, float maximumAdjustment) const;

    static Vec3 LocalPatch(AthleteActionKind kind);
    static Vec3 LocalContactDirection(AthleteActionKind kind);
    static Vec3 LocalBallCenter(AthleteActionKind kind, float reach);
    static Vec3 Transform(Vec3 local, Vec3 forward);

private:
    AthleteActionKind _kind;
    float _standingReach;
    Vec3 _point;
    Vec3 _rootTarget;
    Vec3 _contactForward;
    float _contactAirHeight;
    Vec3 _contactAdjustment;
};

} // namespace gameplay
