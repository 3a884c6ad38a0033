/*
 * Leads from consent through the start of the service to a loaded video, with Tick choosing the
 * next step every frame. Start opens the way by asking for consent; while an answer is awaited or
 * a video shows, Tick takes no further step. Without consent the slot is emptied, and once the
 * service runs, Keep takes care of loading.
 */
#include "presentation/services/ads/RewardedAdProvider.h"

namespace presentation {
namespace {

/// All in seconds.
constexpr double ServiceRetry = 30.0, ConsentRetry = 60.0, PreparationWait = 1.0;

} // namespace

void RewardedAdProvider::Start() {
    if (std::exchange(_hasStarted, true)) return;
    GatherConsent();
}

void RewardedAdProvider::Tick() {
    // A time without permission to ask clears the answer, so a player who declined can be asked
    // again afterwards.
    if (!MayAsk()) _hasAnswered = false;
    if (!_hasStarted || _isAsking || Showing()) return;
    if (!_client.CanRequestAds()) {
        Forget();
        if (MayAsk() && !_hasAnswered && Now() >= _askAt) GatherConsent();
    } else if (_isRunning) {
        Keep();
    } else if (!_isStarting && Now() >= _startAt) {
        StartService();
    }
}

bool RewardedAdProvider::SdkReady() const { return _isRunning && !_isAsking && _client.CanRequestAds(); }

void RewardedAdProvider::StartService() {
    _isStarting = true;
    _client.Initialize([this](bool hasStarted) {
        _isStarting = false;
        _isRunning = hasStarted;
        // Tick lets loading begin in this same frame; a failed start is tried again after 30
        // seconds.
        if (hasStarted)
            Tick();
        else
            _startAt = Now() + ServiceRetry;
        Changed.Raise();
    });
}

// ---- Consent

void RewardedAdProvider::GatherConsent() {
    _isAsking = true;
    _client.GatherConsent(MayAsk, [this](bool hasAnswered) {
        _hasAnswered = hasAnswered;
        EndConsent();
    });
}

void RewardedAdProvider::EndConsent() {
    _hasAsked = true;
    // Must be settled before Tick, as must `_askAt`: while `_isAsking` holds, Tick returns early,
    // and with a past `_askAt` a failed round would be asked again at once.
    _isAsking = false;
    _askAt = Now() + ConsentRetry;
    Tick();
    Changed.Raise();
}

void RewardedAdProvider::PrivacyOptions() {
    if (!PrivacyOptionsRequired() || _isAsking || Showing()) return;
    _isAsking = true;
    Forget();
    Changed.Raise();
    _client.ShowPrivacyOptions([this] {
        _hasAnswered = true;
        RetryNow();
        _startAt = Now();
        EndConsent();
    });
}

// ---- Showing

void RewardedAdProvider::Show(AdSignals signals) {
    if (!CanPresent()) return signals.Closed();
    Present(signals);
}

std::string_view RewardedAdProvider::State() const {
    if (Showing()) return "showing";
    if (CanPresent()) return "ready";
    if (!_hasStarted || _isAsking) return "starting";
    if (!_client.CanRequestAds()) return "blocked";
    if (!_isRunning) return "starting";
    if (IsLoading()) return "loading";
    return IsBackingOff() ? "backoff" : "idle";
}

bool RewardedAdProvider::PreparationMayLeave(std::optional<double> sinceIntroEnd, bool isOffline,
                                             const RewardedAdProvider* ads) {
    if (!sinceIntroEnd) return false;
    // With a video loading, the answer is no at 0.4 seconds after the intro and yes at 1.0; in
    // backoff it is yes at once.
    return isOffline || !ads || *sinceIntroEnd >= PreparationWait || ads->State() != "loading";
}

} // namespace presentation
