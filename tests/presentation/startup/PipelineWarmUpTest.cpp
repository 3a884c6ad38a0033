/*
 * Checks that the recorded lists of graphics states cover what matches draw with, and that warming
 * up from them leaves nothing to compile during play. CheckList collects the states drawn in a
 * match, in rallies, in a replay and in warm-up drills, then takes the listed lines away, so that
 * whatever remains is missing from the list. Other tests run the warm-up itself and compare the
 * number of living programs before and after play. The helpers look at only one frame in several
 * and let the app merely run through the others.
 */
#include "presentation/preparation/PipelineWarmUp.h"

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
#include "presentation/device/GraphicsTier.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/startup/BrimvaleBootstrap.h"
#include "presentation/training/rules/WarmUpCoach.h"
#include "presentation/training/rules/WarmUpDrills.h"
#include "presentation/venues/warm_up/WarmUpProps.h"
#include "tests/presentation/hud/FingerPlayer.h"
#include "tools/harness/Headless.h"
#include "tools/menus/hand/MenuProgram.h"
#include "tools/watch/tour/ExhibitionTour.h"

namespace presentation {
namespace {

using engine::GraphicsStates;

/// Full as on phones, or lean as without a graphics card.
struct DrawnPicture {
    // The variable has to be set before Choose runs, because the choice is to follow it. The last
    // argument replaces a value that is already there.
    explicit DrawnPicture(const std::string& picture) {
        setenv("BRIMVALE_PICTURE", picture.c_str(), 1);
        Choose();
    }
    // The choice, the tier, the quality and the pipeline are all process-wide, so each is put back
    // for the tests that follow. The variable goes first, so that the second Choose no longer sees
    // it.
    ~DrawnPicture() {
        unsetenv("BRIMVALE_PICTURE");
        Choose();
        GraphicsTier::Reload();
        engine::Quality::Current() = {};
        engine::Pipeline::Current() = {};
    }

private:
    static void Choose() {
        const Headless program;
        BrimvaleBootstrap::ChoosePicture();
    }
};

std::string ListFor(const std::string& picture) {
    return picture == "lean" ? "GraphicsStates/GLES3-Software.txt" : "GraphicsStates/GLES3-Default.txt";
}

// A file that cannot be read counts as an empty list, so a missing list shows up as every drawn
// state being unlisted and not as an error of its own.
std::set<std::string> Listed(const std::string& picture) {
    std::set<std::string> lines;
    std::istringstream text(engine::Resources::ReadFile(ListFor(picture)).value_or(""));
    for (std::string line; std::getline(text, line);)
        if (!line.starts_with('#')) lines.insert(line);
    return lines;
}

/// Looks once in so many frames.
template <typename Until>
void Look(MenuProgram& game, int every, int most, const Until& until) {
    // The condition is asked before each frame and once more at the end, so it must bear being
    // repeated. Frame 0 is always looked at: with `every` 5 and `most` 2000 there are at most 400
    // looks. A failed assertion leaves only this function, and the caller goes on.
    for (int frame = 0; frame < most && !until(); ++frame) {
        if (frame % every == 0)
            game.Program.Frame();
        else
            game.Frames(1);
    }
    ASSERT_TRUE(until());
}

void StartMatch(MenuProgram& game) {
    MatchSessionController& session = game.Session();
    session.StagePresentation = true;
    // The callback ignores whether the preparation succeeded. A failure shows when the
    // presentation is not ready within 2000 frames.
    session.PrepareQuickMatch([&](bool) { session.StartPreparedQuickMatch(); });
    Look(game, 5, 2000, [&] { return session.Runner() && session.Runner()->PresentationReady(); });
}

/// A match to look at now and then.
struct Watched {
    Headless& Program;
    MatchRunner& Runner;

    Watched(Headless& program, const gameplay::MatchConfig& match, LocalLook::Mood mood)
        : Program(program), Runner(engine::Node::Create("Match").Add<MatchRunner>()) {
        Runner.Gym = mood;
        Runner.Configure(std::make_unique<gameplay::MatchSimulation>(match), false, "harbor", "court", false);
    }
    // Destroys the match and lets the app run one frame more, so that the next match does not
    // start beside the old one.
    ~Watched() {
        Runner.Owner().Destroy();
        Program.App.Frame();
    }

