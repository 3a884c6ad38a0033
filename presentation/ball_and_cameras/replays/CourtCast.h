#pragma once

#include <algorithm>

#include "gameplay/simulation/MatchSimulation.h"

namespace presentation {

/// Who stood on court at the end of a rally, before anybody was exchanged.
class CourtCast {
public:
    CourtCast() = default;
    explicit CourtCast(const gameplay::MatchSimulation& match)
        : _near(match.Near().Lineup().ActiveAthletes()), _far(match.Far().Lineup().ActiveAthletes()) {}

    bool Has(gameplay::TeamSide side, gameplay::AthleteId athlete) const {
        return std::ranges::count(side == gameplay::TeamSide::Near ? _near : _far, athlete) > 0;
    }

private:
    using Six = std::array<gameplay::AthleteId, gameplay::LineupController::SlotCount>;
    Six _near{};
    Six _far{};
};

} // namespace presentation
