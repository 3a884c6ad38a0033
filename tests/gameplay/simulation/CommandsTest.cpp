/*
 * Plays out what becomes of a command between the moment it is sent and the moment it changes the
 * match. Most tests open a prompt on a rally, send a command that names the prompt's id, and then
 * read the refusal text, the cues, or the decision left in the match state. The prompt carries the
 * shared state: its times, whether it is answered and how good the answer was. A prompt therefore
 * has to be open before its command is sent, and what a test edits on it has to be in place by
 * then too.
 */
#include <functional>
#include <limits>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/gameplay/simulation/UserRally.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<UserRally>;
using enum TeamSide;
using testing::Contains;

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
// Kept in double because command timestamps are real time in double; the simulation's own times
// are float.
constexpr double Frame = 1.0 / 60.0;

// A command carries its own real-time moment, so several steps may run in one Advance and the
// serve still has to land in the right one.
TEST(Commands, CountInTheStepThatContainsTheirMoment) {
    MatchConfig config = RallyScene::Played();
    config.Tuning.UserServeWaits = true;
    MatchSimulation match(config);
    while (match.Phase() != MatchPhase::ServeAim) match.Advance(1.0f / 60.0f);
    const double start = match.Clock().RealTimeElapsed();
    // Taken once the phase is ServeAim, when the serve prompt is at the front of the list; the
    // command must carry this id.
    const OpportunityId serve = match.OpenPrompts().front().Opportunity;
    // Touched in the middle of the third of five steps; heard of before they run.
    match.Commands().Enqueue(std::make_shared<ServeAtCommand>(Near, serve, 0.0f, 7.0f, start + 2.5 * Frame));
    const float before = match.Clock().SimTime();
    // The hundredth of a frame on top keeps rounding from costing the fifth step.
    match.Advance(5.01f / 60.0f);
    ASSERT_TRUE(match.ServeContactTime());
    // The moment 2.5 frames in falls inside the third step, which begins 2 frames after the start.
    // The toss is counted from there, so contact is due at 2/60 s plus the toss delay, not at
    // 2.5/60 and not after all five steps.
    EXPECT_NEAR(*match.ServeContactTime() - before, 2.0f / 60.0f + match.Tuning().ServeTossDelay, 1e-5f);
}

TEST(Commands, FromTheFutureOrFromNowhereAreRefused) {
    UserRally rally;
    // The clock of a new rally has not reached 1.0 yet, -1.0 lies before its start, and NaN
    // compares false with everything, so a plain range check written the wrong way round would let
    // it through.
    for (const double time : {1.0, -1.0, std::numeric_limits<double>::quiet_NaN()}) {
        rally.Send(std::make_shared<const ContinueCommand>(Near, time));
        EXPECT_EQ(rally.Refusal(), "Invalid, paused, or expired input timestamp");
        // Without this, the refusal of the previous timestamp could satisfy the next check.
        rally.Match.Events().Clear();
    }
}

