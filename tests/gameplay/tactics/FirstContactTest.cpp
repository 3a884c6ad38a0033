/*
 * Tests how the coordinator picks the athlete for a team's first contact and the way he plays the
 * ball. A fixture builds a team in its receive formation, the far side's ledger and a flight to a
 * chosen spot; Plan asks for the contact, and IsPlayed moves the team until that time to see
 * whether the athlete arrives. Some tests sweep a grid of landing spots and judge the share of
 * balls played, while others place the athletes by hand so that a single rule decides. Planning
 * has side effects, such as remembering the receiver, so sweeps build a fresh fixture for each
 * ball.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/gameplay/tactics/TestBlock.h"

namespace gameplay {
namespace {

using T = TestTeam;
// The flight, the hard-read delay and the final contact check must name the same segment, or the
// delay and the check would not concern this ball.
constexpr std::int32_t Segment = 1;

/// Switches of the game as its players know it.
GameplayTuning EveryDig() {
    GameplayTuning tuning;
    tuning.StandingDigs = tuning.StandingDigsFirst = tuning.KneelDigs = tuning.AccurateDigPlatformPreparation = true;
    tuning.Pancakes = tuning.FloorBodyRoom = true;
    tuning.PancakeAfterReaction = 0.5f;
    return tuning;
}

/// A ball of the far team on its way to the near team, which waits in its receive formation.
struct Ball {
    // The height of the target is overwritten with the ball's radius, so the flight ends on the
    // floor and callers may leave y at zero. Serves start far back on the other side, and other
    // kinds start 1.2 m from the net. The snap to the formation comes last, so tests that need
    // other places move the athletes afterwards.
    Ball(const GameplayTuning& tuning, ContactKind kind, Vec3 target, float seconds, bool user = false)
        : Us(TeamSide::Near, tuning, 0, user),
          Ledger(TestLedger(TeamSide::Far, {kind})),
          Flight(TestFlight(kind, TeamSide::Far,
                            kind == ContactKind::Serve ? Vec3{1.0f, 2.8f, 9.5f} : Vec3{2.0f, 3.0f, 1.2f},
                            target.WithY(CourtGeometry::BallRadius), seconds, Segment)) {
        Us.Coordinator().SnapToFormation(false);
    }

    std::optional<PlannedContact> Plan(bool reactive = true, bool allowOut = false) {
        return Us.Coordinator().PlanFirstContact(Flight, Ledger, 0.0f, reactive, false, allowOut);
    }

    /// Whether the planned athlete gets to the ball in time.
    bool IsPlayed(const PlannedContact& contact) {
        // The context refers to the fixture's flight and ledger and to the caller's contact, so
        // all three must stay alive while the team moves.
        CoordinatorContext context;
        context.Phase = MatchPhase::InPlay;
        context.Plan = &Flight;
        context.Ledger = &Ledger;
        context.NextContactSide = TeamSide::Near;
        context.PlannedContact = &contact;
        // The loop stops when no more than one step is left, and one further update and step
        // follow it. The movement thus covers the whole time and overshoots by less than a step: a
        // contact at 0.99 s takes 59 steps in the loop and one after it, 1.0 s in total.
        for (; context.Now + 1.0f / 60.0f < contact.SimTime; context.Now += 1.0f / 60.0f) {
            Us.Coordinator().UpdateMovement(context);
            Us.Step();
        }
        Us.Coordinator().UpdateMovement(context);
        Us.Step();
        return Us.Get(contact.Athlete).CanContactGroundBall(Segment, contact.RequiresDive, contact.Point);
    }

    TestTeam Us;
    ContactLedger Ledger;
    BallFlightPlan Flight;
};

TEST(FirstContact, WhoeverIsPlannedGetsToTheBall) {
    struct Row {
        ContactKind Kind;
        float Seconds;
        /// The share of all balls into the court that are played.
        float Least;
        float Most;
    };
    for (const bool everyDig : {false, true}) {
        const GameplayTuning tuning = everyDig ? EveryDig() : GameplayTuning{};
        // Counted over all three kinds of ball for one tuning: stances other than kneeling,
        // pancakes, and lunges. One contact can raise more than one counter.
        std::array<int, 3> postures{};
        // The grid has 9 by 14 spots, so each row covers 126 balls. A share of 0.99 allows one
        // miss, since 125 of 126 is 0.992. For attacks between 63 and 100 balls must be planned;
        // the upper limit keeps the defence from digging nearly everything.
        for (const Row& row : {Row{ContactKind::Serve, 1.1f, 0.99f, 1.0f}, Row{ContactKind::Attack, 0.55f, 0.5f, 0.8f},
                               Row{ContactKind::Tip, 1.3f, 0.99f, 1.0f}}) {
            int planned = 0;
            int all = 0;
            // Steps of 1 and 0.5 are exact in floating point, so both end values of the grid are
            // reached.
            for (float x = -4.0f; x <= 4.0f; x += 1.0f) {
                for (float z = -8.5f; z <= -2.0f; z += 0.5f) {
                    Ball ball(tuning, row.Kind, {x, 0.0f, z}, row.Seconds);
                    ++all;
                    const auto contact = ball.Plan();
                    if (!contact) continue;
                    ++planned;
                    EXPECT_EQ(ball.Us.Coordinator().Receiver, contact->Athlete);
                    // A plan counts for little if the athlete comes too late, so each one is
                    // carried out and not just counted.
                    EXPECT_TRUE(ball.IsPlayed(*contact))
                        << contact->Athlete.ToString() << " at " << contact->Point.ToString();
                    const ContactStance& stance = *contact->Stance;
                    if (stance.Stand() != ContactStance::StandKneel) ++postures[0];
                    if (stance.Pancake()) ++postures[1];
                    if (stance.Lunge() != 0) ++postures[2];
                }
            }
            const float share = static_cast<float>(planned) / static_cast<float>(all);
            EXPECT_GE(share, row.Least) << static_cast<int>(row.Kind);
            EXPECT_LE(share, row.Most) << static_cast<int>(row.Kind);
        }
        // Compares two truth values: with every switch on, both postures must turn up somewhere in
        // the sweep, and with the default tuning they must not both do so.
        EXPECT_EQ(postures[0] > 0 && postures[1] > 0, everyDig);
        EXPECT_TRUE(everyDig || postures[2] > 0) << "digs to the side";
    }
}

TEST(FirstContact, SomeBallsAreLeftAlone) {
    GameplayTuning tuning;
    tuning.MeshFlightsNotPlayed = true;
    // This serve comes down behind the baseline. The second call differs just in allowing balls
    // that are going out, so that flag decides.
    Ball out(tuning, ContactKind::Serve, {0.0f, 0.0f, -9.5f}, 1.4f);
    EXPECT_FALSE(out.Plan());
    EXPECT_TRUE(out.Plan(true, true)) << "the user may play it all the same";

    // The net is passed after 9.5 of 15.5 m. On a straight line from 2.8 m the ball would be
    // little more than 1 m high there, and 0.6 s leaves small room for an arc above that.
    Ball intoNet(tuning, ContactKind::Serve, {0.0f, 0.0f, -6.0f}, 0.6f);
    EXPECT_FALSE(intoNet.Plan());
    // The coordinator reads the team's tuning at each plan, so the same flight can be judged again
    // under the other setting.
    intoNet.Us.Tuning.MeshFlightsNotPlayed = false;
    EXPECT_TRUE(intoNet.Plan());
}

TEST(FirstContact, ThePatternsReceiversGoFirst) {
    Ball ball({}, ContactKind::Serve, {}, 1.4f);
    TeamCoordinator& coordinator = ball.Us.Coordinator();
    // The pattern must be chosen and prepared before the second snap, because the constructor has
    // already placed the team without it. The serve is reported next, and the attack plan is read
    // after that.
    ball.Us.State.ReceivePattern = ReceivePattern::Option1;
    coordinator.PrepareReceivePattern(false);
    coordinator.SnapToFormation(false);
    coordinator.ObserveContact(TeamSide::Far, ContactKind::Serve);
    const ReceiveAttackPlan* pattern = coordinator.FirstAttackPlan();
    ASSERT_NE(pattern, nullptr);

    int others = 0;
    for (const Athlete& athlete : ball.Us.State.ActiveAthletes()) {
        if (pattern->IsReceiver(athlete.Id())) continue;
        ++others;
        // The serve is aimed straight at an athlete who is not a receiver, at 1.5 m and not at the
        // floor. He would be the nearest, so a receiver in the plan shows that the pattern
        // outweighs distance.
        const BallFlightPlan serve =
            TestFlight(ContactKind::Serve, TeamSide::Far, {1.0f, 2.8f, 9.5f}, athlete.Position().WithY(1.5f), 1.5f);
        const auto contact = coordinator.PlanFirstContact(serve, ball.Ledger, 0.0f, true, false);
        ASSERT_TRUE(contact);
        EXPECT_TRUE(pattern->IsReceiver(contact->Athlete)) << "served at " << athlete.Id().ToString();
    }
    // Without this check the test would pass even if the loop had found nobody outside the
    // pattern.
    EXPECT_GT(others, 0);
}

TEST(FirstContact, TheReceiverKeepsABallThatAnotherCouldPlayAsWell) {
    Ball ball({}, ContactKind::Dig, {0.0f, 0.0f, -6.0f}, 1.6f);
    // Everyone else waits near the net, and the two outsides share the landing spot. Time and
    // distance are equal for them, which leaves the remembered receiver to settle it.
    for (Athlete& athlete : ball.Us.State.Athletes()) athlete.SnapTo({0.0f, 0.0f, -1.0f});
    ball.Us.Get(T::Outside1).SnapTo({0.0f, 0.0f, -6.0f});
    ball.Us.Get(T::Outside2).SnapTo({0.0f, 0.0f, -6.0f});
    // Both are tried in turn, so a fixed preference for one number would fail one of the two
    // passes.
    for (const AthleteId receiver : {T::Outside2, T::Outside1}) {
        ball.Us.Coordinator().Receiver = receiver;
        EXPECT_EQ(ball.Plan()->Athlete, receiver);
    }
}

TEST(FirstContact, AServeGoesToTheBestPasserByRole) {
    Ball ball({}, ContactKind::Serve, {0.0f, 0.0f, -6.0f}, 1.6f);
    // With everyone on the same spot no one is nearer, and the role is what separates them.
    for (Athlete& athlete : ball.Us.State.Athletes()) athlete.SnapTo({0.0f, 0.0f, -6.0f});
    std::vector<Role> order;
    // Each taker is sent away, so the next plan must find the next best, until nobody is left.
    // Neighbours with the same role are merged; a role that came back later would be listed twice
    // and fail the comparison.
    while (const auto contact = ball.Plan()) {
        Athlete& taker = ball.Us.Get(contact->Athlete);
        if (order.empty() || order.back() != taker.Info().Role) order.push_back(taker.Info().Role);
        taker.Away = true;
    }
    EXPECT_THAT(order, testing::ElementsAre(Role::OutsideHitter, Role::Opposite, Role::MiddleBlocker, Role::Setter));
}

TEST(FirstContact, WhatIsHardToReadCostsTime) {
    const auto slack = [](const GameplayTuning& tuning, ContactKind kind, float x, float hardRead) {
        Ball ball(tuning, kind, {x, 0.0f, -7.0f}, 1.4f);
        for (Athlete& athlete : ball.Us.State.Athletes()) athlete.SnapTo({0.0f, 0.0f, -1.0f});
        // The receivers stand 2 m to either side of the middle. A ball at x 0 falls exactly
        // between them, while one at x 2 goes to the second alone.
        ball.Us.Get(T::Outside1).SnapTo({-2.0f, 0.0f, -6.0f});
        ball.Us.Get(T::Outside2).SnapTo({2.0f, 0.0f, -6.0f});
        // The delay must be set before planning, since the slack in the plan is what it shortens.
        ball.Us.Coordinator().ReadHardServe(Segment, hardRead);
        return ball.Plan()->PreparationSlack;
    };
    GameplayTuning plain;
    // Without the hesitation between receivers, the first comparisons measure the reading delay
    // alone.
    plain.SeamHesitationSeconds = 0.0f;
    const GameplayTuning seams;
    // A delay of 0.1 s has to cost exactly that much slack on a serve and nothing on a tip.
    EXPECT_NEAR(slack(plain, ContactKind::Serve, 0.0f, 0.0f) - slack(plain, ContactKind::Serve, 0.0f, 0.1f), 0.1f,
                1e-4f);
    EXPECT_NEAR(slack(plain, ContactKind::Tip, 0.0f, 0.0f), slack(plain, ContactKind::Tip, 0.0f, 0.1f), 1e-4f);
    EXPECT_GT(slack(plain, ContactKind::Serve, 0.0f, 0.0f) - slack(seams, ContactKind::Serve, 0.0f, 0.0f), 0.2f)
        << "between two receivers";
    // No second receiver is near this ball, so the hesitation must not cost any time.
    EXPECT_NEAR(slack(plain, ContactKind::Serve, 2.0f, 0.0f), slack(seams, ContactKind::Serve, 2.0f, 0.0f), 1e-4f);
}

TEST(FirstContact, ReflexesServeNearTheBodyAndReadingFarFromIt) {
    TestTeam team;
    const TeamCoordinator& coordinator = team.Coordinator();
    const Athlete& athlete = team.Get(T::Libero);
    const float reflex = coordinator.DigReflexDelay(athlete);
    // At the body the reflex counts and at the read radius the reading time, both exactly; at 1.4
    // m the result lies strictly between the two.
    EXPECT_EQ(coordinator.DigReaction(athlete, 0.0f, reflex, 0.5f), reflex);
    EXPECT_EQ(coordinator.DigReaction(athlete, team.Tuning.DigReadRadius, reflex, 0.5f), 0.5f);
    const float between = coordinator.DigReaction(athlete, 1.4f, reflex, 0.5f);
    EXPECT_TRUE(reflex < between && between < 0.5f);
    // A reading time shorter than the reflex wins even at the body, so the reaction is not held up
    // by the slower of the two.
    EXPECT_EQ(coordinator.DigReaction(athlete, 0.0f, reflex, 0.01f), 0.01f);
}

TEST(FirstContact, TheUserHasALastChance) {
    GameplayTuning tuning = EveryDig();
    tuning.LastChanceOnFeet = true;
    tuning.LastChanceReflexShare = 0.25f;
    int saved = 0;
    for (const bool lastChance : {false, true}) {
        tuning.UserLastChanceDig = lastChance;
        for (float x = -4.0f; x <= 4.0f; x += 1.0f) {
            Ball attack(tuning, ContactKind::Attack, {x, 0.0f, -6.0f}, 0.45f, true);
            const auto contact = attack.Plan();
            if (!contact) continue;
            // Planned digs count down without the last chance and up with it, so a positive sum
            // means that the switch brings more balls into play over the same nine attacks.
            saved += lastChance ? 1 : -1;
            EXPECT_TRUE(attack.IsPlayed(*contact));
        }
        // A ball this far to the side, near the net and down after 0.4 s, stays out of reach under
        // both settings, so the switch does not make everything playable.
        EXPECT_FALSE(Ball(tuning, ContactKind::Serve, {4.4f, 0.0f, -0.8f}, 0.4f, true).Plan());
    }
    EXPECT_GT(saved, 0);
}

TEST(FirstContact, WhoWatchesTheSetterStaysFreeToBlockHisTip) {
    for (const bool watching : {false, true}) {
        TestBlock scene({}, 0.0f, 1.0f);
        scene.Ledger = TestLedger(TeamSide::Far, {ContactKind::Dig});
        scene.Context.OpponentSetterCanTip = watching;
        // The permission to tip is set first and the scene then runs briefly, so that the watcher
        // has taken up his duty before the tip is planned.
        scene.RunUntil(0.1f);
        const BallFlightPlan tip =
            TestFlight(ContactKind::Tip, TeamSide::Far, {0.0f, 2.4f, 1.4f}, {0.0f, 0.1f, -1.4f}, 1.2f);
        const ContactLedger ledger = TestLedger(TeamSide::Far, {ContactKind::Dig, ContactKind::Tip});
        const auto contact = scene.Coordinator.PlanFirstContact(tip, ledger, 0.0f, true, false);
        ASSERT_TRUE(contact);
        // The test cuts both ways: the first middle must take the tip when he is not watching, and
        // must leave it to another when he is.
        EXPECT_EQ(contact->Athlete != T::Middle1, watching);
    }
}

TEST(FirstContact, NobodyStepsOnAFallenTeamMate) {
    Ball ball(EveryDig(), ContactKind::Dig, {0.0f, 0.0f, -6.0f}, 1.6f);
    for (Athlete& athlete : ball.Us.State.Athletes()) athlete.SnapTo({0.0f, 0.0f, -1.0f});
    ball.Us.Get(T::Outside1).SnapTo({0.0f, 0.0f, -7.5f});
    // Found before any floor room is known, this is the place he would take with nothing in the
    // way.
    const Vec3 usual = ball.Plan()->RootTarget();

    // The room starts and ends at that place and belongs to the libero. The second plan must
    // therefore still exist but put its athlete somewhere else.
    const std::vector<FloorRoom> rooms{{T::Libero, usual, usual, 0.5f, 0.4f, 3.0f, 4.0f}};
    for (Athlete& athlete : ball.Us.State.Athletes()) athlete.SetFloorRooms(&rooms);
    const auto contact = ball.Plan();
    ASSERT_TRUE(contact);
    EXPECT_FALSE(rooms[0].Contains(contact->RootTarget(), true));
}

TEST(FirstContact, APancakeBehindTheBlockGoesOnlySoFar) {
    GameplayTuning tuning = EveryDig();
    int unlimited = 0;
    int limited = 0;
    // A reach of zero stands for no limit, which is why the distance check below falls back to a
    // generous 9 m.
    for (const float reach : {0.0f, 0.6f}) {
        tuning.BlockPancakeReach = reach;
        for (float x = -4.0f; x <= 4.0f; x += 0.5f) {
            for (float seconds = 0.4f; seconds < 0.9f; seconds += 0.1f) {
                Ball ball(tuning, ContactKind::Block, {x, 0.0f, -5.0f}, seconds);
                const auto contact = ball.Plan();
                if (!contact || !contact->Stance->Pancake()) continue;
                // Planning does not move anyone, so this is still the place from which he would
                // have to reach the ball.
                const Vec3 from = ball.Us.Get(contact->Athlete).Position();
                ++(reach > 0.0f ? limited : unlimited);
                EXPECT_LE(Vec3::HorizontalDistance(from, contact->Point), reach > 0.0f ? reach : 9.0f);
            }
        }
    }
    // Shows that the limit really takes pancakes away, and also that the sweep produced some at
    // all, without which the distance check would have had nothing to examine.
    EXPECT_GT(unlimited, limited);
}

} // namespace
} // namespace gameplay
