/*
 * Checks a jointed figure by posing it without a window and measuring where its hands, feet and
 * skin end up. The fixture holds one figure, one pose and a running clock: a test edits the pose,
 * calls Step to move the root and apply the pose, then reads the nodes. The ball tests bend the
 * arms after that, so they take their reference measurements between the pose and the reach. The
 * two-bone solver beneath the limbs is tested by itself, without the fixture.
 */
#include "presentation/athletes/figure/AthleteSkeleton.h"

#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "engine/text/TextMesh.h"
#include "presentation/body/BoundedContactPose.h"
#include "presentation/body/SkinnedContactSurface.h"
#include "presentation/body/TwoBone.h"
#include "tools/harness/Headless.h"

using engine::Quaternion;
using engine::Vec3;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

struct AthleteSkeletonTest : testing::Test {
    engine::Node& Place = engine::Node::Create("Athlete");
    std::shared_ptr<engine::Material> Paint = Headless::Plain(engine::Color::White);
    // Place and Paint must stay declared above this line: members are built in order, and the
    // figure takes both.
    AthleteSkeleton Figure{Place, {Paint, Paint, Paint, nullptr, 107}, 2.4f};
    // The pose is a plain value that tests may change; new hand targets take effect at the next
    // Step.
    AthleteShotMotion::Frame Ready = AthleteShotMotion::Sample(false, -1.0f, {}, 0.0f, false, {});
    float Time = 0.0f;

    // The fixture holds only a reference to a node of the scene, so the scene is cleared here to
    // keep it out of the next test.
    ~AthleteSkeletonTest() override { engine::Scene::Clear(); }

    // Moves the root before applying the pose, so the figure sees the whole displacement of this
    // step. Time only adds up; speed is therefore `move` divided by `seconds`.
    void Step(float seconds, Vec3 move = {}, AthleteSkeleton::Posture posture = {}) {
        Time += seconds;
        Place.SetPosition(Place.Position() + move);
        Figure.Apply(Ready, posture, Time);
    }
    std::array<Vec3, 2> Feet() const { return {Figure.LeftFoot().Position(), Figure.RightFoot().Position()}; }
};

// Bones of 0.4 and 0.3 can span from 0.1 (folded) to 0.7 (straight). A target 0.5 away is met, one
// 6 away gives 0.7, and one 0.01 away, or at the start itself, gives 0.1.
TEST(TwoBone, ReachesTheTargetStraightensOrFolds) {
    const Vec3 start{0.0f, 1.0f, 0.0f};
    const auto check = [&](Vec3 target, float length) {
        const ChainSolution limb = SolveTwoBone(start, target, start + Vec3{0.0f, 0.0f, 1.0f}, 0.4f, 0.3f);
        EXPECT_NEAR(Vec3::Distance(start, limb.Joint), 0.4f, 1e-4f);
        EXPECT_NEAR(Vec3::Distance(limb.Joint, limb.End), 0.3f, 1e-4f);
        EXPECT_NEAR(Vec3::Distance(start, limb.End), length, 1e-4f);
        // The pole lies ahead in Z, so the joint must never bend backwards; the margin only
        // absorbs rounding.
        EXPECT_GE(limb.Joint.Z, -1e-4f);
    };
    check({0.0f, 0.5f, 0.0f}, 0.5f);
    check({0.0f, -5.0f, 0.0f}, 0.7f);
    check({0.0f, 1.01f, 0.0f}, 0.1f);
    check(start, 0.1f);
    // Straight at the pole: any bend will do.
    check({0.0f, 1.0f, 0.5f}, 0.5f);
}

TEST_F(AthleteSkeletonTest, HandsGoWhereThePoseWantsThem) {
    Ready.RightHand = {0.3f, 2.1f, 0.2f};
    Step(0.02f);
    EXPECT_LT(Figure.ContactError(), 0.001f);
    EXPECT_LT(Vec3::Distance(Figure.LeftContact().Position(), Ready.LeftHand), 0.001f);
    // Out of reach, the arm is stretched towards it.
    Ready.RightHand = {0.3f, 4.0f, 0.2f};
    Step(0.02f);
    // The error is the gap that remains, so it tells a caller that the target was missed although
    // the arm did its best.
    EXPECT_GT(Figure.ContactError(), 1.0f);
    EXPECT_GT(Figure.RightContact().Position().Y, 2.3f);
}

TEST_F(AthleteSkeletonTest, TheSkinHangsOnTwoBonesAndTheNumberOnTheShirt) {
    const engine::MeshData& skin = Figure.Renderer().Mesh->Data();
    EXPECT_EQ(skin.BindPoses.size(), 19u);
    EXPECT_EQ(skin.SubMeshes.size(), 4u);
    for (int i = 0; i < skin.VertexCount(); ++i) {
        float sum = 0.0f;
        for (const engine::BoneWeight& weight : skin.WeightsOf(i)) sum += weight.Weight;
        ASSERT_NEAR(sum, 1.0f, 1e-5f);
        // Two influences at most, and together exactly one, or the skin would shrink or swell as
        // the bones move.
        ASSERT_LE(skin.WeightsOf(i).size(), 2u);
    }
    const auto numbers = Place.GetAllBelow<engine::TextMesh>();
    ASSERT_EQ(numbers.size(), 2u);
    // The fixture passes 107, so the text is derived from that number and is not the number
    // itself.
    EXPECT_EQ(numbers[0]->Text, "8");
    // Each is read from its own side.
    EXPECT_GT(numbers[1]->Owner().Position().Z, 0.1f);
    // Text is read looking along its forward axis, so the one at positive Z faces back towards
    // negative Z.
    EXPECT_LT(numbers[1]->Owner().Forward().Z, -0.99f);
}

