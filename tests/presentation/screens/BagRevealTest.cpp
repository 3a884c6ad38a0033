/*
 * Checks how a bag turns into the entries of its reveal, for bags that list their cards and for
 * bags whose cards have already become gold. Both tests call BagReveal::RevealFor on a bare
 * profile and a bag made by hand, without starting the menus. The gold of such a bag is what the
 * bag type gives by itself plus PerCopy for each surplus copy, and that surplus is what the reveal
 * can turn back into cards.
 */
#include "presentation/screens/bags/BagReveal.h"

#include <gtest/gtest.h>

#include "app/economy/BagRules.h"
#include "app/profile/ProfileData.h"

namespace presentation {
namespace {

using app::BagRules;
using app::BagType;
using app::CardCatalog;

constexpr std::int32_t PerCopy = BagRules::OverflowGoldPerCopy;

app::BagData Bag(const app::ProfileData& profile, std::vector<app::BagCardData> cards, std::int32_t surplusCopies = 0) {
    app::BagData bag;
    bag.Id = "bag";
    bag.Type = BagType::King;
    bag.Gold = BagRules::OwnGold(profile, bag.Type) + surplusCopies * PerCopy;
    bag.Cards = std::move(cards);
    return bag;
}

TEST(BagReveal, TellsNewCardsFromOldAndUsefulCopiesFromGold) {
    app::ProfileData profile;
    const auto& known = *CardCatalog::Find("player-2");
    const auto& finished = *CardCatalog::Find("player-3");
    // One card is held at level 1 and can still use copies; the other is at its useful top, so all
    // further copies become gold. "player-1" is not held at all and must count as new.
    profile.Cards = {{known.Id, 1, 0}, {finished.Id, CardCatalog::UsefulTop(profile, finished), 0}};
    const BagReveal reveal = BagReveal::RevealFor(
        profile, Bag(profile, {{"player-1", 3}, {known.Id, 2}, {finished.Id, 4}, {"nobody", 5}, {"tactics", 0}}));
    // Five stacks go in and three come out in the same order. The checks below use indexes, hence
    // the ASSERT.
    ASSERT_EQ(reveal.Entries.size(), 3u) << "without unknown cards and those without copies";
    EXPECT_TRUE(reveal.Entries[0].IsNew);
    EXPECT_FALSE(reveal.Entries[1].IsNew);
    EXPECT_EQ(reveal.Entries[2].Copies, 4);
    EXPECT_EQ(reveal.Entries[2].Converted, 4);
    EXPECT_EQ(reveal.ConvertedGold(), 4 * PerCopy);
}

TEST(BagReveal, GivesTheGoldOfARolledBagItsCardsBack) {
    app::ProfileData profile;
    for (const app::CardDefinition& card : CardCatalog::All())
        profile.Cards.push_back({card.Id, CardCatalog::UsefulTop(profile, card), 0});
    // The bag lists no cards; only its gold, 11 * PerCopy above its own, tells that there were
    // some. Unless there are 1 or 11 stacks, 11 copies leave a remainder, which must not get lost.
    const app::BagData bag = Bag(profile, {}, 11);
    const BagReveal reveal = BagReveal::RevealFor(profile, bag), again = BagReveal::RevealFor(profile, bag);
    ASSERT_EQ(static_cast<std::int32_t>(reveal.Entries.size()), BagRules::Stacks(bag.Type));
    EXPECT_EQ(reveal.ConvertedGold(), 11 * PerCopy) << "no copy is lost in the division";
    for (std::size_t i = 0; i < reveal.Entries.size(); ++i) {
        EXPECT_EQ(reveal.Entries[i].Card, again.Entries[i].Card) << "the same bag shows the same cards";
        EXPECT_EQ(reveal.Entries[i].Copies, reveal.Entries[i].Converted);
        EXPECT_NE(reveal.Entries[i].Card->Kind, app::CardKind::TeamTactics);
    }
    // Without surplus gold there is nothing to turn back into cards.
    EXPECT_TRUE(BagReveal::RevealFor(profile, Bag(profile, {})).Entries.empty());
}

} // namespace
} // namespace presentation
