#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "app/profile/ProfileTypes.h"
#include "app/profile/matches/TimingLevels.h"
#include "presentation/services/platform/AnalyticsService.h"
#include "presentation/services/telemetry/ApplicationEvent.h"

namespace presentation {

/// Something that happened. What does not apply stays empty.
struct TelemetryRecord {
    ApplicationEvent Event;
    std::int64_t Value = 0;

    std::optional<app::AppMatchMode> Mode = {};
    std::optional<app::MatchDifficulty> Difficulty = {};
    std::string Fixture = {};
    std::string Opponent = {};
    /// A hint of `MatchHints`.
    std::string Moment = {};
    /// For how long the match was really played.
    double Seconds = 0.0;
    std::int64_t Receptions = 0;
    std::int64_t Attempts = 0;
    std::int64_t Missed = 0;
    std::optional<app::TimingLevel> Level = {};
    /// One of `ControlStyles`.
    std::optional<std::int32_t> Controls = {};
    /// What only this event tells.
    AnalyticsService::Parameters Details = {};
};

class IApplicationTelemetrySink {
public:
    /// Names and values, in the order in which they are sent.
    using Properties = std::vector<std::pair<std::string, std::string>>;

    virtual ~IApplicationTelemetrySink() = default;

    virtual void Record(const TelemetryRecord& record) = 0;
    /// What the player is like now.
    virtual void Describe(const Properties& properties) = 0;
};

} // namespace presentation
