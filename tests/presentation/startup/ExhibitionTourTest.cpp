/*
 * Plays an exhibition match to its end without drawing it, then checks that the tour starts the
 * next one by itself, that a single runner is left, and that nothing above plain information was
 * logged on the way.
 */
#include "tools/watch/tour/ExhibitionTour.h"

#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/MatchRunner.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

/// Plays on without anybody looking.
void PlayToTheLastPoint(gameplay::MatchSimulation& match) {
    // The loop below has no way out but the end of the match, so the match must not depend on a
    // court that nobody shows.
    match.RequireCourtPresentation(false);
    while (match.Phase() != gameplay::MatchPhase::MatchOver) match.Advance(1.0f / 60.0f);
}

TEST(ExhibitionTour, GoesOnToTheNextOpponentAfterTheLastPoint) {
    std::vector<std::string> troubles;
    auto token = engine::Log::Written().Add([&](const engine::LogLine& line) {
        if (line.Kind != engine::LogKind::Info) troubles.push_back(line.Text);
    });
    engine::Platform::Current().Arguments = {"-brimvale-venue", "bowl"};
    Headless program;
    auto& tour = engine::Node::Create("Brimvale").Add<ExhibitionTour>(7, "balanced_finalist");
    program.App.Frame();
    ASSERT_TRUE(tour.Runner());
    EXPECT_EQ(tour.Runner()->Simulation()->Config().OpponentProfile.Id, "balanced_finalist");
    PlayToTheLastPoint(*tour.Runner()->Simulation());

    // Each frame now lasts half a second. After 8 frames, or 4 seconds, the finished match must
    // still be there; after 16, or 8 seconds, the next one must have begun.
    program.App.PushClock(0.5);
    for (int frame = 0; frame < 8; ++frame) program.App.Frame();
    EXPECT_EQ(tour.Runner()->Simulation()->Phase(), gameplay::MatchPhase::MatchOver);
    for (int frame = 0; frame < 8; ++frame) program.App.Frame();
    ASSERT_TRUE(tour.Runner());
    EXPECT_EQ(tour.Runner()->Simulation()->Config().OpponentProfile.Id, "local_club") << "the first after the last";
    EXPECT_EQ(MatchRunner::Live(), 1);
    EXPECT_EQ(engine::Scene::FindAll<MatchRunner>().size(), 1u);
    token.End();
    EXPECT_THAT(troubles, testing::IsEmpty());
}

} // namespace
} // namespace presentation
