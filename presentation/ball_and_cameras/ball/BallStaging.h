#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Color.h"

namespace presentation {

/// Unbuilt: gives remarkable touches of a rally a trail of their own. Until then every flight has the ordinary one.
class BallStaging {
public:
    struct Streak {
        engine::Color Ink;
        float Width;
        float Seconds;
    };

    /// What a staged flight makes of the ball's own trail.
    std::optional<Streak> Trail(std::int32_t /*segment*/) const { return std::nullopt; }
};

} // namespace presentation
