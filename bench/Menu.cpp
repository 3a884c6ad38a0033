// Processor time of the menus, with the game's own sheet on a phone of 1170 x 2532 pixels: a screen of 600 elements and
// 330 small shapes over it. The graphics card is left out.

#include <benchmark/benchmark.h>

#include <cmath>
#include <string>
#include <vector>

#include "bench/Use.h"
#include "engine/menu/Button.h"
#include "engine/menu/Panel.h"
#include "engine/menu/ScrollView.h"
#include "engine/menu/paint/VectorPainter.h"
#include "engine/menu/style/StyleSheet.h"
#include "tools/harness/Headless.h"

using namespace engine;
using namespace engine::menu;

namespace {

void PaintSymbol(VectorPainter& painter) {
    painter.FillColor = Color::Hex(0xFFC430);
    painter.LineWidth = 2.0f;
    painter.Arc({12, 12}, 10, 0, 360);
    painter.Fill();
    painter.Stroke();
}

// `season` is an offset to the number: row 3 with 64 is called "Player 67" and its chip reads
// 1675.
void AddRow(Element& group, int number, int season) {
    Button& row = group.Add<Button>("#row-" + std::to_string(number) + ".action.setting-row", "", [] {});
    row.Add(".art").SetPainter(PaintSymbol);
    Element& copy = row.Add(".setting-copy");
    copy.Add<Label>(".copy.setting-name", "Player " + std::to_string(number + season));
    copy.Add<Label>(".copy.row-description", "A short pulse on every touch of the ball");
    copy.Add(".progress-track").Add(".progress-fill").Set(&Style::Width, Percent(static_cast<float>(number)));
    Element& chip = row.Add(".chip");
    chip.Add(".art").SetPainter(PaintSymbol);
    chip.Add<Label>(".heading", std::to_string((number + season) * 25));
}

// Holds the program and the menu that the measurements share. The order of the members counts:
// Program is made before Menu and goes after it, and Safe refers to an element inside Menu, so
// Menu must come before it.
struct Phone {
    Headless Program{1170, 2532};
    Panel Menu;
    Element& Safe = Menu.Root().Add(".safe-area.settings-screen.nav-screen").Cover();
    // Set anew by Rebuild, because Clear removes the list it pointed to.
    ScrollView* List = nullptr;

    Phone() {
        for (const char* sheet : {"ApplicationStyles", "Styles/Pages"}) Menu.Root().AddSheet(StyleSheet::Load(sheet));
        Menu.Root().AddClass("application");
    }

    /// Each `season` has names and numbers of its own.
    void Rebuild(int season = 0) {
        Safe.Clear();
        Safe.Add(".header").Add<Label>(".heading.screen-title", "Settings");
        List = &Safe.Add<ScrollView>("#screen-content.scroll");
        // Six sections of 7 rows and two of 8 make 58 rows. The highest number is 7 * 8 + 7 = 63,
        // so seasons 64 apart share no number.
        for (int section = 0; section < 8; ++section) {
            Element& block = List->Content().Add(".settings-section");
            block.Add<Label>(".copy.preference-section-title", "SOUND AND TOUCH");
            Element& group = block.Add(".preferences-group");
            for (int row = 0; row < 7 + section / 6; ++row) AddRow(group, section * 8 + row, season * 64);
        }
    }

