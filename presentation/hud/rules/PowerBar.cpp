/*
 * Builds the scale of powers for the user's next serve or spike from the match's tuning, and
 * converts between power, holding time, swipe length and place on the bar. `OfServe` and `OfSpike`
 * fill the limits; the other methods only read them, so a bar is a snapshot that must be built
 * again when the match changes. `BandOf` and `Zones` describe the same limits, one for a single
 * power and one for drawing, and have to change together. `ServePower` relates a serve's power to
 * its depth and estimates its chance to land in.
 */
#include "presentation/hud/rules/PowerBar.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace presentation {

using base::Clamp01;
using gameplay::GameplayTuning;
using gameplay::MatchSimulation;

namespace {

// Above 1, so a hold starts slowly: after half its time it has come 0.5 to the power of 1.6, about
// 33% of the way.
constexpr float HoldEase = 1.6f;
constexpr float ServeHoldMaxPower = 1.05f;

// Gesture units.
constexpr float SwipeNetLength = 0.035f;
constexpr float SwipeFullLength = 1.0f;
// From 1 to 1.5 units a swipe gains nothing more, which leaves a margin before it counts as too
// long.
constexpr float SwipeOutStart = 1.5f;
constexpr float SwipeOutLength = 1.8f;
constexpr float SwipeLeastPower = 0.62f;
/// Keeps a power clear of a limit.
constexpr float Hair = 0.005f;

// Slack widens the playable stretch at both ends, lowering the net limit and raising the edge.
PowerBar Plain(const GameplayTuning& tuning, float slack) {
    PowerBar bar;
    bar.CanMiss = tuning.UserPowerMisses;
    bar.NetBelow = tuning.UserPowerNetBelow - slack;
    bar.Edge = (bar.CanMiss ? tuning.UserPowerOutAbove : PowerBar::MaxPower) + slack;
    return bar;
}

// `HoldPower` and `PlaceOf` must hand `Room` the same scale, or a held chip would not match the
// drawn bar.
gameplay::UserBarRoom::Scale ScaleOf(const PowerBar& bar) {
    return {PowerBar::TapPower, bar.HardFrom, bar.Edge, bar.End, bar.PerfectFrom, bar.PerfectPart};
}

} // namespace

PowerBar PowerBar::OfServe(const MatchSimulation& match) {
    const GameplayTuning& tuning = match.Tuning();
    const gameplay::TeamSide user = match.Config().UserTeam;
    const gameplay::LineupController& lineup = match.UserTeam().Lineup();
    PowerBar bar = Plain(tuning, 0.0f);
    bar.End = ServeHoldMaxPower;
    if (tuning.UserServePowerPace) bar.HardFrom = tuning.UserServeHardPower;
    // What follows depends on who serves; without a server the bar keeps the general limits, and
    // neither a jump nor a perfect stretch.
    if (!lineup.HasServer()) return bar;

    if (match.Config().ServeRisk && match.CanJumpServe(user)) bar.JumpFrom = match.JumpServeFrom(user);
    if (tuning.UserServePowerPace && tuning.UserServeLevels) {
        const gameplay::UserServeBar levels = match.UserServeBarFor(user);
        bar.HardFrom = levels.HardFrom;
        bar.PerfectFrom = levels.PerfectFrom;
        if (bar.CanMiss) bar.Room = match.UserBarRoomFor(lineup.ServerId());
    }
    return bar;
}

PowerBar PowerBar::OfSpike(const MatchSimulation& match, std::optional<gameplay::AthleteId> hitter) {
    const float set = match.SpikeLayoutQuality(match.Config().UserTeam);
    const float slack = hitter ? match.UserPowerSlack(*hitter) : 0.0f;
    PowerBar bar = Plain(match.Tuning(), slack);
    bar.IsSpike = true;
    // Measured from the plain edge with its slack; the hitter's own edge, set below, does not move
    // it.
    bar.End = bar.Edge + 0.05f;
    bar.HardFrom = match.Tuning().UserSpikePowerRisk ? match.UserSpikeHardFrom(set) : 0.85f;
    if (!hitter) return bar;

    bar.Edge = match.UserSpikeOutAbove(*hitter, set);
    if (match.UserSpikeLevelsOn()) {
        const gameplay::UserSpikeBar levels = match.UserSpikeBarFor(*hitter, set, slack);
        bar.HardFrom = levels.HardFrom;
        bar.PerfectFrom = levels.PerfectFrom;
        // With an edge of 1.1, perfect from 1.04, hard from 0.9 and no slack this is 0.06 / 0.2,
        // or 0.3. The tiny minimum prevents a division by zero when the hard stretch has no
        // length.
        bar.PerfectPart = Clamp01((bar.Edge - bar.PerfectFrom) / std::max(1e-4f, bar.Edge - slack - bar.HardFrom));
        if (bar.CanMiss) bar.Room = match.UserBarRoomFor(*hitter);
    }
    return bar;
}

