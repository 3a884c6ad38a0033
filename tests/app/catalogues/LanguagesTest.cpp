/*
 * Holds the table of each released language against the English one. Every test runs once per
 * language: it looks for texts that are missing, left over or built with other placeholders, and
 * for names that should agree across the screens. Matches takes the placeholders and tags out of a
 * text, and KeysFor works out which plural forms a language needs for an English key. The texts
 * themselves are not judged, only their shape and whether they agree.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>

#include "presentation/text/Loc.h"
#include "presentation/text/PhoneLanguages.h"

namespace presentation {
namespace {

using testing::IsEmpty;

// Gives a set, so neither the order of the matches nor their number counts: a translation may move
// a placeholder or use it twice.
std::set<std::string> Matches(const std::string& text, const char* pattern) {
    const std::regex shape(pattern);
    std::set<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), shape), end; match != end; ++match)
        found.insert(match->str());
    return found;
}

/// The keys that a language needs for an English one: a plural family has the forms that its grammar asks for.
std::set<std::string> KeysFor(const std::string& key, std::string_view language) {
    // Read in English only.
    if (key.starts_with("hud.action.")) return {};
    const TextMap& english = Loc::Table("en");
    // Everything up to and including the last dot: "a.b.one" gives "a.b.". A key without a dot
    // gives an empty family.
    const std::string family = key.substr(0, key.rfind('.') + 1);
    if (!english.contains(family + "one") || !english.contains(family + "other")) return {key};
    // The form for other is always asked for, as in some languages no whole number leads to it.
    // The rest are found by trying the counts 0 to 30; a form that only larger numbers take is not
    // asked for.
    std::set<std::string> forms{family + "other"};
    for (int n = 0; n <= 30; ++n) forms.insert(family + std::string(Loc::Category(language, n)));
    return forms;
}

class Languages : public testing::TestWithParam<std::string_view> {};

// Test names may not contain a hyphen, so it is taken out of the language code.
INSTANTIATE_TEST_SUITE_P(Of, Languages, testing::ValuesIn(PhoneLanguages::Released), [](const auto& language) {
    std::string name(language.param);
    std::erase(name, '-');
    return name;
});

TEST_P(Languages, HaveOneNameForACard) {
    Loc::Use(GetParam());
    // The plate on a card is its name in capitals, made by the rules of the language that is in
    // use.
    for (const auto& [name, plate] :
         {std::pair{"reception", "Reception"}, {"precision", "Precision"}, {"coordination", "Coordination"}})
        EXPECT_EQ(Loc::T(std::string("card.plate.") + plate), Loc::Upper(Loc::T(std::string("card.name.") + name)));
    Loc::Use(Loc::English);
}

TEST_P(Languages, SayAllThatEnglishSays) {
    const TextMap& english = Loc::Table("en");
    const TextMap& texts = Loc::Table(GetParam());
    std::set<std::string> missing, differ, unknown;
    // Both English forms of a plural lead to the same needed forms, so each translated form is
    // compared with both. The two English texts therefore have to carry the same placeholders.
    for (const auto& [key, words] : english)
        for (const std::string& needed : KeysFor(key, GetParam())) {
            const auto text = texts.find(needed);
            if (text == texts.end()) {
                missing.insert(needed);
                // There is no text to compare, and reading through the end iterator would be
                // undefined.
                continue;
            }
            // A single thing may be said in words.
            const auto fields = Matches(text->second, R"(\{\d+(:\w+)?\})"),
                       wanted = Matches(words, R"(\{\d+(:\w+)?\})");
            // The form for one may leave a placeholder out, but may not bring in a new one. The
            // other forms need exactly the same set.
            const bool says = needed.ends_with(".one") ? std::ranges::includes(wanted, fields) : fields == wanted;
            // Only the number of underscores has to agree, not where they stand.
            const bool marks = std::ranges::count(text->second, '_') == std::ranges::count(words, '_');
            if (!says || !marks || Matches(text->second, "</?\\w+>") != Matches(words, "</?\\w+>"))
                differ.insert(needed);
        }
    for (const auto& [key, words] : texts) {
        const std::string family = key.substr(0, key.rfind('.') + 1);
        // A plural form that English lacks is still known when English has the family's form for
        // other.
        if (!english.contains(key) && !english.contains(family + "other")) unknown.insert(key);
    }
    EXPECT_THAT(missing, IsEmpty());
    EXPECT_THAT(differ, IsEmpty()) << "placeholders, underscores or tags";
    EXPECT_THAT(unknown, IsEmpty());
}

/// Its name stands on it, on the court and in the pill, and the warm-up draws it beforehand.
TEST_P(Languages, CallAButtonTheSameEverywhere) {
    const TextMap& texts = Loc::Table(GetParam());
    const std::vector<std::vector<std::string>> names{
        {"hud.spike-chip.line", "hud.direction.Line", "hint.direction.line", "warm-up.brief.chip.line"},
        {"hud.spike-chip.cross", "hud.direction.Cross", "hint.direction.cross", "warm-up.brief.chip.cross"},
        {"hud.spike-chip.sharp", "hud.direction.Short", "hint.direction.short", "warm-up.brief.chip.sharp"},
        {"hud.spike-chip.deep", "hud.direction.Deep", "hint.direction.deep", "warm-up.brief.chip.deep"},
        {"core.LEFT", "hint.direction.left", "warm-up.brief.chip.left"},
        {"core.MID", "hint.direction.mid", "warm-up.brief.chip.mid"},
        {"core.RIGHT", "hint.direction.right", "warm-up.brief.chip.right"},
        {"hud.chip.pass", "warm-up.brief.chip.pass", "warm-up.brief.chip.diving-save"},
        {"serve.corner", "warm-up.brief.chip.corner"},
        {"serve.middle", "warm-up.brief.chip.middle"},
    };
    // The first key of a row sets the word for the rest. A key missing from the table makes at()
    // throw, which fails the test as well.
    for (const auto& keys : names)
        for (const std::string& key : keys) EXPECT_EQ(texts.at(key), texts.at(keys.front())) << key;
}

} // namespace
} // namespace presentation
