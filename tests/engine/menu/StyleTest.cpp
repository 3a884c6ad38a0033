/*
 * Feeds style sheets to small trees and checks which values the elements end up with. Most tests
 * read Resolved, which works out the style on demand; those about boxes and transitions have to
 * run frames first, because layout and time only move there. The parser is tested with broken text
 * as well, where the sound parts must still take effect. Times in the transition tests fit frames
 * of 1/60 second.
 */
#include "tests/engine/menu/Stage.h"

using namespace engine;
using namespace engine::menu;
using MenuStyle = Stage;

TEST_F(MenuStyle, TheHeavierRuleWinsAndThenTheLater) {
    // An id outweighs any number of classes, and a class outweighs a type. In the last rows the
    // heavier or later rule simply does not match: no outer lies within an inner, and :disabled
    // holds for the element that was switched off itself, not for the button below it.
    const std::pair<const char*, float> rows[]{
        {".a { width: 1px } .b { width: 2px }", 2},
        {".b { width: 2px } .a { width: 1px }", 1},
        {".a.b { width: 1px } .a { width: 2px }", 1},
        {"#it { width: 1px } .outer .inner .a.b { width: 2px }", 1},
        {".a { width: 1px } button { width: 2px }", 1},
        {"button.a { width: 1px } .a { width: 2px }", 1},
        {".outer .a { width: 1px } .inner .outer .a { width: 2px }", 1},
        {".a { width: 1px } label, .a.c, .a .a, .a:active { width: 2px }", 1},
        {".outer:disabled .a { width: 1px } .outer .a.b:disabled { width: 2px }", 1},
    };
    for (const auto& [text, width] : rows) {
        // The sheet sits on the outer element, so rows do not affect each other although the root
        // keeps all the trees.
        Element& outer = Root.Add(".outer").AddSheet(std::make_shared<StyleSheet>(text)).SetEnabled(false);
        EXPECT_EQ(outer.Add(".inner").Add().Add<Button>("#it.a.b").Resolved().Width.Value, width) << text;
    }
}

TEST_F(MenuStyle, ASheetReachesOnlyItsElementAndWhatIsBelow) {
    Sheet(".a { width: 1px; height: 1px }");
    Element& own = Root.Add(".a").AddSheet(std::make_shared<StyleSheet>(".a { width: 2px }"));
    Element& other = Root.Add(".a");
    EXPECT_EQ(own.Resolved().Width.Value, 2);
    // The height comes from the root's sheet: a nearer sheet replaces single values, not the whole
    // rule.
    EXPECT_EQ(own.Resolved().Height.Value, 1);
    EXPECT_EQ(other.Resolved().Width.Value, 1);
    own.Add(Hold(other));
    // A move changes which sheets apply, and the next look at the style must show it.
    EXPECT_EQ(other.Resolved().Width.Value, 2);
}

TEST_F(MenuStyle, CodeRulesUntilItsValueIsTakenAway) {
    Sheet(".a { margin: 1px 2px 3px; height: 10px } .wide .a { margin-left: 30px }");
    Element& element = Root.Add(".a").Set(&Style::MarginLeft, 0);
    Root.AddClass("wide");
    Frames();
    // The three margins are top, sides and bottom. With 0 on the left set by code, the width is
    // 200 - 2 = 198, although the heavier rule for .wide asks for 30.
    EXPECT_EQ(element.Box(), (Rect{0, 1, 198, 10}));
    element.Unset(&Style::MarginLeft);
    Frames();
    // Taking the value away brings back the rule that wins now, not the one from when it was set.
    EXPECT_EQ(element.Box().X, 30);
    Root.RemoveClass("wide");
    Frames();
    EXPECT_EQ(element.Box().X, 2);
}

