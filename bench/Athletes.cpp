// Processor time of a frame with fourteen dressed athletes, each between two motions with other legs and arms laid over
// them: mixing, skinning and the drawing calls. The graphics card is left out. And the search for the place of a ball
// that has sunk into one of them.

#include <benchmark/benchmark.h>

#include "bench/Use.h"
#include "engine/models/PoseMixer.h"
#include "engine/render/Graphics.h"
#include "engine/render/Light.h"
#include "presentation/ball_and_cameras/ball/SkinFit.h"
#include "presentation/imported_athlete/BodyShape.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"
#include "tools/harness/Headless.h"
#include "tools/strips/Outfit.h"

namespace {

using engine::PoseMixer;
using presentation::ImportedAthleteLibrary;

// Puts one dressed body into the scene and gives its mixer the clips of the whole library, in the
// library's order. The slots used go up to number * 3 + 2, so 13, the highest number here, needs
// at least 42 slots in Legs.
PoseMixer Athlete(const ImportedAthleteLibrary& library, int number) {
    engine::Node& body = library.Model->Place(nullptr);
    // Three columns, and one step back per number: number 4 stands at X 0, Z 13.
    body.SetPosition({static_cast<float>(number % 3 - 1), -1.0f, 9.0f + static_cast<float>(number)});
    Outfit{.Appearance = number}.Dress(body, library);
    std::vector<std::shared_ptr<const engine::Clip>> clips;
    for (const auto& motion : library.Motions) clips.push_back(motion.Clip);
    PoseMixer mixer(engine::Rig(body), clips);
    presentation::ShapeBody(mixer.Rig());

    const auto first = static_cast<std::size_t>(number) * 3;
    // Two slots share the body evenly and a third goes to the legs; the next athlete begins three
    // slots further on.
    mixer.Body[first].Weight = mixer.Body[first + 1].Weight = 0.5f;
    mixer.Legs[first + 2].Weight = 1.0f;
    mixer.LegWeight = 0.7f;
    mixer.Arms = {library.Find(presentation::ImportedMotion::Tip)->Clip, 0.3f, 0.5f};
    return mixer;
}

// One iteration moves the mixers to a new time, evaluates them and runs a whole frame; the time
// handed to the benchmark covers both parts.
void FourteenAthletes(benchmark::State& state) {
    Headless program(390, 844);
    program.App.SetUnseen(false);
    engine::Node::Create("Sun").Add<engine::Light>().Shadows = engine::Light::Softness::Soft;
    const auto library = ImportedAthleteLibrary::LoadWithMoods();
    std::vector<PoseMixer> athletes;
    for (int number = 0; number < 14; ++number) athletes.push_back(Athlete(*library, number));
    // Work that is done once, in the first frames, stays out of the figures.
    for (int i = 0; i < 3; ++i) program.App.Frame();

    std::vector<double> frames, mixing;
    std::int64_t allocations = 0;
    for (auto _ : state) {
        // Runs from 0 to 29/60 of a second and starts over: the 31st frame is at 0 again.
        const float time = static_cast<float>(frames.size() % 30) / 60.0f;
        const Use start = Use::Now();
        for (PoseMixer& athlete : athletes) {
            for (auto* slots : {&athlete.Body, &athlete.Legs})
                for (PoseMixer::Slot& slot : *slots) slot.Time = time;
            athlete.Evaluate();
        }
        // Read from the same start as the whole frame, so the mixing is a part of the frame's time
        // and not an addition to it.
        const Use mixed = Use::Now() - start;
        program.App.Frame();
        const Use frame = Use::Now() - start;
        state.SetIterationTime(frame.Microseconds * 1e-6);
        allocations += frame.Allocations;
        frames.push_back(frame.Microseconds);
        mixing.push_back(mixed.Microseconds);
    }
    state.counters["median_us"] = Quantile(frames, 0.5);
    state.counters["p99_us"] = Quantile(frames, 0.99);
    state.counters["mixing_us"] = Quantile(mixing, 0.5);
    state.counters["draws"] = engine::Graphics::Calls();
    // The sum over the run, not a figure per frame.
    state.counters["allocations"] = static_cast<double>(allocations);
}
BENCHMARK(FourteenAthletes)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(2000);

/// The ball lies ever deeper in a hand, the chest and the head.
void BallOnSkin(benchmark::State& state) {
    Headless program;
    const auto library = ImportedAthleteLibrary::LoadWithMoods();
    PoseMixer athlete = Athlete(*library, 0);
    athlete.Evaluate();
    presentation::SkinFit fit;
    // Place is given the whole body, so the climb goes on from the hips to the node without a
    // parent.
    const engine::Node* body = athlete.Rig().Bone(engine::HumanBone::Hips);
    while (body->Parent()) body = body->Parent();
    std::vector<double> fits;
    std::int64_t allocations = 0, found = 0;
    for (auto _ : state) {
        using enum engine::HumanBone;
        // The bone changes with each fit, the depth after three: with 7 fits done it is the chest
        // at 0.2 - 0.002 * 2 = 0.196. The depth ends at 0.082 and starts over after 180 fits.
        const engine::HumanBone bone = std::array{LeftHand, Chest, Head}[fits.size() % 3];
        const float off = 0.2f - 0.002f * static_cast<float>(fits.size() / 3 % 60);
        const engine::Vec3 ball = athlete.Rig().Bone(bone)->Position() + engine::Vec3{0.1f, 0.05f, off};
        const Use start = Use::Now();
        // A fit that finds no place adds 0, so the counter below is a share from 0 to 1.
        found += fit.Place(*body, ball, {{0.168f, 0.168f, 0.168f}, {}}, presentation::SkinFit::Goal::Leave).has_value();
        const Use used = Use::Now() - start;
        state.SetIterationTime(used.Microseconds * 1e-6);
        // The first three make lists that are kept.
        if (fits.size() >= 3) allocations += used.Allocations;
        fits.push_back(used.Microseconds);
    }
    // Taken before Quantile gets the list, so it is the first fit whatever happens to the order
    // there.
    state.counters["first_us"] = fits.front();
    state.counters["median_us"] = Quantile(fits, 0.5);
    state.counters["p99_us"] = Quantile(fits, 0.99);
    state.counters["found"] = static_cast<double>(found) / static_cast<double>(fits.size());
    state.counters["allocations"] = static_cast<double>(allocations);
}
BENCHMARK(BallOnSkin)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1800);

} // namespace

BENCHMARK_MAIN();
