#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace match {

/// Career matches of a user who answers in time, and how often his athletes let him down.
struct CareerPoints {
    std::int32_t Points = 0;
    /// His tap was accepted, and nobody touched the ball.
    std::int32_t LostAfterTap = 0;
    /// His team had hits left, and let its own ball drop within an arm's reach of somebody on his feet.
    std::int32_t DroppedBeside = 0;
    /// Where to look: a line for each of these.
    std::vector<std::string> Notes;

    CareerPoints& operator+=(const CareerPoints& other);
};

/// Every fixture of the career, with that many matches each.
CareerPoints PlayCareers(std::int32_t seeds);

} // namespace match
