#pragma once

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {

class MatchSimulation;

namespace TipMoment {

/// A tip needs the nearest short defender to be farther away than this.
inline constexpr float OpenShortMetres = 2.5f;

bool Evaluate(bool lineCovered, bool crossCovered, float nearestShortDefenderMetres);

} // namespace TipMoment

/// Which of a hitter's basic shots the defence has closed. Aims (u, v) are on the defenders' court, in the attackers'
/// own u.
struct AttackLaneCoverage {
    bool LineCovered = false;
    bool CrossCovered = false;
    bool ShortCovered = false;
    float NearestShortDefenderMetres = 0.0f;

    bool TipMomentOpen() const { return TipMoment::Evaluate(LineCovered, CrossCovered, NearestShortDefenderMetres); }
    bool AnyPowerLaneCovered() const { return LineCovered || CrossCovered; }

    static AttackLaneCoverage Evaluate(const MatchSimulation& simulation, TeamSide attackers, AthleteId hitter);
    /// Whether a block that is up stands in the shot's way.
    static bool Covers(const MatchSimulation& simulation, TeamSide attackers, AthleteId hitter, float u, float v);
    /// Whether anybody at the net stands in the shot's way now, or will within the next seconds.
    static bool Guards(const MatchSimulation& simulation, TeamSide attackers, AthleteId hitter, float u, float v,
                       float lookaheadSeconds);
    /// Metres from the aim to the nearest defender on the floor; the largest float when there is none.
    static float NearestGroundedDefender(const MatchSimulation& simulation, TeamSide attackers, float u, float v);
    /// Where the hitter will strike, across his own court.
    static float HitterU(const MatchSimulation& simulation, TeamSide attackers, AthleteId hitter);
};

} // namespace gameplay
