#pragma once

#include "presentation/athletes/SyncFrame.h"
#include "presentation/imported_athlete/MotionRecord.h"

namespace presentation {

/// The times of a clip between which its body is off the floor.
struct ClipFlight {
    float Leave;
    float Land;

    /// The body must be so much over the floor. A clip that never is keeps its marks.
    static ClipFlight Of(const MotionRecord& motion, const BodySupport& support, float clearance);

    /// For a runner's jump.
    static constexpr float Running = 0.05f;
    /// For a blocker, who stands up on his toes first.
    static constexpr float Standing = 0.01f;
};

/// The same without the search, while the clip stays the same.
class ClipFlightMemory {
public:
    ClipFlight Of(const MotionRecord& motion, const BodySupport& support, float clearance);

private:
    const BodySupport* _support = nullptr;
    float _clearance = 0.0f;
    ClipFlight _flight{};
};

/// An athlete's jump in the match, in seconds from its contact.
struct SimulatedFlight {
    float TakeOff;
    float Landing;

    static SimulatedFlight Of(const gameplay::Athlete& athlete);
    /// Up and down around the contact.
    bool IsJump() const { return TakeOff < 0.0f && Landing > 0.0f; }
    /// The height above 0 at the contact that a parabola through both ends has at another time.
    float Arc(float atContact, float time) const;
};

} // namespace presentation
