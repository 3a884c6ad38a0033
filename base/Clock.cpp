/*
 * Reads the system clock afresh on each call and turns it into ticks of 100 ns or local calendar
 * text, through the one instance that Machine hands out.
 */
#include "base/Clock.h"

#include <chrono>
#include <ctime>

namespace base {
namespace {

// The 719,162 days from 0001-01-01 to 1970-01-01, at 864,000,000,000 ticks each.
constexpr std::int64_t UnixEpochTicks = 621'355'968'000'000'000;

class MachineClock final : public Clock {
public:
    std::int64_t UtcTicks() override {
        using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, TicksPerSecond>>;
        const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
        return UnixEpochTicks + std::chrono::duration_cast<Ticks>(sinceEpoch).count();
    }

    std::string LocalDay() override {
        const std::time_t now = std::time(nullptr);
        std::tm local{};
        localtime_r(&now, &local);
        char day[16];
        return {day, std::strftime(day, sizeof day, "%Y-%m-%d", &local)};
    }

    std::int64_t UtcOffset() override {
        const std::time_t now = std::time(nullptr);
        std::tm local{};
        localtime_r(&now, &local);
        // tm_gmtoff is in seconds and includes daylight saving time: two hours ahead gives 7,200
        // and so 72,000,000,000 ticks.
        return local.tm_gmtoff * TicksPerSecond;
    }
};

} // namespace

Clock& Clock::Machine() {
    // Never freed: threads may still ask when the program ends.
    static auto& clock = *new MachineClock;
    return clock;
}

} // namespace base
