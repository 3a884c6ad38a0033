/*
 * Plays a seeded match with a drawn ball and checks how the staging dresses it: the kind of each
 * touch, the streak behind a flight, the rings and the dust of a landing. The fixture is itself a
 * listener that subscribes after the staging, so on each contact it can compare the kind already
 * chosen with the speed in the record. Streaks and rings are read after a frame, when match, drawn
 * ball and window have moved on in that order.
 */
#include "presentation/ball_and_cameras/ball/BallStaging.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/scene/Scene.h"
#include "presentation/ball_and_cameras/ball/BallPresenter.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using Touch = BallStaging::Touch;
using gameplay::ContactKind;
using gameplay::MatchPhase;
using gameplay::RallyEndReason;

/// A match with its drawn ball, which notes how each touch was staged.
struct StagedBall : testing::Test, gameplay::IMatchEventSink {
    Headless Window;
    // Members are constructed in the order they are declared, so Match and Hall must stay above
    // Ball, and Ball above Staging.
    gameplay::MatchSimulation Match{TestMatch(1)};
    engine::Node& Hall = engine::Node::Create("Court");
    BallPresenter& Ball = BallPresenter::Create(Hall, Match, ImpactFeedback::Create(Hall, Match));
    BallStaging& Staging = BallStaging::Create(Hall, Match, Ball);
    /// Hears each event after the staging.
    base::Subscription Listening = Match.Events().AddListener(*this);
    std::map<Touch, int> Staged;
    int Landings = 0;

    // The body runs before the members go, so the scene is cleared while Match and Window still
    // live.
    ~StagedBall() override { engine::Scene::Clear(); }

    void Publish(const gameplay::MatchEventPtr& event) override {
        if (const auto* touch = gameplay::As<gameplay::ContactResolvedEvent>(event)) {
            const gameplay::ContactRecord& record = touch->Record;
            const float speed = record.OutgoingVelocity.Length();
            const Touch kind = Staging.FlightKind();
            ++Staged[kind];
            // Holds both ways: a serve at 16.9 must not be staged as Serve, and no other contact
            // may be.
            EXPECT_EQ(kind == Touch::Serve, record.Kind == ContactKind::Serve && speed >= 17.0f);
            EXPECT_EQ(kind == Touch::Spike, record.Kind == ContactKind::Attack && speed >= 14.0f);
            EXPECT_FALSE(Staging.Trail(Match.Ball().CurrentSegmentId())) << "the ball is still in the hands";
        } else if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event)) {
            const RallyEndReason reason = ended->Result.Reason;
            const bool struck = reason == RallyEndReason::AttackKill || reason == RallyEndReason::Ace;
            if (struck) ++Landings;
            // Ends other than a kill or an ace pass with any amount of dust.
            EXPECT_TRUE(!struck || Staging.DustInTheAir() >= 24);
        }
    }
    void Frame() {
        Match.Advance(1.0f / 60.0f);
        Ball.Sync(Match.Clock().PresentationTime(), false);
        Window.App.Frame();
    }
};

TEST_F(StagedBall, DressesHardStrikesSavesAndKills) {
    int rings = 0, streaks = 0;
    for (int frame = 0; frame < 60 * 240 && Match.Phase() != MatchPhase::MatchOver; ++frame) {
        Frame();
        rings = std::max(rings, Staging.RingsShown());
        const auto trail = Staging.Trail(Match.Ball().CurrentSegmentId());
        // Counts frames with a streak, not flights, so the 60 asked for below is one second in
        // all.
        streaks += trail.has_value();
        if (!trail) continue;
        const float flown = engine::Vec3::Distance(Ball.Owner().Position(), Match.Ball().Plan()->StartPosition());
        EXPECT_GT(flown, 0.7f);
    }
    // A kind that was never staged counts as 0 here, because the map adds it on the first look.
    EXPECT_GT(Staged[Touch::Serve] + Staged[Touch::Spike], 5);
    EXPECT_GT(Staged[Touch::Save], 0);
    EXPECT_GT(Landings, 0);
    EXPECT_GT(streaks, 60);
    EXPECT_GE(rings, 2);
}

TEST_F(StagedBall, GildsAPerfectPassButNoSave) {
    while (Match.Phase() != MatchPhase::InPlay) Frame();
    gameplay::ContactRecord pass;
    pass.Position = Match.Ball().PositionAt(Match.Clock().SimTime());
    Staging.PerfectPass(pass);
    EXPECT_EQ(Staging.FlightKind(), Touch::Pass);
    while (!Staging.Trail(Match.Ball().CurrentSegmentId())) Frame();
    EXPECT_EQ(Staging.Trail(Match.Ball().CurrentSegmentId())->Ink, BallStaging::Gold);

    while (Staging.FlightKind() != Touch::Save) Frame();
    // The same call that made the flight a Pass above must leave the kind of a save alone.
    Staging.PerfectPass(pass);
    EXPECT_EQ(Staging.FlightKind(), Touch::Save);
}

} // namespace
} // namespace presentation
