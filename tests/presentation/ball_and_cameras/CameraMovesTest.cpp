/*
 * Steps the pieces that move a camera over many frames and checks that they start, turn back and
 * arrive smoothly. The glide and the blend are sent back halfway, the spring must not pass its
 * target, and the gesture framing turns to a point and returns. Each keeps its state between
 * steps, so the order of the calls within a test matters.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "presentation/ball_and_cameras/cameras/CameraGlide.h"
#include "presentation/ball_and_cameras/cameras/GestureFraming.h"
#include "presentation/ball_and_cameras/cameras/MixBlend.h"
#include "presentation/ball_and_cameras/cameras/Spring.h"

namespace presentation {
namespace {

using engine::Vec3;

constexpr float Frame = 1.0f / 60.0f;
const CameraShot Here{{0.0f, 8.0f, -18.0f}, {0.0f, 0.0f, 0.0f}, 60.0f};
const CameraShot There{{4.0f, 7.0f, -15.0f}, {1.0f, 0.0f, 2.0f}, 50.0f, 3.0f};

TEST(CameraShot, IsShownWhateverItsLensAndRoll) {
    // Only lens and roll are replaced, by 60 and 0; position and look-at come through unchanged.
    for (const float number : {NAN, INFINITY, -INFINITY}) {
        CameraShot broken = There;
        broken.Lens = broken.Roll = number;
        EXPECT_EQ(broken.Finite(), (CameraShot{There.Position, There.LookAt, 60.0f, 0.0f}));
    }
    EXPECT_EQ(There.Finite(), There);
}

TEST(CameraGlide, ANewTargetHalfwayBendsTheWayWithoutAJolt) {
    CameraGlide glide;
    glide.Snap(Here);
    glide.To(There, 1.0f, 34.0f, 44.0f);
    Vec3 position = Here.Position, velocity;
    float hardest = 0.0f;
    for (int frame = 0; frame < 240; ++frame) {
        // Frame 30 is half of the one second asked for, so the glide is sent home while it is
        // still moving.
        if (frame == 30) glide.To(Here, 1.0f, 34.0f, 44.0f);
        glide.Step(Frame);
        const Vec3 now = (glide.Shot().Position - position) / Frame;
        // Speed comes from the change in position and the pull from the change in speed. Velocity
        // starts at zero, so a jolt in the first frame would be caught too.
        hardest = std::max(hardest, Vec3::Distance(now, velocity) / Frame);
        position = glide.Shot().Position;
        velocity = now;
    }
    EXPECT_LT(hardest, 50.0f);
    EXPECT_FALSE(glide.Moving());
    EXPECT_EQ(glide.Shot(), Here);
}

TEST(CameraGlide, StretchesAMoveThatWouldPullTooHard) {
    CameraGlide glide;
    glide.Snap(Here);
    glide.To(There, 0.2f, 34.0f, 44.0f);
    // Asked for 0.2 seconds, the glide takes over 0.7. Below, a way of 918 along Z still ends
    // within 3.3.
    EXPECT_GT(glide.Left(), 0.7f);
    glide.To({{0.0f, 8.0f, 900.0f}, {}, 60.0f}, 1.0f, 34.0f, 44.0f);
    EXPECT_LT(glide.Left(), 3.3f) << "but not for ever";
}

TEST(MixBlend, KeepsItsSpeedWhenItIsSentBack) {
    MixBlend mix;
    mix.Start(1.0f, 1.0f);
    for (int frame = 0; frame < 30; ++frame) mix.Step(Frame);
    EXPECT_NEAR(mix.Share(), 0.5f, 0.001f);
    mix.Start(0.0f, 1.0f);
    mix.Step(Frame);
    // It was at 0.5 and rising, so one frame after the turn it must still be higher. A blend that
    // started afresh would fall at once.
    EXPECT_GT(mix.Share(), 0.52f) << "goes on first";
    for (int frame = 0; frame < 60; ++frame) mix.Step(Frame);
    EXPECT_EQ(mix.Share(), 0.0f);
}

TEST(Spring, ReachesItsTargetAndNeverPassesIt) {
    Spring<float> spring;
    for (int frame = 0; frame < 300; ++frame) {
        const float before = spring.Value;
        spring.Step(10.0f, 0.3f, 6.0f, Frame);
        EXPECT_LE(spring.Value, 10.0f);
        // At most 6 / 60 = 0.1 is added in a frame, with one percent to spare for rounding.
        EXPECT_LE(spring.Value - before, 6.0f * Frame * 1.01f);
    }
    EXPECT_NEAR(spring.Value, 10.0f, 0.001f);
}

TEST(GestureFraming, TurnsToTheScorerAndNeverWidens) {
    GestureFraming gesture;
    const Vec3 far{2.0f, 1.4f, 4.0f}, near{0.0f, 8.0f, -16.0f};
    CameraShot shot;
    for (int frame = 0; frame < 60; ++frame) shot = gesture.Frame(Here, far, Frame);
    EXPECT_LT(Vec3::Distance(shot.LookAt, far), 0.001f);
    EXPECT_LT(shot.Lens, 20.1f);
    EXPECT_EQ(shot.Position, Here.Position);
    // Without a point the framing eases back, and after a second the shot is exactly the one
    // given.
    for (int frame = 0; frame < 60; ++frame) shot = gesture.Frame(Here, std::nullopt, Frame);
    EXPECT_EQ(shot, Here);
    for (int frame = 0; frame < 60; ++frame) shot = gesture.Frame(Here, near, Frame);
    // This point is only 2 in front of the camera, and the lens stays at the 60 it was given.
    EXPECT_EQ(shot.Lens, Here.Lens);
}

} // namespace
} // namespace presentation
