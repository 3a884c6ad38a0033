/*
 * Drives the coordinator's movement decisions around a first contact: when the receiver's motion
 * starts, who goes to set, who stays put for a dig, and whether a player at the net blocks a tip.
 * Most tests put a far-side shot in flight, fix the planned contact by hand and call Decide for
 * one moment, then read the targets, tasks and actions it left behind. The plan has to be in place
 * before Decide, because the decisions under test are made around it.
 */
#include "tests/gameplay/tactics/TestRally.h"

namespace gameplay {
namespace {

using T = TestTeam;

struct FirstContact : TestRally {
    explicit FirstContact(ContactKind shot, const GameplayTuning& tuning = {}) : TestRally(tuning) {
        Fly(TestFlight(shot, TeamSide::Far, {0, 3, 1}, {-3, 0.1f, -6.5f}, 1.0f), TeamSide::Far,
            {ContactKind::Receive, ContactKind::Set}, TeamSide::Near);
    }

    /// The athlete plays the ball where he stands.
    void PlayedBy(AthleteId athlete, float time, float reflexLead = 0.0f) {
        // The stance made with an empty point serves to measure how far the hands are from the
        // athlete's root. Adding that offset to his position gives a contact point that needs no
        // step, so movement cannot delay the start of his motion. The stance in the plan is then
        // made for that real point.
        const Vec3 hands = Get(athlete).CreateContactStance({}, AthleteActionKind::Receive).WorldEffectorOffset();
        const Vec3 point = Get(athlete).Position() + hands;
        Expect(PlannedContact{.Athlete = athlete,
                              .Point = point,
                              .SimTime = time,
                              .Kind = ContactKind::Receive,
                              .SegmentId = 1,
                              .Stance = Get(athlete).CreateContactStance(point, AthleteActionKind::Receive),
                              .ReflexLead = reflexLead});
    }
};

TEST(FirstContactMovement, AReceptionBeginsAtItsMoment) {
    // The time from the start of the receive motion to its contact. The motion should start once
    // the time left drops just below this value, so the cases sit 0.01 s on either side of it.
    const float lead = AthleteActionProfiles::Get(AthleteActionKind::Receive).Contact;
    GameplayTuning tuning;
    const auto starts = [&](float untilContact, float reflexLead, bool waitsForTap = false) {
        FirstContact rally(ContactKind::Serve, tuning);
        rally.Coordinator().HumanInput = true;
        rally.Context.FirstTouchWaitsForTap = waitsForTap;
        rally.PlayedBy(T::Outside2, 5.0f, reflexLead);
        // The contact is fixed at 5 s, which leaves room to place the decision any short time
        // before it without going below zero.
        rally.Decide(5.0f - untilContact);
        EXPECT_TRUE(rally.Get(T::Outside2).Highlighted);
        return rally.Get(T::Outside2).Action().Kind() == AthleteActionKind::Receive;
    };
    EXPECT_FALSE(starts(lead + 0.01f, 0.0f));
    EXPECT_TRUE(starts(lead - 0.01f, 0.0f));
    EXPECT_FALSE(starts(lead - 0.01f, 0.0f, true));
    EXPECT_FALSE(starts(lead - 0.05f, 0.0f)) << "too late";
    // A reflex lead of 0.2 s replaces the profile's lead: just under the usual lead is still too
    // early, while 0.19 s before the contact is just inside.
    EXPECT_FALSE(starts(lead - 0.01f, 0.2f)) << "a reflex comes later";
    EXPECT_TRUE(starts(0.19f, 0.2f));
    // The lambda holds the tuning by reference, so this change reaches the rally built in the next
    // call.
    tuning.UserTouchStartsOnTap = true;
    EXPECT_TRUE(starts(lead - 0.05f, 0.0f)) << "a late tap still counts";
}

TEST(FirstContactMovement, TheSetterRunsToTheNetAndIsReplacedWhenHePasses) {
    FirstContact rally(ContactKind::Serve);
    rally.PlayedBy(T::Outside2, 1.0f);
    rally.Decide(0.2f);
    ExpectPlace(rally.TargetOf(T::Setter), {1.0f, 1.8f});
    EXPECT_EQ(rally.Get(T::Setter).Task(), AthleteTask::Set);
    EXPECT_EQ(rally.Get(T::Middle1).Task(), AthleteTask::Approach);

    EXPECT_EQ(rally.Coordinator().ActingSetter(T::Outside2), T::Setter);
    EXPECT_EQ(rally.Coordinator().ActingSetter({}), T::Setter);
    // The passer cannot also set, so he is passed over and the choice falls to whoever stands
    // closest to the setting place.
    EXPECT_EQ(rally.Coordinator().ActingSetter(T::Setter), T::Middle1) << "the nearest to the spot";
    // The setting place is 1 m to the right and 1.8 m from the net, so the opposite now stands
    // exactly 1 m beside it. Equal distances need a fixed rule, or the choice would depend on the
    // order of the search.
    rally.Get(T::Opposite).SnapTo({2, 0, -1.8f});
    EXPECT_EQ(rally.Coordinator().ActingSetter(T::Setter), T::Middle1) << "equally near: the lower number";

    TestRally withLibero({}, false, 2);
    // The policy brings the libero onto the court in this rotation, which has to happen before he
    // can be chosen to set.
    withLibero.State.Lineup().ApplyLiberoPolicyAtDeadBall(false);
    EXPECT_EQ(withLibero.Coordinator().ActingSetter(T::Setter), T::Libero);
}

TEST(FirstContactMovement, DefendersHoldTheirPlacesForADig) {
    GameplayTuning tuning;
    for (const bool releases : {false, true}) {
        tuning.SetterReleasesOnDig = releases;
        FirstContact rally(ContactKind::Attack, tuning);
        // Both defenders get a target beforehand, so finding it unchanged after Decide shows that
        // they were left alone.
        for (const AthleteId defender : {T::Setter, T::Middle2})
            rally.Get(defender).SetTarget({2, 0, -7}, AthleteTask::Defend);
        // He stands close to where the dig is played, and a target equal to his own position means
        // that he stops there.
        rally.Get(T::Outside1).SnapTo({-3, 0, -5.5f});
        rally.PlayedBy(T::Outside2, 1.0f);
        rally.Decide(0.9f);
        EXPECT_EQ(rally.Get(T::Middle2).Target(), (Vec3{2, 0, -7}));
        EXPECT_EQ(rally.Get(T::Outside1).Target(), rally.Get(T::Outside1).Position()) << "out of the digger's way";
        EXPECT_EQ(rally.Get(T::Setter).Task(), releases ? AthleteTask::Set : AthleteTask::Defend);
    }
}

// The scene has two stages. The far side's pass with its planned set comes first, so that the
// guard is watching the setter at the moment the tip leaves; the tip then replaces that flight.
// Its end lies in the plane of the net, 0.3 m beside the guard, and the height there is the one
// thing that differs: 2.6 m must bring a block, 3.6 m must not.
TEST(SetterGuard, BlocksATipThatHeCanReach) {
    for (const float height : {2.6f, 3.6f}) {
        TestRally rally;
        Athlete& guard = rally.Get(T::Middle1);
        guard.SnapTo({0, 0, -0.6f});
        rally.Fly(TestFlight(ContactKind::Receive, TeamSide::Far, {0, 1, 6}, {0, 2.5f, 1}, 1.0f), TeamSide::Far,
                  {ContactKind::Receive}, TeamSide::Far);
        rally.Expect(PlannedContact{.Team = TeamSide::Far, .Point = {0, 2.5f, 1}, .Kind = ContactKind::Set});
        rally.Context.OpponentSetterCanTip = true;
        rally.Decide(0.0f);

        rally.Fly(TestFlight(ContactKind::Tip, TeamSide::Far, {0.3f, 2.5f, 1}, {0.3f, height, 0}, 0.6f), TeamSide::Far,
                  {ContactKind::Receive, ContactKind::Tip}, TeamSide::Near);
        rally.RunUntil(0.6f);
        EXPECT_EQ(guard.Action().Kind() == AthleteActionKind::Block, height < 3.0f) << height;
    }
}

} // namespace
} // namespace gameplay
