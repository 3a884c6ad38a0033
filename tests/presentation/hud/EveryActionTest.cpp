/*
 * Plays whole matches through simulated fingers and checks that each action a user can take
 * reaches the simulation as meant. The habits tell the player what to do; a test either sets them
 * before the start or takes over at a chosen moment, changes them and hands back, then waits for
 * the resulting cue, event or touch. Most tests run once in each control style, swipes and chips.
 * Many end by asking that no command was rejected, since a rejected one could otherwise hide
 * behind a later success.
 */
#include <gmock/gmock.h>

#include "gameplay/simulation/Labels.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/hud/HudFrame.h"
#include "tests/presentation/hud/PlayedMatch.h"

using namespace gameplay;
using testing::IsEmpty;

namespace presentation {
namespace {

using Pass = PlayerHabits::Pass;
using Set = PlayerHabits::Set;
using Attack = PlayerHabits::Attack;

class ByHand : public InEachStyle<PlayedMatch> {
public:
    /// Where the hitter of the open attack will send the ball, once he knows.
    std::optional<MatchSimulation::AttackAim> AwaitAim() {
        // The prompt comes first, because the hitter is known from it alone. Until just tells that
        // the aim was there, so it is read once more for its value; the result is empty if the
        // wait runs out.
        const auto aim = [&] {
            return State().Attack ? Match().CommittedAttackAim(State().User, State().Attack->Hitter) : std::nullopt;
        };
        return Until([&] { return aim().has_value(); }) ? aim() : std::nullopt;
    }
};

INSTANTIATE_TEST_SUITE_P(Hud, ByHand, EachControlStyle(), StyleName);

TEST_P(ByHand, ServesShortDeepHardJumpingAndOut) {
    // A row gives the column, power and length that the player uses, then the band and the range
    // of depth that should come of it. The column sets the side: 0, 1 and 2 aim at U of -3.5, 0
    // and 3.5.
    const struct {
        int Column;
        float Power, Length;
        PowerBand Band;
        float Nearest, Deepest;
    } serves[]{
        {0, 0.0f, 0.2f, PowerBand::Safe, 4.2f, 4.3f},   {1, 0.8f, 0.5f, PowerBand::Safe, 5.4f, 5.8f},
        {2, 0.91f, 0.77f, PowerBand::Hard, 6.9f, 7.3f}, {0, 0.94f, 0.9f, PowerBand::Jump, 7.3f, 8.2f},
        {1, 1.04f, 1.75f, PowerBand::Out, 8.0f, 8.2f},
    };
    MatchConfig config = QuickMatch();
    // Fixes the borders of the bands for the table: hard from 0.88 and jump from 0.935, so 0.91 is
    // hard and 0.94 is a jump serve, whatever the usual tuning says.
    config.Tuning.UserServeLowHardPower = 0.88f;
    config.Tuning.UserJumpServeFromHigh = config.Tuning.UserJumpServeFromLow = 0.935f;
    Start(config);
    for (const auto& serve : serves) {
        SCOPED_TRACE(serve.Length);
        Habits().ServeColumn = serve.Column;
        Habits().ServePower = serve.Power;
        Habits().ServeLength = serve.Length;
        ASSERT_TRUE(NextTouch(ContactKind::Serve));
        const ServeSummary& served = *Match().LastServe();
        EXPECT_EQ(State().ServeBar().BandOf(served.Power), serve.Band) << served.Power;
        // Relies on the order of the bands: Out lies above Jump, and a serve hit too hard is a
        // jump serve as well.
        EXPECT_EQ(served.Jump, serve.Band >= PowerBand::Jump);
        EXPECT_NEAR(served.U, 3.5f * static_cast<float>(serve.Column - 1), 0.11f);
        EXPECT_THAT(served.V, testing::AllOf(testing::Ge(serve.Nearest), testing::Le(serve.Deepest)));
        if (serve.Band != PowerBand::Out) continue;
        // The aim of an overhit serve still reads 8.0 to 8.2, so it cannot show that the ball goes
        // out. The flight does: its point on the way down at a height of 0.1 has to be outside the
        // court.
        const BallFlightPlan& flight = *Match().Ball().Plan();
        EXPECT_FALSE(
            Match().Geometry().IsInsideScoringCourt(flight.PositionAt(flight.SimTimeDescendingTo(0.1f).value())));
    }
    EXPECT_THAT(Rejections(), IsEmpty());
}

TEST_P(ByHand, ReceivesOnTimeLateOrNotAtAll) {
    const struct {
        Pass How;
        std::optional<float> Lead;
        std::string_view Cue;
    } passes[]{
        {Pass::Tap, std::nullopt, labels::PerfectReceive},         {Pass::Tap, 0.08f, labels::ReceiveReady},
        {Pass::HoldThrough, std::nullopt, labels::PerfectReceive}, {Pass::Never, std::nullopt, labels::MissedReceive},
        {Pass::FreeBall, std::nullopt, labels::FreeBallOver},
    };
    Start();
    for (const auto& pass : passes) {
        // Picks a plain reception that nobody has answered yet. Digs and balls that could be
        // attacked at once have other answers and would give other cues.
        ASSERT_TRUE(TakeOverWhen([&] {
            return State().Receive && !State().Receive->Committed && !State().Receive->IsDig &&
                   !State().Receive->CanAttack;
        }));
        Habits().Passes = pass.How;
        Habits().PassLead = pass.Lead;
        HandBack();
        // Takes whichever of the four cues comes first, so a wrong grade is reported by name and
        // not as a wait that ran out.
        EXPECT_EQ(
            NextCue({labels::PerfectReceive, labels::ReceiveReady, labels::MissedReceive, labels::FreeBallOver}, 5),
            pass.Cue);
        if (pass.How == Pass::FreeBall) {
            EXPECT_TRUE(NextTouch(ContactKind::FreeBall, 5));
        }
        // Back to ordinary taps, so that the rallies up to the next suitable reception are played
        // normally.
        Habits().Passes = Pass::Tap;
        Habits().PassLead.reset();
    }
    EXPECT_THAT(Rejections(), IsEmpty());
}

TEST_P(ByHand, ALateTapPassesWorseThanAGoodOneAndThatWorseThanAPerfectOne) {
    MatchConfig config = QuickMatch();
    config.FirstServer = TeamSide::Far;
    float worse = 0.0f;
    // The same serve each time.
    for (const std::string_view grade : {"LATE", "GOOD", "PERFECT"}) {
        Start(config);
        ASSERT_TRUE(TakeOverWhen([&] { return State().Receive != nullptr; }));
        const float late = Match().LatePassRoom(TeamSide::Near), orange = Match().OrangePassStart(TeamSide::Near);
        // The leads are derived from the match's own borders, so they follow the tuning. With late
        // at 0.1 and orange at 0.2, the taps come 0.06, 0.15 and 0.4 ahead: inside the late room,
        // halfway between the borders, and well before orange.
        Habits().PassLead = grade == "LATE" ? 0.6f * late : grade == "GOOD" ? 0.5f * (late + orange) : 2.0f * orange;
        HandBack();
        const auto pass = NextTouch(ContactKind::Receive, 5);
        ASSERT_TRUE(pass) << grade;
        EXPECT_EQ(Runner->Hud()->Frame().Feedback().LastGrade(), grade);
        // The exchange stores this quality for the next round and returns the one before, so the
        // three have to rise strictly from 0.
        EXPECT_GT(pass->Record.Quality, std::exchange(worse, pass->Record.Quality)) << grade;
        EXPECT_THAT(Rejections(), IsEmpty());
    }
}

TEST_P(ByHand, TheOtherStyleDoesNotServe) {
    Start();
    // The player is not handed back, so a serve within the wait could come from nothing but the
    // gesture below.
    ASSERT_TRUE(TakeOverWhen([&] { return State().Serve != nullptr; }));
    // The power band is drawn for chips alone. Each style then gets the other's gesture: a tap low
    // on the screen when swiping, an upward swipe on the court when using chips.
    EXPECT_EQ(Hud().Band.Drawn().empty(), Habits().Swipes);
    if (Habits().Swipes)
        Finger().Tap({195, 800});
    else
        Finger().Swipe(Court, Court - engine::Vec2{0, 200});
    EXPECT_FALSE(NextTouch(ContactKind::Serve, 3));
}

TEST_P(ByHand, MendsAnEarlyReceptionWithASecondTap) {
    MatchConfig config = QuickMatch();
    config.FirstServer = TeamSide::Far;
    config.Tuning.UserPassReactionOrder = false;
    config.Tuning.RelaxedReceiveWindow = 0.45f;
    Start(config);
    // Waits for a tap that came too early. It stays armed, and the second tap has to wait until
    // the window is open, or it would be early as well.
    ASSERT_EQ(NextCue({labels::EarlyTapAgain}, 30), labels::EarlyTapAgain);
    EXPECT_TRUE(State().EarlyArmed());
    ASSERT_TRUE(TakeOverWhen([&] { return State().ReceptionWindowOpen(); }));
    Finger().Tap(Habits().Swipes ? Court : Chip(ChipKind::Pass));
    // Either cue will do, as the second tap may count as perfect or as an upgrade; an empty cue
    // means that nothing came in time.
    EXPECT_NE(NextCue({labels::PerfectReceive, labels::ReceiveUpgraded}, 1), "");
    EXPECT_TRUE(NextTouch(ContactKind::Receive, 2));
}

TEST_P(ByHand, SetsToEachLane) {
    Start();
    for (int lane = 0; lane < 3; ++lane) {
        // Looks the chip up anew at each call, since the choices change while the rally goes on.
        const auto chip = [&] { return Hud().Choices.SetChips()[static_cast<std::size_t>(lane)]; };
        ASSERT_TRUE(TakeOverWhen([&] { return State().Options && chip().Available && !chip().FreeBall; }));
        // The hitter is noted before handing back, because the chips belong to the moment of
        // choice and the attack opens later.
        const AthleteId hitter = chip().Athlete;
        Habits().SetLane = lane;
        HandBack();
        const auto attack = Next<AttackPromptEvent>(nullptr, 3);
        ASSERT_TRUE(attack);
        EXPECT_EQ(attack->Hitter, hitter) << lane;
    }
    EXPECT_THAT(Rejections(), IsEmpty());
}

TEST_P(ByHand, TheSetterTips) {
    Habits().Sets = Set::Tip;
    Habits().AttackColumn = 2;
    Start();
    ASSERT_EQ(NextCue({labels::SetterTipReady}), labels::SetterTipReady);
    const auto tip = NextTouch(ContactKind::Tip, 5);
    ASSERT_TRUE(tip);
    // A team has three contacts. The setter tips with the second, so one is left; had the ball
    // gone to a hitter first, it would be none.
    EXPECT_EQ(tip->Record.RemainingLegalHits, 1);
    // Positive Z leads over the net, away from the user's half.
    EXPECT_GT(tip->Record.OutgoingVelocity.Z, 0.0f);
}

TEST_P(ByHand, RunsACombination) {
    MatchConfig config = QuickMatch();
    config.Tuning.Combinations = true;
    config.Tuning.CombinationPassThreshold = 0.5f;
    // Without a chip of its own, a combination lies in its hitter's lane.
    config.Tuning.CombinationRoutes = Habits().Swipes;
    Start(config);
    // The condition also prepares the answer: if one of the set chips carries a combination, its
    // lane becomes the lane to set to. Otherwise a separate combination chip is enough, and the
    // lane stays as it was.
    ASSERT_TRUE(TakeOverWhen([&] {
        const auto sets = Hud().Choices.SetChips();
        const auto routed = std::ranges::find_if(sets, [](const auto& chip) { return chip.Play.has_value(); });
        if (routed != sets.end()) Habits().SetLane = routed->ScreenLane;
        return routed != sets.end() || (!sets.empty() && Hud().Choices.CombinationChip());
    }));
    Habits().Sets = Set::Combination;
    HandBack();
    ASSERT_TRUE(Next<AttackPromptEvent>(nullptr, 3));
    EXPECT_TRUE(Match().UserTeam().Coordinator().ChosenPlay->Combination());
}

TEST_P(ByHand, SpikesAndTipsToEachColumn) {
    Start();
    for (const Attack how : {Attack::Spike, Attack::Tip})
        for (int column = 0; column < 3; ++column) {
            SCOPED_TRACE(column);
            ASSERT_TRUE(TakeOverWhen([&] { return State().Attack && !State().AttackAnswered(); }));
            const bool tips = how == Attack::Tip;
            // Read before handing back, since it describes the choice now on offer. Tips have
            // fixed spots numbered from -1 to 1, hence column - 1; a spike aims where its chip
            // says.
            const CourtAim spot = tips ? SpikeChipSpots::Tip(column - 1) : Hud().Spike.Chip(column).Aim;
            Habits().Attacks = how;
            Habits().AttackColumn = column;
            HandBack();
            const auto aim = AwaitAim();
            ASSERT_TRUE(aim);
            EXPECT_NEAR(aim->U, spot.U, 0.3f);
            EXPECT_NEAR(aim->V, spot.V, 0.3f);
            // A tip is struck at about 0.65 and a spike at about 0.87. With 0.08 to spare on
            // either side the ranges do not meet, so one cannot pass for the other.
            EXPECT_NEAR(aim->Power, tips ? 0.65f : 0.87f, 0.08f);
            EXPECT_TRUE(NextTouch(tips ? ContactKind::Tip : ContactKind::Attack, 3));
        }
    EXPECT_THAT(Rejections(), IsEmpty());
}

TEST_P(ByHand, StrikesAFirstBallBack) {
    Habits().AttacksFirstBalls = true;
    // Held to the end, the chip swings by itself.
    Habits().SpikePower = PowerBar::Never;
    MatchConfig config = QuickMatch();
    config.Tuning.OverpassQualityThreshold = 0.95f;
    config.Tuning.SetterSpotV = 0.3f;
    config.Tuning.UserServeShankFliesOff = false;
    Start(config);
    // A first ball that can be struck back depends on how the rallies go, so this wait is far
    // longer than the others.
    ASSERT_EQ(NextCue({labels::FirstBallSpikeReady}, 1800), labels::FirstBallSpikeReady);
    EXPECT_TRUE(NextTouch(ContactKind::Attack, 3));
}

TEST_P(ByHand, BlocksEachLane) {
    Start();
    for (int lane = 0; lane < 3; ++lane) {
        std::optional<AthleteId> attacker;
        // The condition notes the attacker as it looks. Clearing him first keeps one from an
        // earlier frame from being taken for the present one, and a threat already committed to
        // leaves no choice to make.
        ASSERT_TRUE(TakeOverWhen([&] {
            attacker.reset();
            for (const LabelledChip& chip : Hud().Choices.BlockChips())
                if (chip.ScreenLane == lane && !State().Marks.CommittedThreat) attacker = chip.Athlete;
            return attacker.has_value();
        }));
        Habits().BlockLane = lane;
        HandBack();
        // Both teams commit blocks, so those of the opponents are passed over.
        const auto block = Next<BlockCommittedEvent>([&](const auto& made) { return made.Team == State().User; }, 2);
        ASSERT_TRUE(block);
        EXPECT_EQ(block->TargetAttacker, attacker);
    }
    EXPECT_THAT(Rejections(), IsEmpty());
}

TEST_F(PlayedMatch, ATapOnAHitterSetsToHimAndOneOnAnAttackerBlocksHim) {
    AthleteId meant;
    engine::Vec2 body;
    // The last of the row, when the picture shows him well apart from the others.
    const auto standsAlone = [&](std::span<const LabelledChip> chips, TeamSide side) {
        const auto seen = [&](const LabelledChip& chip) {
            return CourtProjector().ToGui(Match().Team(side).Get(chip.Athlete).Position()).value_or(engine::Vec2{});
        };
        if (chips.size() < 2 || !std::ranges::all_of(chips, &LabelledChip::Available)) return false;
        meant = chips.back().Athlete;
        body = seen(chips.back());
        const auto apart = [&](const LabelledChip& other) { return std::abs(seen(other).X - body.X) > 50.0f; };
        return Hud().Touches.IsGameplayPoint(body) && std::ranges::all_of(chips.first(chips.size() - 1), apart);
    };
    // The choice has to stand for 0.16 before the test takes over, so the player's own answer is
    // put off to 0.2. A quicker player would choose first.
    Habits().Reaction = 0.2f;
    Start();
    ASSERT_TRUE(TakeOverWhen([&] {
        return HudState::Now() > State().OptionsShown + 0.16 && standsAlone(Hud().Choices.SetChips(), TeamSide::Near);
    }));
    Finger().Tap(body);
    const auto attack = Next<AttackPromptEvent>(nullptr, 1);
    EXPECT_TRUE(attack && attack->Hitter == meant);

    // No lane is left for the player to block by itself, so the block that follows comes from the
    // tap.
    Habits().BlockLane.reset();
    ASSERT_TRUE(TakeOverWhen([&] {
        return HudState::Now() > State().ThreatsShown + 0.16 && standsAlone(Hud().Choices.BlockChips(), TeamSide::Far);
    }));
    Finger().Tap(body);
    const auto block = Next<BlockCommittedEvent>(nullptr, 1);
    EXPECT_TRUE(block && block->TargetAttacker == meant);
}

TEST_F(PlayedMatch, ATapOnTheHitterTipsAndTheSecondOneThatCalledHimDoesNot) {
    Start();
    const auto hitterAt = [&](float height) {
        const engine::Vec3 feet = Match().UserTeam().Get(State().Attack->Hitter).Position();
        return CourtProjector().ToGui(feet + engine::Vec3{0, height, 0}).value();
    };
    // From the feet to about the top of the head, a tap anywhere on the body has to count as a tap
    // on the hitter.
    for (const float height : {0.0f, 0.4f, 0.9f, 1.8f})
        for (int lane = 0; lane < 3; ++lane) {
            Habits().SetLane = lane;
            ASSERT_TRUE(TakeOverWhen(
                [&] { return State().AttackWindowOpen(State().MatchNow()) && !State().AttackAnswered(); }));
            Finger().Tap(hitterAt(height));
            EXPECT_TRUE(NextTouch(ContactKind::Tip, 3)) << height << " m up, lane " << lane;
            HandBack();
        }

    Habits().Reaction = 0.2f;
    const auto& chip = [&] { return Hud().Choices.SetChips()[0]; };
    ASSERT_TRUE(TakeOverWhen(
        [&] { return HudState::Now() > State().OptionsShown + 0.16 && State().Options && chip().Available; }));
    // Kept for both taps: the first calls this hitter for the set, and the second hits the same
    // spot once his attack has opened. It must not be taken for a tip.
    const engine::Vec2 hitter = CourtProjector().ToGui(Match().UserTeam().Get(chip().Athlete).Position()).value();
    Finger().Tap(hitter);
    ASSERT_TRUE(Until([&] { return State().Attack != nullptr; }, 1));
    Finger().Tap(hitter);
    // Gives a tip that was wrongly armed time to show before the state is read.
    Wait(0.2);
    EXPECT_FALSE(State().ArmedTip || State().AttackAnswered());
}

TEST_F(PlayedMatch, ATapOnTheOwnHalfReturnsTheBallSafely) {
    Habits().Attacks = Attack::SafeReturn;
    Start();
    // The choice is checked in the match first, then the touch, so a failure tells whether the tap
    // was misread or the ball not returned.
    ASSERT_TRUE(Until([&] { return Match().SafeHitChosen(TeamSide::Near); }));
    EXPECT_TRUE(NextTouch(ContactKind::SafeReturn, 3));
}

TEST_F(PlayedMatch, TheMousePlaysAsAFingerDoes) {
    // The fixture's own player rests, which leaves the mouse as the one source of input.
    Player.Rests = [] { return true; };
    for (const bool swipes : {false, true}) {
        FingerPlayer mouse({.Swipes = swipes}, MousePointer);
        Start();
        for (const ContactKind kind : {ContactKind::Serve, ContactKind::Set, ContactKind::Attack})
            EXPECT_TRUE(NextTouch(kind, 90));
        // The mouse player is destroyed at the end of the round; waiting until it is idle keeps a
        // pressed button out of the next style.
        EXPECT_TRUE(Until([&] { return mouse.Finger.Idle(); }));
        EXPECT_THAT(Rejections(), IsEmpty());
    }
}

} // namespace
} // namespace presentation
