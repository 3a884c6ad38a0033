/*
 * Turns stored match values back into usable ones and refuses those that cannot be right. The
 * guards all end in `Require`, which gives every failure the same prefix, and `Restore` uses it as
 * well.
 */
#include "gameplay/core/Checkpoint.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "base/Errors.h"

namespace gameplay {

namespace CheckpointGuard {

void Require(bool valid, std::string_view reason) {
    if (!valid) throw base::ArgumentError("Invalid point checkpoint: " + std::string(reason));
}

void Side(std::int32_t side) { Require(side == 0 || side == 1, "Invalid team side"); }

// An empty span passes, since there is no value to fail.
void Finite(std::span<const double> values) {
    Require(std::ranges::all_of(values, [](double value) { return std::isfinite(value); }), "Non-finite number");
}

} // namespace CheckpointGuard

Vec3 VectorCheckpoint::Restore() const {
    const Vec3 vector{X, Y, Z};
    CheckpointGuard::Require(vector.IsFinite(), "Non-finite number");
    return vector;
}

// The cast reinterprets the 64 bits and does not convert the number, so a double returns exactly
// as it was: 4607182418800017408 gives 1.0.
double ClockIntervalCheckpoint::Start() const { return std::bit_cast<double>(StartBits); }
double ClockIntervalCheckpoint::End() const { return std::bit_cast<double>(EndBits); }
double ClockCheckpoint::RealTimeElapsed() const { return std::bit_cast<double>(RealTimeElapsedBits); }
double ClockCheckpoint::ActiveRealTimeElapsed() const { return std::bit_cast<double>(ActiveRealTimeElapsedBits); }

std::vector<std::int64_t> PointStartCheckpoint::RandomDrawCounts() const {
    std::vector<std::int64_t> counts;
    for (const RandomCheckpoint& stream : RandomStreams) counts.push_back(stream.DrawCount);
    return counts;
}

} // namespace gameplay
