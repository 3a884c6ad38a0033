#pragma once

#include <optional>

#include "presentation/body/SkinnedFloorSupport.h"
#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Lifts a body whose skin or shoes would be in the floor, and sets one down that stands about over it.
class FloorClearance {
public:
    /// Answers by how many metres.
    float Lift(const BodyFrame& frame);
    /// The body wears something else.
    void Forget() { _support.reset(); }

private:
    std::optional<SkinnedFloorSupport> _support;
    /// Metres by which a standing body is set down.
    float _down = 0.0f;
};

} // namespace presentation
