/*
 * Takes over a match simulation, builds the court, athletes, officials, crowd, camera and HUD
 * around it, and takes them down again. Configure runs the Stages routine to its end within one
 * call, while ConfigureStaged has Prepare step the same routine a part per frame and then call
 * ready or failed. Each stage leaves what it made in _stage, where later stages read it, so their
 * order matters. TearDownPresentation removes what was built but keeps the simulation, and
 * DisposeSession ends both for good.
 */
#include <algorithm>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/OpponentKitCatalog.h"
#include "base/Errors.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/simulation/PlaytestMetrics.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/courtside/CourtsidePresenter.h"
#include "presentation/ball_and_cameras/ball/BallPresenter.h"
#include "presentation/ball_and_cameras/ball/BallStaging.h"
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"
#include "presentation/ball_and_cameras/replays/HighlightDirector.h"
#include "presentation/body/GestureStage.h"
#include "presentation/device/FrameMarks.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/hud/MatchFinishDirector.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/rules/CelebrationDirector.h"
#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/imported_athlete/clothing/AthleteClothing.h"
#include "presentation/live_match/ImpactAccents.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/preparation/MatchAssetPreload.h"
#include "presentation/sound/CourtAudio.h"
#include "presentation/venues/arena/ArenaDressing.h"
#include "presentation/venues/arena/ArenaReflection.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"
#include "presentation/venues/crowd/CrowdPresenter.h"
#include "presentation/venues/crowd/FanSectionPresenter.h"
#include "presentation/venues/warm_up/WarmUpProps.h"

