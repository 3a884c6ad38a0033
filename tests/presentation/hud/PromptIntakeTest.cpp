/*
 * Checks how the display handles a touch when prompts open, close or change hands around it. Each
 * test plays a real match up to a chosen moment, blocks its advance, then publishes hand-made
 * events to the display and reads the command queue or the display's state. Frames and the finger
 * go on while the match stands, so the waits probe the display's own time limits from both sides.
 * `StopWhen` has to come first, as it creates the runner that the other helpers use.
 */
#include "tests/presentation/hud/PlayedMatch.h"

using namespace gameplay;

namespace presentation {
namespace {

/// The match stands still, and the test tells the display what happens in it.
class ToldPrompts : public PlayedMatch {
public:
    void StopWhen(const std::function<bool()>& moment) {
        Start();
        ASSERT_TRUE(TakeOverWhen(moment));
        // Blocked only now, since the match has to advance to reach the moment. The player rests
        // from here on, so the test's touches are the only ones.
        Runner->AdvanceBlocked = true;
    }
    /// The user's setter is about to play, and no prompt is open.
    void StopBeforeTheSet() {
        // The id is handed to `Close` by value, so it stays valid even if the closing takes the
        // options away.
        StopWhen([&] { return State().Options != nullptr; });
        Close(State().Options->Opportunity, PromptKind::SetChoice);
    }

    template <typename Event, typename... Arguments>
    void Tell(Arguments... arguments) {
        // Goes straight to the display and past the simulation, whose own state stays as it was.
        Runner->Hud()->Publish(std::make_shared<const Event>(arguments...));
    }
    void Close(OpportunityId prompt, PromptKind kind) {
        Tell<PromptClosedEvent>(User, prompt, kind, PromptOutcome::TimedOutFallback, 0.0);
    }
    /// Takes the next command that the display has sent; false when there is none of that class.
    template <typename Command>
    bool Sent() {
        // Removes one command whatever its class, so one of another class is used up and gives
        // false, just as an empty queue does.
        const MatchCommandPtr command = Match().Commands().TryDequeue();
        return command && As<Command>(command);
    }
    AthleteId Receiver() const { return Match().UserTeam().Lineup().OccupantAtPosition(6); }
    std::string_view Cue() const { return State().Cue.Words(HudState::Now(), false); }