    /// Times `deed` with the whole frame after it: input, schedule, style, layout, picture and its upload.
    template <typename F>
    void Measure(benchmark::State& state, F deed) {
        Program.App.SetUnseen(false);
        Program.Eye->Destroy();
        Rebuild();
        // The first frames, with styles, layout and texts still to be made, are not counted.
        for (int i = 0; i < 10; ++i) Program.App.Frame();
        std::vector<double> times;
        std::int64_t allocations = 0;
        for (auto _ : state) {
            const Use before = Use::Now();
            deed();
            Program.App.Frame();
            const Use frame = Use::Now() - before;
            times.push_back(frame.Microseconds);
            allocations += frame.Allocations;
        }
        state.counters["allocations"] = static_cast<double>(allocations) / static_cast<double>(times.size());
        state.counters["median_us"] = Quantile(times, 0.5);
        // Counts below Safe, so a layer added to the root is left out; draws and vertices are read
        // once, after the last frame.
        state.counters["elements"] = static_cast<double>(Safe.FindAll().size());
        state.counters["draws"] = static_cast<double>(Menu.Paint().Batches().size());
        state.counters["vertices"] = static_cast<double>(Menu.Paint().Vertices().size());
    }
};

void Rebuild(benchmark::State& state) {
    Phone phone;
    phone.Measure(state, [&] { phone.Rebuild(); });
}

/// Over a hundred of its texts have never been shaped.
void RebuildWithNewTexts(benchmark::State& state) {
    Phone phone;
    int season = 0;
    // Counted up first, since Measure has already shown season 0.
    phone.Measure(state, [&] { phone.Rebuild(++season); });
}

void StillFrame(benchmark::State& state) {
    Phone().Measure(state, [] {});
}

void Scrolling(benchmark::State& state) {
    Phone phone;
    // Comes back to the top after 286 frames: 1995 + 7 = 2002 becomes 2.
    phone.Measure(state, [&] { phone.List->SetOffset(std::fmod(phone.List->Offset() + 7.0f, 2000.0f)); });
}

/// The `n`th of many, turned by `angle` radians.
using Shape = void (*)(VectorPainter& painter, int n, Vec2 at, float angle);

void Confetti(VectorPainter& painter, int n, Vec2 at, float angle) {
    // `across` is `along` turned by a right angle at half the length, so the corners make a piece
    // of 10 by 5. Taken in the order below they go round its edge; a number divisible by three
    // gets a circle instead.
    const Vec2 along = Vec2{std::cos(angle), std::sin(angle)} * 5.0f, across{along.Y * 0.5f, along.X * -0.5f};
    if (n % 3 == 0)
        painter.Arc(at, 3.0f, 0, 360);
    else
        for (const Vec2 corner : {along + across, along - across, (along + across) * -1.0f, across - along})
            painter.LineTo(at + corner);
    painter.Fill();
}

void Rings(VectorPainter& painter, int, Vec2 at, float) {
    painter.Arc(at, 6.0f, 0, 360);
    painter.Stroke();
}

void Arcs(VectorPainter& painter, int, Vec2 at, float angle) {
    painter.Cap = LineCap::Round;
    // 57.3 turns radians into degrees, and the arc leaves a quarter open: angle 1 runs from 57.3
    // to 327.3.
    painter.Arc(at, 6.0f, angle * 57.3f, angle * 57.3f + 270.0f);
    painter.Stroke();
}

/// Over the whole screen of 600 elements, which is painted again with them.
void Shapes(benchmark::State& state, Shape shape) {
    Phone phone;
    float time = 0.0f;
    // The painter holds `time` by reference, so a repaint sees the new value without being set
    // again.
    Element& layer = phone.Menu.Root().Add().Cover().SetPainter([&](VectorPainter& painter) {
        painter.LineWidth = 2.0f;
        for (int i = 0; i < 330; ++i) {
            const auto n = static_cast<float>(i);
            // The product is cut to 24 bits to be a colour; it first exceeds them at i = 7.
            painter.FillColor = Color::Hex(static_cast<std::uint32_t>(i) * 2654435u & 0xFFFFFF, 0.8f);
            painter.StrokeColor = painter.FillColor;
            // Without a new path, a shape would be filled together with those before it.
            painter.BeginPath();
            // Shape 11 stands at 407 - 390 = 17 across. Downwards the shapes move 90 for a second
            // of `time`, about 3 a frame, and come in again at the top.
            shape(painter, i, {std::fmod(n * 37.0f, 390.0f), std::fmod(n * 53.0f + time * 90.0f, 844.0f)}, n + time);
        }
    });
    phone.Measure(state, [&] {
        time += 0.033f;
        // The element cannot see that `time` has changed and must be told to paint again.
        layer.Repaint();
    });
}

BENCHMARK(Rebuild)->Unit(benchmark::kMicrosecond)->Iterations(300);
BENCHMARK(RebuildWithNewTexts)->Unit(benchmark::kMicrosecond)->Iterations(300);
BENCHMARK(StillFrame)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK(Scrolling)->Unit(benchmark::kMicrosecond)->Iterations(1000);
// The second word names the measurement, the third is the function passed as `shape`.
BENCHMARK_CAPTURE(Shapes, Confetti, Confetti)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK_CAPTURE(Shapes, Rings, Rings)->Unit(benchmark::kMicrosecond)->Iterations(1000);
BENCHMARK_CAPTURE(Shapes, Arcs, Arcs)->Unit(benchmark::kMicrosecond)->Iterations(1000);

} // namespace

BENCHMARK_MAIN();
