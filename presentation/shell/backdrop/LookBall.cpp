/*
 * Shows a ball in chosen colours on the turntable, lit by a lamp of its own. `Show` has both nodes
 * built when the first colours come, and afterwards only repaints, hides or brings them back, so
 * they are built at most once.
 */
#include "presentation/shell/backdrop/LookBall.h"

#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "presentation/shell/backdrop/ClubPicture.h"
#include "presentation/venues/court/ClubLookArt.h"
#include "presentation/venues/court/DownloadedVolleyballArt.h"

namespace presentation {

using engine::Node;
using engine::Quaternion;
using engine::Vec3;

namespace {

/// Its lamp lights nothing else.
constexpr int OwnLayer = 29;
// Half of it, 0.168, is the height of `ClubPicture::BallSpot`; change both together.
constexpr float Diameter = 0.336f;

// Of the ball's print, in the model's frame.
constexpr Vec3 PrintFacing{0.0f, -1.0f, 0.0f}, PrintUp{0.0f, 0.0f, 1.0f};
/// Degrees by which the print looks past the camera.
constexpr float PrintTurn = -28.0f;

} // namespace

void LookBall::Show(const std::optional<app::BallColours>& colours) {
    if (colours == _colours) return;
    _colours = colours;
    if (colours && !_ball)
        Build(*colours);
    else if (colours)
        ClubLookArt::PaintBall(*_ball, *colours);
    // No colours have come yet, so neither node exists.
    if (!_ball) return;
    _ball->SetActive(colours.has_value());
    _lamp->SetActive(colours.has_value());
}

void LookBall::Build(const app::BallColours& colours) {
    _ball = &DownloadedVolleyballArt::CreateBall(_turntable, colours);
    _ball->Name = "Club look ball";
    // Hidden parts are included, since the lamp reaches only what is on this layer.
    for (const engine::Renderer* part : _ball->GetAllBelow<engine::Renderer>(engine::Inactive::Include))
        part->Owner().Layer = OwnLayer;
    _ball->SetLocalScale(Diameter);
    const Quaternion model =
        _ball->Children().empty() ? Quaternion::Identity : _ball->Children().front()->LocalRotation();
    const Vec3 towards = Quaternion::Yaw(PrintTurn) * ClubPicture::BallEye;
    // The child's rotation brings the print's directions into the ball's frame. The inverse undoes
    // them, and the outer turn then faces the print 28 degrees past the camera.
    _ball->SetLocal(ClubPicture::BallSpot,
                    Quaternion::Look(towards) * Quaternion::Look(model * PrintFacing, model * PrintUp).Inverse());

    _lamp = &Node::Create("Club look ball lamp", &_turntable);
    _lamp->SetLocalPosition(ClubPicture::BallSpot + Vec3{0.1f, 0.62f, -0.42f});
    auto& light = _lamp->Add<engine::Light>();
    light.Shape = engine::Light::Kind::Point;
    light.Range = 0.9f;
    light.Intensity = 0.65f;
    light.Tint = {1.0f, 0.96f, 0.9f};
    light.Layers = 1u << OwnLayer;
}

} // namespace presentation
