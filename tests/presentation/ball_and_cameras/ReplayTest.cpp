// Replays in a whole match, as the runner plays it.

#include "presentation/ball_and_cameras/replays/HighlightDirector.h"

#include <gmock/gmock.h>

#include <functional>

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/courtside/CourtsidePresenter.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/services/GameSettings.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Node;
using engine::Vec3;
using gameplay::MatchPhase;

/// One number for how all parts of all athletes stand.
double PoseOf(const MatchRunner& runner) {
    double sum = 0.0;
    // Inactive parts are visited too, so the sum covers the same nodes whether or not some are
    // switched off.
    for (const AthletePresenter* athlete : runner.Athletes())
        athlete->Owner().Visit(engine::Inactive::Include, [&](const Node& node) {
            // Each value shrinks the sum so far a little before it is added. The order therefore
            // counts, and two parts that swap their poses change the number.
            const Vec3 at = node.LocalPosition(), size = node.LocalScale();
            const engine::Quaternion turn = node.LocalRotation();
            for (const float value : {at.X, at.Y, at.Z, turn.X, turn.Y, turn.Z, turn.W, size.X, size.Y})
                sum = sum * 0.9999 + static_cast<double>(value);
            // A part that is switched off changes the number even if it has not moved.
            sum += node.IsActiveSelf();
            return false;
        });
    return sum;
}

/// Notes how the match has moved everybody, before a replay shows something else.
class LivePoses final : public engine::Component {
public:
    explicit LivePoses(const MatchRunner& runner) : _runner(runner) {}

    std::vector<double> Frames;

protected:
    void OnTick() override { Frames.push_back(PoseOf(_runner)); }

private:
    const MatchRunner& _runner;
};

// Plays whole matches through the runner in a headless window. Each log line above plain
// information is collected, and a test fails at its end if there was one.
struct Replays : testing::Test {
    Headless Window{390, 844};
    MatchRunner* Runner = nullptr;
    std::vector<std::string> Complaints;

    Replays() {
        // The window's own camera goes away, so that the main camera the tests look at is the one
        // of the match.
        Window.Eye->Owner().Destroy();
        _listening = engine::Log::Written().Add([this](const engine::LogLine& line) {
            if (line.Kind != engine::LogKind::Info) Complaints.push_back(line.Text);
        });
    }
    ~Replays() override {
        // The scene is cleared while the log is still being heard, so complaints made during the
        // clearing count as well. Listening has to end before the list it writes to is gone.
        engine::Scene::Clear();
        _listening.End();
        GameSettings::ResetStatics();
        EXPECT_THAT(Complaints, testing::IsEmpty());
    }

    // Starts a match and returns the watcher of its poses. The runner and the watcher belong to
    // the scene, so both references end with Scene::Clear, which has to come before the next call.
    LivePoses& Begin(std::uint64_t seed = 5) {
        Runner = &Node::Create("Application match").Add<MatchRunner>();
        Runner->Configure(std::make_unique<gameplay::MatchSimulation>(TestMatch(seed)), false, "harbor", "court",
                          false);
        return Node::Create("Watch").Add<LivePoses>(*Runner);
    }
    const gameplay::MatchSimulation& Match() const { return *Runner->Simulation(); }
    HighlightDirector& Highlights() const { return *Runner->Highlights(); }

    // Asks before each frame and once more at the end, so a condition that already holds costs no
    // frame and one met by the last frame still counts. The default is 7200 frames, two minutes at
    // 60 a second.
    bool Until(const std::function<bool()>& done, int frames = 60 * 120) {
        for (int i = 0; i < frames && !done(); ++i) Window.App.Frame();
        return done();
    }
    bool UntilReplay() {
        return Until([&] { return Runner->ReplayPlaying(); });
    }

private:
    base::Subscription _listening;
};

// Plays the same seed twice, once with the replays watched and once with each one skipped, and
// expects the live poses to agree exactly in each frame. A replay that touched the match or the
// animation would make the two runs part.
TEST_F(Replays, WatchingChangesNothing) {
    std::vector<double> watched, skipped;
    for (std::vector<double>* poses : {&watched, &skipped}) {
        const LivePoses& live = Begin();
        for (int frame = 0; frame < 60 * 70; ++frame) {
            Window.App.Frame();
            // Asked after each frame, whether or not a replay is running, so a replay is cut off
            // as soon as it has begun.
            if (poses == &skipped) Runner->SkipReplay();
        }
        // Without at least two replays the runs would have nothing to differ in.
        EXPECT_GE(Highlights().Replays(), 2);
        *poses = live.Frames;
        engine::Scene::Clear();
    }
    const auto parted = std::ranges::mismatch(watched, skipped).in1 - watched.begin();
    EXPECT_EQ(parted, static_cast<std::ptrdiff_t>(watched.size())) << "the frame in which the bodies part";
}

