/*
 * Measures how much edge coverage improves a court drawn with one sample a pixel. Two courts are
 * built in the same place, one without and one with coverage, and shown in turn. The plain one is
 * also drawn four times finer each way and averaged down, which serves as the truth for both. The
 * test compares the summed errors of the two from several eyes.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <string>
#include <vector>

#include "engine/platform/Screen.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Node;
using engine::Renderer;
using engine::Vec3;

// The fine picture is 780 by 1688, so 16 of its pixels make up one of the small picture.
constexpr int Width = 195, Height = 422, Finer = 4;

/// A court without its hall, drawn with one sample a pixel.
class EdgePictures : public testing::Test {
protected:
    // The tier and the pipeline settings are global and would otherwise reach into later tests.
    ~EdgePictures() override {
        engine::Scene::Clear();
        GraphicsTier::Reload();
        engine::Pipeline::Current() = {};
    }

    Node& Build(bool coversEdges) {
        // Has to come before the court is built. Both courts are drawn after the second call, when
        // the switch stands at "on", so each must have taken up its setting while building.
        GraphicsTier::Set("edgeCoverage", coversEdges ? "on" : "off");
        Node& hall = Node::Create("Hall");
        GrayboxCourtBuilder(hall, gameplay::CourtGeometry()).Build();
        static constexpr std::array<std::string_view, 16> Court{
            "Floor",     "FreeZone",   "AttackZone",    "Sideline+",    "Sideline-", "Baseline+",
            "Baseline-", "CenterLine", "AttackLine+",   "AttackLine-",  "Net",       "BottomTape",
            "Antenna+",  "Antenna-",   "AntennaStripe", "FIVB markings"};
        // Whatever is not in the list is kept from being drawn, including renderers that are
        // inactive at the moment.
        for (const Node* piece : hall.Children())
            if (std::ranges::find(Court, piece->Name) == Court.end())
                for (Renderer* part : piece->GetAllBelow<Renderer>(engine::Inactive::Include)) part->ForcedOff = true;
        // Both courts fill the same space, so each stays hidden except while Draw shows it.
        hall.SetActive(false);
        return hall;
    }

    engine::Picture Draw(Node& hall, int finer) {
        // The size has to change before the frame that is to be drawn in it.
        engine::Screen::Resize(Width * finer, Height * finer);
        hall.SetActive(true);
        const engine::Picture picture = Program.Frame();
        hall.SetActive(false);
        return picture;
    }

    Headless Program{Width, Height};
};

using Channels = std::array<float, 3>;

/// With BRIMVALE_PICTURES=folder, to look at.
void Keep(const engine::Picture& picture, const std::string& name) {
    if (const char* folder = std::getenv("BRIMVALE_PICTURES"))
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << picture.EncodePng();
}

/// The mean of each block of pixels.
std::vector<Channels> ScaledDown(const engine::Picture& picture, int by) {
    // The picture must be by times Width and by times Height. With by = 1 this only turns the
    // pixels into floats.
    std::vector<Channels> small;
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x) {
            Channels sum{};
            for (int i = 0; i < by * by; ++i) {
                // The counter i walks through the block row by row: for by = 4, i = 6 is row 1,
                // column 2.
                const engine::Color32 pixel =
                    picture.Pixels[static_cast<std::size_t>((y * by + i / by) * picture.Width + x * by + i % by)];
                sum[0] += pixel.R;
                sum[1] += pixel.G;
                sum[2] += pixel.B;
            }
            for (float& channel : sum) channel /= static_cast<float>(by * by);
            small.push_back(sum);
        }
    return small;
}

// The root of the mean squared distance per pixel, with the three channels summed and not
// averaged. If all channels are off by 3, the result is the root of 27, about 5.2. Both lists must
// be equally long and not empty.
double Error(const std::vector<Channels>& a, const std::vector<Channels>& b) {
    double sum = 0.0;
    for (std::size_t i = 0; i < a.size(); ++i)
        for (std::size_t c = 0; c < 3; ++c) sum += std::pow(static_cast<double>(a[i][c] - b[i][c]), 2.0);
    return std::sqrt(sum / static_cast<double>(a.size()));
}

TEST_F(EdgePictures, OneSampleWithCoverageIsHalfAsWrongAsWithout) {
    // With more samples the pipeline would smooth the edges itself and hide what coverage does.
    engine::Pipeline::Current().SampleCount = 1;
    // Even white light from all around keeps shading from adding differences of its own.
    engine::Ambient::Current() = {engine::Color::White, engine::Color::White, engine::Color::White};
    // The floor's far edge is none of the thin pieces.
    Program.Eye->Background = {0.73f, 0.55f, 0.33f};
    Node &plain = Build(false), &covering = Build(true);
    const struct {
        const char* From;
        Vec3 Eye, Target;
    } views[] = {{"behind the court, above the tape", {0.0f, 5.0f, -15.0f}, {0.0f, 1.5f, 2.0f}},
                 {"the other side", {2.0f, 4.0f, 14.0f}, {0.0f, 1.5f, -2.0f}},
                 {"below the tape", {-2.0f, 1.2f, -8.0f}, {0.0f, 2.2f, 0.0f}}};
    for (const auto& view : views) {
        double with = 0.0, without = 0.0;
        for (int step = 0; step < 3; ++step) {
            // Small shifts move the edges against the pixel grid, so the result does not hang on
            // one lucky alignment. The last step moves the eye by (0.026, 0.014, 0.022).
            const Vec3 eye = view.Eye + Vec3{0.013f, 0.007f, 0.011f} * static_cast<float>(step);
            Program.Eye->Owner().SetLocal(eye, engine::Quaternion::Look(view.Target - eye));
            // The truth comes from the court without coverage, so it owes nothing to the method
            // under test.
            const auto truth = ScaledDown(Draw(plain, Finer), Finer);
            const engine::Picture bare = Draw(plain, 1), covered = Draw(covering, 1);
            without += Error(ScaledDown(bare, 1), truth);
            with += Error(ScaledDown(covered, 1), truth);
            Keep(bare, std::string(view.From) + " without");
            Keep(covered, std::string(view.From) + " with");
        }
        // Both sums run over the same three eyes, so they can be compared without dividing.
        EXPECT_LE(with, 0.5 * without) << view.From;
        RecordProperty(view.From, std::to_string(with) + " instead of " + std::to_string(without));
    }
}

} // namespace
} // namespace presentation
