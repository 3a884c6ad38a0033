/*
 * Reads from the match where the rivals' passers stand and what a tap would be worth at a given
 * moment. Places are in the user's own court space, so they compare directly with the aim of a
 * swipe. Passers feeds Seams, and Seams feeds AimInSeam, while the two phase functions hand the
 * match's timing limits to the ring rules. Nothing is stored, so each call reads the match as it
 * stands.
 */
#include "presentation/hud/court/CourtReading.h"

#include <algorithm>
#include <cmath>

#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/input/Swipe.h"

namespace presentation {

namespace {

/// Metres beyond the net; a shorter serve falls in front of the passers.
constexpr float NearestSeam = 4.0f;

} // namespace

// Takes whoever occupies positions 5, 6 and 1 of the rotation now.
std::array<float, 3> CourtReading::Passers(const HudState& state) {
    const gameplay::TeamState& rival = state.Match.Team(Opponent(state.User));
    const auto across = [&](int position) {
        const gameplay::Athlete& passer = rival.Get(rival.Lineup().OccupantAtPosition(position));
        return gameplay::TeamSpace::ToLocal(state.User, passer.Position()).U;
    };
    std::array passers{across(5), across(6), across(1)};
    // Players may have crossed over, so position alone does not give the order. Seams relies on
    // left to right.
    std::ranges::sort(passers);
    return passers;
}

std::array<float, 2> CourtReading::Seams(const HudState& state) {
    const auto [left, middle, right] = Passers(state);
    // Passers at -3, 0.5 and 3 give seams at -1.25 and 1.75.
    return {0.5f * (left + middle), 0.5f * (middle + right)};
}

bool CourtReading::AimInSeam(const HudState& state, const Swipe& swipe) {
    // The tuned width spans the whole seam, so an aim may miss its middle by half of that to
    // either side; exactly half still counts.
    const float reach = 0.5f * state.Match.Tuning().SeamWidthMetres;
    return swipe.Drag.CanCommit && swipe.Aim.V >= NearestSeam &&
           std::ranges::any_of(Seams(state), [&](float seam) { return std::abs(seam - swipe.Aim.U) <= reach; });
}

PassRingPhase CourtReading::PassPhase(const HudState& state, float remaining) {
    const gameplay::MatchSimulation& match = state.Match;
    const float lateRoom = match.LatePassRoom(state.User);
    // With a reaction order, the phase depends on the match's orange start instead of the
    // reception window and the perfect zone.
    if (match.PassReactionOrder(state.User))
        return PassRing::ReactionPhase(remaining, match.OrangePassStart(state.User), lateRoom);
    return PassRing::Phase(remaining, match.ReceptionWindow(), match.PerfectPassZone(state.User), lateRoom,
                           match.ReceptionSettled(state.User));
}

PassRingPhase CourtReading::SpikePhase(const HudState& state, float remaining) {
    const gameplay::MatchSimulation& match = state.Match;
    // The late room is the one that passes use too.
    return TimingRing::Phase(remaining, match.AttackWindow(), match.LatePassRoom(state.User));
}

} // namespace presentation
