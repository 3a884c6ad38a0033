#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Lays the arms of a tip over whatever the body does.
class ArmLayer {
public:
    /// Sets the mixer's arms for this frame, and `frame.Arms` when there are any.
    void Step(BodyFrame& frame) const;
};

} // namespace presentation
