#pragma once

#include <cstdint>
#include <string>

#include "app/profile/ProfileTypes.h"

namespace gameplay {
class TeamSkillLevels;
}

namespace app {

struct ProfileData;

/// A team in four numbers from 1 to 199, of which 100 is average.
struct TeamRatings {
    static constexpr std::int32_t EdgeThreshold = 6;
    static constexpr float BaseReaction = 0.22f;

    std::int32_t Attack = 0;
    std::int32_t Block = 0;
    std::int32_t Defense = 0;
    std::int32_t Teamwork = 0;

    static TeamRatings Club(const ProfileData& profile);
    static TeamRatings Opponent(const std::string& opponentId, MatchDifficulty difficulty);
    static TeamRatings Opponent(const std::string& opponentId, MatchDifficulty difficulty,
                                const gameplay::TeamSkillLevels& skills);
    /// Says in what the two differ most.
    static std::string Edge(const TeamRatings& club, const TeamRatings& rival);

    bool operator==(const TeamRatings&) const = default;
};

} // namespace app
