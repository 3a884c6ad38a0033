/*
 * Checks that a body getting up keeps its heading after the match has let go of the dive. Each
 * drawn frame passes through ActionExit before DrawnFacing, and the resulting rotation is fed into
 * the next one.
 */
#include "presentation/athletes/motion/DrawnFacing.h"

#include "presentation/athletes/motion/ActionExit.h"
#include "tests/gameplay/physics/AthleteFixture.h"
#include "tests/presentation/athletes/TestMatch.h"

namespace presentation {
namespace {

class DrawnFacingTest : public gameplay::AthleteFixture {
protected:
    /// Whether the athlete is on the floor or getting up.
    bool Draw() {
        SyncFrame frame({Ada, Match.Near()});
        frame.Dt = StepSeconds;
        frame.ActionTime = Ada.Action().Elapsed;
        Exit.Step(frame);
        Rig = Facing.Step(frame, Rig, false, std::nullopt);
        return frame.FloorRecovery;
    }

    gameplay::MatchSimulation Match{TestMatch()};
    ActionExit Exit;
    DrawnFacing Facing;
    Quaternion Rig;
};

TEST_F(DrawnFacingTest, WhoIsStillGettingUpDoesNotTurnWhenTheNextPointIsPrepared) {
    Draw();
    // The dive goes along positive X, which is a yaw of 90 degrees.
    Ada.StartDive(Ada.Position() + Vec3{0.3f, 0.3f, 0.0f});
    while (Ada.Action().IsGameplayCommitted()) {
        Step();
        ASSERT_TRUE(Draw());
    }
    const float heading = AthleteFacing::YawOf(Rig);
    ASSERT_NEAR(heading, 90.0f, 1.0f);
    // Ends the action for the match while the drawn body is still on the floor.
    Ada.ReleaseAction();
    int frames = 0;
    for (; Draw(); ++frames) {
        EXPECT_NEAR(AthleteFacing::YawOf(Rig), heading, 0.01f);
        Step();
    }
    // Without some frames of rising, the loop would have checked nothing.
    EXPECT_GT(frames, 5);
}

} // namespace
} // namespace presentation
