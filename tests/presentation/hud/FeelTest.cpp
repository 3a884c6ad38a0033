/*
 * Plays whole matches through the HUD with simulated fingers and checks what a touch does, down to
 * the single frame. The usual path is `Start`, then `TakeOverWhen`, which lets the scripted player
 * carry on until the wanted situation is on the screen, then a finger's deed, then a look at
 * `State()`, the cues or the next touch of the ball. `HandBack` gives the match back to the player
 * between rounds. A finger's deed is seen only when a frame has read it, so `Frame`, `Wait` or
 * `Until` must come between the deed and the check.
 */
#include <gmock/gmock.h>

#include "gameplay/simulation/Labels.h"
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"
#include "presentation/body/GestureStage.h"
#include "presentation/hud/HudFrame.h"
#include "presentation/hud/court/CourtReading.h"
#include "presentation/hud/input/Swipe.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/hud/rules/GestureRules.h"
#include "presentation/hud/skin/HudSkin.h"
#include "tests/presentation/hud/PlayedMatch.h"

using namespace gameplay;
using testing::IsEmpty;

namespace presentation {
namespace {

// The parameter is a frame rate, and the constructor sets the frame length before the test body
// starts a match: 20 gives frames of 0.05 s, 120 of about 0.0083 s. Rules that turn on one frame
// are thus tried with coarse and fine steps.
class AtFrameRate : public PlayedMatch, public testing::WithParamInterface<int> {
public:
    AtFrameRate() { Window.App.PushClock(1.0 / GetParam()); }

    // True while a reception still waits for a finger. `Ring` and `GreenLeft` dereference
    // `State().Receive`, so they may be called only while this holds.
    bool RingIsUp() const { return State().Receive && !State().Receive->Committed && !State().Receive->Automatic; }
    PassRingPhase Ring() const {
        return CourtReading::PassPhase(State(), State().SecondsTo(State().Receive->ContactSimTime));
    }
    /// Match seconds.
    float GreenLeft() const {
        // Positive while the ring is green, zero on the edge, negative after it. With the contact
        // 0.5 s away and orange starting 0.3 s before it, 0.2 s of green are left.
        return State().SecondsTo(State().Receive->ContactSimTime) - Match().OrangePassStart(State().User);
    }
    std::string_view ShownGrade() const { return Runner->Hud()->Frame().Feedback().LastGrade(); }

