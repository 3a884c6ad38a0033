/*
 * Replaces Thai marks by shifted variants and turns them back, one UTF-16 unit at a time.
 * ThaiMarks remembers whether the last base character was tall and whether an upper vowel has
 * followed it; the two flags choose the variant. PlainThai needs no such memory, since the range
 * of a variant tells its kind and the offset tells the mark.
 */
#include "base/ThaiMarks.h"

#include "base/Text.h"

namespace base {

namespace {

// The order counts: the place of a mark here is its offset from the first variant of a kind, in
// both directions.
constexpr std::u16string_view ThaiTones = u"\u0E48\u0E49\u0E4A\u0E4B\u0E4C";
constexpr std::u16string_view ThaiUpperVowels = u"\u0E31\u0E34\u0E35\u0E36\u0E37\u0E47\u0E4D";
constexpr std::u16string_view ThaiTall = u"\u0E1B\u0E1D\u0E1F\u0E2C";
constexpr char16_t SaraAa = u'\u0E32';
constexpr char16_t SaraAm = u'\u0E33';
constexpr std::size_t TonesBeforeSaraAm = 4;

// Where the variants of each kind begin.
constexpr char16_t ToneOverVowel = 0xF700;
constexpr char16_t ToneOverTall = 0xF705;
constexpr char16_t ToneOverVowelAndTall = 0xF70A;
constexpr char16_t VowelOverTall = 0xF710;
constexpr char16_t ToneBeforeSaraAa = 0xF718;
constexpr char16_t ToneBeforeSaraAaOverTall = 0xF71C;

constexpr bool IsBelow(char16_t c) { return c >= u'\u0E38' && c <= u'\u0E3A'; }

char16_t Variant(char16_t first, std::size_t index) { return static_cast<char16_t>(first + index); }

} // namespace

std::string ThaiMarks(std::string_view text) {
    const std::u16string source = ToUtf16(text);
    std::u16string result;
    bool tall = false;
    bool vowel = false;
    for (std::size_t i = 0; i < source.size(); ++i) {
        const char16_t c = source[i];
        if (const auto upper = ThaiUpperVowels.find(c); upper != ThaiUpperVowels.npos) {
            result += tall ? Variant(VowelOverTall, upper) : c;
            vowel = true;
        } else if (const auto tone = ThaiTones.find(c); tone != ThaiTones.npos) {
            // A tone pulls the SaraAm after it apart: U+0E49 U+0E33 becomes U+F719 U+0E32, and the
            // extra step skips the U+0E33.
            if (tone < TonesBeforeSaraAm && i + 1 < source.size() && source[i + 1] == SaraAm) {
                result += Variant(tall ? ToneBeforeSaraAaOverTall : ToneBeforeSaraAa, tone);
                result += SaraAa;
                ++i;
            } else if (vowel) {
                result += Variant(tall ? ToneOverVowelAndTall : ToneOverVowel, tone);
            } else {
                result += tall ? Variant(ToneOverTall, tone) : c;
            }
        } else {
            result += c;
            // A mark below leaves both flags standing, so a tone after it still fits the
            // consonant.
            if (IsBelow(c)) continue;
            tall = ThaiTall.find(c) != ThaiTall.npos;
            vowel = false;
        }
    }
    return ToUtf8(result);
}

std::string PlainThai(std::string_view text) {
    std::u16string units = ToUtf16(text);
    for (std::size_t i = 0; i < units.size(); ++i) {
        const char16_t c = units[i];
        if (c < ToneOverVowel || c > 0xF71F) continue;
        if (c >= ToneBeforeSaraAa) {
            // Two runs of four share the remainder: 0xF71D is 5 past the start, 5 % 4 = 1, so
            // U+0E49.
            units[i] = ThaiTones[(c - ToneBeforeSaraAa) % TonesBeforeSaraAm];
            if (i + 1 < units.size() && units[i + 1] == SaraAa) units[i + 1] = SaraAm;
        } else if (c >= VowelOverTall) {
            // 0xF717 belongs to no vowel and stays.
            if (c - VowelOverTall < 7) units[i] = ThaiUpperVowels[c - VowelOverTall];
        } else if (c < 0xF70F) {
            // Three runs of five: 0xF70B is 11 past the start, 11 % 5 = 1, again U+0E49.
            units[i] = ThaiTones[(c - ToneOverVowel) % ThaiTones.size()];
        }
    }
    return ToUtf8(units);
}

} // namespace base
