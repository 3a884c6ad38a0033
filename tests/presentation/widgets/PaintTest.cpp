/*
 * Checks the painted grounds and button faces by their colours and by the elements they leave
 * behind. Colours are taken from three places: the paint's own function, the pixels of a rendered
 * frame, and the source pictures of the gradients. The button tests look at the order of children
 * and at which element carries the style afterwards; where that depends on layout, frames are run
 * with Step before anything is read.
 */
#include <gtest/gtest.h>

#include "engine/render/Texture.h"
#include "presentation/widgets/NavigationPaint.h"
#include "presentation/widgets/StorePaint.h"
#include "tests/presentation/widgets/Menu.h"

using namespace engine::menu;
using namespace presentation;
using engine::Color;
using engine::Color32;
using Kind = NavigationPaint::Kind;

namespace {

struct Paints : testing::Test, Menu {};

TEST(NavigationPaint, ColoursEachKindOfGround) {
    // Across and Down are fractions of the ground's width and height. Alphas are bytes, so 153 is
    // 0.6 of full and 51 is 0.2. Pairs such as the ResultStage rows at 0.25 and 0.27 hold a sharp
    // change in place, here from 0 to 64.
    const struct {
        Kind What;
        float Across, Down;
        Color32 Shown;
    } rows[] = {
        {Kind::Page, 0.5f, 0.2f, {21, 58, 122}},
        {Kind::Page, 0.5f, 1, {12, 37, 82}},
        {Kind::Stage, 0, 0.1f, {12, 37, 82, 64}},
        {Kind::Stage, 0, 0.63f, {12, 37, 82, 0}},
        {Kind::Stage, 0, 0.78f, {12, 37, 82}},
        {Kind::ModalStage, 0.5f, 0.24f, {28, 70, 144, 240}},
        {Kind::ModalStage, 0.5f, 0.65f, {12, 37, 82, 240}},
        {Kind::Sheet, 1, 1, {12, 37, 82, 245}},
        {Kind::BrightSheet, 1, 1, {14, 42, 112, 252}},
        {Kind::Roulette, 0, 1, {28, 70, 144, 153}},
        {Kind::ClubStage, 0, 0.07f, {12, 37, 82}},
        {Kind::ClubStage, 0, 0.28f, {12, 37, 82, 64}},
        {Kind::ClubBanner, 0, 0.15f, {6, 22, 58, 102}},
        {Kind::ClubOpen, 0, 0.13f, {8, 25, 61, 153}},
        {Kind::Status, 1, 1, {12, 37, 82, 89}},
        {Kind::ModalStatus, 0.5f, 1, {23, 60, 125, 240}},
        {Kind::ReelEdges, 1, 0, {28, 70, 144}},
        {Kind::ReelEdges, 0.25f, 0, {28, 70, 144, 0}},
        {Kind::CareerCard, 1, 1, {28, 70, 144}},
        {Kind::CareerAccent, 0.75f, 0, {255, 210, 63, 64}},
        {Kind::CareerShadow, 0.5f, 0.06f, {0, 0, 0, 51}},
        {Kind::CareerShadow, 0.5f, 0.028f, {0, 0, 0, 0}},
        {Kind::ResultStage, 0, 0.25f, {12, 37, 82, 0}},
        {Kind::ResultStage, 0, 0.27f, {12, 37, 82, 64}},
    };
    // The distance between the pointers is the row's index, which names the row that failed.
    for (const auto& row : rows)
        EXPECT_EQ(Color32(NavigationPaint(row.What).ColorAt(row.Across, row.Down, {280, 1000})), row.Shown)
            << "row " << &row - rows;
}

TEST_F(Paints, CoverAPageWithANetThatFadesOut) {
    const Element& ground = Root.Add<NavigationPaint>({}, Kind::Page);
    const engine::Picture shot = Program.Frame();
    // The picture counts its rows from the bottom, so y is turned over to count from the top as
    // the layout does.
    const auto at = [&](int x, int y) { return shot.At(x, shot.Height - 1 - y); };
    // The net repeats every 26 pixels, and 15 cells fill the 390 of the screen. In each cell a
    // thread brightens the point 5 across, while the point 13 across shows the bare ground.
    for (int cell = 0; cell < 15; ++cell) {
        EXPECT_GT(at(26 * cell + 5, 31).R, 30) << cell;
        EXPECT_EQ(at(26 * cell + 13, 27), Color32(NavigationPaint::PageTop)) << cell;
    }
    // At 499 pixels down, the two columns no longer differ: the net has faded out.
    EXPECT_EQ(at(5, 26 * 19 + 5), at(13, 26 * 19 + 5));
    EXPECT_EQ(at(389, 843), Color32(NavigationPaint::PageBottom));
    // The ground must not catch touches meant for what lies on it.
    EXPECT_NE(Panel.Pick({100, 100}), &ground);
}

TEST_F(Paints, PutFacesBehindWhatAButtonHolds) {
    Button& button = Root.Add<Button>({}, "Edit");
    button.Add(".own");
    NavigationPaint::Primary(button);
    NavigationPaint::CompactFace(button, "face");
    // Children run from back to front. CompactFace comes second, yet its face goes behind those of
    // Primary, and its label goes in front of everything.
    const char* const order[] = {".face", ".nav-primary-shadow", ".nav-primary-face", ".own", ".nav-compact-label"};
    ASSERT_EQ(button.Children().size(), std::size(order));
    for (std::size_t i = 0; i < std::size(order); ++i) EXPECT_TRUE(button.Children()[i]->Is(order[i])) << i;
    // The text has moved to the label; left on the button it would exist twice.
    EXPECT_EQ(button.Text(), "");
    EXPECT_EQ(button.Find<Label>(".nav-compact-label")->Text(), "Edit");

    Label& label = Root.Add<Label>({}, "Stays");
    NavigationPaint::CompactFace(label, "face");
    // A plain Label gets one child and not two: no second label is made for it.
    EXPECT_EQ(label.Children().size(), 1u);
}

TEST_F(Paints, HandAButtonsLookToASmallerFaceOnceItHasAWidth) {
    Button& button = Root.Add<Button>({}, "$4.99");
    button.Set(&Style::Width, 0).Set(&Style::Height, 44).Set(&Style::BackgroundColor, Color::White);
    button.Set(&Style::BorderBottom, 3).Set(AllRadii, 12).Set(&Style::FontSize, 20);
    NavigationPaint::CompactButtonFace(button, 36, 80);
    Step();
    // While the width is 0 nothing is handed over, so the button keeps its look.
    EXPECT_TRUE(button.Children().empty());
    button.Set(&Style::Width, Percent(50));
    Step(2);
    // The height changes after the handover to show that the face follows it: centred, it lies at
    // (48 - 36) / 2 = 6, where 44 would have given 4. Across, it lies at (195 - 80) / 2 = 57.5.
    button.Set(&Style::Height, 48);
    Step();

    ASSERT_EQ(button.Children().size(), 2u);
    const Element &face = *button.Children()[0], &label = *button.Children()[1];
    EXPECT_EQ(button.Resolved().Width, Length(195));
    // Neither part can be negative, so a sum of 0 means that both are gone from the button. On the
    // face, 3 of border and 12 of radius make 15.
    EXPECT_EQ(button.Resolved().BackgroundColor.A + button.Resolved().BorderBottom, 0);
    EXPECT_NEAR(face.Box().X, 57.5f, 0.5f);
    EXPECT_EQ(face.Box().Y, 6);
    EXPECT_EQ(face.Resolved().BackgroundColor, Color::White);
    EXPECT_EQ(face.Resolved().BorderBottom + face.Resolved().RadiusTopRight, 15);
    EXPECT_EQ(label.Resolved().FontSize, 20);
    // This point lies above the face, yet it still hits the button: the area to touch stays as
    // large as before.
    EXPECT_EQ(Panel.Pick({100, 1}), &button);
}

TEST_F(Paints, MakeEachGradientOnce) {
    const auto blue = StorePaint::Blue(Root.Add()).Resolved().Picture;
    const auto gold = StorePaint::Gold(Root.Add()).Resolved().Picture;
    // The same pointer comes back, so elements share one gradient instead of each making its own.
    EXPECT_EQ(StorePaint::Gold(Root.Add()).Resolved().Picture, gold);
    EXPECT_EQ(blue->Source().At(0, 0), Color32(12, 34, 77));
    EXPECT_EQ(blue->Source().At(63, 63), Color32(31, 80, 157));
    EXPECT_EQ(gold->Source().At(0, 63), Color32(255, 232, 100));

    const engine::Picture primary = NavigationPaint::PrimaryGradient()->Source();
    EXPECT_EQ(primary.At(0, 55), Color32(255, 228, 120));
    EXPECT_EQ(primary.At(349, 0), Color32(255, 210, 63));
}

} // namespace
