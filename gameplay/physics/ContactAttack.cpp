/*
 * Works out what an attacking stroke does to the ball: where it is meant to land, how far it
 * strays, how long it flies and with what spin. Attack fits the aim into the court and passes it
 * to Tip or Spike. Spike settles the scatter first, then lets the power or a random fault spoil
 * the stroke, and ends in SpikeTo or SpikeIntoNet. SetterTip is a separate way in with limits of
 * its own. The helpers at the end place the power edges, which move with the slack and with
 * layoutQuality.
 */
#include <algorithm>

#include "base/Errors.h"
#include "base/Numbers.h"
#include "gameplay/physics/ContactSolver.h"

namespace gameplay {

namespace {

// Seconds. Close to the net, distance over speed would give too little: 1.8 m at 18 m/s is 0.1 s
// and becomes 0.18 s.
constexpr float ShortestSpike = 0.18f;
// Seconds; how far PreviewSpike lets a spike be slowed, unless its straight flight already takes
// longer.
constexpr float SlowestSpike = 0.9f;
/// The highest tip that the player can ask for by aiming close behind the net.
constexpr float SlowestTip = 1.5f;

/// A weak swing still has this share of a full one.
float SwingPower(float power) { return base::Clamp(power, 0.55f, 1.0f); }

} // namespace

ContactResolution ContactSolver::Attack(const AttackStroke& attack) {
    // A negative spike margin means that spikes use the general UserAimMargin. Other teams get a
    // margin of 0.
    const float usersMargin = _tuning.UserSpikeAimMargin < 0.0f ? _tuning.UserAimMargin : _tuning.UserSpikeAimMargin;
    const Aim aim = IntoCourt({attack.TargetU, attack.TargetV}, attack.Team == _userTeam ? usersMargin : 0.0f, 0.3f);
    switch (attack.Kind) {
        case ShotKind::Spike:
            return Spike(attack, aim);
        case ShotKind::Tip:
            return Tip(attack, aim);
    }
    throw base::ArgumentOutOfRangeError("kind");
}

ContactResolution ContactSolver::Tip(const AttackStroke& attack, Aim aim) {
    const Vec3 nominal = LandingPoint(attack.Team, aim);
    const float sigma =
        _tuning.TipPlacementSigmaBase + (1.0f - attack.ExecutionQuality) * _tuning.TipPlacementSigmaError;
    const Vec3 error = PlacementError(attack.Team, UserFavour::Attacks, sigma * PrecisionFactor(attack.Team));
    // Seconds added for distance: none at 3 m, 0.18 at 6 m, and at most 0.3, reached at 8 m.
    // Nearer targets take off up to 0.15.
    const float farther =
        base::Clamp(0.06f * (Vec3::HorizontalDistance(attack.BallPosition, nominal) - 3.0f), -0.15f, 0.3f);
    // Full power leaves the time as it is; the weakest swing divides it by 0.8875, about an eighth
    // longer.
    const float usual = (_tuning.TipFlightTime + farther) / (0.75f + 0.25f * SwingPower(attack.Power));
    // The net check sees the displaced target, as that is where the ball will fly. Without
    // UserPower the usual time stands unchecked.
    const float time = attack.UserPower
                           ? SoftenUntilNetClears(attack.BallPosition, nominal + error, usual, SlowestTip, 0.05f, {})
                           : usual;
    const Origin origin{attack.SimTime, ContactKind::Tip,        nominal, attack.Team,
                        attack.Hitter,  attack.ExecutionQuality, error};
    return Touch(Fly(attack.BallPosition, nominal + error, time, origin),
                 "Tip q=" + TwoDecimals(attack.ExecutionQuality) + " T=" + TwoDecimals(time));
}

ContactResolution ContactSolver::Spike(const AttackStroke& attack, Aim aim) {
    const bool favoured = Favoured(attack.Team, UserFavour::Attacks);
    // The extra risk of hard hitting needs all four conditions. Otherwise hardRamp stays 0 and
    // adds neither scatter nor faults.
    const bool risky = attack.UserPower && _tuning.UserSpikePowerRisk && attack.Team == _userTeam && !favoured;
    const float hardRamp = risky ? UserSpikeHardRamp(attack.Power, attack.PowerSlack, attack.LayoutQuality) : 0.0f;
    const float sigma =
        (_tuning.SpikePlacementSigmaBase + (1.0f - attack.ExecutionQuality) * _tuning.SpikePlacementSigmaError) *
        (1.0f + hardRamp * _tuning.UserSpikeHardScatter);
    const Vec3 error = PlacementError(attack.Team, UserFavour::Attacks, sigma * PrecisionFactor(attack.Team));

    // Negative sends the ball into the net, positive sends it out, and 0 leaves it to the random
    // faults below. UserPowerMiss gives 0 for other teams and favoured strokes; UserSpikePowerMiss
    // has no such test and relies on `risky`.
    const int miss = !attack.UserPower ? 0
                     : risky           ? UserSpikePowerMiss(attack.Power, attack.PowerSlack, attack.LayoutQuality)
                                       : UserPowerMiss(attack.Team, attack.Power, attack.PowerSlack);
    if (miss < 0) return SpikeIntoNet(attack, {aim.U, 0.5f}, "spike too soft: net");
    if (miss > 0) {
        // Moves the target to a depth between 10 and 11; the scatter still comes on top.
        aim.V = 10.0f + _rng.NextFloat();
        ContactResolution out = SpikeTo(attack, aim, error);
        out.DebugReason = "spike too hard: out";
        return out;
    }

    // A favoured spike draws its chance too.
    if (_tuning.SpikeErrorRate > 0.0f && _rng.Chance(SpikeErrorChance(attack, hardRamp)) && !favoured) {
        // One draw splits the faults: 35 % into the net, 45 % long and 20 % wide. A wide ball goes
        // out on the side it was aimed at, with U = 0 counted as positive.
        const float fault = _rng.NextFloat();
        if (fault < 0.35f) return SpikeIntoNet(attack, {aim.U, _rng.Range(0.3f, 0.8f)}, "spike error: net");
        if (fault < 0.8f)
            aim.V = CourtGeometry::HalfLength + _rng.Range(0.4f, 1.5f);
        else
            aim.U = (CourtGeometry::HalfWidth + _rng.Range(0.3f, 1.0f)) * (aim.U < 0.0f ? -1.0f : 1.0f);
    }
    return SpikeTo(attack, aim, error);
}

// Time and spin are worked out for the nominal point; the error shifts just the target of the
// flight. The Origin keeps both apart, so the intended landing point stays known.
ContactResolution ContactSolver::SpikeTo(const AttackStroke& attack, Aim aim, Vec3 error) {
    const Vec3 nominal = LandingPoint(attack.Team, aim);
    const float time = PreviewSpike(attack.BallPosition, nominal, attack.ExecutionQuality, attack.AttackSkill,
                                    attack.Power, attack.SpeedFactor)
                           .FlightSeconds;
    const BallSpin spin =
        SpikeSpin(attack.BallPosition, nominal, attack.ExecutionQuality, attack.AttackSkill, attack.Power);
    const Origin origin{attack.SimTime, ContactKind::Attack,     nominal, attack.Team,
                        attack.Hitter,  attack.ExecutionQuality, error};
    return Touch(Fly(attack.BallPosition, nominal + error, time, origin, spin),
                 "Spike q=" + TwoDecimals(attack.ExecutionQuality) + " T=" + TwoDecimals(time));
}

ContactResolution ContactSolver::SpikeIntoNet(const AttackStroke& attack, Aim aim, const char* debugReason) {
    // Drawing U in to 0.3 of its value keeps the ball near the middle: an aim of 4 becomes 1.2.
    // The time has no net clearance, and the error is zero because the miss is intended.
    const Vec3 target = LandingPoint(attack.Team, {0.3f * aim.U, aim.V});
    const float time = std::max(ShortestSpike, Vec3::Distance(attack.BallPosition, target) / 18.0f);
    const BallSpin spin =
        SpikeSpin(attack.BallPosition, target, attack.ExecutionQuality, attack.AttackSkill, attack.Power);
    const Origin origin{attack.SimTime, ContactKind::Attack,     target,    attack.Team,
                        attack.Hitter,  attack.ExecutionQuality, Vec3::Zero};
    return Touch(Fly(attack.BallPosition, target, time, origin, spin), debugReason);
}

float ContactSolver::SpikeErrorChance(const AttackStroke& attack, float hardRamp) const {
    const float skill = base::Clamp01(attack.AttackSkill);
    const float execution = base::Clamp01(attack.ExecutionQuality);
    const float set = base::Clamp01(attack.SetQuality);
    const float scale = attack.Team == _userTeam ? _tuning.UserSpikeErrorScale : 1.0f;
    // At a rate of 0.1 and a scale of 1, with skill, execution and set all at 0.5, this is 1.0 *
    // 0.1 * 1.3 = 0.13. The hard ramp is added afterwards, and the sum is capped at one half.
    const float chance = (1.4f - 0.8f * skill) * _tuning.SpikeErrorRate * scale *
                         ((1.0f - execution) * 0.8f + 0.6f + (1.0f - set) * 0.6f);
    return base::Clamp(chance + hardRamp * _tuning.UserSpikeHardMiss, 0.0f, 0.5f);
}

ContactSolver::SpikePreview ContactSolver::PreviewSpike(Vec3 start, Vec3 nominalTarget, float quality, float skill,
                                                        float power, float speedFactor) const {
    // Quality and skill are not clamped here, unlike in SpikeSpin. The speed must be above 0, as
    // the distance is divided by it.
    const float speed = (0.82f + 0.18f * quality) * (_tuning.SpikeBaseSpeed + _tuning.SpikeSkillSpeed * skill) *
                        SwingPower(power) * speedFactor;
    const float straight = std::max(ShortestSpike, Vec3::Distance(start, nominalTarget) / speed);
    // The upper limit is never below the straight time, so a spike that needs 1.2 s anyway is
    // passed a limit of 1.2 s, not 0.9 s.
    const float time = SoftenUntilNetClears(start, nominalTarget, straight, std::max(straight, SlowestSpike), 0.05f,
                                            SpikeSpin(start, nominalTarget, quality, skill, power));
    return {time, time > straight + 0.001f};
}

BallSpin ContactSolver::SpikeSpin(Vec3 start, Vec3 target, float quality, float skill, float power) const {
    const float top = _tuning.SpikeTopspin * (0.6f + 0.4f * base::Clamp01(quality)) *
                      (1.0f + 0.3f * (base::Clamp01(skill) - 0.5f)) * SwingPower(power);
    // A spike across the court is cut against its angle.
    const Vec3 way = target - start;
    // Changing ends flips both the sign of Z and that of X, so the same stroke gets the same side
    // spin from either half. A straight spike gets none; one that goes 3 m across and 4 m deep
    // gets 0.6 of the full cut.
    const float side = -(_tuning.SpikeCutSpin * top) * base::Sign(way.Z) * way.Horizontal().Normalized().X;
    return {.Top = top, .Side = side};
}

ContactResolution ContactSolver::SetterTip(TeamSide team, AthleteId setter, Vec3 start, float u, float v, float quality,
                                           float simTime) {
    const Vec3 nominal = LandingPoint(team, {base::Clamp(u, -4.3f, 4.3f), base::Clamp(v, 0.8f, 3.0f)});
    const float time = ChooseFlightTimeClearingNet(start, nominal, 0.9f, 1.5f, 0.15f);
    const float sigma = _tuning.TipPlacementSigmaBase + (1.0f - quality) * _tuning.TipPlacementSigmaError;
    // Taken straight from `_rng` and not through PlacementError, so no UserFavour is passed in. It
    // is added after the flight time was chosen for the nominal point.
    const Vec3 error = _rng.HorizontalOffset(PrecisionFactor(team) * sigma);
    const Origin origin{simTime, ContactKind::Tip, nominal, team, setter, quality, error};
    return Touch(Fly(start, nominal + error, time, origin), "setter tip");
}

int ContactSolver::UserPowerMiss(TeamSide team, float power, float slack) const {
    if (team != _userTeam || Favoured(team, UserFavour::Attacks)) return 0;
    // Slack also raises the upper edge, so more of it makes an overhit less likely.
    return PowerMiss(power, slack, _tuning.UserPowerOutAbove + slack);
}

int ContactSolver::UserSpikePowerMiss(float power, float slack, float layoutQuality) const {
    return PowerMiss(power, slack, UserSpikeOutAbove(slack, layoutQuality));
}

bool ContactSolver::UserSpikePoorSet(float layoutQuality) const {
    // A layoutQuality equal to UserSpikeGoodSet is good enough. With the power risk off no set
    // counts as poor, and the usual edges apply.
    return _tuning.UserSpikePowerRisk && layoutQuality < _tuning.UserSpikeGoodSet;
}

float ContactSolver::UserSpikeOutAbove(float slack, float layoutQuality) const {
    return (UserSpikePoorSet(layoutQuality) ? _tuning.UserSpikePoorEdge : _tuning.UserPowerOutAbove) + slack;
}

float ContactSolver::UserSpikeHardFrom(float layoutQuality) const {
    return UserSpikePoorSet(layoutQuality) ? _tuning.UserSpikePoorHard : _tuning.UserSpikeHardPower;
}

float ContactSolver::UserSpikeHardRamp(float power, float slack, float layoutQuality) const {
    const float from = UserSpikeHardFrom(layoutQuality);
    // Rises from 0 at the hard threshold to 1 at the out edge: from 0.8 to 1.0, a power of 0.9
    // gives 0.5. The minimum of 0.01 prevents a division by zero or a negative span when the edge
    // lies at or below the threshold.
    return base::Clamp01((power - from) / std::max(0.01f, UserSpikeOutAbove(slack, layoutQuality) - from));
}

} // namespace gameplay
