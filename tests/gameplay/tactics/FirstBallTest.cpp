/*
 * Checks when a ball that comes over high and close to the net is hit on the team's first contact.
 * A fixture places three near-side players, builds the far team's flight with its ledger, and asks
 * the coordinator for a plan. One test then runs the movement up to the planned time to show that
 * the plan can be carried out, and the other goes through balls and line-ups that must give no
 * plan.
 */
#include <gtest/gtest.h>

#include "tests/gameplay/tactics/TestFlight.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

using T = TestTeam;

/// A high ball of the far team that comes down near the near team's net.
struct Overpass {
    // The near half has negative z, so z is how far from the net the flight ends: the default lies
    // 1.5 m behind it.
    explicit Overpass(ContactKind kind, float z = -1.5f, float seconds = 1.5f)
        : Ledger(TestLedger(TeamSide::Far, {kind})),
          Flight(TestFlight(kind, TeamSide::Far, {0.5f, 1.2f, 6.0f}, {1.5f, 2.8f, z}, seconds)) {
        Us.Get(T::Outside1).SnapTo({2.0f, 0.0f, -3.5f});
        Us.Get(T::Middle1).SnapTo({0.0f, 0.0f, -4.5f});
        Us.Get(T::Opposite).SnapTo({-3.0f, 0.0f, -5.0f});
    }
    std::optional<PlannedContact> Plan() { return Us.Coordinator().PlanFirstBallChoice(Flight, Ledger, 0.0f); }

    TestTeam Us{TeamSide::Near, {}, 0, true};
    ContactLedger Ledger;
    BallFlightPlan Flight;
};

TEST(FirstBall, AGiftAtTheNetIsHitStraightBack) {
    Overpass ball(ContactKind::Dig);
    const auto contact = ball.Plan();
    ASSERT_TRUE(contact);
    EXPECT_TRUE(contact->IsFirstBallChoice);
    EXPECT_EQ(contact->Kind, ContactKind::Dig);
    EXPECT_EQ(contact->Athlete, T::Outside1) << "he has the most time to spare";
    EXPECT_EQ(ball.Us.Coordinator().Receiver, T::Outside1);

    CoordinatorContext context;
    context.Phase = MatchPhase::InPlay;
    context.Plan = &ball.Flight;
    context.Ledger = &ball.Ledger;
    context.NextContactSide = TeamSide::Near;
    context.PlannedContact = &*contact;
    // The loop ends at the first step at or after the planned time, so the offset handed to the
    // last check lies between zero and one step of 1/60 s.
    for (; context.Now < contact->SimTime; context.Now += 1.0f / 60.0f) {
        ball.Us.Coordinator().UpdateMovement(context);
        ball.Us.Step();
    }
    EXPECT_TRUE(ball.Us.Get(T::Outside1).CanContactAirBall(1, contact->Point, context.Now - contact->SimTime));
}

TEST(FirstBall, NotEveryBallIsAGift) {
    for (const ContactKind kind : {ContactKind::Serve, ContactKind::Attack, ContactKind::Tip, ContactKind::Block})
        EXPECT_FALSE(Overpass(kind).Plan()) << static_cast<int>(kind);
    EXPECT_FALSE(Overpass(ContactKind::FreeBall, -5.0f).Plan()) << "too far from the net";
    Overpass away(ContactKind::FreeBall);
    // The depth is the default one here, so the missing plan comes from who is left on the court
    // and not from the distance to the net.
    for (Athlete& athlete : away.Us.State.Athletes()) athlete.Away = athlete.Id() != T::Setter;
    EXPECT_FALSE(away.Plan()) << "the back row may not hit it";
}

} // namespace
} // namespace gameplay
