/*
 * Scores how well an athlete takes an incoming ball and launches the ball that leaves the arms or
 * hand. The quality methods return a number from 0.05 to 1, which the caller hands to Pass,
 * PassInto or PancakePop. Those choose a target, scatter and flight time, put them in an Origin,
 * build a plan through Fly and wrap it with Touch. Random draws come from the solver's shared
 * _rng, so adding, dropping or reordering one changes the outcomes that follow it.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "gameplay/physics/ContactSolver.h"

namespace gameplay {

float ContactSolver::ReceiveQuality(float slackSeconds, float incomingSpeed, bool dive, float skill) {
    return ReceiveQualityWithPreparation(slackSeconds, incomingSpeed, dive, skill, _tuning.FullPreparationSlack);
}

// A training factor below 1 helps the user's team: 0.5 s of full preparation slack times 0.8 means
// 0.4 s already counts as fully prepared.
float ContactSolver::ReceiveQuality(TeamSide team, float slackSeconds, float incomingSpeed, bool dive, float skill,
                                    float divePenalty, bool reflexDig) {
    const float slack = reflexDig ? _tuning.DigFullPreparationSlack : _tuning.FullPreparationSlack;
    const float training = team == _userTeam ? _userTraining.ReceptionFactor() : 1.0f;
    return ReceiveQualityWithPreparation(slackSeconds, incomingSpeed, dive, skill, slack * training, divePenalty);
}

float ContactSolver::ReceiveQualityWithPreparation(float slackSeconds, float incomingSpeed, bool dive, float skill,
                                                   float fullPreparationSlack, float divePenalty) {
    const float half = base::Clamp01(skill) * 0.5f;
    // Slack at or above the full amount gives 1.0, while zero or negative slack still leaves 0.6,
    // so a late athlete keeps some control.
    const float preparation = 0.6f + 0.4f * base::Clamp01(slackSeconds / fullPreparationSlack);
    // A ceiling below the floor would cross the bounds in the middle of a rally.
    const float mostPace = std::max(0.0f, (_tuning.DigSpeedCeiling - _tuning.PaceFloor) / _tuning.PaceRange);
    const float pace = base::Clamp((incomingSpeed - _tuning.PaceFloor) / _tuning.PaceRange, 0.0f, mostPace);
    const float noise = _rng.BoundedGaussian(_tuning.ContactNoiseSigma, 2.0f);
    // Skill raises the base and also softens the loss to pace. With skill 0.8, half is 0.4: full
    // preparation and pace 0.5 give 0.9 - 0.7 * 0.5 = 0.55 before noise, and no slack gives 0.54 -
    // 0.35 = 0.19.
    float quality = (half + 0.5f) * preparation - (1.1f - half) * pace + noise;
    // A negative divePenalty selects the tuned one, so zero is a real value that makes the dive
    // free.
    if (dive) quality -= divePenalty < 0.0f ? _tuning.DivePenalty : divePenalty;
    return base::Clamp(quality, 0.05f, 1.0f);
}

// Quality below the overpass threshold makes a shank, which scatters by its own maximum and skips
// the net limit. Only a shank of kind Receive can also fly off the arms or rebound faster.
ContactResolution ContactSolver::Pass(TeamSide team, AthleteId athlete, Vec3 ballPosition, Vec3 incomingVelocity,
                                      float quality, ContactKind kind, float simTime, bool shankFliesOff) {
    const bool shank = quality < _tuning.OverpassQualityThreshold;
    const bool badReception = shank && kind == ContactKind::Receive;
    const Vec3 setterSpot =
        TeamSpace::ToWorld(team, _tuning.SetterSpotU, _tuning.SetterSpotV, _tuning.SetterContactHeight);
    // Error starts at zero and is filled in once the placement is known, because OffTheNet may
    // change it.
    Origin origin{simTime, kind, setterSpot, team, athlete, quality, Vec3::Zero};
    if (badReception && shankFliesOff) return ShankOffTheArms(origin, ballPosition);

    const float maxError = shank ? _tuning.ShankMaxError : _tuning.PassMaxError;
    const Vec3 error = _rng.HorizontalOffset((1.0f - quality) * maxError);
    // Only a shank may fly over the net.
    const Placement placement = shank ? Placement{setterSpot + error, error} : OffTheNet(team, setterSpot, error);
    // Worse passes hang longer: quality 0.6 adds 0.1 s to the tuned flight time.
    float time = _tuning.PassFlightTime + (1.0f - quality) * 0.25f;
    if (badReception) time = ShankFlightTime(ballPosition, placement.Target, incomingVelocity.Length(), quality, time);
    origin.Error = placement.Error;
    return Touch(Fly(ballPosition, placement.Target, time, origin), "pass q=" + TwoDecimals(quality));
}

// Sends the ball 1.5 to 3.5 beyond the sideline on the side where it was touched, a U of exactly 0
// counting as the positive side. The spot outside is itself the nominal target, so the recorded
// error stays zero.
ContactResolution ContactSolver::ShankOffTheArms(const Origin& origin, Vec3 ballPosition) {
    const TeamPoint place = TeamSpace::ToLocal(origin.Team, ballPosition);
    const float out = CourtGeometry::HalfWidth + _rng.Range(1.5f, 3.5f);
    // A touch at V 5 comes down between V 4 and 8; the clamp holds touches near the net or far
    // back to 1 to 11.
    const float depth = base::Clamp(place.V + _rng.Range(-1.0f, 3.0f), 1.0f, 11.0f);
    const float time = _rng.Range(0.6f, 0.8f);
    Origin shank = origin;
    shank.Nominal = TeamSpace::ToWorld(origin.Team, place.U < 0.0f ? -out : out, depth, BallRadius);
    return Touch(Fly(ballPosition, shank.Nominal, time, shank),
                 "pass q=" + TwoDecimals(origin.Quality) + " off the arms");
}

// Blends from the normal pass time towards the tuned rebound time as the ball comes in faster and
// the quality gets worse. Both factors must be above zero to change anything.
float ContactSolver::ShankFlightTime(Vec3 ballPosition, Vec3 target, float incomingSpeed, float quality,
                                     float passTime) const {
    const float threshold = _tuning.OverpassQualityThreshold;
    const float fast = base::Clamp01((incomingSpeed - _tuning.PaceFloor) / _tuning.ShankReboundPaceSpan);
    // Reaches 1 at a third of the threshold: with threshold 0.3, quality 0.2 gives 0.5 and quality
    // 0.1 gives 1.
    const float bad = base::Clamp01((threshold - quality) / (threshold * 2.0f / 3.0f));
    const float rebound = passTime + fast * bad * (_tuning.ShankReboundFlight - passTime);
    // A quick, flat rebound could hit the net, so it is slowed until it clears by 0.05, but never
    // beyond the normal pass time.
    return SoftenUntilNetClears(ballPosition, target, rebound, passTime, 0.05f);
}

// Pulls a target with V below the minimum depth back to that depth, keeping its U and height. The
// error is then measured again from nominal, so that nominal plus error still equals the real
// target.
ContactSolver::Placement ContactSolver::OffTheNet(TeamSide team, Vec3 nominal, Vec3 error) const {
    const Vec3 target = nominal + error;
    const TeamPoint place = TeamSpace::ToLocal(team, target);
    if (place.V >= _tuning.PassMinDepthV) return {target, error};
    const Vec3 moved = TeamSpace::ToWorld(team, place.U, _tuning.PassMinDepthV, target.Y);
    return {moved, moved - nominal};
}

// Flies exactly to the given target: quality affects only the flight time and the record, and
// nothing is drawn from _rng.
ContactResolution ContactSolver::PassInto(TeamSide team, AthleteId athlete, Vec3 ballPosition, Vec3 target,
                                          float quality, ContactKind kind, float simTime) {
    const float time = _tuning.PassFlightTime + (1.0f - quality) * 0.25f;
    const Origin origin{simTime, kind, target, team, athlete, quality, Vec3::Zero};
    return Touch(Fly(ballPosition, target, time, origin), "pass into the cart q=" + TwoDecimals(quality));
}

ContactResolution ContactSolver::PancakePop(TeamSide team, AthleteId athlete, Vec3 ballPosition, Vec3 incomingVelocity,
                                            float quality, ContactKind kind, float simTime) {
    const Vec3 level = incomingVelocity.Horizontal();
    // A ball dropping almost straight down has no usable heading, so it gets no carry and pops up
    // where it was touched, apart from scatter.
    const Vec3 direction = level.Length() > 0.01f ? level.Normalized() : Vec3::Zero;
    const Vec3 error = _rng.HorizontalOffset((1.0f - quality) * _tuning.PancakeScatter);
    const float carry = _tuning.PancakeCarry + (1.0f - quality) * _tuning.PancakeCarryLoose;
    const Vec3 carried = (ballPosition + direction * carry).WithY(_tuning.PancakePopHeight);
    // The nominal point here is the carried spot rather than the setter's, so the recorded error
    // covers only scatter and the shift away from the net.
    const auto [target, offset] = OffTheNet(team, carried, error);
    const Origin origin{simTime, kind, carried, team, athlete, quality, offset};
    return Touch(Fly(ballPosition, target, _tuning.PancakePopFlight, origin), "pancake q=" + TwoDecimals(quality));
}

} // namespace gameplay
