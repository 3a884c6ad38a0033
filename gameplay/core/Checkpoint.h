#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Fields.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamRoster.h"
#include "gameplay/core/TeamSide.h"

/// A match at the start of a point, as it is stored. The records are plain: field names are the stored keys, times are
/// seconds, enumerations are their numbers, and a field that ends in `Bits` holds a double's bit pattern. Arrays by
/// team begin with `Near`. The classes that a record describes write it and read it back.
namespace gameplay {

/// Checks for values that come from a stored match. Each raises `ArgumentError`: "Invalid point checkpoint: ...".
namespace CheckpointGuard {

void Require(bool valid, std::string_view reason);
void Side(std::int32_t side);
void Finite(std::span<const double> values);

} // namespace CheckpointGuard

struct VectorCheckpoint {
    float X = 0.0f;
    float Y = 0.0f;
    float Z = 0.0f;

    VectorCheckpoint() = default;
    VectorCheckpoint(Vec3 v) : X(v.X), Y(v.Y), Z(v.Z) {}
    /// Raises unless all three are finite.
    Vec3 Restore() const;

    BRIMVALE_FIELDS(VectorCheckpoint, X, Y, Z)
    bool operator==(const VectorCheckpoint&) const = default;
};

struct RandomCheckpoint {
    std::uint64_t Seed = 0;
    std::uint64_t State = 0;
    std::int64_t DrawCount = 0;

    BRIMVALE_FIELDS(RandomCheckpoint, Seed, State, DrawCount)
    bool operator==(const RandomCheckpoint&) const = default;
};

/// A stretch of real time as the clock remembers it.
struct ClockIntervalCheckpoint {
    std::int64_t StartBits = 0;
    std::int64_t EndBits = 0;
    float SimStart = 0.0f;
    float Scale = 0.0f;

    double Start() const;
    double End() const;

    BRIMVALE_FIELDS(ClockIntervalCheckpoint, StartBits, EndBits, SimStart, Scale)
    bool operator==(const ClockIntervalCheckpoint&) const = default;
};

struct ClockCheckpoint {
    std::int64_t Tick = 0;
    float Accumulator = 0.0f;
    float TimeScale = 0.0f;
    std::int32_t MaxStepsPerAdvance = 0;
    std::int32_t StallCount = 0;
    std::int64_t RealTimeElapsedBits = 0;
    std::int64_t ActiveRealTimeElapsedBits = 0;
    std::vector<ClockIntervalCheckpoint> History;

    double RealTimeElapsed() const;
    double ActiveRealTimeElapsed() const;

    BRIMVALE_FIELDS(ClockCheckpoint, Tick, Accumulator, TimeScale, MaxStepsPerAdvance, StallCount, RealTimeElapsedBits,
                    ActiveRealTimeElapsedBits, History)
    bool operator==(const ClockCheckpoint&) const = default;
};

struct RallyResultCheckpoint {
    std::int32_t RallyId = 0;
    std::int32_t TerminalEventId = 0;
    std::int32_t ScoreNear = 0;
    std::int32_t ScoreFar = 0;
    std::int32_t Scorer = 0;
    std::int32_t Reason = 0;
    std::string Evidence;
    bool ServiceChanged = false;
    bool MatchEnded = false;

    BRIMVALE_FIELDS(RallyResultCheckpoint, RallyId, TerminalEventId, ScoreNear, ScoreFar, Scorer, Reason, Evidence,
                    ServiceChanged, MatchEnded)
    bool operator==(const RallyResultCheckpoint&) const = default;
};

struct RulesCheckpoint {
    std::int32_t ScoreNear = 0;
    std::int32_t ScoreFar = 0;
    std::int32_t ServingTeam = 0;
    bool HasLastResult = false;
    RallyResultCheckpoint LastResult;

    BRIMVALE_FIELDS(RulesCheckpoint, ScoreNear, ScoreFar, ServingTeam, HasLastResult, LastResult)
    bool operator==(const RulesCheckpoint&) const = default;
};

struct RosterAthleteCheckpoint {
    std::int32_t Id = 0;
    std::string Name;
    std::int32_t Role = 0;
    AthleteAttributes Attributes;

    BRIMVALE_FIELDS(RosterAthleteCheckpoint, Id, Name, Role, Attributes)
    bool operator==(const RosterAthleteCheckpoint&) const = default;
};

struct RosterCheckpoint {
    std::string TeamName;
    std::vector<RosterAthleteCheckpoint> Athletes;

