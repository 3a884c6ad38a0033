#pragma once

#include <array>

#include "gameplay/core/Checkpoint.h"
#include "gameplay/core/MatchConfig.h"

namespace gameplay {

class MatchSimulation;

template <typename... T>
void RequireFinite(T... values) {
    CheckpointGuard::Finite(std::array{static_cast<double>(values)...});
}

/// The configuration of a match as it began, in the form in which it is stored.
namespace ConfigurationCheckpoint {

MatchConfigurationCheckpoint Capture(const MatchSimulation& simulation);
/// Raises `ArgumentError` or `InvalidOperationError` for values that no match can be built from.
MatchConfig Restore(const MatchConfigurationCheckpoint& checkpoint);

} // namespace ConfigurationCheckpoint
} // namespace gameplay
