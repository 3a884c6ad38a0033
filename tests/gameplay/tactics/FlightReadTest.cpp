/*
 * Tests how a team judges a flight before playing it: whether the ball will land out, whether a
 * ball off its own block is worth chasing, whether an opponent's ball will be stopped by the net,
 * and whether the user's defenders run faster. The first three are questions to the coordinator
 * about a single flight. The last shows up as a side effect of planning a first contact, so it is
 * read from an athlete afterwards.
 */
#include <gtest/gtest.h>

#include "tests/gameplay/tactics/TestFlight.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

constexpr TeamSide Us = TeamSide::Near;
constexpr TeamSide Them = TeamSide::Far;

BallFlightPlan Landing(ContactKind kind, TeamSide by, float x, float z) {
    // The ball starts close to the net on the side of whoever touched it, and each flight lasts
    // 1.2 s, so the kind, the side and the landing spot make the difference.
    const Vec3 from = by == Us ? Vec3{0.0f, 2.8f, -0.3f} : Vec3{0.0f, 3.0f, 1.0f};
    return TestFlight(kind, by, from, {x, CourtGeometry::BallRadius, z}, 1.2f);
}

TEST(FlightRead, ABallThatIsClearlyOutIsLeft) {
    struct Row {
        ContactKind Kind;
        TeamSide By;
        float X;
        float Z;
        bool Out;
        bool LeaveBlockOuts = true;
    };
    using enum ContactKind;
    // Rows come in pairs around a limit. A serve is still played at 9.3 m and left at 9.4 m; an
    // attack gets more margin, played at 9.5 m and left at 9.7 m. A tip is played even at 12 m.
    // Their block is left at 9.7 m unless the switch is off, and the team's own block at the same
    // spot is not left. The last attack is wide but comes down on the far half, so it is not read
    // as out either.
    for (const Row& row : {Row{Serve, Them, 0.0f, -9.3f, false}, Row{Serve, Them, 0.0f, -9.4f, true},
                           Row{Serve, Them, 4.9f, -5.0f, true}, Row{Attack, Them, 0.0f, -9.5f, false},
                           Row{Attack, Them, 0.0f, -9.7f, true}, Row{Tip, Them, 0.0f, -12.0f, false},
                           Row{Block, Them, 0.0f, -9.7f, true}, Row{Block, Them, 0.0f, -9.7f, false, false},
                           Row{Block, Us, 0.0f, -9.7f, false}, Row{Attack, Them, 6.0f, 3.0f, false}}) {
        GameplayTuning tuning;
        tuning.LeaveTheirBlockOuts = row.LeaveBlockOuts;
        TestTeam team(Us, tuning);
        const BallFlightPlan plan = Landing(row.Kind, row.By, row.X, row.Z);
        EXPECT_EQ(team.Coordinator().ReadsFlightAsOut(plan), row.Out)
            << static_cast<int>(row.Kind) << " at " << row.X << ", " << row.Z;
    }
}

TEST(FlightRead, TheTeamsOwnBlockOutIsChased) {
    GameplayTuning tuning;
    tuning.SaveBlockOuts = tuning.ChaseBlockOuts = true;
    TestTeam team(Us, tuning);
    const TeamCoordinator& coordinator = team.Coordinator();
    EXPECT_TRUE(coordinator.ReadsOwnBlockOut(Landing(ContactKind::Block, Us, 6.0f, -4.0f)));
    // Each of these changes one thing from the case that is chased: inside the sideline, on the
    // other half, or off the other team's block.
    EXPECT_FALSE(coordinator.ReadsOwnBlockOut(Landing(ContactKind::Block, Us, 3.0f, -4.0f)));
    EXPECT_FALSE(coordinator.ReadsOwnBlockOut(Landing(ContactKind::Block, Us, 6.0f, 4.0f))) << "theirs to chase";
    EXPECT_FALSE(coordinator.ReadsOwnBlockOut(Landing(ContactKind::Block, Them, 6.0f, -4.0f)));
    // The coordinator sees changes to the team's tuning at once, so the first flight can be asked
    // about again with one switch off.
    team.Tuning.ChaseBlockOuts = false;
    EXPECT_FALSE(coordinator.ReadsOwnBlockOut(Landing(ContactKind::Block, Us, 6.0f, -4.0f)));
}

TEST(FlightRead, SeesABallThatWillNotComeOver) {
    TestTeam team(Us);
    const TeamCoordinator& coordinator = team.Coordinator();
    // The flight ends in the plane of the net, so y is exactly the height at which the ball gets
    // there. For a ball in the middle the limit lies between 2.4 and 2.5 m.
    const auto crossingAt = [](float x, float y, TeamSide by, Vec3 from) {
        return TestFlight(ContactKind::Attack, by, from, {x, y, 0.0f}, 0.4f);
    };
    const Vec3 theirs{0.0f, 2.5f, 3.0f};
    EXPECT_TRUE(coordinator.OpponentFlightMeetsMesh(crossingAt(0.0f, 2.4f, Them, theirs)));
    EXPECT_FALSE(coordinator.OpponentFlightMeetsMesh(crossingAt(0.0f, 2.5f, Them, theirs))) << "off the tape";
    EXPECT_FALSE(coordinator.OpponentFlightMeetsMesh(crossingAt(4.8f, 1.5f, Them, theirs))) << "past the net";
    EXPECT_FALSE(coordinator.OpponentFlightMeetsMesh(crossingAt(0.0f, 1.5f, Us, {0.0f, 2.5f, -3.0f})));
}

TEST(FlightRead, TheUsersDefendersRunFasterForAnAttack) {
    GameplayTuning tuning;
    tuning.UserDefenceRunScale = 1.3f;
    TestTeam team(Us, tuning, 0, true);
    const ContactLedger ledger = TestLedger(Them, {ContactKind::Attack});
    const auto scaleFor = [&](const BallFlightPlan& plan) {
        // The scale stays on the athlete after planning, so it is put back to 1 first; otherwise
        // the value from an earlier call could be taken for this one's. The plan itself is not
        // needed.
        for (Athlete& athlete : team.State.Athletes()) athlete.SetRunScale(1.0f);
        team.Coordinator().PlanFirstContact(plan, ledger, 0.0f, false, false);
        return team.Get(TestTeam::Setter).RunScale();
    };
    const BallFlightPlan attack = Landing(ContactKind::Attack, Them, 0.0f, -5.0f);
    EXPECT_EQ(scaleFor(attack), 1.0f) << "the computer plays the team";
    // Building the team as the user's is not enough for the faster run; human input must be on as
    // well.
    team.Coordinator().HumanInput = true;
    EXPECT_EQ(scaleFor(attack), 1.3f);
    // The ledger still names an attack, so it is the kind of the flight that decides about the
    // faster run.
    EXPECT_EQ(scaleFor(Landing(ContactKind::Serve, Them, 0.0f, -5.0f)), 1.0f);
}

} // namespace
} // namespace gameplay
