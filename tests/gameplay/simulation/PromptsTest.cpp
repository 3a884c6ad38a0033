/*
 * Follows the prompts that ask the user to serve, receive, set, block or attack: when they open,
 * stay hidden, run out or are answered by the system. UserRally sets up a rally in which touches
 * are told and contacts planned by hand, and the probe calls the single steps of the prompt logic,
 * so time mostly stands still and deadlines are moved instead. Results are read from the open
 * prompts, the cues, the coordinators and the published events.
 */
#include <cmath>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/gameplay/simulation/UserRally.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<UserRally>;
using enum TeamSide;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// Plans a set by the player at position 2, 1.4 from the net on his own side, due the given number
// of seconds from the current clock.
PlannedContact SetBy(UserRally& rally, float seconds, TeamSide side = Near) {
    PlannedContact set = rally.Contact(rally.At(side, 2), ContactKind::Set, {1.0f, 2.4f, side == Near ? -1.4f : 1.4f});
    set.SimTime = rally.Match.Clock().SimTime() + seconds;
    return set;
}

// The quality is written last, so that nothing the two touches do to it can change the value the
// test asks for.
void Pass(UserRally& rally, float quality, TeamSide side = Near) {
    rally.Touch(Opponent(side), ContactKind::Serve);
    rally.Touch(side, ContactKind::Receive);
    rally.Match.Team(side).Coordinator().PassQuality = quality;
}

TEST(Prompts, AServeLeftAloneIsServedUnlessItWaits) {
    for (const bool waits : {false, true}) {
        MatchConfig config = RallyScene::Played();
        config.Tuning.UserServeWaits = waits;
        MatchSimulation match(config);
        while (match.Phase() == MatchPhase::PreServe) match.Step();
        const float deadline = match.OpenPrompts().front().DeadlineSimTime;
        // A serve that waits has no deadline at all, expressed as infinity.
        EXPECT_EQ(std::isinf(deadline), waits);
        while (match.Clock().SimTime() < 9.0f && match.Phase() == MatchPhase::ServeAim) match.Step();
        // The waiting serve never leaves ServeAim by itself, so the loop above needs its limit of
        // 9 seconds to end.
        EXPECT_EQ(match.Phase(), waits ? MatchPhase::ServeAim : MatchPhase::InPlay);
        if (waits) continue;
        // What the system serves for a user who does nothing: a standing serve at V 5.5, counted
        // once as idle.
        EXPECT_NEAR(match.LastServe()->V, 5.5f, 1e-6f);
        EXPECT_FALSE(match.LastServe()->Jump);
        EXPECT_EQ(match.IdleCounter(), 1);
    }
}

TEST(Prompts, OnlyAUserWhoIsAwayCountsAsIdle) {
    using enum PromptKind;
    using enum PromptOutcome;
    // Only the first row counts. Each of the others changes something that excuses the user: the
    // system had taken over, he answered, it was a block, or the prompt belonged to the other
    // side.
    const struct {
        PromptKind Kind;
        TeamSide Side;
        PromptOutcome Outcome;
        bool Automatic;
        int Idle;
    } cases[] = {{Reception, Near, TimedOutFallback, false, 1},
                 {Reception, Near, TimedOutFallback, true, 0},
                 {Reception, Near, Answered, false, 0},
                 {BlockCommit, Near, TimedOutFallback, false, 0},
                 {Attack, Far, TimedOutFallback, false, 0}};
    for (const auto& row : cases) {
        UserRally rally;
        const auto prompt = Probe::Open(rally.Match, row.Kind, row.Side, 1.0f);
        prompt->AutomaticRecovery = row.Automatic;
        Probe::Close(rally.Match, prompt, row.Outcome);
        EXPECT_EQ(rally.Match.IdleCounter(), row.Idle);
        EXPECT_TRUE(rally.Match.OpenPrompts().empty());
    }
}

TEST(Prompts, ThePlaysOfASetAreOfferedToBothSides) {
    UserRally rally;
    Pass(rally, 0.3f);
    Probe::OfferSets(rally.Match, SetBy(rally, 1.0f));
    EXPECT_THAT(rally.Cues(), ElementsAre("POOR PASS · HIGH SET ONLY"));

    const auto choice = rally.Asked(PromptKind::SetChoice);
    ASSERT_TRUE(choice);
    // The set is due at 1.0, and the choice closes 0.03 earlier to leave time to act on it.
    EXPECT_FLOAT_EQ(choice->DeadlineSimTime, 0.97f);
    // A prompt carries a decision time only when the computer answers it; the rival's block prompt
    // below has one, and it falls before the set.
    EXPECT_FALSE(choice->AiDecisionSimTime) << "the user decides";
    EXPECT_EQ(*rally.Match.Near().Coordinator().OfferedPlays, choice->Options);

    const auto block = rally.Asked(PromptKind::BlockCommit, Far);
    ASSERT_TRUE(block);
    EXPECT_LT(*block->AiDecisionSimTime, 1.0f);
    std::vector<int> attackers;
    for (const ThreatOption& threat : block->Threats) attackers.push_back(threat.Attacker.Value);
    // adjacent_find sees only neighbours, so the attackers are sorted first to bring duplicates
    // together.
    std::sort(attackers.begin(), attackers.end());
    EXPECT_EQ(std::adjacent_find(attackers.begin(), attackers.end()), attackers.end()) << "each attacker once";
}

