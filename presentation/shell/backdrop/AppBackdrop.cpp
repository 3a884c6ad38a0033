/*
 * Builds the gym and the team behind the menus, and keeps their camera, light, clothes and
 * pictures in step with the screen that is shown. The building is a routine that OnTick carries on
 * in small portions. Calls from screens may come before it is done: wishes such as the floor, the
 * clothes and the team are kept in fields and carried out when they can be. OnLateTick draws
 * nothing together until the hall and the first team stand. The menu picture and the club picture
 * share one camera, so one gives way to the other.
 */
#include "presentation/shell/backdrop/AppBackdrop.h"

#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Resources.h"
#include "presentation/device/FrameMarks.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"
#include "presentation/preparation/MatchAssetPreload.h"
#include "presentation/shell/backdrop/BackdropCamera.h"
#include "presentation/shell/backdrop/BackdropLight.h"
#include "presentation/shell/backdrop/BackdropTeam.h"
#include "presentation/shell/backdrop/ClubPicture.h"
#include "presentation/shell/backdrop/LookBall.h"
#include "presentation/shell/backdrop/MenuPicture.h"
#include "presentation/shell/backdrop/Portraits.h"
#include "presentation/venues/arena/ArenaDressing.h"
#include "presentation/venues/court/ClubLookArt.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"

