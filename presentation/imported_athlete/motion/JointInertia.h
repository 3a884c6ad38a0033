#pragma once

#include <array>

#include "engine/models/HumanBone.h"
#include "presentation/imported_athlete/ImportedBody.h"
#include "presentation/imported_athlete/limbs/TurnVector.h"

/// Gives limbs their weight. Clips change, jump and begin anew from one frame to the next, and feet are held or let go;
/// a joint keeps the turn that it had, takes up as much of the new one as muscles could, and makes up for the rest by
/// and by.
namespace presentation {

/// One joint, by its turn within its parent.
class InertJoint {
public:
    struct Nature {
        /// By how much its speed can change in a second, in radians a second.
        float Strength;
        /// Seconds in which it makes up for about two thirds of what it lacks.
        float CatchUp;
        /// The axis about which knees and elbows bend; zero for all other joints.
        engine::Vec3 Hinge{};
    };

    /// The turn that is seen when `wanted` is asked for, `dt` seconds after the last one. `effort` multiplies the
    /// strength.
    engine::Quaternion Step(engine::Quaternion wanted, const Nature& nature, float effort, float dt);
    void Begin(engine::Quaternion wanted) { *this = InertJoint(wanted); }
    engine::Quaternion Seen() const { return TurnBy(_off) * _wanted; }

    InertJoint() = default;

private:
    explicit InertJoint(engine::Quaternion wanted) : _wanted(wanted) {}

    engine::Quaternion _wanted;
    /// From there to what is seen, and the speed of that, as turn vectors.
    engine::Vec3 _off;
    engine::Vec3 _speed;
};

/// All joints as the clips have them.
class BodyInertia {
public:
    /// `effort` is 1 for somebody who runs or stands, and more for who strikes a ball.
    void Step(const ImportedBody& body, float effort, float dt);
    /// A bone's turn within its parent, before anything else bends it.
    engine::Quaternion TurnOf(engine::HumanBone bone) const { return _joints[bone].Seen(); }
    /// The next pose is taken as it is.
    void Forget() { _known = false; }

private:
    engine::PerBone<InertJoint> _joints{};
    bool _known = false;
};

/// Hips and knees once the feet have been put where they stand.
class LegInertia {
public:
    void Step(const ImportedBody& body, float dt);
    void Forget() { _known = false; }

private:
    struct Leg {
        InertJoint Hip;
        InertJoint Knee;
    };
    std::array<Leg, 2> _legs;
    bool _known = false;
};

} // namespace presentation
