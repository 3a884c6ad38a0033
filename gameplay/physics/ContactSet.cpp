/*
 * Rates a set, gives the point where a hitter meets the ball in each lane, and launches the ball
 * towards such a point. Set takes the quality and the lane contact point in its stroke, so both
 * must be worked out before it is called. Quality then drives the scatter and the spin, while the
 * Quick and Fast flags choose the flight time.
 */
#include "base/Errors.h"
#include "base/Numbers.h"
#include "gameplay/physics/ContactSolver.h"

namespace gameplay {

float ContactSolver::SetQuality(float passQuality, float settingSkill, bool emergency) {
    const float noise = _rng.BoundedGaussian(_tuning.ContactNoiseSigma, 2.0f);
    // The weights add up to 1. A 0.8 pass with skill 0.6 gives 0.24 + 0.21 + 0.35 = 0.80 before
    // noise, and an emergency lowers that to 0.56.
    float quality = 0.3f * passQuality + 0.35f * settingSkill + 0.35f + noise;
    if (emergency) quality *= 0.7f;
    return base::Clamp(quality, 0.05f, 1.0f);
}

// Quick matters only in the middle lane. A value outside the three lanes throws.
Vec3 ContactSolver::LaneContactPoint(TeamSide team, Lane lane, bool quick, float hitterReach) const {
    const auto at = [&](float u) { return TeamSpace::ToWorld(team, u, _tuning.AttackContactV, hitterReach - 0.02f); };
    switch (lane) {
        case Lane::Left:
            return at(-_tuning.LaneOutsideU);
        case Lane::Middle:
            return at(quick ? _tuning.QuickLaneU : 0.0f);
        case Lane::Right:
            return at(_tuning.LaneOutsideU);
    }
    throw base::ArgumentOutOfRangeError("lane");
}

ContactResolution ContactSolver::Set(const SetStroke& set) {
    const float off = 1.0f - set.Quality;
    // Quality 0.8 scatters on a fifth of SetMaxError, and a quick set on 0.14 of it.
    Vec3 error = PlacementError(set.Team, UserFavour::Sets, (set.Quick ? 0.7f : 1.0f) * off * _tuning.SetMaxError);
    // Zero or less means no limit. The limit shortens the error but keeps its direction.
    if (set.MaxError > 0.0f) error = Shortened(error, set.MaxError);

    const float tempo = set.Quick  ? _tuning.QuickSetFlightTime
                        : set.Fast ? _tuning.FastSetFlightTime
                                   : _tuning.HighSetFlightTime;
    const Origin origin{set.SimTime,
                        set.Emergency ? ContactKind::EmergencySet : ContactKind::Set,
                        set.LaneContactPoint,
                        set.Team,
                        set.Setter,
                        set.Quality,
                        error};
    // A poor set leaves the hands with a little spin.
    const BallSpin spin{.Top = 9.0f * off * off};
    // An override replaces the tempo but not the label, which still follows the flags. The flight
    // is not checked against the net.
    return Touch(Fly(set.BallPosition, set.LaneContactPoint + error, set.FlightOverride.value_or(tempo), origin, spin),
                 set.Quick  ? "quick set"
                 : set.Fast ? "fast set"
                            : "high set");
}

} // namespace gameplay
