#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "gameplay/core/AthleteAttributes.h"
#include "gameplay/core/Identifiers.h"

namespace gameplay {

struct RosterAthlete {
    AthleteId Id;
    std::string Name;
    gameplay::Role Role = gameplay::Role::Setter;
    AthleteAttributes Attributes;

    bool operator==(const RosterAthlete&) const = default;
};

/// A team of seven: a setter, two outside hitters, two middle blockers, an opposite and a libero, in any order.
class TeamRoster {
public:
    static constexpr std::size_t Size = 7;

    /// Raises when the seven do not make a team.
    TeamRoster(std::string teamName, std::vector<RosterAthlete> athletes);

    const std::string& TeamName() const { return _teamName; }
    const std::vector<RosterAthlete>& Athletes() const { return _athletes; }
    /// To scale an athlete in place. Call `Validate` when done.
    AthleteAttributes& AttributesAt(int index) { return _athletes.at(static_cast<std::size_t>(index)).Attributes; }

    void Validate() const;

    bool Contains(AthleteId id) const { return IndexOf(id) >= 0; }
    /// The place in `Athletes`, or -1.
    int IndexOf(AthleteId id) const;
    /// Raises for an athlete of another team, as does `RoleOf`.
    const RosterAthlete& Get(AthleteId id) const;
    Role RoleOf(AthleteId id) const { return Get(id).Role; }
    /// The athlete who is number `ordinal`, from 0, in that role.
    AthleteId Find(Role role, int ordinal) const;

    bool operator==(const TeamRoster&) const = default;

private:
    std::string _teamName;
    std::vector<RosterAthlete> _athletes;
};

} // namespace gameplay
