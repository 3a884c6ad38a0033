/*
 * Checks a joint that follows a wanted turn with inertia. A test gives it a first turn with Begin,
 * then calls Step once a frame and compares what comes back: an even motion passes unchanged, a
 * jump is spread over time, and a knee bent too far finds its way back.
 */
#include "presentation/imported_athlete/motion/JointInertia.h"

#include <gtest/gtest.h>

namespace presentation {
namespace {

using engine::Quaternion;

constexpr float Frame = 1.0f / 60.0f;
constexpr InertJoint::Nature Elbow{144.0f, 0.08f};

Quaternion Bent(float degrees) { return Quaternion::AngleAxis(degrees, engine::Right); }

TEST(InertJoint, AnEvenMotionIsSeenAsItIs) {
    InertJoint joint;
    // From rest to one degree a frame is a small enough change of speed to pass at once; the bound
    // in the next test is about 2.3 degrees at this frame time.
    joint.Begin(Bent(0.0f));
    for (int i = 1; i < 40; ++i)
        EXPECT_LT(
            Quaternion::Angle(joint.Step(Bent(static_cast<float>(i)), Elbow, {}, Frame), Bent(static_cast<float>(i))),
            0.01f);
}

TEST(InertJoint, AJumpBecomesAMotionThatArrives) {
    for (const float frame : {Frame * 0.5f, Frame, Frame * 3.0f}) {
        InertJoint joint;
        joint.Begin(Bent(0.0f));
        // The most that the step may change from one frame to the next, in degrees. At 60 frames a
        // second it is 144 / 3600 = 0.04 radians, about 2.3 degrees, plus 0.1 of tolerance.
        const float most = engine::Degrees(Elbow.Strength * frame * frame) + 0.1f;
        float last = 0.0f, step = 0.0f, farthest = 0.0f;
        for (float time = 0.0f; time < 0.6f; time += frame) {
            const float now = Quaternion::Angle(joint.Step(Bent(80.0f), Elbow, {}, frame), Bent(0.0f));
            EXPECT_LE(std::abs(now - last - step), most) << time;
            step = now - last;
            last = now;
            farthest = std::max(farthest, now);
        }
        EXPECT_NEAR(last, 80.0f, 1.0f);
        // It may swing past the 80 degrees, but by less than 15.
        EXPECT_LT(farthest, 95.0f);
    }
}

/// A little more than half a turn is also a turn the other way round.
TEST(InertJoint, AKneeThatFoldsTooFarOpensAgain) {
    constexpr InertJoint::Nature Knee{220.0f, 0.08f, engine::Right, engine::Up};
    InertJoint joint;
    joint.Begin(Bent(182.0f));
    Quaternion seen;
    for (int i = 0; i < 90; ++i) seen = joint.Step(Bent(10.0f), Knee, {}, Frame);
    EXPECT_LT(Quaternion::Angle(seen, Bent(10.0f)), 1.0f);
}

} // namespace
} // namespace presentation
