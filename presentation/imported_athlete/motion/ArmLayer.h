#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Lays the arms of a tip over whatever the body does.
class ArmLayer {
public:
    /// Unbuilt: sets the mixer's arms for this frame, and `frame.Arms` when there are any.
    void Step(BodyFrame& frame) { frame.Body.Mixer.Arms.Weight = 0.0f; }
};

} // namespace presentation
