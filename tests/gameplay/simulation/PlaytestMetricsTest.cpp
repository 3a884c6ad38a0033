/*
 * Publishes hand-made events to PlaytestMetrics and checks the counters it derives from their
 * order. Touch tells of a contact and End closes the rally; most figures are settled by what comes
 * after an event, so the sequence of calls in each test is the actual input. The match beside it
 * is never stepped and only provides clock, teams and config. Counters add up within a test, while
 * the fixture gives every test a fresh pair.
 */
#include "gameplay/simulation/PlaytestMetrics.h"

#include <gtest/gtest.h>

#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

// The config below does not choose a user side, so these names rely on Near being the default.
constexpr TeamSide User = TeamSide::Near;
constexpr TeamSide Rival = TeamSide::Far;
constexpr AthleteId UserLibero{106};
constexpr AthleteId RivalHitter{201};

/// Tells the metrics a story that the match itself never played.
class PlaytestMetricsTest : public testing::Test {
protected:
    static MatchConfig Config() {
        MatchConfig config;
        // With autopilot off the team counts as played by a person, which the figures about the
        // user are meant for.
        config.UserTeamAutopilot = false;
        return config;
    }

    // Builds the event and hands it to the metrics directly, so nothing passes through the match's
    // own event stream.
    template <typename Event, typename... Args>
    void Tell(Args&&... args) {
        Metrics.Publish(std::make_shared<Event>(std::forward<Args>(args)...));
    }
    // The defaults suit contacts where only team and kind matter; tests about receivers or quality
    // pass their own.
    void Touch(TeamSide team, ContactKind kind, AthleteId athlete = {101}, float quality = 0.5f) {
        ContactRecord record;
        record.Team = team;
        record.Kind = kind;
        record.Participants = {athlete};
        record.Quality = quality;
        Tell<ContactResolvedEvent>(record);
    }
    void End(RallyEndReason reason, TeamSide scorer, std::string evidence = "") {
        RallyResult result;
        result.Reason = reason;
        result.Scorer = scorer;
        result.Evidence = std::move(evidence);
        Tell<RallyEndedEvent>(result, "");
    }

    // Must stay above Metrics: members are built in order of declaration, and Metrics takes the
    // match in its constructor.
    MatchSimulation Match{Config()};
    PlaytestMetrics Metrics{Match};
};

// Four rallies: an untouched ace, an ace the rival got a hand to, a serve into the net and a rival
// serve that is received and played on.
TEST_F(PlaytestMetricsTest, AServeIsAnAceAnErrorOrInPlay) {
    Touch(User, ContactKind::Serve);
    End(RallyEndReason::Ace, User);
    Touch(User, ContactKind::Serve);
    Touch(Rival, ContactKind::Receive);
    End(RallyEndReason::Ace, User);
    Touch(User, ContactKind::Serve);
    End(RallyEndReason::ServeIntoNet, Rival);
    Touch(Rival, ContactKind::Serve);
    Touch(User, ContactKind::Receive, UserLibero);
    End(RallyEndReason::FreeBallDropped, Rival);
    EXPECT_EQ(Metrics.ServeAces[User], 2);
    // The second serve was touched by a receiver, but the rally ended as an ace, and the reason
    // given at the end decides.
    EXPECT_EQ(Metrics.ServesInPlay[User], 0);
    EXPECT_EQ(Metrics.ServeErrors[User], 1);
    EXPECT_EQ(Metrics.ServesInPlay[Rival], 1);
    EXPECT_EQ(Metrics.ServeWonPoints[User], 2);
    EXPECT_EQ(Metrics.CompletedRallies, 4);
    EXPECT_EQ(Metrics.PointsByReason(User, RallyEndReason::Ace), 2);
}

TEST_F(PlaytestMetricsTest, AnAttackIsKnownByWhatFollows) {
    Touch(Rival, ContactKind::Serve);
    // Has to be in place before the set is told, since the chosen play is what makes that set a
    // fast one and the attack after it a quick.
    Match.Team(User).Coordinator().ChosenPlay = PlayOption{.Template = PlayTemplateKind::CentralQuick};
    Touch(User, ContactKind::Set);
    // Each attack is judged by the next event: the block makes the first one blocked, the dig
    // makes the second dug, the user's own attack turns the rival's into "other", and the rally
    // end makes the last a kill. That leaves three attacks for the user.
    Touch(User, ContactKind::Attack);
    Touch(Rival, ContactKind::Block);
    Touch(User, ContactKind::Attack);
    Touch(Rival, ContactKind::Dig);
    Touch(Rival, ContactKind::Attack);
    Touch(User, ContactKind::Attack);
    End(RallyEndReason::AttackKill, User);
    EXPECT_EQ(Metrics.AttackTempoOutcome(User, "quick", "blocked"), 1);
    EXPECT_EQ(Metrics.UserAttacksBlocked, 1);
    EXPECT_EQ(Metrics.UserFastSetsTaken, 1);
    EXPECT_EQ(Metrics.AttackOutcome(User, ContactKind::Attack, "dug"), 1);
    EXPECT_EQ(Metrics.AttackOutcome(Rival, ContactKind::Attack, "other"), 1);
    EXPECT_EQ(Metrics.AttackOutcome(User, ContactKind::Attack, "kill"), 1);
    EXPECT_EQ(Metrics.AttacksByKind(User, ContactKind::Attack), 3);
}

