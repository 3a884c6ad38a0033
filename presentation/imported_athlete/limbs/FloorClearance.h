#pragma once

#include <optional>

#include "presentation/athletes/clothing/SkinnedFloorSupport.h"
#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Lifts a body whose skin or shoes would be in the floor.
class FloorClearance {
public:
    void Lift(const BodyFrame& frame);
    /// The body wears something else.
    void Forget() { _support.reset(); }

private:
    std::optional<SkinnedFloorSupport> _support;
};

} // namespace presentation
