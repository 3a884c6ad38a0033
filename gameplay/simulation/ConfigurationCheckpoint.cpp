/*
 * Turns the configuration of a match into plain stored values and builds it again from them.
 * Capture reads the running simulation, with enums written as numbers and skills as flat lists.
 * Restore checks sides, tuning, skills and rosters on the way and raises an error rather than
 * return a configuration that fails these checks. Both go through the fields by hand, so a new one
 * has to be added to each, or it comes back with its default.
 */
#include "gameplay/simulation/ConfigurationCheckpoint.h"

#include <algorithm>
#include <cmath>
#include <type_traits>
#include <utility>

#include "base/EnumNames.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay::ConfigurationCheckpoint {

using CheckpointGuard::Require;

namespace {

std::vector<std::int32_t> CaptureSkills(const TeamSkillLevels& skills) {
    // An empty list stands for a team without skills, and RestoreSkills reads it that way.
    return skills.Any() ? skills.ToArray() : std::vector<std::int32_t>();
}

TeamSkillLevels RestoreSkills(const std::vector<std::int32_t>& levels, std::int32_t lineCount) {
    if (levels.empty()) return TeamSkillLevels::None();
    // Widened before multiplying, so that a huge stored line count cannot overflow and happen to
    // match the size.
    const std::int64_t expected = std::int64_t{TeamSkillLevels::RosterSize} * lineCount;
    Require(lineCount > 0 && static_cast<std::int64_t>(levels.size()) == expected, "Invalid skill levels");
    // Both ends of the range, 0 and `MaxLevel`, are valid levels.
    Require(std::ranges::all_of(levels, [](std::int32_t l) { return l >= 0 && l <= TeamSkillLevels::MaxLevel; }),
            "Invalid skill level");
    // The stored line count goes along, since it is the one that the length of the list was
    // checked against.
    return TeamSkillLevels(levels, lineCount);
}

RosterCheckpoint CaptureRoster(const TeamRoster& roster) {
    RosterCheckpoint checkpoint;
    checkpoint.TeamName = roster.TeamName();
    // Athletes are stored in roster order, and RestoreRoster hands them back in the same order.
    for (const RosterAthlete& athlete : roster.Athletes())
        checkpoint.Athletes.push_back(
            {athlete.Id.Value, athlete.Name, static_cast<std::int32_t>(athlete.Role), athlete.Attributes});
    return checkpoint;
}

RosterAthlete RestoreAthlete(const RosterAthleteCheckpoint& checkpoint) {
    // A copy, because the defaults below may replace stored values.
    AthleteAttributes attributes = checkpoint.Attributes;
    // This has to come before the comparison with zero: a NaN would answer false there and slip
    // through as a valid acceleration.
    RequireFinite(attributes.Speed, attributes.StandingReach, attributes.JumpHeight, attributes.AccelerationSeconds);
    // Matches stored before these two existed hold nothing of use in them.
    if (attributes.AccelerationSeconds <= 0.0f)
        attributes.AccelerationSeconds = AthleteAttributes().AccelerationSeconds;
    // The negated form also catches NaN, which is neither above zero nor below it, so it gets the
    // default as well.
    if (!(attributes.Reaction > 0.0f)) attributes.Reaction = AthleteAttributes().Reaction;
    const auto role = static_cast<Role>(checkpoint.Role);
    // The cast accepts numbers that name no role, so the check must come before the athlete is
    // built.
    Require(base::IsDefined(role), "Invalid role");
    return {AthleteId{checkpoint.Id}, checkpoint.Name, role, attributes};
}

TeamRoster RestoreRoster(const RosterCheckpoint& checkpoint) {
    // The count must match exactly; neither a short nor an overlong roster is trimmed or filled
    // up.
    Require(checkpoint.Athletes.size() == TeamRoster::Size, "Invalid roster");
    std::vector<RosterAthlete> athletes;
    for (const RosterAthleteCheckpoint& athlete : checkpoint.Athletes) athletes.push_back(RestoreAthlete(athlete));
    return {checkpoint.TeamName, std::move(athletes)};
}

void CheckNumbers(const GameplayTuning& tuning) {
    // The lambda is instantiated for each type of member pointer, and only `float` members reach
    // the check. A float field that ForEachField visits is covered without a change here.
    GameplayTuning::ForEachField([&](const char*, auto field) {
        if constexpr (std::is_same_v<decltype(field), float GameplayTuning::*>) RequireFinite(tuning.*field);
    });
}

} // namespace

