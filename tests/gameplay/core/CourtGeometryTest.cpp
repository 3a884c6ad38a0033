/*
 * Checks the court's limits just inside and just outside, for the ball, the athletes and the net.
 */
#include "gameplay/core/CourtGeometry.h"

#include <gtest/gtest.h>

#include "base/Errors.h"

namespace gameplay {
namespace {

TEST(CourtGeometry, ABallThatTouchesALineIsIn) {
    const CourtGeometry court;
    // A volleyball court reaches 4.5 m and 9 m from its centre, so the ball's centre may lie 0.125
    // m beyond a line.
    EXPECT_TRUE(court.IsInsideScoringCourt({4.625f, 0, -9.125f}));
    EXPECT_FALSE(court.IsInsideScoringCourt({4.63f, 0, 0}));
    EXPECT_FALSE(court.IsInsideScoringCourt({0, 0, 9.13f}));
    EXPECT_TRUE(court.IsWithinCrossingSpace(-4.605f));
    EXPECT_FALSE(court.IsWithinCrossingSpace(4.61f));
    EXPECT_EQ(CourtGeometry::SideOfZ(0), TeamSide::Far);
    EXPECT_EQ(CourtGeometry::SideOfZ(-0.001f), TeamSide::Near);
}

TEST(CourtGeometry, AthletesStayOnTheirHalf) {
    const CourtGeometry court;
    // Near is the negative half: Z 0.5 is pulled back to -0.35, and the height drops to 0.
    EXPECT_EQ(court.ClampAthletePosition(TeamSide::Near, {0, 1.2f, 0.5f}), (Vec3{0, 0, -0.35f}));
    EXPECT_EQ(court.ClampAthletePosition(TeamSide::Far, {-9, 0, 20}), (Vec3{-7.5f, 0, 12}));
}

TEST(CourtGeometry, KnowsTwoNets) {
    EXPECT_EQ(CourtGeometry(NetHeightProfile::Men243).NetHeight(), 2.43f);
    EXPECT_EQ(CourtGeometry(NetHeightProfile::Women224).NetHeight(), 2.24f);
    EXPECT_THROW(CourtGeometry(static_cast<NetHeightProfile>(2)), base::ArgumentOutOfRangeError);
}

} // namespace
} // namespace gameplay
