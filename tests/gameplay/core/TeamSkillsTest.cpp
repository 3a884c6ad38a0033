/*
 * Pins down the numbers that skills, form, traits and training add to a team. The levels come as a
 * flat list, athlete by athlete, and are read back by athlete and skill. The rules after that are
 * plain functions of a level or a situation, so their tests compare single values, mostly at the
 * ends of a range or on both sides of a threshold.
 */
#include "gameplay/core/TeamSkills.h"

#include <numeric>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/core/TeamFormRules.h"
#include "gameplay/core/TeamTrait.h"
#include "gameplay/core/UserTrainingModifiers.h"

namespace gameplay {
namespace {

TEST(TeamSkillLevels, LoadsListsWithOtherNumbersOfSkills) {
    for (const int lines : {4, 5, 6}) {
        std::vector<std::int32_t> flat(static_cast<std::size_t>(7 * lines));
        // Integer division gives all skills of one athlete the same level, his index plus one.
        // With five skills, entry 32 belongs to athlete 32 / 5 = 6 and holds 7.
        for (std::size_t i = 0; i < flat.size(); ++i) flat[i] = static_cast<std::int32_t>(i) / lines + 1;
        // A count of -1 leaves the number of skills to the class, which reads 35 values as five
        // for each of seven athletes.
        const TeamSkillLevels levels(flat, lines == 5 ? -1 : lines);
        EXPECT_EQ(levels.Level(6, SkillLine::JumpServe), 7);
        // A list with four skills has no entry for this one, so it reads as 0. An athlete out of
        // range also reads as 0 and does not throw.
        EXPECT_EQ(levels.Level(2, SkillLine::SetterTip), lines == 4 ? 0 : 3);
        EXPECT_EQ(levels.Level(-1, SkillLine::Wall), 0);
        EXPECT_EQ(TeamSkillLevels(levels.ToArray()), levels);
    }
    EXPECT_FALSE(TeamSkillLevels(std::vector<std::int32_t>{}).Any());
    // 34 values cannot be shared evenly among seven athletes.
    EXPECT_THROW(TeamSkillLevels(std::vector<std::int32_t>(34)), base::InvalidOperationError);
    EXPECT_THROW(TeamSkillLevels(std::vector<std::int32_t>(35), 0), base::InvalidOperationError);
    // Here 10 is the value of all 35 entries, a level too high to load; in the line above, 0 is
    // the number of skills.
    EXPECT_THROW(TeamSkillLevels(std::vector<std::int32_t>(35, 10)), base::InvalidOperationError);
}

TEST(SkillRules, ALevelIsWorthWhatItSays) {
    using namespace SkillRules;
    EXPECT_FLOAT_EQ(FirmEdge(9, 0), 0.65f);
    EXPECT_FLOAT_EQ(FirmEdge(0, 20), 0.32f);
    EXPECT_FLOAT_EQ(DivePenalty(0.3f, 9), 0.12f);
    EXPECT_EQ(DivePenalty(0.3f, 0), 0.3f);
    // Level 9 brings a penalty of 0.3 down to 0.12, but one that is already lower is not raised to
    // that.
    EXPECT_EQ(DivePenalty(0.1f, 9), 0.1f);
    EXPECT_EQ(JumpServeErrorGain(1, 1.5f), 1.5f);
    EXPECT_FLOAT_EQ(JumpServeErrorGain(9, 1.5f), 1.1f);
    // A gain below 1 is passed through unchanged, whereas level 9 brings 1.5 down to 1.1.
    EXPECT_EQ(JumpServeErrorGain(5, 0.9f), 0.9f);
    EXPECT_EQ(DiveQualityFloor(0), 0);
    EXPECT_FLOAT_EQ(DiveQualityFloor(1), 0.11f);
    EXPECT_FLOAT_EQ(DiveQualityFloor(12), 0.35f);
    EXPECT_TRUE(CannonApplies(1, true, 0.9f, 0.7f));
    // The limit includes 0.9 itself: the line above passes with it, and 0.89 fails.
    EXPECT_FALSE(CannonApplies(1, true, 0.89f, 0.7f));
    EXPECT_EQ(Tier(4), 2);
}

TEST(TeamFormRules, FormQuickensTheTeam) {
    EXPECT_EQ(TeamFormRules::ReactionScale(1), 1);
    EXPECT_TRUE(TeamFormRules::FreeBlockerReadsSet(1));
    EXPECT_FLOAT_EQ(TeamFormRules::ReactionScale(6), 0.7f);
    EXPECT_EQ(TeamFormRules::SeamHesitationScale(4), 0.5f);
    EXPECT_EQ(TeamFormRules::StepDescription(4), "Quicker reads: reaction now 20 % sooner.");
    // There is no step 7, and the answer is an empty text, not an error.
    EXPECT_EQ(TeamFormRules::StepDescription(7), "");
}

TEST(TeamTraitRules, FourTraitsAnswerToTheScore) {
    using TeamTraitRules::Adjust;
    // Rise does nothing while the third number is 3 and answers from 4 on.
    EXPECT_EQ(Adjust(TeamTrait::Rise, {0, 1, 3, false}), TraitAdjustment::None());
    EXPECT_EQ(Adjust(TeamTrait::Rise, {0, 1, 4, false}), (TraitAdjustment{0.9f, 0.1f, 0, 0.1f}));
    EXPECT_EQ(Adjust(TeamTrait::Momentum, {0, 2, 0, false}), (TraitAdjustment{1, 0.15f, 0.1f, 0}));
    EXPECT_EQ(Adjust(TeamTrait::SecondWind, {2, 0, 0, false}), (TraitAdjustment{0.88f, 0, 0, 0}));
    EXPECT_EQ(Adjust(TeamTrait::Dominance, {0, 1, 0, true}), (TraitAdjustment{1, 0.12f, 0, 0.12f}));
    EXPECT_FALSE(Adjust(TeamTrait::Apex, {0, 9, 9, true}).Any());
    // The first two numbers may not both be above zero, so each situation above has a zero in one
    // of them.
    EXPECT_THROW(TraitSituation(1, 1, 0, false), base::InvalidOperationError);
    EXPECT_EQ(TeamTraitRules::Name(TeamTrait::Apex), "Apex");
}

TEST(UserTrainingModifiers, HasThreeLevels) {
    EXPECT_FLOAT_EQ(UserTrainingModifiers(3, 0, 1).ReceptionFactor(), 0.88f);
    // Level 3 is accepted above, and 4 is already out of range.
    EXPECT_THROW(UserTrainingModifiers(0, 4, 0), base::ArgumentOutOfRangeError);
}

} // namespace
} // namespace gameplay