MatchConfigurationCheckpoint Capture(const MatchSimulation& simulation) {
    const MatchConfig& config = simulation.Config();
    MatchConfigurationCheckpoint c;
    c.MatchId = config.MatchId;
    c.Seed = config.Seed;
    c.ScoringName = config.Scoring.Name();
    c.TargetPoints = config.Scoring.TargetPoints();
    c.WinBy = config.Scoring.WinBy();
    c.HardCap = config.Scoring.HardCap();
    c.FirstServer = static_cast<std::int32_t>(config.FirstServer);
    c.UserTeam = static_cast<std::int32_t>(config.UserTeam);
    c.HumanPlayOrLeaveOutBalls = config.HumanPlayOrLeaveOutBalls;
    c.UserTeamAutopilot = config.UserTeamAutopilot;
    c.ManualReception = config.ManualReception;
    c.DecisionSlowdownEnabled = config.DecisionSlowdownEnabled;
    c.QuickUnlocked = config.QuickUnlocked;
    c.RelaxedTiming = config.RelaxedTiming;
    c.CelebrateBigPoints = config.CelebrateBigPoints;
    c.ImpactSlowMotionEnabled = config.ImpactSlowMotionEnabled;
    c.ServeRisk = config.ServeRisk;
    c.ManualBlockJump = config.ManualBlockJump;
    c.FavourUser = static_cast<std::int32_t>(config.FavourUser);
    c.UserCannotLose = config.UserCannotLose;
    c.GameSpeed = config.GameSpeed;
    c.UserStartingRotation = config.UserStartingRotation;
    c.OpponentStartingRotation = config.OpponentStartingRotation;
    c.UserReceivePattern = static_cast<std::int32_t>(config.UserReceivePattern);
    c.OpponentReceivePattern = static_cast<std::int32_t>(config.OpponentReceivePattern);
    c.UserReadReactionDelay = config.UserReadReactionDelay;
    c.ReceptionTraining = config.UserTraining.Reception();
    c.PrecisionTraining = config.UserTraining.Precision();
    c.CoordinationTraining = config.UserTraining.Coordination();
    c.UserTeamForm = config.UserTeamForm;
    c.UserSkillLevels = CaptureSkills(config.UserSkills);
    c.OpponentSkillLevels = CaptureSkills(config.OpponentSkills);
    // Written even when both lists are empty; one count serves both teams.
    c.SkillLineCount = TeamSkillLevels::LineCount;
    c.Geometry = static_cast<std::int32_t>(config.Geometry.Profile());
    c.UserTeamProfile = config.UserTeamProfile;
    // Taken from the simulation and not from `config.OpponentProfile`, as are both rosters below.
    c.OpponentProfile = simulation.RivalBaseProfile();
    c.Tuning = config.Tuning;
    c.UserRoster = CaptureRoster(simulation.UserTeam().Roster());
    // The opponents are found as the other side of `UserTeam`, so this works whichever side the
    // user plays on.
    c.OpponentRoster = CaptureRoster(simulation.Team(Opponent(config.UserTeam)).Roster());
    return c;
}

MatchConfig Restore(const MatchConfigurationCheckpoint& c) {
    // Both sides are checked as plain numbers before anything is cast to `TeamSide`.
    CheckpointGuard::Side(c.FirstServer);
    CheckpointGuard::Side(c.UserTeam);
    RequireFinite(c.UserReadReactionDelay);
    // Non-finite numbers are turned away first, so that Validate sees only finite floats.
    CheckNumbers(c.Tuning);
    c.Tuning.Validate();

    // Built up in a local value: if a later step raises an error, the caller gets no half-filled
    // configuration.
    MatchConfig config;
    config.MatchId = c.MatchId;
    config.Seed = c.Seed;
    // The scoring is rebuilt from its parts, so the name and the numbers have to be stored
    // together.
    config.Scoring = ScoringProfile(c.ScoringName, c.TargetPoints, c.WinBy, c.HardCap);
    config.FirstServer = static_cast<TeamSide>(c.FirstServer);
    config.UserTeam = static_cast<TeamSide>(c.UserTeam);
    config.HumanPlayOrLeaveOutBalls = c.HumanPlayOrLeaveOutBalls;
    config.UserTeamAutopilot = c.UserTeamAutopilot;
    config.ManualReception = c.ManualReception;
    config.DecisionSlowdownEnabled = c.DecisionSlowdownEnabled;
    config.QuickUnlocked = c.QuickUnlocked;
    config.RelaxedTiming = c.RelaxedTiming;
    config.CelebrateBigPoints = c.CelebrateBigPoints;
    config.ImpactSlowMotionEnabled = c.ImpactSlowMotionEnabled;
    config.ServeRisk = c.ServeRisk;
    config.ManualBlockJump = c.ManualBlockJump;
    config.FavourUser = static_cast<UserFavour>(c.FavourUser);
    config.UserCannotLose = c.UserCannotLose;
    // A speed that is not offered any more is no reason to lose the match.
    config.GameSpeed = c.GameSpeed >= 0.5f && c.GameSpeed <= 1.0f ? c.GameSpeed : 1.0f;
    config.UserStartingRotation = c.UserStartingRotation;
    config.OpponentStartingRotation = c.OpponentStartingRotation;
    config.UserReceivePattern = static_cast<ReceivePattern>(c.UserReceivePattern);
    config.OpponentReceivePattern = static_cast<ReceivePattern>(c.OpponentReceivePattern);
    config.UserReadReactionDelay = c.UserReadReactionDelay;
    // Three plain values go in by position, in the order reception, precision, coordination;
    // swapping them would compile without complaint.
    config.UserTraining = UserTrainingModifiers(c.ReceptionTraining, c.PrecisionTraining, c.CoordinationTraining);
    config.UserTeamForm = c.UserTeamForm;
    config.UserSkills = RestoreSkills(c.UserSkillLevels, c.SkillLineCount);
    config.OpponentSkills = RestoreSkills(c.OpponentSkillLevels, c.SkillLineCount);
    // Only the net height profile is stored; the rest of the geometry follows from it on
    // construction.
    config.Geometry = CourtGeometry(static_cast<NetHeightProfile>(c.Geometry));
    config.UserTeamProfile = c.UserTeamProfile;
    config.OpponentProfile = c.OpponentProfile;
    config.Tuning = c.Tuning;
    config.UserRoster = RestoreRoster(c.UserRoster);
    config.OpponentRoster = RestoreRoster(c.OpponentRoster);
    return config;
}

} // namespace gameplay::ConfigurationCheckpoint
