/*
 * Checks the way between a team's own court and the world: near plays at negative Z, and far sees
 * the same court turned by half a turn, so X and Z both change sign.
 */
#include "gameplay/core/TeamSpace.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

TEST(TeamSpace, EachTeamSeesTheCourtFromItsOwnSide) {
    EXPECT_EQ(TeamSpace::ToWorld(TeamSide::Near, 1, 2), (Vec3{1, 0, -2}));
    EXPECT_EQ(TeamSpace::ToWorld(TeamSide::Far, 1, 2), (Vec3{-1, 0, 2}));
    EXPECT_EQ(TeamSpace::OpponentCourtToWorld(TeamSide::Near, 1, 2), (Vec3{1, 0, 2}));
    EXPECT_EQ(TeamSpace::OpponentCourtToWorld(TeamSide::Far, 1, 2), (Vec3{-1, 0, -2}));
    // The height of 3 is lost on the way back, since a TeamPoint has only two coordinates.
    for (const TeamSide side : {TeamSide::Near, TeamSide::Far})
        EXPECT_EQ(TeamSpace::ToLocal(side, TeamSpace::ToWorld(side, 1.5f, 4, 3)), (TeamPoint{1.5f, 4}));
}

} // namespace
} // namespace gameplay
