/*
 * Lays out, measures and draws text, then checks the numbers against each other or against the
 * pixels of a frame. The layout tests go through LinesOf, which turns the byte ranges of the laid
 * lines back into strings; the drawing tests read the bounds of the light pixels with InkOf.
 * Fallback fonts and line rules are state shared by the whole TextService, so a test that needs
 * them holds a Japanese object for as long. The last test works on a Font directly and follows its
 * atlas as it grows.
 */
#include <gtest/gtest.h>

#include "engine/gui/Gui.h"
#include "engine/platform/Screen.h"
#include "engine/render/Texture.h"
#include "engine/text/TextMesh.h"
#include "engine/text/TextService.h"
#include "tools/harness/Headless.h"

using namespace engine;

namespace {

std::shared_ptr<Font> Face(const std::string& name) { return Font::Find("Fonts/" + name); }

/// Fonts and rules of a game in Japanese, or a neighbour's language, for as long as it lives.
struct Japanese {
    // The settings are global and the destructor empties them, so hold this in a named variable: a
    // temporary would undo them before the next statement, and of two that overlap the first to go
    // clears them for both.
    explicit Japanese(std::string_view language = "ja") {
        TextService::SetFallbacks({Face("Noto/NotoSansJP"), Face("Noto/NotoSansKR"), Face("Noto/NotoSansThai"),
                                   Face("Noto/NotoSans-General")});
        TextService::SetLineRules("、。」ー%", "「", language);
    }
    ~Japanese() {
        TextService::SetFallbacks({});
        TextService::SetLineRules("", "");
    }
};

// At size 16 a full-width letter is 16 wide, and the rooms below count on that: 65 holds four, 33
// holds two.
TextStyle Wrapped(float size = 16.0f) {
    TextStyle style;
    style.Size = size;
    style.Wraps = true;
    return style;
}

std::vector<std::string> LinesOf(const std::string& text, const TextStyle& style, Vec2 room) {
    std::vector<std::string> lines;
    for (const auto& line : TextService::Lay(text, style, room)->Lines) {
        EXPECT_LE(line.Place.Width, room.X + 0.1f) << text;
        lines.push_back(text.substr(line.From, line.To - line.From));
    }
    return lines;
}

/// Where a picture is not black, from its top left.
Rect InkOf(const Picture& picture) {
    // The bounds start inside out, so a wholly black picture gives a negative width and height,
    // not zero. Right and bottom lie one past the last light pixel: ink in columns 3 to 5 gives 3
    // and 6, a width of 3.
    int left = picture.Width, right = 0, top = picture.Height, bottom = 0;
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            if (picture.At(x, picture.Height - 1 - y).G < 40) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    return {static_cast<float>(left), static_cast<float>(top), static_cast<float>(right - left),
            static_cast<float>(bottom - top)};
}

struct Writer : Component {
    TextStyle Looks;
    Rect Place;

    void OnGui() override {
        GuiStyle style = Gui::LabelStyle();
        style.Text = Looks;
        Gui::Label(Place, "HExH", style);
    }
};

} // namespace

TEST(Text, IsDrawnWhereItWasMeasured) {
    Headless program(640, 300);
    auto& writer = Node::Create("Writer").Add<Writer>();
    for (const float size : {8.0f, 13.3f, 40.0f, 200.0f}) {
        writer.Looks.Face = Face("BarlowCondensed-Bold");
        writer.Looks.Size = size;
        writer.Looks.Anchor = TextAnchor::LowerRight;
        const Vec2 room = TextService::Measure("HExH", writer.Looks);
        // Puts the lower right corner of the measured room at (600, 290). At size 40 the ink
        // should then be 28 high, end at 290 - 8 = 282 and stop 1.8 short of 600. As the anchor
        // holds the right edge, a wrong width shows at the left one.
        writer.Place = {600.0f - room.X, 290.0f - room.Y, room.X, room.Y};
        const Rect ink = InkOf(program.Frame());
        // Capital letters stand 0.7 high on a baseline 0.2 above the lower edge, with little room at their sides.
        EXPECT_NEAR(ink.Height, size * 0.7f, 1.5f) << size;
        EXPECT_NEAR(ink.YMax(), 290.0f - size * 0.2f, 1.5f) << size;
        EXPECT_NEAR(ink.X, 600.0f - room.X + size * 0.045f, 1.5f) << size;
        EXPECT_NEAR(ink.XMax(), 600.0f - size * 0.045f, 1.5f) << size;
    }
}

