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
    /// Opens every bag that is ready and claims the daily gift when it is due.
    static ReadyRewardSummary Collect(ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks);
};

} // namespace app
