/*
 * Checks receptions, digs, dives and knock-downs from start to recovery. CanPrepareContact
 * foretells whether a ball can be met in a given time, TryStartGroundContact commits the athlete,
 * and CanContactGroundBall judges the moment itself; these three have to agree. Most tests count
 * steps of 1/60 s: the reception and the dive reach their contact after 23 of them, about 0.383 s.
 * The positions are worked out along Z, with the athlete starting at -5.
 */
#include "tests/gameplay/physics/AthleteFixture.h"

namespace gameplay {
namespace {

class AthleteGroundContact : public AthleteFixture {};

TEST_F(AthleteGroundContact, AReceptionMeetsTheBallWhenItSaidItWould) {
    const Vec3 ball{0.8f, 1.5f, -4.0f};
    const auto kind = AthleteActionKind::Receive;
    const float soonest = Ada.TimeToContactStance(Ada.CreateContactStance(ball, kind));
    // He needs about 0.383 s before his contact, so 0.35 is too short and 0.4 is enough.
    EXPECT_FALSE(Ada.CanPrepareContact(ball, 0.35f, kind, {.SegmentId = Segment}));
    ASSERT_TRUE(Ada.CanPrepareContact(ball, 0.4f, kind, {.SegmentId = Segment})) << soonest;
    ASSERT_TRUE(Ada.TryStartGroundContact(Planned(ball, ContactKind::Receive)));
    Step(12);
    EXPECT_FALSE(Ada.CanContactGroundBall(Segment, false, ball));
    // The contact under way is judged as it runs.
    const float left = Ada.Action().Profile->Contact - Ada.Action().Elapsed;
    // With the contact running, its moment is fixed: the time left is accepted, while 0.05 s more
    // or a ball 0.1 m aside is not.
    EXPECT_TRUE(Ada.CanPrepareContact(ball, left, kind, {.SegmentId = Segment}));
    EXPECT_FALSE(Ada.CanPrepareContact(ball, left + 0.05f, kind, {.SegmentId = Segment}));
    EXPECT_FALSE(Ada.CanPrepareContact(ball + Vec3{0.1f, 0.0f, 0.0f}, left, kind, {.SegmentId = Segment}));
    Step(11);
    // 12 + 11 = 23 steps, just past the contact. Now the ball must be near the planned point, and
    // the dive flag must match the contact that was started.
    EXPECT_TRUE(Ada.CanContactGroundBall(Segment, false, ball));
    EXPECT_FALSE(Ada.CanContactGroundBall(Segment, true, ball));
    EXPECT_FALSE(Ada.CanContactGroundBall(Segment, false, ball + Vec3{0.5f, 0.0f, 0.0f}));
}

TEST_F(AthleteGroundContact, CanPrepareWhateverItReachesInTime) {
    const auto kind = AthleteActionKind::Receive;
    const float lead = AthleteActionProfiles::Get(kind).Contact;
    int possible = 0;
    for (int i = 0; i < 400; ++i) {
        // A new target and a new action every 20 steps let the checks meet him standing, running
        // and in the middle of an action.
        if (i % 20 == 0) {
            Ada.SetTarget({static_cast<float>(i % 7) - 3.0f, 0.0f, -8.0f + static_cast<float>(i % 6)},
                          AthleteTask::Defend);
            Ada.TryStartAction(AthleteActionKind::FreeBall, Segment);
        }
        Step();
        const Vec3 ball{static_cast<float>(i % 9) - 4.0f, 1.5f, -1.0f - static_cast<float>(i % 8)};
        const float travel = Ada.TimeToContactStance(Ada.CreateContactStance(ball, kind));
        // Two things have to fit in: the run to the stance, and the preparation after whatever
        // action still holds him. The longer one decides, and the two checks below find that limit
        // to within 1 ms.
        const float needed = std::max(travel, lead + Ada.GroundActionDelay());
        EXPECT_TRUE(Ada.CanPrepareContact(ball, needed, kind)) << i;
        EXPECT_FALSE(Ada.CanPrepareContact(ball, needed - 0.001f, kind)) << i;
        possible += std::isfinite(needed);
    }
    // Guards the loop itself: an infinite time would make both checks above say nothing.
    EXPECT_EQ(possible, 400);
}

TEST_F(AthleteGroundContact, AReflexNeedsLessPreparation) {
    const Vec3 ball{0.0f, 1.5f, -4.35f};
    EXPECT_FALSE(Ada.CanPrepareContact(ball, 0.2f, AthleteActionKind::Receive));
    EXPECT_TRUE(Ada.CanPrepareContact(ball, 0.2f, AthleteActionKind::Receive, {.ReflexLead = 0.2f}));
    ASSERT_TRUE(Ada.TryStartGroundContact(Planned(ball, ContactKind::Receive), 0.2f));
    // The action begins part of the way in, at 0.383 - 0.2 = 0.183 s, so that its contact falls
    // 0.2 s from now. That is the 12 steps below.
    EXPECT_FLOAT_EQ(Ada.Action().Elapsed, 0.18300002f);
    Step(12);
    EXPECT_TRUE(Ada.CanContactGroundBall(Segment, false, ball));
}

TEST_F(AthleteGroundContact, ADiggerStaysDownUntilReleased) {
    ASSERT_TRUE(Ada.TryStartGroundContact(Planned({0.0f, 0.7f, -3.6f}, ContactKind::Dig)));
    ASSERT_EQ(Ada.Action().Kind(), AthleteActionKind::Dig);
    Step(26);
    const Vec3 place = Ada.Position();
    // A negative value means that he is still on the floor, where he must not slide or run.
    EXPECT_LT(Ada.SinceFloorClip(), 0.0f);
    Step(18);
    EXPECT_EQ(Ada.Position(), place);
}

TEST_F(AthleteGroundContact, ADiggerRunsUntilHisContact) {
    ASSERT_TRUE(Ada.TryStartGroundContact(Planned({0.0f, 0.7f, -1.0f}, ContactKind::Dig)));
    // The division is cut to whole steps and one is added, which ends on the first step past the
    // contact. He still moves in that step and stands still from the next.
    Step(static_cast<int>(Ada.Action().Profile->Contact / StepSeconds) + 1);
    EXPECT_GT(Ada.Position().Z, Ada.PreviousPosition().Z) << "the prediction counts this step";
    Step();
    EXPECT_EQ(Ada.Position(), Ada.PreviousPosition());
}

TEST_F(AthleteGroundContact, ADiveMayBeginALittleBackward) {
    // A diver's hands meet the ball 1.2 m before him.
    for (const auto& [beforeHim, dives] : {std::pair{0.95f, true}, {0.85f, false}}) {
        Athlete diver(Info, TeamSide::Near, {0.0f, 0.0f, -5.0f});
        const Vec3 ball{0.0f, 0.95f, -5.0f + beforeHim};
        // With the ball 0.95 m before him he has to go 1.2 - 0.95 = 0.25 m back, which is allowed;
        // at 0.85 m it would be 0.35 m, which is not.
        EXPECT_EQ(diver.TryStartGroundContact(Planned(ball, ContactKind::Dig, true)), dives) << beforeHim;
    }
}

TEST_F(AthleteGroundContact, ADiveSlidesToItsBallAndThenRecovers) {
    Vec3 end;
    const Vec3 far{0.0f, 0.95f, -1.0f};
    Ada.DiveStance(far, end);
    // A dive carries him 1 m at most, so for a ball far away it ends at -5 + 1 = -4.
    ExpectNear(end, {0.0f, 0.0f, -4.0f}, 0.001f);
    Ada.DiveStance({0.0f, 0.95f, -3.5f}, end);
    // For a ball within reach it ends where the hands meet it, about 1.2 m short of -3.5.
    ExpectNear(end, {0.0f, 0.0f, -4.707f}, 0.001f);
    // To meet this ball he would have to end near -3.8, beyond the 1 m that a dive covers. The
    // ball at -2.9 below needs only about 0.9 m.
    EXPECT_FALSE(Ada.TryStartGroundContact(Planned({0.0f, 0.95f, -2.6f}, ContactKind::Dig, true))) << "1.2 m away";

    const Vec3 ball{0.0f, 0.95f, -2.9f};
    ASSERT_TRUE(Ada.TryStartGroundContact(Planned(ball, ContactKind::Dig, true)));
    Step(12);
    EXPECT_EQ(Ada.Activity(), AthleteActivity::Diving);
    // After 12 of the 23 steps he is about half way along, so he slides and does not jump to the
    // end.
    ExpectNear(Ada.Position(), {0.0f, 0.0f, -4.531f}, 0.01f);
    Step(11);
    EXPECT_TRUE(Ada.CanContactGroundBall(Segment, true, ball));
    // The ball may be played in the same step in which the recovery begins, but he is not free for
    // anything new.
    EXPECT_EQ(Ada.Activity(), AthleteActivity::Recovering);
    EXPECT_FALSE(Ada.IsAvailableForNewAction());
    const float recovery = SecondsUntil([&] { return Ada.Activity() == AthleteActivity::Idle; });
    // The recovery began shortly before the count did, so the tolerance allows a little over two
    // steps.
    EXPECT_NEAR(recovery, Athlete::DiveRecovery(), 0.04f);
}

TEST_F(AthleteGroundContact, ADiveFacesItsBallAndADigTheNet) {
    const Vec3 beside{1.5f, 0.95f, -5.0f};
    ExpectNear(Ada.CreateContactStance(beside, AthleteActionKind::Dig).ContactForward(), {0.0f, 0.0f, 1.0f});
    Ada.StartDive(beside);
    // The same ball gives two directions: a dig faces the net along +Z, a dive turns to the ball
    // along +X.
    ExpectNear(Ada.Action().ContactStance->ContactForward(), {1.0f, 0.0f, 0.0f});
    EXPECT_GT(Ada.DiveTo().X, 0.2f);
}

TEST_F(AthleteGroundContact, ALateDiveBeginsOnItsWay) {
    ASSERT_TRUE(Ada.TryStartShortDive(Planned({0.0f, 0.95f, -2.9f}, ContactKind::Dig, true), 0.1f));
    // Started 0.1 s before the contact, the dive begins at about 0.383 - 0.1 = 0.283 s.
    EXPECT_FLOAT_EQ(Ada.Action().Elapsed, 0.28333297f);
    Step();
    // The part of the slide that was skipped must not show up as one leap in the first step. He
    // still reaches the end in time, after 7 steps.
    EXPECT_LT(Vec3::Distance(Ada.Position(), Ada.PreviousPosition()), 0.2f);
    Step(6);
    ExpectNear(Ada.Position(), Ada.DiveTo());
}

TEST_F(AthleteGroundContact, AKnockDownTakesTwoSecondsOfPlay) {
    ASSERT_TRUE(Ada.TryStartAction(AthleteActionKind::Receive, Segment));
    // An action under way protects him from a knock-down; only the call with true overrides it.
    EXPECT_FALSE(Ada.KnockDown(Segment));
    ASSERT_TRUE(Ada.KnockDown(Segment, true));
    EXPECT_TRUE(Ada.IsKnockedDown());
    EXPECT_NEAR(SecondsUntil([&] { return Ada.IsAvailableForNewAction(); }), 2.0f, 0.02f);
    EXPECT_FALSE(Ada.IsKnockedDown());
    // The count goes on from the moment he was free again, so the animation ends about 2.9 s after
    // the fall.
    EXPECT_NEAR(SecondsUntil([&] { return Ada.SinceFloorClip() >= 0.0f; }), 0.9f, 0.04f);
}

TEST_F(AthleteGroundContact, ASetterTurnsAlongTheNet) {
    Athlete far(Info, TeamSide::Far, {0.0f, 0.0f, 2.0f});
    far.SetFacingDegrees = 70.0f;
    // The far side faces -Z, and 70 degrees turn him along the net: sin 70 = 0.9397 in X and -cos
    // 70 = -0.3420 in Z.
    ExpectNear(far.SetFacing(), {0.9397f, 0.0f, -0.3420f});
    ExpectNear(far.CreateContactStance({0.0f, 2.4f, 2.0f}, AthleteActionKind::Set).ContactForward(), far.SetFacing());
    // The turn belongs to sets alone; a reception still faces the net squarely.
    ExpectNear(far.CreateContactStance({0.0f, 1.4f, 2.0f}, AthleteActionKind::Receive).ContactForward(),
               {0.0f, 0.0f, -1.0f});
}

} // namespace
} // namespace gameplay
