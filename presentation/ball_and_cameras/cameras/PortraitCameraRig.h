#pragma once

#include <functional>
#include <memory>
#include <span>

#include "engine/scene/Component.h"
#include "gameplay/core/CourtGeometry.h"
#include "presentation/ball_and_cameras/cameras/ActionCameraDirector.h"
#include "presentation/ball_and_cameras/cameras/CameraViewportContext.h"
#include "presentation/ball_and_cameras/cameras/GestureFraming.h"
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"
#include "presentation/ball_and_cameras/cameras/MixBlend.h"
#include "presentation/ball_and_cameras/cameras/WarmUpFit.h"
#include "presentation/ball_and_cameras/picture/PlayPicture.h"

namespace engine {
class Camera;
class Node;
} // namespace engine

namespace presentation {

class ICameraUser;
class LiveMatch;

/// The live camera's style. Nothing but `Static` is offered to players.
enum class LiveCamera : std::int32_t { Broadcast = 0, Close = 1, Static = 2 };

/// Films a match, from the node of its camera: asks the player's director for a shot each frame, or mixes those of
/// both, and adds what no director knows about.
class PortraitCameraRig final : public engine::Component {
public:
    void Configure(const gameplay::CourtGeometry& geometry, bool restorePreferences);
    /// `hud` may be null.
    void BindInteraction(ICameraUser* hud, LiveMatch& runner);
    void BindSimulation(gameplay::MatchSimulation& match);
    void DressPicture(engine::Node& hall);
    /// Forgets the match, if it is that runner's.
    void Unbind(const LiveMatch& owner);

    /// Like the hero beat, only in the moving styles and without reduced motion.
    void PlayIntro(float seconds);
    void CancelIntro() { _live.CancelIntro(); }
    bool IntroPlaying() const { return LiveActive() && _live.IntroPlaying(); }
    void PlayHeroBeat(gameplay::TeamSide scorer, engine::Vec3 hero, float seconds);
    void CancelHeroBeat() { _live.CancelHeroBeat(); }
    bool HeroBeatPlaying() const { return LiveActive() && _live.HeroBeatPlaying(); }

    bool LiveActive() const { return _camera && _match; }
    bool ActionActive() const { return Moves(LiveCameraDirector::StillView::Action); }
    bool MixedActive() const { return Moves(LiveCameraDirector::StillView::Mixed); }
    /// How much of the picture is the action camera's.
    float MixedShare() const { return MixedActive() ? _mix.Share() : 0.0f; }
    /// Degrees by which the picture will be turned to the right of the court's length; swipes turn with it.
    float SwipeYaw() const;
    const CameraShot& LiveShot() const { return _live.Shot(); }
    const ActionCameraDirector& Action() const { return _action; }

    bool ServeView() const { return _live.ServeView; }
    void SetServeView(bool serveView) { _live.ServeView = serveView; }
    presentation::LiveCamera LiveCamera() const { return _style; }
    void SetLiveCamera(presentation::LiveCamera style) { _style = style; }
    /// Places that a warm-up drill wants in the picture between its balls.
    std::function<std::span<const engine::Vec3>()> WarmUpFrame;

    const gameplay::CourtGeometry& Geometry() const { return _geometry; }
    const CameraViewportContext& Context() const { return _context; }
    CameraLayout Layout() const { return _context.Layout; }
    bool EditorOpen() const { return _editorOpen; }
    void SetEditorOpen(bool open);
    /// Happens by itself when the screen changes. The area counts from the bottom left.
    void FitToSafeArea(engine::Rect safeArea, engine::Vec2 screen);

protected:
    void OnLateTick() override;
    void OnPaused(bool paused) override;

private:
    /// The player has chosen that view, and the match lets the camera move.
    bool Moves(LiveCameraDirector::StillView view) const;
    bool ReducedMotion() const;
    bool MovingStyle() const { return LiveActive() && !ReducedMotion() && _style != presentation::LiveCamera::Static; }
    void UpdateFraming(float dt);
    void RestartAction();
    CameraShot Mixed(const CameraShot& live, float dt, bool hold);
    CameraShot FitWarmUp(const CameraShot& shot, float dt, bool hold);
    CameraShot Kicked(const CameraShot& shot) const;
    void Apply(const CameraShot& shot);

    engine::Ref<engine::Camera> _camera;
    gameplay::MatchSimulation* _match = nullptr;
    ICameraUser* _hud = nullptr;
    const LiveMatch* _runner = nullptr;
    gameplay::CourtGeometry _geometry;
    CameraViewportContext _context;
    engine::Rect _safeArea;
    bool _editorOpen = false;
    bool _backgrounded = false;

    presentation::LiveCamera _style = presentation::LiveCamera::Static;
    LiveCameraDirector _live;
    ActionCameraDirector _action;
    MixBlend _mix;
    /// The mix goes to the action camera, or is there.
    bool _mixOn = false;
    /// The action camera takes part in the picture.
    bool _actionShown = false;
    WarmUpFit _warmUpFit;
    GestureFraming _gesture;
    std::unique_ptr<PlayPicture> _picture;
};

} // namespace presentation