    /// Looks once in so many frames.
    void Frames(int count, int every) const {
        for (int frame = 0; frame < count; ++frame) {
            if (frame % every == 0)
                Program.Frame();
            else
                Program.App.Frame();
        }
    }
};

void WatchRally(Headless& program, LocalLook::Mood mood) {
    // Ten looks in 600 frames. The temporary lives to the end of this statement, so the match is
    // gone before the function returns.
    Watched(program, ExhibitionTour::Match("net_wall", 7), mood).Frames(600, 60);
}

void WatchReplay(Headless& program) {
    const Watched match(program, ExhibitionTour::Match("net_wall", 7), LocalLook::Mood::Golden);
    // Nothing is looked at until the replay starts, up to 20,000 frames in. From there each round
    // runs 15 frames, looks at the first of them and then asks whether the replay still plays.
    for (int frame = 0; frame < 20'000 && !match.Runner.ReplayPlaying(); ++frame) program.App.Frame();
    ASSERT_TRUE(match.Runner.ReplayPlaying());
    while (match.Runner.ReplayPlaying()) match.Frames(15, 15);
}

/// With the marks of every exercise.
void WatchWarmUp(Headless& program) {
    const Watched hall(program, WarmUpCoach::Config(WarmUpCoach::Session({}, 7)), LocalLook::Mood::Golden);
    const gameplay::MatchSimulation& match = *hall.Runner.Simulation();
    // The props are looked up in the scene and not owned here, so they may be used only while
    // `hall` lives.
    auto* const props = engine::Scene::Find<WarmUpProps>();
    ASSERT_TRUE(props);
    const engine::Vec3 spot{1.0f, 0.0f, -3.0f};
    props->ShowStart(spot);
    props->ShowArrow({{spot, -spot}});
    for (const WarmUpExercise exercise : WarmUpExercises::Order) {
        const auto targets = WarmUpDrills::Targets(exercise, match, gameplay::Lane{});
        props->ShowBanner(exercise);
        // The second argument points into `targets`, which lives until the look at the end of this
        // round. Each exercise needs that look, since the next round shows its own banner and
        // marks.
        props->Marks().Show(targets, targets.empty() ? nullptr : &targets.front());
        props->Marks().ShowLanding(spot, true);
        hall.Frames(1, 1);
    }
}

class WarmingUp : public testing::Test {
protected:
    // Runs before the member Program is destroyed, so the nodes go while the headless program
    // still exists.
    ~WarmingUp() override { engine::Scene::Clear(); }

    Headless Program{97, 211};
};

constexpr MenuDevice SmallPhone{"tiny", 97, 211};

// At 30 frames a second the first Look allows 10 * 60 * 30 = 18,000 frames, ten minutes of play.
// It waits for the saved result, then up to 30 seconds for the result screen, and after the tap
// two seconds for the home screen. The player only has to exist while the frames run.
void PlayToTheEnd(MenuProgram& game, int every) {
    game.Program.App.PushClock(1.0 / 30.0);
    const FingerPlayer player;
    Look(game, every, 10 * 60 * 30, [&] { return game.Saved().HasPendingResult; });
    Look(game, every, 900, [&] { return game.Hand.Sees("result-main"); });
    game.Hand.Tap("result-main");
    Look(game, 1, 60, [&] { return game.Hand.Sees("home-quick"); });
}

/// With BRIMVALE_RECORD=1 it writes the list.
void CheckList(const std::string& picture) {
    // Must outlive both blocks below, since they are to draw with the chosen picture.
    const DrawnPicture chosen(picture);
    // Only the presence of the variable counts, so a value of 0 records as well.
    const bool isRecording = std::getenv("BRIMVALE_RECORD");
    std::set<std::string> staged, drawn;
    {
        MenuProgram game({}, {.Device = SmallPhone, .Backdrop = ApplicationShell::Backdrop::Gym});
        BrimvaleBootstrap::EnsureRunner();
        // EnsureRunner has just made this node. Left alive, it would draw the old list's states,
        // and a recording would carry over lines that no match needs any more.
        engine::Scene::Find("Brimvale pipeline warm-up")->Destroy();
        StartMatch(game);
        game.Program.Frame();
        // What the first picture shows is kept apart, because the file lists it last. The match is
        // played to its end only when recording; a plain check covers its first picture and the
        // scenes of the next block.
        staged = GraphicsStates::Drawn();
        if (isRecording) PlayToTheEnd(game, 5);
        drawn = GraphicsStates::Drawn();
    }
    {
        Headless program(97, 211);
        using Mood = LocalLook::Mood;
        for (const Mood mood : {Mood::Golden, Mood::Afternoon, Mood::Evening, Mood::Overcast})
            WatchRally(program, mood);
        WatchReplay(program);
        WatchWarmUp(program);
        // merge takes elements out of its argument, so it is given a copy and the engine's own set
        // stays whole.
        drawn.merge(std::set(GraphicsStates::Drawn()));
        engine::Scene::Clear();
    }
    if (isRecording) {
        std::ofstream file("assets/" + ListFor(picture));
        file << "# What matches are drawn with: program, mixing, depth, vertices, textures, switches. Written by a "
                "test;\n"
                "# see PipelineWarmUpTest. First what comes up during play, then what the first picture shows.\n";
        // Two passes over the same sorted set: with a, b and c drawn and only b staged, the file
        // holds a, c, b.
        for (const bool atFirst : {false, true})
            for (const std::string& line : drawn)
                if (staged.contains(line) == atFirst) file << line << '\n';
    }
    // Only drawn states that are not listed fail the test. Listed lines that nothing has drawn go
    // unnoticed.
    for (const std::string& line : Listed(picture)) drawn.erase(line);
    EXPECT_THAT(drawn, testing::IsEmpty()) << "record it anew: BRIMVALE_RECORD=1";
}

TEST(WarmUpTest, TheListHoldsAllThatMatchesDrawWith) { CheckList("full"); }
TEST(WarmUpTest, TheListForTheLeanPictureToo) { CheckList("lean"); }

TEST(PipelineWarmUp, LeavesNothingToCompileFromHomeThroughAMatchAndBack) {
    const DrawnPicture lean("lean");
    MenuProgram game({}, {.Device = SmallPhone, .Backdrop = ApplicationShell::Backdrop::Gym});
    BrimvaleBootstrap::EnsureRunner();
    Look(game, 1, 300, PipelineWarmUp::Done);
    // Both are noted after the warm-up and compared after the match. The set of states also
    // catches a new mix of, say, blending and depth that needs no further program.
    const int programs = engine::Graphics::Living().Programs;
    const std::set<std::string> known = GraphicsStates::Drawn();

    StartMatch(game);
    PlayToTheEnd(game, 15);

    std::set<std::string> late = GraphicsStates::Drawn();
    for (const std::string& line : known) late.erase(line);
    EXPECT_THAT(late, testing::IsEmpty());
    EXPECT_EQ(engine::Graphics::Living().Programs, programs);
}

TEST_F(WarmingUp, WorksOnIdleFramesAloneAndLeavesNothingToCompile) {
    PipelineWarmUp::Ensure();
    // This first frame is drawn before counting, so that the programs it needs are not taken for
    // work of the warm-up. The three frames after it are not noted as idle and must add none.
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
    // Serves only the message: if the count has grown, it prints the drawn states that the list
    // lacks.
    std::set<std::string> late = GraphicsStates::Drawn();
    for (const std::string& line : Listed("full")) late.erase(line);
    EXPECT_EQ(engine::Graphics::Living().Programs, warm) << testing::PrintToString(late);
}

TEST_F(WarmingUp, AnImpatientFrameDrawsOneNewThingAndLeavesTheOthers) {
    // Nothing in the game mixes these.
    for (const char* value : {"_WoodGrain", "_MapStrength"}) {
        const auto look = std::make_shared<engine::Material>(engine::Shader::Find("BrimvaleGraybox"), value);
        for (const char* switched : {"_Metallic", "_Reflect", "_DetailStrength", value}) look->Set(switched, 1.0f);
        look->Switch("WOOD_TEX", value == std::string("_WoodGrain"));
        engine::Node::Create(value).Add<engine::MeshRenderer>(engine::Mesh::Cube(), look);
        engine::Scene::Find(value)->SetPosition({0.0f, 0.0f, 5.0f});
    }
    // A limit this small is used up by the first new thing. The first frame therefore draws one
    // cube and counts as incomplete, and the second draws the known cube and the new one, two
    // calls in all. The value is static, so the test sets it to 0.0 at the end.
    engine::Graphics::PatienceForNew = 1e-9;
    Program.Frame();
    EXPECT_TRUE(engine::Graphics::IsIncomplete());
    EXPECT_EQ(engine::Graphics::Calls(), 1);
    Program.Frame();
    EXPECT_FALSE(engine::Graphics::IsIncomplete());
    EXPECT_EQ(engine::Graphics::Calls(), 2);
    engine::Graphics::PatienceForNew = 0.0;
}

// The device's own class comes first, then the higher ones, and a lower one last: MidRange goes on
// to Default and only then to LowEnd.
TEST(PipelineWarmUp, ADeviceWithoutAListTakesTheNextOne) {
    EXPECT_THAT(PipelineWarmUp::Candidates("Vulkan", "LowEnd"),
                testing::ElementsAre("Vulkan-LowEnd", "Vulkan-MidRange", "Vulkan-Default"));
    EXPECT_THAT(PipelineWarmUp::Candidates("Vulkan", "MidRange"),
                testing::ElementsAre("Vulkan-MidRange", "Vulkan-Default", "Vulkan-LowEnd"));
}

} // namespace
} // namespace presentation
