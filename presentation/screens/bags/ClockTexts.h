#pragma once

#include <string>

/// How long something still takes, from whole seconds.
namespace presentation::ClockTexts {

/// "4:05" or "2:04:05"
std::string Slot(int seconds);
/// In its largest unit, rounded up: "3 h".
std::string Short(int seconds);
/// "1 h 20 m", rounded up to the minute.
std::string Compact(int seconds);
/// `Slot` of what is left of the player's day.
std::string UntilMidnight();

} // namespace presentation::ClockTexts
