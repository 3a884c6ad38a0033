#pragma once

#include <string_view>

/// Why a match did not start or go on. In English until the table of texts has them.
namespace presentation::MatchSessionTexts {

inline constexpr std::string_view FixtureUnavailable = "This match is not available.";
inline constexpr std::string_view ResumeFirst = "Finish or give up your saved match first.";
/// {0} is the reason.
inline constexpr std::string_view PrepareFailed = "The match could not be prepared: {0}";
inline constexpr std::string_view PointNotResumable = "The saved point cannot be resumed.";
inline constexpr std::string_view NoDifficulty = "Choose a difficulty for the next match.";

} // namespace presentation::MatchSessionTexts
