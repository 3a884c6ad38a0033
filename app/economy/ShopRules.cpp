/*
 * Rolls the day's card offers from a generator seeded with the profile and the day, prices them by
 * level, and hands out bought copies. Roll puts the card nearest its next level first and fills
 * the other slots with weighted draws. Offerable and TargetLevel serve both steps, deciding what
 * may appear and which level it leads to. The caller has to keep the rolled offers, and
 * GrantCopies is the one method here that changes the profile.
 */
#include "app/economy/ShopRules.h"

#include <algorithm>
#include <array>
#include <limits>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/profile/ProfileData.h"
#include "base/Hash.h"
#include "base/Numbers.h"
#include "gameplay/core/DeterministicRandom.h"

namespace app {
namespace {

// Weights are relative: a common training card has 20, five times a rare card of another kind.
float ShopWeight(const CardDefinition& card) {
    const float weight = card.Rarity == CardRarity::Common ? 10.0f : card.Rarity == CardRarity::Rare ? 4.0f : 6.0f;
    return card.Kind == CardKind::Training ? weight * 2.0f : weight;
}

} // namespace

std::uint64_t ShopRules::Seed(std::string_view profileId, std::string_view localDay) {
    return base::Hash64(std::string(profileId) + "|" + std::string(localDay));
}

std::vector<ShopOfferData> ShopRules::Roll(const ProfileData& profile, std::string_view localDay) {
    gameplay::DeterministicRandom random(Seed(profile.ProfileId, localDay));
    std::vector<ShopOfferData> offers;
    const CardDefinition* closest = ClosestToDone(profile);
    if (closest) offers.push_back(Offer(profile, *closest));

    std::vector<const CardDefinition*> pool;
    std::vector<float> weights;
    for (const CardDefinition& card : CardCatalog::All()) {
        if (&card == closest || !Offerable(profile, card)) continue;
        pool.push_back(&card);
        weights.push_back(ShopWeight(card));
    }
    // Pool and weights are parallel, so both lose the drawn index, and no card comes twice. A pool
    // that runs dry leaves fewer offers than slots.
    while (offers.size() < Slots && !pool.empty()) {
        const auto drawn = static_cast<std::ptrdiff_t>(BagRules::Pick(weights, random));
        offers.push_back(Offer(profile, *pool[static_cast<std::size_t>(drawn)]));
        pool.erase(pool.begin() + drawn);
        weights.erase(weights.begin() + drawn);
    }
    return offers;
}

// GoldPrice uses the result as an index into its three prices: level 3 costs 80, level 5 costs
// 100, and 7 or more costs 120.
std::int32_t ShopRules::Tier(std::int32_t targetLevel) { return targetLevel < 4 ? 0 : targetLevel < 7 ? 1 : 2; }

std::int32_t ShopRules::Copies(const CardDefinition&) { return CommonCopiesPerOffer; }

std::int32_t ShopRules::GoldPrice(std::int32_t targetLevel) {
    constexpr std::array<std::int32_t, 3> tierGold = {80, 100, 120};
    return tierGold[static_cast<std::size_t>(Tier(targetLevel))];
}

// Levels 0 and 1 both lead to 2, and the card's maximum is never passed.
std::int32_t ShopRules::TargetLevel(const ProfileData& profile, const CardDefinition& card) {
    return std::min(card.MaxLevel, std::max(2, CardCatalog::Level(profile, card.Id) + 1));
}

ShopOfferData ShopRules::Offer(const ProfileData& profile, const CardDefinition& card) {
    const std::int32_t target = TargetLevel(profile, card);
    return {.CardId = card.Id, .Copies = Copies(card), .TargetLevel = target, .GoldPrice = GoldPrice(target)};
}

bool ShopRules::Offerable(const ProfileData& profile, const CardDefinition& card) {
    return CardCatalog::IsDiscoverable(profile, card) && CardCatalog::CopiesStillUseful(profile, card) > 0 &&
           CardCatalog::Level(profile, card.Id) < CardCatalog::LevelCap(profile, card);
}

const CardDefinition* ShopRules::ClosestToDone(const ProfileData& profile) {
    const CardDefinition* closest = nullptr;
    std::int32_t fewest = std::numeric_limits<std::int32_t>::max();
    for (const CardDefinition& card : CardCatalog::All()) {
        const CardStackData* stack = CardCatalog::FindStack(profile, card.Id);
        if (!stack || stack->Level < 1 || !Offerable(profile, card)) continue;
        const std::int32_t missing = CardCatalog::CopiesForLevel(card, TargetLevel(profile, card)) - stack->Copies;
        // A card that already has its copies needs no offer. On a tie the earlier card in the
        // catalogue stays, which keeps the roll repeatable.
        if (missing <= 0 || missing >= fewest) continue;
        closest = &card;
        fewest = missing;
    }
    return closest;
}

std::int32_t ShopRules::CheapestReadyUpgradeGold(const ProfileData& profile) {
    std::int32_t cheapest = std::numeric_limits<std::int32_t>::max();
    for (const CardDefinition& card : CardCatalog::All()) {
        const CardStackData* stack = CardCatalog::FindStack(profile, card.Id);
        if (!stack || stack->Level >= CardCatalog::LevelCap(profile, card) ||
            stack->Copies < CardCatalog::CopiesForLevel(card, stack->Level + 1))
            continue;
        cheapest = std::min(cheapest, CardCatalog::GoldForLevel(card, stack->Level + 1));
    }
    return cheapest;
}

void ShopRules::GrantCopies(ProfileData& profile, const CardDefinition& card, std::int32_t copies) {
    // With 4 copies bought and 1 still useful, 1 is kept and 3 turn into gold. This must be read
    // before Add changes the stack.
    const std::int32_t kept = std::min(copies, CardCatalog::CopiesStillUseful(profile, card));
    // Before the cards change: it may raise.
    profile.Credits = base::CheckedAdd(profile.Credits, CardStacks::SurplusGold(copies - kept));
    CardStacks::Add(profile, card, kept);
}

} // namespace app
