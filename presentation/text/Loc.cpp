/*
 * Answers keys with texts in the language in use and falls back to English, then to a visible
 * marker. All methods share one State: Use sets its language, and tables enter it through Load,
 * either directly or when Loaded first needs one and asks the Source. Composed texts look up the
 * key first and then fill it in by the rules of the table's culture. The pseudo language draws on
 * the English table, and its texts are altered on the way out.
 */
#include "presentation/text/Loc.h"

#include <algorithm>
#include <map>

#include <unicode/uchar.h>

#include "base/Files.h"
#include "base/Text.h"
#include "presentation/text/CoreLabels.h"

namespace presentation {

namespace {

struct State {
    // Entries of a map do not move, so references to one table survive the loading of another.
    // Loading the same language again or a Reset ends them.
    std::map<std::string, LocaleTable, std::less<>> Tables;
    Loc::Keys MissingKeys;
    Loc::Keys MissingCoreTexts;
    Loc::TableSource Source = LocaleTable::FromDisk;
    std::string Locale{Loc::English};
    std::string Problem;
};

State& Get() {
    static State state;
    return state;
}

bool IsTranslated(std::string_view locale) { return locale != Loc::English && locale != Loc::Pseudo; }

/// Null when the language has no table.
const LocaleTable* Loaded(std::string_view locale) {
    State& state = Get();
    if (const auto found = state.Tables.find(locale); found != state.Tables.end()) return &found->second;
    try {
        // A language without a table leaves no entry behind, so the Source is asked again at the
        // next lookup. Load stores the table in the same map, which is why the find after it
        // succeeds.
        if (const auto file = state.Source(locale)) {
            Loc::Load(locale, *file);
            return &state.Tables.find(locale)->second;
        }
    } catch (const std::exception& error) {
        // A table that cannot be read is a table that is not there.
        state.Problem = "The texts of '" + std::string(locale) + "' cannot be read: " + error.what();
    }
    // English gets an empty table when it has none. Its result is therefore never null, and the
    // Source is not asked for it again until Reset.
    return locale == Loc::English ? &state.Tables[std::string(locale)] : nullptr;
}

/// Null when the language lacks the key.
const std::string* Find(std::string_view locale, std::string_view key) {
    const TextMap& texts = Loc::Table(locale);
    const auto found = texts.find(key);
    return found == texts.end() ? nullptr : &found->second;
}

std::string Marker(std::string_view key) { return "⟦" + std::string(key) + "⟧"; }

// Pseudo counts as English wherever a culture or a plural rule is needed.
const std::string& LanguageInUse() {
    static const std::string english(Loc::English);
    const std::string& locale = Get().Locale;
    return locale == Loc::Pseudo ? english : locale;
}

} // namespace

const Loc::TableSource& Loc::Source() { return Get().Source; }
void Loc::SetSource(TableSource source) { Get().Source = std::move(source); }
const std::string& Loc::Locale() { return Get().Locale; }
const std::string& Loc::Problem() { return Get().Problem; }
bool Loc::HasTexts() { return !Table(LanguageInUse()).empty(); }
const Loc::Keys& Loc::Missing() { return Get().MissingKeys; }
const Loc::Keys& Loc::MissingCore() { return Get().MissingCoreTexts; }

// Only looks at loaded tables and loads none itself; until then numbers are written by the culture
// of no language.
const Culture& Loc::Culture() {
    static const presentation::Culture invariant;
    const auto& tables = Get().Tables;
    const auto found = tables.find(LanguageInUse());
    return found == tables.end() ? invariant : found->second.Culture;
}

bool Loc::Use(std::string_view locale) {
    // English is loaded for every language, as the fallback for missing keys and so that Culture
    // finds its table.
    Loaded(English);
    const bool found = !IsTranslated(locale) || Loaded(locale);
    Get().Locale = found ? locale : English;
    return found;
}

void Loc::Load(std::string_view locale, std::string_view file) {
    // Read finishes before the map is touched, so an error leaves the old table in place. A table
    // already loaded for this language is replaced.
    Get().Tables.insert_or_assign(std::string(locale), LocaleTable::Read(locale, file));
}

void Loc::Reset() {
    State& state = Get();
    // The Source is moved out first because the assignment below resets every field, and it has to
    // outlive the Reset.
    TableSource source = std::move(state.Source);
    state = {};
    state.Source = std::move(source);
}

const TextMap& Loc::Table(std::string_view locale) {
    static const TextMap none;
    const LocaleTable* table = Loaded(locale);
    return table ? table->Texts : none;
}

bool Loc::Has(std::string_view key) { return Find(English, key) != nullptr; }

std::string Loc::T(std::string_view key) {
    const std::string& locale = Locale();
    if (IsTranslated(locale))
        if (const std::string* text = Find(locale, key)) return *text;
    if (const std::string* text = Find(English, key)) return locale == Pseudo ? PseudoOf(*text) : *text;
    // Only keys that English lacks are noted; a gap in a translation alone leaves no trace here.
    Get().MissingKeys.emplace(key);
    return Marker(key);
}

// Has asks English only, so a key that just the translation has still gives the fallback. Nothing
// is added to the missing keys.
std::string Loc::TOr(std::string_view key, std::string_view fallback) {
    return Has(key) ? T(key) : std::string(fallback);
}

std::string Loc::InEnglish(std::string_view key) {
    const std::string* text = Find(English, key);
    return text ? *text : Marker(key);
}

std::string Loc::Compose(std::string_view key, std::initializer_list<TextArgument> arguments) {
    // The text comes first: asking for it may load the table that names the culture.
    const std::string text = T(key);
    return Culture().Compose(text, {arguments.begin(), arguments.size()});
}

std::string Loc::PluralKey(std::string_view prefix, std::int64_t n) {
    const std::string family = std::string(prefix) + ".";
    const std::string key = family + std::string(Category(LanguageInUse(), n));
    // A translation without the exact form uses its own "other" form; otherwise T would look for a
    // key like "prefix.few" in English. English and pseudo keep the key as it is, so a missing
    // form shows as a marker.
    return IsTranslated(Locale()) && !Find(Locale(), key) ? family + "other" : key;
}

std::string_view Loc::Category(std::string_view locale, std::int64_t n) {
    // The sign is dropped in unsigned arithmetic, because negating the smallest 64-bit number
    // would overflow.
    const std::uint64_t m = n < 0 ? 0 - static_cast<std::uint64_t>(n) : static_cast<std::uint64_t>(n);
    const auto isOneOf = [&](std::initializer_list<std::string_view> locales) {
        return std::find(locales.begin(), locales.end(), locale) != locales.end();
    };
    if (isOneOf({"ja", "ko", "zh-Hans", "zh-Hant", "th", "vi", "id"})) return "other";
    if (isOneOf({"fr", "pt-BR"})) return m <= 1 ? "one" : "other";
    if (!isOneOf({"ru", "pl"})) return m == 1 ? "one" : "other";
    // In Russian 21 is "one" but 11 is not; in Polish only 1 itself is.
    if (locale == "ru" ? m % 10 == 1 && m % 100 != 11 : m == 1) return "one";
    // 22 gives "few", while 12 to 14 are excluded and give "many", as do 5 and 20.
    const bool few = m % 10 >= 2 && m % 10 <= 4 && (m % 100 < 12 || m % 100 > 14);
    return few ? "few" : "many";
}

std::string Loc::Upper(std::string_view text) { return Culture().Upper(text); }
std::string Loc::UpperName(std::string_view name) { return presentation::Culture().Upper(name); }

std::string Loc::Core(std::string_view english) { return TranslateLabel(english, Get().MissingCoreTexts); }
std::string Loc::Slug(std::string_view text) { return SlugOf(text); }

std::string Loc::PseudoOf(std::string_view english) {
    static constexpr std::u16string_view Plain = u"abcdeghiklnorstuyzABCDEGHIKLNORSTUYZ";
    static constexpr std::u16string_view Accented = u"àƀçđéĝĥîķļñöŕšţûýžÀßÇĐÉĜĤÎĶĻÑÖŔŠŢÛÝŽ";
    static constexpr std::u16string_view Vowels = u"aeiouAEIOU";
    static_assert(Plain.size() == Accented.size());

    const std::u16string source = base::ToUtf16(english);
    const auto letters = std::count_if(source.begin(), source.end(), [](char16_t c) { return u_isalpha(c); });
    // A third of the letters, rounded up, is added as length. "Play" has 4, so 2 are added: the a
    // is doubled and one dot follows, giving "[Pļààý·]".
    auto longer = (letters + 2) / 3;
    std::u16string result = u"[";
    bool inPlaceholder = false;
    for (const char16_t c : source) {
        // Placeholders are copied as they are, since an accent on the N of "{0:N0}" would make
        // Culture::Compose refuse the format.
        inPlaceholder = inPlaceholder || c == u'{';
        const std::size_t at = inPlaceholder ? Plain.npos : Plain.find(c);
        const char16_t shown = at == Plain.npos ? c : Accented[at];
        result += shown;
        if (at != Plain.npos && longer > 0 && Vowels.find(c) != Vowels.npos) {
            result += shown;
            --longer;
        }
        if (c == u'}') inPlaceholder = false;
    }
    // What the vowels could not take up is filled with dots, so texts with few vowels grow as
    // much.
    result.append(static_cast<std::size_t>(longer), u'·');
    return base::ToUtf8(result + u"]");
}

} // namespace presentation
