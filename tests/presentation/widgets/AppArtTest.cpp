/*
 * Checks the app's small pictures, which are either drawn from shapes or replaced by a painted
 * picture. The fixture shows one piece of art in a menu, renders a frame and compares single
 * pixels with the expected colours. Deferred art starts as a drawing, which lets the tests look at
 * the shapes even where a painted picture exists. Further tests follow the loading of pictures and
 * compare the drawn meshes directly.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <thread>

#include "engine/platform/Resources.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/ArtPen.h"
#include "tests/presentation/widgets/Menu.h"

using namespace engine::menu;
using namespace presentation;
using app::KitPattern;
using engine::Color;
using engine::Color32;

namespace {

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

struct Arts : testing::Test, Menu {
    engine::Picture Shot;

    // The art stands alone in the menu. The next call clears it away, so a returned reference
    // lasts until then unless the caller holds the pointer.
    AppArt& Show(const std::shared_ptr<AppArt>& art, float width = 100) {
        Root.Clear();
        Root.Add(art).Set(&Style::Width, width).Set(&Style::Height, 100);
        Shot = Program.Frame();
        return *art;
    }
    void Draw(std::string_view name, const Color& ink, const KitInks& kit = {}) {
        Show(AppArt::Deferred(name, ink, kit));
    }
    // Counts y from the top, while the picture's rows count from the bottom: y = 0 reads the last
    // row.
    Color32 At(int x, int y) const { return Shot.At(x, Shot.Height - 1 - y); }
};

TEST(AppArt, DrawsANameAsItsFamily) {
    const std::pair<const char*, const char*> rows[] = {
        {"bag-King", "bag"},     {"crest-foxes", "crest"}, {"shield-3", "crest"},     {"kit-style-w-harbor", "kit"},
        {"gems-few", "gem"},     {"coins-stack", "coin"},  {"unlock", "lock"},        {"emblem-fox", "star"},
        {"frame-epic", "frame"}, {"unlocked", "unlocked"}, {"gemsvideo", "gemsvideo"}};
    // A family is recognised by a whole name or up to a dash. That is why "unlocked" and
    // "gemsvideo" come back unchanged although "unlock" and "gems-few" have families.
    for (const auto& [name, family] : rows) EXPECT_EQ(AppArt::Family(name), family);
}

TEST_F(Arts, StandInTheMiddleOfAWideElementAndLetFingersThrough) {
    const AppArt& art = Show(Make<AppArt>({}, "play", Red), 200);
    EXPECT_EQ(At(60, 50), Color32(Red));
    EXPECT_EQ(At(100, 50), Color32(ArtPen::Dark));
    // The 100 wide drawing is centred in 200, so it starts at x = 50 and this pixel is in its
    // empty margin.
    EXPECT_EQ(At(52, 50), Color32(Color::Black));
    EXPECT_NE(Panel.Pick({100, 50}), &art);
}

TEST_F(Arts, ShowAVolleyballForANameWithoutADrawing) {
    Draw("", Red);
    const engine::Picture ball = Shot;
    EXPECT_EQ(At(50, 22), Color32(ArtPen::Light));
    Draw("no-such", Red);
    EXPECT_TRUE(Shot == ball);
}

TEST_F(Arts, GiveWayToAPictureThatIgnoresAnOpaqueInk) {
    Show(Make<AppArt>({}, "coin", Red));
    const engine::Picture coin = Shot;
    // The painted coin keeps its own colour; the red ink has no effect.
    EXPECT_EQ(At(50, 13), Color32(0xFF, 0xCB, 0x45));
    AppArt& late = Show(AppArt::Deferred("coin", Blue));
    EXPECT_EQ(At(50, 13), Color32(Blue));
    // A null picture leaves the drawing in place, and a real one can still follow.
    late.ApplyPainted(nullptr);
    EXPECT_FALSE(late.Resolved().Picture);
    late.ApplyPainted(*AppArt::TryPainted("coin"));
    EXPECT_TRUE(Program.Frame() == coin);

    AppArt& faded = Root.Add<AppArt>({}, "coin", Red.WithAlpha(0.5f));
    // A translucent ink gives the picture a fixed tint instead of the ink's own red. An explicit
    // tint then replaces it.
    EXPECT_EQ(faded.Resolved().PictureTint, (Color{0.72f, 0.8f, 0.94f, 0.8f}));
    EXPECT_EQ(faded.Tinted(Green).Resolved().PictureTint, Green);
}

TEST_F(Arts, ThatScreensInkInSeveralColoursHaveNoPicture) {
    for (const char* name : {"play-triangle", "check", "eye", "libero-kit", "shoe", "shoe-high"})
        EXPECT_FALSE(Root.Add<AppArt>({}, name).Resolved().Picture) << name;
}

TEST_F(Arts, TakeATintAsInkOnlyForAStar) {
    for (const auto& [name, shown] : {std::pair{"emblem-fox", Green}, {"spark", Red}}) {
        const auto art = AppArt::Deferred(name, Red);
        art->Tinted(Green);
        Show(art);
        EXPECT_EQ(At(50, 50), Color32(shown)) << name;
    }
}

TEST_F(Arts, LoadAFewPicturesAtATimeAndRememberTheMissingOnes) {
    const auto whistle = AppArt::RequestPainted("whistle", 2), nothing = AppArt::RequestPainted("nothing", 2);
    // Two loads are under way, which is the limit given, so a third is refused. Asking again for
    // one of them returns the same request.
    EXPECT_FALSE(AppArt::RequestPainted("podium", 2));
    EXPECT_EQ(AppArt::RequestPainted("whistle", 2), whistle);
    EXPECT_FALSE(AppArt::TryPainted("whistle"));
    // Loading needs both the menu's steps and time for other threads.
    for (; !whistle->IsDone() || !nothing->IsDone(); std::this_thread::yield()) Step();
    EXPECT_TRUE(AppArt::TryPainted("whistle").value());
    // An optional holding null means looked for and missing; an empty one, as above, means not
    // loaded yet.
    EXPECT_FALSE(AppArt::TryPainted("nothing").value());
    EXPECT_TRUE(AppArt::RequestPainted("podium", 2));
}

TEST_F(Arts, DressAShirtInItsKit) {
    // Each row checks one pixel. The first two share a point, where a light shirt gets dark trim
    // and a dark one light trim. A gradient is strongest at the top: seven eighths blue at y = 25,
    // one eighth at y = 80. The libero shirt leaves the number's ink out.
    const struct {
        const char* Name;
        Color Ink;
        KitInks Kit;
        int X, Y;
        Color Shown;
    } rows[] = {
        {"kit", {0.9f, 0.9f, 0.9f}, {}, 31, 70, {0.06f, 0.1f, 0.17f}},
        {"kit", {0.1f, 0.2f, 0.6f}, {}, 31, 70, {0.98f, 0.98f, 0.91f}},
        {"kit", Red, {Green}, 24, 29, Red},
        {"kit", Red, {Green, KitPattern::SidePanels}, 24, 29, Green},
        {"kit", Red, {Green, KitPattern::Hoops}, 50, 74, Green},
        {"kit", Red, {.Gradient = Blue}, 50, 25, Color::Lerp(Red, Blue, 0.875f)},
        {"kit", Red, {.Gradient = Blue}, 50, 80, Color::Lerp(Red, Blue, 0.125f)},
        {"kit-style-any", Red, {.Number = Blue}, 56, 58, Blue},
        {"libero-kit", Red, {.Number = Blue}, 56, 58, Red},
        {"shoe-high", Red, {}, 25, 35, Red},
        {"shoe", Red, {}, 25, 35, Color::Black},
        {"shoe", Red, {.Number = Blue}, 50, 86, Blue},
    };
    for (const auto& row : rows) {
        Draw(row.Name, row.Ink, row.Kit);
        EXPECT_EQ(At(row.X, row.Y), Color32(row.Shown)) << "row " << &row - rows;
    }
}

TEST(ArtDrawings, GiveEveryPatternALookOfItsOwn) {
    std::vector<std::vector<float>> seen;
    // The loop ends at SpeedStripes, so a pattern declared after it would go unchecked.
    for (int pattern = 0; pattern <= static_cast<int>(KitPattern::SpeedStripes); ++pattern) {
        VectorMesh mesh;
        VectorPainter painter(mesh, 1);
        ArtDrawings::Draw(ArtPen(painter, {0, 0, 100, 100}), "kit", Red, {.Pattern = static_cast<KitPattern>(pattern)});
        std::vector<float> heights;
        // Only heights are compared; patterns that differ just sideways would count as equal.
        for (const auto& vertex : mesh.Vertices) heights.push_back(vertex.At.Y);
        EXPECT_EQ(std::ranges::count(seen, heights), 0) << pattern;
        seen.push_back(heights);
    }
}

} // namespace
