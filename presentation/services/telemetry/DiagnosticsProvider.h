#pragma once

#include "presentation/services/PlatformServiceConfiguration.h"
#include "presentation/services/platform/Inbox.h"
#include "presentation/services/telemetry/ApplicationTelemetrySink.h"
#include "presentation/services/telemetry/OptionalServicePolicy.h"

namespace presentation {

/// Passes on what the player agreed to tell, and nothing else. The service itself starts without his consent, with
/// everything switched off.
class DiagnosticsProvider final : public IApplicationTelemetrySink {
public:
    explicit DiagnosticsProvider(const PlatformServiceConfiguration& configuration);
    ~DiagnosticsProvider() override;

    /// The service has started.
    bool Ready() const { return _isReady; }
    /// Starts the service where there is one, and follows the player's choices.
    void Apply(const app::PlayerPreferences& preferences);

    void Record(const TelemetryRecord& record) override;
    void Describe(const Properties& properties) override;

private:
    void Started(bool isAvailable);
    void ApplySwitches();
    void SendProperties();

    /// For a phone, and set up in this build.
    const bool _isConfigured;
    const std::int32_t _configurationVersion;
    OptionalServicePolicy _policy;
    Properties _properties;
    bool _isStarting = false;
    bool _isReady = false;
    Inbox<DiagnosticsProvider> _inbox{*this};
};

} // namespace presentation
