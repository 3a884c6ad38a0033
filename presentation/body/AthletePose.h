#pragma once

#include <cstdint>

namespace presentation {

/// What an athlete is seen doing; cameras, labels and replays read it.
enum class AthletePose : std::int32_t {
    Ready = 0,
    Run = 1,
    WindUp = 2,
    Spike = 3,
    Tip = 4,
    Block = 5,
    Dive = 6,
    Landing = 7,
    GetUp = 8,
    Set = 9,
    Serve = 10,
    /// A set from an emergency.
    Save = 11,
    FreeBall = 12,
};

} // namespace presentation
