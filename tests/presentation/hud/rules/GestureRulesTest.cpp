/*
 * Checks the pure rules behind finger gestures: the unit that strokes are measured in, the turning
 * of a swipe with the camera, and the lane that a swipe or button stands for. The functions get
 * all they need as arguments, so no match or window is set up.
 */
#include "presentation/hud/rules/GestureRules.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>

using namespace gameplay;

namespace presentation {

TEST(GestureRules, AUnitIsAPhonesWidthAndAHandsWidthOnATablet) {
    // On the phone 3.5 × 400 would be 1400, more than the width, so 1080 stands. On the tablet 3.5
    // × 264 gives 924. With the low value 50 the result is 1152, three quarters of the width. An
    // empty screen still gives 1, so dividing by the unit stays possible.
    EXPECT_EQ(GestureRules::Gestures(1080, 2340, 400), 1080.0f);
    EXPECT_EQ(GestureRules::Gestures(1536, 2048, 264), 924.0f);
    EXPECT_EQ(GestureRules::Gestures(1536, 2048, 50), 1152.0f);
    EXPECT_EQ(GestureRules::Gestures(0, 0, 0), 1.0f);
    EXPECT_FLOAT_EQ(GestureRules::Gestures(1920, 844, 0), 390.0f) << "a wide window is worked like an upright one";
}

TEST(GestureRules, ASwipeTurnsWithTheCamera) {
    const engine::Vec2 turned = GestureRules::TurnSwipe({0.0f, 1.0f}, 90.0f);
    EXPECT_NEAR(turned.X, 1.0f, 1e-6f);
    EXPECT_NEAR(turned.Y, 0.0f, 1e-6f);
}

TEST(GestureRules, ALaneNamesASetOrAnAttacker) {
    const PlayOption left{.OptionId = 1, .Lane = Lane::Left};
    const PlayOption free{.OptionId = 2, .Template = PlayTemplateKind::FreeBall, .Lane = Lane::Right};
    // The free ball comes first, so a lookup by index instead of by lane would be noticed. It
    // answers to the middle lane whatever its own lane says, and only while no other set is
    // offered.
    const std::array both{free, left};
    EXPECT_EQ(GestureRules::SetInLane(both, TeamSide::Near, 0), &both[1]);
    EXPECT_EQ(GestureRules::SetInLane(both, TeamSide::Far, 2), &both[1]) << "seen from the near end";
    EXPECT_EQ(GestureRules::SetInLane(both, TeamSide::Near, 1), nullptr) << "there is a set to choose";
    EXPECT_EQ(GestureRules::SetInLane(std::span(both).first(1), TeamSide::Near, 1), &both[0]);
    EXPECT_EQ(GestureRules::SetInLane(std::span(both).first(1), TeamSide::Near, 2), nullptr);
    EXPECT_EQ(GestureRules::SetInLane({}, TeamSide::Near, 1), nullptr);

    const std::array threats{ThreatOption{.Lane = Lane::Left}};
    // Opponents face the user, so their left is lane 2 for the near team, while the near team's
    // own left is lane 0.
    EXPECT_EQ(GestureRules::ThreatInLane(threats, TeamSide::Near, 2), &threats[0]);
    EXPECT_EQ(GestureRules::ThreatInLane(threats, TeamSide::Near, 0), nullptr);
}

TEST(GestureRules, ASwipePointsAtWhoeverStandsClearOfTheOtherArrows) {
    const auto towards = [](float degrees) {
        return engine::Vec2{std::sin(engine::Radians(degrees)), std::cos(engine::Radians(degrees))};
    };
    // Degrees from straight up: where they stand in each lane, and the swipe.
    const struct {
        float Left, Middle, Right, Swiped;
        int Lane;
    } swipes[]{
        {-30, 0, 30, -30, 0},  {-30, 0, 30, 30, 2},     {-30, 0, 30, -10, 1},  {-30, 0, 30, 90, 2},
        {-20, 0, 20, -20, 1},  {-20, 0, 20, 50, 2},     {-60, -30, 5, 5, 1},   {-60, -30, 5, -32, 1},
        {-60, -30, 5, -55, 0}, {-60, -50, -41, -23, 1}, {-80, -70, 0, -75, 0}, {-80, -70, 0, 90, 2},
    };
    for (const auto& [left, middle, right, swiped, lane] : swipes) {
        // Up to 45 degrees to either side counts as the upward arrow. PointedLane may overrule it:
        // a swipe at -30 finds the left one standing there and gives 0, but with him at -20 the
        // swipe at -20 stays with 1.
        const int arrow = std::abs(swiped) <= 45.0f ? 1 : swiped < 0.0f ? 0 : 2;
        EXPECT_EQ(GestureRules::PointedLane(towards(swiped), arrow, {towards(left), towards(middle), towards(right)}),
                  lane)
            << swiped << " among " << left << ", " << middle << ", " << right;
    }
    EXPECT_EQ(GestureRules::PointedLane(towards(-30), 1, {}), 1) << "nobody is seen";
}

} // namespace presentation
