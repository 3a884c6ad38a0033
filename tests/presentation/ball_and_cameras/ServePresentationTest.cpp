/*
 * Follows the ball as it is drawn during a serve: held in the hand, tossed, and handed over to the
 * planned flight at the strike. The tests step a simulated match frame by frame and ask for the
 * drawn ball each time, because the presentation remembers things about a match between calls.
 * Most of them compare neighbouring frames, so a jump shows up as too long a step. Some use the
 * match alone, others a court with simple or modelled athletes.
 */
#include "presentation/body/ServePresentation.h"

#include <gtest/gtest.h>

#include "tests/presentation/athletes/TestCourt.h"

namespace presentation {
namespace {

using engine::Vec3;
using gameplay::MatchSimulation;
using Kind = gameplay::AthleteActionKind;

constexpr float FrameSeconds = 1.0f / 60.0f;
/// The seed of a match with serves of both kinds.
constexpr std::uint64_t JumpServes = 7;

// Looks up the server anew on each call, because the serve passes on as rallies end. The reference
// points into the match.
const gameplay::Athlete& Server(const MatchSimulation& match) {
    const gameplay::TeamState& team = match.Team(match.Rules().ServingTeam());
    return team.Get(team.Lineup().ServerId());
}

// Asks for the ball at the time being shown, which trails the simulation by the lag. Some loops
// drop the result and call this only so that the presentation sees the frame.
Vec3 DrawnBall(const MatchSimulation& match) {
    return ServePresentation::BallPosition(match, match.Clock().PresentationTime(), match.Clock().PresentationLag());
}

/// Plays on to the first frame of a serve of that kind.
void PlayToServe(MatchSimulation& match, Kind kind) {
    // At least one frame is played, even if the match already stands at such a serve. A failed
    // assertion leaves only this helper, not the test that called it.
    do {
        match.Advance(FrameSeconds);
        DrawnBall(match);
        ASSERT_FALSE(match.Rules().IsMatchOver());
    } while (!ServePresentation::IsHolding(match) || Server(match).Action().Kind() != kind);
}

TEST(ServePresentation, TossesTheBallFromTheHandToTheStrikeWithoutAJump) {
    for (const Kind kind : {Kind::Serve, Kind::JumpServe}) {
        MatchSimulation match(TestMatch(JumpServes));
        PlayToServe(match, kind);
        Vec3 last = DrawnBall(match);
        float top = 0.0f;
        // A flight can be planned before its start has come on screen, so the loop goes on until
        // the shown time reaches it. The plan is read only once the ball is in flight.
        while (!match.Ball().InFlight() || match.Clock().PresentationTime() < match.Ball().Plan()->StartSimTime()) {
            // Half frames make the check finer: 0.13 units in 1/120 of a second is a little under
            // 16 units a second.
            match.Advance(0.5f * FrameSeconds);
            const Vec3 ball = DrawnBall(match);
            EXPECT_LT(Vec3::Distance(ball, last), 0.13f) << "at " << Server(match).Action().Elapsed << " s";
            top = std::max(top, ball.Y);
            last = ball;
        }
        const gameplay::BallFlightPlan& flight = *match.Ball().Plan();
        EXPECT_GT(top, flight.StartPosition().Y + 0.2f) << "It comes down onto the hand.";
        // Exact equality: from the strike on, the drawn ball is the planned flight itself, with
        // nothing blended in.
        EXPECT_EQ(last, flight.PositionAt(match.Clock().PresentationTime()));
    }
}

TEST(ServePresentation, AJumpServerHasTheBallInFrontOfHimUntilTheToss) {
    for (const bool modelled : {false, true}) {
        TestCourt court(JumpServes, modelled);
        const MatchSimulation& match = *court.Match;
        Vec3 last;
        float tossing = 0.0f;
        // Only frames of a held jump serve add to the time, so about 18 of them are checked
        // however long the match takes to get there.
        while (tossing < 0.3f) {
            court.Frame(FrameSeconds);
            ASSERT_FALSE(match.Rules().IsMatchOver());
            const Vec3 ball = DrawnBall(match);
            if (ServePresentation::IsHolding(match) && Server(match).Action().Kind() == Kind::JumpServe) {
                const AthletePresenter& server = court.Of(Server(match).Id(), Server(match).Side());
                // Measured in the server's own space, where Z points forward, so it holds for both
                // ends of the court.
                EXPECT_GT(RigOf(server).ToLocal(ball).Z, 0.2f) << tossing << (modelled ? " modelled" : "");
                // It changes hands while the modelled server already starts to run.
                EXPECT_LT(Vec3::Distance(ball, last), modelled ? 0.2f : 0.13f) << tossing;
                tossing += FrameSeconds;
            }
            last = ball;
        }
    }
}

TEST(ServePresentation, AJumpServersBallLeavesTheHandWithoutAHop) {
    // The moment within the action at which the ball leaves the hand: the strike less the time the
    // toss is in the air.
    const float release =
        gameplay::AthleteActionProfiles::Get(Kind::JumpServe).Contact - ServePresentation::JumpTossFlight;
    for (const bool modelled : {false, true}) {
        TestCourt court(JumpServes, modelled);
        const MatchSimulation& match = *court.Match;
        int tosses = 0;
        float before = 0.0f;
        for (Vec3 last; tosses < 3;) {
            court.Frame(FrameSeconds);
            ASSERT_FALSE(match.Rules().IsMatchOver());
            const Vec3 ball = DrawnBall(match);
            const gameplay::AthleteAction& action = Server(match).Action();
            const bool isTossing = ServePresentation::IsHolding(match) && action.Kind() == Kind::JumpServe;
            // The lag is taken off to get the time being shown. Outside a jump serve the value is
            // 0, which sets before back, so the next serve can cross the release again and be
            // counted.
            const float elapsed = isTossing ? action.Elapsed - match.Clock().PresentationLag() : 0.0f;
            if (before < release && elapsed >= release) {
                // Only the horizontal step is limited, because going up is what a toss does.
                EXPECT_LT(Vec3::HorizontalDistance(ball, last), 0.05f) << (modelled ? "modelled" : "simple");
                ++tosses;
            }
            before = elapsed;
            last = ball;
        }
    }
}

TEST(ServePresentation, RestsOnTheHandThatIsDrawn) {
    MatchSimulation match(TestMatch());
    match.Advance(FrameSeconds);
    ASSERT_TRUE(ServePresentation::IsHolding(match));
    // With a hand bound at a height of 1.1 the ball is drawn 0.16 above it, at 1.26, and straight
    // over it.
    ServePresentation::Bind(match, {1.0f, 1.1f, -9.5f}, {});
    EXPECT_EQ(DrawnBall(match), (Vec3{1.0f, 1.1f + 0.16f, -9.5f}));
    ServePresentation::Forget(match);
    EXPECT_LT(Vec3::Distance(DrawnBall(match), Server(match).Position()), 2.0f) << "Or on the one he should have.";

    // Holding the ball at another place ends the serve's hold, and the ball is then drawn just
    // where the match has it.
    match.Ball().Hold({0.0f, 1.2f, 0.0f});
    EXPECT_FALSE(ServePresentation::IsHolding(match));
    EXPECT_EQ(DrawnBall(match), (Vec3{0.0f, 1.2f, 0.0f}));
}

// Two matches from the same seed run alike, but one is not drawn while its toss begins. Its ball
// must start from where it was last seen and catch up by the strike, not leap to the right place.
TEST(ServePresentation, CatchesUpWithATossThatBeganUnseen) {
    MatchSimulation seen(TestMatch(JumpServes)), unseen(TestMatch(JumpServes));
    PlayToServe(seen, Kind::JumpServe);
    // Stops a tick short of the serve, so the last ball drawn here is the one still waiting for
    // it.
    while (unseen.Clock().Tick() < seen.Clock().Tick() - 1) {
        unseen.Advance(FrameSeconds);
        DrawnBall(unseen);
    }
    const gameplay::AthleteActionProfile& jump = gameplay::AthleteActionProfiles::Get(Kind::JumpServe);
    const float release = jump.Contact - ServePresentation::JumpTossFlight;
    const Vec3 waiting = DrawnBall(unseen);
    unseen.Advance(FrameSeconds);
    while (Server(seen).Action().Elapsed - seen.Clock().PresentationLag() < release) {
        seen.Advance(FrameSeconds);
        unseen.Advance(FrameSeconds);
        DrawnBall(seen);
    }
    // Measuring also draws both balls. The first call is the first time the second match is looked
    // at since its toss began.
    const auto apart = [&] { return Vec3::Distance(DrawnBall(seen), DrawnBall(unseen)); };
    EXPECT_GT(apart(), 0.03f);
    // The late ball is still nearer to the place where it waited, so it trails the other one and
    // does not run ahead.
    EXPECT_LT(Vec3::Distance(DrawnBall(unseen), waiting), Vec3::Distance(DrawnBall(seen), waiting));
    while (ServePresentation::IsHolding(seen)) {
        seen.Advance(FrameSeconds);
        unseen.Advance(FrameSeconds);
        DrawnBall(seen);
        DrawnBall(unseen);
    }
    EXPECT_LT(apart(), 0.001f) << "The strike is the same.";
}

} // namespace
} // namespace presentation