TEST_F(Replays, WhateverEndsOneGivesThePictureBack) {
    const LivePoses& live = Begin();
    // The type_identity argument only carries the type of the command, because a lambda's template
    // parameter is easiest to name by deduction.
    const auto command = [&]<typename Command>(std::type_identity<Command>) {
        Runner->Simulation()->Commands().Enqueue(
            std::make_shared<Command>(Match().Config().UserTeam, Runner->InputTimestamp()));
    };
    const auto wantReplays = [](bool wanted) {
        GameSettings::Change([&](app::PlayerPreferences& preferences) { preferences.Replays = wanted; });
    };
    // One way to end a replay. Begin causes the end, and Undo takes the cause back so that the
    // next case can get a replay at all.
    struct End {
        const char* Name;
        /// Frames that have been shown by then.
        int After;
        std::function<void()> Begin, Undo;
    };
    const End ends[] = {
        {"a tap", 0, [&] { EXPECT_TRUE(Runner->SkipReplay()); }, [] {}},
        {"a pause", 40, [&] { command(std::type_identity<gameplay::PauseMatchCommand>()); },
         [&] { command(std::type_identity<gameplay::ResumeMatchCommand>()); }},
        {"the background", 90, [&] { Window.App.SetPaused(true); }, [&] { Window.App.SetPaused(false); }},
        {"no wish for replays", 7, [&] { wantReplays(false); }, [&] { wantReplays(true); }},
        {"reduced motion", 120, [&] { Runner->ApplyReducedMotion(true); }, [&] { Runner->ApplyReducedMotion(false); }},
    };
    // Counts the renderers forced off among the courtside people and the athletes. It is compared
    // before and after a replay to show that what the replay hid is visible again.
    const auto hidden = [&] {
        std::vector<const Node*> people{&engine::Scene::Find<CourtsidePresenter>()->Owner()};
        for (const AthletePresenter* athlete : Runner->Athletes()) people.push_back(&athlete->Owner());
        std::ptrdiff_t count = 0;
        for (const Node* person : people)
            count += std::ranges::count(person->GetAllBelow<engine::Renderer>(engine::Inactive::Include), true,
                                        &engine::Renderer::ForcedOff);
        return count;
    };
    for (const End& end : ends) {
        SCOPED_TRACE(end.Name);
        ASSERT_TRUE(Until([&] { return Match().Phase() == MatchPhase::DeadBall; }));
        // Taken in the dead ball before the replay starts, while the picture is still that of the
        // match.
        const auto hiddenBefore = hidden();
        const std::uint32_t layers = engine::Camera::Main()->Layers;
        ASSERT_TRUE(Until([&] { return Runner->ReplayPlaying(); }));
        // During a replay the main camera draws no layers, since the replay has an eye of its own.
        EXPECT_EQ(engine::Camera::Main()->Layers, 0u);
        EXPECT_TRUE(MobilePipeline::CloseUp());
        for (int frame = 0; frame < end.After; ++frame) Window.App.Frame();
        ASSERT_TRUE(Runner->ReplayPlaying());
        // The bodies now stand as in the replay, while the watcher noted the live pose earlier in
        // the same frame. Below, the two must be equal again.
        EXPECT_NE(PoseOf(*Runner), live.Frames.back());

        end.Begin();
        Window.App.Frame();
        EXPECT_FALSE(Runner->ReplayPlaying());
        EXPECT_FALSE(Highlights().Player().Eye().IsEnabled());
        EXPECT_EQ(engine::Camera::Main()->Layers, layers);
        EXPECT_FALSE(MobilePipeline::CloseUp());
        EXPECT_EQ(hidden(), hiddenBefore);
        EXPECT_EQ(PoseOf(*Runner), live.Frames.back());
        EXPECT_FALSE(Runner->SkipReplay());
        end.Undo();
        // Waits for the next rally, or the following case would find the same dead ball with its
        // replay already spent.
        ASSERT_TRUE(Until([&] { return Match().Phase() == MatchPhase::InPlay; }));
    }

    ASSERT_TRUE(Until([&] { return Runner->ReplayPlaying(); }));
    // Closing the session in the middle of a replay also has to reset the close-up, which is
    // static and would outlast the match.
    Runner->DisposeSession();
    EXPECT_FALSE(MobilePipeline::CloseUp());
}

/// With BRIMVALE_MATCHES=20 it tells of so many.
TEST_F(Replays, EveryPointHasOneButTheLostLast) {
    const char* const asked = std::getenv("BRIMVALE_MATCHES");
    int saves = 0;
    for (std::uint64_t seed = 1; seed <= (asked ? std::strtoull(asked, nullptr, 10) : 2u); ++seed) {
        // Even seeds run at 30 frames a second and odd ones at 60, so the two matches played by
        // default cover both.
        Window.App.PushClock(seed % 2 == 0 ? 1.0 / 30.0 : 1.0 / 60.0);
        Begin(seed);
        ASSERT_TRUE(Until([&] { return Match().Phase() == MatchPhase::MatchOver; }, 60 * 1200));
        const int points = Match().Rules().ScoreNear() + Match().Rules().ScoreFar();
        const int replays = Highlights().Replays();
        const bool isWon = Match().Rules().Winner() == Match().Config().UserTeam;
        // After 40 points a won match has 40 replays and a lost one 39, because only a lost last
        // point goes without.
        EXPECT_EQ(replays, points - !isWon) << "match " << seed;
        Window.App.Frame();
        EXPECT_EQ(Runner->Markers()->ConfettiAlive() > 0, isWon) << "it falls after the winner's replay";
        EXPECT_EQ(Highlights().Recorder().Tracked(), 1) << "bodies keep their parts, or recording would begin anew";
        saves += Highlights().SavesShown();
        if (asked) {
            std::printf("match %d: %d points, %d replays, %d cut short, %d saves\n", static_cast<int>(seed), points,
                        replays, Highlights().CutShort(), Highlights().SavesShown());
            for (const std::string& verdict : Highlights().Schedule().Verdicts()) std::puts(verdict.c_str());
        }
        engine::Scene::Clear();
    }
    // Saves are counted over all matches together, since a single match may have none worth
    // showing.
    EXPECT_GT(saves, 0);
}

} // namespace
} // namespace presentation
