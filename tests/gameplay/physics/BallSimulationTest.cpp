/*
 * Checks what a ball in play meets, and when: floor, net, blocking hands, bodies and planned
 * contacts. A test launches a plan and steps until an event comes back, then compares its kind,
 * time and place. The parametrised tests run once on a parabola and once through air, so these
 * outcomes must hold for both flight models. The simulation keeps its plan, obstacles and counters
 * from call to call. A launch drops the planned contact, so a new one has to be set after it.
 */
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/core/Checkpoint.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/physics/BallSimulation.h"
#include "gameplay/physics/Ballistics.h"
#include "tests/gameplay/physics/ContactFixture.h"

using namespace gameplay;

namespace {

constexpr float Dt = 1.0f / 60.0f;

struct BallSimulationTest : testing::TestWithParam<bool> {
    // Declared before Ball, which is built from it; members are initialised in the order of their
    // declaration.
    CourtGeometry Geometry;
    BallSimulation Ball{Geometry};

    void SetUp() override { Ball.BlockingAllowed = true; }

    /// Launches at time 0, through air where the test's parameter says so.
    void Launch(Vec3 start, Vec3 v0, ContactKind kind = ContactKind::Attack, TeamSide team = TeamSide::Near) {
        const std::int32_t id = Ball.AllocateSegmentId();
        if (!GetParam()) {
            Ball.Launch(std::make_shared<BallFlightPlan>(id, start, v0, 0.0f, kind, Vec3::Zero, team, std::nullopt,
                                                         1.0f, Vec3::Zero, Ballistics::Gravity));
            return;
        }
        static const BallAero air = BallAero::From(GameplayTuning());
        Ball.Launch(std::make_shared<BallFlightPlan>(
            id, start, v0, 0.0f, kind, Vec3::Zero, team, std::nullopt, 1.0f, Vec3::Zero, Ballistics::Gravity,
            BallTrajectory::Integrate(start, v0, BallSpin::None, Knuckle::None, air), std::nullopt));
    }

    /// Steps until the ball meets something, for at most 3 s.
    std::optional<BallEvent> Fly() {
        // The clock starts at 0 again, as the launches do, so a test can launch and fly several
        // balls in turn.
        for (int step = 0; step < 180; ++step)
            if (auto event = Ball.Step(static_cast<float>(step) * Dt, Dt)) return event;
        return std::nullopt;
    }

    BallEventKind Meets(Vec3 start, Vec3 v0) {
        Launch(start, v0);
        // If nothing is met within 3 s, value() throws and the test fails.
        return Fly().value().Kind;
    }
};

INSTANTIATE_TEST_SUITE_P(Models, BallSimulationTest, testing::Bool(), BallName);

} // namespace

TEST_P(BallSimulationTest, StaysWhereItIsHeld) {
    Ball.Hold({1.0f, 2.0f, 3.0f});
    EXPECT_FALSE(Ball.Step(0.0f, Dt));
    EXPECT_EQ(Ball.PositionAt(5.0f), (Vec3{1.0f, 2.0f, 3.0f}));
    EXPECT_EQ(Ball.VelocityAt(5.0f), Vec3::Zero);
    // Holding starts no flight and uses no segment; the first launch takes 1.
    EXPECT_EQ(Ball.CurrentSegmentId(), 0);
}

TEST_P(BallSimulationTest, LandsOneRadiusAboveTheFloor) {
    Launch({0.0f, 1.0f, 5.0f}, {0.0f, 2.0f, 1.0f});
    const auto landing = Fly();
    ASSERT_TRUE(landing);
    EXPECT_EQ(landing->Kind, BallEventKind::Floor);
    EXPECT_NEAR(landing->Position.Y, 0.105f, 1e-4f);
    EXPECT_EQ(landing->EventId, 1);
    EXPECT_EQ(landing->SegmentId, 1);

    // Already one radius above the floor and moving level, so the landing is reported at the start
    // of the step and not at its end.
    Launch({0.0f, 0.105f, 5.0f}, {0.0f, 0.0f, 1.0f});
    EXPECT_EQ(Ball.Step(0.0f, Dt).value().SimTime, 0.0f);
}

