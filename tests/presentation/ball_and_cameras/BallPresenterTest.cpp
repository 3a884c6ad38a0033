/*
 * Draws the ball of a running match and checks its place, turning, size, sounds and trail. The
 * fixture joins the match to the presenters of sound, impact and ball; Frame advances the match
 * and then draws, while Sync only draws the present moment again. Tests mostly play on to a phase
 * of the rally and watch the presenter from there. The tests at the end need no match: they check
 * the rules for spin, squash and trail by themselves.
 */
#include "presentation/ball_and_cameras/ball/BallPresenter.h"

#include <gtest/gtest.h>

#include "engine/platform/Screen.h"
#include "engine/scene/Scene.h"
#include "presentation/athletes/motion/DefenseMotion.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "presentation/sound/CourtAudio.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Quaternion;
using engine::Vec3;
using gameplay::BallFlightPlan;
using gameplay::ContactKind;
using gameplay::MatchPhase;
using gameplay::TeamSide;

/// The ball of a match in an empty hall. Nobody draws the athletes.
struct DrawnBall : testing::Test {
    static constexpr float FrameSeconds = 1.0f / 60.0f;

    // Members are built in this order and the later ones need the earlier: the presenters take the
    // match, and "Ball spin" is looked up in the hall after the ball has been created there.
    Headless Window{120, 240};
    gameplay::MatchSimulation Match{TestMatch(1)};
    engine::Node& Hall = engine::Node::Create("Court");
    CourtAudio& Audio = CourtAudio::Create(Hall, Match);
    BallPresenter& Ball = BallPresenter::Create(Hall, Match, ImpactFeedback::Create(Hall, Match));
    const engine::Node& Art = *Hall.Find("Ball spin");

    // Clears the scene while the match is still alive, since members are destroyed only after this
    // block.
    ~DrawnBall() override { engine::Scene::Clear(); }

    Vec3 At() const { return Ball.Owner().Position(); }
    void Sync(bool reducedMotion = false) {
        // The lag has to be set first, because the Sync that follows draws with it.
        Ball.PresentationLag = Match.Clock().PresentationLag();
        Ball.Sync(Match.Clock().PresentationTime(), reducedMotion);
    }
    void Frame(float seconds = FrameSeconds) {
        Match.Advance(seconds);
        Sync();
    }
    // Does nothing if the match is already in this phase. There is no limit on the time it takes.
    void PlayTo(MatchPhase phase) {
        while (Match.Phase() != phase) Frame();
    }
};

TEST_F(DrawnBall, MovesAndTurnsWithoutAJumpThroughWholeRallies) {
    int loose = 0, changes = 0;
    for (int rally = 0; rally < 8; ++rally) {
        PlayTo(MatchPhase::InPlay);
        Vec3 last = At();
        Quaternion turned = Art.Rotation();
        while (Match.Phase() != MatchPhase::PreServe) {
            Frame(0.7f * FrameSeconds);
            const float speed = Ball.Loose() ? 25.0f : Match.Ball().VelocityAt(Match.Clock().SimTime()).Length();
            // A frame here lasts about 0.012 seconds, in which a ball at 25 m/s flies 0.29 m; the
            // limit is 0.5 m. Faster balls get more room in proportion. A loose ball is no longer
            // where the match has it, so its speed is simply set to 25.
            ASSERT_LT(Vec3::Distance(At(), last), 0.02f * std::max(speed, 25.0f)) << "rally " << rally;
            ASSERT_GT(At().Y, 0.09f);
            ASSERT_LT(Quaternion::Angle(turned, Art.Rotation()), 45.0f) << "rally " << rally;
            last = At();
            turned = Art.Rotation();
            loose += Ball.Loose();
        }
        // The ball changes hands in the 30 frames after the rally, and has to be done with it at
        // their end.
        for (int i = 0; i < 30; ++i) {
            changes += Ball.HandingOver();
            Frame();
        }
        EXPECT_FALSE(Ball.HandingOver());
        EXPECT_NEAR(Ball.Owner().LocalScale().X, 0.336f, 0.32f);
    }
    // Makes sure that the checks above have met loose balls at all: more than 60 frames a rally on
    // average.
    EXPECT_GT(loose, 8 * 60);
    EXPECT_GT(changes, 8 * 15);
}

