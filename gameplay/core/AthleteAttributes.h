#pragma once

#include <cstdint>
#include <string_view>

#include "base/Fields.h"

namespace gameplay {

enum class Role : std::int32_t { Setter = 0, OutsideHitter = 1, MiddleBlocker = 2, Opposite = 3, Libero = 4 };

/// What an athlete can do.
struct AthleteAttributes {
    /// Top speed, m/s, and the seconds it takes to reach it.
    float Speed = 5.2f;
    float AccelerationSeconds = 0.12f;
    /// Height of the raised hand, and of a jump, in metres.
    float StandingReach = 2.35f;
    float JumpHeight = 0.65f;
    // Skills, 0..1.
    float Passing = 0.6f;
    float Setting = 0.5f;
    float Attack = 0.6f;
    float Block = 0.5f;
    float Serve = 0.6f;
    /// Multiplies the athlete's reaction delays: below 1 he is quicker.
    float Reaction = 1.0f;

    BRIMVALE_FIELDS(AthleteAttributes, Speed, AccelerationSeconds, StandingReach, JumpHeight, Passing, Setting, Attack,
                    Block, Serve, Reaction)
    bool operator==(const AthleteAttributes&) const = default;

    /// How high the athlete strikes the ball.
    float AttackReach() const { return StandingReach + JumpHeight; }
    /// Raises with the first value that no athlete can have; `context` says whose it is.
    void Validate(std::string_view context) const;
};

} // namespace gameplay
