/*
 * Judges how an athlete's body is drawn against where the simulation has it, and puts it back when
 * asked. One check asks whether the body has settled in its place, the other whether it can be
 * seen close to it. The state can also be written out as text, and recovery drops what holds the
 * body elsewhere before it restores position and visibility. An athlete who is away passes both
 * checks and is not touched by recovery.
 */
#include <cmath>

#include "base/Format.h"
#include "engine/render/Renderer.h"
#include "presentation/athletes/AthleteDrawing.h"

namespace presentation {
namespace {

/// Just outside the court.
constexpr float OffCourtX = 4.95f;
constexpr float OffCourtZ = 9.45f;
/// A body in play is never farther from its athlete.
constexpr float MostAstray = 4.0f;

const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }

} // namespace

bool AthletePresenter::CourtPresentationReady() const {
    const Drawing& drawing = *_drawing;
    if (Away()) return true;
    // The limit is squared, so an exit longer than 0.001 still counts as unfinished after the
    // break has stopped running.
    if (drawing.Break.IsRunning() || engine::LengthSquared(drawing.Break.Exit()) > 1e-6f) return false;
    if (_athlete.Action().IsProtected() && !drawing.Exit.HasLeft()) return false;

    const Vec3 body = Owner().LocalPosition();
    // One axis outside is enough off the lineup: X 5.2 with Z 3 is ready, X 4 with Z 3 is not.
    if (!_team.Lineup().IsActive(Id())) return std::abs(body.X) >= OffCourtX || std::abs(body.Z) >= OffCourtZ;
    return engine::LengthSquared((body - _athlete.Position()).Horizontal()) < 1e-4f;
}

bool AthletePresenter::DrawnOnCourt() const {
    if (Away()) return true;
    const Vec3 body = Owner().LocalPosition();
    // The finite test has to come before the distance: a NaN distance compares false with
    // `MostAstray` and would pass.
    if (!Owner().IsActive() || !body.IsFinite() || !(_drawing->ShowsModelled() || _drawing->Rig.IsActive()))
        return false;
    if (Vec3::HorizontalDistance(body, _athlete.Position()) > MostAstray) return false;

    bool seen = false;
    // One forced-off renderer on an active node fails the whole body, however many others are
    // enabled.
    const bool forcedOff = Owner().Visit(engine::Inactive::Skip, [&](const engine::Node& node) {
        const auto* renderer = node.Get<engine::Renderer>();
        if (renderer && renderer->IsEnabled()) seen = true;
        return renderer && renderer->ForcedOff;
    });
    return seen && !forcedOff;
}

std::string AthletePresenter::PresentationState() const {
    const Drawing& drawing = *_drawing;
    const gameplay::AthleteAction& action = _athlete.Action();
    const std::string who =
        base::Format("{0} {1} active {2} drawn {3} sim {4}", Team(), _athlete.Info().Role,
                     TrueOrFalse(_team.Lineup().IsActive(Id())), Owner().LocalPosition(), _athlete.Position());
    return who + base::Format(" social {0} exit {1} rise {2} protected {3} {4} floorExited {5} imported {6} rig {7}",
                              TrueOrFalse(drawing.Break.IsRunning()), drawing.Break.Exit(), drawing.Root.Behind(),
                              TrueOrFalse(action.IsProtected()), action.Kind(), TrueOrFalse(drawing.Exit.HasLeft()),
                              TrueOrFalse(drawing.ShowsModelled()), TrueOrFalse(drawing.Rig.IsActive()));
}

void AthletePresenter::RecoverPresentation() {
    if (Away()) return;
    Drawing& drawing = *_drawing;
    drawing.Root.Clear();
    drawing.Exit.StopWaiting();
    if (drawing.Modelled) drawing.Modelled->Recover();
    const Vec3 position = _athlete.Position();
    if (std::isfinite(position.X) && std::isfinite(position.Z)) Owner().SetLocalPosition(position);
    // Takes the position just set above, or the last drawn one if the simulation's was not finite.
    drawing.Break.Recover(Owner().LocalPosition());

    Owner().SetActive(true);
    for (engine::Renderer* renderer : Owner().GetAllBelow<engine::Renderer>(engine::Inactive::Include))
        renderer->ForcedOff = false;
}

} // namespace presentation
