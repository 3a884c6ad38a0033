/*
 * Connects rewarded videos and interstitials with the shell's screens, profile and telemetry.
 * InitializeAds chooses real or simulated presentations and builds the claim controller, whose
 * presence marks the whole as running; TickAds then drives it. Screens report their visit through
 * NoteAdVisits, ask AdShown what to display and call Request on a tap, and the outcome returns
 * through AdStateChanged. Callbacks that alter what a screen shows only set a flag, which TickAds
 * turns into a render when the screen may be rebuilt.
 */
#include "presentation/shell/services/ShellAds.h"

#include <algorithm>
#include <utility>

#include "base/Clock.h"
#include "base/EnumNames.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/services/ads/InterstitialAdProvider.h"
#include "presentation/services/ads/RewardedAdProvider.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/services/telemetry/TelemetryPayload.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/shell/services/TrustedTime.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {
namespace {

/// Away for so long, the player finds no video that was loaded before.
constexpr std::int64_t LongestAbsence = 1800 * base::TicksPerSecond;
/// Seconds for which loading counts as the next video after the last.
constexpr double ReloadLasts = 60.0;
// Keeps the two kinds apart in one event: code 3 is tracked as 3 for a rewarded video and as 103
// for an interstitial.
constexpr std::int32_t InterstitialCodes = 100;

} // namespace

ShellAds::ShellAds(ApplicationShell& shell)
    : _shell(shell), _curtain(shell, _simulated, _simulatedInterstitial), _breaks(shell) {}
ShellAds::~ShellAds() = default;

// ---- From start to end

void ShellAds::InitializeAds() {
    MatchSessionController& session = _shell.Session();
    // May be called again and again: it waits for the session, does nothing while the claims
    // exist, and builds everything anew after DisposeAds.
    if (_claims || !session.IsReady()) return;
    // Noted only while empty, so a later start does not move the first day.
    if (_shell.Profile()->FirstLocalDay.empty())
        session.Remember([](app::ProfileData& profile) {
            app::ProgressionService::NoteFirstDay(profile, ApplicationShell::LocalDay());
        });
    _time = std::make_unique<TrustedTime>(session, _shell.Services(), [this] { _hasChanged = true; });
    if (AdsService::Current().Exists()) AddProviders();
    // Outside development the simulated ads have nothing to show, so a build without the ads
    // service does not hand out rewards for pretended videos.
    _simulated.NoFill = _simulatedInterstitial.NoFill = !engine::Platform::Current().IsDevelopment;
    AddClaims();
}

void ShellAds::AddProviders() {
    const auto configuration = RewardedAdConfiguration::Load();
    const auto trackFailures = [this](AdSlot& ads, std::int32_t offset) {
        ads.LoadFailed
            .Add([this, offset](std::int32_t code) {
                _shell.Services().Track(ApplicationEvent::AdLoadFailed, code + offset);
            })
            .Forever();
    };
    // Created before the interstitials, whose callbacks read it without a null check.
    _native = std::make_unique<RewardedAdProvider>(configuration);
    _native->MayAsk = [] { return MatchRunner::Live() == 0; };
    _native->Changed.Add([this] { _hasChanged = true; }).Forever();
    trackFailures(*_native, 0);
    _nativeInterstitials = std::make_unique<InterstitialAdProvider>(
        configuration, [this] { return _native->SdkReady(); },
        [this] { return _native->Showing() || MatchRunner::Live() > 0; });
    trackFailures(*_nativeInterstitials, InterstitialCodes);
}

void ShellAds::AddClaims() {
    // The simulated pair stands in when AddProviders was not run, so that call has to come first.
    IRewardedPresentation* videos = &_simulated;
    IInterstitialPresentation* interstitials = &_simulatedInterstitial;
    if (_native) {
        videos = _native.get();
        interstitials = _nativeInterstitials.get();
    }
    _breaks.Start(*interstitials);
    _claims = std::make_unique<RewardedClaimController>(
        RewardedClaimController::Journal{.Read = [this] { return _shell.Profile(); },
                                         .IsBlocked = [this] { return _shell.Session().SaveBlocked(); },
                                         .Save =
                                             [this](const auto& change, Action then) {
                                                 // The next step of a claim waits for the shell to
                                                 // call back after the save. It then runs in one
                                                 // Together block with the render, so the screen is
                                                 // drawn from the state that step leaves.
                                                 _shell.Save(change, [this, then = std::move(then)] {
                                                     _shell.Together([&] {
                                                         then();
                                                         _shell.Render();
                                                     });
                                                 });
                                             },
                                         .TrustedTime = [this] { return TileNow(); }},
        *videos);
    _claims->StateChanged.Add([this](auto step, Kind kind) { AdStateChanged(step, kind); }).Forever();
}

