/*
 * Brings the shell up and takes it down. OnCreated makes the parts that need only the shell;
 * OnStarted then shows the loading screen and runs Boot, which opens the profile and waits for the
 * gym and the graphics. Initialize ties session, services and screens together, and everything
 * that reads `_session` before that has to reckon with null. A start can repeat itself: in the
 * same shell after the player has chosen between two clubs, or in a new shell when LookIntoCloud
 * destroys this one.
 */
#include <exception>
#include <filesystem>

#include "app/profile/save/JsonProfileCodec.h"
#include "base/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Tasks.h"
#include "engine/platform/Application.h"
#include "engine/platform/DoubleTap.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "presentation/device/FrameMarks.h"
#include "presentation/device/LeanPicture.h"
#include "presentation/preparation/PipelineWarmUp.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/IRenderPass.h"
#include "presentation/shell/ShellSound.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/shell/services/ApplicationServices.h"
#include "presentation/shell/services/ClubCloud.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/MatchHintDirector.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "presentation/training/directors/WarmUpDirector.h"
#include "presentation/widgets/PhoneFonts.h"
#include "presentation/widgets/PhoneText.h"
#include "presentation/widgets/StartupLoader.h"

namespace presentation {

namespace {

/// The player must not be left with the loading screen.
void TryToStart(IRenderPass& pass, const std::function<void()>& start) {
    // The error ends here and is shown, so the caller goes on as after a success. Boot relies on
    // that to get as far as `Ready`, even when no club could be opened.
    try {
        start();
    } catch (const std::exception& error) {
        engine::Log::Exception("Starting the game", std::current_exception());
        pass.ShowBrokenStart(error);
    }
}

// The answer comes long after this call has returned, so the callback holds its own copies of
// `cloud`, `clubs` and `start`; `pass` alone is held by reference and must outlive the question.
// When GoOnWith gives back another pair, the player is asked again with that one, and `start` runs
// once it gives back nothing.
void AskForClub(IRenderPass& pass, const ClubCloud& cloud, const ClubCloud::TwoClubs& clubs,
                const std::function<void()>& start) {
    engine::DoubleTap::NoteGone();
    pass.AskForClub(clubs, [=, &pass](ClubCloud::Place place) {
        TryToStart(pass, [&] {
            if (const auto changed = cloud.GoOnWith(place, clubs)) return AskForClub(pass, cloud, *changed, start);
            start();
        });
    });
}

} // namespace

ApplicationShell::ApplicationShell(PassMaker makePass, Backdrop backdrop) : _makePass(makePass), _wanted(backdrop) {}
ApplicationShell::~ApplicationShell() = default;

std::string ApplicationShell::ProfileDirectory() {
    return std::filesystem::absolute(engine::Application::Current().DataPath()) / "Profile";
}

void ApplicationShell::OnCreated() {
    _sound = std::make_unique<ShellSound>(*this);
    _frame = std::make_unique<ShellFrame>(*this);
    _blocks = std::make_unique<ShellBlocks>(*this);
    // Comes last, so that frame, blocks and sound already exist when the maker is handed the
    // shell.
    _pass = _makePass(*this);

    // Where nothing else draws, the screen is navy.
    auto& clear = engine::Node::Create("Application frame clear", &Owner()).Add<engine::Camera>();
    clear.Depth = -100.0f;
    clear.Layers = 0;
    clear.Background = AppVisuals::Navy;

    if (_wanted == Backdrop::None) return;
    const auto timing = FrameMarks::Measure("start-backdrop");
    _backdrop = &engine::Node::Create("Staged menu gym", &Owner()).Add<AppBackdrop>();
}

void ApplicationShell::OnStarted() {
    // Initialize was called before the start, with a repository of the caller's choice. No loading
    // screen and no Boot then, and `_isProduction` stays false.
    if (_isOpen) return;
    ShowLoader();
    Run(Boot());
}

void ApplicationShell::ShowLoader() {
    _loader = Hold(StartupLoader::Show(_frame->Panel()));
    _loader->Done
        .Add([this] {
            // Comes before the look into the cloud, which CanBeginAnew refuses as long as
            // `_loader` is set.
            _loader = nullptr;
            if (_backdrop) _backdrop->RestartMood();
            if (_wasAway && !HasClub()) LookIntoCloud();
        })
        .Forever();
}

engine::Routine ApplicationShell::Boot() {
    // Leaves others a frame in which to call Initialize themselves; the test of `_isOpen` below
    // then ends this start.
    co_yield engine::NextFrame;
    if (_isOpen) {
        // Somebody else has begun the game.
        _loader->Remove();
        _loader = nullptr;
        co_return;
    }
    // Set before the profile is opened, because Initialize already renders and the screens ask
    // IsProduction and AwaitsTraining.
    _opensTraining = _isProduction = true;
    OpenProfile();
    // The player is asked something, and the start begins anew with his answer.
    if (!_loader) co_return;
    // Without a graphics card it takes seconds to draw a hall for the first time. Something moves meanwhile.
    if (_session && LeanPicture::IsOn() && !engine::Application::Current().IsHeadless())
        _session->StagePresentation = true;
    // The loading screen goes on moving while the hall is drawn for the first time. Pictures that are taken without a
    // window must not depend on how fast that is.
    constexpr double FrameOfTheLoader = 0.05;
    if (!engine::Application::Current().IsHeadless()) engine::Graphics::PatienceForNew = FrameOfTheLoader;
    co_yield engine::NextFrame;
    co_yield engine::NextFrame;
    while (_backdrop && _backdrop->IsBuilding()) co_yield engine::NextFrame;
    // At least one more frame passes after the gym is built, so that the answer is about a frame
    // with the finished gym in it.
    do co_yield engine::NextFrame;
    while (engine::Graphics::IsIncomplete());
    engine::Graphics::PatienceForNew = 0.0;
    // `_loader` is not cleared here: the handler in ShowLoader does that when `Done` is raised,
    // and until then IsLoading stays true.
    if (_loader) _loader->Ready();
}

void ApplicationShell::OpenProfile() {
    const auto timing = FrameMarks::Measure("start-initialize");
    TryToStart(*_pass, [this] {
        const std::string folder = ProfileDirectory();
        const ClubCloud cloud(folder);
        if (const auto clubs = cloud.Restore()) {
            // The empty `_loader` also tells Boot, which is waiting for this call to return, to
            // stop instead of going on without a club.
            _loader->Remove();
            _loader = nullptr;
            return AskForClub(*_pass, cloud, *clubs, [this] {
                _frame->Clear();
                // Initialize has not run on this path, so `_isOpen` is still false and OnStarted
                // shows a new loading screen and runs a second Boot, which asks Restore again.
                OnStarted();
            });
        }
        Initialize(std::make_unique<app::ProfileRepository>(folder, std::make_unique<app::JsonProfileCodec>()));
        // Holds a copy of `cloud`, as the subscriptions outlive this function.
        const auto backUp = [cloud] { cloud.BackUp(); };
        // The subscriptions below come too late for what Initialize did, so an open club is copied
        // once by hand.
        if (_session->IsReady()) backUp();
        _following.push_back(_session->ProfileCommitted.Add(backUp));
        // Nothing else tells that a match's result was saved.
        _following.push_back(_session->Changed.Add(backUp));
    });
}

void ApplicationShell::LookIntoCloud() {
    // `_wasAway` stays set after a refusal, so the look is still owed and can be made later.
    if (!CanBeginAnew()) return;
    _wasAway = false;
    const ClubCloud cloud(ProfileDirectory());
    // The club that is open may stay if its repository is not behind and the cloud has nothing
    // new. In every other case, and without a club, the whole shell is replaced.
    if (HasClub() && !_session->Repository()->MayBeBehind() && !cloud.HasNews()) return cloud.BackUp();
    if (_session) _session->Close();
    _frame->Disarm();
    // Must be set before the node is destroyed: OnDestroyed reads it to create the successor, and
    // Render builds nothing more from here on.
    _beginsAnew = true;
    Owner().Destroy();
}

bool ApplicationShell::HasClub() const { return _isOpen && _session->IsReady(); }

bool ApplicationShell::CanBeginAnew() const {
    if (!_isProduction || _loader || _pass->HoldsPlayer()) return false;
    const auto isBusy = [this] {
        return _session->SaveBlocked() || _session->Runner() || HasForeignMatch() || _ads.IsShowing();
    };
    // HasClub has to be asked first. Without a club `_session` may be null, and `isBusy` would
    // read through it.
    return !HasClub() || !isBusy();
}

void ApplicationShell::Initialize(std::unique_ptr<app::ProfileRepository> repository) {
    // Asks for `_session` and not for `_isOpen`, so a first call that threw halfway counts as well
    // and cannot be repeated on this shell.
    if (_session) throw base::InvalidOperationError("Application shell is already initialized.");
    _session = &Owner().Add<MatchSessionController>();
    AddServices();
    // Before the session is initialized, so that events it raises while doing so are heard.
    FollowSessionEvents();
    PhoneText::Initialise();
    _session->Initialize(std::move(repository));
    ApplyLanguage(_session->IsReady() ? Profile()->Preferences.Language : std::string());
    if (!Loc::HasTexts())
        throw base::InvalidOperationError(Loc::Problem().empty() ? "The game's texts are missing." : Loc::Problem());
    _services->Initialize(*this);
    _pass->MakeScreens();
    _ads.InitializeAds();
    // Stays false if anything above throws, and HasClub with it. It is true before the first
    // Render, so screens built there find the shell initialized.
    _isOpen = true;
    Render();
}

// The order matters: the directors take the session by reference, and the training director takes
// the warm-up as well. The services are only added here; Initialize sets them up once the texts
// are there.
void ApplicationShell::AddServices() {
    _warmUp = &Owner().Add<WarmUpDirector>(*_session);
    _training = &Owner().Add<TrainingDirector>(*_session, *_warmUp);
    Owner().Add<MatchHintDirector>(*_session);
    _services = &Owner().Add<ApplicationServices>();
}

void ApplicationShell::FollowSessionEvents() {
    const auto follow = [this](base::Event<>& event, std::function<void()> handler) {
        _following.push_back(event.Add(std::move(handler)));
    };
    follow(_session->BeforeMatch, [this] {
        if (_backdrop) _backdrop->Owner().SetActive(false);
        PipelineWarmUp::NoteBusy();
        _sound->StopFinishSound();
    });
    follow(_session->Changed, [this] { FollowSession(); });
    // They may be the first to tell that the session has moved on.
    follow(_warmUp->Changed, [this] { FollowSession(); });
    follow(_training->Changed, [this] { FollowSession(); });
}

void ApplicationShell::ApplyLanguage(const std::string& pick) {
    PhoneFonts::Use(_frame->Panel(), PhoneText::Apply(pick));
}

// The subscriptions go first, so that no event reaches a handler that uses the sound or the
// screens while they are being taken down.
void ApplicationShell::OnDestroyed() {
    _ads.DisposeAds();
    _following.clear();
    _sound->Release();
    // Elements hold screens by reference.
    _frame->Root().Clear();
    _screens.clear();
    // Set by LookIntoCloud. The task below runs when this shell is gone, so it takes the name and
    // the backdrop by value; `makePass` refers to the function itself and not to the member, and
    // stays valid.
    if (!_beginsAnew) return;
    // In the next frame nothing is left of this one.
    engine::Tasks::Post([name = Owner().Name, &makePass = _makePass, backdrop = _wanted] {
        engine::Node::Create(name).Add<ApplicationShell>(makePass, backdrop);
    });
}

} // namespace presentation
