#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {

/// One button of the row in which the user chooses a set or an attacker to block.
struct LaneChip {
    std::int32_t ScreenLane = 0; ///< 0 left, 1 middle, 2 right as seen from the near end; 3 for a combination
    std::string LaneName;
    bool Available = true;
    bool Fast = false;
    bool FreeBall = false;
    std::int32_t Jersey = 0;
    std::int32_t OptionId = 0; ///< -1 for a lane that cannot be played
    std::string Reason;        ///< why the lane cannot be played
    AthleteId Athlete;
    bool Committed = false;
    bool Reachable = true;           ///< the second blocker gets there too
    std::optional<std::string> Play; ///< the combination that this hitter runs

    std::string Label() const;
};

namespace LaneChoiceChips {

std::int32_t ScreenLaneIndex(TeamSide team, Lane lane);
std::string_view ScreenLaneName(std::int32_t screenLane);
std::string_view ScreenLaneLabel(TeamSide team, Lane lane);
/// The lane's name as its own team sees it.
std::string_view TeamLaneLabel(Lane lane);
std::int32_t JerseyNumber(std::int32_t appearance);
inline std::int32_t JerseyNumber(AthleteId athlete) { return JerseyNumber(athlete.Value); }
/// The label with up to three stars for a hitter's cannon spike.
std::string WithCannon(std::string_view label, std::int32_t cannonLevel);
std::string ShortReason(std::string_view reason);

/// One chip for each screen lane, from the left. `routes` shows which hitters run a combination.
std::array<LaneChip, 3> ForSet(std::span<const PlayOption> options, std::span<const std::string> reasons, TeamSide user,
                               bool routes);
std::optional<LaneChip> ForCombination(std::span<const PlayOption> options);
/// From the left of the screen.
std::vector<LaneChip> ForBlock(std::span<const ThreatOption> threats, TeamSide user, std::optional<AthleteId> committed,
                               std::span<const AthleteId> helperCannotReach = {});

} // namespace LaneChoiceChips
} // namespace gameplay
