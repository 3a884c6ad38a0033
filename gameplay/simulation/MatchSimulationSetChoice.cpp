/*
 * Decides which of the offered sets the chosen hitter can really reach in the tempo asked for.
 * Combinations are tried first where they are enabled; otherwise the quickest set of the same call
 * that he can make is taken, then a fast one with a longer flight, then the high one. All of these
 * compare his run-up and jump with the time until the attack, which is counted from the planned
 * contact, so the set must already be planned.
 */
#include <algorithm>

#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/Best.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// The same hitter in the same lane, in whatever tempo.
bool SameCall(const PlayOption& a, const PlayOption& b) { return a.Hitter == b.Hitter && a.Lane == b.Lane; }

/// Where the hitter has to be to strike that set.
Vec3 StrikingPlace(const Athlete& hitter, const PlayOption& set, const GameplayTuning& tuning) {
    const Vec3 point = PlayPlanner::ContactPoint(set, tuning, hitter.Side(), hitter.Attributes().AttackReach());
    return hitter.CreateAirContactFrame(point, AthleteActionKind::Spike).RootTarget();
}

} // namespace

PlayOption MatchSimulation::ReachableSet(TeamSide side, const PlayOption& chosen, std::span<const PlayOption> options,
                                         SetTempo tempo) {
    std::optional<PlayOption> set;
    if (Tuning().CombinationRoutes) set = ChosenCombination(side, chosen, options, tempo);
    // SetInTempo always gives a set, which is why the result can be read below without a test.
    if (!set) set = SetInTempo(side, chosen, options, tempo);
    if (set->Combination())
        Cue(side, set->Template == PlayTemplateKind::CrossX ? labels::TheXDecoyQuick : labels::TandemDecoyQuick);
    return *set;
}

PlayOption MatchSimulation::SetInTempo(TeamSide side, const PlayOption& chosen, std::span<const PlayOption> options,
                                       SetTempo tempo) {
    const Athlete& hitter = Team(side).Get(chosen.Hitter);
    // Starts as the chosen set, which stands if no slower version of the call is on offer.
    const PlayOption* high = &chosen;
    bool fastOffered = false;
    Best<const PlayOption*> quickest;
    for (const PlayOption& option : options) {
        if (!SameCall(option, chosen)) continue;
        if (!option.IsFast()) high = &option;
        fastOffered = fastOffered || (option.IsFast() && !option.Combination());
        const AirContactFrame frame = hitter.CreateAirContactFrame(AttackPoint(side, option), AthleteActionKind::Spike);
        // Fast sets need time to spare, as a hitter who is only just in time would meet the ball
        // late.
        const float margin = option.IsFast() ? Tuning().FastCallMargin : 0.0f;
        // The flight time is negated so that the shortest ranks highest: 0.4 s scores -0.4 and
        // beats 1.1 s at -1.1.
        if (CanAttackFrom(hitter, hitter.AttackPlant(frame), SecondsToAttack(option), margin))
            quickest.Offer(-option.FlightTime(Tuning()), &option);
    }

    PlayOption set = *high;
    if (tempo != SetTempo::High) {
        if (quickest)
            set = **quickest;
        else if (const std::optional<PlayOption> stretched = StretchedFastBall(side, chosen, options))
            set = *stretched;
    }
    if (Tuning().FastBallRoutes) {
        if (set.IsFast())
            Cue(side, set.IsQuick() ? labels::QuickSet : labels::FastSet);
        else if (fastOffered && tempo != SetTempo::High)
            Cue(side, labels::HighSetHitterLate);
    }
    return set;
}

std::optional<PlayOption> MatchSimulation::ChosenCombination(TeamSide side, const PlayOption& chosen,
                                                             std::span<const PlayOption> options,
                                                             SetTempo tempo) const {
    // A combination picked outright is checked whatever the tempo; the tempo only governs swapping
    // a plain call for one.
    if (chosen.Combination()) return CheckedCombination(side, chosen, options);
    std::optional<PlayOption> found;
    if (tempo == SetTempo::High) return found;
    // Only the hitter has to match, so the lane may change. If several fit, the last one offered
    // wins.
    for (const PlayOption& option : options)
        if (option.Combination() && option.Hitter == chosen.Hitter && CanStillPlant(side, option)) found = option;
    return found;
}

