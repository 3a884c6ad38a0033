/*
 * Checks how text tables are read, how missing texts fall back, and how numbers, plurals, capitals
 * and scripts are written for a language. `Loc` keeps its state in statics, so the fixture resets
 * it around each test and feeds it from `Files`. A test either hands a table straight to
 * `Loc::Load`, or fills `Files` and lets `Loc` fetch what it needs through the source.
 */
#include "presentation/text/Loc.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "base/Files.h"
#include "base/ThaiMarks.h"
#include "tests/ErrorOf.h"

using presentation::Culture;
using presentation::Loc;
using presentation::LocaleTable;
using testing::ElementsAre;

namespace {

std::string ErrorIn(std::string_view table) {
    return ErrorOf<base::FormatError>([&] { Loc::Load("en", table); });
}

/// The tables of a test instead of those of the game.
class LocTest : public testing::Test {
protected:
    void SetUp() override {
        Loc::Reset();
        // The source looks into `Files` when it is called, so a test can fill the map after this.
        // It holds `this`, which is why `TearDown` must replace it before the fixture is gone.
        Loc::SetSource([this](std::string_view locale) -> std::optional<std::string> {
            const auto found = Files.find(locale);
            return found == Files.end() ? std::nullopt : std::optional(found->second);
        });
    }
    void TearDown() override {
        Loc::SetSource(LocaleTable::FromDisk);
        Loc::Reset();
    }

    // `std::less<>` lets `find` take a `string_view` without building a string.
    std::map<std::string, std::string, std::less<>> Files;
};

} // namespace

TEST_F(LocTest, ReadsTableFiles) {
    // Covers both line ends, a comment, a blank line and spaces around key and text. Only the
    // first `=` divides a line, and an unknown escape such as `\x` keeps its backslash.
    Loc::Load("en", "# a comment\r\n\r\n  play=Play \r\nsum = 1 + 1 = 2\nlines = one\\ntwo\\tthree \\x\n");
    EXPECT_EQ(Loc::T("play"), "Play");
    EXPECT_EQ(Loc::T("sum"), "1 + 1 = 2");
    EXPECT_EQ(Loc::T("lines"), "one\ntwo\tthree \\x");
}

TEST_F(LocTest, NamesTheLineOfAMistakeAndKeepsTheOldTable) {
    Loc::Load("en", "play = Play");
    EXPECT_EQ(ErrorIn("# one\n\nplay Play"), "text table line 3: expected 'key = text'");
    EXPECT_EQ(ErrorIn("= Play"), "text table line 1: expected 'key = text'");
    EXPECT_EQ(ErrorIn("play now = Play"), "text table line 1: a key has no spaces ('play now')");
    EXPECT_EQ(ErrorIn("play = Play\nplay = Go"), "text table line 2: 'play' is given twice");
    // An unknown culture raises another type of error than a malformed line, and the `Go` beside
    // it must not get through either: the last check still finds `Play`.
    EXPECT_THROW(Loc::Load("en", "@culture = xx-YY\nplay = Go"), base::ArgumentError);
    EXPECT_EQ(Loc::T("play"), "Play");
}

TEST_F(LocTest, FallsBackToEnglishAndThenToTheKey) {
    Files = {{"en", "play = Play\nbag = Bag"}, {"fr", "play = Jouer"}};
    EXPECT_TRUE(Loc::Use("fr"));
    EXPECT_EQ(Loc::T("play"), "Jouer");
    EXPECT_EQ(Loc::T("bag"), "Bag");
    EXPECT_EQ(Loc::T("shop"), "⟦shop⟧");
    EXPECT_EQ(Loc::InEnglish("play"), "Play");
    EXPECT_EQ(Loc::TOr("shop", "Store"), "Store");
    // `bag` was found in English and does not count as missing; `shop` is listed once although it
    // was asked for twice.
    EXPECT_THAT(Loc::Missing(), ElementsAre("shop"));

    // A language without a table is refused, and the locale goes back to English instead of
    // staying at French.
    EXPECT_FALSE(Loc::Use("de"));
    EXPECT_EQ(Loc::Locale(), "en");
}

