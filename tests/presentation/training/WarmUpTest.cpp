/*
 * Plays warm-ups through the whole menu program with simulated fingers, and checks what is
 * counted, shown, explained and saved. `WarmUpPlay` starts a program with `Begin` and runs it with
 * `PlayUntil`, which lets the player follow the coach before each frame. The fixtures built on it
 * repeat this for other controls, languages, screens and timing levels. `CoachsHand` copies the
 * coach's demonstration with a finger of its own, and a last group follows a newcomer from the
 * first warm-up to his matches.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "app/profile/matches/TimingLevels.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Input.h"
#include "presentation/hud/HudFrame.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/court/CourtReading.h"
#include "presentation/hud/lessons/BriefingDemo.h"
#include "presentation/hud/lessons/LessonDisplay.h"
#include "presentation/hud/lessons/ServeGuides.h"
#include "presentation/hud/lessons/WarmUpPanel.h"
#include "presentation/hud/panels/ActionPill.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/hud/skin/HudSurface.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "presentation/training/directors/WarmUpDirector.h"
#include "presentation/training/rules/MatchHints.h"
#include "tests/presentation/training/WarmUpPlayer.h"
#include "tools/harness/AtOnce.h"
#include "tools/menus/hand/MenuProgram.h"

// GoogleTest finds this by the namespace of its argument, so it has to stand outside
// `presentation`.
void PrintTo(const MenuDevice& device, std::ostream* out) { *out << device.Name; }

namespace presentation {
namespace {

/// Somebody who does what the lit target and the buttons say, with one finger.
struct WarmUpPlay : testing::Test {
    AtOnce Workers;
    // Declared before `Player`, which keeps a reference to it: members go in reverse order, so the
    // player is gone first.
    std::unique_ptr<MenuProgram> Game;
    std::unique_ptr<WarmUpPlayer> Player;

    // While a test runs, a log line of another kind than Info makes it fail, even if its own
    // checks pass.
    const base::Subscription Listening = engine::Log::Written().Add([](const engine::LogLine& line) {
        if (line.Kind != engine::LogKind::Info) ADD_FAILURE() << line.Text;
    });

    // Has to come first in a test, as `Game` and `Player` are null until then. `change` runs after
    // the controls are set and can override them.
    void Begin(std::int32_t controls, const MenuProgram::Change& change = {},
               const MenuDevice& device = {"phone", 390, 844}) {
        const auto prepare = [&](app::ProfileData& club) {
            club.Preferences.ControlStyle = controls;
            if (change) change(club);
        };
        Game = std::make_unique<MenuProgram>(prepare, MenuOptions{.Device = device});
        // Thirty frames a second, on which the limit in `PlayUntil` is reckoned.
        Game->Program.App.PushClock(1.0 / 30.0);
        Player = std::make_unique<WarmUpPlayer>(*Game);
        Player->Habits.Swipes = controls == ControlStyles::Swipes;
    }

    const WarmUpCoach* Coach() const { return Player->Coach(); }

    /// What the last frame showed wrongly, by rule.
    void CheckWords() const {
        const CourtHudLayout layout = HudSkin::ScreenLayout();
        const auto holds = [](const engine::Rect& room, const engine::Rect& inner) {
            return inner.X >= room.X && inner.Y >= room.Y && inner.XMax() <= room.XMax() && inner.YMax() <= room.YMax();
        };
        for (const ScreenReader::Piece& piece : Player->Reader.Pieces) {
            // A piece that is not settled may be outside its place for a moment, so it is left
            // out.
            if (!piece.Settled || piece.Text.empty()) continue;
            // This bracket is how `Loc` shows a key without a text.
            EXPECT_EQ(piece.Text.find("⟦"), std::string::npos) << piece.Text;
            EXPECT_GE(piece.FontSize, 6.9f * layout.UiScale) << piece.Text;
            EXPECT_TRUE(holds(layout.Area, piece.Letters)) << piece.Text << " leaves the screen";
            // Letters may stand out of their area by a tenth of their size: 2 units at a size of
            // 20.
            EXPECT_TRUE(holds(piece.Area.Grown(0.1f * piece.FontSize), piece.Letters)) << piece.Text << " is cut";
        }
    }
    /// What the drill asks for can be read beside what the coach says.
    void CheckCue() const {
        const HudState& state = Game->Session().Runner()->Hud()->Controls().State;
        const std::string_view words = state.Cue.Words(HudState::Now(), state.TrainingFeedback);
        const ScreenReader::Piece* cue = words.empty() ? nullptr : Player->Reader.Find(words);
        if (!cue) return;
        // Both pointers lead into the same list, so a greater one means a later piece. Only later
        // pieces with a background are held to cover the cue.
        for (const ScreenReader::Piece& piece : Player->Reader.Pieces)
            EXPECT_FALSE(&piece > cue && piece.HasBackground && HudSurface::Overlap(piece.Area, cue->Letters))
                << words << " lies under " << piece.Text;
    }
    /// In a wide window the coach speaks beside the buttons, where the player looks.
    void CheckCaption() const {
        const std::string_view words = Game->Session().Runner()->Hud()->Lessons()->Hint.Caption();
        const ScreenReader::Piece* caption = words.empty() ? nullptr : Player->Reader.Find(words);
        const CourtHudLayout layout = HudSkin::ScreenLayout();
        // In an upright window, or while the caption is not shown, there is nothing to check.
        if (!caption || !layout.Landscape) return;
        // The caption belongs in the lower half, yet wholly above the bar of buttons.
        EXPECT_GT(caption->Area.Y, layout.Area.Center().Y) << words;
        EXPECT_LT(caption->Area.YMax(), layout.Bottom.Y) << words;
    }
    /// Nothing lies over the place that the player should aim at.
    void CheckTarget() const {
        const WarmUpCoach& coach = *Coach();
        const bool isGraded = !Game->Session().Runner()->Hud()->Frame().Feedback().Text().empty();
        // Once a ball is graded its feedback may cover the place, and a target at the net is not a
        // spot on the floor to be kept free.
        if (isGraded || !coach.TargetLit() || coach.AwaitingChoice() || coach.Target().AtNet) return;
        const auto place = CourtProjector().ToGui(coach.Target().Center);
        // A place that cannot be projected gives no point, so this must stop the check before the
        // point is used.
        ASSERT_TRUE(place);
        EXPECT_TRUE(HudSkin::ScreenLayout().Area.Contains(*place)) << coach.Target().Name;
        for (const ScreenReader::Piece& piece : Player->Reader.Pieces)
            EXPECT_FALSE(piece.HasBackground && piece.Area.Contains(*place))
                << coach.Target().Name << " lies under " << piece.Text;
    }

    /// A place where a spike can go has no name that stands on no button.
    void CheckSpots() const {
        const HudControls& hud = Game->Session().Runner()->Hud()->Controls();
        if (!hud.State.Attack) return;
        std::set<std::string> buttons;
        // The chip gives a word such as `LINE`, and its text is found under the lower-case key,
        // `hud.spike-chip.line`. The set therefore holds the words as the buttons show them.
        for (const int column : {0, 1, 2})
            buttons.insert(Loc::T("hud.spike-chip." + base::Lower(hud.Spike.Chip(column).Words)));
        for (const char* name : {"LINE", "CROSS", "SHORT", "DEEP"})
            EXPECT_TRUE(buttons.contains(name) || !Player->Reader.Shows(name)) << name;
    }

    void Pick(WarmUpExercise exercise) const {
        const WarmUpPanel& panel = *Game->Session().Runner()->Hud()->Lessons()->WarmUp;
        // The panel counts exercises by their place in its order, which need not be the value of
        // the enum.
        panel.Pick(static_cast<int>(WarmUpExercises::PlaceOf(exercise)));
    }
    /// Ten minutes at most.
    template <typename Done>
    void PlayUntil(const Done& done) {
        for (int frame = 0; frame < 10 * 60 * 30 && !done(); ++frame) {
            Player->FollowCoach();
            Game->Frames(1);
        }
        ASSERT_TRUE(done());
    }
    void WinEveryDrill() {
        Game->Hand.Tap("open-warm-up");
        // Nothing is picked here: `FollowCoach` presses the coach's buttons from one exercise to
        // the next until the summary appears.
        PlayUntil([&] { return Game->Shell->WarmUp().SummaryVisible(); });
        for (const WarmUpExercise exercise : WarmUpExercises::Order)
            EXPECT_GE(WarmUpDirector::Best(Game->Saved(), exercise), 2) << base::NameOf(exercise);
        Game->Hand.Tap("warm-up-done");
    }
};

struct WarmUpControls : WarmUpPlay, testing::WithParamInterface<std::int32_t> {};

INSTANTIATE_TEST_SUITE_P(By, WarmUpControls, testing::Values(ControlStyles::Chips, ControlStyles::Swipes),
                         [](const auto& controls) { return std::string(ControlStyles::Name(controls.param)); });

TEST_P(WarmUpControls, FingersWinEveryDrill) {
    Begin(GetParam());
    WinEveryDrill();
    // A finished warm-up leaves no match running, counts as no match and brings no bag.
    EXPECT_EQ(Game->Session().Runner(), nullptr);
    EXPECT_EQ(Game->Saved().CompletedMatches, 0);
    EXPECT_TRUE(Game->Saved().Bags.empty());
}

TEST_F(WarmUpPlay, FramesThatHangCostNoSpike) {
    Begin(ControlStyles::Both);
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Coach(); });
    // One each half second, in each series a frame later.
    constexpr int Every = 15;
    for (int moment = 0; moment < Every; ++moment) {
        Pick(WarmUpExercise::Spike);
        int frame = 0;
        PlayUntil([&] {
            EXPECT_NE(Coach()->Verdict(), Loc::T("warm-up.coach.verdict.no-swing")) << moment;
            // The condition runs before the frame, so this sets the length of the one that
            // follows. With `moment` 3, frames 3, 18, 33 and so on last 0.2 s.
            Game->Program.App.PushClock(frame++ % Every == moment ? 0.2 : 1.0 / 30.0);
            return Coach()->AwaitingChoice();
        });
    }
}

TEST_F(WarmUpPlay, ASecondSwipeAfterAPassAsksForNoSetWhereNobodySets) {
    Begin(ControlStyles::Both);
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Coach(); });
    for (const WarmUpExercise exercise : {WarmUpExercise::Pass, WarmUpExercise::Dive}) {
        Pick(exercise);
        const HudState& state = Game->Session().Runner()->Hud()->Controls().State;
        // Committed means that the pass is already given, so another swipe now could only be taken
        // for a set.
        PlayUntil([&] { return state.Receive && state.Receive->Committed; });
        EXPECT_FALSE(state.CanPrimeSet()) << base::NameOf(exercise);
    }
}

TEST_F(WarmUpPlay, AFingerBeforeTheBallServesOnlyInTheServesDrill) {
    Begin(ControlStyles::Both);
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Coach(); });
    for (const WarmUpExercise exercise : WarmUpExercises::Order) {
        Pick(exercise);
        const HudState& state = Game->Session().Runner()->Hud()->Controls().State;
        // Before the player is ready nothing is served in any drill, so the question is put only
        // once play waits for the serve.
        PlayUntil([&] { return !Coach()->AwaitingReady() && state.Match.Phase() == gameplay::MatchPhase::PreServe; });
        EXPECT_EQ(state.CanPrimeServe(), exercise == WarmUpExercise::Serve) << base::NameOf(exercise);
    }
}

TEST_F(WarmUpPlay, ASetForACartRingsOnlyItsSetter) {
    Begin(ControlStyles::Both);
    // The slow reaction keeps the choice open while the markers are counted.
    Player->Habits.Reaction = 0.5f;
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Coach(); });
    Pick(WarmUpExercise::Set);
    const MatchRunner& runner = *Game->Session().Runner();
    PlayUntil([&] { return runner.Hud()->Controls().State.Options != nullptr; });
    // The markers get two frames to follow the state.
    Game->Frames(2);
    EXPECT_EQ(runner.Markers()->Active(), 1) << "the hitters are away";
}

TEST_F(WarmUpPlay, ASwipeAtTheLitCartSetsThere) {
    Begin(ControlStyles::Both);
    // The player's own sets are switched off, so the hits counted at the end come from the swipes
    // made here.
    Player->Habits.Sets = PlayerHabits::Set::Never;
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Coach(); });
    Pick(WarmUpExercise::Set);
    const HudState& state = Game->Session().Runner()->Hud()->Controls().State;
    Hand finger(1);
    gameplay::OpportunityId answered;
    PlayUntil([&] {
        finger.Step();
        // `exchange` stores the new opportunity and returns the old one, so the condition holds
        // once for each opportunity and the same ball is not swiped at twice.
        if (state.Options && std::exchange(answered, state.Options->Opportunity) != state.Options->Opportunity) {
            constexpr engine::Vec2 thumb{195.0f, 600.0f};
            const engine::Vec2 way = CourtProjector().ToGui(Coach()->Target().Center).value() - thumb;
            // The swipe has a fixed length of 100 units, so only its direction tells which target
            // is meant.
            finger.Swipe(thumb, thumb + way / way.Length() * 100.0f);
        }
        return Coach()->AwaitingChoice();
    });
    EXPECT_EQ(Coach()->Hits(), WarmUpCoach::Balls);
}

TEST_F(WarmUpPlay, AGoodBlockIsCalledOneThing) {
    Begin(ControlStyles::Both);
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Coach(); });
    Pick(WarmUpExercise::Block);
    PlayUntil([&] {
        // Asked before each frame, so a rival word that flashes up for a single frame is caught
        // too.
        for (const char* other : {"PERFECT", "SINGLE BLOCK", "DOUBLE BLOCK", "GAP IN THE BLOCK"})
            EXPECT_FALSE(Player->Reader.Shows(other)) << other;
        return Coach()->AwaitingChoice();
    });
    EXPECT_EQ(Coach()->Hits(), WarmUpCoach::Balls);
}

struct WarmUpLanguages : WarmUpPlay, testing::WithParamInterface<const char*> {
    // The language is static and would leak into later tests, which look for English words.
    ~WarmUpLanguages() override { Loc::Use("en"); }
};

INSTANTIATE_TEST_SUITE_P(In, WarmUpLanguages, testing::Values("de", "ja"),
                         [](const auto& language) { return std::string(language.param); });

/// The display finds its prompts by their English words.
TEST_P(WarmUpLanguages, AWarmUpAndAMatchArePlayed) {
    Begin(ControlStyles::Both, [](app::ProfileData& club) { club.Preferences.Language = GetParam(); });
    // If the language were refused, the game would fall back to English and the rest would pass
    // without testing anything.
    ASSERT_EQ(Loc::Locale(), GetParam());
    WinEveryDrill();
    Game->Frames(3);
    Game->Hand.Tap("home-quick");
    PlayUntil([&] { return Game->Session().Destination() == app::AppDestination::Results; });
    EXPECT_GT(Game->Saved().PendingResult.UserScore, 0);
    // Both lists fill while texts are looked up, so they cover the words that the warm-up and the
    // match really showed.
    EXPECT_THAT(Loc::Missing(), testing::IsEmpty());
    EXPECT_THAT(Loc::MissingCore(), testing::IsEmpty());
}

struct WarmUpScreens : WarmUpPlay, testing::WithParamInterface<MenuDevice> {};

// The names become part of the test names, where only letters, digits and underscores are allowed.
INSTANTIATE_TEST_SUITE_P(On, WarmUpScreens,
                         testing::Values(MenuDevice{"Phone", 390, 844}, MenuDevice{"Small", 360, 640},
                                         MenuDevice{"Notch", 540, 1200, 80.0f, 46.0f}, MenuDevice{"Tablet", 768, 1024},
                                         MenuDevice{"Desk", 1920, 1061}, MenuDevice{"Low", 1280, 500},
                                         MenuDevice{"Square", 1000, 1000}, MenuDevice{"Broad", 1280, 960}),
                         [](const auto& device) { return std::string(device.param.Name); });

TEST_P(WarmUpScreens, EveryWordCanBeReadAndTheTargetBeSeen) {
    Begin(ControlStyles::Both, {}, GetParam());
    // In the warm-up of this second a wide window shows a hitter right before the zone that is lit.
    Game->Clock.Pass(std::chrono::seconds(3));
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] {
        if (Coach()) {
            CheckWords();
            CheckCue();
            CheckCaption();
            CheckTarget();
            CheckSpots();
        }
        // Stops at the first failure; otherwise the same fault would be reported in frame after
        // frame. As the condition is then true, `PlayUntil` adds no failure of its own.
        return HasFailure() || Game->Shell->WarmUp().SummaryVisible();
    });
}

TEST_F(WarmUpPlay, TheDemonstrationTapsWhenATapIsPerfect) {
    for (const auto level : {app::TimingLevel::Relaxed, app::TimingLevel::Standard, app::TimingLevel::Sharp}) {
        // The player goes first because it refers to the game. The game goes before `Begin`, which
        // would otherwise build the new program while the old one still lives.
        Player.reset();
        Game.reset();
        Begin(ControlStyles::Both, [&](app::ProfileData& club) { app::TimingLevels::Choose(club.Preferences, level); });
        Game->Hand.Tap("open-warm-up");
        PlayUntil([&] { return Coach(); });
        const HudState& state = Game->Session().Runner()->Hud()->Controls().State;
        // The demonstration uses one fixed lead, so that lead has to lie in the perfect phase at
        // each of the three levels, the narrowest included.
        EXPECT_EQ(CourtReading::PassPhase(state, BriefingDemo::TapLead), PassRingPhase::Perfect) << base::NameOf(level);
    }
}

/// Somebody who does as the coach's hand does, as soon as people can.
struct CoachsHand : WarmUpPlay, testing::WithParamInterface<std::tuple<std::int32_t, MenuDevice, app::TimingLevel>> {
    // Seconds between the start of the coach's movement and the copy of it.
    static constexpr double Reaction = 0.25;

    Hand Finger{1};

    // The state of the input is static, so a finger still down would go on pressing in the next
    // test.
    ~CoachsHand() override {
        Finger.Cancel();
        engine::Input::Cancel();
    }

    const MatchHud& Hud() const { return *Game->Session().Runner()->Hud(); }

    // Turns what the coach shows into strokes of the finger. Tap, serve and chip are dealt with
    // first; the rest are drags, told apart only by their direction.
    void Copy(const TeachingGuide& shown) {
        using enum TeachingGuideKind;
        const CourtHudLayout layout = HudSkin::ScreenLayout();
        // Seven tenths of the way down: on a screen 844 high with no margins, about 591.
        const engine::Vec2 thumb{layout.Area.Center().X, layout.Area.Y + 0.7f * layout.Area.Height};
        if (shown.Kind == TapAnywhere) return Finger.Tap(thumb);
        if (shown.Kind == ServeDrag) return CopyServe({shown.TargetU, shown.TargetV});
        if (shown.Kind == TapChip) {
            Finger.Down(CourtHudLayout::SetOptionRect(layout.Bottom, shown.ScreenLane, 3).Center());
            // The chip is held for as long as the coach's hand holds it, not merely tapped.
            return Finger.Up(Hud().Lessons()->Hint.HeldSeconds());
        }
        // Used as an index into arrays of three, so the guide must name lane 0, 1 or 2.
        const auto lane = static_cast<std::size_t>(shown.ScreenLane);
        const int inwards = ActionPrompts::SpikesInwards(Hud().Controls().State);
        // A spike follows the arrows on the screen, which depend on the side it is hit from. The
        // other drags go left, up or right, as y grows downwards.
        const engine::Vec2 way = shown.Kind == SpikeDrag
                                     ? ActionPill::SpikeArrows(inwards)[lane].Heading
                                     : std::array<engine::Vec2, 3>{{{-1.0f, 0.0f}, {0.0f, -1.0f}, {1.0f, 0.0f}}}[lane];
        Finger.Down(thumb);
        // The way is first brought to length 1, so the drag ends at 0.3 of the gesture scale
        // whatever arrow it follows.
        for (const float share : {0.1f, 0.2f, 0.3f})
            Finger.Move(thumb + way / way.Length() * (share * Gesture::Scale()), 0.12);
        Finger.Up();
    }

    void CopyServe(CourtAim target) {
        const HudState& state = Hud().Controls().State;
        const auto swipe = ServeGuides::Picture(state, HudSkin::ScreenLayout(), target).value();
        // The picture must not tell the player to begin a serve on top of a button.
        for (const engine::Rect& button : state.ButtonRects) EXPECT_FALSE(button.Contains(swipe.From));
        Finger.Swipe(swipe.From, swipe.To);
    }

    // Copies each demonstration once until the coach has counted `balls` balls, whether they were
    // hit or not. Callers check the hits themselves.
    void CopyUntil(int balls) {
        bool moved = false;
        std::optional<TeachingGuide> seen;
        // Read only while `seen` holds a guide; the two are set together.
        RealMoment due;
        PlayUntil([&] {
            const HintSlot& hint = Hud().Lessons()->Hint;
            const bool moves = hint.Demonstrates() && hint.HandSeconds() > 0.0;
            // True just in the frame in which the hand starts to move. A new start before the copy
            // is due replaces the guide and begins the wait again.
            if (moves && !moved) {
                seen = Coach()->Guide(std::get<0>(GetParam()));
                due = HudState::Now() + Reaction;
            }
            moved = moves;
            // `exchange` empties `seen`, so the copy is not repeated in the next frame.
            if (seen && HudState::Now() >= due) Copy(*std::exchange(seen, std::nullopt));
            // Runs after `Copy`, so a new stroke starts in the frame in which it is due.
            Finger.Step();
            for (const char* wrong : {"EARLY", "LATE"}) EXPECT_FALSE(Player->Reader.Shows(wrong)) << wrong;
            return HasFailure() || Coach()->Ball() == balls;
        });
    }
};

// Joins the three parameters, which keeps the names of the combinations distinct.
std::string PlayName(const testing::TestParamInfo<CoachsHand::ParamType>& play) {
    const auto& [controls, device, level] = play.param;
    return std::string(ControlStyles::Name(controls)).append(device.Name).append(base::NameOf(level));
}

INSTANTIATE_TEST_SUITE_P(
    By, CoachsHand,
    testing::Combine(testing::Values(ControlStyles::Chips, ControlStyles::Swipes),
                     testing::Values(MenuDevice{"Phone", 390, 844}, MenuDevice{"Desk", 1920, 1061}),
                     testing::Values(app::TimingLevel::Relaxed, app::TimingLevel::Standard, app::TimingLevel::Sharp)),
    PlayName);

TEST_P(CoachsHand, WhoeverCopiesItPlaysInTime) {
    const auto& [controls, device, level] = GetParam();
    const auto choose = [&](app::ProfileData& club) { app::TimingLevels::Choose(club.Preferences, level); };
    Begin(controls, choose, device);
    // The player's own play rests, so the hits can come only from the copied hand.
    Player->Rests = [] { return true; };
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Coach(); });
    // The serve is left out here, as it is tested zone by zone in `CoachsServe`.
    for (const WarmUpExercise exercise : {WarmUpExercise::Pass, WarmUpExercise::Set, WarmUpExercise::Spike,
                                          WarmUpExercise::Block, WarmUpExercise::Dive}) {
        Pick(exercise);
        CopyUntil(WarmUpCoach::TaughtBalls);
        // Stops the test, since the drills that follow would say little after a missed ball.
        ASSERT_EQ(Coach()->Hits(), WarmUpCoach::TaughtBalls) << base::NameOf(exercise) << ": " << Coach()->Verdict();
    }
}

// A type of its own, because the parameters of a suite belong to its fixture: the serve needs more
// screens but only one timing level.
struct CoachsServe : CoachsHand {};

INSTANTIATE_TEST_SUITE_P(By, CoachsServe,
                         testing::Combine(testing::Values(ControlStyles::Both, ControlStyles::Chips,
                                                          ControlStyles::Swipes),
                                          testing::Values(MenuDevice{"Phone", 390, 844}, MenuDevice{"Small", 360, 640},
                                                          MenuDevice{"Tablet", 768, 1024},
                                                          MenuDevice{"Desk", 1920, 1061}, MenuDevice{"Low", 1280, 500}),
                                          testing::Values(app::TimingLevel::Standard)),
                         PlayName);

TEST_P(CoachsServe, WhoeverCopiesItHitsEveryZone) {
    const auto& [controls, device, level] = GetParam();
    Begin(controls, {}, device);
    Player->Rests = [] { return true; };
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Coach(); });
    std::set<std::string> hit;
    // The set ignores a zone that comes again, so the loop goes on until the drill has offered
    // each of them.
    while (hit.size() < Coach()->Targets().size()) {
        Pick(WarmUpExercise::Serve);
        // Kept before the ball is played, because the coach may light the next target afterwards.
        const std::string zone = Coach()->Target().Name;
        CopyUntil(1);
        ASSERT_EQ(Coach()->Hits(), 1) << zone << ": " << Coach()->Verdict();
        hit.insert(zone);
    }
}

TEST_F(WarmUpPlay, RandomFingersDoNoHarm) {
    Begin(ControlStyles::Both);
    Player->Rests = [] { return true; };
    // A fixed seed repeats the same touches in each run, so a failure can be found again.
    std::mt19937 random(5);
    const auto oneIn = [&](unsigned n) { return random() % n == 0; };
    Hand hands[]{Hand(0), Hand(1)};
    int fingers = 0, warmUps = 0;
    while (fingers < 10'000 && !HasFailure()) {
        if (!Game->Session().Runner()) {
            // No finger may still be down when the menu is tapped, or the tap would not stand
            // alone.
            for (Hand& hand : hands) hand.Cancel();
            engine::Input::Cancel();
            Game->Shell->GoTo(app::AppDestination::Home);
            Game->Frames(3);
            Game->Hand.Tap("open-warm-up");
            ++warmUps;
        }
        for (Hand& hand : hands) {
            hand.Step();
            // A hand finishes its stroke before it gets another, so the two overlap at random like
            // two thumbs.
            if (!hand.Idle()) continue;
            ++fingers;
            const engine::Vec2 at{static_cast<float>(random() % 390), static_cast<float>(random() % 844)};
            hand.Down(at);
            // Half of the touches become swipes of up to 199 units straight up; one in six is held
            // before it is lifted.
            if (oneIn(2)) hand.Move(at + engine::Vec2{0.0f, -static_cast<float>(random() % 200)}, 0.03);
            hand.Up(oneIn(6) ? 0.4 : 0.0);
        }
        Game->Frames(1);
        EXPECT_LE(Coach() ? Coach()->Ball() : 0, WarmUpCoach::Balls);
        // While paused, one frame in twenty acts on average: a quarter of these leave the warm-up
        // and the others resume it.
        if (Game->Session().Paused() && oneIn(20)) oneIn(4) ? Game->Shell->WarmUp().Leave() : Game->Session().Resume();
        if (Game->Shell->WarmUp().SummaryVisible() && oneIn(20)) Game->Shell->WarmUp().Again();
    }
    // Shows that the fingers did get out of a warm-up and into another, so the restart above was
    // exercised.
    EXPECT_GT(warmUps, 1);
    for (Hand& hand : hands) hand.Cancel();
    engine::Input::Cancel();
}

TEST_F(WarmUpPlay, ANewcomerWarmsUpAndThenPlaysHisFirstMatch) {
    Begin(ControlStyles::Both,
          [](app::ProfileData& club) { club.TutorialSkipped = club.TeachingMatchComplete = false; });
    TrainingDirector& training = Game->Shell->Training();
    Game->Hand.Tap("start-training");
    EXPECT_TRUE(training.WarmingUp());
    PlayUntil([&] { return Coach() && Coach()->Exercise() == WarmUpExercise::Pass; });
    // Asked while the warm-up is still going on, at the second drill: the result of the first is
    // saved without waiting for the summary.
    const int best = WarmUpDirector::Best(Game->Saved(), WarmUpExercise::Serve);
    EXPECT_GE(best, 0) << "kept at once";

    PlayUntil([&] { return Game->Shell->WarmUp().SummaryVisible(); });
    Game->Hand.Tap("warm-up-first-match");
    EXPECT_TRUE(training.IntroVisible());
    const auto tick = Game->Session().Runner()->Simulation()->Clock().Tick();
    Game->Frames(30);
    // Thirty frames pass on the screen but no tick in the match, so the newcomer can read the
    // introduction in peace.
    EXPECT_EQ(Game->Session().Runner()->Simulation()->Clock().Tick(), tick) << "it waits";
    Game->Hand.Tap("training-play");
    PlayUntil([&] { return Game->Saved().HasPendingResult; });
    EXPECT_TRUE(Game->Saved().TeachingMatchComplete);
    // One match has to teach all of the core moments.
    EXPECT_EQ(MatchHints::Taught(Game->Saved()).size(), MatchHints::CoreMoments.size());
}

TEST_F(WarmUpPlay, LeavingTheFirstWarmUpIsASkip) {
    Begin(ControlStyles::Both,
          [](app::ProfileData& club) { club.TutorialSkipped = club.TeachingMatchComplete = false; });
    Game->Hand.Tap("start-training");
    Game->Frames(10);
    Game->Session().Pause();
    Game->Frames(2);
    Game->Hand.Tap("exit-warm-up");
    EXPECT_EQ(Game->Session().Destination(), app::AppDestination::Home);
    EXPECT_EQ(Game->Saved().TrainingSkipCount, 1);
    // Whoever skips is left alone: no hint may be offered to him afterwards.
    for (const std::string_view hint : MatchHints::All)
        EXPECT_FALSE(MatchHints::ShouldShow(Game->Saved(), hint)) << hint;
    EXPECT_EQ(Game->Shell->WarmUp().Coach(), nullptr);
}

TEST_F(WarmUpPlay, ANewcomersMistakesAreExplained) {
    // `Timing` needs a tuning in which the moment of a swing counts.
    constexpr std::array Given{MatchHints::Fast, MatchHints::SafeReturn, MatchHints::WrongRead};
    std::map<std::string_view, int> frames, times;
    // The first player blocks in lane 0 whatever the attack does, and the second only returns the
    // ball. Each mistake need not bring out all the hints.
    const PlayerHabits mistakes[] = {{.Reaction = 0.3f, .BlockLane = 0},
                                     {.Reaction = 0.3f, .Attacks = PlayerHabits::Attack::SafeReturn}};
    for (const PlayerHabits& habits : mistakes) {
        Player.reset();
        Game.reset();
        Begin(ControlStyles::Both,
              [](app::ProfileData& club) { app::TimingLevels::Choose(club.Preferences, app::TimingLevel::Standard); });
        Player->Habits = habits;
        Game->Hand.Tap("home-quick");
        PlayUntil([&] {
            const MatchRunner* runner = Game->Session().Runner();
            // The runner, its display or the lessons may be absent between screens, and then there
            // is nothing to count.
            const LessonDisplay* display = runner && runner->Hud() ? runner->Hud()->Lessons() : nullptr;
            for (const std::string_view hint : Given)
                if (display && display->Hint.Caption() == MatchHints::Text(hint, -1).Caption) ++frames[hint];
            return Game->Session().Destination() == app::AppDestination::Results;
        });
        for (const std::string_view hint : Given) {
            // The saved profile records a hint when it is given, while `frames` counts when its
            // caption was really on the display.
            const auto seen = static_cast<int>(std::ranges::count(Game->Saved().SeenHints, hint));
            EXPECT_LE(seen, 1) << hint << ": once a match";
            times[hint] += seen;
        }
    }
    for (const std::string_view hint : Given) {
        // Summed over both matches, so it is enough that one of the mistakes brings the hint out.
        EXPECT_GT(times[hint], 0) << hint;
        // A caption has to stay for more than five frames each time: a hint given twice needs at
        // least 11.
        EXPECT_GT(frames[hint], 5 * times[hint]) << hint << " is drawn";
    }
}

} // namespace
} // namespace presentation
