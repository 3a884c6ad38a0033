#pragma once

#include <cstdint>

#include "base/Vec3.h"

namespace gameplay {

struct RandomCheckpoint;

/// The only source of chance. The same seed gives the same draws, for ever.
class DeterministicRandom {
public:
    /// Names the generator in stored matches.
    static constexpr const char* AlgorithmVersion = "splitmix64-v1";

    explicit DeterministicRandom(std::uint64_t seed) : _seed(seed), _state(seed ^ Gamma) {}

    std::uint64_t Seed() const { return _seed; }
    /// Single draws so far.
    std::int64_t DrawCount() const { return _drawCount; }

    std::uint64_t NextUInt64();
    /// Within 0..1, never 1.
    float NextFloat();
    float Range(float minInclusive, float maxExclusive);
    /// Draws even when the outcome is certain.
    bool Chance(float probability);
    /// Three draws: a bell-shaped spread about 0 that ends at `clampSigmas`.
    float BoundedGaussian(float sigma, float clampSigmas = 2.0f);
    /// Two draws: a point of a level disc.
    base::Vec3 HorizontalOffset(float radius);

    /// An independent stream that depends on the seed and the number only. Draws nothing.
    DeterministicRandom Fork(std::uint64_t streamId) const;

    RandomCheckpoint CaptureCheckpoint() const;
    /// Accepts only the state of a stream with this seed.
    void RestoreCheckpoint(const RandomCheckpoint& checkpoint);

private:
    static constexpr std::uint64_t Gamma = 0x9E3779B97F4A7C15u;

    std::uint64_t _seed;
    std::uint64_t _state;
    std::int64_t _drawCount = 0;
};

} // namespace gameplay
