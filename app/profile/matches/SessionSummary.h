#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "app/profile/matches/PointCreditTally.h"

namespace gameplay {
class MatchSimulation;
class PlaytestMetrics;
} // namespace gameplay

namespace app {

struct MatchResultData;
struct MatchSessionData;

/// Follows one match and turns it into a result.
class SessionSummary {
public:
    /// Statistics are not `available` for a match that was resumed: its earlier points were not seen.
    SessionSummary(gameplay::TeamSide user, bool available) : _user(user), _available(available), _credits(user) {}

    /// Takes every event of the match, in order.
    void Publish(const gameplay::MatchEvent& event);
    /// The finished match, without its rewards.
    MatchResultData Result(const MatchSessionData& session, const gameplay::MatchSimulation& simulation) const;

    /// The match's detailed statistics, once there are any.
    const gameplay::PlaytestMetrics* Metrics = nullptr;

private:
    /// The prompt was no attempt after all.
    void Forget(gameplay::OpportunityId opportunity);

    gameplay::TeamSide _user;
    bool _available;
    /// The user's reception prompts, and those of them that he missed.
    std::set<std::int32_t> _attempts;
    std::set<std::int32_t> _missed;
    std::int32_t _receptions = 0;
    std::int32_t _attacks = 0;
    std::int32_t _blocks = 0;
    /// The attempt that is open now.
    std::optional<std::int32_t> _reception;
    PointCreditTally _credits;
};

} // namespace app
