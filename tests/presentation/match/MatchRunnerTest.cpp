/*
 * Runs MatchRunner in a window without a screen and checks how frames become match steps, how a
 * match is built at once or in parts, and how it ends, fails or begins again. The fixture puts
 * runners on scene nodes, drives frames and gathers the log lines that are not mere information.
 * Its destructor clears the scene and then expects no runner to be live or drawn, so a test may
 * leave its runner standing. Whole matches at two frame rates close the file.
 */
#include "presentation/match/MatchRunner.h"

#include <gmock/gmock.h>

#include <set>

#include "base/Files.h"
#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/PlaytestMetrics.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/courtside/CourtsidePresenter.h"
#include "presentation/services/GameSettings.h"
#include "presentation/sound/CourtAudio.h"
#include "presentation/venues/crowd/FanSectionPresenter.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tests/presentation/match/Preloaded.h"
#include "tools/harness/Headless.h"

using namespace gameplay;

namespace presentation {

namespace {

MatchRunner::Match NewMatch(std::uint64_t seed = 5) { return std::make_unique<MatchSimulation>(TestMatch(seed)); }

struct Runner : testing::Test {
    Headless Window;
    std::vector<std::string> Complaints;

    Runner() {
        // The window's own eye goes, so that a camera found later is one the match brought.
        Window.Eye->Owner().Destroy();
        Window.App.SetUnseen(true);
        _listening = engine::Log::Written().Add([this](const engine::LogLine& line) {
            if (line.Kind != engine::LogKind::Info) Complaints.push_back(line.Text);
        });
    }
    ~Runner() override {
        // Runners live on scene nodes, so the scene must be cleared before they are counted. The
        // listener holds this fixture and has to end with it.
        engine::Scene::Clear();
        _listening.End();
        EXPECT_EQ(MatchRunner::Live(), 0);
        EXPECT_EQ(MatchRunner::Drawn(), 0);
    }

    static MatchRunner& Add() { return engine::Node::Create("Application match").Add<MatchRunner>(); }
    // Builds the whole match within the call, unlike ConfigureStaged, so a test can use it before
    // the first frame.
    static MatchRunner& Play(MatchRunner::Match match = NewMatch()) {
        MatchRunner& runner = Add();
        runner.Configure(std::move(match), false, "harbor", "court", false);
        return runner;
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) Window.App.Frame();
    }
    /// Workers sew the clothes meanwhile, in their own time.
    template <typename Done>
    void FramesUntil(Done done) {
        // The limit is 60 seconds of real time, because workers do not keep to frames. Running out
        // of time is not reported here, so the caller has to check the result afterwards.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!done() && std::chrono::steady_clock::now() < end) Frames(1);
    }

private:
    base::Subscription _listening;
};

} // namespace

TEST_F(Runner, DrivesAMatchByRealTime) {
    MatchRunner& runner = Play();
    const GameplayClock& clock = runner.Simulation()->Clock();
    EXPECT_TRUE(runner.PresentationReady());
    EXPECT_EQ(runner.Athletes().size(), 14u);
    EXPECT_EQ(MatchRunner::Drawn(), 1);
    EXPECT_TRUE(Window.App.StaysAwake);
    Frames(30);
    // 30 frames of a sixtieth make half a second; the tolerance is a little over two steps.
    EXPECT_NEAR(clock.SimTime(), 0.5f, 0.04f);
    EXPECT_NEAR(runner.InputTimestamp(), clock.RealTimeElapsed(), 1e-6);

    // A slow frame costs the match time, but does not stall it.
    Window.App.PushClock(0.5);
    const std::int64_t before = clock.Tick();
    Frames(1);
    const std::int64_t after = clock.Tick();
    // Half a second would be 30 steps. The frame is capped at about 0.133 s, which leaves 8, and a
    // remainder carried from earlier frames may shift that by one.
    EXPECT_NEAR(static_cast<double>(after - before), 8.0, 1.0);
    EXPECT_EQ(clock.StallCount(), 0);

    // Blocked time and time in the background are nobody's.
    runner.AdvanceBlocked = true;
    // Four frames of half a second, two seconds in all, that the match must not see.
    Frames(4);
    EXPECT_EQ(clock.Tick(), after);
    runner.AdvanceBlocked = false;
    Window.App.PushClock(1.0 / 60.0);
    Frames(1);
    // The blocked seconds are not made up for: a frame of a sixtieth brings two steps at most.
    EXPECT_LE(clock.Tick(), after + 2);
}

