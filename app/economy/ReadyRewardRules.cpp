/*
 * Collects what is ready in one go: opens the bags that are due, claims the day's gift and reports
 * the gain. Collect fixes the list of bags and copies the balances and stacks first, then works
 * out the summary by comparing them with the profile afterwards.
 */
#include "app/economy/ReadyRewardRules.h"

#include <map>

#include "app/economy/BagRules.h"
#include "app/economy/StoreService.h"
#include "app/profile/rewards/ProgressionService.h"

namespace app {
namespace {

std::vector<std::string> ReadyBags(const ProfileData& profile, std::int64_t nowUtcTicks) {
    std::vector<std::string> ids;
    for (const BagData& bag : profile.Bags)
        if (bag.Type != BagType::Practice && BagRules::IsOpenable(bag, nowUtcTicks)) ids.push_back(bag.Id);
    return ids;
}

std::vector<BagCardData> GainedSince(const std::vector<CardStackData>& before, const std::vector<CardStackData>& now) {
    // The keys are views into the ids in before, which must outlive this map.
    std::map<std::string_view, std::int32_t> held;
    for (const CardStackData& stack : before) held[stack.CardId] = stack.Copies;
    std::vector<BagCardData> gained;
    for (const CardStackData& stack : now) {
        const auto known = held.find(stack.CardId);
        // The copy that made a new card is not in its stack.
        const std::int32_t copies = known == held.end() ? stack.Copies + 1 : stack.Copies - known->second;
        // A known stack going from 3 to 8 copies reports 5, and a new one holding 4 also reports
        // 5. Stacks that did not grow are left out.
        if (copies > 0) gained.push_back({stack.CardId, copies});
    }
    return gained;
}

} // namespace

ReadyRewardSummary ReadyRewardRules::Collect(ProfileData& profile, const std::string& localDay,
                                             std::int64_t nowUtcTicks) {
    const bool giftDue = StoreService::CanClaimGift(profile, localDay);
    const std::vector<std::string> ready = ReadyBags(profile, nowUtcTicks);
    const std::int32_t credits = profile.Credits;
    const std::int32_t gems = profile.Gems;
    const std::vector<CardStackData> cards = profile.Cards;

    // Goes through the ids chosen above, so a bag added along the way waits for the next call. An
    // exception ends the collection here, before the gift is claimed.
    for (const std::string& id : ready)
        if (!ProgressionService().TryOpenBag(profile, id, nowUtcTicks))
            throw base::InvalidOperationError("A selected reward is no longer ready.");
    if (giftDue) StoreService().ClaimGift(profile, localDay);
    // Taken after the gift, so the differences cover both it and the bags.
    return {.Coins = profile.Credits - credits,
            .Gems = profile.Gems - gems,
            .BagsOpened = static_cast<std::int32_t>(ready.size()),
            .GiftClaimed = giftDue,
            .Cards = GainedSince(cards, profile.Cards)};
}

} // namespace app
