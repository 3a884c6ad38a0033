#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

/// Things that may be done so many times a day: the profile keeps the latest day and the count on it. A calendar that
/// goes back keeps counting on the latest day.
namespace app::DayCounts {

/// What is left on `localDay` of a daily limit.
inline std::int32_t Left(const std::string& countedDay, std::int32_t count, std::int32_t limit,
                         const std::string& localDay) {
    return localDay > countedDay ? limit : std::max(0, limit - count);
}

/// A later day starts the count again. Call it before raising the count.
inline void Turn(std::string& countedDay, std::int32_t& count, const std::string& localDay) {
    if (localDay <= countedDay) return;
    countedDay = localDay;
    count = 0;
}

} // namespace app::DayCounts
