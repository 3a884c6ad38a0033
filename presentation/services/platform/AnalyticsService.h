#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "base/Replaceable.h"

namespace presentation {

/// The service that receives events and crash reports. Nothing is told to it before it has started, and it collects
/// only what the two switches allow. This one does not exist: it never starts.
class AnalyticsService : public base::Replaceable<AnalyticsService> {
public:
    using Value = std::variant<std::int64_t, double, std::string>;
    /// In the order in which they are sent.
    using Parameters = std::vector<std::pair<std::string, Value>>;

    struct Consent {
        bool AnalyticsStorage = false;
        bool AdStorage = false;
        bool AdUserData = false;
        bool AdPersonalization = false;

        bool operator==(const Consent&) const = default;
    };

    virtual ~AnalyticsService() = default;

    /// `done` hears whether it can be used, on any thread and at any time.
    virtual void Start(std::function<void(bool isAvailable)> done) { done(false); }
    /// After a successful start: nobody will use it any more.
    virtual void Release() {}

    virtual void SetConsent(const Consent& /*consent*/) {}
    virtual void SetCollectsAnalytics(bool /*collects*/) {}
    virtual void SetCollectsCrashReports(bool /*collects*/) {}
    virtual void SetUserProperty(std::string_view /*name*/, std::string_view /*value*/) {}
    virtual void LogEvent(std::string_view /*name*/, const Parameters& /*parameters*/) {}

    static AnalyticsService& Machine() {
        static AnalyticsService machine;
        return machine;
    }
};

} // namespace presentation