TEST_P(BallSimulationTest, MeetsTheNetByHeightAndSide) {
    // A fast, almost level ball from just in front of the net.
    const auto crossing = [&](float x, float height) { return Meets({x, height, -0.1f}, {0.0f, 0.0f, 20.0f}); };
    EXPECT_EQ(crossing(0.0f, 2.3f), BallEventKind::NetBody);
    EXPECT_EQ(crossing(0.0f, 2.5f), BallEventKind::Tape);
    EXPECT_EQ(crossing(0.0f, 2.6f), BallEventKind::NetCrossed);
    EXPECT_EQ(crossing(4.5f, 2.6f), BallEventKind::NetCrossed);
    // The side comes before the height: at 4.62 the crossing is external, even at 1.0, where the
    // net would be in the way further in.
    EXPECT_EQ(crossing(4.62f, 2.6f), BallEventKind::ExternalCrossing);
    EXPECT_EQ(crossing(-4.62f, 1.0f), BallEventKind::ExternalCrossing);
}

TEST_P(BallSimulationTest, MeetsHandsAtTheirPlane) {
    // The ball flies at X = 0, midway between the two Far blockers, and meets both. The third
    // stands on the side from which the ball comes and must be left out.
    const BlockVolume hands[] = {{AthleteId{1}, TeamSide::Far, -0.4f, 0.42f, 2.4f, 2.9f, 0.0f},
                                 {AthleteId{2}, TeamSide::Far, 0.4f, 0.42f, 2.4f, 2.9f, 0.0f},
                                 {AthleteId{3}, TeamSide::Near, 0.0f, 0.42f, 2.4f, 2.9f, 0.0f}};
    Ball.SetBlockVolumes(hands);
    const Vec3 start{0.0f, 2.7f, -0.6f};
    const Vec3 v0{0.0f, 0.0f, 20.0f};

    for (const float depth : {0.0f, 0.2f}) {
        SCOPED_TRACE(depth);
        Ball.BlockPlaneDepth = depth;
        Launch(start, v0);
        const auto block = Fly();
        ASSERT_TRUE(block);
        EXPECT_EQ(block->Kind, BallEventKind::BlockContact);
        // The hands' plane moves towards the Near side, to Z = -0.2 for a depth of 0.2, so the
        // ball is met before the net.
        EXPECT_NEAR(block->Position.Z, -depth, 1e-3f);
        ASSERT_EQ(block->Blockers.size(), 2u) << "those of the side to which the ball flies, in their order";
        EXPECT_EQ(block->Blockers[0].Blocker, AthleteId{1});

        Ball.BlockingAllowed = false;
        Launch(start, v0);
        EXPECT_EQ(Fly().value().Kind, BallEventKind::NetCrossed);
        // Needed again for the next depth and for the flights after the loop.
        Ball.BlockingAllowed = true;
    }

    // A ball that comes off these very hands.
    Launch(start, v0, ContactKind::Block, TeamSide::Far);
    EXPECT_EQ(Fly().value().Kind, BallEventKind::BlockContact);
    // The same launch as before, but a ball sent off by Far's own block now goes through Far's
    // hands.
    Ball.OwnBlockPassesHands = true;
    Launch(start, v0, ContactKind::Block, TeamSide::Far);
    const auto passed = Fly();
    EXPECT_EQ(passed.value().Kind, BallEventKind::NetCrossed);
    EXPECT_TRUE(passed->Blockers.empty());
}

TEST_P(BallSimulationTest, ReachesThePlannedContactEvenLate) {
    const auto plan = [&](float time, std::int32_t segment) {
        auto contact = std::make_shared<PlannedContact>();
        contact->SimTime = time;
        contact->SegmentId = segment;
        Ball.PlannedContact = contact;
    };
    Launch({0.0f, 3.0f, 5.0f}, {0.0f, 4.0f, 0.0f});
    // The segment ties the contact to this flight, so it must be read after the launch.
    plan(0.5f, Ball.CurrentSegmentId());
    const auto reached = Fly();
    ASSERT_TRUE(reached);
    EXPECT_EQ(reached->Kind, BallEventKind::PlannedContactReached);
    EXPECT_FLOAT_EQ(reached->SimTime, 0.5f);
    EXPECT_EQ(reached->Contact, Ball.PlannedContact);

    // Overdue, it comes before the floor; planned for another flight, it does not come at all.
    Launch({0.0f, 0.1f, 5.0f}, {0.0f, -1.0f, 0.0f});
    EXPECT_FALSE(Ball.PlannedContact);
    // Due 0.1 s before the step begins. At 0.1 the ball is also lower than its radius of 0.105, so
    // the floor is due as well, and the planned contact wins.
    plan(-0.1f, Ball.CurrentSegmentId());
    EXPECT_EQ(Ball.Step(0.0f, Dt).value().Kind, BallEventKind::PlannedContactReached);
    plan(0.0f, Ball.CurrentSegmentId() - 1);
    EXPECT_EQ(Ball.Step(0.0f, Dt).value().Kind, BallEventKind::Floor);
}

