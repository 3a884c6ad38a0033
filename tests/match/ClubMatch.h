#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "gameplay/core/MatchConfig.h"

namespace match {

/// How a match is tuned: as the simulation stands by itself, or as the game plays it.
enum class Play { Plain, Phone };

/// Two clubs of the catalogue, the computer deciding for both. The first sits in the user's seat.
gameplay::MatchConfig ClubMatch(std::string_view user, std::string_view rival, std::uint64_t seed, Play play);

} // namespace match
