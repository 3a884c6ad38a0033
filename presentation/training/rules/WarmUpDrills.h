#pragma once

#include <vector>

#include "gameplay/core/MatchTerms.h"
#include "gameplay/core/TeamSide.h"
#include "gameplay/core/WarmUpFeed.h"
#include "presentation/training/rules/WarmUpExercise.h"
#include "presentation/training/rules/WarmUpTarget.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

/// What each exercise of the warm-up feeds, and where its balls should go.
namespace presentation::WarmUpDrills {

/// `u`, `v` is where the ball is fed to; `tips` lets the rival tip instead of striking.
gameplay::WarmUpFeed Feed(WarmUpExercise exercise, gameplay::TeamSide user, float u, float v, gameplay::Lane lane,
                          bool tips);

/// The lane of that team which shows in a column of the screen.
gameplay::Lane LaneIn(int column, gameplay::TeamSide team);

/// `spikeLane` is where the user's hitter strikes.
std::vector<WarmUpTarget> Targets(WarmUpExercise exercise, const gameplay::MatchSimulation& match,
                                  gameplay::Lane spikeLane);
/// Into which passes and digs go.
WarmUpTarget BallCart(const gameplay::MatchSimulation& match);

} // namespace presentation::WarmUpDrills
