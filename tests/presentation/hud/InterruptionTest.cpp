/*
 * Interrupts running matches with pauses, lost focus, resizes, skipped replays and random touches,
 * and checks that play neither sticks nor takes a touch that was not meant for it. Most tests wait
 * for a moment with TakeOverWhen, act with the finger, and use HandBack where the match has to
 * play on afterwards. PlayedSession puts a session controller around the played match, with its
 * profile kept in memory; the other tests run a match without a session.
 */
#include <random>

#include "app/profile/save/JsonProfileCodec.h"
#include "base/Clock.h"
#include "engine/platform/Preferences.h"
#include "presentation/hud/MatchFinishDirector.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/sound/CourtAudio.h"
#include "tests/presentation/hud/PlayedMatch.h"
#include "tools/harness/MemoryFiles.h"

using namespace gameplay;
using engine::Vec2;

namespace presentation {
namespace {

Vec2 PauseButton() { return HudSkin::ScreenLayout().Pause.Center(); }

/// A match takes its seed from the clock.
struct CountingClock final : base::Clock {
    // Each reading is one higher than the last, so successive matches read different values, yet
    // the sequence is the same in each run.
    std::int64_t UtcTicks() override { return ++Ticks; }
    std::string LocalDay() override { return "2026-01-05"; }

    std::int64_t Ticks = 639'000'000'000'000'000;
};

/// Quick matches as the application plays them.
class PlayedSession : public PlayedMatch {
public:
    PlayedSession() {
        Session = &engine::Node::Create("Brimvale").Add<MatchSessionController>();
        Session->StagePresentation = false;
        Session->Initialize(
            std::make_unique<app::ProfileRepository>("Profile", std::make_unique<app::JsonProfileCodec>(),
                                                     std::make_unique<app::AtomicProfileWriter>(Disk), Disk));
        // The edit needs the profile repository, so it comes after Initialize, and before the
        // first match starts.
        Session->Save([](app::ProfileData& profile) { profile.TeachingMatchComplete = true; });
        NextMatch();
    }
    // The scene goes first, in the destructor's body: its nodes still use Disk and Clock, and
    // members are destroyed only after the body has run.
    ~PlayedSession() override { engine::Scene::Clear(); }

    // Results have to be acknowledged before another match can follow them. Runner is fetched anew
    // because the pointer from the match before is stale.
    void NextMatch() {
        if (Session->Destination() == app::AppDestination::Results)
            Session->AcknowledgeResult(app::AppDestination::Home);
        Session->StartExhibition("local_club", app::MatchDifficulty::Introductory);
        Runner = Session->Runner();
    }
    void LoseQuickly() {
        // The whole set of habits is replaced. Swipes is carried over because it belongs to the
        // control style under test; habits not named here fall back to their defaults.
        Habits() = {.Swipes = Habits().Swipes,
                    .ServePower = 1.04f,
                    .ServeLength = 1.75f,
                    .Passes = PlayerHabits::Pass::Never,
                    .BlockLane = std::nullopt};
    }

    /// The display's prompts are those that the match has open for the user.
    void ExpectNoStuckPrompt() const {
        const auto open = Match().OpenPrompts();
        // Nothing shown is fine. A prompt that is shown must match exactly one open opportunity; a
        // count of 0 means that it has outlived its moment. The reverse is not checked: an open
        // prompt may be missing from the display.
        const auto expectOpen = [&](const auto& shown) {
            EXPECT_TRUE(!shown ||
                        std::ranges::count(open, shown->Opportunity, &MatchSimulation::OpenPrompt::Opportunity) == 1);
        };
        expectOpen(State().Serve);
        expectOpen(State().Receive);
        expectOpen(State().Options);
        expectOpen(State().Attack);
        expectOpen(State().Threats);
    }

