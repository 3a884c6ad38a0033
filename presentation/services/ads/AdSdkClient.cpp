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
    _signals = std::make_shared<AdSignals>(std::move(signals));
    const auto tell = [told = std::weak_ptr(_signals)](std::function<void()> AdSignals::*which) {
        return [told, which] {
            engine::Tasks::Post([told, which] {
                const auto signals = told.lock();
                if (const auto signal = signals ? std::exchange((*signals).*which, nullptr) : nullptr) signal();
            });
        };
    };
    _ad->Show({tell(&AdSignals::Opened), tell(&AdSignals::Earned), tell(&AdSignals::Closed),
               [step = StepName(_kind, "show"), close = tell(&AdSignals::Closed)](const AdsError& error) {
                   Warn(step, error.Text);
                   close();
               }});
}

void AdSdkClient::Load(Loaded completed) {
    using Ad = std::shared_ptr<ServiceAd>;
    using Error = std::optional<AdsError>;
    AdsService::Current().Load(
        _kind, _unit,
        Once(std::function([kind = _kind, unit = _unit, completed = std::move(completed)](Ad ad, Error error) {
            if (ad && !error) {
                if (kind == AdsService::Kind::Rewarded) engine::Log::Info("Ads ready: " + unit);
                return completed(std::make_unique<NativeAd>(std::move(ad), kind), 0);
            }
            const AdsError problem = error.value_or(AdsError());
            Warn(StepName(kind, "load"), problem.Text);
            completed(nullptr, problem.Code);
        })));
}

// ---- Videos for a reward

RewardedAdSdkClient::RewardedAdSdkClient(const RewardedAdConfiguration& configuration)
    : AdSdkClient(AdsService::Kind::Rewarded, configuration.UnitId(IsIos(), IsDevelopment())),
      _isTesting(IsDevelopment() || configuration.UseTestAds) {}

bool RewardedAdSdkClient::CanRequestAds() const { return _goesWithoutConsent || AdsService::Current().CanRequestAds(); }

bool RewardedAdSdkClient::PrivacyOptionsRequired() const { return AdsService::Current().PrivacyOptionsRequired(); }

AdsService::Answer RewardedAdSdkClient::Answered(const char* step, std::function<void(bool)> then) const {
    return Once(std::function([step, then = std::move(then)](std::optional<AdsError> error) {
        if (error) Warn(step, error->Text);
        then(error.has_value());
    }));
}

void RewardedAdSdkClient::GatherConsent(Completed completed) {
    const auto end = [this, completed = std::move(completed)](bool hasFailed) {
        _goesWithoutConsent = hasFailed && _isTesting;
        completed();
    };
    AdsService::Current().UpdateConsent(Answered("consent update", [this, end](bool hasFailed) {
        if (hasFailed) return end(true);
        _goesWithoutConsent = false;
        AdsService::Current().ShowConsentFormIfRequired(Answered("consent form", end));
    }));
}

void RewardedAdSdkClient::ShowPrivacyOptions(Completed completed) {
    AdsService::Current().ShowPrivacyOptions(
        Answered("privacy options", [completed = std::move(completed)](bool) { completed(); }));
}

void RewardedAdSdkClient::Initialize(std::function<void(bool)> completed) {
    AdsService::Current().Initialize(Once(std::function([completed = std::move(completed)](bool hasStarted) {
        engine::Log::Info(std::string("Ads started: ") + (hasStarted ? "True" : "False"));
        completed(hasStarted);
    })));
}

// ---- Between two matches

InterstitialAdSdkClient::InterstitialAdSdkClient(const RewardedAdConfiguration& configuration)
    : AdSdkClient(AdsService::Kind::Interstitial, configuration.InterstitialUnitId(IsIos(), IsDevelopment())) {}

void InterstitialAdSdkClient::Load(Loaded completed) {
    if (IsBlank(Unit())) return completed(nullptr, -1);
    AdSdkClient::Load(std::move(completed));
}

} // namespace presentation
