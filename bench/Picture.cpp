// What pictures cost with the graphics driver of this machine, at the size of a phone: all work of the processor, that
// of the main thread, and the time until the picture is there; first with the full picture, then with the lean one that
// a machine without a graphics card gets.
//
//     bench_picture [rally] [replay] [warmup] [home] [club] [store] [staging] [full] [lean]     only what is named

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "bench/WithoutWindow.h"
#include "engine/platform/Input.h"
#include "engine/render/Graphics.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/preparation/PipelineWarmUp.h"
#include "presentation/startup/BrimvaleBootstrap.h"
#include "tools/harness/Headless.h"
#include "tools/menus/hand/MenuProgram.h"
#include "tools/watch/tour/ExhibitionTour.h"

namespace {

using namespace presentation;

/// Milliseconds so far.
struct Clocks {
    double Processor, MainThread, Wall;

    // MainThread is the clock of the thread that calls, so this must be called on the main one.
    // Processor adds up the threads of the process and can grow faster than Wall when several work
    // at once.
    static Clocks Now() {
        const auto read = [](clockid_t clock) {
            timespec time{};
            clock_gettime(clock, &time);
            return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
        };
        return {read(CLOCK_PROCESS_CPUTIME_ID), read(CLOCK_THREAD_CPUTIME_ID), read(CLOCK_MONOTONIC)};
    }
};

/// What is measured in a scene: frames that are drawn, each followed by some that are not.
class Frames {
public:
    /// Compiles and uploads what the next ones need.
    void Warm() {
        auto& app = engine::Application::Current();
        app.SetUnseen(false);
        app.Frame();
        // Waits for the driver, so that no work of this frame is left for a measured one.
        glFinish();
        app.SetUnseen(true);
    }

    void Measure() {
        auto& app = engine::Application::Current();
        app.SetUnseen(false);
        const Clocks start = Clocks::Now();
        app.Frame();
        // Inside the measured time: without it the clocks could stop when the commands are handed
        // over, not when the picture is done.
        glFinish();
        const Clocks end = Clocks::Now();
        app.SetUnseen(true);
        _processor.push_back(end.Processor - start.Processor);
        _main.push_back(end.MainThread - start.MainThread);
        _wall.push_back(end.Wall - start.Wall);
        _calls = std::max(_calls, engine::Graphics::Calls());
        _triangles = std::max(_triangles, engine::Graphics::Triangles());
    }

    // Prints one line under the heading from main; the widths must agree, 8 + 1 + 5 making the 14
    // there. The rate comes from the median: 20 ms give 50.0 a second.
    void Print(std::string_view scene, std::string_view picture) {
        std::printf("%-8.*s %-5.*s %9.0f %9.1f %9.1f %9.1f %9.1f %7d %9d\n", static_cast<int>(scene.size()),
                    scene.data(), static_cast<int>(picture.size()), picture.data(), Middle(_processor), Middle(_main),
                    Middle(_wall), *std::max_element(_wall.begin(), _wall.end()), 1000.0 / Middle(_wall), _calls,
                    _triangles);
        std::fflush(stdout);
    }

private:
    // Needs at least one value and reorders them, which the search for the largest does not mind.
    // Of 30 values it gives the 16th smallest.
    static double Middle(std::vector<double>& values) {
        const auto middle = values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2);
        std::nth_element(values.begin(), middle, values.end());
        return *middle;
    }

    std::vector<double> _processor, _main, _wall;
    int _calls = 0;
    int _triangles = 0;
};

constexpr int Measured = 30;

/// Frames of a match in which `counts` is true.
void Match(Frames& frames, int apart, bool (*counts)(const MatchRunner&)) {
    engine::Application app(WithoutWindow());
    app.PushClock(1.0 / 60.0);
    app.SetUnseen(true);
    auto& runner = engine::Node::Create("Match").Add<MatchRunner>();
    BrimvaleBootstrap::EnsureRunner();
    runner.Configure(std::make_unique<gameplay::MatchSimulation>(ExhibitionTour::Match("net_wall", 7)), false, "harbor",
                     "court", false);
    const auto skip = [&](int count) {
        for (int i = 0; i < count; ++i) app.Frame();
    };
    while (!counts(runner)) skip(1);
    for (int i = 0; i < 2; ++i) frames.Warm();
    // The state is looked for again before a measured frame, as the frames between may have left
    // it. The match must reach it often enough for 30 pictures, or the search goes on.
    for (int i = 0; i < Measured; ++i) {
        while (!counts(runner)) skip(1);
        frames.Measure();
        skip(apart);
    }
}

void Rally(Frames& frames) {
    // With 12 undrawn frames after each picture, 30 of them take at least 390 frames, 6.5 seconds
    // of play.
    Match(frames, 12,
          [](const MatchRunner& match) { return match.Simulation()->Phase() == gameplay::MatchPhase::InPlay; });
}

