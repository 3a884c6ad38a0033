#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/profile/ProfileData.h"

namespace app {

struct ReadyRewardSummary {
    std::int32_t Coins = 0;
    std::int32_t Gems = 0;
    std::int32_t BagsOpened = 0;
    bool GiftClaimed = false;
    /// The copies gained, by card.
    std::vector<BagCardData> Cards;

    bool operator==(const ReadyRewardSummary&) const = default;
};

class ReadyRewardRules {
public:
    /// Takes all that waits for the player: finished bags, and today's gift.
    static ReadyRewardSummary Collect(ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks);
};

} // namespace app
