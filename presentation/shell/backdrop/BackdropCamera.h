#pragma once

#include <array>
#include <map>
#include <optional>

#include "engine/render/Camera.h"
#include "engine/scene/Node.h"
#include "presentation/shell/backdrop/MenuStage.h"
#include "presentation/shell/backdrop/TeamFraming.h"

namespace presentation {

/// The camera before the stage, and the turntable that the team stands on. Places are in stage space.
class BackdropCamera {
public:
    using View = TeamFraming::View;

    static constexpr float GlideSeconds = 0.55f;
    static constexpr float FullLens = 46.0f;

    /// `root` holds the camera, `hall` the stage.
    BackdropCamera(engine::Node& root, engine::Node& hall);

    engine::Node& Stage;
    engine::Node& Turntable;
    engine::Camera& Eye;
    /// The camera stands at once where it would glide to, and a released team stops.
    bool Cuts = false;

    /// The team comes back to its front meanwhile, and turns about `pivot` from then on.
    void Glide(const View& to, engine::Vec3 pivot = MenuStage::GroupCentre);
    /// Ends a glide where it leads to.
    void Arrive();
    /// The whole team between two heights of the screen.
    void FitBand(float top, float bottom, bool grounded);

    /// Degrees.
    void Turn(float degrees);
    void TurnRelease(float degreesPerSecond);
    float TurnAngle() const { return _turn; }

    /// The turntable shows its front until `Place`.
    void FaceFront() { Turntable.SetLocal({}, engine::Quaternion::Identity); }
    /// Once a frame.
    void Place();
    /// 0 to 1.
    float GlideShare() const;
    bool IsMoving() const;

    View Now() const;
    const View& Goal() const { return _to; }
    engine::Vec3 Pivot() const;
    /// The camera is somewhere else from now on, without a glide.
    void Jump(engine::Vec3 aim, float lens);

private:
    void TurnOn();

    View _from, _to;
    engine::Vec3 _aim;
    float _movedAt = -10.0f;
    engine::Vec3 _pivotFrom = MenuStage::GroupCentre, _pivotTo = MenuStage::GroupCentre;

    float _turn = 0.0f, _turnFrom = 0.0f;
    /// Degrees a second.
    float _turnSpeed = 0.0f;
    bool _isReturning = false, _isHeld = false;

    /// By band and shape of the screen.
    std::map<std::array<int, 4>, std::optional<View>> _fits;
};

} // namespace presentation
