/*
 * Checks where the hands go in defence: to the ball and back, to the plane where a block meets a
 * flight, and up from the floor. The functions are called directly with fixed positions and times,
 * and results are compared with worked-out places.
 */
#include "presentation/athletes/motion/DefenseMotion.h"

#include <gtest/gtest.h>

#include "tests/gameplay/physics/AthleteFixture.h"

namespace presentation {
namespace {

using engine::Vec3;
using gameplay::ContactKind;
using gameplay::TeamSide;
using gameplay::AthleteActionProfiles::Get;
using Kind = gameplay::AthleteActionKind;

constexpr Vec3 Neutral{0.2f, 1.0f, 0.35f};

TEST(DefenseMotion, HandsComeToTheBallAndGoBack) {
    const Vec3 ball{0.1f, 1.6f, 0.6f};
    for (const auto& [contact, action] :
         {std::pair(ContactKind::Receive, Kind::Receive), std::pair(ContactKind::Set, Kind::Set),
          std::pair(ContactKind::FreeBall, Kind::FreeBall)}) {
        const auto& profile = Get(action);
        const auto at = [&](float time) {
            return DefenseMotion::IntentHand(Neutral, ball, time, 1.0f, contact, &profile);
        };
        // Time counts from the touch: the action begins at -Contact, meets the ball at 0 and is
        // over at Release - Contact. At both ends the hand must be exactly neutral, or it would
        // jump when the action starts or stops.
        ExpectNear(at(-profile.Contact), Neutral);
        ExpectNear(at(0.0f), ball, 0.14f);
        ExpectNear(at(profile.Release - profile.Contact), Neutral);
        // Without a profile the times are seconds.
        ExpectNear(DefenseMotion::IntentHand(Neutral, ball, -0.4f, 1.0f, contact, nullptr), Neutral);
    }
    const auto& dig = Get(Kind::Dig);
    ExpectNear(DefenseMotion::Hand(Neutral, ball, 0.0f, -1.0f, &dig), ball, 0.08f);
    ExpectNear(DefenseMotion::Hand(Neutral, ball, dig.Release, -1.0f, &dig), Neutral);
}

TEST(DefenseMotion, TheBallCrossesThePlaneOfTheHands) {
    const auto flight = [](Vec3 from, Vec3 velocity) {
        return gameplay::BallFlightPlan(1, from, velocity, 2.0f, ContactKind::Attack, {}, TeamSide::Far, std::nullopt,
                                        1.0f, {}, 9.81f);
    };
    gameplay::GameplayTuning tuning;
    tuning.BlockHandsOverNet = 0.3f;
    const float plane = DefenseMotion::BlockPlaneZ(TeamSide::Near, tuning);
    // The near side lies at negative Z, so hands that reach 0.3 over the net are at +0.3.
    EXPECT_FLOAT_EQ(plane, 0.3f);

    const auto spike = flight({0.0f, 3.0f, 1.0f}, {0.0f, 0.0f, -10.0f});
    // The flight starts at time 2 and does 10 units a second: 0.7 to the plane takes 0.07 seconds,
    // and the full 1.0 to the net takes 0.1.
    EXPECT_NEAR(*DefenseMotion::BlockPlaneCrossing(spike, plane), 2.07f, 0.001f);
    EXPECT_NEAR(*DefenseMotion::BlockPlaneCrossing(spike, 0.0f), 2.1f, 0.001f);
    // A ball that starts beyond the plane, or flies away from it, has no crossing.
    EXPECT_FALSE(DefenseMotion::BlockPlaneCrossing(flight({0.0f, 3.0f, 0.2f}, {0.0f, 0.0f, -10.0f}), plane));
    EXPECT_FALSE(DefenseMotion::BlockPlaneCrossing(flight({0.0f, 3.0f, 1.0f}, {0.0f, 0.0f, 5.0f}), plane));
}

TEST(DefenseMotion, RisingHandsLeaveTheFloorLast) {
    // Nearly halfway through the rise the hand is still close to the floor, though it ends at a
    // height of 1.
    EXPECT_LT(DefenseMotion::RecoveryHand(Neutral, 1.0f, 0.45f).Y, 0.2f);
    ExpectNear(DefenseMotion::RecoveryHand(Neutral, 1.0f, 1.0f), Neutral);
    EXPECT_GT(DefenseMotion::RecoveryHand(Neutral, 1.0f, 0.4f, 0.0f).Z,
              DefenseMotion::RecoveryHand(Neutral, 1.0f, 0.4f).Z);
}

} // namespace
} // namespace presentation
