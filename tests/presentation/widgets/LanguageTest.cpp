/*
 * Checks how PhoneText settles on a locale, how Loc's texts and PhoneFonts' fonts follow from it,
 * and what is logged when something is missing. A test fills Resources with small tables or fonts,
 * fakes the phone's tags or the program's arguments through Platform, and then asks for the
 * result. Log lines land in Warnings through the Menu base, so comparing that list exactly also
 * proves that no further warning came.
 */
#include <gmock/gmock.h>

#include <stdexcept>

#include "base/Text.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Resources.h"
#include "engine/text/TextService.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/PhoneFonts.h"
#include "presentation/widgets/PhoneText.h"
#include "tests/presentation/widgets/Menu.h"

using namespace presentation;
using engine::Platform;
using engine::Resources;
using testing::ElementsAre;

namespace {

void AddTable(const std::string& locale, const std::string& text) {
    // The loader keeps its own copy of the text, since it may run after the caller's string is
    // gone.
    Resources::Add<const std::string>("Text/" + locale, [text] { return std::make_shared<const std::string>(text); });
}

void PhoneSpeaks(const std::string& tags) {
    Platform::Current().ReadLanguageTags = [tags] { return tags; };
}

// The destructor's body runs before the Menu base is torn down, so its program still stands while
// the arguments are cleared and Loc is reset for the next test.
struct Language : testing::Test, Menu {
    ~Language() override {
        Platform::Current().Arguments.clear();
        Loc::Reset();
    }
};

TEST_F(Language, IsTheDevelopersThenThePlayersThenThePhones) {
    AddTable("de", "loading.net = Netz spannen\n");
    AddTable("fr", "loading.net = Pose du filet\n");
    PhoneSpeaks("sv-SE, de_DE");
    // The tags are split at the comma and nothing else is tidied: the blank and the underscore
    // stay in " de_DE", and the choice of a locale has to cope with both.
    EXPECT_THAT(PhoneText::PhonePreferred(), ElementsAre("sv-SE", " de_DE"));
    // An empty choice leaves it to the phone: Swedish is passed over and the second tag leads to
    // the table "de".
    EXPECT_EQ(PhoneText::Apply(""), "de");
    EXPECT_EQ(Loc::T("loading.net"), "Netz spannen");
    EXPECT_EQ(PhoneText::Apply("fr"), "fr");
    Platform::Current().Arguments = {"-brimvale-locale", "pseudo"};
    EXPECT_EQ(PhoneText::Apply("fr"), "pseudo");
    // The phone's own locale is still "de", whatever the argument or the player chose.
    EXPECT_EQ(PhoneText::PhoneLocale(), "de");
    EXPECT_THAT(Warnings, ElementsAre());
}

TEST_F(Language, FallsBackToEnglishWithAWarning) {
    Platform::Current().ReadLanguageTags = []() -> std::string { throw std::runtime_error("no bridge"); };
    EXPECT_EQ(PhoneText::PhonePreferred().size(), 1u);
    // The argument outranks the player's "en" even though it has no table, hence the second
    // warning.
    Platform::Current().Arguments = {"-brimvale-locale", "eo"};
    EXPECT_EQ(PhoneText::Apply("en"), "en");
    EXPECT_THAT(Warnings, ElementsAre("[Brimvale] The phone's languages could not be read: no bridge",
                                      "[Brimvale] No text for locale 'eo', using English."));
}

TEST_F(Language, ReportsMissingKeysOnceAtTheEnd) {
    PhoneText::Apply("en");
    // Applying twice must not report twice: the list below allows one line only.
    PhoneText::Apply("en");
    Loc::T("no.such");
    Loc::T("nor.this");
    engine::Application::Quitting().Raise();
    EXPECT_THAT(Warnings, ElementsAre("[Brimvale text] keys missing from en.txt: no.such, nor.this"));
}

TEST_F(Language, PutsItsOwnScriptFirstAmongFontsThatAllExist) {
    const std::pair<const char*, std::string_view> rows[] = {
        {"ja", PhoneFonts::Japanese}, {"ko", PhoneFonts::Korean},  {"zh-Hans", PhoneFonts::Chinese},
        {"th", PhoneFonts::Thai},     {"ru", PhoneFonts::General}, {"zh-Hant", PhoneFonts::TraditionalChinese}};
    for (const auto& [locale, first] : rows) {
        EXPECT_EQ(PhoneFonts::Order(locale).front(), first);
        EXPECT_EQ(PhoneFonts::Order(locale).size(), first == PhoneFonts::TraditionalChinese ? 6u : 5u);
        // A font of the order that could not be loaded would add a warning and fail the last
        // check.
        PhoneFonts::Use(Panel, locale);
    }
    EXPECT_FALSE(PhoneFonts::Asset("Runes"));
    // Asked again, the missing font is still refused but not reported again.
    EXPECT_FALSE(PhoneFonts::Asset("Runes"));
    EXPECT_THAT(Warnings, ElementsAre("[Brimvale] Fallback font missing: Fonts/Noto/Runes"));
}

TEST_F(Language, TakesItsOwnVersionOfAFaceWhereThereIsOne) {
    const auto version = PhoneFonts::Asset(PhoneFonts::Thai);
    // A locale's own version is found by the suffix "-th". The Thai fallback font stands in for
    // it, so comparing pointers shows which one was taken.
    Resources::Add<engine::Font>("Fonts/Graduate-Regular-th", [version] { return version; });
    AddTable("th", "a = b\n");
    PhoneText::Apply("th");
    EXPECT_EQ(PhoneFonts::Face("Graduate-Regular"), version);
    EXPECT_EQ(PhoneFonts::Face("Barlow-Regular")->Name(), "Barlow-Regular");
    EXPECT_FALSE(PhoneFonts::Face("Runes"));
    PhoneText::Apply("en");
    EXPECT_EQ(PhoneFonts::Face("Graduate-Regular")->Name(), "Graduate-Regular");
}

TEST_F(Language, ListsEachLetterOfItsTableOnce) {
    // The wide space, the second 日 and the emoji drop out, and neither the key nor the equals sign
    // counts.
    AddTable("ja", "a = é日本　日😀\n");
    EXPECT_EQ(PhoneFonts::Letters("ja"), "é日本");
    EXPECT_EQ(PhoneFonts::Letters("eo"), "");
}

TEST_F(Language, BeginsNoLineWithASmallKana) {
    EXPECT_EQ(base::Units(PhoneFonts::Leading), 90u);
    EXPECT_EQ(base::Units(PhoneFonts::Following), 19u);
    PhoneFonts::Use(Panel, "ja");
    const std::string text = "ああちょっと";
    engine::TextStyle style;
    style.Size = 20;
    style.Wraps = true;
    // With kana as wide as the size, 60 of the 61 pixels hold three. Plain breaking would give two
    // lines, the second beginning with the small ょ; moving ち down gives ああ, ちょっ and と.
    const auto layout = engine::TextService::Lay(text, style, {61, 0});
    ASSERT_EQ(layout->Lines.size(), 3u);
    EXPECT_EQ(text.substr(layout->Lines[1].From), "ちょっと");
}

} // namespace