TEST(Text, StandsUprightInTheWorld) {
    Headless program(100, 100);
    Node& node = Node::Create("Name");
    node.SetPosition({0, 0, 5});
    auto& text = node.Add<TextMesh>();
    text.Text = "L";
    text.FontSize = 48;
    text.CharacterSize = 1.0f;
    text.Anchor = TextAnchor::MiddleCenter;
    const Picture picture = program.Frame();
    const Rect ink = InkOf(picture);
    const auto at = [&](float across, float down) {
        return picture
            .At(static_cast<int>(ink.X + ink.Width * across),
                picture.Height - 1 - static_cast<int>(ink.Y + ink.Height * down))
            .G;
    };
    // Guards the samples below, which mean nothing in an empty or tiny box. They hit the stem, the
    // foot and the empty corner, so an L that is mirrored or upside down fails at least one.
    ASSERT_GT(ink.Width, 20.0f);
    EXPECT_GT(at(0.06f, 0.1f), 150);
    EXPECT_GT(at(0.9f, 0.95f), 150);
    EXPECT_LT(at(0.9f, 0.1f), 40);
}

TEST(Text, BreaksLinesWhereItsLanguageAllows) {
    const Japanese japanese;
    using Lines = std::vector<std::string>;
    EXPECT_EQ(LinesOf("Tap to receive", Wrapped(), {60, 0}), (Lines{"Tap to ", "receive"}));
    EXPECT_EQ(LinesOf("one\n\ntwo", Wrapped(), {60, 0}), (Lines{"one", "", "two"}));
    // A word too long for any line is cut; nothing is lost.
    std::string all;
    for (const std::string& line : LinesOf("Donaudampfschifffahrt", Wrapped(), {60, 0})) all += line;
    EXPECT_EQ(all, "Donaudampfschifffahrt");
    // No line begins with 。 or ends with 「, and none breaks at a word joiner.
    EXPECT_EQ(LinesOf("勝利です。次へ", Wrapped(), {65, 0}), (Lines{"勝利で", "す。次へ"}));
    // Three letters would fit into 50, but the third is 「, so it moves down. In the case above
    // four fit into 65, yet す goes down as well to keep 。 off the start.
    EXPECT_EQ(LinesOf("勝利「です", Wrapped(), {50, 0}), (Lines{"勝利", "「です"}));
    // 勝利 would fit into 33, but the joiner ties 利 to で, so the break falls one letter earlier.
    EXPECT_EQ(LinesOf("勝利\u2060です", Wrapped(), {33, 0}), (Lines{"勝", "利\u2060で", "す"}));
    EXPECT_EQ(LinesOf("um 10 % besser", Wrapped(), {50, 0}), (Lines{"um ", "10 % ", "besser"}));
    EXPECT_EQ(LinesOf("one — two", Wrapped(), {45, 0}), (Lines{"one — ", "two"}));
    // Thai has no spaces between words.
    EXPECT_EQ(LinesOf("เลือกผู้เล่น", Wrapped(), {50, 0}), (Lines{"เลือกผู้", "เล่น"}));
}

TEST(Text, KeepsTheWordsOfLanguagesWithoutSpaces) {
    // A bar in the marked text is an expected break. The text is laid without the bars, in a room
    // of so many full-width letters plus 1 to spare: 8 letters give 129. もう一度試してく would fit there,
    // yet the break must come before 試, where a word begins.
    const auto expect = [](std::string_view language, float letters, const std::string& marked) {
        const Japanese fonts(language);
        std::vector<std::string> lines{""};
        for (const char c : marked) c == '|' ? lines.emplace_back() : lines.back() += c;
        std::string text = marked;
        std::erase(text, '|');
        EXPECT_EQ(LinesOf(text, Wrapped(), {letters * 16.0f + 1.0f, 0}), lines);
    };
    expect("ja", 7, "ユニフォームを|選ぶ");
    expect("ja", 8, "もう一度|試してください。");
    expect("ja", 6, "速いトスを|選べたのに");
    expect("ja", 9, "クラブは|削除されていません");
    expect("ja", 8, "チーム、カード、|ゴールド、|ユニフォーム");
    expect("ja", 7, "今日は|「動き」が速い");
    expect("ja", 3.5f, "20%|お得");
    // No letter ends a text alone.
    expect("zh-Hant", 5, "請打開後|再試。");
    // A particle stays with its word, whatever that is.
    expect("ko", 3.5f, "버튼 |K를 |눌러요");
    expect("ko", 5.5f, "성공률 |50%가 되면");
}

TEST(Text, KnowsItsWidestWord) {
    const Japanese japanese;
    for (const auto& [text, word] :
         {std::pair{"A tap to receive", "receive"}, {"ユニフォームを選ぶ", "ユニフォームを"}})
        EXPECT_EQ(TextService::WidestWord(text, Wrapped()), TextService::Measure(word, Wrapped()).X);
}

