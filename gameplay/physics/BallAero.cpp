/*
 * Turns the ball's velocity, spin and float wobble into an acceleration, using aerodynamic
 * constants that are fixed when a BallAero is built. The constructor folds density, size and mass
 * into one factor and samples the drag curve into a table, which Accelerate reads instead of
 * computing an exponential at each call. BallSpin first combines topspin, sidespin and carried
 * spin into the world vector that Accelerate takes, and Knuckle::At gives the wobble for the time
 * since the launch.
 */
#include "gameplay/physics/BallAero.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/DeterministicRandom.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/physics/Ballistics.h"

namespace gameplay {

namespace {

constexpr float FullTurn = 2.0f * base::Pi;

} // namespace

// The order of the draws is part of the result: swapping two lines changes the wobble that the
// same generator state yields, and a draw more or less shifts whatever is drawn next.
Knuckle Knuckle::Draw(DeterministicRandom& rng, float amplitude) {
    Knuckle knuckle;
    knuckle.Amplitude = amplitude;
    knuckle.SideHz1 = rng.Range(0.4f, 1.0f);
    knuckle.SideHz2 = rng.Range(1.0f, 1.8f);
    knuckle.SidePhase1 = rng.Range(0.0f, FullTurn);
    knuckle.SidePhase2 = rng.Range(0.0f, FullTurn);
    knuckle.LiftHz = rng.Range(0.5f, 1.4f);
    knuckle.LiftPhase = rng.Range(0.0f, FullTurn);
    knuckle.Drift = rng.Range(-0.7f, 0.7f);
    return knuckle;
}

// With a drift from Draw, Side stays within 1.7 amplitudes (0.7 + 0.6 + 0.4) and Lift within half
// of one.
Knuckle::Strength Knuckle::At(float t) const {
    const float side = Amplitude * (Drift + 0.6f * std::sin(SidePhase1 + SideHz1 * FullTurn * t) +
                                    0.4f * std::sin(SidePhase2 + SideHz2 * FullTurn * t));
    const float lift = Amplitude * 0.5f * std::sin(LiftPhase + LiftHz * FullTurn * t);
    return {side, lift};
}

BallSpin::Parts BallSpin::Of(Vec3 spin, Vec3 velocity) {
    const float speed = velocity.HorizontalLength();
    // Projects the spin on the same axis that SpinFor uses, so it undoes SpinFor: spin (50, 0, 0)
    // at velocity (0, 0, 20) gives 1000 / 20 = 50. A ball without horizontal speed has no such
    // axis and gets 0.
    const float top = speed >= 1e-4f ? Vec3::Dot(spin, {velocity.Z, 0.0f, -velocity.X}) / speed : 0.0f;
    return {top, spin.Y};
}

Vec3 BallSpin::For(Vec3 v0) const {
    Vec3 spin = BallAero::SpinFor(v0, Top);
    if (Side != 0.0f) spin += {0.0f, Side, 0.0f};
    if (World != Vec3::Zero) spin += World;
    return spin;
}

BallAero::BallAero(const Properties& properties)
    : _p(properties),
      _k(properties.AirDensity * 0.5f * base::Pi * (properties.Radius * properties.Radius) / properties.Mass) {
    // The entries cover 0 to 60 m/s in steps of 0.25. DragCoefficient reads _p, which is already
    // set here.
    for (std::size_t i = 0; i < _drag.size(); ++i) _drag[i] = DragCoefficient(static_cast<float>(i) * CdStep);
}

BallAero BallAero::From(const GameplayTuning& tuning) {
    return BallAero({.Mass = tuning.BallMass,
                     .Radius = CourtGeometry::BallRadius,
                     .AirDensity = tuning.AirDensity,
                     .CdLow = tuning.DragCoefficientLow,
                     .CdHigh = tuning.DragCoefficientHigh,
                     .CriticalSpeed = tuning.DragCrisisSpeed,
                     .CrisisWidth = tuning.DragCrisisWidth,
                     .LiftSlope = tuning.LiftSlope,
                     .LiftMax = tuning.LiftMax,
                     .KnuckleWidth = tuning.KnuckleSpeedWidth,
                     .SpinHalfLife = tuning.SpinHalfLife});
}

// Zero density makes _k zero, so Accelerate returns plain gravity. Mass and CrisisWidth must still
// be nonzero, because the constructor divides by them.
const BallAero& BallAero::Vacuum() {
    static const BallAero vacuum({.Mass = 0.27f,
                                  .Radius = CourtGeometry::BallRadius,
                                  .AirDensity = 0.0f,
                                  .CdLow = 0.0f,
                                  .CdHigh = 0.0f,
                                  .CriticalSpeed = 16.0f,
                                  .CrisisWidth = 1.0f,
                                  .LiftSlope = 0.0f,
                                  .LiftMax = 0.0f,
                                  .KnuckleWidth = 1.0f,
                                  .SpinHalfLife = 0.0f});
    return vacuum;
}

float BallAero::DragCoefficient(float speed) const {
    // A smooth step: well below the critical speed it nears CdLow, well above it CdHigh, and at
    // that speed it is exactly halfway, as the divisor is 2.
    return _p.CdHigh + (_p.CdLow - _p.CdHigh) / (std::exp((speed - _p.CriticalSpeed) / _p.CrisisWidth) + 1.0f);
}

float BallAero::TabulatedDrag(float speed) const {
    const float x = speed * (1.0f / CdStep);
    // Written as a negation so that NaN also ends here and never reaches the cast. Below the
    // limit, 10.1 m/s gives x = 40.4, which is 0.4 of the way from entry 40 to entry 41.
    if (!(x < static_cast<float>(CdSteps))) return _drag[CdSteps];
    const auto i = static_cast<std::size_t>(x);
    return _drag[i] + (x - static_cast<float>(i)) * (_drag[i + 1] - _drag[i]);
}

float BallAero::SpinLeft(float t) const {
    // Not an exponential: with a half-life of 4 s, half is left after 4 s and a quarter after 12
    // s.
    return t > 0.0f && _p.SpinHalfLife > 0.0f ? _p.SpinHalfLife / (_p.SpinHalfLife + t) : 1.0f;
}

Vec3 BallAero::Accelerate(Vec3 v, float t, Vec3 spin, float omega, const Knuckle& knuckle) const {
    Vec3 a{0.0f, -Ballistics::Gravity, 0.0f};
    const float square = v.X * v.X + v.Y * v.Y + v.Z * v.Z;
    // A ball almost at rest leaves here, since the terms below divide by its speed.
    if (square < 1e-8f || _k == 0.0f) return a;

    const float speed = std::sqrt(square);
    const float q = _k * speed;
    a -= v * (q * TabulatedDrag(speed));

    if (omega > 0.001f) {
        const Vec3 across = Vec3::Cross(spin, v);
        const float length = across.Length();
        if (length > 1e-6f) {
            // Only spin across the flight lifts: length / speed is that part. Times the radius and
            // over the speed it is the spin ratio, so 50 rad/s at 20 m/s with a radius of 0.1 m
            // gives 0.25 before slope and decay.
            const float slope = (length / speed) * (_p.LiftSlope * _p.Radius) * SpinLeft(t) / speed;
            a += across * (speed * q * std::min(_p.LiftMax, slope) / length);
        }
    }

    if (knuckle.Active()) {
        const float level = v.HorizontalLength();
        if (level > 1e-6f) {
            const Knuckle::Strength wobble = knuckle.At(t);
            const float w = (speed - _p.CriticalSpeed) / _p.KnuckleWidth;
            // The wobble peaks at the critical speed and falls to about 37% one KnuckleWidth to
            // either side.
            const float force = speed * q * std::exp(-(w * w));
            const float x = v.X / level;
            const float z = v.Z / level;
            const float climb = v.Y / speed;
            const Vec3 sideways{-z, 0.0f, x};
            // Both directions are unit vectors at right angles to the velocity, so the wobble
            // bends the path without speeding up or braking the ball.
            const Vec3 upward{-x * climb, level / speed, -z * climb};
            a += (sideways * wobble.Side + upward * wobble.Lift) * force;
        }
    }
    return a;
}

Vec3 BallAero::Acceleration(Vec3 v, float t, Vec3 spin, const Knuckle& knuckle) const {
    return Accelerate(v, t, spin, spin.Length(), knuckle);
}

Vec3 BallAero::SpinFor(Vec3 v0, float topspin) {
    const float speed = v0.HorizontalLength();
    if (topspin == 0.0f || speed < 1e-4f) return Vec3::Zero;
    return Vec3{v0.Z, 0.0f, -v0.X} * (topspin / speed);
}

} // namespace gameplay
