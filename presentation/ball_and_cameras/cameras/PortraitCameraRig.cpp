/*
 * Turns the state of a match into one camera shot a frame and places the camera's node by it.
 * Configure comes first: it fetches the camera, without which a frame does nothing. OnLateTick
 * takes over a changed screen, then UpdateFraming asks the action director or the live one, lets
 * Mixed and FitWarmUp change the live shot, adds gesture framing and kick, and hands the result to
 * Apply. Without a match, a new fit to the screen places a still view.
 */
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"

#include <optional>

#include "engine/core/Time.h"
#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Node.h"
#include "presentation/ball_and_cameras/cameras/CameraPreferences.h"
#include "presentation/ball_and_cameras/cameras/ICameraUser.h"
#include "presentation/body/GestureStage.h"
#include "presentation/hud/rules/CourtHudLayout.h"
#include "presentation/live_match/ImpactAccents.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/gym/LocalGym.h"

namespace presentation {

using StillView = LiveCameraDirector::StillView;
using base::Clamp;
using engine::Screen;
using engine::Vec3;

namespace {

// Seconds of the mix into the action camera's picture and back.
constexpr float MixedInAtLeast = 0.45f;
constexpr float MixedInAtMost = 1.6f;
constexpr float MixedOut = 0.7f;

/// The middle of the picture between the bands of the display.
engine::Rect WarmUpArea(const CameraViewportContext& context) {
    // The layout counts pixels from the top, the result counts shares of the picture from the
    // bottom. With a height of 2000, a top band ending at 176, a scale of 1 and a bottom band from
    // 1500, the area reaches from 0.25 up to 0.9.
    const CourtHudLayout layout(Screen::SafeArea(), context.Screen.Y);
    const float height = context.ViewportPixels.Height, top = layout.Top.YMax() + 24.0f * layout.UiScale;
    return {0.1f, 1.0f - layout.Bottom.Y / height, 0.8f, (layout.Bottom.Y - top) / height};
}

} // namespace

// ---- Binding

void PortraitCameraRig::Configure(const gameplay::CourtGeometry& geometry, bool restorePreferences) {
    _editorOpen = false;
    _geometry = geometry;
    _style = presentation::LiveCamera::Static;
    _live.ServeView = !restorePreferences || CameraPreferences::LoadServeView();
    LiveCameraDirector::View = restorePreferences ? CameraPreferences::LoadView() : StillView::Standard;

    _camera = Owner().Get<engine::Camera>();
    _camera->Clears = engine::Camera::Clearing::Color;
    _camera->Background = {0.36f, 0.54f, 0.74f, 1.0f};
    _camera->Near = 0.3f;
    _camera->Far = 300.0f;
    // Comes last: the fit needs the camera and, as long as no match is bound, places the still of
    // the view loaded above.
    FitToSafeArea(Screen::SafeArea(), Screen::Size());
}

void PortraitCameraRig::BindInteraction(ICameraUser* hud, LiveMatch& runner) {
    _hud = hud;
    _runner = &runner;
}

void PortraitCameraRig::BindSimulation(gameplay::MatchSimulation& match) {
    _match = &match;
    // Times of the former match mean nothing in this one.
    _live.ForgetTimes();
    RestartAction();
}

void PortraitCameraRig::DressPicture(engine::Node& hall) {
    // The earlier one gives the camera back first.
    _picture.reset();
    if (PlayPicture::Wanted()) _picture = std::make_unique<PlayPicture>(*_camera, hall);
}

void PortraitCameraRig::Unbind(const LiveMatch& owner) {
    if (&owner != _runner) return;
    // Done while match and HUD are still bound: the new fit may have to cancel captures, and
    // without a match it would move the camera to the still.
    SetEditorOpen(false);
    _picture.reset();
    _match = nullptr;
    _runner = nullptr;
    _hud = nullptr;
}

// ---- The screen

void PortraitCameraRig::SetEditorOpen(bool open) {
    if (open == _editorOpen) return;
    _editorOpen = open;
    FitToSafeArea(_safeArea, _context.Screen);
}

void PortraitCameraRig::FitToSafeArea(engine::Rect safeArea, engine::Vec2 screen) {
    if (!_camera || screen.X <= 0.0f || screen.Y <= 0.0f) return;
    const CameraViewportContext context(safeArea, screen, _editorOpen);
    if (context.Layout != _context.Layout && _hud) _hud->CancelCameraCaptures();
    _safeArea = safeArea;
    _context = context;
    _camera->Viewport = {0.0f, 0.0f, 1.0f, 1.0f};
    _camera->FixedAspect = context.Aspect();
    if (!_match) Apply(LiveCameraDirector::StillFor(LiveCameraDirector::View));
}

void PortraitCameraRig::OnPaused(bool paused) {
    _backgrounded = paused;
    if (paused && _hud) _hud->CancelCameraCaptures();
}

// ---- What moves the camera

bool PortraitCameraRig::ReducedMotion() const { return _runner && _runner->ReducedMotion(); }

bool PortraitCameraRig::Moves(StillView view) const {
    // LiveActive stands first because the rest reads the match. In a warm-up the camera moves only
    // if the rival plays by itself.
    return LiveActive() && LiveCameraDirector::View == view && !ReducedMotion() &&
           (!_match->IsWarmUp() || _match->RivalPlaysItself());
}

// Once the mix turns back this is 0, though part of the picture is still the action camera's.
float PortraitCameraRig::SwipeYaw() const {
    return ActionActive() || (MixedActive() && _mixOn) ? _action.DestinationYaw() : 0.0f;
}

void PortraitCameraRig::PlayIntro(float seconds) {
    if (MovingStyle()) _live.BeginIntro(_match->Clock().SimTime(), seconds);
}

void PortraitCameraRig::PlayHeroBeat(gameplay::TeamSide scorer, Vec3 hero, float seconds) {
    if (MovingStyle()) _live.BeginHeroBeat(_match->Config().UserTeam, scorer, hero, _match->Clock().SimTime(), seconds);
}

// ---- Each frame

void PortraitCameraRig::OnLateTick() {
    if (!_camera) return;
    if (Screen::Size() != _context.Screen || Screen::SafeArea() != _safeArea)
        FitToSafeArea(Screen::SafeArea(), Screen::Size());
    if (_match) UpdateFraming(engine::Time::Delta());
    if (_picture) _picture->Draw();
}

void PortraitCameraRig::UpdateFraming(float dt) {
    const gameplay::TeamSide user = _match->Config().UserTeam;
    const RallyView rally(*_match, user);
    const bool finger = _hud && _hud->IsDragging();
    const bool hold = finger || (_hud && _hud->NeedsStableCamera());
    // With a step of 0 the directors still give a shot, but no time passes for them, the mix or
    // the fit.
    const float step = _match->Clock().IsPaused() || _backgrounded ? 0.0f : dt;

    const bool isAction = ActionActive(), isMixed = MixedActive();
    // Only entering or leaving the pair of views with the action camera starts it anew; a change
    // from one to the other keeps its state.
    if ((isAction || isMixed) != _actionShown) {
        _actionShown = !_actionShown;
        RestartAction();
    }
    _action.ServeView = _live.ServeView;
    _live.Finger = finger;

    CameraShot shot;
    if (isAction) {
        shot = _action.Update(*_match, user, step, hold, _context.Picture());
    } else {
        // Matters in the close style: 0.5 if the planned touch is ours, or if none is planned and
        // we prepare a serve; otherwise 1.
        const bool ours = rally.Contact() ? rally.IsOurs(*rally.Contact()) : rally.Serving() && rally.UserServes();
        _live.Closeness = _style != presentation::LiveCamera::Close ? 0.0f : ours ? 0.5f : 1.0f;
        const auto motion = MovingStyle() ? LiveCameraMotion::Follow : LiveCameraMotion::Static;
        shot = _live.Update(*_match, user, motion, step, hold, _context.Picture());
        if (isMixed) shot = Mixed(shot, step, hold);
        shot = FitWarmUp(shot, step, hold);
    }
    shot = _gesture.Frame(shot, GestureStage::Framing(*_match), step);
    // The share counts here, not _mixOn, so that the way back also keeps kicks out of a moving
    // picture.
    const bool isMoving = isAction || MixedShare() > 0.0f || _live.HandingOff();
    Apply(hold || isMoving ? shot : Kicked(shot));
}

void PortraitCameraRig::RestartAction() {
    _action.Reset();
    _mix = {};
    _mixOn = false;
}

CameraShot PortraitCameraRig::Mixed(const CameraShot& live, float dt, bool hold) {
    const gameplay::TeamSide user = _match->Config().UserTeam;
    // Runs at a share of 0 too, since its OnOurAttack decides when the mix begins.
    CameraShot action = _action.Update(*_match, user, dt, hold, _context.Picture());
    // A change of direction waits until the hold ends; a mix under way goes on.
    if (!hold && _action.OnOurAttack() != _mixOn) {
        _mixOn = !_mixOn;
        if (_mixOn) {
            _mix.Start(1.0f, Clamp(_action.GlideLeft(), MixedInAtLeast, MixedInAtMost));
            // Nobody has seen it on its way, so it need not be.
            if (_mix.Share() <= 0.0f) action = _action.Arrive(*_match, user);
        } else {
            // MixBlend starts from the share and speed it has: turned back at 0.6, the picture
            // leaves from 0.6, not from 1.
            _mix.Start(0.0f, CameraHandOff::GlideSeconds(action, live, MixedOut, MixedInAtMost));
        }
    }
    _mix.Step(dt);
    return _mix.Share() > 0.0f ? CameraShot::Lerp(live, action, _mix.Share()) : live;
}

CameraShot PortraitCameraRig::FitWarmUp(const CameraShot& shot, float dt, bool hold) {
    if (!hold) {
        // During play the goal stays as it was chosen between the balls.
        if (_match->Phase() != gameplay::MatchPhase::InPlay) {
            const bool isAsked = WarmUpFrame && _match->IsWarmUp();
            const auto points = isAsked ? WarmUpFrame() : std::span<const Vec3>{};
            // Without points the goal is no move, and the picture glides back. Fit gets the shot
            // before its own move is applied, so the moves don't build on each other.
            _warmUpFit.SetGoal(points.empty() ? WarmUpFit::Move{}
                                              : WarmUpFit::Fit(shot, points, _context.Aspect(), WarmUpArea(_context)));
        }
        _warmUpFit.Step(dt);
    }
    return _warmUpFit.Applied(shot);
}

CameraShot PortraitCameraRig::Kicked(const CameraShot& shot) const {
    const ImpactAccents* accents = _runner ? _runner->Accents() : nullptr;
    const float kick = accents ? accents->KickStrength() : 0.0f;
    if (kick <= 0.0f) return shot;
    // A strength of 0.5 shifts the eye by 0.21 times the direction, its target by half of that,
    // and takes 0.8 off the lens. No director gets this shot back, so kicks don't add up.
    const Vec3 shift = accents->KickDirection() * (0.42f * kick);
    return {shot.Position + shift, shot.LookAt + shift * 0.5f, shot.Lens - 1.6f * kick, shot.Roll};
}

void PortraitCameraRig::Apply(const CameraShot& shot) {
    CameraShot placed = shot.Finite();
    if (MobileVenue::Local()) placed.Position = LocalGym::Inside(placed.Position);
    _camera->FieldOfView = Clamp(placed.Lens, 20.0f, 90.0f);
    Owner().SetWorld(placed.Position, placed.Orientation());
}

} // namespace presentation
