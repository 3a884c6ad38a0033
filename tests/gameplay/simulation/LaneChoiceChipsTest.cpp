/*
 * Checks the texts and option ids of the chips that let a user pick an attack, a combination or a
 * block. Options and threats are built by hand and passed straight to LaneChoiceChips, so no match
 * runs. Chips come in screen order from the left, and an OptionId of -1 marks a lane without a
 * choice.
 */
#include "gameplay/simulation/LaneChoiceChips.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

using enum PlayTemplateKind;

PlayOption Option(std::int32_t id, PlayTemplateKind kind, std::int32_t hitter, Lane lane) {
    return {id, kind, AthleteId{hitter}, lane, "", {}, {}, {}};
}

TEST(LaneChoiceChips, ShowOneSetForEachLaneAndWhyTheOthersAreMissing) {
    const std::vector options{Option(1, FastLeft, 104, Lane::Left), Option(2, HighLeft, 101, Lane::Left),
                              Option(3, BackRight, 105, Lane::Right), Option(4, CrossX, 101, Lane::Middle)};
    // The text after the colon is shortened for the chip: HITTER RECOVERING becomes RECOVERING.
    // The X in the middle lane does not fill that chip.
    const std::vector<std::string> reasons{"MIDDLE: HITTER RECOVERING"};
    const auto chips = LaneChoiceChips::ForSet(options, reasons, TeamSide::Near, true);
    EXPECT_EQ(chips[0].Label(), "LEFT\n#2 · X");
    EXPECT_EQ(chips[0].OptionId, 2);
    EXPECT_EQ(chips[1].Label(), "MID\nRECOVERING");
    EXPECT_EQ(chips[1].OptionId, -1);
    EXPECT_EQ(chips[2].Label(), "BACK ROW\n#6");

    // The left lane now sits at index 2 and reads RIGHT. It keeps hitter 101, but its hint is FAST
    // instead of X.
    const auto mirrored = LaneChoiceChips::ForSet(options, reasons, TeamSide::Far, false);
    EXPECT_EQ(mirrored[2].Label(), "RIGHT\n#2 · FAST");
}

TEST(LaneChoiceChips, OfferTheFreeBallInTheMiddleWhenNothingElseIsLeft) {
    // The option's lane is Left, yet its chip is expected in the middle.
    const auto chips =
        LaneChoiceChips::ForSet(std::vector{Option(7, FreeBall, 103, Lane::Left)}, {}, TeamSide::Near, true);
    EXPECT_EQ(chips[1].Label(), "MID\nFREE BALL");
    EXPECT_EQ(chips[1].OptionId, 7);
    EXPECT_EQ(chips[0].Label(), "LEFT\nNO HITTER");
}

TEST(LaneChoiceChips, PreferTheXToATandem) {
    const auto chip = LaneChoiceChips::ForCombination(
        std::vector{Option(1, Tandem, 103, Lane::Middle), Option(2, CrossX, 105, Lane::Right)});
    ASSERT_TRUE(chip);
    EXPECT_EQ(chip->Label(), "THE X\n#6");
    // Lanes use 0 to 2, so a combination gets the place after them.
    EXPECT_EQ(chip->ScreenLane, 3);
    EXPECT_FALSE(LaneChoiceChips::ForCombination(std::vector{Option(1, Pipe, 103, Lane::Middle)}));
}

TEST(LaneChoiceChips, ShowTheAttackersToBlockFromTheLeftOfTheScreen) {
    const std::vector<ThreatOption> threats{{AthleteId{201}, Lane::Left, "LEFT", false},
                                            {AthleteId{203}, Lane::Middle, "MIDDLE", true},
                                            {AthleteId{205}, Lane::Right, "RIGHT", false}};
    const std::vector unreachable{AthleteId{205}};
    // The attackers face the blockers, so their right lane comes first. Athlete 201 is the chosen
    // one and gets the tick; 205 is out of reach for a second blocker and reads SINGLE.
    const auto chips = LaneChoiceChips::ForBlock(threats, TeamSide::Near, AthleteId{201}, unreachable);
    ASSERT_EQ(chips.size(), 3u);
    EXPECT_EQ(chips[0].Label(), "LEFT\n#6 · SINGLE");
    EXPECT_EQ(chips[1].Label(), "BACK ROW\n#4");
    EXPECT_EQ(chips[2].Label(), "✓ RIGHT\n#2");
}

TEST(LaneChoiceChips, NumberJerseysAndCountStars) {
    // These results fit the id without its sign, modulo 100, plus 1.
    EXPECT_EQ(LaneChoiceChips::JerseyNumber(7), 8);
    EXPECT_EQ(LaneChoiceChips::JerseyNumber(100), 1);
    EXPECT_EQ(LaneChoiceChips::JerseyNumber(-5), 6);
    EXPECT_EQ(LaneChoiceChips::WithCannon("LEFT", 0), "LEFT");
    EXPECT_EQ(LaneChoiceChips::WithCannon("LEFT", 3), "LEFT ★");
    EXPECT_EQ(LaneChoiceChips::WithCannon("LEFT", 4), "LEFT ★★");
    EXPECT_EQ(LaneChoiceChips::WithCannon("LEFT", 9), "LEFT ★★★");
}

} // namespace
} // namespace gameplay
