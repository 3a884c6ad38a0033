#pragma once

#include <array>

#include "base/Vec3.h"

namespace gameplay {

using base::Vec3;
class DeterministicRandom;
struct GameplayTuning;

/// The wobble of one float serve.
struct Knuckle {
    /// Overall strength; 0 is no wobble.
    float Amplitude = 0.0f;
    float SideHz1 = 0.0f;
    float SideHz2 = 0.0f;
    float SidePhase1 = 0.0f;
    float SidePhase2 = 0.0f;
    float LiftHz = 0.0f;
    float LiftPhase = 0.0f;
    /// Constant sideways bias, in units of the amplitude.
    float Drift = 0.0f;

    struct Strength {
        float Side;
        float Lift;
    };

    static const Knuckle None;
    /// Takes seven draws, whatever the amplitude.
    static Knuckle Draw(DeterministicRandom& rng, float amplitude);

    bool Active() const { return Amplitude > 0.0f; }
    Strength At(float t) const;
};

inline constexpr Knuckle Knuckle::None{};

/// The spin that a contact puts on the ball, radians per second.
struct BallSpin {
    /// About the horizontal axis across the flight; positive pushes the ball down.
    float Top = 0.0f;
    /// About the vertical axis; positive pushes a ball that flies toward +Z toward +X.
    float Side = 0.0f;
    /// Carried over from an earlier flight, in world axes.
    Vec3 World{};

    static const BallSpin None;
    static constexpr BallSpin Carried(Vec3 world) { return {0.0f, 0.0f, world}; }

    struct Parts {
        float Top;
        float Side;
    };
    /// Splits a spin vector as seen along a velocity.
    static Parts Of(Vec3 spin, Vec3 velocity);

    /// The spin vector for a launch velocity.
    Vec3 For(Vec3 v0) const;
};

inline constexpr BallSpin BallSpin::None{};

/// What the air does to the ball: drag that drops around a critical speed, lift from spin, and the float wobble.
class BallAero {
public:
    struct Properties {
        float Mass;
        float Radius;
        float AirDensity;
        float CdLow;
        float CdHigh;
        float CriticalSpeed;
        float CrisisWidth;
        float LiftSlope;
        float LiftMax;
        float KnuckleWidth;
        /// Seconds until half the spin is left; 0 or less keeps it.
        float SpinHalfLife;
    };

    explicit BallAero(const Properties& properties);
    static BallAero From(const GameplayTuning& tuning);
    /// No air at all.
    static const BallAero& Vacuum();

    /// Drag factor for each unit of the drag coefficient, 1/m.
    float K() const { return _k; }
    float CdLow() const { return _p.CdLow; }
    float CdHigh() const { return _p.CdHigh; }
    float CriticalSpeed() const { return _p.CriticalSpeed; }
    float CrisisWidth() const { return _p.CrisisWidth; }
    float LiftSlope() const { return _p.LiftSlope; }
    float LiftMax() const { return _p.LiftMax; }
    float KnuckleWidth() const { return _p.KnuckleWidth; }
    float Radius() const { return _p.Radius; }
    float SpinHalfLife() const { return _p.SpinHalfLife; }

    float DragCoefficient(float speed) const;
    /// The share of the spin that is left after `t` seconds of flight.
    float SpinLeft(float t) const;
    /// `omega` is the length of `spin`, `t` the time since the launch.
    Vec3 Accelerate(Vec3 v, float t, Vec3 spin, float omega, const Knuckle& knuckle) const;
    Vec3 Acceleration(Vec3 v, float t, Vec3 spin, const Knuckle& knuckle) const;
    /// The spin vector of pure topspin.
    static Vec3 SpinFor(Vec3 v0, float topspin);

private:
    static constexpr float CdStep = 0.25f;
    static constexpr int CdSteps = 240;

    float TabulatedDrag(float speed) const;

    Properties _p;
    float _k;
    std::array<float, CdSteps + 1> _drag;
};

} // namespace gameplay