// Each row gets a rally of its own, which is prepared, sent one command and asked for the refusal.
// The order of checks shows in the rows: a row has to pass the earlier checks to reach its own
// reason, so the aim rows open a prompt that fits the command.
TEST(Commands, SayWhyTheyAreRefused) {
    using Setup = std::function<void(UserRally&)>;
    const Setup reception = [](UserRally& r) { r.Receive(0.3f); };
    const Setup attack = [](UserRally& r) { Probe::Open(r.Match, PromptKind::Attack, Near, 0.3f); };
    const Setup set = [](UserRally& r) { Probe::Open(r.Match, PromptKind::SetChoice, Near, 0.3f); };
    const Setup block = [](UserRally& r) { Probe::Open(r.Match, PromptKind::BlockCommit, Near, 0.3f); };
    const Setup serve = [](UserRally& r) {
        Probe::SetPhase(r.Match, MatchPhase::ServeAim);
        Probe::Open(r.Match, PromptKind::Serve, Near, 9.0f);
    };
    // Runs one setup and then edits whichever attack or reception prompt it opened; a kind that is
    // not open is skipped. The inner lambda copies both callables because it outlives this call.
    // The trailing underscore is needed since "and" is an operator token in C++.
    const auto and_ = [](Setup first, std::function<void(Prompt&)> then) {
        return [=](UserRally& r) {
            first(r);
            for (const PromptKind kind : {PromptKind::Attack, PromptKind::Reception})
                if (const auto prompt = r.Asked(kind)) then(*prompt);
        };
    };
    // With no prompt open, id 1 is unknown, and a command that needs no prompt is judged on its
    // own.
    const Setup nothing = [](UserRally&) {};
    // The first prompt opened in a new rally gets id 1, so the commands in the table can be built
    // before their rally exists.
    const OpportunityId one{1};
    const struct {
        // Empty means the command is accepted, as in the last row, where aiming alone is no
        // commitment.
        std::string Reason;
        Setup Prepare;
        MatchCommandPtr Command;
    } cases[] = {
        {"Stale or unknown opportunity Opp1", nothing, std::make_shared<ReceiveTapCommand>(Near, one, 0.0)},
        {"Opportunity Opp1 does not accept Attack from Near", reception,
         std::make_shared<SafeAttackCommand>(Near, one, 0.0)},
        {"Opportunity Opp1 does not accept Reception from Far", reception,
         std::make_shared<ReceiveTapCommand>(Far, one, 0.0)},
        {"Input outside opportunity", and_(reception, [](Prompt& p) { p.DeadlineSimTime = -0.01f; }),
         std::make_shared<ReceiveTapCommand>(Near, one, 0.0)},
        {"Input outside opportunity", and_(reception, [](Prompt& p) { p.OpenSimTime = 0.02f; }),
         std::make_shared<ReceiveTapCommand>(Near, one, 0.0)},
        {"Opportunity Opp1 already answered", and_(reception, [](Prompt& p) { p.Answered = true; }),
         std::make_shared<ReceiveTapCommand>(Near, one, 0.0)},
        {"Reception changed or is automatic", [&](UserRally& r) { reception(r), r.Match.Ball().PlannedContact = {}; },
         std::make_shared<ReceiveTapCommand>(Near, one, 0.0)},
        {"Reception changed or is automatic", and_(reception, [](Prompt& p) { p.AutomaticRecovery = true; }),
         std::make_shared<SendFreeBallCommand>(Near, one, 0.0f, 6.0f, 0.0)},
        {"Invalid free-ball aim", reception, std::make_shared<SendFreeBallCommand>(Near, one, NaN, 6.0f, 0.0)},
        {"Invalid free-ball aim", reception, std::make_shared<SendFreeBallCommand>(Near, one, 0.0f, 1e6f, 0.0)},
        {"First-ball attack unavailable", reception,
         std::make_shared<CommitFirstBallAttackCommand>(Near, one, 0.0f, 6.0f, 0.0)},
        {"Invalid serve aim", serve, std::make_shared<ServeAtCommand>(Near, one, 0.0f, NaN, 0.0)},
        {"Invalid serve aim", serve, std::make_shared<ServeAtCommand>(Near, one, 0.0f, 7.0f, 0.0, NaN)},
        {"Automatic recovery", and_(attack, [](Prompt& p) { p.AutomaticRecovery = true; }),
         std::make_shared<CommitAttackCommand>(Near, one, 0.0f, 6.0f, ShotKind::Spike, 0.0)},
        {"Invalid attack aim", attack,
         std::make_shared<CommitAttackCommand>(Near, one, 0.0f, 6.0f, ShotKind::Spike, 0.0, NaN)},
        {"Option 7 is not eligible", set, std::make_shared<ChooseSetOptionCommand>(Near, one, 7, 0.0)},
        {"Setter tip is not physically available or target is outside the short court", set,
         std::make_shared<CommitSetterTipCommand>(Near, one, 0.0f, 2.0f, 0.0)},
        {"Attacker A9 is not a displayed threat", block,
         std::make_shared<CommitBlockCommand>(Near, one, AthleteId{9}, 0.0)},
        {"Block jumps are automatic", nothing, std::make_shared<BlockJumpCommand>(Near, 0.0)},
        {"", attack, std::make_shared<AimAttackCommand>(Near, one, 0.0f, 6.0f, ShotKind::Spike, 0.0)},
    };
    for (const auto& row : cases) {
        UserRally rally;
        row.Prepare(rally);
        // Any value other than zero will do: it shows that neither a refused command nor a mere
        // aim resets the idle counter, as an accepted Continue does.
        Probe::Idle(rally.Match) = 2;
        rally.Send(row.Command);
        EXPECT_EQ(rally.Refusal(), row.Reason);
        EXPECT_EQ(rally.Match.IdleCounter(), 2) << row.Reason;
        // A refusal must not leave half a decision behind. This holds for the accepted aim as
        // well, which commits no attack.
        EXPECT_FALSE(Probe::Serve(rally.Match) || Probe::Attack(rally.Match, Near)) << row.Reason;
    }
}

