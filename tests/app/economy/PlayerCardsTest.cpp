/*
 * Checks how the level of a player card changes an athlete's attributes, special skills and team
 * figures, depending on the role. Levels are passed as a list in roster order, and a list that is
 * short or empty stands for level 0 in the places it lacks.
 */
#include "app/economy/PlayerCards.h"

#include <gtest/gtest.h>

#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/TeamSkills.h"

namespace {

using app::PlayerCards;
using app::PlayerStat;
using gameplay::AthleteAttributes;
using gameplay::Role;
using gameplay::SkillLine;

TEST(PlayerCards, RaisesTheStatsOfTheRole) {
    const AthleteAttributes own{.Setting = 0.4f, .Attack = 0.6f};
    const auto shown = [&](PlayerStat stat, std::int32_t level) {
        return PlayerCards::Shown(stat, PlayerCards::Attributes(Role::OutsideHitter, own, level));
    };
    EXPECT_EQ(shown(PlayerStat::Attack, 0), 60);
    // Each level closes a ninth of the gap to 1: 0.6 + 0.4 * 3 / 9 = 0.733, shown as 73. At level
    // 9 the gap is gone.
    EXPECT_EQ(shown(PlayerStat::Attack, 3), 73);
    EXPECT_EQ(shown(PlayerStat::Setting, 9), 40) << "not a stat of hitters";
    for (const PlayerStat stat : PlayerCards::Rows(Role::OutsideHitter)) EXPECT_EQ(shown(stat, 9), 100);
}

TEST(PlayerCards, QuickensReactions) {
    const auto reaction = [](Role role, std::int32_t level, float own = 1.0f) {
        return PlayerCards::Attributes(role, {.Reaction = own}, level).Reaction;
    };
    // Lower is quicker. A libero slower than 1.0 is counted from 1.0, and the gain stops growing
    // at level 9, where 0.5 is reached.
    EXPECT_FLOAT_EQ(reaction(Role::Libero, 5, 1.3f), 1.0f - 0.5f * 5 / 9);
    EXPECT_FLOAT_EQ(reaction(Role::Libero, 12), 0.5f);
    // A setter gains nothing yet at level 9. At 12 the value becomes 0.85, but an athlete who is
    // already quicker keeps their own.
    EXPECT_EQ(reaction(Role::Setter, 9, 1.1f), 1.1f);
    EXPECT_FLOAT_EQ(reaction(Role::Setter, 12), 0.85f);
    EXPECT_EQ(reaction(Role::Setter, 12, 0.5f), 0.5f);
}

TEST(PlayerCards, TeachesSpecialSkills) {
    const auto level = [](Role role, SkillLine line, std::int32_t card) {
        return PlayerCards::LineLevel(role, line, card);
    };
    for (const SkillLine line : {SkillLine::CannonSpike, SkillLine::Wall, SkillLine::DiveSave})
        EXPECT_EQ(level(Role::MiddleBlocker, line, 3), 3);
    // The jump serve opens at card level 4 and then takes the card's level at once, so it goes
    // from 0 to 4. Skill levels stop at 9 even for a card at 12.
    EXPECT_EQ(level(Role::MiddleBlocker, SkillLine::JumpServe, 3), 0);
    EXPECT_EQ(level(Role::MiddleBlocker, SkillLine::JumpServe, 4), 4);
    EXPECT_EQ(level(Role::MiddleBlocker, SkillLine::SetterTip, 9), 0);
    EXPECT_EQ(level(Role::Setter, SkillLine::SetterTip, 12), 9);
    EXPECT_EQ(level(Role::Libero, SkillLine::JumpServe, 9), 0);
}

TEST(PlayerCards, SavesTheSettersTipOnlyWhenThereIsOne) {
    const auto size = [](std::vector<std::int32_t> levels) {
        return PlayerCards::SkillLevels(gameplay::DefaultRosters::PlayerClub(), levels).size();
    };
    EXPECT_EQ(size({}), 0u);
    EXPECT_EQ(size({0, 0, 0, 0, 0, 0, 0}), 0u);
    // Four lines for seven athletes make 28 entries. The tip adds a fifth line, making 35, once
    // the first athlete's card reaches 4; high cards of the others do not bring it.
    EXPECT_EQ(size({3, 9, 9, 9, 9, 9, 9}), 28u);
    EXPECT_EQ(size({4}), 35u);
}

TEST(PlayerCards, RaisesARosterAsFarAsLevelsGo) {
    const gameplay::TeamRoster club = gameplay::DefaultRosters::PlayerClub();
    EXPECT_EQ(PlayerCards::Apply(club, {}), club);
    // The list ends after the second athlete, so the others must come back unchanged.
    const gameplay::TeamRoster raised = PlayerCards::Apply(club, {0, 9});
    EXPECT_EQ(raised.Athletes()[0], club.Athletes()[0]);
    EXPECT_EQ(raised.Athletes()[1].Attributes.Attack, 1.0f);
    EXPECT_EQ(raised.Athletes()[2], club.Athletes()[2]);
    EXPECT_EQ(PlayerCards::TeamLevel(club, {9, 9, 9, 9, 9, 9, 9}), 100);
    EXPECT_EQ(PlayerCards::TeamRow(club, {}, PlayerStat::Reaction), 50) << "only the libero's";
}

} // namespace
