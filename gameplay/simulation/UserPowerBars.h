#pragma once

#include <cstdint>

#include "gameplay/core/GameplayTuning.h"

/// What the user holds a finger for: a serve's bar and a spike's. A power of 1 is usually the last that stays in court.
/// Places on the drawn bar run from 0 to 1.
namespace gameplay {

/// How a bar's length is shared out over the powers: stronger athletes get a longer comfortable stretch.
struct UserBarRoom {
    /// The powers at which a drawn bar's stretches begin and end.
    struct Scale {
        float Tap = 0.0f;     ///< at the bar's start
        float Hard = 0.0f;    ///< where the hard stretch starts
        float Edge = 0.0f;    ///< from here on the ball flies out
        float End = 0.0f;     ///< at the bar's far end
        float Perfect = 0.0f; ///< where the perfect band starts; infinity for none
        /// How much of the stretch between green and edge the perfect band takes.
        float PerfectPart = 0.0f;
    };

    float Share = 0.0f; ///< fraction of the bar before the edge; 0 turns the room off
    float Green = 0.0f; ///< fraction of the bar before hard power; 0 derives it from the powers

    UserBarRoom() = default;
    UserBarRoom(float share, float green);
    /// `cardLevel` is the athlete's highest skill level.
    static UserBarRoom For(const GameplayTuning& tuning, std::int32_t cardLevel);

    bool On() const { return Share > 0.0f && Share < 1.0f; }
    float GreenOf(float tap, float hard, float edge) const;
    static bool Splits(float hard, float edge, float perfect, float part);
    float PowerAt(float position, const Scale& scale) const;
    float PositionOf(float power, const Scale& scale) const;
};

/// The zones of the user's serve power for one server, and what a hard serve does to the receivers.
struct UserServeBar {
    float HardFrom = 0.0f;
    float JumpFrom = 0.0f; ///< infinity when the server may not jump
    float PerfectFrom = 0.0f;
    float OutAbove = 0.0f;
    float Rating = 0.0f;    ///< the server's serve, 0..1
    float JumpLevel = 0.0f; ///< the server's jump serve, 0..1

    UserServeBar(const GameplayTuning& tuning, float serve, std::int32_t jumpLevel, bool canJump);

    bool Jumps(float power) const { return power >= JumpFrom; }
    bool Perfect(float power) const { return power >= PerfectFrom; }
    /// How much the serve troubles the receivers, 0..1.
    float Pressure(float power, bool jump) const;
    /// Seconds by which the receivers read the serve later.
    float ReadDelay(float pressure, bool jump) const;
    /// What the receiving pass loses in quality.
    float PassPenalty(float pressure, bool jump) const;
    /// Metres by which the serve passes above the net.
    float Clearance(float power, bool jump) const;

private:
    const GameplayTuning* _tuning;
};

/// The zones of the user's spike power for one hitter off one set.
struct UserSpikeBar {
    float HardFrom = 0.0f;
    float PerfectFrom = 0.0f; ///< infinity after a poor set
    float OutAbove = 0.0f;
    bool Poor = false;
    float Rating = 0.0f; ///< the hitter's attack, 0..1

    UserSpikeBar(const GameplayTuning& tuning, float attack, std::int32_t cannonLevel, float slack, bool poor);

    bool Perfect(float power) const { return power >= PerfectFrom && power <= OutAbove; }
    bool Cannon(float power, float quality) const;
    /// Factor on the attack skill.
    float Pace(float power) const { return Perfect(power) ? 1.0f + _perfectPace : 1.0f; }
    /// How far into the hard stretch the spike is, 0..1.
    float DigRamp(float power) const;

private:
    std::int32_t _cannonLevel;
    float _perfectPace;
};

} // namespace gameplay