TEST_F(AthleteSkeletonTest, StandingFeetStayWhereTheyAre) {
    Step(0.02f);
    const auto feet = Feet();
    EXPECT_TRUE(Figure.FeetPlanted());
    // The root creeps 0.1 in a second, slow enough that the feet must hold while the body moves
    // over them.
    for (int i = 0; i < 10; ++i) Step(0.1f, {0.01f, 0.0f, 0.0f});
    for (int side = 0; side < 2; ++side) EXPECT_LT(Vec3::Distance(Feet()[side], feet[side]), 0.005f);
    // Let go, they come along within a moment.
    Step(0.02f, {}, {.PlantFeet = false});
    Step(0.16f, {}, {.PlantFeet = false});
    // In 0.18 seconds the foot makes up the whole 0.1 that the root had gained.
    EXPECT_NEAR(Feet()[0].X, feet[0].X + 0.1f, 0.005f);
}

TEST_F(AthleteSkeletonTest, RunningFeetStandOnTheFloorInTurn) {
    constexpr float Dt = 1.0f / 60.0f;
    Step(Dt);
    EXPECT_FALSE(Figure.GaitActive());
    // Half a second at 3 units a second gives the gait time to start before the feet are judged.
    for (int i = 0; i < 30; ++i) Step(Dt, {0.0f, 0.0f, 3.0f * Dt});
    EXPECT_TRUE(Figure.GaitActive());
    for (int i = 0; i < 60; ++i) {
        const auto before = Feet();
        Step(Dt, {0.0f, 0.0f, 3.0f * Dt});
        const auto after = Feet();
        int standing = 0;
        for (int side = 0; side < 2; ++side) {
            EXPECT_GT(after[side].Y, 0.08f);
            // The root covers 0.05 in a frame, so a foot that moves less than 0.002 is standing on
            // the floor. Both may be in the air, but never both down.
            if (Vec3::Distance(before[side], after[side]) < 0.002f) ++standing;
        }
        EXPECT_LE(standing, 1);
    }
    // Only 0.2 units a second, too slow for a run, which ends the gait.
    Step(0.5f, {0.0f, 0.0f, 0.1f});
    EXPECT_FALSE(Figure.GaitActive());
}

TEST_F(AthleteSkeletonTest, ASetIsTouchedWithTheHandsAndTheArmsBendOnlyALittle) {
    const Vec3 ball{0.0f, 1.95f, 0.42f};
    Ready.RightHand = {0.2f, 1.85f, 0.4f};
    Ready.LeftHand = {-0.2f, 1.85f, 0.4f};
    Step(0.02f);
    const Vec3 wrist = Figure.RightContact().Parent()->Position();
    const auto distance = [&] {
        engine::SkinnedMeshRenderer* skin = &Figure.Renderer();
        engine::Node* hand = Figure.LeftContact().Parent();
        // Only the left hand and forearm are given, so a query for the other side must find
        // nothing.
        SkinnedContactSurface surface(std::span(&skin, 1), {hand, nullptr, hand->Parent(), nullptr, nullptr});
        surface.Update();
        Vec3 point;
        EXPECT_TRUE(surface.Closest(ball, true, false, point, Kind::Set));
        EXPECT_FALSE(surface.Closest(ball, false, false, point, Kind::Set));
        // Asked again because the failed query was handed the same variable.
        surface.Closest(ball, true, false, point, Kind::Set);
        return Vec3::Distance(point, ball);
    };
    const float before = distance();
    Figure.ApplyBallContact(ball, Kind::Set, 0.0f);
    // With no weight the arms must not move at all, hence the exact comparison.
    EXPECT_EQ(distance(), before);
    Figure.ApplyBallContact(ball, Kind::Set, 1.0f);
    // The reach is judged by the gap between ball centre and skin, which has to come nearer to
    // 0.105 than the pose alone left it.
    EXPECT_LT(std::abs(distance() - 0.105f), std::abs(before - 0.105f));
    EXPECT_LT(Vec3::Distance(Figure.RightContact().Parent()->Position(), wrist), 0.3f * 0.9f);
}

TEST_F(AthleteSkeletonTest, AFarBallIsNotReachedForBeyondTheLimits) {
    Step(0.02f);
    engine::SkinnedMeshRenderer* skin = &Figure.Renderer();
    engine::Node& wrist = *Figure.RightContact().Parent();
    engine::Node& otherWrist = *Figure.LeftContact().Parent();
    SkinnedContactSurface surface(std::span(&skin, 1),
                                  {&otherWrist, &wrist, otherWrist.Parent(), wrist.Parent(), nullptr});
    // Records upper arm, forearm and hand as posed. It has to happen before Apply, since the
    // limits are measured from there.
    const auto capture = [](engine::Node& hand) {
        return BoundedContactPose::Capture(*hand.Parent()->Parent(), *hand.Parent(), hand, nullptr);
    };
    auto left = capture(otherWrist), right = capture(wrist);
    const Quaternion leftArm = otherWrist.Parent()->Rotation();
    const float turn = BoundedContactPose::Apply(surface, left, right, {1.0f, 2.5f, 2.0f}, Kind::Spike, 1.0f);
    EXPECT_GT(turn, 1.0f);
    EXPECT_LE(turn, 25.0f);
    // However far the ball, the wrist strays from its captured place by no more than 0.15 of the
    // captured length.
    EXPECT_LE(Vec3::Distance(wrist.Position(), right.Wrist), 0.15f * right.Length + 1e-4f);
    // A spike reaches with the right arm only, so the left forearm keeps its exact rotation.
    EXPECT_EQ(otherWrist.Parent()->Rotation(), leftArm);
}

} // namespace
} // namespace presentation
