/*
 * Builds imported athlete bodies in a program without a window and checks their size, drawing
 * cost, motion and footing. A body is made from a shared library and a BodyOrder under the Place
 * node, then posed by calling Sample with a request that carries time, motion and air; bone
 * positions are read back after that. The fixture starts the program before it loads the library
 * and creates the node, and clears the scene before either goes away. The gaze rule at the end is
 * pure arithmetic and needs none of this.
 */
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/render/Graphics.h"
#include "engine/render/Light.h"
#include "engine/scene/Scene.h"
#include "presentation/imported_athlete/ImportedAthleteAdapter.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Node;
using engine::Vec3;
using enum engine::HumanBone;

// The order of the members matters: they are built from top to bottom, so the program is there
// when the library loads and the node is created.
struct ImportedAthlete : testing::Test {
    Headless Program;
    ImportedAthleteLibrary::Ptr Library = ImportedAthleteLibrary::LoadWithGestures();
    Node& Place = Node::Create("Athlete");

    // Runs before the members are destroyed, so the nodes go while the program and the library
    // still exist.
    ~ImportedAthlete() override { engine::Scene::Clear(); }

    // Uses the library the fixture holds at the time of the call, so a test that wants another one
    // has to replace it first. The result is null when no body can be made.
    std::unique_ptr<ImportedAthleteAdapter> Body(const BodyOrder& order = {}) {
        return ImportedAthleteAdapter::TryCreate(Place, Library, order, engine::Color::White);
    }
};

/// Straight up from the floor, over the shoulder.
float ReachOf(const ImportedBody& body) {
    // Adds the lengths of upper arm and forearm to the height of the shoulder, so the arm need not
    // be raised to be measured.
    const auto [upper, lower, hand] = body.Arm(false);
    return upper->Position().Y + Vec3::Distance(upper->Position(), lower->Position()) +
           Vec3::Distance(lower->Position(), hand->Position());
}

TEST_F(ImportedAthlete, ReachesAsHighAsItsAthlete) {
    for (const bool female : {false, true})
        for (const bool reduced : {false, true})
            for (const float reach : {2.2f, 2.55f}) {
                const auto body = Body({.StandingReach = reach, .Appearance = 7, .Female = female, .Reduced = reduced});
                ASSERT_TRUE(body);
                EXPECT_NEAR(ReachOf(body->Body()), reach, 0.002f) << female << reduced;
                EXPECT_EQ(body->Body().Female, female);
            }
}

TEST_F(ImportedAthlete, ACoarseBodyThrowsTheShadowAndIsSeenFromAfar) {
    constexpr float CloseUp = 8.0f, FromAfar = 60.0f;
    Place.SetPosition({0.0f, -1.0f, 4.0f});
    auto& lamp = Node::Create("Lamp").Add<engine::Light>();
    lamp.Owner().SetRotation(engine::Quaternion::Euler(60.0f, 0.0f, 0.0f));
    for (const bool reduced : {false, true}) {
        const auto body = Body({.Appearance = 7, .Reduced = reduced});
        // Sets the view and the lamp before drawing a frame, then reads the count. Both are set on
        // each call, so no call depends on the one before.
        const auto drawn = [&](float view, engine::Light::Softness shadows) {
            // Widening the view from 8 to 60 makes the body small in the picture, so it need not
            // be moved away.
            Program.Eye->FieldOfView = view;
            lamp.Shadows = shadows;
            Program.Frame();
            return engine::Graphics::Triangles();
        };
        const int seen = drawn(CloseUp, engine::Light::Softness::None);
        // The shadow is the difference between two frames that are alike except for the lamp,
        // which is why the count without shadows must be taken first.
        const int shadow = drawn(CloseUp, engine::Light::Softness::Soft) - seen;
        EXPECT_GT(shadow, 500) << reduced;
        // It is drawn for near and for far.
        EXPECT_LT(shadow, seen) << reduced;
        // The full body must fall to less than a third of its triangles from afar. The reduced one
        // is not held to that.
        if (!reduced) {
            EXPECT_LT(drawn(FromAfar, engine::Light::Softness::None) * 3, seen);
        }
    }
}

TEST_F(ImportedAthlete, PassesFromMotionToMotionWithoutAJump) {
    const auto body = Body();
    SampleRequest request;
    std::array<Vec3, 2> last{};
    float farthest = 0.0f;
    for (int frame = 0; frame < 240; ++frame) {
        request.Time = static_cast<float>(frame) / 60.0f;
        request.Motion = frame < 60    ? ImportedMotion::Ready
                         : frame < 120 ? ImportedMotion::SocialIdle
                         : frame < 180 ? ImportedMotion::Victory
                                       : ImportedMotion::Idle;
        // Runs from 0 to just under 0.1 and starts again with each motion, at frames 60, 120 and
        // 180.
        request.ActionProgress = static_cast<float>(frame % 60) / 600.0f;
        body->Sample(request);
        const std::array now{body->Body().Bone(Head)->Position(), body->Body().Bone(LeftHand)->Position()};
        // The first frame has nothing to be compared with. After that the largest step of head or
        // left hand between two frames is kept, changes of motion included.
        if (frame > 0)
            for (std::size_t i = 0; i < now.size(); ++i) farthest = std::max(farthest, Vec3::Distance(now[i], last[i]));
        last = now;
    }
    EXPECT_LT(farthest, 0.12f);
    // A body that lies collapsed would also move without a jump, so the height of the head is
    // checked as well.
    EXPECT_GT(body->Body().Bone(Head)->Position().Y, 1.4f);
}

