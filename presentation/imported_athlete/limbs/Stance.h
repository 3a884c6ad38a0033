#pragma once

#include <array>
#include <span>
#include <vector>

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Brings the feet of takes that each begin elsewhere to those of one stance, so that they follow it without a step.
class Stance {
public:
    /// Poses the body anew; without that very stance in the library everything stays.
    void StandOn(const ImportedBody& body, ImportedMotion stance, std::span<const ImportedMotion> takes);
    /// By as much as each take is seen.
    void Keep(const BodyFrame& frame) const;

private:
    /// From a take's first foot to the stance's.
    struct Shift {
        /// Within the body.
        engine::Vec3 Way;
        /// Degrees to the right.
        float Turn = 0.0f;
    };
    struct Take {
        /// The take's place in the mixer.
        std::size_t Slot;
        /// Left, right.
        std::array<Shift, 2> Feet;
        /// From the take's first hips to the stance's, across the floor. A body that does not sway has both in one
        /// place.
        engine::Vec3 Hips;
    };

    std::vector<Take> _takes;
};

} // namespace presentation
