/*
 * Checks how the drawn ball is kept out of bodies, from the simple shapes to the skin. Limbs are
 * capsules whose overlap is worked out from their distance, and LimbFit uses them to push a ball
 * back to the side it came from. SkinFit works on the skinned mesh instead: Leave moves a ball
 * only when it is inside, while Touch also draws a near one up to the surface. The Trunk fixture
 * gives it an ellipsoid whose distances can be worked out by hand.
 */
#include "presentation/ball_and_cameras/ball/BallKeepOff.h"

#include <gtest/gtest.h>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Vec3;

TEST(LimbCapsule, TellsHowDeepTwoLimbsLieInEachOther) {
    const LimbCapsule arm{{0.0f, 1.0f, 0.0f}, {1.0f, 1.0f, 0.0f}, 0.1f};
    struct Row {
        const char* What;
        LimbCapsule Other;
        float Overlap;
    };
    // Overlap is the sum of the radii minus the distance between the two segments, and negative
    // when there is a gap. Side by side: 0.1 + 0.1 - 0.15 = 0.05. The ball is a segment without
    // length. The last one is nearest to the arm's end, sqrt(0.4² + 0.3²) = 0.5 away.
    const Row rows[] = {
        {"crossing", {{0.5f, 0.0f, 0.1f}, {0.5f, 2.0f, 0.1f}, 0.1f}, 0.1f},
        {"side by side", {{0.8f, 1.0f, 0.15f}, {1.8f, 1.0f, 0.15f}, 0.1f}, 0.05f},
        {"end to end", {{1.5f, 1.0f, 0.0f}, {2.0f, 1.0f, 0.0f}, 0.1f}, -0.3f},
        {"a ball", {{0.3f, 1.25f, 0.0f}, {0.3f, 1.25f, 0.0f}, 0.2f}, 0.05f},
        {"askew beyond the end", {{1.4f, 0.0f, 0.3f}, {1.4f, 3.0f, 0.3f}, 0.1f}, 0.2f - 0.5f},
    };
    for (const Row& row : rows) {
        EXPECT_NEAR(LimbCapsule::Overlap(arm, row.Other), row.Overlap, 1e-5f) << row.What;
        // The order of the two limbs must not matter.
        EXPECT_NEAR(LimbCapsule::Overlap(row.Other, arm), row.Overlap, 1e-5f) << row.What;
    }
}

TEST(LimbFit, PushesTheBallBackToTheSideItCameFrom) {
    constexpr float Ball = 0.17f;
    LimbFit::Body body;
    body.Limbs = {{{-0.2f, 1.0f, 0.0f}, {0.2f, 1.0f, 0.0f}, 0.04f}};
    body.Head = Vec3{0.0f, 1.8f, 0.0f};
    const Vec3 before{0.0f, 1.0f, 0.5f};

    const Vec3 apart{0.0f, 1.0f, 0.22f};
    EXPECT_EQ(body.PushOut(apart, Ball, before), apart);
    // The ball's radius and the arm's make 0.17 + 0.04 = 0.21. The position before at 0.22 is
    // therefore left exactly as it was.
    EXPECT_NEAR(body.PushOut({0.0f, 1.0f, 0.1f}, Ball, before).Z, 0.21f, 1e-5f);
    // The nearer way out would be at -0.21, but the ball was at +0.5 before.
    EXPECT_NEAR(body.PushOut({0.0f, 1.0f, -0.1f}, Ball, before).Z, 0.21f, 1e-5f) << "it had passed through the arm";

    const Vec3 overHead = body.PushOut({0.0f, 1.9f, 0.1f}, Ball, before);
    EXPECT_NEAR(Vec3::Distance(overHead, *body.Head), Ball + 0.105f, 1e-5f);
}

/// A trunk without limbs: an upright ellipsoid that follows a single bone.
struct Trunk : testing::Test {
    static constexpr Vec3 HalfSize{0.2f, 0.4f, 0.12f};
    static constexpr BallShape Ball{{0.17f, 0.17f, 0.17f}, {}};

