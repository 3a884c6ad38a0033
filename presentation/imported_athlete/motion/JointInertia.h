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
        /// Of a hinge: the line of the limb that it moves.
        engine::Vec3 Along{};

        bool IsHinge() const { return engine::LengthSquared(Hinge) > 0.0f; }
    };

    /// How hard the body works.
    struct Effort {
        /// Multiplies that of a joint.
        float Strength = 1.0f;
        /// Radians a second up to which a joint that lags behind also keeps up with what it is asked for. The rest it
        /// makes up for later: it could not stop in time.
        float Pace = 7.0f;
    };

    /// The turn that is seen when `wanted` is asked for, `dt` seconds after the last one.
    engine::Quaternion Step(engine::Quaternion wanted, const Nature& nature, Effort effort, float dt);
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
    void Step(const ImportedBody& body, InertJoint::Effort effort, float dt);
    /// A bone's turn within its parent, before anything else bends it.
    engine::Quaternion TurnOf(engine::HumanBone bone) const { return _joints[bone].Seen(); }
    /// The next pose is taken as it is.
    void Forget() { _known = false; }

private:
    engine::PerBone<InertJoint> _joints{};
    bool _known = false;
};

/// The legs once the feet have been put where they stand.
class LegInertia {
public:
    void Step(const ImportedBody& body, float dt);
    void Forget() { _known = false; }

private:
    struct Leg {
        /// By how the line from hip joint to ankle turns.
        InertJoint Whole;
        InertJoint Knee;
    };
    std::array<Leg, 2> _legs;
    bool _known = false;
};

} // namespace presentation