    /// A match in which the moment of a finger counts: a ring closes on it, for passes and for spikes.
    static MatchConfig Timed() {
        MatchConfig config = QuickMatch();
        config.Tuning.UserPassReactionOrder = config.Tuning.SettledEarlyPassIsPerfect = false;
        config.Tuning.UserAttackTimingFree = false;
        return config;
    }
};

INSTANTIATE_TEST_SUITE_P(Hud, AtFrameRate, testing::Values(20, 30, 60, 120), testing::PrintToStringParamName());

TEST_P(AtFrameRate, AFingerInTheRingsLastGreenFrameIsPerfectAndInTheNextIsNot) {
    Start();
    // Indexed by whether the ring was green when the finger was seen: `taps[1]` counts the perfect
    // ones, `taps[0]` those that came after the edge.
    int taps[2]{}, slowed = 0;
    while (taps[0] < 3 || taps[1] < 3) {
        ASSERT_TRUE(TakeOverWhen([&] { return RingIsUp() && Ring() == PassRingPhase::Perfect; }));
        // A finger that goes down now is seen in the next frame, and that frame's ring is the one that counts.
        const float framesAhead = taps[true] <= taps[false] ? 2.0f : 1.0f;
        // The frame length is real time and `GreenLeft` is match time, hence the time scale. At 60
        // frames a second and scale 1, two frames ahead stops with 0.017 to 0.033 s of green left,
        // so the next frame still sees green; one frame ahead stops with less than 0.017 s left,
        // so the next frame is past the edge.
        const auto greenEnds = [&] {
            return GreenLeft() <= framesAhead * engine::Time::Delta() * Match().Clock().TimeScale();
        };
        ASSERT_TRUE(Until([&] { return !RingIsUp() || greenEnds(); }, 5));
        // The ring can go before the edge comes near. Such a round counts for neither side, and
        // the loop looks for another ring.
        if (!RingIsUp()) continue;
        Finger().Tap(Chip(ChipKind::Pass));
        Frame();
        // On the very edge, rounding decides.
        if (!RingIsUp() || std::abs(GreenLeft()) < 1e-4f) continue;

        // The expectation follows the ring as it is now shown, not the one that was aimed for, so
        // a shift of a frame changes the count and not the verdict.
        const bool green = Ring() == PassRingPhase::Perfect;
        ++taps[green];
        // Counts the taps made while the match ran slower than its normal speed. The check after
        // the loop needs at least one, or slow motion would have gone untested.
        slowed += Match().Clock().TimeScale() < Match().Config().GameSpeed;
        EXPECT_EQ(NextCue({labels::PerfectReceive, labels::ReceiveReady}, 1),
                  green ? labels::PerfectReceive : labels::ReceiveReady);
        // The grade on display is compared only when the next touch belongs to the user's team; a
        // touch by the opponents says nothing about this tap.
        if (const auto touch = Next<ContactResolvedEvent>(nullptr, 2); touch && touch->Record.Team == State().User) {
            EXPECT_EQ(ShownGrade(), green ? "PERFECT" : "GOOD");
        }
    }
    EXPECT_GT(slowed, 0);
}

TEST_P(AtFrameRate, FingersAtThePerfectMomentGetTheBestGradeInSlowMotionAndJustAfterIt) {
    for (const bool justAfter : {false, true}) {
        MatchConfig config = Timed();
        // The first round keeps the match's own slowdown. The second turns it off and lets the
        // test slow the host clock instead, so that the finger comes shortly after full speed has
        // returned.
        config.DecisionSlowdownEnabled = !justAfter;
        Start(config);
        Habits().SwingLead = Match().AttackIdealLead();
        // `left` is the match time until the finger is due, not until the contact. With a lead of
        // 0.2 s, the crawl at quarter speed lasts from 0.5 to 0.3 s before the contact, and the
        // last 0.1 s before the finger run at full speed.
        const auto crawlUntilJustBefore = [&](float contact, float lead) {
            const float left = State().SecondsTo(contact) - lead;
            Match().SetHostTimeScale(justAfter && left > 0.1f && left < 0.3f ? 0.25f : 1.0f);
        };
        const auto called = [&](std::string_view cue) {
            return std::ranges::count(Match().Events().OfType<LiveCueEvent>(), cue,
                                      [](const auto& live) { return live->Cue; });
        };
        ASSERT_TRUE(Until([&] {
            const TeamSide user = State().User;
            // Worked out again in each frame, because the perfect zone and the room for a late
            // pass are asked of the running match.
            Habits().PassLead = PassRing::Sweet(Match().PerfectPassZone(user), Match().LatePassRoom(user));
            // Full speed is set first, so a crawl ends when its ring or attack is gone. Should
            // both be open, the attack is set last and decides.
            Match().SetHostTimeScale(1.0f);
            if (RingIsUp()) crawlUntilJustBefore(State().Receive->ContactSimTime, *Habits().PassLead);
            if (State().Attack) crawlUntilJustBefore(State().Attack->ContactSimTime, *Habits().SwingLead);
            // The events are counted only in every 64th frame, since each count walks through the
            // whole list of cues. The frame test must stand first to spare that work.
            return engine::Time::Frame() % 64 == 0 && called(labels::PerfectReceive) >= 4 &&
                   called(labels::PerfectAttack) >= 3;
        }));
        // One worse cue anywhere in the run is a failure, however many perfect ones there were.
        for (const std::string_view worse :
             {labels::ReceiveReady, labels::EarlyTapAgain, labels::EarlyAttack, labels::NoHit})
            EXPECT_EQ(called(worse), 0) << worse << (justAfter ? " just after" : " in slow motion");
        EXPECT_THAT(Rejections(), IsEmpty());
    }
}

TEST_F(PlayedMatch, AFingerThatComesAfterTheFramesAdvanceIsGradedAtTheMomentThatTheMatchWillGiveIt) {
    Start();
    ASSERT_TRUE(Until([&] { return State().Receive != nullptr; }));
    Frame();
    // The stamp lies 0.01 s after the newest one the HUD knows. The forecast must be taken before
    // the next frame, because it is then compared with what the match clock itself says of the
    // same stamp.
    const InputStamp stamp = State().Stamp() + 0.01;
    const MatchMoment expected = State().MappedOrNow(stamp);
    Frame();
    EXPECT_NEAR(Match().Clock().TryMapTimestamp(stamp.Seconds).value(), expected.Seconds, 1e-3);
}

TEST_F(PlayedMatch, AChipAnswersInTheFrameOfThePress) {
    Start();
    // The asserts inside return from the lambda alone, and for that it has to return nothing.
    const auto press = [&](ChipKind kind) {
        const auto shown = [&] {
            return !Hud().Band.Drawn().empty() && std::ranges::count(Hud().Band.Drawn(), kind, &DrawnChip::Kind) > 0;
        };
        ASSERT_TRUE(TakeOverWhen([&] { return shown() && !State().AttackAnswered(); }));
        // A finger makes one change a frame, and its last lift may not have been read yet.
        ASSERT_TRUE(Until([] { return engine::Input::Touches().empty(); }, 1));
        Finger().Tap(Chip(kind));
        // Exactly one frame passes between the press and the check, which is the whole point; a
        // longer wait would hide a late answer.
        Frame();
    };
    press(ChipKind::Serve);
    EXPECT_TRUE(State().ServeHold);
    press(ChipKind::Pass);
    // The command is still in the queue here: the HUD has answered the press before the match has
    // taken it.
    EXPECT_EQ(Match().Commands().PendingCount(), 1u);
    press(ChipKind::Spike);
    EXPECT_TRUE(State().SpikeHold);
    press(ChipKind::Tip);
    // Either is an answer: a tip before its window is armed and waits, and one inside it is sent.
    EXPECT_TRUE(State().ArmedTip || State().AttackAnswered());
}

TEST_F(PlayedMatch, WhatAFingerHasAnsweredIsNotAskedForAgainBeforeTheMatchConfirmsIt) {
    UseControls(ControlStyles::Both);
    Start();
    const HudSkin skin;
    // The HUD can ask in two ways, by a chip of this kind or by any words in the prompt, and both
    // must be silent after an answer.
    const auto asks = [&](ChipKind kind) {
        return std::ranges::count(Hud().Band.Drawn(), kind, &DrawnChip::Kind) > 0 ||
               !ActionPrompts::Prompt(Hud(), skin.Texts).empty();
    };
    ASSERT_TRUE(TakeOverWhen([&] { return State().Serve && asks(ChipKind::Serve); }));
    Finger().Swipe(Court, Court - engine::Vec2{0, 200});
    ASSERT_TRUE(Until([&] { return State().Marks.ServeSent; }, 1));
    // Walks through the frames between the sent serve and the end of its prompt, which is where a
    // second request could show.
    for (; State().Serve; Frame()) ASSERT_FALSE(asks(ChipKind::Serve));

    HandBack();
    ASSERT_TRUE(TakeOverWhen([&] { return State().Receive && asks(ChipKind::Pass); }));
    Finger().Tap(Court);
    ASSERT_TRUE(Until([&] { return State().Marks.ReceiveTapGrade.has_value(); }, 1));
    for (; State().Receive; Frame()) ASSERT_FALSE(asks(ChipKind::Pass));
}

TEST_F(PlayedMatch, NothingActsOnAFingerThatWasDownBeforeTheMatchAppeared) {
    // The scripted player would otherwise serve by himself, and `ServeSent` would prove nothing
    // about these two fingers.
    Player.Rests = [] { return true; };
    Hand second(1);
    Finger().Down({195, 800});
    Start();
    ASSERT_TRUE(Until([&] { return State().Serve != nullptr; }));
    // The second finger comes down on the chip while the first, which is older than the match, is
    // still held. Neither it nor the later movement of the first may serve.
    second.Down(Chip(ChipKind::Serve));
    Frame();
    second.Up();
    Finger().Move({195, 400});
    Finger().Up(0.1);
    Wait(1.0);
    EXPECT_FALSE(State().Marks.ServeSent);

    // Once the old finger is up, a fresh swipe must work, so the block ends with the touch that
    // caused it.
    Finger().Swipe({195, 600}, {195, 300});
    EXPECT_TRUE(NextTouch(ContactKind::Serve, 5));
}

// ---- What is entered ahead of its prompt

TEST_F(PlayedMatch, AServeInTheDeadBallCallsTheWhistleAndWaitsForIt) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return Match().Phase() == MatchPhase::DeadBall && State().CanPrimeServe(); }));
    Finger().Swipe(Court, Court - engine::Vec2{0, 200});
    // The swipe shortens the dead ball, but the serve must still be queued when the phase changes,
    // and is struck only later.
    EXPECT_TRUE(Until([&] { return Match().Phase() != MatchPhase::DeadBall; }, 0.4));
    EXPECT_TRUE(Hud().Serve.Queued());
    ASSERT_TRUE(NextTouch(ContactKind::Serve, 20));
    // Pins the power of a swipe of 200 units; the swipe of 300 in
    // `AFingerThatLeavesAServeChipSwipes` is held to 0.909.
    EXPECT_NEAR(Match().LastServe()->Power, 0.808f, 0.01f);
}