PlayOption MatchSimulation::CheckedCombination(TeamSide side, const PlayOption& combination,
                                               std::span<const PlayOption> options) const {
    if (CanStillPlant(side, combination)) return combination;
    const PlayOption* slow = nullptr;
    Best<const PlayOption*> quickest;
    for (const PlayOption& option : options) {
        // The replacement keeps the hitter but may use another lane.
        if (option.Hitter != combination.Hitter || option.Combination() ||
            option.Template == PlayTemplateKind::FreeBall)
            continue;
        if (!option.IsFast()) slow = &option;
        if (CanStillPlant(side, option)) quickest.Offer(-option.FlightTime(Tuning()), &option);
    }
    if (quickest) return **quickest;
    // With nothing in reach, a slow set gives him the most time; without one the combination
    // stands after all.
    return slow ? *slow : combination;
}

std::optional<PlayOption> MatchSimulation::StretchedFastBall(TeamSide side, const PlayOption& chosen,
                                                             std::span<const PlayOption> options) const {
    if (Tuning().FastSetStretch <= 0.0f) return std::nullopt;
    const Athlete& hitter = Team(side).Get(chosen.Hitter);
    const float toSet = _ball.PlannedContact->SimTime - _clock.SimTime();
    Best<const PlayOption*> soonest;
    for (const PlayOption& option : options) {
        if (!SameCall(option, chosen) || !option.IsFast() || option.Combination()) continue;
        const Vec3 place = StrikingPlace(hitter, option, Tuning());
        // The run must end at takeoff, so the time from takeoff to contact is added to it.
        const float running = hitter.TimeToApproach(place) + SpikeProfile().Contact - SpikeProfile().Takeoff;
        const float starting = hitter.GroundActionDelay() + SpikeProfile().GameplayContactLead;
        // What the flight itself must last. With 1.2 s to run, 0.6 s to start, 0.7 s until the set
        // and a margin of 0.05 s, it is 1.2 - 0.7 + 0.05 = 0.55 s. A set of 0.45 s with 0.15 s of
        // stretch may last 0.60 s, so it qualifies.
        const float needed = std::max(running, starting) - toSet + Tuning().FastCallMargin;
        if (needed <= option.FlightTime(Tuning()) + Tuning().FastSetStretch) soonest.Offer(-needed, &option);
    }
    if (!soonest) return std::nullopt;
    PlayOption stretched = **soonest;
    // The score is the negated need, so this turns it back into seconds. The flight is only ever
    // lengthened, not cut below its usual time.
    stretched.Flight = std::max(-soonest.Score(), stretched.FlightTime(Tuning()));
    return stretched;
}

bool MatchSimulation::CanStillPlant(TeamSide side, const PlayOption& option) const {
    // SecondsToAttack reads the planned contact without a test of its own, so this has to come
    // first.
    if (!_ball.PlannedContact) return false;
    const Athlete& hitter = Team(side).Get(option.Hitter);
    return CanAttackFrom(hitter, StrikingPlace(hitter, option, Tuning()), SecondsToAttack(option), 0.0f);
}

bool MatchSimulation::CanAttackFrom(const Athlete& hitter, Vec3 plant, float seconds, float margin) {
    // He must both arrive before takeoff and have time to start the motion, even if he already
    // stands there. With 1.0 s left and 0.25 s from takeoff to contact, a run of 0.7 s fits, but
    // not with a margin of 0.1 s.
    return margin + hitter.TimeToApproach(plant) <= seconds - (SpikeProfile().Contact - SpikeProfile().Takeoff) &&
           margin + hitter.GroundActionDelay() + SpikeProfile().GameplayContactLead <= seconds;
}

float MatchSimulation::SecondsToAttack(const PlayOption& set) const {
    return _ball.PlannedContact->SimTime - _clock.SimTime() + set.FlightTime(Tuning());
}

} // namespace gameplay
