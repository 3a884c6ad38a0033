#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Lifts a body whose skin would be in the floor.
class FloorClearance {
public:
    /// Unbuilt: leaves the body where it is.
    void Lift(const BodyFrame& /*frame*/) {}
};

/// Keeps team-mates who stand side by side out of each other.
class PartnerClearance {
public:
    /// Unbuilt: leaves them as they are.
    void KeepApart(const BodyFrame& /*frame*/) {}
    /// A team-mate is near, or has just left.
    bool IsBusy() const { return false; }
};

/// Keeps all parts of a body on its own side of the net.
class NetClearance {
public:
    /// Unbuilt: leaves the body as it is. Away from the net what was corrected fades.
    void KeepOff(const BodyFrame& /*frame*/) {}
    /// Metres of the deepest part before and after the correction; none away from the net.
    std::optional<float> Intrusion() const { return std::nullopt; }
    std::optional<float> IntrusionLeft() const { return std::nullopt; }
};

} // namespace presentation
