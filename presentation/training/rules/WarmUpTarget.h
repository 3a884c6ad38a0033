#pragma once

#include <cmath>
#include <string>

#include "base/Vec3.h"

namespace presentation {

/// A place that a warm-up ball should reach.
struct WarmUpTarget {
    std::string Name;
    /// On the floor.
    base::Vec3 Center;
    /// Metres along the world's X and Z.
    float HalfX = 0.0f;
    float HalfZ = 0.0f;
    /// A ball cart, with four equal sides.
    bool Cart = false;
    /// On the screen: 0 left, 1 middle, 2 right.
    int Column = 0;
    /// Stands above the net.
    bool AtNet = false;

    /// A ball on the line is in.
    static constexpr float LineSlack = 0.105f;
    /// Seen from above.
    bool Contains(base::Vec3 point, float slack) const {
        return std::abs(point.X - Center.X) <= HalfX + slack && std::abs(point.Z - Center.Z) <= HalfZ + slack;
    }
    bool operator==(const WarmUpTarget&) const = default;
};

} // namespace presentation