TEST(Prompts, WithoutTimeToReadThePlaysTheSafeOneIsSet) {
    UserRally rally;
    Pass(rally, 0.9f);
    // The pass is as good as in the next test, so it is the 0.4 seconds, against 1.0 there, that
    // rules out a choice.
    Probe::OfferSets(rally.Match, SetBy(rally, 0.4f));
    EXPECT_TRUE(rally.Match.OpenPrompts().empty());
    ASSERT_TRUE(rally.Match.Near().Coordinator().ChosenPlay);
    EXPECT_FALSE(rally.Match.Near().Coordinator().ChosenPlay->IsFast());
}

TEST(Prompts, ASetThatNobodyChoseIsTheSafeOneOrMissed) {
    for (const bool needsChoice : {false, true}) {
        MatchConfig config = RallyScene::Played();
        config.Tuning.UserSetNeedsChoice = needsChoice;
        UserRally rally(config);
        Pass(rally, 0.9f);
        Probe::OfferSets(rally.Match, SetBy(rally, 1.0f));
        const auto choice = rally.Asked(PromptKind::SetChoice);
        // Moves the deadline to the present, so the next update finds it expired without stepping
        // the match.
        choice->DeadlineSimTime = rally.Match.Clock().SimTime();
        Probe::Update(rally.Match);
        EXPECT_FALSE(rally.Asked(PromptKind::SetChoice));
        EXPECT_EQ(rally.Match.Near().Coordinator().ChosenPlay.has_value(), !needsChoice);
        // When a choice is required, the flight is remembered as unchosen and no play is set;
        // otherwise a play is chosen and the value stays -1.
        EXPECT_EQ(Probe::UnchosenSegment(rally.Match), needsChoice ? choice->SegmentId : -1);
    }
}

TEST(Prompts, TheSystemReceivesWhatTheUserCannotReadInTime) {
    using enum ContactKind;
    // The time a user needs depends on the ball: for a serve the limit lies between 0.4 and 0.5
    // seconds, for a spike from 3 m between 0.2 and 0.3. From 0.2 m off the net even 0.3 is too
    // short.
    const struct {
        const char* What;
        ContactKind Ball;
        Vec3 From;
        float Seconds;
        bool Automatic;
    } cases[] = {{"a serve", Serve, {0.0f, 2.6f, 9.0f}, 0.5f, false},
                 {"a late one", Serve, {0.0f, 2.6f, 9.0f}, 0.4f, true},
                 {"a spike from the back", Attack, {0.0f, 3.0f, 3.0f}, 0.3f, false},
                 {"a late one", Attack, {0.0f, 3.0f, 3.0f}, 0.2f, true},
                 {"a spike at the net", Attack, {0.0f, 3.0f, 0.2f}, 0.3f, true}};
    for (const auto& row : cases) {
        UserRally rally(RallyScene::Played());
        rally.Touch(Far, row.Ball, row.From, {0.0f, 0.1f, -6.0f});
        const auto prompt = rally.Plan(row.Seconds, ContactKind::Dig);
        ASSERT_TRUE(prompt) << row.What;
        EXPECT_EQ(prompt->AutomaticRecovery, row.Automatic) << row.What;
        // The cue appears only when the system steps in; the receiver is highlighted in both
        // cases.
        EXPECT_EQ(rally.LastCue(), row.Automatic ? "AUTO SAVE" : "") << row.What;
        EXPECT_TRUE(rally.At(Near, 6).Highlighted);
    }
}

TEST(Prompts, ALateBallThatFliesOutIsLeft) {
    UserRally rally(RallyScene::Played());
    // Aimed at Z = -14, well past the baseline at 9 m. With 0.1 seconds left the system decides,
    // and it drops the planned contact instead of saving a ball that is going out.
    rally.Touch(Far, ContactKind::Attack, {0.0f, 3.0f, 1.0f}, {0.0f, 0.1f, -14.0f});
    EXPECT_FALSE(rally.Plan(0.1f, ContactKind::Dig));
    EXPECT_EQ(rally.LastCue(), "LEFT IT");
    EXPECT_TRUE(rally.Match.LeftTheBall(Near));
    EXPECT_FALSE(rally.Match.Ball().PlannedContact);
}