TEST_F(LocTest, AMalformedTableIsNoTable) {
    Files = {{"en", "play = Play"}, {"fr", "play = Jouer\nbag"}, {"de", "\xEF\xBB\xBFplay = Spielen"}};
    EXPECT_TRUE(Loc::Use("de")) << "a byte-order mark is no mistake";
    EXPECT_EQ(Loc::T("play"), "Spielen");
    // One bad line discards the whole table: `play` was fine in French, yet it is shown in
    // English.
    EXPECT_FALSE(Loc::Use("fr"));
    EXPECT_EQ(Loc::T("play"), "Play");
    EXPECT_EQ(Loc::Problem(), "The texts of 'fr' cannot be read: text table line 2: expected 'key = text'");
    EXPECT_TRUE(Loc::HasTexts());
    // The English table has been read already, so without a reset the broken one would not be
    // looked at.
    Loc::Reset();
    Files["en"] = "play";
    EXPECT_FALSE(Loc::HasTexts());
}

TEST_F(LocTest, ATableThatCannotBeReadIsNoTable) {
    Loc::SetSource([](std::string_view) -> std::optional<std::string> { throw base::FileError("no access"); });
    EXPECT_FALSE(Loc::Use("fr"));
    EXPECT_EQ(Loc::T("play"), "⟦play⟧");
}

TEST_F(LocTest, WritesNumbersAsTheLanguageDoes) {
    Files = {{"en", "@culture = en-US\nprice = {1}: {0} {0:F0} {2:0.0#}"},
             {"de", "@culture = de-DE\nprice = {1}: {0} {0:F0} {2:0.0#}"}};
    // A bare placeholder groups the thousands, `F0` does not, and `0.0#` writes one decimal and a
    // second only if it is not zero.
    EXPECT_EQ(Loc::F("price", 12345, "Bag", 1.1f), "Bag: 12,345 12345 1.1");
    Loc::Use("de");
    EXPECT_EQ(Loc::F("price", -12345, std::string("Bag"), 1.0), "Bag: -12.345 -12345 1,0");
    // 2.25 is exact in binary, so this is a true tie: it goes away from zero to 2,3, where
    // rounding to even would give 2,2.
    EXPECT_EQ(Loc::Culture().Format(2.25, "0.0"), "2,3");
    EXPECT_EQ(Loc::Culture().Format(1234567.891, "F2"), "1234567,89");
    // A float has to be written with its own shortest digits; widened to a double it would read
    // 0.10000000149011612.
    EXPECT_EQ(Culture().Format(0.1f), "0.1");
    EXPECT_EQ(Culture("es-ES").Format(1234), "1.234");
    // This is 2^53 + 1, which a double cannot hold, so a whole number must not pass through one on
    // its way to text.
    EXPECT_EQ(Culture().Format(9007199254740993, "N0"), "9,007,199,254,740,993");
}

TEST_F(LocTest, WritesTheVeryFirstNumberAsTheLanguageDoes) {
    Files = {{"en", "@culture = de-DE\nprice = {0}"}};
    // No text was asked for before, so `F` itself has to load the table before it picks the
    // culture for the number.
    EXPECT_EQ(Loc::F("price", 12345), "12.345");
}

TEST_F(LocTest, RefusesBrokenPlaceholders) {
    const presentation::TextArgument one[] = {1};
    // Doubled braces stand for one: `{{` gives `{`, `{0}` gives 1 and `}}` gives `}`.
    EXPECT_EQ(Culture().Compose("{{{0}}}", one), "{1}");
    for (const char* text : {"{1}", "{0", "0}", "{}", "{x}", "{0:Q}"})
        EXPECT_THROW(Culture().Compose(text, one), base::FormatError) << text;
}

TEST_F(LocTest, WritesCapitalsAsTheLanguageDoes) {
    Files = {{"en", "@culture = en-US"}, {"tr", "@culture = tr-TR"}};
    Loc::Use("tr");
    EXPECT_EQ(Loc::Upper("bitti"), "BİTTİ");
    EXPECT_EQ(Loc::UpperName("bitti"), "BITTI");
}

TEST_F(LocTest, KnowsThePluralsOfEveryLanguage) {
    const struct {
        const char* Locale;
        std::int64_t Count;
        const char* Category;
    } cases[] = {{"en", 1, "one"},   {"en", 0, "other"},  {"en", -1, "one"},   {"fr", 0, "one"},
                 {"fr", 2, "other"}, {"pt-BR", 1, "one"}, {"ru", 21, "one"},   {"ru", 22, "few"},
                 {"ru", 12, "many"}, {"ru", 111, "many"}, {"pl", 1, "one"},    {"pl", 21, "many"},
                 {"pl", 22, "few"},  {"pl", 25, "many"},  {"pl", 112, "many"}, {"ja", 1, "other"}};
    for (const auto& [locale, count, category] : cases)
        EXPECT_EQ(Loc::Category(locale, count), category) << locale << " " << count;
}

