/*
 * Checks how the events of a match become point credits per athlete and the totals of a saved
 * result. The scripted tests send a few events, read the counts and compare them with a tally done
 * by hand; block reads come from a PlaytestMetrics that the summary points to. Summed takes the
 * result against a match that was never run, so only the scripted events can show up in it. The
 * last test plays whole matches with both sides on autopilot and carries one profile through them,
 * applying and acknowledging each result before the next session starts.
 */
#include "app/profile/matches/SessionSummary.h"

#include "app/profile/matches/AppMatchConfigFactory.h"
#include "app/profile/matches/DailyMatch.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/simulation/PlaytestMetrics.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::MatchResultData;
using app::MatchSessionData;
using app::PointCreditTally;
using app::SessionSummary;
using gameplay::ContactKind;
using gameplay::MatchSimulation;
using gameplay::OpportunityId;
using gameplay::PromptOutcome;
using gameplay::RallyEndReason;
using gameplay::TeamSide;
using Counts = PointCreditTally::Counts;

/// By its place in the player club's roster.
gameplay::AthleteId Athlete(std::int32_t index) { return {100 + index}; }

/// Tells events to whoever takes them.
template <typename Listener>
struct Teller {
    // A reference, so the listener must outlive the Teller, and a test can read its counts
    // directly after any call.
    Listener& To;

    void Contact(ContactKind kind, std::vector<gameplay::AthleteId> athletes, float quality = 1.0f,
                 TeamSide team = TeamSide::Near) {
        gameplay::ContactRecord record;
        record.Team = team;
        record.Kind = kind;
        record.Participants = std::move(athletes);
        record.Quality = quality;
        To.Publish(gameplay::ContactResolvedEvent(record));
    }
    // The scorer is given apart from the reason, so a test can let the far side win by the same
    // kind of point.
    void End(RallyEndReason reason, TeamSide scorer = TeamSide::Near) {
        gameplay::RallyResult result;
        result.Reason = reason;
        result.Scorer = scorer;
        To.Publish(gameplay::RallyEndedEvent(result, ""));
    }
    void Prompt(std::int32_t id, bool automatic = false, bool canAttack = false, TeamSide team = TeamSide::Near) {
        To.Publish(gameplay::ReceivePromptEvent(team, OpportunityId{id}, Athlete(0), 0.0f, false, automatic, false,
                                                canAttack));
    }
    void Close(std::int32_t id, PromptOutcome outcome) {
        To.Publish(gameplay::PromptClosedEvent(TeamSide::Near, OpportunityId{id}, gameplay::PromptKind::Reception,
                                               outcome, 1.0));
    }
};

TEST(PointCreditTally, CreditsThoseWhoWonThePoint) {
    using enum ContactKind;
    using enum RallyEndReason;
    PointCreditTally tally(TeamSide::Near);
    Teller<PointCreditTally> rally{tally};
    rally.Contact(Serve, {Athlete(0)});
    rally.End(Ace);
    rally.Contact(Attack, {Athlete(1)});
    // A far contact must not displace the near attacker: athlete 1 still gets this kill.
    rally.Contact(Attack, {{201}}, 1.0f, TeamSide::Far);
    rally.End(AttackKill);
    // Each blocker named in the contact gets a block, so this single point gives three credits.
    rally.Contact(Block, {Athlete(2), Athlete(3), Athlete(5)});
    rally.End(BlockPoint);
    rally.Contact(Tip, {Athlete(1)});
    // A dig is judged by its quality and needs no won rally: 0.5 counts and 0.49 does not, which
    // leaves athlete 6 with one.
    rally.Contact(Dig, {Athlete(6)}, 0.5f);
    rally.Contact(Dig, {Athlete(6)}, 0.49f);
    rally.End(TipKill);
    rally.Contact(Attack, {Athlete(5)});
    rally.End(TouchOut);
    // The attacker is forgotten when a rally ends, so a second TouchOut without a contact credits
    // nobody and athlete 5 stays at one kill.
    rally.End(TouchOut);
    // Losing the rally gives athlete 4 nothing, and the AttackKill after it finds no attacker left
    // over.
    rally.Contact(Attack, {Athlete(4)});
    rally.End(AttackKill, TeamSide::Far);
    rally.End(AttackKill);
    // A point won through ServeOut is no ace, even with a near serve on record.
    rally.Contact(Serve, {Athlete(4)});
    rally.End(ServeOut);
    EXPECT_EQ(tally.Aces(), (Counts{1, 0, 0, 0, 0, 0, 0}));
    EXPECT_EQ(tally.Kills(), (Counts{0, 2, 0, 0, 0, 1, 0}));
    EXPECT_EQ(tally.Blocks(), (Counts{0, 0, 1, 1, 0, 1, 0}));
    EXPECT_EQ(tally.Digs(), (Counts{0, 0, 0, 0, 0, 0, 1}));
    // The four kinds added up per athlete: athlete 5 has one kill and one block, hence 2.
    EXPECT_EQ(tally.Credits(), (Counts{1, 2, 1, 1, 0, 2, 1}));

    // Counts stop at 99: athlete 6 already had one dig, and 120 more would make 121.
    for (int i = 0; i < 120; ++i) rally.Contact(Dig, {Athlete(6)});
    EXPECT_EQ(tally.Credits()[6], 99);
    EXPECT_EQ(tally.Digs()[6], 99);
}

