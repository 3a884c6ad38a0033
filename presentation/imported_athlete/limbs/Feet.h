#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Keeps the feet where they stand while clip and body move on. Unbuilt: every step leaves them to the clip.
class Feet {
public:
    // ---- In this order in every frame, once the clips have posed the body

    /// Holds the feet that `frame.Plants` has on the floor; lets go of both without it.
    void Plant(const BodyFrame& /*frame*/) {}
    /// The feet of a server who stands; after the ball is struck they step back under him.
    void StandToServe(const BodyFrame& /*frame*/, bool /*afterContact*/) {}
    /// In the place of `StandToServe` when nobody serves from the floor.
    void LeaveServe() {}
    /// Steps on the spot while the body turns.
    void Pivot(const BodyFrame& /*frame*/, bool /*pivoting*/) {}
    /// Stands still on the spot where the body stopped.
    void Stop(const BodyFrame& /*frame*/, bool /*stopping*/) {}
    /// Brings the feet of takes that begin elsewhere to those of the stance.
    void KeepStance(const BodyFrame& /*frame*/) {}
    /// Feet that were let go in this frame, or held elsewhere, ease there.
    void EaseLetGo(const BodyFrame& /*frame*/) {}
    /// After the last correction.
    void Remember(const ImportedBody& /*body*/) {}

    // ----

    /// The takes begin with the feet of that stance from now on. The list must live for ever.
    void StandOn(ImportedBody& /*body*/, ImportedMotion /*stance*/, std::span<const ImportedMotion> /*takes*/) {}
    /// The body was hidden, or its clock went back. The stance stays.
    void Forget() {}
};

} // namespace presentation
