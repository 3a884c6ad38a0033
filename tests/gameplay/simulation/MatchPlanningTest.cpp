/*
 * Checks who is planned to play the ball next and when nobody is. A test places the players, lets
 * RallyScene make a touch and runs the planner on the flight that results. The answer is the
 * ball's PlannedContact, which is null when the ball is left alone; cues and the reception failure
 * tell the user why. The planner works with the places, jumps and decisions it finds, so these
 * have to be set up before it is called.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gameplay/simulation/Labels.h"
#include "tests/gameplay/simulation/RallyScene.h"

namespace gameplay {

struct PlanningTest;
template <>
struct MatchProbe<PlanningTest> {
    static void Plan(MatchSimulation& match) {
        const auto flight = match._ball.Plan();
        match.PlanNextContact(*flight);
    }
    /// As in a step whose movement is over.
    static void PlanAfterMovement(MatchSimulation& match) {
        Plan(match);
        // Moves the clock on, so that the next Step begins a new tick. Otherwise the players would
        // move once more in the tick for which the plan was made.
        match._clock.CompleteStep();
    }
    // Needs a planned contact, which is dereferenced here, so a plan has to be made first.
    static void LetGo(MatchSimulation& match) { match.LetBallGo(*match._ball.PlannedContact); }
    static void Decide(MatchSimulation& match, AthleteId hitter, ShotKind kind) {
        // emplace drops an earlier decision and creates a new one. It has to come first, because
        // the next line writes into that decision.
        match._attack.Decision[TeamSide::Near].emplace().Hitter = hitter;
        match._attack.Decision[TeamSide::Near]->Kind = kind;
    }
    static bool HasDecision(const MatchSimulation& match) { return match._attack.Decision[TeamSide::Near].has_value(); }
    static std::string Failure(const MatchSimulation& match) {
        // The text counts only for the flight it was written for. For a later ball it is treated
        // as empty, even though the old text may still be stored.
        return match._reception.FailureSegment == match._ball.CurrentSegmentId() ? match._reception.Failure : "";
    }
};

namespace {

using Probe = MatchProbe<PlanningTest>;
using enum TeamSide;
using testing::Contains;
using testing::Not;

constexpr Vec3 NearServer{0.0f, 2.6f, -9.0f};
constexpr Vec3 FarServer{0.0f, 2.6f, 9.0f};
constexpr Vec3 NearCourt{0.0f, 0.1f, -6.0f};
constexpr Vec3 FarCourt{0.0f, 0.1f, 6.0f};

TEST(MatchPlanning, AFavouredServeIsLeftToTheFloor) {
    const struct {
        const char* What;
        TeamSide Server;
        // The favour covers just the user's own serves: it leaves the rival's serve to be
        // received, and favouring attacks changes nothing about a serve.
        UserFavour Favour;
        Vec3 From, To;
        bool Played;
    } cases[] = {
        {"the user's", Near, UserFavour::None, NearServer, FarCourt, true},
        {"the favoured user's", Near, UserFavour::Serves, NearServer, FarCourt, false},
        {"favoured in attacks only", Near, UserFavour::Attacks, NearServer, FarCourt, true},
        {"the rival's", Far, UserFavour::Serves, FarServer, NearCourt, true},
        {"one that drops on the server's own side", Near, UserFavour::None, NearServer, NearCourt, false},
    };
    for (const auto& row : cases) {
        MatchConfig config = RallyScene::Played();
        config.ManualReception = false;
        config.FavourUser = row.Favour;
        RallyScene rally(config);
        rally.Touch(row.Server, ContactKind::Serve, row.From, row.To);
        Probe::Plan(rally.Match);
        EXPECT_EQ(rally.Match.Ball().PlannedContact != nullptr, row.Played) << row.What;
        EXPECT_FALSE(rally.Match.Ball().BlockingAllowed);
        // A ball that is left on purpose is not reported to the user as a failed reception.
        EXPECT_EQ(Probe::Failure(rally.Match), "");
    }
}

TEST(MatchPlanning, WhoLetsABallGoDoesNotPlayIt) {
    RallyScene rally;
    rally.Touch(Far, ContactKind::Serve, FarServer, NearCourt);
    Probe::Plan(rally.Match);
    ASSERT_TRUE(rally.Match.Ball().PlannedContact);
    Probe::LetGo(rally.Match);
    EXPECT_TRUE(rally.Match.LeftTheBall(Near));
    EXPECT_FALSE(rally.Match.LeftTheBall(Far));
    // It is still the same flight, so planning it again must respect that the near side has let it
    // go.
    Probe::Plan(rally.Match);
    EXPECT_FALSE(rally.Match.Ball().PlannedContact);
}

TEST(MatchPlanning, AUserIsToldWhyNobodyReceives) {
    RallyScene rally(RallyScene::Played());
    // All of them stand in one spot near the net, more than 11 m from where the serve comes down
    // in the opposite back corner.
    for (Athlete& athlete : rally.Match.Team(Near).ActiveAthletes()) athlete.SnapTo({-4.4f, 0.0f, -1.0f});
    rally.Touch(Far, ContactKind::Serve, FarServer, {4.0f, 0.1f, -8.8f});
    Probe::Plan(rally.Match);
    EXPECT_FALSE(rally.Match.Ball().PlannedContact);
    EXPECT_EQ(Probe::Failure(rally.Match), labels::OutOfReach);

    // The new serve is not planned, so nothing has cleared the old failure on purpose. It drops
    // out because it belongs to another segment.
    rally.Touch(Far, ContactKind::Serve, FarServer, NearCourt);
    EXPECT_EQ(Probe::Failure(rally.Match), "") << "that was another ball";
}

TEST(MatchPlanning, ATeamPlaysItsOwnBallBeforeItCrossesTheNet) {
    for (const bool ownFirst : {false, true}) {
        MatchConfig config;
        config.Tuning.OwnBallFirst = ownFirst;
        RallyScene rally(config);
        // High, and down just beyond the net.
        rally.Touch(Near, ContactKind::Dig, {0.5f, 3.0f, -3.0f}, {0.5f, 0.1f, 0.6f});
        Probe::Plan(rally.Match);
        // The ball comes down 0.6 m beyond the net, so by its landing it belongs to the far side.
        // With OwnBallFirst the near side, which has hits left, takes it before it gets there.
        EXPECT_EQ(rally.Match.NextContactSide(), ownFirst ? Near : Far);
    }
}

TEST(MatchPlanning, WhoIsPromisedTheSecondBallReachesIt) {
    int promised = 0;
    // Tries 200 starting places for the setter, from right under the ball to almost 4 m away,
    // because an error in the promise would show at the edge of his reach.
    for (int centimetres = 0; centimetres < 400; centimetres += 2) {
        RallyScene rally;
        // Everybody waits in the back corner, so that nobody but the setter is near enough to be a
        // sensible choice.
        for (Athlete& athlete : rally.Match.Team(Near).ActiveAthletes()) athlete.SnapTo({-4.4f, 0.0f, -8.9f});
        Athlete& setter = rally.Match.Team(Near).Get(rally.Match.Team(Near).DesignatedSetter());
        setter.SnapTo({1.0f - 0.01f * static_cast<float>(centimetres), 0.0f, -1.5f});
        rally.Touch(Near, ContactKind::Dig, {2.0f, 1.0f, -6.0f}, {1.0f, 1.5f, -1.5f});
        Probe::PlanAfterMovement(rally.Match);
        const auto contact = rally.Match.Ball().PlannedContact;
        // No promise was made from this distance, so there is nothing to keep.
        if (!contact) continue;
        ++promised;
        while (rally.Match.Clock().SimTime() < contact->SimTime) rally.Match.Step();
        // The dig was the first hit. A second one shows that the planned touch took place once its
        // time had come.
        EXPECT_EQ(rally.Match.Ledger().HitsUsedBy(Near), 2) << centimetres << " cm away";
    }
    // Without this the test would also pass if the planner never promised anything.
    EXPECT_GT(promised, 50);
}

/// The near side's hitter, in position 4, is set a ball that he meets as late as he can start his jump.
struct SetToHitter : RallyScene {
    explicit SetToHitter(const MatchConfig& config) : RallyScene(config) {
        Touch(Near, ContactKind::Dig);
        // 2 cm below the hitter's full reach, so the ball can be met only close to the top of the
        // jump.
        const float reach = Hitter.Attributes().AttackReach() - 0.02f;
        Point = TeamSpace::ToWorld(Near, -3.0f, Match.Tuning().AttackContactV, reach);
        // The place to jump from is worked out backwards from the point of contact, so that a jump
        // started here brings the hand to it.
        Hitter.SnapTo(Hitter.AttackPlant(Hitter.CreateAirContactFrame(Point, AthleteActionKind::Spike)).Horizontal());
        Match.Team(Near).Coordinator().ChosenPlay =
            PlayOption{.Template = PlayTemplateKind::HighLeft, .Hitter = Hitter.Id()};
    }
    // ASSERT_TRUE leaves only this function when it fails; the test that called it goes on.
    void Jump() { ASSERT_TRUE(Hitter.TryStartAttackContact(Point, -1, AthleteActionKind::Spike)); }
    // Plans at once, so a jump, a decision or a prompt has to be in place before the call.
    void Set() {
        // One second to a spot below, so that the ball passes the hitter's hand after the jump's lead.
        const float lead = AthleteActionProfiles::Get(AthleteActionKind::Spike).GameplayContactLead;
        const Vec3 from{0.0f, 2.2f, -0.8f};
        // The arc is solved so that the ball is at Point exactly when the lead is over. The same
        // arc is then followed to one second to find the landing spot for Touch.
        const Vec3 velocity = Ballistics::SolveInitialVelocity(from, Point, lead, Ballistics::Gravity);
        Touch(Near, ContactKind::Set, from, Ballistics::PositionAt(from, velocity, 1.0f, Ballistics::Gravity));
        MatchProbe<PlanningTest>::Plan(Match);
    }

    Athlete& Hitter = At(Near, 4);
    Vec3 Point;
};

TEST(MatchPlanning, ATipDecidedInTheJumpIsStillHit) {
    SetToHitter rally{MatchConfig()};
    rally.Jump();
    // A tip is decided when the hitter is already in the air. The plan must still be his attack
    // and not an emergency return.
    Probe::Decide(rally.Match, rally.Hitter.Id(), ShotKind::Tip);
    rally.Set();
    ASSERT_TRUE(rally.Match.Ball().PlannedContact);
    EXPECT_EQ(rally.Match.Ball().PlannedContact->Kind, ContactKind::Attack);
    EXPECT_EQ(rally.Match.Ball().PlannedContact->Athlete, rally.Hitter.Id());
    EXPECT_THAT(rally.Cues(), Not(Contains(labels::EmergencyReturn)));
    EXPECT_TRUE(Probe::HasDecision(rally.Match)) << "it will shape the ball";
}

TEST(MatchPlanning, WhenTheHitterIsLateSomebodyElseReturnsTheBall) {
    MatchConfig config = RallyScene::Played();
    config.Tuning.UserSwingClosesOnEmergency = true;
    SetToHitter rally(config);
    rally.Hitter.SnapTo({-4.0f, 0.0f, -8.5f});
    // One metre behind the point of contact, this player can get to the ball, while the hitter has
    // been moved far back.
    rally.At(Near, 3).SnapTo({rally.Point.X, 0.0f, rally.Point.Z - 1.0f});
    const auto prompt = MatchProbe<RallyScene>::Open(rally.Match, PromptKind::Attack, Near);
    Probe::Decide(rally.Match, rally.Hitter.Id(), ShotKind::Spike);
    rally.Set();
    ASSERT_TRUE(rally.Match.Ball().PlannedContact);
    EXPECT_EQ(rally.Match.Ball().PlannedContact->Kind, ContactKind::SafeReturn);
    EXPECT_THAT(rally.Cues(), Contains(labels::EmergencyReturn));
    EXPECT_FALSE(MatchProbe<RallyScene>::IsOpen(rally.Match, *prompt));
    // The decision was made for a hitter who no longer plays the ball, so it must not shape
    // somebody else's return.
    EXPECT_FALSE(Probe::HasDecision(rally.Match));
}

TEST(MatchPlanning, ASetIntoACartIsNotHit) {
    MatchConfig config;
    config.WarmUp.emplace().SetsToCarts = true;
    SetToHitter rally(config);
    // The hitter jumps in time, as in the test with the tip, so it is the cart and not a late
    // start that leaves the ball without a plan.
    rally.Jump();
    rally.Set();
    EXPECT_FALSE(rally.Match.Ball().PlannedContact);
}

} // namespace
} // namespace gameplay