TEST_F(PlayedMatch, AServeSwipedUpGoesToTheMiddleWhereverTheCameraLooks) {
    Start();
    for (const float side : {-4.0f, 4.0f}) {
        ASSERT_TRUE(TakeOverWhen([&] { return Match().Phase() == MatchPhase::DeadBall && State().CanPrimeServe(); }));
        // Returns false on purpose, so that `Until` runs for its full second and renews the
        // celebration in each frame, with its end kept one match second ahead.
        const auto scorerCelebrates = [&] {
            GestureStage::Playing(Match(), {side, 1.4f, -9.0f}, Match().Clock().SimTime() + 1.0f);
            return false;
        };
        ASSERT_FALSE(Until(scorerCelebrates, 1.0));
        ASSERT_EQ(Match().Phase(), MatchPhase::DeadBall);
        Finger().Swipe(Court, Court - engine::Vec2{0, 200});
        ASSERT_TRUE(NextTouch(ContactKind::Serve, 20));
        // Compared exactly: a swipe straight up must give the middle itself and not a value close
        // to it that drifts with the camera.
        EXPECT_EQ(Match().LastServe()->U, 0.0f) << side;
        HandBack();
    }
}

TEST_F(PlayedMatch, AServeGoesToTheCornerThatIsSwipedAtWhereverTheCameraIs) {
    // Reads the aim of a swipe without letting it serve. The drag has the same length of 230
    // whatever the distance: for a spot at (195, 325), 460 above the thumb, the factor is 0.5 and
    // the finger goes to (195, 555). Then the gesture is cancelled and the queue emptied, so that
    // the same dead ball can be used for the next corner.
    const auto serveSwipedAt = [&](engine::Vec2 spot) {
        constexpr engine::Vec2 thumb{195, 785};
        Hud().Gestures.BeginGesture({0, thumb, State().Stamp()});
        State().Drag->MoveTo(thumb + (spot - thumb) * (230.0f / engine::Vec2::Distance(spot, thumb)));
        const float u = Swipe(State()).Aim.U;
        State().CancelGesture();
        // The dead ball goes on.
        while (Match().Commands().TryDequeue()) continue;
        return u;
    };
    using enum LiveCameraDirector::StillView;
    for (const auto view : {Standard, Mixed, Action}) {
        int aimed = 0, missed = 0;
        Start();
        ASSERT_TRUE(Until([&] { return State().Serve != nullptr; }));
        LiveCameraDirector::View = view;
        for (int point = 0; point < 3; ++point) {
            ASSERT_TRUE(
                TakeOverWhen([&] { return Match().Phase() == MatchPhase::DeadBall && State().CanPrimeServe(); }));
            // `whistle` is set anew in each frame without a serve prompt, so it ends up at the
            // last moment before the prompt. The loop thus covers the rest of the dead ball and
            // two real seconds after it, while the camera may still be moving.
            for (RealMoment whistle; !State().Serve || HudState::Now() < whistle + 2.0; Frame()) {
                if (!State().Serve) whistle = HudState::Now();
                for (const float corner : {-3.6f, 3.6f}) {
                    const auto seen =
                        CourtProjector().ToGui(TeamSpace::OpponentCourtToWorld(State().User, corner, 6.9f));
                    ++aimed;
                    // The corner must come out exactly as it was put in, so the aim has to lock on
                    // to it.
                    missed += serveSwipedAt(seen.value()) != corner;
                }
            }
            HandBack();
        }
        // Keeps the next check from passing on too few samples. Each frame adds two, so more than
        // 500 frames must have been looked at.
        EXPECT_GT(aimed, 1000);
        EXPECT_EQ(missed, 0) << "of " << aimed << " in view " << static_cast<int>(view);
    }
}

