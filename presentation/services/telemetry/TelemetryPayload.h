#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "app/profile/ProfileData.h"
#include "presentation/services/telemetry/ApplicationTelemetrySink.h"

namespace presentation {

/// Turns records and profiles into what is sent. Names that no catalogue knows are left out, so that nothing the player
/// typed can get into it.
class TelemetryPayload {
public:
    using Parameters = AnalyticsService::Parameters;
    using Properties = IApplicationTelemetrySink::Properties;

    static constexpr std::string_view LevelKey = "timing_level";
    static constexpr std::string_view ControlsKey = "controls";
    static constexpr std::string_view PlacementKey = "placement";
    static constexpr std::string_view AdStateKey = "ad_state";

    /// What every event tells about its match.
    static Parameters Match(const TelemetryRecord& record);
    /// How far the player had come before a match; `result` is null while there is none.
    static Parameters Progress(const app::ProfileData& before, app::AppMatchMode mode, std::string_view fixtureId,
                               const app::MatchResultData* result);
    static Properties UserProperties(const app::ProfileData& profile);

    /// Leagues won one after the other from the first: 0 to 3.
    static std::int32_t LeagueReached(const app::ProfileData& profile);
    static std::string LeagueLabel(std::int32_t league);
    /// Of all cards together.
    static std::int64_t CardLevels(const app::ProfileData& profile);
    static std::string_view MatchesBucket(std::int32_t matches);
    static std::string_view ModeLabel(app::AppMatchMode mode);
    static std::string_view ControlsLabel(std::int32_t style);
    /// Where a choice was made.
    static std::string_view ChoiceSource(bool isFirstRun, bool isWarmUp, bool isMatch);
    /// Where a video was offered.
    static std::string_view PlacementLabel(app::RewardClaimKind kind);
};

} // namespace presentation
