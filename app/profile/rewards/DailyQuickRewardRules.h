#pragma once

#include <cstdint>
#include <string>

namespace app {

struct MatchResultData;
struct MatchSessionData;
struct ProfileData;

/// The first quick matches of a day earn a practice bag each.
class DailyQuickRewardRules {
public:
    static constexpr std::int32_t DailyLimit = 4;

    /// A match from the quick-match draw.
    static bool Eligible(const MatchSessionData& session);
    static std::int32_t Remaining(const ProfileData& profile, const std::string& localDay);
    static bool TryGrant(ProfileData& profile, const MatchSessionData& session, MatchResultData& stored,
                         const std::string& localDay);
    /// Whether a quick match got no bag because the day's bags were used up.
    static bool LimitReached(const MatchResultData& result);
};

} // namespace app
