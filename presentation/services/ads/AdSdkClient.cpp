/*
 * Turns the answers of the ads service, which may come at once, late or from any thread, into
 * callbacks for the main thread that end with their owner. The clients wrap what they hand to the
 * service with `_inbox.Once`, and a successful load comes out as a NativeAd, which does the same
 * for the signals of its show. Consent runs in two steps on the rewarded client, first an update
 * and then the form. Failures are logged here, and callers get at most a code or a flag.
 */
#include "presentation/services/ads/AdSdkClient.h"

#include "engine/core/Log.h"
#include "engine/platform/Platform.h"

namespace presentation {
namespace {

bool IsIos() { return engine::Platform::Current().Device == engine::Platform::Kind::Iphone; }
bool IsDevelopment() { return engine::Platform::Current().IsDevelopment; }

void Warn(std::string_view step, const std::string& problem) {
    engine::Log::Warning("Ads " + std::string(step) + ": " + problem);
}

std::string StepName(AdsService::Kind kind, std::string_view step) {
    return std::string(kind == AdsService::Kind::Rewarded ? "rewarded " : "interstitial ").append(step);
}

bool IsBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n") == std::string::npos; }

} // namespace

// ---- A loaded advertisement

void NativeAd::Show(AdSignals signals) {
    const auto tell = [this](std::function<void()> signal) {
        return _inbox.Once([signal = std::move(signal)](NativeAd&) {
            if (signal) signal();
        });
    };
    const auto closed = tell(signals.Closed);
    _ad->Show({tell(signals.Opened), tell(signals.Earned), closed,
               [step = StepName(_kind, "show"), closed](const AdsError& error) {
                   // This runs on whatever thread the service uses, so it holds copies of the step
                   // name and of `closed` instead of touching the NativeAd. A failed show then
                   // ends the way a normal one does.
                   Warn(step, error.Text);
                   closed();
               }});
}

void AdSdkClient::Load(Loaded completed) {
    using Ad = std::shared_ptr<ServiceAd>;
    using Error = std::optional<AdsError>;
    const auto answered = [completed = std::move(completed)](const AdSdkClient& client, const Ad& ad,
                                                             const Error& error) {
        if (ad && !error) {
            if (client._kind == AdsService::Kind::Rewarded) engine::Log::Info("Ads ready: " + client._unit);
            return completed(std::make_unique<NativeAd>(ad, client._kind), 0);
        }
        // With neither an advertisement nor an error the default stands in, so the caller hears
        // code -1. An advertisement that comes with an error counts as failed too.
        const AdsError problem = error.value_or(AdsError());
        Warn(StepName(client._kind, "load"), problem.Text);
        completed(nullptr, problem.Code);
    };
    AdsService::Current().Load(_kind, _unit, _inbox.Once(answered));
}

// ---- Videos for a reward

RewardedAdSdkClient::RewardedAdSdkClient(const RewardedAdConfiguration& configuration)
    : AdSdkClient(AdsService::Kind::Rewarded, configuration.UnitId(IsIos(), IsDevelopment())),
      _isTesting(IsDevelopment() || configuration.UseTestAds) {}

bool RewardedAdSdkClient::CanRequestAds() const { return _goesWithoutConsent || AdsService::Current().CanRequestAds(); }

bool RewardedAdSdkClient::PrivacyOptionsRequired() const { return AdsService::Current().PrivacyOptionsRequired(); }

AdsService::Answer RewardedAdSdkClient::Answered(const char* step, std::function<void(bool)> then) const {
    return _inbox.Once([step, then = std::move(then)](AdSdkClient&, const std::optional<AdsError>& error) {
        if (error) Warn(step, error->Text);
        then(error.has_value());
    });
}

void RewardedAdSdkClient::GatherConsent(std::function<bool()> mayAsk, std::function<void(bool)> completed) {
    const auto updated = [this, mayAsk = std::move(mayAsk), completed = std::move(completed)](bool hasFailed) {
        // Set anew by each update, so a waiver from an earlier failure ends once an update
        // succeeds. In a release build without UseTestAds it stays false, and the decision is left
        // to the service.
        _goesWithoutConsent = hasFailed && _isTesting;
        // `mayAsk` is asked after the update has answered, since the player may have moved on
        // while it ran.
        if (hasFailed || !mayAsk()) return completed(false);
        AdsService::Current().ShowConsentFormIfRequired(Answered("consent form", [this, completed](bool hasNoForm) {
            _goesWithoutConsent = hasNoForm && _isTesting;
            completed(!hasNoForm);
        }));
    };
    AdsService::Current().UpdateConsent(Answered("consent update", updated));
}

void RewardedAdSdkClient::ShowPrivacyOptions(Completed completed) {
    // A failure is logged by Answered, and `completed` runs all the same, so the caller is not
    // left waiting.
    AdsService::Current().ShowPrivacyOptions(
        Answered("privacy options", [completed = std::move(completed)](bool) { completed(); }));
}

void RewardedAdSdkClient::Initialize(std::function<void(bool)> completed) {
    AdsService::Current().Initialize(_inbox.Once([completed = std::move(completed)](AdSdkClient&, bool hasStarted) {
        engine::Log::Info(std::string("Ads started: ") + (hasStarted ? "True" : "False"));
        completed(hasStarted);
    }));
}

// ---- Between two matches

InterstitialAdSdkClient::InterstitialAdSdkClient(const RewardedAdConfiguration& configuration)
    : AdSdkClient(AdsService::Kind::Interstitial, configuration.InterstitialUnitId(IsIos(), IsDevelopment())) {}

void InterstitialAdSdkClient::Load(Loaded completed) {
    // Answers before it returns, with the same -1 that AdsError has by default.
    if (IsBlank(Unit())) return completed(nullptr, -1);
    AdSdkClient::Load(std::move(completed));
}

} // namespace presentation