TEST_F(PlayedMatch, AChipServeThatWaitsForTheWhistleGivesWayToASwipe) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return Match().Phase() == MatchPhase::DeadBall && Hud().Serve.ChipsOffered(); }));
    Finger().Tap(Chip(ChipKind::Serve, 0));
    ASSERT_TRUE(Until([&] { return Hud().Serve.Queued() && Finger().Idle(); }, 1));
    // The finger goes down while the chip's serve is still queued and stays down over the whistle.
    // The serve must then hold back, as the check 0.2 s after the prompt shows, until the swipe is
    // finished.
    Finger().Down(Court);
    ASSERT_TRUE(Until([&] { return State().Serve != nullptr; }, 10));
    Wait(0.2);
    EXPECT_FALSE(State().ServeAnswered());
    Finger().Move(Court - engine::Vec2{0, 200});
    Finger().Up();
    ASSERT_TRUE(NextTouch(ContactKind::Serve, 5));
    EXPECT_EQ(Match().LastServe()->U, 0.0f);
}

TEST_F(PlayedMatch, ATipThatWaitsForGreenGivesWayToWhatIsDoneNext) {
    // Starts a new match and taps the hitter on the court before the attack window is open, which
    // leaves a tip armed and the finger free.
    const auto armTip = [&] {
        Start();
        ASSERT_TRUE(TakeOverWhen([&] { return State().Attack && !State().AttackWindowOpen(State().MatchNow()); }));
        Finger().Tap(CourtProjector().ToGui(Match().UserTeam().Get(State().Attack->Hitter).Position()).value());
        ASSERT_TRUE(Until([&] { return State().ArmedTip && Finger().Idle(); }, 0.2));
    };
    // With the same drag begun over the armed tip, lifting inside the window plays the spike; a
    // finger that stays down lets the tip go ahead.
    for (const bool lifts : {true, false}) {
        armTip();
        Finger().Down(Court);
        Finger().Move(Court - engine::Vec2{0, 200});
        ASSERT_TRUE(Until([&] { return State().AttackWindowOpen(State().MatchNow()); }, 3));
        Wait(0.1);
        if (lifts) Finger().Up();
        EXPECT_TRUE(NextTouch(lifts ? ContactKind::Attack : ContactKind::Tip, 3));
        Finger().Up();
    }
    armTip();
    // A tap below the middle of the court replaces the armed tip by a safe return.
    Finger().Tap(Court + engine::Vec2{0, 130});
    EXPECT_TRUE(NextTouch(ContactKind::SafeReturn, 5));
}

