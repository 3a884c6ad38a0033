#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSpace.h"

namespace gameplay {

class ContactLedger;
struct GameplayTuning;
class LineupController;
class ReceiveAttackPlan;
class TeamAthletes;
class TeamRoster;

/// The situation in which a team is about to set. All but the optional ones must be given.
struct PlayPlanRequest {
    TeamSide Team = TeamSide::Near;
    const LineupController* Lineup = nullptr;
    const TeamRoster* Roster = nullptr;
    const TeamAthletes* Athletes = nullptr;
    const ContactLedger* Ledger = nullptr;
    /// Who will set.
    AthleteId Setter;
    /// The reception's pattern while it is under way, else null.
    const gameplay::ReceiveAttackPlan* ReceiveAttackPlan = nullptr;
    bool SetterIsEmergency = false;
    float PassQuality = 0.0f;
    float SetterContactSimTime = 0.0f;
    std::optional<Vec3> SetterContactPoint;
    float NowSimTime = 0.0f;
    bool QuickUnlocked = true;
    /// Attacks from the back row may be offered.
    bool BackRow = true;
    const GameplayTuning* Tuning = nullptr;
};

struct PlayPlanResult {
    std::vector<PlayOption> Options;
    /// Why the others cannot be played.
    std::vector<std::string> UnavailableReasons;

    bool HasAttackOption() const;
    /// The first set that is not fast, or the first of all; what is played when nobody chooses.
    const PlayOption& Conservative() const;
};

/// Which sets a team can run, and where their hitters go.
namespace PlayPlanner {

PlayPlanResult Compute(const PlayPlanRequest& request);

/// `plan` may be null. Raises `ArgumentOutOfRangeError` for a back-row athlete.
Lane AttackLane(const LineupController& lineup, const TeamRoster& roster, AthleteId setter, AthleteId hitter,
                const ReceiveAttackPlan* plan = nullptr);

float LaneU(Lane lane, const GameplayTuning& tuning, bool quick);
/// "LEFT", "MIDDLE" or "RIGHT".
std::string_view LaneLabel(Lane lane);

/// Across the court, where the set is struck.
float TargetU(const PlayOption& option, const GameplayTuning& tuning);
/// In the world, where a hitter of that reach strikes the set.
Vec3 ContactPoint(const PlayOption& option, const GameplayTuning& tuning, TeamSide team, float attackReach);
TeamPoint ApproachStart(const PlayOption& option, const GameplayTuning& tuning);

/// Seconds that a fast set flies: the shorter its way, the faster. Without a start, the full time.
float FastFlight(const GameplayTuning& tuning, std::optional<Vec3> from, Vec3 to);

} // namespace PlayPlanner
} // namespace gameplay
