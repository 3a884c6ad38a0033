/*
 * Checks how a serve swipe on the screen is turned into a sideways aim on the court. A hand-built
 * camera picture and a server position make a ServeAimFrame; ServeSwipeAim projects floor points
 * to the screen and back through it, and Snap then picks a lane. The tests go round that path in
 * both directions, from either end of the court, and then try input that has no floor point or no
 * picture.
 */
#include "presentation/hud/rules/ServeSwipeAim.h"

#include <gtest/gtest.h>

#include <cmath>

#include "gameplay/simulation/MatchSimulation.h"
#include "tests/presentation/athletes/TestMatch.h"

using namespace gameplay;
using engine::Matrix4;
using engine::Vec2;
using engine::Vec3;

namespace presentation {

namespace {

constexpr engine::Rect Screen{0, 0, 390, 844};
constexpr Vec3 NearServer{1.0f, 0.0f, -9.5f};

/// Looks from behind the near end, high up, over the whole court. Clip space is that of OpenGL.
Matrix4 Picture(bool fromFarEnd = false) {
    const auto eye = Matrix4::Place(fromFarEnd ? Vec3{0, 9, 18} : Vec3{0, 9, -18},
                                    engine::Quaternion::Euler(25, fromFarEnd ? 180 : 0, 0))
                         .Inverse();
    constexpr float Near = 0.3f, Far = 300.0f;
    // Half the vertical view is 30 degrees. The width is scaled by the sides of the screen, so a
    // square on the floor plane is not stretched.
    const float cotangent = 1.0f / std::tan(engine::Radians(30.0f));
    Matrix4 projection;
    projection.At(0, 0) = cotangent * Screen.Height / Screen.Width;
    projection.At(1, 1) = cotangent;
    projection.At(2, 2) = (Far + Near) / (Far - Near);
    projection.At(2, 3) = -2.0f * Far * Near / (Far - Near);
    // Clip w becomes the depth in front of the camera, which looks along positive Z. The zero
    // below keeps w free of any constant part.
    projection.At(3, 2) = 1.0f;
    projection.At(3, 3) = 0.0f;
    return projection * eye;
}

ServeAimFrame NearFrame() { return {Picture(), Screen, Screen.Height, TeamSide::Near, NearServer}; }

// Aims at a depth of 8.2 and snaps. Without an origin the swipe is taken to start at the server's
// feet.
float LaneOf(const ServeAimFrame& frame, Vec2 swipe, std::optional<Vec2> origin = {}) {
    return ServeSwipeAim::Snap(ServeSwipeAim::AimU(frame, swipe, 8.2f, origin));
}

} // namespace

TEST(ServeSwipeAim, ASwipeTowardsAPlaceOfThePictureAimsThere) {
    for (const TeamSide user : {TeamSide::Near, TeamSide::Far}) {
        const bool far = user == TeamSide::Far;
        // For the far user both the camera and the server's place are turned round, and the frame
        // must still report the server at (1, -9.5): court coordinates are seen from the user's
        // own end.
        const ServeAimFrame frame{Picture(far), Screen, Screen.Height, user, far ? NearServer * -1.0f : NearServer};
        EXPECT_EQ(frame.Server, (CourtAim{1.0f, -9.5f}));
        for (const float u : {-4.0f, -1.5f, 0.0f, 3.0f}) {
            // SwipeToward gives the direction and 80 its length. AimU has to read the same u back
            // from it.
            const Vec2 swipe = ServeSwipeAim::SwipeToward(frame, std::nullopt, {u, 7.0f}) * 80.0f;
            EXPECT_NEAR(ServeSwipeAim::AimU(frame, swipe, 7.0f), u, 0.02f) << far;
            // A swipe may start away from the server. The same start must go into both calls,
            // since it changes the direction.
            const Vec2 finger{150, 600};
            const Vec2 fromFinger = ServeSwipeAim::SwipeToward(frame, finger, {u, 7.0f}) * 80.0f;
            EXPECT_NEAR(ServeSwipeAim::AimU(frame, fromFinger, 7.0f, finger), u, 0.02f) << far;
        }
    }
}

TEST(ServeSwipeAim, TheFloorUnderAPointIsWhereThePointIsDrawn) {
    const ServeAimFrame frame = NearFrame();
    const Vec2 gui = ServeSwipeAim::GuiPoint(frame, {2.0f, 0.0f, 5.0f});
    EXPECT_GT(gui.X, Screen.Width / 2) << "right of the middle";
    const auto floor = ServeSwipeAim::TryFloorPoint(frame, gui);
    // Stops here if there is no floor point, because the lines below read it.
    ASSERT_TRUE(floor);
    EXPECT_NEAR(floor->U, 2.0f, 0.01f);
    EXPECT_NEAR(floor->V, 5.0f, 0.01f);
    // The camera looks 25 degrees down with 30 degrees above its centre, so the top edge of the
    // picture sees past the horizon.
    EXPECT_FALSE(ServeSwipeAim::TryFloorPoint(frame, {200, 5})) << "above the horizon";
}

TEST(ServeSwipeAim, SnapsToTheLanesOfTheChips) {
    // The lanes lie at -3.6, 0 and 3.6 and part halfway. Exactly 1.8 still belongs to the middle.
    EXPECT_EQ(ServeSwipeAim::Snap(-1.81f), -3.6f);
    EXPECT_EQ(ServeSwipeAim::Snap(1.8f), 0.0f);
    EXPECT_EQ(ServeSwipeAim::Snap(1.81f), 3.6f);
}

TEST(ServeSwipeAim, SwipesThatLeaveTheFloorOrTheCourtStillHaveAnAim) {
    const ServeAimFrame frame = NearFrame();
    // This start lies above the horizon and has no floor under it, so the aim must come out as if
    // no start were given.
    const Vec2 stands{300, 5};
    EXPECT_EQ(LaneOf(frame, {0, -100}, stands), LaneOf(frame, {0, -100})) << "begins at the server's feet";
    EXPECT_FLOAT_EQ(ServeSwipeAim::AimU(frame, {0, 0}, 8.0f), 1.0f) << "no swipe, no way to the side";
    // A swipe down the screen never meets the wanted depth. The aim goes to the limit on the side
    // the finger moved to.
    EXPECT_EQ(ServeSwipeAim::AimU(frame, {-10, 30}, 8.0f), -ServeSwipeAim::MaxU) << "backwards";

    // A picture that shows sky only: the direction on the screen decides.
    const ServeAimFrame sky{Matrix4::Identity, Screen, Screen.Height, TeamSide::Near, NearServer};
    EXPECT_EQ(LaneOf(sky, {10, -50}), 3.6f);
    EXPECT_EQ(LaneOf(sky, {-10, -50}), -3.6f);
}

TEST(ServeAimFrame, IsNotValidWithoutAPicture) {
    EXPECT_FALSE(ServeAimFrame().Valid);
    EXPECT_FALSE((ServeAimFrame{Picture(), {}, 844, TeamSide::Near, NearServer}).Valid);
}

TEST(ServeAimFrame, IsNotValidWhileTheLiberoStandsWhereTheServerWould) {
    MatchSimulation match(TestMatch());
    // A reference, so the loop sees the lineup change as the match advances.
    const auto& lineup = match.UserTeam().Lineup();
    for (int frame = 0; frame < 60 * 600 && lineup.HasServer(); ++frame) match.Advance(1.0f / 60.0f);
    ASSERT_FALSE(lineup.HasServer());
    EXPECT_FALSE(ServeAimFrame::Capture(Picture(), Screen, Screen.Height, match).Valid);
}

} // namespace presentation
