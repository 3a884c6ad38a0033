#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/EnumNames.h"
#include "engine/core/Tasks.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "presentation/training/directors/WarmUpDirector.h"
#include "presentation/training/rules/MatchHints.h"
#include "tests/presentation/hud/FingerPlayer.h"
#include "tests/presentation/hud/ScreenReader.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

/// Frames pass faster than anything is loaded beside them.
struct Unhurried final : engine::Tasks {
    void Start(std::function<void()> work) override { work(); }
};

/// Somebody who does what the lit target and the buttons say, with one finger.
struct WarmUpPlay : testing::Test {
    Unhurried Workers;
    const engine::Tasks::StandIn Working{Workers};
    std::unique_ptr<MenuProgram> Game;
    std::unique_ptr<ScreenReader> Reader;
    std::unique_ptr<FingerPlayer> Player;

    void Begin(std::int32_t controls, const MenuProgram::Change& change = {}) {
        const auto prepare = [&](app::ProfileData& club) {
            club.Preferences.ControlStyle = controls;
            if (change) change(club);
        };
        Game = std::make_unique<MenuProgram>(prepare, MenuOptions{.Device = {"phone", 390, 844}});
        Game->Program.App.PushClock(1.0 / 30.0);
        Reader = std::make_unique<ScreenReader>();
        Player = std::make_unique<FingerPlayer>();
        Player->Habits.Swipes = controls == ControlStyles::Swipes;
    }
    ~WarmUpPlay() override {
        Player.reset();
        Reader.reset();
    }

    const WarmUpCoach* Coach() const { return Game->Shell->WarmUp().Coach(); }

    void Aim() const {
        const WarmUpCoach& coach = *Coach();
        const int column = coach.Target().Column;
        const bool isShort = coach.Target().Center.Z < 5.5f;
        PlayerHabits& habits = Player->Habits;
        habits.ServeColumn = habits.SetLane = habits.AttackColumn = column;
        habits.ServePower = isShort ? 0.66f : 0.85f;
        habits.ServeLength = isShort ? 0.1f : 0.6f;
        habits.BlockLane = coach.TargetLit() ? std::optional(column) : std::nullopt;
        habits.PassLead = Game->Session().Runner()->Simulation()->ReceptionWindow() - 0.05f;
    }
    bool Press(std::string_view words) const {
        const ScreenReader::Piece* button = Reader->Find(words);
        if (!button || !Player->Finger.Idle()) return false;
        Player->Finger.Tap(button->Area.Center());
        return true;
    }
    /// Ten minutes at most.
    template <typename Done>
    void PlayUntil(const Done& done) {
        for (int frame = 0; frame < 10 * 60 * 30 && !done(); ++frame) {
            if (Coach()) {
                Aim();
                if (Coach()->AwaitingReady())
                    Press("READY");
                else if (Coach()->AwaitingChoice())
                    Press("NEXT: ") || Press("FINISH");
            }
            Game->Frames(1);
        }
        ASSERT_TRUE(done());
    }
};

struct WarmUpControls : WarmUpPlay, testing::WithParamInterface<std::int32_t> {};

INSTANTIATE_TEST_SUITE_P(By, WarmUpControls, testing::Values(ControlStyles::Chips, ControlStyles::Swipes),
                         [](const auto& controls) { return std::string(ControlStyles::Name(controls.param)); });

TEST_P(WarmUpControls, FingersWinEveryDrill) {
    Begin(GetParam());
    Game->Hand.Tap("open-warm-up");
    PlayUntil([&] { return Game->Shell->WarmUp().SummaryVisible(); });
    for (const WarmUpExercise exercise : WarmUpExercises::Order)
        EXPECT_GE(WarmUpDirector::Best(Game->Saved(), exercise), 2) << base::NameOf(exercise);
    Game->Hand.Tap("warm-up-done");
    EXPECT_EQ(Game->Session().Runner(), nullptr);
    EXPECT_EQ(Game->Saved().CompletedMatches, 0);
    EXPECT_TRUE(Game->Saved().Bags.empty());
}

TEST_F(WarmUpPlay, ANewcomerWarmsUpAndThenPlaysHisFirstMatch) {
    Begin(ControlStyles::Both,
          [](app::ProfileData& club) { club.TutorialSkipped = club.TeachingMatchComplete = false; });
    TrainingDirector& training = Game->Shell->Training();
    Game->Hand.Tap("start-training");
    EXPECT_TRUE(training.WarmingUp());
    PlayUntil([&] { return Coach() && Coach()->Exercise() == WarmUpExercise::Pass; });
    const int best = WarmUpDirector::Best(Game->Saved(), WarmUpExercise::Serve);
    EXPECT_GE(best, 0) << "kept at once";

    PlayUntil([&] { return Game->Shell->WarmUp().SummaryVisible(); });
    Game->Hand.Tap("warm-up-first-match");
    EXPECT_TRUE(training.IntroVisible());
    const auto tick = Game->Session().Runner()->Simulation()->Clock().Tick();
    Game->Frames(30);
    EXPECT_EQ(Game->Session().Runner()->Simulation()->Clock().Tick(), tick) << "it waits";
    Game->Hand.Tap("training-play");
    PlayUntil([&] { return Game->Saved().HasPendingResult; });
    EXPECT_TRUE(Game->Saved().TeachingMatchComplete);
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
    for (const std::string_view hint : MatchHints::All)
        EXPECT_FALSE(MatchHints::ShouldShow(Game->Saved(), hint)) << hint;
    EXPECT_EQ(Game->Shell->WarmUp().Coach(), nullptr);
}

} // namespace
} // namespace presentation
