#pragma once

#include <limits>

#include "engine/core/Math.h"

namespace presentation {

/// Turns a drawn athlete about the vertical axis as a player would: towards the contact, along the run, or to the net,
/// with a speed limit, and back the way it came rather than round and round. Degrees.
class AthleteFacing {
public:
    /// What the athlete is doing. Vectors are offsets from the athlete.
    struct Situation {
        bool Moving = false;
        bool Block = false;
        bool Airborne = false;
        /// `Attention` is a touch of the ball, just made or about to be.
        bool Contact = false;
        /// Faces the net at once.
        bool Reset = false;
        bool HoldFocus = false;
        /// The turn has to be done before the body is down.
        bool FinishTurn = false;
        float Dt = 0.0f;
        engine::Quaternion NetFacing;
        /// The way covered in this frame.
        engine::Vec3 Travel;
        /// Metres to go.
        float Remaining = 0.0f;
        engine::Vec3 Attention;
        /// Zero for none.
        engine::Vec3 ContactForward;
        /// Farther ways are run facing ahead.
        float ChaseDistance = 0.0f;
        engine::Vec3 Ball;
        engine::Vec3 Focus;
        float SecondsToContact = std::numeric_limits<float>::infinity();
        float SecondsToAttack = std::numeric_limits<float>::infinity();
        float SecondsToPass = std::numeric_limits<float>::infinity();
    };

    engine::Quaternion Step(const Situation& situation);

    engine::Quaternion Rotation() const { return engine::Quaternion::AngleAxis(_yaw, engine::Up); }
    float TurnSpeed() const { return _speed; }
    /// Runs facing ahead.
    bool Chasing() const { return _chasing; }

    /// Takes over what another motion has drawn.
    void Adopt(engine::Quaternion facing);
    void Adopt(engine::Quaternion facing, engine::Quaternion netFacing, float wind);

    /// How far the body has turned away from the net, with full turns counted.
    float WindOf(engine::Quaternion facing, engine::Quaternion netFacing) const;
    /// The turn to take for a wanted one.
    static float Unwinding(float wind, float delta);
    static float Wound(float wind);

    /// Of a direction, and of a rotation (0 to 360).
    static float YawOf(engine::Vec3 direction);
    static float YawOf(engine::Quaternion rotation);
    /// The difference from `a` to `b`, above -180 and up to 180.
    static float Wrapped(float a, float b);

private:
    void DecideToChase(const Situation& now);
    float WantedYaw(const Situation& now);
    /// The way round to a yaw.
    float TurnTo(float yaw, const Situation& now) const;
    void TurnBy(float turn, const Situation& now);

    float _yaw = 0.0f;
    float _speed = 0.0f;
    float _wind = 0.0f;
    float _netYaw = 0.0f;
    bool _windKnown = false;
    bool _initialized = false;
    bool _chasing = false;
    bool _lunging = false;
    float _focusOffset = 0.0f;
};

} // namespace presentation