TEST_F(Runner, CapsAFrameByTheClocksSteps) {
    GameplayClock clock;
    EXPECT_FLOAT_EQ(MatchRunner::FrameDelta(0.02f, clock), 0.02f);
    // The cap is just under 8 steps of a sixtieth. At a quarter of the speed a step takes four
    // times as long in real time, so the cap grows to 4 * 0.1332 = 0.5328.
    EXPECT_NEAR(MatchRunner::FrameDelta(0.5f, clock), 0.1332f, 1e-4f);
    clock.SetTimeScale(0.25f);
    EXPECT_NEAR(MatchRunner::FrameDelta(0.9f, clock), 0.5328f, 1e-4f);
}

TEST_F(Runner, BuildsAPartEachFrame) {
    // Gets the preload out of the way, so the frames counted below go into the build.
    FinishPreload(Window.App);
    MatchRunner& runner = Add();
    bool ready = false;
    bool mayLeave = false;
    // Holds the build back at its end until the test allows it to leave.
    runner.PreparationExitReady = [&] { return mayLeave; };
    runner.ConfigureStaged(
        NewMatch(), false, "harbor", "court", false, [&] { ready = true; }, [](std::exception_ptr) { FAIL(); });
    EXPECT_NE(engine::Scene::Find("Preparing camera"), nullptr);
    std::set<std::size_t> athletes;
    for (int i = 0; i < 80; ++i) {
        Frames(1);
        athletes.insert(runner.Athletes().size());
    }
    // The sizes 0 to 14 make 15. Had a frame added two athletes, one size would be missing.
    EXPECT_EQ(athletes.size(), 15u);
    // 80 frames have built the athletes, yet ready waits for mayLeave, and the match's clock has
    // not moved.
    EXPECT_FALSE(ready);
    EXPECT_EQ(runner.Simulation()->Clock().Tick(), 0);
    mayLeave = true;
    FramesUntil([&] { return ready; });
    EXPECT_TRUE(ready);
    EXPECT_TRUE(runner.PresentationReady());
    EXPECT_EQ(engine::Scene::Find("Preparing camera"), nullptr);
    EXPECT_NE(engine::Camera::Main(), nullptr);
    const engine::Node* const shadow = engine::Scene::Find("Projection");
    ASSERT_NE(shadow, nullptr);
    EXPECT_LT(shadow->LocalScale().Y, 0.1f) << "the first picture shows the ball's shadow flat on the floor";
    EXPECT_GT(std::abs(shadow->Position().Z), 9.0f) << "and under the server";
}

TEST_F(Runner, CanBeStoppedInTheMiddleOfABuild) {
    FinishPreload(Window.App);
    MatchRunner& runner = Add();
    // Takes any arguments, so it serves as both callbacks: a stopped build may report neither
    // success nor failure.
    const auto never = [](auto...) { FAIL(); };
    runner.ConfigureStaged(NewMatch(), false, "harbor", "court", false, never, never);
    // Far enough for the court to stand, but before the build is complete.
    Frames(8);
    ASSERT_NE(engine::Scene::Find("Court"), nullptr);
    runner.DisposeSession();
    // Disposing twice is allowed, and the second call finds nothing left to do.
    runner.DisposeSession();
    EXPECT_EQ(engine::Scene::Find("Court"), nullptr);
    EXPECT_EQ(runner.Simulation(), nullptr);
    // Gives a stage that was left over the chance to go on, which would call never or complain.
    Frames(30);
    // A disposed runner stays disposed and cannot take another match.
    EXPECT_THROW(runner.Configure(NewMatch(), false, "harbor", "court", false), base::InvalidOperationError);
}

TEST_F(Runner, TellsWhenABuildFailed) {
    FinishPreload(Window.App);
    MatchRunner& runner = Add();
    std::string error;
    // The callback for success throws here. That still counts as a failed build: the error goes to
    // the other callback, and court and runner are taken down.
    runner.ConfigureStaged(
        NewMatch(), false, "harbor", "court", false, [] { throw std::runtime_error("no room"); },
        [&](std::exception_ptr thrown) {
            try {
                // What an exception_ptr holds can only be read by throwing it again.
                std::rethrow_exception(thrown);
            } catch (const std::exception& e) {
                error = e.what();
            }
        });
    FramesUntil([&] { return !error.empty(); });
    EXPECT_EQ(error, "no room");
    EXPECT_EQ(engine::Scene::Find("Court"), nullptr);
    EXPECT_EQ(MatchRunner::Drawn(), 0);
}