    CountingClock Clock;
    // Declared after Clock, which it refers to, and in force before the constructor's body starts
    // the first match.
    base::Clock::StandIn UsesClock{Clock};
    MemoryFiles Disk;
    MatchSessionController* Session = nullptr;
};

using SessionByHand = InEachStyle<PlayedSession>;
using AloneByHand = InEachStyle<PlayedMatch>;
INSTANTIATE_TEST_SUITE_P(Hud, SessionByHand, EachControlStyle(), StyleName);
INSTANTIATE_TEST_SUITE_P(Hud, AloneByHand, EachControlStyle(), StyleName);

TEST_P(SessionByHand, ThePauseButtonStopsTheMatchAndItGoesOnAfterTheCountdown) {
    ASSERT_TRUE(TakeOverWhen([&] { return Match().Phase() == MatchPhase::InPlay; }));
    Finger().Tap(PauseButton());
    Wait(0.2);
    ASSERT_TRUE(Session->Paused());
    // Read once the pause is in force. The same tick after the swipe and 0.45 seconds of countdown
    // shows that neither moved the simulation.
    const auto tick = Match().Clock().Tick();
    Finger().Swipe(Court, Court - Vec2{0, 200});
    Wait(1.0);
    Session->Resume();
    Wait(0.45);
    EXPECT_EQ(Match().Clock().Tick(), tick);
    HandBack();
    EXPECT_TRUE(NextTouch(ContactKind::Set, 90));
}

TEST_P(SessionByHand, ATapSkipsTheFinish) {
    LoseQuickly();
    ASSERT_TRUE(TakeOverWhen([&] { return State().MatchOver; }));
    Finger().Tap(Court);
    // Asks the session, since the fixture's own Runner is not cleared when the match goes away.
    EXPECT_TRUE(Until([&] { return !Session->Runner(); }, 0.2));
    EXPECT_EQ(Session->Destination(), app::AppDestination::Results);
}

TEST_F(PlayedSession, AFinishWhoseClockStandsStillEndsAfterNineRealSeconds) {
    LoseQuickly();
    ASSERT_TRUE(Until([&] { return Runner->Finish()->Armed(); }));
    Runner->AdvanceBlocked = true;
    // After 8.9 seconds the match must still be there, and after 9.1 it must be gone, which
    // brackets the limit of nine.
    Wait(8.9);
    EXPECT_TRUE(Session->Runner());
    Wait(0.2);
    EXPECT_EQ(Session->Destination(), app::AppDestination::Results);
}

TEST_F(PlayedSession, TenThousandRandomFingersDoNoHarm) {
    Player.Rests = [] { return true; };
    Window.App.PushClock(1.0 / 30.0);
    // A fixed seed repeats the same run. One more or one fewer draw anywhere shifts all that
    // follow, and with them the counts checked at the end.
    std::mt19937 random(7);
    const auto oneIn = [&](unsigned n) { return random() % n == 0; };
    const auto anywhere = [&] {
        const Vec2 screen = engine::Screen::Size();
        const float across = static_cast<float>(random() % 1000) / 1000.0f,
                    down = static_cast<float>(random() % 1000) / 1000.0f;
        // One point in three is pressed into the lowest fifth of the screen: with down = 0.5 and a
        // height of 844 it lands at 0.9 * 844 = 759.6 instead of 422.
        return Vec2{across * screen.X, (oneIn(3) ? 0.8f + 0.2f * down : down) * screen.Y};
    };
    constexpr int Sizes[][2]{{390, 844}, {360, 640}, {768, 1024}, {844, 390}, {430, 932}};

    Hand hands[]{Hand(0), Hand(1), Hand(2), Hand(MousePointer)};
    int fingers = 0, matches = 0, pauses = 0, resizedSwipes = 0;
    // Frame runs between passes, so the hands act between frames. The first failure ends the loop,
    // or it would be reported again on each pass.
    for (; (fingers < 10'000 || matches < 3) && !HasFailure(); Frame()) {
        ASSERT_LT(engine::Time::Now(), 3600.0f) << "the match stands still";
        // Now and then all fingers are up, as a pause demands it.
        const bool resting = std::fmod(engine::Time::Now(), 3.0f) < 0.7f;
        for (Hand& hand : hands) {
            // Steps even while resting, so that strokes already queued run to their end and the
            // fingers do come up.
            hand.Step();
            if (resting || !hand.Idle()) continue;
            ++fingers;
            hand.Down(anywhere());
            while (oneIn(2)) hand.Move(anywhere(), 0.03);
            // The whole stroke is queued at once, with one move on average, so a cancel too takes
            // effect after the moves and not right away.
            oneIn(20) ? hand.Cancel() : hand.Up(oneIn(6) ? 0.4 : 0.0);
        }
        // Has to come before the prompts are checked, because they are read from the running
        // match.
        if (!Session->Runner()) {
            ++matches;
            NextMatch();
            ASSERT_TRUE(Runner) << Session->Error();
        }
        ExpectNoStuckPrompt();

        if (Session->Paused() && oneIn(5)) Session->Resume();
        if (oneIn(400)) Session->Pause(), ++pauses;
        if (oneIn(2000)) Window.App.SetPaused(true), Window.App.SetPaused(false);
        if (oneIn(500)) UseControls(static_cast<std::int32_t>(random() % 3));
        // Resizes only during a drag, so each one counted has struck a stroke in progress.
        if (State().Drag && oneIn(150)) {
            const auto& size = Sizes[random() % std::size(Sizes)];
            engine::Screen::Resize(size[0], size[1]);
            ++resizedSwipes;
        }
    }
    // Without enough pauses and resizes the run would have passed without testing them.
    EXPECT_GT(pauses, 10);
    EXPECT_GT(resizedSwipes, 5);

    // A hand that still has deeds queued puts its cancel behind them, and it is not stepped again
    // here. Input::Cancel therefore follows, to end what is still down.
    for (Hand& hand : hands) hand.Cancel();
    engine::Input::Cancel();
    engine::Screen::Resize(390, 844);
    Session->Resume();
    HandBack();
    EXPECT_TRUE(Until([&] { return !Session->Runner() || State().Marks.ChosenOption; }, 120))
        << "it can still be played";
}

TEST_F(PlayedMatch, ConfettiFallsOnAWinUnlessMotionIsReduced) {
    MatchConfig config = QuickMatch();
    config.Scoring = {"One point", 1, 1, 1};
    config.UserCannotLose = true;
    for (const bool reduced : {false, true}) {
        Start(config);
        // Set after each Start, because the setting is given to the runner of that match.
        Runner->ApplyReducedMotion(reduced);
        ASSERT_TRUE(Next<MatchEndedEvent>());
        ASSERT_TRUE(Runner->Finish()->UserWon());
        EXPECT_EQ(Runner->Markers()->ConfettiAlive() > 0, !reduced);
        EXPECT_TRUE(Runner->Audio()->Hushed());
        Wait(1.0);
        EXPECT_EQ(Runner->Finish()->Finished(), reduced);
    }
}

TEST_F(PlayedMatch, AResizeInTheMiddleOfASwipeDropsIt) {
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return State().Serve != nullptr; }));
    Finger().Down(Court);
    Finger().Move(Court - Vec2{0, 100});
    Wait(0.1);
    // Makes sure that a stroke was under way; otherwise the missing serve below would prove
    // nothing.
    ASSERT_TRUE(State().Drag);
    engine::Screen::Resize(768, 1024);
    Finger().Up(0.1);
    Wait(0.5);
    EXPECT_FALSE(State().Marks.ServeSent);
    HandBack();
    EXPECT_TRUE(NextTouch(ContactKind::Serve, 5));
}

