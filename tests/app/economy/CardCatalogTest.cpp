/*
 * Checks the fixed set of cards and the rules that read a profile against it: how many copies
 * still have a use, how far a card may be levelled, and which levels the athletes get from their
 * cards. Profiles are written by hand, from an empty club to one in its second career, because
 * trophies, career runs and the levels of the other cards all move the limits.
 */
#include "app/economy/CardCatalog.h"

#include <set>

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "base/Errors.h"

namespace {

using app::CardCatalog;
using app::CardDefinition;
using app::ProfileData;

// Dereferences the result of Find directly, so it may be called with ids from the catalogue and no
// others.
const CardDefinition& Card(std::string_view id) { return *CardCatalog::Find(id); }

/// Every league won and every player card at that level, in a second career.
ProfileData Champion(std::int32_t level) {
    ProfileData profile;
    profile.EarnedTrophyIds = {"local", "regional", "national"};
    profile.CareerRuns = 1;
    for (int i = 0; i < 7; ++i) profile.Cards.push_back({CardCatalog::PlayerId(i), level, 0});
    return profile;
}

TEST(CardCatalog, HoldsElevenSoundCards) {
    EXPECT_EQ(CardCatalog::All().size(), 11u);
    std::set<std::string> ids;
    for (const CardDefinition& card : CardCatalog::All()) {
        // The second member is false when the id was already in the set, which exposes duplicates.
        EXPECT_TRUE(ids.insert(card.Id).second) << card.Id;
        // The cost tables must reach as far as the card's own top level, or the lookup throws.
        EXPECT_NO_THROW(CardCatalog::CopiesForLevel(card, card.MaxLevel));
        EXPECT_NO_THROW(CardCatalog::GoldForLevel(card, card.MaxLevel));
        EXPECT_GE(card.FoundInChapter, 0);
        EXPECT_LE(card.FoundInChapter, 2);
    }
    // Level 1 has no price in copies, as the first copy brings it; tactics ends at level 6, so 7
    // is out of range.
    EXPECT_THROW(CardCatalog::CopiesForLevel(Card("player-0"), 1), base::ArgumentOutOfRangeError);
    EXPECT_THROW(CardCatalog::GoldForLevel(Card("tactics"), 7), base::ArgumentOutOfRangeError);
}

TEST(CardCatalog, CollectsCopiesUpToTheUsefulTop) {
    ProfileData profile;
    EXPECT_EQ(CardCatalog::CopiesStillUseful(profile, Card("player-0")), 641);
    EXPECT_EQ(CardCatalog::CopiesStillUseful(profile, Card("tactics")), 11);
    EXPECT_EQ(CardCatalog::CopiesStillUseful(profile, Card("reception")), 7);
    // At level 9 a player card can still save up 150 copies, and with those in hand nothing more
    // is useful. A champion may go beyond that, so the same stack has room for 525.
    profile.Cards = {{"player-0", 9, 150}, {"reception", 2, 9}};
    EXPECT_EQ(CardCatalog::CopiesStillUseful(profile, Card("player-0")), 0);
    EXPECT_EQ(CardCatalog::CopiesStillUseful(profile, Card("reception")), 0);

    ProfileData champion = Champion(9);
    champion.Cards[0].Copies = 150;
    EXPECT_EQ(CardCatalog::CopiesStillUseful(champion, Card("player-0")), 525);
}

TEST(CardCatalog, RaisesTheCapWithTheCareer) {
    ProfileData profile;
    EXPECT_EQ(CardCatalog::LevelCap(profile, Card("player-3")), 5);
    EXPECT_EQ(CardCatalog::LevelCap(profile, Card("tactics")), 6);
    // Regional is missing, so national does not count and the stage stays at 1, which lifts the
    // player cap from 5 to 7.
    profile.EarnedTrophyIds = {"local", "national"};
    EXPECT_EQ(CardCatalog::Stage(profile), 1) << "leagues count in a row from the first";
    EXPECT_EQ(CardCatalog::LevelCap(profile, Card("player-3")), 7);
    EXPECT_FALSE(CardCatalog::NextCapStep(profile).empty());

    // A single player card at level 8 holds the cap at 9 for all of them. With the seven at 9 in a
    // second career it rises to 12, and no step is left to announce.
    ProfileData almost = Champion(9);
    almost.Cards[6].Level = 8;
    EXPECT_EQ(CardCatalog::LevelCap(almost, Card("player-3")), 9);
    EXPECT_TRUE(CardCatalog::NextCapStep(almost).empty());
    EXPECT_FALSE(CardCatalog::ChampionStep(almost).empty());
    EXPECT_EQ(CardCatalog::LevelCap(Champion(9), Card("player-3")), 12);
    EXPECT_TRUE(CardCatalog::ChampionStep(Champion(9)).empty());
}

TEST(CardCatalog, RecognisesOldSkillCards) {
    // An old id needs a skill name and one digit from 0 to 6. A leading zero, a missing number or
    // a player card gives -1.
    const std::pair<const char*, int> ids[] = {{"cannon-3", 3}, {"jumpserve-6", 6}, {"wall-7", -1},   {"wall-12", -1},
                                               {"dive-", -1},   {"dive-03", -1},    {"player-2", -1}, {"", -1}};
    for (const auto& [id, athlete] : ids) EXPECT_EQ(CardCatalog::LegacySkillAthlete(id), athlete) << id;
}

TEST(CardCatalog, PlayerLevelsAreEmptyWithoutPlayerCards) {
    ProfileData profile;
    profile.Cards = {{"tactics", 3, 0}};
    EXPECT_TRUE(CardCatalog::PlayerLevels(profile).empty());
    EXPECT_TRUE(CardCatalog::SkillLevels(profile).empty());
    profile.Cards.push_back({"player-2", 4, 0});
    // Athletes without a card get 0 as soon as one player card exists, so positions match the
    // roster. The skill list then has 7 * 4 = 28 entries.
    EXPECT_EQ(CardCatalog::PlayerLevels(profile), (std::vector<std::int32_t>{0, 0, 4, 0, 0, 0, 0}));
    EXPECT_EQ(CardCatalog::SkillLevels(profile).size(), 28u);
}

TEST(CardCatalog, FramesFollowTheLevel) {
    const int levels[] = {0, 1, 3, 4, 7, 9, 10};
    const int tiers[] = {0, 1, 1, 2, 3, 3, 4};
    for (int i = 0; i < 7; ++i) EXPECT_EQ(CardCatalog::Tier(levels[i]), tiers[i]);
}

} // namespace
