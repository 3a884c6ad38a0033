#pragma once

#include <string>
#include <string_view>

#include "gameplay/simulation/Labels.h"

/// The words for the cues that a match calls out in English.
namespace presentation::CueCopy {

inline constexpr std::string_view NetPrefix =
    gameplay::labels::Joined<gameplay::labels::Net, gameplay::labels::Separator>::Text;
inline constexpr std::string_view TapePrefix =
    gameplay::labels::Joined<gameplay::labels::Tape, gameplay::labels::Separator>::Text;

// What the drawn match calls out besides.
inline constexpr std::string_view PassContact = "PASS CONTACT";
inline constexpr std::string_view SetContact = "SET CONTACT";
inline constexpr std::string_view NetDeflectionOut = "NET DEFLECTION · OUT";
inline constexpr std::string_view NetDeflectionAntenna = "NET DEFLECTION · ANTENNA";
inline constexpr std::string_view NetReboundDropped = "NET REBOUND DROPPED";
inline constexpr std::string_view BlockTouchOut = "BLOCK TOUCH · OUT";

/// In the player's language; empty for a cue that is not shown.
std::string Display(std::string_view cue);
/// Whether displayed words say how well a touch was timed.
bool IsTimingGrade(std::string_view display);
/// Whether a match can call this out.
bool Known(std::string_view cue);

} // namespace presentation::CueCopy
