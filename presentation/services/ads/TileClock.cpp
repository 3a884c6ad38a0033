/*
 * Answers what day and time it is for the player, preferring a server's time over the device's
 * clock. A server's answer is stored with the engine time at which it came, and later readings add
 * the engine time that has passed since. Now gathers the sources and Read decides between them
 * without touching the clock or the profile, so the choice depends on its arguments alone.
 * Remember changes the profile in memory only; saving it is left to the caller, who can ask
 * WorthSaving first.
 */
#include "presentation/services/ads/TileClock.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "base/Clock.h"
#include "engine/core/Time.h"

namespace presentation {
namespace {

/// How many calendar days the device may be ahead of the last trusted time.
constexpr int MostDaysAhead = 1;
// Ten minutes: a server time 599 seconds past the kept one is not worth a save, one 600 seconds
// past it is.
constexpr std::int64_t LeastSavedAdvance = 600 * base::TicksPerSecond;

/// The calendar date where the player is.
std::chrono::sys_days DateOf(std::int64_t utcTicks, std::int64_t offset) {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, base::TicksPerSecond>>;
    constexpr std::chrono::sys_days FirstDay = std::chrono::year{1} / 1 / 1;
    // The offset is added before rounding down, so the date changes at the player's midnight and
    // not at that of UTC.
    return FirstDay + std::chrono::floor<std::chrono::days>(Ticks(utcTicks + offset));
}

} // namespace

void TileClock::ServerSaid(std::int64_t utcTicks) { _server = Heard{utcTicks, engine::Time::Real()}; }

std::optional<std::int64_t> TileClock::ServerNow() const {
    if (!_server) return std::nullopt;
    const double passed = (engine::Time::Real() - _server->At) * static_cast<double>(base::TicksPerSecond);
    return _server->UtcTicks + static_cast<std::int64_t>(passed);
}

std::optional<TileClock::Reading> TileClock::Now(const app::ProfileData& profile) const {
    base::Clock& device = base::Clock::Current();
    return Read({profile.TrustedUtcTicks, ServerNow(), device.UtcTicks(), device.UtcOffset()});
}

std::optional<TileClock::Reading> TileClock::Read(const Sources& sources) {
    const auto at = [&](std::int64_t utcTicks) { return Reading{DayOf(utcTicks, sources.Offset), utcTicks}; };
    if (sources.Server) return at(*sources.Server);
    // With no server time ever kept there is nothing to compare with, so the device is taken at
    // its word.
    if (sources.Trusted < 1) return at(sources.Device);
    const auto ahead = DateOf(sources.Device, sources.Offset) - DateOf(sources.Trusted, sources.Offset);
    // Whole dates are compared, not hours: with a trusted time on 10 March, a device on 11 March
    // is accepted and one on 12 March gives nothing. A device that is behind gives a negative
    // count and passes.
    if (ahead.count() > MostDaysAhead) return std::nullopt;
    // A device set back cannot pull the reading below the trusted time.
    return at(std::max(sources.Trusted, sources.Device));
}

std::string TileClock::DayOf(std::int64_t utcTicks, std::int64_t offset) {
    const std::chrono::year_month_day date(DateOf(utcTicks, offset));
    char text[32];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u", static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()));
    return text;
}

bool TileClock::WorthSaving(const app::ProfileData& profile, std::int64_t serverTicks) {
    return serverTicks >= profile.TrustedUtcTicks + LeastSavedAdvance;
}

void TileClock::Remember(app::ProfileData& profile, std::int64_t serverTicks) {
    profile.TrustedUtcTicks = std::max(profile.TrustedUtcTicks, serverTicks);
}

} // namespace presentation
