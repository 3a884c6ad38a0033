/*
 * Checks that the preload keeps few files loading at once, is done only when they have loaded, and
 * logs this a single time. HeldTasks queues the work, so the test decides when loading ends.
 */
#include "presentation/preparation/MatchAssetPreload.h"

#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/core/Tasks.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

/// Workers that begin when they are told to.
struct HeldTasks : engine::Tasks {
    std::vector<std::function<void()>> Waiting;

    void Start(std::function<void()> work) override { Waiting.push_back(std::move(work)); }
    void Work() {
        // The list is emptied first, so work that starts more work adds to a fresh list, not the
        // one being walked.
        for (const auto& work : std::exchange(Waiting, {})) work();
    }
};

TEST(MatchAssetPreload, LoadsAFewThingsAtATimeAndSaysOnceThatItIsDone) {
    if (MatchAssetPreload::Done()) GTEST_SKIP() << "it runs once in a program";
    Headless window;
    HeldTasks workers;
    const engine::Tasks::StandIn replaced(workers);
    std::vector<std::string> log;
    auto listening = engine::Log::Written().Add([&](const engine::LogLine& line) { log.push_back(line.Text); });

    // Shaders and empty paths finish by themselves; files wait for a worker.
    const auto underWayAfter = [&](auto drive) {
        for (int frame = 0; frame < 30; ++frame) {
            drive();
            window.App.Frame();
        }
        return workers.Waiting.size();
    };
    EXPECT_EQ(underWayAfter(MatchAssetPreload::Trickle), 1u);
    // The file that Trickle began still waits, so 3 limits what is under way.
    EXPECT_EQ(underWayAfter([] { MatchAssetPreload::Pump(3); }), 3u);

    MatchAssetPreload::Pump(MatchAssetPreload::Count());
    window.App.Frame();
    EXPECT_FALSE(MatchAssetPreload::Done()) << "all are asked for, but not loaded";
    workers.Work();
    window.App.Frame();
    EXPECT_TRUE(MatchAssetPreload::Done());

    MatchAssetPreload::Pump(3);
    EXPECT_TRUE(MatchAssetPreload::Done());
    // 30 + 30 + 2 frames of a sixtieth make about 1.03 s. The later Pump adds no second line.
    EXPECT_THAT(log, testing::ElementsAre(testing::MatchesRegex(R"(MATCH PRELOAD done [0-9]+/129 in 1\.0[0-9] s)")));
    listening.End();
}

} // namespace
} // namespace presentation