TEST_F(MenuStyle, MistakesAreNamedWithTheirLinesAndTheRestIsApplied) {
    const auto sheet = std::make_shared<StyleSheet>(R"(/* two
        lines */ .a { widht: 1px; height: 2px; }
        .a { width: 3; color: #12; top: 4px }
        .a > .b, .a:hover, buton, .a { left: 5px; }
        }
        .a { right: 6px;
        .a { bottom: 7px; opacity: nan; font-family: Nobody; transition: width 1s }
        stray)");
    for (const auto& mistake : sheet->Mistakes()) Heard.push_back(std::to_string(mistake.Line) + " " + mistake.Text);
    EXPECT_THAT(Heard, testing::ElementsAre("2 property not known: widht: 1px", "3 value not known: width: 3",
                                            "3 value not known: color: #12", "4 selector not known: .a > .b",
                                            "4 selector not known: .a:hover", "4 selector not known: buton",
                                            "5 text outside a rule: }", "6 a rule is not closed: .a",
                                            "7 value not known: opacity: nan", "7 value not known: font-family: Nobody",
                                            "7 value not known: transition: width 1s", "8 text outside a rule: stray"));
    const Style& style = Root.Add(".a").AddSheet(sheet).Resolved();
    // A width of 3 without a unit was refused, and so nothing has set it.
    EXPECT_EQ(style.Width, Auto);
    EXPECT_THAT((std::array{style.Height, style.Top, style.Left, style.Right, style.Bottom}),
                testing::ElementsAre(2.0f, 4.0f, 5.0f, 6.0f, 7.0f));
}

TEST_F(MenuStyle, ASheetCutOrDamagedAnywhereIsStillRead) {
    const std::string whole =
        R"(.z { top: 1px; } /* c */ #a.b:active label, .c { margin: 1px -2% auto; translate: 0 2px;
        transition: scale 1s ease 2ms, color .5s; text-shadow: 0 1px 2px #fff; background-image: url(".png"); })";
    // Damage starts behind the first complete rule, so at least that one must come through every
    // time.
    for (std::size_t at = whole.find('}') + 1; at < whole.size(); ++at) {
        EXPECT_FALSE(StyleSheet(whole.substr(0, at)).Rules().empty());
        for (const char wrong : std::string_view("{};:,#. \xFF"))
            EXPECT_FALSE(StyleSheet(std::string(whole).replace(at, 1, 1, wrong)).Rules().empty());
    }
}

TEST_F(MenuStyle, TheFirstStyleIsTakenAtOnceAndLaterOnesSlowly) {
    Sheet(
        ".a { opacity: 0.5; transition: opacity 100ms linear, background-color 100ms linear 50ms }"
        ".on { opacity: 1; background-color: #ff0000 }");
    Element& element = Root.Add(".a");
    // Asking for the style before the first frame must not count as having shown it; the opacity
    // set next would otherwise fade in from 0.5.
    element.Resolved();
    element.Set(&Style::Opacity, 0);
    Frames();
    EXPECT_EQ(element.Resolved().Opacity, 0);

    element.Unset(&Style::Opacity).AddClass("on");
    Frames(4);
    // The first of the four frames starts the transition, and the other three make 50 of its 100
    // ms.
    EXPECT_NEAR(element.Resolved().Opacity, 0.5f, 0.01f);
    // A class without rules makes the style be worked out again, which must not start the running
    // transition over.
    element.AddClass("unrelated");
    Frames(3);
    EXPECT_NEAR(element.Resolved().Opacity, 1.0f, 0.01f);
    // The color waits 50 ms before it starts, so it is half way when the opacity arrives.
    EXPECT_NEAR(element.Resolved().BackgroundColor.A, 0.5f, 0.01f);
    EXPECT_EQ(element.Resolved().BackgroundColor.R, 1.0f) << "red all the way, not out of black";

    element.RemoveClass("on");
    Frames(4);
    // Half way back from 1 to 0.5.
    EXPECT_NEAR(element.Resolved().Opacity, 0.75f, 0.01f);
    Frames(10);
    EXPECT_EQ(element.Resolved().Opacity, 0.5f);
    EXPECT_EQ(element.Resolved().BackgroundColor, Color::Clear);
}

TEST_F(MenuStyle, APopOvershootsEvenWhenItsFirstFrameComesLate) {
    Sheet(".pop { transition: scale 260ms ease-out-back }");
    Element& element = Root.Add(".pop").Set(&Style::Scale, 0.1f);
    // The scale changes only after the element has had a frame at 0.1; set earlier, it would be
    // taken at once.
    element.After(5, [&] { element.Set(&Style::Scale, 1.0f); });
    Frames();
    EXPECT_EQ(element.Resolved().Scale.X, 0.1f);
    Frames(9);
    // About 150 of the 260 ms have passed, where this curve is beyond its goal.
    EXPECT_GT(element.Resolved().Scale.X, 1.05f);
    Frames(9);
    // By now more than 260 ms are over, and the value must be exactly the goal, with no rest of
    // the curve.
    EXPECT_EQ(element.Resolved().Scale.X, 1.0f);
}