// The order decides where stretches overlap: a power beyond the edge is also above `PerfectFrom`,
// so misses come first, and a perfect jump serve reads as perfect although `Jumps` holds too.
PowerBand PowerBar::BandOf(float power) const {
    if (Misses(power)) return power < NetBelow ? PowerBand::Net : PowerBand::Out;
    if (power >= PerfectFrom) return PowerBand::Perfect;
    if (Jumps(power)) return PowerBand::Jump;
    return power >= HardFrom ? PowerBand::Hard : PowerBand::Safe;
}

// With a net limit of 0.74, hard from 0.9, perfect from 1, an edge of 1.02, an end of 1.05 and no
// jump, the limits are Net 0.74, Safe 0.9, Hard 1, Perfect 1.02 and Out 1.05. Each band comes at
// most once, which fits the list's six places.
PowerBar::ZoneList PowerBar::Zones() const {
    const float inCourt = CanMiss ? Edge : End;
    // `Never` is infinite, so the minimum ends the plain stretch at the court's edge when nothing
    // is perfect.
    const float plain = std::min(PerfectFrom, inCourt);
    ZoneList zones;
    if (CanMiss && NetBelow > TapPower) zones.push_back({NetBelow, PowerBand::Net});
    zones.push_back({HardFrom, PowerBand::Safe});
    zones.push_back({std::min(JumpFrom, plain), PowerBand::Hard});
    if (JumpFrom < plain) zones.push_back({plain, PowerBand::Jump});
    if (plain < inCourt) zones.push_back({inCourt, PowerBand::Perfect});
    if (CanMiss) zones.push_back({End, PowerBand::Out});
    return zones;
}

float PowerBar::HoldPower(float heldShare) const {
    return Room.PowerAt(std::pow(Clamp01(heldShare), HoldEase), ScaleOf(*this));
}

// Undoes `HoldPower` by taking the place on the bar to the inverse exponent.
float PowerBar::HeldShareOf(float power) const { return std::pow(PlaceOf(power), 1.0f / HoldEase); }

float PowerBar::PlaceOf(float power) const { return Room.PositionOf(power, ScaleOf(*this)); }

float PowerBar::SwipePower(float length) const {
    if (!CanMiss) return SwipePowerAt(length, 1.0f);
    const float power = SwipePowerAt(length, std::min(Edge, PerfectFrom - Hair));
    // `Misses` begins strictly above the edge, so an overlong spike is lifted a hair past it. An
    // overlong serve keeps its computed power.
    return IsSpike && length > SwipeOutStart ? std::max(power, Edge + Hair) : power;
}

// `inEdge` caps only swipes up to 1.5 units; longer ones start from 1 and grow. Halfway between
// the net and full lengths the power is 0.62 + 0.38 / 2 = 0.81.
float PowerBar::SwipePowerAt(float length, float inEdge) {
    if (length > SwipeOutStart) return 1.0f + 0.2f * base::Share(length, SwipeOutStart, SwipeOutLength);
    return std::min(SwipeLeastPower + (1.0f - SwipeLeastPower) * base::Share(length, SwipeNetLength, SwipeFullLength),
                    inEdge);
}

float PowerBar::SwipeLengthOf(float power) {
    return SwipeNetLength + (SwipeFullLength - SwipeNetLength) * base::Share(power, SwipeLeastPower, 1.0f);
}

float ServePower::Depth(float power) {
    return ShortServeDepth + (DeepServeDepth - ShortServeDepth) * base::Share(power, PowerBar::TapPower, 1.0f);
}

// The inverse of `Depth`: a power of 0.85 reaches 6.2 metres, and 6.2 metres gives 0.85 back.
float ServePower::Reaching(float depth) {
    return PowerBar::TapPower + (1.0f - PowerBar::TapPower) * base::Share(depth, ShortServeDepth, DeepServeDepth);
}

// Counts how many of 512 fixed points in the scatter circle around the aim lie in the court, so
// the same input gives the same share: 384 inside make 0.75. `jump` is taken as given, not derived
// from the power.
float ServePower::InChance(const MatchSimulation& match, float u, float v, float power, bool jump) {
    constexpr int Rings = 16, Spokes = 32;
    if (PowerBar::OfServe(match).Misses(power) || !match.UserTeam().Lineup().HasServer()) return 0.0f;

    const gameplay::TeamSide user = match.Config().UserTeam;
    const auto aim = match.ServeAim(user, u, v);
    const float scatter =
        match.ServeErrorRadiusFor(user, power, jump ? gameplay::ServeKind::Jump : gameplay::ServeKind::Standing);
    int inside = 0;
    for (int ring = 0; ring < Rings; ++ring)
        for (int spoke = 0; spoke < Spokes; ++spoke) {
            // The root gives every ring the same area, so that each point weighs the same; evenly
            // spaced radii would crowd the middle and overrate the chance.
            const float radius = scatter * std::sqrt((static_cast<float>(ring) + 0.5f) / Rings);
            const float angle = 2.0f * std::numbers::pi_v<float> * (static_cast<float>(spoke) + 0.5f) / Spokes;
            const float across = aim.U + radius * std::cos(angle), deep = aim.V + radius * std::sin(angle);
            if (std::abs(across) <= 4.605f && deep >= 0.0f && deep <= 9.105f) ++inside;
        }
    return static_cast<float>(inside) / (Rings * Spokes);
}

} // namespace presentation
