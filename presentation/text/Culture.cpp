/*
 * Turns numbers and texts into what a player reads, with ICU supplying the rules of the culture.
 * Compose cuts a text at its braces and hands each argument to Format, which picks a path by the
 * type held in the TextArgument. Numbers then go through FormatNumber, where Read translates the
 * format into ICU settings. A Culture keeps only its name, so the ICU locale is built anew in each
 * call. Broken formats and placeholders end in a FormatError, not in partial text.
 */
#include "presentation/text/Culture.h"

#include <algorithm>
#include <charconv>
#include <type_traits>

#include <unicode/numberformatter.h>
#include <unicode/uchar.h>
#include <unicode/uloc.h>
#include <unicode/unistr.h>

#include "base/Errors.h"

namespace presentation {

namespace {

using icu::number::Precision;

struct NumberFormat {
    icu::number::Precision Decimals = Precision::unlimited();
    bool Groups = false;
};

// The whole text must be a number from 0 to 99. An empty one fails too, so "N" without a digit is
// refused.
std::int32_t Digits(std::string_view text) {
    std::int32_t count = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
    if (error != std::errc{} || end != text.data() + text.size() || count < 0 || count > 99)
        throw base::FormatError("Unknown number format");
    return count;
}

NumberFormat Read(std::string_view format) {
    // Decimals keep their default here, so no digit is cut off or added.
    if (format.empty()) return {.Groups = true};
    if (format[0] == 'N' || format[0] == 'F')
        return {Precision::fixedFraction(Digits(format.substr(1))), format[0] == 'N'};
    if (format == "0") return {Precision::integer()};
    if (!format.starts_with("0.") || format.find_first_not_of("0#", 2) != format.npos)
        throw base::FormatError("Unknown number format");
    const std::string_view decimals = format.substr(2);
    // Signs before the first "#" are decimals that are shown in any case. For "0.0#" the decimals
    // are "0#", so fixed is 1 and the size is 2: 1.5 stays "1.5" and 1.256 becomes "1.26". Without
    // a "#", find gives npos and min turns it into the full length.
    const std::size_t fixed = std::min(decimals.find('#'), decimals.size());
    return {Precision::minMaxFraction(static_cast<std::int32_t>(fixed), static_cast<std::int32_t>(decimals.size()))};
}

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string result;
    return text.toUTF8String(result);
}

template <typename Number>
std::string FormatNumber(const std::string& culture, Number number, std::string_view format) {
    const NumberFormat style = Read(format);
    // Aligned grouping also marks four-digit numbers in languages that by default begin at five.
    // The rounding mode has to be set because ICU rounds halves to the even digit otherwise: 2.5
    // with "0" is to give 3, not 2.
    const auto formatter = icu::number::NumberFormatter::withLocale(icu::Locale(culture.c_str()))
                               .precision(style.Decimals)
                               .grouping(style.Groups ? UNUM_GROUPING_ON_ALIGNED : UNUM_GROUPING_OFF)
                               .roundingMode(UNUM_ROUND_HALFUP);
    // ICU calls do nothing once the status holds a failure, so one check after the last call
    // covers them all.
    UErrorCode status = U_ZERO_ERROR;
    icu::UnicodeString text;
    // Whole numbers keep their own path because a double cannot hold every 64-bit integer beyond
    // 2^53.
    if constexpr (std::is_integral_v<Number>)
        text = formatter.formatInt(number, status).toString(status);
    else
        text = formatter.formatDouble(number, status).toString(status);
    if (U_FAILURE(status)) throw base::FormatError(u_errorName(status));
    return ToUtf8(text);
}

// Only digits may stand here: the type is unsigned, so "-1" fails, as do an empty index and one
// with spaces.
std::size_t ReadIndex(std::string_view placeholder) {
    std::size_t index = 0;
    const char* const end = placeholder.data() + placeholder.size();
    const auto [rest, error] = std::from_chars(placeholder.data(), end, index);
    if (error != std::errc{} || rest != end) throw base::FormatError("Broken placeholder in a text");
    return index;
}

/// ICU makes a culture of any name; those that it has data for are known.
bool IsKnown(const std::string& name) {
    // Locales are compared instead of names, since ICU brings "pt-BR" and "pt_BR" to the same
    // form. If the list cannot be opened, the loop ends at once and the name counts as unknown.
    const icu::Locale wanted(name.c_str());
    UErrorCode status = U_ZERO_ERROR;
    const icu::LocalUEnumerationPointer known(uloc_openAvailableByType(ULOC_AVAILABLE_WITH_LEGACY_ALIASES, &status));
    while (const char* locale = uenum_next(known.getAlias(), nullptr, &status))
        if (wanted == icu::Locale(locale)) return true;
    return false;
}

} // namespace