TEST_P(BallSimulationTest, StrikesTheFirstBodyOnItsWay) {
    // The nearer body is second in the array, so the way along the path must decide and not the
    // order of the list.
    const BodyCapsule bodies[] = {{AthleteId{1}, TeamSide::Far, {0.0f, 0.2f, 4.0f}, {0.0f, 1.7f, 4.0f}, 0.2f},
                                  {AthleteId{2}, TeamSide::Far, {0.0f, 0.2f, 3.0f}, {0.0f, 1.7f, 3.0f}, 0.2f}};
    Ball.SetBodies(bodies);
    Launch({0.0f, 1.5f, 1.0f}, {0.0f, 0.0f, 25.0f});
    const auto touch = Fly();
    ASSERT_TRUE(touch);
    EXPECT_EQ(touch->Kind, BallEventKind::BodyContact);
    EXPECT_EQ(touch->Body.value().Athlete, AthleteId{2});
    // The body's radius of 0.2 and the ball's of 0.105 make 0.305. The allowance is an eighth of
    // the way covered in one step, about 0.052.
    EXPECT_NEAR(touch->Position.Z, 3.0f - 0.305f, 25.0f * Dt / 8.0f);
}

TEST_P(BallSimulationTest, IsDrawnOnItsOldPathUntilTheNewOneBegins) {
    Ball.Hold({0.0f, 1.0f, -8.0f});
    Launch({0.0f, 1.5f, -8.0f}, {0.0f, 5.0f, 5.0f});
    EXPECT_EQ(Ball.PresentationPositionAt(-0.1f), (Vec3{0.0f, 1.0f, -8.0f}));
    // Keeps hold of the old plan for the comparison at the end, since the next launch replaces it.
    const auto first = Ball.Plan();

    int launches = 0;
    const auto listening = Ball.FlightLaunched.Add([&](const auto& plan) {
        ++launches;
        // The new plan must be in place before listeners hear of it.
        EXPECT_EQ(plan, Ball.Plan());
    });
    // Takes over at 0.5 s from the point that the first flight has then reached, so at 0.4 s the
    // ball is still drawn on the first path.
    Ball.Launch(std::make_shared<BallFlightPlan>(2, first->PositionAt(0.5f), Vec3{1.0f, 2.0f, 3.0f}, 0.5f,
                                                 ContactKind::Set, Vec3::Zero, TeamSide::Near, std::nullopt, 1.0f,
                                                 Vec3::Zero, Ballistics::Gravity));
    EXPECT_EQ(launches, 1);
    EXPECT_EQ(Ball.PresentationPositionAt(0.4f), first->PositionAt(0.4f));
}

TEST(BallSimulation, RestoresItsCountersOrNothing) {
    const CourtGeometry geometry;
    BallSimulation ball(geometry);
    // Returns the message of a refusal, or an empty text if the counters were accepted. A terminal
    // ID above 0 also gives the checkpoint a last result.
    const auto restored = [&](std::int32_t event, std::int32_t segment, std::int32_t terminal) -> std::string {
        PointStartCheckpoint checkpoint;
        checkpoint.NextBallEvent = event;
        checkpoint.NextBallSegment = segment;
        checkpoint.Rules.HasLastResult = terminal > 0;
        checkpoint.Rules.LastResult.TerminalEventId = terminal;
        try {
            ball.RestoreCheckpoint(checkpoint);
        } catch (const base::ArgumentError& error) {
            return error.what();
        }
        return "";
    };
    // The next event ID must lie above the terminal one: 8 after 7 is accepted, while 7 after 7 is
    // refused below.
    EXPECT_EQ(restored(8, 5, 7), "");
    EXPECT_EQ(restored(0, 9, 0), "Invalid point checkpoint: Invalid ball counters");
    EXPECT_EQ(restored(9, 0, 0), "Invalid point checkpoint: Invalid ball counters");
    EXPECT_EQ(restored(7, 9, 7),
              "Invalid point checkpoint: Ball event counter would reuse an issued terminal event ID");
    PointStartCheckpoint captured;
    ball.CaptureCheckpoint(captured);
    // The refused checkpoints carried other counters, such as 9 for the segment. Finding 8 and 5
    // here shows that a refusal changes neither.
    EXPECT_EQ(captured.NextBallEvent, 8);
    EXPECT_EQ(captured.NextBallSegment, 5);
    // The counter holds the next ID to give out, so 5 itself comes first.
    EXPECT_EQ(ball.AllocateSegmentId(), 5);
}
