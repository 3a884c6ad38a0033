#pragma once

#include <array>
#include <cstdint>
#include <iosfwd>
#include <string>
#include <vector>

#include "tests/match/ClubMatch.h"

namespace match {

/// What was played in a number of matches, to be judged by somebody who knows volleyball.
struct Season {
    std::int32_t Matches = 0;
    /// Won by the club of the higher league, or with more stars, of those where the two differ.
    std::int32_t Unequal = 0;
    std::int32_t WonByTheStronger = 0;
    std::int32_t WonFromTheUsersSeat = 0;

    std::int32_t Rallies = 0;
    std::int32_t Contacts = 0;
    double RallySeconds = 0.0;
    double LongestRally = 0.0;

    std::int32_t Aces = 0;
    std::int32_t ServeErrors = 0;
    /// Points by `RallyEndReason`.
    std::array<std::int32_t, 15> Points{};

    /// Attacks and tips, and what became of them: kill, dug, blocked, out, net, other.
    std::int32_t Spikes = 0;
    std::int32_t Tips = 0;
    std::array<std::int32_t, 6> Outcomes{};
    /// By lane: left, middle, right; and those of them that were quick, fast or from the back row.
    std::array<std::int32_t, 3> Sets{};
    std::int32_t QuickSets = 0;
    std::int32_t FastSets = 0;
    std::int32_t BackRowSets = 0;

    /// What should never happen.
    std::int32_t Watchdogs = 0;
    /// Those of them that ended a rally of 120 s, which is then played anew.
    std::int32_t LongLets = 0;
    std::int32_t ReadinessTimeouts = 0;
    std::int32_t OpenPrompts = 0;
    std::vector<std::string> Failures;

    Season& operator+=(const Season& other);
};

/// Each pairing is played in both seats, with seeds of its own.
Season PlaySeason(std::int32_t matches, Play play);

/// Rows of a table, with its head.
void Print(std::ostream& out, const Season& plain, const Season& phone);

} // namespace match