/// A match that has not begun: the summary alone decides what the result says.
MatchResultData Summed(const SessionSummary& summary) {
    MatchSessionData session;
    session.Id = "session";
    session.OpponentId = "river_hawks";
    const MatchSimulation match(app::AppMatchConfigFactory::Create(session, 1));
    return summary.Result(session, match);
}

TEST(SessionSummary, CountsReceptionsThatThePlayerHadToMake) {
    using enum ContactKind;
    SessionSummary summary(TeamSide::Near, true);
    Teller<SessionSummary> rally{summary};
    rally.Prompt(1);
    rally.Contact(Receive, {Athlete(0)});
    // A second receive under the same prompt does not make a second success.
    rally.Contact(Receive, {Athlete(0)});
    rally.Close(1, PromptOutcome::Answered);
    rally.Prompt(2);
    // A prompt that times out is an attempt and a missed tap, but no success.
    rally.Close(2, PromptOutcome::TimedOutFallback);
    rally.Contact(Dig, {Athlete(0)});
    rally.Prompt(3);
    // Neither an automatic recovery nor an invalidated prompt is an attempt, so prompts 1 and 2
    // remain as the two that count.
    rally.Close(3, PromptOutcome::AutomaticRecovery);
    rally.Prompt(4);
    rally.Close(4, PromptOutcome::Invalidated);
    // Prompts that are automatic, that allow an attack or that belong to the far side add no
    // attempt either.
    rally.Prompt(5, true);
    rally.Prompt(6, false, true);
    rally.Prompt(7, false, false, TeamSide::Far);
    rally.End(RallyEndReason::TipKill);
    rally.End(RallyEndReason::BlockPoint);
    // The far side's kill stays out of AttackPoints; the near TipKill is the one counted.
    rally.End(RallyEndReason::AttackKill, TeamSide::Far);
    const MatchResultData result = Summed(summary);
    EXPECT_EQ(result.ReceptionAttempts, 2);
    EXPECT_EQ(result.SuccessfulReceptions, 1);
    EXPECT_EQ(result.MissedTapReceptions, 1);
    EXPECT_EQ(result.AttackPoints, 1);
    EXPECT_EQ(result.BlockPoints, 1);
    EXPECT_FALSE(result.ExtendedStatsAvailable);
}

TEST(SessionSummary, NeverCountsMoreReceptionsThanAttempts) {
    SessionSummary summary(TeamSide::Near, true);
    Teller<SessionSummary> rally{summary};
    rally.Prompt(1);
    rally.Contact(ContactKind::Receive, {Athlete(0)});
    // Invalidating the prompt takes the attempt away, and the success has to go with it, or the
    // result would say 1 of 0.
    rally.Close(1, PromptOutcome::Invalidated);
    EXPECT_EQ(Summed(summary).SuccessfulReceptions, 0);
}

TEST(SessionSummary, CountsTheAttacksThatThePlayerMeantToBlockNotHowOftenHeChose) {
    const MatchSimulation match{gameplay::MatchConfig()};
    gameplay::PlaytestMetrics metrics(match);
    SessionSummary summary(TeamSide::Near, true);
    // The block numbers are read through this pointer, so the events below go to metrics and not
    // to the summary, and metrics must live until Result has run.
    summary.Metrics = &metrics;
    const auto choose = [&](std::int32_t hitter) {
        metrics.Publish(std::make_shared<gameplay::BlockCommittedEvent>(TeamSide::Near, gameplay::AthleteId{hitter},
                                                                        std::vector<gameplay::AthleteId>{}));
    };
    const auto touch = [&](TeamSide team, ContactKind kind, std::int32_t athlete) {
        gameplay::ContactRecord record;
        record.Team = team;
        record.Kind = kind;
        record.Participants = {{athlete}};
        metrics.Publish(std::make_shared<gameplay::ContactResolvedEvent>(record));
    };
    // Five choices before one attack make one commit. The last of them, 204, is compared with the
    // real hitter, which makes the read correct.
    for (const std::int32_t hitter : {201, 203, 201, 203, 204}) choose(hitter);
    touch(TeamSide::Far, ContactKind::Attack, 204);
    touch(TeamSide::Near, ContactKind::Dig, 106);
    // A tip is an attack too: 201 was chosen and 200 hit it, so this is the second commit and a
    // wrong read.
    choose(201);
    touch(TeamSide::Far, ContactKind::Tip, 200);
    touch(TeamSide::Near, ContactKind::Dig, 106);
    // A free ball is nothing to block, so the choice lapses with it. Kept for the attack by 203,
    // it would make a third commit.
    choose(201);
    touch(TeamSide::Far, ContactKind::FreeBall, 200);
    touch(TeamSide::Near, ContactKind::Receive, 106);
    touch(TeamSide::Far, ContactKind::Attack, 203);
    const MatchResultData result = Summed(summary);
    EXPECT_EQ(result.BlockCommits, 2);
    EXPECT_EQ(result.BlockReadsCorrect, 1);
}

