#include "presentation/startup/PipelineWarmUp.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/platform/Resources.h"
#include "engine/render/Graphics.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/startup/BrimvaleBootstrap.h"
#include "presentation/startup/GraphicsTier.h"
#include "tools/harness/Headless.h"
#include "tools/watch/tour/ExhibitionTour.h"

namespace presentation {
namespace {

using engine::GraphicsStates;

constexpr const char* List = "GraphicsStates/GLES3-Default.txt";

std::set<std::string> Listed() {
    std::set<std::string> lines;
    std::istringstream text(engine::Resources::ReadFile(List).value_or(""));
    for (std::string line; std::getline(text, line);)
        if (!line.starts_with('#')) lines.insert(line);
    return lines;
}

/// Looks at the first rally now and then.
void WatchRally(Headless& program, LocalLook::Mood mood) {
    auto& runner = engine::Node::Create("Match").Add<MatchRunner>();
    runner.Gym = mood;
    runner.Configure(std::make_unique<gameplay::MatchSimulation>(ExhibitionTour::Match("net_wall", 7)), false, "harbor",
                     "court", false);
    for (int frame = 0; frame < 600; ++frame) {
        if (frame % 60 == 0)
            program.Frame();
        else
            program.App.Frame();
    }
    runner.Owner().Destroy();
    program.App.Frame();
}

class WarmUpTest : public testing::Test {
protected:
    ~WarmUpTest() override {
        engine::Scene::Clear();
        unsetenv("BRIMVALE_PICTURE");
        BrimvaleBootstrap::ChoosePicture();
        GraphicsTier::Reload();
        engine::Quality::Current() = {};
        engine::Pipeline::Current() = {};
    }

    Headless Program{97, 211};
};

/// With BRIMVALE_RECORD=1 it writes the list.
TEST_F(WarmUpTest, TheListHoldsAllThatMatchesDrawWith) {
    const std::set<std::string> before = GraphicsStates::Drawn();
    using Mood = LocalLook::Mood;
    for (const Mood mood : {Mood::Golden, Mood::Afternoon, Mood::Evening, Mood::Overcast}) WatchRally(Program, mood);
    setenv("BRIMVALE_PICTURE", "lean", 1);
    BrimvaleBootstrap::ChoosePicture();
    WatchRally(Program, Mood::Golden);

    const std::set<std::string> drawn = GraphicsStates::Drawn();
    if (std::getenv("BRIMVALE_RECORD")) {
        std::ofstream file(std::string("assets/") + List);
        file
            << "# What matches are drawn with: program, mixing, switches. Written by a test; see PipelineWarmUpTest.\n";
        for (const std::string& line : drawn) file << line << '\n';
    }
    std::set<std::string> missing = drawn;
    for (const std::string& line : Listed()) missing.erase(line);
    for (const std::string& line : before) missing.erase(line);
    EXPECT_THAT(missing, testing::IsEmpty()) << "record it anew: BRIMVALE_RECORD=1";
}

TEST_F(WarmUpTest, WorksOnIdleFramesAloneAndLeavesNothingToCompile) {
    PipelineWarmUp::Ensure();
    Program.Frame();
    const int before = engine::Graphics::Living().Programs;
    for (int i = 0; i < 3; ++i) Program.Frame();
    EXPECT_EQ(engine::Graphics::Living().Programs, before);
    for (int i = 0; i < 200 && !PipelineWarmUp::Done(); ++i) {
        PipelineWarmUp::NoteIdle();
        Program.Frame();
    }
    ASSERT_TRUE(PipelineWarmUp::Done());
    const int warm = engine::Graphics::Living().Programs;
    EXPECT_GT(warm, before);
    WatchRally(Program, LocalLook::Mood::Golden);
    std::set<std::string> late = GraphicsStates::Drawn();
    for (const std::string& line : Listed()) late.erase(line);
    EXPECT_EQ(engine::Graphics::Living().Programs, warm) << testing::PrintToString(late);
}

TEST(PipelineWarmUp, ADeviceWithoutAListTakesTheNextOne) {
    EXPECT_THAT(PipelineWarmUp::Candidates("Vulkan", "LowEnd"),
                testing::ElementsAre("Vulkan-LowEnd", "Vulkan-MidRange", "Vulkan-Default"));
    EXPECT_THAT(PipelineWarmUp::Candidates("Vulkan", "MidRange"),
                testing::ElementsAre("Vulkan-MidRange", "Vulkan-Default", "Vulkan-LowEnd"));
}

} // namespace
} // namespace presentation
