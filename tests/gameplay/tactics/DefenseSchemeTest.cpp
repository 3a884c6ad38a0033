/*
 * Checks the pure geometry that places the back row and the spare blocker for an attack at a given
 * u. ForAttackLane() picks a fixed layout, ForBlock() adapts it to where the blockers stand, and
 * DefensiveSlots() decides which player takes which place. ShadowRay() gives the u at which a line
 * from the attack past a point of the block arrives at some depth, and two tests use it to work
 * out what they expect.
 */
#include "gameplay/tactics/DefenseScheme.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace gameplay {
namespace {

using DefenseScheme::Assignment;

Assignment Mirrored(const Assignment& a) {
    const auto flip = [](TeamPoint p) { return TeamPoint{-p.U, p.V}; };
    // Negating u also swaps the sides, so the player of position 5 becomes that of position 1. The
    // list has to follow the field order 1, 6, 5, cover.
    return {flip(a.Position5), flip(a.Position6), flip(a.Position1), flip(a.OffBlockerShortCover)};
}

TEST(DefenseScheme, KnowsItsLayoutsByLane) {
    EXPECT_EQ(DefenseScheme::ForAttackLane(1.1f, false).Position6, (TeamPoint{0, 7.0f}));
    // The wing layout begins between 1.1 and 1.2; nearer to the centre middle back stays at u = 0.
    EXPECT_EQ(DefenseScheme::ForAttackLane(1.2f, false),
              (Assignment{{3.7f, 6.8f}, {-0.4f, 5.6f}, {-2.6f, 6.6f}, {-2.2f, 3.2f}}));
    EXPECT_EQ(DefenseScheme::ForAttackLane(-2.0f, true),
              (Assignment{{2.6f, 7.4f}, {0.4f, 6.2f}, {-3.7f, 6.8f}, {2.2f, 3.2f}}));
    // With no blockers there is no shadow to use, so the plain layout of the lane comes back.
    EXPECT_EQ(DefenseScheme::ForBlock(3.0f, {}, 0.5f, true), DefenseScheme::ForAttackLane(3.0f, false));
}

TEST(DefenseScheme, DefendsBothSidesAlike) {
    for (const float attackU : {0.8f, 2.2f, 3.1f, 4.0f})
        for (const bool apart : {false, true}) {
            // Both lists run from the lower u to the higher: for an attack at 2.2 they are 1.5,
            // 2.2 and -2.2, -1.5.
            const std::array right{attackU - 0.7f, attackU};
            const std::array left{-attackU, 0.7f - attackU};
            EXPECT_EQ(DefenseScheme::ForBlock(-attackU, left, 0.45f, apart),
                      Mirrored(DefenseScheme::ForBlock(attackU, right, 0.45f, apart)));
        }
}

TEST(DefenseScheme, NobodyHidesInTheShadowOfTheBlock) {
    // One blocker takes the line of an attack at u = 2.5; the ball can pass beside him only.
    const std::array blocker{2.5f};
    const Assignment scheme = DefenseScheme::ForBlock(2.5f, blocker, 0.4f, false);
    const auto inShadow = [](TeamPoint p) {
        // The edges of the shadow are the blocker's place plus and minus his half width, 2.5 + 0.4
        // and 2.5 - 0.4.
        return p.U < DefenseScheme::ShadowRay(2.5f, 2.9f, p.V) && p.U > DefenseScheme::ShadowRay(2.5f, 2.1f, p.V);
    };
    EXPECT_FALSE(inShadow(scheme.Position5));
    EXPECT_FALSE(inShadow(scheme.Position6));
}

TEST(DefenseScheme, MiddleBackReadsTheSeamBetweenTwoBlockers) {
    const std::array together{1.5f, 2.0f};
    const std::array seam{1.0f, 2.2f};
    // The hands of the split block end at 1.0 + 0.525 = 1.525 and 2.2 - 0.525 = 1.675, so the gap
    // has its middle at 1.6. The other pair overlaps and leaves no gap to read.
    const float behindSeam = DefenseScheme::ShadowRay(2.2f, 1.6f, 7.9f);
    EXPECT_FLOAT_EQ(DefenseScheme::ForBlock(2.2f, seam, 0.525f, false).Position6.U, behindSeam);
    EXPECT_NE(DefenseScheme::ForBlock(2.2f, together, 0.525f, false).Position6.U, behindSeam);
}

TEST(DefenseScheme, EverybodyDefendsWhereHisRoleBelongs) {
    constexpr AthleteId A{1}, B{2}, C{3};
    struct Row {
        std::array<DefenseScheme::BackRowAthlete, 3> BackRow;
        std::array<AthleteId, 3> At165;
    };
    // The setter or opposite ends at 1, the outside hitter at 6 and the libero or middle at 5. The
    // first and third rows start that way; in the others the three have to trade places.
    const std::array rows{
        Row{{{{A, 1, Role::Setter}, {B, 6, Role::OutsideHitter}, {C, 5, Role::Libero}}}, {A, B, C}},
        Row{{{{A, 6, Role::Setter}, {B, 5, Role::OutsideHitter}, {C, 1, Role::Libero}}}, {A, B, C}},
        // The middle comes last and keeps what is left.
        Row{{{{A, 1, Role::Opposite}, {B, 6, Role::OutsideHitter}, {C, 5, Role::MiddleBlocker}}}, {A, B, C}},
        Row{{{{A, 6, Role::Opposite}, {B, 5, Role::OutsideHitter}, {C, 1, Role::MiddleBlocker}}}, {A, B, C}},
    };
    for (const Row& row : rows) {
        const DefenseScheme::Slots slots = DefenseScheme::DefensiveSlots(row.BackRow);
        EXPECT_EQ((std::array{slots.At(1), slots.At(6), slots.At(5)}), row.At165);
    }
}

} // namespace
} // namespace gameplay