TEST(SessionSummary, KnowsNothingOfAResumedMatch) {
    // With false as the second argument the summary reports nothing, even of events it is given;
    // partial numbers would pass for those of the whole match.
    SessionSummary summary(TeamSide::Near, false);
    Teller<SessionSummary> rally{summary};
    rally.Prompt(1);
    rally.Contact(ContactKind::Attack, {Athlete(1)});
    rally.End(RallyEndReason::AttackKill);
    MatchResultData bare;
    bare.SessionId = "session";
    bare.OpponentId = "river_hawks";
    EXPECT_EQ(Summed(summary), bare);
}

struct Listener final : gameplay::IMatchEventSink {
    SessionSummary Summary{TeamSide::Near, true};

    // The match hands out events by shared pointer while the summary takes a reference, so this
    // only translates between the two.
    void Publish(const gameplay::MatchEventPtr& event) override { Summary.Publish(*event); }
};

/// Plays a session's match with the computer on both sides.
MatchResultData Play(const MatchSessionData& session) {
    gameplay::MatchConfig config = app::AppMatchConfigFactory::Create(session, 1);
    config.UserTeamAutopilot = true;
    MatchSimulation match(std::move(config));
    // The order of these locals matters: they are destroyed in reverse, so what AddListener
    // returned goes first, then the listener, then the metrics it points to, and the match last.
    gameplay::PlaytestMetrics metrics(match);
    Listener listener;
    listener.Summary.Metrics = &metrics;
    const auto measuring = match.Events().AddListener(metrics);
    const auto listening = match.Events().AddListener(listener);
    // The limit comes to 216,000. A match that does not finish within it fails here, but its
    // result is still returned.
    EXPECT_TRUE(match.RunToCompletion(60 * 60 * 60));
    return listener.Summary.Result(session, match);
}

TEST(SessionSummary, AnyMatchThatIsPlayedCanBeSaved) {
    using enum app::AppMatchMode;
    using enum app::MatchDifficulty;
    app::ProfileData profile = played::BeforeTheFinal(2);
    const auto play = [&](const MatchSessionData& session) {
        SCOPED_TRACE(session.FixtureId + " " + session.OpponentId);
        // Set before Validate, so that the open session is checked along with the rest of the
        // profile.
        profile.ActiveSession = session;
        EXPECT_NO_THROW(profile.Validate());
        const MatchResultData result = Play(session);
        EXPECT_GT(result.ActiveSeconds, 0.0f);
        EXPECT_TRUE(app::ProgressionService().ApplyResult(profile, result, played::Day));
        EXPECT_NO_THROW(profile.Validate());
        app::ProfileLifecycle::AcknowledgeResult(profile);
    };
    const auto start = [&](app::AppMatchMode mode, const std::string& rival, app::MatchDifficulty difficulty,
                           std::int64_t seed = 1, const std::string& day = {}) {
        play(app::ProfileLifecycle::CreateSession(profile, mode, {}, rival, difficulty, seed, day));
    };
    start(Tutorial, "local_club", Introductory);
    // One profile goes through the fixtures in catalogue order, so each match starts from the
    // results of those before it.
    for (const app::CareerFixture& fixture : app::CareerCatalog::Fixtures())
        play(played::CareerSession(profile, fixture.Id));
    play(played::QuickSession(profile));
    for (const auto difficulty : {Introductory, Standard, Challenging}) start(Exhibition, "thunder", difficulty);
    // Rival, seed and day all come from played::Day, which is also the day on which play applies
    // the result.
    start(Exhibition, app::DailyMatch::RivalFor(played::Day), Introductory, app::DailyMatch::SeedFor(played::Day),
          played::Day);
}

} // namespace
