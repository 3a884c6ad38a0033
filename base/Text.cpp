/*
 * Converts between UTF-8 and UTF-16 through ICU and builds the counting and cutting on those
 * conversions. FirstUnits cuts in UTF-16 and goes back to UTF-8, whereas Trim steps over whole
 * UTF-8 characters in place. Lower changes single bytes.
 */
#include "base/Text.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/utf8.h>

namespace base {

namespace {

icu::UnicodeString Decode(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
}

} // namespace

std::u16string ToUtf16(std::string_view text) {
    const icu::UnicodeString decoded = Decode(text);
    return {decoded.getBuffer(), static_cast<std::size_t>(decoded.length())};
}

std::string ToUtf8(std::u16string_view text) {
    std::string result;
    // False tells ICU that the units need not end in a zero; it reads them in place, without a
    // copy.
    return icu::UnicodeString(false, text.data(), static_cast<std::int32_t>(text.size())).toUTF8String(result);
}

std::size_t Units(std::string_view text) { return static_cast<std::size_t>(Decode(text).length()); }

std::string FirstUnits(std::string_view text, std::size_t count) {
    std::u16string units = ToUtf16(text);
    if (units.size() <= count) return std::string(text);
    units.resize(count);
    // An "a" and a surrogate pair cut at 2 end on the lead half; dropping it leaves "a".
    if (!units.empty() && U16_IS_LEAD(units.back())) units.pop_back();
    return ToUtf8(units);
}

std::string_view Trim(std::string_view text) {
    const auto length = static_cast<std::int32_t>(text.size());
    std::int32_t start = 0;
    for (std::int32_t next = 0; next < length; start = next) {
        UChar32 c;
        U8_NEXT(text.data(), next, length, c);
        if (!u_isUWhiteSpace(c)) break;
    }
    std::int32_t end = length;
    // For a text of white space `start` is already at the end, so this does not run and the view
    // is empty.
    for (std::int32_t previous = length; previous > start; end = previous) {
        UChar32 c;
        U8_PREV(text.data(), start, previous, c);
        if (!u_isUWhiteSpace(c)) break;
    }
    return text.substr(static_cast<std::size_t>(start), static_cast<std::size_t>(end - start));
}

std::string Lower(std::string_view text) {
    std::string lower(text);
    // The bytes of longer UTF-8 characters lie above 0x7F and so are left alone.
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    return lower;
}

} // namespace base
