#pragma once

#include "app/profile/matches/AppMatchConfigFactory.h"
#include "gameplay/core/TeamSkills.h"

namespace presentation {

/// A quick match of a club whose athletes know every skill. It does not end by itself.
inline gameplay::MatchConfig QuickMatch(std::int64_t seed = 3) {
    app::MatchSessionData session;
    session.Mode = app::AppMatchMode::Exhibition;
    session.Seed = seed;
    session.TimingLevelId = "Standard";
    session.RelaxedTiming = session.DecisionSlowdown = true;
    session.SkillLevels.assign(gameplay::TeamSkillLevels::RosterSize * gameplay::TeamSkillLevels::LineCount, 5);
    gameplay::MatchConfig config = app::AppMatchConfigFactory::Create(session, 1);
    config.Scoring = {"Endless", 99, 1, 99};
    return config;
}

} // namespace presentation