    static constexpr TeamSide User = TeamSide::Near;
    // Stands apart from the id of the prompt the match opened, so a command shows which of the two
    // it answers.
    static constexpr OpportunityId Later{9001};
};

// The limit lies between the two waits: a tap 0.4 seconds old is dropped, one of 0.3 is sent as
// soon as the prompt opens.
TEST_F(ToldPrompts, ATapJustBeforeTheReceptionsPromptIsKeptForIt) {
    StopBeforeTheSet();
    State().EnableSelectionBuffer(false);
    for (const double early : {0.4, 0.3}) {
        Finger().Tap(Court);
        Wait(early);
        Tell<ReceivePromptEvent>(User, Later, Receiver(), Match().Clock().SimTime() + 1.0f, false, false, false);
        EXPECT_EQ(Sent<ReceiveTapCommand>(), early < 0.35);
        Close(Later, PromptKind::Reception);
    }
}

// The quiet case runs first, so no cue from the other round can be standing when it is checked. A
// tap 0.3 seconds after the closing passes in silence, one after 0.6 is told off.
TEST_F(ToldPrompts, WhoTappedOnAGreenRingThatWentMeanwhileIsNotSaidToBeEarly) {
    StopWhen([&] {
        const auto& planned = Match().Ball().PlannedContact;
        return planned && planned->Team != User && planned->Kind == ContactKind::Receive;
    });
    for (const double reaction : {0.3, 0.6}) {
        Tell<ReceivePromptEvent>(User, Later, Receiver(), Match().Clock().SimTime() + 1.0f, true, false, false);
        Wait(0.1);
        Close(Later, PromptKind::Reception);
        Wait(reaction);
        Finger().Tap(Court);
        Wait(0.1);
        EXPECT_EQ(Cue() == "NOT YET", reaction > 0.5);
    }
}

TEST_F(ToldPrompts, AFingerStaysWithItsBallWhenAnotherReceiverTakesIt) {
    StopWhen([&] { return State().Receive && !State().Receive->Automatic && !State().Receive->CanAttack; });
    // Copied before the new prompt replaces this one. The equal contact time is what makes both
    // prompts speak of the same ball.
    const float contact = State().Receive->ContactSimTime;
    Finger().Down(Court);
    Frame();
    Tell<ReceivePromptEvent>(User, Later, Receiver(), contact, false, false, false);
    Finger().Up();
    Frame();
    const MatchCommandPtr sent = Match().Commands().TryDequeue();
    ASSERT_TRUE(sent && As<ReceiveTapCommand>(sent));
    EXPECT_EQ(As<ReceiveTapCommand>(sent)->Opportunity, Later);
}

// The swipe is still waiting after 1.2 seconds and given up by 1.4, with the cue for it.
TEST_F(ToldPrompts, ASetWhoseOptionsDoNotComeIsTooLate) {
    StopBeforeTheSet();
    Finger().Swipe(Court, Court - engine::Vec2{100, 0});
    Wait(1.2);
    EXPECT_TRUE(State().Primed.Swipe);
    Wait(0.2);
    EXPECT_FALSE(State().Primed.Swipe);
    EXPECT_EQ(Cue(), "TOO LATE");

    State().Primed.Swipe.emplace();
    State().Primed.FromReception = true;
    Frame();
    EXPECT_EQ(Cue(), "NOT YET") << "before the pass";
}

TEST_F(ToldPrompts, ASwipeOutlivesItsWithdrawnAttackForAMoment) {
    StopWhen([&] { return State().Attack != nullptr; });
    for (const double gap : {0.25, 0.35}) {
        // A copy, because the prompt is closed while its hitter and contact time are still needed
        // for the next one.
        const AttackPromptEvent attack = *State().Attack;
        Finger().Down(Court);
        Finger().Move(Court - engine::Vec2{0, 150});
        Wait(0.05);
        Close(attack.Opportunity, PromptKind::Attack);
        Wait(gap);
        const OpportunityId next{attack.Opportunity.Value + 1};
        Tell<AttackPromptEvent>(User, next, attack.Hitter, attack.ContactSimTime, 0.0f, 0.0f);
        Finger().Up();
        Frame();
        EXPECT_EQ(Sent<CommitAttackCommand>(), gap < 0.3);
        // The second round starts from this same prompt, whose first swipe has already been
        // committed.
        Tell<AttackInputResetEvent>(next);
    }
}

// The swipe to the right belongs to chip 2. Its shake is read after 0.15 seconds, while it still
// runs.
TEST_F(ToldPrompts, ABlockSwipeAtAnEmptyLaneShakesThatChip) {
    StopWhen([&] { return State().Threats != nullptr; });
    Tell<DefenseOptionsChangedEvent>(User, Later, std::vector<ThreatOption>{}, 0.0f);
    Finger().Swipe(Court, Court + engine::Vec2{100, 0});
    Wait(0.15);
    EXPECT_NE(Hud().Choices.ChipShake(2), 0.0f);
    EXPECT_EQ(Hud().Choices.ChipShake(0), 0.0f);
    EXPECT_FALSE(Sent<CommitBlockCommand>());
}

TEST_F(ToldPrompts, TheThirdPointInARowIsAStreak) {
    StopWhen([] { return true; });
    const auto point = [&](TeamSide scorer) {
        RallyResult result;
        result.Scorer = scorer;
        Tell<PhaseChangedEvent>(MatchPhase::ServeAim);
        Tell<RallyEndedEvent>(result, "ACE");
        return State().Streak.Text;
    };
    // Far's count starts at its own first point: its second still gives no text, its third does.
    // The user's earlier two points are forgotten by then.
    for (const TeamSide scorer : {User, User, TeamSide::Far, TeamSide::Far}) EXPECT_EQ(point(scorer), "");
    EXPECT_TRUE(point(TeamSide::Far).starts_with("3 IN A ROW · "));
    for (const std::string_view text : {"", "", "3 IN A ROW", "4 IN A ROW"}) EXPECT_EQ(point(User), text);
}

} // namespace
} // namespace presentation
