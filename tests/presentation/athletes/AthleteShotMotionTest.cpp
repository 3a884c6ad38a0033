/*
 * Samples the motion of serves and attacks at chosen times and compares hand, pelvis and chest
 * with fixed values. One form of Sample takes an action profile and the time into the action, the
 * other takes a serve flag and a time directly. Both work from their arguments alone here, so the
 * tests can ask for times in whatever order they like.
 */
#include "presentation/body/AthleteShotMotion.h"

#include <gtest/gtest.h>

using engine::Vec3;
using gameplay::AthleteActionKind;

namespace presentation {
namespace {

constexpr Vec3 Ball{0.18f, 3.05f, 0.4f};
constexpr float Air = 0.55f;

const gameplay::AthleteActionProfile& Profile(AthleteActionKind kind) {
    return gameplay::AthleteActionProfiles::Get(kind);
}

TEST(AthleteShotMotion, TheHandMeetsTheBallAtTheContact) {
    for (const auto kind :
         {AthleteActionKind::Serve, AthleteActionKind::JumpServe, AthleteActionKind::Spike, AthleteActionKind::Tip}) {
        const auto frame =
            AthleteShotMotion::Sample(Profile(kind), Profile(kind).Contact, Ball, Air, {0.0f, -3.0f, 15.0f});
        EXPECT_LT(Vec3::Distance(frame.RightHand, Ball), 1e-5f) << static_cast<int>(kind);
        // The height in the air is added to the standing pelvis: 0.86 + 0.55 = 1.41.
        EXPECT_NEAR(frame.Pelvis.Y, 0.86f + Air, 1e-5f);
    }
}

TEST(AthleteShotMotion, AnActionTakesTheWholeWayFromReadyToReady) {
    const auto& spike = Profile(AthleteActionKind::Spike);
    const auto at = [&](float elapsed) { return AthleteShotMotion::Sample(spike, elapsed, Ball, 0.0f, {}); };
    // Times outside the action are held at its ends: -1 gives the same pose as 0, and 5 s after
    // the release the same as the release.
    for (const float elapsed : {-1.0f, 0.0f, spike.Release, spike.Release + 5.0f}) {
        // The hand's place in the ready pose, which does not depend on the ball.
        EXPECT_LT(Vec3::Distance(at(elapsed).RightHand, {0.19f, 1.08f, 0.35f}), 1e-5f) << elapsed;
        EXPECT_NEAR(at(elapsed).ChestYaw, 0.0f, 1e-4f) << elapsed;
    }
    // Time runs on after the contact without a jump.
    for (float elapsed = 0.0f; elapsed < spike.Release; elapsed += 1.0f / 240.0f)
        EXPECT_LT(Vec3::Distance(at(elapsed).RightHand, at(elapsed + 1.0f / 240.0f).RightHand), 0.07f) << elapsed;
}

TEST(AthleteShotMotion, TheSwingFollowsTheBall) {
    const auto after = [](Vec3 outgoing, bool serve = false) {
        return AthleteShotMotion::Sample(serve, 0.1f, Ball, 0.0f, false, outgoing);
    };
    const auto straight = after({});
    // A ball leaving at {5, 0, 10} goes about 27 degrees to the side, and the chest must turn at
    // least 5 degrees further than for a straight hit.
    EXPECT_GT(after({5.0f, 0.0f, 10.0f}).ChestYaw, straight.ChestYaw + 5.0f);
    EXPECT_LT(after({-5.0f, 0.0f, 10.0f}).ChestYaw, straight.ChestYaw - 5.0f);
    // Never farther round than the clamp, and not at all backwards or for a serve.
    EXPECT_EQ(after({5.0f, 0.0f, 0.0f}).ChestYaw, after({9.0f, 0.0f, -1.0f}).ChestYaw);
    // A ball going straight back has no sideways part to follow, so the swing is the same as
    // without a direction.
    EXPECT_EQ(after({0.0f, 0.0f, -5.0f}).RightHand, straight.RightHand);
    EXPECT_EQ(after({5.0f, 0.0f, 10.0f}, true).RightHand, after({}, true).RightHand);
}

} // namespace
} // namespace presentation