TEST_F(PlaytestMetricsTest, AReplayedRallyLeavesNothingBehind) {
    Touch(User, ContactKind::Serve);
    // Names the very hitter who attacks after the second serve. If the commitment outlived that
    // serve, it would count as a correct read and the block point as a committed one.
    Tell<BlockCommittedEvent>(User, RivalHitter, std::vector<AthleteId>{});
    Touch(User, ContactKind::Attack);
    // A serve with no rally end before it means the rally was started again, so everything told
    // since the first serve is dropped.
    Touch(User, ContactKind::Serve);
    Touch(Rival, ContactKind::Attack, RivalHitter);
    End(RallyEndReason::BlockPoint, User);
    EXPECT_EQ(Metrics.UserBlockReadsCorrect, 0);
    EXPECT_EQ(Metrics.UserCommittedBlockPoints, 0);
    EXPECT_EQ(Metrics.AttacksByKind(User, ContactKind::Attack), 0);
    EXPECT_EQ(Metrics.CompletedRallies, 1);
}

TEST_F(PlaytestMetricsTest, TheUsersBlockIsRightOrWrong) {
    // The block commits to 201 both times; 201 attacks first, which makes a right read, then 204,
    // which makes a wrong one. The last argument, false, marks both commitments as late.
    for (const AthleteId hitter : {RivalHitter, AthleteId{204}}) {
        Tell<BlockCommittedEvent>(User, RivalHitter, std::vector<AthleteId>{}, false);
        Touch(Rival, ContactKind::Attack, hitter);
    }
    End(RallyEndReason::BlockPoint, User);
    EXPECT_EQ(Metrics.UserLateBlockCommits, 2);
    EXPECT_EQ(Metrics.UserBlockReadsCorrect, 1);
    EXPECT_EQ(Metrics.UserBlockReadsWrong, 1);
    // The point counts for the committed block although the latest read was wrong, and only once
    // for two commitments.
    EXPECT_EQ(Metrics.UserCommittedBlockPoints, 1);
}

TEST_F(PlaytestMetricsTest, ADecisionCountsOnce) {
    const float now = Match.Clock().SimTime();
    Tell<ReceivePromptEvent>(User, OpportunityId{901}, UserLibero, now + 0.5f, true, false, false, false, std::nullopt,
                             true);
    // Closing the same opportunity twice must not count twice; the id is what tells decisions
    // apart.
    for (int i = 0; i < 2; ++i)
        Tell<PromptClosedEvent>(User, OpportunityId{901}, PromptKind::Reception, PromptOutcome::Answered, 0.4);
    Touch(User, ContactKind::Dig, UserLibero, 0.95f);
    Tell<PromptClosedEvent>(User, OpportunityId{902}, PromptKind::Reception, PromptOutcome::TimedOutFallback, 0.4);
    Tell<PromptClosedEvent>(User, OpportunityId{903}, PromptKind::BlockCommit, PromptOutcome::Answered, 0.4);
    // Three ids were closed, but one of them does not count as a decision.
    EXPECT_EQ(Metrics.HumanDecisions, 2);
    EXPECT_EQ(Metrics.ShortDecisions, 1);
    // Time from the prompt to its deadline: now + 0.5 less now. Prompts 902 and 903 were closed
    // without having been opened, so they add nothing.
    EXPECT_FLOAT_EQ(Metrics.DecisionReadableSeconds, 0.5f);
    EXPECT_EQ(Metrics.MissedReceptions, 1);
    EXPECT_EQ(Metrics.UserDivingSaves, 1);
    EXPECT_EQ(Metrics.UserContactQualityHistogram[4], 1);
    ASSERT_EQ(Metrics.UserReceivers.size(), 1u);
    EXPECT_EQ(Metrics.UserReceivers[0].Role, "Libero");
}

TEST_F(PlaytestMetricsTest, OffersAndLongChainsOfFreeBalls) {
    const std::vector<PlayOption> none{{.Template = PlayTemplateKind::FreeBall}};
    // The same opportunity offered again, as happens when options change, is still one opportunity
    // and one "LATE".
    for (int i = 0; i < 2; ++i)
        Tell<PlayOptionsChangedEvent>(User, OpportunityId{904}, none, std::vector<std::string>{"LATE"}, 1.0f);
    EXPECT_EQ(Metrics.UserSetOpportunities, 1);
    EXPECT_EQ(Metrics.UserNoHitterOpportunities, 1);
    EXPECT_EQ(Metrics.SetLimitations.Count("LATE"), 1);

    // Three free balls in a row, whichever side plays them, make one chain of length 3; the set
    // that follows breaks it.
    for (const TeamSide team : {User, Rival, User}) Touch(team, ContactKind::FreeBall);
    Touch(Rival, ContactKind::Set);
    EXPECT_EQ(Metrics.SafeReturnChains, 1);
    EXPECT_EQ(Metrics.SafeReturnChainMax, 3);
}

} // namespace
} // namespace gameplay
