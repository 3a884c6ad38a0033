/*
 * Turns seconds into short texts for a wait. `Slot` writes clock digits and keeps the seconds,
 * while `Short` and `Compact` choose a unit by size and take the words from `Loc`. Those two show
 * negative time as 0.
 */
#include "presentation/screens/bags/ClockTexts.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>

#include "base/Clock.h"
#include "presentation/text/Loc.h"

namespace presentation::ClockTexts {

namespace {

constexpr int Minute = 60, Hour = 3600;
constexpr std::int64_t DayTicks = 86400 * base::TicksPerSecond;

// For seconds from 0 up: 60 seconds make (60 + 59) / 60 = 1 minute, 61 make 2.
constexpr int RoundedUp(int seconds, int unit) { return (seconds + unit - 1) / unit; }

} // namespace

std::string Slot(int seconds) {
    char text[32];
    if (seconds < Hour)
        std::snprintf(text, sizeof text, "%d:%02d", seconds / Minute, seconds % Minute);
    else
        std::snprintf(text, sizeof text, "%d:%02d:%02d", seconds / Hour, seconds % Hour / Minute, seconds % Minute);
    return text;
}

std::string Short(int seconds) {
    if (seconds < Minute) return Loc::F("bags.clock.short-seconds", std::max(0, seconds));
    if (seconds < Hour) return Loc::F("bags.clock.short-minutes", RoundedUp(seconds, Minute));
    return Loc::F("bags.clock.short-hours", RoundedUp(seconds, Hour));
}

std::string Compact(int seconds) {
    if (seconds < Minute) return Loc::F("bags.clock.compact-s", std::max(0, seconds));
    // Rounded to minutes before the hours are split off, so 3599 seconds become 60 minutes and
    // read as 1 hour.
    const int minutes = RoundedUp(seconds, Minute), hours = minutes / 60;
    if (hours == 0) return Loc::F("bags.clock.compact-m", minutes);
    return minutes % 60 == 0 ? Loc::F("bags.clock.compact-h", hours)
                             : Loc::F("bags.clock.compact-hm", hours, minutes % 60);
}

std::string UntilMidnight() {
    base::Clock& clock = base::Clock::Current();
    // With the offset added, the remainder is what has passed of the local day. At 22:30 that
    // leaves 5400 seconds, "1:30:00"; exactly at midnight it leaves a full "24:00:00".
    const std::int64_t passed = (clock.UtcTicks() + clock.UtcOffset()) % DayTicks;
    return Slot(static_cast<int>((DayTicks - passed) / base::TicksPerSecond));
}

} // namespace presentation::ClockTexts