TEST_F(ImportedAthlete, StandsOnTheFloorUnderItsAthlete) {
    const auto body = Body({.StandingReach = 2.5f});
    // The node moves after the body is made, so the body has to follow it and not keep the place
    // where it was built.
    Place.SetPosition({3.0f, 0.0f, -4.0f});
    SampleRequest request;
    for (const float air : {0.0f, 0.6f}) {
        request.Time += 1.0f;
        request.Air = air;
        body->Sample(request);
        const ImportedBody& built = body->Body();
        // The lower ankle counts, since the other foot may be lifted by the pose. With air 0.6 it
        // must be 0.6 higher than on the floor.
        const float ankle = std::min(built.Foot(true).Position().Y, built.Foot(false).Position().Y);
        EXPECT_NEAR(ankle, built.AnkleHeight() + air, 0.03f);
        EXPECT_LT(Vec3::HorizontalDistance(built.Hips.Position(), Place.Position()), 0.01f);
    }
}

/// Its hips sway, and each idle begins with other feet.
TEST_F(ImportedAthlete, TheMenusTeamChangesItsIdlesOnFeetThatStay) {
    static constexpr std::array Idles{ImportedMotion::HappyIdle, ImportedMotion::HappyIdleOther};
    // Must come before Body, which hands the library to the adapter.
    Library = ImportedAthleteLibrary::LoadWithMoods();
    const auto body = Body();
    body->StandOn(ImportedMotion::SocialIdle, Idles);
    SampleRequest request{.RestChangeSeconds = 1.2f, .KeepStandingSway = true, .WholeLoops = Idles};
    std::array<Vec3, 2> stood{};
    for (const ImportedMotion idle : Idles)
        for (const ImportedMotion motion : {ImportedMotion::SocialIdle, idle, ImportedMotion::SocialIdle})
            for (int frame = 0; frame < 120; ++frame) {
                // Each motion lasts 120 frames, two seconds, which is longer than the 1.2 seconds
                // of a change, so each change can finish.
                request.Motion = motion;
                request.Time += 1.0f / 60.0f;
                body->Sample(request);
                const std::array feet{body->Body().Bone(LeftToes)->Position(),
                                      body->Body().Bone(RightToes)->Position()};
                // Keeps the feet of the first frame; zero marks that none are stored yet. Later
                // frames are measured against these and not against the previous one, so a slow
                // slide adds up and is caught.
                if (stood[0] == Vec3{}) stood = feet;
                for (std::size_t i = 0; i < feet.size(); ++i)
                    ASSERT_LT(Vec3::HorizontalDistance(feet[i], stood[i]), 0.015f) << NameOf(idle) << " " << frame;
            }
}

TEST_F(ImportedAthlete, AHiddenBodyKeepsStill) {
    const auto body = Body();
    SampleRequest request;
    body->Sample(request);
    // The pose before hiding. Sampling another motion at a later time must leave the hand exactly
    // there, so the comparison has no tolerance.
    const Vec3 hand = body->Body().Bone(LeftHand)->Position();
    body->SetActive(false);
    request.Time = 1.0f;
    request.Motion = ImportedMotion::Victory;
    body->Sample(request);
    EXPECT_EQ(body->Body().Bone(LeftHand)->Position(), hand);
}

TEST_F(ImportedAthlete, WithoutALibraryThereIsNoBody) {
    EXPECT_FALSE(ImportedAthleteAdapter::TryCreate(Place, nullptr, {}, engine::Color::White));
    // A copy, so that clearing the motions leaves the fixture's library whole.
    ImportedAthleteContent content = *Library;
    content.Motions.clear();
    EXPECT_FALSE(ImportedAthleteAdapter::TryCreate(Place, std::make_shared<ImportedAthleteLibrary>(content), {},
                                                   engine::Color::White));
    // A failed attempt must not leave nodes behind under the athlete.
    EXPECT_TRUE(Place.Children().empty());
}

TEST(Gaze, NeverSwingsAcrossTheBack) {
    // The arguments are the present yaw, the wanted yaw and the time step. The head stops at 70 to
    // either side.
    EXPECT_FLOAT_EQ(Gaze::LookYaw(30.0f, 160.0f, 0.1f), 70.0f);
    // From 2 to 44 is 42 degrees in 0.1 seconds, the most a step of that length allows. The line
    // above needs just 40 and reaches its stop.
    EXPECT_FLOAT_EQ(Gaze::LookYaw(2.0f, 160.0f, 0.1f), 44.0f) << "as fast as a head turns";
    // The target lies to the right, but the head already looks left and goes to the stop on that
    // side. With a step of zero it gets there at once.
    EXPECT_FLOAT_EQ(Gaze::LookYaw(-30.0f, 160.0f, 0.0f), -70.0f);
    EXPECT_FLOAT_EQ(Gaze::LookYaw(-30.0f, -100.0f, 0.0f), -70.0f);
}

} // namespace
} // namespace presentation
