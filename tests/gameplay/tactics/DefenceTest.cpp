/*
 * Follows the defending team from the opponent's set to the attack and checks the block at the net
 * and the places on the floor. The fixture sets the ball at second 10 and gives a reaction of 0.3
 * s, so decisions before 10.3 see an unread attack and later ones a known lane. Tests move the
 * clock through Decide() and change the planned contact between calls. Commitments by the user go
 * in before the decision that should act on them.
 */
#include "tests/gameplay/tactics/TestRally.h"

namespace gameplay {
namespace {

using T = TestTeam;

/// The opponent sets at second 10 to an attacker at a world x.
struct Defence : TestRally {
    explicit Defence(const GameplayTuning& tuning = {}, float attackX = 3.0f, bool isUserControlled = false)
        : TestRally(tuning, isUserControlled) {
        State.ReadReactionDelay = 0.3f;
        SetTo(attackX, 1.2f);
    }

    // The flight and the planned contact share one point and one duration, so they cannot
    // contradict each other. A second call replaces the set but keeps its start at second 10,
    // which lets a test redirect the attack while the reaction time is already running.
    void SetTo(float attackX, float seconds, float depth = 1.2f) {
        const Vec3 point{attackX, 3, depth};
        Fly(TestFlight(ContactKind::Set, TeamSide::Far, {-1, 2.3f, 1.5f}, point, seconds), TeamSide::Far,
            {ContactKind::Receive, ContactKind::Set}, TeamSide::Far);
        Expect(PlannedContact{.Team = TeamSide::Far,
                              .Athlete = Attacker,
                              .Point = point,
                              .SimTime = 10.0f + seconds,
                              .Kind = ContactKind::Attack,
                              .SegmentId = 1});
        Context.OpponentSetContactTime = 10.0f;
    }
    // An empty optional falls back to the libero, so a missing blocker shows up as a wrong x
    // instead of reading an optional without a value.
    float TargetX(std::optional<AthleteId> athlete) { return Get(athlete.value_or(T::Libero)).Target().X; }