void ShellAds::DisposeAds() {
    // The controller goes first because it was given a reference to the provider, and the
    // interstitials go before the rewarded provider that their callbacks use.
    _claims = nullptr;
    _nativeInterstitials = nullptr;
    _native = nullptr;
    _time = nullptr;
}

void ShellAds::TickAds() {
    if (!_claims) return;
    AskServerTime(false);
    if (_native) TickProviders();
    _claims->Pump();
    _simulated.Tick(engine::Time::Delta());
    _curtain.Tick();
    const bool canRebuild = !_shell.Session().Runner() && !_shell.Frame().IsInUse();
    // The flag is taken only when a rebuild is possible. A change during a match or while the
    // frame is in use stays noted, and several changes end in one render.
    if (canRebuild && std::exchange(_hasChanged, false)) _shell.Render();
}

void ShellAds::TickProviders() {
    const MatchSessionController& session = _shell.Session();
    // The player is asked for his consent then.
    if (!_shell.IsLoading() && !_shell.FirstRunPending()) _native->Start();
    // During a live match a video is wanted only if an offer that was not capped has been shown or
    // the session is preparing; with no live match it is always wanted.
    _native->Wanted = _wasOffered || MatchRunner::Live() == 0 || session.Preparing();
    _native->Tick();
    // Looked at once a second; in between, Wanted keeps its last value, so a break that becomes
    // owed can be noticed up to a second late.
    if (const double now = engine::Time::Real(); now >= _nextCheck) {
        _nextCheck = now + 1.0;
        _nativeInterstitials->Wanted = MatchRunner::Live() == 0 && _breaks.IsOwed();
    }
    _nativeInterstitials->Tick();
}

void ShellAds::NoteAdAbsence(bool isPaused) {
    // Pausing stores the time and returning takes it out again, with 0 for not away. A return
    // after exactly 1800 seconds expires the loaded video, one after 1799 does not, and a return
    // without a pause before it changes nothing.
    const std::int64_t now = ApplicationShell::UtcNow(), left = std::exchange(_leftAt, isPaused ? now : 0);
    if (!isPaused && left != 0 && now - left >= LongestAbsence && _native) _native->Expire();
}

bool ShellAds::PreparationExitReady(std::optional<double> sinceIntroEnd) const {
    return RewardedAdProvider::PreparationMayLeave(sinceIntroEnd, PlatformServices::Current().IsOffline(),
                                                   _native.get());
}

bool ShellAds::IsShowing() const {
    const auto profile = _shell.Profile();
    // A rewarded video is recognised by its claim in the profile, not by asking a provider, so
    // this works alike for real and simulated ones.
    return _breaks.IsShowing() || std::ranges::any_of(profile->RewardClaims, [](const app::RewardClaimData& claim) {
               return claim.State == app::RewardClaimState::InFlight;
           });
}

void ShellAds::AskServerTime(bool now) {
    if (_time) _time->Ask(now);
}

// Without the time service the answer is empty, which callers must take as time unknown, not as
// zero.
std::optional<TileClock::Reading> ShellAds::TileNow() const { return _time ? _time->Now() : std::nullopt; }

// ---- What screens offer

std::string ShellAds::SheetVisit() const { return _screenVisit + "|" + _shell.Navigation.Overlay; }

void ShellAds::NoteAdVisits(std::string screen) {
    // Kept even before the claims exist, since AdShown and SheetVisit build on it. With screen
    // "club" and overlay "bag" the visits are "club" and "club|bag", so the same sheet over
    // another screen is a visit of its own.
    _screenVisit = std::move(screen);
    if (!_claims) return;
    AdOfferGate::Visits visits{_screenVisit};
    if (_shell.Navigation.HasSheet()) visits.insert(SheetVisit());
    _gate.Visit(std::move(visits));
}