TEST_P(AloneByHand, ATapSkipsAReplayAndStartsNoServe) {
    Start();
    const auto weServe = [&] { return Match().Rules().ServingTeam() == Match().Config().UserTeam; };
    // Only a replay before the user's own serve will do, since the tap could not start a serve
    // otherwise.
    ASSERT_TRUE(TakeOverWhen([&] { return Runner->ReplayPlaying() && weServe(); }));
    // Where the chips stand as soon as it is gone.
    const Vec2 chips = CourtHudLayout::SetOptionRect(HudSkin::ScreenLayout().Bottom, 1, 3).Center();
    Finger().Tap(chips);
    EXPECT_TRUE(Until([&] { return !Runner->ReplayPlaying(); }, 0.1));
    Wait(0.15);
    Finger().Tap(chips);
    Wait(0.2);
    EXPECT_FALSE(State().Marks.ServeSent) << "the second tap of a double tap";
    ASSERT_TRUE(Until([&] { return State().Serve != nullptr; }, 10.0));
    Wait(1.0);
    // The serve is still on offer and not held a second later, so neither tap was kept for it.
    EXPECT_TRUE(State().Serve && !State().ServeHold);
}

TEST_P(AloneByHand, ATapThatComesTooLateForAReplayStartsNoServe) {
    Start();
    const auto weServe = [&] { return Match().Rules().ServingTeam() == Match().Config().UserTeam; };
    ASSERT_TRUE(TakeOverWhen([&] { return Runner->ReplayPlaying() && weServe(); }));
    // The replay ends by itself here; the tap follows 0.1 seconds later, where the chips now
    // stand.
    ASSERT_TRUE(Until([&] { return !Runner->ReplayPlaying(); }, 10.0));
    Wait(0.1);
    Finger().Tap(CourtHudLayout::SetOptionRect(HudSkin::ScreenLayout().Bottom, 1, 3).Center());
    Wait(0.2);
    EXPECT_FALSE(State().Marks.ServeSent);
}

