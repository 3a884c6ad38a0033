#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "base/Replaceable.h"

namespace presentation {

struct AdsError {
    std::int32_t Code = -1;
    std::string Text;
};

/// An advertisement that the service has loaded. The service frees it when this dies.
class ServiceAd {
public:
    struct Events {
        std::function<void()> Opened, Earned, Closed;
        std::function<void(const AdsError&)> Failed;
    };

    virtual ~ServiceAd() = default;
    virtual bool CanShow() const = 0;
    virtual void Show(Events events) = 0;
};

/// The phone's service for advertisements, with its forms of consent. What is asked with a function is answered through
/// it: at once or later, and from any thread. This one does not exist; a phone's build brings its own.
class AdsService : public base::Replaceable<AdsService> {
public:
    enum class Kind : std::int32_t { Rewarded, Interstitial };
    using Answer = std::function<void(std::optional<AdsError>)>;
    using Loaded = std::function<void(std::shared_ptr<ServiceAd>, std::optional<AdsError>)>;

    virtual ~AdsService() = default;

    virtual bool Exists() const { return false; }

    // --- Consent

    virtual void UpdateConsent(Answer /*answer*/) {}
    virtual void ShowConsentFormIfRequired(Answer /*answer*/) {}
    virtual void ShowPrivacyOptions(Answer /*answer*/) {}
    virtual bool CanRequestAds() const { return false; }
    virtual bool PrivacyOptionsRequired() const { return false; }

    // --- Advertisements

    /// Hears whether it has started.
    virtual void Initialize(std::function<void(bool)> /*answer*/) {}
    /// `unit` is the place in the game, as the service knows it.
    virtual void Load(Kind /*kind*/, const std::string& /*unit*/, Loaded /*answer*/) {}

    static AdsService& Machine() {
        static AdsService missing;
        return missing;
    }
};

} // namespace presentation