    BRIMVALE_FIELDS(RosterCheckpoint, TeamName, Athletes)
    bool operator==(const RosterCheckpoint&) const = default;
};

struct MatchConfigurationCheckpoint {
    std::int32_t MatchId = 0;
    std::uint64_t Seed = 0;
    std::string ScoringName;
    std::int32_t TargetPoints = 0;
    std::int32_t WinBy = 0;
    std::int32_t HardCap = 0;
    std::int32_t FirstServer = 0;
    std::int32_t UserTeam = 0;
    bool HumanPlayOrLeaveOutBalls = false;
    bool UserTeamAutopilot = false;
    bool ManualReception = false;
    bool DecisionSlowdownEnabled = false;
    bool QuickUnlocked = false;
    bool RelaxedTiming = false;
    bool CelebrateBigPoints = false;
    bool ImpactSlowMotionEnabled = false;
    bool ServeRisk = false;
    bool ManualBlockJump = false;
    std::int32_t FavourUser = 0;
    bool UserCannotLose = false;
    float GameSpeed = 1.0f;
    std::int32_t UserStartingRotation = 0;
    std::int32_t OpponentStartingRotation = 0;
    std::int32_t UserReceivePattern = 0;
    std::int32_t OpponentReceivePattern = 0;
    float UserReadReactionDelay = 0.0f;
    std::int32_t ReceptionTraining = 0;
    std::int32_t PrecisionTraining = 0;
    std::int32_t CoordinationTraining = 0;
    std::int32_t UserTeamForm = 0;
    /// `SkillLineCount` levels for each athlete in turn; empty without skills.
    std::vector<std::int32_t> UserSkillLevels;
    std::vector<std::int32_t> OpponentSkillLevels;
    std::int32_t SkillLineCount = 0;
    std::int32_t Geometry = 0;
    gameplay::OpponentProfile UserTeamProfile;
    /// As it was when the match began.
    gameplay::OpponentProfile OpponentProfile;
    GameplayTuning Tuning;
    RosterCheckpoint UserRoster;
    RosterCheckpoint OpponentRoster;

    BRIMVALE_FIELDS(MatchConfigurationCheckpoint, MatchId, Seed, ScoringName, TargetPoints, WinBy, HardCap, FirstServer,
                    UserTeam, HumanPlayOrLeaveOutBalls, UserTeamAutopilot, ManualReception, DecisionSlowdownEnabled,
                    QuickUnlocked, RelaxedTiming, CelebrateBigPoints, ImpactSlowMotionEnabled, ServeRisk,
                    ManualBlockJump, FavourUser, UserCannotLose, GameSpeed, UserStartingRotation,
                    OpponentStartingRotation, UserReceivePattern, OpponentReceivePattern, UserReadReactionDelay,
                    ReceptionTraining, PrecisionTraining, CoordinationTraining, UserTeamForm, UserSkillLevels,
                    OpponentSkillLevels, SkillLineCount, Geometry, UserTeamProfile, OpponentProfile, Tuning, UserRoster,
                    OpponentRoster)
    bool operator==(const MatchConfigurationCheckpoint&) const = default;
};

/// An athlete, who stands on the floor when a point begins.
struct AthleteCheckpoint {
    std::int32_t Id = 0;
    std::int64_t NextActionIdentity = 0;
    VectorCheckpoint Position;
    VectorCheckpoint PreviousPosition;
    VectorCheckpoint Target;
    VectorCheckpoint DiveFrom;
    VectorCheckpoint DiveTo;
    VectorCheckpoint Velocity;
    float AirHeight = 0.0f;
    float RecoveryRemaining = 0.0f;
    float AirTimer = 0.0f;
    float AirDuration = 0.0f;
    float AirApex = 0.0f;
    std::int32_t Task = 0;
    std::int32_t ActionTask = 0;
    std::int32_t Activity = 0;
    bool Highlighted = false;

    BRIMVALE_FIELDS(AthleteCheckpoint, Id, NextActionIdentity, Position, PreviousPosition, Target, DiveFrom, DiveTo,
                    Velocity, AirHeight, RecoveryRemaining, AirTimer, AirDuration, AirApex, Task, ActionTask, Activity,
                    Highlighted)
    bool operator==(const AthleteCheckpoint&) const = default;
};

/// One team: its libero exchange, lineup, settings, athletes, and what its computer player remembers.
struct TeamCheckpoint {
    bool LiberoExchangePending = false;
    bool LiberoExchangeCleared = false;
    bool LiberoExchangeAtGate = false;
    std::int32_t LiberoExchangeOutgoing = 0;
    std::int32_t LiberoExchangeIncoming = 0;
    VectorCheckpoint LiberoExchangeWait;
    VectorCheckpoint LiberoExchangeDestination;
    std::int32_t RotationIndex = 0;
    std::int32_t LiberoSlot = 0;
    std::int32_t ReplacementCount = 0;
    std::vector<std::int32_t> ServiceOrder;
    bool RallyCompletedSinceLastReplacement = false;
    bool QuickUnlocked = false;
    float ReadReactionDelay = 0.0f;
    float HelperShoulderDirection = 0.0f;
    /// In roster order.
    std::vector<AthleteCheckpoint> Athletes;
    bool HasLastOwnLane = false;
    std::int32_t LastOwnLane = 0;
    /// Lanes, oldest first.
    std::vector<std::int32_t> OpponentSetMemory;