TEST_F(DrawnBall, SoundsItsLandingOnceAndThenItsBounces) {
    int landings = 0, bounces = 0;
    for (int rally = 0; rally < 6; ++rally) {
        PlayTo(MatchPhase::InPlay);
        PlayTo(MatchPhase::DeadBall);
        // The count already includes what was heard when the rally ended, so a landing sounded
        // twice shows as an increase within the next six frames.
        const std::int32_t ended = Audio.PlayedCount();
        const bool hasLanded = Match.Ball().PositionAt(Match.Clock().SimTime()).Y < 0.12f;
        for (int i = 0; i < 6; ++i) Frame();
        EXPECT_TRUE(!hasLanded || Audio.PlayedCount() == ended || Audio.LastClip() == "pass")
            << "Until it hits somebody, only the landing is heard, not " << Audio.LastClip();
        landings += hasLanded;
        PlayTo(MatchPhase::PreServe);
        bounces += Audio.PlayedCount() - ended;
    }
    // Without enough balls that were already down, the check above would hold without having
    // tested anything.
    EXPECT_GT(landings, 2);
    EXPECT_GT(bounces, 2);
}

TEST_F(DrawnBall, StaysLargeEnoughToBeSeen) {
    struct Row {
        int Width;
        float PixelsPerMetre;
        float Diameter;
    };
    constexpr Row Rows[]{{120, 20.0f, 0.336f},
                         {120, 6.0f, 0.44f},
                         {120, 2.0f, 0.65f},
                         // Neither grows when the window is wide, nor jumps when it becomes so.
                         {480, 6.0f, 0.44f},
                         {239, 12.0f, 0.438f},
                         {241, 12.0f, 0.438f}};
    for (const Row& row : Rows) {
        engine::Screen::Resize(row.Width, 240);
        // The new size is taken up by a frame of the app, and the ball is drawn once before the
        // camera is placed by its position.
        Window.App.Frame();
        Frame();
        // At 90 degrees, half the picture's height is as far across as the ball is away.
        Window.Eye->FieldOfView = 90.0f;
        // With 120 pixels in half the height, 6 pixels a metre put the camera 20 m away. The Sync
        // that follows does not advance the match, so the ball stays at this distance.
        Window.Eye->Owner().SetPosition(At() - engine::Forward * (120.0f / row.PixelsPerMetre));
        Sync();
        EXPECT_NEAR(Ball.Owner().LocalScale().X, row.Diameter, 1e-3f) << row.Width << ", " << row.PixelsPerMetre;
    }
    // Without a main camera there is nothing to measure pixels by, and the ball has its plain
    // size.
    Window.Eye->IsMain = false;
    Sync();
    EXPECT_NEAR(Ball.Owner().LocalScale().X, 0.336f, 1e-3f);
}

TEST_F(DrawnBall, LeavesABlockFromTheBlockersHands) {
    const float now = Match.Clock().SimTime();
    // The flight starts in the plane of the net, at z = 0, while the blocker's hands are in front
    // of it. The bridge is what the drawing adds to close that gap.
    Match.Ball().Launch(std::make_shared<BallFlightPlan>(99, Vec3{0.0f, 2.6f, 0.0f}, Vec3{0.0f, 1.0f, -5.0f}, now,
                                                         ContactKind::Block, Vec3{}, TeamSide::Far, std::nullopt, 1.0f,
                                                         Vec3{}, 9.81f));
    const float hands = DefenseMotion::BlockPlaneZ(TeamSide::Far, Match.Tuning());
    EXPECT_NEAR(BallPresenter::BlockReboundBridge(Match, now).Z, hands, 1e-5f);
    EXPECT_EQ(BallPresenter::BlockReboundBridge(Match, now - 0.01f), Vec3{});
    // The shift fades evenly over 0.05 seconds, so half of it is left after 0.025. Before the
    // launch and from the end on there is none.
    EXPECT_NEAR(BallPresenter::BlockReboundBridge(Match, now + 0.025f).Z, 0.5f * hands, 1e-4f);
    EXPECT_EQ(BallPresenter::BlockReboundBridge(Match, now + 0.05f), Vec3{});
}

TEST_F(DrawnBall, HoldsStillUnderReducedMotion) {
    PlayTo(MatchPhase::DeadBall);
    while (Match.Phase() == MatchPhase::DeadBall) {
        Match.Advance(FrameSeconds);
        // Everything up to the end of the rally was drawn with full motion. From here on neither a
        // squash nor a trail may be left over from it.
        Sync(true);
        EXPECT_EQ(Ball.Squashed(), 0.0f);
    }
    EXPECT_FALSE(Ball.HandingOver());
    EXPECT_EQ(Ball.Owner().GetBelow<engine::TrailRenderer>()->PointCount(), 0);
}

TEST_F(DrawnBall, LetsGoOfTheMatchWithItsHall) {
    Frame();
    // The ball is gone after this, so the match is advanced directly and not through Frame.
    // Playing on makes it send its events to whoever still listens, which would reach a presenter
    // that had kept its subscription.
    Hall.Destroy();
    Window.App.Frame();
    while (Match.Phase() != MatchPhase::DeadBall) Match.Advance(FrameSeconds);
    EXPECT_EQ(engine::Scene::Find("Ball"), nullptr);
}

