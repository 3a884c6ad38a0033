/*
 * Checks what becomes of the second touch: a set to the chosen hitter, a tip over the net, or a
 * mere save when the ball was pancaked. A Setting plays a serve and a reception, then prepares the
 * setter's contact, its event and an open choice. The test fills in the chosen play and calls
 * Resolve, which runs the set directly without stepping the match. The last test plays a whole
 * match instead and listens to its events.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/gameplay/simulation/RallyScene.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<RallyScene>;
using enum TeamSide;

/// The near side has received, and whoever stands at that position is about to set.
struct Setting : RallyScene {
    // The two touches come first, because the contact, the event and the prompt all take the id of
    // the segment then in flight. The reception flies to `ball`, where the setter meets it.
    explicit Setting(int position = 2, const MatchConfig& config = MatchConfig(), Vec3 ball = {1.0f, 2.4f, -1.0f})
        : RallyScene(config), Setter(At(Near, position)) {
        Touch(Far, ContactKind::Serve);
        Touch(Near, ContactKind::Receive, {0.0f, 0.9f, -6.0f}, ball);
        Planned = Contact(Setter, ContactKind::Set, ball);
        Hit = Event(BallEventKind::PlannedContactReached, ball);
        Choice = Probe::Open(Match, PromptKind::SetChoice, Near);
        Team().PassQuality = 0.8f;
    }
    TeamCoordinator& Team() { return Match.Team(Near).Coordinator(); }
    void Resolve() { Probe::Set(Match, Planned, Hit); }
    // Builds a play without a flight time; a test that needs one sets it afterwards.
    PlayOption SetTo(int position, PlayTemplateKind kind = PlayTemplateKind::HighLeft) {
        return {.OptionId = 1, .Template = kind, .Hitter = At(Near, position).Id()};
    }

    Athlete& Setter;
    PlannedContact Planned;
    BallEvent Hit;
    std::shared_ptr<Prompt> Choice;
};

TEST(SecondContact, GoesWhereItWasChosenToGo) {
    Setting set;
    set.Team().ChosenPlay = set.SetTo(4);
    // Marks the prompt as answered by hand, as no command is sent. ChosenPlay alone would not show
    // that the user chose.
    set.Choice->Answered = true;
    set.Resolve();
    EXPECT_EQ(set.LastKind(), ContactKind::Set);
    const BallFlightPlan& flight = *set.Match.Ball().Plan();
    const float high = set.Match.Tuning().HighSetFlightTime;
    // Compares where the ball is after the tuned flight time with the outside lane, which has
    // negative x on the near side's left.
    EXPECT_NEAR(flight.PositionAt(flight.StartSimTime() + high).X, -set.Match.Tuning().LaneOutsideU, 0.8f);
    EXPECT_EQ(set.Match.Events().OfType<PromptClosedEvent>().front()->Outcome, PromptOutcome::Answered);
}

TEST(SecondContact, MeetsAHitterWhoHasJumpedAlready) {
    for (const float early : {0.1f, 0.2f}) {
        Setting set;
        Athlete& hitter = set.At(Near, 4);
        // Only the hitter is stepped until he leaves the ground. The match's clock stands still,
        // so the set is still resolved at its own time.
        ASSERT_TRUE(hitter.TryStartJumpAction(AthleteActionKind::Spike, -1, 0.6f, std::nullopt, true));
        while (!hitter.IsAirborne()) hitter.Step(1.0f / 60.0f, set.Match.Geometry());
        // The relative time is negative before the contact, hence the sign.
        const float toContact = -hitter.Action().RelativeContactTime();

        PlayOption play = set.SetTo(4, PlayTemplateKind::FastLeft);
        // The planned flight would bring the ball `early` seconds after the hitter's best moment.
        play.Flight = toContact + early;
        set.Team().ChosenPlay = play;
        set.Resolve();
        const BallFlightPlan& flight = *set.Match.Ball().Plan();
        // A gap of 0.1 s is closed by a quicker set, so the ball is at hand height when his
        // contact is due. At 0.2 s the set keeps its planned flight and is measured at the end of
        // it.
        const Vec3 meeting = flight.PositionAfter(early < 0.12f ? toContact : *play.Flight);
        const float reach = hitter.Attributes().AttackReach();
        const Vec3 hand = PlayPlanner::ContactPoint(play, set.Match.Tuning(), Near, reach);
        EXPECT_NEAR(meeting.Y, hand.Y, 0.05f) << "the hitter jumped " << early << " s early";
    }
}

TEST(SecondContact, OnlyAFrontRowSetterNearTheNetTipsTheBallOver) {
    const struct {
        int Position;
        Vec3 Ball;
        bool Tips;
    } cases[] = {{2, {1.0f, 2.4f, -1.0f}, true},
                 {1, {1.0f, 2.4f, -1.0f}, false},
                 {2, {1.0f, 2.4f, -2.6f}, false},
                 {2, {1.0f, 1.7f, -1.0f}, false}};
    for (const auto& [position, ball, tips] : cases) {
        Setting set(position, MatchConfig(), ball);
        set.Team().ChosenPlay = set.SetTo(4);
        // A play is chosen as well, so a refused tip becomes a normal set. Each row after the
        // first changes one condition: a back row position, 2.6 m from the net, or a ball at only
        // 1.7 m.
        set.Choice->SetterTip = std::make_shared<CommitSetterTipCommand>(Near, set.Choice->Id, 1.0f, 3.0f, 0.0);
        set.Resolve();
        EXPECT_EQ(set.LastKind(), tips ? ContactKind::Tip : ContactKind::Set) << ball.ToString();
    }
}

TEST(SecondContact, APancakeIsOnlySavedOrLifted) {
    MatchConfig config;
    config.Tuning.PancakeSecondIsSave = true;
    config.Tuning.PancakeSecondPopsUp = true;
    Setting save(2, config, {1.0f, 0.15f, -4.0f});
    save.Team().ChosenPlay = save.SetTo(4);
    // The flag in the stance makes this second contact a pancake, with the ball 0.15 m above the
    // floor.
    save.Planned.Stance =
        save.Setter.CreateContactStance(save.Planned.Point, AthleteActionKind::Dive, {.Pancake = true});
    save.Resolve();
    EXPECT_THAT(save.Cues(), testing::Contains("PANCAKE"));
    EXPECT_NE(save.LastKind(), ContactKind::Set);
    // The choice has no use any more and must close, although nobody answered it.
    EXPECT_FALSE(Probe::IsOpen(save.Match, *save.Choice));

    Setting lift(2, config);
    lift.Team().ChosenPlay = lift.SetTo(4);
    // Here the pass before was the pancake. The setter's own contact is an ordinary one, but it
    // still may not become a set.
    lift.Team().PancakedPass = true;
    lift.Resolve();
    EXPECT_NE(lift.LastKind(), ContactKind::Set);
}

TEST(SecondContact, TheSetterTurnsToABallThatGoesBehindHim) {
    MatchConfig config;
    Setting set(2, config, {2.0f, 2.0f, -2.5f});
    set.Setter.SnapTo({2.0f, 0.0f, -2.5f});
    // Puts the contact at the height where the setter's hands are in a standing set, so that the
    // stance fits the point.
    set.Planned.Point.Y = ContactStance::Effector(AthleteActionKind::Set, set.Setter.Attributes().StandingReach).Y;
    set.Planned.Stance = set.Setter.CreateContactStance(set.Planned.Point, AthleteActionKind::Set, {}, Vec3{1, 0, 0});
    set.Planned.SimTime = 2.0f;
    // The plan is shared as constant, so turning the setter stores a new one. Read it from the
    // ball again after each call and don't keep the old pointer.
    set.Match.Ball().PlannedContact = std::make_shared<const PlannedContact>(set.Planned);
    Probe::FaceSetter(set.Match);
    EXPECT_EQ(set.Match.Ball().PlannedContact->ContactForward().X, 1.0f) << "nothing is chosen yet";

    set.Team().ChosenPlay = set.SetTo(4);
    Probe::FaceSetter(set.Match);
    // The hitter at position 4 is on the negative x side, behind a setter who faced positive x.
    // Turning must leave the time of the contact alone.
    EXPECT_LT(set.Match.Ball().PlannedContact->ContactForward().X, -0.9f);
    EXPECT_EQ(set.Match.Ball().PlannedContact->SimTime, 2.0f);
}

/// A whole rally, since the attack must really be on its way.
TEST(SecondContact, GivesTheBlockUntilItsLastUsefulJump) {
    MatchConfig config;
    config.OpponentProfile.ReadBlockAfterSet = true;
    config.OpponentProfile.ReadBlockAccuracy = 1.0f;
    MatchSimulation match(config);
    // Subscribes for as long as it lives. It is declared after the match, so it is destroyed and
    // unsubscribed first.
    struct Listener : IMatchEventSink {
        explicit Listener(MatchSimulation& match) : Match(match), Listening(match.Events().AddListener(*this)) {}
        void Publish(const MatchEventPtr& event) override {
            const auto* offer = dynamic_cast<const DefenseOptionsChangedEvent*>(event.get());
            const auto& attack = Match.Ball().PlannedContact;
            // Offers made while no attack is planned have no contact time to compare with and are
            // passed over.
            if (!offer || !attack || attack->Kind != ContactKind::Attack) return;
            ++Offers;
            EXPECT_EQ(offer->Team, Opponent(attack->Team));
            EXPECT_EQ(offer->DeadlineSimTime,
                      TeamCoordinator::LatestUsefulCommit(attack->SimTime, 0.05f, Match.Tuning()));
        }
        MatchSimulation& Match;
        base::Subscription Listening;
        int Offers = 0;
    } listener(match);
    match.RunToCompletion(20000);
    // Without this count the test would pass even if no offer ever reached the checks in the
    // listener.
    EXPECT_GT(listener.Offers, 5);
}

} // namespace
} // namespace gameplay
