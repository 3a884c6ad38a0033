#pragma once

#include <cstdint>
#include <limits>
#include <optional>

#include "gameplay/core/Identifiers.h"
#include "gameplay/simulation/UserPowerBars.h"
#include "gameplay/tactics/FixedList.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// What a power does to the ball, from the softest.
enum class PowerBand : std::int32_t { Net, Safe, Hard, Jump, Perfect, Out };

/// The powers of the user's next serve or spike: 0.7 is a soft tap, 1 a full swing.
struct PowerBar {
    static constexpr float TapPower = 0.7f;
    static constexpr float MaxPower = 1.2f;
    static constexpr float Never = std::numeric_limits<float>::infinity();

    /// Runs from the limit of the one before, the first from `TapPower`.
    struct Zone {
        float Limit = 0.0f;
        PowerBand Band = PowerBand::Safe;
    };
    using ZoneList = gameplay::FixedList<Zone, 6>;

    static PowerBar OfServe(const gameplay::MatchSimulation& match);
    static PowerBar OfSpike(const gameplay::MatchSimulation& match, std::optional<gameplay::AthleteId> hitter);

    PowerBand BandOf(float power) const;
    /// Into the net or out.
    bool Misses(float power) const { return CanMiss && (power < NetBelow || power > Edge); }
    bool Jumps(float power) const { return power >= JumpFrom; }
    ZoneList Zones() const;

    /// Of a chip that has been held for that share of its time: slow at first.
    float HoldPower(float heldShare) const;
    /// The share of its time after which a held chip has that power.
    float HeldShareOf(float power) const;
    /// Where a power lies along the drawn bar, 0 to 1.
    float PlaceOf(float power) const;
    /// Of a swipe of that many gesture units: in the court and short of perfect, unless it is far too long.
    float SwipePower(float length) const;
    static float SwipePowerAt(float length, float inEdge);
    /// Of a swipe with that power, up to the full one.
    static float SwipeLengthOf(float power);

    bool IsSpike = false;
    /// Otherwise every power keeps the ball in the court.
    bool CanMiss = false;
    float NetBelow = 0.0f;
    float HardFrom = TapPower;
    float JumpFrom = Never;
    float PerfectFrom = Never;
    /// Above it the ball flies out.
    float Edge = MaxPower;
    /// Of a chip that is held to the end.
    float End = MaxPower;
    gameplay::UserBarRoom Room;
    /// How much of the hard stretch is drawn as perfect, where the bar has room.
    float PerfectPart = 0.0f;
};

/// What the power of a serve does besides.
namespace ServePower {

inline constexpr float ShortServeDepth = 4.2f;
inline constexpr float DeepServeDepth = 8.2f;

/// Metres beyond the net.
float Depth(float power);
/// Of a serve that comes so deep.
float Reaching(float depth);
/// The share of the scatter of the user's serve that lands in the court.
float InChance(const gameplay::MatchSimulation& match, float u, float v, float power, bool jump);

} // namespace ServePower
} // namespace presentation