ShellAds::Offer ShellAds::AdShown(Kind kind, std::string_view offer, bool isCapped, bool isInSheet,
                                  std::optional<std::string_view> place) {
    if (!_claims) return Offer::Hidden;
    _wasOffered = _wasOffered || !isCapped;
    if (!_shell.IsLoading())
        TrackOnce(ApplicationEvent::AdOpportunity, kind, offer, isCapped ? "capped" : AdStateLabel());
    // Offers that share a place share one key in the gate, while telemetry above still tells them
    // apart by offer.
    const std::string key = std::string(base::NameOf(kind)) + ":" + std::string(place.value_or(offer));
    // A capped offer is passed on as neither ready nor coming, and is hidden below whatever the
    // gate answers.
    const Offer state = _gate.Offer(isInSheet ? SheetVisit() : _screenVisit, key, !isCapped && _claims->AdReady(),
                                    !isCapped && AdComing());
    return isCapped ? Offer::Hidden : state;
}

bool ShellAds::AdComing() const {
    if (!_native) return _simulated.Loading;
    // Any other state counts as coming, so the gate hears of no hope only when the provider has
    // backed off or is blocked.
    return _native->State() != "backoff" && _native->State() != "blocked";
}

bool ShellAds::CanOffer(Kind kind, std::string_view bagId) const { return _claims && _claims->CanOffer(kind, bagId); }

void ShellAds::Request(Kind kind, std::string_view bagId, Ended ended) {
    if (!CanOffer(kind, bagId)) return;
    // Stored before the request, so an outcome reported during the call finds it. A refused
    // request returns above without calling `ended`.
    _ended = std::move(ended);
    _claims->Request(kind, bagId);
}

void ShellAds::AdStateChanged(RewardedClaimController::Step step, Kind kind) {
    using enum RewardedClaimController::Step;
    switch (step) {
        case Started:
            _breaks.NoteAd();
            return TrackAd(ApplicationEvent::AdStarted, kind);
        case Completed:
            // Nothing is settled yet: the callback waits for Granted or Interrupted.
            return;
        case Granted:
        case Interrupted:
            _lastEnded = engine::Time::Real();
            TrackAd(step == Granted ? ApplicationEvent::AdRewarded : ApplicationEvent::AdInterrupted, kind);
            // Taken out before it is called, so it runs once, and a new request made inside it
            // keeps its own callback.
            if (const Ended ended = std::exchange(_ended, nullptr)) ended(step == Granted);
    }
}

engine::menu::Button& ShellAds::AdButton(engine::menu::Element& parent, std::string_view marks, std::string_view title,
                                         std::string_view subtitle, Action action) {
    engine::menu::Button& button = _shell.Blocks().Button(parent, marks, {}, std::move(action));
    button.AddClass("ad-button").Add(".ad-play").Add<AppArt>({}, "play-triangle", engine::Color::Hex(0x0D245C));
    engine::menu::Element& words = button.Add(".ad-words");
    AppVisuals::Text(words, title, true).AddClass("ad-title");
    // An empty subtitle adds no element, so the title stands alone.
    if (!subtitle.empty()) AppVisuals::Text(words, subtitle, false).AddClass("ad-sub");
    return button;
}

// ---- Consent

bool ShellAds::PrivacyOptionsRequired() const { return _native && _native->PrivacyOptionsRequired(); }

void ShellAds::PrivacyOptions() {
    if (_native) _native->PrivacyOptions();
}

// ---- For those who study the offers

std::string ShellAds::AdStateLabel() const {
    std::string state = _simulated.Loading ? "loading" : _simulated.NoFill ? "backoff" : "simulated";
    if (_native) state = _native->State();
    // For a video that ended at second 100, loading is called "reloading" at second 130 and plain
    // "loading" again from 160 on. Before the first has ended it is never "reloading".
    const bool isNext = _lastEnded && engine::Time::Real() - *_lastEnded < ReloadLasts;
    return state == "loading" && isNext ? "reloading" : state;
}

void ShellAds::TrackAd(ApplicationEvent event, Kind kind, std::string_view adState) {
    _shell.Services().TrackAd(event, static_cast<std::int64_t>(kind), TelemetryPayload::PlacementLabel(kind), adState);
}

void ShellAds::TrackOnce(ApplicationEvent event, Kind kind, std::string_view offer, std::string_view adState) {
    const std::string key = std::string(base::NameOf(event)) + ":" + std::string(base::NameOf(kind)) + ":";
    // The ad state is not part of the key, so only the first one is reported: an offer first seen
    // while loading is not tracked again once its video is ready.
    if (_tracked.insert(key + std::string(offer)).second) TrackAd(event, kind, adState);
}

void ShellAds::TrackAdOffered(Kind kind, std::string_view offer) {
    TrackOnce(ApplicationEvent::AdOffered, kind, offer);
}

} // namespace presentation