// Pausing undoes commitments that have not been carried out yet. The attack decision is dropped
// and its prompt reopened, a pending setter tip is withdrawn with a cue, and the reception is
// still there to be answered after resuming.
TEST(Commands, APauseTakesBackWhatWasBegun) {
    UserRally rally;
    rally.Receive(0.6f);
    const auto attack = Probe::Open(rally.Match, PromptKind::Attack, Near, 0.3f);
    rally.Send<CommitAttackCommand>(*attack, 1.0f, 6.0f, ShotKind::Spike);
    // Makes sure there is an attack to take back; otherwise the check after the pause would pass
    // for nothing.
    ASSERT_TRUE(Probe::Attack(rally.Match, Near));
    const auto choice = Probe::Open(rally.Match, PromptKind::SetChoice, Near, 0.9f);
    // Placed on the prompt by hand, because a tip sent to a bare prompt is refused as not
    // physically available.
    choice->SetterTip = std::make_shared<const CommitSetterTipCommand>(Near, choice->Id, 0.0f, 2.0f, 0.0);
    choice->Answered = true;

    rally.Send(std::make_shared<const PauseMatchCommand>(Near, 0.0));
    EXPECT_TRUE(rally.Match.Clock().IsPaused());
    EXPECT_FALSE(Probe::Attack(rally.Match, Near));
    EXPECT_FALSE(attack->Answered);
    // The prompt is unanswered again but had just 0.3 s to run, so it is handed to automatic
    // recovery, under which a new attack command would be refused.
    EXPECT_TRUE(attack->AutomaticRecovery) << "no time left for another swing";
    EXPECT_FALSE(choice->Answered || choice->SetterTip);
    EXPECT_THAT(rally.Cues(), Contains("TIP CANCELLED · CHOOSE AGAIN"));

    // Nothing had answered this prompt before the pause, so it shows plainly that the same tap
    // fails while paused and counts after resuming.
    const auto reception = rally.Asked(PromptKind::Reception);
    rally.Send<ReceiveTapCommand>(*reception);
    EXPECT_EQ(rally.Refusal(), "Match is paused");
    rally.Send(std::make_shared<const ResumeMatchCommand>(Near, 0.0));
    rally.Send<ReceiveTapCommand>(*reception);
    EXPECT_TRUE(reception->Answered);
}

TEST(Commands, WhatAPauseOvertakesIsRefusedAndCanBeSentAgain) {
    UserRally rally;
    Probe::SetPhase(rally.Match, MatchPhase::ServeAim);
    const auto prompt = Probe::Open(rally.Match, PromptKind::Serve, Near, 9.0f);
    const auto serve = std::make_shared<const ServeAtCommand>(Near, prompt->Id, 0.0f, 7.0f, 0.0);
    // Put in the queue without being processed, so it is still waiting when the pause arrives.
    // Both carry time 0.0, and the pause wins although it was queued second.
    rally.Match.Commands().Enqueue(serve);
    rally.Send(std::make_shared<const PauseMatchCommand>(Near, 0.0));
    EXPECT_EQ(rally.Refusal(), "Match is paused");
    rally.Send(std::make_shared<const ResumeMatchCommand>(Near, 0.0));
    // The very same command object is accepted now: being refused for the pause used up neither
    // the command nor its prompt.
    rally.Send(serve);
    EXPECT_TRUE(Probe::Serve(rally.Match));
}

