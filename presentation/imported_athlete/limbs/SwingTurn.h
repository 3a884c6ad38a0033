#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Turns a spiker's trunk and wrist to where the ball will go.
class SwingTurn {
public:
    /// Unbuilt: `frame.Ask` has a `SwingAim` and a spike as its action.
    void Turn(const BodyFrame& /*frame*/) {}
};

} // namespace presentation
