/*
 * Fills the interstitial settings and the frame-rate switch in steps, each begun from the callback
 * of the one before. Start configures the service and hands over the defaults, Fetch reads what is
 * held already and asks for fresh values, and Fetched reads once more if they came. The callbacks
 * pass through the inbox, and until the first read the settings are those InterstitialSettings
 * starts with.
 */
#include "presentation/shell/services/RemoteParameters.h"

#include <exception>
#include <string>
#include <utility>

#include "engine/core/Log.h"
#include "presentation/device/AndroidFrameRateStep.h"
#include "presentation/services/platform/RemoteConfig.h"

namespace presentation {
namespace {

constexpr const char* EnabledKey = "interstitial_enabled";
constexpr const char* EveryKey = "interstitial_every";
constexpr const char* FromDayKey = "interstitial_from_day";
constexpr const char* GapKey = "interstitial_gap_seconds";
constexpr const char* FpsStepKey = "fps_step_enabled";
constexpr std::int64_t FetchIntervalMilliseconds = 3'600'000;

// Taken from a fresh InterstitialSettings, so a key without a remote value reads the same as the
// member did before any read.
RemoteConfig::Defaults DefaultParameters() {
    const InterstitialSettings settings;
    return {{EnabledKey, settings.Enabled},
            {EveryKey, settings.Every},
            {FromDayKey, settings.FromDay},
            {GapKey, settings.GapSeconds},
            {FpsStepKey, true}};
}

template <typename F>
void ReadOrWarn(const char* what, F&& read) {
    try {
        read();
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: ") + what + " is unreadable: " + error.what());
    }
}

} // namespace

void RemoteParameters::Start() {
    if (std::exchange(_hasStarted, true)) return;
    RemoteConfig& config = RemoteConfig::Current();
    config.Configure({.MinimumFetchIntervalMilliseconds = FetchIntervalMilliseconds});
    config.SetDefaults(DefaultParameters(), _inbox.Once(&RemoteParameters::Fetch));
}

void RemoteParameters::Fetch() {
    RemoteConfig& config = RemoteConfig::Current();
    // Read before the fetch, so that a slow or failed one still leaves usable values.
    Read(config);
    config.FetchAndActivate(_inbox.Once(&RemoteParameters::Fetched));
}

void RemoteParameters::Fetched(bool succeeded) {
    // Set after a failure too: it means that the wait is over, not that the values are new.
    _isKnown = true;
    if (succeeded) return Read(RemoteConfig::Current());
    engine::Log::Warning("Brimvale: the remote parameter fetch failed; the interstitial defaults are kept.");
}

void RemoteParameters::Read(RemoteConfig& config) {
    ReadOrWarn("a remote parameter value", [&] {
        // Larger numbers lose their upper half before they are brought into range.
        const auto number = [&](const char* key) { return static_cast<std::int32_t>(config.Integer(key)); };
        // Assigned as a whole after all four reads, so one that throws leaves the old settings
        // together. 4294967297 arrives here as 1, and Clamped sees only that.
        _interstitials = InterstitialSettings{.Enabled = config.Bool(EnabledKey),
                                              .Every = number(EveryKey),
                                              .FromDay = number(FromDayKey),
                                              .GapSeconds = number(GapKey)}
                             .Clamped();
    });
    ReadOrWarn("the frame-rate step value",
               [&] { AndroidFrameRateStep::RemoteEnabled = FrameRateStep::SwitchOn(config.Text(FpsStepKey)); });
}

} // namespace presentation
