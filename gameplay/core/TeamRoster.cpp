/*
 * Holds a team's seven athletes and enforces its make-up. The constructor first rejects repeated
 * ids, then runs Validate for size, roles and attributes. Lookups by id all go through IndexOf,
 * while Find searches by role in list order.
 */
#include "gameplay/core/TeamRoster.h"

#include <algorithm>
#include <array>
#include <utility>

#include "base/Errors.h"
#include "base/Format.h"

namespace gameplay {

TeamRoster::TeamRoster(std::string teamName, std::vector<RosterAthlete> athletes)
    : _teamName(std::move(teamName)), _athletes(std::move(athletes)) {
    // IndexOf returns the first match, so a repeated id shows up at its second place: with ids 4,
    // 9, 4 the last entry is at 2 but is found at 0.
    for (std::size_t i = 0; i < _athletes.size(); ++i)
        if (IndexOf(_athletes[i].Id) != static_cast<int>(i))
            throw base::InvalidOperationError(
                base::Format("Duplicate athlete id {0} in roster {1}", _athletes[i].Id, _teamName));
    Validate();
}

void TeamRoster::Validate() const {
    if (_athletes.size() != Size)
        throw base::InvalidOperationError(
            base::Format("Roster {0} must have exactly 7 athletes, has {1}", _teamName, _athletes.size()));
    // The counts add up to seven. Together with the size check above, that leaves no room for an
    // athlete in some other role.
    constexpr std::array Needed{std::pair{Role::Setter, 1}, std::pair{Role::OutsideHitter, 2},
                                std::pair{Role::MiddleBlocker, 2}, std::pair{Role::Opposite, 1},
                                std::pair{Role::Libero, 1}};
    for (const auto& [role, count] : Needed)
        if (std::ranges::count(_athletes, role, &RosterAthlete::Role) != count)
            throw base::InvalidOperationError("Roster " + _teamName + " must be S, OH, OH, MB, MB, OPP, L");
    for (const RosterAthlete& athlete : _athletes) athlete.Attributes.Validate(_teamName + "/" + athlete.Name);
}

int TeamRoster::IndexOf(AthleteId id) const {
    const auto found = std::ranges::find(_athletes, id, &RosterAthlete::Id);
    return found == _athletes.end() ? -1 : static_cast<int>(found - _athletes.begin());
}

const RosterAthlete& TeamRoster::Get(AthleteId id) const {
    const int index = IndexOf(id);
    if (index < 0) throw base::ArgumentError(base::Format("Athlete {0} is not in roster {1}", id, _teamName));
    return _athletes[static_cast<std::size_t>(index)];
}

AthleteId TeamRoster::Find(Role role, int ordinal) const {
    int left = ordinal;
    for (const RosterAthlete& athlete : _athletes)
        if (athlete.Role == role && left-- == 0) return athlete.Id;
    throw base::InvalidOperationError(base::Format("Roster {0} has no {1} #{2}", _teamName, role, ordinal));
}

} // namespace gameplay
