/*
 * Checks who gets a new target, task or pace when a team decides its movement, and who stays put.
 * A test puts the match phase or a ball in flight into a TestRally, calls Decide with a time, and
 * then reads the athletes' targets, tasks, speed caps and run scales. The situation has to be
 * complete before Decide, since that call turns it into movement. Several tests run a table of
 * near-identical balls to pin down where the behaviour switches.
 */
#include "tests/gameplay/tactics/TestRally.h"

namespace gameplay {
namespace {

using T = TestTeam;

TEST(MovementUpdate, TeamsStrollToTheirPlacesAndHurryForAWaitingServer) {
    GameplayTuning tuning;
    tuning.FormationTravelSpeed = 3.0f;
    tuning.FormationBrakeSeconds = 0.4f;
    TestRally rally(tuning);
    rally.Context.Phase = MatchPhase::PreServe;
    rally.Context.ServingTeamIsUs = true;
    const auto expectPace = [&](float speedCap, float brakeSeconds) {
        for (const Athlete& athlete : rally.State.Athletes()) {
            EXPECT_EQ(athlete.TravelSpeedCap(), speedCap);
            EXPECT_EQ(athlete.BrakeSeconds(), brakeSeconds);
        }
    };
    rally.Coordinator().TravelToFormation(true);
    expectPace(3.0f, 0.4f);
    EXPECT_EQ(rally.Get(T::Setter).Task(), AthleteTask::Serve);
    ExpectPlace(rally.TargetOf(T::Setter), Formations::Serve(1));
    ExpectPlace(rally.TargetOf(T::Middle1), Formations::Serve(3));
    EXPECT_EQ(rally.Get(T::Libero).Target(), Formations::BenchPosition(TeamSide::Near));

    // Hurrying drops the cap from 3.0 to 0 but keeps the long 0.4 s brake, even after a decision;
    // EndTravelPace brings the brake back to 0.12 s.
    rally.Coordinator().HurryToFormation();
    rally.Decide(1.0f);
    expectPace(0.0f, 0.4f);
    rally.Coordinator().EndTravelPace();
    expectPace(0.0f, 0.12f);

    // Now the other team serves, so Middle1 at position 3 swaps his serving place for the receive
    // anchor of the same position.
    rally.Context.Phase = MatchPhase::InPlay;
    rally.Context.ServingTeamIsUs = false;
    rally.Decide(2.0f);
    expectPace(0.0f, 0.12f);
    ExpectPlace(rally.TargetOf(T::Middle1), rally.Coordinator().ReceiveAnchor(3));
}

TEST(MovementUpdate, NobodyMovesForABallThatIsLeft) {
    TestRally rally;
    rally.Fly(TestFlight(ContactKind::Attack, TeamSide::Far, {0, 3, 1}, {0, 0.1f, -9.6f}, 0.6f), TeamSide::Far,
              {ContactKind::Receive}, TeamSide::Near);
    rally.Context.LeavingBall = true;
    Athlete& jumper = rally.Get(T::Middle1);
    jumper.SetTarget({2, 0, -1}, AthleteTask::Block);
    // He is in the air when the decision falls, so his block target has to survive it. Middle2
    // stands on the ground and is sent to where he already is, as a defender.
    jumper.StartJump(0.6f, 0.5f);
    rally.Decide(0.1f);
    EXPECT_EQ(jumper.Target(), (Vec3{2, 0, -1}));
    EXPECT_EQ(rally.Get(T::Middle2).Target(), rally.Get(T::Middle2).Position());
    EXPECT_EQ(rally.Get(T::Middle2).Task(), AthleteTask::Defend);
}

TEST(MovementUpdate, ADrillMovesOnlyThoseWhoHaveSomethingToPlay) {
    using enum WarmUpCast;
    // Holds says whether Outside1 is kept in formation. A passer drill moves him while the ball is
    // still to be received and holds him once his team has touched it; hitters hold unless they
    // are defending.
    const struct {
        WarmUpCast Cast;
        bool Defending;
        TeamSide Next;
        bool Touched;
        bool Holds;
    } cases[] = {
        {Passer, false, TeamSide::Near, false, false}, {Passer, false, TeamSide::Near, true, true},
        {Setter, false, TeamSide::Near, false, true},  {Passer, true, TeamSide::Far, false, true},
        {Hitters, true, TeamSide::Far, false, false},  {Hitters, false, TeamSide::Far, false, true},
        {Everyone, true, TeamSide::Far, false, false},
    };
    for (const auto& [cast, defending, next, touched, holds] : cases) {
        TestRally rally;
        rally.Coordinator().SetWarmUp(cast, false, defending, false);
        const BallFlightPlan ball = TestFlight(ContactKind::Dig, Opponent(next), {0, 1, 0}, {0, 0.1f, -3}, 1.0f);
        // The branches differ only in the side given to Fly: Near for a ball the team has already
        // touched, Far for one it has not.
        if (touched)
            rally.Fly(ball, TeamSide::Near, {ContactKind::Dig}, next);
        else
            rally.Fly(ball, TeamSide::Far, {ContactKind::Dig}, next);
        // Holding the formation sets a pace, the rest of the movement does not.
        for (Athlete& athlete : rally.State.Athletes()) athlete.SetTravelPace(1.0f, 0.5f);
        rally.Decide(0.1f);
        // The cap of 1.0 set beforehand acts as a marker: holding the formation overwrites it with
        // 0, other movement leaves it alone.
        EXPECT_EQ(rally.Get(T::Outside1).TravelSpeedCap() == 0.0f, holds)
            << static_cast<int>(cast) << " defending " << defending << " touched " << touched;
    }
}

TEST(MovementUpdate, OneAthleteSprintsAfterTheOwnBlockOut) {
    GameplayTuning tuning;
    tuning.SaveBlockOuts = tuning.ChaseBlockOuts = true;
    tuning.BlockOutRunScale = 1.4f;
    TestRally rally(tuning);
    rally.Fly(TestFlight(ContactKind::Block, TeamSide::Near, {3, 2.7f, -0.2f}, {6.5f, 0.1f, -6}, 1.4f), TeamSide::Far,
              {ContactKind::Attack}, TeamSide::Near);
    rally.Decide(0.1f);
    // A second decision on the same flight must not send a second runner after the ball.
    rally.Decide(0.2f);
    int sprinters = 0;
    for (const Athlete& athlete : rally.State.ActiveAthletes()) {
        // A scale of 1.0 is the ordinary run, so whoever has another value counts as a sprinter.
        // The ball comes down at x = 6.5, which is why his target must lie beyond x = 4.
        if (athlete.RunScale() == 1.0f) continue;
        EXPECT_EQ(athlete.RunScale(), 1.4f);
        EXPECT_EQ(athlete.Task(), AthleteTask::Defend);
        EXPECT_GT(athlete.Target().X, 4.0f);
        ++sprinters;
    }
    EXPECT_EQ(sprinters, 1);
}

TEST(MovementUpdate, ATeamGetsUnderItsOwnBallThatWillComeBackOffTheNet) {
    GameplayTuning tuning;
    tuning.ReadyForNetBalls = true;
    // The same set from z = -2 is aimed at four points. At the net plane z = 0, a height of 1.8
    // hits the net and 2.8 clears it, x = 5 passes outside the court's half width of 4.5, and the
    // last ball lands half a metre short.
    const struct {
        const char* Ball;
        Vec3 Through;
        bool ComesBack;
    } cases[] = {{"into the net", {1, 1.8f, 0}, true},
                 {"over it", {1, 2.8f, 0}, false},
                 {"beside it", {5, 1.8f, 0}, false},
                 {"on the floor before it", {1, 0.0f, -0.5f}, false}};
    for (const auto& [name, through, comesBack] : cases) {
        TestRally rally(tuning);
        rally.Fly(TestFlight(ContactKind::Set, TeamSide::Near, {1, 2.2f, -2}, through, 0.7f), TeamSide::Near,
                  {ContactKind::Receive, ContactKind::Set}, TeamSide::Far);
        rally.Decide(0.1f);
        // A catcher is a defender sent to within 1.5 m of the net, which on the near side means z
        // above -1.5.
        int catchers = 0;
        for (const Athlete& athlete : rally.State.ActiveAthletes())
            if (athlete.Task() == AthleteTask::Defend && athlete.Target().Z > -1.5f) ++catchers;
        EXPECT_EQ(catchers, comesBack ? 1 : 0) << name;
    }
}

TEST(MovementUpdate, TheOwnServeComingBackIsLetGo) {
    GameplayTuning tuning;
    // The serve drops at z = -1 on the server's own side. Outside1 goes for it while the switch is
    // off and keeps his place once it is on.
    for (const bool letGo : {false, true}) {
        tuning.OwnServeReboundLetGo = letGo;
        TestRally rally(tuning);
        rally.Fly(TestFlight(ContactKind::Serve, TeamSide::Near, {0, 2, -0.1f}, {0, 0.1f, -1}, 0.7f), TeamSide::Near,
                  {ContactKind::Serve}, TeamSide::Near);
        rally.Decide(0.1f);
        const bool moves = rally.Get(T::Outside1).Target() != rally.Get(T::Outside1).Position();
        EXPECT_EQ(moves, !letGo);
    }
}

} // namespace
} // namespace gameplay