TEST(BallSpin, DependsOnTheTouch) {
    struct Row {
        const char* What;
        ContactKind Kind;
        float Height;
        float Quality;
        float Rate;
    };
    // The two serves have the same kind and quality and differ by 0.1 m in height, which decides
    // between a jump serve and a float. The float wavers: 40 * sin(4.5) is about -39.1 at this
    // moment.
    const Row rows[] = {
        {"jump serve", ContactKind::Serve, 2.9f, 1.0f, 1100.0f},
        {"float serve", ContactKind::Serve, 2.8f, 1.0f, 40.0f * std::sin(4.5f)},
        {"clean set", ContactKind::Set, 2.0f, 1.0f, 0.0f},
        {"poor set", ContactKind::EmergencySet, 2.0f, -1.0f, 515.662f},
        {"spike", ContactKind::Attack, 3.0f, 1.0f, 1500.0f},
        {"tip", ContactKind::Tip, 3.0f, 1.0f, 0.0f},
        {"block", ContactKind::Block, 2.6f, 1.0f, 700.0f},
        {"dig", ContactKind::Dig, 0.5f, 1.0f, -200.0f},
    };
    for (const Row& row : rows) {
        const Vec3 velocity{0.0f, 2.0f, 10.0f};
        const BallFlightPlan plan(1, {0.0f, row.Height, 0.0f}, velocity, 0.0f, row.Kind, {}, TeamSide::Near,
                                  std::nullopt, row.Quality, {}, 9.81f);
        const BallSpin::Turn turn = BallSpin::Of(plan, velocity, 0.5f);
        EXPECT_NEAR(turn.Rate, row.Rate, 0.01f) << row.What;
        // The axis is the same for all touches, so backspin, as in the dig, shows as a negative
        // rate and not as a turned axis.
        EXPECT_GT(turn.Axis.X, 0.5f) << row.What << " turns forward, about the axis to its right";
    }
}

TEST(BallSquash, FlattensAndSpringsBack) {
    BallSquash squash;
    EXPECT_EQ(squash.At(0.0f), 0.0f);
    // Struck at second 3 with a strength of 0.2. The speed of 7 leaves only its direction in the
    // normal.
    squash.Strike({0.0f, 0.0f, -7.0f}, 0.2f, 3.0f);
    EXPECT_EQ(squash.Normal(), -engine::Forward);
    EXPECT_EQ(squash.At(2.99f), 0.0f);
    EXPECT_FLOAT_EQ(squash.At(3.0f), 0.2f);
    // Below zero the ball is stretched instead of flattened: it swings past its round shape before
    // it comes to rest.
    EXPECT_LT(squash.At(3.05f), 0.0f);
    EXPECT_EQ(squash.At(3.15f), 0.0f);
}

TEST(BallTrail, TellsHowSpecialAFlightIs) {
    BallTrail::Flight flight;
    flight.Ink = {0.2f, 0.4f, 0.6f, 1.0f};
    flight.Speed = 24.0f;
    flight.Size = 2.0f;
    const BallTrail::Look plain = BallTrail::LookOf(flight);
    EXPECT_FLOAT_EQ(plain.Seconds, 0.3f);
    // The width grows with the size: 2 * 0.17 = 0.34.
    EXPECT_FLOAT_EQ(plain.StartWidth, 0.34f);
    EXPECT_EQ(plain.Start, flight.Ink.WithAlpha(0.75f));
    EXPECT_EQ(plain.End, flight.Ink.WithAlpha(0.0f));

    const engine::Color gold{1.0f, 0.84f, 0.36f, 1.0f};
    // The staged streak brings its own color and a duration of 0.9, but leaves the width at the
    // start as it was.
    flight.Staged = BallStaging::Streak{gold, 0.1f, 0.9f};
    const BallTrail::Look staged = BallTrail::LookOf(flight);
    EXPECT_FLOAT_EQ(staged.Seconds, 0.9f);
    EXPECT_FLOAT_EQ(staged.StartWidth, 0.34f);
    EXPECT_EQ(staged.End, gold.WithAlpha(0.0f));

    // The streak is still set here, so the tier has to win over its gold.
    flight.Tier = 3;
    const BallTrail::Look fire = BallTrail::LookOf(flight);
    EXPECT_FLOAT_EQ(fire.StartWidth, 2.0f * 0.49f);
    EXPECT_EQ(fire.Start, (engine::Color{1.0f, 0.42f, 0.08f, 0.95f})) << "Fire stays fire.";
}

} // namespace
} // namespace presentation
