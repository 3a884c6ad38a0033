#pragma once

#include <cstdint>

#include "gameplay/core/TeamSide.h"
#include "gameplay/physics/AthleteActionProfile.h"

namespace gameplay {

/// The ways to take one kind of contact.
struct StanceVariant {
    /// A dig with both arms.
    bool Platform = false;
    /// A one-arm dig to the left (-1) or to the right (+1).
    std::int32_t Lunge = 0;
    /// He dives and slides one hand under the ball.
    bool Pancake = false;
    /// How a platform dig is taken: one of the `ContactStance::Stand...`.
    std::int32_t Stand = 0;

    bool operator==(const StanceVariant&) const = default;
};

/// The posture of one contact from the floor: where the athlete must stand so that its arms meet the ball.
class ContactStance {
public:
    /// Metres by which the arms may miss the ball's centre.
    static constexpr float ContactRadius = 0.15f;
    static constexpr std::int32_t StandKneel = 0;
    static constexpr std::int32_t StandAbsorb = 1;
    static constexpr std::int32_t StandLeft = 2;
    static constexpr std::int32_t StandRight = 3;
    static constexpr std::int32_t StandForwardLeft = 4;
    static constexpr std::int32_t StandForwardRight = 5;

    /// Raises when the variant does not belong to the kind, or the facing has no direction on the floor.
    ContactStance(AthleteActionKind kind, float standingReach, Vec3 point, Vec3 forward,
                  const StanceVariant& variant = {});

    AthleteActionKind Kind() const { return _kind; }
    /// The ball's centre at the contact.
    Vec3 Point() const { return _point; }
    /// The floor point where the athlete must stand.
    Vec3 RootTarget() const { return _rootTarget; }
    Vec3 ContactForward() const { return _contactForward; }
    /// Where the arms meet the ball, seen from the floor point under the body: X to the right, Y up, Z forward.
    Vec3 LocalEffector() const { return _localEffector; }
    const StanceVariant& Variant() const { return _variant; }
    bool Platform() const { return _variant.Platform; }
    std::int32_t Lunge() const { return _variant.Lunge; }
    bool Pancake() const { return _variant.Pancake; }
    std::int32_t Stand() const { return _variant.Stand; }

    Vec3 WorldEffectorOffset() const;
    Vec3 EffectorAt(Vec3 root) const { return root + WorldEffectorOffset(); }
    /// Whether an athlete standing at `root` meets the ball.
    bool Contains(Vec3 root, Vec3 ball) const;
    /// How far from `RootTarget` the athlete may stand.
    float HorizontalTolerance() const;
    /// Whether the ball is at a height that this posture can meet at all.
    bool CompatibleHeight() const;

    static Vec3 Effector(AthleteActionKind kind, float standingReach, const StanceVariant& variant = {});
    static float PreferredHeight(AthleteActionKind kind, float standingReach);

private:
    AthleteActionKind _kind;
    Vec3 _point;
    Vec3 _rootTarget;
    Vec3 _contactForward;
    Vec3 _localEffector;
    StanceVariant _variant;
};

} // namespace gameplay
