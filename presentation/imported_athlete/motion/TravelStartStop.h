#pragma once

#include <optional>

#include "presentation/body/ImportedMotion.h"

namespace presentation {

/// Leaves out travel motions that are not worth starting, and bridges short pauses between them.
class TravelStartStop {
public:
    struct Move {
        /// Metres per second, and metres that are left.
        float Speed = 0.0f;
        float Remaining = 0.0f;
    };
    /// The motion to show for the one that was chosen at `time`.
    ImportedMotion Step(ImportedMotion chosen, float time, const Move& move);
    /// Something else than travel moves the body, or the clock went back.
    void Clear() { *this = {}; }

private:
    /// The travel motion that is shown.
    std::optional<ImportedMotion> _travelling;
    std::optional<float> _restSince;
};

/// Whether somebody who speeds up and brakes so fast comes to run on so short a way.
bool IsRun(float distance, float speedCap, float acceleration, float braking);

} // namespace presentation