TEST_F(Runner, KeepsItsFirstMatch) {
    MatchRunner& runner = Play();
    const MatchSimulation* first = runner.Simulation();
    // The refused call must leave the first match in place, as the comparison below shows.
    EXPECT_THROW(runner.Configure(NewMatch(), false, "harbor", "court", false), base::InvalidOperationError);
    EXPECT_THROW(Add().Configure(nullptr, false, "harbor", "court", false), base::ArgumentNullError);
    EXPECT_EQ(runner.Simulation(), first);
    EXPECT_THROW(runner.StartMatch(), base::InvalidOperationError);
    // A match that was handed in is not replaced by a rematch; only a runner that plays by itself
    // makes a new one.
    runner.Rematch();
    EXPECT_EQ(runner.Simulation(), first);

    EXPECT_EQ(runner.TeamName(TeamSide::Near), first->Near().Roster().TeamName());
    // Only the near team is renamed; the far one keeps the name in its roster.
    runner.ShowClubName("Harbor Pilots");
    EXPECT_EQ(runner.TeamName(TeamSide::Near), "Harbor Pilots");
    EXPECT_EQ(runner.TeamName(TeamSide::Far), first->Far().Roster().TeamName());
}

TEST_F(Runner, MayBeEndedByWhoeverFollowsTheMatch) {
    MatchRunner& runner = Play();
    // Long enough to live on the heap. The callback owns this copy and reads it after
    // DisposeSession, so the runner must not destroy the callback while it is running.
    const std::string keeps(100, 'x');
    int calls = 0;
    runner.Advanced = [&runner, &calls, keeps] {
        ++calls;
        runner.DisposeSession();
        EXPECT_EQ(keeps.size(), 100u);
    };
    Frames(3);
    // Three frames but one call: after the disposal nothing is advanced any more.
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(engine::Scene::Find("Court"), nullptr);
    EXPECT_THAT(Complaints, testing::IsEmpty());
}

TEST_F(Runner, AWarmUpIsAmongFriends) {
    MatchConfig config = TestMatch();
    config.WarmUp = WarmUpFeed{};
    MatchRunner& runner = Play(std::make_unique<MatchSimulation>(std::move(config)));
    // Ten seconds of play, enough for some sounds of the game itself. Ambience, courtside and fans
    // stay away.
    Frames(600);
    EXPECT_GT(runner.Audio()->PlayedCount(), 0);
    EXPECT_FALSE(runner.Audio()->AmbiencePlaying());
    EXPECT_EQ(engine::Scene::Find<CourtsidePresenter>(), nullptr);
    EXPECT_EQ(engine::Scene::Find<FanSectionPresenter>(), nullptr);
    // Athletes who are away are still in the list, but their nodes are switched off.
    for (const AthletePresenter* athlete : runner.Athletes())
        EXPECT_EQ(athlete->Owner().IsActive(), !athlete->Away()) << athlete->Id().Value;
    EXPECT_THAT(Complaints, testing::IsEmpty());
}

TEST_F(Runner, ReducedMotionLeavesNoPauseForAPoint) {
    MatchRunner& runner = Play();
    MatchSimulation& match = *runner.Simulation();
    const auto endPoint = [&] { runner.Publish(std::make_shared<RallyEndedEvent>(RallyResult{}, "")); };
    endPoint();
    EXPECT_FLOAT_EQ(match.PointPresentationDelay, match.Tuning().MaxCelebrationSeconds) << "for its replay";
    runner.ApplyReducedMotion(true);
    // The second point must overwrite the delay that the first one left, not merely refrain from
    // adding to it.
    endPoint();
    EXPECT_EQ(match.PointPresentationDelay, 0.0f);
    EXPECT_EQ(match.PointPresentationExtension, 0.0f);
}

