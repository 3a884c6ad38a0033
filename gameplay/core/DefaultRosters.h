#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamRoster.h"

/// Teams built from one template of seven roles. Every call builds a new one, which the caller may change.
namespace gameplay::DefaultRosters {

inline constexpr int OpponentFirstId = 200;

Role TemplateRole(int index);
AthleteAttributes TemplateAttributes(int index);
/// Seven athletes, numbered from `firstId`.
std::vector<RosterAthlete> Template(int firstId, std::span<const std::string> names);

/// The club that a new player leads, numbered from 100.
TeamRoster PlayerClub();
/// A catalogue club's names, or the names of the roles.
std::vector<std::string> OpponentNames(std::string_view profileId);
/// The team that the computer plays with this profile, its skills scaled by the profile's multipliers.
TeamRoster Opponent(const OpponentProfile& profile);

} // namespace gameplay::DefaultRosters
