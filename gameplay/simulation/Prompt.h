#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchCommand.h"
#include "gameplay/core/MatchTerms.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {

/// One decision that a side has to take before a deadline. A prompt may be read after it was closed, so those who work
/// with one hold it. Times are simulation seconds unless they say otherwise.
struct Prompt {
    PromptKind Kind = PromptKind::Serve;
    TeamSide Team = TeamSide::Near;
    OpportunityId Id;
    float OpenSimTime = 0.0f;
    float DeadlineSimTime = 0.0f; ///< infinity for a serve that waits
    double OpenRealTime = 0.0;    ///< on the clock's active real time
    std::int32_t SegmentId = 0;   ///< the flight it belongs to; 0 for serves
    bool Answered = false;
    /// The system plays this touch; the user's answers are refused.
    bool AutomaticRecovery = false;
    AthleteId Hitter; ///< the attacker, or the receiver
    /// When the computer decides; never for a prompt that waits for the user.
    std::optional<float> AiDecisionSimTime;

    // Set choice
    std::vector<PlayOption> Options;
    std::shared_ptr<const CommitSetterTipCommand> SetterTip;

    // Attack
    bool Preparing = false; ///< opened when the set was chosen, before it is made
    bool SafeHit = false;

    // Block
    std::vector<ThreatOption> Threats;
    /// The computer's block decides again once it has seen the set.
    bool ReadCommittedSet = false;

    // Reception
    float ReceiveQuality = 1.0f;                                 ///< earned by the tap
    float ReadableScale = 1.0f;                                  ///< time scale at which the user can still react
    bool SlowedWaiting = false;                                  ///< the game has slowed down for this prompt
    bool FastBall = false;                                       ///< an attack, or a hard ball off a block
    bool DiveStart = false;                                      ///< the dive starts on the tap
    float DiveOwnStart = std::numeric_limits<float>::infinity(); ///< when the dive must start to reach the ball in full
    bool Hidden = false;                                         ///< the ring is held back until `ShowAtSimTime`
    float ShowAtSimTime = 0.0f;
    bool EarlyArmed = false; ///< an early tap gave a poor pass; a second one may better it
    std::shared_ptr<const CommitFirstBallAttackCommand> FirstBallShot;
    std::shared_ptr<const SendFreeBallCommand> FreeBall;
};

/// A serve that was decided and waits for its contact.
struct ServeDecision {
    float Power = 1.0f;
    /// Metres on the receiving court: across, and from the net.
    float U = 0.0f;
    float V = 0.0f;
    bool Jump = false;
    bool FromUser = false;
};

/// The attack that a side has chosen.
struct AttackDecision {
    bool EarlySwing = false;
    float Power = 1.0f;
    float U = 0.0f;
    float V = 0.0f;
    ShotKind Kind = ShotKind::Spike;
    float TimingQuality = 0.0f;
    bool FromUser = false;
    OpportunityId Opportunity;
    AthleteId Hitter;
    double ReleaseTimestamp = 0.0; ///< real seconds
};

} // namespace gameplay