    static constexpr AthleteId Attacker{203};
};

TEST(DefenceRead, TheAttackIsKnownAfterTheReaction) {
    GameplayTuning tuning;
    const auto readAt = [&](float seconds, std::optional<float> decoyX) {
        Defence defence(tuning);
        defence.SetTo(3.0f, seconds);
        defence.Context.OpponentDecoyX = decoyX;
        // The moment of the read is found in steps of 0.01 s, so the checks allow 0.011. A result
        // of -1 means that the attack stayed unknown for a whole second.
        for (float now = 10.0f; now < 11.0f; now += 0.01f) {
            defence.Decide(now);
            if (defence.Coordinator().KnownAttackX) return now - 10.0f;
        }
        return -1.0f;
    };
    EXPECT_NEAR(readAt(0.5f, {}), 0.3f, 0.011f);
    // The decoy makes the reaction a fifth longer, from 0.3 to 0.36 s.
    EXPECT_NEAR(readAt(0.5f, 0.5f), 0.36f, 0.011f) << "a decoy in front of the middle blocker";
    tuning.TempoBlockRead = 0.5f;
    // The tuning halves the reaction for the set of 0.5 s, from 0.3 to 0.15 s; the set of 1.2 s is
    // slow enough to keep the full 0.3.
    EXPECT_NEAR(readAt(0.5f, {}), 0.15f, 0.011f) << "a fast set";
    EXPECT_NEAR(readAt(1.2f, {}), 0.3f, 0.011f);
}

TEST(DefenceRead, ABackRowAttackReachesTheNetLater) {
    GameplayTuning tuning;
    tuning.BackRowAttack = true;
    Defence defence(tuning);
    defence.SetTo(0.0f, 1.2f, 3.5f);
    defence.Decide(10.5f);
    ASSERT_TRUE(defence.Coordinator().KnownAttackContactTime);
    // The hitter meets the ball at 11.2, but 3.5 from the net. The 2.3 beyond the usual depth of
    // 1.2 take another 2.3 / 18 = 0.128 s, so the block has to be timed for about 11.328.
    EXPECT_NEAR(*defence.Coordinator().KnownAttackContactTime, 11.2f + 2.3f / 18.0f, 0.0001f);

    // The next pass of the opponent makes it history.
    defence.Ledger = TestLedger(TeamSide::Far, {ContactKind::Dig});
    defence.Decide(12.0f);
    // Both values must be gone, or the team would go on defending an attack that is over.
    EXPECT_FALSE(defence.Coordinator().KnownAttackContactTime || defence.Coordinator().KnownAttackX);
}

TEST(DefenceBlock, StandsOppositeTheAttackOrTowardsItsShade) {
    GameplayTuning reads;
    reads.ReadBlockDouble = true;
    const struct {
        GameplayTuning Tuning;
        float AttackX;
        std::optional<BlockShade> Committed;
        // A wing attack pulls the blocker 0.45 inwards, as from 4.4 to 3.95, while 1.5 is central
        // enough to be met directly. A shade moves him by the same 0.45: the line takes him
        // outwards from -1.5 to -1.95, the angle inwards to -1.05.
        float BlockX;
    } cases[] = {
        {{}, 1.5f, {}, 1.5f},
        {{}, 3.0f, {}, 2.55f},
        {{}, 4.4f, BlockShade::None, 3.95f},
        {{}, -1.5f, BlockShade::Line, -1.95f},
        {{}, -1.5f, BlockShade::Angle, -1.05f},
        {reads, 3.0f, {}, 3.0f - reads.LoneBlockInset},
        {reads, 0.5f, {}, 0.5f},
    };
    for (const auto& [tuning, attackX, committed, blockX] : cases) {
        Defence defence(tuning, attackX);
        if (committed) defence.Coordinator().CommitBlock(Defence::Attacker, attackX, *committed);
        // The decision comes just after the reaction has ended at 10.3, so the cases without a
        // commitment have already read the attack.
        defence.Decide(10.31f);
        EXPECT_NEAR(defence.TargetX(defence.Coordinator().PrimaryBlocker), blockX, 0.001f) << attackX;
    }
}

TEST(DefenceBlock, AHelperClosesBesideTheFirstBlockerAndTheThirdCoversShort) {
    Defence defence({}, 3.0f, true);
    TeamCoordinator& coordinator = defence.Coordinator();
    coordinator.CommitBlock(Defence::Attacker, 3.0f, BlockShade::None);
    // At 10.1 the set is not read yet, so these roles come from the commitment alone.
    defence.Decide(10.1f);
    EXPECT_EQ(coordinator.PrimaryBlocker, T::Outside1) << "at the right";
    EXPECT_EQ(coordinator.HelperBlocker, T::Middle1);
    EXPECT_NEAR(defence.TargetX(T::Middle1), 3.0f - 0.8f, 0.001f);
    EXPECT_TRUE(defence.Get(T::Middle1).Highlighted);
    EXPECT_EQ(defence.Get(T::Opposite).Task(), AthleteTask::Cover);

    // With a read of the set he goes where the ball went instead.
    defence.State.FreeBlockerReadsSet = true;
    // The commitment still points at x = 3 while the ball now goes to -3, so only the free blocker
    // can answer the real attack.
    defence.SetTo(-3.0f, 1.2f);
    defence.Decide(10.4f);
    EXPECT_EQ(coordinator.FreeBlocker, T::Opposite);
    EXPECT_EQ(defence.TargetX(T::Opposite), -3.0f);
    EXPECT_EQ(defence.Get(T::Opposite).Task(), AthleteTask::Block);
}

TEST(DefenceBlock, AUserWhoDoesNotTapHasOnlyTheNearestBlockerStepIn) {
    GameplayTuning tuning;
    tuning.UserBlockNeedsTap = true;
    Defence defence(tuning, 3.2f, true);
    defence.Coordinator().HumanInput = true;
    defence.Decide(10.4f);
    EXPECT_FALSE(defence.Coordinator().PrimaryBlocker);
    // Without a tap he closes the wing but stands 0.6 inside the attack, at 2.6; the commitment
    // below brings him to the full 3.2.
    EXPECT_NEAR(defence.TargetX(T::Outside1), 3.2f - 0.6f, 0.001f);
    ExpectPlace(defence.TargetOf(T::Middle1), TeamCoordinator::BlockBaseOf(3));
    ExpectPlace(defence.TargetOf(T::Opposite), TeamCoordinator::BlockBaseOf(4));

    defence.Coordinator().CommitBlock(Defence::Attacker, 3.2f, BlockShade::None);
    defence.Decide(10.5f);
    EXPECT_EQ(defence.Coordinator().PrimaryBlocker, T::Outside1);
    EXPECT_NEAR(defence.TargetX(T::Outside1), 3.2f, 0.001f);
}

TEST(DefenceBlock, TheMiddleWatchesASetterWhoCanTip) {
    Defence defence;
    // One touch in the ledger leaves the opponent's set still to come, and the planned contact is
    // changed to match. The decision at 9.8 is therefore made while the setter himself could send
    // the ball over.
    defence.Ledger = TestLedger(TeamSide::Far, {ContactKind::Receive});
    defence.Context.OpponentSetterCanTip = true;
    defence.Contact->Point = {-1, 2.3f, 1};
    defence.Contact->Kind = ContactKind::Set;
    defence.Decide(9.8f);
    EXPECT_EQ(defence.Coordinator().PrimaryBlocker, T::Middle1);
    EXPECT_EQ(defence.TargetX(T::Middle1), -1.0f);
    ExpectPlace(defence.TargetOf(T::Opposite), TeamCoordinator::BlockBaseOf(4));
}

TEST(FloorDefence, StandsBalancedUntilTheAttackIsRead) {
    Defence defence;
    // Still within the reaction, so the floor must not give away the lane although the planned
    // contact already holds it.
    defence.Decide(10.1f);
    const DefenseScheme::Assignment balanced = DefenseScheme::Balanced();
    ExpectPlace(defence.TargetOf(T::Setter), balanced.Position1);
    ExpectPlace(defence.TargetOf(T::Outside2), balanced.Position6);
    ExpectPlace(defence.TargetOf(T::Middle2), balanced.Position5);

    defence.Decide(10.4f);
    const DefenseScheme::Assignment right = DefenseScheme::ForAttackLane(3.0f, false);
    ExpectPlace(defence.TargetOf(T::Setter), right.Position1);
    ExpectPlace(defence.TargetOf(T::Middle2), right.Position5);
}

TEST(FloorDefence, StablePlacesChangeOnlyForAnotherAttackThatLasts) {
    GameplayTuning tuning;
    tuning.StablePlaces = true;
    Defence defence(tuning);
    const auto lineDefender = [&](float attackX, float now) {
        // Only the x changes, so the scheme sees the same contact drift or jump as it would when a
        // plan is corrected.
        defence.Contact->Point.X = attackX;
        defence.Decide(now);
        return defence.TargetOf(T::Setter);
    };
    lineDefender(3.0f, 10.4f);
    const TeamPoint right = lineDefender(3.0f, 10.55f);
    EXPECT_EQ(lineDefender(2.7f, 10.6f), right);
    // The new lane has been seen for one decision only. By 10.8 it has lasted 0.15 s, and then the
    // places follow.
    EXPECT_EQ(lineDefender(-3.0f, 10.65f), right) << "too short to believe it";
    EXPECT_NE(lineDefender(-3.0f, 10.8f), right);
}

TEST(FloorDefence, TwoSparesShareTheShortCover) {
    // An attack at the centre is blocked by the middle alone, which leaves both wings spare; they
    // split the short cover at u = -2 and 2.
    Defence defence({}, 0.0f);
    defence.Decide(10.4f);
    ASSERT_EQ(defence.Coordinator().PrimaryBlocker, T::Middle1);
    ExpectPlace(defence.TargetOf(T::Opposite), {-2.0f, 2.4f});
    ExpectPlace(defence.TargetOf(T::Outside1), {2.0f, 2.4f});
}

} // namespace
} // namespace gameplay
