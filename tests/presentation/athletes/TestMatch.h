#pragma once

#include "app/profile/matches/PhonePlay.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace presentation {

/// A match as the game plays it, with the computer deciding for both sides.
inline gameplay::MatchConfig TestMatch(std::uint64_t seed = 5) {
    gameplay::MatchConfig config;
    config.Seed = seed;
    config.UserTeamAutopilot = true;
    app::PhonePlay::ApplyPhonePlay(config);
    return config;
}

} // namespace presentation