namespace presentation {

namespace {

using gameplay::TeamSide;

constexpr float IntroSeconds = 2.6f;
constexpr engine::Color ReflectedSky{0.36f, 0.54f, 0.74f};
constexpr int LoadsInFlight = 3;

/// All but the hall and its stands.
std::vector<engine::Renderer*> Moving(const engine::Node& root, int hallParts, const engine::Node* stands) {
    // The first hallParts children of the root are the hall, because Stages counts them before
    // anything else is added. With 12 hall parts and 30 children, the 18 from index 12 on are
    // searched, less the stands. Inactive renderers are included.
    std::vector<engine::Renderer*> moving;
    for (const engine::Node* part : root.Children().subspan(static_cast<std::size_t>(hallParts))) {
        if (part == stands) continue;
        const auto found = part->GetAllBelow<engine::Renderer>(engine::Inactive::Include);
        moving.insert(moving.end(), found.begin(), found.end());
    }
    return moving;
}

/// What covers the hall goes on moving while the hall is drawn for the first time. Pictures that are taken without a
/// window must not depend on how fast that is.
class DrawnInParts {
public:
    // The limit is a global setting, so the former value is kept here and put back by the
    // destructor, also when the routine that holds this object is stopped halfway or throws.
    explicit DrawnInParts(bool staged) : _before(engine::Graphics::PatienceForNew) {
        if (staged && !engine::Application::Current().IsHeadless()) engine::Graphics::PatienceForNew = 0.03;
    }
    ~DrawnInParts() { engine::Graphics::PatienceForNew = _before; }
    DrawnInParts(const DrawnInParts&) = delete;
    DrawnInParts& operator=(const DrawnInParts&) = delete;

private:
    double _before;
};

/// Owns a match for as long as its node.
class FormerMatch final : public engine::Component {
public:
    // The match moves in and is destroyed together with this component, so destroying the node is
    // what ends the match.
    explicit FormerMatch(MatchRunner::Match match) : _match(std::move(match)) {}

private:
    MatchRunner::Match _match;
};

/// While it lives, garments are cut on workers; in the end all of them are finished.
class BackgroundSewing {
public:
    explicit BackgroundSewing(bool wanted) : _wanted(wanted) {
        if (_wanted) AthleteClothing::SewInBackground = true;
    }
    ~BackgroundSewing() {
        // A build at once never switched the flag on, so there is nothing to undo or to wait for.
        if (!_wanted) return;
        // The flag goes off before the loop, so that no further garments go to the workers while
        // the outstanding ones are being finished.
        AthleteClothing::SewInBackground = false;
        while (AthleteClothing::FinishSewing(true)) {
        }
    }
    BackgroundSewing(const BackgroundSewing&) = delete;
    BackgroundSewing& operator=(const BackgroundSewing&) = delete;

private:
    bool _wanted;
};

/// While it lives, loads go before whatever else workers have to do, such as clothes for the menus' team.
class UrgentLoading {
public:
    UrgentLoading() = default;
    ~UrgentLoading() { engine::Resources::BackgroundFirst = _former; }
    UrgentLoading(const UrgentLoading&) = delete;
    UrgentLoading& operator=(const UrgentLoading&) = delete;

private:
    // The exchange switches the priority on and remembers the former value in one step, so that
    // the destructor can restore it.
    bool _former = std::exchange(engine::Resources::BackgroundFirst, true);
};

} // namespace

// ---- Taking a match and letting it go

void MatchRunner::Configure(Match simulation, bool useReducedMotion, std::string equippedKit, std::string equippedShoe,
                            bool womensTeams) {
    Take(std::move(simulation), useReducedMotion, std::move(equippedKit), std::move(equippedShoe), womensTeams, true);
}

void MatchRunner::ConfigureStaged(Match simulation, bool useReducedMotion, std::string equippedKit,
                                  std::string equippedShoe, bool womensTeams, std::function<void()> ready,
                                  std::function<void(std::exception_ptr)> failed) {
    Take(std::move(simulation), useReducedMotion, std::move(equippedKit), std::move(equippedShoe), womensTeams, false);
    // The handle is kept so that DisposeSession can stop the routine. Prepare yields before its
    // first stage, so an error while building goes to failed, whereas one from Take above still
    // reaches the caller.
    _preparation = Run(Prepare(std::move(ready), std::move(failed)));
}

void MatchRunner::Take(Match simulation, bool useReducedMotion, std::string equippedKit, std::string equippedShoe,
                       bool womensTeams, bool buildAtOnce) {
    // A runner takes one match from the application in its life: a second call, or one after
    // disposal, throws before anything is changed.
    if (_disposed || _simulation)
        throw base::InvalidOperationError("Runner already owns a simulation or was disposed.");
    if (!simulation) throw base::ArgumentNullError("simulation");
    // From here on StartMatch throws, and Rematch, ChooseOpponent and NextOpponent do nothing.
    _applicationOwned = true;
    // The settings come before AttachSimulation, because a build at once already reads the kit,
    // the shoe and the teams from them.
    _settings.ReducedMotion = useReducedMotion;
    _settings.EquippedKitId = std::move(equippedKit);
    _settings.EquippedShoeId = std::move(equippedShoe);
    _settings.WomensTeams = womensTeams;
    try {
        AttachSimulation(std::move(simulation), buildAtOnce);
    } catch (...) {
        // A half-built match is cleared away before the error goes on. The runner is then disposed
        // and cannot be configured again.
        DisposeSession();
        throw;
    }
}

void MatchRunner::AttachSimulation(Match simulation, bool buildAtOnce) {
    _simulation = std::move(simulation);
    ApplyReducedMotion(_settings.ReducedMotion);
    // Listeners hear events in this order.
    _listening = _simulation->Events().AddListener(*this);
    // The metrics are made from the simulation and listen to it, so they come after it here and go
    // before it in ReleaseSimulation.
    _metrics = std::make_unique<gameplay::PlaytestMetrics>(*_simulation);
    const engine::Platform& platform = engine::Platform::Current();
    _metrics->Build = platform.Version + " / " + platform.BuildId;
    _measuring = _simulation->Events().AddListener(*_metrics);
    CelebrationDirector::Attach(*_simulation);
    if (buildAtOnce) BuildPresentation();
    // Read after the build, so that the time spent building lies before it. Prepare reads it again
    // when a staged build is done.
    _lastFrameTime = engine::Time::Real();
}

void MatchRunner::ReleaseSimulation() {
    if (!_simulation) return;
    // Both listeners are taken off before the metrics are destroyed, or an event could still reach
    // them.
    _listening.End();
    _measuring.End();
    if (CelebrationDirector* director = CelebrationDirector::For(*_simulation)) director->Detach();
    GestureStage::Clear();
    _metrics.reset();
    // What was built for the match looks at it until the scene lets go of it.
    engine::Node& last = engine::Node::Create("Former match");
    // The move leaves _simulation empty, so that AttachSimulation can put the next match in its
    // place at once.
    last.Add<FormerMatch>(std::move(_simulation));
    last.Destroy();
}

void MatchRunner::DisposeSession() {
    if (_disposed) return;
    // Set before anything is taken down, so that a second call returns at once and Prepare can
    // tell that its runner is gone.
    _disposed = true;
    // Prepare sets the handle to 0 before it calls this method or ready, so the routine does not
    // stop itself while it is running.
    if (_preparation != 0) Stop(std::exchange(_preparation, 0));
    AdvanceBlocked = true;
    // The presentation goes before the simulation, which it still has to tell that no court needs
    // waiting for.
    TearDownPresentation();
    // This is the rig that was added to a camera of somebody else. It stays through a rematch,
    // where SetUpCamera finds it again, and goes only with the session.
    engine::Destroy(_addedRig);
    ReleaseSimulation();
    // The callbacks may hold on to the session's owner, so they are dropped along with it.
    PauseRequested = nullptr;
    Advanced = nullptr;
    PreparationExitReady = nullptr;
    SetEnabled(false);
}

void MatchRunner::TearDownPresentation() {
    SetPresentationReady(false);
    if (_simulation) _simulation->RequireCourtPresentation(false);
    RestoreQuality();
    LocalLook::Clear();
    // The HUD is a component of the runner's own node and not part of the court, so it is only
    // unbound here. OpenMatch finds it and binds it to the next match.
    if (_stage.Hud) _stage.Hud->Unbind();
    if (_cameraRig) _cameraRig->Unbind(*this);
    _cameraRig = nullptr;
    ReleaseScreen();
    // Only a camera and a light that the runner made itself are destroyed. Those it found in the
    // scene stay.
    for (auto* owned : {&_ownedCamera, &_ownedLight}) {
        if (engine::Node* node = *owned) {
            node->SetActive(false);
            node->Destroy();
        }
    }
    // The court is found by the name that Stages gives it, so the two must agree. It is switched
    // off first, so that it is out of the picture even if its destruction takes effect later.
    if (engine::Node* court = Owner().Child("Court")) {
        court->SetActive(false);
        court->Destroy();
    }
    // The pointers in here lead to components below the court, so they are cleared together with
    // it.
    _stage = {};
}

void MatchRunner::RestoreQuality() {
    if (_heldQuality) _heldQuality->Restore();
    // Emptied so that a second call does nothing and SetUpLight holds the settings afresh for the
    // next match.
    _heldQuality.reset();
}

// ---- Building, at once or a part each frame

void MatchRunner::BuildPresentation() {
    // The same stages as in a staged build, but without a frame in between. With false, the
    // preload and the waits for graphics and for PreparationExitReady are left out.
    engine::Routine stages = Stages(false);
    while (stages.Step()) {
    }
    SetPresentationReady(true);
}

engine::Routine MatchRunner::Prepare(std::function<void()> ready, std::function<void(std::exception_ptr)> failed) {
    HoldScreen();
    // One frame passes with the waiting camera in place before the first heavy stage begins.
    co_yield engine::NextFrame;
    std::exception_ptr error;
    try {
        engine::Routine stages = Stages(true);
        while (stages.Step()) co_yield engine::NextFrame;
        // If the runner was disposed during the last stage, neither ready nor failed is called.
        if (_disposed) co_return;
        // Cleared before ready, which may itself dispose the session and must not stop the routine
        // it is called from.
        _preparation = 0;
        SetPresentationReady(true);
        // This is inside the try block, so an error thrown by ready also ends in failed.
        ready();
        _lastFrameTime = engine::Time::Real();
    } catch (...) {
        error = std::current_exception();
    }
    if (!error) co_return;
    _preparation = 0;
    // The session is cleared away before failed hears of the error, so its receiver finds a
    // disposed runner.
    DisposeSession();
    failed(error);
}

engine::Routine MatchRunner::Stages(bool staged) {
    // Lives as long as the routine. Should the routine end early or throw, its destructor still
    // finishes the garments that were begun.
    const BackgroundSewing sewing(staged);
    SetPresentationReady(false);
    // Comes first, because athletes, hall and floor are built according to the tier.
    GraphicsTier::Reload();
    _simulation->RequireCourtPresentation(_simulation->Tuning().WaitForCourtReadiness);
    // Inner routines are stepped by hand, and each of their yields is passed on as a frame of this
    // one.
    for (engine::Routine loading = LoadAssets(staged); loading.Step();) co_yield engine::NextFrame;

    engine::Node& root = engine::Node::Create("Court", &Owner());
    BuildHall(root);
    for (engine::Routine dressing = ArenaDressing::Steps(*_stage.Court, root, true); dressing.Step();)
        co_yield engine::NextFrame;
    // Counted after the hall and its dressing and before the first athlete. A child added to the
    // root earlier would be treated as part of the hall, by Moving as well as by FinishHall.
    const int hallParts = root.ChildCount();
    co_yield engine::NextFrame;

    // AddTeams and AddWatchers refer to these colors across their yields, so they live in this
    // routine and not in a temporary.
    const TeamColors opponent = OpponentColors();
    for (engine::Routine teams = AddTeams(root, opponent); teams.Step();) co_yield engine::NextFrame;
    AddProps(root);
    co_yield engine::NextFrame;
    for (engine::Routine watchers = AddWatchers(root, opponent); watchers.Step();) co_yield engine::NextFrame;

    // Before the floor takes its picture of the hall.
    SetUpLight();
    FinishHall(root, hallParts);
    co_yield engine::NextFrame;
    const DrawnInParts drawing(staged);
    if (!GraphicsTier::MatteCourtOn()) {
        // A warm-up has no fan section, so there are no stands to leave out.
        const engine::Node* stands = _stage.Fans ? &_stage.Fans->Owner() : nullptr;
        // The list of moving renderers is gathered anew for each part drawn, so that one destroyed
        // between two frames does not linger in it.
        ArenaReflection reflection(root, ReflectedSky);
        while (reflection.Draw(Moving(root, hallParts, stands))) co_yield engine::NextFrame;
        co_yield engine::NextFrame;
    }
    // Nobody is drawn in unfinished clothes, not even behind a card.
    while (AthleteClothing::IsSewing()) {
        const auto timing = FrameMarks::Measure("match-dress");
        AthleteClothing::FinishSewing(false);
        co_yield engine::NextFrame;
    }
    {
        const auto timing = FrameMarks::Measure("match-camera");
        // The waiting camera goes in the same step in which the real one is set up, so that no
        // frame lies between them.
        ReleaseScreen();
        SetUpCamera();
    }
    co_yield engine::NextFrame;
    GraphicsTier::FoldFillIntoAmbient();
    // AddWatchers makes the highlights in a warm-up too, where they are merely suppressed, so this
    // needs no test.
    _stage.Highlights->Prewarm();
    co_yield engine::NextFrame;
    while (staged && engine::Graphics::IsIncomplete()) co_yield engine::NextFrame;
    // Waits until the clothes are finished. ApplyCosmeticKit does the same again after each later
    // change of kit.
    for (const AthletePresenter* athlete : _stage.Athletes)
        GraphicsTier::LightenAthlete(athlete->Owner(), athlete->Bone(engine::HumanBone::Hips));

    // An owner can hold back the opening with PreparationExitReady, which is asked once per frame.
    // An empty one means no wait, and it is dropped after use.
    if (staged) {
        while (PreparationExitReady && !PreparationExitReady()) co_yield engine::NextFrame;
        PreparationExitReady = nullptr;
    }
    OpenMatch(root);
}

engine::Routine MatchRunner::LoadAssets(bool staged) {
    if (!staged) co_return;
    // Held across the yields, so the priority lasts until the last asset is in and then falls back
    // to its former value.
    const UrgentLoading urgent;
    while (!MatchAssetPreload::Done()) {
        MatchAssetPreload::Pump(LoadsInFlight);
        co_yield engine::NextFrame;
    }
}

engine::Routine MatchRunner::AddTeams(engine::Node& root, const TeamColors& opponent) {
    // The kit may be changed between two frames. If that happens after the third athlete, the
    // first three wear the old kit and the others the new one, so all are dressed again at the
    // end.
    const std::string kitAtStart = _settings.EquippedKitId;
    for (const TeamSide side : gameplay::BothSides) {
        for (const gameplay::Athlete& athlete : _simulation->Team(side).Athletes()) {
            AddAthlete(root, athlete, opponent);
            co_yield engine::NextFrame;
        }
    }
    _readinessTimeouts = _simulation->CourtReadinessTimeouts();
    if (_settings.EquippedKitId != kitAtStart) ApplyCosmeticKit(_settings.EquippedKitId);
}

/// Officials, coaches and supporters, and those who direct what everybody does at the end.
engine::Routine MatchRunner::AddWatchers(engine::Node& root, const TeamColors& opponent) {
    if (!_simulation->IsWarmUp()) {
        const auto timing = FrameMarks::Measure("match-courtside");
        _stage.Courtside = &CourtsidePresenter::Create(root, *_simulation, ShirtOf(TeamSide::Near, opponent),
                                                       ShirtOf(TeamSide::Far, opponent));
        co_yield engine::NextFrame;
    }
    if (!_simulation->IsWarmUp()) {
        const auto timing = FrameMarks::Measure("match-crowd");
        CrowdPresenter::Create(root, *_simulation);
        co_yield engine::NextFrame;
    }
    {
        const auto timing = FrameMarks::Measure("match-directors");
        _stage.Highlights = &HighlightDirector::Create(root, *_simulation);
        _stage.Highlights->Suppressed = _simulation->IsWarmUp();
        _stage.Accents = &ImpactAccents::Create(root, *_simulation);
        _stage.Finish = &MatchFinishDirector::Create(root, *_simulation);
    }
    if (!_simulation->IsWarmUp()) {
        const auto timing = FrameMarks::Measure("match-fans");
        // Shirts are handed over by side of the court, near first, and not as user and rival.
        _stage.Fans = &FanSectionPresenter::Create(root, *_simulation, ShirtOf(TeamSide::Near, opponent),
                                                   ShirtOf(TeamSide::Far, opponent));
        co_yield engine::NextFrame;
    }
}

void MatchRunner::BuildHall(engine::Node& root) {
    const auto timing = FrameMarks::Measure("match-court");
    // A look given in Gym wins over the one derived from the match. It is set before the court is
    // built, and TearDownPresentation clears it.
    LocalLook::Set(Gym ? *Gym : LocalLook::For(*_simulation));
    _stage.Court = std::make_unique<GrayboxCourtBuilder>(root, _simulation->Geometry());
    _stage.Court->Build();
}

// In a match, the side that is not the user's wears the opponent's kit. In a warm-up it does so
// only if the rival plays itself; otherwise both sides wear the user's kit.
bool MatchRunner::DrawnAsOpponent(TeamSide side) const {
    return _simulation->IsWarmUp() ? _simulation->RivalPlaysItself() && side != _simulation->Config().UserTeam
                                   : side != _simulation->Config().UserTeam;
}

MatchRunner::TeamColors MatchRunner::OpponentColors() const {
    const app::OpponentKitLook look = app::OpponentKitCatalog::Resolve(
        _simulation->Config().OpponentProfile.Id, app::KitCatalog::Resolve(_settings.EquippedKitId));
    return {KitAppearance::ToColor(look.Shirt), KitAppearance::ToColor(look.Libero)};
}

// Takes no account of a warm-up, unlike DrawnAsOpponent. Its callers, the courtside and the fans,
// are not built in one.
engine::Color MatchRunner::ShirtOf(TeamSide side, const TeamColors& opponent) const {
    return side == _simulation->Config().UserTeam ? KitAppearance::Regular(_settings.EquippedKitId) : opponent.Shirt;
}

void MatchRunner::AddAthlete(engine::Node& root, const gameplay::Athlete& athlete, const TeamColors& opponent) {
    const auto timing = FrameMarks::Measure("match-athlete");
    const std::string& kit = _settings.EquippedKitId;
    const TeamColors colors = DrawnAsOpponent(athlete.Side())
                                  ? opponent
                                  : TeamColors{KitAppearance::Regular(kit), KitAppearance::UserLibero(kit)};
    AthletePresenter& presenter =
        AthletePresenter::Create(root, _simulation->Team(athlete.Side()), athlete, _simulation.get(),
                                 {.ConnectedRig = _settings.ConnectedPlayerRig,
                                  .RegularKit = colors.Shirt,
                                  .LiberoKit = colors.Libero,
                                  .Library = ImportedAthleteLibrary::LoadWithGestures(),
                                  .Female = _settings.WomensTeams,
                                  .Reduced = GraphicsTier::PlayerLodOn()});
    // The list does not own the presenter, which lives below the root and goes with the court.
    _stage.Athletes.push_back(&presenter);
    presenter.ApplyCosmeticKit(kit, _settings.EquippedShoeId);
}

void MatchRunner::AddProps(engine::Node& root) {
    const auto timing = FrameMarks::Measure("match-props");
    // The feedback comes before the ball, which takes a reference to it, and the ball before its
    // staging for the same reason.
    _stage.Feedback = &ImpactFeedback::Create(root, *_simulation);
    _stage.Markers = &CourtMarkers::Create(root);
    _stage.Audio = &CourtAudio::Create(root, *_simulation);
    _stage.Ball = &BallPresenter::Create(root, *_simulation, *_stage.Feedback);
    if (!_simulation->IsWarmUp()) _stage.Staging = &BallStaging::Create(root, *_simulation, *_stage.Ball);
    // Only a warm-up without a rival gets the props and the cart.
    if (!_simulation->IsWarmUp() || _simulation->RivalPlaysItself()) return;
    _stage.Props = &WarmUpProps::Create(root, *_simulation);
    // The props are set just above, because the callback reads them from _stage whenever it is
    // asked.
    _stage.Ball->IsInCart = [this](float simTime) { return _stage.Props->HasTheBall(simTime); };
}

void MatchRunner::FinishHall(engine::Node& root, int hallParts) {
    const auto timing = FrameMarks::Measure("match-reflection");
    const engine::Node* stands = _stage.Fans ? &_stage.Fans->Owner() : nullptr;
    GraphicsTier::ApplyToHall(root, hallParts, stands);
    GraphicsTier::ApplyCourtFinish();
    GraphicsTier::OrderFloor(root);
}

void MatchRunner::SetUpCamera() {
    engine::Camera* camera = engine::Camera::Main();
    if (!camera) {
        engine::Node& node = engine::Node::Create("Main Camera");
        camera = &node.Add<engine::Camera>();
        camera->IsMain = true;
        _ownedCamera = node;
    }
    _cameraRig = camera->Owner().Get<PortraitCameraRig>();
    if (!_cameraRig) {
        _cameraRig = camera->Owner().Add<PortraitCameraRig>();
        // A rig on the runner's own camera goes with that camera, and one that was already there
        // is left alone. Only a rig added to a camera found in the scene has to be remembered for
        // removal.
        if (!_ownedCamera) _addedRig = _cameraRig;
    }
    _cameraRig->Configure(_simulation->Geometry(), true);
}

void MatchRunner::SetUpLight() {
    const engine::Light* light = engine::Scene::Find<engine::Light>();
    if (!light) _ownedLight = ArenaLighting::Create("Gym Light");
    ArenaLighting::ApplyAmbient();
    ArenaDressing::Light(light ? &light->Owner() : _ownedLight.Get());
    // Held before the two calls below change the quality, and only once, or the match's own values
    // would later be restored as the former ones.
    if (!_heldQuality) _heldQuality = ArenaLighting::HoldQuality();
    ArenaLighting::ApplyShadowQuality();
    GraphicsTier::ApplyQuality();
}

void MatchRunner::OpenMatch(engine::Node& root) {
    const auto timing = FrameMarks::Measure("match-hud");
    _stage.Hud = Owner().Get<MatchHud>();
    if (!_stage.Hud) _stage.Hud = Owner().Add<MatchHud>();
    _stage.Hud->Bind(*this, *_simulation);

    // The rig gets the bound HUD, so this follows Bind. SetUpCamera must have run as well.
    _cameraRig->BindInteraction(_stage.Hud, *this);
    _cameraRig->BindSimulation(*_simulation);
    _cameraRig->DressPicture(root);
    // The intro belongs to a match that has not begun. One taken up at a later tick or in another
    // phase opens without it.
    const bool fresh = _simulation->Clock().Tick() == 0 && _simulation->Phase() == gameplay::MatchPhase::PreServe;
    if (fresh) _cameraRig->PlayIntro(IntroSeconds);

    GrayboxCourtBuilder& court = *_stage.Court;
    // What was handed to ShowCompetition, ShowLeague and ShowCrests before the court stood was
    // only stored, and goes up now.
    court.ShowCompetition(_display.Competition, _display.Round);
    court.ShowLeague(_display.League);
    ApplyCrests();
    if (_simulation->IsWarmUp()) {
        court.ShowFixture({}, {});
        court.ShowNoScore();
    } else {
        court.ShowFixture(TeamName(TeamSide::Near), TeamName(TeamSide::Far));
        court.ShowScore(_simulation->Rules().ScoreNear(), _simulation->Rules().ScoreFar(), std::nullopt);
    }
}

void MatchRunner::HoldScreen() {
    // Any camera in the scene already fills the screen, so a waiting one is made only if there is
    // none.
    if (engine::Scene::Find<engine::Camera>()) return;
    engine::Node& node = engine::Node::Create("Preparing camera", &Owner());
    auto& camera = node.Add<engine::Camera>();
    camera.Background = {0.05f, 0.07f, 0.12f};
    // With no layers it draws no objects, just the background color.
    camera.Layers = 0;
    camera.Smooths = false;
    _waitingCamera = node;
}

void MatchRunner::ReleaseScreen() {
    if (!_waitingCamera) return;
    _waitingCamera->SetActive(false);
    _waitingCamera->Destroy();
}

// ---- Clubs and competition

std::optional<engine::Bounds> MatchRunner::ScoreboardBounds() const {
    return _stage.Court ? _stage.Court->ScoreboardBounds() : std::nullopt;
}

std::optional<engine::Vec3> MatchRunner::DrawnBall() const {
    const engine::Node* ball = _stage.Ball ? &_stage.Ball->Owner() : nullptr;
    // A ball scaled to zero counts as hidden and gives no position.
    return ball && ball->LocalScale().X > 0.0f ? std::optional(ball->Position()) : std::nullopt;
}

// The club's own name stands in for the roster's on the user's side only, and only if it is not
// empty. The result refers to stored text, so it must not be kept beyond a change of name or
// match.
const std::string& MatchRunner::TeamName(TeamSide side) const {
    const bool isUser = side == _simulation->Config().UserTeam;
    return isUser && !_display.ClubName.empty() ? _display.ClubName : _simulation->Team(side).Roster().TeamName();
}

void MatchRunner::ShowCompetition(std::string competition, std::string round) {
    _display.Competition = std::move(competition);
    _display.Round = std::move(round);
    if (_stage.Court) _stage.Court->ShowCompetition(_display.Competition, _display.Round);
}

void MatchRunner::ShowLeague(std::optional<LeagueArt> league) {
    _display.League = std::move(league);
    if (_stage.Court) _stage.Court->ShowLeague(_display.League);
}

// Only stored: OpenMatch and ApplyCrests read it, so it has to be set before them to be seen.
void MatchRunner::ShowClubName(std::string name) { _display.ClubName = std::move(name); }

void MatchRunner::ShowCrests(CrestArt user, CrestArt rival) {
    _display.UserCrest = std::move(user);
    _display.RivalCrest = std::move(rival);
    ApplyCrests();
}

void MatchRunner::ApplyCrests() {
    // ShowCrests and OpenMatch both come here, and whichever is later finds the court and both
    // crests in place.
    if (!_stage.Court || !_simulation || !_display.UserCrest || !_display.RivalCrest) return;
    const bool userNear = _simulation->Config().UserTeam == TeamSide::Near;
    const CrestArt& user = *_display.UserCrest;
    const CrestArt& rival = *_display.RivalCrest;
    // The near side's crest comes first. If the user plays on the far side, the rival's is passed
    // first.
    _stage.Court->ShowCrests(userNear ? user : rival, userNear ? rival : user);
    _stage.Court->ShowClubFlag(user, KitAppearance::ToColor(app::KitCatalog::Shirt(_settings.EquippedKitId)),
                               _display.ClubName, userNear);
}

void MatchRunner::ApplyCosmeticKit(std::string kit) {
    _settings.EquippedKitId = std::move(kit);
    // During a staged build this reaches only the athletes made so far, and AddTeams makes up for
    // the rest.
    for (AthletePresenter* athlete : _stage.Athletes) {
        athlete->ApplyCosmeticKit(_settings.EquippedKitId, _settings.EquippedShoeId);
        GraphicsTier::LightenAthlete(athlete->Owner(), athlete->Bone(engine::HumanBone::Hips));
    }
}

} // namespace presentation
