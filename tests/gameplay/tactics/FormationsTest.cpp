/*
 * Checks the tables of places that a team takes up by rotation position, from 1 to 6. A shared
 * legality check is run over the serve and receive formations with the setter in each position,
 * and the other tests compare single places or expect an error for a position that has no answer.
 */
#include "gameplay/tactics/Formations.h"

#include <gtest/gtest.h>

#include "base/Errors.h"

namespace gameplay {
namespace {

TEST(Formations, NobodyIsOutOfRotationWhenTheServeIsStruck) {
    EXPECT_TRUE(Formations::IsPositionalOrderLegal([](int position) { return Formations::Serve(position); }));
    EXPECT_TRUE(Formations::IsPositionalOrderLegal([](int position) { return Formations::Receive(position); }));
    for (int setter = 1; setter <= 6; ++setter)
        for (const bool hide : {false, true})
            EXPECT_TRUE(Formations::IsPositionalOrderLegal([&](int position) {
                return Formations::Receive(position, setter, hide);
            })) << "setter in position "
                << setter;
    // Seven minus the position swaps 1 with 6, 2 with 5 and 3 with 4, which turns front and back
    // row round. It shows that the check can fail, so the passes above mean something.
    EXPECT_FALSE(Formations::IsPositionalOrderLegal([](int position) { return Formations::Serve(7 - position); }));
}

TEST(Formations, ReceptionMakesWayForTheSetter) {
    for (int setter = 1; setter <= 6; ++setter) {
        const bool frontRow = setter >= 2 && setter <= 4;
        // Position 1 keeps its usual place exactly when the setter is in 2, 3 or 4. With a setter
        // from the back row it has to make way, and hiding him moves it in every rotation.
        EXPECT_EQ(Formations::Receive(1, setter, false) == Formations::Receive(1), frontRow);
        EXPECT_NE(Formations::Receive(1, setter, true), Formations::Receive(1));
    }
    EXPECT_EQ(Formations::Receive(3, 0, true), (TeamPoint{0, 2.3f}));
}

TEST(Formations, OnlyTheFrontRowBlocksAndAttacksInLanes) {
    EXPECT_EQ(Formations::LaneOfFrontPosition(4), Lane::Left);
    EXPECT_EQ(Formations::LaneOfFrontPosition(2), Lane::Right);
    EXPECT_EQ(Formations::ApproachStart(Lane::Middle, 3.6f), (TeamPoint{-0.2f, 3.0f}));
    // Positions 1 and 5 are in the back row and have no lane or block place, and 7 does not exist.
    // All three must throw and not return a default place.
    EXPECT_THROW(Formations::LaneOfFrontPosition(1), base::ArgumentOutOfRangeError);
    EXPECT_THROW(Formations::BlockBase(5), base::ArgumentOutOfRangeError);
    EXPECT_THROW(Formations::Receive(7, 1, false), base::ArgumentOutOfRangeError);
}

} // namespace
} // namespace gameplay
