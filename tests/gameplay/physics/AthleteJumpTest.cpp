/*
 * Checks how an athlete's jump meets a ball: when an attack may start, how high the body is, how
 * far it drifts and how a prepared attack is rebound. The timed tests start an action, step until
 * a state is reached and compare the seconds with the action's own clock. On that clock a spike
 * takes off at 0.564 s, meets its ball at 1.014 s and lands at 1.230 s.
 */
#include "tests/gameplay/physics/AthleteFixture.h"

namespace gameplay {
namespace {

class AthleteJump : public AthleteFixture {
protected:
    static constexpr auto Spike = AthleteActionKind::Spike;
    static constexpr auto Tip = AthleteActionKind::Tip;
    static constexpr float Lead = 0.65f;
    const Vec3 Ball{0.0f, 3.2f, -0.6f};

    /// The athlete stands where its attack of `Ball` takes off.
    void StandAtPlant() { Ada.SnapTo(Ada.AttackPlant(Ada.CreateAirContactFrame(Ball, Spike))); }
};

TEST_F(AthleteJump, AnAttackMeetsItsBallAtTheTopOfTheJump) {
    StandAtPlant();
    EXPECT_FALSE(Ada.TryStartAttackContact(Ball, Segment, Spike, Lead + 0.02f)) << "too early";
    EXPECT_FALSE(Ada.TryStartAttackContact({0.0f, 3.9f, -0.6f}, Segment, Spike, Lead)) << "too high";
    EXPECT_FALSE(Ada.TryStartAttackContact({1.5f, 3.2f, -0.6f}, Segment, Spike, Lead)) << "too far";
    ASSERT_TRUE(Ada.TryStartAttackContact(Ball, Segment, Spike, Lead + 0.01f));
    // The action starts partway in, so that its contact falls when the ball arrives: 1.013667 -
    // 0.66 = 0.353667 s. Take-off at 0.5637 s is then 0.21 s away.
    EXPECT_FLOAT_EQ(Ada.Action().Elapsed, 1.013667f - Lead - 0.01f);
    EXPECT_NEAR(SecondsUntil([&] { return Ada.IsAirborne(); }), 0.21f, 0.02f);
    EXPECT_FALSE(Ada.CanContactAirBall(Segment, Ball));
    // Contact is 0.45 s after take-off, and the reach opens about 0.03 s before it.
    EXPECT_NEAR(SecondsUntil([&] { return Ada.CanContactAirBall(Segment, Ball); }), 0.42f, 0.04f);
    EXPECT_FALSE(Ada.CanContactAirBall(Segment, Ball + Vec3{0.0f, 0.1f, 0.0f}));
    EXPECT_NEAR(SecondsUntil([&] { return !Ada.IsAirborne(); }), 0.25f, 0.04f);
    EXPECT_EQ(Ada.Activity(), AthleteActivity::Recovering);
    EXPECT_NEAR(SecondsUntil([&] { return Ada.Activity() == AthleteActivity::Idle; }), 0.33f, 0.04f);
    EXPECT_TRUE(Ada.Action().IsProtected());
}

TEST_F(AthleteJump, RisesAndFallsInQuarterWaves) {
    ASSERT_TRUE(Ada.TryStartJumpAction(Spike, Segment, 0.6f));
    const float takeoff = 0.56369996f, contact = 1.013667f;
    EXPECT_EQ(Ada.JumpHeightAt(0.5f), 0.0f);
    EXPECT_NEAR(Ada.JumpHeightAt((takeoff + contact) / 2.0f), 0.4243f, 0.0001f);
    EXPECT_FLOAT_EQ(Ada.JumpHeightAt(contact), 0.6f);
    EXPECT_EQ(Ada.JumpHeightAt(1.2303001f), 0.0f);
    EXPECT_FLOAT_EQ(Ada.AirHeightAtRelativeContactTime(0.0f), 0.6f);
}

TEST_F(AthleteJump, ABroadJumpCarriesTheHitterForward) {
    Ada.RunThrough = RunThrough;
    const AirContactFrame frame = Ada.CreateAirContactFrame(Ball, Spike);
    ExpectNear(Ada.AttackPlant(frame), frame.RootTarget() - Vec3{0.0f, 0.0f, 0.33f});
    StandAtPlant();
    const Vec3 plant = Ada.Position();
    ASSERT_TRUE(Ada.TryStartAttackContact(Ball, Segment, Spike));
    EXPECT_LT(SecondsUntil([&] { return Ada.CanContactAirBall(Segment, Ball); }), Lead + 0.02f);
    SecondsUntil([&] { return Ada.Activity() == AthleteActivity::Recovering; });
    // Onward at the same speed until the landing, unless the centre line stops it.
    const float expected = 0.33f * (1.2303001f - 0.56369996f) / (1.013667f - 0.56369996f);
    // The 0.33 is covered in the 0.45 s from take-off to contact. Kept up for the 0.6666 s in the
    // air, it becomes 0.33 * 1.4814 = 0.489, or less if Z = -0.35 is reached first.
    EXPECT_NEAR(Ada.Position().Z - plant.Z, std::min(expected, -0.35f - plant.Z), 0.01f);
    EXPECT_EQ(Ada.Target(), Ada.Position());

    Ada.AttackLineHold = 3.0f;
    EXPECT_EQ(Ada.AttackPlant(frame).Z, -3.0f);
}

TEST_F(AthleteJump, APreparedAttackFollowsItsBall) {
    struct Case {
        float Aside;
        bool SamePlant;
    };
    Ada.RunThrough = RunThrough;
    for (const Case& c : {Case{0.2f, true}, Case{0.26f, false}}) {
        StandAtPlant();
        ASSERT_TRUE(Ada.TryStartAttackContact(Ball, -1, Spike, Lead));
        Step(2);
        const Vec3 plant = Ada.Target();
        const Vec3 ball = Ball + Vec3{c.Aside, 0.0f, 0.0f};
        // After two steps 0.617 s of the lead remain, and the ball now comes 0.05 s later. That
        // much is accepted, a further 0.1 s is not.
        const float left = Lead - 2.0f * StepSeconds + 0.05f;
        ASSERT_TRUE(Ada.CanMeetAttackContact(ball, left, Spike));
        EXPECT_FALSE(Ada.CanMeetAttackContact(ball, left + 0.1f, Spike));
        EXPECT_FALSE(Ada.CanMeetAttackContact(ball, left, Tip));
        Ada.BindPreparedAttack(ball, left, Spike, Segment);
        EXPECT_EQ(Ada.Target() == plant, c.SamePlant);
        // Binding has to reset the action's clock to the new arrival, or contact would come 0.05 s
        // too soon.
        EXPECT_NEAR(SecondsUntil([&] { return Ada.Action().RelativeContactTime() >= 0.0f; }), left, 0.02f);
        EXPECT_TRUE(Ada.CanContactAirBall(Segment, ball)) << c.Aside;
        // In the air it is too late.
        EXPECT_FALSE(Ada.CanMeetAttackContact(Ball, 0.0f, Spike));
    }
}

TEST_F(AthleteJump, AnAttackWithoutItsFrameMayChangeItsFinish) {
    ASSERT_TRUE(Ada.TryStartJumpAction(Spike, Segment, 0.6f));
    Ada.Action().Elapsed = 1.013667f - 0.5f;
    const float remaining = Ada.Action().Remaining();
    Ada.SelectAttackFinish(Tip);
    EXPECT_EQ(Ada.Action().Kind(), Tip);
    // The tip has its contact at 1.316333 s, so Elapsed goes from 0.513667 to 0.816333 and the 0.5
    // s up to contact are kept.
    EXPECT_FLOAT_EQ(Ada.Action().Elapsed, 1.316333f - 0.5f);
    EXPECT_GE(Ada.Action().Remaining(), remaining - 0.0001f);
    EXPECT_FLOAT_EQ(Ada.JumpHeightAt(1.013667f), 0.6f) << "the jump stays a spike's";

    Ada.SnapTo(Ada.Position());
    StandAtPlant();
    ASSERT_TRUE(Ada.TryStartAttackContact(Ball, Segment, Spike));
    // This jump was started for a particular ball, which ties its finish, so the call changes
    // nothing.
    Ada.SelectAttackFinish(Tip);
    EXPECT_EQ(Ada.Action().Kind(), Spike);
}

TEST_F(AthleteJump, ABlockerDriftsAsFarAsItsTeamAllows) {
    for (const float allowed : {1.0f, 0.5f}) {
        Ada.SnapTo({0.0f, 0.0f, -0.6f});
        Ada.BlockDriftCarry = 0.4f;
        // Receives the drift wanted and returns the drift allowed. At 5 m/s a carry of 0.4 asks
        // for 2 m/s, which the 0.5 case cuts to 1 m/s.
        Ada.BlockDriftLimit = [&](const Athlete&, float drift, float) { return drift * allowed; };
        Ada.SetTarget({4.0f, 0.0f, -0.6f}, AthleteTask::Block);
        Step(30);
        const float speed = Ada.Velocity().X;
        ASSERT_TRUE(Ada.TryStartJumpAction(AthleteActionKind::Block, -1, 0.6f, 0.4f, true));
        ASSERT_LT(SecondsUntil([&] { return Ada.IsAirborne(); }), 0.1f);
        EXPECT_NEAR(Ada.AirDriftX(), speed * 0.4f * allowed, 0.01f);
        const float x = Ada.Position().X;
        Step(6);
        EXPECT_NEAR(Ada.Position().X - x, Ada.AirDriftX() * 0.1f, 0.001f);
    }
}

TEST_F(AthleteJump, APlainJumpIsAParabola) {
    Ada.StartJump(0.5f, 0.4f);
    // Fifteen steps are 0.25 s, half of the 0.5 s jump and so its highest point. The other half
    // and a further 0.35 s pass before the athlete is idle.
    Step(15);
    EXPECT_NEAR(Ada.AirHeight(), 0.4f, 0.001f);
    EXPECT_NEAR(SecondsUntil([&] { return Ada.Activity() == AthleteActivity::Idle; }), 0.25f + 0.35f, 0.04f);
}

} // namespace
} // namespace gameplay