    Headless Window;
    engine::Node& Body = engine::Node::Create("Body");
    engine::Node& Bone = engine::Node::Create("Bone", &Body);
    SkinFit Fit;

    Trunk() {
        engine::MeshData shape = engine::Mesh::Sphere()->Data();
        // The sphere's radius is 0.5, so twice the half size gives the ellipsoid its measures. Its
        // normals no longer fit after the uneven scaling and are computed anew.
        for (Vec3& position : shape.Positions) position = engine::Scale(position, HalfSize * 2.0f);
        shape.ComputeNormals();
        shape.WeightStart = {0};
        // Each vertex hangs on bone 0 with full weight, and the bind pose is the identity, so the
        // whole shape goes wherever the bone goes.
        for (int i = 0; i < shape.VertexCount(); ++i) shape.AddWeights(std::array{engine::BoneWeight{0, 1.0f}});
        shape.BindPoses = {engine::Matrix4::Identity};
        auto& skin = Body.Add<engine::SkinnedMeshRenderer>();
        skin.Mesh = std::make_shared<engine::Mesh>("Trunk", std::move(shape));
        skin.Bones = {Bone};
        // The bone stands away from the body's node, so a fit that took the node's position would
        // miss the skin.
        Bone.SetPosition({3.0f, 1.2f, 0.0f});
    }
    ~Trunk() override { engine::Scene::Clear(); }
};

TEST_F(Trunk, IsTouchedByTheBallAndNotEntered) {
    const Vec3 sunk = Bone.Position() + engine::Forward * 0.2f;
    const auto out = Fit.Place(Body, sunk, Ball, SkinFit::Goal::Leave);
    ASSERT_TRUE(out);
    // Half the trunk's depth and the ball's radius: 0.12 + 0.17 = 0.29.
    EXPECT_NEAR(out->Z, 0.29f, 0.005f);

    const Vec3 apart = Bone.Position() + engine::Forward * 0.36f;
    EXPECT_EQ(Fit.Place(Body, apart, Ball, SkinFit::Goal::Leave), apart);
    EXPECT_NEAR(Fit.Place(Body, apart, Ball, SkinFit::Goal::Touch)->Z, 0.29f, 0.005f);
    EXPECT_FALSE(Fit.Place(Body, apart + engine::Forward, Ball, SkinFit::Goal::Touch)) << "too far away";

    // The front of the trunk is now at -0.2 + 0.12 = -0.08 and the ball reaches back to 0.2 - 0.17
    // = 0.03. The same Fit is used again, so it has to notice that the skin has moved.
    Bone.SetPosition({3.0f, 1.2f, -0.2f});
    EXPECT_EQ(Fit.Place(Body, sunk, Ball, SkinFit::Goal::Leave), sunk) << "he has stepped aside";
}

TEST_F(Trunk, IsLeftByABallThatLiesDeepInIt) {
    // Even the ball's center lies inside the trunk here. Out through the chest is 0.29 - 0.1 =
    // 0.19 m, within the limit of 0.25, while the way through the back would be 0.39 m.
    for (const float deep : {0.1f, 0.08f}) {
        const Vec3 center = Bone.Position() + engine::Forward * deep;
        const auto out = Fit.Place(Body, center, Ball, SkinFit::Goal::Leave);
        ASSERT_TRUE(out) << deep;
        EXPECT_LT(Vec3::Distance(*out, center), 0.25f);
        EXPECT_NEAR(out->Z, 0.29f, 0.03f) << "out through the chest";
    }
}

TEST_F(Trunk, MeetsASquashedBallWhereItIsFlat) {
    // Turning up to forward lays the short half axis along the way to the trunk, so the centers
    // end up 0.12 + 0.12 = 0.24 apart.
    const BallShape flat{{0.19f, 0.12f, 0.19f}, engine::Quaternion::FromTo(engine::Up, engine::Forward)};
    const auto out = Fit.Place(Body, Bone.Position() + engine::Forward * 0.2f, flat, SkinFit::Goal::Touch);
    ASSERT_TRUE(out);
    EXPECT_NEAR(out->Z, 0.24f, 0.01f);
}

} // namespace
} // namespace presentation
