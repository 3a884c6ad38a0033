/*
 * Sends events and user properties to the analytics service within the limits that _policy sets.
 * Apply takes over the player's choices and starts the service if need be; the answer reaches
 * Started through _inbox, and only then are the switches set. Record drops what comes before that
 * or without consent, while Describe keeps the newest properties for later.
 */
#include "presentation/services/telemetry/DiagnosticsProvider.h"

#include <algorithm>

#include "app/profile/ProfileData.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "engine/platform/Platform.h"
#include "presentation/services/telemetry/TelemetryPayload.h"

namespace presentation {
namespace {

// MatchStarted goes out as "brim_matchstarted", so renaming an enumerator would rename its event.
std::string EventName(ApplicationEvent event) { return "brim_" + base::Lower(base::NameOf(event)); }

} // namespace

DiagnosticsProvider::DiagnosticsProvider(const PlatformServiceConfiguration& configuration)
    : _isConfigured(engine::Platform::Current().IsPhone() && configuration.DiagnosticsConfigured),
      _configurationVersion(configuration.Version) {}

DiagnosticsProvider::~DiagnosticsProvider() {
    if (_isReady) AnalyticsService::Current().Release();
}

void DiagnosticsProvider::Apply(const app::PlayerPreferences& preferences) {
    // Comes before the early returns, so that Started finds the newest choices even when they
    // changed during the start.
    _policy.UpdateCollection(_isConfigured, preferences);
    if (_isReady) return ApplySwitches();
    if (!_isConfigured || _isStarting) return;
    // Keeps a second Apply from starting the service twice. Started clears it, so after a failed
    // start the next Apply tries again.
    _isStarting = true;
    AnalyticsService::Current().Start(_inbox.Once(&DiagnosticsProvider::Started));
}

void DiagnosticsProvider::Started(bool isAvailable) {
    _isStarting = false;
    _isReady = isAvailable;
    if (_isReady) ApplySwitches();
}

void DiagnosticsProvider::ApplySwitches() {
    AnalyticsService& service = AnalyticsService::Current();
    service.SetConsent({.AnalyticsStorage = _policy.AnalyticsAllowed});
    service.SetCollectsAnalytics(_policy.AnalyticsAllowed);
    service.SetCollectsCrashReports(_policy.CrashReportsAllowed);
    // Properties held back until now go out here, after collection has been switched on.
    SendProperties();
}

void DiagnosticsProvider::SendProperties() {
    if (!_isReady || !_policy.AnalyticsAllowed) return;
    for (const auto& [name, value] : _properties) AnalyticsService::Current().SetUserProperty(name, value);
}

void DiagnosticsProvider::Describe(const Properties& properties) {
    _properties = properties;
    SendProperties();
}

void DiagnosticsProvider::Record(const TelemetryRecord& record) {
    if (!_isReady || !_policy.AnalyticsAllowed) return;
    const engine::Platform& platform = engine::Platform::Current();
    AnalyticsService::Parameters all = {
        {"build", platform.Version},
        {"build_id", platform.BuildId},
        {"content_version", std::int64_t{app::ProfileData::CurrentContentVersion}},
        {"rules_version", std::int64_t{app::ProfileData::CurrentRulesVersion}},
        {"config_version", std::int64_t{_configurationVersion}},
        {"value", record.Value},
    };
    std::ranges::copy(TelemetryPayload::Match(record), std::back_inserter(all));
    std::ranges::copy(record.Details, std::back_inserter(all));
    AnalyticsService::Current().LogEvent(EventName(record.Event), all);
}

} // namespace presentation
