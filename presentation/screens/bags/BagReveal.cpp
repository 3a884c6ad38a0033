/*
 * Works out which cards to show for a bag and how many copies of each were turned into gold.
 * RevealFor first takes the cards that the bag holds and splits their copies by what the club can
 * still use; AddConvertedCards then fills the stacks left over with finished cards that account
 * for the bag's extra gold. The draw is seeded with the bag's id, so the same bag and the same
 * club give the same cards.
 */
#include "presentation/screens/bags/BagReveal.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/profile/ProfileData.h"
#include "gameplay/core/DeterministicRandom.h"

namespace presentation {

using app::BagRules;
using app::CardCatalog;
using app::CardDefinition;

namespace {

// For "a" this gives 17 * 31 + 97 = 624. The cast makes bytes above 127 count the same whether or
// not char is signed, and overflow of the unsigned seed simply wraps.
std::uint32_t SeedOf(const std::string& bagId) {
    std::uint32_t seed = 17;
    for (const char letter : bagId) seed = seed * 31 + static_cast<unsigned char>(letter);
    return seed;
}

/// What a bag can no longer hold for this club, besides the cards that it does hold.
std::vector<const CardDefinition*> FinishedCards(const app::ProfileData& profile,
                                                 const std::vector<RevealEntry>& shown) {
    std::vector<const CardDefinition*> finished;
    for (const CardDefinition& card : CardCatalog::All())
        if (card.Kind != app::CardKind::TeamTactics && CardCatalog::IsDiscoverable(profile, card) &&
            CardCatalog::CopiesStillUseful(profile, card) == 0 &&
            std::ranges::find(shown, &card, &RevealEntry::Card) == shown.end())
            finished.push_back(&card);
    return finished;
}

} // namespace

BagReveal BagReveal::RevealFor(const app::ProfileData& before, const app::BagData& bag) {
    BagReveal reveal;
    reveal.Title = BagRules::DisplayName(bag.Type);
    reveal.Type = bag.Type;
    for (const app::BagCardData& held : bag.Cards) {
        const CardDefinition* card = CardCatalog::Find(held.CardId);
        // Skipped entries take up no stack, which leaves room for a converted card.
        if (!card || held.Copies < 1) continue;
        // Of 5 copies with 2 still useful, 3 are converted. A card without a useful copy is not
        // marked as new, even at level 0.
        const std::int32_t useful = std::min(held.Copies, CardCatalog::CopiesStillUseful(before, *card));
        reveal.Entries.push_back({.Card = card,
                                  .Copies = held.Copies,
                                  .IsNew = useful > 0 && CardCatalog::Level(before, card->Id) == 0,
                                  .Converted = held.Copies - useful});
    }
    // Has to follow the loop, because the entries so far decide which cards and how many stacks
    // are left.
    reveal.AddConvertedCards(before, bag);
    return reveal;
}

void BagReveal::AddConvertedCards(const app::ProfileData& before, const app::BagData& bag) {
    // Rounds down, so extra gold below the price of one copy brings no card.
    const std::int32_t copies =
        std::max(0, bag.Gold - BagRules::OwnGold(before, bag.Type)) / BagRules::OverflowGoldPerCopy;
    std::vector<const CardDefinition*> pool = FinishedCards(before, Entries);
    // Bounded by the copies too, so each card drawn gets at least one. If any bound is zero or
    // less the loop does not run, and neither the division by `cards` nor the remainder by the
    // pool's size meets a zero.
    const std::int32_t cards = std::min({BagRules::Stacks(bag.Type) - static_cast<std::int32_t>(Entries.size()),
                                         static_cast<std::int32_t>(pool.size()), copies});
    gameplay::DeterministicRandom random(SeedOf(bag.Id));
    for (std::int32_t i = 0; i < cards; ++i) {
        const auto drawn = pool.begin() + static_cast<std::ptrdiff_t>(random.NextUInt64() % pool.size());
        // The first cards take the remainder: 7 copies over 3 cards become 3, 2 and 2.
        const std::int32_t share = copies / cards + (i < copies % cards ? 1 : 0);
        Entries.push_back({.Card = *drawn, .Copies = share, .Converted = share});
        // Taken out of the pool so that no card is drawn twice; the iterator is not valid after
        // this.
        pool.erase(drawn);
    }
}

std::int32_t BagReveal::ConvertedGold() const {
    std::int32_t copies = 0;
    for (const RevealEntry& entry : Entries) copies += entry.Converted;
    return copies * BagRules::OverflowGoldPerCopy;
}

} // namespace presentation
