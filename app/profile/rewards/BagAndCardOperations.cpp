/*
 * Finds the profile's bags, shortens their wait and pays them out. Open does the larger part: it
 * adds cards and gold, removes the bag, and records what was opened last.
 */
#include "app/profile/rewards/BagAndCardOperations.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/profile/rewards/MatchRewards.h"
#include "base/Numbers.h"

namespace app {

const BagData* BagAndCardOperations::FindBag(const ProfileData& profile, std::string_view bagId) {
    for (const BagData& bag : profile.Bags)
        if (bag.Id == bagId) return &bag;
    return nullptr;
}

BagData* BagAndCardOperations::FindBag(ProfileData& profile, std::string_view bagId) {
    // Casting const away is allowed because the profile passed in is itself not const.
    return const_cast<BagData*>(FindBag(std::as_const(profile), bagId));
}

void BagAndCardOperations::Cut(BagData& bag, std::int32_t seconds) {
    bag.CutSeconds = std::min(bag.DurationSeconds, bag.CutSeconds + seconds);
}

void BagAndCardOperations::Open(ProfileData& profile, std::string_view bagId) {
    // A copy, because the bag is erased below while its fields are still needed. `bagId` must name
    // a held bag, as the result is not checked for null.
    const BagData bag = *FindBag(profile, bagId);
    std::int32_t gold = bag.Gold;
    for (const BagCardData& cards : bag.Cards)
        gold = base::CheckedAdd(gold, CardStacks::Add(profile, *CardCatalog::Find(cards.CardId), cards.Copies));
    profile.Credits = base::CheckedAdd(profile.Credits, gold);
    // Erased before GrantHeldKingBag runs, which therefore sees the profile without this bag.
    std::erase_if(profile.Bags, [&](const BagData& held) { return held.Id == bag.Id; });
    if (bag.Type != BagType::Practice) MatchRewards::GrantHeldKingBag(profile);

    profile.LastOpenedBagId = bag.Id;
    // Without the gold for surplus copies.
    profile.LastOpenedBagGold =
        std::min({std::max(0, bag.Gold), BagRules::OwnGold(profile, bag.Type), BagRules::MostDoubledBagGold});
}

bool BagAndCardOperations::ClaimInFlight(const ProfileData& profile) {
    return std::any_of(profile.RewardClaims.begin(), profile.RewardClaims.end(),
                       [](const RewardClaimData& claim) { return claim.State == RewardClaimState::InFlight; });
}

} // namespace app