// Continue does different things by phase. In a dead ball it shortens the wait, and in the idle
// pause it moves on towards the serve; the idle counter goes back to zero.
TEST(Commands, ContinueCutsTheDeadBallAndEndsTheIdlePause) {
    UserRally rally(RallyScene::Played());
    Probe::Idle(rally.Match) = 3;
    Probe::SetPhase(rally.Match, MatchPhase::DeadBall);
    Probe::PhaseTimer(rally.Match) = 2.0f;
    const auto go = std::make_shared<const ContinueCommand>(Near, 0.0);
    rally.Send(go);
    EXPECT_EQ(rally.Match.IdleCounter(), 0);
    // The 2.0 s left are cut to 0.1 s rather than to nothing, so the phase still ends by its own
    // timer.
    EXPECT_EQ(Probe::PhaseTimer(rally.Match), 0.1f);
    Probe::SetPhase(rally.Match, MatchPhase::IdlePause);
    rally.Send(go);
    EXPECT_EQ(rally.Match.Phase(), MatchPhase::ServeAim);
    EXPECT_TRUE(rally.Asked(PromptKind::Serve));

    MatchConfig careful = RallyScene::Played();
    careful.Tuning.WaitForCourtReadiness = true;
    UserRally unready(careful);
    // With the presentation required and not yet reported ready, Continue leaves the idle pause
    // but stops at PreServe instead of going on to ServeAim.
    unready.Match.RequireCourtPresentation(true);
    Probe::SetPhase(unready.Match, MatchPhase::IdlePause);
    unready.Send(go);
    EXPECT_EQ(unready.Match.Phase(), MatchPhase::PreServe);
}

// Quality depends on how long before the contact the tap comes. In the usual order it climbs from
// 0.65 where the window opens, at 0.45 s, to 1.0 at the perfect zone's edge, 0.2 s. A tap at 0.3 s
// is 0.15 of those 0.25 s in, a share of 0.6, which gives 0.65 + 0.35 * 0.6 = 0.86. Below 0.05 s
// it is late and worth 0.8.
TEST(Commands, TheTapsTimeIsThePassesQuality) {
    const struct {
        const char* What;
        float Before; ///< seconds before the contact
        // Turns the scale round so that the earliest tap is the best: 0.5 s gives 1.0 here and
        // 0.35 otherwise. At 0.2 s, the edge of the orange room, it is 0.9, and the late 0.8
        // stays.
        bool ReactionOrder;
        float Quality;
        std::string Cue;
    } cases[] = {
        {"too early", 0.5f, false, 0.35f, "EARLY · POOR PASS · TAP AGAIN"},
        {"just in time for the window", 0.45f, false, 0.65f, "RECEIVE READY"},
        {"in its middle", 0.3f, false, 0.65f + 0.35f * 0.6f, "RECEIVE READY"},
        {"perfect", 0.15f, false, 1.0f, "PERFECT RECEIVE"},
        {"late", 0.04f, false, 0.8f, "RECEIVE READY"},
        {"first to react", 0.5f, true, 1.0f, "PERFECT RECEIVE"},
        {"not quite", 0.2f, true, 0.9f, "RECEIVE READY"},
        {"last", 0.04f, true, 0.8f, "RECEIVE READY"},
    };
    for (const auto& row : cases) {
        // All thresholds the rows rely on are set here, so that the expected numbers do not shift
        // with the default tuning.
        MatchConfig config = UserRally::Tapped();
        config.Tuning.UserPerfectPassZone = 0.2f;
        config.Tuning.UserLatePassRoom = 0.05f;
        config.Tuning.UserLatePassQuality = 0.8f;
        config.Tuning.UserOrangePassRoom = 0.2f;
        config.Tuning.UserOrangePassQuality = 0.9f;
        config.Tuning.UserPassReactionOrder = row.ReactionOrder;
        UserRally rally(config);
        const auto prompt = rally.Receive(row.Before);
        rally.Send<ReceiveTapCommand>(*prompt);
        EXPECT_NEAR(prompt->ReceiveQuality, row.Quality, 1e-5f) << row.What;
        EXPECT_EQ(rally.LastCue(), row.Cue) << row.What;
        // Even the early, poor tap counts as committed; it can be improved but does not have to
        // be.
        EXPECT_TRUE(rally.Match.Events().OfType<ReceivePromptEvent>().back()->Committed) << row.What;
    }
}