TEST(Prompts, AnAnswerCountsForTheSameReceiverAndFlight) {
    UserRally rally;
    const auto first = rally.Receive(0.6f);
    first->Answered = true;
    first->ReceiveQuality = 0.8f;
    // Planning the same contact again opens a new prompt with a new id, so the answer and its
    // quality have to be carried over or the user's input would be lost.
    const auto again = rally.Plan(0.5f);
    EXPECT_NE(again->Id, first->Id);
    EXPECT_TRUE(again->Answered);
    EXPECT_EQ(again->ReceiveQuality, 0.8f);

    PlannedContact other = *rally.Match.Ball().PlannedContact;
    // Only the athlete differs now, and that alone is enough for the answer not to carry over.
    other.Athlete = rally.At(Near, 5).Id();
    EXPECT_FALSE(rally.Offer(other)->Answered);
}

TEST(Prompts, ARingIsHeldBackUntilTheUsersTimeBegins) {
    MatchConfig config = UserRally::Tapped();
    config.Tuning.UserRingOpensAtBudget = true;
    config.Tuning.UserRingShowsEarly = true;
    config.Tuning.UserRingShowsBudgets = 1.5f;
    config.Tuning.UserReactionSecondsSlowBall = 0.5f;
    UserRally rally(config);
    const auto held = rally.Receive(1.0f);
    EXPECT_TRUE(rally.Match.ReceptionRingHeld(Near));
    EXPECT_TRUE(rally.Match.OpenPrompts().empty());
    EXPECT_TRUE(rally.Match.Events().OfType<ReceivePromptEvent>().empty());
    // A hidden prompt exists but is not open, so a tap on it is refused like one that comes at the
    // wrong time.
    rally.Send<ReceiveTapCommand>(*held);
    EXPECT_EQ(rally.Refusal(), "Input outside opportunity");

    AthleteId receiver;
    float showsAt, opensAt, dueAt;
    EXPECT_FALSE(rally.Match.HeldReception(Near, receiver, showsAt, opensAt, dueAt));
    // Bringing the deadline and the show time closer is enough for the held reception to be
    // reported, although the ring itself stays hidden.
    held->DeadlineSimTime = 0.7f;
    held->ShowAtSimTime = 0.2f;
    EXPECT_TRUE(rally.Match.HeldReception(Near, receiver, showsAt, opensAt, dueAt));
    EXPECT_EQ(receiver, rally.At(Near, 6).Id());
    EXPECT_EQ(opensAt, 0.2f);

    // The show time of 0.2 still lies ahead of the clock, so nothing may change; set to 0.0 it is
    // due. The event goes out only then, and once.
    Probe::ShowHeldRings(rally.Match);
    EXPECT_TRUE(held->Hidden);
    held->ShowAtSimTime = 0.0f;
    Probe::ShowHeldRings(rally.Match);
    EXPECT_EQ(rally.Match.OpenPrompts().size(), 1u);
    EXPECT_EQ(rally.Match.Events().OfType<ReceivePromptEvent>().size(), 1u);
    EXPECT_FALSE(rally.Plan(0.9f)->Hidden) << "what was shown stays shown";
}

TEST(Prompts, AnAttackPromptIsTakenOverOnceTheSetIsMade) {
    UserRally rally;
    Pass(rally, 0.9f);
    PlannedContact set = SetBy(rally, 1.0f);
    // The ball must already have this set planned, as the choice sent below is meant for it.
    rally.Match.Ball().PlannedContact = std::make_shared<const PlannedContact>(set);
    Probe::OfferSets(rally.Match, set);
    // Choosing a play opens the attack prompt before the set is even struck, marked as preparing
    // and addressed to the hitter of that play.
    rally.Send<ChooseSetOptionCommand>(*rally.Asked(PromptKind::SetChoice), 1);
    const auto attack = rally.Asked(PromptKind::Attack);
    ASSERT_TRUE(attack);
    EXPECT_TRUE(attack->Preparing);
    EXPECT_EQ(attack->Hitter, rally.Match.Near().Coordinator().ChosenPlay->Hitter);
    const auto told = rally.Match.Events().OfType<AttackPromptEvent>();
    ASSERT_EQ(told.size(), 1u);
    // Compares only the length of the window, since its place in time depends on the chosen play.
    EXPECT_FLOAT_EQ(told[0]->WindowEndSimTime - told[0]->WindowStartSimTime, rally.Match.AttackWindow());
}

} // namespace
} // namespace gameplay