TextArgument::TextArgument(float number) {
    char text[64];
    double shortest = 0;
    // The fewest digits that read back as the same float are written and then parsed as a double.
    // Plain widening would turn 1.1f into about 1.10000002.
    std::from_chars(text, std::to_chars(text, text + sizeof text, number).ptr, shortest);
    _value = shortest;
}

Culture::Culture(std::string_view name) : _name(name) {
    if (!IsKnown(_name)) throw base::ArgumentError("Unknown culture '" + _name + "'");
}

std::string Culture::Upper(std::string_view text) const {
    return ToUtf8(icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())})
                      .toUpper(icu::Locale(_name.c_str())));
}

// Everything is put in lower case first, so capitals inside a sentence, such as those of names,
// are lost. "GO. NOW" becomes "Go. Now".
std::string Culture::Sentences(std::string_view text) const {
    const icu::Locale locale(_name.c_str());
    icu::UnicodeString words =
        icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())}).toLower(locale);
    // The next letter begins a sentence; a mark that ends one counts only with a space behind it.
    bool begins = true, ended = false;
    // The index counts UTF-16 units while the loop steps by whole characters, so a surrogate pair
    // is not split. The length is read anew each time because a capital may be longer than its
    // letter.
    for (std::int32_t i = 0; i < words.length();) {
        const UChar32 character = words.char32At(i);
        const std::int32_t units = U16_LENGTH(character);
        if (begins && u_islower(character)) {
            const icu::UnicodeString capital = icu::UnicodeString(character).toUpper(locale);
            words.replace(i, units, capital);
            i += capital.length();
        } else {
            i += units;
        }
        const bool isSpace = u_isUWhiteSpace(character);
        // This must come before the update of ended, which still speaks of the previous character
        // here. In "1.5 m" the 5 clears ended, so the m stays small; several spaces in a row keep
        // begins alive.
        begins = isSpace && (ended || begins);
        ended = character == '.' || character == '!' || character == '?';
    }
    return ToUtf8(words);
}

std::string Culture::Format(const TextArgument& value, std::string_view format) const {
    if (const auto* text = std::get_if<std::string_view>(&value.Value())) return std::string(*text);
    if (const auto* whole = std::get_if<std::int64_t>(&value.Value())) {
        // A match writes small numbers anew in every frame.
        const bool isSmall = *whole > -1000 && *whole < 1000;
        return format.empty() && isSmall ? std::to_string(*whole) : FormatNumber(_name, *whole, format);
    }
    return FormatNumber(_name, std::get<double>(value.Value()), format);
}

// The text is consumed from the left and inserted arguments are not scanned again, so braces
// inside an argument are harmless. With 1500, "{0:N0} {{x}}" gives "1,500 {x}" in English.
std::string Culture::Compose(std::string_view text, std::span<const TextArgument> arguments) const {
    std::string result;
    while (true) {
        const std::size_t brace = text.find_first_of("{}");
        result += text.substr(0, brace);
        if (brace == text.npos) return result;
        text.remove_prefix(brace);
        if (text.size() > 1 && text[1] == text[0]) {
            result += text[0];
            text.remove_prefix(2);
            continue;
        }
        const std::size_t end = text.find('}');
        if (text[0] == '}' || end == text.npos) throw base::FormatError("Stray brace in a text");
        const std::string_view placeholder = text.substr(1, end - 1);
        // "{1:N0}" splits into index "1" and format "N0". Without a colon both positions are held
        // at the end of the placeholder, which leaves the format empty and keeps substr within
        // range.
        const std::size_t colon = std::min(placeholder.find(':'), placeholder.size());
        const std::size_t index = ReadIndex(placeholder.substr(0, colon));
        if (index >= arguments.size()) throw base::FormatError("A text asks for an argument that is not given");
        result += Format(arguments[index], placeholder.substr(std::min(colon + 1, placeholder.size())));
        text.remove_prefix(end + 1);
    }
}

} // namespace presentation
