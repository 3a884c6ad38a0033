#pragma once

#include <chrono>
#include <cstdio>
#include <string>

#include "base/Clock.h"

/// A clock on which time passes only when it is told to. It begins at noon of Saturday, 2025-11-29, in UTC.
class Calendar final : public base::Clock {
public:
    /// Below 0, somebody has set the clock back.
    void Pass(std::chrono::seconds time) { _now += time; }

    std::int64_t UtcTicks() override {
        constexpr std::chrono::sys_days FirstDay = std::chrono::year{1} / 1 / 1;
        return (_now - FirstDay).count() * base::TicksPerSecond;
    }
    std::string LocalDay() override {
        const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(_now));
        char day[16];
        return {day, static_cast<std::size_t>(std::snprintf(day, sizeof day, "%04d-%02u-%02u", int(today.year()),
                                                            unsigned(today.month()), unsigned(today.day())))};
    }

private:
    std::chrono::sys_seconds _now = std::chrono::sys_days(std::chrono::year{2025} / 11 / 29) + std::chrono::hours(12);
};
