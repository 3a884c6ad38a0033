#pragma once

#include <cstdint>

/// The words of a match: what commands, options, events and plans are about. The numbers are stored.
namespace gameplay {

enum class MatchPhase : std::int32_t {
    /// The sides take their places.
    PreServe = 0,
    ServeAim = 1,
    InPlay = 2,
    DeadBall = 3,
    /// The match waits for a user who left his prompts unanswered.
    IdlePause = 4,
    MatchOver = 5,
};

/// Where an attack comes from, as the attackers see it.
enum class Lane : std::int32_t { Left = 0, Middle = 1, Right = 2 };

/// The kinds of set.
enum class PlayTemplateKind : std::int32_t {
    HighLeft = 0,
    HighMiddle = 1,
    HighRight = 2,
    CentralQuick = 3,
    FreeBall = 4,
    FastLeft = 5,
    FastMiddle = 6,
    FastRight = 7,
    CrossX = 8,
    Tandem = 9,
    BackLeft = 10,
    Pipe = 11,
    BackRight = 12,
};

/// `Auto` lets the power and the rules decide.
enum class ServeKind : std::int32_t { Auto = 0, Standing = 1, Jump = 2 };
enum class ShotKind : std::int32_t { Spike = 0, Tip = 1 };
enum class SetTempo : std::int32_t { Auto = 0, High = 1, Fast = 2 };
/// What the block takes away from the hitter.
enum class BlockShade : std::int32_t { None = 0, Line = 1, Angle = 2 };
enum class AttackDirection : std::int32_t { Line = 0, Cross = 1, Short = 2 };

/// A prompt is a question put to a team.
enum class PromptKind : std::int32_t { Serve = 0, SetChoice = 1, Attack = 2, BlockCommit = 3, Reception = 4 };
enum class PromptOutcome : std::int32_t {
    Answered = 0,
    /// The deadline passed, and the system decided.
    TimedOutFallback = 1,
    /// Too little time was left for the user, and the system decided.
    AutomaticRecovery = 2,
    /// Play moved on.
    Invalidated = 3,
};

} // namespace gameplay