TEST(Text, FitsTheRoomThatWasMeasuredForIt) {
    const TextStyle style = Wrapped(14.7f);
    for (const char* text : {"25:23", "AVATAR To. ", "Set 3, rally 12 – great dig", "fi ffi W"}) {
        // The style wraps, so if Lay came to a slightly larger width than Measure did, the last
        // word would drop to a second line.
        const Vec2 size = TextService::Measure(text, style);
        EXPECT_EQ(TextService::Lay(text, style, size)->Lines.size(), 1u) << text;
    }
}

TEST(Text, WhatDoesNotFitEndsInDots) {
    TextStyle style;
    style.Ellipsis = true;
    style.LetterSpacing = 1.5f;
    const Vec2 room{80, 0};
    const auto cut = TextService::Lay("A long club name", style, room);
    ASSERT_EQ(cut->Lines.size(), 1u);
    EXPECT_LE(cut->Lines[0].Place.Width, room.X);
    // The cut must not waste room either: with 80 to fill, the line with its dots ends between 65
    // and 80.
    EXPECT_GT(cut->Lines[0].Place.Width, room.X - 15.0f);
    EXPECT_EQ(TextService::Lay("Short", style, room)->Size, TextService::Measure("Short", style));
    // Nothing but the dots has room.
    EXPECT_EQ(TextService::Lay("Name", style, {1, 0})->Quads.size(), 1u);
    style.Wraps = true;
    const float line = TextService::Measure("x", style).Y;
    EXPECT_EQ(TextService::Lay("one two three four five six", style, {60, line * 2.0f})->Lines.size(), 2u);
}

TEST(Text, TakesMissingLettersFromOtherFonts) {
    TextStyle style;
    // Measured before the fallback fonts are set, so this is the width of the boxes for missing
    // letters. The same text and style are asked again below, where an answer kept from before
    // would fail: with the fonts it is two letters of 14.
    const Vec2 boxes = TextService::Measure("勝利", style);
    const Japanese japanese;
    EXPECT_EQ(TextService::Measure("勝利", style).X, 28.0f);
    EXPECT_NE(boxes.X, 28.0f);
    // The space of a condensed face is too narrow for them.
    TextStyle condensed;
    condensed.Face = Face("BarlowCondensed-Bold");
    condensed.Size = 100.0f;
    // What is left after taking off both letters is the space between them, here beside a fallback
    // letter and beside one of the face itself.
    const auto gap = [&](const std::string& letter) {
        const auto width = [&](const std::string& text) { return TextService::Measure(text, condensed).X; };
        return width(letter + " 4") - width(letter) - width("4");
    };
    EXPECT_GT(gap("勝"), gap("A") + 2.0f);
    // Thai marks look the same whether they arrive plain or as the characters of older fonts.
    const auto plain = TextService::Lay("ป้", style), old = TextService::Lay("ป\uF706", style);
    ASSERT_EQ(plain->Quads.size(), 2u);
    EXPECT_EQ(plain->Quads[1].Uv, old->Quads[1].Uv);
    EXPECT_EQ(plain->Quads[1].Place, old->Quads[1].Place);
}

TEST(Text, AskedAgainCostsOneLookUp) {
    const TextStyle style;
    // Pointers are compared below, so a layout built again with equal content would fail.
    const auto first = TextService::Lay("kept", style);
    for (int i = 0; i < 5000; ++i) {
        TextService::Measure(std::to_string(i), style);
        if (i % 500 == 0) {
            ASSERT_EQ(TextService::Lay("kept", style), first);
        }
    }
}

TEST(Font, GivesSingleLettersFromAnAtlasThatGrows) {
    EXPECT_EQ(Font::Find("Fonts/Nothing"), nullptr);
    const auto font = Face("Graduate-Regular");
    int rebuilt = 0;
    auto token = Font::Rebuilt().Add([&](Font& which) { rebuilt += &which == font.get(); });
    font->Prepare("X", 96);
    // The first atlas is held because the coordinates of x belong to it, and because growing must
    // hand out another texture; otherwise the width below would be compared with itself.
    const auto atlas = font->Atlas();
    const auto x = font->GlyphOf(U'X', 96);
    ASSERT_TRUE(x);
    EXPECT_NEAR(x->Top, 72.0f, 1.0f);
    EXPECT_GT(x->TopRight.Y, x->BottomLeft.Y);
    EXPECT_NEAR((x->TopRight.X - x->BottomLeft.X) * static_cast<float>(atlas->Width()), x->Right - x->Left, 0.01f);
    EXPECT_EQ(font->GlyphOf(U'勝', 96), std::nullopt);
    font->Prepare("ABCDEFGHIJKLMNOPQRSTUVWXYZ", 96);
    EXPECT_GE(rebuilt, 1);
    EXPECT_GT(font->Atlas()->Width(), atlas->Width());
    EXPECT_EQ(font->Material()->Texture(), font->Atlas());
    token.End();
}
