/*
 * Checks when a drawn body may leave an action that the simulated athlete is still bound to. Each
 * test starts an action on Ada, moves the simulation with Step and shows the result to ActionExit
 * through Draw. Step and Draw are separate, so the exit sees a new action time only if Step ran in
 * between. Exit and Now last through a test, so one action follows another as in a match.
 */
#include "presentation/athletes/motion/ActionExit.h"

#include "tests/gameplay/physics/AthleteFixture.h"
#include "tests/presentation/athletes/TestMatch.h"

namespace presentation {
namespace {

using Kind = gameplay::AthleteActionKind;

class ActionExitTest : public gameplay::AthleteFixture {
protected:
    SyncFrame Draw() {
        SyncFrame frame({Ada, Match.Near()});
        frame.Dt = StepSeconds;
        frame.ActionTime = Ada.Action().Elapsed;
        // Now moves on by one step with each Draw, also when the athlete was not stepped, so the
        // exit sees time that keeps rising.
        frame.Time = Now += StepSeconds;
        Exit.Step(frame);
        return frame;
    }
    /// Seconds into the action at which the body leaves it, when the athlete has somewhere to go; -1 for never.
    float LeavesAt() {
        // The limit of 240 steps ends the search for an athlete whose action stays protected.
        for (int i = 0; i < 240 && Ada.Action().IsProtected(); ++i) {
            // The target is set again before each step, so there is somewhere to run whenever the
            // exit looks.
            Ada.SetTarget({3.0f, 0.0f, -8.0f}, gameplay::AthleteTask::Cover);
            Step();
            Draw();
            if (Exit.HasLeft()) return Ada.Action().Elapsed;
        }
        return -1.0f;
    }

    gameplay::MatchSimulation Match{TestMatch()};
    ActionExit Exit;
    float Now = 0.0f;
};

TEST_F(ActionExitTest, ABodyLeavesTheEndOfAnActionToRunOn) {
    for (const Kind kind : {Kind::Receive, Kind::Dig, Kind::Set, Kind::FreeBall}) {
        ASSERT_TRUE(Ada.TryStartAction(kind, Segment));
        const auto& profile = *Ada.Action().Profile;
        // A body that never leaves gives -1, which fails here too.
        EXPECT_NEAR(LeavesAt(), profile.GameplayRelease, 0.1f) << static_cast<int>(kind);
        EXPECT_LT(profile.GameplayRelease, profile.Release);
        // Puts Ada back for the next kind. The Draw after it lets the exit notice the change, so
        // HasLeft does not carry over into the next round.
        Ada.SnapTo({0.0f, 0.0f, -5.0f});
        Draw();
        EXPECT_FALSE(Exit.HasLeft()) << "the next action starts anew";
    }
}

TEST_F(ActionExitTest, AJumperLandsFirst) {
    ASSERT_TRUE(Ada.TryStartJumpAction(Kind::Block, -1, 0.6f));
    const float landing = Ada.Action().Profile->Landing;
    EXPECT_GE(LeavesAt(), landing);
}

TEST_F(ActionExitTest, AMissedBallIsGivenUpAtOnce) {
    ASSERT_TRUE(Ada.TryStartAction(Kind::Receive, Segment));
    Step(5);
    EXPECT_TRUE(Draw().InAction);
    // The frame before was still in the action and Ada is not stepped again, so Miss alone
    // accounts for the change.
    Exit.Miss(Ada.Action(), Now);
    EXPECT_FALSE(Draw().InAction);
}

TEST_F(ActionExitTest, ADiverLiesThenRisesThenStands) {
    Ada.StartDive({0.0f, 0.3f, -3.0f});
    float rise = 0.0f;
    while (Ada.Action().IsProtected()) {
        const SyncFrame frame = Draw();
        EXPECT_TRUE(frame.FloorRecovery);
        EXPECT_GE(frame.Rise, rise);
        rise = frame.Rise;
        // Rise may leave 0 only from 1.4 s into the action. At 1.2 s it has to be exactly 0, while
        // at 1.5 s a partial value is allowed.
        EXPECT_TRUE(rise == 0.0f || Ada.Action().Elapsed >= 1.4f);
        Step();
        // His own position as the target gives him nowhere to go, so he gets up on the spot.
        Ada.SetTarget(Ada.Position(), gameplay::AthleteTask::Cover);
    }
    EXPECT_EQ(rise, 1.0f);
}

} // namespace
} // namespace presentation