TEST_F(PlayedMatch, AReplayThatIsDueGivesWayToAServe) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return Runner->ReplayPlaying() && State().CanPrimeServe(); }));
    // The first match only serves to find out when the replay comes. The second must run the same
    // course up to then, or this time means nothing.
    const float due = Match().Clock().SimTime();

    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return Match().Clock().SimTime() >= due - 0.05f; }));
    ASSERT_FALSE(Runner->ReplayPlaying());
    // The finger goes down just before the replay is due, and for half a second it must not appear
    // even for one frame.
    Finger().Down(Court);
    EXPECT_FALSE(Until([&] { return Runner->ReplayPlaying(); }, 0.5)) << "it flashes up and is gone";
}

TEST_F(PlayedMatch, AFingerThatLeavesAServeChipSwipes) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return State().Serve != nullptr; }));
    const engine::Vec2 chip = Chip(ChipKind::Serve, 1);
    Finger().Swipe(chip, chip - engine::Vec2{0, 300});
    ASSERT_TRUE(NextTouch(ContactKind::Serve, 5));
    EXPECT_NEAR(Match().LastServe()->Power, 0.909f, 0.01f);
}

TEST_F(PlayedMatch, APerfectServeIsPraisedAtOnceButInADrillTheCoachSaysWhereItFell) {
    for (const bool drill : {false, true}) {
        MatchConfig config = QuickMatch();
        if (drill) config.WarmUp.emplace();
        Start(config);
        ASSERT_TRUE(TakeOverWhen([&] { return State().Serve && Hud().Serve.ChipsOffered(); }));
        Finger().Down(Chip(ChipKind::Serve, 1));
        ASSERT_TRUE(Until([&] { return State().ServeBar().BandOf(Hud().Serve.HoldPower()) == PowerBand::Perfect; }, 2));
        Finger().Up();
        ASSERT_TRUE(Until([&] { return State().Marks.ServeSent; }, 1));
        // Both rounds release in the perfect band. Without a drill the words must be these; with
        // one they must be others.
        EXPECT_EQ(State().Cue.Words(HudState::Now(), true) == "PERFECT SERVE", !drill);
    }
}