void Replay(Frames& frames) {
    Match(frames, 5, [](const MatchRunner& match) { return match.ReplayPlaying(); });
}

MenuOptions WithGym() { return {.Backdrop = ApplicationShell::Backdrop::Gym}; }

// Opens a screen, lets it settle and measures frames of it in a row, with no undrawn ones between.
// `open` is a plain function pointer, so the lambdas given to it can capture nothing.
void Resting(Frames& frames, void (*open)(MenuProgram&)) {
    MenuProgram game({}, WithGym());
    BrimvaleBootstrap::EnsureRunner();
    open(game);
    game.Settle();
    for (int i = 0; i < 2; ++i) frames.Warm();
    for (int i = 0; i < Measured; ++i) frames.Measure();
}

void Home(Frames& frames) {
    Resting(frames, [](MenuProgram&) {});
}

void Club(Frames& frames) {
    Resting(frames, [](MenuProgram& game) { game.Shell->GoTo(app::AppDestination::Club); });
}

void WarmUp(Frames& frames) {
    Resting(frames, [](MenuProgram& game) {
        // Runner is used at once in the loop, so it must exist when StartWarmUp returns.
        game.Session().StartWarmUp();
        while (!game.Session().Runner()->PresentationReady()) game.Frames(1);
    });
}

void Store(Frames& frames) {
    MenuProgram game({}, WithGym());
    BrimvaleBootstrap::EnsureRunner();
    game.Shell->GoTo(app::AppDestination::Store);
    game.Settle();
    for (int i = 0; i < 2; ++i) frames.Warm();
    for (int i = 0; i < Measured; ++i) {
        // Five frames scroll one way and five back: i = 4 still gives -1, i = 5 gives 1. The wheel
        // is put in before the frame that is to act on it.
        engine::Input::PutWheel(i / 5 % 2 == 0 ? -1.0f : 1.0f, {195.0f, 400.0f});
        frames.Measure();
    }
}

/// From home to the first frame of a match.
void Staging(Frames& frames) {
    // No warm frames here, as the cost of new things is part of what is measured. The number of
    // frames is not fixed at 30 either: the last is the one after which the runner is ready.
    MenuProgram game({}, WithGym());
    BrimvaleBootstrap::EnsureRunner();
    game.Settle();
    while (!PipelineWarmUp::Done()) game.Frames(1);
    MatchSessionController& session = game.Session();
    session.StagePresentation = true;
    // As in a window.
    engine::Graphics::PatienceForNew = 0.03;
    // The match starts from the callback, so Runner may still be null during the first measured
    // frames; the loop below tests for that first.
    session.PrepareQuickMatch([&](bool) { session.StartPreparedQuickMatch(); });
    do frames.Measure();
    while (!session.Runner() || !session.Runner()->PresentationReady());
    // Shared with the scenes that come after, so it is put back.
    engine::Graphics::PatienceForNew = 0.0;
}

struct Scene {
    std::string_view Name;
    void (*Play)(Frames&);
};
constexpr Scene Scenes[] = {{"rally", Rally}, {"replay", Replay}, {"warmup", WarmUp},  {"home", Home},
                            {"club", Club},   {"store", Store},   {"staging", Staging}};

// Engine settings outlive a scene within the process, so both are reset before the picture is
// chosen; otherwise one run would carry over into the next.
void Run(const Scene& scene, const char* picture) {
    setenv("BRIMVALE_PICTURE", picture, 1);
    engine::Quality::Current() = {};
    engine::Pipeline::Current() = {};
    {
        // Halls and teams are built as the picture wants them.
        const Headless program;
        // The block ends this program before the scene makes an application of its own.
        BrimvaleBootstrap::ChoosePicture();
    }
    Frames frames;
    scene.Play(frames);
    frames.Print(scene.Name, picture);
}

} // namespace

// The thread count set here gives way to one that is already in the environment.
int main(int argc, char** argv) {
    // Tests ask the driver to do without its threads.
    setenv("LP_NUM_THREADS", std::to_string(std::thread::hardware_concurrency()).c_str(), 0);
    const std::vector<std::string_view> asked(argv + 1, argv + argc);
    std::printf("%-14s %9s %9s %9s %9s %9s %7s %9s\n", "median of 30", "cpu ms", "main ms", "wall ms", "longest",
                "a second", "draws", "triangles");
    const auto isAsked = [&](std::string_view name) { return std::ranges::find(asked, name) != asked.end(); };
    // Scenes and pictures are chosen apart: "lean" alone runs the seven scenes lean, "rally" alone
    // runs that scene full and lean, and no words at all make 14 runs.
    const bool anyScene = std::ranges::none_of(Scenes, isAsked, &Scene::Name);
    const bool anyPicture = !isAsked("full") && !isAsked("lean");
    for (const Scene& scene : Scenes)
        for (const char* picture : {"full", "lean"})
            if ((anyScene || isAsked(scene.Name)) && (anyPicture || isAsked(picture))) Run(scene, picture);
}