// An early tap is stored with its poor quality yet leaves the prompt open to a better one. A tap
// inside the window settles it, and after that a further tap is refused.
TEST(Commands, AnEarlyTapCanBeBettered) {
    UserRally rally;
    const auto prompt = rally.Receive(0.9f);
    rally.Send<ReceiveTapCommand>(*prompt);
    const std::size_t events = rally.Match.Events().Events().size();
    rally.Send<ReceiveTapCommand>(*prompt);
    EXPECT_EQ(rally.Match.Events().Events().size(), events) << "a second early one says nothing";

    // Bringing the deadline closer stands in for letting time pass: the next tap is 0.3 s ahead of
    // the contact instead of 0.9 s.
    prompt->DeadlineSimTime = 0.3f;
    rally.Send<ReceiveTapCommand>(*prompt);
    EXPECT_EQ(rally.LastCue(), "RECEIVE UPGRADED");
    EXPECT_GT(prompt->ReceiveQuality, 0.65f);
    rally.Send<ReceiveTapCommand>(*prompt);
    EXPECT_EQ(rally.Refusal(), "Opportunity Opp1 already answered");
}

// A tap may name a prompt that has since been replaced. It is passed on to the current one as long
// as the ball's flight is the same, or when the new flight is recorded as the old one coming off
// the block.
TEST(Commands, ATapFollowsItsBall) {
    MatchConfig config = UserRally::Tapped();
    config.Tuning.UserTapStaysWithBall = true;
    UserRally rally(config);
    const auto first = rally.Receive(0.3f, ContactKind::Attack);
    // Planning again opens a second prompt for the same segment, so the tap below names the older
    // one on purpose.
    const auto again = rally.Plan(0.25f);
    rally.Send<ReceiveTapCommand>(*first);
    EXPECT_TRUE(again->Answered) << "the same flight, planned anew";

    const int before = rally.Match.Ball().CurrentSegmentId();
    // This touch starts a new segment, which breaks the link between the old prompt and the ball.
    rally.Touch(Near, ContactKind::Block, {0.0f, 2.6f, -0.2f}, {0.0f, 0.1f, -6.0f});
    const auto deflected = rally.Plan(0.9f, ContactKind::Dig);
    rally.Send<ReceiveTapCommand>(*again);
    EXPECT_EQ(rally.Refusal(), "Stale or unknown opportunity Opp2");
    // Links the old segment to the new one by hand; the same tap that was just refused as stale
    // now reaches the deflected ball's prompt.
    Probe::Reception(rally.Match).OffTheBlock = {before, rally.Match.Ball().CurrentSegmentId()};
    rally.Send<ReceiveTapCommand>(*again);
    // The contact is 0.9 s away, which would normally be an early tap worth 0.35. After a block it
    // gets the window's lowest value instead.
    EXPECT_NEAR(deflected->ReceiveQuality, 0.65f, 1e-5f) << "off the block it is never too early";
}

TEST(Commands, AFreeBallOrALeftBallAnswersAReception) {
    UserRally rally;
    const auto sent = rally.Receive(0.1f);
    rally.Send<SendFreeBallCommand>(*sent, 0.0f, 6.0f);
    EXPECT_EQ(rally.LastCue(), "FREE BALL OVER");
    EXPECT_TRUE(rally.Match.FreeBallCommitted(Near));
    // A free ball is not graded by timing: 0.1 s before the contact it still counts in full.
    EXPECT_EQ(sent->ReceiveQuality, 1.0f);

    UserRally other;
    other.Send<LeaveBallCommand>(*other.Receive(0.3f));
    EXPECT_EQ(other.LastCue(), "LEFT IT");
    EXPECT_TRUE(other.Match.LeftTheBall(Near));
    // Leaving the ball must also clear the planned contact and the player's highlight, or he would
    // still go for it.
    EXPECT_FALSE(other.Match.Ball().PlannedContact || other.At(Near, 6).Highlighted);
    EXPECT_TRUE(other.Match.OpenPrompts().empty());
}

