/*
 * Sends the ball into the net, the tape, a block or a body and checks what carries over to the
 * flight that follows. Each test makes a touch to start a flight, sets up whatever belongs to that
 * flight, and then hands the match a ball event. The deflection gives the ball a new segment id,
 * so everything tied to the old id, such as a tap, a left ball or a started action, has to be
 * moved along or let go.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gameplay/simulation/Labels.h"
#include "tests/gameplay/simulation/RallyScene.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<RallyScene>;
using enum TeamSide;

// Below the top of the net and slightly on the near side, whose half has negative Z; the velocity
// below drives the ball on towards the far side.
constexpr Vec3 NetPoint{0.0f, 2.0f, -0.1f};
constexpr Vec3 IntoNet{0.0f, -1.0f, 12.0f};

TEST(Deflection, ABallOffTheNetIsAnnouncedWithItsOutlook) {
    RallyScene serve;
    serve.Touch(Near, ContactKind::Serve, {0.0f, 2.4f, -9.0f}, {0.0f, 0.1f, 6.0f});
    serve.Meet(BallEventKind::NetBody, NetPoint, IntoNet);
    // The order matters: the bare contact is announced first, then what it means for the rally.
    EXPECT_THAT(serve.Cues(), testing::ElementsAre("NET", "NET · SERVE INTO NET"));
    EXPECT_FALSE(serve.Match.Ball().PlannedContact);

    RallyScene attack;
    for (const ContactKind kind : {ContactKind::Dig, ContactKind::Set, ContactKind::Attack}) attack.Touch(Near, kind);
    attack.Meet(BallEventKind::NetBody, NetPoint, IntoNet);
    EXPECT_EQ(attack.Cues().back(), "NET · NO HITS LEFT");
    // Dig, set and attack make three. If the net counted there would be four, and without the full
    // three the outlook would be a different one.
    EXPECT_EQ(attack.Match.Ledger().HitsUsed(), 3) << "the net is no touch";
}

// The decision to leave a ball is stored with a segment id. It has to be moved to the new segment
// when the tape changes the flight, or the side would be taken to want the ball again.
TEST(Deflection, WhoeverLetABallGoLetsItGoOffTheNetToo) {
    RallyScene rally;
    rally.Touch(Near, ContactKind::Dig);
    const std::int32_t segment = rally.Match.Ball().CurrentSegmentId();
    auto& planning = Probe::Planning(rally.Match);
    planning.UntouchedSegment = planning.LeftSegment = segment;
    planning.LeftBy = Near;
    rally.Meet(BallEventKind::Tape, {0.0f, 2.43f, 0.0f});
    EXPECT_NE(rally.Match.Ball().CurrentSegmentId(), segment);
    EXPECT_TRUE(rally.Match.LeftTheBall(Near));
}

// The receiver's movement runs on to its end, but its segment becomes -1, so it can no longer be
// matched to the ball.
TEST(Deflection, ActionsForTheOldFlightNoLongerTouchTheBall) {
    MatchConfig config;
    config.Tuning.NetEndsUnstruckActions = true;
    RallyScene rally(config);
    rally.Touch(Far, ContactKind::Serve);
    Athlete& receiver = rally.At(Near, 6);
    ASSERT_TRUE(receiver.TryStartAction(AthleteActionKind::Receive, rally.Match.Ball().CurrentSegmentId()));
    rally.Meet(BallEventKind::Tape, {0.0f, 2.43f, 0.0f});
    EXPECT_EQ(receiver.Action().Kind(), AthleteActionKind::Receive);
    EXPECT_EQ(receiver.Action().SegmentId, -1);
}

TEST(Deflection, ATapStaysWithTheBall) {
    const struct {
        // Carried is what the first three lead to: the tap must stay with its ball, and the ball
        // must not come off a block that calls for a new tap. The first row needs a new tap after
        // a block but hits the tape, so its tap is kept.
        bool StaysWithBall, BlockNeedsNewTap, OffABlock, Carried;
    } cases[] = {
        {true, true, false, true}, {true, false, true, true}, {true, true, true, false}, {false, false, false, false}};
    for (const auto& row : cases) {
        MatchConfig config = RallyScene::Played();
        config.Tuning.UserDigsNeedTap = true;
        config.Tuning.UserTapStaysWithBall = row.StaysWithBall;
        config.Tuning.UserBlockTouchNeedsNewTap = row.BlockNeedsNewTap;
        RallyScene rally(config);
        rally.Touch(Far, ContactKind::Attack, {0.0f, 2.8f, 1.0f}, {0.0f, 0.1f, -7.0f});
        const auto prompt = Probe::Open(rally.Match, PromptKind::Reception, Near);
        prompt->Answered = true;
        prompt->ReceiveQuality = 0.8f;

        BallEvent event = rally.Event(row.OffABlock ? BallEventKind::BlockContact : BallEventKind::Tape,
                                      {0.0f, 2.5f, 0.0f}, {0.0f, -2.0f, -12.0f});
        event.Blockers = {{.Blocker = rally.At(Near, 3).Id(), .Team = Near, .HalfWidth = 0.4f, .Top = 2.8f}};
        Probe::Handle(rally.Match, event);
        const auto& tap = Probe::Reception(rally.Match).CarriedTap;
        ASSERT_EQ(tap.has_value(), row.Carried);
        if (!tap) continue;
        EXPECT_EQ(tap->Quality, 0.8f);
        // The tap has to name the new flight; with the old id it would not be found for the next
        // reception.
        EXPECT_EQ(tap->SegmentId, rally.Match.Ball().CurrentSegmentId());
    }
}

// Plays the whole collision in its constructor, so a test just builds one and reads the outcome.
// Body and Quality are references set up before the constructor's body runs, which is why the body
// can use them although they are declared below it. Quality shows the coordinator's value after
// the event.
struct Struck : RallyScene {
    /// The far side's spike strikes the near side's middle back player at that height.
    Struck(const MatchConfig& config, float height, float flightSeconds) : RallyScene(config) {
        Touch(Far, ContactKind::Attack, {0.0f, 2.8f, 1.0f}, {0.0f, 0.1f, -7.0f});
        const Vec3 feet = Body.Position();
        BallEvent event = Event(BallEventKind::BodyContact, feet.WithY(height), {0.0f, -4.0f, -18.0f});
        // Dates the event later than the touch without running the clock; this is the time the
        // player had to react.
        event.SimTime = Match.Clock().SimTime() + flightSeconds;
        event.Body = BodyCapsule{Body.Id(), Near, feet, feet.WithY(1.7f), 0.2f};
        Probe::Handle(Match, event);
    }
    Athlete& Body = At(Near, 6);
    const float& Quality = Match.Team(Near).Coordinator().PassQuality;
};

TEST(Deflection, ABallAtTheArmsCanBeDugByReflex) {
    MatchConfig config;
    config.Tuning.ReflexBodyDig = true;
    // With the skill share at zero, the base alone gives the quality, exactly 0.3 whoever is hit.
    config.Tuning.ReflexBodyDigBase = 0.3f;
    config.Tuning.ReflexBodyDigSkill = 0.0f;
    const Struck dug(config, 0.8f, 0.4f);
    EXPECT_EQ(dug.Cues().front(), "REFLEX DIG");
    EXPECT_EQ(dug.Quality, 0.3f);
    EXPECT_EQ(dug.LastKind(), ContactKind::Dig);
    EXPECT_EQ(Struck(config, 0.8f, 0.1f).Quality, 0.1f) << "too soon to react";
    EXPECT_THAT(Struck(config, 1.4f, 0.4f).Cues(), testing::Not(testing::Contains("REFLEX DIG"))) << "too high";

    // The near side now belongs to a user whose digs need a tap, and none was given, so the reflex
    // may not step in for him.
    config.UserTeamAutopilot = false;
    config.Tuning.UserDigsNeedTap = true;
    EXPECT_THAT(Struck(config, 0.8f, 0.4f).Cues(), testing::Not(testing::Contains("REFLEX DIG"))) << "nobody tapped";
}

// Needs the setting, a ball at head height and enough speed. The ball comes at the length of (0,
// -4, -18), about 18.4, so it knocks down by default but not once the limit is raised to 20.
TEST(Deflection, AHardBallAtTheHeadKnocksDown) {
    MatchConfig config;
    EXPECT_FALSE(Struck(config, 1.6f, 0.4f).Body.IsKnockedDown());
    config.Tuning.KnockDowns = true;
    EXPECT_TRUE(Struck(config, 1.6f, 0.4f).Body.IsKnockedDown());
    EXPECT_FALSE(Struck(config, 1.2f, 0.4f).Body.IsKnockedDown());
    config.Tuning.KnockDownSpeed = 20.0f;
    EXPECT_FALSE(Struck(config, 1.6f, 0.4f).Body.IsKnockedDown());
}

} // namespace
} // namespace gameplay
