#pragma once

#include <cstdint>
#include <string>

#include "base/Replaceable.h"

namespace base {

inline constexpr std::int64_t TicksPerSecond = 10'000'000;

/// The clock and the calendar of the device.
class Clock : public Replaceable<Clock> {
public:
    virtual ~Clock() = default;

    /// 100 ns intervals since 0001-01-01 00:00 UTC.
    virtual std::int64_t UtcTicks() = 0;
    /// Today where the player is: "yyyy-MM-dd".
    virtual std::string LocalDay() = 0;
    /// What the player's clock is ahead of UTC, in the same intervals.
    virtual std::int64_t UtcOffset() { return 0; }

    static Clock& Machine();
};

} // namespace base