    BRIMVALE_FIELDS(TeamCheckpoint, LiberoExchangePending, LiberoExchangeCleared, LiberoExchangeAtGate,
                    LiberoExchangeOutgoing, LiberoExchangeIncoming, LiberoExchangeWait, LiberoExchangeDestination,
                    RotationIndex, LiberoSlot, ReplacementCount, ServiceOrder, RallyCompletedSinceLastReplacement,
                    QuickUnlocked, ReadReactionDelay, HelperShoulderDirection, Athletes, HasLastOwnLane, LastOwnLane,
                    OpponentSetMemory)
    bool operator==(const TeamCheckpoint&) const = default;
};

struct PointStartCheckpoint {
    static constexpr std::int32_t CurrentSchemaVersion = 2;
    static constexpr std::string_view CurrentRulesVersion = "brimvale-point-start-v9-timing-help";
    static constexpr std::string_view AirContactFrameRulesVersion = "brimvale-point-start-v8-air-contact-frame";
    static constexpr std::string_view ContactStanceRulesVersion = "brimvale-point-start-v7-contact-stance";
    static constexpr std::string_view TrimmedDiveRulesVersion = "brimvale-point-start-v6-trimmed-dive";
    static constexpr std::string_view NaturalMovementRulesVersion = "brimvale-point-start-v5-natural-movement";
    static constexpr std::string_view PreviousRulesVersion = "brimvale-point-start-v4-source-actions";
    static constexpr std::string_view LegacyRulesVersion = "brimvale-point-start-v3-gameplay52";

    std::int32_t SchemaVersion = 0;
    std::string RulesVersion;
    std::string RandomVersion;
    std::int32_t RallyId = 0;
    std::int64_t CourtReadinessRevision = 0;
    /// Written for people who look into a file; a restored match finds them out for itself.
    bool CourtPresentationRequired = false;
    bool CourtPresentationReady = false;
    MatchConfigurationCheckpoint Config;
    RulesCheckpoint Rules;
    ClockCheckpoint Clock;
    std::vector<TeamCheckpoint> Teams;
    /// The match's own stream, the contact solver's, and those of the two teams' computer players.
    std::vector<RandomCheckpoint> RandomStreams;
    // The next numbers to hand out.
    std::int32_t NextBallEvent = 0;
    std::int32_t NextBallSegment = 0;
    std::int32_t NextContactAction = 0;
    std::int32_t NextOpportunity = 0;
    /// Steps that the clock has granted and the match has yet to run.
    std::int32_t PrepaidSteps = 0;
    /// Prompts that the user let pass, one after another.
    std::int32_t IdleCounter = 0;
    std::int32_t WatchdogCount = 0;
    float PhaseTimer = 0.0f;
    float RallyStartSimTime = 0.0f;
    float ServeContactSimTime = 0.0f;
    /// Flight segments, -1 for none.
    std::int32_t ReceptionFailureSegment = 0;
    std::int32_t OfferedReceptionSegment = 0;
    std::int32_t ReceptionFailureTeam = 0;
    std::string ReceptionFailure;
    // The computer team's run of points, which its trait may answer to.
    std::int32_t TraitLostInARow = 0;
    std::int32_t TraitWonInARow = 0;
    bool TraitWonLastOnBlock = false;
    /// By team: the real moment of the user's last block input, if there was one.
    std::array<bool, 2> HasLastHumanBlockInput{};
    std::array<std::int64_t, 2> LastHumanBlockInputBits{};

    std::vector<std::int64_t> RandomDrawCounts() const;

    BRIMVALE_FIELDS(PointStartCheckpoint, SchemaVersion, RulesVersion, RandomVersion, RallyId, CourtReadinessRevision,
                    CourtPresentationRequired, CourtPresentationReady, Config, Rules, Clock, Teams, RandomStreams,
                    NextBallEvent, NextBallSegment, NextContactAction, NextOpportunity, PrepaidSteps, IdleCounter,
                    WatchdogCount, PhaseTimer, RallyStartSimTime, ServeContactSimTime, ReceptionFailureSegment,
                    OfferedReceptionSegment, ReceptionFailureTeam, ReceptionFailure, TraitLostInARow, TraitWonInARow,
                    TraitWonLastOnBlock, HasLastHumanBlockInput, LastHumanBlockInputBits)
    bool operator==(const PointStartCheckpoint&) const = default;
};

} // namespace gameplay
