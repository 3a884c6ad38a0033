/*
 * Raises a profile to a generous stock of gold, gems and card copies, and repairs profiles that
 * already had the grant. NextStep picks the work from two flags; Apply and Repair share
 * CopiesToTheCap, so both measure card copies against the same level cap.
 */
#include "app/profile/rewards/PreviewGrant.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/profile/ProfileData.h"
#include "base/Hash.h"

namespace app {
namespace {

void KeepUsableCopies(ProfileData& profile) {
    // Stacks whose card is not in the catalogue are left alone.
    for (CardStackData& stack : profile.Cards)
        if (const CardDefinition* card = CardCatalog::Find(stack.CardId))
            stack.Copies = std::min(stack.Copies, PreviewGrant::CopiesToTheCap(profile, *card, stack.Level));
}

void RefillEmptyBags(ProfileData& profile) {
    for (BagData& bag : profile.Bags) {
        // A bag with no cards and one whose cards all have 0 copies both count as empty.
        if (std::any_of(bag.Cards.begin(), bag.Cards.end(), [](const BagCardData& card) { return card.Copies != 0; }))
            continue;
        // The seed comes from the bag's own ID, so a repeated repair uses the same seed.
        BagData rolled = BagRules::Roll(profile, bag.Type, bag.Id, bag.SessionId, base::Hash64(bag.Id), {},
                                        BagRules::ManySlotBagsBefore);
        bag.Gold = rolled.Gold;
        bag.Cards = std::move(rolled.Cards);
    }
}

} // namespace

PreviewGrant::Step PreviewGrant::NextStep(bool granted, bool repaired) {
    // The grant comes first: while granted is false, the repaired flag is ignored.
    return !granted ? Step::Grant : !repaired ? Step::Repair : Step::None;
}

void PreviewGrant::Apply(ProfileData& profile) {
    // Raises to a minimum instead of adding: 500 gold becomes 120000, while 130000 stays, so
    // repeating it does not pile up.
    profile.Credits = std::max(profile.Credits, Gold);
    profile.Gems = std::max(profile.Gems, Gems);
    for (const CardDefinition& card : CardCatalog::All()) {
        CardStackData* stack = CardCatalog::FindStack(profile, card.Id);
        if (!stack) stack = &CardStacks::Make(profile, card);
        stack->Copies = std::max(stack->Copies, CopiesToTheCap(profile, card, stack->Level));
    }
}

void PreviewGrant::Repair(ProfileData& profile) {
    KeepUsableCopies(profile);
    RefillEmptyBags(profile);
}

std::int32_t PreviewGrant::CopiesToTheCap(const ProfileData& profile, const CardDefinition& card, std::int32_t level) {
    // Levels below 1 count as 1, so a stack at level 0 needs the same copies as one at level 1.
    return CardCatalog::CopiesBetween(card, std::max(1, level), CardCatalog::LevelCap(profile, card));
}

} // namespace app