TEST_P(AloneByHand, ItOffersAPauseARematchAndAnotherOpponent) {
    // Buttons are counted from the end of the list: 1 is the last, 2 the one before it. The waits
    // let frames pass, so that the buttons are up to date and the tap of 0.05 seconds is over.
    const auto tapButton = [&](std::ptrdiff_t fromEnd) {
        Wait(0.3);
        Finger().Tap((State().ButtonRects.end() - fromEnd)->Center());
        Wait(0.2);
    };
    const auto playOut = [&] {
        // The loop steps the simulation without drawing frames, so the match must not wait for its
        // presentation. An idle pause is left through the last button.
        Match().RequireCourtPresentation(false);
        while (Match().Phase() != MatchPhase::MatchOver) {
            if (Match().Phase() == MatchPhase::IdlePause) tapButton(1);
            Match().Step();
        }
    };
    Player.Rests = [] { return true; };
    Runner = engine::Node::Create("Match").Add<MatchRunner>();
    Frame();
    ASSERT_TRUE(Runner->ChoosingOpponent());
    tapButton(1);
    ASSERT_FALSE(Runner->ChoosingOpponent());

    Finger().Tap(PauseButton());
    Wait(0.2);
    EXPECT_TRUE(State().Paused());
    Finger().Tap(PauseButton());
    EXPECT_TRUE(Until([&] { return !State().Paused(); }, 0.7));

    // Focus goes and returns with no frame between, and the match must still be paused.
    Window.App.SetFocused(false);
    Window.App.SetFocused(true);
    EXPECT_TRUE(State().Paused()) << "for whoever has left";
    Wait(0.2);
    Finger().Tap(PauseButton());
    EXPECT_TRUE(Until([&] { return !State().Paused(); }, 0.7));

    const std::string first = Match().Config().OpponentProfile.Id;
    playOut();
    tapButton(2);
    // The rematch keeps the opponent but takes a new seed.
    EXPECT_EQ(Match().Config().Seed, 2u);
    EXPECT_EQ(Match().Config().OpponentProfile.Id, first);

    playOut();
    tapButton(1);
    ASSERT_TRUE(Runner->ChoosingOpponent());
    tapButton(2);
    tapButton(1);
    EXPECT_EQ(Match().Config().OpponentProfile.Id, Runner->Opponents().back().Id);
    EXPECT_FALSE(State().MatchOver);
    // The choice is stored beyond this match, so it is removed to keep it from later tests.
    engine::Preferences::Current().Delete("brimvale.opponent.v1");
}

} // namespace
} // namespace presentation
