#pragma once

#include <cstdint>
#include <memory>

#include "gameplay/core/ExactClass.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchTerms.h"
#include "gameplay/core/TeamSide.h"

/// What the user, or anything else outside, can ask of a running match. Targets are `u` across as the team sees it and
/// `v` metres beyond the net; `Opportunity` names the open prompt that the command answers; the time stamp lies on the
/// clock's real-time axis. Ask for the class with `As<ServeAtCommand>(command)`.
namespace gameplay {

struct MatchCommand {
    TeamSide Team;
    double RealTimestamp;

    virtual ~MatchCommand() = default;

protected:
    MatchCommand(TeamSide team, double realTimestamp) : Team(team), RealTimestamp(realTimestamp) {}
    MatchCommand(const MatchCommand&) = default;
    MatchCommand& operator=(const MatchCommand&) = default;
};

using MatchCommandPtr = std::shared_ptr<const MatchCommand>;

struct ServeAtCommand final : MatchCommand {
    ServeAtCommand(TeamSide team, OpportunityId opportunity, float targetU, float targetV, double realTimestamp,
                   float power = 1.0f, ServeKind kind = ServeKind::Auto)
        : MatchCommand(team, realTimestamp),
          Power(power),
          Opportunity(opportunity),
          TargetU(targetU),
          TargetV(targetV),
          Kind(kind) {}

    float Power;
    OpportunityId Opportunity;
    float TargetU;
    float TargetV;
    ServeKind Kind;
};

/// Strikes the incoming ball straight back over the net.
struct CommitFirstBallAttackCommand final : MatchCommand {
    CommitFirstBallAttackCommand(TeamSide team, OpportunityId opportunity, float targetU, float targetV,
                                 double realTimestamp, float power = 1.0f)
        : MatchCommand(team, realTimestamp),
          Opportunity(opportunity),
          TargetU(targetU),
          TargetV(targetV),
          Power(power) {}

    OpportunityId Opportunity;
    float TargetU;
    float TargetV;
    float Power;
};

struct SendFreeBallCommand final : MatchCommand {
    SendFreeBallCommand(TeamSide team, OpportunityId opportunity, float targetU, float targetV, double realTimestamp)
        : MatchCommand(team, realTimestamp), Opportunity(opportunity), TargetU(targetU), TargetV(targetV) {}

    OpportunityId Opportunity;
    float TargetU;
    float TargetV;
};

/// Turns an attack into a safe return.
struct SafeAttackCommand final : MatchCommand {
    SafeAttackCommand(TeamSide team, OpportunityId opportunity, double realTimestamp)
        : MatchCommand(team, realTimestamp), Opportunity(opportunity) {}

    OpportunityId Opportunity;
};

/// The tap that makes a reception or a dig happen.
struct ReceiveTapCommand final : MatchCommand {
    ReceiveTapCommand(TeamSide team, OpportunityId opportunity, double realTimestamp)
        : MatchCommand(team, realTimestamp), Opportunity(opportunity) {}

    OpportunityId Opportunity;
};

struct LeaveBallCommand final : MatchCommand {
    LeaveBallCommand(TeamSide team, OpportunityId opportunity, double realTimestamp)
        : MatchCommand(team, realTimestamp), Opportunity(opportunity) {}

    OpportunityId Opportunity;
};

struct ChooseSetOptionCommand final : MatchCommand {
    ChooseSetOptionCommand(TeamSide team, OpportunityId opportunity, std::int32_t optionId, double realTimestamp,
                           SetTempo tempo = SetTempo::Auto)
        : MatchCommand(team, realTimestamp), Opportunity(opportunity), OptionId(optionId), Tempo(tempo) {}

    OpportunityId Opportunity;
    std::int32_t OptionId;
    SetTempo Tempo;
};

/// The setter tips the second ball over the net.
struct CommitSetterTipCommand final : MatchCommand {
    CommitSetterTipCommand(TeamSide team, OpportunityId opportunity, float u, float v, double timestamp)
        : MatchCommand(team, timestamp), Opportunity(opportunity), TargetU(u), TargetV(v) {}

    OpportunityId Opportunity;
    float TargetU;
    float TargetV;
};

/// Aims without striking; the match takes it in silence.
struct AimAttackCommand final : MatchCommand {
    AimAttackCommand(TeamSide team, OpportunityId opportunity, float targetU, float targetV, ShotKind kind,
                     double realTimestamp)
        : MatchCommand(team, realTimestamp), Opportunity(opportunity), TargetU(targetU), TargetV(targetV), Kind(kind) {}

    OpportunityId Opportunity;
    float TargetU;
    float TargetV;
    ShotKind Kind;
};

struct CommitAttackCommand final : MatchCommand {
    CommitAttackCommand(TeamSide team, OpportunityId opportunity, float targetU, float targetV, ShotKind kind,
                        double realTimestamp, float power = 1.0f)
        : MatchCommand(team, realTimestamp),
          Power(power),
          Opportunity(opportunity),
          TargetU(targetU),
          TargetV(targetV),
          Kind(kind) {}

    float Power;
    OpportunityId Opportunity;
    float TargetU;
    float TargetV;
    ShotKind Kind;
};

struct CommitBlockCommand final : MatchCommand {
    CommitBlockCommand(TeamSide team, OpportunityId opportunity, AthleteId targetAttacker, double realTimestamp,
                       BlockShade shade = BlockShade::None)
        : MatchCommand(team, realTimestamp), Opportunity(opportunity), TargetAttacker(targetAttacker), Shade(shade) {}

    OpportunityId Opportunity;
    AthleteId TargetAttacker;
    BlockShade Shade;
};

/// Jump now, where the user times the block's jump himself.
struct BlockJumpCommand final : MatchCommand {
    BlockJumpCommand(TeamSide team, double realTimestamp) : MatchCommand(team, realTimestamp) {}
};

struct PauseMatchCommand final : MatchCommand {
    PauseMatchCommand(TeamSide team, double realTimestamp) : MatchCommand(team, realTimestamp) {}
};

struct ResumeMatchCommand final : MatchCommand {
    ResumeMatchCommand(TeamSide team, double realTimestamp) : MatchCommand(team, realTimestamp) {}
};

/// Ends the wait for the next serve.
struct ContinueCommand final : MatchCommand {
    ContinueCommand(TeamSide team, double realTimestamp) : MatchCommand(team, realTimestamp) {}
};

} // namespace gameplay