TEST_F(LocTest, PluralsFallBackToOtherInTranslations) {
    Files = {{"en", "copies.one = {0} copy\ncopies.other = {0} copies"},
             {"ru", "copies.one = {0} копия\ncopies.other = {0} копий"}};
    EXPECT_EQ(Loc::P("copies", 1, 1), "1 copy");
    Loc::Use("ru");
    EXPECT_EQ(Loc::P("copies", 21, 21), "21 копия");
    // 2 is `few` in Russian, which this table lacks, so `other` of the same language is taken
    // rather than the English text.
    EXPECT_EQ(Loc::P("copies", 2, 2), "2 копий");
}

TEST_F(LocTest, PseudoShowsLongerEnglishInBrackets) {
    Files = {{"en", "@culture = en-US\nplay = Play\nbags = {0:N0} bags"}};
    EXPECT_TRUE(Loc::Use("pseudo"));
    EXPECT_EQ(Loc::T("play"), "[Pļààý·]");
    // The number is put in as it is, and only the words around it are accented and stretched.
    EXPECT_EQ(Loc::F("bags", 1000), "[1,000 ƀààĝš·]");
    EXPECT_EQ(Loc::PseudoOf(""), "[]");
}

TEST_F(LocTest, TranslatesTheLabelsOfTheMatch) {
    Loc::Load("en",
              "core.OUT = Dehors\ncore.SET-n-of-n = Manche {0} sur {1}\ncore.ACE = As\ncore.BY = par\n"
              "core.LEFT = Gauche");
    // Marks and separators survive translation, and a label is matched by parts: `ACE BY LEFT` is
    // put together from three keys. A tick in the middle moves to the front.
    const struct {
        const char* Label;
        const char* Shown;
    } cases[] = {{"OUT", "Dehors"},
                 {"★ OUT ", "★ Dehors "},
                 {"SET 2 of 5", "Manche 2 sur 5"},
                 {"ACE BY LEFT", "As par Gauche"},
                 {"OUT · ACE", "Dehors · As"},
                 {"LEFT ✓ OUT", "✓ Gauche Dehors"},
                 {"✓ ★", "✓ ★"},
                 {"", ""}};
    for (const auto& [label, shown] : cases) EXPECT_EQ(Loc::Core(label), shown);
    EXPECT_TRUE(Loc::MissingCore().empty());

    // One unknown part leaves the whole label untranslated, although `OUT` is known, so that two
    // languages are not mixed.
    EXPECT_EQ(Loc::Core("OUT · WHAT"), "OUT · WHAT");
    // The number does not fit into 32 bits; the label has to come back unchanged rather than with
    // a wrong number.
    EXPECT_EQ(Loc::Core("SET 99999999999 of 5"), "SET 99999999999 of 5");
    EXPECT_TRUE(Loc::MissingCore().contains("WHAT"));
    EXPECT_EQ(Loc::Slug("--Hello, World!--"), "Hello-World");
}

TEST_F(LocTest, KeepsLinesFromBreakingInTheWrongPlace) {
    Loc::Load("ja", "a = 勝利。\nb = {0}。\nc = （勝");
    Loc::Load("ko", "a = 승리 팀!");
    // U+2060 forbids a line break: it goes before a closing mark, after an opening bracket and
    // between the syllables of a Korean word, but not beside a placeholder or a space.
    EXPECT_EQ(Loc::Table("ja").at("a"), "勝利\u2060。");
    EXPECT_EQ(Loc::Table("ja").at("b"), "{0}。");
    EXPECT_EQ(Loc::Table("ja").at("c"), "（\u2060勝");
    EXPECT_EQ(Loc::Table("ko").at("a"), "승\u2060리 팀\u2060!");
}

TEST_F(LocTest, PlacesThaiMarksAndFindsTheWayBack) {
    const struct {
        const char* Plain;
        const char* Placed;
    } cases[] = {
        {"ปิ", "ป\uF711"}, {"กิ่", "กิ\uF700"}, {"ปิ่", "ป\uF711\uF70A"}, {"ป้ำ", "ป\uF71D\u0E32"}, {"น้ำ", "น\uF719\u0E32"},
        {"ปู่", "ปู\uF705"}, {"ก่", "ก่"}};
    // Each case goes both ways: the table holds marks as codes of the private use area, and
    // `PlainThai` must give back the text as it was typed.
    for (const auto& [plain, placed] : cases) {
        Loc::Load("th", std::string("a = ") + plain);
        EXPECT_EQ(Loc::Table("th").at("a"), placed) << plain;
        EXPECT_EQ(base::PlainThai(placed), plain);
    }
}
