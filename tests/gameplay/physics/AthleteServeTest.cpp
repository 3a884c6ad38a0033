/*
 * Follows a serve from the point where the ball is struck to the server's landing, with the root's
 * place on the action's clock deciding both.
 */
#include "tests/gameplay/physics/AthleteFixture.h"

namespace gameplay {
namespace {

class AthleteServe : public AthleteFixture {};

TEST_F(AthleteServe, AStandingServeIsStruckInFrontOfTheServer) {
    Ada.SnapTo({});
    ExpectNear(Ada.ServeContactPoint(), {0.08655f, 2.454876f, 0.45646f}, 0.0001f);
}

TEST_F(AthleteServe, AJumpServeRunsUpToItsContactAndOn) {
    const Vec3 origin{1.0f, 0.0f, -12.0f};
    Ada.SnapTo(origin);
    ASSERT_TRUE(Ada.TryStartJumpServe(Segment, 0.7f, std::nullopt, 3.0f));
    // Contact falls at 2.3166668 s, when the whole run-up of 3 has been covered.
    ExpectNear(Ada.ServeRootAt(2.3166668f), origin + Vec3{0.0f, 0.0f, 3.0f});
    const Vec3 contact = Ada.ServeContactPoint();
    ExpectNear(contact, Ada.ServeContactFrom(origin + Vec3{0.0f, 0.0f, 3.0f}) + Vec3{0.0f, 0.7f, 0.0f});

    SecondsUntil([&] { return Ada.Action().RelativeContactTime() >= -0.001f; });
    ExpectNear(Ada.Position(), origin + Vec3{0.0f, 0.0f, 3.0f}, 0.02f);
    EXPECT_NEAR(Ada.AirHeight(), 0.7f, 0.001f);
    EXPECT_EQ(Ada.ServeHoldPosition(), origin);

    SecondsUntil([&] { return !Ada.JumpServing(); });
    // The flight carries the server 0.2797 beyond the contact. The hold position stays at the
    // origin during the serve and follows the athlete once it is over.
    ExpectNear(Ada.Position(), origin + Vec3{0.0f, 0.0f, 3.2797f}, 0.001f);
    EXPECT_EQ(Ada.ServeHoldPosition(), Ada.Position());
}

TEST_F(AthleteServe, TheRunUpFollowsItsCurve) {
    EXPECT_FLOAT_EQ(Athlete::JumpServeHips(0.5f), 1.07f);
    EXPECT_FLOAT_EQ(Athlete::JumpServeHips(2.35f), 4.25f);
    EXPECT_FLOAT_EQ(Athlete::JumpServeHips(5.0f), 4.65f);
}

} // namespace
} // namespace gameplay
