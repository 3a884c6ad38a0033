#pragma once

#include <optional>

#include "presentation/athletes/SyncFrame.h"
#include "presentation/body/ImportedMotion.h"

namespace presentation {

/// The clip with which an athlete runs in who is on his way to the take-off of an attack: that of a spike, or of a jump
/// that only deceives the block. Nothing when he is not.
std::optional<ImportedMotion> RunInClip(const SyncFrame& frame);

} // namespace presentation
