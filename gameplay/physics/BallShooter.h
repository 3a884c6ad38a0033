#pragma once

#include "gameplay/physics/BallAero.h"

/// Finds the launch velocity that takes the ball through air to a place in a given time.
namespace gameplay::BallShooter {

inline constexpr int MaxIterations = 8;
/// Metres from the target at which a launch counts as found.
inline constexpr float Tolerance = 0.01f;

struct Result {
    Vec3 Velocity;
    /// Corrections tried after the first guess.
    int Iterations;
    /// Metres between the target and where `Velocity` really leads; a target out of reach leaves a large one.
    float Miss;
};

/// `rate` is in steps of integration per second; 0 chooses by speed.
Result Solve(Vec3 start, Vec3 target, float seconds, const BallSpin& topspin, const BallAero& aero,
             int maxIterations = MaxIterations, float rate = 0.0f);

Vec3 PositionAfter(Vec3 start, Vec3 v0, const BallSpin& topspin, const BallAero& aero, float seconds, float rate);

} // namespace gameplay::BallShooter
