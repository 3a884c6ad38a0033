/*
 * Bends the right upper arm of an imported body away from its clip and checks how the smoother
 * turns that jump into a motion. The fixture's Step advances the clock, samples the clip, bends
 * the arm, hands the pose to the smoother and measures how far the shown arm is from the bent one.
 * Sampling has to come first, because it writes the clip pose that the rest builds on. The last
 * test drives a block jump frame by frame and measures both forearms against the net.
 */
#include "presentation/athletes/modelled/SteadyArms.h"

#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "presentation/imported_athlete/limbs/BodyMeasure.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::HumanBone;
using engine::Quaternion;

constexpr float Frame = 1.0f / 60.0f;

/// Somebody whose arm is bent away from its clip from one frame to the next.
struct SteadyArmsTest : testing::Test {
    Headless Window;
    std::unique_ptr<ImportedAthleteAdapter> Body = ImportedAthleteAdapter::TryCreate(
        engine::Node::Create("Spot"), ImportedAthleteLibrary::LoadWithGestures(), {}, engine::Color::White);
    SteadyArms Arms;
    float Time = 0.0f;

    // This block runs before the members are destroyed, so without the reset the adapter would
    // still be alive when the scene is emptied.
    ~SteadyArmsTest() override {
        Body.reset();
        engine::Scene::Clear();
    }

    /// Degrees that are still missing.
    float Step(float bent, std::optional<float> untilTouch) {
        Time += Frame;
        Body->Sample({.Time = Time});
        engine::Node& arm = *Body->Body().Bone(HumanBone::RightUpperArm);
        const Quaternion wanted = Quaternion::AngleAxis(bent, engine::Right) * arm.LocalRotation();
        arm.SetLocalRotation(wanted);
        Arms.Step(*Body, Time, untilTouch, 1.0f);
        return Quaternion::Angle(arm.LocalRotation(), wanted);
    }
};

TEST_F(SteadyArmsTest, AMomentThatIsDrawnTwiceLooksTheSame) {
    Step(0.0f, std::nullopt);
    // Three frames leave the arm in the middle of its motion. The second draw below starts from
    // the unbent clip pose at the same time, yet has to show the angle already drawn.
    for (int i = 0; i < 3; ++i) Step(60.0f, std::nullopt);
    engine::Node& arm = *Body->Body().Bone(HumanBone::RightUpperArm);
    const Quaternion drawn = arm.LocalRotation();
    Body->Sample({.Time = Time});
    Arms.Step(*Body, Time, std::nullopt, 1.0f);
    EXPECT_LT(Quaternion::Angle(arm.LocalRotation(), drawn), 0.01f);
}

TEST_F(SteadyArmsTest, AJumpBecomesAMotion) {
    for (int i = 0; i < 3; ++i) EXPECT_LT(Step(0.0f, std::nullopt), 0.1f);
    float step = 0.0f, at = 0.0f;
    for (int i = 0; i < 40; ++i) {
        // Degrees covered so far. The check below limits how much the step changes between frames:
        // a bare jump would give 60 - 0 - 0 = 60 in the first frame, far above 4.
        const float now = 60.0f - Step(60.0f, std::nullopt);
        EXPECT_LT(std::abs(now - at - step), 4.0f) << "degrees, in frame " << i;
        step = now - at;
        at = now;
    }
    EXPECT_NEAR(at, 60.0f, 0.5f);
}

TEST_F(SteadyArmsTest, TheyAreThereWhenTheBallIs) {
    Step(0.0f, std::nullopt);
    // Announces the touch six frames ahead and counts down to one, so the whole 60 degrees have to
    // fit into that time.
    for (int left = 6; left > 0; --left) Step(60.0f, static_cast<float>(left) * Frame);
    EXPECT_LT(Step(60.0f, 0.0f), 0.1f);
    EXPECT_GT(Step(0.0f, std::nullopt), 50.0f) << "and go on from there";
}

/// They hang before him, under the net, when he learns that he has to jump.
TEST_F(SteadyArmsTest, ALateBlockersArmsRiseOnTheirOwnSideOfTheNet) {
    constexpr int Waits = 5, OnFloor = 3;
    constexpr NetRoom Net{1.0f, 2.43f}, Closed{Net.Across, Net.Top, true};
    Body->Body().Root.Parent()->SetPosition({0.0f, 0.0f, -0.39f});
    gameplay::AthleteAction block;
    block.Identity = 1;
    block.Profile = &gameplay::AthleteActionProfiles::Get(gameplay::AthleteActionKind::Block);
    for (int frame = -Waits; frame < 40; ++frame) {
        Time += Frame;
        // At frame 3 the elapsed time equals the takeoff, so frames 0 to 2 are still on the floor.
        // From there Air grows by 0.03 a frame, up to 16 * 0.03 = 0.48.
        block.Elapsed = block.Profile->Takeoff + Frame * static_cast<float>(frame - OnFloor);
        Body->Sample({.Time = Time,
                      .Motion = frame < 0 ? ImportedMotion::Ready : ImportedMotion::BlockReaction,
                      .Air = 0.03f * static_cast<float>(std::clamp(frame - OnFloor, 0, 16)),
                      .Action = frame < 0 ? nullptr : &block,
                      .NetAcross = Closed.Across,
                      .NetTop = Closed.Top,
                      .NetToFloor = Closed.ToFloor});
        Arms.Step(*Body, Time, std::nullopt, 2.0f, Closed);
        if (frame < 0) continue;
        for (const bool left : {true, false})
            EXPECT_LT(BodyMeasure::Forearm(Body->Body(), left, Net), 0.04f) << "frame " << frame;
    }
    EXPECT_GT(Body->Body().Arm(true)[2]->Position().Y, Net.Top) << "and get there";
}

} // namespace
} // namespace presentation