/// The athletes may ask for more, so the runner is heard by itself.
TEST_F(Runner, BigPointsGetTimeToCelebrate) {
    // With replays on, a point gets the longest delay, as the test above shows, and big and plain
    // ones could not be told apart. The settings are shared by the whole program, so they are
    // reset at the end.
    GameSettings::Change([](app::PlayerPreferences& preferences) { preferences.Replays = false; });
    struct Points : IMatchEventSink {
        explicit Points(MatchRunner& runner) : Asked(runner) {}
        void Publish(const MatchEventPtr& event) override {
            if (!As<RallyEndedEvent>(event)) return;
            // The runner is told first, because it sets the delay that is read below.
            Asked.Publish(event);
            const bool big = Asked.Simulation()->CurrentPointCelebrated();
            ++(big ? Big : Plain);
            EXPECT_FLOAT_EQ(Asked.Simulation()->PointPresentationDelay, big ? 3.4f : 1.6f);
        }
        MatchRunner& Asked;
        int Big = 0;
        int Plain = 0;
    } points(Play());
    MatchSimulation& match = *points.Asked.Simulation();
    // No frames are drawn here, so the match must not wait for athletes to take their places on
    // the court.
    match.RequireCourtPresentation(false);
    const auto listening = match.Events().AddListener(points);
    EXPECT_TRUE(match.RunToCompletion(200'000));
    EXPECT_GT(points.Big, 0);
    EXPECT_GT(points.Plain, 0);
    GameSettings::ResetStatics();
}

TEST_F(Runner, PlaysByItselfAgainstAChosenOpponent) {
    // A stored opponent who does not exist falls back to "local_club" when the runner starts.
    engine::Preferences::Current().SetText("brimvale.opponent.v1", "nobody");
    // Nothing is configured, so the runner makes its own match within the first frames and waits,
    // paused, for a choice.
    MatchRunner& runner = engine::Node::Create("Match").Add<MatchRunner>();
    Frames(3);
    ASSERT_NE(runner.Simulation(), nullptr);
    EXPECT_TRUE(runner.ChoosingOpponent());
    EXPECT_EQ(runner.SelectedOpponentId(), "local_club");
    EXPECT_TRUE(runner.Simulation()->Clock().IsPaused());
    // An unknown id is ignored, and the choice made before stands.
    runner.SelectOpponent("nobody");
    EXPECT_EQ(runner.SelectedOpponentId(), "local_club");

    // The last of the list, so that the next opponent has to wrap round to the first.
    const std::string rival = runner.Opponents().back().Id;
    runner.SelectOpponent(rival);
    runner.PlaySelectedOpponent();
    EXPECT_FALSE(runner.ChoosingOpponent());
    EXPECT_EQ(runner.Simulation()->Config().OpponentProfile.Id, rival);
    EXPECT_EQ(runner.Simulation()->Config().Seed, 1u);
    EXPECT_EQ(engine::Preferences::Current().Text("brimvale.opponent.v1"), rival);
    EXPECT_EQ(runner.NextOpponentName(), runner.Opponents().front().DisplayName);
    // Once the match is being played, the choice cannot be opened again.
    runner.ChooseOpponent();
    EXPECT_FALSE(runner.ChoosingOpponent());

    runner.Rematch();
    // Each match of its own gets the next seed: 1 for the first, 2 for the rematch.
    EXPECT_EQ(runner.Simulation()->Config().Seed, 2u);
    Frames(3);
    EXPECT_GT(runner.Simulation()->Clock().Tick(), 0);
    EXPECT_THAT(Complaints, testing::IsEmpty());
}

TEST_F(Runner, KeepsTheLatestFortyStatistics) {
    auto& files = base::Files::Current();
    const std::string folder = "build/test-data/playtests";
    files.CreateDirectory(folder);
    // Files left by an earlier run would spoil the count.
    for (const std::string& name : files.List(folder)) files.Delete(folder + "/" + name);
    files.Write(folder + "/about.txt", "");
    // Counting from 100 keeps the names at three digits, so their order as text is also the order
    // of writing.
    for (int i = 0; i < 41; ++i) files.Write(folder + "/" + std::to_string(100 + i) + ".json", "{}");
    MatchRunner::PrunePlaytests(folder);
    // 40 statistics and about.txt, which is not one of them and stays. Of the 41 written only the
    // oldest, 100.json, is gone.
    EXPECT_EQ(files.List(folder).size(), 41u);
    EXPECT_FALSE(files.Exists(folder + "/100.json"));
    EXPECT_TRUE(files.Exists(folder + "/101.json"));
}

/// Two matches one after the other, to the last point, at a good and at a poor frame rate.
TEST_F(Runner, PlaysWholeMatchesWithoutAComplaint) {
    for (const double rate : {60.0, 20.0}) {
        // At 20 frames a second a frame is worth 3 steps, still below the cap of 8, so no match
        // time is lost.
        Window.App.PushClock(1.0 / rate);
        // The rate is also the seed, so the two matches differ.
        MatchRunner& runner = Play(NewMatch(static_cast<std::uint64_t>(rate)));
        MatchSimulation& match = *runner.Simulation();
        int frames = 0;
        // The limit keeps a match that never ends from hanging the test; the phase is checked
        // right after.
        for (; match.Phase() != MatchPhase::MatchOver && frames < 40'000; ++frames) Frames(1);
        EXPECT_EQ(match.Phase(), MatchPhase::MatchOver) << rate;
        // Points start because the athletes stand ready.
        EXPECT_EQ(match.CourtReadinessTimeouts(), 0) << rate;
        EXPECT_EQ(runner.BodiesRecovered(), 0) << rate;
        EXPECT_GT(runner.Audio()->PlayedCount(), 100) << rate;
        Frames(10);
        // The first runner is gone before the second is made, so the two never share the scene.
        runner.DisposeSession();
        runner.Owner().Destroy();
        Frames(1);
    }
    EXPECT_THAT(Complaints, testing::IsEmpty());
}

} // namespace presentation
