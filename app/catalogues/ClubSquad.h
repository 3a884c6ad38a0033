#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay/core/TeamRoster.h"

namespace app {

struct CardDefinition;
struct ProfileData;

/// The athletes' names in women's and in men's teams.
class ClubSquad {
public:
    /// Setter, two outside hitters, two middle blockers, opposite, libero.
    using Names = std::array<std::string_view, 7>;

    /// The player's own club among the team ids.
    static constexpr std::string_view PlayerClubId = "player";

    static std::vector<std::string_view> TeamIds();
    /// Null for a team without such a squad.
    static const Names* WomensNames(std::string_view teamId);
    static const Names* MensNames(std::string_view teamId);

    /// The roster with the names of a team's squad; unchanged when it has none.
    static gameplay::TeamRoster Recast(const gameplay::TeamRoster& roster, std::string_view teamId, bool womens = true);
    static gameplay::TeamRoster PlayerClub(bool womens);
    static gameplay::TeamRoster PlayerClub(const ProfileData& profile);

    /// The name at an index of the player's roster, or nothing.
    static std::string AthleteName(const ProfileData& profile, std::int32_t index);
    /// A player card bears the name of its athlete.
    static std::string CardName(const ProfileData& profile, const CardDefinition& card);
};

} // namespace app
