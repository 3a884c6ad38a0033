#pragma once

#include <optional>

#include "presentation/athletes/clothing/SkinnedFloorSupport.h"
#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Lifts a body whose skin would be in the floor.
class FloorClearance {
public:
    void Lift(const BodyFrame& frame);

private:
    /// Found with the first frame, when the body is dressed.
    std::optional<SkinnedFloorSupport> _support;
};

} // namespace presentation
