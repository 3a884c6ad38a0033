/*
 * Checks and calculates with day texts by way of the chrono calendar. Parse alone decides what a
 * day is: IsValid reports its verdict, while Next and DaysBetween go through Days, which throws on
 * a refusal.
 */
#include "base/LocalDay.h"

#include <chrono>
#include <cstdio>
#include <optional>

#include "base/Errors.h"

namespace base::LocalDay {
namespace {

std::optional<std::chrono::year_month_day> Parse(std::string_view day) {
    if (day.size() != 10 || day[4] != '-' || day[7] != '-') return std::nullopt;
    const auto number = [&](std::size_t start, std::size_t length) {
        int value = 0;
        for (const char digit : day.substr(start, length)) {
            // Refuses signs and spaces as well; -1 cannot come from real digits.
            if (digit < '0' || digit > '9') return -1;
            value = value * 10 + (digit - '0');
        }
        return value;
    };
    const int year = number(0, 4), month = number(5, 2), date = number(8, 2);
    // Year 0000 is refused here, while month or day 00 gets through and fails the calendar check
    // below.
    if (year < 1 || month < 0 || date < 0) return std::nullopt;
    const std::chrono::year_month_day parsed{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                             std::chrono::day(static_cast<unsigned>(date))};
    // Knows month lengths and leap years: "2024-02-29" passes, "2023-02-29" does not.
    return parsed.ok() ? std::optional(parsed) : std::nullopt;
}

std::chrono::sys_days Days(std::string_view day) {
    const auto parsed = Parse(day);
    if (!parsed) throw FormatError("Not a day: " + std::string(day));
    return *parsed;
}

} // namespace

bool IsValid(std::string_view day) { return Parse(day).has_value(); }

std::string Next(std::string_view day) {
    // Adding to a count of days carries over months and years, so "2024-12-31" gives "2025-01-01".
    const std::chrono::year_month_day next{Days(day) + std::chrono::days(1)};
    char text[32];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u", static_cast<int>(next.year()),
                  static_cast<unsigned>(next.month()), static_cast<unsigned>(next.day()));
    return text;
}

std::int32_t DaysBetween(std::string_view from, std::string_view to) {
    // From "2024-02-28" to "2024-03-01" is 2, because of the leap day.
    return static_cast<std::int32_t>((Days(to) - Days(from)).count());
}

} // namespace base::LocalDay
