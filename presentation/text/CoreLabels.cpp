/*
 * Translates English labels by looking up keys made from their words. TranslateLabel takes the
 * marks off, and TranslateWords tries the whole text, then a pattern for its numbers, then its
 * pieces: parts around a separator, which go through TranslateLabel again, or else two halves. A
 * label that finds no text comes back in English and is added to `missing`.
 */
#include "presentation/text/CoreLabels.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <vector>

#include <unicode/uchar.h>

#include "base/Text.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

constexpr std::u16string_view Marks = u" ✓★▸•";
constexpr std::string_view Check = "✓ ";
constexpr std::string_view Separator = " · ";

using Labels = std::set<std::string, std::less<>>;

std::string KeyOf(std::string_view words) { return "core." + SlugOf(words); }

std::string Without(std::string text, std::string_view part) {
    for (std::size_t at = 0; (at = text.find(part, at)) != text.npos;) text.erase(at, part.size());
    return text;
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

/// "SET 12" by the text of "core.SET-n" and the number 12.
std::optional<std::string> TranslateNumbered(std::string_view words) {
    std::string pattern;
    std::vector<TextArgument> numbers;
    for (const char *c = words.data(), *end = c + words.size(); c != end;) {
        if (!IsDigit(*c)) {
            pattern += *c++;
            continue;
        }
        std::int32_t number = 0;
        const auto [rest, error] = std::from_chars(c, end, number);
        // A number too large for 32 bits, such as 3000000000, leaves the label without a numbered
        // translation.
        if (error != std::errc{}) return std::nullopt;
        numbers.emplace_back(number);
        // The spaces keep the n apart from letters beside it, and SlugOf folds the surplus ones:
        // "SET 12" and "SET12" both lead to "core.SET-n".
        pattern += " n ";
        c = rest;
    }
    const std::string key = KeyOf(pattern);
    if (numbers.empty() || !Loc::Has(key)) return std::nullopt;
    return Loc::Culture().Compose(Loc::T(key), numbers);
}

std::optional<std::string> TranslateWords(std::string_view words, Labels& missing);

/// "SERVE ACE" by the texts of its two halves, wherever it splits.
std::optional<std::string> TranslateHalves(std::string_view words, Labels& missing) {
    // The shortest head is tried first. The tail may split again, so "A B C" is tried as A with "B
    // C", then as "A B" with C.
    for (std::size_t space = words.find(' '); space != words.npos; space = words.find(' ', space + 1)) {
        const std::string head = KeyOf(words.substr(0, space));
        if (!Loc::Has(head)) continue;
        if (const auto tail = TranslateWords(words.substr(space + 1), missing)) return Loc::T(head) + " " + *tail;
    }
    return std::nullopt;
}

std::optional<std::string> TranslateParts(std::string_view words, Labels& missing) {
    std::string result;
    bool complete = true;
    while (true) {
        const std::size_t end = std::min(words.find(Separator), words.size());
        const std::string_view part = words.substr(0, end);
        result += TranslateLabel(part, missing);
        // TranslateLabel returns English on failure, so only `missing` tells whether a part
        // failed. The loop still goes on, so that each untranslated part is noted.
        complete = complete && !missing.contains(part);
        if (end == words.size()) break;
        result += Separator;
        words.remove_prefix(end + Separator.size());
    }
    return complete ? std::optional(result) : std::nullopt;
}

std::optional<std::string> TranslateWords(std::string_view words, Labels& missing) {
    // The whole text comes first, so a phrase with a text of its own is not pieced together from
    // its words.
    if (const std::string key = KeyOf(words); Loc::Has(key)) return Loc::T(key);
    if (const auto numbered = TranslateNumbered(words)) return numbered;
    return words.find(Separator) == words.npos ? TranslateHalves(words, missing) : TranslateParts(words, missing);
}

} // namespace

std::string TranslateLabel(std::string_view english, Labels& missing) {
    // The marks are searched as UTF-16, where each is one unit; in UTF-8 the search would match
    // single bytes of other characters.
    const std::u16string label = base::ToUtf16(english);
    const std::size_t start = label.find_first_not_of(Marks);
    // A label of nothing but marks needs no translation and is not noted as missing.
    if (start == label.npos) return std::string(english);
    const std::size_t end = label.find_last_not_of(Marks) + 1;
    const std::string marked = base::ToUtf8(std::u16string_view(label).substr(start, end - start));
    const std::string core = Without(marked, Check);

    auto translation = TranslateWords(core, missing);
    if (!translation) {
        missing.emplace(english);
        return std::string(english);
    }
    if (core != marked) {
        // Checks within the text move to the front as one, since their place among translated
        // words is unknown. If the words did not change, the label keeps its own layout.
        if (*translation == core) return std::string(english);
        translation->insert(0, Check);
    }
    return base::ToUtf8(std::u16string_view(label).substr(0, start)) + *translation +
           base::ToUtf8(std::u16string_view(label).substr(end));
}

std::string SlugOf(std::string_view text) {
    std::u16string slug;
    bool gap = false;
    for (const char16_t c : base::ToUtf16(text)) {
        if (!u_isalnum(c)) {
            gap = true;
            continue;
        }
        // A dash is written only before a further letter or digit, so none stands at either end: "
        // SET  12!" becomes "SET-12". Case is kept.
        if (gap && !slug.empty()) slug += u'-';
        gap = false;
        slug += c;
    }
    return base::ToUtf8(slug);
}

} // namespace presentation
