/*
 * Lays a coloured cross on the opponents' court where the user's drag is aiming. The constructor
 * builds it hidden, from two bars under one node; Sync then decides whether it shows and, if so,
 * works out place, size and colour afresh from the current swipe. Nothing of the aim is kept
 * between calls.
 */
#include "presentation/hud/court/AimMarker.h"

#include "engine/render/Renderer.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/input/Swipe.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

namespace {

using engine::Color;
using gameplay::ServeKind;

constexpr Color Plain{1.0f, 1.0f, 1.0f, 0.7f};
constexpr Color HardServe{1.0f, 0.8f, 0.35f, 0.6f};
constexpr Color JumpServe{1.0f, 0.45f, 0.35f, 0.55f};
// Metres.
constexpr float CrossSpan = 0.9f;
constexpr float Thickness = 0.012f;
constexpr float CrossHeight = 0.01f;
/// As a share of the cross's span.
constexpr float BarWidth = 0.045f;

struct CrossLooks {
    CourtAim Aim;
    float Span;
    Color Ink;
};

// Takes place and size from the match, so the cross shows the aim the match makes of the swipe and
// not the raw one.
CrossLooks ServeLooks(const HudState& state, const Swipe& swipe) {
    const gameplay::MatchSimulation& match = state.Match;
    const float power = swipe.Drag.Power;
    const auto aim = match.ServeAim(state.User, swipe.Aim.U, swipe.Aim.V);
    const bool jumps = match.ServeJumps(state.User, power, ServeKind::Auto);
    // The span is the full width of the error circle: a radius of 0.6 gives a cross 1.2 wide. The
    // jump is tested first, so a jump serve that is also hard gets the jump colour.
    return {{aim.U, aim.V},
            2.0f * match.ServeErrorRadiusFor(state.User, power, ServeKind::Auto),
            jumps                                ? JumpServe
            : power >= state.ServeBar().HardFrom ? HardServe
                                                 : Plain};
}

} // namespace

AimMarker::AimMarker(engine::Node& parent)
    : _cross(engine::Node::Create("AimMarker", &parent)), _material(CourtMaterials::MakeMaterial(Plain, true)) {
    // One bar along each axis, with sizes relative to the node. Scaled by a span of 0.9, a bar is
    // 0.9 long and about 0.04 wide, so the arms thicken as the cross grows.
    for (const engine::Vec3 size : {engine::Vec3{1.0f, 1.0f, BarWidth}, engine::Vec3{BarWidth, 1.0f, 1.0f}}) {
        engine::Node& bar = engine::Node::Create("Aim target bar", _cross.Get());
        bar.SetLocalScale(size);
        // Both bars share the material, so one colour change in Sync tints the whole cross.
        bar.Add<engine::MeshRenderer>(engine::Mesh::Cube(), _material).Shadows = engine::ShadowMode::Off;
    }
    _cross->SetActive(false);
}

AimMarker::~AimMarker() {
    // The node hangs in the parent's tree, so it must be removed explicitly.
    if (_cross) _cross->Destroy();
}

void AimMarker::Sync(const HudState& state) {
    const bool aims = (state.Dragging(GestureKind::Aim) || state.Dragging(GestureKind::FirstBall)) &&
                      !state.CurrentAimOpportunity().IsNone();
    // Rings show a serve better.
    const bool shows = aims && !(state.Serve && state.Runner.Markers());
    if (_cross->IsActiveSelf() != shows) _cross->SetActive(shows);
    // Past this point there is a drag for the swipe to be read from.
    if (!shows) return;

    const Swipe swipe(state);
    const CrossLooks looks = state.Serve ? ServeLooks(state, swipe) : CrossLooks{swipe.Aim, CrossSpan, Plain};
    _cross->SetPosition(gameplay::TeamSpace::OpponentCourtToWorld(state.User, looks.Aim.U, looks.Aim.V, CrossHeight));
    _cross->SetLocalScale({looks.Span, Thickness, looks.Span});
    _material->SetColor(looks.Ink);
}

} // namespace presentation
