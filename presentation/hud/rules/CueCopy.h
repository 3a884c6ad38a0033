#pragma once

#include <string>
#include <string_view>

/// The words for the cues that a match calls out in English.
namespace presentation::CueCopy {

inline constexpr std::string_view NetPrefix = "NET · ";
inline constexpr std::string_view TapePrefix = "TAPE · ";

/// In the player's language; empty for a cue that is not shown.
std::string Display(std::string_view cue);
/// Whether displayed words say how well a touch was timed.
bool IsTimingGrade(std::string_view display);
/// Whether a match can call this out.
bool Known(std::string_view cue);

} // namespace presentation::CueCopy
