/*
 * Turns the tuning and an athlete's skill into power zones, and maps between a power and its place
 * on the drawn bar. `UserBarRoom` does the mapping in both directions with the same breakpoints,
 * so a change to one direction has to be made in the other. The serve bar fixes its zones on
 * construction, and its `Pressure` then feeds the read delay, the pass penalty and the net
 * clearance. The spike bar works likewise, but takes its zones from the quality of the set.
 */
#include "gameplay/simulation/UserPowerBars.h"

#include <algorithm>
#include <limits>

#include "base/Numbers.h"

namespace gameplay {

using base::Clamp;
using base::Clamp01;
using base::Lerp;

namespace {

// Marks a zone that does not exist: no finite power reaches it, so `Jumps` and `Perfect` answer
// false without a separate flag.
constexpr float Infinity = std::numeric_limits<float>::infinity();
/// Keeps a stretch of no length from being divided by.
constexpr float Shortest = 0.0001f;

} // namespace

UserBarRoom::UserBarRoom(float share, float green) : Share(share), Green(Clamp(green, 0.0f, share)) {}

// Level 1 takes the low values, level 9 and above the high ones, and level 5 lies halfway. Without
// a positive low room the default comes back, whose share of 0 makes the mapping one straight
// line.
UserBarRoom UserBarRoom::For(const GameplayTuning& tuning, std::int32_t cardLevel) {
    if (!(tuning.UserBarRoomLow > 0.0f)) return {};
    const float t = Clamp01(static_cast<float>(cardLevel - 1) * 0.125f);
    return {Lerp(tuning.UserBarRoomLow, tuning.UserBarRoomHigh, t),
            Lerp(tuning.UserBarGreenLow, tuning.UserBarGreenHigh, t)};
}

// The derived value gives tap-to-hard and hard-to-edge the same slope. With tap 0.2, hard 0.6,
// edge 1.0 and a share of 0.8, green is 0.8 * 0.4 / 0.8 = 0.4.
float UserBarRoom::GreenOf(float tap, float hard, float edge) const {
    return Green > 0.0f ? Green : Share * Clamp01((hard - tap) / std::max(Shortest, edge - tap));
}

// An infinite `perfect` fails the test against the edge, so a bar without a perfect band keeps one
// slope from hard to edge.
bool UserBarRoom::Splits(float hard, float edge, float perfect, float part) {
    return hard < perfect && perfect < edge && part > 0.0f && part < 1.0f;
}

float UserBarRoom::PowerAt(float position, const Scale& scale) const {
    const auto& [tap, hard, edge, end, perfect, perfectPart] = scale;
    const float p = Clamp01(position);
    if (!On()) return tap + (end - tap) * p;

    // From here on `On()` guarantees a share below 1, so the division by `1.0f - Share` needs no
    // guard.
    const float green = GreenOf(tap, hard, edge);
    if (p <= green) return tap + (hard - tap) * p / std::max(Shortest, green);
    if (p > Share) return edge + (end - edge) * (p - Share) / (1.0f - Share);
    if (!Splits(hard, edge, perfect, perfectPart))
        return hard + (edge - hard) * (p - green) / std::max(Shortest, Share - green);

    // The perfect band takes its part from the end next to the edge. With share 0.8, green 0.4 and
    // a part of 0.25, it covers 0.7 to 0.8 of the bar.
    const float split = Share - (Share - green) * perfectPart;
    if (p > split) return perfect + (edge - perfect) * (p - split) / std::max(Shortest, Share - split);
    return hard + (perfect - hard) * (p - green) / std::max(Shortest, split - green);
}

// Undoes `PowerAt` as long as the stretches have length. With the split at 0.7, share 0.8, perfect
// 0.9 and edge 1.0, a power of 0.95 lands at 0.75, and `PowerAt` leads back to 0.95. Powers
// outside tap and end are held at the ends of the bar.
float UserBarRoom::PositionOf(float power, const Scale& scale) const {
    const auto& [tap, hard, edge, end, perfect, perfectPart] = scale;
    if (!On()) return Clamp01((power - tap) / std::max(Shortest, end - tap));

    const float green = GreenOf(tap, hard, edge);
    if (power <= hard) return Clamp((power - tap) * green / std::max(Shortest, hard - tap), 0.0f, green);
    if (power > edge)
        return Clamp(Share + (power - edge) * (1.0f - Share) / std::max(Shortest, end - edge), Share, 1.0f);
    if (!Splits(hard, edge, perfect, perfectPart))
        return green + (power - hard) * (Share - green) / std::max(Shortest, edge - hard);

    const float split = Share - (Share - green) * perfectPart;
    if (power > perfect) return split + (power - perfect) * (Share - split) / std::max(Shortest, edge - perfect);
    return green + (power - hard) * (split - green) / std::max(Shortest, perfect - hard);
}

// A serve of 0.5 or less rates 0 and 0.75 rates 0.5; jump levels 4 to 9 spread over 0 to 1. The
// bar keeps a pointer to the tuning, so the tuning must outlive it.
UserServeBar::UserServeBar(const GameplayTuning& tuning, float serve, std::int32_t jumpLevel, bool canJump)
    : Rating(Clamp01((serve - 0.5f) * 2.0f)),
      JumpLevel(Clamp01(static_cast<float>(jumpLevel - 4) / 5.0f)),
      _tuning(&tuning) {
    HardFrom = Lerp(tuning.UserServeLowHardPower, tuning.UserServeHardPower, Rating);
    OutAbove = tuning.UserPowerOutAbove;
    PerfectFrom = tuning.UserPowerOutAbove - tuning.UserServePerfectWidth;
    JumpFrom = canJump ? Lerp(tuning.UserJumpServeFromLow, tuning.UserJumpServeFromHigh, JumpLevel) : Infinity;
}

float UserServeBar::Pressure(float power, bool jump) const {
    if (Perfect(power)) return 1.0f;
    const float start = jump ? JumpFrom : HardFrom;
    if (power <= start) return 0.0f;
    // With a start of 0.6 and a perfect zone from 0.9, a power of 0.75 earns half of the ramp's
    // top. Perfect serves skip the ramp and get the full 1.
    return _tuning->UserServeRampTop * Clamp01((power - start) / std::max(0.001f, PerfectFrom - start));
}

float UserServeBar::ReadDelay(float pressure, bool jump) const {
    const GameplayTuning& t = *_tuning;
    const float full = jump ? Lerp(t.UserJumpServePerfectReadLow, t.UserJumpServePerfectReadHigh, JumpLevel)
                            : Lerp(t.UserServePerfectReadLow, t.UserServePerfectReadHigh, Rating);
    return full * pressure + (pressure >= 1.0f ? t.UserServePerfectExtraRead : 0.0f);
}

// A jump serve costs the pass nothing until the pressure reaches 1, and then just the extra
// penalty.
float UserServeBar::PassPenalty(float pressure, bool jump) const {
    const GameplayTuning& t = *_tuning;
    const float full = jump ? 0.0f : Lerp(t.UserServePerfectPenaltyLow, t.UserServePerfectPenaltyHigh, Rating);
    return full * pressure + (pressure >= 1.0f ? t.UserServePerfectExtraPenalty : 0.0f);
}

float UserServeBar::Clearance(float power, bool jump) const {
    const GameplayTuning& t = *_tuning;
    const float perfect = jump ? t.UserJumpServePerfectClearance : t.UserServePerfectClearance;
    // A negative tuning value switches the fixed clearance off; a perfect serve then gets the top
    // room, since its pressure is 1.
    if (Perfect(power) && perfect >= 0.0f) return perfect;

    const float pressure = Pressure(power, jump);
    if (jump) {
        const float start = Lerp(t.UserJumpServeStartRoomLow, t.UserJumpServeStartRoomHigh, JumpLevel);
        const float top = Lerp(t.UserJumpServePerfectRoomLow, t.UserJumpServePerfectRoomHigh, JumpLevel);
        return start + pressure * (top - start);
    }
    if (power < HardFrom) return t.UserServeSoftClearance;
    const float start =
        t.UserServeHardStartClearance >= 0.0f ? t.UserServeHardStartClearance : t.UserServeSoftClearance;
    const float top = Lerp(t.UserServePerfectRoomLow, t.UserServePerfectRoomHigh, Rating);
    return start + pressure * (top - start);
}

// The perfect band hangs on the edge, so slack moves both together and leaves the band's width
// alone. After a poor set the hard zone ignores the rating.
UserSpikeBar::UserSpikeBar(const GameplayTuning& tuning, float attack, std::int32_t cannonLevel, float slack, bool poor)
    : Poor(poor),
      Rating(Clamp01((attack - tuning.UserSpikeRatingFloor) / std::max(0.01f, 1.0f - tuning.UserSpikeRatingFloor))),
      _cannonLevel(cannonLevel),
      _perfectPace(tuning.UserSpikePerfectPace) {
    if (poor) {
        HardFrom = tuning.UserSpikePoorHard;
        OutAbove = tuning.UserSpikePoorEdge + slack;
        PerfectFrom = Infinity;
    } else {
        HardFrom = Lerp(tuning.UserSpikeLowHardPower, tuning.UserSpikeHardPower, Rating);
        OutAbove = tuning.UserPowerOutAbove + slack;
        PerfectFrom = OutAbove - tuning.UserSpikePerfectWidth;
    }
}

// A perfect hit is not required, but a ball beyond the edge never counts.
bool UserSpikeBar::Cannon(float power, float quality) const {
    return quality >= 0.7f && _cannonLevel >= 1 && power >= HardFrom && power <= OutAbove;
}

float UserSpikeBar::DigRamp(float power) const {
    return Clamp01((power - HardFrom) / std::max(0.01f, OutAbove - HardFrom));
}

} // namespace gameplay