TEST(Commands, AServeIsStruckAsItWasSwiped) {
    UserRally rally;
    Probe::SetPhase(rally.Match, MatchPhase::ServeAim);
    const auto prompt = Probe::Open(rally.Match, PromptKind::Serve, Near, 9.0f);
    rally.Send<ServeAtCommand>(*prompt, -2.0f, 7.0f);
    const std::optional<ServeDecision>& serve = Probe::Serve(rally.Match);
    ASSERT_TRUE(serve);
    EXPECT_TRUE(serve->FromUser);
    EXPECT_EQ(serve->U, -2.0f);
    // The command gave no power, so the serve is struck with the full default.
    EXPECT_EQ(serve->Power, 1.0f);
    EXPECT_FALSE(rally.Asked(PromptKind::Serve));
}

// With attacks waiting for their window, the early swing quality decides what a swing 0.6 s ahead
// is worth. Zero refuses it, and anything above zero, here 0.5, accepts it with that value as its
// ceiling.
TEST(Commands, AnEarlySwingIsRefusedOrPoor) {
    for (const float quality : {0.0f, 0.5f}) {
        MatchConfig config = RallyScene::Played();
        config.Tuning.UserAttackWaitsForWindow = true;
        config.Tuning.UserEarlySwingQuality = quality;
        UserRally rally(config);
        const auto prompt = Probe::Open(rally.Match, PromptKind::Attack, Near, 0.6f);
        rally.Send<CommitAttackCommand>(*prompt, 1.0f, 6.0f, ShotKind::Spike);
        const std::optional<AttackDecision>& attack = Probe::Attack(rally.Match, Near);
        EXPECT_EQ(rally.Refusal(), quality > 0.0f ? "" : "Input outside opportunity");
        EXPECT_EQ(attack.has_value(), quality > 0.0f);
        if (attack) {
            EXPECT_TRUE(attack->EarlySwing);
            // An upper bound and not an exact value, since the swing may turn out worse than the
            // ceiling.
            EXPECT_LE(attack->TimingQuality, quality);
            EXPECT_EQ(rally.Match.CommittedShotKind(Near, prompt->Hitter), ShotKind::Spike);
            // The aim is given out for the hitter who committed; asking for another athlete yields
            // nothing.
            EXPECT_FALSE(rally.Match.CommittedAttackAim(Near, AthleteId{99}));
        }
    }
}

// A block prompt takes a second answer where a reception would refuse it. Each commitment is
// announced with its own event, and the coordinator keeps the last one.
TEST(Commands, ABlockCanBeCommittedAnew) {
    UserRally rally;
    const auto prompt = Probe::Open(rally.Match, PromptKind::BlockCommit, Near, 1.0f);
    // The commands have to name an athlete from this list, as any other is refused as not a
    // displayed threat.
    prompt->Threats = {{rally.At(Far, 4).Id(), Lane::Left}, {rally.At(Far, 2).Id(), Lane::Right}};
    for (const ThreatOption& threat : prompt->Threats) rally.Send<CommitBlockCommand>(*prompt, threat.Attacker);
    EXPECT_EQ(rally.Refusal(), "");
    const auto committed = rally.Match.Events().OfType<BlockCommittedEvent>();
    ASSERT_EQ(committed.size(), 2u);
    EXPECT_EQ(committed[1]->TargetAttacker, prompt->Threats[1].Attacker);
    EXPECT_EQ(rally.Match.Near().Coordinator().CommittedThreat, prompt->Threats[1].Attacker);
}

} // namespace
} // namespace gameplay