namespace presentation {

using app::AppDestination;
using engine::Time;
using engine::Vec3;

namespace {

/// Seconds of a frame that building may take.
constexpr double BuildingTime = 0.008;
/// Without a graphics card a frame takes so long that the workers would wait for the next few files.
int LoadsInFlight() { return engine::Platform::Current().DrawsInSoftware ? 12 : 3; }

bool ShowsResult(AppDestination destination) {
    return destination == AppDestination::Results || destination == AppDestination::CareerComplete;
}

/// Until the screen says where it has room for the team.
TeamFraming::View FirstView(AppDestination destination) {
    if (destination == AppDestination::Club) return {{0.0f, 2.6f, -13.2f}, {0.0f, -1.5f, -3.1f}};
    if (ShowsResult(destination)) return {{0.5f, 2.3f, -11.6f}, {0.0f, 0.1f, -3.1f}};
    return {{0.0f, 2.4f, -11.8f}, {0.0f, 0.55f, -3.1f}};
}

} // namespace

AppBackdrop::AppBackdrop() = default;
AppBackdrop::~AppBackdrop() = default;

// ---- Building

void AppBackdrop::OnCreated() {
    _hall = &engine::Node::Create("Menu gym geometry", &Owner());
    // The order matters: the light, the team, the pictures and the ball take parts of the camera,
    // and the portraits take the team.
    _camera = std::make_unique<BackdropCamera>(Owner(), *_hall);
    _camera->Eye.SetEnabled(false);
    _light = std::make_unique<BackdropLight>(Owner(), _camera->Stage);
    _team = std::make_unique<BackdropTeam>(_camera->Turntable);
    _club = std::make_unique<ClubPicture>(*_camera);
    _picture = std::make_unique<MenuPicture>(_camera->Eye);
    _portraits = std::make_unique<Portraits>(Owner(), *_team);
    _ball = std::make_unique<LookBall>(_camera->Turntable);
    _building = BuildAll();
}

// Each co_yield hands the frame back. A routine within this one is stepped by hand, and its pauses
// are passed on as pauses of this one.
engine::Routine AppBackdrop::BuildAll() {
    {
        const auto timing = FrameMarks::Measure("start-backdrop-court");
        GrayboxCourtBuilder court(*_hall, gameplay::CourtGeometry());
        court.Build();
        co_yield engine::NextFrame;
        // The dressing works on the local court builder, so it has to be finished inside this
        // block.
        for (engine::Routine dressing = ArenaDressing::Steps(court, *_hall, false); dressing.Step();)
            co_yield engine::NextFrame;
    }
    BackdropLight::DressHall(*_hall);
    co_yield engine::NextFrame;
    for (engine::Routine coming = ChangeTeam(); coming.Step();) co_yield engine::NextFrame;
    // ShowFloor only remembers its colours until _isReady is set. There is no pause between this
    // line and that one, so no colour can slip through unpainted.
    if (_floor) ClubLookArt::PaintFloor(*_hall, *_floor);
    // No screen has asked for anything when the club could not be opened.
    if (!_shown) Show(AppDestination::Home, "harbor", "court", BackdropMood::Idle, false);
    _isReady = true;
    _camera->Arrive();
}

engine::Routine AppBackdrop::ChangeTeam() {
    for (engine::Routine coming = _team->Build(_wantsWomen); coming.Step();) co_yield engine::NextFrame;
    // Portraits and the menu picture still show the team from before, so both are made anew.
    _portraits->Forget();
    _picture->Refresh();
}

bool AppBackdrop::HasFiles() {
    // Asked for once; later calls find the request and only look whether it is done.
    if (!_moods) _moods = ImportedAthleteLibrary::LoadInBackground("ImportedAthleteMoods");
    MatchAssetPreload::Pump(LoadsInFlight());
    return _moods->IsDone() && MatchAssetPreload::Done();
}

void AppBackdrop::BuildOn() {
    // Compared only when no building is under way. A wish that changes in the middle of a change
    // is therefore seen afterwards, and leads to another change.
    if (_building.IsDone() && _isReady && _wantsWomen != _team->IsWomens()) _building = ChangeTeam();
    if (_building.IsDone()) return;
    // Pictures that are taken without a window must not depend on how fast files come.
    if (!engine::Application::Current().IsHeadless() && !HasFiles()) return;
    // Time that is pushed by hand stands still meanwhile: then all is built in one frame.
    const BackdropLight::GoldenHour mood;
    // The time is checked between steps, so the last one may run over: with steps of 3 ms, the
    // third begins at 6 ms and ends at 9, and no fourth follows.
    for (const double began = Time::Real(); !_building.IsDone() && Time::Real() - began < BuildingTime;)
        _building.Step();
}

// ---- What is shown

void AppBackdrop::Show(AppDestination destination, const std::string& kit, const std::string& shoe, BackdropMood mood,
                       bool womensTeam) {
    // Only noted here; BuildOn exchanges the team over the next frames.
    _wantsWomen = womensTeam;
    _clothes = {kit, shoe};
    Dress();
    _team->Feel(mood);
    _camera->Cuts = ReducedMotion;
    // A rebuild of the same screen ends here, after clothes and mood were passed on, so the camera
    // is not sent back to its first view each time.
    if (_shown == destination) return;
    _shown = destination;
    _team->StandAtResult(ShowsResult(destination));
    // While the club picture is active it aims the camera itself, and a glide to the first view
    // would work against it.
    if (_club->IsActive())
        _club->AimAnew();
    else
        _camera->Glide(FirstView(destination));
}

void AppBackdrop::Dress() {
    const BackdropTeam::Clothes clothes{_clothes.first, _clothes.second};
    // A change that is put off while the shoes are leaving is not lost: OnLateTick calls this
    // every frame, and _clothes keeps the wish.
    if (_team->Worn() == clothes || _club->IsLeavingShoes()) return;
    _team->Wear(clothes);
    _portraits->Forget();
    _picture->Refresh();
}

void AppBackdrop::RestartMood() { _team->RestartMood(); }

void AppBackdrop::Turn(float degrees) { _camera->Turn(degrees); }
void AppBackdrop::TurnRelease(float degreesPerSecond) { _camera->TurnRelease(degreesPerSecond); }

void AppBackdrop::FitBand(float top, float bottom, bool grounded) {
    // The club picture has its own framing, so a band is ignored while that is active.
    if (!_club->IsActive()) _camera->FitBand(top, bottom, grounded);
}

void AppBackdrop::ShowFloor(const app::CourtColours& court) {
    // An empty _floor equals no colours, so the first call gets past this.
    if (_floor == court) return;
    _floor = court;
    if (_isReady) ClubLookArt::PaintFloor(*_hall, court);
    _picture->Refresh();
}

void AppBackdrop::ShowLookBall(const std::optional<app::BallColours>& colours) {
    _ball->Show(colours);
    _picture->Refresh();
}

// ---- Pictures

void AppBackdrop::StageArea(bool open, const engine::Rect& area) { _club->SetArea(open, area); }
engine::Rect AppBackdrop::StageArea(bool open) const { return _club->Area(open); }
float AppBackdrop::StageAspect(bool open) { return ClubPicture::Aspect(open); }

std::shared_ptr<engine::Texture> AppBackdrop::ClubBanner(ClubShot shot, bool open) {
    // The menu picture ends first, as the club picture is about to aim the camera that both use.
    _picture->End();
    return _club->Aim(shot, open);
}

void AppBackdrop::EndClubBanner() {
    if (!_club->IsActive()) return;
    _club->End();
    // The next screen aims anew, even when it is the same.
    _shown.reset();
}

std::shared_ptr<engine::Texture> AppBackdrop::Portrait(int athlete, bool bust) { return _portraits->Of(athlete, bust); }

std::shared_ptr<engine::Texture> AppBackdrop::SharpPicture() const {
    // Nothing while the club picture is active or this component is not.
    return IsActive() && !_club->IsActive() ? _picture->Shown() : nullptr;
}

// ---- Every frame

void AppBackdrop::OnTick() { BuildOn(); }

void AppBackdrop::OnLateTick() {
    if (!_isReady) return;
    Dress();
    // Turning, posing and light come before the camera is placed, and the picture comes last, so
    // that it is told whether the camera moves after this frame's placing.
    _camera->FaceFront();
    _team->Pose({.StandOnly = _club->IsActive() || _club->IsLeaving(), .ReducedMotion = ReducedMotion});
    _light->Apply();
    _camera->Place();
    if (_club->IsActive())
        _picture->StandAside(_camera->IsMoving());
    else if (_isHidden)
        _picture->Rest();
    else
        _picture->Present(_camera->IsMoving());
}

void AppBackdrop::OnDisabled() {
    // This also forgets the destination if a club picture was active, so the next Show aims the
    // camera again.
    EndClubBanner();
    _picture->End();
    BackdropLight::Withdraw();
}

} // namespace presentation
