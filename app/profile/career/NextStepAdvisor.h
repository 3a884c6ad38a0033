#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace app {

struct CardDefinition;
struct MatchResultData;
struct ProfileData;

enum class NextStepKind : std::int32_t { Upgrade = 0, Comfort = 1, QuickMatch = 2 };

struct NextStep {
    NextStepKind Kind;
    std::string Text;
    /// The card, for an upgrade.
    std::string TargetId;

    bool operator==(const NextStep&) const = default;
};

/// What to do about a fixture that is lost again and again.
class NextStepAdvisor {
public:
    static constexpr std::int32_t LossesBeforeOffering = 3;

    static bool IsStuck(const ProfileData& profile, std::string_view fixtureId);
    static std::vector<NextStep> Offer(const ProfileData& profile, const MatchResultData& result);
    /// Null when no card can be upgraded.
    static const CardDefinition* BestAffordableUpgrade(const ProfileData& profile);
    static std::optional<NextStep> One(const ProfileData& profile, const MatchResultData& result);
    static std::string ActionLabel(const NextStep& step);
};

} // namespace app