TEST_F(PlayedMatch, AGaugeDoesNotLeapWhenAFrameHangs) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return State().Serve != nullptr; }));
    Finger().Down(Chip(ChipKind::Serve, 1));
    Wait(0.6);
    // Gives the next frame a length of its own and returns how much the gauge grew in it.
    const auto growth = [&](double frame) {
        const auto share = [&] { return State().ServeHold.value().HeldShare(HudState::Now()); };
        const float before = share();
        Window.App.PushClock(frame);
        Frame();
        return share() - before;
    };
    const float quick = growth(1.0 / 15.0);
    // A gauge that is already full would not grow, and the comparison below would have no measure.
    EXPECT_GT(quick, 0.0f);
    // Frames of 0.5 and 0.16 s are 7.5 and 2.4 times as long as the quick one, so a gauge that
    // simply followed the frame's length would break the limit of twice its growth.
    for (const double hang : {0.5, 0.16}) EXPECT_LT(growth(hang), 2.0f * quick) << hang;
}

TEST_F(PlayedMatch, AGaugeKeepsToRealTimeWhereAllFramesAreLong) {
    // The counterpart of the test above: here long frames are the rule, so the gauge must not be
    // held back. The clock is set before the start so that the match knows no other pace.
    Window.App.PushClock(0.1);
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return State().Serve != nullptr; }));
    // By then the display knows the machine.
    Wait(0.3);
    Finger().Down(Chip(ChipKind::Serve, 1));
    Wait(ServeControls::ChargeSeconds + 0.1);
    EXPECT_GE(State().ServeHold.value().HeldShare(HudState::Now()), 0.99f);
}

TEST_F(PlayedMatch, ASetSwipedDuringTheReceptionIsPlayedWhenItsOptionsCome) {
    Start();
    const auto chosen = [&] {
        if (!TakeOverWhen([&] {
                return State().Receive && State().CanPrimeSet() &&
                       State().SecondsTo(State().Receive->ContactSimTime) < 0.25f;
            }))
            return false;
        Finger().Swipe(Court, Court - engine::Vec2{100, 0});
        // The swipe comes before there are any options, so an attack prompt within 1.5 s shows
        // that the early choice was kept.
        return Next<AttackPromptEvent>(nullptr, 1.5) != nullptr;
    };
    // Not every pass leaves a hitter on the left.
    EXPECT_TRUE(chosen() || chosen() || chosen());
    // Speaks of the last try, as the chain above stops at the first that succeeds.
    EXPECT_LT(State().HitterU(), -1.0f);
}

TEST_F(PlayedMatch, ATipPressedBeforeItsWindowWaitsForIt) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] {
        return Hud().Spike.ChipsOffered() && State().Attack && State().SecondsTo(State().Attack->ContactSimTime) > 1.5f;
    }));
    Finger().Tap(Chip(ChipKind::Tip));
    Frame();
    EXPECT_TRUE(State().ArmedTip);
    // Armed is not answered: nothing has been sent to the match until the window opens.
    EXPECT_FALSE(State().AttackAnswered());
    EXPECT_TRUE(NextTouch(ContactKind::Tip, 8));
}

TEST_F(PlayedMatch, ABlockThatIsSwipedTooLateIsNotSaidToBeEarly) {
    // The scripted player must not block, or his own answer could close the prompt and set the
    // cue.
    Habits().BlockLane.reset();
    Start();
    ASSERT_TRUE(TakeOverWhen([&] {
        const auto& planned = Match().Ball().PlannedContact;
        // The threats are gone but the opponents' attack is still to come: too late to choose a
        // block, though the ball has not yet been hit.
        return !State().Threats && planned && planned->Team != State().User && planned->Kind == ContactKind::Attack;
    }));
    Finger().Swipe(Court, Court - engine::Vec2{100, 0});
    Frame();
    Frame();
    EXPECT_NE(State().Cue.Words(HudState::Now(), false), Loc::T("hud.cue.not-yet"));
}

