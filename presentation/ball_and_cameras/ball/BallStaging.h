#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Color.h"

namespace presentation {

/// Dresses remarkable touches of a rally. There is no such dress yet: every flight keeps the ball's ordinary trail.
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
