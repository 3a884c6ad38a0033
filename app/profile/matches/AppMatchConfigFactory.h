#pragma once

#include <cstdint>

namespace gameplay {
enum class TeamSide : std::int32_t;
struct MatchConfig;
} // namespace gameplay

namespace app {

struct MatchSessionData;

/// The one way from the application to a match: the same session always gives an equal configuration.
class AppMatchConfigFactory {
public:
    static gameplay::MatchConfig Create(const MatchSessionData& session, std::int32_t simulationMatchId);
    /// 0 to 5.
    static std::int32_t StartingRotation(std::int64_t seed, gameplay::TeamSide side);
};

} // namespace app