TEST_F(PlayedMatch, ASwipeToAClosedLaneIsToldWhy) {
    Habits().Swipes = true;
    Start();
    // Indexed by screen lane: left, up, right. Up has a negative Y because the screen counts
    // downwards.
    constexpr engine::Vec2 Ways[]{{-100, 0}, {0, -100}, {100, 0}};
    const auto expectWords = [&](int lane, std::string_view reason) {
        Finger().Swipe(Court, Court + Ways[lane]);
        EXPECT_TRUE(Until([&] { return State().Cue.Words(HudState::Now(), false) == reason; }, 0.5)) << reason;
        HandBack();
    };
    for (const std::int32_t style : {ControlStyles::Swipes, ControlStyles::Both}) {
        SCOPED_TRACE(ControlStyles::Name(style));
        UseControls(style);
        std::optional<LabelledChip> closed;
        ASSERT_TRUE(TakeOverWhen([&] {
            // The condition is tried in frame after frame, so a chip found closed earlier must be
            // forgotten first.
            closed.reset();
            for (const LabelledChip& chip : Hud().Choices.SetChips())
                if (!chip.Available) closed = chip;
            return closed.has_value();
        }));
        expectWords(closed->ScreenLane, closed->Reason);

        std::optional<int> unthreatened;
        ASSERT_TRUE(TakeOverWhen([&] {
            for (int lane = 0; lane < 3 && State().Threats; ++lane)
                if (!GestureRules::ThreatInLane(State().Threats->Threats, State().User, lane)) unthreatened = lane;
            return unthreatened && State().Threats;
        }));
        expectWords(*unthreatened, labels::ChipNoHitter);
    }
}

// ---- What must not be played

TEST_F(PlayedMatch, AChipThatIsHeldIntoAPauseOrTakenAwayNeverSwings) {
    const std::function<void()> interruptions[]{
        [&] { Finger().Cancel(); },
        [&] { Runner->Hud()->SuspendInteraction(); },
        [&] { engine::Screen::Resize(400, 844); },
        [&] {
            State().Send(std::make_shared<PauseMatchCommand>(State().User, State().Stamp().Seconds));
            Wait(0.1);
            Runner->Hud()->ShowResumeCountdown(0.5f);
        },
    };
    Start();
    for (const auto& interrupt : interruptions) {
        ASSERT_TRUE(TakeOverWhen([&] { return Hud().Spike.ChipsOffered() && State().Attack; }));
        Finger().Down(Chip(ChipKind::Spike));
        Frame();
        ASSERT_TRUE(State().SpikeHold);
        interrupt();
        // Waits for either outcome, so that a swing ends the wait as well. The next check then
        // tells them apart: the attack must have lapsed without an answer.
        EXPECT_TRUE(Until([&] { return !State().Attack || State().AttackAnswered(); }, 10));
        EXPECT_FALSE(State().Attack);
        EXPECT_FALSE(State().SpikeHold);
        Finger().Up();
    }
}

TEST_F(PlayedMatch, AThumbThatStaysDownAfterItsPromptChoosesNothingWhenItSwipesOnOrIsLifted) {
    Start();
    // A pointer of its own, so that the scripted player can go on with his finger while this thumb
    // stays down.
    Hand thumb{1};
    for (const ChipKind kind : {ChipKind::Pass, ChipKind::Spike, ChipKind::Tip, ChipKind::Block}) {
        const bool attacks = kind == ChipKind::Spike || kind == ChipKind::Tip;
        // For the attack chips the player leaves attacks alone, so that the prompt is still open
        // when the thumb comes down on it.
        Habits().Attacks = attacks ? PlayerHabits::Attack::Never : PlayerHabits::Attack::Spike;
        for (int tried = 0; tried < 2;) {
            std::optional<engine::Vec2> chip;
            ASSERT_TRUE(TakeOverWhen([&] {
                chip.reset();
                for (const DrawnChip& drawn : Hud().Band.Drawn())
                    if (drawn.Kind == kind) chip = drawn.Area.Center();
                return chip && (!attacks || (State().Attack && HeldSpikeLands()));
            }));
            thumb.Down(kind == ChipKind::Pass ? Court : *chip);
            // The thumb rests until its own prompt has lapsed; only then is it a leftover finger.
            ASSERT_TRUE(Until([&] { return !State().Receive && !State().Attack && !State().Threats; }, 10));
            HandBack();

            const auto ended = [&] { return Match().Phase() != MatchPhase::InPlay; };
            // The prompt that follows: a block after an attack, a set after a pass or a block.
            const auto asks = [&] { return attacks ? State().Threats != nullptr : State().Options != nullptr; };
            ASSERT_TRUE(TakeOverWhen([&] { return asks() || ended(); }));
            // If the rally ends before that prompt comes, the round is not counted and is played
            // again.
            if (!ended()) {
                Wait(0.2);
                thumb.Move(Court - engine::Vec2{100, 0});
                thumb.Up();
                Wait(0.2);
                const HudMarks& marks = State().Marks;
                EXPECT_FALSE(attacks ? marks.CommittedThreat.has_value() : marks.ChosenOption.has_value())
                    << static_cast<int>(kind);
                ++tried;
            }
            // After a rally that ended early the thumb is still down and must be let go before the
            // next round.
            thumb.Cancel();
            HandBack();
        }
    }
}

