/*
 * Draws the rings that show on the court floor where the user's serve would land. What is drawn
 * depends on the input: the route of a running gesture, the target of a held chip, or one faint
 * ring for each chip. OnFloor turns an aim in court coordinates into a world point, and TargetRing
 * takes its radius from the scatter that the match reports.
 */
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/input/ServeControls.h"
#include "presentation/hud/input/Swipe.h"
#include "presentation/hud/panels/PowerGauge.h"

namespace presentation {

using engine::Color;
using engine::Vec3;
using gameplay::ServeKind;

namespace {

constexpr Color RingServeTarget{1.0f, 1.0f, 1.0f, 0.75f};
constexpr int RouteSteps = 10;

Vec3 OnFloor(const HudState& state, CourtAim aim) {
    const auto inCourt = state.Match.ServeAim(state.User, aim.U, aim.V);
    return gameplay::TeamSpace::OpponentCourtToWorld(state.User, inCourt.U, inCourt.V);
}

/// As wide as the serve scatters.
CourtRing TargetRing(const HudState& state, CourtAim aim, float power, ServeKind kind, Color color) {
    const bool hasServer = state.Match.UserTeam().Lineup().HasServer();
    // Without a server there is no scatter to ask for. The radius then falls to 0.4, which is also
    // the least size of a ring for an accurate serve.
    const float scatter = hasServer ? state.Match.ServeErrorRadiusFor(state.User, power, kind) : 0.0f;
    return {OnFloor(state, aim), std::max(scatter, 0.4f), 0.08f, color, 0.25f};
}

void RingSwipe(const HudState& state, CourtMarkers& markers) {
    const Swipe swipe(state);
    if (!swipe.Drag.CanCommit) return;
    // Scatter is asked for at a power of at most 1, while the colour still follows the uncapped
    // power.
    const CourtRing target =
        TargetRing(state, swipe.Aim, std::min(swipe.Power, 1.0f), ServeKind::Auto, swipe.RouteColour());
    const Vec3 server = state.Drag->ServeFrame.ServerWorld;
    // Small rings at one to nine tenths of the way. Step 0 would lie on the server, and step 10 is
    // the target ring drawn last.
    for (int step = 1; swipe.ThroughPicture && step < RouteSteps; ++step) {
        const Vec3 at = server + (target.Center - server) * (static_cast<float>(step) / RouteSteps);
        markers.Ring({at, 0.1f, 0.05f, target.Color, 0.9f});
    }
    markers.Ring(target);
}

} // namespace

void ServeControls::SyncServeMarkers(CourtMarkers& markers) const {
    // A gesture goes before a hold, so a finger that has slid off its chip shows only the swipe.
    if (_state.Drag) return RingSwipe(_state, markers);
    if (!HudState::ChipsAllowed()) return;
    if (_state.ServeHold) {
        const Serve serve = HeldServe();
        const Color ink = PowerGauge::BandColor(_state.ServeBar().BandOf(serve.Power));
        return markers.Ring(TargetRing(_state, serve.Aim, serve.Power, serve.Kind, ink));
    }
    for (const Chip& chip : Chips)
        markers.Ring({OnFloor(_state, {chip.U, ServePower::ShortServeDepth}), 0.5f, 0.05f, RingServeTarget, 0.12f});
}

} // namespace presentation
