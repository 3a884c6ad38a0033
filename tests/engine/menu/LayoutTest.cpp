/*
 * Builds small trees of elements, lets a frame lay them out and compares boxes, text sizes and
 * picked elements with worked numbers. Sizes are in units of the panel, whose scale follows the
 * screen, and boxes are read after a frame because the layout is made there.
 */
#include "base/Errors.h"
#include "tests/engine/menu/Stage.h"

using namespace engine;
using namespace engine::menu;
using MenuLayout = Stage;

TEST_F(MenuLayout, ElementsAreFoundInTreeOrder) {
    Element& first = Root.Add("#first.a");
    Label& deep = first.Add<Label>(".a.b", "text");
    Button& last = Root.Add<Button>(".a");
    // Added last but first in the tree, so it leads the results. Its name holds a dot, which in
    // marks begins a class, so FindNamed is used to take the name as it stands.
    Element& front = Root.Insert(0, Make(".a")).SetName("bag.1");
    EXPECT_THAT(Root.FindAll(".a"), testing::ElementsAre(&front, &first, &deep, &last));
    EXPECT_THAT(Root.FindAll<Label>(), testing::ElementsAre(&deep, &last));
    EXPECT_EQ(Root.Find(".b.a"), &deep);
    EXPECT_EQ(Root.Find<Button>("#first"), nullptr);
    EXPECT_EQ(Root.FindNamed("bag.1"), &front);
    EXPECT_EQ(deep.FindAbove("#first"), &first);
    EXPECT_THROW(deep.Add(Hold(first)), base::ArgumentError);
    EXPECT_THROW(Root.Add<Label>("A text in place of the marks"), base::ArgumentError);
}

TEST_F(MenuLayout, ThePanelScalesWithTheScreen) {
    Element& half = Root.Add().Set(&Style::Height, Percent(50));
    Screen::Resize(800, 200);
    // The screen is 4 times the reference in width and 1 time in height. A match of 0.5 gives
    // their geometric mean, 2, not 2.5.
    const std::pair<float, float> scaleByMatch[]{{0.0f, 4.0f}, {0.5f, 2.0f}, {1.0f, 1.0f}};
    for (const auto& [match, scale] : scaleByMatch) {
        Menu.Match = match;
        Frames();
        EXPECT_EQ(Menu.Scale(), scale);
        EXPECT_EQ(half.WorldBox(), (Rect{0, 0, 800 / scale, 100 / scale}));
    }
    Menu.Reference = {100, 100};
    half.On(EventKind::Click, Note("click"));
    // The match is still 1, so the scale is 200 / 100 = 2 and half ends 100 pixels down: 110
    // misses it, 90 hits.
    Tap({700, 110});
    Tap({700, 90});
    EXPECT_EQ(Told(), "click");
}

TEST_F(MenuLayout, BoxesIncludePaddingAndBorderAndWorldBoxesTheirMoves) {
    Sheet(
        ".a { width: 100px; height: 60px; margin: 10px; padding: 4px; border-width: 1px; flex-direction: row }"
        ".b { width: 20px; margin-left: auto; translate: -50% 5px; scale: 2 }");
    Element& outer = Root.Add(".a");
    Element& inner = outer.Add(".b");
    EXPECT_EQ(outer.ContentBox(), Rect());
    Frames();
    EXPECT_EQ(outer.ContentBox(), (Rect{5, 5, 90, 50}));
    EXPECT_EQ(inner.Box(), (Rect{75, 5, 20, 50}));
    // In the panel inner starts at 10 + 75 = 85 and 10 + 5 = 15. The translate moves it by -10 and
    // 5 to (75, 20), and doubling it about its centre (85, 45) gives this box.
    EXPECT_EQ(inner.WorldBox(), (Rect{65, -5, 40, 100}));
    EXPECT_EQ(Menu.Pick({66, 90}), &inner);
    // outer ends at 70, so clipping takes away the part of inner that held the point at 90.
    outer.Set(&Style::Overflow, Overflow::Hidden);
    EXPECT_EQ(Menu.Pick({66, 90}), &Root);
}

TEST_F(MenuLayout, GeometryIsToldOnlyOfChangesAndAtMostFourTimesAFrame) {
    Element& still = Root.Add().Set(&Style::Height, 10).On(EventKind::Geometry, Note("still"));
    Element& restless = Root.Add();
    // Each telling asks for one more unit, so the height counts the rounds; the fifth has to wait
    // for the next frame.
    restless.On(EventKind::Geometry, [&] { restless.Set(&Style::Height, restless.Box().Height + 1); });
    Frames();
    EXPECT_EQ(restless.Box().Height, 4);
    Frames();
    EXPECT_EQ(restless.Box().Height, 8);
    still.Set(&Style::Translate, {5, 5});
    Frames();
    EXPECT_EQ(Told(), "still");
}

TEST_F(MenuLayout, LabelsWrapAtTheirParentsWidthAndFollowTheirLetters) {
    Element& box = Root.Add().Set(&Style::AlignItems, Align::Start);
    Label& label = box.Add<Label>("", "Play your way");
    Frames();
    const Vec2 line = label.MeasureText();
    EXPECT_EQ(label.Box().Size(), line);
    box.Set(&Style::Width, line.X - 1);
    Frames();
    EXPECT_EQ(label.Box().Size(), (Vec2{line.X - 1, line.Y * 2}));
    label.Set(&Style::FontSize, 7);
    Frames();
    EXPECT_FLOAT_EQ(label.Box().Height, line.Y / 2);
    label.SetText("");
    Frames();
    EXPECT_EQ(label.Box().Size(), Vec2());
}

TEST_F(MenuLayout, OwnTextComesAfterTheChildren) {
    Label& label = Root.Add<Label>("", "Label");
    Button& button = Root.Add<Button>("", "Club");
    button.Set(&Style::Height, 100);
    Frames();
    for (Label* parent : {&label, static_cast<Label*>(&button)}) parent->Add().Set(&Style::Height, 20);
    Frames();
    EXPECT_EQ(label.TextBox().Y, 20);
    // The child takes the top 20 of 100 and the text is centred in the rest: 20 + 80 / 2 = 60.
    EXPECT_NEAR(button.TextBox().Center().X, 100, 0.01f);
    EXPECT_NEAR(button.TextBox().Center().Y, 60, 0.01f);
}

TEST_F(MenuLayout, TagsCountOnlyInLabelsThatAskForThem) {
    Label& plain = Root.Add<Label>("", "<u>aa bb</u>");
    Label& rich = Root.Add<Label>("", "<u>aa</u> <nobr>bb cc</nobr>").SetRich(true);
    EXPECT_GT(plain.MeasureText().X, plain.MeasureText("aa bb").X);
    EXPECT_EQ(rich.MeasureText(), plain.MeasureText("aa bb cc"));
    // The b tag means nothing to a rich label, so its letters are measured as text.
    EXPECT_EQ(rich.MeasureText("<b>a</b>"), plain.MeasureText("<b>a</b>"));

    plain.SetText("aa bb cc dd");
    rich.SetText("aa <nobr>bb cc</nobr> dd");
    // plain breaks into aa bb and cc dd. In rich, bb cc must stay together, which leaves aa and dd
    // alone on their lines.
    for (Label* label : {&plain, &rich}) label->Set(&Style::Width, plain.MeasureText("aa bb").X + 2);
    Frames();
    EXPECT_FLOAT_EQ(plain.Box().Height, plain.MeasureText().Y * 2);
    EXPECT_FLOAT_EQ(rich.Box().Height, plain.MeasureText().Y * 3);
}