TEST_F(PlayedMatch, AFingerOnAServeOrSetChipDoesNothingOnceThePictureHasChangedUnderIt) {
    Start();
    for (const ChipKind kind : {ChipKind::Serve, ChipKind::Set}) {
        const auto open = [&](const DrawnChip& chip) { return chip.Kind == kind && chip.Column == 0 && chip.Open; };
        ASSERT_TRUE(TakeOverWhen([&] { return std::ranges::any_of(Hud().Band.Drawn(), open); }));
        Wait(0.1);
        Finger().Down(Chip(kind));
        Frame();
        // Stands for the change of picture between the press and the lift.
        Runner->Hud()->CancelCameraCaptures();
        Finger().Up(0.05);
        Wait(0.2);
        // For the set, the options must still be open, or the missing choice might only mean that
        // the prompt had run out.
        EXPECT_TRUE(kind == ChipKind::Serve ? !State().Marks.ServeSent
                                            : State().Options && !State().Marks.ChosenOption);
    }
}

TEST_F(PlayedMatch, ADoubleTapOnASetChipDoesNotSwingButAQuickHoldDoes) {
    Start();
    // The second press of 0.08 s is the end of a double tap and must not swing; the one of 0.4 s
    // is meant as a hold and must.
    for (const double held : {0.08, 0.4}) {
        ASSERT_TRUE(TakeOverWhen([&] { return State().Options && Hud().Choices.SetChips()[0].Available; }));
        Wait(0.1);
        // Taken before the first tap, as the second press must hit the same point when the set
        // chips have given way.
        const engine::Vec2 chip = Chip(ChipKind::Set);
        Finger().Tap(chip);
        Wait(0.2);
        Finger().Down(chip);
        Frame();
        ASSERT_TRUE(State().SpikeHold);
        Finger().Up(held);
        Wait(held + 0.05);
        EXPECT_EQ(State().AttackAnswered(), held > 0.25);
    }
}

TEST_F(PlayedMatch, TheMarkOfARejectedChoiceIsTakenBack) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return Hud().Choices.BlockChips().size() > 1; }));
    const auto threats = State().Threats->Threats;
    Hud().Choices.CommitBlockThreat(threats[0], LessonInputSource::Chip);
    Wait(0.05);
    // An attacker the match does not accept. The mark must go back to the choice that stood
    // before, not to none.
    Hud().Choices.CommitBlockThreat({AthleteId{99}}, LessonInputSource::Chip);
    ASSERT_TRUE(Next<CommandRejectedEvent>(nullptr, 0.2));
    EXPECT_EQ(State().Marks.CommittedThreat, threats[0].Attacker);
}

TEST_F(PlayedMatch, AFingerThatWasMeantForThePromptBeforeChoosesNothing) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return Hud().Choices.SetterTipOffered(); }));
    // Comes in the very frame in which the tip is first offered, so it can only belong to the
    // prompt before. `FingerPlayer::Set` waits out `SetTapGuardSeconds` for the same reason.
    Finger().Tap(Court);
    Wait(0.1);
    EXPECT_FALSE(State().Marks.ChosenOption);
    EXPECT_EQ(State().Cue.Words(HudState::Now(), false), "SWIPE LEFT, UP OR RIGHT TO SET");

    Habits().Swipes = true;
    ASSERT_TRUE(TakeOverWhen([&] { return State().Threats && !Hud().Band.Drawn().empty(); }));
    const engine::Vec2 chip = Hud().Band.Drawn().front().Area.Center();
    ASSERT_TRUE(Until([&] { return !State().Threats; }, 10));
    Wait(0.15);
    // The place of a chip stays closed to gestures for a while after its prompt, here 0.15 s, so
    // that a late finger does not act on the court beneath.
    EXPECT_FALSE(Hud().Touches.IsGameplayPoint(chip));
}

} // namespace
} // namespace presentation
