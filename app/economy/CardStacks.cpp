/*
 * Puts copies into a profile's stacks and prices the surplus. Add asks CardCatalog how many copies
 * still count, lets Make create a missing stack, and leaves paying the returned gold to its
 * caller.
 */
#include "app/economy/CardStacks.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileData.h"
#include "base/Errors.h"

namespace app {

CardStackData& CardStacks::Make(ProfileData& profile, const CardDefinition& card) {
    ApplyTeamCard(profile, card, 1);
    return profile.Cards.emplace_back(CardStackData{card.Id, 1, 0});
}

std::int32_t CardStacks::Add(ProfileData& profile, const CardDefinition& card, std::int32_t copies) {
    std::int32_t useful = std::min(copies, CardCatalog::CopiesStillUseful(profile, card));
    // Priced before the profile is touched, so an overflow changes nothing. Ten copies of an
    // unowned training card: 7 are useful, 3 become gold, one makes the card and 6 go into its
    // stack.
    const std::int32_t gold = SurplusGold(copies - useful);
    if (useful <= 0) return gold;
    CardStackData* stack = CardCatalog::FindStack(profile, card.Id);
    if (!stack) {
        stack = &Make(profile, card);
        --useful;
    }
    stack->Copies += useful;
    return gold;
}

std::int32_t CardStacks::SurplusGold(std::int32_t copies) {
    std::int32_t gold = 0;
    if (__builtin_mul_overflow(copies, BagRules::OverflowGoldPerCopy, &gold))
        throw base::InvalidOperationError("Arithmetic overflow");
    return gold;
}

void CardStacks::ApplyTeamCard(ProfileData& profile, const CardDefinition& card, std::int32_t level) {
    if (card.Kind == CardKind::Training) profile.Training.Set(card.Track, level);
}

} // namespace app
