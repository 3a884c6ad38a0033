/*
 * Produces repeatable random numbers by adding a fixed constant to a 64-bit state and scrambling a
 * copy of it. The floats, ranges, chances, spreads and disc points are all made from such draws,
 * so seed and draw count together determine the state. Checkpoints rely on that link.
 */
#include "gameplay/core/DeterministicRandom.h"

#include <cmath>

#include "base/Numbers.h"
#include "gameplay/core/Checkpoint.h"

namespace gameplay {

std::uint64_t DeterministicRandom::NextUInt64() {
    _state += Gamma;
    ++_drawCount;
    std::uint64_t z = _state;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
    return z ^ (z >> 31);
}

// Keeps the top 24 bits, which a float holds exactly, so the largest result is 1 - 2^-24 and
// rounding cannot lift it to 1.
float DeterministicRandom::NextFloat() { return static_cast<float>(NextUInt64() >> 40) * 0x1p-24f; }

float DeterministicRandom::Range(float minInclusive, float maxExclusive) {
    return (maxExclusive - minInclusive) * NextFloat() + minInclusive;
}

bool DeterministicRandom::Chance(float probability) { return NextFloat() < probability; }

float DeterministicRandom::BoundedGaussian(float sigma, float clampSigmas) {
    const float first = NextFloat();
    const float second = NextFloat();
    const float third = NextFloat();
    // Three draws sum to 0..3, so this spans -3..3 with a standard deviation of 1 before the
    // clamp.
    const float spread = (first + second + third - 1.5f) * 2.0f;
    return base::Clamp(spread, -clampSigmas, clampSigmas) * sigma;
}

base::Vec3 DeterministicRandom::HorizontalOffset(float radius) {
    const float angle = NextFloat() * base::Pi * 2.0f;
    // The root spreads the points evenly over the disc.
    const float distance = std::sqrt(NextFloat()) * radius;
    return {distance * std::cos(angle), 0.0f, distance * std::sin(angle)};
}

DeterministicRandom DeterministicRandom::Fork(std::uint64_t streamId) const {
    return DeterministicRandom(_seed ^ (streamId * 0xD1B54A32D192ED03u) ^ 0x2545F4914F6CDD1Du);
}

RandomCheckpoint DeterministicRandom::CaptureCheckpoint() const { return {_seed, _state, _drawCount}; }

void DeterministicRandom::RestoreCheckpoint(const RandomCheckpoint& checkpoint) {
    CheckpointGuard::Require(checkpoint.Seed == _seed && checkpoint.DrawCount >= 0, "Random stream mismatch");
    // Each draw adds Gamma once, so after 3 draws the state must be its start plus 3 * Gamma,
    // modulo 2^64.
    CheckpointGuard::Require(
        checkpoint.State == (_seed ^ Gamma) + static_cast<std::uint64_t>(checkpoint.DrawCount) * Gamma,
        "Random state/draw count mismatch");
    _state = checkpoint.State;
    _drawCount = checkpoint.DrawCount;
}

} // namespace gameplay
